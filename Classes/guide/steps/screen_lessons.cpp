// What is taught in the town and on its screens.

#include <algorithm>

#include "Classes/UI/card/qx_card.h"
#include "Classes/config/qx_config.h"
#include "Classes/guide/steps/lesson.h"
#include "Classes/model/game_global.h"
#include "Classes/model/model_mgr.h"
#include "Classes/util/front.h"
#include "engine/app/seen.h"

namespace {

constexpr char cross[] = "guan.png", lineUp[] = "buzhen.png", gate[] = "dao_pk.sam",
               arena[] = "jingjichang.png", house[] = "wujiang.png", tavern[] = "jiuguan.png";

// The player is led to something in the town; what he learns there is due then.
struct TownLesson {
    // name is the middle of the trigger and has to match an entry of flags below: Siege here is
    // MainLayer_Siege there. target is the picture the player has to tap.
    const char *name, *target;
    // label and words are numbers that go to label() and says() as they are, -1 included. flag is
    // marked by the last step; 0, as in World2, marks nothing.
    int label, words, flag;
};
// A row's flag leads to the next lesson, the one on the screen itself. Siege marks
// due::siegeEngines, which lessonOfFlag() turns into QXGuide_Siege_Trigger, whose steps stand in
// others(). The flag of Chouka, due::tavern, is not in flags, since CreateActivitiesGuide() asks
// for it itself.
constexpr TownLesson town[] = {{"CardChoose", lineUp, 54, 55, due::lineUp},
                               {"CardChoose2", lineUp, 54, -1, due::lineUpAgain},
                               {"Siege", lineUp, 54, 82, due::siegeEngines},
                               {"Special", lineUp, 54, 145, due::specialTroops},
                               {"Open10Soldier", lineUp, 54, 147, due::troopRanks},
                               {"Open10General", lineUp, 54, 154, due::secondRow},
                               {"Open15General", lineUp, 54, 155, due::thirdRow},
                               {"OpenDeputy", lineUp, 54, 254, due::assistants},
                               {"TieJiangPu", "tiejiangpu.png", 75, -1, due::blacksmith},
                               {"Skill", "jineng.png", 91, -1, due::skills},
                               {"BaoShiWu", "baoshiwu.png", 168, 169, due::gemHouse},
                               {"ArenaLadder", arena, 45, 164, due::ladder},
                               {"ArenaPoints", arena, 45, 248, due::season},
                               {"World", gate, 62, 61, due::campaign},
                               {"World2", gate, 62, 212, 0},
                               {"HeroMode", gate, 62, -1, due::heroChapters},
                               {"AutoFight", gate, 62, 161, due::sweeping},
                               {"Chouka", tavern, 127, 126, due::tavern},
                               {"Mission", "renwu.png", 45, 173, due::missions},
                               {"Wujiangwu2", house, 41, 178, due::houseAgain}};

// Builds the same three steps for any row: wait for GUIDE_NOTIFY_ID_MAINLAYERSTATEOK, tap the
// target, finish. For Siege this is a tap on buzhen.png with label 54 and words 82, then a finish
// that marks due::siegeEngines. The flag hangs on the finish, behind the tap, and not on the tap
// itself.
Lesson inTown(const TownLesson& lesson) {
    LessonStep end = finish();
    if (lesson.flag) end.marks(lesson.flag);
    // The way to the generals' house leads past their equipment.
    if (lesson.flag == due::houseAgain) end.marks(due::training);
    // The first piece must be a std::string, as two char pointers cannot be added. The result has
    // to equal what lessonOfFlag() builds from the entry in flags, so prefix and ending change in
    // both places or not at all.
    return {std::string("QXGuide_MainLayer_") + lesson.name + "_Trigger",
            {wait(GUIDE_NOTIFY_ID_MAINLAYERSTATEOK),
             tap(picture(lesson.target)).label(lesson.label).says(lesson.words), end}};
}

// The limit itself is enough: with 2000 coins the skill lesson goes on to the tap on
// btn_learn.png, with 1999 it goes to lessonOver.
bool isPoorerThan(int coins) { return attribute(ACTOR_PROP_COINS) < coins; }
// Model and count are template arguments, so hasFewer<3046, 1> is a plain function that takes the
// guide, as the conditions given to unless() do, and needs no lambda round it.
template <int model, int count>
bool hasFewer(const QXGuide&) {
    // With a count of 1 this is true for 0 pieces and false from 1 on.
    return models().getItemModelCountsByModelID(model) < count;
}

// Of the pages where generals are drawn. The page tells when the cards are there.
constexpr int drawn = GUIDE_NOTIFY_ID_GETCARD;

// Of the line-up: the first where nobody stands, else the first.
engine::Rect freeColumn(const QXGuide&) {
    constexpr int columns = 5;
    constexpr float apart = 200;
    // The same numbers as column in others(), which the lesson points at before the drag, so both
    // have to change together. The columns start at x 22, 222, 422, 622 and 822; each is 190 wide,
    // which leaves a gap of 10 between neighbours.
    const engine::Rect first(22, 305, 190, 340);
    // Collected once, as the columns are all compared with the same cards. The cast gives null for
    // a node that is no QXCard, which keeps other nodes out.
    const auto cards = engine::seenNodes(
        [](const engine::Node& node) { return dynamic_cast<const QXCard*>(&node) != nullptr; });
    for (int i = 0; i < columns; ++i) {
        const engine::Rect column(first.origin + engine::Vec2{apart * static_cast<float>(i), 0}, first.size);
        // A card counts for the column that holds its centre, in world coordinates, so one that
        // merely reaches over the edge does not occupy it. Without cards none_of is true at once
        // and the first column is returned.
        if (std::none_of(cards.begin(), cards.end(), [&column](const engine::Seen& card) {
                return column.contains(card.node->worldBox().centre());
            }))
            return column;
    }
    return first;
}

// Lessons follow each other through the flags they mark. QXGuide_Chouka_Trigger marks
// due::toHouse, for which lessonOfFlag() gives QXGuide_MainLayer_Wujiangwu_Trigger; that one marks
// due::house for the screen and due::toLineUp for the way after it, and the line-up in turn marks
// due::toCampaign. The calls from record(4, 1) to record(4, 8) run in the same order. Two lessons
// have no steps, yet their triggers are asked for: QXGuide_Open15General_Trigger through
// due::thirdRow, QXGuide_GetGoldCard_Trigger by CreateActivitiesGuide().
std::vector<Lesson> others() {
    // All three start at the same corner: column is the first column of freeColumn(), troops is a
    // strip 90 high, and line runs to x 1007, over four columns and all but the last 5 of the
    // fifth.
    const Spot column = area(22, 305, 190, 340), troops = area(22, 305, 980, 90),
               line = area(22, 305, 985, 340);
    // Steps count from 0, and unless(), orElse() and then() name them by that number, so a step
    // put in or taken out shifts the targets. In QXGuide_Chouka_Trigger a player without item 3046
    // goes from step 1 to 6, the last finish, which clears due::toTavern but not due::tavern. In
    // QXGuide_CardChoose_10Card_Trigger step 1 waits at most 5 seconds, then goes to 3, past step
    // 2. In QXGuide_OpenNewSystem_Trigger as(10) numbers the finish, so that steps 0 and 3 can
    // name it.
    return {{"QXGuide_MainLayer_Equip_Trigger",
             {wait(GUIDE_NOTIFY_ID_MAINLAYERSTATEOK), tap(picture(house)).label(69).record(8, 1),
              finish().marks(due::equipment).record(8, 2)}},
            {"QXGuide_MainLayer_Wujiangwu_Trigger",
             {wait(GUIDE_NOTIFY_ID_MAINLAYERSTATEOK).record(4, 3),
              tap(picture(house)).label(41).says(40).after(1),
              finish().marks(due::training).marks(due::house).marks(due::toLineUp).record(4, 4)}},
            {"QXGuide_MainLayer_Get10Card_Trigger",
             {wait(GUIDE_NOTIFY_ID_MAINLAYERSTATEOK), tap(picture(tavern)).label(45),
              finish().marks(due::tenCards).clears(due::toTenCards)}},
            {"QXGuide_MainLayer_Friend_Trigger", {wait(GUIDE_NOTIFY_ID_MAINLAYERSTATEOK), any().says(162)}},

            {"QXGuide_Equip_Train_Trigger", {tap(picture("qianghuawujiang.png")).label(48)}},
            {"QXGuide_Equip_Trigger",
             {wait(GUIDE_NOTIFY_ID_QXCARD_FIND), any(general()).label(70, GEL_ARROW_DIR_LEFT),
              tap(picture("yijianzhuangbei.png")).label(72, GEL_ARROW_DIR_RIGHT),
              tap(picture(cross)).says(74).marks(due::toCampaignAgain)}},
            {"QXGuide_CardChoose_Trigger",
             {wait(GUIDE_NOTIFY_ID_QXCARD_FIND).record(4, 5), any(column).says(56),
              any(spareGeneral()).label(57).says(56), drag(spareGeneral(), freeColumn).says(58).after(0.2f),
              any().says(59), tap(picture(cross)).says(60), finish().marks(due::toCampaign).record(4, 6)}},
            {"QXGuide_CardChoose_10Card_Trigger",
             {tap(picture("yijianshangzhen.png")).label(45).says(192),
              wait(GUIDE_NOTIFY_ID_CARDGROUPSKILL).atMost(5).orElse(3),
              any(picture("btn_skillInfo_on.png"))
                  .label(204, GEL_ARROW_DIR_UP)
                  .says(203)
                  .unless([](const QXGuide& guide) { return guide.getKeyValue() == 0; }, 3),
              any().says(193), tap(picture(cross)).label(45, GEL_ARROW_DIR_RIGHT),
              finish().marks(due::toHouseAgain)}},
            {"QXGuide_Siege_Trigger",
             {wait(GUIDE_NOTIFY_ID_QXCARD_FIND), any(line).says(83).record(10, 1), any(general()).says(85),
              tap(picture("yijianshangzhen.png")).says(86).record(10, 2), any().says(249).record(10, 3)}},
            {"QXGuide_Special_Trigger", {any(line).says(146), tap(picture("yijianshangzhen.png")).label(45)}},
            {"QXGuide_Open10Soldier_Trigger", {any(troops).says(148), any(troops).says(149)}},
            {"QXGuide_Open10General_Trigger",
             {tap(picture("yijianshangzhen.png")).label(45).says(156), any(line).says(157)}},
            {"QXGuide_Open15General_Trigger", {}},
            {"QXGuide_OpenDeputy_Trigger", {any(line).says(255), any(line).says(256)}},

            {"QXGuide_World_Trigger",
             {any().says(104).record(4, 7), tap(picture("icon_chapter_01.png")).says(106).after(2),
              any().says(113), finish().record(4, 8)}},
            {"QXGuide_HeroMode_Trigger", {tap(picture("btn_hard.png")).says(163)}},
            {"QXGuide_AutoFight_Trigger",
             {tap(picture("icon_chapter_01.png")).label(45), any().says(205),
              wait(GUIDE_NOTIFY_ID_AUTOFIGHTFINISH).atMost(60).orElse(lessonOver), any().says(206)}},
            {"QXGuide_Arena_ArenaPoints_Trigger",
             {tap(picture("saiji.png")).label(45), finish().marks(due::season)}},
            {"QXGuide_Arena_ArenaLadder_Trigger", {tap(picture("tianti.png")).label(45)}},
            {"QXGuide_ArenaPoints_Trigger", {any().says(165), any().says(166), any().says(167)}},

            {"QXGuide_Skill_Trigger",
             {any().says(92).record(6, 1), any().label(94),
              tap(picture("btn_learn.png"))
                  .label(96, GEL_ARROW_DIR_RIGHT)
                  .unless([](const QXGuide&) { return isPoorerThan(2000); }, lessonOver),
              wait(GUIDE_NOTIFY_ID_NETRESULT).atMost(30).orElse(lessonOver), any().says(198).record(6, 2),
              tap(picture(cross)).says(99).marks(due::toCampaignAgain).record(6, 3)}},
            {"QXGuide_TieJiangPu_Trigger",
             {any().says(76), any(area(20, 110, 360, 560)).label(77, GEL_ARROW_DIR_LEFT),
              tap(picture("qianghuazhuangbei.png")).label(80, GEL_ARROW_DIR_RIGHT), any().says(81)}},
            {"QXGuide_BaoShiWu_Trigger",
             {any().says(274), wait(GUIDE_NOTIFY_ID_NETRESULT, picture("i_lm01.png")).label(275).atMost(60),
              tap(picture("gem/qianwang.png")).says(267).marks(due::inlay)}},
            {"QXGuide_BaoShiWu_Inlay_Trigger", {any().says(268), any().says(269), any().says(270)}},

            {"QXGuide_Wujiangwu_Trigger",
             {any().says(42), tap(picture("xuanzecailiaokapai.png")).label(46),
              tap(picture("xuanzhongsuoyou.png")).label(47), tap(picture("querenshengji.png")).label(51),
              wait(GUIDE_NOTIFY_ID_CARDSTRENGTH).marks(due::toLineUp), any().says(49).after(2),
              wait(GUIDE_NOTIFY_ID_CARDSTRENGTHANIMFINISH),
              tap(picture(cross)).label(53, GEL_ARROW_DIR_RIGHT), finish().marks(due::toLineUp)}},
            {"QXGuide_Wujiangwu2_Trigger",
             {tap(picture("xuanzecailiaokapai.png")).label(46), tap(picture("xuanzhongsuoyou.png")).label(47),
              tap(picture("querenshengji.png")).label(51), wait(GUIDE_NOTIFY_ID_CARDSTRENGTH),
              wait(GUIDE_NOTIFY_ID_CARDSTRENGTHANIMFINISH),
              tap(picture(cross)).label(53, GEL_ARROW_DIR_RIGHT).after(2)}},

            // Begins only when a script opens it.
            {"QXGuide_CardRebirth_Trigger",
             {any().says(222), tap(picture("wujiangzhuansheng.png")).label(45),
              wait(GUIDE_NOTIFY_ID_QXCARDREBIRTHFIND).atMost(5).orElse(lessonOver),
              tap(picture("querenzhuansheng.png")).label(45),
              wait(GUIDE_NOTIFY_ID_QXCARDREBIRTH).atMost(60).orElse(lessonOver), any().says(223).after(3)}},

            {"QXGuide_Mission_Get10Card_Trigger",
             {any().says(201).clears(due::missions), wait(GUIDE_NOTIFY_ID_MISSION),
              tap(picture(cross)).says(174).marks(due::toTenCards)}},
            {"QXGuide_Chouka_Trigger",
             {rest(0.01f), any().says(183).record(4, 1).unless(hasFewer<3046, 1>, 6),
              wait(drawn).clears(due::toTavern), any().says(184).clears(due::tavern).marks(due::toHouse),
              tap(picture(cross)).label(45, GEL_ARROW_DIR_RIGHT),
              finish().clears(due::tavern).marks(due::toHouse).record(4, 2), finish().clears(due::toTavern)}},
            {"QXGuide_ChoukaRMB_Trigger",
             {rest(0.01f), any().says(278).record(4, 1), wait(drawn).clears(due::toTavern),
              any().says(184).clears(due::tavern).marks(due::toHouse),
              tap(picture(cross)).label(45, GEL_ARROW_DIR_RIGHT),
              finish().clears(due::tavern).marks(due::toHouse).record(4, 2)}},
            {"QXGuide_Get10Card_Trigger",
             {rest(0.01f), any().says(176).unless(hasFewer<3047, 1>, 6), wait(drawn).clears(due::tenCards),
              any().says(177).marks(due::toLineUpAgain), tap(picture(cross)).label(45, GEL_ARROW_DIR_RIGHT),
              finish().marks(due::toLineUpAgain), finish().clears(due::tenCards)}},
            {"QXGuide_GetGoldCard_Trigger", {}},
            {"QXGuide_CountryChoose_Trigger",
             {wait(GUIDE_NOTIFY_ID_CHOOSECOUNTRYFINISH), any().says(4), finish().clears(due::lineUp)}},

            // A feature has opened; in a battle, the words wait until its end.
            {"QXGuide_OpenNewSystem_Trigger",
             {any().says(114).then(10).unless([](const QXGuide&) { return global().gScene != nullptr; }, 1),
              wait(GUIDE_NOTIFY_ID_GAMEWINANIMFINISH), any().says(114),
              wait(GUIDE_NOTIFY_ID_GAMEWINBUTTON).then(10), finish().as(10).does(goHome)}},
            {"QXGuide_StartCG_Trigger",
             {wait(GUIDE_NOTIFY_ID_STARTCG), finish().does([] { openOrTell(screens::battle); })}}};
}

// Which lesson belongs to a flag; see util/lessons.h.
constexpr std::pair<int, const char*> flags[] = {{due::toHouse, "MainLayer_Wujiangwu"},
                                                 {due::house, "Wujiangwu"},
                                                 {due::toHouseAgain, "MainLayer_Wujiangwu2"},
                                                 {due::houseAgain, "Wujiangwu2"},
                                                 {due::toLineUp, "MainLayer_CardChoose"},
                                                 {due::lineUp, "CardChoose"},
                                                 {due::toLineUpAgain, "MainLayer_CardChoose2"},
                                                 {due::lineUpAgain, "CardChoose_10Card"},
                                                 {due::toCampaign, "MainLayer_World"},
                                                 {due::campaign, "World"},
                                                 {due::toEquipment, "MainLayer_Equip"},
                                                 {due::equipment, "Equip"},
                                                 {due::toBlacksmith, "MainLayer_TieJiangPu"},
                                                 {due::blacksmith, "TieJiangPu"},
                                                 {due::toSiegeEngines, "MainLayer_Siege"},
                                                 {due::siegeEngines, "Siege"},
                                                 {due::toSpecialTroops, "MainLayer_Special"},
                                                 {due::specialTroops, "Special"},
                                                 {due::toSkills, "MainLayer_Skill"},
                                                 {due::skills, "Skill"},
                                                 {due::toTroopRanks, "MainLayer_Open10Soldier"},
                                                 {due::troopRanks, "Open10Soldier"},
                                                 {due::toSecondRow, "MainLayer_Open10General"},
                                                 {due::secondRow, "Open10General"},
                                                 {due::toThirdRow, "MainLayer_Open15General"},
                                                 {due::thirdRow, "Open15General"},
                                                 {due::toAssistants, "MainLayer_OpenDeputy"},
                                                 {due::assistants, "OpenDeputy"},
                                                 {due::toHeroChapters, "MainLayer_HeroMode"},
                                                 {due::heroChapters, "HeroMode"},
                                                 {due::toCampaignAgain, "MainLayer_World2"},
                                                 {due::toLadder, "MainLayer_ArenaLadder"},
                                                 {due::ladder, "Arena_ArenaLadder"},
                                                 {due::toSeason, "MainLayer_ArenaPoints"},
                                                 {due::season, "Arena_ArenaPoints"},
                                                 {due::toGemHouse, "MainLayer_BaoShiWu"},
                                                 {due::gemHouse, "BaoShiWu"},
                                                 {due::inlay, "BaoShiWu_Inlay"},
                                                 {due::toSweeping, "MainLayer_AutoFight"},
                                                 {due::sweeping, "AutoFight"},
                                                 {due::toFriends, "MainLayer_Friend"},
                                                 {due::toTavern, "MainLayer_Chouka"},
                                                 {due::toMissions, "MainLayer_Mission"},
                                                 {due::missions, "Mission_Get10Card"},
                                                 {due::toTenCards, "MainLayer_Get10Card"},
                                                 {due::training, "Equip_Train"}};

}  // namespace

