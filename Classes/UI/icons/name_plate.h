#pragma once
// The name at the foot of an icon, on a small dark plate as wide as its words.

#include "Classes/UI/components/screen_parts.h"

class NamePlate : public engine::Node {
  public:
    static constexpr int tag = 100;

    // Owned by the icon.
    static NamePlate* addTo(engine::Node* icon);
    bool init() override;

    void setText(const std::string& name, engine::Colour colour = {});
    const std::string& text() const { return label_->text(); }

  private:
    engine::Node* plate_ = nullptr;
    engine::Label* label_ = nullptr;
};

// "Bandage x3"; the name alone for a count below 1.
std::string withCount(const std::string& name, int count);
