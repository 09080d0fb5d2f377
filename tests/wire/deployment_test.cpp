/*
 * Reads the sample settings and several broken ones, to see that good values arrive and bad files
 * throw.
 */
#include "Classes/net/deployment.h"

#include <gtest/gtest.h>

#include <fstream>

#include "engine/io/temporary_directory.h"

TEST(Deployment, SampleSettingsHoldTheFixedPortsAndTheKey) {
    const Deployment sample = readDeployment("content/settings.json");
    EXPECT_EQ(sample.ports.account, 10038);
    EXPECT_EQ(sample.ports.chatLookup, 10039);
    EXPECT_EQ(sample.ports.gate, 9909);
    EXPECT_EQ(sample.wire.key[0], 0x9e);
    EXPECT_EQ(sample.wire.key[15], 0x51);
}

TEST(Deployment, WrongSettingsSayWhy) {
    EXPECT_THROW(readDeployment("no/such/file"), std::runtime_error);
    const engine::TemporaryDirectory directory;
    const std::string path = directory / "settings.json";
    // In turn: text cut short, a list where an object belongs, a key of two bytes, and a key with
    // characters that are not hex digits.
    for (const char* text : {"{", "[]", R"({"wire":{"key":"9e1b"}})",
                             R"({"wire":{"key":"zz1b7c3a5d0f6e28b4c7a9132f8d6e51","short_mask":"5a"}})"}) {
        // The temporary stream closes at the end of this statement, so the text is on disk before
        // it is read.
        std::ofstream(path) << text;
        EXPECT_THROW(readDeployment(path), std::runtime_error) << text;
    }
}
