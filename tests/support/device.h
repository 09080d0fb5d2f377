#pragma once
// A device with the shipped files, an empty directory of its own, and nothing running yet.

#include <gtest/gtest.h>
#include <json/value.h>

#include <string>
#include <utility>
#include <vector>

#include "Classes/model/goods_model.h"
#include "Classes/net/frame.h"

class Device : public testing::Test {
  protected:
    Device();
    ~Device() override;

    // As the game finds it after a download.
    static void storeTable(const std::string& name, const Json::Value& rows);
    static void storeFile(const std::string& name, const std::string& content);
    static Json::Value readRows(const std::string& json);
    // As the servers describe something that a player owns.
    static GoodsProperties properties(const std::vector<std::pair<int, int>>& pairs);
    // What the models make of a message.
    static void receive(MessageId id, const google::protobuf::MessageLite& body);
    // A fresh start of the game on the same device.
    static void forgetEverything();
    static void runFrames(int frames);
};
