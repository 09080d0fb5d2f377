/*
 * Adapts calls in the form that scripts use to the C++ classes behind them. Many parameters have
 * no name because they are accepted and dropped, which lets scripts keep their argument lists.
 * Functions with a lua_State read a function, list or table from a stack index that they get as an
 * int. Script numbers are clamped before they are cast to an enum, and models made here are
 * autoreleased. Work that would take data away from a running script is posted to the scheduler.
 */
#pragma once
// What the generated bindings are compiled with: small functions and classes that only scripts use.

#include "Classes/UI/card/new_generals.h"
#include "Classes/UI/card/qx_card.h"
#include "Classes/UI/card/qx_card_detail.h"
#include "Classes/UI/components/loading_ui.h"
#include "Classes/UI/components/page_control.h"
#include "Classes/UI/components/qx_button.h"
#include "Classes/UI/components/qx_exp_bar.h"
#include "Classes/UI/components/qx_icon_text_box.h"
#include "Classes/UI/components/qx_text_fields.h"
#include "Classes/UI/components/qx_touch_able_sprite.h"
#include "Classes/UI/components/qx_translation_scene.h"
#include "Classes/UI/components/ui_number.h"
#include "Classes/UI/dialog/qx_rmb_exchange_layer.h"
#include "Classes/UI/dialog/qx_yes_no_dialogs.h"
#include "Classes/UI/dialog/share_dialog.h"
#include "Classes/UI/icons/qx_model_icon.h"
#include "Classes/UI/icons/tips_sprite.h"
#include "Classes/UI/lua/copies.h"
#include "Classes/UI/lua/lua_scene.h"
#include "Classes/UI/lua/lua_table_view.h"
#include "Classes/UI/lua/qx_layout_file_proxy.h"
#include "Classes/UI/mainlayer/main_layer.h"
#include "Classes/UI/mainlayer/main_layer_scene.h"
#include "Classes/UI/notices/broadcast_layer.h"
#include "Classes/config/qx_res_mgr.h"
#include "Classes/guide/steps/qx_guide.h"
#include "Classes/model/arena_title.h"
#include "Classes/model/card_model.h"
#include "Classes/model/chip_model.h"
#include "Classes/model/equip_model.h"
#include "Classes/model/game_global.h"
#include "Classes/model/item_model.h"
#include "Classes/model/model_mgr.h"
#include "Classes/model/qx_player.h"
#include "Classes/model/stone_model.h"
#include "Classes/platform/qx_web_view.h"
#include "Classes/script/pb_library.h"
#include "Classes/script/qx_lua_call_cpp.h"
#include "engine/action/action.h"
#include "engine/base/scheduler.h"
#include "engine/script/bindings/engine.h"

// As scripts know them.
enum {
    // Taken from LuaEventHandler instead of written as numbers, so a script that compares with
    // these names keeps matching if the handler's values change.
    kLuaEventKeyBack = LuaEventHandler::back,
    kLuaEventKeyMenu = LuaEventHandler::menu,
    kLuaEventAppEnterBackground = LuaEventHandler::background,
    kLuaEventAppEnterForeground = LuaEventHandler::foreground
};

// An animation that tells a script of the end of its sections.
class SuperAnimNode : public engine::Animation {
  public:
    static SuperAnimNode* create(const std::string& file, int id, LuaEventHandler* handler);
    void eachKept(const Kept& tell) override;

  private:
    engine::Ref<LuaEventHandler> handler_;
};

// Calls a function with "start" and the node, then each frame with how far it is, 0 to 1, and the node.
class LuaCallFuncInterval : public engine::TimedAction {
  public:
    LuaCallFuncInterval(float seconds, engine::ScriptFunction handler)
        : TimedAction(seconds), handler_(std::move(handler)) {}
    static LuaCallFuncInterval* create(float seconds, const engine::ScriptFunction& handler);
    void start(engine::Node* target) override;
    void progress(float part) override { handler_({part, target()}, 0); }
    // The copy is a new autoreleased action of the same length that calls the same script
    // function; how far this one has come does not go along.
    engine::Action* copy() const override { return create(duration(), handler_); }

