# Sourced by run, bench and test.

# What came along with a folder that was moved or renamed was built for another one, or even for another processor.
is_built_here() {  # PRESET
    grep -qsFx "CMAKE_HOME_DIRECTORY:INTERNAL=$PWD" "build/$1/CMakeCache.txt" &&
        grep -qsF "_PROCESSOR \"$(uname -m)\"" "build/$1"/CMakeFiles/*/CMakeSystem.cmake
}

can_build() {  # PRESET
    local folder
    for folder in . build "build/$1"; do
        [[ ! -e $folder || -w $folder ]] || return 1
    done
}

# What a new machine installs by itself in its first minutes goes first.
update_lists() {
    local said
    until said=$("$@" apt-get update -qq 2>&1); [[ $said != */lists/lock* || $SECONDS -gt 900 ]]; do sleep 3; done
    [[ -z $said ]] || echo "$said" >&2
}

install_missing() {  # PACKAGE…
    local package there missing=()
    there=" $(dpkg-query -W -f='${db:Status-Status}:${Package} ' "$@" 2>/dev/null || true)"
    for package; do
        [[ $there == *" installed:$package "* ]] || missing+=("$package")
    done
    [[ ${#missing[@]} -gt 0 ]] || return 0
    echo "Installing, which may take minutes: ${missing[*]}"
    local as_root=(env); [[ $EUID = 0 ]] || as_root=(sudo env)
    # A source that can't be reached may have nothing to do with them.
    update_lists "${as_root[@]}"
    # Nobody would see the question which version of a changed configuration file to keep.
    if ! "${as_root[@]}" DEBIAN_FRONTEND=noninteractive apt-get -o DPkg::Lock::Timeout=900 \
        -o Dpkg::Options::=--force-confold install -y -qq --no-install-recommends "${missing[@]}" >/dev/null; then
        echo "Could not install them. On a Debian or Ubuntu machine, install these by hand and try again: ${missing[*]}" >&2
        exit 1
    fi
}

# Clang refuses a precompiled header as soon as something that it read has changed. Packages keep their files' own dates,
# so the build doesn't see it; only their lists are as new as the last update.
drop_old_headers() {  # FOLDER
    local list newest=
    for list in /var/lib/dpkg/info/{libc6-dev,linux-libc-dev,libstdc++-*-dev,libclang-common-*-dev,libfmt-dev}{,:*}.list; do
        [[ ! $list -nt $newest ]] || newest=$list
    done
    [[ -z $newest || ! -d $1 ]] || find "$1" -name '*.pch' ! -newer "$newest" -delete
}

# Installs what is missing, and builds.
build() {  # PRESET [what cmake --build takes…]
    if ! can_build "$1"; then
        echo "Nothing can be built in $PWD, since you can't write there. Its owner has to start it first, or you start a copy." >&2
        exit 1
    fi
    if [[ $PWD == *[][\#\;\"\\]* ]]; then
        echo "CMake can't build in a folder with one of []#;\"\\ in its path: $PWD" >&2
        exit 1
    fi
    install_missing $(cat packages.txt) $([[ $1 != test ]] || echo clang-19 libclang-rt-19-dev lld-19)
    [[ $1 != test ]] || drop_old_headers build/test
    echo "Building THE ZELVANE …"
    # Whoever has begun with sudo goes on without.
    [[ $EUID != 0 ]] || trap 'chown -fR --reference=. build' EXIT
    # The next release of the system brings other libraries. The build sees by itself whatever else has changed.
    local system="build/$1/system" release
    release=$(grep -sE '^(VERSION_)?ID=' /etc/os-release || true)
    if ! is_built_here "$1" || [[ -e $system && $(<"$system") != "$release" ]]; then
        rm -f "build/$1/.ninja_log"  # it tells what needn't be built
        cmake -Wno-dev --preset "$1" --fresh >/dev/null
    elif [[ ! build/$1/build.ninja -nt CMakePresets.json ]]; then
        cmake -Wno-dev --preset "$1" >/dev/null
    fi
    # Where the disk is full, writing it again would only empty it.
    [[ -e $system && $(<"$system") == "$release" ]] || echo "$release" >"$system"
    # The largest files take 1 GB to compile.
    local jobs
    jobs=$(awk -v most="$(nproc)" '/^MemAvailable/ { n = int($2 / 1e6); print n < 1 ? 1 : n < most ? n : most }' /proc/meminfo)
    cmake --build "build/$1" -j "$jobs" "${@:2}"
}
