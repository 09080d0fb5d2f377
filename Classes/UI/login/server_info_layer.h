#pragma once
// The list of servers and of the player's roles on them: where every failure on the way into the game ends,
// and where a new player chooses another server.

#include "Classes/UI/login/server_choice_layer.h"

class ServerInfoLayer : public ServerChoiceLayer {
  public:
    enum R_RETURN_TYPE { R_LANDING, R_ROLE };  // where its back button leads

    static ServerInfoLayer* create(R_RETURN_TYPE back) { return engine::make<ServerInfoLayer>(back); }
    ServerInfoLayer() : ServerChoiceLayer("ServerInfoLayer") {}
    bool init(R_RETURN_TYPE back);
    void onEnter() override;

  private:
    void listsChanged() override;
    engine::Node* createBar() const;
    void goBack();

    R_RETURN_TYPE back_ = R_LANDING;
    engine::ScrollView* list_ = nullptr;
};
