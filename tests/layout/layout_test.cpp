/*
 * Compiles XML layout text to bytes with writeLayout, saves the bytes in a temporary directory and
 * builds node trees from them with readLayout. The fixture ties these steps together, and its
 * Screen acts as the owner that receives named nodes, supplies handlers and counts loaded nodes.
 * Tests then tap the tree, advance its animations frame by frame, or feed in nested, huge and
 * damaged files. Failures are judged by a null root and by the recent log, which is shared, so it
 * has to be cleared before a message can be tied to one attempt. Faults in the source text itself
 * surface earlier, as exceptions from writeLayout.
 */
#include "engine/layout/layout.h"

#include <gmock/gmock.h>

#include <cstdlib>
#include <filesystem>
#include <fstream>
#include <random>
#include <stdexcept>

#include "content/layout/layout_writer.h"
#include "engine/io/files.h"
#include "engine/io/temporary_directory.h"
#include "engine/text/label.h"
#include "engine/ui/control_button.h"
#include "engine/ui/scroll_view.h"
#include "tests/ui/stage.h"

namespace engine {
namespace {

// Holds seven nodes: Layer, Label, ScrollView with one Node inside, ControlButton, and Menu with
// one MenuItem. The tag is one below the largest 32-bit int, and the position has a fraction, so
// narrowing or rounding on the way through the file would show. The damage test reuses this text
// because it has nested nodes, tracks and handlers in one file.
constexpr char screenSource[] = R"(
<layout>
  <sequence name="open" seconds="1"/>
  <sequence name="close" seconds="0.5"/>
  <Layer member="self" tag="2147483646" touchEnabled="true" touchPriority="-129">
    <Label member="title" text="军团" fontSize="30" position="10,20.5" colour="#ff8000">
      <track sequence="open" property="position">
        <key at="0" value="0,0"/><key at="0.5" value="100,0" curve="hold"/><key at="1" value="7,7"/>
      </track>
      <track sequence="open" property="opacity"><key at="0.5" value="0"/><key at="1" value="200"/></track>
      <track sequence="close" property="visible"><key at="0" value="false"/></track>
    </Label>
    <ScrollView size="200,100" containerSize="200,400" scrollDirection="1"><Node tag="5"/></ScrollView>
    <ControlButton member="ok" text="OK" size="100,50" anchor="0,0" handler="confirm"/>
    <Menu position="300,300"><MenuItem size="50,50" handler="quit"/></Menu>
  </Layer>
</layout>)";

// An owner that records what the reader hands over, so tests can look at it afterwards.
class Screen : public Layer, public LayoutOwner {
  public:
    // The map keeps a reference to the node. A name that comes twice replaces the earlier node.
    bool assignMember(const std::string& name, Node* node) override {
        members[name] = node;
        return true;
    }
    // The callback captures this without a reference, so it must not run once the Screen is gone.
    // The first test checks exactly that.
    MenuItem::Callback menuHandler(const std::string& name) override {
        return [this, name](MenuItem*) { called += name; };
    }
    Control::Handler controlHandler(const std::string& name) override {
        return [this, name](Control*, ControlEvent) { called += name; };
    }
    void nodeLoaded(Node*) override { ++loaded; }

