/*
 * Shows the guild's level and a list of three games, and finds the way into each. Two of them open
 * after a plain question; the banquet goes through banquetWay, which picks between entering,
 * opening and a refusal. That choice rests on the controler's guild data and on eaten_, the last
 * answer about the player's share, which is asked for on entering. A clock of one second watches
 * whether a banquet is on and redraws the list when that changes.
 */
#include "Classes/UI/guild_games/guild_active.h"

#include "Classes/UI/components/list_view.h"
#include "Classes/UI/components/page.h"
#include "Classes/UI/components/qx_anim_layers.h"
#include "Classes/UI/dialog/qx_rmb_exchange_layer.h"
#include "Classes/UI/dialog/qx_yes_no_dialogs.h"
#include "Classes/UI/guild/guild_summary.h"
#include "Classes/UI/guild_games/banquet.h"
#include "Classes/config/client_config.h"
#include "Classes/config/json_config.h"
#include "Classes/model/game_global.h"
#include "Classes/model/guild_script.h"
#include "Classes/model/model_mgr.h"
#include "Classes/net/on_reply.h"
#include "Classes/net/send.h"
#include "Classes/script/qx_lua_call_cpp.h"
#include "Classes/util/qx_sig_slot.h"
#include "Classes/util/text.h"
#include "engine/render/progress_bar.h"

using engine::Node;

namespace {

constexpr int barredCode = 820;

// In the order of TAG_GAME, as a row's number is cast to it and used as the index here. The
// questions name script functions; for the banquet cellIndxClick turns to askAboutBanquet before
// it would use one.
constexpr struct {
    const char *icon, *name, *question;
} games[] = {{"ui/allian/active/yanxi.png", "GUILD_SY_TITLE", ""},
             {"ui/allian/active/bangpaifuben.png", "GUILD_DUNGEON_TITLE", "GuildGamesTips_inDungeon"},
             {"ui/allian/active/ziyuanqiangduo.png", "GUILD_PLUNDER_TITLE", "GuildGamesTips_inPlunder"}};

}  // namespace

bool GuildActive::init(GuildControlerPtr controler) {
    constexpr engine::Size listSize = {624, 450};
    controler_ = std::move(controler);
    runGuildRules();
    Node* page = addGuildPage(this);
    level_ = Node::create();
    page->addChild(level_);
    games_ = ListView::create(listSize, std::size(games), listSize.height / std::size(games),
                              [this](Node* row, size_t i) { fill(row, static_cast<TAG_GAME>(i)); });
    games_->onTap([this](size_t i) { cellIndxClick(static_cast<TAG_GAME>(i)); });
    games_->setPosition({12, 12});
    page->addChild(games_);
    // Comes after level_ and games_ are made, since it fills the one and reloads the other.
    roleInfoChange();
    schedule("clock", 1, [this](float) { myUpdate(); });
    onReply<MessageId::BangquetInfoRes>(this, &GuildActive::eatenArrived);
    onReply<MessageId::OpenBangquetRes>(this, &GuildActive::banquetOpened);
    onReply<MessageId::MyGangRes>(this, &GuildActive::guildArrived);
    onNotice(this, describe(MessageId::BangquetReminder), &GuildActive::reminded);
    return true;
}

void GuildActive::onEnter() {
    Layer::onEnter();
    sendMessage(MessageId::AskBangquet);
}

void GuildActive::roleInfoChange() {
    constexpr engine::Vec2 levelAt = {324, 566}, barAt = {324, 528}, needAt = {324, 490};
    const GangInfo& guild = controler_->getMyGangRes().info();
    const GuildPermission& levels = controler_->getGuildPermission();
    const bool isHighest = guild.ganglevel() >= levels.getSize();
    const int have = std::max(guild.contribution(), 0), next = levels.getLevelupexp(guild.ganglevel());
    // Where the next level has no figure, what the guild has becomes the measure, but at least 1,
    // so the division below never meets a 0. With 300 of 1200 the bar stands at 25 and 900 are
    // missing; with 40 and no figure it is full.
    const int needed = next < 1 ? std::max(have, 1) : next;
    level_->removeAllChildren();
    addText(level_, gameText("GUILD_CURRENT_LEVEL") + std::to_string(guild.ganglevel()), levelAt,
            look::heading);
    addPicture(level_, {"ui/allian/active/huodongdikuang.png", barAt});
    if (auto* bar =
            engine::ProgressBar::create(engine::Sprite::create("ui/allian/active/huodongdutiao.png"))) {
        bar->fillFromLeft();
        bar->setPosition(barAt);
        bar->setPercentage(isHighest ? 100 : 100.0f * static_cast<float>(have) / static_cast<float>(needed));
        level_->addChild(bar);
    }
    addText(level_,
            isHighest ? gameText("GUILD_LEVEL_FULL")
                      : gameText("GUILD_NEED") + std::to_string(std::max(needed - have, 0)) +
                            gameText("GUILD_NEED2") + std::to_string(guild.ganglevel() + 1),
            needAt, look::quiet);
    games_->reload();
    myUpdate();
}

