/*
 * Builds the small window about one piece: name, position, damage, health and a line that depends
 * on its next level. The body is one markup string, put together by describe from value, which in
 * turn appends the coloured difference from change. init then sets the window within the screen
 * and adds a button for each choice the caller handed in.
 */
#include "Classes/UI/equip/equip_tips.h"

#include <algorithm>

#include "Classes/UI/components/screen_parts.h"
#include "Classes/UI/icons/goods_icons.h"
#include "Classes/model/equip_model.h"
#include "engine/app/director.h"

namespace {

constexpr engine::Vec2 titleAt{130, 291}, bodyAt{26, 262};
constexpr float bodyWidth = 208, choiceHeight = 54, choiceWidth = 110;

// A gain is green and needs its plus sign added; a loss is red and brings its own minus. Both end
// by switching back to white for the text that follows.
std::string change(int by) {
    if (by == 0) return {};
    return by > 0 ? " <f c=70,251,46 />+" + std::to_string(by) + "<f c=white />"
                  : " <f c=255,90,70 />" + std::to_string(by) + "<f c=white />";
}

// The line is left out only if neither piece has the value. With 0 now and 12 before it reads 0
// and then -12.
std::string value(const char* name, int value, int before) {
    if (value <= 0 && before <= 0) return {};
    return gameText(name) + ": " + std::to_string(value) + change(value - before) + "\n\n";
}

std::string describe(const EquipModel& piece, const EquipModel* other) {
    constexpr int firstKind = 33;
    // Without another piece it is compared with itself, so each difference is 0 and change adds
    // nothing.
    const EquipModel& before = other ? *other : piece;
    return "<f s=20 c=white />" + gameText("UI_0027") + ": " +
           gameText("UI_00" + std::to_string(firstKind + piece.getPosition())) + "\n\n" +
           value("UI_0002", piece.getTotalDmg(), before.getTotalDmg()) +
           value("UI_0003", piece.getTotalHP(), before.getTotalHP()) +
           gameText(piece.getLevel_up_id() < 1 ? "UI_0030" : "UI_0030_2");
}

}  // namespace

bool EquipTips::init(const EquipModel& piece, const EquipModel* comparedWith, engine::Vec2 at,
                     const std::vector<Choice>& choices) {
    QXBlockTouchLayer::init();
    setTouchRemove(true);
    engine::Sprite* frame = addPicture(this, {"ui/equip/zhuangbeixinbg.png", {}});
    const engine::Size size = frame->contentSize(), window = engine::director().windowSize();
    frame->setPosition({size.width / 2, size.height / 2});
    setContentSize(size);
    // Keeps the whole frame visible: at x = 900, in a window 1024 wide with a frame of 300, it is
    // moved to 724.
    setPosition({std::clamp(at.x, 0.0f, window.width - size.width),
                 std::clamp(at.y, 0.0f, window.height - size.height)});
    engine::Label* title = addText(this, piece.getEquipNameWithQiangHuaLevel(), titleAt,
                                   {21, EquipItem::getEquipColor(piece.getQuality())});
    shrinkToFit(title, bodyWidth);
    addMarkup(this, describe(piece, comparedWith), bodyAt, bodyWidth);
    for (size_t i = 0; i < choices.size(); ++i) {
        // Spreads the buttons evenly about the middle: one gets 0, two get -0.5 and 0.5, which is
        // 55 to either side.
        const float place = static_cast<float>(i) - static_cast<float>(choices.size() - 1) / 2;
        // The action is copied, as the caller's list is gone by the time of the tap. The tips are
        // removed first, so whatever the action opens does not share the screen with them.
        addButton(this, {choices[i].picture, {size.width / 2 + choiceWidth * place, choiceHeight}},
                  [this, chosen = choices[i].chosen] {
                      removeFromParent();
                      chosen();
                  });
    }
    return true;
}
