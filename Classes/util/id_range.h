#pragma once
// Ids that belong together, the last one included.

struct IdRange {
    int first, last;
    constexpr bool has(int id) const { return id >= first && id <= last; }
};
