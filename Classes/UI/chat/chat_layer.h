#pragma once
// The talk: with the whole world, or with a friend. A tap on a line tells who said it.

#include "Classes/net/qx_chat_net.h"
#include "engine/scene/layer.h"
#include "engine/text/text_field.h"

class AddFriendRes;
class FindActorRes;
class ListView;
class QXButton;
class QXCursorTextFieldTTF;
class Tabs;

class QXChatLayer : public engine::Layer, public engine::TextFieldDelegate {
  public:
    static QXChatLayer* create() { return engine::make<QXChatLayer>(); }
    bool init() override;
    void update(float seconds) override;

    void switchChatType(chattype channel);
    // From now on the player whispers to him.
    void selectPrivateChatPlayer(const std::string& name);

    bool mayOpenKeyboard(engine::TextField*) override;
    bool insertText(engine::TextField* field, const std::string& text) override;

  private:
    void addLines();
    void addInput();
    void fillLine(engine::Node* row, const ChatMsgInfo& said) const;
    bool isOwn(const ChatMsgInfo& said) const;
    const ChatMsgInfo* lineAt(size_t row) const;
    void showLines();
    engine::Vec2 newest() const;
    void changed() { stale_ = true; }
    void send();
    void showFriendList();

    void touchedCellCallback(size_t row);
    void authorFound(const FindActorRes& answer);
    void friendAdded(const AddFriendRes& answer);

    chattype channel_ = CHAT_TYPE_GLOBAL_SERVER;
    std::string recipient_;
    Tabs* tabs_ = nullptr;
    ListView* list_ = nullptr;
    QXCursorTextFieldTTF* field_ = nullptr;
    QXButton* friends_ = nullptr;
    engine::Node* hint_ = nullptr;                // while there are no lines
    engine::Weak<engine::Node> author_, picker_;  // the dialogs about him, and of friends
    size_t shown_ = 0, taken_ = 0;                // lines, and how many there had been ever
    bool stale_ = false;
};
