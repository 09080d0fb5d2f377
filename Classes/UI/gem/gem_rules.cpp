/*
 * Settles which of two gems survives a merge, words the question, builds the request and plays the
 * effect. askToMerge() runs these in turn: mayMerge() may stop it, whoDeveour() picks the
 * survivor, mergeRequest() builds the message, and the caller's callback gets it once the player
 * agrees. Nothing is sent from here. The text, the request and the effect must name the same
 * survivor, so the carried gem and the target keep their order throughout.
 */
#include "Classes/UI/gem/gem_rules.h"

#include <algorithm>
#include <tuple>

#include "Classes/UI/components/markup.h"
#include "Classes/UI/components/qx_anim_layers.h"
#include "Classes/UI/dialog/qx_yes_no_dialogs.h"
#include "Classes/UI/icons/goods_icons.h"
#include "Classes/UI/icons/item_tips.h"
#include "Classes/config/json_config.h"
#include "Classes/config/qx_res_mgr.h"
#include "Classes/config/txt_config.h"
#include "Classes/model/model_mgr.h"
#include "Classes/model/stone_model.h"
#include "Classes/proto/ActorCommonPart.pb.h"
#include "Classes/util/colours.h"
#include "Classes/util/front.h"
#include "engine/app/director.h"

namespace {

constexpr int answerLetters = 20;

// All that it has gained, and what its kind is worth.
int expOf(const StoneModel& gem) {
    const Json::Value& levels = JsonConfig::instance()->readJsonConfig("gem_levelup", true);
    int exp = gem.getExp() + gem.getExpGet();
    // Adds the rows of the levels already passed: none at level 1, rows 0 and 1 at level 3.
    for (int row = 0; row <= gem.getLevel() - 2; ++row) exp += cellNumber(tableRow(levels, row), "exp");
    return exp;
}

std::string nameOf(const StoneModel& gem) {
    return markedUp("[" + gem.getGemName() + "] " + levelText(gem.getLevel()), answerLetters,
                    getGemColor(gem.getQuality()));
}

bool isGrown(const StoneModel& gem) { return gem.getLevel() >= gem.getMaxLevel(); }

// The body is copied to shared memory, so a request can wait in a dialog's callback after its
// builder has returned.
template <class Body>
MergeRequest request(MessageId id, const Body& body, const SpentGems& spent = {}) {
    return {id, std::make_shared<Body>(body), spent};
}

// Both gems sit in the same piece, hence the same id twice. The first slot is the survivor's,
// whichever gem was carried.
MergeRequest betweenSockets(int equipment, int survivor, int eaten, bool carriedSurvives) {
    EquipDevourEquipReq body;
    body.set_lequipdbid1(equipment);
    body.set_lslotindex1(survivor);
    body.set_lequipdbid2(equipment);
    body.set_lslotindex2(eaten);
    body.set_lisswap(carriedSurvives);
    return request(MessageId::EquipDevourEquipReq, body);
}

}  // namespace

bool isGemBagFull() { return models().getStoneModel().size() >= mostGems; }

bool whoDeveour(const StoneModel& carried, const StoneModel& target) {
    const auto worth = [](const StoneModel& gem) {
        return std::make_tuple(gem.getQuality(), gem.getLevel());
    };
    // Quality counts before level: quality 2 at level 1 beats quality 1 at level 9.
    if (worth(carried) != worth(target)) return worth(carried) > worth(target);
    // On a tie the carried gem loses only if it has fewer conversions and no more experience than
    // the target. Two equal gems each win when carried, so swapping the arguments does not simply
    // turn the answer round.
    return carried.getConvertTimes() >= target.getConvertTimes() || carried.getExp() > target.getExp();
}

std::string getTipsByModel(const StoneModel& carried, const StoneModel& target) {
    const bool stays = whoDeveour(carried, target);
    const StoneModel &survivor = stays ? carried : target, &eaten = stays ? target : carried;
    return nameOf(survivor) + markedUp(gameText("UI_0041"), answerLetters) + nameOf(eaten) +
           markedUp(gameText("UI_0043"), answerLetters) +
           markedUp(std::to_string(expOf(eaten)), answerLetters, {255, 0, 0}) +
           markedUp(" " + gameText("UI_0044"), answerLetters);
}

bool mayMerge(const StoneModel& carried, const StoneModel& target) {
    if (carried.getQuality() <= 0 || target.getQuality() <= 0) return popTip(gameText("YOU_LA_JI")), false;
    // Only the survivor needs room to grow; a fully grown gem of lower quality can still be eaten.
    if (isGrown(whoDeveour(carried, target) ? carried : target))
        return popTip(gameText("UPGRADE_FULL")), false;
    return true;
}

