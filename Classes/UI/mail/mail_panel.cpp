/*
 * Shows the letters of one tab at a time and lets the player claim, delete and answer them. The
 * mailbox holds the letters; shown_ is only the list of ids behind the rows, rebuilt by reload().
 * Claiming or deleting all sends one request and waits: changed() or deleted() asks for the next
 * when an answer arrives, until nothing is due. asked_ holds the ids that the chain has asked for,
 * claim_ the letter whose goods are awaited, and gained_ what has been won until it is told.
 */
#include "Classes/UI/mail/mail_panel.h"

#include <algorithm>
#include <utility>

#include "Classes/UI/components/list_view.h"
#include "Classes/UI/components/page.h"
#include "Classes/UI/components/tabs.h"
#include "Classes/UI/mail/mail_editor.h"
#include "Classes/model/mail_mgr.h"
#include "Classes/model/model_mgr.h"
#include "Classes/net/on_reply.h"
#include "Classes/proto/mail.pb.h"
#include "Classes/util/qx_sig_slot.h"
#include "engine/app/director.h"
#include "engine/text/label.h"

namespace {

// The numbers serve twice: as places of the tabs in init() and as mail types for
// getMailIdsByType().
enum Tab { fromSystem, fromPlayers };

constexpr engine::Size listSize{980, 570};
constexpr float textLeft = 108, textWidth = 680, titleHeight = 50, goodsHeight = 60, edge = 14, gap = 6;
constexpr float leastHeight = 142;

MailMgr& mailbox() { return *models().getMailMgr(); }

// rowHeight() measures this text and fill() shows it, so both have to use the same width and size.
QXMarkupTextBox* createText(int id) {
    return QXMarkupTextBox::create(textWidth, literalText(mailbox().getMailContent(id), 20, look::cream));
}

// General points alone wait for a claim of their own.
bool isClaimable(int id) {
    // A letter with only general points is passed over by claimAll(), yet it has its own button,
    // as addLetterButtons() asks for hasGoodsWaiting() alone.
    return mailbox().hasGoodsWaiting(id) &&
           (mailbox().getMaitItemId(id).isSet() || !mailbox().getMailOtherItems(id).empty() ||
            mailbox().getCash(id) > 0 || mailbox().getRMB(id) > 0);
}

bool isDeletable(int id) { return !mailbox().hasGoods(id) || mailbox().getMailState(id) == MAIL_TAKEN; }

}  // namespace

Gains gainsOf(int mailId) {
    Gains gains = mailbox().getMailOtherItems(mailId);
    if (const PairObject item = mailbox().getMaitItemId(mailId); item.isSet()) gains.push_back(item);
    addGain(gains, gain::coins, mailbox().getCash(mailId));
    addGain(gains, gain::ingots, mailbox().getRMB(mailId));
    addGain(gains, gain::generalPoints, mailbox().getWuJiangPnt(mailId));
    return gains;
}

bool QXMailPanle::init() {
    constexpr engine::Vec2 listAt{22, 96}, middle{512, 380};
    constexpr float buttonsY = 48;
    addPage(this, gameText("SETTING_MAIL"));
    tabs_ = addTabs(this, {gameText("TAB_MAIL_SYSTEM"), gameText("TAB_MAIL_OTHERS")},
                    [this](int tab) { showTab(tab); });
    hint_ = addLeftText(this, "", {40, buttonsY}, look::quiet);
    nothing_ = addText(this, gameText("MAIL_NONE"), middle, look::heading);
    claimAll_ = addButton(this, {"ui/mail/yijianlingqu.png", {700, buttonsY}}, [this] { claimAll(); });
    deleteAll_ = addButton(this, {"ui/mail/quanbushanchu.png", {904, buttonsY}}, [this] { deleteAll(); });
    list_ = ListView::create(
        listSize, 0, [this](size_t i) { return rowHeight(shown_[i]); },
        [this](engine::Node* row, size_t i) { fill(row, shown_[i]); });
    list_->setPosition(listAt);
    addChild(list_);
    onReply<MessageId::NewMailCount>(this, &QXMailPanle::announced);
    onReply<MessageId::GetMailRes>(this, &QXMailPanle::listed);
    onReply<MessageId::UpdateMailStateRes>(this, &QXMailPanle::changed);
    onReply<MessageId::DeleteMailRes>(this, &QXMailPanle::deleted);
    showTab(fromSystem);
    return true;
}

