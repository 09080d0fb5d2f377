// Teaching, rebirth and promotion: each is asked for once, and nothing is gone or gained before the answer.

#include <algorithm>

#include "Classes/UI/card/card_nums.h"
#include "Classes/UI/components/screen_parts.h"
#include "Classes/UI/dialog/qx_rmb_exchange_layer.h"
#include "Classes/UI/dialog/qx_yes_no_dialogs.h"
#include "Classes/UI/house/growth_layer.h"
#include "Classes/UI/house/wu_jiang_wu.h"
#include "Classes/model/feature.h"
#include "Classes/net/qx_net.h"
#include "Classes/net/send.h"
#include "Classes/proto/Gang.pb.h"
#include "Classes/proto/Item.pb.h"
#include "Classes/util/front.h"
#include "Classes/util/lessons.h"
#include "Classes/util/qx_sig_slot.h"
#include "engine/base/notices.h"

namespace {

using Usage = CardUpgradeLayerUsage;

// Appends the ids to a repeated field. The requests here are newly made, so the field then holds
// just these.
template <class Ids>
void copyTo(Ids* field, const std::vector<int>& ids) {
    field->Add(ids.begin(), ids.end());
}

}  // namespace

// Leads the chosen general to his next step as QiangHuaFlow names it. Only rebirth and promotion
// have a page to open here; one who waits for a star, or has nothing left, gets a tip.
void WuJiangWu::goFurther() {
    switch (WjwPublic::QiangHuaFlow(house_->main())) {
        case WjwPublic::QIANGHUA_FLOW_REBIRTH:
            return openRebirth();
        case WjwPublic::QIANGHUA_FLOW_ADVANCE:
            return openPromotion();
        case WjwPublic::QIANGHUA_FLOW_STAR_UP:
            return popTip(gameText("TIP_WUJIANG_DENGJI_MAN"));
        default:
            return popTip(gameText("UPGRADE_FULL"));
    }
}

void WuJiangWu::openRebirth() {
    // A closed feature ends here, so neither the page nor the lesson follows.
    if (!isOpenOrTell(Feature::rebirth)) return;
    openPage(GrowthLayer::create(*this, CardUpgradeLayerUsage::rebirth));
    tellLesson(GUIDE_NOTIFY_ID_QXCARDREBIRTHFIND);
}

void WuJiangWu::openPromotion() { openPage(GrowthLayer::create(*this, CardUpgradeLayerUsage::advancement)); }

void WuJiangWu::querenshengji() {
    auto& teachers = house_->materials;
    const CardModel* card = house_->main();
    if (!card) return popTip(gameText("CHOOSE_HERO_FIRST"));
    if (!WjwPublic::canLearn(card)) return goFurther();
    // Teachers who have gone or may not teach are dropped before the sort, which uses each card
    // without a null check.
    teachers.erase(std::remove_if(teachers.begin(), teachers.end(),
                                  [this](int id) {
                                      const CardModel* teacher = house_->card(id);
                                      return !teacher || !house_->canTeach(*teacher);
                                  }),
                   teachers.end());
    // The best first, where nobody overlooks them.
    std::stable_sort(teachers.begin(), teachers.end(), [this](int a, int b) {
        // Stars 3, 5, 4, 5 become 5, 5, 4, 3, and equals keep the order they had. sendTeachers
        // records the first as the teacher of the step.
        return house_->card(a)->getStarLevel() > house_->card(b)->getStarLevel();
    });
    // The row must already show the reduced and sorted list when a tip or the question about it
    // appears.
    refresh();
    if (teachers.empty()) return popTip(gameText("TIP_CAILIAO_BUZHU"));
    if (!canPay(Currency::coins, house_->lessonOf(teachers).coins)) return;
    // Precious teachers need a yes from the player; without any the request goes out at once.
    // After a no they simply stay chosen.
    if (countPrecious(house_->cards(), teachers, preciousTeacher) == 0) return sendTeachers();
    QXYesNoDialog::ask(
        this, askingFor(gameText("TIP_FIVE_STAR_CARD_DEVOUR"), house_->cards(), teachers, preciousTeacher),
        [this](bool yes) {
            if (yes) sendTeachers();
        });
}

