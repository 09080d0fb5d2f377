/*
 * Common ground for the guild game screens. initGame copies the guild reply held by the models,
 * draws the backdrop, title and buttons, and subscribes to new replies. Each onEnter then asks for
 * one, and standingArrived either goes back to the guild page or stores the reply and calls
 * guildArrived.
 */
#include "Classes/UI/guild_games/guild_game_view.h"

#include "Classes/UI/components/page.h"
#include "Classes/UI/guild/guild_controler.h"
#include "Classes/model/guild_script.h"
#include "Classes/model/model_mgr.h"
#include "Classes/net/on_reply.h"
#include "Classes/net/send.h"

void backToGuild() { goBackTo(screens::guild, {guildActivities}); }

bool GuildGameView::initGame(const Frame& frame) {
    mine_ = *models().getMyGangRes();
    runGuildRules();
    addScenery(this, frame.backdrop, frame.sides);
    constexpr int aboveContent = 1;
    frame_ = Node::create();
    addChild(frame_, aboveContent);
    addTitle(frame_, gameText(frame.title), {frame.titleAt, 722});
    addCloseButton(frame_);
    addBackButton(frame_, backToGuild);
    onReply<MessageId::MyGangRes>(this, &GuildGameView::standingArrived);
    return true;
}

void GuildGameView::onEnter() {
    Layer::onEnter();
    sendMessage(MessageId::AskMyGang);
}

// Whoever has been expelled meanwhile sees what is left to him.
void GuildGameView::standingArrived(const MyGangRes& mine) {
    if (mine.rescode() == noGuild) {
        popTip(gameText("GUILD_NO_MORE"));
        return backToGuild();
    }
    // Other result codes leave the last good copy in mine_, and guildArrived is not called.
    if (mine.rescode() != guildMember) return;
    mine_ = mine;
    guildArrived();
}
