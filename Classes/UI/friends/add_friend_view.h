#pragma once
// Looks for players by name, and makes friends of them.

#include "Classes/proto/Friend.pb.h"
#include "engine/scene/layer.h"
#include "engine/text/text_field.h"

class ListView;
class PlayerSummary;
class QXCursorTextFieldTTF;

class AddFriendView : public engine::Layer, public engine::TextFieldDelegate {
  public:
    static AddFriendView* create() { return engine::make<AddFriendView>(); }
    bool init() override;
    void onEnter() override;

    // The return key searches as well, and so does a tap beside the field.
    bool insertText(engine::TextField* field, const std::string& text) override;

  private:
    void search();
    void tappedBeside();
    void found(const FindActorRes& answer);
    void friendsTold(const FriendListRes& friends);
    void added(const AddFriendRes& answer);

    FindActorRes found_;  // the last time that there was somebody
    QXCursorTextFieldTTF* name_ = nullptr;
    ListView* list_ = nullptr;
    PlayerSummary* summary_ = nullptr;
};
