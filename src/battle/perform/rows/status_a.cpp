// Skills that change their user or the party, A to B.
#include "battle/perform/show.h"

namespace zel {

SHOW((SKILL_ABSORBUTION), Over(191), Sound(UPGRADEUP), Rest(pfm.EffTime_Overpower), Status(), Rest(0.5f))
SHOW((SKILL_ADEL_T60), Over(612), Sound(), Rest(1.7f), Status(), Rest(0.7f), LEVEL(DUAL_LEVEL, _is_dual_level))
SHOW((SKILL_ALTGEAR, SKILL_ALTGEAR_T), Buff(415))

}  // namespace zel
