/*
 * Turns the shells in a connected line into one multiplier for one agent's blow. It counts those
 * whose gun type suits the agent and the golden ones in a single pass, then joins both with the
 * fixed and personal bonuses.
 */
#include "battle/agent/shells.h"

#include "battle/agent/attack.h"
#include "battle/model/lists.h"
#include "battle/model/panel.h"
#include "battle/records/player_param.h"
#include "data/defs/battle_def.h"
#include "data/defs/enums/agent.h"
#include "data/defs/enums/panel.h"
#include "data/defs/params/battle.h"
#include "data/player/agent_def.h"

namespace zel {

float GetShellRate(const PlayerParam& pl, const IconList& line) {
    int matching = 0, golden = 0;
    float ampuls = 0;
    for (const Ref<BattleIcon>& icon : line) {
        if (!icon->IsShellPanel()) continue;
        const bool matches = BattleDef::CheckMatchGunType(icon->m_GunType, pl._type);
        matching += matches;
        if (matches && icon->IsAmpulPanel()) ampuls += 0.5f;
        const bool foreign = icon->m_GunType == BTL_ICON_GUN_TYPE::CAMP_DUFFBULK &&
                             !AgentDef::CheckCamp(pl._agent_id, AGENT_CAMP::DUFFBULK);
        // Golden shells count even if their colour doesn't suit the agent.
        golden += icon->IsGoldShellPanel() || (icon->IsOriginalShellPanel() && !foreign);
    }
    if (matching == 0) return 0;
    // The big boss part is rounded up to hundredths, so 1.234 becomes 1.24.
    return std::ceil(GetBigBossAtkRate(pl, static_cast<float>(matching)) * 100) / 100 + ampuls + 1 +
           (Params::Battle()->BigBossComboShellBonusAtkMulRate + pl._gold_shell_add_rate) * static_cast<float>(golden);
}

}  // namespace zel
