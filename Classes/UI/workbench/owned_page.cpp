// Everything that the player owns and has won, as the models know it. What the last message of the server has
// changed is golden.

#include <algorithm>

#include "Classes/UI/components/list_view.h"
#include "Classes/UI/workbench/pages.h"
#include "Classes/config/qx_res_mgr.h"
#include "Classes/model/card_model.h"
#include "Classes/model/chapters.h"
#include "Classes/model/chip_model.h"
#include "Classes/model/equip_model.h"
#include "Classes/model/item_model.h"
#include "Classes/model/model_mgr.h"
#include "Classes/model/skill_model.h"
#include "Classes/model/stone_model.h"
#include "Classes/net/frame.h"
#include "engine/base/notices.h"
#include "engine/render/sprite.h"
#include "engine/scene/layer.h"

using namespace engine;

namespace workbench {
namespace {

// Shows what the player owns, one kind at a time behind tabs, and colours golden what a message
// has changed. Models are first reduced to lines of text, so that the list, the headings and the
// comparison need to know nothing of them. show reads the chosen kind and builds its headings and
// list; refresh reads the same kind again after a message, compares it with the lines kept and
// renews the rows. The rows are filled from lines_ and changed_ when the list asks for them, so
// both must be up to date before that.
struct Line {
    std::string picture, name;
    std::vector<std::string> values;
    int id = 0;
    bool operator==(const Line& other) const {
        return id == other.id && picture == other.picture && name == other.name && values == other.values;
    }
};
using Lines = std::vector<Line>;

// Headings and values are matched by position alone, so read has to fill the values in the order
// of the columns.
struct Kind {
    const char* name;
    std::vector<const char*> columns;
    Lines (*read)();
};

std::string text(int value) { return std::to_string(value); }

std::string groupPicture(int group, const char* file) {
    return QXResMgr::instance()->getLuaOrCppGroupPath(static_cast<unsigned>(group), file);
}
std::string headOf(const CardModel& card) { return groupPicture(card.getResIdToDownload(), "head.dat0"); }

std::string pictureOf(int resource) {
    return QXResMgr::instance()->getItemPath(static_cast<unsigned>(resource));
}

// Makes one line for each entry of the map, in the order of the map. The id is taken from the key
// afterwards, so makeLine can leave it out. Each model is dereferenced, so the map must not hold
// null.
template <class Model, class MakeLine>
Lines linesOf(const ModelMap<Model>& bag, MakeLine makeLine) {
    Lines lines;
    for (const auto& [id, model] : bag) {
        lines.push_back(makeLine(*model));
        lines.back().id = id;
    }
    return lines;
}

Lines readCards() {
    return linesOf(models().getMapCardModel(), [](const CardModel& card) {
        return Line{headOf(card),
                    card.getCardName(),
                    {text(card.getCardLevel()), text(card.getStarLevel()), text(card.getMaxHP()),
                     text(card.getDmg()), text(card.getPowerNum())}};
    });
}

Lines readEquipment() {
    return linesOf(models().getEquipModel(), [](const EquipModel& piece) {
        // Null when no card is found for the piece. The column then gets an empty text instead of
        // none, which keeps the number of values the same.
        const CardModel* wearer = models().getCardModelByDBID(piece.getCardDBId());
        int gems = 0;
        for (int slot = 0; slot < EquipModel::gemSlots; ++slot) gems += piece.getGem(slot) ? 1 : 0;
        return Line{pictureOf(piece.getResId()),
                    piece.getEquipNameWithQiangHuaLevel(),
                    {text(gems), text(piece.getTotalHP()), text(piece.getTotalDmg()),
                     wearer ? wearer->getCardName() : std::string()}};
    });
}

Lines readItems() {
    return linesOf(models().getItemModel(), [](const ItemModel& item) {
        return Line{pictureOf(item.getResId()), item.getItemName(), {text(item.getCount())}};
    });
}

Lines readGems() {
    return linesOf(models().getStoneModel(), [](const StoneModel& gem) {
        return Line{
            pictureOf(gem.getResId()),
            gem.getGemName(),
            {text(gem.getLevel()), text(gem.getExp()), text(gem.getTotalHP()), text(gem.getTotalDmg())}};
    });
}

Lines readChips() {
    return linesOf(models().getChipModel(), [](ChipModel& chip) {
        const CardModel* general = chip.getCardModel();
        // Without a general the path is empty, and addPicture then leaves the place free.
        return Line{general ? headOf(*general) : std::string(), chip.getName(), {text(chip.getCount())}};
    });
}

Lines readSkills() {
    return linesOf(models().getSkillModel(), [](const SkillModel& skill) {
        return Line{groupPicture(skill.getResIDIcon(), "game_opened.png"),
                    skill.getName(),
                    {text(skill.getLevel()), text(skill.getLevelMax()), text(skill.getMana())}};
    });
}

// Adds to the lines it is given, so that several maps can end up in one list. A stage has one
// value for each of its difficulties; with fewer than three the last columns stay empty, because
// fill goes by the values and not by the headings.
void addStages(const Chapters::ChapterMap& chapters, Lines& lines) {
    for (const auto& [chapterId, chapter] : chapters)
        for (const auto& [number, stage] : chapter->getPoints()) {
            Line line{{}, stage->name, {}, stage->id};
            for (int i = 0; i < stage->difficultyCount; ++i)
                line.values.push_back(text(stage->difficulties[static_cast<size_t>(i)].stars));
            lines.push_back(line);
        }
}

Lines readStages() {
    Lines lines;
    Chapters& chapters = *models().getChapters();
    for (const auto* map : {&chapters.getChapterMap(), &chapters.getWorldWar(), &chapters.getActivityMap()})
        addStages(*map, lines);
    return lines;
}

// The order is that of the tabs, and the first is shown when the page opens. The array must
// outlive the page, which keeps a pointer to the chosen entry.
const Kind kinds[] = {{"Generals", {"Level", "Stars", "HP", "Damage", "Power"}, readCards},
                      {"Gear", {"Gems", "HP", "Damage", "Worn by"}, readEquipment},
                      {"Items", {"Count"}, readItems},
                      {"Gems", {"Level", "Exp", "HP", "Damage"}, readGems},
                      {"Chips", {"Count"}, readChips},
                      {"Skills", {"Level", "Highest", "Mana"}, readSkills},
                      {"Stages", {"Easy", "Normal", "Hard"}, readStages}};

constexpr Size listSize{784, 620}, tabSize{108, 46};
constexpr float left = 20, rowHeight = 56, tabsAt = 730, headingsAt = 670;
constexpr float nameAt = 66, firstColumn = 352, columnWidth = 100;
constexpr Colour golden{255, 214, 120}, plain{255, 255, 255};

// The anchor is the horizontal one: 0 lets a text begin at the point, as names do, and 0.5 centres
// it there, as in the columns.
Label* addText(Node* row, const std::string& text, Vec2 at, float anchor, Colour colour) {
    Label* label = Label::create(text, 20);
    label->setAnchor({anchor, 0.5f});
    label->setColour(colour);
    return put(row, label, at);
}

void addPicture(Node* row, const std::string& path) {
    constexpr float side = 48;
    // A picture is optional: with an empty path, or when none can be made, the row just goes
    // without.
    Sprite* picture = path.empty() ? nullptr : Sprite::create(path);
    if (!picture) return;
    // Scaled by the longer side, so that the proportions stay and nothing exceeds 48: a picture of
    // 96 by 64 becomes 48 by 32.
    picture->setScale(side / std::max(picture->contentSize().width, picture->contentSize().height));
    put(row, picture, {34, rowHeight / 2});
}

class Possessions : public Node {
  public:
    static Possessions* create() { return make<Possessions>(); }
    bool init() {
        constexpr ColourA veil{14, 16, 26, 150};
        put(this, ColourLayer::create(veil, {listSize.width, headingsAt + 20}), {left, 10});
        for (size_t i = 0; i < std::size(kinds); ++i) {
            // Seven tabs of 108 take 756 of the 784 that the list is wide, and the 14 is half of
            // the rest. The centres run from 88 to 736.
            const Vec2 at{left + tabSize.width * (static_cast<float>(i) + 0.5f) + 14, tabsAt};
            tabs_.push_back(addButton(this, kinds[i].name, at, [this, i] { show(i); },
                                      {tabSize.width - 6, tabSize.height}));
        }
        // The content of the message is ignored; its arrival is reason enough to read the models
        // again. refresh uses the kind, total and list that show sets, so the first show must have
        // run before a message is handled.
        notices().observe<Frame>(this, "NOTIFY_SOCKET_MSG", [this](const Frame&) { refresh(); });
        show(0);
        return true;
    }

