#include "Classes/platform/wyx_plat_form_adapter.h"

Wyx::WyxPlatFormAdapter* Wyx::WyxPlatFormAdapter::initSingleton() {
    static WyxPlatFormAdapter adapter;
    return &adapter;
}
