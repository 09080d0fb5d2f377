#pragma once
// The parts of which scripts put their messages together and take them apart again, as the library "pb":
//   pb.varint_encoder(300)  pb.signed_varint_encoder(-1)  pb.struct_pack("double", 0.5)    the bytes
//   pb.read_tag(bytes, at)                   field, kind of wire, where it goes on
//   pb.varint_decoder(bytes, at)             value, where it goes on; likewise signed_varint_decoder(...) and
//                                            struct_unpack("double", ...)
//   pb.zig_zag_encode32(-1)  pb.zig_zag_decode32(1)       and the same with 64
//   pb.new_iostring()                        an empty ByteString
// Places count from 1. Bytes that end too early are an error of the script.

#include <lua.hpp>
#include <string>

#include "engine/base/object.h"

// A module for the scripts' engine.
int openPbLibrary(lua_State* state);

// Grows by what is written to it.
class ByteString : public engine::Object {
  public:
    static ByteString* create() { return engine::make<ByteString>(); }
    bool init() { return true; }
    void write(const std::string& bytes, lua_State* script);
    // As string.sub() counts.
    std::string sub(int from, int to) const;
    void clear() { bytes_.clear(); }
    int length() const { return static_cast<int>(bytes_.size()); }
    std::string text() const { return bytes_; }

  private:
    std::string bytes_;
};
