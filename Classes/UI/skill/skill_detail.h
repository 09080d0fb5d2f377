#pragma once
// All about one skill: what it does, what its next level takes, and the way to what is missing.

#include <functional>
#include <string>

#include "engine/ui/scroll_view.h"

class SkillModel;

class SkillDetail : public engine::Node {
  public:
    static constexpr engine::Size size{350, 470};
    struct Handlers {
        std::function<void(int itemId)> find;
        std::function<void(int pageId)> combine;  // pages into a book
    };
    static SkillDetail* create(Handlers handlers) { return engine::make<SkillDetail>(std::move(handlers)); }
    using Node::init;
    bool init(Handlers handlers);

    void show(const SkillModel& skill);

  private:
    // Each below the one before.
    void addLine(const std::string& markup);
    void addHeading(const char* key);
    void addConditions(const SkillModel& skill);
    void addCosts(const SkillModel& skill);
    void addItem(int itemId, int count);
    void addCombine(int pageId);

    Handlers handlers_;
    engine::ScrollView* view_ = nullptr;
    engine::Node* lines_ = nullptr;
    float height_ = 0;
};