bool WuJiangWu::isAsking() const {
    // Asks the network rather than step_. One awaited answer, for the player or for a guard,
    // blocks lessons, rebirth and promotion alike.
    return QXNet::instance()->isWaitAnyOf(
        {MessageId::CardDevourRes, MessageId::CardRebirthRes, MessageId::CardAdvanceRes,
         MessageId::DevourNPCCardRes, MessageId::GangNPCCardRebirthAck, MessageId::GangNPCCardAdvanceAck});
}

void WuJiangWu::begin(CardUpgradeLayerUsage usage, CardModel& card, int teacher) {
    step_ = CardStep();
    step_->usage = usage;
    step_->card = &card;
    step_->teacher = house_->card(teacher);
    // Both start out equal, so finish sees no rise unless after is changed later.
    step_->before = step_->after = standingOf(card);
    if (usage == Usage::rebirth || usage == Usage::advancement) tellLesson(GUIDE_NOTIFY_ID_QXCARDREBIRTH);
}

void WuJiangWu::sendTeachers() {
    CardModel* card = house_->main();
    auto& teachers = house_->materials;
    // While the player was asked, some may have gone.
    if (!card || teachers.empty() || isAsking()) return;
    begin(CardUpgradeLayerUsage::enhancement, *card, teachers.front());
    // What the general's own change tells before the answer no longer matters.
    const CardGrowth later = house_->growthWith(teachers);
    // The forecast is made before sending, while the teachers are still listed. Without a higher
    // level after stays equal to before.
    if (later.level > card->getCardLevel())
        step_->after = {card->getCardName(), later.level, card->CalcHPTotal(later),
                        card->CalcDMGTotal(later)};

    if (const NPCEntity* guard = house_->guard()) {
        DevourNPCCardReq request;
        request.set_npcid(guard->id);
        request.set_maincard(card->getDBId());
        copyTo(request.mutable_arrcards(), teachers);
        sendMessage(MessageId::DevourNPCCardReq, &request);
    } else {
        CardDevour request;
        request.set_maincard(card->getDBId());
        copyTo(request.mutable_cards(), teachers);
        sendMessage(MessageId::CardDevour, &request);
    }
}

void WuJiangWu::rebear(const std::vector<int>& copies) {
    CardModel* card = house_->main();
    // At least one copy is required, since front and back are read below.
    if (!card || copies.empty() || isAsking()) return;
    begin(CardUpgradeLayerUsage::rebirth, *card, copies.back());
    if (const NPCEntity* guard = house_->guard()) {
        GangNPCCardRebirthReq request;
        request.set_npcid(guard->id);
        request.set_card(card->getDBId());
        // A guard's request carries a single copy, the player's own the whole list.
        request.set_itemid(copies.front());
        sendMessage(MessageId::GangNPCCardRebirthReq, &request);
    } else {
        CardRebirth request;
        request.set_card(card->getDBId());
        request.set_keeplevel(0);
        copyTo(request.mutable_itemid(), copies);
        sendMessage(MessageId::CardRebirth, &request);
    }
}

void WuJiangWu::promote(const std::vector<int>& copies) {
    CardModel* card = house_->main();
    if (!card || isAsking()) return;
    // Promotion may go without copies; the teacher is then looked up under 0.
    begin(CardUpgradeLayerUsage::advancement, *card, copies.empty() ? 0 : copies.front());
    if (const NPCEntity* guard = house_->guard()) {
        GangNPCCardAdvanceReq request;
        request.set_npcid(guard->id);
        request.set_card(card->getDBId());
        copyTo(request.mutable_itemid(), copies);
        sendMessage(MessageId::GangNPCCardAdvanceReq, &request);
    } else {
        CardAdvance request;
        request.set_card(card->getDBId());
        copyTo(request.mutable_itemid(), copies);
        sendMessage(MessageId::CardAdvance, &request);
    }
}

