#pragma once
// A player's portrait, as every screen shows it. It answers as soon as a finger lands on it, without a sound.

#include "Classes/UI/components/touch_icon.h"

// The picture of a head id, the small number that the server sends as a player's icon.
std::string headId2Png(int headId);

class RoleHead : public TouchIcon {
  public:
    // Without a handler it is a plain picture.
    static RoleHead* createWithHeadId(int headId, Handler touched = {});

    // Ids that no player can choose give the first head.
    void setHeadId(int headId);
    // Where the role lives.
    void setServerId(int id) { serverId_ = id; }
    int getServerId() const { return serverId_; }

  private:
    int serverId_ = 0;
};
