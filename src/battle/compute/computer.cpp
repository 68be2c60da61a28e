#include "battle/compute/computer.h"

#include "engine/record/fields.h"

namespace zel {

FIELDS(BattleComputer)

void BattleComputer::RequestFlush(const IconList& req_list) {
    m_ReqFlushComboList = req_list;
    m_FlushFinalList = Make<IconList>();
    m_FlushGunCnt = m_FlushEnergyCnt = m_FlushRepairCnt = m_FlushHerbCnt = m_FlushSerumCnt = m_GetBreadCnt =
        m_GetCakeCnt = 0;
    m_HitEmList.clear();
}

IconList BattleComputer::livingTargets(const List<BattlePursueParam>& list) {
    IconList targets;
    for (const BattlePursueParam& pursue : list) {
        const Ref<BattleIcon>& icon = pursue.TargetIcon;
        if (icon && icon->m_Enemy && !icon->m_Enemy->IsDie() && !targets.Contains(icon)) targets.push_back(icon);
    }
    return targets;
}

void BattleComputer::AddTargetByReflectionList(const PlayerParam& agent, const Ref<BattleIcon>& icon) {
    for (auto& [frame, icons] : m_TargetByReflectionList)
        if (frame == agent._frame) return icons.push_back(icon);
    m_TargetByReflectionList.push_back({agent._frame, {icon}});
}

}  // namespace zel
