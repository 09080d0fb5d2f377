/*
 * Shows a dialog for a full bag and leads the player to a screen where something can be done about
 * it. A result code picks a type from codes, the type picks a Look, and init() builds the window
 * from that. Each button carries a Choice as its tag, which chosen() turns into the screen to
 * open.
 */
#include "Classes/UI/dialog/packet_full_dialog.h"

#include <limits>

#include "Classes/UI/components/screen_parts.h"
#include "Classes/UI/components/side_veil.h"
#include "Classes/script/qx_lua_call_cpp.h"
#include "Classes/util/front.h"
#include "engine/app/director.h"

namespace {

enum Choice { cancel, sellEquipment, sellCards, expand, devour };

struct Look {
    const char* frame;
    const char *title, *first, *second;  // keys of texts
    float textAbove;                     // the window's middle
    std::vector<PartAt> buttons;         // from there
};

constexpr char fullBagFrame[] = "ui/dialog/kuang01.png", sell[] = "ui/dialog/chushou.png",
               no[] = "ui/dialog/quxiao.png";

// The type is the index, so the looks must stand in the order of PACKETFULLTYPE, and a new type
// needs its entry at the same place. The button in onlyOk has the tag cancel: it merely closes the
// dialog.
const Look& lookOf(PacketFullDialog::PACKETFULLTYPE type) {
    static const std::vector<PartAt> onlyOk{{"ui/dialog/queren.png", {0, -50}, cancel}};
    static const Look looks[PacketFullDialog::types] = {
        {fullBagFrame,
         "UI_DIALOG_EQUIP_FULL_TITLE",
         "UI_DIALOG_EQUIP_FULL_MSG1",
         "UI_DIALOG_EQUIP_FULL_MSG2",
         89,
         {{sell, {-95, -50}, sellEquipment}, {no, {105, -50}, cancel}}},
        {"ui/dialog/bg_kb.png",
         "UI_DIALOG_CARD_FULL_TITLE",
         "UI_DIALOG_CARD_FULL_MSG1",
         "UI_DIALOG_CARD_FULL_MSG2",
         96,
         {{"ui/dialog/kuochong.png", {-198, -87}, expand},
          {"ui/dialog/tunshi.png", {-65, -87}, devour},
          {sell, {65, -87}, sellCards},
          {no, {203, -87}, cancel}}},
        {fullBagFrame, "UI_DIALOG_ITEM_FULL_TITLE", nullptr, "UI_DIALOG_ITEM_FULL_MSG1", 89, onlyOk},
        {fullBagFrame, "UI_DIALOG_STONE_FULL_TITLE", nullptr, "UI_DIALOG_ITEM_FULL_MSG1", 89, onlyOk},
        {fullBagFrame, "UI_DIALOG_STONE_FULL_TITLE", nullptr, "UI_DIALOG_ITEM_FULL_MSG2", 89, onlyOk}};
    return looks[type];
}

struct FullBag {
    int code;
    PacketFullDialog::PACKETFULLTYPE type;
};
constexpr FullBag codes[] = {{500, PacketFullDialog::cards},
                             {501, PacketFullDialog::equipment},
                             {502, PacketFullDialog::gems},
                             {503, PacketFullDialog::items}};

constexpr int overTheTutorial = -141, roomForGenerals = 3;
constexpr float textWidth = 460;

// Without a first message its row stays empty, so the second message is in the third row for all
// types.
std::string textOf(const Look& look) {
    const std::string small = look.first ? markedUp(gameText(look.first), 20) : "";
    return markedUp(gameText(look.title), 28) + "\n" + small + "\n" + markedUp(gameText(look.second), 20);
}

// The bag may have filled up on a page of scripts.
void leaveFor(const Screen& screen) {
    // Only if the screen can open: otherwise the player stays on the page of scripts, and its flag
    // must stay too.
    if (isOpen(screen.feature)) QXLuaCallCpp::setLuaUIIng(false);
    openOrTell(screen);
}

// Weak, since the dialog belongs to its scene and may go with it.
engine::Weak<PacketFullDialog>& shown() {
    static engine::Weak<PacketFullDialog> dialog;
    return dialog;
}

}  // namespace

void PacketFullDialog::AddPacketFullDialog(int code) {
    engine::Scene* scene = engine::director().runningScene();
    if (!scene || (shown() && shown()->running())) return;
    for (const FullBag& bag : codes) {
        if (bag.code != code) continue;
        PacketFullDialog* dialog = create(bag.type);
        scene->addChild(dialog, std::numeric_limits<int>::max());
        shown() = dialog;
    }
}

PacketFullDialog* PacketFullDialog::create(PACKETFULLTYPE type) {
    return engine::make<PacketFullDialog>(type);
}

bool PacketFullDialog::init(PACKETFULLTYPE type) {
    if (!QXBlockTouchLayer::init()) return false;
    // Lower numbers come first, so this is also ahead of QXDialogTips with its -138.
    setTouchPriority(overTheTutorial);
    const Look& look = lookOf(type);
    addVeil(this);
    engine::Node* panel = engine::Node::create();
    panel->setPosition(engine::windowCentre());
    addChild(panel);
    addPicture(panel, {look.frame, {}});
    // The panel's origin is the window's middle, so a box 460 wide has to start at -230 to be
    // centred.
    addMarkup(panel, textOf(look), {-textWidth / 2, look.textAbove}, textWidth)->centreRows();
    addButtons(panel, look.buttons, [this](int tag) { chosen(tag); });
    constexpr float asTheOthers = 0.85f;
    // Cancel is smaller only beside other buttons; a lone OK button has the same tag and keeps its
    // size.
    if (look.buttons.size() > 1) panel->childByTag(cancel)->setScale(asTheOthers);
    return true;
}

void PacketFullDialog::chosen(int tag) {
    // This may destroy the dialog, so nothing after it may use a member. The tag is a copy, and
    // cancel has no case, as closing is all it does.
    removeFromParent();
    switch (tag) {
        case sellEquipment:
            return leaveFor(screens::equipment);
        case sellCards:
            return leaveFor(screens::sellGenerals);
        case expand:
            return openOrTell(screens::currencyExchange, {roomForGenerals});
        case devour:
            return leaveFor(screens::generalsHouse);
    }
}
