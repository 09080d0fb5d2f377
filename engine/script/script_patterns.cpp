/*
 * Pattern functions for scripts, on a backtracking matcher that looks at the script's time as it
 * works. find, nextMatch and replace each set up a Matcher and call match() at one place of the
 * text after another; when it succeeds, they read the captures from it before the next call
 * overwrites them. Within the matcher, follow() walks the pattern in a loop and calls run() for
 * the rest wherever it may have to come back and try something else. Null means no match there,
 * while a malformed pattern raises a Lua error.
 */
#include "engine/script/script_patterns.h"

#include <algorithm>
#include <cctype>
#include <cstring>
#include <string_view>

#include "engine/script/script_limits.h"

namespace engine {
namespace {

// Bounds the native stack: each level is a run() that waits for the rest of the pattern.
constexpr int deepest = 200;
constexpr int mostCaptures = 32;
constexpr size_t matchStepsBetweenLooks = 10000;
constexpr char escape = '%';

constexpr struct {
    char letter;
    int (*holds)(int);
} classes[] = {{'a', isalpha}, {'c', iscntrl}, {'d', isdigit}, {'l', islower}, {'p', ispunct},
               {'s', isspace}, {'u', isupper}, {'w', isalnum}, {'x', isxdigit}};

// A class in capitals holds what the other does not; behind other letters nothing but themselves.
bool isInClass(int c, char letter) {
    // For 'D' the small letter is 'd' and inverted is true: '7' is a digit and gives false, 'x'
    // gives true. `c` must be 0 to 255, as the functions from cctype demand.
    const int small = std::tolower(static_cast<unsigned char>(letter));
    const bool inverted = small != letter;
    if (small == 'z') return (c == 0) != inverted;
    for (const auto& one : classes)
        if (one.letter == small) return (one.holds(c) != 0) != inverted;
    // Reached by letters without a class, so that %. is a plain dot.
    return static_cast<unsigned char>(letter) == c;
}

// One pattern on one text. Places in both are plain pointers between their begin and end.
class Matcher {
  public:
    Matcher(lua_State* state, std::string_view text, std::string_view pattern)
        : state_(state),
          begin_(text.data()),
          end_(begin_ + text.size()),
          patternEnd_(pattern.data() + pattern.size()) {}

    // The end of the match that begins there, or null.
    const char* match(const char* at, const char* pattern) {
        // A match that succeeded leaves its captures behind. steps_ is not reset: many short
        // attempts along a long text must add up to a look at the time as well.
        count_ = depth_ = 0;
        return run(at, pattern);
    }

    // Without captures the whole match counts as the first.
    void pushCapture(int index, const char* from, const char* to) const {
        // This lets %1 in a replacement, or the key for a table, work with a pattern that has no
        // captures.
        if (index == 0 && count_ == 0) return lua_pushlstring(state_, from, size_t(to - from));
        if (index >= count_) luaL_error(state_, "invalid capture index");
        const Capture& capture = captures_[index];
        // A pattern such as "(a" can match to its end with the capture still open; this shows only
        // when it is read.
        if (capture.length == unclosed) luaL_error(state_, "unfinished capture");
        if (capture.length == place)
            lua_pushinteger(state_, capture.from - begin_ + 1);
        else
            lua_pushlstring(state_, capture.from, size_t(capture.length));
    }
    int pushCaptures(const char* from, const char* to) const {
        // With null for `from` the whole match is left out, as find gives its places instead.
        const int pushed = count_ == 0 && from ? 1 : count_;
        // There may be 32 captures, more than the stack slots that Lua promises a native function.
        luaL_checkstack(state_, pushed, "too many captures");
        for (int i = 0; i < pushed; ++i) pushCapture(i, from, to);
        return pushed;
    }

  private:
    static constexpr ptrdiff_t unclosed = -1, place = -2;
    struct Capture {
        const char* from;
        ptrdiff_t length;
    };

