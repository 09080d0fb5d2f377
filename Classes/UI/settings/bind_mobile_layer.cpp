/*
 * Binds a mobile number to the player's account in two steps. askForCode requests a code over HTTP
 * and starts a rest during which no other can be requested; confirm sends the number and the code
 * as a game message, and bound tells how that ended. The moment when the rest ends is shared by
 * all panels, so closing and reopening one does not shorten it, and showWaiting shows what is
 * left.
 */
#include "Classes/UI/settings/bind_mobile_layer.h"

#include <algorithm>

#include "Classes/UI/components/page.h"
#include "Classes/UI/components/qx_text_fields.h"
#include "Classes/config/json_config.h"
#include "Classes/config/shared_settings.h"
#include "Classes/model/model_mgr.h"
#include "Classes/model/server_list.h"
#include "Classes/net/on_reply.h"
#include "Classes/net/qx_net.h"
#include "Classes/net/send.h"
#include "Classes/proto/ClientUserModel.pb.h"
#include "Classes/util/qx_sig_slot.h"
#include "engine/app/message_box.h"
#include "engine/base/clock.h"
#include "engine/io/http.h"

namespace {

// The player types 11 digits without the country's code. number() puts two more before them, so 13
// are sent.
constexpr size_t numberLength = 11, codeLength = 6;
constexpr int rest = 60 * 1000;
constexpr engine::Size paperSize{720, 390};
constexpr float fieldX = 220, buttonX = 560, numberY = 196, codeY = 92;

}  // namespace

// Milliseconds by engine::clock(). The 0 means that no rest is running before the first request.
int64_t QXMobileBindingPanle::nextCodeAt_ = 0;

// More than a whole rest would mean that the device's clock has been set back.
int QXMobileBindingPanle::secondsLeft() {
    constexpr int second = 1000;
    const int64_t left = nextCodeAt_ - engine::clock().milliseconds();
    // Rounded up, so that 0 comes when the rest is really over: 1 and 1000 milliseconds both give
    // 1, 1001 give 2. A moment that has passed gives 0.
    return left > rest ? 0 : static_cast<int>((std::max<int64_t>(left, 0) + second - 1) / second);
}

bool QXMobileBindingPanle::init() {
    constexpr engine::Vec2 hintAt{360, 292}, askAt{buttonX, numberY}, confirmAt{buttonX, codeY};
    constexpr float room = 600, buttonRoom = 190;
    QXBlockTouchLayer::init();
    paper_ = addWindow(this, paperSize, gameText("BIND_TITLE"), PanelKind::parchment);
    addText(paper_, gameText("BIND_HINT"), hintAt, look::paper.wrapped(room));
    number_ = addField("TIP_INPUT_MOBILE", numberLength, numberY);
    code_ = addField("TIP_INPUT_VERIFYCODE", codeLength, codeY);

    const auto addCaption = [](engine::Node* button, const char* key) {
        const engine::Vec2 middle = engine::Rect({}, button->contentSize()).centre();
        engine::Label* caption = addText(button, gameText(key), middle, look::body);
        shrinkToFit(caption, buttonRoom);
        return caption;
    };
    ask_ = addButton(paper_, {"ui/mobilebinding/huoquyanzhengma.png", askAt}, [this] { askForCode(); });
    addCaption(ask_, "TIP_GET_VERIFYCODE");
    // Lies in the same place as the button. showWaiting makes one of the two visible at a time.
    cover_ = addPicture(paper_, {"ui/mobilebinding/huise.png", askAt});
    waiting_ = addCaption(cover_, "TIP_RETRIEVE_VERIFYCODE");
    addCaption(addButton(paper_, {"ui/mobilebinding/querenbangding.png", confirmAt}, [this] { confirm(); }),
               "TIP_CONFIRM_BINDING");
    // A rest that began in an earlier panel has to show from the start.
    showWaiting();
    scheduleUpdate();
    onReply<MessageId::CDKeyPrizeAck>(this, &QXMobileBindingPanle::bound);
    return true;
}

QXCursorTextFieldTTF* QXMobileBindingPanle::addField(const char* placeholder, size_t length, float y) {
    constexpr engine::Size size{354, 65};
    constexpr float letters = 24, edge = 14;
    addPanel(paper_, {fieldX, y}, size);
    // 14 stay free on either side of the panel behind it, which leaves 326 for the text.
    auto* field =
        QXCursorTextFieldTTF::create(gameText(placeholder), {size.width - 2 * edge, size.height}, letters);
    field->setMaxLength(length);
    field->setDelegate(this);
    field->setContainer(paper_);
    field->setAnchor({0.5f, 0.5f});
    field->setPosition({fieldX, y});
    paper_->addChild(field);
    return field;
}

