/*
 * Lists the members of the quest records for the record engine and answers two lookups by kind.
 * Both walk a short table from the front and stop at the first match; one gives a copy, the other
 * a pointer into the table.
 */
#include "data/defs/params/quest.h"

#include "data/defs/enums/agent.h"
#include "data/defs/enums/panel.h"
#include "data/defs/enums/quest.h"
#include "data/defs/enums/system.h"
#include "data/defs/names/bgm_name.h"
#include "data/defs/reward.h"
#include "engine/record/fields.h"

namespace zel {

FIELDS(StageMemberRule, m_StageId, m_IsOnlyAdvantage, m_IsOnlyCamp, m_Camp)
FIELDS(QuestSystemLockParam, _kind, _name, _level, _terms_ptn, _terms_stage_id, _terms_area_ids)
FIELDS(QuestCmnParam, FreeFirstPlayStage, NoHungryStage, NoLimitComboStage, NoInterstitialStage, NoGoldPanelStage,
       BattleFriendshipBasePoint, ExModeAddAp, ExModeAddApEventIdAfter, Ex2ModeAddAp, PlayOnceStageIds,
       PlayStageMemberRules, AgentRapturePopBgm, BattleInterstitialApperRate, BttaleInterstitialBonusRate,
       BttaleInterstitialGemRate, BttaleInterstitialGemNum, BttaleInterstitialConfirmCount, ChallengeMissions,
       SystemLockTbl, Res_QuestStage_Incentive, Res_QuestStage_NormalIncentive, Res_QuestStage_AddAp_Left,
       Res_QuestStage_AddAp_Right, TutorialBattleFixedIconMap, TutorialBattleFixedRandomSeed,
       TutorialBattleFixedSupplyKind)

std::optional<ChallengeMissionDataSet> QuestCmnParam::GetChallengeMission(CHALLENGE_MISSION_KIND kind) const {
    // If a kind is entered twice, the earlier entry is the one returned. No match, or an empty
    // table, gives nullopt.
    for (const ChallengeMissionDataSet& mission : ChallengeMissions)
        if (mission._kind == kind) return mission;
    return std::nullopt;
}

const QuestSystemLockParam* NimbrelDef::GetSystemLock(SYSTEM_LOCK_KIND lock_kind) {
    // Reads through Params::Quest(), which must be set by then. The pointer returned leads into
    // that table and is good only as long as the table is neither replaced nor changed.
    for (const QuestSystemLockParam& lock : Params::Quest()->SystemLockTbl)
        if (lock._kind == lock_kind) return &lock;
    return nullptr;
}

}  // namespace zel
