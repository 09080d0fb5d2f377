/*
 * Shows the outcome of a fight on a centred panel over a veil. init places the buttons hidden,
 * starts the animation and sends the lines sliding in on their own timers. The end of the
 * animation's section reveals the buttons through onSectionEnd. So choices_ has to exist before
 * addAnimation, which may call onSectionEnd at once.
 */
#include "Classes/UI/components/fight_outcome_layer.h"

#include "Classes/UI/components/screen_parts.h"
#include "Classes/UI/components/side_veil.h"
#include "Classes/config/qx_res_mgr.h"
#include "Classes/model/model_mgr.h"
#include "engine/action/actions.h"
#include "engine/app/director.h"

using namespace engine;

namespace {

constexpr Size panelSize = {620, 480};

}  // namespace

bool FightOutcomeLayer::init(bool won, const std::vector<std::string>& lines,
                             const std::vector<Choice>& choices) {
    // More than one line needs room, so the buttons move down.
    const float buttonsY = lines.size() > 1 ? 136 : 180;
    constexpr float middle = 410, apart = 170;
    QXBlockTouchLayer::init();
    addVeil(this);
    panel_ = Node::create();
    panel_->setContentSize(panelSize);
    panel_->setAnchor({0.5f, 0.5f});
    panel_->setPosition(windowCentre());
    addChild(panel_);
    choices_ = Node::create();
    choices_->setVisible(false);
    panel_->addChild(choices_, 1);
    // Centres the buttons around 410: two stand at 325 and 495, three at 240, 410 and 580.
    float x = middle - apart * (static_cast<float>(choices.size()) - 1) / 2;
    for (const Choice& choice : choices) {
        addButton(choices_, {choice.picture, {x, buttonsY}}, choice.tapped);
        x += apart;
    }
    // The section's ending tells whether lines follow: 1 with them, 2 without.
    addAnimation(std::string(won ? "sl" : "sb") + (lines.empty() ? "2" : "1"));
    for (size_t row = 0; row < lines.size(); ++row) addLine(lines[row], row);
    return true;
}

void FightOutcomeLayer::addAnimation(const std::string& section) {
    constexpr int folderNumber = 106, firstOtherHead = 2, lastHead = 4;
    const std::string folder = QXResouce_GetResoucePath(folderNumber);
    animation_ = Animation::create(folder + "arena_result.sam", 0, this);
    if (animation_) {
        animation_->setPosition(Rect({}, panelSize).centre());
        panel_->addChild(animation_);
        const int head = ModelMgr::getByteValue(attribute(ACTOR_PROP_LOOK), 0);
        // Heads 2 to 4 have pictures to swap in; with other values the animation keeps the one it
        // has.
        if (head >= firstOtherHead && head <= lastHead)
            animation_->replacePicture("arena_head1.png",
                                       folder + "arena_head" + std::to_string(head) + ".png");
    }
    // Without an animation or its section no end would be reported, and the buttons would stay
    // hidden for good.
    if (!animation_ || !animation_->playSection(section)) onSectionEnd(0, section);
}

// Works after init, which creates the animation; without one there is nothing to replace.
void FightOutcomeLayer::setLossSign(const char* picture) {
    if (animation_) animation_->replacePicture("loss", picture);
}

void FightOutcomeLayer::addLine(const std::string& markup, size_t row) {
    constexpr Vec2 from = {1024, 270}, to = {235, 262};
    constexpr float width = 370, wait = 1.6f, between = 0.4f, slide = 0.5f, easing = 3, below = 34;
    const auto number = static_cast<float>(row);
    const Vec2 lower = {0, below * number};
    // Row 0 sets off after 1.6 seconds and row 1 after 2, each sliding for half a second; row 1
    // comes to rest at 228, 34 below row 0.
    addMarkup(panel_, markup, from - lower, width)
        ->runAction(sequence({delay(wait + between * number), easeIn(moveTo(slide, to - lower), easing)}));
}

void FightOutcomeLayer::onSectionEnd(int, const std::string&) { choices_->setVisible(true); }
