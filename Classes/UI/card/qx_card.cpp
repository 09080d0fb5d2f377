/*
 * Draws a general's card from its model and keeps the parts of his strength as separate figures. A
 * new model, chip, soldier, fight flag, preview level or picture leads to redraw, which empties
 * face_ and builds it again, so nothing put there from elsewhere lasts. Highlight and grey are
 * kept as flags, and shade lays them on after each drawing. The figures of strength don't reach
 * the card's face by themselves: the dynamic sums have to be written to the model, and setShowInfo
 * called.
 */
#include "Classes/UI/card/qx_card.h"

#include <algorithm>

#include "Classes/UI/card/card_art.h"
#include "Classes/UI/card/qx_card_detail.h"
#include "Classes/UI/components/qx_anim_layers.h"
#include "Classes/UI/components/screen_parts.h"
#include "Classes/config/qx_res_mgr.h"
#include "Classes/model/ai_hero.h"
#include "Classes/model/chip_model.h"
#include "Classes/model/qx_soldier_data_config.h"
#include "engine/action/actions.h"
#include "engine/render/canvas.h"
#include "engine/render/shader.h"

namespace {

constexpr int cardPriority = -130;
constexpr engine::Size usualSize{300, 420};  // while the pictures of frames are on their way

constexpr engine::Vec2 lowerLeft{0, 0}, upperLeft{0, 1}, lowerRight{1, 0}, centre{0.5f, 0.5f};
// Later names lie over earlier ones. The veil of a chip covers art and frame, while name, marks,
// stars and badges stay clear above it.
enum Depth { artDepth, frameDepth, maskDepth = 3, nameDepth, markDepth, starDepth, badgeDepth };

// The frame has places for the numbers.
constexpr engine::Vec2 levelAt{37, 331}, damageAt{58, 40}, hitPointsAt{182, 40};
constexpr engine::Vec2 nameAt{150, 86}, rebirthsAt{14, 118}, rankAt{286, 120}, inLineAt{150, 354};
constexpr int mostStars = 7;
constexpr float levelSize = 30, numberSize = 35, damageRoom = 80, hitPointsRoom = 96, gainSize = 20,
                gainAbove = 26;
constexpr engine::Colour gainColour = look::green;

std::string frameFor(int stars) {
    return sharedFile(cardsGroup, stars >= 5 ? "kuang03.png" : stars == 4 ? "kuang02.png" : "kuang01.png");
}

std::string numberOr(int number, const char* unknown) {
    return number < 1 ? unknown : std::to_string(number);
}

// Whole numbers drop the rest: a base of 250 at 150 thousandths gives 250 + 37 = 287.
int withRates(int base, int rates) { return base + base * rates / 1000; }

}  // namespace

QXCard* QXCard::create(CardModel* card, Look look) {
    return card ? engine::make<QXCard>(card, look) : nullptr;
}

// A null model gives a null card. The card stays empty until inView draws it.
QXCard* QXCard::createAICard(int heroId) { return create(::createAICard(heroId), {false}); }

QXCard* QXCard::createModelCard(int modelId, bool now) {
    if (modelId <= 0) return nullptr;
    // The reference made here ends with the call; from init on, card_ keeps the model alive.
    return create(engine::Ref<CardModel>::adopt(new CardModel(modelId)), {now, true});
}

QXCard* QXCard::createChip(ChipModel* chip, bool now) {
    // Made out of view even if it is wanted now, so that setChipModel draws nothing yet and inView
    // draws the face once, with its veil.
    QXCard* card = chip ? create(chip->getCardModel(), {false, now}) : nullptr;
    if (!card) return nullptr;
    card->setChipModel(chip);
    if (now) card->inView(true);
    return card;
}

QXCard* QXCard::createChip(int chipModelId, bool now) {
    if (chipModelId <= 0) return nullptr;
    return createChip(engine::Ref<ChipModel>::adopt(new ChipModel(chipModelId)), now);
}

