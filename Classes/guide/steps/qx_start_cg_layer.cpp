/*
 * Plays section 1 of a story, then repeats section 2 until a tap. That tap removes the story and
 * sends GUIDE_NOTIFY_ID_STARTCG, which the lesson opened in createScene() waits for before it
 * leads to the battle.
 */
#include "Classes/guide/steps/qx_start_cg_layer.h"

#include "Classes/config/qx_config.h"
#include "Classes/guide/steps/qx_guide.h"
#include "Classes/util/front.h"

engine::Scene* QXStartCGLayer::createScene() {
    engine::Scene* scene = engine::Scene::createWith(create());
    QXGuide::create()->open(scene, "QXGuide_StartCG_Trigger");
    return scene;
}

bool QXStartCGLayer::init() {
    story_ = engine::Animation::create(QXGuide::getResPath() + "anim/startCG/juqing.sam", 0, this);
    if (story_) {
        story_->setAnchor({});
        addChild(story_);
    }
    // Without a story there is nothing to wait for.
    mayLeave_ = !story_ || !story_->playSection("1");
    setTouchEnabled(true);
    return true;
}

void QXStartCGLayer::onSectionEnd(int, const std::string& section) {
    mayLeave_ = true;
    // Any section but 1 is followed by itself, so 2 goes on until the tap.
    story_->playSection(section == "1" ? "2" : section);
}

bool QXStartCGLayer::touchBegan(engine::Touch*) {
    // Reading the flag clears it, so a further tap stops here.
    if (!std::exchange(mayLeave_, false)) return true;
    if (story_) std::exchange(story_, nullptr)->removeFromParent();
    tellLesson(GUIDE_NOTIFY_ID_STARTCG);
    // The lesson leads on; where there is none, nothing else would.
    if (!QXConfig::instance()->getGuideOpen() && !engine::openScreen(screens::battle)) goHome();
    return true;
}
