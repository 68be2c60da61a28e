// The picture of an agent on the field, and what their states put around and over it.
#include "ui/widgets/figure.h"

#include "battle/records/player_param.h"
#include "battle/records/turn_states.h"
#include "battle/ui/status.h"
#include "data/defs/enums/figure.h"

namespace zel {

void BattleUIStatusPlayer::ApplyFigure() {
    const PlayerParam& pl = *m_PlParam;
    m_Tex_Agent->Show(pl._agent_id, pl._equip_stand_effect);
    // A fallen agent is only darkened; parts, trance and skin are not touched in this call.
    if (pl.IsDie()) return m_Tex_Agent->Darken();
    const bool is_maloney = pl._agent_id == AGENT_ID{174}, is_ren = pl._agent_id == AGENT_ID{186};
    const bool is_yon = pl.IsTenjikuYon(), is_broken = pl.IsArmorBreak();
    using enum AGENT_TEX_PARTS;
    // Parts whose condition is false are listed too, so that they are switched off after an
    // earlier call. The three REN_AURA parts exclude each other: IsTenjikuYon() gives the third
    // whatever the armour, else broken armour gives the second and whole armour the first.
    const std::pair<AGENT_TEX_PARTS, bool> parts[] = {
        {SANTA, IsSantaUp(pl)},
        {SATELLITE_AURA, pl.IsSatelliteLevel()},
        {KOKUANTEN_AURA, pl.IsKokuantenLevel()},
        {TYPHOS_AURA, pl.IsTyphosLevel() && pl.IsSummonTyphos()},
        {ROBELIA_AURA, pl.IsKokuYashaLevel() && pl._is_koku_yasha_active},
        {MALONEY_AURA, is_maloney && pl.IsGodBreakerMode()},
        {REN_AURA_1, is_ren && !is_yon && !is_broken},
        {REN_AURA_2, is_ren && !is_yon && is_broken},
        {REN_AURA_3, is_ren && is_yon},
    };
    for (const auto& [part, flag] : parts) m_Tex_Agent->SetPart(part, flag);
    m_Tex_Agent->SetTrance(pl.IsDispTrance(), pl._trance_color);
    m_Tex_Agent->SetSkining(pl.IsSkining());
}

// The last argument has no effect: the figure is put in its place at once.
void BattleUIStatusPlayer::SetAgentPosition(float x, float y, float z, bool /*anim*/) {
    m_Tex_Agent->Host().SetPosition({x, y, z});
}

}  // namespace zel