void GuildActive::fill(Node* row, TAG_GAME game) {
    constexpr int descriptions = 262;
    constexpr float left = 152, room = 400, gap = 8;
    const engine::Size size = {row->contentSize().width, row->contentSize().height - gap};
    const auto& [icon, name, question] = games[game];
    addPanel(row, {size.width / 2, size.height / 2}, size)->setZ(-1);
    engine::Sprite* picture = addPicture(row, {icon, {78, size.height / 2}});
    addLeftText(row, gameText(name), {left, size.height - 32}, look::heading);
    addMarkup(row, markedUp(QXLuaCallCpp::getLangConfig(descriptions + game), 18, look::cream),
              {left, size.height - 54}, room);
    addPicture(row, {"ui/public/ui_arrowto.png", {size.width - 34, size.height / 2}});
    // The time and the glow are for the banquet alone, so time_ is set from that row and no other.
    if (game != banquetGame) return;
    time_ = addText(row, "", {size.width - 120, size.height - 32}, look::good);
    const BangquetInfo all = banquetOf(controler_->getMyGangRes().info().ganglevel());
    // Goes by wasOn_, not by the clock, so myUpdate has to set it before it reloads the list.
    if (wasOn_ && eatenPercent(all, eaten_.info()) < 100) addGlow(picture);
}

void GuildActive::myUpdate() {
    const auto left = banquetTimeLeft(controler_->getMyGangRes().info(), global().getServerTime());
    // The list is redrawn just when a banquet starts or ends, as the glow hangs on that; otherwise
    // a tick sets the time alone.
    if (wasOn_ != left.has_value()) {
        wasOn_ = left.has_value();
        games_->reload();
    }
    if (time_) time_->setText(banquetTimeText(left));
}

void GuildActive::cellIndxClick(TAG_GAME game) {
    if (game == banquetGame) return askAboutBanquet();
    ask(guildRule(games[game].question)->text(), "ui/dialog/qianwang.png",
        [game] { openOrTell(screens::guildGame, {game}); });
}

BanquetWay GuildActive::banquetWay() const {
    constexpr int mostToday = 2;
    const MyGangRes& mine = controler_->getMyGangRes();
    const bool isOn = controler_->isBangQuetOpen();
    const Json::Value& levels = JsonConfig::instance()->readJsonConfig("guild", true);
    // The order decides which refusal he gets to see. The title is needed to open a banquet, not
    // to join one that is on; the three checks after this hold for both.
    if (!isOn && !controler_->getGuildTitle().canFoodShare(mine.position())) return BanquetWay::notAllowed;
    if (mine.info().banquettimes() > mostToday) return BanquetWay::enoughToday;
    // Rows count from 0 and levels from 1: level 3 reads row 2.
    if (cellNumber(tableRow(levels, mine.info().ganglevel() - 1), "guild_banquet") != 1)
        return BanquetWay::levelTooLow;
    if (eaten_.rescode() == barredCode) return BanquetWay::barred;
    if (isOn) return BanquetWay::enter;
    return mine.info().banquettimes() == 1 ? BanquetWay::openForIngots : BanquetWay::open;
}

void GuildActive::askAboutBanquet() {
    constexpr char open[] = "ui/dialog/kaiqi.png";
    switch (banquetWay()) {
        case BanquetWay::notAllowed:
            return popTip(gameText("GUILD_FOOD_SHARE_TIP"), TipKind::message);
        case BanquetWay::enoughToday:
            return popTip(gameText("GUILD_SY_MAX_OVER"));
        case BanquetWay::levelTooLow:
            return popTip(gameText("GUILD_OPEN_3"));
        case BanquetWay::barred:
            return popTip(models().getErrorCodeInfo(barredCode));
        case BanquetWay::enter:
            return ask(gameText("GUILD_SY_ING"), "ui/dialog/jinru.png",
                       [] { openOrTell(screens::guildGame, {banquetGame}); });
        case BanquetWay::open:
            return ask(gameText("GUILD_OPEN_1"), open, [this] { openBanquet(0); });
        case BanquetWay::openForIngots: {
            constexpr int usualPrice = 900;
            const int price = clientConfigNumber(priceRules, "GetRMBCostSecondBanquet", usualPrice);
            // The price he is asked is the one openBanquet checks, carried along rather than read
            // anew.
            return ask(gameText("GUILD_OPEN_2", {price}), open, [this, price] { openBanquet(price); });
        }
    }
}

void GuildActive::ask(const std::string& question, const char* yesPicture, std::function<void()> agreed) {
    constexpr int overPage = 3;
    auto* dialog = QXYesNoPritoryDialog::create("ui/dialog/kuang02.png", yesPicture, "ui/dialog/quxiao.png");
    dialog->setDialogMsg(question);
    // The action moves into the dialog, which is still there after this call, and runs on a yes
    // alone.
    dialog->onAnswer([agreed = std::move(agreed)](bool yes) {
        if (yes) agreed();
    });
    addChild(dialog, overPage);
}

// Somebody else may have opened one while the question was up.
void GuildActive::openBanquet(int price) {
    // He then enters without paying, as the check for ingots and the request come after this.
    if (banquetWay() == BanquetWay::enter) return openOrTell(screens::guildGame, {banquetGame});
    if (!canPay(Currency::ingots, price)) return;
    sendOnce(MessageId::OpenBangquet);
}

void GuildActive::eatenArrived(const BangquetInfoRes& state) {
    // Kept whole: banquetWay needs the result code, the glow needs the amounts.
    eaten_ = state;
    games_->reload();
    myUpdate();
}

// Of a new banquet he has eaten nothing.
void GuildActive::reminded() {
    // The result code stays, so one who is barred remains so until the next answer. With nothing
    // eaten, the glow can return when the list is next drawn during a banquet.
    eaten_.clear_info();
    controler_->showInfo(true);
}

void GuildActive::banquetOpened(const OpenBangquetRes& answer) {
    // Whoever has opened the banquet goes straight in, without being asked a second time.
    if (raiseResultCode(answer.rescode())) return openOrTell(screens::guildGame, {banquetGame});
    controler_->showInfo(true);
}
