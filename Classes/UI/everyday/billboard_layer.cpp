/*
 * Shows the announcements of the billboard table in a scrolling list. Each row of the table is
 * first read into an Entry, which loads its picture, sets its text and adds up its height. The
 * list asks for those heights to place its rows and has showEntry fill them. The two steps must
 * agree on every distance, or parts of an entry overlap.
 */
#include "Classes/UI/everyday/billboard_layer.h"

#include <algorithm>

#include "Classes/UI/components/list_view.h"
#include "Classes/UI/components/page.h"
#include "Classes/config/json_config.h"
#include "Classes/config/qx_res_mgr.h"
#include "engine/app/director.h"
#include "engine/io/files.h"

namespace {

constexpr engine::Size boardSize{800, 610}, listSize{748, 510};
constexpr float margin = 30, titleHeight = 56, buttonHeight = 62, gap = 10;

std::string pathOf(const std::string& picture) {
    return QXResMgr::instance()->getLuaOrCppGroupPath(newsGroup, picture);
}

// One announcement, laid out from the top; `height` is what it takes.
struct Entry {
    engine::Ref<engine::Sprite> picture;
    engine::Ref<QXMarkupTextBox> text;
    int activity = 0;
    std::string title;
    float height = 0;
};

Entry readEntry(const Json::Value& row) {
    Entry entry;
    entry.title = cellText(row, "title");
    entry.activity = cellNumber(row, "activityViewID");
    // What each entry takes, even with a title alone: 56 + 10 + 15 = 81.
    entry.height = titleHeight + gap + margin / 2;
    const std::string picture = cellText(row, "pictureName"), text = cellText(row, "description");
    // A picture whose file is missing is left out, and the entry takes no room for it.
    if (!picture.empty() && engine::files().exists(pathOf(picture)))
        entry.picture = engine::Sprite::create(pathOf(picture));
    if (entry.picture) entry.height += entry.picture->contentSize().height + gap;
    // A cell holding "0" counts as no text, like an empty one.
    if (!text.empty() && text != "0") {
        entry.text = QXMarkupTextBox::create(listSize.width - 2 * margin, text);
        entry.height += entry.text->getAllTextHeight() + gap;
    }
    if (entry.activity != 0) entry.height += buttonHeight;
    return entry;
}

void showEntry(engine::Node* row, const Entry& entry) {
    // The lowest gap of the row stays bare and parts this panel from the next.
    const engine::Size panel{listSize.width, entry.height - gap};
    addPanel(row, {panel.width / 2, gap + panel.height / 2}, panel)->setZ(-1);
    // y walks down from the top by the same amounts that readEntry added.
    float y = entry.height;
    addLeftText(row, entry.title, {margin, y - titleHeight / 2}, look::heading);
    y -= titleHeight;
    if (entry.picture) {
        // The picture and the text are made once and kept by the entry. A row filled again must
        // first take them from the row that held them before.
        entry.picture->removeFromParent();
        entry.picture->setAnchor({0.5f, 1});
        entry.picture->setPosition({panel.width / 2, y});
        row->addChild(entry.picture);
        y -= entry.picture->contentSize().height + gap;
    }
    if (entry.text) {
        entry.text->removeFromParent();
        entry.text->setPosition({margin, y});
        row->addChild(entry.text);
    }
    if (entry.activity == 0) return;
    // Measured from the bottom, in the room readEntry kept for the button: 10 + 15 + 31 - 4 = 52.
    const engine::Vec2 at{panel.width - 90, gap + margin / 2 + buttonHeight / 2 - 4};
    addButton(row, {pathOf("go.png").c_str(), at},
              [activity = entry.activity] { openOrTell(screens::activity, {activity}); });
}

}  // namespace

bool BillboardLayer::init() {
    QXBlockTouchLayer::init();
    engine::Node* board = addWindow(this, boardSize, gameText("NEWS_TITLE"));
    std::vector<Entry> entries;
    for (const Json::Value& row : JsonConfig::instance()->readJsonConfig("billboard", true))
        entries.push_back(readEntry(row));
    // Both functions hold their own copies of the entries, which outlive init(); the copies share
    // the pictures and texts.
    ListView* list = ListView::create(
        listSize, entries.size(), [entries](size_t i) { return entries[i].height; },
        [entries](engine::Node* row, size_t i) { showEntry(row, entries[i]); });
    list->setPosition({(boardSize.width - listSize.width) / 2, 22});
    board->addChild(list);
    return true;
}