  private:
    void show(size_t kind) {
        kind_ = &kinds[kind];
        for (size_t i = 0; i < tabs_.size(); ++i) tabs_[i]->setColour(i == kind ? golden : plain);
        lines_ = kind_->read();
        // Changes are measured against the same kind, so ids from the former tab would mark the
        // wrong rows here.
        changed_.clear();
        // The label of the total goes with its parent, which is why total_ is set anew right
        // after.
        if (headings_) headings_->removeFromParent();
        headings_ = put(this, Node::create(), {left, headingsAt});
        total_ = addText(headings_, text(static_cast<int>(lines_.size())), {nameAt, 0}, 0, golden);
        for (size_t i = 0; i < kind_->columns.size(); ++i)
            addText(headings_, kind_->columns[i], {columnAt(i), 0}, 0.5f, golden);
        if (list_) list_->removeFromParent();
        // Made only after lines_ is filled, since its size fixes the number of rows and the row
        // maker indexes into it.
        list_ = put(this,
                    ListView::create(listSize, lines_.size(), rowHeight,
                                     [this](Node* row, size_t i) { fill(row, lines_[i]); }),
                    {left, 20});
    }

    // The middle of a column: the third, number 2, is at 352 + 200 = 552. Headings and values both
    // use it and so stay aligned.
    static float columnAt(size_t column) { return firstColumn + columnWidth * static_cast<float>(column); }

