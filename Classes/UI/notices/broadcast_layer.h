#pragma once
// What the servers announce: lines that roll over the town or an arena, each of them once, and in the town a
// bell for news of friends and letters.
//   addChild(BroadcastLayer::create(BroadcastLayer::Location::ladderArena));

#include <vector>

#include "Classes/model/broadcast_mgr.h"
#include "Classes/net/message_id.h"
#include "engine/scene/layer.h"

class CMessage;
class GetMailRes;
class QXMarkupTextBox;
class UpdateMailStateRes;

class BroadcastLayer : public engine::Layer {
  public:
    enum class Location { mainCity, cardDrawer, ladderArena, platformArena };
    static BroadcastLayer* create(Location location) { return engine::make<BroadcastLayer>(location); }
    using Layer::init;
    bool init(Location location);
    void onEnter() override;
    void update(float) override;

    // The lines that are on their way, in the order in which they came.
    std::vector<const QXMarkupTextBox*> lines() const;

  private:
    struct Line {
        engine::Ref<MessageObject> message;
        QXMarkupTextBox* text;
        bool fromSystem;
        float left() const;
        float right() const;
    };

    void createBanner();
    bool isForHere(const CMessage& message) const;
    bool isShown(const MessageObject* message) const;
    void add(MessageObject* message);
    float placeFor(bool fromSystem) const;
    void makeRoom(const Line& added);
    void createMsgBox();
    void openNotice();

    void announced(const CMessage&);
    void mailsListed(const GetMailRes&);
    void mailChanged(const UpdateMailStateRes& answer);
    void sent(const MessageId& id);

    Location location_ = Location::mainCity;
    engine::Node *strip_ = nullptr, *ground_ = nullptr, *bell_ = nullptr;
    std::vector<Line> lines_;
};
