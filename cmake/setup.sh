#!/bin/sh
# Makes ready for building: a folder that can be built in, and the packages of packages.txt that this machine lacks.
# With nothing changed since the last time it costs a look at that folder.
set -eu
cd "$(dirname "$0")/.."

# A build in another terminal removes files meanwhile, and what is gone can't be written either.
if ! mkdir -p build || [ -n "$(find build/ ! -type l ! -writable -exec test -e {} \; -print -quit)" ]; then
    echo "You may not write everywhere in $PWD, perhaps since a run as root." \
        "This makes it yours: sudo chown -R $(id -un) '$PWD'" >&2
    exit 1
fi

# What is built knows its sources by their full path: in a folder that was moved or copied it would be the others.
for cache in build/*/CMakeCache.txt; do
    [ -f "$cache" ] || continue
    sources=$(sed -n 's/^CMAKE_HOME_DIRECTORY:INTERNAL=//p' "$cache")
    [ "$sources" -ef . ] || rm -r "$(dirname "$cache")"
done

list=cmake/packages.txt
done_for=build/installed-packages.txt
cmp -s "$list" "$done_for" && exit 0

missing=
for package in $(grep -v '^#' "$list"); do
    state=$(dpkg-query -W -f='${db:Status-Status}' "$package" 2>/dev/null || true)
    [ "$state" = installed ] || missing="$missing $package"
done

if [ -n "$missing" ]; then
    as_root=
    if [ "$(id -u)" != 0 ]; then
        as_root=sudo
        command -v sudo >/dev/null || {
            echo "Please install as root:$missing" >&2
            exit 1
        }
    fi
    echo "Installing the packages that are missing:$missing" >&2
    $as_root apt-get -q update >&2
    # shellcheck disable=SC2086 # a list of names
    $as_root env DEBIAN_FRONTEND=noninteractive LC_ALL=C.UTF-8 \
        apt-get -q install -y --no-install-recommends $missing >&2
fi
cp "$list" "$done_for"
