/*
 * Shows how a fight for points ended. rememberFight leaves the replay and the outcome in arena();
 * init copies them and the rewards into the page, and onEnter then clears the sources, so the
 * fight has to be remembered before the page is created. Rewards appear as pages to leaf through
 * after a victory, and as windows that follow one another. Entering also asks for the player's
 * standing, which standingArrived draws when the answer comes.
 */
#include "Classes/UI/season/qx_arena_points_result_layer.h"

#include "Classes/UI/components/page.h"
#include "Classes/UI/components/qx_anim_layers.h"
#include "Classes/UI/ladder/record_text.h"
#include "Classes/UI/season/qx_arena_challenger_info_layer.h"
#include "Classes/UI/season/qx_arena_compare_layer.h"
#include "Classes/model/arena.h"
#include "Classes/net/friend_requests.h"
#include "Classes/net/on_reply.h"
#include "Classes/net/send.h"
#include "Classes/proto/Friend.pb.h"
#include "Classes/util/qx_sig_slot.h"

namespace {

// arena() keeps this between the fight and the page. init takes everything but won for a defeat,
// and onEnter puts unknown back.
enum Outcome { unknown, lost, won };

// These are middles. What is placed by its corner has half its size taken off: pages of 340 by 140
// around 760, 236 start at 590, 166.
constexpr engine::Vec2 opponentAt{264, 480}, standingAt{760, 480}, prizesAt{760, 236};
constexpr engine::Size standingSize{480, 280}, prizesSize{480, 164}, pageSize{340, 140};

Gains gainsOf(const Reward& reward) {
    Gains gains;
    addGain(gains, gain::coins, reward.money());
    for (const RewardItem& item : reward.items()) addGain(gains, item.id(), item.count());
    return gains;
}

std::string reached(int number, const char* what) {
    return gameText("PVP_TXT_GET") + std::to_string(number) + gameText(what);
}

// A reward, in a window of its own. The next one comes when it has gone.
class QXArenaPopRewardLayer : public QXBlockTouchLayer {
  public:
    static QXArenaPopRewardLayer* create(QXArenaPointsResultLayer* page, const ArenaPrize& prize) {
        return engine::make<QXArenaPopRewardLayer>(page, prize);
    }
    using QXBlockTouchLayer::init;
    // The using-declaration above keeps the base's init() visible beside this overload, which
    // would otherwise hide it.
    bool init(QXArenaPointsResultLayer* page, const ArenaPrize& prize) {
        constexpr engine::Size size{480, 280};
        constexpr engine::Vec2 reasonAt{240, 182}, gainsAt{60, 132}, okAt{240, 50};
        QXBlockTouchLayer::init();
        page_ = page;
        engine::Node* window = addWindow(this, size, gameText("ARENA_REWARD"));
        addText(window, prize.reason, reasonAt, look::body);
        // The same margin stays free on both sides: 480 - 2 * 60 leaves 360 for the gains.
        addGains(window, prize.gains, gainsAt, size.width - 2 * gainsAt.x);
        addButton(window, {"ui/public/queren.png", okAt}, [this] { removeFromParent(); });
        return true;
    }
    // Leads to the next reward however this window was closed, as the button does no more than
    // remove it. page_ is weak because the page may go first; the timer is the page's own, so it
    // does not depend on this window, which is leaving.
    void onLeave() override {
        QXBlockTouchLayer::onLeave();
        // In the next frame, unless the page goes as well.
        if (page_) page_->scheduleOnce("reward", 0, [page = page_.get()](float) { page->popRewardDialog(); });
    }

  private:
    engine::Weak<QXArenaPointsResultLayer> page_;
};

}  // namespace

// Takes the attacker for the player and the defender for the opponent, as the rest of the page
// does. The record comes by value, so the points can be written into it and travel to the page
// with the replay. Raising the flag is what lets the page be opened.
void rememberFight(PVPReplay record, int points) {
    const bool victory = record.winnerid() == record.attkcombat().actorid();
    record.mutable_defcombat()->set_points(points);
    arena().setPvpReplay(record);
    arena().setPvpPlayerFlag(true);
    arena().setArenaResult(victory ? won : lost);
}