bool QXCard::init(CardModel* card, Look look) {
    if (!QXTouchAbleSprite::init(frameFor(1), {})) return false;
    // Marks and stars are placed from the upper edge, and without a size they would land at the
    // lower one.
    if (contentSize() == engine::Size()) setContentSize(usualSize);
    setHandlerPriority(cardPriority);
    face_ = engine::Node::create();
    addChild(face_);
    look_ = look;
    // Draws nothing yet, as inView_ is still false; the face comes with the first inView.
    setData(card);
    if (look.now) inView(true);
    // Art comes under the number of its resource, names under that of the general.
    QXResMgr::registerNetResDownOKCallBack(this, [this](unsigned id) {
        const int arrived = static_cast<int>(id);
        if (running() && (arrived == card_->getModelId() || arrived == card_->getResIdToDownload())) redraw();
    });
    return true;
}

// The figures of strength stay those of the former model until initProperty is called again.
void QXCard::setData(CardModel* card) {
    card_ = card;
    redraw();
}

void QXCard::setChipModel(ChipModel* chip) {
    chip_ = chip;
    redraw();
}

void QXCard::initProperty() {
    setBaseDMG(card_->CalcDmgBaseValue());
    setBaseHP(card_->CalcHPBaseValue());
    setCGSAddDMGRate(card_->CalcDmgCGSValueRate());
    setCGSAddHPRate(card_->CalcHPCGSValueRate());
    setAssistBuffDMGRate(card_->CalcDmgAssistBuffValueRate());
    setAssistBuffHPRate(card_->CalcHPAssistBuffValueRate());
    setEquipDMG(card_->CalcDmgEquipValue());
    setEquipHP(card_->CalcHPEquipValue());
    setGemDMG(card_->CalcDmgGemValue());
    setGemHP(card_->CalcHPGemValue());
    propertiesKnown_ = true;
}

// Rates are added first and act on the base alone; equipment and gems come on top unchanged. A
// base of 1000 with rates of 100 and 150, 200 from equipment and 50 from gems makes 1250 + 250 =
// 1500.
int QXCard::getDynamicHp() const {
    return withRates(getBaseHP(), getAssistBuffHPRate() + getCGSAddHPRate()) + getEquipHP() + getGemHP();
}

int QXCard::getDynamicDmg() const {
    return withRates(getBaseDMG(), getAssistBuffDMGRate() + getCGSAddDMGRate()) + getEquipDMG() + getGemDMG();
}

void QXCard::setPrewViewShowInfo(const CardGrowth& later, int dmg, int hp) {
    // A copy, since others may hold the real model and must not see the preview. The card keeps
    // the copy, and getCardModel returns it, until setData gives it another.
    const auto shown = engine::Ref<CardModel>::adopt(new CardModel(*card_));
    shown->setCardLevel(later.level);
    shown->setStarLevel(later.star);
    shown->setReBirthCount(later.rebirths);
    shown->setJie(later.rank);
    shown->setDmg(dmg);
    shown->setMaxHP(hp);
    setData(shown);
}

void QXCard::startPreView(int level) {
    previewLevel_ = level;
    redraw();
}

void QXCard::setFightFlag(CardModel::FightFlag flag, int soldierId) {
    // Set before the assist rates are read, so that they come from a model that has the new flag.
    // Whoever else holds this model sees the flag too.
    card_->setFightFlag(flag);
    if (propertiesKnown_) {
        setAssistBuffDMGRate(card_->CalcDmgAssistBuffValueRate());
        setAssistBuffHPRate(card_->CalcHPAssistBuffValueRate());
    }
    soldierId_ = soldierId;
    redraw();
}

void QXCard::setSoldierID(int soldierId) {
    if (soldierId == soldierId_) return;
    soldierId_ = soldierId;
    redraw();
}

void QXCard::setHightLight(bool highlighted) {
    highlighted_ = highlighted;
    shade();
}

void QXCard::changeShader(bool grey) {
    grey_ = grey;
    shade();
}

// Grey goes over all parts first, then the highlight replaces the shader of the art alone. A card
// that is both has lit art in a grey frame; the other way round the grey pass would undo the
// highlight.
void QXCard::shade() {
    for (const auto& part : face_->children()) setGrey(part, grey_);
    if (art_ && highlighted_) art_->setShader(engine::shaders().find("QXShader_HighLight"));
}

