#pragma once
// Base of the screens between the login and the game: hears the account server's replies, and tells the
// player when they fail to come.

#include "engine/scene/layer.h"

struct Frame;

class AccountScreen : public engine::Layer {
  public:
    void onEnter() override;
    void onEntered() override;
    void onLeave() override;

  protected:
    // The name chooses the pictures beside the screen.
    explicit AccountScreen(const char* name) : name_(name) {}
    // The models already know it.
    virtual void accountReplied(const Frame& /*reply*/) {}
    static bool isLoggedIn();
    static void addBackground(engine::Node* parent);

  private:
    const char* name_;
};
