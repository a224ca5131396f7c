#!/bin/sh
# Installs the packages of packages.txt that are missing, then builds everything, or only TARGET, in build/.
# Usage: build.sh [TARGET]
set -eu
cd "$(dirname "$0")/.."

wanted=$(grep -v '^#' packages.txt)
# From Debian 13 on, Qt's plugin that draws the icons is a package of its own.
grep -q bookworm /etc/os-release || wanted="$wanted qt6-svg-plugins"
missing=$(for package in $wanted; do
    dpkg-query -W -f '${db:Status-Status}' "$package" 2>/dev/null | grep -qx installed || echo "$package"
done)
if [ -n "$missing" ]; then
    as_root=$([ "$(id -u)" = 0 ] || command -v sudo) || {
        echo "Packages are missing. Run this as root (su -), then start again:" >&2
        echo "apt-get update && apt-get install --no-install-recommends" $missing >&2
        exit 1
    }
    echo "Installing:" $missing
    $as_root apt-get update -q
    $as_root env DEBIAN_FRONTEND=noninteractive apt-get install -y -q --no-install-recommends $missing
fi

mkdir -p build 2>/dev/null || true
if [ -n "$(find build ! -writable -print -quit 2>&1)" ]; then
    echo "Files here belong to somebody else, as after a start as root. Run this as root (su -), then start again:" >&2
    echo "chown -R $(id -un) '$PWD'" >&2
    exit 1
fi
[ -e build/build.ninja ] || cmake -S . -B build -G Ninja
cmake --build build --target "${1:-all}"
