#pragma once
// A scene of the game's size with the game's pictures, and a finger that touches it.

#include "engine/io/files.h"
#include "engine/io/temporary_directory.h"
#include "tests/ui/stage.h"

struct GameSize {
    GameSize() {
        engine::director().setDesign({1024, 768}, engine::ResolutionPolicy::showAll);
        engine::files().setSearchDirectories({CONTENT});
        // Settings are read once for the program, so the folder stays to its end.
        static const engine::TemporaryDirectory player;
        engine::files().setWritableDirectory(player.path());
    }
};

class WidgetsStage : private GameSize, public engine::Stage {
  protected:
    template <class T>
    T* put(T* node, engine::Vec2 at = {}) {
        node->setPosition(at);
        scene->addChild(node);
        return node;
    }
    void seconds(float count) { frames(static_cast<int>(count * 30 + 0.5f)); }
};
