/*
 * Shows how many of a chapter's stars the player has, as a bar and a count, above a list with one
 * row for each star reward. The list calls the member fillRow for its rows, which reads the
 * chapter's model afresh, so refresh() need only pass on the number of rows. Claiming is left to
 * the office that was handed in.
 */
#include "Classes/UI/chapter/qx_chapter_bonus_layer.h"

#include "Classes/UI/chapter/chapter_office.h"
#include "Classes/UI/components/list_view.h"
#include "Classes/UI/components/page.h"
#include "Classes/model/chapters.h"
#include "Classes/model/model_mgr.h"
#include "engine/render/progress_bar.h"

namespace {

constexpr engine::Size boardSize{800, 520}, listSize{744, 330};
constexpr float rowHeight = 108;

ChapterModel& modelOf(int chapter) { return *models().getChapters()->getChapter(chapter, true); }

}  // namespace

bool QXChapterBonusLayer::init(int chapter, ChapterOffice* office) {
    constexpr engine::Vec2 barAt{360, 404}, countAt{730, 404}, listAt{28, 28};
    chapter_ = chapter;
    office_ = office;
    QXBlockTouchLayer::init();
    engine::Node* board = addWindow(this, boardSize, gameText("CHAPTER_BONUS"));
    const int stars = modelOf(chapter).getCurStar(), most = modelOf(chapter).getMaxStar();
    addPicture(board, {"chapter_view/startProgressBkg.png", barAt});
    if (auto* bar = engine::ProgressBar::create(engine::Sprite::create("chapter_view/starProgress.png"))) {
        bar->fillFromLeft();
        // The lower bound of 1 avoids a division by zero where the chapter has no stars to win; 12
        // stars of 30 fill 40 percent.
        bar->setPercentage(static_cast<float>(stars) * 100 / static_cast<float>(std::max(most, 1)));
        bar->setPosition(barAt);
        board->addChild(bar);
    }
    addText(board, std::to_string(stars) + '/' + std::to_string(most), countAt, look::heading);
    list_ = ListView::create(listSize, modelOf(chapter).getBonuses().size(), rowHeight,
                             [this](engine::Node* row, size_t index) { fillRow(row, index); });
    list_->setPosition(listAt);
    board->addChild(list_);
    return true;
}

void QXChapterBonusLayer::refresh() { list_->setRows(modelOf(chapter_).getBonuses().size()); }

void QXChapterBonusLayer::fillRow(engine::Node* row, size_t index) {
    constexpr engine::Vec2 gainsAt{104, 36};
    constexpr float room = 470;
    const ChapterBonus& bonus = modelOf(chapter_).getBonuses()[index];
    const bool earned = modelOf(chapter_).getCurStar() >= bonus.star;
    // A claimed reward comes first, since it is earned as well; one that is neither claimed nor
    // earned gets no picture for a button.
    const char* button = bonus.claimed ? "ui/public/yiling.png"
                         : earned      ? "ui/public/lingqu_on.png"
                                       : nullptr;
    QXButton* state = ::fillRow(
        row, {gameText("CHAPTER_BONUS_STARS", {bonus.star}), " ",
              engine::Sprite::create(earned ? "chapter_view/star_1.png" : "chapter_view/star_0.png"), button,
              [this, id = bonus.id] {
                  // The office is held weakly and may be gone by the time of the tap. The id is
                  // captured by value, so the handler doesn't depend on the bonus still being in
                  // place.
                  if (office_) office_->claim(id);
              }});
    if (state) state->setEnabled(!bonus.claimed);
    addGains(row, gainsOf(bonus), gainsAt, room);
}
