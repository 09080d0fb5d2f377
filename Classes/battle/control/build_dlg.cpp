/*
 * Opens a plate beside a building with what can be done there: recruit troops at a key building,
 * build on empty land, or destroy what stands. init first collects the offers and then lays them
 * out, because the plate's width depends on their number. checkRes later enables or greys the
 * buttons by asking refusal, and a touch asks it again to either take an offer or explain why not.
 * Taking an offer or touching outside the plate closes the dialog.
 */
#include "Classes/battle/control/build_dlg.h"

#include "Classes/UI/components/screen_parts.h"
#include "Classes/battle/view/pop_ups.h"
#include "Classes/battle/view/store_colours.h"
#include "Classes/config/qx_res_mgr.h"
#include "Classes/guide/qx2_guide_manager.h"
#include "Classes/model/game_global.h"
#include "Classes/model/qx_player.h"
#include "Classes/model/qx_soldier_data_config.h"
#include "engine/action/actions.h"
#include "engine/anim/animation.h"
#include "engine/app/director.h"
#include "engine/base/notices.h"
#include "engine/render/nine_slice.h"
#include "engine/ui/control.h"

using namespace engine;

namespace {

constexpr float step = 84, margin = 14, height = 222, narrowest = 230;
constexpr float besideBuilding = 96, topRoom = 80, bottomRoom = 110;
constexpr Colour nameColour = {240, 226, 196};

QXPlayer& player() { return GameGlobal::instance()->players[OWNER_PLAYER]; }

std::string picture(const std::string& name) {
    constexpr int folder = 102;
    return QXResouce_GetResoucePath(folder) + name;
}

}  // namespace

bool BuildDlg::init(Building& building, Vec2 at) {
    building_ = &building;
    if (building_->isKey())
        offerTroops();
    else if (building_->type() == BUILD_EMPTY_LAND)
        offerBuildings();
    else
        offerDestruction();
    layOut(at);
    setTouchPriority(Control::defaultPriority);
    setTouchEnabled(true);
    return true;
}

void BuildDlg::offer(Offer offer) { offers_.push_back(std::move(offer)); }

void BuildDlg::offerTroops() {
    Battle& battle = building_->battle();
    for (int type = 0; type < QXPlayer::soldierTypes; ++type) {
        if (!building_->canRecruit(type)) continue;
        const CardModel* general = player().getCanRecruitCard(type);
        QXPlayer::Lock& lock = player().soldierLock(type);
        // A type without a single card in the fight is treated as locked too.
        const bool locked = lock.locked || player().fightCards()[type].cards().empty();
        // Locked types aren't weighed, so they can't be marked as the strongest, and their power
        // of 0 keeps the power and leader off the plate.
        const int power = locked ? 0 : weigh(type, general);
        offer({type, QXSoldierDataConfig::getName(player().getSoldierID(type)),
               QXSoldierDataConfig::getRIconFile(type, player(), QXSoldierDataConfig::green),
               QXSoldierDataConfig::getRIconFile(type, player(), QXSoldierDataConfig::grey),
               battle.recruitCost(type), locked, lock.takeNotice(),
               [this, type] { building_->battle().recruit(*building_, type); }});
        // Filled in on the entry just added, so nothing may be offered between these lines.
        offers_.back().power = power;
        if (power > 0 && general) offers_.back().leader = general->getName();
    }
}

// Returns the power of the general and his squad together, and on the way remembers the strongest
// type so far. Without a general his own share is 0. With 120, 150 and 150 the second type stays
// the strongest, since an equal doesn't replace it.
int BuildDlg::weigh(int type, const CardModel* general) {
    const int power =
        (general ? general->getPowerNum() : 0) + QXSoldierDataConfig::getSquadPower(type, player(), general);
    if (power > power_) {
        power_ = power;
        strongest_ = type;
    }
    return power;
}

void BuildDlg::offerBuildings() {
    constexpr struct {
        int type;
        const char *picture, *greyPicture;
    } choices[] = {{BUILD_CAMP, "jzbingying.png", "jzbingying_gray.png"},
                   {BUILD_WELL, "jzbaguatai.png", "jzbaguatai_gray.png"}};
    for (const auto& choice : choices) {
        QXPlayer::Lock& lock = player().buildingLock(choice.type);
        // A cost of 0 leaves the price off the plate. The action copies the type, as the loop's
        // variable is gone when the button is pressed.
        offer({choice.type, QXBuildConfig::getName(choice.type), picture(choice.picture),
               picture(choice.greyPicture), 0, lock.locked, lock.takeNotice(),
               [this, type = choice.type] { building_->battle().build(*building_, type); }});
    }
}

