#pragma once
// The guild's screen. A player without a guild founds one or looks for one; a member sees his own. What the
// servers tell of his standing decides, also when others have changed it while he looks on.

#include "Classes/UI/components/qx_ui_event_delegate.h"
#include "Classes/UI/guild/guild_controler.h"
#include "engine/scene/layer.h"

class MyGuild;
class PageControl;

class GuildView : public engine::Layer, private QXUIEventDelegate {
  public:
    static GuildView* create(MYGUILD_SUBTAB_TAG subTab) { return engine::make<GuildView>(subTab); }
    bool init(MYGUILD_SUBTAB_TAG subTab);
    void onEnter() override;

    const GuildControler& getControler() const { return *controler_; }

  private:
    void addTapBars();
    void indxClick(int tab) override;
    void tellChange(const MyGangRes& before) const;

    void standingArrived(const MyGangRes& mine);
    void founded(const CreateGangRes& answer);
    void handedOver(const GangDemiseRes& answer);
    void left(const GangQuitRes& answer);

    GuildControlerPtr controler_;
    PageControl* tabs_ = nullptr;
    engine::Node* page_ = nullptr;
    MyGuild* myGuild_ = nullptr;  // the page, when it is that one
};
