/*
 * Builds a letter form with four topic buttons, a text field and a send button, and mails the
 * player's words behind a one-line header with role, topic and server. The chosen tag decides both
 * which button looks pressed and which topic word goes into the header. One letter is under way at
 * a time: submit raises sending_, and the mail's answer lowers it and leaves the settings if the
 * letter went out.
 */
#include "Classes/UI/settings/report_view.h"

#include "Classes/UI/components/page.h"
#include "Classes/UI/components/qx_text_fields.h"
#include "Classes/UI/settings/setting_view.h"
#include "Classes/model/server_list.h"
#include "Classes/platform/problem_report.h"
#include "Classes/proto/ClientUserModel.pb.h"
#include "Classes/util/text.h"
#include "engine/app/message_box.h"
#include "engine/base/utf8.h"

namespace {

constexpr engine::Size letterSize{840, 560}, fieldSize{737, 268};

struct Topic {
    int tag;
    const char *chosen, *free, *word;
};
constexpr Topic topics[] = {
    {ReportView::bug, "ui/setting/bug_on.png", "ui/setting/bug_off.png", "Bug"},
    {ReportView::complaint, "ui/setting/tousu_on.png", "ui/setting/tousu_off.png", "TouSu"},
    {ReportView::idea, "ui/setting/jianyi_on.png", "ui/setting/jianyi_off.png", "JianYi"},
    {ReportView::other, "ui/setting/qita_on.png", "ui/setting/qita_off.png", "QiTa"}};

}  // namespace

bool ReportView::init() {
    constexpr engine::Vec2 fieldAt{420, 240}, submitAt{420, 48};
    constexpr float edge = 16;
    QXBlockTouchLayer::init();
    paper_ = addWindow(this, letterSize, gameText("SETTING_BUG"), PanelKind::parchment);
    addPanel(paper_, fieldAt, {fieldSize.width + 2 * edge, fieldSize.height + 2 * edge});
    text_ = QXMultiCursorTextFieldTTF::create(gameText("CLICK_HERE_TO_INPUT"), fieldSize);
    // Puts the field's own limit out of reach, so that insertText alone decides when the text is
    // full.
    text_->setMaxLength(std::string::npos / 2);
    text_->setDelegate(this);
    text_->setContainer(paper_);
    text_->setAnchor({0.5f, 0.5f});
    text_->setPosition(fieldAt);
    paper_->addChild(text_);
    addButton(paper_, {"ui/setting/tijiao.png", submitAt}, [this] { submit(); });
    selectedTag(bug);
    return true;
}

// Rebuilds the whole row, at x 138, 326, 514 and 702, since a button's picture is fixed when it is
// made. It needs paper_, so init calls it after the window exists.
void ReportView::selectedTag(int tag) {
    constexpr engine::Vec2 first{138, 416};
    constexpr float step = 188;
    selected_ = tag;
    float x = first.x;
    for (const Topic& topic : topics) {
        if (engine::Node* before = paper_->childByTag(topic.tag)) before->removeFromParent();
        addButton(paper_, {topic.tag == tag ? topic.chosen : topic.free, {x, first.y}, topic.tag},
                  [this, &topic] { selectedTag(topic.tag); });
        x += step;
    }
}

// Counts what the field already holds, not the new text: with 250 characters more is still taken,
// with 251 it is refused.
bool ReportView::insertText(engine::TextField* field, const std::string&) {
    return engine::utf8::count(field->text()) > fullAt;
}

void ReportView::submit() {
    if (sending_) return;
    if (text_->text().empty()) return engine::showMessageBox(gameText("TIP_INPUT_EMPTY"));
    const ClientUserModel& login = savedLogin();
    // Tags run on from 1001 in the order of the table, so complaint, 1002, gives index 1 and the
    // word TouSu. A new topic must take the same place in both.
    const std::string head = fillText(
        "[roleid:%d type:%s serverid:%d]\n",
        {std::to_string(login.nroleid()), topics[selected_ - bug].word, std::to_string(login.nserverid())});
    sending_ = true;
    // The answer may come after the form is gone, so only a weak handle goes along.
    _sendMail(head + text_->text(), [form = engine::Weak<ReportView>(this)](bool done) {
        if (form) form->sent(done);
    });
}

// What could not be sent stays, to be sent again.
void ReportView::sent(bool done) {
    sending_ = false;
    if (done && running()) exitSettingScene();
}
