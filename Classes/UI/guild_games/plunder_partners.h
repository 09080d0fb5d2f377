#pragma once
// Who goes along: ticks members, and sends them off. The servers fight, and their report is played.

#include "Classes/UI/guild/list_in_parts.h"
#include "Classes/UI/guild_games/plunder_target.h"
#include "Classes/UI/guild_games/plunder_team.h"
#include "engine/scene/layer.h"

class ListView;
class QXButton;

// The raid's log is named only for a revenge.
GangGrabResReq plunderRequest(const PlunderTarget& target, const std::vector<int>& partners);

class GuildPlunderParterSelectLayer : public engine::Layer {
  public:
    static GuildPlunderParterSelectLayer* create(const GangInfo& own) {
        return engine::make<GuildPlunderParterSelectLayer>(own);
    }
    bool init(const GangInfo& own);
    void onEnter() override;

    void setTarget(const PlunderTarget& target);
    void toggle(size_t member);
    void attack();

  private:
    void askForMembers();
    void fill(engine::Node* row, size_t index);
    void showTeam();
    void membersArrived(const GangResGrabQueryStateAck& part);
    void fought(const GangGrabResAck& report);

    GangInfo own_;
    PlunderTarget target_;
    PlunderTeam team_;
    ListInParts<GangResGrabState> members_;
    ListView* list_ = nullptr;
    engine::Label *targetName_ = nullptr, *count_ = nullptr;
    QXButton* start_ = nullptr;
};