bool QXMobileBindingPanle::insertText(engine::TextField*, const std::string& text) {
    // True as soon as one character is not a digit: "12a" gives true, "12" gives false. Nothing is
    // filtered out of the text.
    return text.find_first_not_of("0123456789") != std::string::npos;
}

// With the country's code.
std::string QXMobileBindingPanle::number() const { return "86" + number_->text(); }

bool QXMobileBindingPanle::hasNumber() const {
    // A wrong length is also told to the player, so this belongs in answers to a button and not in
    // a check that runs each frame.
    if (number_->text().size() == numberLength) return true;
    engine::showMessageBox(gameText("TIP_INPUT_MOBILE"));
    return false;
}

void QXMobileBindingPanle::askForCode() {
    if (secondsLeft() > 0 || !hasNumber()) return;
    // The rest begins before the request goes out and is not taken back when it fails, so the
    // player waits after a failure too.
    nextCodeAt_ = engine::clock().milliseconds() + rest;
    showWaiting();
    engine::HttpRequest* request = engine::HttpRequest::create(
        "http://" + sharedSettings().host + "/index.php/Account/BindMobile", "request_verify_code");
    request->method = engine::HttpRequest::Method::post;
    request->body = "appid=" + ModelMgr::getAppId() +
                    "&account=" + std::to_string(savedLogin().naccountid()) + "&mobile=" + number();
    // Captures nothing, because the panel may be closed when the answer comes. answerText has to
    // stay static for this.
    request->onAnswer = [](const engine::HttpResponse& response) {
        engine::showMessageBox(answerText(response));
    };
    engine::http().send(request);
}

// Goes from the coarsest failure to the finest: no JSON object at all, an object without "data",
// then a result listed as a refusal. Any other number counts as a code sent, so a new refusal
// needs an entry in the table: 10002 is refused, 10004 would pass as sent.
std::string QXMobileBindingPanle::answerText(const engine::HttpResponse& response) {
    constexpr struct {
        int result;
        const char* text;
    } refusals[] = {
        {0, "ERROR_CODE_UNKNOWN"}, {10002, "TIP_MOBILE_ALREADY_BIND"}, {10003, "TIP_ACTOR_ALREADY_BIND"}};
    const Json::Value answer =
        response.succeeded ? parseJson({response.body.begin(), response.body.end()}, response.request.tag)
                           : Json::Value();
    if (!answer.isObject()) return gameText("TIP_FAILED_GET_VERIFY_CODE");
    if (!answer.isMember("data")) return gameText("TIP_BAD_VERIFY_CODE");
    for (const auto& refusal : refusals)
        if (cellNumber(answer, "data") == refusal.result) return gameText(refusal.text);
    return gameText("TIP_VERIFY_CODE_SENT");
}

void QXMobileBindingPanle::showWaiting() {
    // Read once, so that the visibility and the number shown agree.
    const int left = secondsLeft();
    const bool waits = left > 0;
    ask_->setVisible(!waits);
    cover_->setVisible(waits);
    if (waits) waiting_->setText(gameText("TIP_RETRIEVE_VERIFYCODE", {left}));
}

void QXMobileBindingPanle::confirm() {
    constexpr int binding = 1;
    if (!hasNumber()) return;
    // Only the length is checked here; whether the code is right is for the servers to say.
    if (code_->text().size() != codeLength) return engine::showMessageBox(gameText("TIP_INPUT_VERIFYCODE"));
    CDKeyPrizeReq request;
    // bound() compares the type of the answer with the same number, so the two constants have to
    // stay equal.
    request.set_ntype(binding);
    request.set_appid(ModelMgr::getAppId());
    request.set_mobile(number());
    request.set_verify(code_->text());
    // Others send it without waiting for an answer.
    if (sendMessage(MessageId::CDKeyPrizeReq, &request))
        QXNet::instance()->waitForMsg(MessageId::CDKeyPrizeAck);
}

void QXMobileBindingPanle::bound(const CDKeyPrizeAck& answer) {
    constexpr int binding = 1;
    // Answers of another type are ignored. The panel stays open after a failure as after a
    // success.
    if (answer.ntype() == binding)
        popTip(gameText(succeeded(answer) ? "TIP_BIND_SUCESS" : "TIP_BIND_FAILED"));
}
