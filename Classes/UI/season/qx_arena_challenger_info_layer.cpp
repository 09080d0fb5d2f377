/*
 * Draws the page of one opponent: his head, name, level and title, a row of generals, and a line
 * about the points he is worth. It keeps its own copy of the statistics, because that line is
 * written again later. setSteak() and setOutcome() each replace it whole, so the last call wins,
 * and both need init() to have created it.
 */
#include "Classes/UI/season/qx_arena_challenger_info_layer.h"

#include <algorithm>

#include "Classes/UI/components/markup.h"
#include "Classes/UI/components/role_head.h"
#include "Classes/UI/components/screen_parts.h"
#include "Classes/UI/icons/card_head.h"
#include "Classes/model/arena_title.h"
#include "Classes/model/fighting_side.h"
#include "Classes/util/text.h"

using namespace engine;

namespace {

constexpr int textSize = 20;

// A text of the game's own, with numbers that stand out.
std::string sentence(const char* key, std::vector<std::string> numbers) {
    const std::string plain = literalText("", textSize, look::ink);
    // The empty plain piece after each number leads back to the look of the sentence; otherwise
    // the words that follow would stay large and green.
    for (std::string& number : numbers) number = literalText(number, 24, look::inkGreen) + plain;
    return plain + fillText(gameText(key), numbers);
}

}  // namespace

bool QXArenaChallengerInfoLayer::init(const CombatStatistics& opponent) {
    constexpr Vec2 headAt = {76, 212}, nameAt = {132, 230}, levelAt = {132, 196}, titleAt = {404, 212},
                   pointsAt = {24, 50};
    constexpr float nameRoom = 220, titleRoom = 96;
    opponent_ = opponent;
    setContentSize(size);
    addPicture(this, {"ui/arena/wanjiaxinxibg.png", Rect({}, size).centre()});
    // Ids below 1 fall back to head 1.
    RoleHead* head = RoleHead::createWithHeadId(std::max(opponent.iconid(), 1));
    head->setScale(0.8f);
    head->setPosition(headAt);
    addChild(head);
    shrinkToFit(addLeftText(this, opponent.name(), nameAt, look::paperHeading), nameRoom);
    addLeftText(this, levelText(opponent.level()), levelAt, look::paper);
    // Without a known title this corner of the page stays empty.
    if (const ArenaTitleModel* title = titleOf(opponent.titleid())) {
        addPicture(this, {title->picture().c_str(), titleAt + Vec2{0, 12}})->setScale(0.8f);
        shrinkToFit(addText(this, title->getName(), titleAt - Vec2{0, 26}, look::paper.sized(16)), titleRoom);
    }
    addGenerals();
    points_ = addMarkup(this, sentence("PVP_TXT_WIN_GET_SCORE", {std::to_string(opponent.points())}),
                        pointsAt, size.width - 2 * pointsAt.x);
    return true;
}

void QXArenaChallengerInfoLayer::addGenerals() {
    constexpr size_t most = 5;
    constexpr float apart = 87, middle = 106;
    constexpr int aboveScreens = 1000;
    const auto cards = cardsOf(opponent_);
    const size_t shown = std::min(cards.size(), most);
    for (size_t i = 0; i < shown; ++i) {
        CardHead* head = CardHead::createWithCardCm(cards[i], [this](QXTouchAbleSprite* touched) {
            // Only the page that is active opens a general's detail. It goes into the running
            // scene, not into this page, so that it lies above the whole screen.
            Node* detail = getPageActive() ? static_cast<CardHead*>(touched)->getDetail() : nullptr;
            if (detail) director().runningScene()->addChild(detail, aboveScreens);
        });
        head->setCardNameVisible(false);
        // Centres the row whatever its length: three heads stand at -1, 0 and 1, which is x 143,
        // 230 and 317; two stand at -0.5 and 0.5. Inside the loop shown is at least 1, so shown -
        // 1 can't wrap around.
        const float fromMiddle = static_cast<float>(i) - static_cast<float>(shown - 1) / 2;
        head->setPosition({size.width / 2 + apart * fromMiddle, middle});
        addChild(head);
    }
}

void QXArenaChallengerInfoLayer::setOutcome(bool won) {
    // After a defeat the line is emptied, as there are no points to tell of.
    points_->setText(won ? sentence("ARENA_WON_POINTS", {std::to_string(opponent_.points())})
                         : std::string());
}

void QXArenaChallengerInfoLayer::setSteak(int streak) {
    points_->setText(sentence("PVP_TXT_STEAK_WIN_GET_SCORE",
                              {std::to_string(streak), std::to_string(opponent_.points())}));
}
