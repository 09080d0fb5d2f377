/*
 * Builds actions that a node can run: picture series, and two kinds of flight. A series comes
 * either from one sheet or from single files, never from both, and its frames are collected before
 * the action is made. The flights are curves through a control point above the middle of the way,
 * which the missile approaches but does not reach.
 */
#include "Classes/battle/view/qx_anim.h"

#include <cmath>
#include <cstdio>

#include "Classes/util/fault.h"
#include "engine/io/files.h"

using namespace engine;

std::string QXAnim::sheetOf(const std::string& folder, const std::string& prefix) {
    return folder + '/' + prefix + "00.plist";
}

QXAnim::Frames QXAnim::frames(const std::string& folder, const std::string& prefix, int count) {
    const std::string sheet = sheetOf(folder, prefix);
    // The engine:: is needed, as plain frames would mean this method.
    const bool inSheet = files().exists(sheet) && engine::frames().loadSheet(sheet);
    Frames found;
    for (int number = 1; number <= count; ++number) {
        char end[16];
        std::snprintf(end, sizeof(end), "%02d.png", number);
        const std::string name = prefix + end;
        SpriteFrame* frame = nullptr;
        if (inSheet)
            frame = engine::frames().find(name);
        else if (Texture* picture = textures().load(folder + '/' + name))
            frame = SpriteFrame::create(picture, {{}, picture->size()});
        if (!frame) {
            // With single files the count is an upper limit and a gap simply ends the series; a
            // sheet is expected to be complete.
            if (inSheet) REPORT_FAULT("a sheet lacks a picture of its row");
            break;
        }
        found.emplace_back(frame);
    }
    return found;
}

TimedAction* QXAnim::png2AnimWithFileAndSpeed(const std::string& folder, const std::string& prefix, int count,
                                              float secondsPerFrame, bool restore) {
    return animate(frames(folder, prefix, count), secondsPerFrame, restore);
}

TimedAction* QXAnim::actionWithParabola(Vec2 from, Vec2 to, float seconds) {
    constexpr float degrees = 57.29578f, rise = 100;
    const Vec2 top = {(from.x + to.x) / 2, std::abs(to.y - from.y) + (from.y + to.y) / 2 + rise};
    const auto fly = [=](Node* arrow, float part) {
        // One point on each leg of the curve; the line between them is the arrow's direction. Its
        // angle counts from the right and the picture points up, so an arrow flying right is
        // turned by 90.
        const Vec2 first = from + (top - from) * part, second = top + (to - top) * part;
        const Vec2 way = second - first;
        arrow->setPosition(first + way * part);
        arrow->setRotation(90 - std::atan2(way.y, way.x) * degrees);
    };
    const float half = seconds / 2;
    // Slows towards the top and gathers speed after it, as under gravity.
    return sequence({easeOut(tween(half, 0, 0.5f, fly), half), easeIn(tween(half, 0.5f, 1, fly), half)});
}

TimedAction* QXAnim::stoneFlight(Vec2 from, Vec2 to, float height, float seconds) {
    // From (0, 0) to (400, 100) the control point is (225, 325). A stone 40 high ends at (370,
    // 120), a little left of the target and half its height above it.
    const Vec2 above = {from.x + (to.x + 50 - from.x) / 2, from.y + (to.y + 150 - from.y) / 2 + 200};
    return bezierTo(seconds, {from, above, {to.x - 30, to.y + height / 2}});
}
