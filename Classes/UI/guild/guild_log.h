#pragma once
// Who gave what to the guild, the last on top.

#include "Classes/UI/guild/list_in_parts.h"
#include "Classes/proto/Gang.pb.h"
#include "engine/scene/layer.h"

class ListView;

class GuildLog : public engine::Layer {
  public:
    static GuildLog* create() { return engine::make<GuildLog>(); }
    bool init() override;
    void onEnter() override;

  private:
    void fill(engine::Node* row, size_t index);
    void arrived(const GangContrbListRes& part);

    ListInParts<Contrblog> entries_;
    ListView* list_ = nullptr;
};
