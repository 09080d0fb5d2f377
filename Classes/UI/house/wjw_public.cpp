/*
 * Works out what raising a general would do, from the cards, mainCard and materials of the house
 * and from the game's tables. For a lesson, lessonOf sums what the teachers are worth,
 * progressWith turns that into a level, and growthWith adds a star if one is due. The results are
 * forecasts: no card is changed here. The static rules look at one card and tell which step is
 * open to it.
 */
#include "Classes/UI/house/wjw_public.h"

#include <algorithm>

#include "Classes/UI/components/look.h"
#include "Classes/UI/components/markup.h"
#include "Classes/UI/house/card_prices.h"
#include "Classes/config/json_config.h"
#include "Classes/config/txt_config.h"

namespace {

constexpr int nobleStars = 5, lastStar = 7;

// The table starts with level 1 in row 0.
int expOfLevel(int level) {
    return cellNumber(tableRow(JsonConfig::instance()->readJsonConfig("card_levelup_exp", true), level - 1),
                      "exp");
}

}  // namespace

const ModelMap<CardModel>& WjwPublic::cards() const {
    return guard_ ? guard_->cards : models().getMapCardModel();
}

CardModel* WjwPublic::card(int dbId) const {
    const auto found = cards().find(dbId);
    return found == cards().end() ? nullptr : found->second.get();
}

bool WjwPublic::canTeach(const CardModel& card) const {
    return card.getDBId() != mainCard && card.getFightFlag() == CardModel::free;
}

WjwPublic::Lesson WjwPublic::lessonOf(const std::vector<int>& teachers) const {
    const Json::Value& prices = JsonConfig::instance()->readJsonConfig("card_devour", true);
    Lesson lesson;
    // An id without a card is skipped. A teacher gives the fixed amount of his star's row and a
    // share of his own experience: 100 and 75 make 175.
    for (const int id : teachers) {
        const CardModel* teacher = card(id);
        if (!teacher) continue;
        const Json::Value& row = tableRow(prices, teacher->getStarLevel() - 1);
        lesson.exp += cellNumber(row, "exp_get") + getCardDevourExpByCm(*teacher);
        if (!guard_) lesson.coins += cellNumber(row, "money_need");
    }
    return lesson;
}

WjwPublic::Progress WjwPublic::progressWith(const std::vector<int>& teachers) const {
    const CardModel* pupil = main();
    if (!pupil) return {};
    return getCardLevelPercentByData(pupil->getStarLevel(), pupil->getCardLevel(), pupil->getCardExp(),
                                     lessonOf(teachers).exp);
}

CardGrowth WjwPublic::growthWith(const std::vector<int>& teachers) const {
    // Unlike progressWith, this needs mainCard to name a card that exists.
    const CardModel& pupil = *main();
    CardGrowth later = pupil.growth();
    // The higher level counts, so a lesson cannot show him lower than he is.
    later.level = std::max(later.level, progressWith(teachers).level);
    return withStar(pupil, later);
}

GrowthPrice WjwPublic::rebirthPriceOf(const CardModel& card) const {
    const GrowthPrice price = rebirthPrice(card);
    return guard_ ? GrowthPrice{1, price.item, 0, 0} : price;
}

int WjwPublic::getMaxReBirthCountByStar(int initialStar) {
    return initialStar >= 3 && initialStar <= nobleStars ? 4 : 0;
}

int WjwPublic::getCardDevourExpByCm(const CardModel& card) {
    constexpr float kept = 0.75f;
    // All he has learnt since level 1, of which three quarters pass on, rounded down. At level 3
    // with 50 points, after levels that took 100 and 200, that is 350 * 0.75 = 262.
    int learnt = card.getCardExp();
    for (int level = 1; level < card.getCardLevel(); ++level) learnt += expOfLevel(level);
    return static_cast<int>(static_cast<float>(learnt) * kept);
}

WjwPublic::Progress WjwPublic::getCardLevelPercentByData(int star, int level, int exp, int gained) {
    const int last = getMaxLevelByStar(star);
    int rest = exp + gained;
    // Each turn pays for one level. With 20 points, 130 gained, and levels that need 100 and 200,
    // the 150 pay for level 1 and leave 50 of 200: level 2, 25 percent. A level without a positive
    // need ends the loop, which could not end otherwise.
    for (;;) {
        const int needed = expOfLevel(level);
        if (needed <= 0) return {level, 0};
        if (rest < needed) return {level, static_cast<float>(rest) * 100 / static_cast<float>(needed)};
        rest -= needed;
        level = std::min(last, level + 1);
    }
}

