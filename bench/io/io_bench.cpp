// Reading all entries of an archive by name may take at most 1.3 times what zlib needs to inflate them.

#include <benchmark/benchmark.h>
#include <zlib.h>

#include <random>

#include "engine/io/archive.h"
#include "engine/io/temporary_directory.h"
#include "tests/io/zip_writer.h"

namespace engine {
namespace {

constexpr int entryCount = 1000;

// Rows of a table: as repetitive as the game's own files.
std::string tableText(std::mt19937& random, size_t size) {
    std::string text;
    while (text.size() < size) {
        text += R"({"id":)" + std::to_string(random() % 100000) + R"(,"attack":)" +
                std::to_string(random() % 1000) + R"(,"name":"general"},)";
    }
    // Cuts the last row short so that every text has exactly the size asked for. InflateOnly
    // relies on it: its output buffer holds just that many bytes.
    text.resize(size);
    return text;
}

std::vector<std::string> entries(size_t size) {
    // The fixed seed gives both benchmarks the same texts for the same size, without which their
    // times could not be compared.
    std::mt19937 random(1);
    std::vector<std::string> texts;
    for (int i = 0; i < entryCount; ++i) texts.push_back(tableText(random, size));
    return texts;
}

void ReadArchive(benchmark::State& state) {
    const engine::TemporaryDirectory home;
    {
        // The writer's block ends before the first Archive opens the file.
        ZipWriter zip(home / "a.zip");
        int number = 0;
        for (const std::string& text : entries(static_cast<size_t>(state.range(0)))) {
            zip.add("table/" + std::to_string(number++), text);
        }
    }
    for (auto _ : state) {
        // Opening is timed as well: a round is one opening and 1000 reads by name.
        Archive archive(home / "a.zip");
        for (int i = 0; i < entryCount; ++i) {
            const auto content = archive.read("table/" + std::to_string(i));
            if (!content) state.SkipWithError("an entry is missing");
            benchmark::DoNotOptimize(content);
        }
    }
}

// The bare packed bytes of an entry, as they lie in the archive.
Bytes deflated(const std::string& text) {
    z_stream stream{};
    // Negative window bits mean raw deflate data without header or checksum, as zip archives hold
    // it. inflateInit2 below must be given the same.
    deflateInit2(&stream, Z_DEFAULT_COMPRESSION, Z_DEFLATED, -MAX_WBITS, 8, Z_DEFAULT_STRATEGY);
    // deflateBound is the most that the packed text can take, so one call with Z_FINISH completes
    // it. The buffer is then cut to the real length.
    Bytes packed(deflateBound(&stream, text.size()));
    stream.next_in = reinterpret_cast<Bytef*>(const_cast<char*>(text.data()));
    stream.avail_in = static_cast<uInt>(text.size());
    stream.next_out = packed.data();
    stream.avail_out = static_cast<uInt>(packed.size());
    deflate(&stream, Z_FINISH);
    packed.resize(stream.total_out);
    deflateEnd(&stream);
    return packed;
}

// The floor.
void InflateOnly(benchmark::State& state) {
    const auto size = static_cast<size_t>(state.range(0));
    std::vector<Bytes> packed;
    for (const std::string& text : entries(size)) packed.push_back(deflated(text));
    Bytes out(size);
    z_stream stream{};
    inflateInit2(&stream, -MAX_WBITS);
    for (auto _ : state) {
        for (Bytes& bytes : packed) {
            // Begins a new stream but keeps zlib's state, so setting it up is not paid for with
            // each entry.
            inflateReset(&stream);
            stream.next_in = bytes.data();
            stream.avail_in = static_cast<uInt>(bytes.size());
            stream.next_out = out.data();
            stream.avail_out = static_cast<uInt>(out.size());
            // Z_STREAM_END tells that the whole entry came out in this one call; a buffer that is
            // too small would give another code.
            if (inflate(&stream, Z_FINISH) != Z_STREAM_END) state.SkipWithError("did not inflate");
            benchmark::DoNotOptimize(out.data());
        }
    }
    inflateEnd(&stream);
}

// 1000 entries of 4 or 32 KB make about 4 or 32 MB a round. Compare equal sizes: if InflateOnly
// takes 10 ms, ReadArchive may take 13.
BENCHMARK(ReadArchive)->Arg(4 << 10)->Arg(32 << 10)->Unit(benchmark::kMillisecond);
BENCHMARK(InflateOnly)->Arg(4 << 10)->Arg(32 << 10)->Unit(benchmark::kMillisecond);

}  // namespace
}  // namespace engine
