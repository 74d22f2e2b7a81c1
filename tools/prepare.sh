# Sourced by ./run and ./test: brings the packages, configures and builds.
root=$(cd "$(dirname "${BASH_SOURCE[0]}")/.." && pwd)
packages="g++ cmake ninja-build ccache libgtest-dev clang-format pkg-config libsdl2-dev libpixman-1-dev
    libfreetype-dev libcairo2-dev libpng-dev libx11-dev libxext-dev fonts-liberation2 fonts-dejavu-core fonts-dejavu-extra
    xvfb xauth xdotool ca-certificates"

say() { printf '%s\n' "$*" >&2; }

install_packages() {
    missing=$(for p in $packages; do
        dpkg-query -W -f='${Status}' "$p" 2>/dev/null | grep -q 'ok installed' || printf '%s ' "$p"
    done)
    [ -n "$missing" ] || return 0
    say "Installing what is missing: $missing"
    as_root=""
    [ "$(id -u)" = 0 ] || as_root=sudo
    if ! { $as_root apt-get update -q && DEBIAN_FRONTEND=noninteractive $as_root apt-get install -y -q \
            --no-install-recommends $missing; } >"${TMPDIR:-/tmp}/trainer-packages.log" 2>&1; then
        say "The packages could not be installed (see ${TMPDIR:-/tmp}/trainer-packages.log). On Debian 12 run:"
        say "    sudo apt-get install $missing"
        exit 1
    fi
}

# build FOLDER [cmake options]
build() {
    local folder=$1
    shift
    export CCACHE_BASEDIR=$root CCACHE_NOHASHDIR=1
    [ -f "$folder/build.ninja" ] || say "Preparing the build in ${folder#"$root"/}"
    # A tree that was moved is prepared anew.
    grep -qsxF "CMAKE_HOME_DIRECTORY:INTERNAL=$root" "$folder/CMakeCache.txt" || set -- --fresh "$@"
    if ! cmake -S "$root" -B "$folder" -G Ninja -DCMAKE_CXX_COMPILER_LAUNCHER=ccache "$@" >"$folder.log" 2>&1; then
        cat "$folder.log" >&2
        say "The build could not be prepared; the lines above say why."
        exit 1
    fi
    say "Building"
    if ! ninja -C "$folder" -l 8 >"$folder.log" 2>&1; then
        grep -vE '^\[[0-9]+/[0-9]+\] (Building|Linking|Generating)' "$folder.log" | head -n 200 >&2
        say "The build failed; all of its output stands in $folder.log"
        exit 1
    fi
}