// The teachers have left with the answer. What he has learnt was known before; what else he has become, he
// tells himself.
void WuJiangWu::finish(int code, int cardId, CardUpgradeLayerUsage usage) {
    // Taken out and cleared first, so that a refusal ends the step too, and a repeated answer
    // finds none and shows no second layer.
    std::optional<CardStep> step = std::exchange(step_, std::nullopt);
    // A refusal returns before teachers and pages are cleared, so the player's choice is kept.
    if (!raiseResultCode(code)) return;
    tellLesson(GUIDE_NOTIFY_ID_CARDSTRENGTH);
    // Emptied before closePages, whose refresh would otherwise draw teachers who have left.
    house_->materials.clear();
    closePages();
    CardModel* card = house_->card(cardId);
    // A script may have asked for stars. Everything else was begun here, and its answer may come twice.
    if (!step && card && usage == Usage::starUp) {
        step = CardStep();
        step->usage = usage;
        step->card = card;
        step->before = standingOf(*card);
    }
    if (!step) return;
    if (step->usage != CardUpgradeLayerUsage::enhancement) step->after = standingOf(*step->card);
    const bool rises = step->after.level > step->before.level;
    // A lesson that stays within the level, such as 8 to 8, adds no layer, while the other steps
    // get one even without a higher level.
    if (step->usage != CardUpgradeLayerUsage::enhancement || rises) addChild(CardUpgradeLayer::create(*step));
}

// 0 will do as the id, because finish uses it only to build a step for stars.
void WuJiangWu::taught(const CardDevourRes& answer) { finish(answer.rescode(), 0, Usage::enhancement); }
void WuJiangWu::reborn(const CardRebirthRes& answer) {
    finish(answer.rescode(), answer.card(), Usage::rebirth);
}
void WuJiangWu::promoted(const CardAdvanceRes& answer) {
    finish(answer.rescode(), answer.card(), Usage::advancement);
}
void WuJiangWu::starred(const CardStarUpRes& answer) {
    finish(answer.rescode(), answer.card(), Usage::starUp);
}

template <class Ids>
void WuJiangWu::dismissFromGuard(const Ids& ids) {
    if (!house_->guard()) return;
    // Only cards that were really erased are announced, so a repeated answer names nobody twice.
    // The erasing comes before the notice, because cardGone ignores ids that house_ still finds.
    for (const int id : ids)
        if (house_->guard()->cards.erase(id) > 0) engine::notices().post("NOTIFY_CARD_GONE", id);
    countGuard(*house_->guard());
}

void WuJiangWu::takeBack(const GoodsInfo& info) {
    // The new properties are read into the model already held, so the step begun with it sees them
    // too. Without a guard, or with an unknown id, nothing happens.
    if (CardModel* card = house_->guard() ? house_->card(info.dbid()) : nullptr)
        card->parseData(info.proparr());
}

template <class Answer, class Ids>
void WuJiangWu::guardGrown(const Answer& answer, const Ids& gone, int cardId, CardUpgradeLayerUsage usage) {
    // finish comes last, because it reads the general's new standing for the upgrade layer. On a
    // refusal the guard's cards stay untouched and only the code is passed on.
    if (succeeded(answer)) {
        takeBack(answer.cardinfo());
        dismissFromGuard(gone);
    }
    finish(answer.rescode(), cardId, usage);
}

void WuJiangWu::guardTaught(const DevourNPCCardRes& answer) {
    guardGrown(answer, answer.arrcards(), 0, Usage::enhancement);
}
void WuJiangWu::guardReborn(const GangNPCCardRebirthAck& answer) {
    // The answer names one copy, so it is wrapped in a list of one that dismissFromGuard can walk
    // through.
    guardGrown(answer, std::vector{answer.itemid()}, answer.card(), Usage::rebirth);
}
void WuJiangWu::guardStarred(const GangNPCCardStarUpAck& answer) {
    guardGrown(answer, std::vector{answer.itemid()}, answer.card(), Usage::starUp);
}
void WuJiangWu::guardPromoted(const GangNPCCardAdvanceAck& answer) {
    guardGrown(answer, answer.itemid(), answer.card(), Usage::advancement);
}