// record_, won_ and prizes_ have to be filled before anything is added, since addOpponent and
// addPrizes read them. prizes_ does not change afterwards, so popped_ can count through it.
bool QXArenaPointsResultLayer::init() {
    constexpr float buttonsY = 62;
    QXBlockTouchLayer::init();
    record_ = arena().getPvpReplay();
    won_ = arena().getArenaResult() == won;
    for (const Reward& reward : *arena().getPvpRewardStreak())
        prizes_.push_back({reached(reward.streak(), "PVP_TXT_STREAKREWARD"), gainsOf(reward)});
    for (const Reward& reward : *arena().getPvpRewardPoint())
        prizes_.push_back({reached(reward.points(), "PVP_TXT_POINTREWARD"), gainsOf(reward)});
    addBackdrop(this, "ui/public/bg2");
    addSides(this, "QXArenaLayer");
    addTitle(this, gameText(won_ ? "ARENA_WON" : "ARENA_LOST"));
    addCloseButton(this, [this] { removeFromParent(); });
    addOpponent();
    addPanel(this, standingAt, standingSize);
    // A node of its own for the lines of the standing, so that each answer can clear the former
    // ones and leave the panel beneath alone.
    standing_ = engine::Node::create();
    addChild(standing_);
    addPrizes();
    addButton(this, {"ui/arena/jixu.png", {512, buttonsY}}, [this] { removeFromParent(); });
    onReply<MessageId::AddFriendRes>(this, &QXArenaPointsResultLayer::friendAdded);
    onReply<MessageId::SelfPVPInfo>(this, &QXArenaPointsResultLayer::standingArrived);
    return true;
}

// Uses the fight up: with the flag down the page cannot be opened by name until rememberFight is
// called again. The windows go on from prizes_, which init has filled, and popped_ makes a
// repeated entry continue with the next reward.
void QXArenaPointsResultLayer::onEnter() {
    QXBlockTouchLayer::onEnter();
    global().clearPvpRewardPoint();
    global().clearPvpRewardStreak();
    arena().setPvpPlayerFlag(false);
    arena().setArenaResult(unknown);
    sendMessage(MessageId::AskSelfPVPInfo);
    popRewardDialog();
}

void QXArenaPointsResultLayer::addOpponent() {
    constexpr float buttonsY = 286, beside = 110;
    const CombatStatistics& opponent = record_.defcombat();
    auto* page = QXArenaChallengerInfoLayer::create(opponent);
    const engine::Size size = page->contentSize();
    page->setPosition(opponentAt - engine::Vec2{size.width / 2, size.height / 2});
    page->setPageActive(true);
    page->setOutcome(won_);
    addChild(page);
    befriend_ = addButton(this, {"ui/arena/jiaweihaoyou.png", {opponentAt.x - beside, buttonsY}},
                          [this] { befriend(); });
    // No request can be made for an id of 0 or below, nor for somebody who is found among the
    // friends already.
    befriend_->setEnabled(opponent.actorid() > 0 && !FriendControler::find(opponent.actorid()));
    setGrey(befriend_->getBackgroundSprite(), !befriend_->enabled());
    addButton(this, {"ui/arena/zhenrongduibi.png", {opponentAt.x + beside, buttonsY}}, [this] {
        // Above the page's own parts, but below the reward windows, which popRewardDialog adds at
        // 20.
        constexpr int overPage = 10;
        addChild(QXArenaCompareLayer::create(record_.attkcombat(), record_.defcombat()), overPage);
    });
}

// Whoever lost is shown where new generals come from.
void QXArenaPointsResultLayer::addPrizes() {
    constexpr float arrowBeside = 212;
    constexpr engine::Vec2 hintAt{prizesAt.x, prizesAt.y + 46}, callAt{prizesAt.x, prizesAt.y - 22};
    addPanel(this, prizesAt, prizesSize);
    // After a defeat, as without prizes, pages_, left_ and right_ stay null. updateArrowState uses
    // them unchecked, so it must not be called on these paths. Rewards that came with a defeat are
    // still shown by popRewardDialog.
    if (!won_) {
        constexpr int tavern = 1;
        addText(this, gameText("ARENA_STRONGER"), hintAt, look::body);
        QXButton* call = addButton(this, {"ui/arena/choukaicon.png", callAt},
                                   [] { openOrTell(screens::getCards, {tavern}); });
        addGlow(call);
        return;
    }
    if (prizes_.empty()) return void(addText(this, gameText("ARENA_NO_REWARD"), prizesAt, look::quiet));
    pages_ = QXPageLayer::create(pageSize.width, pageSize.height);
    pages_->setPosition(prizesAt - engine::Vec2{pageSize.width / 2, pageSize.height / 2});
    pages_->setHandlePriority(getBlockPriority());
    pages_->setDelegate(this);
    addChild(pages_);
    for (const ArenaPrize& prize : prizes_) {
        constexpr engine::Vec2 reasonAt{170, 100}, gainsAt{30, 46};
        engine::Node* page = QXPageEntityLayer::create();
        shrinkToFit(addText(page, prize.reason, reasonAt, look::heading.sized(20)), pageSize.width);
        addGains(page, prize.gains, gainsAt, pageSize.width - 2 * gainsAt.x);
        pages_->addPage(page);
    }
    left_ = addButton(this, {"ui/public/arrow_left.png", prizesAt - engine::Vec2{arrowBeside, 0}},
                      [this] { pages_->moveToPage(pages_->getCurPage() - 1); });
    right_ = addButton(this, {"ui/public/arrow_right.png", prizesAt + engine::Vec2{arrowBeside, 0}},
                       [this] { pages_->moveToPage(pages_->getCurPage() + 1); });
    updateArrowState();
}

