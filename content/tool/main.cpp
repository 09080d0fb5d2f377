// content_tool SOURCES OUT: makes what the game is shipped with and what it downloads.
#include <chrono>
#include <cstdio>
#include <exception>

#include "content/tool/build.h"
#include "content/tool/source.h"

int main(int count, char** arguments) {
    if (count != 3) {
        std::fprintf(stderr, "usage: content_tool SOURCES OUT\n");
        return 2;
    }
    try {
        const auto start = std::chrono::steady_clock::now();
        // Another tool may paint other pictures from the same words.
        const BuildReport report = buildContent(arguments[1], arguments[2], readFile("/proc/self/exe"));
        const std::chrono::duration<double> time = std::chrono::steady_clock::now() - start;
        std::printf("content: %d made, %d kept, %.1f s\n", report.written, report.kept, time.count());
        return 0;
    } catch (const std::exception& error) {
        std::fprintf(stderr, "%s\n", error.what());
        return 1;
    }
}
