/*
 * Builds a menu from one table: each row pairs a picture and its position with a tag, and takeWay
 * is the handler for all of them. Another building needs only another row, with a tag that takeWay
 * can follow.
 */
#include "Classes/UI/mainlayer/city_info.h"

#include "Classes/UI/components/page.h"
#include "Classes/UI/mainlayer/ways.h"

namespace {

constexpr PartAt buildings[] = {
    {"ui/CityInfo/wujiangwu.png", {200, 556}, generalsButton},
    {"ui/CityInfo/guandi.png", {500, 552}, soulShop},
    {"ui/CityInfo/jinengwu.png", {806, 540}, skillsButton},
    {"ui/CityInfo/baoshiwu.png", {164, 354}, gemHouse},
    {"ui/CityInfo/jichangwu.png", {860, 326}, arenaHall},
    {"ui/CityInfo/tiejiangpu.png", {590, 354}, blacksmith},
    {"ui/CityInfo/jiaochang.png", {330, 196}, lineUpButton},
    {"ui/CityInfo/chuzheng.png", {640, 146}, campaign},
};

}  // namespace

bool CityInfo::init() {
    addScenery(this, "ui/CityInfo/zhujiemian_bg.png", "MainCity");
    addTitle(this, gameText("CITY_TITLE"));
    addCloseButton(this);
    addButtons(this, buildings, takeWay);
    return true;
}
