# What ./run and ./test have in common: `build TARGET...` installs what is missing and builds into build/release.
set -euo pipefail
root=$(dirname "$(realpath "${BASH_SOURCE[0]}")")
binaries=$root/build/release

packages="g++ cmake ninja-build pkg-config qtbase5-dev libqt5svg5-dev qttools5-dev qttools5-dev-tools libcjson-dev
    rapidjson-dev liblog4cxx-dev libsqlite3-dev libcurl4-openssl-dev libavformat-dev libavcodec-dev libswscale-dev
    libxcb1-dev xvfb xauth fonts-roboto-unhinted fonts-noto-cjk"

install_missing() {
    local missing install sudo=
    missing=$(comm -13 <(dpkg-query -Wf '${db:Status-Status} ${Package}\n' | sort) \
        <(printf 'installed %s\n' $packages | sort) | cut -d ' ' -f 2 | paste -sd ' ')
    [ -n "$missing" ] || return 0
    install="apt-get update && apt-get install -y --no-install-recommends $missing"
    [ $EUID = 0 ] || sudo=sudo
    $sudo sh -c "$install" || {
        echo "Some packages are missing. Run this as root, then start again: $install" >&2
        exit 1
    }
}

jobs=$(awk -v cores="$(nproc)" '/MemAvailable/ { # each compiler takes up to 0.5 GB
    room = int($2 / 5e5); print room < 1 ? 1 : room < cores ? room : cores }' /proc/meminfo)

build() {
    install_missing
    # A folder that was copied or renamed still names the old one.
    if [ ! -e "$binaries/build.ninja" ] || ! grep -qxF "CMAKE_HOME_DIRECTORY:INTERNAL=$root" "$binaries/CMakeCache.txt"; then
        rm -rf "$binaries"
        cmake -S "$root" --preset release
    fi
    cmake --build "$binaries" --parallel "$jobs" --target "$@"
}
