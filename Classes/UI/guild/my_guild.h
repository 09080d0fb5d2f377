#pragma once
// The player's own guild: what there is to know of it at the left, and one of its pages at the right.

#include "Classes/UI/components/qx_ui_event_delegate.h"
#include "Classes/UI/guild/guild_controler.h"
#include "engine/scene/layer.h"

class ObjectPropUpdate;
class PageControl;
class QXButton;

class MyGuild : public engine::Layer, private QXUIEventDelegate {
  public:
    static MyGuild* create(GuildControlerPtr controler) {
        return engine::make<MyGuild>(std::move(controler));
    }
    bool init(GuildControlerPtr controler);

    void refreshView();
    void setSubTab(MYGUILD_SUBTAB_TAG subTab);

  private:
    void indxClick(int tab) override { setSubTab(static_cast<MYGUILD_SUBTAB_TAG>(tab)); }
    engine::Node* createPage(MYGUILD_SUBTAB_TAG subTab);
    void toggle(MYGUILD_SUBTAB_TAG subTab);
    bool mayManage() const;
    void openOptions();
    void playerChanged(const ObjectPropUpdate&) { refreshView(); }

    GuildControlerPtr controler_;
    MYGUILD_SUBTAB_TAG lastTab_ = guildMembers;  // to which donations and options lead back
    engine::Node *summary_ = nullptr, *page_ = nullptr;
    PageControl* tabs_ = nullptr;
    QXButton *donate_ = nullptr, *options_ = nullptr;
};

// A member who may change nothing in his guild can leave it.
void askToLeaveGuild(engine::Node* screen, const GuildControler& controler);
