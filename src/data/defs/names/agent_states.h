// What agents suffer from or boast of in battle: their icons, and the words that rise. A new one is a row of
// agent_states.inc.
#pragma once

namespace zel {

class EnumNames;

enum class BTL_PL_STATUS_ICON : int {
#define STATE(icon, ...) icon,
#include "data/defs/names/agent_states.inc"
    MAX_NUM
};
const EnumNames& NamesOf(BTL_PL_STATUS_ICON);

enum class BTL_PL_STATUS_APPEAR_SPRITE : int {
#define SAID(...) __VA_OPT__(__VA_ARGS__, )
#define UNSAID(icon)
#define STATE(icon, ...) SAID(icon)
#define WORD(name) name,
#include "data/defs/names/agent_states.inc"
#undef SAID
    MAX_NUM
};
const EnumNames& NamesOf(BTL_PL_STATUS_APPEAR_SPRITE);

}  // namespace zel
