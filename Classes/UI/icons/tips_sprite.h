#pragma once
// The icon of an item that explains itself when it is touched.

#include "Classes/UI/icons/item_tips.h"
#include "Classes/UI/icons/qx_remote_sprite.h"

class TipsSprite : public QXRemoteSprite {
  public:
    // The text is that of the item with this model id; of others, what setTips() says.
    static TipsSprite* createWithResId(int resId, int modelId);
    static TipsSprite* createWithImgName(const std::string& picture);
    void setTips(const ItemTips::Item& about) { about_ = about; }

    void showTips();
    void onLeave() override;

  private:
    int modelId_ = 0;
    ItemTips::Item about_;
    engine::Weak<ItemTips> open_;
};
