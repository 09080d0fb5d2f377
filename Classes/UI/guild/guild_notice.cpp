// The settings of a guild: its notice, and whether everybody may join.

#include "Classes/UI/components/page.h"
#include "Classes/UI/components/qx_text_fields.h"
#include "Classes/UI/guild/guild_summary.h"
#include "Classes/UI/guild/my_guild.h"
#include "Classes/UI/guild/op_guild.h"
#include "Classes/model/qx_db.h"
#include "Classes/net/on_reply.h"
#include "Classes/net/qx_net.h"
#include "Classes/net/send.h"
#include "Classes/util/qx_sig_slot.h"

// Builds the page from the settings the controler holds. The order matters: addChoice finds the
// page through the parent of notice_, so the field must be on it already, and showChoice needs
// both choice buttons.
bool GuildNotice::init(GuildControlerPtr controler) {
    constexpr engine::Vec2 paper = {324, 408}, fieldAt = {324, 408};
    constexpr engine::Size fieldSize = {560, 250};
    constexpr size_t longest = 4000;  // bytes: with a little around it, as much as a message holds
    constexpr float headingY = 566, choiceY = 214, buttonY = 60, middle = guildPageSize.width / 2;
    controler_ = std::move(controler);
    const MyGangRes& mine = controler_->getMyGangRes();
    allowJoin_ = mine.info().canjoin() != 0;

    engine::Node* page = addGuildPage(this);
    addText(page, gameText("GUILD_NOTICE"), {middle, headingY}, look::heading);
    addPanel(page, paper, {600, 280}, PanelKind::parchment);
    notice_ = QXMultiCursorTextFieldTTF::create(gameText("GUILD_INPUT_TIP"), fieldSize, 22);
    notice_->setMaxLength(longest);
    notice_->setColour(look::ink);
    notice_->setAnchor({0.5f, 0.5f});
    notice_->setPosition(fieldAt);
    notice_->setContainer(page);
    notice_->setText(mine.info().notice());
    page->addChild(notice_);

    addText(page, gameText("GUILD_SETTING"), {middle, choiceY}, look::heading);
    addChoice(true, "GUILD_EVERYONE", 130);
    addChoice(false, "GUILD_PIZHUN", 380);
    showChoice();

    // Somebody has to lead those who stay.
    const bool mustHandOver =
        controler_->getGuildTitle().canApPoint(mine.position()) && mine.info().membercount() > 1;
    // A player who may appoint others gets the button for handing over as long as there are other
    // members. Alone in the guild, with a member count of 1, he can leave like anybody else.
    if (mustHandOver)
        addButton(page, {"ui/allian/op/demise.png", {200, buttonY}},
                  [] { engine::notices().post("SHOW_DEMISE_VIEW"); });
    else
        addButton(page, {"ui/allian/op/tuibang.png", {200, buttonY}},
                  [this] { askToLeaveGuild(this, *controler_); });
    addButton(page, {"ui/allian/queding.png", {448, buttonY}}, [this] { sendNotice(true); });
    onReply<MessageId::GangSettingRes>(this, &GuildNotice::changed);
    return true;
}

// Small guilds cannot let in everybody yet.
void GuildNotice::addChoice(bool allow, const char* text, float x) {
    constexpr float y = 152, textX = 34;
    // The button can be pressed even when the guild's level is too low and its text is pale:
    // choose then tells which level is needed.
    const bool canChoose =
        controler_->getGuildPermission().getGuildJoin(controler_->getMyGangRes().info().ganglevel());
    engine::Node* page = notice_->parent();
    choices_[allow] =
        addButton(page, {"ui/allian/op/danxuan0.png", {x, y}}, [this, allow] { choose(allow); });
    addLeftText(page, gameText(text), {x + textX, y}, canChoose ? look::body : look::quiet);
}

void GuildNotice::showChoice() {
    for (const bool allow : {false, true})
        choices_[allow]->setBackGroudImage(allow == allowJoin_ ? "ui/allian/op/danxuan1.png"
                                                               : "ui/allian/op/danxuan0.png");
}

// Two fingers may press two buttons: what is on its way stays as it is shown.
void GuildNotice::choose(bool allow) {
    // Checked here as well as in sendNotice, because allowJoin_ and the picture change before
    // anything is sent.
    if (QXNet::instance()->isWaitTheMsg(MessageId::GangSettingRes)) return;
    const GuildPermission& levels = controler_->getGuildPermission();
    if (!levels.getGuildJoin(controler_->getMyGangRes().info().ganglevel()))
        return popTip(gameText("GUILD_JOIN_NEED_LEVEL", {levels.opGuildNeedLevel()}));
    allowJoin_ = allow;
    showChoice();
    // The request holds both settings, so a choice also sends the notice as it now stands in the
    // field. The false makes the reply speak of the choice and not of the notice.
    sendNotice(false);
}

void GuildNotice::sendNotice(bool saved) {
    if (QXNet::instance()->isWaitTheMsg(MessageId::GangSettingRes)) return;
    if (QXDb::isFilterWord(notice_->text().c_str())) return popTip(gameText("TXT_NO_ILLEGAL"));
    GangSetting request;
    request.set_notice(notice_->text());
    request.set_allowjoin(allowJoin_);
    if (!sendMessage(MessageId::GangSetting, &request)) return;
    // Noted only once the request is on its way. The text is kept as sent, since the player may go
    // on typing before the answer comes, and changed must store what the server was given.
    saved_ = saved;
    sent_ = request.notice();
}

void GuildNotice::changed(const GangSettingRes& answer) {
    // Empty when this page has sent nothing. Then, as after a refusal, the choice goes back to
    // what the controler knows and the guild's data is asked for again; the sent text is dropped
    // either way.
    const auto sent = std::exchange(sent_, std::nullopt);
    // It may have come so late that the page is another one.
    if (!raiseResultCode(answer.rescode()) || !sent) {
        allowJoin_ = controler_->getMyGangRes().info().canjoin() != 0;
        showChoice();
        return controler_->showInfo(true);
    }
    const char* joining = allowJoin_ ? "GUILD_SETTING_OK1" : "GUILD_SETTING_OK2";
    popTip(gameText(saved_ ? "GUILD_SETTING_OK3" : joining));
    controler_->setSettings(*sent, allowJoin_);
    engine::notices().post("SHOW_SETTING_RES");
}
