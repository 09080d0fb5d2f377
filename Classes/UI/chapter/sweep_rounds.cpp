// How a sweep goes on, one battle at a time.

#include <algorithm>

#include "Classes/UI/chapter/fight_result_entity.h"
#include "Classes/UI/chapter/qx_chapter_auto_fight_layer.h"
#include "Classes/UI/components/list_view.h"
#include "Classes/UI/components/qx_button.h"
#include "Classes/UI/dialog/qx_dialog_tips.h"
#include "Classes/UI/dialog/qx_rmb_exchange_layer.h"
#include "Classes/config/txt_config.h"
#include "Classes/model/chapter_model.h"
#include "Classes/model/game_global.h"
#include "Classes/model/model_mgr.h"
#include "Classes/net/qx_net.h"
#include "Classes/net/send.h"
#include "Classes/proto/ActorCommonPart.pb.h"
#include "Classes/proto/RoleInfo.pb.h"
#include "Classes/util/front.h"
#include "Classes/util/lessons.h"
#include "Classes/util/qx_sig_slot.h"
#include "engine/base/notices.h"

namespace {

// The servers want a pause between two battles.
constexpr float restSeconds = 2;

int energy() { return attribute(ACTOR_PROP_ENERGY); }

}  // namespace

// Without the schedule update() would not run, and a started sweep would send nothing.
void QXChapterAutoFightLayer::onEnter() {
    QXBlockTouchLayer::onEnter();
    scheduleUpdate();
}

void QXChapterAutoFightLayer::onLeave() {
    stopAuto();
    engine::notices().post("NOTIFY_SWEEP_OVER");  // the stages beneath have fewer attempts left
    unscheduleUpdate();
    QXBlockTouchLayer::onLeave();
}

void QXChapterAutoFightLayer::chooseRounds(size_t index) {
    if (!mark_) return;
    engine::touches().cancelOthers();  // what they hold may be for as many as were chosen before
    // The mark moves by the difference to the old choice, so choice_ may change only afterwards.
    // From choice 0 to 2 it goes down two rows.
    mark_->setPosition(mark_->position() - engine::Vec2{0, choiceHeight * (static_cast<float>(index) -
                                                                           static_cast<float>(choice_))});
    choice_ = index;
}

void QXChapterAutoFightLayer::touchEnded(engine::Touch* touch) {
    if (!choices_ || !choices_->visible()) return;
    const engine::Rect box = choices_->worldBox();
    if (!box.contains(touch->location())) return;
    // Rows count from the top, while y grows upwards: a touch 2.5 rows below the top gives index
    // 2. The limit below keeps a touch on the lower edge within the last row.
    const auto index = static_cast<size_t>((box.top() - touch->location().y) / choiceHeight);
    chooseRounds(std::min(index, roundChoices.size() - 1));
}

void QXChapterAutoFightLayer::start() {
    resetResult();
    // As if the pause were already over, so the first battle starts with the next update that
    // brings any time.
    sinceAnswer_ = restSeconds;
    answered_ = true;
    current_ = nullptr;
    chapter_ ? startChapter() : startStage();
}

void QXChapterAutoFightLayer::startStage() {
    // With 50 energy and a cost of 6, 8 rounds are possible. The test of the cost avoids a
    // division by zero.
    const int possible = stage_->action > 0 ? energy() / stage_->action : 0, wanted = roundChoices[choice_];
    if (possible < 1 || wanted > possible) return offerEnergy(gameText("TIP_UPGRADE_VIP_FOR_BUY_ENERGY"));
    // A choice of 0 stands for as many rounds as the energy allows.
    roundsLeft_ = wanted > 0 ? wanted : possible;
    running_ = true;
    showRounds();
}

void QXChapterAutoFightLayer::startChapter() {
    // Only the first stage's cost is checked here; update() checks each later one when its turn
    // comes.
    const PointModel* first = nextOfChapter();
    if (!first) return popTip(gameText("TIP_AUTOFIGHT_FINISH2"));
    if (energy() < first->action) {
        popTip(gameText("TIP_AUTOFIGHT_APNOTENOUGH"));
        if (energy() < attribute(ACTOR_PROP_ENERGY_MAX)) QXRMBExchangeLayer::open(EXCHANGE_ENERGY);
        return;
    }
    roundsLeft_ = chapter_->getPassNum();
    running_ = true;
    showRounds();
}

// Takes the first stage, in the order of the chapter's container, that has been passed and has
// attempts left today; null if there is none.
PointModel* QXChapterAutoFightLayer::nextOfChapter() const {
    for (const auto& [number, stage] : chapter_->getPoints())
        if (stage->todayRemain != 0 && stage->isPass()) return stage.get();
    return nullptr;
}

