/*
 * Turns the servers' answers about two kinds of fight into the shared outcome screen. Each init
 * first checks that the answer succeeded, then words its lines and hands them to
 * FightOutcomeLayer::init with a single button that leads back. A failed answer still opens the
 * screen, but without lines and never as a victory.
 */
#include "Classes/UI/events/fight_results.h"

#include "Classes/UI/components/look.h"
#include "Classes/UI/components/markup.h"
#include "Classes/UI/events/duel_rules.h"
#include "Classes/config/client_config.h"
#include "Classes/config/txt_config.h"
#include "Classes/model/game_global.h"
#include "Classes/proto/PseudoInstantPVP.pb.h"
#include "Classes/proto/WorldBossPart.pb.h"
#include "Classes/util/amount_text.h"
#include "Classes/util/front.h"
#include "Classes/util/qx_sig_slot.h"
#include "Classes/util/text.h"

namespace {

constexpr char leave[] = "ui/pvp/btn_close.png";

std::string plain(const std::string& text = {}) { return literalText(text, 22, look::cream); }
// Ends with an empty cream text, so that the words after the number do not stay golden.
std::string golden(int value) { return literalText(amountText(value), 22, look::golden) + plain(); }

std::string sentence(const char* key, const std::vector<std::string>& values) {
    // The style comes first because the text from gameText is filled in as it is; golden values
    // inside it return to this style.
    return plain() + fillText(gameText(key), values);
}

}  // namespace

// The boss outlives nearly every fight: only the last blow is a victory.
bool QXWorldBossResultLayer::init(const WorldBossPassAck& answer, int damage) {
    const bool counts = succeeded(answer);
    std::vector<std::string> lines;
    if (counts)
        lines = {sentence("PVP_TXT_PRIZE", {golden(answer.prizecardpoint()), golden(answer.prizemoney())}),
                 sentence("WORLDBOSS_THISDMG", {golden(damage)})};
    FightOutcomeLayer::init(counts && answer.nisender() != 0, lines,
                            {{leave, [] { goBackTo(screens::worldBoss, {global().getWorldBossType()}); }}});
    // A fight that counted without the last blow is no defeat, so it gets another sign. A failed
    // answer keeps the usual one.
    if (counts) setLossSign("ui/worldboss/haozhan.png");
    return true;
}

bool QXArenaRTPKResultLayer::init(const SubmitPseudoInstantPVPAck& answer) {
    const bool counts = succeeded(answer);
    std::vector<std::string> lines;
    if (counts)
        lines.push_back(
            markedUp(clientConfigText(duelRules, "Arena_RTPK_ResultInfo", {},
                                      {answer.result(), answer.currentscore(), answer.addscore()}),
                     22));
    // Only a result above 0 is a victory; 0 and anything below are shown as not won.
    return FightOutcomeLayer::init(counts && answer.result() > 0, lines,
                                   {{leave, [] { goBackTo(screens::duels); }}});
}
