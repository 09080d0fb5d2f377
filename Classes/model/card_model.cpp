/*
 * Fills a card in one of two ways: forUIInit takes its values straight from the "card" table,
 * while parseData applies what the server sent and reads the table row only when it is needed.
 * From the model id, stars and rebirths the rest is worked out on request: name, badge, pictures,
 * unlocked soldier bonuses and chips.
 */
#include "Classes/model/card_model.h"

#include "Classes/config/qx_res_mgr.h"
#include "Classes/model/card_addition.h"
#include "Classes/model/columns.h"
#include "Classes/model/model_mgr.h"
#include "Classes/model/qx_soldier_data_config.h"
#include "Classes/proto/RoleInfo.pb.h"
#include "Classes/util/fault.h"
#include "Classes/util/text.h"

namespace {

constexpr int lastModelId = 999;
constexpr int nobleAnimations = 1000, noblePictures = 20000;
constexpr int greatManual = 182, manual = 193;  // to be learned from; they do not change with their stars

constexpr int growthProperty = 4;
constexpr struct {
    int id;
    void (CardValues::*set)(const int&);
} plainProperties[] = {{1, &CardValues::setModelId}, {2, &CardValues::setLoc}, {3, &CardValues::setCardExp},
                       {5, &CardValues::setMaxHP},   {6, &CardValues::setDmg}, {7, &CardValues::setDBId}};

constexpr NumberColumn<CardValues> cardColumns[] = {{"card_res_id", &CardValues::setCardResId},
                                                    {"anim_res_id", &CardValues::setAnimResId},
                                                    {"star_level", &CardValues::setInitCardStarLevel},
                                                    {"nation_id", &CardValues::setNation_id},
                                                    {"hp", &CardValues::setInitHP},
                                                    {"hp_up", &CardValues::setHP_LevelUp},
                                                    {"dmg", &CardValues::setInitDmg},
                                                    {"dmg_up", &CardValues::setDmg_LevelUp},
                                                    {"sound_entry_id", &CardValues::setVolEntry},
                                                    {"sound_die_id", &CardValues::setVolDie},
                                                    {"sound_win_id", &CardValues::setVolWin},
                                                    {"sound_sp_id", &CardValues::setVolSP}};

}  // namespace

CardModel::CardModel(int modelId) {
    setModelId(modelId);
    // A wrong id is still stored, but no row is read, so the card stays without name and values.
    if (modelId > 0 && modelId <= lastModelId)
        forUIInit(modelId);
    else
        REPORT_FAULT("no card has this model id");
}

// Object is default-constructed, so the copy starts with an object state of its own and takes over
// only the values.
CardModel::CardModel(const CardModel& other) : CardValues(other) {}

void CardModel::forUIInit(int modelId) {
    setModelId(modelId);
    readFromJson();
    setStarLevel(getInitCardStarLevel());
    // The level counts in full: with 100 HP and 10 per level, a card on level 1 has 110.
    setMaxHP(getInitHP() + getHP_LevelUp() * getCardLevel());
    setDmg(getInitDmg() + getDmg_LevelUp() * getCardLevel());
}

void CardModel::parseData(const GoodsProperties& properties) {
    // Growth waits for the end of the loop: its stars need the table row, and the model id for
    // that may come later in the list.
    const SinglePropInfo* grown = nullptr;
    for (const SinglePropInfo& property : properties) {
        if (property.npropid() == growthProperty) grown = &property;
        for (const auto& plain : plainProperties)
            if (plain.id == property.npropid()) (this->*plain.set)(property.npropvalue());
    }
    if (!grown) return;
    // Resource id 0 means that the row was not read yet; the stars at birth are needed below.
    if (getModelId() > 0 && getCardResId() == 0) readFromJson();
    const int word = grown->npropvalue();
    setCardLevel(ModelMgr::getByteValue(word, 0));
    setReBirthCount(ModelMgr::getByteValue(word, 1));
    // The server counts gained stars: a general born with 5 and a byte of 1 has 6.
    setStarLevel(getInitCardStarLevel() + ModelMgr::getByteValue(word, 2));
    setJie(ModelMgr::getByteValue(word, 3));
}

