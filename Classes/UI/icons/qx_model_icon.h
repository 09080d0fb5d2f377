#pragma once
// The icon of anything that can be won, owned or paid with:
//   addChild(QXModelIcon::getModelIcon(3003, 2));   // "Bandage*2"
//   addChild(QXModelIcon::getModelIcon(-1, 500));   // coins

#include <string>

#include "engine/scene/node.h"

class QXTouchAbleSprite;

class QXModelIcon {
  public:
    // A model id, or below 0 one of the things that have none. Never null: an unknown id shows a placeholder.
    // A count of 0 is not shown.
    static QXTouchAbleSprite* getModelIcon(int id, int count, bool showName = true);
    static QXTouchAbleSprite* getCardHead(int id, int count, bool showName = true);
    static QXTouchAbleSprite* getChipCardHead(int id, int count, bool showName = true);
    static QXTouchAbleSprite* getItemSprite(int id, int count, bool showName = true);
    static QXTouchAbleSprite* getEquipItem(int id, int count, bool showName = true);
    static QXTouchAbleSprite* getGemItem(int id, int count, bool showName = true);
    // 1 coins, 2 ingots, 3 experience, 4 to 6 VIP rewards, 8 mail, 9 general points, 10 honour,
    // 11 the day's activity points.
    static QXTouchAbleSprite* getXXIcon(int number, int count, bool showName = true);

    static std::string getName(int id);
};

// The thing alone, without its name: its middle on the point.
QXTouchAbleSprite* addIcon(engine::Node* parent, int id, engine::Vec2 at, float scale = 1);
