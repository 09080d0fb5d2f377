/*
 * Shows a skill by playing named sections of one animation file on the field node. The file path
 * and the centre are copied out of the rules object in init. The opening plays once, the ground
 * and air parts then run at the centre, and single strikes play the same two sections elsewhere
 * after a delay. These parts hang on the field and not on this view, so the lasting ones are kept
 * in area_ and taken down when the view leaves.
 */
#include "Classes/battle/view/skill_view.h"

#include "Classes/battle/rules/skill_logic.h"
#include "Classes/util/qx_vol.h"
#include "engine/action/actions.h"
#include "engine/app/director.h"
#include "engine/io/files.h"

using namespace engine;

namespace {

// Plays a section so often, and leaves. 0: until it is taken away.
class Repeated : public Node, public AnimationListener {
  public:
    bool init(const std::string& file, const char* section, int times, Vec2 anchor) {
        left_ = times;
        animation_ = Animation::create(file, 0, this);
        if (!animation_ || !animation_->hasSection(section)) return false;
        animation_->setAnchor(anchor);
        animation_->setRepeating(true);
        animation_->playSection(section);
        addChild(animation_);
        return true;
    }
    void onSectionEnd(int, const std::string&) override {
        // With left_ at 3 the third end brings it to 0 and the node goes. At 0 from the start the
        // first test fails, so the section repeats on.
        if (left_ > 0 && --left_ == 0) removeFromParent();
    }

  private:
    Animation* animation_ = nullptr;
    int left_ = 0;
};

// The file's name tells how often its sections play: "fire_3.sam".
int timesOf(const std::string& file) {
    // For "fire_3.sam" atoi reads "3.sam" and stops at the dot, giving 3. No underscore, or no
    // digit right after the last one, gives 0, which means endless.
    const size_t mark = file.rfind('_');
    return mark == std::string::npos ? 0 : std::atoi(file.c_str() + mark + 1);
}

}  // namespace

bool SkillView::init(const SkillLogic& skill, Node* field) {
    field_ = field;
    file_ = skill.file();
    centre_ = skill.centre();
    return true;
}

Node* SkillView::play(const char* section, Vec2 at, int z, int times, Vec2 anchor) {
    if (file_.empty()) return nullptr;
    Repeated* shown = make<Repeated>(file_, section, times, anchor);
    if (!shown) return nullptr;
    shown->setPosition(at);
    field_->addChild(shown, z);
    return shown;
}

void SkillView::open() {
    const Vec2 middle = field_->toNode(windowCentre());
    play("start", middle, wordsZ, 1);
    // The sound lies beside the animation: "a/b_3.sam" leads to "a/skill_vol.mp3". Without a slash
    // rfind gives npos, and npos + 1 wraps to 0, so the folder is empty.
    const std::string sound = file_.substr(0, file_.rfind('/') + 1) + "skill_vol.mp3";
    if (!file_.empty() && files().exists(sound)) QXVol::playEffect(sound);
}

void SkillView::begin() {
    for (const auto& [section, z] : {std::pair{"bottom", int{cratersZ}}, {"top", int{skyZ} - 1}})
        if (Node* part = play(section, centre_, z, timesOf(file_))) area_.emplace_back(part);
}

void SkillView::strike(Vec2 at, float after) {
    constexpr Vec2 foot = {0.5f, 0};
    runAction(sequence({delay(after), call([=] {
                            play("bottom", at, cratersZ, 1, foot);
                            play("top", at, skyZ - 1, 1, foot);
                        })}));
}

void SkillView::onLeave() {
    // The references keep these nodes valid even when a counted part has already taken itself off
    // the field.
    for (const auto& part : area_) part->removeFromParent();
    area_.clear();
    FieldView::onLeave();
}
