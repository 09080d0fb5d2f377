/*
 * Builds a table from a line of captions and a scrolling list, and fills its rows. Both walk the
 * same columns, whose middles count from the left edge of a row; the same columns must therefore
 * go to addTextTable and fillTextRow.
 */
#include "Classes/UI/components/text_table.h"

#include "Classes/UI/components/page.h"
#include "Classes/util/text.h"
#include "engine/render/nine_slice.h"

using engine::Node;

namespace {

constexpr float captionHeight = 44, margin = 12, rowHeight = 54;
constexpr size_t fewestRows = 10;

// The shade is 3 lower than its row, which leaves a thin line between rows, and lies at z -1,
// beneath the texts.
void addBackground(Node* row, size_t index) {
    constexpr float gap = 3;
    Node* shade = engine::NineSlice::create(index % 2 ? "ui/allian/create/liebiao_2.png"
                                                      : "ui/allian/create/liebiao_1.png");
    if (!shade) return;
    const engine::Size size = row->contentSize();
    shade->setContentSize({size.width, size.height - gap});
    shade->setPosition(engine::Rect({}, size).centre());
    shade->setAnchor({0.5f, 0.5f});
    row->addChild(shade, -1);
}

}  // namespace

ListView* addTextTable(Node* page, engine::Size size, const char* captions, const TableColumns& columns,
                       ListView::FillRow fill) {
    std::vector<std::string> texts;
    strsplit(gameText(captions), ",", texts);
    // A page of 600 by 400 leaves the list 576 by 344.
    const engine::Size window = {size.width - 2 * margin, size.height - captionHeight - margin};
    // Captions or columns without a counterpart are skipped. The margin is added here because the
    // list itself is shifted by it.
    for (size_t i = 0; i < std::min(texts.size(), columns.size()); ++i)
        shrinkToFit(addText(page, texts[i], {margin + columns[i].middle, size.height - captionHeight / 2 - 2},
                            look::heading.sized(18)),
                    columns[i].width);
    ListView* list = ListView::create(window, 0, rowHeight, std::move(fill));
    list->showAtLeast(fewestRows, addBackground);
    list->setPosition({margin, margin});
    page->addChild(list);
    return list;
}

void fillTextRow(Node* row, size_t index, const TableColumns& columns, const std::vector<std::string>& texts,
                 const TextLook& look) {
    addBackground(row, index);
    for (size_t i = 0; i < std::min(texts.size(), columns.size()); ++i)
        shrinkToFit(addText(row, texts[i], {columns[i].middle, row->contentSize().height / 2}, look),
                    columns[i].width);
}
