#pragma once
// The generals whom the player has ticked, side by side for a last look before they go for good. Covers the
// choice, which stays as it was. Who is gone or needed elsewhere meanwhile leaves the row.

#include "Classes/UI/components/qx_block_touch_layer.h"

class CardModel;
class CardRow;

class ChosenCardsLayer : public QXBlockTouchLayer {
  public:
    // Those who have yet to go.
    const std::vector<int>& ids() const { return ids_; }
    virtual void confirm() = 0;

  protected:
    using QXBlockTouchLayer::init;
    bool init(const std::string& title, const char* confirmPicture, std::vector<int> ids);

    virtual bool offers(const CardModel& card) const = 0;
    // What goes and what comes, on a node that is empty.
    virtual void showSums(engine::Node* sums) = 0;
    void refresh();
    void leaveOut(const std::function<bool(int dbId)>& gone);

  private:
    void cardGone(const int&);
    void unanswered();
    void closeIfAllAreGone();

    std::vector<int> ids_;
    bool isUnanswered_ = false;  // whether they go, only the recount tells
    CardRow* row_ = nullptr;
    engine::Node* sums_ = nullptr;
};
