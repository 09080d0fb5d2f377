/*
 * Looks colours up by rank: one table serves general ranks, and gem ranks are translated into its
 * entries.
 */
#include "Classes/util/colours.h"

#include <iterator>

namespace {

// The order must follow QX_COLOR_ENUM, whose values are the indices. Gold and orange share one
// colour.
constexpr engine::Colour ranks[] = {{255, 0, 0},    {70, 251, 46},   {30, 147, 228}, {255, 208, 44},
                                    {198, 42, 249}, {127, 127, 127}, {255, 208, 44}};

}  // namespace

engine::Colour qxColor(int rank) {
    return rank >= 0 && rank < static_cast<int>(std::size(ranks)) ? ranks[rank] : engine::Colour{0, 0, 0};
}

// Gems count differently from the table: gem rank 3 is purple, which is entry 4 there.
engine::Colour getGemColor(int rank) {
    switch (rank) {
        case 0:
            return {255, 255, 255};
        case 1:
            return qxColor(QX_COLOR_GREEN);
        case 2:
            return qxColor(QX_COLOR_BLUE);
        case 3:
            return qxColor(QX_COLOR_PURPLE);
        case 4:
            return qxColor(QX_COLOR_ORANGE);
        default:
            return {0, 0, 255};
    }
}
