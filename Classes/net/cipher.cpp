/*
 * Enciphers and deciphers payloads in place, without changing their length, using AES-128 in ECB
 * mode from OpenSSL. The constructor makes one context for each direction, and later calls reuse
 * them. Payloads of up to 16 bytes are masked instead.
 */
#include "Classes/net/cipher.h"

#include <openssl/evp.h>

#include <stdexcept>

namespace {

constexpr std::size_t kBlock = 16;

struct FreeContext {
    void operator()(EVP_CIPHER_CTX* context) const { EVP_CIPHER_CTX_free(context); }
};
using Context = std::unique_ptr<EVP_CIPHER_CTX, FreeContext>;

enum Mode { kDecipher = 0, kEncipher = 1 };

Context makeContext(const WireKey& key, Mode mode) {
    Context context(EVP_CIPHER_CTX_new());
    if (!context ||
        !EVP_CipherInit_ex(context.get(), EVP_aes_128_ecb(), nullptr, key.key.data(), nullptr, mode))
        throw std::runtime_error("AES-128 is not available");
    // Padding would lengthen the output. Without it, only whole blocks may be passed in, which
    // blockBytes() ensures.
    EVP_CIPHER_CTX_set_padding(context.get(), 0);
    return context;
}

// The last 1 to 16 bytes always stay plain: the servers expect it.
std::size_t blockBytes(std::size_t size) { return (size - 1) / kBlock * kBlock; }

void apply(EVP_CIPHER_CTX* context, std::uint8_t mask, char* payload, std::size_t size) {
    // XOR undoes itself, so both directions share this branch. Size 0 also ends here and never
    // reaches blockBytes(), where size - 1 would wrap around.
    if (size <= kBlock) {
        for (std::size_t i = 0; i < size; ++i) payload[i] ^= static_cast<char>(mask);
        return;
    }
    auto* bytes = reinterpret_cast<unsigned char*>(payload);
    int written = 0;
    // Of 33 bytes 32 are processed and 1 stays plain; of 32 only 16 are, and 16 stay plain.
    EVP_CipherUpdate(context, bytes, &written, bytes, static_cast<int>(blockBytes(size)));
}

}  // namespace

struct AES::Contexts {
    Context encipher;
    Context decipher;
};

AES::AES(const WireKey& key)
    : contexts_(new Contexts{makeContext(key, kEncipher), makeContext(key, kDecipher)}),
      shortMask_(key.shortMask) {}
AES::~AES() = default;
AES::AES(AES&&) noexcept = default;

void AES::Cipher(char* payload, std::size_t size) {
    apply(contexts_->encipher.get(), shortMask_, payload, size);
}

void AES::InvCipher(char* payload, std::size_t size) {
    apply(contexts_->decipher.get(), shortMask_, payload, size);
}
