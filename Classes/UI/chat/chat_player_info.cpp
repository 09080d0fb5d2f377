/*
 * Shows one player in a window over the chat, with buttons for mail, friendship, his own screen
 * and whispering. init lays out the window, has addPlayer draw the head and the rows, and gives
 * the buttons their deeds. A deed that goes through act closes the window first and then runs; a
 * refusal only pops a tip and leaves the window open.
 */
#include "Classes/UI/chat/chat_player_info.h"

#include "Classes/UI/components/page.h"
#include "Classes/UI/components/role_head.h"
#include "Classes/model/model_mgr.h"
#include "Classes/model/server_list.h"
#include "Classes/net/friend_requests.h"
#include "Classes/net/send.h"
#include "Classes/proto/ClientUserModel.pb.h"
#include "Classes/proto/Friend.pb.h"

namespace {

constexpr engine::Size paperSize{620, 400};

void removeFriend(int id) {
    DelFriendReq request;
    request.set_actorid(id);
    sendMessage(MessageId::DelFriendReq, &request);
}

}  // namespace

bool ChatPlayerInfo::init(const Friend& player, std::function<void()> whisper) {
    constexpr float leftColumn = 190, rightColumn = 430, upper = 124, lower = 58;
    QXBlockTouchLayer::init();
    engine::Node* paper = addWindow(this, paperSize, player.actorname(), PanelKind::parchment);
    addPlayer(paper, player);
    const int id = player.actorid();
    const std::string name = player.actorname();
    // Both are settled when the window is built, and the buttons hold copies: a friendship that
    // changes meanwhile alters neither the picture nor the deed.
    const bool isSelf = id == savedLogin().nroleid(), isFriend = FriendControler::find(id);
    addButton(paper, {"ui/chat/fayoujian.png", {leftColumn, upper}}, [=] {
        if (isSelf) return popTip(gameText("CHAT_SEND_MAIL_ERROR_1"));
        act([name] { openOrTell(screens::writeMail, {name}); });
    });
    addButton(paper, {isFriend ? "ui/chat/shanchuhaoyou.png" : "ui/chat/jiahaoyou.png", {rightColumn, upper}},
              [=] { act([=] { isFriend ? removeFriend(id) : FriendControler::addFriend(id, true); }); });
    addButton(paper, {"ui/chat/chakanzhenrong.png", {leftColumn, lower}},
              [=] { act([id] { openOrTell(screens::player, {id}); }); });
    // The test for oneself comes before the one for friends, so the player's own line gets its own
    // tip whatever the friend list says.
    addButton(paper, {"ui/chat/siliaoan.png", {rightColumn, lower}}, [=] {
        if (isSelf) return popTip(gameText("CHAT_PRIVATE_CHAT_ERROR_1"));
        if (!isFriend) return popTip(gameText("CHAT_PRIVATE_CHAT_ERROR_2"));
        act(whisper);
    });
    return true;
}

void ChatPlayerInfo::addPlayer(engine::Node* paper, const Friend& player) {
    constexpr engine::Vec2 headAt{120, 244}, vipAt{120, 180};
    constexpr float captionX = 210, valueX = 330, firstY = 282, step = 38, room = 250;
    const int ownHead = ModelMgr::getByteValue(attribute(ACTOR_PROP_LOOK), 0);
    // An icon id of 0 counts as none, and the player's own head takes its place.
    RoleHead* head = RoleHead::createWithHeadId(player.iconid() ? player.iconid() : ownHead);
    head->setPosition(headAt);
    paper->addChild(head);
    if (player.viplevel() > 0)
        addPicture(paper, {("ui/chat/vip" + std::to_string(player.viplevel()) + ".png").c_str(), vipAt});
    // Ranks arrive counted from zero: 0 is shown as 1. A missing rank becomes 0 here, which the
    // row below turns into "--".
    const int place = player.has_ladderrank() ? player.ladderrank() + 1 : 0;
    const struct {
        const char* caption;
        std::string value;
    } rows[] = {{"UI_MAIN_CITY_00", std::to_string(player.level())},
                {"CHAT_RANK", place > 0 ? std::to_string(place) : "--"},
                {"CHAT_GUILD", player.gangname().empty() ? "--" : player.gangname()}};
    float y = firstY;
    for (const auto& row : rows) {
        addLeftText(paper, gameText(row.caption) + ":", {captionX, y}, look::paper);
        shrinkToFit(addLeftText(paper, row.value, {valueX, y}, look::paper), room);
        y -= step;
    }
}

void ChatPlayerInfo::act(const std::function<void()>& deed) {
    // The copy is needed: whisper lives inside a button of this window, and removing the window
    // may destroy both. After that line no member may be touched.
    const auto kept = deed;
    removeFromParent();
    kept();
}
