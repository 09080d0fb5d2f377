/*
 * Shows the skill dungeons as a strip of doors and leads from a tap to the stage behind one. A tap
 * passes through choose, which checks the day and asks the servers how often the stage was reset.
 * Only when that answer arrives does resetsTold store the count and open the stage. asked_ links
 * the two steps, and movedAt_ keeps the end of a scroll from counting as a tap.
 */
#include "Classes/UI/events/ji_neng_fu_ben_layer.h"

#include "Classes/UI/chapter/checkpoint_view.h"
#include "Classes/UI/components/page.h"
#include "Classes/UI/components/qx_touch_able_sprite.h"
#include "Classes/UI/icons/qx_model_icon.h"
#include "Classes/model/chapter_ids.h"
#include "Classes/model/chapters.h"
#include "Classes/model/game_global.h"
#include "Classes/model/model_mgr.h"
#include "Classes/net/on_reply.h"
#include "Classes/net/send.h"
#include "Classes/proto/ActorCommonPart.pb.h"
#include "Classes/util/qx_sig_slot.h"
#include "Classes/util/text.h"
#include "engine/base/clock.h"

using namespace engine;

namespace {

// Goes by the servers' time, so the device's clock cannot open a door.
int today() { return dungeonDay(global().getServerTime()); }

// Each has one stage.
PointModel* stageOf(int chapterId) {
    // The range is checked first, so a chapter that is no skill chapter gives null here, as does
    // one that is not found. Callers must expect null.
    const ChapterModel* chapter =
        skillChapters.has(chapterId) ? models().getChapters()->getChapter(chapterId, false) : nullptr;
    return chapter ? chapter->getPointModelByPointID(1) : nullptr;
}

std::string daysOf(const PointModel& stage) {
    std::vector<std::string> names;
    strsplit(gameText("WEEKDAYS"), ",", names);
    std::string text;
    // Days without a name in the text are skipped, so a short list of names or an odd number in
    // the data does no harm.
    for (const int day : stage.openDays)
        if (day >= 0 && day < static_cast<int>(names.size()))
            text += (text.empty() ? "" : ", ") + names[static_cast<size_t>(day)];
    return text;
}

}  // namespace

std::array<int, JiNengFuBenLayer::dungeons> JiNengFuBenLayer::orderOn(int weekday) {
    // Weekdays 1 to 5 put their own dungeon first: 3 gives 2, 3, 4, 0, 1. Sunday, Saturday and
    // anything out of range give 0, 1, 2, 3, 4.
    const int first = weekday >= 1 && weekday <= dungeons ? weekday - 1 : 0;
    std::array<int, dungeons> order{};
    for (int i = 0; i < dungeons; ++i) order[static_cast<size_t>(i)] = (first + i) % dungeons;
    return order;
}

bool JiNengFuBenLayer::init() {
    constexpr Size window = {1024, 660}, each = {310, 660};
    constexpr Vec2 windowAt = {0, 16};
    constexpr float margin = 14;
    QXBlockTouchLayer::init();
    addBackdrop(this, "ui/public/bg2");
    addTitle(this, gameText("DUNGEONS_SCHOOL"));
    addCloseButton(this);
    addBackButton(this, [this] { removeFromParent(); });
    ScrollView* strip = ScrollView::create(window);
    strip->setDirection(ScrollDirection::horizontal);
    strip->setTouchPriority(touchPriority() - 1, false);  // this layer takes the rest
    strip->setDelegate(this);
    strip->setPosition(windowAt);
    // Five doors of 310 and two margins make 1578, wider than the window of 1024, hence the
    // scrolling.
    strip->setContainerSize({2 * margin + each.width * dungeons, each.height});
    strip->setOffset({});
    addChild(strip);
    // Clears the strip before filling it, so it can be called again for another day. It captures
    // by value because the timer's copy lives on after init.
    const auto show = [=](int day) {
        strip->removeAllChildren();
        Vec2 at = {margin + each.width / 2, each.height / 2};
        for (const int dungeon : orderOn(day)) {
            addDungeon(strip, dungeon, at);
            at.x += each.width;
        }
    };
    show(today());
    schedule("day", 1, [show, shown = today()](float) mutable {
        if (std::exchange(shown, today()) != shown) show(shown);
    });
    onReply<MessageId::SkillInstanceResetQueryAck>(this, &JiNengFuBenLayer::resetsTold);
    // Without an answer the choice is dropped, so a late one cannot open a stage unexpectedly.
    onUnanswered(this, {MessageId::SkillInstanceResetQueryAck}, &JiNengFuBenLayer::forgetChoice);
    return true;
}

