#pragma once
// Where a player founds a guild: a name, and what it takes.

#include <string>

#include "engine/scene/layer.h"

class NameField;

class CreateGuild : public engine::Layer {
  public:
    static CreateGuild* create() { return engine::make<CreateGuild>(); }
    bool init() override;

    // Tells what stands against it, or asks the servers.
    void createGuild(const std::string& name);

  private:
    NameField* name_ = nullptr;
};