// Draws face_ alone under the card's scale, so where the card stands doesn't matter. Null when no
// canvas can be made; a card out of view has an empty face and gives an empty picture.
engine::Texture* QXCard::switchToTexture2D() {
    const engine::Size shown{contentSize().width * scaleX() + 1, contentSize().height * scaleY() + 1};
    const engine::Ref<engine::Canvas> canvas = engine::Canvas::create(shown);
    if (!canvas) return nullptr;
    canvas->begin();
    face_->visit(engine::renderer(), engine::Affine::scaling(scaleX(), scaleY()));
    canvas->end();
    return canvas->texture();
}

// A card already in view is left as it is unless force asks for a fresh drawing.
void QXCard::inView(bool force) {
    if (inView_ && !force) return;
    inView_ = true;
    redraw();
}

void QXCard::outView(bool force) {
    if (!inView_ && !force) return;
    inView_ = false;
    // With inView_ false this only empties the face, so a card out of view holds its model but no
    // pictures.
    redraw();
}

engine::Node* QXCard::getDetail() { return QXCardDetail::create(card_); }

void QXCard::setOpacity(int opacity) {
    if (opacity == this->opacity()) return;
    QXScaleScrollViewCell::setOpacity(opacity);
    setOpacityOfAll(face_, opacity);
}

engine::Sprite* QXCard::add(const std::string& path, engine::Vec2 at, engine::Vec2 anchor, int z) {
    engine::Sprite* sprite = addPicture(face_, {path.c_str(), at, noTag, z});
    sprite->setAnchor(anchor);
    return sprite;
}

void QXCard::redraw() {
    face_->removeAllChildren();
    // It pointed to a child that has just been removed, and shade would use it if no new art is
    // made.
    art_ = nullptr;
    if (!inView_ || !card_) return;
    addArt();
    addMarks();
    addStars();
    addSoldiers();
    addName();
    if (look_.numbers) addNumbers();
    shade();
    // New parts don't know that the card is faded, and setOpacity returns early for an unchanged
    // value.
    if (opacity() < 255) setOpacityOfAll(face_, opacity());
}

void QXCard::addArt() {
    constexpr int noble = 5, lastRank = 4;
    const std::string path =
        QXResMgr::instance()->getZipGroupPath(static_cast<unsigned>(card_->getResIdToDownload()));
    // No path means that the art is not there yet. The card shows its frame without it, and the
    // listener from init redraws it on arrival.
    art_ = path.empty() ? nullptr : artSprite(path);
    if (art_) {
        art_->setAnchor(lowerLeft);
        face_->addChild(art_, artDepth);
    }
    engine::Sprite* frame = add(frameFor(card_->getStarLevel()), {}, lowerLeft, frameDepth);
    // Two ways to the glow: a general who began with 5 stars and now has 7, or rank 4 whatever his
    // stars. Ranks 1 to 3 get a badge in addMarks instead.
    const bool perfect = card_->getInitCardStarLevel() == noble && card_->getStarLevel() == mostStars;
    if (perfect || card_->getJie() == lastRank)
        playOver<RepeatSpeedSuperAnimLayer>(frame, sharedFile(effectsGroup, "effect/qixingbg/qixingbg.anim"),
                                            "7xing");
    if (chip_) add(sharedFile(cardsGroup, "cardchip_mask.png"), {}, lowerLeft, maskDepth);
}

void QXCard::addMarks() {
    constexpr float inset = 5;
    const engine::Size size = contentSize();
    const std::string nation = std::to_string(card_->getNation_id() > 0 ? card_->getNation_id() : 1);
    add(sharedFile(cardsGroup, "nation_icon_" + nation + ".png"), {inset, size.height - inset}, upperLeft,
        markDepth);
    if (card_->getJie() >= 1 && card_->getJie() <= 3)
        add(sharedFile(cardsGroup, "sj_" + std::to_string(card_->getJie()) + ".png"), rankAt, lowerRight,
            badgeDepth);
    if (look_.numbers && look_.lineUpMark && card_->getFightFlag() == CardModel::lineUp)
        add(sharedFile(cardsGroup, "chuzhanzhong.png"), inLineAt, centre, badgeDepth);
}

void QXCard::addStars() {
    constexpr float first = 78, below = 25;
    const int stars = std::min(card_->getStarLevel(), mostStars);
    // Seven stars stand closer together: the last is at 78 + 6 * 30 = 258, where a step of 34
    // would put it at 282, almost at the edge of a card 300 wide.
    const float step = stars < mostStars ? 34 : 30;
    for (int i = 0; i < stars; ++i)
        add(sharedFile(cardsGroup, "star.png"),
            {first + step * static_cast<float>(i), contentSize().height - below}, centre, starDepth);
}