// The town's lessons are built from the table at each call and follow those of others(). A trigger
// should stand in only one of the two lists. QXGuide keeps a bare pointer to its Lesson, so the
// lesson it points at must stay in place while the guide uses it.
std::vector<Lesson> screenLessons() {
    std::vector<Lesson> lessons = others();
    for (const TownLesson& lesson : town) lessons.push_back(inTown(lesson));
    return lessons;
}

// Puts the trigger together from the entry in flags: due::toHouse gives
// QXGuide_MainLayer_Wujiangwu_Trigger. The name there has to match a lesson letter by letter,
// since nothing here compares the two.
std::string lessonOfFlag(int flag) {
    for (const auto& [number, name] : flags)
        if (number == flag) return std::string("QXGuide_") + name + "_Trigger";
    // Flags without an entry, among them due::tavern, due::tenCards and due::goldCard, give an
    // empty string, which the caller has to tell from a trigger. CreateActivitiesGuide() looks
    // after those three.
    return {};
}

// The flags are asked in a fixed order and the first one set decides. With due::tenCards and
// due::tavern both set, the lesson on ten cards is opened and the other is not, so one call opens
// at most one guide.
QXGuide* QXGuide::CreateActivitiesGuide(engine::Node* screen) {
    constexpr int price = 300;
    const auto open = [screen](const char* trigger, int kind) {
        QXGuide* guide = create();
        // Set before open(), so that the value is there from the first step on. It is 0 for ten
        // cards, 1 for both lessons of the tavern and 2 for the gold card.
        guide->setKeyValue(kind);
        guide->open(screen ? screen : engine::director().runningScene(), trigger);
        return guide;
    };
    if (global().checkGuideStep(due::tenCards)) return open("QXGuide_Get10Card_Trigger", 0);
    // With 300 or more of ACTOR_PROP_RMB the lesson is the one that does not ask for item 3046;
    // with 299 it is QXGuide_Chouka_Trigger, which is cut short for a player who has none.
    if (global().checkGuideStep(due::tavern))
        return open(
            attribute(ACTOR_PROP_RMB) >= price ? "QXGuide_ChoukaRMB_Trigger" : "QXGuide_Chouka_Trigger", 1);
    // Asked last, so null means that none of the three flags is set.
    return global().checkGuideStep(due::goldCard) ? open("QXGuide_GetGoldCard_Trigger", 2) : nullptr;
}
