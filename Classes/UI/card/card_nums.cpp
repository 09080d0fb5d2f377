/*
 * Shows a number of cards against the room for them, either the player's own or numbers handed in
 * from outside. Which of the two it is gets settled in init, by whether told_ is set, and decides
 * which events the node listens to. Every change ends in show, which writes the text anew.
 */
#include "Classes/UI/card/card_nums.h"

#include "Classes/UI/components/screen_parts.h"
#include "Classes/model/model_mgr.h"
#include "Classes/net/on_reply.h"
#include "Classes/proto/RoleInfo.pb.h"
#include "Classes/util/front.h"

namespace {

constexpr int expandTag = 110, cardRoom = 3;
constexpr engine::Vec2 backgroundAt{50, 0}, iconAt{0, 0}, expandAt{160, 0}, textAt{30, 10};
constexpr float textWidth = 120;

// The room is asked for with the player's level, so a change of level can alter it as well as a
// change of cards.
CardNumsData ownCards() {
    ModelMgr* models = ModelMgr::instance();
    return {static_cast<int>(models->getMapCardModel().size()),
            models->getCurPackages(CONTAINER_CARD, models->getUserInfoByKey(ACTOR_PROP_LEVEL))};
}

}  // namespace

CardNums* CardNums::create(std::optional<CardNumsData> told, bool canExpand) {
    return engine::make<CardNums>(told, canExpand);
}

bool CardNums::init(std::optional<CardNumsData> told, bool canExpand) {
    told_ = told;
    addPicture(this, {"ui/public/kapianshuliang.png", backgroundAt});
    addPicture(this, {"ui/public/kapianshuliang_icon.png", iconAt});
    if (canExpand)
        expand_ =
            addButton(this, {"ui/public/btn_cardpkgex.png", expandAt, expandTag}, [this] { buyRoom(); });
    text_ = addMarkup(this, {}, textAt, textWidth);
    roleInfoChange();
    // Told numbers change only through this notice. The player's own events are left out, since
    // they say nothing about somebody else's numbers.
    if (told_) {
        onNotice(this, "NOTIFY_CARDNUM_UPDATEINFO", &CardNums::tell);
        return true;
    }
    onReply<MessageId::ObjectPropUpdate>(this, &CardNums::playerChanged);
    onNotice(this, "NOTIFY_CARD_GONE", &CardNums::cardGone);
    return true;
}

// The numbers are kept as well as shown, so that a later roleInfoChange draws them again.
void CardNums::tell(const CardNumsData& numbers) {
    told_ = numbers;
    show(numbers);
}

// Without canExpand there is no button, and the call does nothing.
void CardNums::setBtnPritory(int priority) {
    if (expand_) expand_->setHandlerPriority(priority);
}

void CardNums::roleInfoChange() { show(told_ ? *told_ : ownCards()); }

// A full bag is not yet too full: 50 of 50 stays white, while 51 of 50 turns the 51 red. The
// capacity is white in both cases.
void CardNums::show(const CardNumsData& numbers) {
    const std::string count = numbers.count > numbers.capacity ? "255,0,0" : "255,255,255";
    text_->setText("<f c=" + count + " s=20 u=0 />" + std::to_string(numbers.count) +
                   "<f c=255,255,255 s=20 u=0 />/" + std::to_string(numbers.capacity));
}

void CardNums::buyRoom() {
    if (visible()) engine::openScreen(screens::currencyExchange, {cardRoom});
}
