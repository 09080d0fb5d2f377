#pragma once
// The player's friends: he writes to them, spars with each once a day, and may part from them.

#include "engine/scene/layer.h"

class DelFriendRes;
class Friend;
class FriendListRes;
class ListView;
class PlayerSummary;
class ReplayRes;

class FriendView : public engine::Layer {
  public:
    static FriendView* create() { return engine::make<FriendView>(); }
    bool init() override;
    void onEnter() override;

  private:
    void fill(engine::Node* row, const Friend& player);
    void refresh();
    void listArrived(const FriendListRes& answer);
    void removed(const DelFriendRes& answer);
    void fought(const ReplayRes& answer);
    void askToRemove(const Friend& player);

    ListView* list_ = nullptr;
    PlayerSummary* summary_ = nullptr;
    engine::Node* hint_ = nullptr;  // while there are no friends
};
