/*
 * Shows the skill tree, the battle places and the details of one chosen skill, and sends the
 * requests to learn a skill or combine pages. The skill models hold the truth: taps and answers
 * from the server end in refresh or showSlots, which read the models again. A request to learn is
 * remembered in learning_ until its answer arrives. Carrying icons into places is handled by the
 * touch methods, which rely on the slot number each icon is given here.
 */
#include "Classes/UI/skill/qx_skill_layer.h"

#include "Classes/UI/chapter/checkpoint_view.h"
#include "Classes/UI/components/page.h"
#include "Classes/UI/dialog/qx_dialog_mgr.h"
#include "Classes/UI/skill/skill_detail.h"
#include "Classes/UI/skill/skill_rules.h"
#include "Classes/config/json_config.h"
#include "Classes/model/chapter_ids.h"
#include "Classes/model/game_global.h"
#include "Classes/net/on_reply.h"
#include "Classes/net/qx_net.h"
#include "Classes/net/send.h"
#include "Classes/net/skill_requests.h"
#include "Classes/proto/ActorCommonPart.pb.h"
#include "Classes/proto/Container.pb.h"
#include "Classes/proto/RoleInfo.pb.h"
#include "Classes/util/lessons.h"
#include "Classes/util/qx_sig_slot.h"
#include "Classes/util/qx_vol.h"

namespace {

constexpr engine::Vec2 treeAt{308, 445}, slotsPanelAt{308, 128}, hintAt{308, 196}, firstSlotAt{176, 116},
    detailPanelAt{804, 406}, detailAt{630, 160}, learnAt{804, 88};
constexpr engine::Size treeSize{560, 438}, slotsSize{560, 180}, detailPanel{390, 516};
constexpr float slotStep = 132;

SkillModel* chosenFor(int slot) { return GameGlobal::instance()->getGameSkill(slot); }

}  // namespace

bool QXSkillLayer::init() {
    addPage(this, gameText("SKILLS_TITLE"));
    addLessons(this, {due::skills});
    addPanel(this, treeAt, treeSize);
    addPanel(this, slotsPanelAt, slotsSize);
    addPanel(this, detailPanelAt, detailPanel);
    addText(this, gameText("SKILLS_HINT"), hintAt, look::quiet);
    // The detail view knows nothing of the net or of other screens; its buttons come back here
    // with an item or page number.
    detail_ =
        SkillDetail::create({[this](int itemId) { find(itemId); }, [this](int pageId) { combine(pageId); }});
    detail_->setPosition(detailAt);
    addChild(detail_);
    learn_ = addButton(this, {"ui/skill/btn_learn.png", learnAt}, [this] { learn(); });
    addTree();
    addSlots();
    // Has to follow the tree, the details and the learn button, since refresh touches all of them.
    // With an empty tree nothing is chosen, and the mark and the button are hidden.
    select(icons_.empty() ? nullptr : icons_.front()->getSkillModel());

    onReply<MessageId::SkillStudyAck>(this, &QXSkillLayer::learned);
    onReply<MessageId::SetSkillDataAck>(this, &QXSkillLayer::chosen);
    onReply<MessageId::SkillChipExchangeAck>(this, &QXSkillLayer::combined);
    onReply<MessageId::SkillStudyInitAck>(this, &QXSkillLayer::recounted);
    onReply<MessageId::SkillDataInitAck>(this, &QXSkillLayer::slotsRecounted);
    onReply<MessageId::ObjectPropUpdate>(this, &QXSkillLayer::playerChanged);
    onReply<MessageId::GoodsChanged>(this, &QXSkillLayer::goodsChanged);
    onReply<MessageId::GoodsCreated>(this, &QXSkillLayer::goodsChanged);
    return true;
}

void QXSkillLayer::addTree() {
    constexpr float roadDrop = 55;
    // One frame serves the whole tree; refresh moves it to the chosen icon.
    mark_ = addPicture(this, {"ui/public/kuang_on.png", {}});
    for (const Json::Value& row : JsonConfig::instance()->readJsonConfig("skill", true)) {
        SkillModel* skill = SkillModel::ofPlayer(cellNumber(row, "id"));
        // Rows that give the player no skill, or one without a positive series, get no icon, so
        // iconOf finds nothing for them.
        if (!skill || skill->getSeriesID() <= 0) continue;
        const engine::Vec2 at = placeInTree(*skill);
        // The road is drawn 55 above the icon, and only for skills that build on another.
        if (!skill->getRequirePreSkill().empty())
            addPicture(this, {"ui/skill/road.png", at + engine::Vec2{0, roadDrop}});
        QXSkillIcon* icon = QXSkillIcon::create(skill, this);
        icon->setPosition(at);
        addChild(icon, 1);
        icons_.push_back(icon);
    }
}

void QXSkillLayer::addSlots() {
    // Places stand 132 apart, with centres at x 176, 308 and 440.
    for (int i = 0; i < slots; ++i)
        places_[static_cast<size_t>(i)] = addPicture(
            this, {"ui/skill/kuang.png", firstSlotAt + engine::Vec2{slotStep * static_cast<float>(i), 0}});
    showSlots();
}

