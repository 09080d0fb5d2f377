/*
 * Pins the wire format byte by byte and checks that FrameReader undoes what packFrame does.
 * Expected frames are built here by hand from a known cipher table, so that a mistake made alike
 * in packing and reading would still show. Further tests cover the size limit, frames that arrive
 * in pieces or with a bad length, and bodies that are incomplete.
 */
#include "Classes/net/frame.h"

#include <gtest/gtest.h>

#include "Classes/net/cipher.h"
#include "Classes/proto/ActorCommonPart.pb.h"
#include "Classes/proto/ClientUserModel.pb.h"

namespace {

const WireKey kKey{
    {0x9e, 0x1b, 0x7c, 0x3a, 0x5d, 0x0f, 0x6e, 0x28, 0xb4, 0xc7, 0xa9, 0x13, 0x2f, 0x8d, 0x6e, 0x51}, 0x5a};

// The bytes 0 to 255 under kKey, from another AES implementation (openssl enc -aes-128-ecb -nopad agrees).
const char* const kEnciphered =
    "884b3de9a4b2d40d341e61586188cf2be0b97dda1c2cb5ccf41a3f48c8b08653"
    "9ccb1b0f55bf4b8e69a61946840792a0ef405b9476de6c821882829415a0e672"
    "7b3e65898cc99e0f1de51a37d45468051c9bfcf5a0506cf41f9601ae17caa27b"
    "c95d41d92a54447256866dc045e1b4ff73df3d3c3ee45ea0c19aa1a1c7a92b48"
    "1cf00ee6ebe39fdc613539afa86217b619ade0a7ce273ea7bf996163263ef8e4"
    "e12e6869b4bdaa9a0e5a2dc6286d68f52bb474ed361cd366324890bd296e459d"
    "74c66b9698c00a0786bb470b187cac36c756fca7e860b89304cfec8ca8f22d28"
    "0616dbd656c474ab2e33b9758ab093e431d08935ae5f7613b4e823c0fe596af3";

std::string counting(std::size_t size) {
    std::string bytes(size, '\0');
    // The cast wraps, so the bytes repeat after 256.
    for (std::size_t i = 0; i < size; ++i) bytes[i] = static_cast<char>(i);
    return bytes;
}

char enciphered(std::size_t at) {
    // Two hex digits make a byte. The table may be repeated after 256 bytes because ECB enciphers
    // each block of 16 on its own and the counting text repeats at the same step.
    return static_cast<char>(std::stoi(std::string(kEnciphered + 2 * (at % 256), 2), nullptr, 16));
}

struct Case {
    std::size_t size, encipheredBytes;
};

}  // namespace

TEST(Frame, LooksOnTheWireAsTheServersExpect) {
    AES cipher(kKey);
    // Up to 16 bytes are only masked. Longer payloads have their blocks enciphered except for the
    // last 1 to 16 bytes, which stay plain: 17 gives 16, but 32 also gives 16, and 4082 gives
    // 4080.
    for (const auto& [size, whole] :
         {Case{0, 0}, {1, 0}, {16, 0}, {17, 16}, {32, 16}, {33, 32}, {4082, 4080}}) {
        SCOPED_TRACE(size);
        std::string expected = counting(size);
        for (std::size_t i = 0; i < size; ++i) {
            if (size <= 16) expected[i] ^= 0x5a;
            if (i < whole) expected[i] = enciphered(i);
        }
        // The length counts the id, the account and the payload, but not its own two bytes, and
        // goes low byte first: 4082 + 12 is 4094, sent as FE 0F.
        const auto length = static_cast<char>(size + 12), high = static_cast<char>((size + 12) >> 8);
        const std::string head{length, high, 0x54, 0,    0,    0x10, 0x08,
                               0x07,   0x06, 0x05, 0x04, 0x03, 0x02, 0x01};

        const auto frame = packFrame({MessageId::Rapid, 0x0102030405060708}, counting(size), &cipher);
        ASSERT_TRUE(frame);
        EXPECT_EQ(*frame, head + expected);

        FrameReader reader;
        reader.add(*frame);
        const auto read = reader.next(&cipher);
        ASSERT_TRUE(read);
        EXPECT_EQ(read->id, MessageId::Rapid);
        EXPECT_EQ(read->account, 0x0102030405060708u);
        EXPECT_EQ(read->payload, counting(size));
    }
}