    std::map<std::string, Ref<Node>> members;
    std::string called;
    int loaded = 0;
};

// Points the global file search at a private directory and empties the log, so that each test sees
// only its own files and messages.
class Layouts : public Stage {
  protected:
    Layouts() : owner(make<Screen>()) {
        files().setSearchDirectories({home.path()});
        clearRecentLog();
    }
    // Runs before home is destroyed, so the search path does not go on naming a directory of a
    // finished test.
    ~Layouts() override { files().setSearchDirectories({}); }
    void save(const std::string& name, const std::vector<uint8_t>& bytes) {
        // Some file systems wait for the disk when a file is overwritten.
        std::filesystem::remove(home / name);
        // The stream is a temporary that closes at the end of this statement, so the bytes are
        // written out before a reader opens the file.
        std::ofstream(home / name, std::ios::binary)
            .write(reinterpret_cast<const char*>(bytes.data()), static_cast<std::streamsize>(bytes.size()));
    }
    // The file name is fixed, so a source that includes screen.lay includes itself.
    Node* read(const std::string& source) {
        save("screen.lay", writeLayout(source));
        return readLayout("screen.lay", owner);
    }
    TemporaryDirectory home;
    Ref<Screen> owner;
};

TEST_F(Layouts, BuildTheTreeAndHandItsPartsToTheOwner) {
    Node* root = read(screenSource);
    ASSERT_NE(root, nullptr);
    EXPECT_EQ(root->tag(), 2147483646);
    EXPECT_EQ(static_cast<Layer*>(root)->touchPriority(), -129);
    // One call for each of the seven nodes, nested ones included.
    EXPECT_EQ(owner->loaded, 7);
    const auto* title = dynamic_cast<Label*>(owner->members["title"].get());
    ASSERT_NE(title, nullptr);
    EXPECT_EQ(title->text(), "军团");
    EXPECT_EQ(title->style().size, 30);
    EXPECT_EQ(title->position(), (Vec2{10, 20.5f}));
    EXPECT_EQ(title->colour(), (Colour{255, 128, 0}));
    EXPECT_EQ(root->children().size(), 4u);
    // Children of a scroll view go into its container, not directly under the view. Index 1 relies
    // on children keeping the order of the source.
    EXPECT_NE(static_cast<ScrollView*>(root->children()[1].get())->container()->childByTag(5), nullptr);

    scene->addChild(root);
    // The button has no position and its anchor is 0,0, so it covers 0,0 to 100,50 and this is its
    // middle. The next tap hits the menu item at 300,300.
    tap({50, 25});
    tap({300, 300});
    EXPECT_EQ(owner->called, "confirmquit");
    // The members map holds references to nodes, so it is emptied along with the owner. The tree
    // stays in the scene, and its handlers still carry a pointer to the Screen.
    owner->members.clear();
    owner = nullptr;
    releaseFrameObjects();
    tap({50, 25});  // nobody is left to call
}

TEST_F(Layouts, AnimateNamedSequencesAndTellWhenTheyAreOver) {
    Node* root = read(screenSource);
    scene->addChild(root);
    LayoutAnimations* animations = layoutAnimations(root);
    std::string completed;
    animations->onCompleted([&](LayoutAnimations* sender, const std::string& name) {
        completed += name;
        // Starts a sequence from inside the completion callback of another, so the player must
        // allow run while it is still reporting.
        if (name == "open") sender->run("close");
    });
    const Ref<Node> title = owner->members["title"];
    EXPECT_FALSE(animations->run("missing"));
    EXPECT_TRUE(animations->run("open"));
    // Halfway from 0,0 to 100,0, whose key is at 0.5. Opacity has its first key at 0.5 and takes
    // that value, 0, beforehand.
    frame(0.25f);
    EXPECT_EQ(title->position(), (Vec2{50, 0}));
    EXPECT_EQ(title->opacity(), 0);
    // The time is now 0.75. The hold curve keeps 100,0 instead of gliding to 7,7, while opacity is
    // halfway from 0 to 200.
    frame(0.5f);
    EXPECT_EQ(title->position(), (Vec2{100, 0}));
    EXPECT_EQ(title->opacity(), 100);
    EXPECT_EQ(animations->running(), "open");
    // At 1.25 the one-second sequence is over and rests on its last key. The callback has started
    // close, whose key at 0 hides the title within the same frame.
    frame(0.5f);
    EXPECT_EQ(title->position(), (Vec2{7, 7}));
    EXPECT_FALSE(title->visible());
    frame(0.5f);
    EXPECT_EQ(completed, "openclose");
    EXPECT_EQ(animations->running(), "");
}

TEST_F(Layouts, TakeLoadersOfTheGameAndOtherLayouts) {
    class Marked : public Layer {};
    class MarkedLoader : public LayerLoader {
        Node* create(const Properties&) override { return make<Marked>(); }
    };
    nodeLoaders().add("", Ref<NodeLoader>::adopt(new MarkedLoader));
    save("part.lay", writeLayout("<layout><node member='inner' position='1,1'/></layout>"));
    read("<layout><Node><Layout file='part.lay' member='part' position='5,6'/></Node></layout>");
    EXPECT_NE(dynamic_cast<Marked*>(owner->members["part"].get()), nullptr);
    // The root of part.lay is named by both files, so one node ends up under two names. The
    // including file has the last word on position: 5,6 replaces 1,1.
    EXPECT_EQ(owner->members["inner"], owner->members["part"]);
    EXPECT_EQ(owner->members["part"]->position(), (Vec2{5, 6}));
}

// read saves this source as screen.lay, so the first inner layout is the file itself, and the
// second tries to leave the directory. Both still leave a child, and each logs one message, in
// source order.
TEST_F(Layouts, ThatHoldThemselvesEnd) {
    Node* root =
        read("<layout><Node><Layout file='screen.lay'/><Layout file='../screen.lay'/></Node></layout>");
    ASSERT_NE(root, nullptr);
    EXPECT_EQ(root->children().size(), 2u);
    EXPECT_THAT(recentLog(),
                testing::ElementsAre(testing::HasSubstr("without end"), testing::HasSubstr("refused")));
}

size_t nodesIn(const Node* node) {
    size_t count = 1;
    for (const Node* child : node->children()) count += nodesIn(child);
    return count;
}

// Eight levels of thirty includes would unfold to 30^8, about 656 billion, nodes from nine tiny
// files. The reader has to stop by counting nodes, and it still returns the part it has built.
TEST_F(Layouts, ThatMultiplyStayWithinWhatAScreenMayHold) {
    for (int level = 0; level < 8; ++level) {
        std::string source = "<layout><Node>";
        for (int i = 0; i < 30; ++i) source += "<Layout file='" + std::to_string(level + 1) + ".lay'/>";
        save(std::to_string(level) + ".lay", writeLayout(source + "</Node></layout>"));
    }
    save("8.lay", writeLayout("<layout><Node/></layout>"));
    Node* root = readLayout("0.lay", owner);
    ASSERT_NE(root, nullptr);
    EXPECT_LT(nodesIn(root), 20'000u);
    EXPECT_THAT(recentLog().back(), testing::HasSubstr("more than a screen may hold"));

    std::string source = "<layout><Node>";
    // Unfolded, the labels hold 60,000,000 characters, yet the file stays under 100,000 bytes, so
    // its size on disk gives no warning. Here the reader returns nothing at all.
    for (int i = 0; i < 1000; ++i) source += "<Label text='" + std::string(60'000, 'x') + "'/>";
    save("texts.lay", writeLayout(source + "</Node></layout>"));
    EXPECT_LT(std::filesystem::file_size(home / "texts.lay"), 100'000u);
    EXPECT_EQ(readLayout("texts.lay", owner), nullptr);
}

TEST_F(Layouts, BrokenFilesGiveNothingButAReason) {
    const std::vector<uint8_t> good = writeLayout(screenSource);
    EXPECT_EQ(readLayout("missing.lay", owner), nullptr);
    // Every proper prefix, starting with the empty file, must fail and name the file in its last
    // message.
    for (size_t length = 0; length < good.size(); ++length) {
        clearRecentLog();
        save("cut.lay", {good.begin(), good.begin() + static_cast<std::ptrdiff_t>(length)});
        EXPECT_EQ(readLayout("cut.lay", owner), nullptr);
        EXPECT_THAT(recentLog().back(), testing::HasSubstr("cut.lay"));
    }
    // The fixed seed gives the same damage on every run, so a failing round can be repeated.
    std::mt19937 random(7);
    for (int round = 0; round < 3000; ++round) {
        std::vector<uint8_t> bytes = good;
        // One to three flips: round 4 gives two. Flips can cancel out or hit harmless bytes, so a
        // root is a valid result; only null without a message is wrong.
        for (int flips = 1 + round % 3; flips > 0; --flips) {
            bytes[random() % bytes.size()] ^= static_cast<uint8_t>(1u << random() % 8);
        }
        save("flipped.lay", bytes);
        clearRecentLog();
        Node* root = readLayout("flipped.lay", owner);
        EXPECT_TRUE(root || !recentLog().empty());
        // Damage may sit in the tracks and show only when they are played.
        if (root) layoutAnimations(root)->run("open");
        owner->members.clear();
        releaseFrameObjects();
    }
}

TEST(LayoutSources, AreRefusedWithLineAndReason) {
    struct Case {
        const char *source, *reason;
    };
    for (const Case& c : {
             Case{"<layout>\n<Node colour='red'/></layout>", "line 2: no colour: red"},
             Case{"<layout><Node posture='1'/></layout>", "unknown property posture"},
             Case{"<layout><Node tag='1.5'/></layout>", "no whole number: 1.5"},
             Case{"<layout><Node position='1'/></layout>", "not two numbers"},
             Case{"<layout><Node/><Node/></layout>", "a second root"},
             Case{"<layout><Node><track sequence='x' property='z'/></Node></layout>", "unknown sequence"},
             Case{"<layout/>", "no root node"},
             Case{"<layout><Node></layout>", "XML_ERROR"},
         }) {
        // ADD_FAILURE records the failure without throwing, so a source that is wrongly accepted
        // is not mistaken for a refusal.
        try {
            writeLayout(c.source);
            ADD_FAILURE() << c.source;
        } catch (const std::runtime_error& error) {
            EXPECT_THAT(error.what(), testing::HasSubstr(c.reason));
        }
    }
}

}  // namespace
}  // namespace engine