    void fill(Node* row, const Line& line) const {
        const bool isNew = std::count(changed_.begin(), changed_.end(), line.id) > 0;
        const Colour colour = isNew ? golden : plain;
        addPicture(row, line.picture);
        addText(row, line.name, {nameAt, rowHeight / 2}, 0, colour);
        for (size_t i = 0; i < line.values.size(); ++i)
            addText(row, line.values[i], {columnAt(i), rowHeight / 2}, 0.5f, colour);
    }

    void refresh() {
        Lines now = kind_->read();
        // Whole lines are compared, so a message that does not touch this kind leaves the rows and
        // the golden marks of the last change as they are.
        if (now == lines_) return;
        changed_.clear();
        // A line without an exact equal among the old ones is new or altered: if a count goes from
        // 3 to 4, the new line finds no match and its id is noted. Something that is gone leaves
        // no mark, but the lists differ, so the rows are still renewed.
        for (const Line& line : now)
            if (std::find(lines_.begin(), lines_.end(), line) == lines_.end()) changed_.push_back(line.id);
        // Moved only after the loop, which needs both states, and before setRows, because the rows
        // are filled from lines_. From here on now must not be read.
        lines_ = std::move(now);
        total_->setText(text(static_cast<int>(lines_.size())));
        list_->setRows(lines_.size());
    }

    const Kind* kind_ = nullptr;
    Lines lines_;
    std::vector<int> changed_;  // ids
    std::vector<ControlButton*> tabs_;
    // Null until the first show, like the list, hence the checks there before removing them.
    Node* headings_ = nullptr;
    Label* total_ = nullptr;  // a child of them
    ListView* list_ = nullptr;
};

}  // namespace

Node* ownedPage() { return Possessions::create(); }

}  // namespace workbench
