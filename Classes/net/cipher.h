// Enciphers the payloads of the gate and account connections, in place. Not for two threads at once.
#pragma once

#include <array>
#include <cstddef>
#include <cstdint>
#include <memory>

struct WireKey {
    std::array<std::uint8_t, 16> key{};
    std::uint8_t shortMask = 0;  // for payloads of at most one block
};

class PayloadCipher {
  public:
    explicit PayloadCipher(const WireKey& key);
    ~PayloadCipher();
    PayloadCipher(PayloadCipher&&) noexcept;

    void encipher(char* payload, std::size_t size);
    void decipher(char* payload, std::size_t size);

  private:
    struct Contexts;
    std::unique_ptr<Contexts> contexts_;
    std::uint8_t shortMask_;
};
