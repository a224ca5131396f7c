#!/bin/sh
# Installs what packages.txt names and this machine lacks, then builds everything, or one target, in build/.
# Usage: build.sh [TARGET]
set -eu
cd "$(dirname "$0")/.."

wanted=$(grep -v '^#' packages.txt)
missing=$(for package in $wanted; do
    dpkg-query -W -f '${db:Status-Status}' "$package" 2>/dev/null | grep -qx installed || echo "$package"
done)
if [ -n "$missing" ]; then
    as_root=$([ "$(id -u)" = 0 ] || echo sudo)
    echo "Installing:" $missing
    $as_root apt-get update -q
    $as_root env DEBIAN_FRONTEND=noninteractive apt-get install -y -q --no-install-recommends $missing
fi

[ -e build/build.ninja ] || cmake -S . -B build -G Ninja
cmake --build build --target "${1:-all}"
