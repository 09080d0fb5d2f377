#pragma once
// Small groups of numbers as the tables and mails write them: a kind of thing and how many of it, or a
// condition and what it takes. -1: not set.

struct PairObject {
    int id = -1, value = -1;
    bool isSet() const { return id != -1 && value != -1; }
    friend bool operator==(PairObject a, PairObject b) { return a.id == b.id && a.value == b.value; }
};

struct TriObject {
    static constexpr int unset = 99;  // of the last number
    int id = -1, value1 = -1, value2 = unset;
    bool isSet() const { return id != -1 && (value1 != -1 || value2 != unset); }
};
