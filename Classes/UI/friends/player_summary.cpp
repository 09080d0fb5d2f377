/*
 * Builds a panel with empty texts once and fills them in refresh, from the player's properties and
 * the friend list. refresh runs at the end of init, on each property update and whenever the
 * friend views call it, so it has to cope with data that has not arrived yet.
 */
#include "Classes/UI/friends/player_summary.h"

#include "Classes/UI/components/page.h"
#include "Classes/UI/components/role_head.h"
#include "Classes/model/game_global.h"
#include "Classes/model/model_mgr.h"
#include "Classes/net/friend_requests.h"
#include "Classes/net/on_reply.h"
#include "Classes/proto/ActorCommonPart.pb.h"
#include "Classes/proto/RoleInfo.pb.h"

namespace {

constexpr engine::Vec2 headAt{156, 318}, nameAt{156, 236}, friendsAt{156, 48};
constexpr float firstRow = 186, rowStep = 40, left = 30, right = 282, nameRoom = 270;
// The order ties each caption to the value of the same index in refresh, and values_ has room for
// exactly these three.
constexpr const char* captions[] = {"UI_MAIN_CITY_00", "UI_FRIEND_ZHANGLI", "UI_FRIEND_TODAY"};

}  // namespace

bool PlayerSummary::init() {
    setContentSize(size);
    addPanel(this, engine::Rect({}, size).centre(), size, PanelKind::parchment);
    head_ = RoleHead::createWithHeadId(1);
    head_->setPosition(headAt);
    addChild(head_);
    name_ = addText(this, {}, nameAt, look::paperHeading);
    float y = firstRow;
    // The rows come to stand at y 186, 146 and 106.
    for (size_t i = 0; i < std::size(captions); ++i, y -= rowStep) {
        addLeftText(this, gameText(captions[i]) + ":", {left, y}, look::paper);
        values_[i] = addText(this, {}, {right, y}, look::paper);
        // Anchored at the right edge, so that numbers of any length end at x 282.
        values_[i]->setAnchor({1, 0.5f});
    }
    friends_ = addText(this, {}, friendsAt, look::paperHeading.sized(22));
    refresh();
    onReply<MessageId::ObjectPropUpdate>(this, &PlayerSummary::changed);
    return true;
}

void PlayerSummary::refresh() {
    // Before the properties have arrived the texts stay as they are.
    if (models().getUserInfo()->proparr_size() == 0) return;
    // The property packs several bytes into one number; byte 0 is the head.
    head_->setHeadId(ModelMgr::getByteValue(attribute(ACTOR_PROP_LOOK), 0));
    name_->setText(models().getUserInfo()->actorname());
    // Follows setText, because the shrinking depends on the width of the new name.
    shrinkToFit(name_, nameRoom);
    const int values[] = {attribute(ACTOR_PROP_LEVEL), global().getPowerNum(),
                          attribute(ACTOR_PROP_FRIENDS_TODAY)};
    for (size_t i = 0; i < std::size(values); ++i) values_[i]->setText(std::to_string(values[i]));
    friends_->setText(gameText("UI_FRIEND_MAX") + ' ' + std::to_string(models().getFriendList().size()) +
                      '/' + std::to_string(FriendControler::mostFriends));
}
