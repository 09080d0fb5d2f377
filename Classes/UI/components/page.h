#pragma once
// The frame of a screen, so that each says only what is its own:
//
//   bool ShopLayer::init() {
//       addPage(this, gameText("SHOP_TITLE"));
//       onReply<MessageId::BuyAck>(this, &ShopLayer::bought);
//
// and in its feature's screens.cpp
//
//   addLoadedScreen("ShopLayer", cardPictures, [](const auto&) { return ShopLayer::create(); });

#include "Classes/UI/components/screen_parts.h"
#include "Classes/util/front.h"

// Shows the pictures that the device knows under that name beside the game, as long as the screen is up.
void addSides(engine::Node* screen, const std::string& name, int number = 0);

// A picture that fills the screen, and those beside it.
void addScenery(engine::Node* screen, const char* picture, const std::string& sides);

// The cross in the upper right corner.
QXButton* addCloseButton(engine::Node* screen, std::function<void()> leave = goHome);

// The arrow in the upper left corner, to where the player came from.
QXButton* addBackButton(engine::Node* screen, std::function<void()> back);

// A golden title on its sign at the top of the screen.
engine::Node* addTitle(engine::Node* screen, const std::string& title, engine::Vec2 at = {512, 722});

// Backdrop, pictures at the sides, title and cross.
void addPage(engine::Node* screen, const std::string& title, std::function<void()> leave = goHome);

enum class PanelKind { dark, parchment };
// A frame of that size, its middle on the point. What it holds is placed from its lower left corner.
engine::Node* addPanel(engine::Node* parent, engine::Vec2 at, engine::Size size,
                       PanelKind kind = PanelKind::dark);

// In the middle of a dialog, which darkens what lies below: a panel with a title and a cross.
engine::Node* addWindow(engine::Node* dialog, engine::Size size, const std::string& title,
                        PanelKind kind = PanelKind::dark);

// What a row of a list usually shows: an icon, a name, a line below it, and what can be done at the right.
struct RowParts {
    std::string name, line;
    engine::Node* icon = nullptr;
    const char* button = nullptr;
    std::function<void()> tapped;
};
// Fills an empty row of a ListView, but for the gap to the next one.
QXButton* fillRow(engine::Node* row, const RowParts& parts);

// What a screen needs whose pictures all come with the game.
inline std::vector<unsigned> noPictures() { return {}; }

// A screen that takes the place of the running one, and builds its layer once the resource groups are there.
// `groups` is asked each time it opens.
using ScreenLayer = std::function<engine::Node*(const engine::ScreenArguments&)>;
void addLoadedScreen(const std::string& name, std::function<std::vector<unsigned>()> groups,
                     ScreenLayer layer);
