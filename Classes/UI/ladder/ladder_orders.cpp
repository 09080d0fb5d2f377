// What the player does on the ladder, and what he is asked before it costs him ingots.

#include "Classes/UI/components/markup.h"
#include "Classes/UI/components/page.h"
#include "Classes/UI/dialog/qx_rmb_exchange_layer.h"
#include "Classes/UI/dialog/qx_yes_no_dialogs.h"
#include "Classes/UI/ladder/qx_arena_ladder_layer.h"
#include "Classes/UI/ladder/record_text.h"
#include "Classes/config/client_config.h"
#include "Classes/model/feature.h"
#include "Classes/model/model_mgr.h"
#include "Classes/model/server_list.h"
#include "Classes/model/vip.h"
#include "Classes/net/send.h"
#include "Classes/proto/ClientUserModel.pb.h"
#include "Classes/util/text.h"
#include "engine/app/director.h"
#include "engine/io/settings.h"

using namespace engine;

namespace {

constexpr int overPanels = 2;

// Whoever has ticked the box is not asked again on this device.
constexpr char silentChallenge[] = "TIPFLAG_LADDERSP_CHG_", silentRest[] = "TIPFLAG_LADDERSP_CD_";

// The role's id ends the key, so two roles on one device are asked separately. Role 42 gets
// "TIPFLAG_LADDERSP_CD_42" for the question about the rest.
std::string keyOf(const char* question) { return question + std::to_string(savedLogin().nroleid()); }

void silence(const char* question) {
    settings().setTruth(keyOf(question), true);
    settings().flush();
}

std::string ingots(int price) {
    return literalText(std::to_string(price) + ' ' + gameText("UI_0006"), 22, look::golden);
}

std::string sentence(const char* key, std::vector<std::string> values) {
    constexpr char white[] = "<f c=255,255,255 s=22 u=0 />";
    // A value brings its own colour, and the words after it would go on in that colour. Closing
    // each value with the white mark brings the sentence back to white.
    for (std::string& value : values) value += white;
    return white + fillText(gameText(key), values);
}

// True while the box is ticked.
std::shared_ptr<const bool> addTickBox(Node* dialog) {
    constexpr Vec2 fromMiddle = {-100, -18}, beside = {32, 0};
    const Vec2 at = windowCentre() + fromMiddle;
    // Shared, because both the button's handler and the dialog's answer use it long after this
    // function has returned.
    const auto ticked = std::make_shared<bool>(false);
    QXButton* box = QXButton::create("ui/vip/goubg.png");
    box->setPosition(at);
    box->onTap([ticked](QXButton* tapped) {
        *ticked = !*ticked;
        tapped->setBackGroudImage(*ticked ? "ui/vip/gou.png" : "ui/vip/goubg.png");
    });
    dialog->addChild(box);
    addLeftText(dialog, gameText("PVP_TXT_TIPCOST"), at + beside, look::body);
    return ticked;
}

// Asked until the player wants to hear no more of it.
void askOrDo(Node* screen, const char* question, const std::string& markup, std::function<void()> act) {
    // Once silenced, the act runs at once, inside this call and without a dialog.
    if (settings().truth(keyOf(question))) return act();
    auto* dialog =
        QXYesNoPritoryDialog::create("ui/dialog/kuang02.png", "ui/dialog/queren.png", "ui/dialog/quxiao.png");
    dialog->setDialogMsg(markup);
    // The tick box is added to the dialog while this handler is being made. Its state is read only
    // at a yes: ticking the box and then saying no saves nothing, and the question comes again.
    dialog->onAnswer([question, act = std::move(act), ticked = addTickBox(dialog)](bool yes) {
        if (!yes) return;
        if (*ticked) silence(question);
        act();
    });
    screen->addChild(dialog, overPanels);
}

}  // namespace