void QXCard::addSoldiers() {
    constexpr float step = 45, scale = 0.8f, fromRight = 34, fromTop = 72;
    constexpr int additionsOfOne = 100, allSoldiers = 30;
    const std::vector<int>* additions = card_->getSkillIdByIndex(0);
    if (!additions) return;
    engine::Vec2 at{contentSize().width - fromRight, contentSize().height - fromTop};
    for (const int addition : *additions) {
        // The hundreds tell the soldier: 1203 is for soldier 12. One from 3000 to 3099 gives 30,
        // which is ringed whichever soldier is set, but like the others only after a rebirth.
        const int soldier = addition / additionsOfOne;
        const std::string icon = QXSoldierDataConfig::getCIconFile(soldier, QXSoldierDataConfig::green);
        add(icon, at, centre, markDepth)->setScale(scale);
        if (card_->getReBirthCount() > 0 && (soldier == soldierId_ || soldier == allSoldiers))
            add(sharedFile(troopsGroup, "soldier_selected.png"), at, centre, markDepth)->setScale(scale);
        at.y -= step;
    }
}

void QXCard::addName() {
    constexpr float nameScale = 0.56f, nameRoom = 303, rebirthScale = 1.5f;
    const std::string name =
        QXResMgr::instance()->getCardNamePath(static_cast<unsigned>(card_->getModelId()));
    if (name.empty()) return;
    engine::Sprite* plate = add(name, nameAt, centre, nameDepth);
    // Plates wider than about 541 shrink further to fit the room: 600 wide gives 303 / 600 =
    // 0.505. The lower bound of 1 prevents a division by zero when the picture has no width.
    plate->setScale(std::min(nameScale, nameRoom / std::max(plate->contentSize().width, 1.0f)));
    if (plate->texture()) plate->texture()->keepSmallerCopies();
    const std::string rebirths = card_->getCardNamePrefixSpritePath();
    if (!rebirths.empty()) add(rebirths, rebirthsAt, lowerLeft, nameDepth)->setScale(rebirthScale);
}

void QXCard::addNumbers() {
    const auto strength = [this](int number, engine::Vec2 at, float room) {
        engine::Label* label = addLeftText(face_, numberOr(number, "???"), at, {numberSize});
        shrinkToFit(label, room);
        label->setZ(badgeDepth);
    };
    addText(face_, numberOr(card_->getCardLevel(), "??"), levelAt, {levelSize})->setZ(badgeDepth);
    strength(card_->getDmg(), damageAt, damageRoom);
    strength(card_->getMaxHP(), hitPointsAt, hitPointsRoom);
    // A preview of level 45 on a card of level 40 shows five times the gain of one level. At or
    // below the card's level nothing blinks, which is why a preview of 0 ends it.
    const int levels = previewLevel_ - card_->getCardLevel();
    if (levels <= 0) return;
    addGain(levels * card_->getDmg_LevelUp(), damageAt);
    addGain(levels * card_->getHP_LevelUp(), hitPointsAt);
}

void QXCard::addGain(int gain, engine::Vec2 at) {
    constexpr float blink = 0.3f;
    engine::Label* label =
        addText(face_, "+" + std::to_string(gain), at + engine::Vec2{0, gainAbove}, {gainSize, gainColour});
    label->setAnchor({0, 0.5f});
    label->setZ(badgeDepth);
    // Blinks without end; the label goes with the next redraw, such as the one from stopPreView.
    label->runAction(
        engine::repeatForever(engine::sequence({engine::fadeOut(blink), engine::fadeIn(blink)})));
}

void removeFromStrip(QXScaleScrollView& strip, int dbId) {
    // Runs from the end because a removal moves the later cells down: with matches in cells 2 and
    // 3, going upwards would remove the first and step over the second. The cast is unchecked, so
    // each cell must be a card.
    for (int i = strip.getCellNum() - 1; i >= 0; --i)
        if (static_cast<QXCard*>(strip.getCellByIndex(i))->getCardModel()->getDBId() == dbId)
            strip.list_Remove(i);
}
