// The cipher of the gate and account connections, in place: AES-128 for whole blocks, a mask for payloads
// that fill none. Not for two threads at once.
#pragma once

#include <array>
#include <cstddef>
#include <cstdint>
#include <memory>

struct WireKey {
    std::array<std::uint8_t, 16> key{};
    std::uint8_t shortMask = 0;  // for payloads of at most one block
};

class AES {
  public:
    explicit AES(const WireKey& key);
    ~AES();
    AES(AES&&) noexcept;

    void Cipher(char* payload, std::size_t size);
    void InvCipher(char* payload, std::size_t size);

  private:
    struct Contexts;
    std::unique_ptr<Contexts> contexts_;
    std::uint8_t shortMask_;
};
