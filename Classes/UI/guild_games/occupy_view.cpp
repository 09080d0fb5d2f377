/*
 * Draws a map with a city for each usable row of the guild_city_battle table. Only the open city
 * is in colour and has a button; pressing it hides the map and puts up a page with that city's
 * name, the defence rules and a panel saying that nobody has signed up. The owner line is the same
 * text for every city.
 */
#include "Classes/UI/guild_games/occupy_view.h"

#include "Classes/UI/components/page.h"
#include "Classes/UI/guild_games/plunder_target.h"
#include "Classes/config/json_config.h"
#include "Classes/model/guild_script.h"
#include "Classes/util/text.h"

using engine::Node;

bool GuildGameViewOccupy::init() {
    constexpr Json::ArrayIndex openRow = 1;
    initGame({"GUILD_OCCUPY_TITLE"});
    map_ = Node::create();
    addChild(map_);
    addPicture(map_, {"ui/allian/active/guildGame/occupy/duochengzhanbg.jpg", {512, 342}});
    const Json::Value& cities = JsonConfig::instance()->readJsonConfig("guild_city_battle", true);
    for (Json::ArrayIndex row = 0; row < cities.size(); ++row) {
        // The cell holds bare numbers, and the braces are put round it for readNumbers: a cell of
        // 300,200 becomes {300,200} and gives x 300 and y 200. A row with fewer than two numbers
        // is left out, which does not shift openRow, since that counts table rows from 0.
        const std::vector<int> place = readNumbers('{' + cellText(cities[row], "pos") + '}');
        if (place.size() < 2) continue;
        addCity(cellText(cities[row], "name"), {static_cast<float>(place[0]), static_cast<float>(place[1])},
                row == openRow);
    }
    return true;
}

void GuildGameViewOccupy::addCity(const std::string& name, engine::Vec2 at, bool isOpen) {
    constexpr engine::Vec2 below = {0, -66}, ownerBelow = {0, -90}, signUpBelow = {0, -124};
    setGrey(addPicture(map_, {"ui/allian/active/guildGame/occupy/chengchi.png", at}), !isOpen);
    const std::string owner = gameText("GUILD_OWN") + ' ' + gameText("GUILD_OWNER_NO");
    for (const auto& [text, style, place] : {std::tuple{name, look::heading.sized(20), below},
                                             std::tuple{owner, look::body.sized(16), ownerBelow}}) {
        Node* board = createBand(text, style);
        board->setAnchor({0.5f, 0.5f});
        board->setPosition(at + place);
        map_->addChild(board);
    }
    if (isOpen)
        addButton(map_, {"ui/allian/active/guildGame/occupy/duochengzhan.png", at + signUpBelow, noTag, 1},
                  [this, name] { showSignUp(name); });
}

void GuildGameViewOccupy::showSignUp(const std::string& city) {
    map_->setVisible(false);
    Node* page = Node::create();
    addChild(page);
    addPlunderTips(page, city, guildRuleTexts("GuildGames_Occupy_DefenceRule"));
    Node* list = addPlunderListPanel(page);
    addText(list, gameText("GUILD_OCCUPY_NOBODY"), engine::Rect({}, list->contentSize()).centre(),
            look::quiet);
}