void CardModel::readFromJson() {
    // Model 1 stands in row 0.
    const Json::Value& row = tableRow(JsonConfig::instance()->readJsonConfig("card", true), getModelId() - 1);
    readNumbers(row, static_cast<CardValues&>(*this), cardColumns);
    setName(cellText(row, "name"));
    setDescript(cellText(row, "descript"));
    // One group for each rebirth, in order.
    skillGroups_ = readGroups(cellText(row, "skill_id"));
}

std::string CardModel::getCardName(int rebirths) const {
    return rebirths > 0 ? getName() + '+' + std::to_string(rebirths) : getName();
}

std::string CardModel::getCardNamePrefixSpritePath(int rebirths) {
    constexpr int mostRebirths = 4;
    if (rebirths < 1 || rebirths > mostRebirths) return {};
    return sharedFile(cardsGroup, "sj_" + std::to_string(rebirths) + ".png");
}

bool CardModel::isManual(int modelId) { return modelId == greatManual || modelId == manual; }

bool CardModel::hasNobleArt() const { return (getStarLevel() == 6 || getStarLevel() == 7) && !isManual(); }

// Six or seven stars move animation 12 to 1012, unless the card is a manual.
int CardModel::getCardAnimID() const { return getAnimResId() + (hasNobleArt() ? nobleAnimations : 0); }

int CardModel::getResIdToDownload() const {
    // Takes off an offset that the table's id already has, lest it be added twice: 20005 becomes
    // 5, and 20005 again with noble art.
    const int plain = getCardResId() > noblePictures ? getCardResId() - noblePictures : getCardResId();
    return plain + (hasNobleArt() ? noblePictures : 0);
}

int CardModel::getExpPercent() const {
    const Json::Value& levels = JsonConfig::instance()->readJsonConfig("card_levelup_exp", true);
    const int needed = cellNumber(tableRow(levels, getCardLevel() - 1), "exp");
    // Cut down to whole percent: 199 of 200 gives 99. A need of 0 is never divided by.
    return needed > 0 ? static_cast<int>(static_cast<float>(getCardExp()) / static_cast<float>(needed) * 100)
                      : 0;
}

const std::vector<int>* CardModel::getSkillIdByIndex(int rebirths) const {
    const bool there = rebirths >= 0 && static_cast<size_t>(rebirths) < skillGroups_.size();
    return there ? &skillGroups_[static_cast<size_t>(rebirths)] : nullptr;
}

float CardModel::getAdditionValue(int soldierId, int additionType) const {
    float sum = 0;
    // After 2 rebirths groups 0 and 1 count, and the values of their additions are summed; an
    // unknown addition id adds nothing.
    for (int rebirth = 0; rebirth < getReBirthCount(); ++rebirth) {
        const std::vector<int>* unlocked = getSkillIdByIndex(rebirth);
        if (!unlocked) return 0;
        for (const int id : *unlocked) {
            const CardAdditionModel* addition = ModelMgr::instance()->getCardAdditionModelMgr()->getModel(id);
            if (addition) sum += addition->getValue(soldierId, additionType);
        }
    }
    return sum;
}

// Works on the stored MaxHP and Dmg, which have to be set first.
int CardModel::getPowerNum() const { return QXSoldierDataConfig::getSoldierPower(getMaxHP(), getDmg()); }

bool CardModel::isUpgradeFull() const {
    constexpr int noble = 5;
    const int gained = getStarLevel() - getInitCardStarLevel();
    // Born with 5 stars he is full at 7; the others are full after one more star.
    return getInitCardStarLevel() == noble ? gained == 2 : gained > 0;
}

int CardModel::GetwnCuiPianByStarLevel() const {
    constexpr int noble = 5, whenFull = 80, byRebirths[] = {20, 35, 50};
    if (getInitCardStarLevel() != noble) return 0;
    if (isUpgradeFull()) return whenFull;
    // One rebirth gives 35; the range check keeps the index inside the three values.
    return getReBirthCount() >= 0 && getReBirthCount() <= 2 ? byRebirths[getReBirthCount()] : 0;
}
