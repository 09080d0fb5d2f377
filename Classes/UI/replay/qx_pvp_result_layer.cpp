/*
 * Fills the closing screen of a watched fight: the winner decides the sound and the look, and at
 * most one prize line stands above the two buttons. A waiting activity prize takes precedence over
 * the points and money in the record. It is used up by being shown, so awaitsActivityPrize()
 * answers false afterwards.
 */
#include "Classes/UI/replay/qx_pvp_result_layer.h"

#include "Classes/UI/components/look.h"
#include "Classes/UI/components/markup.h"
#include "Classes/UI/icons/name_plate.h"
#include "Classes/UI/icons/qx_model_icon.h"
#include "Classes/config/txt_config.h"
#include "Classes/model/model_mgr.h"
#include "Classes/proto/ActivityPart.pb.h"
#include "Classes/proto/Pvp.pb.h"
#include "Classes/util/amount_text.h"
#include "Classes/util/qx_vol.h"
#include "Classes/util/text.h"

namespace {

std::string plain(const std::string& text) { return literalText(text, 22, look::cream); }
std::string green(const std::string& text) { return literalText(text, 22, look::green); }

// Shown once.
std::string takeActivityPrize() {
    ActivityPrize& prize = *models().getActivityPrize();
    std::string text;
    const auto add = [&text](const std::string& name, int count) {
        if (count > 0) text += plain((text.empty() ? "" : ", ") + name + ' ') + green(withCount({}, count));
    };
    add(gameText("WU_JIANG_DIAN"), prize.ncordpoint());
    add(gameText("COIN"), prize.nmoney());
    add(gameText("UI_0006"), prize.nrmb());
    // The counts may be fewer than the ids: an item without a count at its index is taken as one.
    for (int i = 0; i < prize.nitemid_size(); ++i)
        add(QXModelIcon::getName(prize.nitemid(i)), i < prize.nitemnum_size() ? prize.nitemnum(i) : 1);
    prize.Clear();
    return text;
}

std::string prizeOf(const PVPReplay& record) {
    // One of the two fields is enough for the line; the other then goes in with its default value.
    if (!record.has_prizemoney() && !record.has_prizepoint()) return {};
    return plain({}) +
           fillText(gameText("PVP_TXT_PRIZE"), {green(amountText(record.prizepoint())) + plain({}),
                                                green(amountText(record.prizemoney()))});
}

}  // namespace

bool QXPVPResultLayer::isVictory(const PVPReplay& record) {
    // Victory is the attacker's: a record that the defender won is a defeat here, whoever watches
    // it.
    return record.winnerid() == record.attkcombat().actorid();
}

bool QXPVPResultLayer::awaitsActivityPrize() {
    const ActivityPrize& prize = *models().getActivityPrize();
    // Presence decides, not the amount. A field set to zero also counts, and takeActivityPrize()
    // may then give an empty text, for which init() adds no line.
    return prize.has_ncordpoint() || prize.has_nmoney() || prize.has_nrmb() || prize.nitemid_size() > 0;
}

bool QXPVPResultLayer::init(const PVPReplay& record, Choices choices) {
    const bool won = isVictory(record);
    QXVol::playEffect(won ? VOL_PVP_WIN : VOL_PVP_LOSE);
    const std::string prize = awaitsActivityPrize() ? takeActivityPrize() : prizeOf(record);
    std::vector<std::string> lines;
    if (!prize.empty()) lines.push_back(prize);
    return FightOutcomeLayer::init(won, lines,
                                   {{"ui/pvp/btn_replay.png", std::move(choices.again)},
                                    {"ui/pvp/btn_close.png", std::move(choices.leave)}});
}
