/*
 * Builds the name lists of two enums from the rows that also make their members, so both keep the
 * same order.
 */
#include "data/defs/names/agent_states.h"

#include "engine/record/enum.h"

namespace zel {

// NAME(X) gives "X" and a comma; an empty NAME() gives nothing, so no blank name slips in.
#define NAME(...) __VA_OPT__(#__VA_ARGS__ ",")

const EnumNames& NamesOf(BTL_PL_STATUS_ICON) {
    static const EnumNames names("BTL_PL_STATUS_ICON",
#define STATE(icon, ...) NAME(icon)
#include "data/defs/names/agent_states.inc"
                                 "MAX_NUM");
    return names;
}

const EnumNames& NamesOf(BTL_PL_STATUS_APPEAR_SPRITE) {
    static const EnumNames names("BTL_PL_STATUS_APPEAR_SPRITE",
#define UNSAID(icon)
#define STATE(icon, ...) NAME(icon)
#define WORD(name) #name ","
#include "data/defs/names/agent_states.inc"
                                 "MAX_NUM");
    return names;
}

}  // namespace zel