void QXMailPanle::onEnter() {
    Layer::onEnter();
    mailbox().requestMail();
}

// Whoever has seen the list has read it; letters with things in them stay new until these are claimed.
void QXMailPanle::onLeave() {
    for (const int id : shown_)
        if (mailbox().getMailState(id) == MAIL_NEW && !mailbox().hasGoodsWaiting(id))
            mailbox().markRead(id);
    Layer::onLeave();
}

void QXMailPanle::showTab(int tab) {
    tabs_->setOpen(tab);
    reload();
    list_->scrollToFirst();
}

// The player goes on reading where he was.
void QXMailPanle::reload() {
    const int tab = tabs_->open();
    shown_ = mailbox().getMailIdsByType(tab);
    // Comes after shown_ is replaced, because the row functions index it.
    list_->setRows(shown_.size());
    nothing_->setVisible(shown_.empty());
    const std::vector<int> all = mailbox().getMailIds();
    // Shown only on the first tab, though claimNext() goes through the letters of both.
    claimAll_->setVisible(tab == fromSystem && std::any_of(all.begin(), all.end(), isClaimable));
    deleteAll_->setVisible(std::any_of(shown_.begin(), shown_.end(), isDeletable));
    hint_->setText(tab == fromSystem ? gameText("MAIL_SYSTEM_MAIL_TIP")
                                     : gameText("MAIL_COUNT") + std::to_string(shown_.size()) + '/' +
                                           std::to_string(MailMgr::getMailCountLimit()));
}

// The text is measured once per letter and its height kept. With a text 100 high and goods, the
// row gets 6 + 14 + 50 + 100 + 60 = 230; with 20 and no goods the sum is 90, so the least height,
// 142, holds.
float QXMailPanle::rowHeight(int id) {
    const auto [known, isNew] = textHeights_.emplace(id, 0);
    if (isNew) known->second = createText(id)->getAllTextHeight();
    const float goods = mailbox().hasGoods(id) ? goodsHeight : 0;
    return std::max(leastHeight, gap + edge + titleHeight + known->second + goods);
}

void QXMailPanle::fill(engine::Node* row, int id) {
    constexpr float timeRight = 790;
    const float top = row->contentSize().height, titleY = top - 32;
    const engine::Size panel{listSize.width, top - gap};
    addPanel(row, {panel.width / 2, gap + panel.height / 2}, panel)->setZ(-1);
    addPicture(row, {mailbox().hasGoods(id) ? "ui/mail/gift.png" : "ui/mail/new.png", {58, top - 56}});
    if (mailbox().getMailState(id) == MAIL_NEW) addPicture(row, {"ui/public/redpoint.png", {84, top - 30}});
    shrinkToFit(addLeftText(row, mailbox().getMailTitle(id), {textLeft, titleY}, look::heading), 540);
    addText(row, mailbox().getMailTimestamp(id), {timeRight, titleY}, look::quiet)->setAnchor({1, 0.5f});
    QXMarkupTextBox* text = createText(id);
    text->setPosition({textLeft, top - titleHeight});
    row->addChild(text);
    addGains(row, gainsOf(id), {textLeft, gap + goodsHeight / 2 + 4});
    addLetterButtons(row, id);
}

