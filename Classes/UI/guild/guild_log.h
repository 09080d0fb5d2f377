#pragma once
// Who gave what to the guild, the last on top.

#include <vector>

#include "Classes/proto/Gang.pb.h"
#include "engine/scene/layer.h"

class ListView;

class GuildLog : public engine::Layer {
  public:
    static GuildLog* create() { return engine::make<GuildLog>(); }
    bool init() override;
    void onEnter() override;

    const std::vector<Contrblog>& entries() const { return entries_; }

  private:
    void fill(engine::Node* row, size_t index);
    void arrived(const GangContrbListRes& part);

    std::vector<Contrblog> entries_;
    ListView* list_ = nullptr;
};
