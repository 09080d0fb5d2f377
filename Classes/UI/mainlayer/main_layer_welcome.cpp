// What greets a player at the hub: a step of the first tutorial, or the question how he likes the game.

#include "Classes/UI/components/qx_touch_able_sprite.h"
#include "Classes/UI/components/screen_parts.h"
#include "Classes/UI/dialog/qx_yes_no_dialogs.h"
#include "Classes/UI/icons/qx_model_icon.h"
#include "Classes/UI/mainlayer/main_layer.h"
#include "Classes/config/txt_config.h"
#include "Classes/model/game_global.h"
#include "Classes/net/send.h"
#include "Classes/proto/ActorCommonPart.pb.h"
#include "Classes/util/lessons.h"
#include "engine/app/director.h"

namespace {

void askForRating() {
    // aboveEverything is the largest 32-bit int, so no other child of the running scene can have a
    // higher order than the question.
    constexpr int priority = -138, aboveEverything = 2147483647, reward = 100000;
    constexpr engine::Vec2 aboveMiddle{0, 22};
    // The button that closes it is the one for "yes".
    QXYesNoPritoryDialog* question = QXYesNoPritoryDialog::create(
        "ui/dialog/dianzanbg.png", "ui/public/close_small.png", "ui/dialog/pingjia_j.png");
    question->setTouchPriority(priority);
    question->setDialogMsg("<f c=255,255,255 s=20 u=0 />" + gameText("TXT_EVALUATION1"));
    // The answer is the reverse of what one expects: true comes from the closing button and ends
    // the matter, false from the other one, and only that sends the request.
    question->onAnswer([](bool closed) {
        if (closed) return;
        CDKeyPrizeReq rated;
        rated.set_ntype(3);
        sendMessage(MessageId::CDKeyPrizeReq, &rated);
    });
    auto* icon = QXModelIcon::getXXIcon(1, reward, true);
    icon->setPosition(engine::windowCentre() + aboveMiddle);
    question->addChild(icon);
    // Added to the running scene and not to the hub layer, so that its order counts against
    // everything else in the scene.
    engine::director().runningScene()->addChild(question, aboveEverything);
}

}  // namespace

// Gives at most one greeting a call: once a lesson has begun, the question waits for a later
// visit. beginLesson gets the whole list at once, so a new lesson belongs at its place in the
// teaching order.
void MainLayer::welcome() {
    // In the order in which they are taught.
    if (beginLesson({due::toHouse,         due::toHouseAgain,   due::toLineUp,     due::toLineUpAgain,
                     due::toCampaign,      due::toEquipment,    due::toBlacksmith, due::toSiegeEngines,
                     due::toSpecialTroops, due::toSkills,       due::toTroopRanks, due::toSecondRow,
                     due::toThirdRow,      due::toTavern,       due::toSweeping,   due::toCampaignAgain,
                     due::toFriends,       due::toHeroChapters, due::toLadder,     due::toSeason,
                     due::toGemHouse,      due::toAssistants,   due::toMissions,   due::toTenCards}))
        return;
    if (!global().checkGuideStep(due::rating)) return;
    // Closed before the question is shown, so it is asked once, whatever the player answers and
    // even if he leaves without answering.
    global().closeGuideStep(due::rating);
    askForRating();
}
