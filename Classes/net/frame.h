// The frame around every message: length, id and account, then the message's bytes.
#pragma once

#include <cstddef>
#include <cstdint>
#include <optional>
#include <string>
#include <string_view>

#include "Classes/net/message_id.h"

namespace google::protobuf {
class MessageLite;
}
class AES;

inline constexpr std::size_t kFrameHeader = 14;
inline constexpr std::size_t kLongestRequest = 4096 - kFrameHeader;
inline constexpr std::size_t kLongestReply = 65535 - 12;

struct Frame {
    MessageId id = MessageId::None;
    std::uint64_t account = 0;
    std::string payload;
};

struct FrameHead {
    MessageId id = MessageId::None;
    std::uint64_t account = 0;
    std::size_t longest = kLongestRequest;
};

// The bytes to send, or nothing when the payload is too long. Without a cipher the payload stays plain;
// without a body the frame is only a header.
std::optional<std::string> packFrame(const FrameHead& head, const google::protobuf::MessageLite* body,
                                     AES* cipher);
std::optional<std::string> packFrame(const FrameHead& head, std::string_view payload, AES* cipher);
// Of a packed one.
MessageId frameId(std::string_view frame);

// Messages travel with required fields missing, in both directions, and a message cut short still gives
// what arrived. So these two are the only ones that may write and read bodies.
std::string writeBody(const google::protobuf::MessageLite& body);
void readBody(std::string_view payload, google::protobuf::MessageLite& body);

template <class Body>
Body readBody(std::string_view payload) {
    Body body;
    readBody(payload, body);
    return body;
}

// Cuts what a connection delivers into frames.
class FrameReader {
  public:
    void add(std::string_view bytes);
    std::optional<Frame> next(AES* cipher);
    void clear();

  private:
    std::string bytes_;
    std::size_t offset_ = 0;
};
