#pragma once
// The first tutorial, which is switched off. A trigger is called whenever a step is done, and gives the next
// one: one of the lessons of lesson.h, or a script's function.

#include "Classes/guide/guide_overlay.h"
#include "Classes/guide/steps/step_data.h"
#include "Classes/util/property.h"

class QXLayerHollow;
struct Lesson;

class QXGuide : public GuideOverlay {
  public:
    enum IconShowSide { ICON_SHOW_LEFT, ICON_SHOW_RIGHT };

    static QXGuide* create() { return engine::make<QXGuide>(); }
    // Null when none runs.
    static QXGuide* GetRunGuide();
    // The lesson of the chosen stage, if it has one.
    static void CreateWithLevel(engine::Node* battle);
    // Of the page where cards are drawn. Null when none is due; null stands for the running scene.
    static QXGuide* CreateActivitiesGuide(engine::Node* screen);
    static int GetActivitiesType();
    static void FinishClickForLua();
    static void FinishGetCardForLua();

    // Does nothing while the tutorial is switched off. The script, if there is one, defines the trigger.
    void open(engine::Node* screen, const std::string& trigger, const std::string& script = {});
    void close();
    // Null: the lesson is over.
    void setguidedata(QXGuideData* step);
    int getStep() const { return next_; }
    // What the player is asked now; null until it begins.
    QXGuideData* present() const { return begun_ ? step_.get() : nullptr; }
    int getWaitNotifyID() const;
    bool isWaitForNotify(int id) const { return id != GUIDE_NOTIFY_ID_INVALID && getWaitNotifyID() == id; }
    // As when it takes too long.
    void exceptionFinsih();
    void battleEnded(bool won) override;

    // Somebody speaks, until he is sent away.
    void showHeroDialog(const std::string& text, const std::string& picture, const std::string& name,
                        int side);
    void showHeroDialogGuider(const std::string& text, int side);
    void showHeroDialogPlayer(const std::string& text, int side);
    void showHeroDialogGeneral(const std::string& text, int cardModel);
    void closeDialog();
    // They show how to move the map, in a section of their own, as long as the step lasts.
    void showTwoFingers(const std::string& section);

    void setHollowRect(const engine::Rect& hole);
    void closeHollowRect();
    static std::string getResPath();

    // What scripts leave for their own steps; the text stands in those of the lessons, too.
    PROPERTY(engine::Rect, KeyRect)
    PROPERTY(engine::Vec2, KeyPoint)
    PROPERTY(std::string, KeyString)
    PROPERTY(int, KeyValue, 0)

    void onEnter() override;
    void onLeave() override;
    void update(float seconds) override;
    bool touchBegan(engine::Touch* touch) override;

  private:
    void trigger();
    void begin();
    void showStep();
    void addLabel(const QXGuideRect& about);
    void dropStep();
    void halt(bool halted);
    void hear(const LessonEvent& event);
    void goOn();

    std::string trigger_;
    const Lesson* lesson_ = nullptr;  // null: the trigger is a script's
    engine::Ref<QXGuideData> step_;
    int next_ = 0;
    bool begun_ = false, halted_ = false;
    engine::Ref<engine::Node> dialog_, labels_;
    QXLayerHollow* hollow_ = nullptr;
};