void QXArenaLadderLayer::choose(int slot) {
    constexpr int special = slots - 1;
    // As long as something is missing, the tap only asks the server again; the player has to tap
    // once more.
    if (!allDataOK()) return ask();
    // A copy, because the answer to the question may come after rivals_ has been filled anew. He
    // then fights the one whose name he was shown.
    const PVPRank rival = rivals_[static_cast<size_t>(slot)];
    if (slot != special) return challenge(rival, false);
    askOrDo(
        this, silentChallenge,
        sentence("PVP_TXT_CHALLENGESP",
                 {ingots(specialPrice_), literalText(std::to_string(placeOf(rival.rank())), 22, look::golden),
                  literalText(rival.name(), 22, look::green)}),
        [this, rival] { challenge(rival, true); });
}

// The servers know which one costs ingots.
void QXArenaLadderLayer::challenge(const PVPRank& rival, bool special) {
    // These checks stand here and not in choose(), so that they also hold after a dialog: the
    // attempts or the ingots may have gone while it was open.
    if (attempts_ <= 0) return popTip(gameText("PVP_TXT_NOAP"));
    if (rest_.runs()) return popTip(gameText("PVP_TXT_CD"));
    if (special && !canPay(Currency::ingots, specialPrice_)) return;
    PVP fight;
    fight.set_actorid(rival.actorid());
    fight.set_isinfull(false);
    fight.set_rank(rival.rank());
    sendOnce(MessageId::FightLadder, &fight);
}

void QXArenaLadderLayer::watch(int replayId) {
    // Only asks for the fight; recordArrived() is registered for ReplayRes.
    ReplayReq request;
    request.set_id(replayId);
    sendMessage(MessageId::ReplayReq, &request);
}

void QXArenaLadderLayer::offerAttempt() {
    constexpr int usualPrice = 2, soldOut = 62;
    if (!allDataOK()) return ask();
    const int allowed = models().getVIP()->getPVPBattleBuyTimesConfig();
    // Must come before the two checks below, which would catch the same numbers. With 3 allowed
    // and 3 bought, a closed treasury gives the text of error 62, an open one the notice of the
    // limit.
    if (!isOpen(Feature::treasury) && allowed == boughtToday_)
        return popTip(models().getErrorCodeInfo(soldOut));
    if (allowed < 1) return popTip(gameText("PVP_TXT_BUGAPCANNOT"), TipKind::message);
    if (boughtToday_ >= allowed) return popTip(gameText("PVP_TXT_BUGAPLIMIT"), TipKind::message);
    // Depends on how many were bought today. The same number goes into the question and on to
    // buyAttempt(), so the player's ingots are checked against the price he agreed to.
    const int price = clientConfigNumber(priceRules, "GetRMBCostBuyLadderNum", usualPrice, {boughtToday_});
    QXYesNoDialog::ask(this, sentence("PVP_TXT_BUGAP", {ingots(price)}), [this, price](bool yes) {
        if (yes) buyAttempt(price);
    });
}

void QXArenaLadderLayer::buyAttempt(int price) {
    if (!canPay(Currency::ingots, price)) return;
    // The request names a count and no price.
    AddCount one;
    one.set_addcount(1);
    sendMessage(MessageId::BuyLadderCount, &one);
}

namespace {

// Worked out from the seconds that are left, so it is asked for anew each time and not kept.
int priceOfRest(int seconds) {
    constexpr int usual = 10;
    return clientConfigNumber(priceRules, "GetRMBCostClearLadderCD", usual, {seconds});
}

}  // namespace

void QXArenaLadderLayer::askToEndRest() {
    if (!allDataOK()) return ask();
    if (!rest_.runs()) return;
    // The price in the question is that of this moment; endRest() works it out again from the time
    // left when the player says yes.
    askOrDo(this, silentRest, sentence("PVP_TXT_CLEARCD", {ingots(priceOfRest(rest_.left()))}),
            [this] { endRest(); });
}

// It may have ended while the player thought about it.
void QXArenaLadderLayer::endRest() {
    // If the rest is over by now, neither the ingots are checked nor anything sent.
    if (rest_.runs() && canPay(Currency::ingots, priceOfRest(rest_.left())))
        sendMessage(MessageId::ClearLoseCD);
}
