#pragma once
// Tells the player that a bag is full, and what can be done about it.

#include "Classes/UI/components/qx_block_touch_layer.h"

class PacketFullDialog : public QXBlockTouchLayer {
  public:
    enum PACKETFULLTYPE { equipment, cards, items, gems, gemsWhileInlaying, types };

    // For the result code that says so, over the running scene; only one at a time.
    static void AddPacketFullDialog(int code);
    static PacketFullDialog* create(PACKETFULLTYPE type);
    using QXBlockTouchLayer::init;
    bool init(PACKETFULLTYPE type);

  private:
    void chosen(int tag);
};
