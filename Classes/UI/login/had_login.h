#pragma once
// Greets a player whose account is logged in: a tap enters the game on the server played last, another one
// opens the list of roles and servers.

#include "Classes/UI/components/qx_scene.h"
#include "Classes/UI/login/server_choice_layer.h"
#include "engine/ui/tap_targets.h"

class ServerNameItem;

class HadLogin : public QXScene {
  public:
    // In place of the running scene.
    static void show();

    bool initQXScene() override;
    void onTranslationSceneEnter() override;
    void onTranslationSceneExit() override;
};

class HadLoginLayer : public ServerChoiceLayer, public engine::TapTargets {
  public:
    static HadLoginLayer* create() { return engine::make<HadLoginLayer>(); }
    HadLoginLayer() : ServerChoiceLayer("HadLogin") {}
    bool init() override;
    void onEnter() override;
    void onEntered() override;
    void onLeave() override;
    std::vector<engine::Node*> tapTargets() const override;
    bool touchBegan(engine::Touch* touch) override;
    void touchMoved(engine::Touch* touch) override;
    void touchEnded(engine::Touch* touch) override;
    void touchCancelled(engine::Touch* touch) override;

  private:
    void showHadLoginLayer();
    void showServerItemLayer();
    void fillServerItemLayer();
    void showCurrentServer(const ServerInfo& server);
    // 0 when no server is open.
    static int chooseRecommandServer();
    void listsChanged() override;
    void enterGame() const;
    // The login sign, the current server, or null.
    engine::Node* targetAt(const engine::Touch* touch) const;
    // The target swells as long as a finger is on it.
    void press(engine::Node* target);

    engine::Node* container_ = nullptr;
    // Each page has its own; the others are null.
    engine::Node* loginAnim_ = nullptr;
    ServerNameItem* currentServer_ = nullptr;
    engine::ScrollView* list_ = nullptr;
    engine::Weak<engine::Node> pressed_;
    // The one on show. Only the player's own choice is remembered, or where he has entered the game.
    int serverId_ = 0;
};
