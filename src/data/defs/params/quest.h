// Rules of stages, and what opens when.
#pragma once

#include "data/defs/reward.h"
#include "engine/record/table.h"

namespace zel {

enum class AGENT_CAMP : int;
enum class BGM_NAME : int;
enum class BTL_ICON_KIND : int;
enum class CHALLENGE_MISSION_KIND : int;
enum class QUEST_UNLOCK_TERMS_PTN : int;
enum class SYSTEM_LOCK_KIND : int;

// By default both flags are off and the list of camps is empty. The two flags are independent of
// each other, so a rule can set one, both or none.
struct StageMemberRule {
    RECORD(StageMemberRule)
    int m_StageId = 0;
    bool m_IsOnlyAdvantage = false, m_IsOnlyCamp = false;
    List<AGENT_CAMP> m_Camp;
};

// Found by _kind through GetSystemLock, which returns the first match; a second entry of the same
// kind would never be reached that way.
struct QuestSystemLockParam {
    RECORD(QuestSystemLockParam)
    SYSTEM_LOCK_KIND _kind{};
    std::string _name;
    int _level = 0;
    QUEST_UNLOCK_TERMS_PTN _terms_ptn{};
    int _terms_stage_id = 0;
    List<int> _terms_area_ids;
};

struct QuestCmnParam {
    RECORD(QuestCmnParam)
    int FreeFirstPlayStage = 0, NoHungryStage = 0, NoLimitComboStage = 0, NoInterstitialStage = 0, NoGoldPanelStage = 0,
        BattleFriendshipBasePoint = 0, ExModeAddAp = 0, ExModeAddApEventIdAfter = 0, Ex2ModeAddAp = 0;
    List<int> PlayOnceStageIds;
    // Each rule carries its own m_StageId, so its place in the list doesn't tell which stage it is
    // for.
    List<StageMemberRule> PlayStageMemberRules;
    BGM_NAME AgentRapturePopBgm{};
    int BattleInterstitialApperRate = 0;
    float BttaleInterstitialBonusRate = 0;
    int BttaleInterstitialGemRate = 0, BttaleInterstitialGemNum = 0, BttaleInterstitialConfirmCount = 0;
    // GetChallengeMission hands out copies of these, so what a stage sets in its copy doesn't come
    // back here.
    List<ChallengeMissionDataSet> ChallengeMissions;
    List<QuestSystemLockParam> SystemLockTbl;
    AssetName Res_QuestStage_Incentive, Res_QuestStage_NormalIncentive, Res_QuestStage_AddAp_Left,
        Res_QuestStage_AddAp_Right;
    std::string TutorialBattleFixedIconMap;
    int TutorialBattleFixedRandomSeed = 0;
    List<BTL_ICON_KIND> TutorialBattleFixedSupplyKind;

    // A copy, for the stage to set its target.
    std::optional<ChallengeMissionDataSet> GetChallengeMission(CHALLENGE_MISSION_KIND kind) const;
};

namespace NimbrelDef {
const QuestSystemLockParam* GetSystemLock(SYSTEM_LOCK_KIND lock_kind);  // null when there is none
}

namespace Params {
// Must be set before GetSystemLock is called, since that reads through it without a check.
inline Ptr<const QuestCmnParam> s_Quest;
inline const Ptr<const QuestCmnParam>& Quest() { return s_Quest; }
}  // namespace Params

}  // namespace zel
