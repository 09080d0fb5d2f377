/*
 * Checks the text, path, signal, dice and bundle helpers by their results, mostly through tables
 * of input and expected output. The Bundle tests share one ASBundle, which the fixture initialises
 * before a test and destroys after it. Listeners register themselves when built, so the signal
 * test depends on the order in which they are made.
 */
#include <climits>

#include "Classes/model/as_bundle.h"
#include "Classes/model/qx_rand_gen.h"
#include "Classes/util/paths.h"
#include "Classes/util/qx_sig_slot.h"
#include "Classes/util/text.h"
#include "tests/support/device.h"

namespace {

using Texts = std::vector<std::string>;

class Util : public Device {};

TEST_F(Util, CountsWholeCharacters) {
    // The first text is a two-byte and a three-byte character. With a limit of 4 bytes the second
    // does not fit and the count is 1, but a character cut off by the end of the text still
    // counts. A limit of -1 means none.
    constexpr char twoAndThreeBytes[] = "\xc3\xa4\xe5\x9b\xbd", cutShort[] = "a\xe5\x9b";
    const struct {
        const char* text;
        int maxBytes, count;
    } cases[] = {{"abc", -1, 3},           {"abc", 10, 3},           {"ab", 1, 1},
                 {twoAndThreeBytes, 4, 1}, {twoAndThreeBytes, 5, 2}, {twoAndThreeBytes, 0, 0},
                 {cutShort, -1, 2},        {cutShort, INT_MAX, 2},   {nullptr, 5, 0}};
    for (const auto& [text, maxBytes, count] : cases)
        EXPECT_EQ(qx_utf8_strlen(text, maxBytes), count) << (text ? text : "null") << " " << maxBytes;
}

TEST_F(Util, SplitsAndReplaces) {
    Texts pieces{"kept"};
    // Pieces are added behind what the list holds, and an empty text still gives one empty piece.
    strsplit("1,,2", ",", pieces);
    strsplit("", ",", pieces);
    EXPECT_EQ(pieces, (Texts{"kept", "1", "", "2", ""}));
    std::string text = "aaa";
    StringReplace(text, "a", "aa");
    EXPECT_EQ(text, "aaaaaa");
    // Reading starts at the opening brace, without which there are no numbers. The empty piece
    // after the last comma reads as 0.
    EXPECT_EQ(readNumbers("x{12,15,}"), (std::vector<int>{12, 15, 0}));
    EXPECT_EQ(readNumbers("{7"), std::vector<int>{7});
    EXPECT_EQ(readNumbers("7}"), std::vector<int>());
}

TEST_F(Util, FillsTextsAsFarAsThereAreValues) {
    // The width in %02d is dropped, so 7 stays 7. Unknown marks such as %n, and marks left without
    // a value, stay as written.
    EXPECT_EQ(fillText("%s has %02d of 100%% %n %s", {"Ada", "7"}), "Ada has 7 of 100% %n %s");
    EXPECT_EQ(fillText("%s", {"%s"}), "%s");
    EXPECT_EQ(fillText("50%", {"x"}), "50%");
}

TEST_F(Util, WritesLargeAmountsInTensOfThousands) {
    // howManyWanEx cuts down to whole tens of thousands, so 123456 becomes 120K; howManyWan
    // shortens 20000 but keeps the amounts that would lose digits.
    const struct {
        int amount;
        const char *full, *brief;
    } cases[] = {{9999, "9999", "9999"},
                 {-20000, "-20000", "-20000"},
                 {20000, "20K\u2009", "20K\u2009"},
                 {10005, "10005", "10K\u2009"},
                 {123456, "123456", "120K\u2009"}};
    for (const auto& [amount, full, brief] : cases) {
        EXPECT_EQ(howManyWan(amount), full);
        EXPECT_EQ(howManyWanEx(amount), brief);
    }
}

TEST_F(Util, TellsHostFromPort) {
    const struct {
        const char *address, *host;
        int port;
    } cases[] = {{"gate@9000", "gate", 9000},
                 {"gate", "gate", 9909},
                 {"gate@", "gate", 9909},
                 {"gate@abc@1", "gate", 9909}};
    for (const auto& [address, host, expected] : cases) {
        int port = 0;
        EXPECT_EQ(getGateConnInfo(address, port), host);
        EXPECT_EQ(port, expected) << address;
    }
}

TEST_F(Util, TakesPathsApart) {
    // Without a slash getPathFromFile finds no directory, while getPathFromFileEx gives back the
    // whole text twice. A slash at the very start makes each result the whole path.
    const struct {
        std::string path, directory, bareDirectory, name, wholeDirectory, wholeName;
    } cases[] = {{"res/oo/a.png", "res/oo/", "res/oo/", "a", "res/oo", "a.png"},
                 {"res.d/a", "res.d/", "res.d/", "a", "res.d", "a"},
                 {"a.b.png", "", "", "a.b", "a.b.png", "a.b.png"},
                 {"/a.png", "/a.png", "/a.png", "/a.png", "/a.png", "/a.png"}};
    for (const auto& expected : cases) {
        std::string name, wholeName;
        EXPECT_EQ(getPathFromFile(expected.path), expected.directory);
        EXPECT_EQ(getPathFromFile(expected.path, name), expected.bareDirectory);
        EXPECT_EQ(name, expected.name);
        EXPECT_EQ(getPathFromFileEx(expected.path, wholeName), expected.wholeDirectory);
        EXPECT_EQ(wholeName, expected.wholeName);
    }
}

// Writes down what it hears.
class Listener : public SigsinalBase {
  public:
    Listener(int number, std::vector<int>& heard) : number_(number), heard_(heard) { addFireSlot2Int(); }
    void onSlot2FireInt(SIGNAL_EVENT_MSG, int) override {
        heard_.push_back(number_);
        if (then) then();
    }
    std::function<void()> then;

