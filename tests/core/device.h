#pragma once
// A device with the shipped files, an empty directory of its own, and nothing running yet.

#include <gtest/gtest.h>
#include <json/value.h>

#include <string>

class Device : public testing::Test {
  protected:
    Device();
    ~Device() override;

    // As the game finds it after a download.
    static void storeTable(const std::string& name, const Json::Value& rows);
    static void storeFile(const std::string& name, const std::string& content);
    static Json::Value readRows(const std::string& json);
    // A fresh start of the game on the same device.
    static void forgetEverything();
    static void runFrames(int frames);
};