// The message depends on where survivor and eaten gem are, not on which was carried. The equipment
// id matters only if one of them is in a socket.
MergeRequest mergeRequest(int equipment, GemPlace carried, GemPlace target, bool carriedSurvives) {
    const GemPlace &survivor = carriedSurvives ? carried : target,
                   &eaten = carriedSurvives ? target : carried;
    if (!survivor.loose() && !eaten.loose())
        return betweenSockets(equipment, survivor.slot, eaten.slot, carriedSurvives);
    if (survivor.loose() && eaten.loose()) {
        StoneDevourReq body;
        body.set_lstonedbid(survivor.id);
        body.add_stonedevour(eaten.id);
        // For two loose gems the first field of the spent gems holds the survivor's id; the socket
        // cases put the piece's id there.
        return request(MessageId::StoneDevourReq, body, {survivor.id, {eaten.id}});
    }
    if (survivor.loose()) {
        StoneDevourEquipReq body;
        body.set_lstonedbid(survivor.id);
        body.set_lequipdbid(equipment);
        body.set_lslotindex(eaten.slot);
        body.set_lisswap(carriedSurvives);  // then it takes the socket
        // A carried survivor leaves the bag for the socket and so counts as spent. If the socket's
        // gem was carried onto it, it stays in the bag and no loose gem is spent.
        return request(MessageId::StoneDevourEquipReq, body,
                       carriedSurvives ? SpentGems{equipment, {survivor.id}} : SpentGems{});
    }
    EquipDevourStoneReq body;
    body.set_lequipdbid(equipment);
    body.set_lslotindex(survivor.slot);
    // The survivor already has the socket, so nothing changes place.
    body.set_lisswap(0);
    body.add_stonedevour(eaten.id);
    return request(MessageId::EquipDevourStoneReq, body, {equipment, {eaten.id}});
}

// Fully grown gems neither eat nor are eaten. Of equals the first survives: with quality and level
// 2/3, 3/1 and 3/1, the second gem eats the other two. Test survivor and not eaten, which can hold
// ids even when no gem is fit to survive.
MergeAll chooseMergeAll(const std::vector<StoneModel*>& gems) {
    MergeAll all;
    const auto worth = [](const StoneModel& gem) {
        return std::make_tuple(gem.getQuality(), gem.getLevel());
    };
    for (const StoneModel* gem : gems)
        if (gem->getQuality() > 0 && !isGrown(*gem) && (!all.survivor || worth(*gem) > worth(*all.survivor)))
            all.survivor = gem;
    for (const StoneModel* gem : gems)
        if (gem != all.survivor && !isGrown(*gem)) all.eaten.push_back(gem->getDBId());
    // A gem with nothing to eat is no merge.
    if (all.eaten.empty()) all.survivor = nullptr;
    return all;
}

void showGemTips(engine::Node* screen, const StoneModel& gem, engine::Vec2 at) {
    constexpr int aboveAll = 200;
    std::string text = gameText("UI_MAIN_CITY_01") + ": " + std::to_string(gem.getExp()) + "/" +
                       std::to_string(gem.getMaxExp());
    if (isGrown(gem)) text = gameText("UPGRADE_FULL");
    // The order matters: this text replaces both the experience and the fully grown text.
    if (gem.getQuality() == 0) text = gameText("TXT_GEM_HUI");
    if (gem.getTotalDmg() > 0) text += "\n" + gameText("UI_0002") + ": " + std::to_string(gem.getTotalDmg());
    if (gem.getTotalHP() > 0) text += "\n" + gameText("UI_0003") + ": " + std::to_string(gem.getTotalHP());
    ItemTips* tips =
        ItemTips::create({gem.getGemName() + " lv" + std::to_string(gem.getLevel()), text,
                          QXResMgr::instance()->getItemPath(static_cast<unsigned>(gem.getResId()))});
    const engine::Size size = tips->contentSize(), window = engine::director().windowSize();
    // Keeps the whole card in the window: one 300 wide in a window of 1024 starts at 724 at most.
    // std::clamp needs the card to be no larger than the window.
    tips->setPosition({std::clamp(at.x, 0.0f, window.width - size.width),
                       std::clamp(at.y, 0.0f, window.height - size.height)});
    screen->addChild(tips, aboveAll);
}

void playMerge(engine::Node* screen, const MergeEffect& effect) {
    constexpr int aboveAll = 100;
    QXBlockSuperAnimLayer* layer = QXBlockSuperAnimLayer::create();
    engine::Animation* animation =
        engine::Animation::create(sharedFile(effectsGroup, "effect/bsxq/bsxq.sam"), 0, layer);
    // Without the animation the merge simply goes unshown.
    if (!animation) return;
    const std::pair<const char*, int> pictures[] = {{"bsxq_80x80.png", effect.survivor},
                                                    {"bsxq_80x80_3.png", effect.eaten}};
    for (const auto& [image, resource] : pictures)
        animation->replacePicture(image, QXResMgr::instance()->getItemPath(static_cast<unsigned>(resource)));
    // The point is in world coordinates and has to be turned into the screen's own.
    animation->setPosition(screen->toNode(effect.at));
    layer->addChild(animation);
    screen->addChild(layer, aboveAll);
    animation->playSection("xq");
}

void askToMerge(engine::Node* screen, int equipment, GemAt carried, GemAt target, MergeAgreed agreed) {
    const StoneModel &gem = *carried.icon->getStoneModel(), &other = *target.icon->getStoneModel();
    if (!mayMerge(gem, other)) return;
    const bool survives = whoDeveour(gem, other);
    const StoneModel &survivor = survives ? gem : other, &eaten = survives ? other : gem;
    // Worked out before the question is put, and captured by value: the icons may be gone from the
    // bag when the player answers.
    const MergeEffect effect{target.icon->worldBox().centre(), survivor.getResId(), eaten.getResId()};
    const MergeRequest request = mergeRequest(equipment, carried.place, target.place, survives);
    QXYesNoDialog::ask(screen, getTipsByModel(gem, other),
                       [agreed = std::move(agreed), effect, request](bool yes) {
                           if (yes) agreed(request, effect);
                       });
}