// The level is not asked for here; QiangHuaFlow names rebirth as the next step once the last level
// is reached.
bool WjwPublic::canZhuangShen(const CardModel* card) {
    return card && card->getStarLevel() <= card->getInitCardStarLevel() && !card->isManual() &&
           card->getStarLevel() >= 3 &&
           card->getReBirthCount() < getMaxReBirthCountByStar(card->getInitCardStarLevel());
}

CardGrowth WjwPublic::withStar(const CardModel& card, CardGrowth later) {
    const int born = card.getInitCardStarLevel(), mostRebirths = getMaxReBirthCountByStar(born);
    // A general born with four stars needs 4 rebirths and level 60, and then has five. Those born
    // with fewer than three stars have no rebirths and so get no star. The test against the born
    // star below keeps a second star from being added.
    const bool isGrown =
        mostRebirths > 0 && later.rebirths >= mostRebirths && later.level >= getMaxLevelByStar(born);
    if (isGrown && later.star == born) ++later.star;
    return later;
}

// Higher than the house ever leads him: the servers may know more ranks.
bool WjwPublic::canShengJie(const CardModel* card) {
    constexpr int lastRank = 10;
    return card && card->getInitCardStarLevel() == nobleStars && card->getStarLevel() == nobleStars + 1 &&
           card->getJie() != lastRank;
}

WjwPublic::WjwQiangHuaFlowFlag WjwPublic::QiangHuaFlow(const CardModel* card) {
    constexpr int lastRank = 4;
    // Nobody chosen counts as ready to learn, so canLearn is true for null as well.
    if (!card) return QIANGHUA_FLOW_ENHANCE;
    const int born = card->getInitCardStarLevel(), star = card->getStarLevel();
    // Past his born star, or a manual: there is nothing left but ranks, and those are for generals
    // born with five stars who have six now and are below the last rank.
    if (star > born || card->isManual()) {
        const bool rises =
            born == nobleStars && star > born && card->getJie() != lastRank && star != lastStar;
        return rises ? QIANGHUA_FLOW_ADVANCE : QIANGHUA_FLOW_NONE;
    }
    const bool learns = card->getCardLevel() < getMaxLevelByStar(star);
    if (star < 3) return learns ? QIANGHUA_FLOW_ENHANCE : QIANGHUA_FLOW_NONE;
    // With four stars and 2 of 4 rebirths, level 35 leads to learning and level 60 to the next
    // rebirth. With all 4 done, level 35 is learning towards the star, and level 60 leaves just
    // the star.
    if (card->getReBirthCount() == getMaxReBirthCountByStar(born))
        return learns ? QIANGHUA_FLOW_ENHANCE_REBORN : QIANGHUA_FLOW_STAR_UP;
    return learns ? QIANGHUA_FLOW_ENHANCE : QIANGHUA_FLOW_REBIRTH;
}

bool WjwPublic::canLearn(const CardModel* card) {
    const auto flow = QiangHuaFlow(card);
    return flow == QIANGHUA_FLOW_ENHANCE || flow == QIANGHUA_FLOW_ENHANCE_REBORN;
}

// One reason is enough: a general of three stars at level 20 is precious even where fromStars is
// 4. Manuals are not, whatever their stars.
bool isPrecious(const CardModel& card, int fromStars) {
    constexpr int wellTrained = 20;
    return !card.isManual() && (card.getStarLevel() >= fromStars || card.getCardLevel() >= wellTrained ||
                                card.getReBirthCount() > 0);
}

int countPrecious(const ModelMap<CardModel>& cards, const std::vector<int>& ids, int fromStars) {
    return static_cast<int>(std::count_if(ids.begin(), ids.end(), [&](int id) {
        const auto card = cards.find(id);
        return card != cards.end() && isPrecious(*card->second, fromStars);
    }));
}

std::string askingFor(const std::string& question, const ModelMap<CardModel>& cards,
                      const std::vector<int>& ids, int fromStars) {
    constexpr int most = 3;
    std::string names;
    int count = 0;
    for (const int id : ids) {
        const auto card = cards.find(id);
        if (card == cards.end() || !isPrecious(*card->second, fromStars)) continue;
        // The fourth precious general ends the list: of five, three are named and dots stand for
        // the others. If there are none, the question comes back unchanged.
        if (++count > most) return question + "\n" + markedUp(names + ", ...", 20, look::golden);
        names += (names.empty() ? "" : ", ") + card->second->getCardName() + " (" +
                 levelText(card->second->getCardLevel()) + ")";
    }
    return names.empty() ? question : question + "\n" + markedUp(names, 20, look::golden);
}