void JiNengFuBenLayer::addDungeon(Node* strip, int dungeon, Vec2 at) {
    constexpr Vec2 nameAt = {150, 194}, openAt = {150, 158}, spoilsAt = {150, 76};
    constexpr float room = 270, iconsApart = 92;
    constexpr Size band = {300, 190};
    const std::string picture = "ui/huodongfuben/jnfb/jnfb_" + std::to_string(dungeon) + ".png";
    QXButton* door = addButton(strip, {picture.c_str(), at}, [this, dungeon] { choose(dungeon); });
    door->setZoomOnTouchDown(false);
    const PointModel* stage = stageOf(skillChapters.first + dungeon);
    // A door without a stage stays grey and bare, as there is no name, day or drop to show.
    if (!stage) return setGrey(door->getBackgroundSprite());
    const bool open = stage->isOpen4Week(today());
    // A closed door only looks disabled; it still takes taps, so that choose can tell the player
    // why it does not open.
    if (!open) setGrey(door->getBackgroundSprite());
    addPanel(door, {nameAt.x, band.height / 2 + 8}, {band.width, band.height + 56});
    shrinkToFit(addText(door, stage->name, nameAt, look::title.sized(26)), room);
    shrinkToFit(addText(door, open ? gameText("DUNGEONS_OPEN") : daysOf(*stage), openAt,
                        open ? look::good : look::quiet),
                room);
    // Centres the row of icons: three stand at 58, 150 and 242, one at 150. The size becomes a
    // float before 1 is taken off, since an unsigned 0 would wrap around.
    float x = spoilsAt.x - iconsApart * (static_cast<float>(stage->itemDrops.size()) - 1) / 2;
    for (const int item : stage->itemDrops) {
        Node* icon = QXModelIcon::getModelIcon(item, 0, true);
        icon->setPosition({x, spoilsAt.y});
        door->addChild(icon);
        x += iconsApart;
    }
}

void JiNengFuBenLayer::scrolled(ScrollView*) {
    // Movements before the layer is running do not count, so setting up the strip cannot hold back
    // a tap.
    if (running()) movedAt_ = engine::clock().milliseconds();
}

// A tap right after a movement was meant to stop the strip.
void JiNengFuBenLayer::choose(int dungeon) {
    constexpr int rest = 200;
    // With the clock set back an hour the difference is -3600000; without abs that would be below
    // 200 and block taps for the whole hour.
    if (std::abs(engine::clock().milliseconds() - movedAt_) < rest) return;  // the clock may be set back
    const int chapter = skillChapters.first + dungeon;
    const PointModel* stage = stageOf(chapter);
    // The day is checked anew at the tap, as the door may have been drawn earlier. A missing stage
    // gets the same message as a closed one.
    if (!stage || !stage->isOpen4Week(today())) return popTip(gameText("PVE_NOT_OPEN_FOR_WEEK"));
    asked_ = chapter;
    SkillInstanceResetQueryReq request;
    request.set_nchapterid(chapter);
    sendMessage(MessageId::SkillInstanceResetQueryReq, &request);
}

void JiNengFuBenLayer::resetsTold(const SkillInstanceResetQueryAck& answer) {
    constexpr int overStrip = 2;
    // Reading the choice also clears it, so a repeated answer does not open the stage twice.
    const bool opens = std::exchange(asked_, 0) == answer.nchapterid();
    PointModel* stage = stageOf(answer.nchapterid());
    if (!raiseResultCode(answer.rescode()) || !stage) return;
    // The count is kept even if nothing is to be opened, because it is valid for the stage in any
    // case.
    stage->resetCount = answer.nresetcount();
    if (!opens) return;
    global().g_chapter_id = answer.nchapterid();
    addChild(CheckpointView::create(stage), overStrip);
}