// Empties and refills each place from the game's data, so it can be called at any time after
// addSlots. The index given to the icon is how drop later tells a carried battle skill from one
// out of the tree.
void QXSkillLayer::showSlots() {
    for (int i = 0; i < slots; ++i) {
        slot(i)->removeAllChildren();
        SkillModel* skill = chosenFor(i);
        if (!skill) continue;
        QXSkillIcon* icon = QXSkillIcon::create(skill, this, i);
        icon->setPosition(engine::Rect({}, slot(i)->contentSize()).centre());
        slot(i)->addChild(icon);
    }
}

QXSkillIcon* QXSkillLayer::iconOf(int skillId) const {
    const auto found = std::find_if(icons_.begin(), icons_.end(), [skillId](const QXSkillIcon* icon) {
        return icon->getSkillModel()->getID() == skillId;
    });
    return found == icons_.end() ? nullptr : *found;
}

void QXSkillLayer::select(SkillModel* skill) {
    // Comes before the choice changes, so that a finger on the learn button cannot act on the new
    // skill.
    engine::touches().cancelOthers();  // what they hold may be for the skill that was chosen before
    selected_ = skill;
    refresh();
}

void QXSkillLayer::refresh() {
    for (QXSkillIcon* icon : icons_) icon->refresh();
    const QXSkillIcon* icon = selected_ ? iconOf(selected_->getID()) : nullptr;
    // A chosen skill without an icon in the tree still shows its details, but no mark.
    mark_->setVisible(icon);
    // Gone at the highest level: at 4 of 5 the button shows, at 5 of 5 it does not.
    learn_->setVisible(selected_ && selected_->getLevel() < selected_->getLevelMax());
    if (!selected_) return;
    if (icon) mark_->setPosition(icon->position());
    learn_->setBackGroudImage(selected_->getLevel() < 1 ? "ui/skill/btn_learn.png"
                                                        : "ui/skill/btn_lvlup.png");
    detail_->show(*selected_);
}

void QXSkillLayer::learn() {
    // Indexed by the value of SkillLack, so the order must follow that enum. The first entry
    // stands for nothing lacking and is not read.
    constexpr const char* reasons[] = {nullptr, "TIP_SKILL_INVALID_LEVEL", "TIP_SKILL_INVALID_PRESKILL",
                                       "TIP_SKILL_INVALID_STAGE"};
    if (!selected_) return popTip(gameText("TIP_SELECT_SKILL_FIRST"));
    // A second tap before the answer is dropped, which keeps learning_ tied to one request.
    if (QXNet::instance()->isWaitTheMsg(MessageId::SkillStudyAck)) return;
    const SkillLack lack = lackFor(*selected_);
    if (lack != SkillLack::nothing) return popTip(gameText(reasons[static_cast<size_t>(lack)]));
    // Remembered only if the request went out; the player may choose another skill before the
    // answer.
    if (askToLearn(*selected_)) learning_ = selected_;
}

void QXSkillLayer::learned(const SkillStudyAck& answer) {
    // Taken and cleared before the result is looked at, so a refused request leaves nothing behind
    // for a later answer.
    const engine::Ref<SkillModel> skill = std::exchange(learning_, nullptr);
    if (!raiseResultCode(answer.rescode())) return;
    tellLesson(GUIDE_NOTIFY_ID_NETRESULT);
    refresh();
    if (!skill) return;  // asked before the screen was left and opened again
    constexpr float lettersSize = 24;
    QXFloatTipsMgr::addFloatText(
        gameText(skill->getLevel() == 1 ? "TIP_JINENG_XUECHENG" : "TIP_JINENG_SHENGJI"), lettersSize,
        look::green, learnAt + engine::Vec2{0, 48});
    QXVol::playEffect(VOL_SUCCESS);
}

// Only the page is named; the other fields go out as zero. The answer arrives in combined.
void QXSkillLayer::combine(int pageId) {
    SkillChipExchangeReq request;
    request.set_chipid(pageId);
    request.set_chipnum(0);
    request.set_bookid(0);
    request.set_booknum(0);
    sendOnce(MessageId::SkillChipExchangeReq, &request);
}

void QXSkillLayer::combined(const SkillChipExchangeAck& answer) {
    if (raiseResultCode(answer.rescode())) refresh();
}

// An item that no dungeon yields is passed over silently. The day is reckoned from the server's
// time, so the device's clock does not open a dungeon.
void QXSkillLayer::find(int itemId) {
    constexpr int aboveAll = 100;
    PointModel* dungeon = dungeonWith(itemId);
    if (!dungeon) return;
    GameGlobal* global = GameGlobal::instance();
    if (!dungeon->isOpen4Week(dungeonDay(global->getServerTime())))
        return popTip(gameText("PVE_NOT_OPEN_FOR_WEEK"));
    // Set before the page is created, so that the chapter is in place while the page is built.
    global->g_chapter_id = dungeon->chapterId;
    addChild(CheckpointView::create(dungeon), aboveAll);
}
