#!/bin/bash
# compile.sh CACHE COMPILER...: through the compiler's cache, but for precompiled headers. They remember when
# their sources were written; one that comes from the cache takes sources of another time for other files.
set -e
if [[ " $* " == *" c++-header "* ]]; then
    shift
    "$@"
    # Other checkouts know it by its text, in which their own paths stand for this one's.
    text=()
    while (($#)); do
        case $1 in
        -o) output=$2 && shift ;;
        -MT | -MF) shift ;;
        -MD) ;;
        *) text+=("$1") ;;
        esac
        shift
    done
    checkout=$(dirname "$(dirname "$(realpath "$0")")")
    "${text[@]}" -E -P | sed "s|$checkout/||g" | sha256sum >"$output.sum"
    exit
fi
export CCACHE_PCH_EXTSUM=1
# Without these it keeps nothing that is compiled with precompiled or freshly generated headers.
export CCACHE_SLOPPINESS=pch_defines,time_macros,include_file_mtime,include_file_ctime
exec "$@"
