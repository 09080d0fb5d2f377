// Which pictures stand beside which screen.

#include <cstdlib>

#include "Classes/platform/wyx_plat_form_adapter.h"
#include "Classes/util/text.h"

namespace {

// A "%d" in a path is the screen's number, "%02d" the same with two digits.
struct Sides {
    const char *left, *right;
};

constexpr Sides plain{"shipei/iph/iph_allbg_1.jpg", "shipei/iph/iph_allbg_2.jpg"};
constexpr Sides sky{"shipei/iph/iph_meizhibg_1.jpg", "shipei/iph/iph_meizhibg_2.jpg"};
constexpr Sides loading{"ui/loading/loading_%02d_1.jpg", "ui/loading/loading_%02d_2.jpg"};
constexpr Sides roles{"shipei/chuangjianjuese_bg_1.jpg", "shipei/chuangjianjuese_bg_2.jpg"};
constexpr Sides ladder{"shipei/ladder_1.jpg", "shipei/ladder_2.jpg"};

constexpr struct {
    const char* scene;
    Sides sides;
} scenes[] = {
    {"MainCity", plain},
    {"WjwScene", plain},
    {"WuJiangWu", plain},
    {"GemMainLayer", plain},
    {"IllustratedHandbookScene", plain},
    {"GemScene", plain},
    {"BsUpgradeScene", plain},
    {"BsStrengScene", plain},
    {"BsInlayScene", plain},
    {"LoginScene", plain},
    {"CardHomeChooseScene", plain},
    {"QXChapterAutoFightLayer", sky},
    {"QXCardDetail", sky},
    {"QXSkillLayer", sky},
    {"QXArenaScene", sky},
    {"QXCardChooseLayer", {"shipei/iph/iph_buzhenbg_1.jpg", "shipei/iph/iph_buzhenbg_2.jpg"}},
    {"QXChapterLayer1", {"shipei/iph/iph_guankarkbg_1.jpg", "shipei/iph/iph_guankarkbg_2.jpg"}},
    {"QXChapterLayer2", {"shipei/iph/iph_guankayxbg_1.jpg", "shipei/iph/iph_guankayxbg_2.jpg"}},
    {"QXWorldLayer1", {"shipei/iph/iph_rukouditupt_1.jpg", "shipei/iph/iph_rukouditupt_2.jpg"}},
    {"QXWorldLayer2", {"shipei/iph/iph_rukoudituyx_1.jpg", "shipei/iph/iph_rukoudituyx_2.jpg"}},
    {"EquipScene", {"shipei/iph/iph_wujiangzhuangbeibg_1.jpg", "shipei/iph/iph_wujiangzhuangbeibg_2.jpg"}},
    {"CardUpgradeLayer", {"shipei/donghua_1.png", "shipei/donghua_1.png"}},
    {"FriendView", plain},
    {"AddFriendView", plain},
    {"QXArenaLayer", plain},
    {"QXMissionPanel", plain},
    {"QXPVPRankLayer", plain},
    {"QXEveryDayLayer", plain},
    {"LoadingUI", loading},
    {"SystemNoticeLayer", loading},
    {"MainLayer", {"shipei/beijing_1.jpg", "shipei/beijing_2.jpg"}},
    {"QXPVPLayer", {"shipei/pvp%d_1.jpg", "shipei/pvp%d_2.jpg"}},
    {"ServerInfoLayer", roles},
    {"ChooseServerLayer", roles},
    {"RoleLayer", roles},
    {"QXArenaLadderLayer", ladder},
    {"QXPVPLadderRankLayer", ladder},
    {"QXArenaPointsLayer", {"shipei/season_1.jpg", "shipei/season_2.jpg"}},
    {"QXArenaRTPKLayer", {"shipei/rtpk_1.jpg", "shipei/rtpk_2.jpg"}},
    {"QXWorldWarLayer", {"shipei/worldwar_1.jpg", "shipei/worldwar_2.jpg"}},
    {"QXWorldBossLayer", {"shipei/worldbossbg_1.jpg", "shipei/worldbossbg_2.jpg"}},
    {"QXWalkThroughLayer", {"shipei/worldbossbg_1.jpg", "shipei/worldbossbg_2.jpg"}},
    {"HadLogin", {"ui/login/hadlogin/fuwuqi_bg_1.jpg", "ui/login/hadlogin/fuwuqi_bg_2.jpg"}},
    {"GuildLoadingScene", {"shipei/bangpai_bg_1.jpg", "shipei/bangpai_bg_2.jpg"}},
    {"GuildGameViewChiBaoZi", {"shipei/shengyan_01.jpg", "shipei/shengyan_02.jpg"}},
};

std::string numbered(std::string path, int number) {
    const std::string digits = std::to_string(number);
    StringReplace(path, "%02d", digits.size() < 2 ? "0" + digits : digits);
    StringReplace(path, "%d", digits);
    return path;
}

}  // namespace

void Wyx::WyxPlatFormAdapter::onSceneInit(const std::string& scene, const std::string& number) {
    const int value = std::atoi(number.c_str());
    for (const auto& [name, sides] : scenes)
        if (scene == name) return luaaddJuanZhou(numbered(sides.left, value), numbered(sides.right, value));
}
