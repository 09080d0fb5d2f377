/*
 * Shows a looping general whose animation never runs by itself: each frame it is moved to the time
 * its section clock tells.
 */
#include "Classes/battle/view/general_figure.h"

#include "Classes/model/qx_soldier_data_config.h"

GeneralFigure* GeneralFigure::create(const std::string& file) {
    if (file.empty()) return nullptr;
    auto* figure = engine::make<GeneralFigure>(file, 0, nullptr);
    if (!figure) return nullptr;
    figure->setManual(true);
    figure->setRepeating(true);
    figure->setAnchor({0.5f, 0});
    return figure;
}

void GeneralFigure::follow(const SectionClock& clock, bool mirrored) {
    // Counting starts also catches the same section beginning anew.
    if (starts_ != clock.starts()) {
        starts_ = clock.starts();
        shownTime_ = 0;
        playSection(QXSoldierDataConfig::getAnimSectionName(clock.section()));
    }
    // Only the difference is played: 0.3 shown and 0.5 elapsed advance it by 0.2.
    advance(clock.elapsed() - shownTime_);
    shownTime_ = clock.elapsed();
    setFlipX(mirrored);
}
