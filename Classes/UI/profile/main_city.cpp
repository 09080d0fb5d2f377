/*
 * Builds the player's page on a PlayerSheet from the local models instead of a server reply. The
 * head, title, cards and bonds are set once in init. Level, experience, power and the bar are
 * refilled by showStatus, first at the end of addPlayer and then at each ObjectPropUpdate.
 */
#include "Classes/UI/profile/main_city.h"

#include "Classes/UI/card/qx_card.h"
#include "Classes/UI/components/page.h"
#include "Classes/UI/components/qx_exp_bar.h"
#include "Classes/UI/profile/player_tabs.h"
#include "Classes/model/arena_title.h"
#include "Classes/model/game_global.h"
#include "Classes/model/model_mgr.h"
#include "Classes/model/qx_player.h"
#include "Classes/net/on_reply.h"
#include "Classes/proto/ActorCommonPart.pb.h"
#include "Classes/proto/RoleInfo.pb.h"

namespace {

constexpr int cityPriority = 2;

}  // namespace

bool MainCity::init() {
    constexpr engine::Vec2 toLineUp{884, 388};
    global().setScreenDesign();
    // Comes before addPlayer and addLineUp, since it sets the first row's height and the touch
    // priority that they use.
    addFrame(cityPriority);
    addPlayerTabs(this, PlayerTab::page);
    addCloseButton(this);
    addPlayer();
    addLineUp();
    addButton(this, {"ui/maincity/qianwangxiaochang.png", toLineUp},
              [] { openOrTell(screens::lineUp, {"MainCity"}); });
    onReply<MessageId::ObjectPropUpdate>(this, &MainCity::statusChanged);
    return true;
}

void MainCity::addPlayer() {
    constexpr engine::Vec2 barAt{362, 560};
    const int head = ModelMgr::getByteValue(attribute(ACTOR_PROP_LOOK), 0);
    // A look whose lowest byte is 0 falls back to head 1.
    addHead(head ? head : 1, models().getUserInfo()->actorname());
    // The changing rows start empty; showStatus fills them, so it can run only after all three
    // labels and the bar exist.
    level_ = addRow("UI_MAIN_CITY_00", {});
    experience_ = addRow("UI_MAIN_CITY_01", {});
    bar_ = addExpBar(this, barAt);
    // Makes room for the bar at 560: the experience row is at 596, and the title row lands at 539
    // instead of 558.
    skipRow();
    addTitleRow(titleOf(attribute(ACTOR_PROP_ARENA_TITLE)));
    power_ = addRow("UI_MAIN_CITY_04", {});
    showStatus();
}

void MainCity::addLineUp() {
    QXPlayer& player = global().players[OWNER_PLAYER];
    std::vector<QXCard*> cards;
    std::vector<int> fighting, assisting;
    for (const QXFightCard& column : player.fightCards())
        for (const auto& card : column.cards()) {
            cards.push_back(QXCard::create(card, {false, true, false}));
            fighting.push_back(card->getModelId());
        }
    bool isAssisted = false;
    for (const QXAssistCard& place : player.assistCards()) {
        // Any card in an assist place brings up the bonus line, but only places with
        // exclusiveActive count towards the bonds. That flag has to imply a card, as its model is
        // used unchecked.
        isAssisted |= place.getCardModel() != nullptr;
        if (place.exclusiveActive()) assisting.push_back(place.getCardModel()->getModelId());
    }
    addGenerals(cards);
    addBonds(global().calcCardGroupSkill(fighting, assisting));
    if (isAssisted) addAssistance(player.getAssistAtkRate(), player.getAssistHPRate());
}

void MainCity::showStatus() {
    const int gained = attribute(ACTOR_PROP_EXP), needed = attribute(ACTOR_PROP_EXP_NEXT);
    level_->setText(std::to_string(attribute(ACTOR_PROP_LEVEL)));
    experience_->setText(std::to_string(gained) + '/' + std::to_string(needed));
    power_->setText(std::to_string(global().getPowerNum()));
    // Widened before multiplying, because 30,000,000 * 100 would overflow a 32-bit int. The
    // division drops the fraction, so 1 of 3 gives 33. With nothing needed the bar is left as it
    // was, which avoids dividing by zero.
    if (needed > 0) bar_->setPercentage(static_cast<float>(int64_t{gained} * 100 / needed));
}
