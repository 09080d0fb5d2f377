#pragma once
// One piece of equipment with its four sockets, as the smith has it before him.

#include <array>
#include <functional>

#include "Classes/UI/components/screen_parts.h"

class EquipModel;
class GemItem;
class QXTouchAbleSprite;
class QXUIEventDelegate;

enum class Socket { open, closed, never };
// Of a slot from 0.
Socket socketOf(const EquipModel& piece, int slot);
int openSockets(const EquipModel& piece);
// In ingots, for the next one to be opened, whichever it is.
int priceOfSocket(const EquipModel& piece);
// Whether the player has all that its next rank takes.
bool hasJuanZhou(const EquipModel& piece);

class PieceView : public engine::Node {
  public:
    static constexpr engine::Size size{600, 330};
    struct Handlers {
        std::function<void(int slot)> socket;  // a tap on one that has something to offer
        std::function<void()> nextRank;
    };
    // The gems in its sockets tell their owner of touches; without one they only show.
    static PieceView* create(Handlers handlers, QXUIEventDelegate* gemOwner = nullptr) {
        return engine::make<PieceView>(std::move(handlers), gemOwner);
    }
    using Node::init;
    bool init(Handlers handlers, QXUIEventDelegate* gemOwner);

    void show(EquipModel* piece);  // null: nothing
    GemItem* gemAt(int slot) const { return gems_[static_cast<size_t>(slot)]; }
    // -1 when it is none of these.
    int slotOf(const engine::Node* gem) const;
    engine::Node* socket(int slot) const;
    engine::Node* pieceFrame() const { return frame_; }

  private:
    void showSocket(EquipModel& piece, int slot);

    QXUIEventDelegate* gemOwner_ = nullptr;
    engine::Node *frame_ = nullptr, *ready_ = nullptr;
    QXButton* nextRank_ = nullptr;
    engine::Label* name_ = nullptr;
    std::array<QXTouchAbleSprite*, 4> sockets_{};
    std::function<void(int)> socketTapped_;
    std::array<GemItem*, 4> gems_{};
};

// Asks first. Sent once, and only when the player can pay it.
void askToOpenSocket(engine::Node* screen, const EquipModel& piece, int slot);