void BuildDlg::offerDestruction() {
    constexpr int destroy = 4;
    const std::string hammer = picture("mapitem_emptyicon.png");
    // The same picture serves for both states, so this offer looks alike whether enabled or not.
    offer({destroy, gameText("BUILD_DESTORY"), hammer, hammer, 0, false, false,
           [this] { building_->battle().destroy(*building_); }});
}

// Towards the middle of the window, where there is room.
void BuildDlg::layOut(Vec2 at) {
    const Size window = director().windowSize();
    // Three offers need 3 * 84 + 28 = 280 pixels; a single one would need 112 and gets the minimum
    // of 230.
    const float width = std::max(step * static_cast<float>(offers_.size()) + 2 * margin, narrowest);
    const bool opensRight = at.x <= window.width / 2;
    plate_ = NineSlice::create(picture("plate.png"));
    // If the picture can't be loaded, a plain node takes its place, so the buttons still have a
    // parent and touches a box to be tested against.
    if (!plate_) plate_ = Node::create();
    plate_->setContentSize({width, height});
    plate_->setAnchor({});
    // For a building at x 300 in a window 1024 wide the plate starts at 396; at x 800 with a width
    // of 280 it starts at 424. Its bottom is kept between 110 and the window's height less 302, so
    // the window must be at least 412 high for the clamp to have a valid range.
    plate_->setPosition({opensRight ? at.x + besideBuilding : at.x - besideBuilding - width,
                         std::clamp(at.y - height / 2, bottomRoom, window.height - topRoom - height)});
    addChild(plate_);
    addText(plate_, building_->getName(), {width / 2, height - 22}, {20, nameColour});
    // Centres the row: three offers on a plate of 280 stand at 56, 140 and 224.
    const float first = (width - step * static_cast<float>(offers_.size() - 1)) / 2;
    for (size_t i = 0; i < offers_.size(); ++i)
        addOffer(offers_[i], {first + step * static_cast<float>(i), 128});
    addYields({width / 2, 24});
    // Only now, since it works on the buttons made in the loop above.
    checkRes();
}

void BuildDlg::addOffer(Offer& offer, Vec2 at) {
    // The button is kept in the offer for checkRes and touchEnded. Its callback holds a copy of
    // the action and so doesn't depend on the list of offers.
    offer.button = addButton(plate_, {offer.picture.c_str(), at, offer.tag},
                             [this, take = offer.take] { this->take(take); });
    const Vec2 middle = Rect({}, offer.button->contentSize()).centre();
    // Tags are soldier types only at a key building. Elsewhere they stand for other things, and an
    // equal number would mark the wrong offer.
    if (offer.tag == strongest_ && building_->isKey())
        addPicture(offer.button, {picture("zuiqiang.png").c_str(), middle});
    addText(plate_, offer.name, at - Vec2{0, 58}, {14, nameColour});
    if (offer.food > 0) {
        addPicture(plate_, {picture("mapitem_cost.png").c_str(), at - Vec2{0, 38}, noTag, 1});
        addPicture(plate_, {picture("jialiangshi.png").c_str(), at - Vec2{15, 38}, noTag, 1});
        addText(plate_, std::to_string(offer.food), at + Vec2{10, -38}, {17, foodColour})->setZ(2);
    }
    if (offer.power > 0) {
        addPicture(plate_, {picture("zhanli.png").c_str(), at + Vec2{0, 44}, noTag, 1});
        addText(plate_, std::to_string(offer.power), at + Vec2{0, 44}, {15, nameColour})->setZ(2);
        shrinkToFit(addText(plate_, offer.leader, at - Vec2{0, 75}, look::heading.sized(14)), step - 6);
    }
    if (offer.locked || offer.unlockedNow) {
        Sprite* lock = addPicture(offer.button, {picture("ui_icon_lock.png").c_str(), middle, noTag, 1});
        if (offer.unlockedNow) {
            // For something just unlocked the still picture gives way to the opening animation. If
            // that can't be loaded, no lock is shown.
            lock->removeFromParent();
            if (Animation* unlock = Animation::create(picture("anim_icon_unlock.sam"))) {
                unlock->setPosition(middle);
                unlock->playSection("suodonghua");
                offer.button->addChild(unlock, 1);
            }
        }
    }
}

