/*
 * Sets what a banquet holds against what the player has eaten, and runs a meal from the start
 * button to the counted result. startEating hides the panel and lays a ChiBaoCiLayer over the
 * table; the _GAMEOVER notice then brings a share, which report turns into amounts and sends.
 * eaten_ is not raised at that point: mealCounted asks for the totals again, and eatenArrived
 * tells the gain and stores them. A clock of one second keeps the time and the button right.
 */
#include "Classes/UI/guild_games/banquet_view.h"

#include "Classes/UI/components/page.h"
#include "Classes/UI/guild_games/banquet_table.h"
#include "Classes/UI/guild_games/meal_layer.h"
#include "Classes/model/game_global.h"
#include "Classes/net/on_reply.h"
#include "Classes/net/qx_net.h"
#include "Classes/net/send.h"
#include "Classes/script/qx_lua_call_cpp.h"
#include "Classes/util/amount_text.h"
#include "Classes/util/qx_sig_slot.h"
#include "Classes/util/text.h"

using engine::Node;

namespace {

constexpr engine::Size panelSize = {376, 430};
constexpr float seatBesidePanel = 690, seatAtMeal = 512;

}  // namespace

bool GuildGameViewChiBaoZi::init() {
    constexpr engine::Vec2 panelAt = {208, 440}, timeAt = {770, 650};
    constexpr engine::Vec2 startAt = {panelSize.width / 2, 62};
    initGame({"GUILD_SY_TITLE", "ui/allian/active/guildGame/yanxi/shengyan.jpg", "GuildGameViewChiBaoZi"});
    for (const float x : {100.0f, 924.0f})
        addPicture(this, {"ui/allian/active/guildGame/yanxi/denglong.png", {x, 570}});
    table_ = BanquetTable::create();
    table_->seat(seatBesidePanel);
    addChild(table_);
    panel_ = Node::create();
    addChild(panel_);
    amounts_ = Node::create();
    Node* frame = addPanel(panel_, panelAt, panelSize);
    frame->addChild(amounts_);
    time_ = addText(panel_, "", timeAt, look::title);
    status_ = addText(frame, "", startAt, look::heading);
    start_ =
        addButton(frame, {"ui/allian/active/guildGame/yanxi/ksxy.png", startAt}, [this] { startEating(); });
    onReply<MessageId::BangquetInfoRes>(this, &GuildGameViewChiBaoZi::eatenArrived);
    onReply<MessageId::BangquetEatRes>(this, &GuildGameViewChiBaoZi::mealCounted);
    onNotice<int>(this, "_GAMEOVER", &GuildGameViewChiBaoZi::report);
    schedule("clock", 1, [this](float) { myUpdate(); });
    // Last, since it writes to the table, the panel and the labels made above.
    roleInfoChange();
    return true;
}

void GuildGameViewChiBaoZi::onEnter() {
    GuildGameView::onEnter();
    sendMessage(MessageId::AskBangquet);
}

void GuildGameViewChiBaoZi::roleInfoChange() {
    showAmounts();
    // While the panel is hidden a meal is going on and the table follows that; serving here would
    // put back dishes he has just eaten.
    if (panel_->visible()) table_->serve(Meal(eatenPercent(banquetOf(guild().ganglevel()), eaten_)).course());
    myUpdate();
}

// A line for each thing, with what he has had, what there is, and what there would be on the next level.
void GuildGameViewChiBaoZi::showAmounts() {
    constexpr float edge = 26, top = panelSize.height - 36, between = 62, room = 54;
    constexpr float columns[] = {192, 251, 316};
    const int level = guild().ganglevel();
    const BangquetInfo here = banquetOf(level), next = banquetOf(level + 1);
    // A next level without points for generals is taken as no level at all, and its column shows
    // "--".
    const bool isHighest = next.cardpoint() < 1;
    amounts_->removeAllChildren();
    shrinkToFit(addLeftText(amounts_, guild().gangname(), {edge, top}, look::heading), 210);
    addText(amounts_, gameText("GUILD_LEVEL") + std::to_string(level), {300, top}, look::quiet);
    const char* captions[] = {"GUILD_SY_EATEN", "GUILD_SY_HERE", "GUILD_SY_NEXT"};
    for (size_t i = 0; i < std::size(columns); ++i)
        addText(amounts_, gameText(captions[i]), {columns[i], top - between}, look::quiet.sized(17));
    const struct {
        const char *icon, *name;
        int amounts[3];
    } rows[] = {{"ui/public/wujiangdian.png",
                 "WU_JIANG_DIAN",
                 {eaten_.cardpoint(), here.cardpoint(), next.cardpoint()}},
                {"ui/public/tili.png", "GUILD_XDL", {eaten_.power(), here.power(), next.power()}},
                {"ui/public/i_tongqian.png", "COIN", {eaten_.cash(), here.cash(), next.cash()}}};
    float y = top - 2 * between + 6;
    for (const auto& row : rows) {
        addPicture(amounts_, {row.icon, {edge + 16, y}})->setScale(0.45f);
        shrinkToFit(addLeftText(amounts_, gameText(row.name), {edge + 40, y}, look::quiet.sized(16)), 100);
        for (size_t i = 0; i < std::size(columns); ++i) {
            const bool isUnknown = i == 2 && isHighest;
            const TextLook& style = i == 0 ? look::heading.sized(20) : i == 1 ? look::body : look::quiet;
            shrinkToFit(
                addText(amounts_, isUnknown ? "--" : amountText(row.amounts[i]), {columns[i], y}, style),
                room);
        }
        y -= between;
    }
}