    // Asking for the time is left to every 10000 steps or so. checkScriptTime may end the call
    // with an error, so nothing here may need cleaning up.
    void spend(size_t steps) {
        steps_ += steps;
        if (steps_ < matchStepsBetweenLooks) return;
        steps_ = 0;
        checkScriptTime(state_);
    }

    const char* run(const char* at, const char* pattern) {
        if (++depth_ > deepest) luaL_error(state_, "pattern too complex");
        spend(1);
        const char* end = follow(at, pattern);
        // Balanced on failure too, so depth_ counts only the attempts that are still open, not
        // those made.
        --depth_;
        return end;
    }

    const char* follow(const char* at, const char* pattern) {
        // Plain items move on in this loop without going deeper, so a long pattern of letters
        // costs one level.
        while (at && pattern < patternEnd_) {
            const char next = pattern + 1 < patternEnd_ ? pattern[1] : '\0';
            if (*pattern == '(')
                return next == ')' ? openCapture(at, pattern + 2, place)
                                   : openCapture(at, pattern + 1, unclosed);
            if (*pattern == ')') return closeCapture(at, pattern + 1);
            // Only as the last character is it an anchor; elsewhere it stands for itself.
            if (*pattern == '$' && pattern + 1 == patternEnd_) return at == end_ ? at : nullptr;
            if (*pattern == escape && next == 'b') {
                at = skipBalanced(at, pattern + 2);
                // skipBalanced raises an error unless two characters follow, so this cannot pass
                // the end.
                pattern += 4;
            } else if (*pattern == escape && next == 'f') {
                const char* set = pattern + 2;
                if (set >= patternEnd_ || *set != '[')
                    luaL_error(state_, "missing '[' after '%%f' in pattern");
                pattern = itemEnd(set);
                // Both ends of the text count as character 0. With %f[%a] on " ab" the second
                // place fits, as a blank comes before and 'a' follows; the third does not, as 'a'
                // comes before it.
                const int before = at == begin_ ? 0 : static_cast<unsigned char>(at[-1]);
                const int here = at == end_ ? 0 : static_cast<unsigned char>(*at);
                if (isItem(before, set, pattern) || !isItem(here, set, pattern)) return nullptr;
            } else if (*pattern == escape && std::isdigit(static_cast<unsigned char>(next))) {
                // %1 becomes index 0; %0 becomes -1, which skipRepeated refuses.
                at = skipRepeated(at, next - '1');
                pattern += 2;
            } else {
                const char* item = pattern;
                pattern = itemEnd(item);
                switch (pattern < patternEnd_ ? *pattern : '\0') {
                    case '?':
                        // With the character first; if the rest then fails, the loop goes on
                        // without it.
                        if (fits(at, item, pattern))
                            if (const char* end = run(at + 1, pattern + 1)) return end;
                        ++pattern;
                        break;
                    case '*':
                        return most(at, item, pattern, 0);
                    case '+':
                        return most(at, item, pattern, 1);
                    case '-':
                        return fewest(at, item, pattern);
                    default:
                        at = fits(at, item, pattern) ? at + 1 : nullptr;
                }
            }
        }
        return at;
    }

    // Behind the single character, class or set that begins there.
    const char* itemEnd(const char* item) const {
        if (*item == escape) {
            if (item + 1 == patternEnd_) luaL_error(state_, "malformed pattern (ends with '%%')");
            return item + 2;
        }
        if (*item++ != '[') return item;
        if (item < patternEnd_ && *item == '^') ++item;
        // In "[]a]" the first pass steps over the bracket at 1, and the set ends behind the one at
        // 3. An escaped character is passed together with its sign, so %] does not end the set.
        do {  // a bracket that comes first belongs to the set
            if (item < patternEnd_ && *item == escape) ++item;
            if (item >= patternEnd_) luaL_error(state_, "malformed pattern (missing ']')");
            ++item;
        } while (item >= patternEnd_ || *item != ']');
        return item + 1;
    }

