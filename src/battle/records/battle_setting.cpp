#include "battle/records/battle_setting.h"

#include "engine/record/fields.h"

namespace zel {

FIELDS(BattleSetting, m_Seed, m_EnemySeqId, m_AgentID, m_AgentIDs, m_Helper, m_BattleMode, m_QuestKind, m_QuestAreaID,
       m_QuestStageID, m_QuestEventID, m_KeyBravoNum, m_EnemyNum, m_LimitTime, m_Difficulty, m_BattleBgm, m_BossBgm,
       m_LeaderBoardId, m_IsBigBossContinue, m_BigBossBattleId, m_BigBossLastLogId, m_BigBossBattleIsOwner,
       m_BigBossEnemyId, m_BigBossEnemyStatusKey, m_BigBossSetNoType, m_BigBossBattleIsRescue,
       m_BigBossBattleIsAgentRapture, m_BigBossBattleIsUnknown, m_BigBossHp, m_BigBossAddMyDmg, m_BigBossAddMyDmgList,
       m_BigBossAddMyScore, m_BigBossState, m_BigBossStateNum, m_BigBossStun, m_BigBossRestSkillTurn,
       m_BigBossEntryCount, m_BigBossEndDate, m_BigBossBattleUpdateTurn, m_BigBossBattleIsRescueSentFriend,
       m_BigBossBattleIsRescueSentTeam, m_BigBossBattleIsRescueFriend, m_BigBossBattleIsRescueTeam,
       m_BigBossBattleIsRescueOther, m_BigBossBattleIsRescueRequested, m_BigBossBattleValidRescueTime,
       m_BigBossBattleRescueDisable, m_BigBossBattleOnceBattle, m_TurnNum, m_EnTurnNum, m_ShellTurnNum, m_SpEmTurnNum,
       m_EmLv, m_Exp, m_Gold, m_Score, m_TeamHelperScoreBonus, m_ScoreBonus, m_ScoreBonusTotal,
       (m_OrgResultScore, Unsaved), (m_OrgResultGold, Unsaved), m_Drop_Items, m_Drop_Ranks, m_Reward_Items,
       m_Reward_Ranks, m_New_Items, m_KillEmNum, m_KillSpEmNum, m_EventEnemyKillNum, m_TypeKillEmNums,
       m_TypeKillSpEmNums, m_ExplicitKillSpEmNums, m_GoldDropNum, m_NormalDropNum, m_BossDropNum, m_KillEmNumPerKeySpEm,
       m_KillBigBossEmNumPerKeySpEm, m_IsShout, m_IsCallKeyBravo, m_RestContinuePlayAdCnt, m_RestContinueUseGemCnt,
       m_RestContinueUseItemCnt, m_IsCanNotContinue, (m_ContinueResult, Unsaved), m_RestSwitchAgentTurn,
       m_StageTerrainHeatLevel, m_StageTerrainLunaflarenopsisPhase, m_QuestClearStatus, m_IsBossCountDownDie,
       (m_IsSuspend, Unsaved), (m_SuspendKind, Unsaved), m_QuestResult, m_IsFirstClear, m_IsHiddenStatusTurn,
       m_IsNewCompleteItem, m_KillKeySpEmList, m_ConstKeySpEmIDList, m_RestKeySpEmIDList, m_ConstEmIDList,
       m_RestEmIDList, m_RestAnoSpEmIDList, m_RestLvUpTypeList, m_RestUgKindList, m_SetPlParams, m_MemberSets,
       (m_MemberPlParams, Unsaved), (m_PlParam, Unsaved), m_AgentSeqNum, m_CampCat1, m_CampCatLv1, m_CampCat2,
       m_CampCatLv2, m_CampCatParams, m_NimbrelBurstAddDmgRate, m_PlStartedParams, (m_PlStartedParam, Unsaved),
       m_ActualParam, m_ScoreParam, m_ChallengeMissionClears, m_ChallengeMissionCurrent, m_ChallengeMissionComplete,
       m_IsAvailableAuto, m_AutoModeActive, m_SetAutoModeSwitch, m_AutoModeSpeed, m_SkillExpect, m_ExSkillExpect,
       m_SkillExpectFrame, m_IsAppliedTrapDestroy, m_AppliedTrapIconTypeDestroy, m_AppliedTrapMapTypeDestroy,
       m_AppliedTrapRectTypeDestroy, m_ResetTrapDestroyRestTurn, m_ResetTrapDestroyDelayTurn, m_KeySpEmApeearCnt,
       m_AnoSpEmApeearCnt, m_IsStory, m_IsTutorial, m_IsTutorialProgressPlay, m_IsTutorialFreePlay, m_IsTower,
       m_IsExTower, m_TowerFloor, m_MaxTowerFloor, m_IsInfinityTower, m_IsExMode, m_IsEx2Mode, m_DiffLevel,
       m_IsGenericEnemy, m_SkinEnemy, m_IsHighTypeGenericSkill, m_AtkRateType, m_IsEmLevelFromFloor, m_IsExpNone,
       m_IsGoldNone, m_IsDropNone, m_IsScoreOnly, m_IsScoreMode, m_IsScoreRanking, m_IsUpgradeBonusNone,
       m_IsSkillUpBonusNone, m_IsBonusSkillNone, m_IsChallengeMission, m_IsIncompatibleStage, m_IsQuestSkip,
       m_IsEventBonusAgents, m_IsEventScoreBonusAgents, m_EventMainBonusAgents, m_EventBonusAgents,
       m_MainBonusAgentAtkRate, m_MainBonusAgentDmgcutRate, m_SubBonusAgentAtkRate, m_SubBonusAgentDmgcutRate,
       m_MainBonusAgentScoreBonusRate, m_SubBonusAgentScoreBonusRate, m_HelperMainBonusAgentScoreBonusRate,
       m_HelperSubBonusAgentScoreBonusRate, m_IsMinorTypeMulRate, m_MinorTypeStrongDmgMulRate,
       m_MinorTypeWeakDmgMulRate, m_MinorTypeEtcDmgMulRate, m_IsBigBossStage, m_IsBigBossExtra, m_IsBigBossRescue,
       m_IsGuerrillaStage)

}  // namespace zel
