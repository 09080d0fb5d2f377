/*
 * Posts notices by name and checks who hears them: observers whose owner lives, who were there
 * when the post began and have not been taken off since, and who expect the type that was sent.
 */
#include <gtest/gtest.h>

#include "engine/base/notices.h"

namespace engine {
namespace {

TEST(Notices, ReachThoseRegisteredWhenThePostBeganAndStillAre) {
    Notices centre;
    const auto a = Ref<Object>::adopt(new Object), b = Ref<Object>::adopt(new Object);
    std::string heard;
    centre.observe(a, "click", [&](const Payload&) {
        // b loses its turn although the post has begun, and the new observer that writes "A" waits
        // for the next post.
        heard += "a";
        centre.ignore(b, "click");
        centre.ignore(a, "click");
        centre.observe(a, "click", [&](const Payload&) { heard += "A"; });
    });
    centre.observe(b, "click", [&](const Payload&) { heard += "b"; });
    centre.post("click");
    EXPECT_EQ(heard, "a");
    centre.post("click");
    EXPECT_EQ(heard, "aA");
}

TEST(Notices, CarryATypedValueAndEndWithTheirOwner) {
    Notices centre;
    auto owner = Ref<Object>::adopt(new Object);
    int sum = 0;
    centre.observe<int>(owner, "limit", [&](const int& value) { sum += value; });
    centre.post("limit", 3);
    // Neither a string nor an empty post fits an observer of int, so the sum stays at 3.
    centre.post("limit", std::string("4"));
    centre.post("limit");
    EXPECT_EQ(sum, 3);
    owner = nullptr;
    centre.post("limit", 3);
    EXPECT_EQ(sum, 3);
}

TEST(Notices, DoNotReachAnOwnerThatIsEnding) {
    struct Screen : Object {
        explicit Screen(Notices& notices) : centre(notices) {}
        // Posts when the last reference is already gone; a call now would reach an owner that is
        // half ended.
        ~Screen() override { centre.post("closed"); }
        Notices& centre;
    };
    Notices centre;
    int heard = 0;
    auto screen = Ref<Screen>::adopt(new Screen(centre));
    centre.observe(screen, "closed", [&](const Payload&) { ++heard; });
    screen = nullptr;
    EXPECT_EQ(heard, 0);
}

}  // namespace
}  // namespace engine
