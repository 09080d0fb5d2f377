/*
 * Plays the animations for a rise in level and for coins gained. For a new level, init() loads the
 * file and gathers the numbers, and play() later writes them into the pictures and starts section
 * and sound, so what is shown is the state at creation. If the animation can't be loaded, init()
 * gives false.
 */
#include "Classes/UI/effects/gain_effects.h"

#include <algorithm>

#include "Classes/UI/components/side_veil.h"
#include "Classes/config/client_config.h"
#include "Classes/config/qx_res_mgr.h"
#include "Classes/model/model_mgr.h"
#include "Classes/util/qx_vol.h"
#include "engine/app/director.h"
#include "engine/script/script_engine.h"

namespace {

constexpr int levelUpFolder = 113, energyRules = 2;
constexpr int digitsOfANumber = 3, largestNumber = 999;

int ask(const char* rule, int level) { return engine::scripts().call(rule, {level})->integer(); }

std::string digitImage(int number) {
    // Picture 1 has no suffix, the others carry their number, as in player_lvlup_30x38_8.png.
    return "player_lvlup_30x38" + (number == 1 ? "" : "_" + std::to_string(number)) + ".png";
}

}  // namespace

bool AnimatedEffect::init(const std::string& file) {
    animation_ = engine::Animation::create(file, 0, this);
    if (!animation_) return false;
    animation_->setPosition(engine::windowCentre());
    addChild(animation_);
    return true;
}

QXLevelUpEffectLayer* QXLevelUpEffectLayer::create(int level) {
    return engine::make<QXLevelUpEffectLayer>(level);
}

bool QXLevelUpEffectLayer::init(int level) {
    folder_ = QXResouce_GetResoucePath(levelUpFolder);
    if (!AnimatedEffect::init(folder_ + "player_lvlup.sam")) return false;

    runClientConfig(energyRules);
    const ModelMgr* models = ModelMgr::instance();
    const int limit = ask("GetEnergyMax", level), energy = models->getUserInfoByKey(ACTOR_PROP_ENERGY);
    // The order is that of the places in the animation: showNumber() gives each entry three
    // pictures, so a new or moved entry shifts those that follow. Recovery stops at the limit:
    // energy 90 plus 30 with a limit of 100 gives 100, but 130 stays 130.
    numbers_ = {
        level,
        ask("GetEnergyMax", level - 1),
        limit,
        energy,
        std::max(energy, std::min(energy + ask("GetEnergyRecover", level), limit)),  // bought energy stays
        models->getCurPackages(CONTAINER_CARD, level - 1),
        models->getCurPackages(CONTAINER_CARD, level)};
    return true;
}

void QXLevelUpEffectLayer::play() {
    for (size_t i = 0; i < numbers_.size(); ++i) showNumber(static_cast<int>(i), numbers_[i]);
    addVeil(this)->setZ(-1);
    animation_->playSection("jc");
    QXVol::playEffect(VOL_LVL_UP);
}

// Leading places stay empty; for a plain 0 the last one is as in the file.
void QXLevelUpEffectLayer::showNumber(int place, int number) {
    number = std::clamp(number, 0, largestNumber);
    const int digits[digitsOfANumber] = {number / 100, number / 10 % 10, number % 10};
    bool begun = false;
    for (int i = 0; i < digitsOfANumber; ++i) {
        begun = begun || digits[i] > 0;
        if (!begun && i == digitsOfANumber - 1) return;
        // For 45 at place 2 the digits are 0, 4 and 5: pictures 7, 8 and 9 become the empty one,
        // the 4 and the 5.
        animation_->replacePicture(
            digitImage(place * digitsOfANumber + i + 1),
            folder_ + "player_lvlup_num_" + (begun ? std::to_string(digits[i]) : "null") + ".png");
    }
}

QXGetMoneyEffectLayer* QXGetMoneyEffectLayer::create() {
    return engine::make<QXGetMoneyEffectLayer>(sharedFile(effectsGroup, "effect/zhaocaishu/zhaocaishu.anim"));
}

void QXGetMoneyEffectLayer::play() {
    animation_->playSection("zcs");
    QXVol::playEffect(VOL_WIN_COIN);
}
