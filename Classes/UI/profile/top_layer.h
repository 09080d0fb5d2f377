#pragma once
// The hundred best players, by their power or their level, and the player's own rank among them. Who the
// first ten are shows a tap.

#include <array>

#include "Classes/proto/ActorCommonPart.pb.h"
#include "engine/scene/layer.h"

class ListView;

namespace engine {
class Label;
}

class TopLayer : public engine::Layer {
  public:
    static constexpr int firstKind = 3;  // the servers know four; the others have no tab

    static TopLayer* create() { return engine::make<TopLayer>(); }
    bool init() override;
    void onEnter() override;

    // Asks for a list that is not here yet.
    void choose(int kind);
    // 0: not among them.
    int myRank() const;

  private:
    const RankListDataAck& chosen() const { return lists_[static_cast<size_t>(kind_ - 1)]; }
    void arrived(const RankListDataAck& list);
    void show();
    void fill(engine::Node* row, size_t index);
    void openProfile(size_t index) const;

    std::array<RankListDataAck, 4> lists_;
    int kind_ = firstKind;
    class Tabs* tabs_ = nullptr;
    ListView* list_ = nullptr;
    engine::Label* myRank_ = nullptr;
};
