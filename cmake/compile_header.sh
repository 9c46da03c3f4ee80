#!/bin/sh
# Compiles a precompiled header. ccache would take an old one that still lies there for a file that the new one
# reads, and no other checkout could use the result.
for argument; do
    case $argument in *.gch) rm -f "$argument" ;; esac
done
exec "$@"