  private:
    engine::ScriptFunction handler_;
};

// What the icons of QXModelIcon::getXXIcon are numbered by.
enum { e_money_icon = 1, e_rmb_icon, e_exp_icon, e_vip1_icon, e_vip2_icon, Num_Icons = 7, e_sys_icon };
// The buttons of QXRMBExchangeLayer.
enum { BTN_CANCEL, BTN_EXCHANGE };
enum { GEL_ARROW_NONE, GEL_ARROW_SMALL, GEL_ARROW_BIG };
// createNews() casts these numbers to BroadcastLayer::Location, so their order has to match that
// enum. kLocationCnt is 4, the count, and not a place itself.
enum { kLocationMainCity, kLocationCardDrawer, kLocationLadderArena, kLocationPlatformArena, kLocationCnt };
// Scripts expect the platform on which the game is sold, wherever it runs.
enum {
    PLATFORM_OTHER,
    PLATFORM_IOS,
    PLATFORM_ANDROID,
    PLATFORM_WINDOWS,
    // Given by hand: counting on would make this 4 and the next one 5.
    PLATFORM_LINUX = 5,
    PLATFORM_MAC = 8,
    // A constant, 2, and no test of the machine: a script sees Android on a desktop too.
    TARGET_PLATFORM = PLATFORM_ANDROID
};

inline CursorTextField* createTextFieldWith(const std::string& placeholder, const std::string& font,
                                            float size) {
    CursorTextField* field = CursorTextField::create(placeholder, {}, size);
    engine::setLabelFont(field, font);
    return field;
}
inline CursorTextField* createTextField(const std::string& font, float size) {
    return createTextFieldWith({}, font, size);
}

inline int checkedByte(int value, int index) { return QXLuaCallCpp::getByteValue(value, index); }
inline engine::ScriptValue wornBy(const ModelMgr* models, int cardId) {
    std::vector<EquipModel*> worn;
    models->getEquipModelsByCardDBId(cardId, worn);
    return engine::listOf(worn);
}
inline engine::ScriptValue groupSkills(GameGlobal* game) {
    return engine::listOf(*game->getCardGroupSkills());
}
inline engine::ScriptValue groupSkillsOf(GameGlobal* game, int modelId) {
    return engine::listOf(game->getCardGroupSkillsByCardModelID(modelId));
}
inline engine::ScriptValue activeGroupSkillsOf(GameGlobal* game, int modelId) {
    return engine::listOf(game->getCardGroupSkillsOKByCardModelID(modelId));
}

// In the next frame: a model may be asking this very script.
inline void clearModels() {
    engine::scheduler().post([] { models().clear(); });
}
// Posted as in clearModels(): the calling script runs to its end on the old data, and the reset
// follows.
inline void startAnew() {
    engine::scheduler().post([] { global().resetGameData(); });
}
// The text is a serialized Reward message, not something to show.
void addPointReward(GameGlobal* game, const std::string& reward);
void addStreakReward(GameGlobal* game, const std::string& reward);

inline QXCard* createCard(CardModel* card, bool now, bool, bool numbers) {
    return QXCard::create(card, {now, numbers});
}
inline QXCard* createCardOfRow(int modelId, int, bool now) { return QXCard::createModelCard(modelId, now); }
inline void setCard(QXCard* card, CardModel* model, bool) { card->setData(model); }
inline QXCard* createChipCard(ChipModel* chip, bool now, bool) { return QXCard::createChip(chip, now); }
// The order changes on the way: scripts give rank first, while the braces take level, star,
// rebirths and rank. All are int, so the compiler does not notice a mix-up. Rank 2, level 30,
// rebirths 1 and star 5 become {30, 5, 1, 2}.
inline void previewCard(QXCard* card, int rank, int level, int dmg, int hp, int rebirths, int star, bool) {
    card->setPrewViewShowInfo({level, star, rebirths, rank}, dmg, hp);
}
inline QXCardDetail* createDetail(CardModel* card, bool, bool obtained) {
    return QXCardDetail::create(card, obtained);
}