void QXChapterAutoFightLayer::update(float seconds) {
    if (!running_) return;
    if (roundsLeft_ < 1) return finish("TIP_AUTOFIGHT_FINISH");
    sinceAnswer_ += seconds;
    // Both conditions must hold: the pause is over and no request is open. The clock also runs
    // while an answer is awaited, but fought() sets it back to 0.
    if (sinceAnswer_ <= restSeconds || !answered_) return;
    PointModel* next = chapter_ ? nextOfChapter() : stage_.get();
    if (!next) return finish("TIP_AUTOFIGHT_FINISH");
    // Asked again before each battle, since the energy may have changed since the start.
    if (energy() < next->action) return finish("TIP_AUTOFIGHT_APNOTENOUGH");
    fight(*next);
}

void QXChapterAutoFightLayer::fight(PointModel& stage) {
    AutoPassInstanceReq request;
    request.set_ninstanceid(stage.id);
    request.set_nmode(GameGlobal::instance()->g_level_id);
    // A request that couldn't be sent ends the sweep. The state changes after this, so answered_
    // isn't left false for an answer that can't come.
    if (!sendMessage(MessageId::AutoPassInstanceReq, &request)) return stopAuto();
    answered_ = false;
    current_ = &stage;
}

// Only a battle that was fought counts.
void QXChapterAutoFightLayer::fought(const AutoPassInstanceAck& answer) {
    answered_ = true;
    sinceAnswer_ = 0;
    // Takes the stage out of current_ and holds a reference to it for the rest of this method.
    const engine::Ref<PointModel> fought = std::exchange(current_, nullptr);
    // A refusal ends the sweep before any round or attempt is counted.
    if (!raiseResultCode(answer.rescode())) return stopAuto();
    // start() clears current_, so an old answer that comes before the new sweep's first request
    // finds no stage and adds no result.
    if (!fought) return;
    addResult(answer, *fought);
    --roundsLeft_;
    fought->countFight();
    // The rows are counted again after countFight(), so they reflect the battle just fought.
    if (stages_) stages_->setRows(static_cast<size_t>(chapter_->getPassNum()));
    showRounds();
}

void QXChapterAutoFightLayer::addResult(const AutoPassInstanceAck& answer, const PointModel& stage) {
    ++results_;
    const std::string title =
        chapter_ ? stage.name : gameText("TXT_DI") + std::to_string(results_) + gameText("TXT_LUN");
    FightResultEntity* result = FightResultEntity::create(title, answer);
    engine::Size size = resultView_->containerSize();
    // The container may still have its height from earlier, so the first result starts from zero.
    if (results_ == 1) size.height = 0;
    // Results hang downwards from resultTop_, which rises as the container grows. With entries 100
    // high, the second sits at -100, the container becomes 200 high and the top moves to 200.
    result->setPosition({20, -size.height});
    resultTop_->addChild(result);
    size.height += result->contentSize().height;
    resultView_->setContainerSize(size);
    resultTop_->setPosition({0, size.height});
    // The offset is first fitted to the new size, then glides as near to zero as the range allows.
    resultView_->setOffset(resultView_->inRange(resultView_->offset()));
    resultView_->setOffsetAnimated(resultView_->inRange({}));
}

void QXChapterAutoFightLayer::resetResult() {
    results_ = 0;
    resultView_->removeAllChildren();
    // Removing the children took the old top node along, and addResult() needs a new one.
    resultTop_ = engine::Node::create();
    resultView_->addChild(resultTop_);
}

void QXChapterAutoFightLayer::showRounds() {
    const bool busy = isAutoRunning();
    start_->setVisible(!busy);
    stop_->setVisible(busy);
    if (choices_) choices_->setVisible(!busy);
    // The number of remaining rounds is shown for a single stage only; for a chapter the text is
    // emptied.
    rounds_->setText(busy && !chapter_ ? gameText("TIP_AUTOFIGHT_REMAIN") + ' ' + std::to_string(roundsLeft_)
                                       : "");
}

void QXChapterAutoFightLayer::refreshAP() {
    energy_->setText(gameText("TIP_AUTOFIGHT_HAVE_AP") + ' ' + std::to_string(energy()));
}

void QXChapterAutoFightLayer::stopAuto() {
    running_ = false;
    // With no rounds left, askToStop() goes ahead without a question.
    roundsLeft_ = 0;
    showRounds();
}

void QXChapterAutoFightLayer::finish(const char* reason) {
    stopAuto();
    tellLesson(GUIDE_NOTIFY_ID_AUTOFIGHTFINISH);
    popTip(gameText(reason));
}

// The battles go on while he thinks, unless he wants to stop them.
void QXChapterAutoFightLayer::askToStop(const char* question, std::function<void()> then) {
    if (roundsLeft_ < 1) return then();
    QXDialogTips::popTips(gameText(question), TipKind::question)
        ->setCloseCallBack(
            [screen = engine::Weak<QXChapterAutoFightLayer>(this), then = std::move(then)](bool yes) {
                // The dialog may outlive this screen; then neither answer does anything.
                if (!screen) return;
                // If the sweep ended while the question was open, roundsLeft_ is 0 and it isn't
                // revived.
                screen->running_ = screen->roundsLeft_ > 0;
                if (yes) then();
            });
}
