#pragma once
// Pages side by side, of which one is seen. A swipe turns to the next, a tap is reported.
//   pages->addPage(page);
//   pages->showDots({250, 20}, 50);

#include <string>
#include <vector>

#include "Classes/util/property.h"
#include "engine/scene/layer.h"
#include "engine/ui/listener.h"

class QXPageLayer;

class QXPageEntityLayer : public engine::Layer {
  public:
    static QXPageEntityLayer* create() { return engine::make<QXPageEntityLayer>(); }
    // Whether it is the one that is seen.
    virtual bool getPageActive() const { return active_; }
    virtual void setPageActive(bool active) { active_ = active; }

  private:
    bool active_ = false;
};

class QXPageLayerDelegate {
  public:
    virtual ~QXPageLayerDelegate() = default;
    virtual void onPageLayerStartToScroll(QXPageLayer*) {}
    virtual void onMoveEnded(QXPageLayer*) {}
    virtual void onPageClick(QXPageLayer*, int /*page*/) {}
};

// A row of dots around its position, one of them lit. None for a single page.
class QXPagePointCursorLayer : public engine::Node {
  public:
    static QXPagePointCursorLayer* create(const std::string& dot, const std::string& litDot, int gap);
    using Node::init;
    bool init(const std::string& dot, const std::string& litDot, int gap);
    void show(int pages, int current);
    void setTotalNum(int pages) { show(pages, current_); }
    void setSelectIndex(int page) { show(pages_, page); }

  private:
    int pages_ = 0, current_ = 0;
    std::string dot_, litDot_;
    int gap_ = 0;
};

class QXPageLayer : public engine::Layer {
  public:
    static QXPageLayer* create(float pageWidth, float pageHeight);
    using Layer::init;
    bool init(float pageWidth, float pageHeight);

    void setDelegate(QXPageLayerDelegate* delegate) { delegate_ = delegate; }
    void setHandlePriority(int priority) { setTouchPriority(priority, swallowsTouches()); }
    // For pages with something to tap on them: a swipe that begins there turns the page, and taps nothing.
    void setSwipesFirst() { swipesFirst_ = true; }

    // Once the layer has left the screen, the first new page takes the place of all old ones.
    void addPage(engine::Node* page);
    void removeAllPages();
    // Null where there is none.
    engine::Node* getPageLayer(int page) const;
    int getTotalPageNum() const { return static_cast<int>(pages_.size()); }
    int getCurPage() const { return current_; }

    // At once, without a word to the delegate.
    void setPage(int page);
    // The nearest that there is.
    void moveToPage(int page);
    // Where the last turn of any page layer led; what turns its pages by itself goes on from there.
    static int m_page;

    // Replaces the dots.
    void setPagePointCursor(const std::string& dot, const std::string& litDot, engine::Vec2 position,
                            int gap);
    void showDots(engine::Vec2 position, int gap) {
        setPagePointCursor("ui/equip/circle_off.png", "ui/equip/circle_on.png", position, gap);
    }

    // By default what lies beside the page is cut off.
    void setClip(bool clips);
    void setClipRect(const engine::Rect& rect);
    PROPERTY(engine::Rect, TouchRect)
    PROPERTY(int, Padding, 0)         // between pages
    PROPERTY(int, SwitchDistance, 0)  // a longer swipe turns the page
    PROPERTY(int, MoveSpeed, 1500)    // points a second; 0: the pages stay where they are

    void onEnter() override;
    void onLeave() override;
    bool touchBegan(engine::Touch* touch) override;
    void touchMoved(engine::Touch* touch) override;
    void touchEnded(engine::Touch* touch) override;
    void touchCancelled(engine::Touch* touch) override;

  protected:
    // Only the first finger turns pages. True: the touch is kept from what lies behind.
    bool take(const engine::Touch* touch);

  private:
    class Window;
    static constexpr int noFinger = -1;
    int nearest(int page) const;
    float placeOf(int page) const {
        return static_cast<float>(page) * (pageWidth_ + static_cast<float>(getPadding()));
    }
    void updatePageActive();
    void moveEnded();

    engine::Listener<QXPageLayerDelegate> delegate_;
    float pageWidth_ = 0;
    Window* window_ = nullptr;
    engine::Node* strip_ = nullptr;
    std::vector<engine::Ref<engine::Node>> pages_;
    QXPagePointCursorLayer* dots_ = nullptr;
    int current_ = 0;
    int finger_ = noFinger;
    bool scrolling_ = false, swipesFirst_ = false;
    bool left_ = false;  // the screen, since the last page was added
};

class QXPagedLayerDataSource {
  public:
    virtual ~QXPagedLayerDataSource() = default;
    virtual int getPagesCount(QXPageLayer*) = 0;
    virtual engine::Node* layerOfPageIndex(QXPageLayer*, int page) = 0;
};

// Asks for its pages when it is shown, and leaves touches to what lies on them. A short swipe turns the page.
class QXPagedLayer : public QXPageLayer {
  public:
    static QXPagedLayer* node(float pageWidth, float pageHeight);
    void setDataSource(QXPagedLayerDataSource* source) { source_ = source; }
    // In the window; without one it is the page.
    void setTouchRect(const engine::Rect& world) { touchRect_ = world; }
    void onEntered() override;
    bool touchBegan(engine::Touch* touch) override;

  private:
    std::optional<engine::Rect> touchRect_;
    engine::Listener<QXPagedLayerDataSource> source_;
};
