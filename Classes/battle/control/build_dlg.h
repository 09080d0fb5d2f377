#pragma once
// The plate beside one of the player's buildings: troops to raise in a city, what to build on free land, or a
// camp to tear down, each with its price. A touch elsewhere closes it and goes on to what it meant.

#include <functional>
#include <vector>

#include "Classes/battle/rules/battle.h"
#include "engine/scene/layer.h"

class QXButton;
namespace engine {
class Sprite;
}

class BuildDlg : public engine::Layer {
  public:
    // `at` is the building's place in the window.
    static BuildDlg* create(Building& building, Vec2 at) { return engine::make<BuildDlg>(building, at); }
    bool init(Building& building, Vec2 at);
    Building& building() const { return *building_; }
    // Told, when the troops cannot be fed.
    void onNoCapacity(std::function<void()> told) { noCapacity_ = std::move(told); }

    void checkRes();
    // In the window; of the whole plate when there is no such button.
    engine::Rect getMenuRect(int tag) const;
    // Of the strongest troops to raise; -1: none.
    int getPowerMaxTag() const { return strongest_; }

    void onEnter() override;
    void onLeave() override;
    bool touchBegan(engine::Touch* touch) override;
    void touchEnded(engine::Touch* touch) override;

  private:
    struct Offer {
        int tag;  // the soldiers' type, or what to build
        std::string name, picture, greyPicture;
        int food = 0;
        bool locked = false, unlockedNow = false;
        std::function<void()> take;
        QXButton* button = nullptr;
        std::string leader{};  // of troops
        int power = 0;         // with him
    };
    void offerTroops();
    int weigh(int type, const CardModel* general);
    void offerBuildings();
    void offerDestruction();
    void offer(Offer offer);
    void layOut(Vec2 at);
    void addOffer(Offer& offer, Vec2 at);
    void addYields(Vec2 at);
    // The name of the text that says why not; null: it can be had.
    const char* refusal(const Offer& offer) const;
    void take(const std::function<void()>& action);
    void explain(const char* nameOfText);

    engine::Ref<Building> building_;
    std::vector<Offer> offers_;
    engine::Node* plate_ = nullptr;
    std::function<void()> noCapacity_;
    int strongest_ = -1, power_ = 0;
};