void QXMailPanle::addLetterButtons(engine::Node* row, int id) {
    constexpr float x = 894, upper = 28, lower = -30;
    const float middle = row->contentSize().height / 2;
    if (mailbox().hasGoodsWaiting(id)) {
        addButton(row, {"ui/mail/lingqu.png", {x, middle}}, [this, id] { claim(id); });
        return;
    }
    if (!isDeletable(id)) return;  // nobody knows whether the player has them
    const bool taken = mailbox().hasGoods(id), answerable = !taken && mailbox().getType(id) != fromSystem;
    // With a second thing below it the button moves up: in a row of 142 the middle is 71, so it
    // stands at 103 and the other at 41. Alone it stays at 71.
    const float y = taken || answerable ? middle + upper + 4 : middle;
    addButton(row, {"ui/mail/shanchu.png", {x, y}}, [this, id] { remove(id); });
    if (taken) addPicture(row, {"ui/public/yiling.png", {x, middle + lower}});
    if (answerable)
        addButton(row, {"ui/mail/huifu.png", {x, middle + lower}},
                  [id] { QXMailEditorPanle::open(mailbox().getSenderName(id)); });
}

void QXMailPanle::claim(int id) {
    // Ends a running chain, so that its next answer does not send another request.
    chain_ = Chain::none;
    claim_ = id;
    mailbox().requestUpdateMailState(id, MAIL_TAKEN);
}

void QXMailPanle::remove(int id) {
    chain_ = Chain::none;
    mailbox().requestDeleteMail(id);
}

void QXMailPanle::begin(Chain chain) {
    chain_ = chain;
    asked_.clear();
    // changed() and deleted() read this flag at each answer and end the chain once it is off.
    mailbox().setUpdateStateFlag(true);
}

void QXMailPanle::claimAll() {
    begin(Chain::claims);
    claimNext();
}

void QXMailPanle::deleteAll() {
    begin(Chain::deletes);
    deleteNext();
}

// Nothing is asked for twice, whatever the servers make of it.
int QXMailPanle::nextOf(const std::vector<int>& ids, bool (*isDue)(int id)) {
    // The order of the two tests matters: a letter that is not due is not noted in asked_ and can
    // still come up later. With 4 not due and 7 asked for already, {4, 7, 9} gives 9; 0 means that
    // nothing is left.
    for (const int id : ids)
        if (isDue(id) && asked_.insert(id).second) return id;
    chain_ = Chain::none;
    return 0;
}

bool QXMailPanle::claimNext() {
    const int id = nextOf(mailbox().getMailIds(), isClaimable);
    claim_ = id;
    if (id) mailbox().requestUpdateMailState(id, MAIL_TAKEN);
    return id != 0;
}

bool QXMailPanle::deleteNext() {
    const int id = nextOf(mailbox().getMailIdsByType(tabs_->open()), isDeletable);
    if (id) mailbox().requestDeleteMail(id);
    return id != 0;
}

// Empties gained_ as it tells, so nothing is told twice.
void QXMailPanle::tellGained() { tellGains(std::exchange(gained_, {})); }

void QXMailPanle::announced(const NewMailCount&) { mailbox().requestMail(); }

void QXMailPanle::listed(const GetMailRes& answer) {
    // The letters may come in several answers; the rows are rebuilt only at the last.
    if (raiseResultCode(answer.rescode()) && answer.isend()) reload();
}

void QXMailPanle::changed(const UpdateMailStateRes& answer) {
    // std::exchange() clears claim_ below, so a second answer for the same letter adds nothing to
    // gained_.
    if (!raiseResultCode(answer.rescode()))
        mailbox().requestMail();  // it may have been claimed before
    else if (answer.state() == MAIL_TAKEN && answer.id() == claim_)
        for (const PairObject& gain : gainsOf(std::exchange(claim_, 0)))
            addGain(gained_, gain.id, gain.value);
    if (!mailbox().getUpdateStateFlag()) chain_ = Chain::none;
    // In a chain the gains are held back until claimNext() finds nothing more, so the player is
    // told of them together. A letter that failed is in asked_ already and does not hold up the
    // others.
    if (chain_ != Chain::claims || !claimNext()) tellGained();
    reload();
}

void QXMailPanle::deleted(const DeleteMailRes&) {
    if (!mailbox().getUpdateStateFlag()) chain_ = Chain::none;
    // True only when a chain of deletes has run out of letters. A single remove() has set the
    // chain to none, so its answer leads to no tip.
    const bool isOver = chain_ == Chain::deletes && !deleteNext();
    reload();
    if (isOver && !shown_.empty()) popTip(gameText("MAIL_DEL_FAILED"));
}
