// Framing and enciphering the longest request, beside the cipher library alone on the same bytes.
#include <benchmark/benchmark.h>
#include <openssl/evp.h>

#include "Classes/net/cipher.h"
#include "Classes/net/frame.h"
#include "Classes/proto/Message.pb.h"

namespace {

const WireKey kKey{{1, 2, 3, 4, 5, 6, 7, 8, 9, 10, 11, 12, 13, 14, 15, 16}, 0x5a};

void packLongestRequest(benchmark::State& state) {
    AES cipher(kKey);
    CMessage body;
    // Leaves three bytes for what protobuf puts before the text: enough for a one-byte tag and a
    // two-byte length, which reaches up to 16383. The payload counter shows the size that results.
    body.set_content(std::string(kLongestRequest - 3, 'x'));
    for (auto _ : state) benchmark::DoNotOptimize(packFrame({MessageId::Rapid, 1}, &body, &cipher));
    state.counters["payload"] = static_cast<double>(body.ByteSizeLong());
}

void cipherAlone(benchmark::State& state) {
    EVP_CIPHER_CTX* context = EVP_CIPHER_CTX_new();
    EVP_EncryptInit_ex(context, EVP_aes_128_ecb(), nullptr, kKey.key.data(), nullptr);
    EVP_CIPHER_CTX_set_padding(context, 0);
    // Cut down to whole blocks of 16 bytes, as padding is off: 1000 would become 992.
    std::string bytes(kLongestRequest / 16 * 16, 'x');
    auto* data = reinterpret_cast<unsigned char*>(bytes.data());
    int written = 0;
    for (auto _ : state) {
        // Enciphers in place, so each pass works on the output of the last. ClobberMemory() keeps
        // the writes from being optimized away.
        EVP_EncryptUpdate(context, data, &written, data, static_cast<int>(bytes.size()));
        benchmark::ClobberMemory();
    }
    EVP_CIPHER_CTX_free(context);
}

}  // namespace

BENCHMARK(packLongestRequest)->Repetitions(20)->ReportAggregatesOnly();
BENCHMARK(cipherAlone)->Repetitions(20)->ReportAggregatesOnly();