inline int baseHpOf(const CardModel* card) { return card->CalcHPBaseValue(); }
inline int baseDmgOf(const CardModel* card) { return card->CalcDmgBaseValue(); }
// This and the accessors after it go straight through getCardModel(), so the card must already
// have a model.
inline int getCardHp(const QXCard* card) { return card->getCardModel()->getMaxHP(); }
inline int getCardDmg(const QXCard* card) { return card->getCardModel()->getDmg(); }
inline std::string getCardName(const QXCard* card) { return card->getCardModel()->getCardName(); }
inline bool canCardRecruit(const QXCard* card) { return card->getCardModel()->getCanRecruit(); }
inline void setCardRecruit(QXCard* card, bool can) { card->getCardModel()->setCanRecruit(can); }
// A flag outside the range would be cast to a value that the code does not expect, so it is
// clamped first: below free becomes free, above assistant becomes assistant.
inline void setCardFight(QXCard* card, int flag, int soldierId) {
    card->setFightFlag(
        static_cast<CardModel::FightFlag>(std::clamp<int>(flag, CardModel::free, CardModel::assistant)),
        soldierId);
}

// Two overloads share the name: this one takes a model that exists, the next builds one from an
// id. The flags are dropped in both.
inline void setChip(QXCard* card, ChipModel* chip, bool, bool) { card->setChipModel(chip); }
void setChip(QXCard* card, int chipModelId, bool);
inline std::string nameImage(int, int, bool) { return {}; }
inline bool isNameImageNew(int, int, bool) { return true; }

// touched is the stack index of the function to call on a touch, and target is ignored. If touched
// is left out, no handler is set.
QXTouchAbleSprite* createTouchable(const std::string& picture, int target, int touched, lua_State* state);
QXTouchAbleSprite* createTouchableFrame(const std::string& frame, int target, int touched, lua_State* state);
QXRemoteSprite* createRemote(int resId, int target, int touched, lua_State* state);
bool showPicture(QXTouchAbleSprite* sprite, const std::string& path, int target, int touched,
                 lua_State* state);
bool showFrame(QXTouchAbleSprite* sprite, const std::string& name, int target, int touched, lua_State* state);

void setListShape(QXScaleScrollView* list, int cellWidth, int gap, int left, int bottom, int width,
                  int height, int focusedWidth);
inline bool showsAll(const QXScaleScrollView*, const QXScaleScrollViewCell*) { return true; }
void addPages(QXPageLayer* pages, int list, lua_State* state);
// Unlike setDelegate(), nil leaves the one that there is.
inline void setPageHandler(QXPageLayer* pages, LuaEventHandler* handler) {
    if (handler) pages->setDelegate(handler);
}
PriorityMenu* createMenu(int items, int priority, lua_State* state);
// A script may pass nil for window: it arrives as a null pointer and becomes an empty size.
inline LuaTableView* createTableView(LuaEventHandler* handler, const engine::Size* window,
                                     engine::Node* container) {
    return LuaTableView::createWithHandler(handler, window ? *window : engine::Size(), container);
}

// Replaces font, colour and size together, so a script has to give all three even to change one.
inline void setTextDefault(QXMarkupTextBox* box, const std::string& font, float size, int red, int green,
                           int blue) {
    box->setDefault({font, engine::makeColour(red, green, blue), size});
}
// Sets one field of MarkupOptions, chosen at compile time by a pointer to member. It copies the
// options, changes that field and hands the whole set back, so the other options keep their values
// and the box learns of the change through setOptions().
template <class T, T MarkupOptions::*option>
void setOption(QXMarkupTextBox* box, T value) {
    MarkupOptions options = box->options();
    options.*option = value;
    box->setOptions(options);
}
inline void setShowHeight(QXMarkupTextBox* box, float height) {
    setOption<float, &MarkupOptions::showHeight>(box, height);
}
inline void setFromBottom(QXMarkupTextBox* box, bool fromBottom) {
    setOption<bool, &MarkupOptions::fromBottom>(box, fromBottom);
}
inline void setForXmlFlag(QXMarkupTextBox* box, bool xmlSafe) {
    setOption<bool, &MarkupOptions::xmlSafe>(box, xmlSafe);
}
inline float getShowHeight(const QXMarkupTextBox* box) { return box->options().showHeight; }
inline bool isFromBottom(const QXMarkupTextBox* box) { return box->options().fromBottom; }
inline bool getForXmlFlag(const QXMarkupTextBox* box) { return box->options().xmlSafe; }

