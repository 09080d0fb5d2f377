/*
 * Decides which features are open to the player, by level and by passed stage. LimitModelMgr reads
 * one LimitModel per table row, and updateLimitData opens those that are due, at loading and again
 * at each NOTIFY_LIMIT_UPDATE. Features opened after loading are announced with NOTIFY_LIMIT_OPEN.
 * Callers ask through isOpen or isOpenOrTell, which settle the features that need no row and leave
 * the others to checkLimit.
 */
#include "Classes/model/limit_model.h"

#include "Classes/config/json_config.h"
#include "Classes/config/qx_config.h"
#include "Classes/config/txt_config.h"
#include "Classes/model/chapters.h"
#include "Classes/model/feature.h"
#include "Classes/model/model_mgr.h"
#include "Classes/util/front.h"
#include "engine/base/notices.h"

namespace {

// Markup of the tip's words.
constexpr char white[] = "<f c=255,255,255 s=30 />", red[] = "<f c=255,0,0 s=30 />",
               pink[] = "<f c=255,36,100 s=30 />";

std::string whatItTakes(const LimitModel& feature) {
    std::string text = white + feature.getDescript() + red + gameText("TXT_NOOPEN") + '\n';
    if (feature.getLimitLevel() > 0)
        text += white + gameText("TXT_LIMITLEVEL") + red + std::to_string(feature.getLimitLevel()) + '\n';
    // A feature that depends on no stage finds no point here, and its tip then leaves out the
    // stage line.
    const PointModel* stage = ModelMgr::instance()->getChapters()->getPoint(feature.getLimitPointID());
    if (stage)
        text += white + gameText("TXT_TONGGUO") + red + std::to_string(stage->chapterId) + '-' + stage->name +
                white + ' ' + gameText("TXT_OPEN");
    return text;
}

}  // namespace

// With the config's limit switch off, a new feature starts open, so updateLimitData passes over it
// and announces nothing.
LimitModel::LimitModel() { setOpen(!QXConfig::instance()->getLimitOpen()); }

void LimitModelMgr::init() {
    // A later init keeps the rows and only closes them again. Reading them anew would observe the
    // update notice a second time.
    features_.empty() ? readFeatures() : reset();
    // Must come before loaded_ is set: what the player has long earned then opens silently,
    // without a notice and a tutorial for each feature.
    updateLimitData();
    loaded_ = true;
}

void LimitModelMgr::readFeatures() {
    for (const Json::Value& row : JsonConfig::instance()->readJsonConfig("system_open_control", true)) {
        const auto feature = engine::Ref<LimitModel>::adopt(new LimitModel);
        feature->setLimitModelID(cellNumber(row, "id"));
        feature->setLimitLevel(cellNumber(row, "level_limit"));
        feature->setLimitPointID(cellNumber(row, "chapter_limit"));
        feature->setDescript(cellText(row, "descript"));
        features_.emplace(feature->getLimitModelID(), feature);
    }
    if (features_.empty()) return;  // the table comes later, and is read then
    engine::notices().observe(this, "NOTIFY_LIMIT_UPDATE", [this](const auto&) { updateLimitData(); });
}

void LimitModelMgr::reset() {
    for (const auto& [id, feature] : features_) feature->setOpen(false);
    loaded_ = false;
}

void LimitModelMgr::updateLimitData() {
    const ModelMgr* models = ModelMgr::instance();
    const int level = models->getUserInfoByKey(ACTOR_PROP_LEVEL);
    for (const auto& [id, feature] : features_) {
        const int stage = feature->getLimitPointID();
        // Level limit 20 with stage 0 is due at level 20; with stage 305 that stage must be passed
        // as well.
        const bool isDue =
            level >= feature->getLimitLevel() && (stage == 0 || models->getChapters()->isPointPass(stage));
        // An open feature is never closed here, even if its conditions no longer hold; reset does
        // that.
        if (feature->getOpen() || !isDue) continue;
        // Opened before the notice goes out, so that observers who ask already find it open.
        feature->setOpen(true);
        if (loaded_) engine::notices().post("NOTIFY_LIMIT_OPEN", *feature);
    }
}

LimitModel* LimitModelMgr::getLimitModel(LimitModel::LimitModelID id) const {
    const auto found = features_.find(id);
    // Null both for an id without a row and for every id until init is done, so callers must
    // check.
    return !loaded_ || found == features_.end() ? nullptr : found->second.get();
}

bool LimitModelMgr::checkLimit(LimitModel::LimitModelID id, bool showTip) const {
    const LimitModel* feature = getLimitModel(id);
    // A feature without a row counts as closed, and its tip can only say "Exception".
    if (feature && feature->getOpen()) return true;
    if (showTip) popTip(feature ? whatItTakes(*feature) : std::string(pink) + "Exception");
    return false;
}

namespace {

// A table may hold these back, but need not name them.
bool needsNoRow(Feature feature) {
    return feature == Feature::mail || feature == Feature::tavern || feature == Feature::guild ||
           feature == Feature::chat || feature == Feature::rankings;
}

bool check(Feature feature, bool tells) {
    const LimitModelMgr* table = ModelMgr::instance()->getLimitModelMgr();
    const int id = static_cast<int>(feature);
    // Mail, for one, is open while the table has no row for it or is not loaded yet; once there is
    // a row, its limits apply. A feature outside needsNoRow stays closed in the same case.
    if (feature == Feature::none || (needsNoRow(feature) && !table->getLimitModel(id))) return true;
    return table->checkLimit(id, tells);
}

}  // namespace

bool isOpen(Feature feature) { return check(feature, false); }
bool isOpenOrTell(Feature feature) { return check(feature, true); }
