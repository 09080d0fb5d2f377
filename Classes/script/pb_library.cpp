#include "Classes/script/pb_library.h"

#include <algorithm>
#include <cstring>
#include <string_view>

#include "engine/script/script_objects.h"

namespace {

constexpr int longestVarint = 10, bitsAByte = 7, wireBits = 3;

// Numbers beyond what fits become the nearest that does.
int64_t wholeAt(lua_State* state, int index) {
    constexpr double limit = 9.2e18;
    const double number = luaL_checknumber(state, index);
    return number == number ? static_cast<int64_t>(std::clamp(number, -limit, limit)) : 0;
}

std::string_view rest(lua_State* state, int bytes) {
    size_t size = 0;
    const char* text = luaL_checklstring(state, bytes, &size);
    const auto at = static_cast<size_t>(luaL_checkint(state, bytes + 1));
    if (at < 1 || at > size) luaL_argerror(state, bytes + 1, "beyond the end");
    return {text + at - 1, size - at + 1};
}

int64_t nextPlace(lua_State* state, int bytes, size_t read) {
    return lua_tointeger(state, bytes + 1) + static_cast<int64_t>(read);
}

uint64_t readBits(lua_State* state, std::string_view bytes, size_t& read) {
    uint64_t value = 0;
    for (read = 0; read < bytes.size() && read < longestVarint;) {
        const auto byte = static_cast<uint8_t>(bytes[read]);
        value |= uint64_t{byte & 0x7fu} << (bitsAByte * read++);
        if (byte < 0x80) return value;
    }
    luaL_error(state, "a number without an end");
    return 0;
}

int varint(lua_State* state) {
    auto left = static_cast<uint64_t>(wholeAt(state, 1));
    char bytes[longestVarint];
    size_t size = 0;
    for (; left >= 0x80; left >>= bitsAByte) bytes[size++] = static_cast<char>(left | 0x80);
    bytes[size++] = static_cast<char>(left);
    lua_pushlstring(state, bytes, size);
    return 1;
}

template <class Number>
int readNumber(lua_State* state) {
    size_t read = 0;
    const uint64_t bits = readBits(state, rest(state, 1), read);
    lua_pushnumber(state, static_cast<double>(static_cast<Number>(bits)));
    lua_pushnumber(state, static_cast<double>(nextPlace(state, 1, read)));
    return 2;
}

int readTag(lua_State* state) {
    size_t read = 0;
    const uint64_t bits = readBits(state, rest(state, 1), read);
    lua_pushnumber(state, static_cast<double>(bits >> wireBits));
    lua_pushnumber(state, static_cast<double>(bits & ((1 << wireBits) - 1)));
    lua_pushnumber(state, static_cast<double>(nextPlace(state, 1, read)));
    return 3;
}

template <class Signed, class Unsigned>
int zigzag(lua_State* state) {
    const auto value = static_cast<Signed>(wholeAt(state, 1));
    const Unsigned sign = value < 0 ? ~Unsigned{0} : 0;
    lua_pushnumber(state, static_cast<double>(static_cast<Unsigned>(value) << 1 ^ sign));
    return 1;
}

template <class Unsigned>
int unzigzag(lua_State* state) {
    const uint64_t value = static_cast<Unsigned>(wholeAt(state, 1));
    lua_pushnumber(state, static_cast<double>(static_cast<int64_t>(value >> 1 ^ (~(value & 1) + 1))));
    return 1;
}

template <class Number>
void pack(lua_State* state, int index) {
    Number number;
    if constexpr (std::is_integral_v<Number>)
        number = static_cast<Number>(wholeAt(state, index));
    else
        number = static_cast<Number>(luaL_checknumber(state, index));
    char bytes[sizeof number];
    std::memcpy(bytes, &number, sizeof number);
    lua_pushlstring(state, bytes, sizeof number);
}

template <class Number>
void unpack(lua_State* state, int index) {
    const std::string_view bytes = rest(state, index);
    Number number;
    if (bytes.size() < sizeof number) luaL_error(state, "a number without an end");
    std::memcpy(&number, bytes.data(), sizeof number);
    lua_pushnumber(state, static_cast<double>(number));
    lua_pushnumber(state, static_cast<double>(nextPlace(state, index, sizeof number)));
}

struct Fixed {
    const char* name;
    void (*pack)(lua_State*, int);
    void (*unpack)(lua_State*, int);
};
constexpr Fixed fixedNumbers[] = {
    {"fixed32", pack<uint32_t>, unpack<uint32_t>}, {"fixed64", pack<uint64_t>, unpack<uint64_t>},
    {"sfixed32", pack<int32_t>, unpack<int32_t>},  {"sfixed64", pack<int64_t>, unpack<int64_t>},
    {"float", pack<float>, unpack<float>},         {"double", pack<double>, unpack<double>}};

const Fixed& fixedAt(lua_State* state, int index) {
    const std::string_view name = luaL_checkstring(state, index);
    const auto* found = std::find_if(std::begin(fixedNumbers), std::end(fixedNumbers),
                                     [name](const Fixed& fixed) { return name == fixed.name; });
    if (found == std::end(fixedNumbers)) luaL_argerror(state, index, "no kind of number");
    return *found;
}

int fixed(lua_State* state) {
    fixedAt(state, 1).pack(state, 2);
    return 1;
}

int readFixed(lua_State* state) {
    fixedAt(state, 1).unpack(state, 2);
    return 2;
}

int newByteString(lua_State* state) {
    engine::pushObject(state, ByteString::create(), "ByteString");
    return 1;
}

// On the wire a number below zero is its 64 bits, like any other: only the reader has to know.
constexpr luaL_Reg functions[] = {{"varint_encoder", varint},
                                  {"signed_varint_encoder", varint},
                                  {"varint_decoder", readNumber<uint64_t>},
                                  {"signed_varint_decoder", readNumber<int64_t>},
                                  {"read_tag", readTag},
                                  {"zig_zag_encode32", zigzag<int32_t, uint32_t>},
                                  {"zig_zag_encode64", zigzag<int64_t, uint64_t>},
                                  {"zig_zag_decode32", unzigzag<uint32_t>},
                                  {"zig_zag_decode64", unzigzag<uint64_t>},
                                  {"struct_pack", fixed},
                                  {"struct_unpack", readFixed},
                                  {"new_iostring", newByteString},
                                  {nullptr, nullptr}};

}  // namespace

int openPbLibrary(lua_State* state) {
    lua_newtable(state);
    luaL_register(state, nullptr, functions);
    lua_setglobal(state, "pb");
    return 0;
}

void ByteString::write(const std::string& bytes, lua_State* script) {
    constexpr size_t longest = 1 << 20;
    if (bytes_.size() + bytes.size() > longest) luaL_error(script, "too many bytes");
    bytes_ += bytes;
}

std::string ByteString::sub(int from, int to) const {
    const int size = length();
    const int first = std::max(from < 0 ? size + from + 1 : from, 1);
    const int last = std::min(to < 0 ? size + to + 1 : to, size);
    return first > last
               ? std::string()
               : bytes_.substr(static_cast<size_t>(first - 1), static_cast<size_t>(last - first + 1));
}