// What the building brings each second, and how many troops it feeds; on free land, what it would.
void BuildDlg::addYields(Vec2 at) {
    struct Yield {
        const char* picture;
        int amount;
        Colour colour;
    };
    const std::vector<Yield> yields =
        building_->type() == BUILD_EMPTY_LAND
            ? std::vector<Yield>{{"jiabudui.png", QXBuildConfig::getCapacity(BUILD_CAMP), troopsColour},
                                 {"jiafali.png",
                                  QXBuildConfig::getMana(BUILD_WELL, building_->battle().setup().mode),
                                  manaColour}}
            : std::vector<Yield>{{"jialiangshi.png", building_->getFood(), foodColour},
                                 {"jiafali.png", building_->getMana(), manaColour},
                                 {"jiabudui.png", building_->getCapacity(), troopsColour}};
    const float apart = building_->type() == BUILD_EMPTY_LAND ? step : 70;
    // Starts half a row to the left, and 14 more because each text stands 28 pixels to the right
    // of its picture. Three yields around x 140 put the pictures at 56, 126 and 196.
    float x = at.x - apart * static_cast<float>(yields.size() - 1) / 2 - 14;
    for (const Yield& yield : yields) {
        addPicture(plate_, {picture(yield.picture).c_str(), {x, at.y}});
        addText(plate_, "+" + std::to_string(yield.amount), {x + 28, at.y}, {18, yield.colour});
        x += apart;
    }
}

// Gives the name of the text that says why an offer can't be had, or null if it can. A lock
// outweighs other reasons. A camp is judged by whether it may be destroyed, and other buildings
// that aren't key, free land included, refuse nothing more; only recruiting goes on to the switch.
const char* BuildDlg::refusal(const Offer& offer) const {
    const Battle& battle = building_->battle();
    if (offer.locked) return "PVE_LOCKED";
    if (building_->type() == BUILD_CAMP) return battle.canDestroy(*building_) ? nullptr : "TIP_CAPA_INVALID";
    if (!building_->isKey()) return nullptr;
    switch (battle.whyNotRecruit(*building_, offer.tag)) {
        case Refusal::none:
            return nullptr;
        case Refusal::noGeneral:
            return "PVE_NO_GENERAL";
        case Refusal::noSupply:
            return player().checkEmptyLand() ? "TXT_TIP_USE_EMPTY" : "TXT_CANNOTRECUIT";
        case Refusal::noFood:
            return "PVE_NO_FOOD";
        case Refusal::locked:
            // Leaves the switch for the common answer at the end.
            break;
    }
    return "PVE_LOCKED";
}

void BuildDlg::checkRes() {
    for (const Offer& offer : offers_) {
        const bool can = !refusal(offer);
        offer.button->setEnabled(can);
        offer.button->setBackGroudImage(can ? offer.picture : offer.greyPicture);
    }
}

Rect BuildDlg::getMenuRect(int tag) const {
    const Node* button = plate_->childByTag(tag);
    // A tag without a button gives the whole plate, so the caller gets a usable rectangle in
    // either case.
    return (button ? button : plate_)->worldBox();
}

void BuildDlg::onEnter() {
    Layer::onEnter();
    // Lets others have the buttons checked again while the dialog is open. onLeave has to end
    // this, as the callback uses this object.
    notices().observe(this, "NOTIFY_BLDDLG_CHECK", [this](const Payload&) { checkRes(); });
}

void BuildDlg::onLeave() {
    notices().ignoreAll(this);
    Layer::onLeave();
}

void BuildDlg::take(const std::function<void()>& action) {
    // Removing the dialog may drop the last reference to it, yet the action still reads its
    // building. This reference keeps it alive until the action is done.
    const Ref<BuildDlg> hold = this;
    removeFromParent();
    QX2GuideManager::getInstance()->trigged("click_rect");
    action();
}

bool BuildDlg::touchBegan(Touch* touch) {
    if (!plate_->worldBox().contains(touch->location())) {
        // A touch outside closes the dialog without taking an offer, and is reported as not taken.
        removeFromParent();
        return false;
    }
    return true;
}

// The name and price below a picture belong to it; and who cannot have it learns why.
void BuildDlg::touchEnded(Touch* touch) {
    for (const Offer& offer : offers_) {
        // Only the horizontal distance counts, so each offer owns a column 42 pixels to either
        // side: around 140 it runs from 98 to 182. A touch exactly on a shared border goes to the
        // earlier offer.
        if (std::abs(plate_->toNode(touch).x - offer.button->position().x) > step / 2) continue;
        // Asked afresh instead of trusting how the button looks, since the state of the battle may
        // have changed since the last check.
        if (const char* reason = refusal(offer))
            explain(reason);
        else
            take(offer.take);
        return;
    }
}

void BuildDlg::explain(const char* nameOfText) {
    const bool feedsNoMore = building_->isKey() && !player().checkCapacity();
    // Called whenever a key building's player has no capacity left, even if the text shown gives
    // another reason. The callback is optional.
    if (feedsNoMore && noCapacity_) noCapacity_();
    // Over the plate, so that its own words stay readable.
    const Rect plate = plate_->worldBox();
    // The words hang on the dialog's parent, not on the dialog, which stays open so that another
    // offer can be chosen.
    warn(parent(), nameOfText, {plate.centre().x, plate.top() - 35});
}
