/*
 * Builds the form for founding a guild and sends the request for it. The button hands the typed
 * name to createGuild, which stops at the first condition that isn't met and sends nothing then.
 * Level and price come from the same two sources for the text on the form and for the checks, so
 * the two agree.
 */
#include "Classes/UI/guild/create_guild.h"

#include "Classes/UI/components/page.h"
#include "Classes/UI/components/qx_text_fields.h"
#include "Classes/UI/dialog/qx_rmb_exchange_layer.h"
#include "Classes/config/client_config.h"
#include "Classes/model/model_mgr.h"
#include "Classes/model/qx_db.h"
#include "Classes/net/send.h"
#include "Classes/proto/Gang.pb.h"

namespace {

constexpr int levelNeeded = 20;

int foundingPrice() {
    constexpr int usual = 300;
    return clientConfigNumber(priceRules, "GetRMBCostCreateGuild", usual);
}

}  // namespace

bool CreateGuild::init() {
    constexpr engine::Vec2 middle = {512, 352};
    engine::Node* content = engine::Node::create();
    addChild(content);
    addPanel(content, middle, {700, 600});
    addPicture(content, {"ui/allian/create/bg.jpg", {512, 434}});
    addText(content, gameText("GUILD_CREATE_ABOUT", {levelNeeded, foundingPrice()}), {512, 206},
            look::body.wrapped(600));
    constexpr engine::Size fieldSize = {340, 40};
    engine::Sprite* frame = addPicture(content, {"ui/public/text_bg_3.png", {400, 120}});
    // The frame is the field's parent, so the position is counted from the frame's own corner.
    name_ = NameField::create(gameText("GUILD_INPUT_NAME"), fieldSize, 24);
    name_->setContainer(content);
    name_->setAnchor({0.5f, 0.5f});
    name_->setPosition(engine::Rect({}, frame->contentSize()).centre());
    frame->addChild(name_);
    addButton(content, {"ui/allian/create/chuangjian_btn.png", {734, 120}}, [this] {
        name_->closeKeyboard();
        createGuild(name_->text());
    });
    return true;
}

// A player of level 19 is turned away, one of level 20 goes on. The request carries the name
// alone, and nothing is taken from the player's ingots here.
void CreateGuild::createGuild(const std::string& name) {
    if (name.empty()) return popTip(gameText("GUILD_NAME_EMPTY"));
    if (attribute(ACTOR_PROP_LEVEL) < levelNeeded) return popTip(gameText("GUILD_CREATE_LEVEL"));
    if (QXDb::isFilterWord(name.c_str())) return popTip(gameText("TXT_NO_ILLEGAL"));
    if (!canPay(Currency::ingots, foundingPrice())) return;
    CreateGang request;
    request.set_gangname(name);
    sendMessage(MessageId::CreateGang, &request);
}
