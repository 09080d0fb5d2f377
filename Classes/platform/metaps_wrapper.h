#pragma once
// Named events of which the partner keeps count.

#include "Classes/platform/partner_helper.h"

class MetapsWrapper {
  public:
    static void trackEventWithCategory(const std::string& category, const std::string& name) {
        PartnerHelper::sharedInstance()->trackEvent(category, name);
    }
};