    // `item` is at the opening bracket and `last` at the closing one.
    static bool isInSet(int c, const char* item, const char* last) {
        const bool inverted = item[1] == '^';
        for (item += inverted ? 2 : 1; item < last; ++item) {
            if (*item == escape) {
                // Moves past the escape sign to its letter; the loop then steps over that.
                if (isInClass(c, *++item)) return !inverted;
            } else if (item[1] == '-' && item + 2 < last) {
                const auto low = static_cast<unsigned char>(item[0]),
                           high = static_cast<unsigned char>(item[2]);
                if (low <= c && c <= high) return !inverted;
                item += 2;
            } else if (static_cast<unsigned char>(*item) == c) {
                return !inverted;
            }
        }
        return inverted;
    }

    static bool isItem(int c, const char* item, const char* itemEnd) {
        switch (*item) {
            case '.':
                return true;
            case escape:
                return isInClass(c, item[1]);
            case '[':
                return isInSet(c, item, itemEnd - 1);
            default:
                return static_cast<unsigned char>(*item) == c;
        }
    }

    bool fits(const char* at, const char* item, const char* itemEnd) {
        // Charged by the length of the item, since a long set may be read through for each
        // character.
        spend(size_t(itemEnd - item));
        return at < end_ && isItem(static_cast<unsigned char>(*at), item, itemEnd);
    }

    // Counts as far as the item fits, then gives back one at a time. For "a*ab" on "aaab" it
    // counts 3, where "ab" fails, then 2, where it matches up to 4. The attempts come one after
    // another, so depth does not grow with the text.
    const char* most(const char* at, const char* item, const char* itemEnd, ptrdiff_t least) {
        ptrdiff_t count = 0;
        while (fits(at + count, item, itemEnd)) ++count;
        for (; count >= least; --count)
            if (const char* end = run(at + count, itemEnd + 1)) return end;
        return nullptr;
    }

    // The rest of the pattern is tried first, and one more character is taken only when that
    // fails.
    const char* fewest(const char* at, const char* item, const char* itemEnd) {
        for (;; ++at) {
            if (const char* end = run(at, itemEnd + 1)) return end;
            if (!fits(at, item, itemEnd)) return nullptr;
        }
    }

    // The rest of the pattern runs from in here, so that a failure can take the capture back
    // before another way is tried.
    const char* openCapture(const char* at, const char* pattern, ptrdiff_t length) {
        if (count_ == mostCaptures) luaL_error(state_, "too many captures");
        captures_[count_++] = {at, length};
        const char* end = run(at, pattern);
        if (!end) --count_;
        return end;
    }

    const char* closeCapture(const char* at, const char* pattern) {
        // From the last one down, so that in "((a)b)" the first closing bracket ends the inner
        // capture.
        int open = count_ - 1;
        while (open >= 0 && captures_[open].length != unclosed) --open;
        if (open < 0) luaL_error(state_, "invalid pattern capture");
        captures_[open].length = at - captures_[open].from;
        const char* end = run(at, pattern);
        // Open again: an earlier item may take another length and come back to this bracket.
        if (!end) captures_[open].length = unclosed;
        return end;
    }

    const char* skipBalanced(const char* at, const char* pair) {
        if (patternEnd_ - pair < 2) luaL_error(state_, "unbalanced pattern");
        if (at == end_ || *at != pair[0]) return nullptr;
        int open = 1;
        for (const char* next = at + 1; next < end_; ++next) {
            spend(1);
            // The closing character is tested first, so that a pair of two equal characters ends
            // at the next one instead of nesting for ever.
            if (*next == pair[1]) {
                if (--open == 0) return next + 1;
            } else if (*next == pair[0]) {
                ++open;
            }
        }
        return nullptr;
    }

    const char* skipRepeated(const char* at, int index) {
        if (index < 0 || index >= count_ || captures_[index].length == unclosed)
            luaL_error(state_, "invalid capture index");
        // A place capture has the length -2 and counts as empty here, so it always fits.
        const auto length = std::max<ptrdiff_t>(captures_[index].length, 0);
        spend(size_t(length));
        const bool same = end_ - at >= length && std::memcmp(at, captures_[index].from, size_t(length)) == 0;
        return same ? at + length : nullptr;
    }

