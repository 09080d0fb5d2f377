#include "Classes/UI/guild/guild_table.h"

#include <tuple>

#include "Classes/UI/components/page.h"
#include "Classes/util/text.h"
#include "engine/render/nine_slice.h"

using engine::Node;

namespace {

constexpr float captionHeight = 44, margin = 12, rowHeight = 54;
constexpr size_t fewestRows = 10;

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

ListView* addGuildTable(Node* page, engine::Size size, const char* captions, const GuildColumns& columns,
                        ListView::FillRow fill) {
    std::vector<std::string> texts;
    strsplit(gameText(captions), ",", texts);
    const engine::Size window = {size.width - 2 * margin, size.height - captionHeight - margin};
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

void fillGuildRow(Node* row, size_t index, const GuildColumns& columns, const std::vector<std::string>& texts,
                  const TextLook& look) {
    addBackground(row, index);
    for (size_t i = 0; i < std::min(texts.size(), columns.size()); ++i)
        shrinkToFit(addText(row, texts[i], {columns[i].middle, row->contentSize().height / 2}, look),
                    columns[i].width);
}

std::string ladderPlace(int rank) { return rank < 0 ? "--" : std::to_string(rank); }

bool GuildMembers::take(const GangMemberListRes& part) {
    for (const GangMember& member : part.members()) {
        const auto known = std::find_if(coming_.begin(), coming_.end(), [&](const GangMember& other) {
            return other.actorid() == member.actorid();
        });
        known == coming_.end() ? coming_.push_back(member) : void(*known = member);
    }
    if (!part.isend()) return false;
    const auto order = [](const GangMember& member) {
        return std::make_tuple(member.position(), member.level(), member.lastlogintime());
    };
    std::stable_sort(coming_.begin(), coming_.end(), [&](const GangMember& one, const GangMember& other) {
        return order(one) > order(other);
    });
    all_ = std::move(coming_);
    coming_.clear();
    return true;
}

void GuildMembers::remove(int actorId) {
    all_.erase(std::remove_if(all_.begin(), all_.end(),
                              [&](const GangMember& member) { return member.actorid() == actorId; }),
               all_.end());
}
