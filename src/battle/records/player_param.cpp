#include "battle/records/player_param.h"

#include "engine/record/fields.h"

namespace zel {

// Written out, as one list would be too long for FIELDS.
const TypeInfo& PlayerParam::StaticType() {
    using Self = PlayerParam;
    static const TypeInfo type = Describe<Self>("PlayerParam", {
#define PLAYER_FIELDS(type, reset, ...) ZEL_FOR_EACH(ZEL_MEMBER, __VA_ARGS__),
#include "battle/records/player_param_fields.inc"
                                                               });
    return type;
}
static const TypeEntry g_PlayerParamEntry("PlayerParam", &PlayerParam::StaticType);

PlayerParam::PlayerParam() {
    _equip_skills.resize(3);
    for (List<int>* slots :
         {&_skills, &_lv_skills, &_skill_require_turns, &_skill_rest_turns, &_skill_up_rest_cnts, &_skill_lock_turns})
        slots->resize(3);
}

void PlayerParam::Reset(RESET group) {
#define ZEL_CLEAR(name) name = {}
#define PLAYER_FIELDS(type, reset, ...)        \
    if constexpr (RESET::reset != RESET::KEPT) \
        if (group == RESET::reset) ZEL_FOR_EACH(ZEL_CLEAR, __VA_ARGS__);
#include "battle/records/player_param_fields.inc"
#undef ZEL_CLEAR
}

}  // namespace zel
