/*
 * Lays out a window with an input field and a send button, and sends the letter through the mail
 * manager. send() checks the text on the spot before it makes the request; the answer comes to
 * sent(), and the lack of one leads to close(). The panel stays open after a refusal, so the same
 * text can be changed and sent once more.
 */
#include "Classes/UI/mail/mail_editor.h"

#include "Classes/UI/components/page.h"
#include "Classes/UI/components/qx_text_fields.h"
#include "Classes/model/mail_mgr.h"
#include "Classes/model/model_mgr.h"
#include "Classes/model/qx_db.h"
#include "Classes/net/on_reply.h"
#include "Classes/proto/RoleInfo.pb.h"
#include "Classes/proto/mail.pb.h"
#include "Classes/util/qx_sig_slot.h"
#include "Classes/util/text.h"
#include "engine/app/director.h"
#include "engine/base/utf8.h"

namespace {

constexpr size_t longest = 60;  // characters

// Counts characters instead of bytes, so a Chinese character, usually three bytes in UTF-8, takes
// one of the 60 places and not three.
class LetterField : public QXMultiCursorTextFieldTTF {
    size_t lengthOf(const std::string& text) const override { return engine::utf8::count(text); }
};

}  // namespace

void QXMailEditorPanle::open(const std::string& recipient) {
    constexpr int aboveScreens = 2000;
    engine::director().runningScene()->addChild(create(recipient), aboveScreens);
}

bool QXMailEditorPanle::init(const std::string& recipient) {
    constexpr engine::Size paperSize{760, 400}, fieldSize{640, 170};
    constexpr engine::Vec2 fieldAt{380, 215}, sendAt{380, 66};
    QXBlockTouchLayer::init();
    recipient_ = recipient;
    engine::Node* paper =
        addWindow(this, paperSize, gameText("MAIL_RCVER") + recipient, PanelKind::parchment);
    addPanel(paper, fieldAt, {fieldSize.width + 40, fieldSize.height + 30});
    field_ = engine::make<LetterField>(gameText("CLICK_HERE_TO_INPUT"), fieldSize, 24.0f);
    field_->setMaxLength(longest);
    field_->setAnchor({0.5f, 0.5f});
    field_->setPosition(fieldAt);
    field_->setContainer(paper);
    paper->addChild(field_);
    addButton(paper, {"ui/mail/fasongyoujian.png", sendAt}, [this] { send(); });
    onReply<MessageId::SendMailRes>(this, &QXMailEditorPanle::sent);
    onUnanswered(this, {MessageId::SendMailRes}, &QXMailEditorPanle::close);  // it may have arrived
    return true;
}

void QXMailEditorPanle::send() {
    constexpr char blanks[] = " \t\r\n";
    // A text of nothing but blanks has no such position and counts as empty; it gets the hint and
    // no request.
    if (field_->text().find_first_not_of(blanks) == std::string::npos)
        return popTip(gameText("CLICK_HERE_TO_INPUT"));
    if (QXDb::isFilterWord(field_->text().c_str())) return popTip(gameText("TXT_NO_ILLEGAL"));
    models().getMailMgr()->requestSendMail(
        fillText(gameText("MAIL_FROM"), {models().getUserInfo()->actorname()}), recipient_, field_->text());
}

// What could not be sent stays, to be sent again.
void QXMailEditorPanle::sent(const SendMailRes& answer) {
    if (!raiseResultCode(answer.rescode())) return;
    popTip(gameText("MAIL_SEND_OK"));
    removeFromParent();
}
