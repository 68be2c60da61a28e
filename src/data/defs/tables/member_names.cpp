// The enumerations whose members tables may name.
#include "data/defs/achievement_kind.h"
#include "data/defs/arms_skill_kind.h"
#include "data/defs/big_boss_skill.h"
#include "data/defs/enemy_id.h"
#include "data/defs/enums/agent.h"
#include "data/defs/enums/arms.h"
#include "data/defs/enums/enemy.h"
#include "data/defs/enums/lesson.h"
#include "data/defs/enums/mode.h"
#include "data/defs/enums/panel.h"
#include "data/defs/enums/quest.h"
#include "data/defs/enums/stage.h"
#include "data/defs/names/agent_states.h"
#include "data/defs/skill_id.h"

namespace zel {

// The variable exists only so that ShareNames runs while the program starts; nothing here reads
// it, hence maybe_unused. The empty value in each NamesOf call just selects the enumeration by its
// type. Addresses are passed, so what NamesOf returns has to stay in place after the call. Static
// initializers in other source files can't count on this one having run before them. An
// enumeration joins by having its header included above and a line here; the list is kept in
// alphabetical order. No other source file can refer to this variable, so a static library could
// drop this one at linking.
[[maybe_unused]] static const bool g_Shared = ShareNames({&NamesOf(ACV_DAY_KIND{}),
                                                          &NamesOf(ACV_EV_KIND{}),
                                                          &NamesOf(ACV_KIND{}),
                                                          &NamesOf(ACV_PF_KIND{}),
                                                          &NamesOf(ACV_WEEK_KIND{}),
                                                          &NamesOf(AGENT_CAMP{}),
                                                          &NamesOf(AGENT_TYPE{}),
                                                          &NamesOf(AGENT_UNLOCK_TERMS_PTN{}),
                                                          &NamesOf(ARMS_SKILL_KIND{}),
                                                          &NamesOf(AUTO_TRACE_CONDITION{}),
                                                          &NamesOf(BATTLE_MODE{}),
                                                          &NamesOf(BIG_BOSS_SKILL_ID{}),
                                                          &NamesOf(BIG_BOSS_TYPE{}),
                                                          &NamesOf(BTL_ICON_EFFECT{}),
                                                          &NamesOf(BTL_ICON_KIND{}),
                                                          &NamesOf(BTL_ICON_STATUS{}),
                                                          &NamesOf(BTL_MAP_STATUS{}),
                                                          &NamesOf(BTL_PL_STATUS_ICON{}),
                                                          &NamesOf(CHALLENGE_MISSION_KIND{}),
                                                          &NamesOf(ENEMY_CONDITION{}),
                                                          &NamesOf(ENEMY_ID{}),
                                                          &NamesOf(ENEMY_TYPE{}),
                                                          &NamesOf(INCENTIVE_KIND{}),
                                                          &NamesOf(ITEM_RARE{}),
                                                          &NamesOf(NOVEL_KIND{}),
                                                          &NamesOf(QUEST_KIND{}),
                                                          &NamesOf(SKILL_ID{}),
                                                          &NamesOf(STAGE_OPTION{}),
                                                          &NamesOf(STAGE_TERRAIN{}),
                                                          &NamesOf(STAGE_TRAP{}),
                                                          &NamesOf(TIPS_PLACE{})});

}  // namespace zel
