#pragma once
// A table of people or guilds: captions above, rows in two shades, at least ten of them.
//   const TableColumns columns = {{50, 70}, {210, 220}};
//   list_ = addTextTable(page, size, "SHOP_COLUMNS", columns, [this](engine::Node* row, size_t i) {
//       fillTextRow(row, i, columns, {goods_[i].name, goods_[i].price});
//   });

#include "Classes/UI/components/list_view.h"
#include "Classes/UI/components/look.h"

struct TableColumn {
    float middle, width;
};
using TableColumns = std::vector<TableColumn>;

// In the lower left corner of a page of that size. `captions` is the key of their texts, with commas between.
ListView* addTextTable(engine::Node* page, engine::Size size, const char* captions,
                       const TableColumns& columns, ListView::FillRow fill);
void fillTextRow(engine::Node* row, size_t index, const TableColumns& columns,
                 const std::vector<std::string>& texts, const TextLook& look = look::body);