// Pages count from 0. Of three, the left arrow shows on 1 and 2 and the right one on 0 and 1; a
// single page has neither.
void QXArenaPointsResultLayer::updateArrowState() {
    left_->setVisible(pages_->getCurPage() > 0);
    right_->setVisible(pages_->getCurPage() + 1 < pages_->getTotalPageNum());
}

// popped_ moves on as the window opens, so no reward comes twice. With two prizes the third call
// finds 2 < 2 false and does nothing, which ends the chain.
void QXArenaPointsResultLayer::popRewardDialog() {
    constexpr int overPage = 20;
    if (popped_ < prizes_.size()) addChild(QXArenaPopRewardLayer::create(this, prizes_[popped_++]), overPage);
}

void QXArenaPointsResultLayer::befriend() { FriendControler::addFriend(record_.defcombat().actorid(), true); }

// The button is turned off after a success alone. A refusal leaves it as it was, so the player can
// try again.
void QXArenaPointsResultLayer::friendAdded(const AddFriendRes& answer) {
    if (!raiseResultCode(answer.rescode())) return;
    FriendControler::showInfo();
    befriend_->setEnabled(false);
    setGrey(befriend_->getBackgroundSprite());
}

// Draws the lines from the top down into standing_, after clearing what an earlier answer left
// there. The lambda writes at y, lowers y by one step for the next line, and returns where the
// line ends on the right.
void QXArenaPointsResultLayer::standingArrived(const SelfPVPInfo& standing) {
    // left is 760 - 240 + 28 = 548. The room of 424 is the panel's 480 less 28 on either side.
    constexpr float left = standingAt.x - standingSize.width / 2 + 28, step = 44, room = 424;
    constexpr size_t mostItems = 4;
    float y = standingAt.y + 96;
    standing_->removeAllChildren();
    const auto add = [&](const std::string& text, const TextLook& look) {
        engine::Label* line = addLeftText(standing_, text, {left, y}, look);
        shrinkToFit(line, room);
        y -= step;
        return line->position().x + line->contentSize().width;
    };
    const float end = add(gameText("PVP_TXT_GETRANK") +
                              (standing.rankid() < 0 ? gameText("PVP_TXT_MYRANK_NULL")
                                                     : std::to_string(placeOf(standing.rankid()))) +
                              gameText("TXT_MING"),
                          look::heading);
    // A smaller rank is better: from 9 to 6 the change is 3, a rise. rank_ starts at -1, so the
    // first answer shows no arrow, nor does one where either rank is missing.
    if (const int change = rank_ - standing.rankid(); rank_ >= 0 && standing.rankid() >= 0 && change != 0) {
        constexpr engine::Vec2 arrow{28, 0}, number{48, 0};
        // y has already gone down for the next line; adding the step brings the arrow back beside
        // the rank.
        const engine::Vec2 at{end, y + step};
        addPicture(standing_, {change > 0 ? "ui/arena/ladder/xiangshang.png" : "ui/arena/ladder/xiangxia.png",
                               at + arrow});
        addLeftText(standing_, std::to_string(std::abs(change)), at + number, look::body);
    }
    // Set after the comparison, which needs the former rank, and before the return below, so that
    // it is kept without a streak too.
    rank_ = standing.rankid();
    if (standing.winstreak() == 0) return;
    if (won_) add(gameText("ARENA_STREAK") + std::to_string(standing.winstreak()), look::good);
    add(standing.nextpoints() < 0
            ? gameText("PVP_TXT_NEXTPOINTREWARDEMPTY")
            : gameText("PVP_TXT_NEXTPOINTREWARD") + std::to_string(standing.nextpoints()),
        look::body);
    add(gameText("PVP_TXT_NEXTSTEAKREWARD") + std::to_string(standing.nextwinstreak()), look::body);
    Gains next;
    // Nothing more is added once four entries are there; further items are left out.
    for (const RewardItem& item : standing.nextitems())
        if (next.size() < mostItems) addGain(next, item.id(), item.count());
    // After a victory four lines have gone before, so y has come down from 576 to 400.
    addGains(standing_, next, {left, y}, room);
}