TEST(Frame, TooLongIsNotSent) {
    AES cipher(kKey);
    // One byte more than the 4082 that passed above.
    EXPECT_FALSE(packFrame({MessageId::Rapid}, counting(4083), &cipher));

    SplitCardReq body;
    // An entry takes two bytes, tag and value, so 2042 entries make 4084. The longer limit given
    // below lets the same body through.
    for (int i = 0; i < 4083 / 2 + 1; ++i) body.add_arrcarddbid(1);
    EXPECT_FALSE(packFrame({MessageId::SplitCardReq}, &body, &cipher));
    EXPECT_TRUE(packFrame({MessageId::SplitCardReq, 0, kLongestReply}, &body, &cipher));
}

TEST(FrameReader, PutsPiecesTogetherAndTakesTwoApart) {
    const std::string two = *packFrame({MessageId::KeepAlive}, nullptr, nullptr) +
                            *packFrame({MessageId::Rapid}, counting(40), nullptr);
    FrameReader reader;
    std::vector<MessageId> seen;
    // Fed byte by byte, the reader must hold back a frame until its last byte is there.
    for (char byte : two) {
        reader.add({&byte, 1});
        while (auto frame = reader.next(nullptr)) seen.push_back(frame->id);
    }
    EXPECT_EQ(seen, (std::vector{MessageId::KeepAlive, MessageId::Rapid}));

    reader.add(two + two);
    seen.clear();
    while (auto frame = reader.next(nullptr)) seen.push_back(frame->id);
    EXPECT_EQ(seen.size(), 4u);
}

TEST(FrameReader, LengthBelowTheHeaderGivesAnEmptyFrameAndKeepsStep) {
    AES cipher(kKey);
    const std::string good = *packFrame({MessageId::KeepAlive}, nullptr, &cipher);
    for (char length = 0; length < 12; ++length) {
        SCOPED_TRACE(int{length});
        FrameReader reader;
        // The length promises fewer bytes than the 12 of a header. With 5, the reader must skip
        // the two length bytes and exactly 5 more, or the good frame behind them would be misread.
        reader.add(std::string{length, 0} + std::string(length, '\x7f') + good);
        const auto cut = reader.next(&cipher);
        ASSERT_TRUE(cut);
        EXPECT_EQ(cut->payload, "");
        const auto next = reader.next(&cipher);
        ASSERT_TRUE(next);
        EXPECT_EQ(next->id, MessageId::KeepAlive);
    }
}

TEST(Body, TravelsWithoutARequiredField) {
    SplitCardReq sent;
    sent.add_arrcarddbid(300);
    const auto frame = packFrame({MessageId::SplitCardReq}, &sent, nullptr);
    ASSERT_TRUE(frame);
    FrameReader reader;
    reader.add(*frame);
    const auto got = readBody<SplitCardReq>(reader.next(nullptr)->payload);
    EXPECT_EQ(got.arrcarddbid(0), 300);
    EXPECT_FALSE(got.has_ltype());
}

TEST(Body, CutShortGivesWhatArrived) {
    ClientUserModel sent;
    sent.set_nplatform(5);
    // 0x20 is the tag of field 4 as a varint, followed by the value 5.
    EXPECT_EQ(writeBody(sent), "\x20\x05");
    sent.set_srolename("Quiet River");
    const std::string bytes = writeBody(sent);
    // The cut falls into the name, which comes after the platform, so the number before it must
    // survive.
    EXPECT_EQ(readBody<ClientUserModel>(bytes.substr(0, bytes.size() - 3)).nplatform(), 5);
}
