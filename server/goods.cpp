/*
 * Packs a player's goods and line-up into the numbers and messages that the client reads.
 * describeGoods lists one object as pairs of id and value, while sideOf builds a whole side from
 * the line-up and what its generals wear. Both use the same packers for gems, so a change to that
 * layout reaches bags and fights alike. Damage, health and power are asked of strengthOf on each
 * call and not stored here.
 */
#include "server/goods.h"

#include <algorithm>
#include <initializer_list>
#include <utility>

#include "server/strength.h"

namespace stand_in {

namespace {

using Properties = google::protobuf::RepeatedPtrField<SinglePropInfo>;

constexpr int kColumns = 5;
constexpr int kFirstSoldiers[kColumns] = {1, 5, 9, 13, 17};

// Puts up to four values into one int, the first in the lowest byte: {40, 2, 1, 0} becomes 40 +
// 512 + 65536 = 66088. Each is held to 0 to 255 so that none spills into its neighbour.
int packBytes(std::initializer_list<int> lowestFirst) {
    unsigned packed = 0;
    int shift = 0;
    for (int byte : lowestFirst) {
        packed |= static_cast<unsigned>(std::clamp(byte, 0, 255)) << shift;
        shift += 8;
    }
    return static_cast<int>(packed);
}

void fill(Properties& properties, std::initializer_list<std::pair<int, int>> values) {
    for (const auto& [id, value] : values) {
        auto* property = properties.Add();
        property->set_npropid(id);
        property->set_npropvalue(value);
    }
}

template <class Value>
int packSockets(const Goods& equipment, int closed, Value value) {
    // Sockets without an entry keep the closed mark, and a fifth gem would be left out.
    int bytes[4] = {closed, closed, closed, closed};
    for (int i = 0; i < equipment.gems_size() && i < 4; ++i) bytes[i] = value(equipment.gems(i));
    return packBytes({bytes[0], bytes[1], bytes[2], bytes[3]});
}

// A gem goes as its model less 4000, so 4012 is 12. An empty socket is 0 and a closed one 0xff,
// the same byte that kClosedSocket less 4000 gives.
int gemModels(const Goods& equipment) {
    return packSockets(equipment, 0xff,
                       [](const Goods& gem) { return gem.model() ? gem.model() - 4000 : 0; });
}

int gemLevels(const Goods& equipment) {
    return packSockets(equipment, 0, [](const Goods& gem) { return gem.model() ? gem.level() : 0; });
}

// Two sockets share a number with 16 bits each, so four need two calls; 5 and 2 give 5 + 131072.
int gemExp(const Goods& equipment, int first) {
    const auto exp = [&](int i) { return i < equipment.gems_size() ? equipment.gems(i).exp() & 0xffff : 0; };
    return static_cast<int>(exp(first) | static_cast<unsigned>(exp(first + 1)) << 16);
}

void addGeneral(const Goods& card, int soldier, const Player& player, World& world, CombatStatistics& side) {
    const Strength strength = strengthOf(card, player, world);
    General& general = *side.add_generals();
    general.set_model(card.model());
    general.set_dmg(strength.damage);
    general.set_hp(strength.health);
    general.set_rebirth(card.rebirths());
    // The stars he was born with are added here, while describeGoods sends the gained ones alone.
    general.set_star(card.stars() + number(world.tables.model(card.model()), "star_level", 1));
    general.set_level(card.level());
    general.set_armytype(soldier);
    for (const Goods& piece : player.goods()) {
        if (piece.wearer() != card.id() || containerOf(piece.model()) != Container::Equipment) continue;
        GeneralEquip& worn = *general.add_equip();
        worn.set_modelid(piece.model());
        worn.set_intensifycount(piece.level());
        worn.mutable_stoneinfo()->set_modelids(gemModels(piece));
        worn.mutable_stoneinfo()->set_levels(gemLevels(piece));
    }
}

}  // namespace

// Counts in thousands, in the order of Container, which must not change: 2001 to 3000 give 1,
// Equipment. Models up to 1000 would come out at -1 and so have a branch of their own.
Container containerOf(int model) {
    return model <= 1000 ? Container::Cards : static_cast<Container>((model - 1) / 1000 - 1);
}

// The meaning of a property id depends on the container: 4 holds the growth of a card but the
// object's own id for the others, so a reader needs the model in 1 first.
void describeGoods(const Goods& goods, const Player& owner, World& world, Properties& properties) {
    const int model = goods.model(), id = goods.id();
    switch (containerOf(model)) {
        case Container::Cards: {
            const Strength strength = strengthOf(goods, owner, world);
            const int growth = packBytes({goods.level(), goods.rebirths(), goods.stars(), goods.rank()});
            return fill(properties, {{1, model},
                                     {3, goods.exp()},
                                     {4, growth},
                                     {5, strength.health},
                                     {6, strength.damage},
                                     {7, id}});
        }
        case Container::Equipment:
            return fill(properties, {{1, model},
                                     {3, goods.level()},
                                     {4, id},
                                     {5, goods.wearer()},
                                     {6, gemModels(goods)},
                                     {7, gemExp(goods, 0)},
                                     {8, gemExp(goods, 2)},
                                     {9, gemLevels(goods)}});
        case Container::Gems:
            // Level in the low 16 bits, experience above them: level 3 with 10 is 655363.
            return fill(properties, {{1, model}, {3, goods.level() | goods.exp() << 16}, {4, id}});
        case Container::Items:
        case Container::Chips:
            return fill(properties, {{1, model}, {3, goods.count()}, {4, id}});
    }
}

CombatStatistics sideOf(const Player& player, World& world) {
    CombatStatistics side;
    side.set_actorid(player.role());
    side.set_iconid(trait(player, LOOK));
    side.set_level(trait(player, LEVEL));
    side.set_titleid(trait(player, ARENA_TITLE));
    // Changes nothing by itself; fight writes the real bonus over it.
    side.set_titlebonus(1);
    side.set_capacity(static_cast<float>(powerOf(player, world)));
    side.set_name(player.name());
    const Strength help = assistanceOf(player, world);
    side.set_atkbuffer(help.damage);
    side.set_hpbuffer(help.health);
    // Places in the outer loop keep the generals in line-up order; a place that matches none of
    // his goods adds nobody.
    for (int place = 0; place < player.line_up_size(); ++place)
        for (const Goods& card : player.goods()) {
            // Place 7 is column 2, where a player with fewer than three soldiers set gets 9.
            const int column = place % kColumns;
            const int soldier =
                column < player.soldiers_size() ? player.soldiers(column) : kFirstSoldiers[column];
            if (card.id() == player.line_up(place)) addGeneral(card, soldier, player, world, side);
        }
    return side;
}

int powerOf(const Player& player, World& world) {
    int power = 0;
    for (int id : player.line_up())
        for (const Goods& card : player.goods())
            if (card.id() == id) power += strengthOf(card, player, world).power();
    return power;
}

}  // namespace stand_in
