#include "Classes/UI/replay/qx_pvp_result_layer.h"

#include "Classes/UI/components/look.h"
#include "Classes/UI/components/markup.h"
#include "Classes/UI/components/screen_parts.h"
#include "Classes/UI/icons/qx_model_icon.h"
#include "Classes/config/qx_res_mgr.h"
#include "Classes/model/model_mgr.h"
#include "Classes/proto/ActivityPart.pb.h"
#include "Classes/proto/Pvp.pb.h"
#include "Classes/util/qx_vol.h"
#include "Classes/util/text.h"
#include "engine/action/actions.h"
#include "engine/app/director.h"

using namespace engine;

namespace {

constexpr Size panelSize = {620, 480};

std::string plain(const std::string& text) { return literalText(text, 22, look::cream); }
std::string green(const std::string& text) { return literalText(text, 22, look::green); }

std::string counted(const std::string& name, int count) {
    return count > 0 ? plain(' ' + name) + green('*' + std::to_string(count)) : std::string();
}

// Shown once.
std::string takeActivityPrize() {
    ActivityPrize& prize = *models().getActivityPrize();
    std::string text = counted(gameText("WU_JIANG_DIAN"), prize.ncordpoint()) +
                       counted(gameText("COIN"), prize.nmoney()) + counted(gameText("UI_0006"), prize.nrmb());
    for (int i = 0; i < prize.nitemid_size(); ++i)
        text += counted(QXModelIcon::getName(prize.nitemid(i)),
                        i < prize.nitemnum_size() ? prize.nitemnum(i) : 1);
    prize.Clear();
    return text;
}

std::string prizeOf(const PVPReplay& record) {
    if (!record.has_prizemoney() && !record.has_prizepoint()) return {};
    return plain({}) +
           fillText(gameText("PVP_TXT_PRIZE"), {green(std::to_string(record.prizepoint())) + plain({}),
                                                green(std::to_string(record.prizemoney()))});
}

}  // namespace

bool QXPVPResultLayer::isVictory(const PVPReplay& record) {
    return record.winnerid() == record.attkcombat().actorid();
}

bool QXPVPResultLayer::awaitsActivityPrize() {
    const ActivityPrize& prize = *models().getActivityPrize();
    return prize.has_ncordpoint() || prize.has_nmoney() || prize.has_nrmb() || prize.nitemid_size() > 0;
}

bool QXPVPResultLayer::init(const PVPReplay& record, Choices choices) {
    constexpr int animationFolder = 106, firstOtherHead = 2, lastHead = 4;
    constexpr Vec2 againAt = {350, 180}, closeAt = {530, 180};
    QXBlockTouchLayer::init();
    addChild(ColourLayer::create({0, 0, 0, 128}));
    panel_ = Node::create();
    panel_->setContentSize(panelSize);
    panel_->setAnchor({0.5f, 0.5f});
    panel_->setPosition(windowCentre());
    addChild(panel_);

    const bool won = isVictory(record);
    QXVol::playEffect(won ? VOL_PVP_WIN : VOL_PVP_LOSE);
    const std::string prize = awaitsActivityPrize() ? takeActivityPrize() : prizeOf(record);
    const std::string folder = QXResouce_GetResoucePath(animationFolder);
    Animation* result = Animation::create(folder + "arena_result.sam", 0, this);
    if (result) {
        result->setPosition(Rect({}, panelSize).centre());
        panel_->addChild(result);
        const int head = ModelMgr::getByteValue(attribute(ACTOR_PROP_LOOK), 0);
        if (head >= firstOtherHead && head <= lastHead)
            result->replacePicture("arena_head1.png", folder + "arena_head" + std::to_string(head) + ".png");
    }
    if (!prize.empty()) addPrize(prize);
    again_ = addButton(panel_, {"ui/pvp/btn_replay.png", againAt}, std::move(choices.again));
    close_ = addButton(panel_, {"ui/pvp/btn_close.png", closeAt}, std::move(choices.leave));
    again_->setVisible(false);
    close_->setVisible(false);
    const std::string section = std::string(won ? "sl" : "sb") + (prize.empty() ? "2" : "1");
    if (!result || !result->playSection(section)) onSectionEnd(0, section);
    return true;
}

void QXPVPResultLayer::addPrize(const std::string& markup) {
    constexpr Vec2 from = {1024, 270}, to = {235, 262};
    constexpr float width = 370, wait = 1.6f, slide = 0.5f, easing = 3;
    QXMarkupTextBox* text = addMarkup(panel_, markup, from, width);
    text->runAction(sequence({delay(wait), easeIn(moveTo(slide, to), easing)}));
}

void QXPVPResultLayer::onSectionEnd(int, const std::string&) {
    again_->setVisible(true);
    close_->setVisible(true);
}
