// Plays without a Java machine, as tools that watch memory need it: what the game asks of its host gets
// the game's own fall-backs.

#include "engine/app/application.h"
#include "host/desktop.h"

int main(int count, char** words) {
    const auto options = readOptions({words + 1, words + count});
    if (!options) return 2;
    return runDesktop(*options, {engine::startApplication, engine::runFrame});
}