    lua_State* state_;
    const char *begin_, *end_, *patternEnd_;
    // Kept from one match() to the next, unlike the two counts below. Only the first count_
    // captures mean anything.
    size_t steps_ = 0;
    int depth_ = 0, count_ = 0;
    Capture captures_[mostCaptures];
};

// The view points into Lua's own string: the argument or upvalue must stay where it is while the
// view is used. A number is turned into a string in that slot.
std::string_view textArgument(lua_State* state, int index) {
    size_t length = 0;
    const char* text = luaL_checklstring(state, index, &length);
    return {text, length};
}

size_t startArgument(lua_State* state, int index, size_t length) {
    const lua_Integer start = luaL_optinteger(state, index, 1);
    const auto size = static_cast<lua_Integer>(length);
    // From places that count from 1, or from the end when negative, to an offset. With a length of
    // 5, -2 gives 3, 0 gives 0 and 9 gives 5, the end, where an empty match is still possible.
    return size_t(std::clamp<lua_Integer>(start < 0 ? size + start : start - 1, 0, size));
}

int findPlain(lua_State* state, std::string_view text, std::string_view wanted, size_t start) {
    // Unlike string_view::find it never takes longer than the two texts together.
    const void* found = memmem(text.data() + start, text.size() - start, wanted.data(), wanted.size());
    if (!found) return lua_pushnil(state), 1;
    const ptrdiff_t at = static_cast<const char*>(found) - text.data();
    // "ll" in "hello" is at 2, which gives 3 and 4. An empty text is found at the start and gives
    // an end one below its beginning.
    lua_pushinteger(state, at + 1);
    lua_pushinteger(state, at + static_cast<ptrdiff_t>(wanted.size()));
    return 2;
}

template <bool placesToo>
int find(lua_State* state) {
    const std::string_view text = textArgument(state, 1), pattern = textArgument(state, 2);
    const size_t start = startArgument(state, 3, text.size());
    // Without any of these characters a pattern means just itself, and the plain search does.
    if (placesToo && (lua_toboolean(state, 4) || pattern.find_first_of("^$*+?.([%-") == pattern.npos))
        return findPlain(state, text, pattern, start);
    const bool anchored = !pattern.empty() && pattern[0] == '^';
    const char* const end = text.data() + text.size();
    Matcher matcher(state, text, pattern);
    // Up to and including the end, where a pattern may still match nothing.
    for (const char* at = text.data() + start; at <= end; ++at) {
        if (const char* matched = matcher.match(at, pattern.data() + anchored)) {
            if (!placesToo) return matcher.pushCaptures(at, matched);
            lua_pushinteger(state, at - text.data() + 1);
            // Offsets count from 0 and `matched` is behind the match, so it is already the last
            // place counted from 1: "b+" in "abbc" gives 2 and 3.
            lua_pushinteger(state, matched - text.data());
            return 2 + matcher.pushCaptures(nullptr, nullptr);
        }
        if (anchored) break;
    }
    lua_pushnil(state);
    return 1;
}

int nextMatch(lua_State* state) {
    const std::string_view text = textArgument(state, lua_upvalueindex(1)),
                           pattern = textArgument(state, lua_upvalueindex(2));
    const char* const end = text.data() + text.size();
    Matcher matcher(state, text, pattern);
    for (const char* at = text.data() + lua_tointeger(state, lua_upvalueindex(3)); at <= end; ++at) {
        // A leading '^' is not an anchor here and stands for itself.
        const char* matched = matcher.match(at, pattern.data());
        if (!matched) continue;
        // One further after an empty match, which would otherwise come again for ever. After one
        // at the end the offset is past it, and the next call returns nothing, which ends the
        // script's loop.
        lua_pushinteger(state, matched - text.data() + (matched == at));
        lua_replace(state, lua_upvalueindex(3));
        return matcher.pushCaptures(at, matched);
    }
    return 0;
}

int matches(lua_State* state) {
    // Checked here so that a wrong argument fails in this call and not in the loop. Both are
    // strings from now on, and with the offset they become the three upvalues.
    textArgument(state, 1);
    textArgument(state, 2);
    lua_settop(state, 2);
    lua_pushinteger(state, 0);
    lua_pushcclosure(state, nextMatch, 3);
    return 1;
}

void addText(luaL_Buffer* result, const Matcher& matcher, std::string_view with, const char* from,
             const char* to) {
    for (size_t i = 0; i < with.size(); ++i) {
        // A sign that ends the text has nothing behind it and is added as it is; then `i` equals
        // the size.
        if (with[i] != escape || ++i == with.size()) {
            luaL_addchar(result, i < with.size() ? with[i] : escape);
        } else if (!std::isdigit(static_cast<unsigned char>(with[i]))) {
            luaL_addchar(result, with[i]);
        } else if (with[i] == '0') {
            luaL_addlstring(result, from, size_t(to - from));
        } else {
            // With "a" and "b" captured, "%2=%1" becomes "b=a".
            matcher.pushCapture(with[i] - '1', from, to);
            luaL_addvalue(result);
        }
    }
}

// What the third argument, a text, table or function, makes of the match.
void addReplacement(lua_State* state, luaL_Buffer* result, const Matcher& matcher, const char* from,
                    const char* to) {
    // Numbers count as texts too. The buffer may keep pieces on the Lua stack, so the argument is
    // read by its fixed index and just one value is left on top for the buffer to take.
    if (lua_isstring(state, 3)) return addText(result, matcher, textArgument(state, 3), from, to);
    if (lua_istable(state, 3)) {
        matcher.pushCapture(0, from, to);
        lua_gettable(state, 3);
    } else {
        lua_pushvalue(state, 3);
        lua_call(state, matcher.pushCaptures(from, to), 1);
    }
    // nil or false keeps the match as it was.
    if (!lua_toboolean(state, -1)) {
        lua_pop(state, 1);
        lua_pushlstring(state, from, size_t(to - from));
    } else if (!lua_isstring(state, -1)) {
        luaL_error(state, "invalid replacement value (a %s)", luaL_typename(state, -1));
    }
    luaL_addvalue(result);
}

int replace(lua_State* state) {
    const std::string_view text = textArgument(state, 1), pattern = textArgument(state, 2);
    luaL_argcheck(state, lua_isstring(state, 3) || lua_istable(state, 3) || lua_isfunction(state, 3), 3,
                  "string/function/table expected");
    // The text's length plus one is the most there can be: an empty match before each character
    // and one at the end.
    const lua_Integer most = luaL_optinteger(state, 4, static_cast<lua_Integer>(text.size() + 1));
    const bool anchored = !pattern.empty() && pattern[0] == '^';
    const char* const end = text.data() + text.size();
    Matcher matcher(state, text, pattern);
    luaL_Buffer result;
    luaL_buffinit(state, &result);
    lua_Integer count = 0;
    const char* at = text.data();
    while (count < most) {
        const char* matched = matcher.match(at, pattern.data() + anchored);
        if (matched) {
            ++count;
            addReplacement(state, &result, matcher, at, matched);
        }
        // An empty match is followed by a copied character, so the loop always moves on. "x*"
        // replaced with "-" in "ab" gives "-a-b-" and a count of 3.
        if (matched && matched > at)
            at = matched;
        else if (at < end)
            luaL_addchar(&result, *at++);
        else
            break;
        if (anchored) break;
    }
    // What was not looked at any more, after an anchored attempt or when the count was reached.
    luaL_addlstring(&result, at, size_t(end - at));
    luaL_pushresult(&result);
    lua_pushinteger(state, count);
    return 2;
}

constexpr luaL_Reg functions[] = {{"find", find<true>}, {"match", find<false>}, {"gmatch", matches},
                                  {"gfind", matches},   {"gsub", replace},      {nullptr, nullptr}};

}  // namespace

// Into the table on top of the stack, which stays there; functions of the same names are replaced.
void addPatternFunctions(lua_State* state) { luaL_register(state, nullptr, functions); }

}  // namespace engine
