#pragma once
// A general's card: one of the player's own, one that is only shown, or one of another player, who brings his
// equipment and bonuses along.

#include <memory>
#include <string>
#include <vector>

#include "Classes/model/goods_model.h"

struct HeroLines;
struct QXCardExtendData;

// How far a general has come.
struct CardGrowth {
    int level, star, rebirths, rank;
};

// What copies of a card have in common with it.
class CardValues {
  public:
    enum FightFlag { free, lineUp, assistant };

    PROPERTY(int, CardExp, 0)
    PROPERTY(int, CardLevel, 1)
    PROPERTY(int, ReBirthCount, 0)
    PROPERTY(int, Jie, 0)  // advancement rank
    PROPERTY(int, StarLevel, 0)
    PROPERTY(int, MaxHP, 0)
    PROPERTY(int, Dmg, 0)
    PROPERTY(int, Loc, 0)  // its place in the bag
    PROPERTY(int, ModelId, 0)
    PROPERTY(int, DBId, 0)
    PROPERTY(FightFlag, FightFlag, free)
    PROPERTY(bool, CanRecruit, true)  // leads no squad of the running battle

    // The same for every card of this model.
    PROPERTY(int, InitHP, 0)
    PROPERTY(int, InitDmg, 0)
    PROPERTY(int, HP_LevelUp, 0)
    PROPERTY(int, Dmg_LevelUp, 0)
    PROPERTY(int, Nation_id, 0)
    PROPERTY(int, InitCardStarLevel, 0)
    PROPERTY(int, VolEntry, 0)
    PROPERTY(int, VolDie, 0)
    PROPERTY(int, VolWin, 0)
    PROPERTY(int, VolSP, 0)
    PROPERTY(int, CardResId, 0)  // 0: the row has not been read
    PROPERTY(int, AnimResId, 0)
    PROPERTY(std::string, Name)
    PROPERTY(std::string, Descript)

    // Null for the player's own cards.
    PROPERTY(std::shared_ptr<const QXCardExtendData>, ExtendData)
    // What the general says in battle. Null for most.
    PROPERTY(std::shared_ptr<const HeroLines>, Lines)

  protected:
    std::vector<std::vector<int>> skillGroups_;
};

class CardModel : public engine::Object, public CardValues {
  public:
    CardModel() = default;
    // As it is shown, on level 1.
    explicit CardModel(int modelId);
    CardModel(const CardModel& other);

    void forUIInit(int modelId);
    // Takes over what the server says; the rest stays.
    void parseData(const GoodsProperties& properties);

    std::string getCardName() const { return getCardName(getReBirthCount()); }
    std::string getCardName(int rebirths) const;
    // The badge of a reborn general; empty without one.
    std::string getCardNamePrefixSpritePath() const { return getCardNamePrefixSpritePath(getReBirthCount()); }
    static std::string getCardNamePrefixSpritePath(int rebirths);
    int getCardAnimID() const;
    // The resource group of its picture.
    int getResIdToDownload() const;

    // The soldier bonuses that the next rebirth after `rebirths` unlocks; null when there is none.
    const std::vector<int>* getSkillIdByIndex(int rebirths) const;
    float getAdditionValue(int soldierId, int additionType) const;

    int getPowerNum() const;
    // No general, but a book from which generals learn.
    bool isManual() const { return isManual(getModelId()); }
    static bool isManual(int modelId);
    static constexpr int leaderless = 180;  // the face of stages that no general holds
    // Has its last star.
    bool isUpgradeFull() const;
    // The hero chips it is worth.
    int GetwnCuiPianByStarLevel() const;

    // Of the way to the next level; 0 on the last.
    int getExpPercent() const;
    CardGrowth growth() const { return {getCardLevel(), getStarLevel(), getReBirthCount(), getJie()}; }

    // What the general is worth himself, at any growth. Rates are thousandths.
    int CalcHPBaseValue(const CardGrowth& growth) const;
    int CalcDmgBaseValue(const CardGrowth& growth) const;
    int CalcHPBaseValue() const { return CalcHPBaseValue(growth()); }
    int CalcDmgBaseValue() const { return CalcDmgBaseValue(growth()); }
    int CalcHPCGSValueRate() const;  // of generals that fight better together
    int CalcDmgCGSValueRate() const;
    int CalcHPAssistBuffValueRate() const;
    int CalcDmgAssistBuffValueRate() const;
    int CalcHPBaseValueWithBuff(const CardGrowth& growth) const;
    int CalcDmgBaseValueWithBuff(const CardGrowth& growth) const;
    int CalcHPEquipValue() const;
    int CalcDmgEquipValue() const;
    int CalcHPGemValue() const;
    int CalcDmgGemValue() const;
    int CalcHPTotal(const CardGrowth& growth) const;
    int CalcDMGTotal(const CardGrowth& growth) const;

  private:
    bool hasNobleArt() const;
    void readFromJson();
};