// Answers null when there was text but none of it is shown, so a script can notice text that the
// box could not use. An empty text is no failure: it gives a box like any other.
inline QXMarkupTextBox* createTextBox(float width, float showHeight, bool xmlSafe, const std::string& text,
                                      bool fromBottom) {
    // The options take fromBottom before xmlSafe, the reverse of the parameters; both are bool, so
    // a swap would compile.
    QXMarkupTextBox* box = QXMarkupTextBox::create(width, text, {showHeight, fromBottom, xmlSafe});
    return text.empty() || !box->shownText().empty() ? box : nullptr;
}
inline QXMarkupTextBox* createTextBox(float width, float showHeight, const std::string& text,
                                      bool fromBottom) {
    return createTextBox(width, showHeight, false, text, fromBottom);
}
inline QXMarkupTextBox* createTextBox(float width, bool xmlSafe, const std::string& text) {
    return createTextBox(width, 0, xmlSafe, text, false);
}
// The shortest form goes through the one above and so ends with showHeight 0, xmlSafe false and
// fromBottom false.
inline QXMarkupTextBox* createTextBox(float width, const std::string& text) {
    return createTextBox(width, false, text);
}
// The text comes last, so that the flag and the width are already in place when it is set. The
// other options stay as they are.
inline void setTextBox(QXMarkupTextBox* box, float width, bool xmlSafe, const std::string& text) {
    setForXmlFlag(box, xmlSafe);
    box->setMaxWidth(width);
    box->setText(text);
}
inline void setTextBox(QXMarkupTextBox* box, float width, float showHeight, bool xmlSafe,
                       const std::string& text) {
    setShowHeight(box, showHeight);
    setTextBox(box, width, xmlSafe, text);
}
// These three take a value and drop it, so a script may call such setters without any effect on
// the box.
inline void ignoreNumber(QXMarkupTextBox*, int) {}
inline void ignoreText(QXMarkupTextBox*, const std::string&) {}
inline void ignoreFlag(QXMarkupTextBox*, bool) {}

void setNumberSpeed(UINumber* number, float speed);

inline QXRMBExchangeLayer* createExchange(int kind) { return QXRMBExchangeLayer::create(exchangeKind(kind)); }
// It may open another panel in its place.
inline void exchangeNow(QXRMBExchangeLayer* panel) {
    if (panel->running()) panel->doExchange();
}

// By the button's tag.
void pressExchange(QXRMBExchangeLayer* panel, const engine::Node* button, int event);

inline void closeShare(ShareDialog* dialog) { dialog->removeFromParent(); }
inline void setShareButtons(ShareDialog* dialog, bool activity, bool close) {
    dialog->resetButtons({activity, close});
}

// Wraps the function at that stack index; the result can be given to calls that take a
// LuaEventHandler, such as createTableView().
inline LuaEventHandler* createHandler(int handler, lua_State* state) {
    return LuaEventHandler::create(engine::ScriptFunction(state, handler));
}

// A stack slot that holds no function, or nothing at all, takes the handler away. That differs
// from the touchable sprites, where leaving the function out keeps the old one.
inline QXLayoutFileProxy* hearSelectors(QXLayoutFileProxy* proxy, int handler, lua_State* state) {
    if (!lua_isfunction(state, handler)) return proxy->setSelectorHandler(nullptr);
    return proxy->handleSelector(engine::ScriptFunction(state, handler));
}

