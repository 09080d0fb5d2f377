#pragma once
// Tells the player that a bag is full, and what can be done about it. There is one at a time.

class PacketFullDialog {
  public:
    static void AddPacketFullDialog(int /*code*/) {}
};
