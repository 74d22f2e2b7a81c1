# Sourced by ./run and ./test: brings the packages, configures and builds.
root=$(cd "$(dirname "${BASH_SOURCE[0]}")/.." && pwd)
packages="g++ cmake ninja-build ccache libgtest-dev clang-format pkg-config libsdl2-dev libpixman-1-dev
    libfreetype-dev libcairo2-dev libpng-dev libx11-dev libxext-dev libxrandr-dev fonts-liberation2 fonts-dejavu-core fonts-dejavu-extra
    libpugixml-dev libjpeg-dev libegl-dev libgl-dev libegl1 libegl-mesa0 libgl1 libgl1-mesa-dri
    libgif-dev libavformat-dev libavcodec-dev libswscale-dev libswresample-dev libcurl4-openssl-dev libmspack-dev gcab
    xvfb xauth xdotool openbox x11-utils x11-xserver-utils xdg-utils ca-certificates"

say() { printf '%s\n' "$*" >&2; }

install_packages() {
    # One question for all: each costs a twentieth of a second of the trainer's start.
    local states
    states=$(dpkg-query -W -f='(${Package} ${db:Status-Status})' $packages 2>/dev/null)
    missing=$(for p in $packages; do [[ $states == *"($p installed)"* ]] || printf '%s ' "$p"; done)
    [ -n "$missing" ] || return 0
    say "Installing what is missing: $missing"
    local log # of its own: another user's can't be written
    log=$(mktemp -t trainer-packages.XXXXXX)
    as_root=""
    [ "$(id -u)" = 0 ] || as_root=sudo
    if ! { $as_root apt-get update -q && DEBIAN_FRONTEND=noninteractive $as_root apt-get install -y -q \
            --no-install-recommends $missing; } >"$log" 2>&1; then
        say "The packages could not be installed (see $log). On Debian or Ubuntu run:"
        say "    sudo apt-get install $missing"
        exit 1
    fi
    rm -f "$log"
}

# On a terminal, one line tells how far the build is.
show_progress() {
    [ -t 2 ] || { cat >/dev/null; return; }
    while read -r step _; do
        [[ $step =~ ^\[([0-9]+)/([0-9]+)\]$ ]] &&
            printf '\r\033[K  step %s of %s' "${BASH_REMATCH[1]}" "${BASH_REMATCH[2]}" >&2
    done
    printf '\r\033[K' >&2
}

# configure FOLDER [cmake options]
configure() {
    local folder=$1
    shift
    cmake -S "$root" -B "$folder" -G Ninja -DCMAKE_CXX_COMPILER_LAUNCHER=ccache "$@" >"$folder.log" 2>&1 && { grep '^Left out ' "$folder.log" >&2; return 0; }
    cat "$folder.log" >&2
    say "The build could not be prepared; the lines above say why."
    exit 1
}

# make_target FOLDER TARGET [ninja options]
make_target() {
    local folder=$1 target=$2
    shift 2
    ninja -C "$folder" -l 8 "$@" "$target" 2>&1 | tee "$folder.log" | show_progress
    return "${PIPESTATUS[0]}"
}

# Whether nothing but the tools that read data/ has failed.
only_data_failed() {
    grep -q '^FAILED: ' "$1" && ! grep '^FAILED: ' "$1" | grep -qv '^FAILED: made/'
}

# Whether the program folder has an older version of each file that those tools should have made.
has_last_data() {
    sed -n 's|^FAILED: made/||p' "$1.log" | while read -r file _; do
        [ -f "$1/program/$file" ] || exit 1
    done
}

# What the failed steps have said, without ninja's own lines and the commands.
failures() {
    awk '/^FAILED: /{ show = -1; next } /^(\[[0-9]+\/[0-9]+\]|ninja:) /{ show = 0 }
        show == -1 { show = 1; next } show == 1' "$1"
}

# build FOLDER TARGET [cmake options]
# With keep_last_data set, wrong lines in data/ are told, and what an earlier build made of it stays.
build() {
    local folder=$1 target=$2
    shift 2
    if [ ! -w "$root" ]; then
        say "You may not write in $root. Copy it to a folder of your own, and start it there."
        exit 1
    fi
    export CCACHE_BASEDIR=$root CCACHE_NOHASHDIR=1
    [ -f "$folder/build.ninja" ] || say "Preparing the build in ${folder#"$root"/}"
    # A tree that was moved is prepared anew.
    grep -qsxF "CMAKE_HOME_DIRECTORY:INTERNAL=$root" "$folder/CMakeCache.txt" || set -- --fresh "$@"
    # Once it is prepared, the build itself notices what has changed.
    if [ ! -f "$folder/build.ninja" ] || [ $# != 0 ]; then
        configure "$folder" "$@"
    fi
    local result=0 whole=$folder/.built-$target
    # A file that was copied here with its old date is new all the same.
    [ ! -f "$whole" ] || find "$root/data" -type f -cnewer "$whole" ! -newer "$whole" -exec touch {} +
    say "Building"
    make_target "$folder" "$target" || result=$?
    if [ "$result" != 0 ] && grep -q '^ninja: error: build\.ninja:' "$folder.log"; then # it can't be read
        configure "$folder"
        result=0
        make_target "$folder" "$target" || result=$?
    fi
    local notes='^(Kept your|Left out) ' noted # the words of tools/deliver and of CMake
    noted=$(grep -E "$notes" "$folder.log")
    if [ "$result" != 0 ] && [ -n "${keep_last_data:-}" ] && only_data_failed "$folder.log"; then
        make_target "$folder" "$target" -k 0 && result=0 # all the rest
        noted+=$'\n'$(grep -E "$notes" "$folder.log")
    fi
    awk 'NF && !shown[$0]++' <<<"$noted" >&2
    if [ "$result" = 0 ]; then
        touch "$whole"
    elif only_data_failed "$folder.log"; then
        failures "$folder.log" >&2
        [ -n "${keep_last_data:-}" ] && { [ -f "$whole" ] || has_last_data "$folder"; } ||
            { say "Mend that, and start again."; exit 1; }
        say "Until that is mended, the trainer takes what it had before."
    else
        grep -vE '^\[[0-9]+/[0-9]+\] (Building|Linking|Generating)' "$folder.log" | head -n 200 >&2
        say "The build failed; all of its output stands in $folder.log"
        exit 1
    fi
}