inline LoadingUI* createLoadingUI() {
    return LoadingUI::create(LoadingUIType::battle, LoadingUI::ShowType::smallPicture);
}
QXScene* createArena();
// Clamped to the four places: 7 becomes 3 and -1 becomes 0, so the cast gets a number that the
// enum above names.
inline BroadcastLayer* createNews(int location) {
    return BroadcastLayer::create(static_cast<BroadcastLayer::Location>(
        std::clamp<int>(location, kLocationMainCity, kLocationPlatformArena)));
}
inline MainLayerScene* createHub() { return newScene<MainLayerScene>(); }

// The model belongs to the autorelease pool on return, so whoever needs it longer has to retain
// it.
template <class Model>
Model* createModel(int modelId) {
    auto* model = new Model(modelId);
    model->autorelease();
    return model;
}
inline CardModel* createCardModel(int modelId) { return createModel<CardModel>(modelId); }
inline ChipModel* createChipModel(int modelId) { return createModel<ChipModel>(modelId); }

// An id of 0 or below gives a blank item from the constructor that takes no id; 5 gives a model
// with id 5.
inline ItemModel* createItemModel(int modelId) {
    if (modelId > 0) return createModel<ItemModel>(modelId);
    auto* item = new ItemModel;
    item->autorelease();
    return item;
}
inline engine::ScriptValue noMessage(const GoodsModel*) { return {}; }
void parseItem(GoodsModel* item, int properties, lua_State* state);

inline std::string getItemPath(int id) {
    return QXResMgr::instance()->getItemPath(static_cast<unsigned>(id));
}

// Null for what is neither a card nor a chip of one.
QXCard* createModelCard(int modelId, bool now);
inline TipsSprite* createWithImgName(const std::string& picture) {
    return TipsSprite::createWithImgName(picture);
}
inline TipsSprite* createWithResId(int resId, int modelId) {
    return TipsSprite::createWithResId(resId, modelId);
}
inline ShareDialog* popShareTips(const std::string& text, bool autoClose, bool activity, bool close) {
    return ShareDialog::popTips(text, autoClose, {activity, close});
}

inline QXGuideRect* createGuideRect(const engine::Rect& area, int, int direction, const std::string& text) {
    return QXGuideRect::Create(area, direction, text);
}
// Packs the four numbers into a Rect; arrow is passed on only to be dropped there.
inline QXGuideRect* createGuideRectAt(float x, float y, float width, float height, int arrow, int direction,
                                      const std::string& text) {
    return createGuideRect({x, y, width, height}, arrow, direction, text);
}
inline void openLesson(QXGuide* guide, engine::Node* screen, const std::string& trigger, bool) {
    guide->open(screen, trigger);
}
inline void openLesson(QXGuide* guide, engine::Node* screen, const std::string& trigger,
                       const std::string& script, bool) {
    guide->open(screen, trigger, script);
}
// Of the numbers only side reaches the guide; the three after it are dropped, here and in the two
// functions below.
inline void speak(QXGuide* guide, const std::string& text, const std::string& picture,
                  const std::string& name, int side, int, int, int) {
    guide->showHeroDialog(text, picture, name, side);
}
inline void speakAsGuider(QXGuide* guide, const std::string& text, int side, int, int, int) {
    guide->showHeroDialogGuider(text, side);
}
inline void speakAsPlayer(QXGuide* guide, const std::string& text, int side, int, int, int) {
    guide->showHeroDialogPlayer(text, side);
}

engine::Colour lookColour(const std::string& name);

// Lines that tell what was won: begin, add, end.
void beginGetPrize();
void beginGetPrizeXY(float x, float y);
void addGetPrize(const std::string& text);
void addGetItem(int modelId, int count);
void endGetPrize();

// texts is the stack index of a list, whose entries are passed on as text in their order.
void fireSlot3(int event, int value, int texts, lua_State* state);
// The view hears touches at that priority from now on.
void resetScrollLayerDelegate(engine::ScrollView* view, int priority, bool swallow);
