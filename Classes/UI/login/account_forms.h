#pragma once
// Older forms of the login: account and password, a new account, and a page to choose a server from. The
// partner's login has taken their place; they open by name.

#include "Classes/UI/login/server_choice_layer.h"

class ListView;
class QXCursorTextFieldTTF;

// What the two account forms share: two fields, a button and a cross.
class AccountForm : public AccountScreen {
  protected:
    AccountForm() : AccountScreen("LoginScene") {}
    void addForm(const char* title, std::function<void()> confirmed, std::function<void()> closed);
    engine::Node* paper_ = nullptr;

  private:
    QXCursorTextFieldTTF* addField(const char* caption, float y);
};

class LoginScene : public AccountForm {
  public:
    static LoginScene* create() { return engine::make<LoginScene>(); }
    bool init() override;
};

class RegLayer : public AccountForm {
  public:
    static RegLayer* create() { return engine::make<RegLayer>(); }
    bool init() override;
};

// The player's generals at the left, the servers at the right.
class ChooseServerLayer : public ServerChoiceLayer {
  public:
    static ChooseServerLayer* create() { return engine::make<ChooseServerLayer>(); }
    ChooseServerLayer() : ServerChoiceLayer("ChooseServerLayer") {}
    bool init() override;
    void onEnter() override;

  private:
    void listsChanged() override;
    ListView *roles_ = nullptr, *servers_ = nullptr;
};
