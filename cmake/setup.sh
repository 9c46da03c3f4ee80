# What ./play and ./check share. Sourced with the project's folder as working directory.
set -euo pipefail

# Installs what cmake/packages.txt names and this machine lacks. Without Debian's packages it names what is needed.
install_packages() {
    local missing
    if ! command -v dpkg-query >/dev/null || ! command -v apt-get >/dev/null; then
        [ -d build/release/bin ] || cat >&2 <<END
This Linux doesn't have Debian's packages, so nothing is installed for you. The build needs
  g++ 12, CMake 3.25, Ninja, ccache and pkg-config;
  with their headers: SDL2, OpenGL ES 3, FreeType, HarfBuzz, libpng, libjpeg, giflib, libvorbis, libcurl, zlib,
  Nettle, OpenSSL, cpp-httplib, GoogleTest and Google Benchmark;
  the fonts RocknRoll One and Dosis Bold.
Trying with what is here.
END
        return 0
    fi
    missing=$(comm -23 <(sort -u cmake/packages.txt) \
        <(dpkg-query -W -f '${db:Status-Status} ${Package}\n' | sed -n 's/^installed //p' | sort -u))
    [ -n "$missing" ] || return 0
    echo "Installing from Debian's packages:" $missing
    local root=()
    if [ "$(id -u)" != 0 ]; then
        root=(sudo)
        command -v sudo >/dev/null ||
            { echo "That needs sudo, which is missing here. Install them as root, then start again." >&2; exit 1; }
    fi
    "${root[@]}" apt-get update -qq
    "${root[@]}" env DEBIAN_FRONTEND=noninteractive \
        apt-get install -y -qq --no-install-recommends $missing >/dev/null
}

# Passes Ninja's output on. On a terminal it also shows, in one line that goes at the end, how many steps are done.
show_progress() {
    [ -t 2 ] || { cat; return; }
    local line
    while IFS= read -r line; do
        printf '%s\n' "$line"
        [[ ! $line =~ ^\[([0-9]+)/([0-9]+)\] ]] ||
            printf '\r%3d%%  step %d of %d\033[K' $((100 * BASH_REMATCH[1] / BASH_REMATCH[2])) "${BASH_REMATCH[@]:1}" >&2
    done
    printf '\r\033[K' >&2
}

# build PRESET [TARGET...]: configures when the presets are new, then builds what has changed, everything or only
# the targets; prints only what went wrong.
build() {
    local log=build/$1.log home
    mkdir -p build
    home=$(sed -n 's/^CMAKE_HOME_DIRECTORY:INTERNAL=//p' "build/$1/CMakeCache.txt" 2>/dev/null) || true
    [ -z "$home" ] || [ "$home" -ef . ] || rm -rf "build/$1"  # made before the folder was moved or copied
    { cmp -s CMakePresets.json "build/$1/presets" ||
        { cmake --preset "$1" && cp CMakePresets.json "build/$1/presets"; }; } >"$log" 2>&1 &&
        cmake --build --preset "$1" ${2:+--target "${@:2}"} 2>&1 | show_progress >>"$log" ||
        { grep -E 'error|FAILED|Error' -A 30 "$log" || tail -n 40 "$log"; exit 1; } >&2
}
