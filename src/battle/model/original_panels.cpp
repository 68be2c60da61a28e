/*
 * Works out the rate that a panel made for one agent adds to a gun or sword attack. Both functions
 * start from the panel's row in the UI params table, change the rate for certain effects, and add
 * the agent's own bonus last.
 */
#include "battle/model/original_panels.h"

#include "battle/records/player_param.h"
#include "data/defs/enums/panel.h"
#include "data/defs/params/interface.h"
#include "data/defs/tables/agents.h"
#include "data/player/agent_skills.h"

namespace zel::BattleDef {

using EFFECT = BTL_ICON_EFFECT;

// The effect's number is the index, unchecked, so the table needs a row for each effect that is
// asked about.
static const UIOriginalPanelParam& RowOf(EFFECT effect) {
    return Params::UICmn()->OriginalPanelParamTbl[static_cast<std::size_t>(effect)];
}

// pl_param may be null; then neither the owner check nor the agent's bonus applies.
float GetOriginalGunBonus(const BattleIcon& icon, const PlayerParam* pl_param) {
    const UIOriginalPanelParam& row = RowOf(icon.m_Effect);
    float bonus = icon.IsGunClawPanel() || icon.IsSpearPanel() ? row._rate_2 : row._rate;
    switch (icon.m_Effect) {
        case EFFECT::ORIGINAL_HEATHER:
            // Returns at once, so not even the agent's own bonus is added.
            if (pl_param && icon.m_AgentSetId != pl_param->_set_id) return 0;  // another agent's
            [[fallthrough]];
        case EFFECT::ORIGINAL_HINATA_GUN:
        case EFFECT::ORIGINAL_SENNA2:
            // Replaces the rate chosen above, _rate_2 included. With _rate 0.5,
            // m_OriginalPanelArmsRate 0.2 and an agent's bonus of 0.1, the result is 0.8.
            bonus = row._rate + icon.m_OriginalPanelArmsRate;
            break;
        default:
            break;
    }
    return bonus + (pl_param ? pl_param->_add_original_arms_rate : 0);
}

float GetOriginalSwordBonus(const BattleIcon& icon, const PlayerParam& pl_param) {
    float bonus = RowOf(icon.m_Effect)._rate;
    switch (icon.m_Effect) {
        case EFFECT::ORIGINAL_CELERY:
        case EFFECT::ORIGINAL_CROCUS_2:
            bonus += icon.m_OriginalPanelBaseRate;
            break;
        case EFFECT::ORIGINAL_REN:
        case EFFECT::ORIGINAL_STATICE:
        case EFFECT::ORIGINAL_KERBALA:
        case EFFECT::ORIGINAL_AMARYLLIS:
        case EFFECT::ORIGINAL_KURUMI_2:
            // The agent's extra rate counts only if the active agent is a sword type for this very
            // effect.
            if (AgentDef::IsSwordTypeAgent(icon.m_Effect, pl_param._agent_id))
                bonus += pl_param._add_original_base_rate;
            break;
        default:
            break;
    }
    // Added whatever the effect, also for those that fall to the default.
    return bonus + pl_param._sword_panel_add_atk_rate;
}

}  // namespace zel::BattleDef
