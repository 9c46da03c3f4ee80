#!/usr/bin/env bash
# Names every include that goes up from its layer (see ARCHITECTURE.md) with file and line, and fails if there is one.
set -euo pipefail
cd "$(dirname "$0")/.."

layers='host
framework
game/state game/names.h
game/surface game/toolkit
game/village
game/world game/war
game/drawing
game/screen game/war_screen game/menus
game/scripts game/saves
game/startup game/online
game/main.cpp'

grep -rn --include='*.cpp' --include='*.h' '^ *# *include *"' host framework game |
    awk -F '[:"]' -v layers="$layers" '
        function level(path,   i, j, count, parts) {  # 0: in none
            for (i = 1; i <= highest; ++i) {
                count = split(layer[i], parts, " ")
                for (j = 1; j <= count; ++j) if (index(path "/", parts[j] "/") == 1) return i
            }
            return 0
        }
        BEGIN { highest = split(layers, layer, "\n") }
        level($1) == 0 || level($4) == 0 || level($4) > level($1) {
            print $1 ":" $2 ": " $4 " isn\047t in this layer or below it"
            failed = 1
        }
        END { exit failed }'
