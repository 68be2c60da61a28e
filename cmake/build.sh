# Sourced by run, bench and test.

# What came along with a folder that was moved or renamed was built for another one.
is_built_here() {  # PRESET
    grep -qsFx "CMAKE_HOME_DIRECTORY:INTERNAL=$PWD" "build/$1/CMakeCache.txt"
}

can_build() {  # PRESET
    local folder
    for folder in . build "build/$1"; do
        [[ ! -e $folder || -w $folder ]] || return 1
    done
}

install_missing() {  # PACKAGE…
    local package missing=()
    for package; do
        dpkg-query -W -f='${Status}' "$package" 2>/dev/null | grep -q 'install ok installed' || missing+=("$package")
    done
    [[ ${#missing[@]} -gt 0 ]] || return 0
    echo "Installing, which may take minutes: ${missing[*]}"
    local as_root=; [[ $EUID = 0 ]] || as_root=sudo
    # A source that can't be reached may have nothing to do with them.
    $as_root apt-get update -qq || true
    if ! $as_root env DEBIAN_FRONTEND=noninteractive apt-get install -y -qq --no-install-recommends "${missing[@]}" >/dev/null; then
        echo "Could not install them. On a Debian or Ubuntu machine, install these by hand and try again: ${missing[*]}" >&2
        exit 1
    fi
}

# Installs what is missing, and builds.
build() {  # PRESET [what cmake --build takes…]
    if ! can_build "$1"; then
        echo "Nothing can be built in $PWD, since you can't write there. Its owner has to start it first, or you start a copy." >&2
        exit 1
    fi
    install_missing $(cat packages.txt) $([[ $1 != test ]] || echo clang-19 libclang-rt-19-dev lld-19)
    echo "Building THE ZELVANE …"
    # Who has begun with sudo goes on without.
    [[ $EUID != 0 ]] || trap 'chown -fR --reference=. build' EXIT
    cmake -Wno-dev --preset "$1" $(is_built_here "$1" || echo --fresh) >/dev/null
    # The largest files take 1 GB to compile.
    local jobs
    jobs=$(awk -v most="$(nproc)" '/^MemAvailable/ { n = int($2 / 1e6); print n < 1 ? 1 : n < most ? n : most }' /proc/meminfo)
    cmake --build "build/$1" -j "$jobs" "${@:2}"
}
