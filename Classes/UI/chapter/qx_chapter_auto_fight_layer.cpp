/*
 * Builds the screen for sweeping, in one of two forms. Without a chapter it sweeps a single stage
 * and offers a choice of rounds; with one it lists the chapter's passed stages instead. init
 * stores both models first, since the building methods read them, then adds panels, choice or
 * list, and controls, and only then listens for replies. An unanswered request and a full bag both
 * lead to stopAuto.
 */
#include "Classes/UI/chapter/qx_chapter_auto_fight_layer.h"

#include "Classes/UI/chapter/qx_world_scene.h"
#include "Classes/UI/components/list_view.h"
#include "Classes/UI/components/page.h"
#include "Classes/UI/components/ui_number.h"
#include "Classes/net/on_reply.h"
#include "Classes/proto/ActorCommonPart.pb.h"
#include "Classes/proto/RoleInfo.pb.h"
#include "Classes/util/colours.h"

namespace {

constexpr engine::Vec2 choicesAt{625, 351};

std::string autoPicture(const char* name) { return campaignPicture(std::string("auto/") + name); }

}  // namespace

bool QXChapterAutoFightLayer::init(PointModel* stage, ChapterModel* chapter) {
    QXBlockTouchLayer::init();
    // A stage is needed in both forms, because addPanels takes the chapter's name from it as well.
    stage_ = stage;
    chapter_ = chapter;
    addPanels();
    chapter ? addStageList() : addRoundChoice();
    addControls();
    stopAuto();
    addSides(this, "QXChapterAutoFightLayer");
    onReply<MessageId::AutoPassInstanceAck>(this, &QXChapterAutoFightLayer::fought);
    onUnanswered(this, {MessageId::AutoPassInstanceAck}, &QXChapterAutoFightLayer::stopAuto);
    onReply<MessageId::ObjectPropUpdate>(this, &QXChapterAutoFightLayer::playerChanged);
    onNotice(this, "K_PACKET_FULL", &QXChapterAutoFightLayer::stopAuto);
    return true;
}

void QXChapterAutoFightLayer::addPanels() {
    addBackdrop(this, "ui/public/bg2");
    addTitle(this, gameText("AUTOFIGHT_TITLE"));
    // Each picture has its own anchor, so its place means a lower left corner for {0, 0} and an
    // upper left one for {0, 1}. The heading above the right side depends on the form.
    const struct {
        const char* picture;
        engine::Vec2 at, anchor;
    } parts[] = {{"saodangbg_2.png", {47, 72}, {0, 0}},
                 {"saodangbg.png", {613, 72}, {0, 0}},
                 {"wenzixinxi_2.png", {50, 658}, {0, 1}},
                 {chapter_ ? "saodangliebiao.png" : "saodanglunshu.png", {630, 610}, {0, 0}},
                 {"fengexian.png", {630, 605}, {0, 0}},
                 {"xingdongli_bg.png", {647, 168}, {0, 0}}};
    for (const auto& part : parts)
        addPicture(this, {autoPicture(part.picture).c_str(), part.at})->setAnchor(part.anchor);
    addLeftText(this, chapter_ ? stage_->chapterName : stage_->name, {76, 630}, {26, look::ink});

    constexpr engine::Size results{530, 500};
    resultView_ = engine::ScrollView::create(results);
    resultView_->setTouchPriority(touchPriority() - 1, false);  // this layer takes the rest
    resultView_->setDirection(engine::ScrollDirection::vertical);
    resultView_->setPosition({60, 90});
    addChild(resultView_);
}

// The first row, for sweeping as often as possible, has no numbers. The two below show a number of
// rounds and the energy they take.
void QXChapterAutoFightLayer::addRoundChoice() {
    constexpr engine::Vec2 firstText{66, 195};
    constexpr float countX = 98, energyX = 280, digitsLift = -14;
    choices_ = addPicture(this, {autoPicture("wenzixinxi_1.png").c_str(), choicesAt});
    choices_->setAnchor({});
    addLeftText(choices_, gameText("AUTOFIGHT_ALL"), firstText, {22, look::cream});
    for (const int index : {1, 2}) {
        // Rows go downwards, one choiceHeight for each index, starting from the first text.
        const float y = firstText.y - choiceHeight * static_cast<float>(index);
        const int rounds = roundChoices[index];
        addText(choices_, gameText("AUTOFIGHT_ROUNDS"), {154, y}, {20, look::cream});
        // The energy is that of one fight times the rounds: 10 rounds of a stage that takes 6 show
        // 60. Both numbers are aligned right, so their last digits line up between the rows.
        for (const auto& [number, x] :
             {std::pair{rounds, countX}, std::pair{rounds * stage_->action, energyX}}) {
            UINumber* digits = UINumber::create(autoPicture("number.png"));
            if (!digits) continue;
            digits->setPadding(-10);
            digits->setAlign(NumberAlignRight);
            digits->setNumber(number);
            digits->setPosition({x, y + digitsLift});
            choices_->addChild(digits);
        }
        addPicture(choices_, {"ui/mainlayer/tili.png", {energyX + 22, y}});
    }
    // Begins on the first row. It is kept in a member so that it can be moved later.
    mark_ = addPicture(choices_, {autoPicture("xuanzhong.png").c_str(), {40, firstText.y}});
}

void QXChapterAutoFightLayer::addStageList() {
    constexpr engine::Size list{320, 390};
    constexpr float rowHeight = 38;
    // Rows count from 0 and point ids from 1, so row 0 shows point 1. An id without a stage leaves
    // its row empty.
    const auto fill = [this](engine::Node* row, size_t index) {
        const PointModel* stage = chapter_->getPointModelByPointID(static_cast<int>(index) + 1);
        if (!stage) return;
        // Gold marks a stage that is passed and has fights left today; the others get the default
        // colour.
        const bool ready = stage->todayRemain != 0 && stage->isPass();
        addLeftText(row, stage->name + "  (" + std::to_string(stage->action) + ')', {20, rowHeight / 2},
                    {22, ready ? qxColor(QX_COLOR_GOLD) : engine::Colour{}});
    };
    // There are as many rows as stages passed, so those further along the road are not listed.
    stages_ = ListView::create(list, static_cast<size_t>(chapter_->getPassNum()), rowHeight, fill);
    stages_->setPosition({632, 215});
    addChild(stages_);
}

void QXChapterAutoFightLayer::addControls() {
    constexpr engine::Vec2 mainButton{797, 120};
    // Both ways out hand their action to askToStop and do not leave by themselves. They differ in
    // the action: back removes this layer, close goes home.
    addBackButton(this, [this] { askToStop("TIP_AUTOFIGHT_CLOSE", [this] { removeFromParent(); }); });
    addCloseButton(this, [this] { askToStop("TIP_AUTOFIGHT_CLOSE", goHome); });
    // Start and stop lie on the same spot, so only one of them may be visible at a time.
    start_ = addButton(this, {autoPicture("saodang.png").c_str(), mainButton}, [this] { start(); });
    stop_ = addButton(this, {autoPicture("quxiao.png").c_str(), mainButton}, [this] {
        // Cleared before the question is put, while stopAuto is only handed over as the action
        // that follows it.
        running_ = false;
        askToStop("TIP_AUTOFIGHT_STOP", [this] { stopAuto(); });
    });
    // Both labels are made empty and kept, so that later changes need only a new text. They must
    // exist before anything writes to them.
    energy_ = addText(this, "", {797, 190}, {22, look::cream});
    rounds_ = addText(this, "", {797, 480}, {32, look::golden});
    refreshAP();
}
