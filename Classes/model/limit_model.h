#pragma once
// Features that open as the player rises in level and wins stages.

#include <map>
#include <string>

#include "Classes/util/property.h"
#include "engine/base/object.h"

class LimitModel : public engine::Object {
  public:
    using LimitModelID = int;

    LimitModel();
    PROPERTY(LimitModelID, LimitModelID, 0)
    PROPERTY(bool, Open, false)
    PROPERTY(int, LimitLevel, 0)
    PROPERTY(int, LimitPointID, 0)  // a stage to win; 0: none
    PROPERTY(std::string, Descript)
};

// Posts "NOTIFY_LIMIT_OPEN" with each LimitModel that opens while the player plays.
class LimitModelMgr : public engine::Object {
  public:
    // Reads the features, or closes them again, and opens what the player has earned so far.
    void init();
    // Nothing is open until the next init().
    void reset();

    // Null until init(), and for an unknown feature.
    LimitModel* getLimitModel(LimitModel::LimitModelID id) const;
    // A closed feature can tell the player what it takes.
    bool checkLimit(LimitModel::LimitModelID id, bool showTip = false) const;
    // Opens what is due. "NOTIFY_LIMIT_UPDATE" calls it.
    void updateLimitData();

  private:
    void readFeatures();

    std::map<LimitModel::LimitModelID, engine::Ref<LimitModel>> features_;
    bool loaded_ = false;
};
