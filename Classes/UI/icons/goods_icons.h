#pragma once
// Icons of items, equipment and gems: picture, name, and how good it is.

#include "Classes/UI/icons/name_plate.h"
#include "Classes/UI/icons/qx_remote_sprite.h"

class EquipModel;
class GoodsModel;
class ItemModel;
class StoneModel;

class GoodsIcon : public QXRemoteSprite {
  public:
    using QXTouchAbleSprite::init;
    // In an empty frame until it is told what to show.
    bool init(Handler touched);
    void setNameVisible(bool shown) { name_->setVisible(shown); }

  protected:
    void show(GoodsModel* goods, const std::string& name, engine::Colour colour);
    GoodsModel* goods() const { return goods_; }
    void setName(const std::string& name, engine::Colour colour) { name_->setText(name, colour); }

  private:
    engine::Ref<GoodsModel> goods_;
    NamePlate* name_ = nullptr;
};

class ItemSprite : public GoodsIcon {
  public:
    static ItemSprite* create(Handler touched = {}) { return engine::make<ItemSprite>(std::move(touched)); }
    // A count below 1 is not shown.
    void setItemModel(ItemModel* item, int count);
    ItemModel* getItemModel() const;

  protected:
    bool soundsOnTouch() const override { return true; }
};

class EquipItem : public GoodsIcon {
  public:
    static EquipItem* create(Handler touched = {}) { return engine::make<EquipItem>(std::move(touched)); }
    void setEquipModel(EquipModel* equipment, int count);
    EquipModel* getEquipModel() const;
    // "+5" in place of the whole name, where many stand side by side.
    void showLevelAlone();
    static engine::Colour getEquipColor(int quality);
};

class GemItem : public GoodsIcon {
  public:
    static GemItem* create(Handler touched = {}) { return engine::make<GemItem>(std::move(touched)); }
    // With its level.
    void setStoneModel(StoneModel* gem, int count);
    // Without its name, where many stand side by side.
    void showLevelAlone();
    StoneModel* getStoneModel() const;

  protected:
    bool tutorialListens() const override { return true; }
};
