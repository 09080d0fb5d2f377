#pragma once
// Where a new player makes a role on the chosen server: one of two heads, and a name.

#include "Classes/UI/login/account_screen.h"
#include "engine/render/sprite.h"
#include "engine/text/text_field.h"

class QXButton;
class QXCursorTextFieldTTF;

class RoleLayer : public AccountScreen {
  public:
    static RoleLayer* create() { return engine::make<RoleLayer>(); }
    RoleLayer() : AccountScreen("RoleLayer") {}
    bool init() override;
    void onEnter() override;
    void update(float seconds) override;

    void setServerId(int id) { serverId_ = id; }
    int getServerId() const { return serverId_; }

    // Anything but ASCII letters and digits.
    static bool checkIllegal(const std::string& name);

  private:
    enum Button { randomName = 1, start = 2, serverList = 3 };

    void addPortraits();
    void addControls();
    void addNameField(engine::Node* controls);
    void iconBtnEvent(int portrait);
    void touchUpInsideAction(int button);
    void chooseRandomName();
    void confirmName();
    void createRole(int headId, const std::string& name);

    int serverId_ = 0;
    int front_ = 0;  // the chosen portrait
    bool ready_ = true;
    QXButton* portraits_[2] = {};
    // Dark copies under the portraits: through the paler one only these show, not what lies behind.
    engine::Sprite* shadows_[2] = {};
    QXCursorTextFieldTTF* name_ = nullptr;
    engine::Node* content_ = nullptr;
};
