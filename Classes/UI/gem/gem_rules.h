#pragma once
// What the screens of gems share: which of two gems takes in the other, and how that is asked, sent and
// shown.

#include <functional>
#include <memory>
#include <string>
#include <vector>

#include "Classes/net/gem_requests.h"
#include "engine/base/geometry.h"

class GemItem;
class StoneModel;
namespace engine {
class Node;
}
namespace google::protobuf {
class Message;
}

// The player's bag holds no more.
inline constexpr int mostGems = 30;
bool isGemBagFull();

// Of a gem that is carried onto another: whether it takes in the other one, or is taken in.
bool whoDeveour(const StoneModel& carried, const StoneModel& target);
std::string getTipsByModel(const StoneModel& carried, const StoneModel& target);
// Tells the player why they can't be merged.
bool mayMerge(const StoneModel& carried, const StoneModel& target);

// Where a gem is: loose, by its database id, or in a socket of the piece at hand.
struct GemPlace {
    int slot = -1, id = 0;
    bool loose() const { return slot < 0; }
};
struct MergeRequest {
    MessageId id;
    std::shared_ptr<google::protobuf::Message> body;
    SpentGems spent{};
};
MergeRequest mergeRequest(int equipment, GemPlace carried, GemPlace target, bool carriedSurvives);

// One gem that takes in all others. Null when there is nothing to merge.
struct MergeAll {
    const StoneModel* survivor = nullptr;
    std::vector<int> eaten;
};
MergeAll chooseMergeAll(const std::vector<StoneModel*>& gems);

// A small card beside that point of the screen; the next touch closes it.
void showGemTips(engine::Node* screen, const StoneModel& gem, engine::Vec2 at);

// One flies into the other, at that point of the screen; by their pictures' resource ids.
struct MergeEffect {
    engine::Vec2 at;
    int survivor, eaten;
};
void playMerge(engine::Node* screen, const MergeEffect& effect);

// Tells which one will be gone; says nothing when they can't be merged, but to the player.
struct GemAt {
    const GemItem* icon;
    GemPlace place;
};
using MergeAgreed = std::function<void(const MergeRequest&, const MergeEffect&)>;
void askToMerge(engine::Node* screen, int equipment, GemAt carried, GemAt target, MergeAgreed agreed);
