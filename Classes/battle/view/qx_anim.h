#pragma once
// Pictures that follow each other, and the ways that arrows and stones fly.

#include <string>
#include <vector>

#include "engine/action/actions.h"
#include "engine/render/sprite_frame.h"

class QXAnim {
  public:
    using Frames = std::vector<engine::Ref<engine::SpriteFrame>>;

    // The sheet that holds such pictures, whether it is there or not.
    static std::string sheetOf(const std::string& folder, const std::string& prefix);
    // PREFIX01.png, PREFIX02.png, ... up to the first that is missing; from their sheet, else from files of
    // their own.
    static Frames frames(const std::string& folder, const std::string& prefix, int count);
    static engine::TimedAction* png2AnimWithFileAndSpeed(const std::string& folder, const std::string& prefix,
                                                         int count, float secondsPerFrame, bool restore);

    // An arrow: it is drawn pointing up, and turns into its way.
    static engine::TimedAction* actionWithParabola(engine::Vec2 from, engine::Vec2 to, float seconds);
    // A stone of that height.
    static engine::TimedAction* stoneFlight(engine::Vec2 from, engine::Vec2 to, float height, float seconds);
};
