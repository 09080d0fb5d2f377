#pragma once
// Base of the screens between the login and the game: hears the account server's replies, and tells the
// player when they fail to come.

#include <functional>

#include "engine/scene/layer.h"

struct Frame;
struct PartAt;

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
    // Also open while a reply is awaited; whoever goes does not wait for it any more.
    static void addWayBack(engine::Node* parent, const PartAt& button, std::function<void()> leave);

  private:
    const char* name_;
};