  private:
    int number_;
    std::vector<int>& heard_;
};

TEST_F(Util, SignalsReachWhoeverIsThereInOrder) {
    std::vector<int> heard;
    Listener first(1, heard);
    auto second = std::make_unique<Listener>(2, heard);
    std::unique_ptr<Listener> late;
    Listener third(3, heard);
    // During the first signal, listener 2 goes before its turn and must not be called, while 4
    // joins too late to hear it. The second signal finds 4 behind 3, in order of registration.
    first.then = [&] {
        second.reset();
        if (!late) late = std::make_unique<Listener>(4, heard);
    };
    raiseResultCode(1);
    EXPECT_EQ(heard, (std::vector<int>{1, 3}));
    raiseResultCode(1);
    EXPECT_EQ(heard, (std::vector<int>{1, 3, 1, 3, 4}));
}

TEST_F(Util, DiceRepeatFromASeed) {
    QXRandGen dice(7);
    dice.srand(0);
    for (const int expected : {0, 346, 130, 10982, 1090}) EXPECT_EQ(dice.rand(), expected);
}

class Bundle : public Device {
  protected:
    Bundle() { ASBundle_Init(&bundle); }
    ~Bundle() override { ASBundle_Destory(&bundle); }
    ASBundle bundle;
};

TEST_F(Bundle, AValueIsTakenOnceAndReadableUntilItsPlaceIsNeeded) {
    ASBundle_PutString(&bundle, 5, "old");
    ASBundle_PutString(&bundle, 5, "text");
    EXPECT_EQ(bundle.mask, 1u);
    EXPECT_TRUE(ASBundle_GetData(&bundle, 5, true));
    // Passing true leaves the entry in place, false takes it out. Its text stays readable until a
    // put reuses the slot, so it is compared before PutInt.
    const ASBundle::Entry* taken = ASBundle_GetData(&bundle, 5, false);
    ASSERT_TRUE(taken);
    EXPECT_EQ(taken->type, ASBundleType::string);
    EXPECT_STREQ(static_cast<const char*>(taken->data), "text");
    EXPECT_FALSE(ASBundle_GetData(&bundle, 5, false));
    ASBundle_PutInt(&bundle, 6, 7);
    EXPECT_EQ(ASBundle_IsExist(&bundle, 6), 0);
    EXPECT_EQ(ASBundle_GetData(&bundle, 6, true)->integer, 7);
}

TEST_F(Bundle, HoldsThirtyTwoKeysAndReleasesWhatItWasGiven) {
    static int released;
    released = 0;
    for (int key = 1; key <= ASBundle::slots; ++key)
        EXPECT_TRUE(ASBundle_PutObjectEx(&bundle, key, &released, [](void**) { ++released; }));
    EXPECT_FALSE(ASBundle_PutInt(&bundle, 33, 1));
    // The bundle is full, yet a key it already holds can be overwritten. That releases the old
    // object at once, and destroying the bundle releases the other 31.
    EXPECT_TRUE(ASBundle_PutPoint(&bundle, 32, {1, 2}));
    EXPECT_EQ(released, 1);
    ASBundle_Destory(&bundle);
    EXPECT_EQ(released, ASBundle::slots);
}

}  // namespace
