#!/usr/bin/env bash
# Every source stands as the formatter writes it; `tests/house/format.sh --mend` rewrites what doesn't.
cd "$(dirname "${BASH_SOURCE[0]}")/../.." || exit 1
clang-format --version | grep -q ' version 14[.]' || {
    echo "The sources stand as clang-format 14 writes them, and each version writes otherwise. Nothing was checked."
    exit 77
}
mode=(--dry-run --Werror)
[ "${1:-}" = --mend ] && mode=(-i)
find . -path './build*' -prune -o \( -name '*.cpp' -o -name '*.h' \) -print0 |
    xargs -0 -r -P 8 -n 16 clang-format "${mode[@]}" 2>&1 | grep -E "error|warning" | cut -d: -f1 | sort | uniq -c
[ "${PIPESTATUS[1]}" = 0 ] || { echo "tests/house/format.sh --mend formats them."; exit 1; }