void GuildGameViewChiBaoZi::myUpdate() {
    const auto left = banquetTimeLeft(guild(), global().getServerTime());
    time_->setText(left ? banquetTimeText(left) : gameText("GUILD_SY_COMPLETE"));
    const bool isOver = isGuildOver();
    // The hint shares its place with the start button, so it appears only when the button is
    // hidden and the banquet still goes on.
    status_->setText(isOver && left ? gameText("GUILD_SY_TIPS2") : "");
    start_->setVisible(!isOver);
}

bool GuildGameViewChiBaoZi::isGuildOver() const {
    // The points for generals alone decide whether he is full; energy and coins are not looked at.
    // A level whose banquet gives no points is over from the start, as 0 is not more than 0.
    return !mayEat_ || banquetOf(guild().ganglevel()).cardpoint() <= eaten_.cardpoint() ||
           !banquetTimeLeft(guild(), global().getServerTime());
}

void GuildGameViewChiBaoZi::startEating() {
    constexpr int overTitle = 2;
    // Asked again because the button is refreshed just once a second, and the banquet may have
    // ended since.
    if (isGuildOver()) return popTip(gameText("GUILD_SY_COMPLETE"));
    // A hidden panel means a meal is running. While the last meal is still uncounted eaten_ lags
    // behind, and a new one would start from the old percentage.
    if (!panel_->visible() || QXNet::instance()->isWaitTheMsg(MessageId::BangquetEatRes)) return;
    panel_->setVisible(false);
    showFrame(false);
    table_->seat(seatAtMeal, 0.3f);
    addChild(ChiBaoCiLayer::create(*table_, eatenPercent(banquetOf(guild().ganglevel()), eaten_)), overTitle);
}

void GuildGameViewChiBaoZi::report(const int& share) {
    // Visible again, the panel lets roleInfoChange serve the table once the new totals arrive.
    panel_->setVisible(true);
    showFrame(true);
    table_->seat(seatBesidePanel, 0.3f);
    const BangquetInfo meal = mealOf(banquetOf(guild().ganglevel()), eaten_, share);
    sendMessage(MessageId::BangquetInfo, &meal);
}

void GuildGameViewChiBaoZi::mealCounted(const BangquetEatRes& answer) {
    // Remembered until the totals come, as this answer is not read for amounts. They are asked for
    // after a refusal too.
    hasEaten_ = raiseResultCode(answer.rescode());
    sendMessage(MessageId::AskBangquet);
}

void GuildGameViewChiBaoZi::eatenArrived(const BangquetInfoRes& state) {
    constexpr int notInvited = 820;
    mayEat_ = state.rescode() != notInvited;
    // The mark is dropped whatever mayEat_ says, so one meal is told once. This must come before
    // eaten_ is replaced, as tellGain subtracts the old totals from the new: 40 points before and
    // 70 now tell 30.
    if (std::exchange(hasEaten_, false) && mayEat_) tellGain(state.info());
    eaten_ = state.info();
    roleInfoChange();
}

// With that of an earlier meal whose answer was lost. Of a meal whose answer is late the page has heard
// meanwhile.
void GuildGameViewChiBaoZi::tellGain(const BangquetInfo& now) const {
    constexpr int resultText = 266;
    const int points = now.cardpoint() - eaten_.cardpoint(), energy = now.power() - eaten_.power(),
              coins = now.cash() - eaten_.cash();
    // One gain is enough for the message, which then names all three: 30 points, 0 energy and 0
    // coins are still told.
    if (points <= 0 && energy <= 0 && coins <= 0) return;
    popTip(fillText(QXLuaCallCpp::getLangConfig(resultText),
                    {std::to_string(points), std::to_string(energy), amountText(coins)}),
           TipKind::message);
}
