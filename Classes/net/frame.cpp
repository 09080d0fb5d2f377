/*
 * Packs messages into frames and cuts received bytes back into frames. A frame is two length
 * bytes, the id from byte 2, the account from byte 6 and the payload from byte 14, numbers with
 * their lowest byte first. Only the payload is ciphered, so length and id can be read without a
 * key. FrameReader collects bytes with add() and gives out whole frames through next() until too
 * few bytes are left.
 */
#include "Classes/net/frame.h"

#include <google/protobuf/message_lite.h>

#include <algorithm>

#include "Classes/net/cipher.h"

namespace {

constexpr std::size_t kLengthBytes = 2;
constexpr std::size_t kIdAt = 2;
constexpr std::size_t kAccountAt = 6;

void putNumber(std::string& frame, std::size_t at, std::uint64_t value, std::size_t width) {
    for (std::size_t i = 0; i < width; ++i) frame[at + i] = static_cast<char>(value >> (8 * i));
}

// Bytes beyond the end read as 0, so that a frame shorter than its header is still a frame.
std::uint64_t getNumber(std::string_view frame, std::size_t at, std::size_t width) {
    std::uint64_t value = 0;
    for (std::size_t i = 0; i < width && at + i < frame.size(); ++i)
        value |= std::uint64_t{static_cast<std::uint8_t>(frame[at + i])} << (8 * i);
    return value;
}

std::string startFrame(const FrameHead& head, std::size_t payload) {
    std::string frame(kFrameHeader + payload, '\0');
    // The length leaves out its own two bytes: a payload of 10 makes a frame of 24, written as 22.
    // Two bytes hold at most 65535, so head.longest must not exceed kLongestReply, which is 65523.
    putNumber(frame, 0, frame.size() - kLengthBytes, kLengthBytes);
    putNumber(frame, kIdAt, static_cast<std::uint32_t>(head.id), sizeof head.id);
    putNumber(frame, kAccountAt, head.account, sizeof head.account);
    return frame;
}

void seal(std::string& frame, AES* cipher) {
    if (cipher) cipher->Cipher(frame.data() + kFrameHeader, frame.size() - kFrameHeader);
}

}  // namespace

std::optional<std::string> packFrame(const FrameHead& head, const google::protobuf::MessageLite* body,
                                     AES* cipher) {
    const std::size_t size = body ? body->ByteSizeLong() : 0;
    if (size > head.longest) return std::nullopt;
    std::string frame = startFrame(head, size);
    if (body) body->SerializePartialToArray(frame.data() + kFrameHeader, static_cast<int>(size));
    seal(frame, cipher);
    return frame;
}

std::optional<std::string> packFrame(const FrameHead& head, std::string_view payload, AES* cipher) {
    if (payload.size() > head.longest) return std::nullopt;
    std::string frame = startFrame(head, payload.size());
    std::copy(payload.begin(), payload.end(), frame.begin() + kFrameHeader);
    seal(frame, cipher);
    return frame;
}

MessageId frameId(std::string_view frame) {
    return static_cast<MessageId>(getNumber(frame, kIdAt, sizeof(MessageId)));
}

std::string writeBody(const google::protobuf::MessageLite& body) { return body.SerializePartialAsString(); }

void readBody(std::string_view payload, google::protobuf::MessageLite& body) {
    body.ParsePartialFromArray(payload.data(), static_cast<int>(payload.size()));
}

void FrameReader::add(std::string_view bytes) {
    // Frames already given out are dropped here in one go; next() only moves the offset, which
    // spares shifting the buffer for each frame.
    bytes_.erase(0, offset_);
    offset_ = 0;
    bytes_.append(bytes);
}

std::optional<Frame> FrameReader::next(AES* cipher) {
    const auto waiting = std::string_view(bytes_).substr(offset_);
    if (waiting.size() < kLengthBytes) return std::nullopt;
    const std::size_t size = kLengthBytes + getNumber(waiting, 0, kLengthBytes);
    // A frame may arrive in pieces: the offset stays put, and a later call reads the same length
    // again when more bytes are there.
    if (waiting.size() < size) return std::nullopt;

    const auto bytes = waiting.substr(0, size);
    offset_ += size;
    Frame frame{frameId(bytes), getNumber(bytes, kAccountAt, sizeof frame.account), std::string()};
    // A frame of 14 bytes or fewer has no payload, and substr would throw for a start beyond its
    // end.
    if (size > kFrameHeader) frame.payload = bytes.substr(kFrameHeader);
    if (cipher) cipher->InvCipher(frame.payload.data(), frame.payload.size());
    return frame;
}

void FrameReader::clear() {
    bytes_.clear();
    offset_ = 0;
}
