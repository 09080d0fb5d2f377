/*
 * Announces the season with a poster, a short list of the best players and buttons that lead to
 * the arena and to the rankings. The window is built with an empty list; entering it asks the
 * servers for the ranks and the player's own standing, and the replies fill in the rest.
 */
#include "Classes/UI/season/qx_arena_points_pop_img_layer.h"

#include "Classes/UI/components/page.h"
#include "Classes/UI/ladder/record_text.h"
#include "Classes/config/qx_res_mgr.h"
#include "Classes/model/arena.h"
#include "Classes/net/on_reply.h"
#include "Classes/net/send.h"
#include "Classes/proto/Pvp.pb.h"
#include "Classes/script/qx_lua_call_cpp.h"
#include "engine/io/files.h"

namespace {

constexpr engine::Size windowSize{900, 600};
// Serves both as the end of the range asked for and as the limit on rows drawn.
constexpr int best = 10;

// A season may come with one of its own.
std::string poster() {
    constexpr char name[] = "points_popimg.jpg";
    const auto group = static_cast<unsigned>(QXLuaCallCpp::getArenaPointResID());
    // The group's path is looked up only if the group has a version path. If the picture is not
    // found there, ui/arena/points_popimg.jpg is used.
    const std::string own = QXResMgr::getVerPath(group).empty()
                                ? std::string()
                                : QXResMgr::instance()->getLuaOrCppGroupPath(group, name);
    return engine::files().exists(own) ? own : std::string("ui/arena/") + name;
}

}  // namespace

bool QXArenaPointsPopImgLayer::init() {
    constexpr engine::Vec2 pictureAt{300, 306}, listAt{736, 306}, captionAt{736, 484};
    constexpr engine::Size listSize{280, 408};
    constexpr float buttonsY = 52;
    QXBlockTouchLayer::init();
    window_ = addWindow(this, windowSize, gameText("ARENA_SEASON"));
    // The temporary string lives until the whole call is over, so the pointer is good for
    // addPicture.
    addPicture(window_, {poster().c_str(), pictureAt});
    addPanel(window_, listAt, listSize, PanelKind::parchment);
    addText(window_, gameText("SEASON_TOP"), captionAt, look::paperHeading);
    // Holds nothing but the rows, so that having children means the list is already filled.
    ranks_ = engine::Node::create();
    window_->addChild(ranks_);
    addButton(window_, {"ui/arena/btn_chakanjiangli.png", {160, buttonsY}}, [] {
        arena().setArenaPopImgFlag(false);  // the arena opens with the season's rewards
        goBackTo(screens::pointsArena);
    });
    addButton(window_, {"ui/arena/chakanpm.png", {450, buttonsY}},
              [this] { openOrTell(screens::pointsRanks, {myRank_}); });
    addButton(window_, {"ui/arena/shangqipaiming.png", {740, buttonsY}},
              [] { openOrTell(screens::lastPointsRanks); });
    onReply<MessageId::SeasonRanks>(this, &QXArenaPointsPopImgLayer::ranksArrived);
    onReply<MessageId::SelfPVPInfo>(this, &QXArenaPointsPopImgLayer::standingArrived);
    return true;
}

// Asks on every entry. The handlers were registered in init, before any answer can come.
void QXArenaPointsPopImgLayer::onEnter() {
    QXBlockTouchLayer::onEnter();
    GetRank request;
    request.set_head(0);
    request.set_end(best);
    sendMessage(MessageId::GetSeasonRank, &request);
    sendMessage(MessageId::AskSelfPVPInfo);
}

void QXArenaPointsPopImgLayer::standingArrived(const SelfPVPInfo& standing) {
    // A negative rank is kept as 0.
    myRank_ = std::max(0, standing.rankid());
}

// Later ones are for the list that lies over it.
void QXArenaPointsPopImgLayer::ranksArrived(const GetRankRes& page) {
    constexpr engine::Vec2 first{620, 446};
    constexpr float step = 35, nameAt = 46, levelAt = 176, room = 122;
    // An answer without players leaves the node empty, so the next one can still fill it.
    if (!ranks_->children().empty()) return;
    for (int i = 0; i < std::min(page.rankinfos_size(), best); ++i) {
        const RankInfo& player = page.rankinfos(i);
        // Rows go down from 446 in steps of 35, which puts the tenth at 446 - 315 = 131.
        const engine::Vec2 at = first - engine::Vec2{0, step * static_cast<float>(i)};
        addLeftText(ranks_, std::to_string(placeOf(player.rank())), at, look::paperHeading.sized(20));
        // A name starts at 46 and may be 122 wide, so it ends by 168, just before the level at
        // 176.
        shrinkToFit(addLeftText(ranks_, player.name(), at + engine::Vec2{nameAt, 0}, look::paper), room);
        addLeftText(ranks_, levelText(player.level()), at + engine::Vec2{levelAt, 0}, look::paper.sized(18));
    }
}
