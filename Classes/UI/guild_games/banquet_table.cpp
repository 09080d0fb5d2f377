/*
 * Draws the table and plays its animations; the course is handed in with each call, as nothing of
 * the meal is kept here. A page seats the eater and serves what is left, and each bite reported
 * through take brings a sound, crumbs and a section of the eater's animation. The end of a course
 * adds the next look of the dishes and a jump of the two fellows. Seating needs init to have made
 * the seat.
 */
#include "Classes/UI/guild_games/banquet_table.h"

#include "Classes/UI/components/page.h"
#include "Classes/config/qx_res_mgr.h"
#include "Classes/model/model_mgr.h"
#include "Classes/util/qx_vol.h"
#include "engine/anim/animation.h"

using namespace engine;

namespace {

constexpr float tableEdge = 178;

// How each dish is eaten, up to that course: bite by bite, and the rest in one go.
constexpr struct {
    // Highest course, counted from 0, that is eaten this way. The rows must rise, as mannerOf
    // takes the first that fits: 0 to 5 use the first, 6 to 8 the second, 9 the third.
    int upTo;
    const char *bites, *gulps;
} manners[] = {{5, "bzmcw", "cbz"}, {8, "jtmcw", "cjt"}, {Meal::courses - 1, "ztmcw", "czt"}};

constexpr char satisfied[] = "jz", waiting[] = "dd";

const char* mannerOf(int course, bool gulps) {
    for (const auto& manner : manners)
        if (course <= manner.upTo) return gulps ? manner.gulps : manner.bites;
    return satisfied;
}

Animation* addAnimation(Node* parent, const std::string& file, Vec2 at) {
    Animation* animation = Animation::create(file);
    if (!animation) return nullptr;
    animation->setAnchor({0.5f, 0});
    animation->setPosition(at);
    parent->addChild(animation);
    return animation;
}

}  // namespace

unsigned BanquetTable::eaterGroup() {
    constexpr int first = 50, looks = 4;
    // The look is the lowest byte of the attribute, held to 1 to 4, so the groups are 51 to 54: a
    // look of 0 gives 51, one of 7 gives 54.
    return static_cast<unsigned>(first + std::clamp(attribute(ACTOR_PROP_LOOK) & 0xff, 1, looks));
}

bool BanquetTable::init() {
    constexpr float middle = 512, fellowsAside = 330;
    const std::string folder = banquetPictures;
    for (const int side : {-1, 1}) {
        const std::string picture = folder + (side < 0 ? "keren_1.png" : "keren_2.png");
        Sprite* fellow = addPicture(
            this, {picture.c_str(), {middle + fellowsAside * static_cast<float>(side), tableEdge - 20}});
        fellow->setAnchor({0.5f, 0});
        fellows_.push_back(fellow);
    }
    seat_ = Node::create();
    seat_->setPosition({middle, tableEdge - 30});
    addChild(seat_);
    eater_ = addAnimation(seat_, QXResMgr::instance()->getZipGroupPath(eaterGroup()), {});
    if (eater_) eater_->setRepeating(true);
    addPicture(this, {(folder + "zhuozi.png").c_str(), {middle, tableEdge - 115}});
    addPicture(this, {(folder + "zhuobu.png").c_str(), {middle, tableEdge - 8}});
    dishes_ = addAnimation(this, sharedFile(effectsGroup, "effect/desk_top/desk_top.sam"), {middle, 6});
    return true;
}

void BanquetTable::seat(float x, float seconds) {
    const Vec2 there = {x, seat_->position().y};
    if (seconds <= 0) return seat_->setPosition(there);
    seat_->runAction(easeOut(moveTo(seconds, there), 2));
}

void BanquetTable::play(const char* section) {
    if (eater_) eater_->playSection(section);
}

void BanquetTable::serve(int course) {
    // Sections count from 1: with no course finished "1" is played, with all ten finished "11".
    if (dishes_) dishes_->playSection(std::to_string(course + 1));
    play(course < Meal::courses ? waiting : satisfied);
}

void BanquetTable::take(Meal::Bite bite, int course) {
    if (bite == Meal::tooLate) return;
    QXVol::playEffect("vol/munch.mp3");
    dropCrumbs();
    if (bite == Meal::bite) return play(mannerOf(course, false));
    if (dishes_) dishes_->playSection(std::to_string(course + 1));
    play(mannerOf(course, true));
    QXVol::playEffect(VOL_WIN_EXP);
    cheer();
}

void BanquetTable::clear() { play(satisfied); }

void BanquetTable::dropCrumbs() {
    constexpr int crumbs = 4;
    constexpr Vec2 mouth = {0, 134};
    constexpr float spread = 60, fall = -120;
    for (int i = 0; i < crumbs; ++i) {
        Sprite* crumb = addPicture(seat_, {(std::string(banquetPictures) + "suixie.png").c_str(), mouth});
        // Spreads them evenly about the mouth, at -90, -30, 30 and 90; each turns by four times
        // that.
        const float aside = spread * (static_cast<float>(i) - (crumbs - 1) / 2.0f);
        // Each sprite removes itself after its flight, or every bite would leave four more on the
        // seat.
        crumb->runAction(sequence(
            {together({jumpBy(0.45f, {aside, fall}, 50, 1), rotateBy(0.45f, 4 * aside)}), removeSelf()}));
    }
}

void BanquetTable::cheer() {
    constexpr int jumping = 1;
    constexpr float height = 26;
    for (Node* fellow : fellows_) {
        // A fellow still in the air is passed over, so quick courses do not pile one jump on
        // another.
        if (fellow->actionByTag(jumping)) continue;
        Action* jump = jumpBy(0.6f, {}, height, 2);
        jump->setTag(jumping);
        fellow->runAction(jump);
    }
}
