#pragma once
// Lies over a screen whose content is still on its way, takes every touch, and shows how far it has come.

#include <functional>

#include "Classes/util/qx_sig_slot.h"
#include "engine/scene/layer.h"

namespace engine {
class Animation;
class Label;
class ProgressBar;
}  // namespace engine

enum class LoadingUIType { tables = 0, battle = 1, screen = 2, firstDownload = 4 };

class LoadingUI : public engine::Layer, public SigsinalBase {
  public:
    enum class ShowType { full, spinner, smallPicture };

    static LoadingUI* create(LoadingUIType type, ShowType show = ShowType::full);
    LoadingUI(LoadingUIType type, ShowType show) : type_(type), show_(show) {}
    bool init() override;

    // Goes on with another kind of wait, under the same picture and tip.
    void waitFor(LoadingUIType type);
    // Called once when no download is pending any more; only for screens and the first download.
    void setDelegate(std::function<void()> loadOK) { loadOK_ = std::move(loadOK); }
    // From now on whoever sets it tells the percentage.
    void setPercent(int percent);
    // In place of the spinner.
    void setSmallLodingSprite(engine::Node* picture);

    void onEnter() override;
    void onLeave() override;
    void update(float seconds) override;
    bool touchBegan(engine::Touch*) override { return true; }
    void onSlot2FireInt(SIGNAL_EVENT_MSG event, int value) override;

  private:
    void addBackground();
    void addBar();
    void addSpinner();
    bool awaitsDownloads() const;
    bool isStuck(float seconds);
    float downloaded() const;
    void showProgress();
    void showPercentage(float percentage);
    void recordProgress(float percentage) const;
    void tellScripts(float seconds);

    LoadingUIType type_;
    ShowType show_;
    std::function<void()> loadOK_;
    int total_ = 0;  // downloads that the bar counts
    float furthest_ = 0, sinceProgress_ = 0;
    int picture_ = 1;
    bool automatic_ = true;
    float untilScripts_ = 0;
    engine::ProgressBar* bar_ = nullptr;
    engine::Label* percentage_ = nullptr;
    engine::Animation* spinner_ = nullptr;
};

// Asks for a screen's resource groups and builds its content once they are all there: at once, or behind
// the overlay. When nothing comes any more, it builds with what there is: the player can at least go on.
// Nothing happens when the screen has gone by then.
void whenLoaded(engine::Node* screen, const std::vector<unsigned>& groups, std::function<void()> build,
                LoadingUI::ShowType show = LoadingUI::ShowType::full);
