#pragma once
// Between the login and the game: brings the tables up to date, then the resource groups that everyone needs,
// and logs in to the gate, or lets a player without a role on this server make one.

#include "Classes/UI/components/loading_ui.h"
#include "Classes/util/patience.h"

class ConfigLoadingScene : public engine::Scene {
  public:
    static ConfigLoadingScene* create() { return engine::make<ConfigLoadingScene>(); }

    void onEnter() override;
    void onEntered() override;
    void onLeave() override;
    void update(float seconds) override;

  private:
    void addNotes();
    void updateTips();
    void downloadJson();
    void watchProgress(float seconds);
    void checkConfig();
    void allResOK();
    void enter();
    static void preloadRes();

    engine::Ref<LoadingUI> overlay_;
    engine::Label* awaited_ = nullptr;
    bool configOK_ = false;
    std::string missing_;  // a table that the servers don't offer
    Patience patience_;
    GrowingPause pause_;
};
