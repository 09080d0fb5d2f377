#include "Classes/UI/components/role_head.h"

namespace {

constexpr int firstHead = 1, lastHead = 4;

// Two looks are out of use, and their players share the picture before them.
constexpr const char* pictures[] = {"touxiang00", "touxiang01", "touxiang01", "touxiang03", "touxiang03"};

}  // namespace

std::string headId2Png(int headId) {
    const bool known = headId >= 0 && headId <= lastHead;
    return std::string("ui/login/create/") + pictures[known ? headId : 0] + ".png";
}

RoleHead* RoleHead::createWithHeadId(int headId, Handler touched) {
    return engine::make<RoleHead>(headId2Png(headId), std::move(touched));
}

void RoleHead::setHeadId(int headId) {
    const bool known = headId >= firstHead && headId <= lastHead;
    setTexture(engine::textures().load(headId2Png(known ? headId : firstHead)));
}
