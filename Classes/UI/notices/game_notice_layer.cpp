/*
 * Shows a titled panel with a list of notices and a button that leaves. The ListView calls
 * fillNotice with an index to fill a row, and the texts are found by keys built from that index.
 * The button pops the running scene, so this one has to be pushed over another.
 */
#include "Classes/UI/notices/game_notice_layer.h"

#include "Classes/UI/components/list_view.h"
#include "Classes/UI/components/markup.h"
#include "Classes/UI/components/page.h"
#include "engine/app/director.h"

namespace {

constexpr engine::Size frameSize{660, 620}, listSize{600, 440};
constexpr float rowHeight = 141;
// Each notice needs its two texts: a fifth would look for GAME_NOTICE_5 and GAME_NOTICE_5_TEXT.
constexpr size_t notices = 4;

// A title, and what it is about.
void fillNotice(engine::Node* row, size_t index) {
    constexpr float gap = 8, edge = 22, titleY = 108, textTop = 84;
    const engine::Size panel{listSize.width, rowHeight - gap};
    const std::string key = "GAME_NOTICE_" + std::to_string(index + 1);
    // The gap lies under the panel: 141 - 8 leaves 133, centred at 8 + 66.5 = 74.5. The negative z
    // keeps it behind the texts.
    addPanel(row, {panel.width / 2, gap + panel.height / 2}, panel, PanelKind::parchment)->setZ(-1);
    shrinkToFit(addLeftText(row, gameText(key), {edge, titleY}, look::paperHeading), panel.width - 2 * edge);
    addMarkup(row, markedUp(gameText(key + "_TEXT"), 20, look::ink), {edge, textTop}, panel.width - 2 * edge);
}

}  // namespace

engine::Scene* GameNoticeLayer::scene() { return engine::Scene::createWith(create()); }

bool GameNoticeLayer::init() {
    QXBlockTouchLayer::init();
    addBackdrop(this, "ui/public/bg2");
    engine::Node* frame = addPanel(this, engine::windowCentre(), frameSize);
    addText(frame, gameText("GAME_NOTICES"), {frameSize.width / 2, frameSize.height - 42}, look::title);
    ListView* list = ListView::create(listSize, notices, rowHeight, fillNotice);
    list->setPosition({(frameSize.width - listSize.width) / 2, 104});
    frame->addChild(list);
    addButton(frame, {"ui/mainlayer/notice/jinruyouxi.png", {frameSize.width / 2, 54}},
              [] { engine::director().popScene(); });
    return true;
}
