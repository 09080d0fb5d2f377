#pragma once
// A general's card, wherever one is shown: art, frame, nation, stars, soldiers, name and numbers. It shows a
// model, which others may hold as well, and knows what the general's strength is made of at the moment.
//   addChild(QXCard::create(card));
//   list->list_Add(QXCard::create(card, {false, true}));  // the list shows it in time

#include "Classes/UI/components/qx_scale_scroll_view.h"
#include "Classes/model/card_model.h"

class ChipModel;

class QXCard : public QXScaleScrollViewCell {
  public:
    struct Look {
        bool now = true;  // else inView() draws it
        bool numbers = false;
        bool lineUpMark = true;  // on those who fight, beside the numbers
    };
    // Null without a model.
    static QXCard* create(CardModel* card) { return create(card, Look()); }
    static QXCard* create(CardModel* card, Look look);
    // A general of a stage, or a world boss.
    static QXCard* createAICard(int heroId);
    // A fresh one of that kind; null when there is none.
    static QXCard* createModelCard(int modelId, bool now = true);
    static QXCard* createChip(ChipModel* chip, bool now = true);
    static QXCard* createChip(int chipModelId, bool now = true);
    using QXTouchAbleSprite::init;
    bool init(CardModel* card, Look look);

    void setData(CardModel* card);
    CardModel* getCardModel() const { return card_; }
    int getModelID() const { return card_->getModelId(); }
    int getStar() const { return card_->getStarLevel(); }
    // Shows the general veiled, as one who can be had for enough chips.
    void setChipModel(ChipModel* chip);
    ChipModel* getChipModel() const { return chip_; }

    // What his strength is made of; rates are thousandths. initProperty() takes it from the model.
    void initProperty();
    PROPERTY(int, BaseDMG, 0)
    PROPERTY(int, BaseHP, 0)
    PROPERTY(int, EquipDMG, 0)
    PROPERTY(int, EquipHP, 0)
    PROPERTY(int, GemDMG, 0)
    PROPERTY(int, GemHP, 0)
    PROPERTY(int, AssistBuffDMGRate, 0)
    PROPERTY(int, AssistBuffHPRate, 0)
    PROPERTY(int, CGSAddDMGRate, 0)
    PROPERTY(int, CGSAddHPRate, 0)
    int getDynamicHp() const;
    int getDynamicDmg() const;

    // The model has changed.
    void setShowInfo() { redraw(); }
    // He as he would be: a copy of his model takes its place.
    void setPrewViewShowInfo(const CardGrowth& later, int dmg, int hp);
    // Blinks what he would gain on the way to that level.
    void startPreView(int level);
    void stopPreView() { startPreView(0); }

    void setFightFlag(CardModel::FightFlag flag, int soldierId);
    // Rings the soldiers whom a reborn general makes stronger.
    void setSoldierID(int soldierId);
    void setHightLight(bool highlighted);
    bool getHightLight() const { return highlighted_; }
    void changeShader(bool grey);
    PROPERTY(bool, Selected, false)

    // A picture of it, upside down, as large as it is shown.
    engine::Texture* switchToTexture2D();

    void inView(bool force) override;
    void outView(bool force) override;
    engine::Node* getDetail() override;
    void setOpacity(int opacity) override;
    void draw(engine::Renderer&, const engine::Affine&) override {}

  private:
    void redraw();
    void addArt();
    void addMarks();
    void addStars();
    void addSoldiers();
    void addName();
    void addNumbers();
    void addGain(int gain, engine::Vec2 at);
    engine::Sprite* add(const std::string& picture, engine::Vec2 at, engine::Vec2 anchor, int z);
    void shade();

    engine::Ref<CardModel> card_;
    engine::Ref<ChipModel> chip_;
    engine::Node* face_ = nullptr;  // all that is seen; empty while out of view
    engine::Sprite* art_ = nullptr;
    Look look_;
    bool inView_ = false, propertiesKnown_ = false;
    bool highlighted_ = false, grey_ = false;
    int soldierId_ = 0, previewLevel_ = 0;
};

// Takes the cards of a general who is gone out of a strip that holds nothing but cards.
void removeFromStrip(QXScaleScrollView& strip, int dbId);
