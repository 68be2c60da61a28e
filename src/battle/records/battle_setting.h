// One battle: what it was started with, and what it has gathered so far.
#pragma once

#include "battle/records/battle_counts.h"
#include "engine/record/codec.h"
#include "engine/record/date.h"

namespace zel {

enum class BATTLE_ATK_RATE_TYPE : int;
enum class BATTLE_MODE : int;
enum class BGM_NAME : int;
enum class BTL_COMMAND_KIND : int;
enum class BTL_CONTINUE_RESULT : int;
enum class ENEMY_ID : int;
enum class ENEMY_SKIN : int;
enum class QUEST_CLEAR_STATUS : int;
enum class QUEST_KIND : int;
enum class QUEST_RESULT : int;
enum class STAGE_OPTION : int;
enum class UPGRADE_KIND : int;
NUMBER_ID(AGENT_ID);
NUMBER_ID(DIFFICULTY);

struct AgentUnlockParam;
struct EntityBigBossAddDmg;
struct EntityOnlineAgentStatus;
struct ItemIdCount;
struct PlayerParam;
struct QuestStageData;

struct BattleSetting {
    RECORD(BattleSetting)
    MADE_APART(BattleSetting)
    BattleSetting();

    // What is fought, and by whom.
    int m_Seed = 0, m_EnemySeqId = 0;
    AGENT_ID m_AgentID{};
    List<AGENT_ID> m_AgentIDs;
    Ptr<EntityOnlineAgentStatus> m_Helper;  // an agent of somebody else
    BATTLE_MODE m_BattleMode{};
    QUEST_KIND m_QuestKind{};
    int m_QuestAreaID = 0, m_QuestStageID = 0, m_QuestEventID = 0, m_KeyBravoNum = 0, m_EnemyNum = 0, m_LimitTime = 0;
    DIFFICULTY m_Difficulty{};
    BGM_NAME m_BattleBgm, m_BossBgm;
    Ptr<QuestStageData> m_QuestStageData;
    Ptr<AgentUnlockParam> m_AgentUnlockParam;  // of the active agent
    std::string m_LeaderBoardId;

    // The raid on a big boss, as the server told it.
    bool m_IsBigBossContinue = false;
    std::string m_BigBossBattleId, m_BigBossLastLogId;
    bool m_BigBossBattleIsOwner = false;
    ENEMY_ID m_BigBossEnemyId{};
    std::string m_BigBossEnemyStatusKey;
    bool m_BigBossSetNoType = false, m_BigBossBattleIsRescue = false, m_BigBossBattleIsAgentRapture = false,
         m_BigBossBattleIsUnknown = false;
    int m_BigBossHp = 0, m_BigBossAddMyDmg = 0;
    List<EntityBigBossAddDmg> m_BigBossAddMyDmgList;
    int m_BigBossAddMyScore = 0, m_BigBossState = 0, m_BigBossStateNum = 0, m_BigBossStun = 0,
        m_BigBossRestSkillTurn = 0, m_BigBossEntryCount = 0;
    DateTime m_BigBossEndDate;
    int m_BigBossBattleUpdateTurn = 0;
    bool m_BigBossBattleIsRescueSentFriend = false, m_BigBossBattleIsRescueSentTeam = false,
         m_BigBossBattleIsRescueFriend = false, m_BigBossBattleIsRescueTeam = false,
         m_BigBossBattleIsRescueOther = false, m_BigBossBattleIsRescueRequested = false;
    DateTime m_BigBossBattleValidRescueTime;
    bool m_BigBossBattleRescueDisable = false, m_BigBossBattleOnceBattle = false;

    // Counters and totals.
    int m_TurnNum = 0, m_EnTurnNum = 0, m_ShellTurnNum = 0, m_SpEmTurnNum = 0, m_EmLv = 0, m_Exp = 0, m_Gold = 0,
        m_Score = 0;
    float m_TeamHelperScoreBonus = 0, m_ScoreBonus = 0, m_ScoreBonusTotal = 0;
    int m_OrgResultScore = 0, m_OrgResultGold = 0;
    List<ItemIdCount> m_Drop_Items;
    List<int> m_Drop_Ranks;
    List<ItemIdCount> m_Reward_Items;
    List<int> m_Reward_Ranks, m_New_Items;
    int m_KillEmNum = 0, m_KillSpEmNum = 0, m_EventEnemyKillNum = 0;
    List<int> m_TypeKillEmNums, m_TypeKillSpEmNums, m_ExplicitKillSpEmNums;
    int m_GoldDropNum = 0, m_NormalDropNum = 0, m_BossDropNum = 0, m_KillEmNumPerKeySpEm = 0,
        m_KillBigBossEmNumPerKeySpEm = 0;
    bool m_IsShout = false, m_IsCallKeyBravo = false;
    int m_RestContinuePlayAdCnt = 0, m_RestContinueUseGemCnt = 0, m_RestContinueUseItemCnt = 0;
    bool m_IsCanNotContinue = false;
    BTL_CONTINUE_RESULT m_ContinueResult{};
    int m_RestSwitchAgentTurn = 0, m_StageTerrainHeatLevel = 0, m_StageTerrainLunaflarenopsisPhase = 0;
    QUEST_CLEAR_STATUS m_QuestClearStatus{};
    bool m_IsBossCountDownDie = false, m_IsSuspend = false;
    BTL_COMMAND_KIND m_SuspendKind{};
    QUEST_RESULT m_QuestResult{};
    bool m_IsFirstClear = false, m_IsHiddenStatusTurn = false, m_IsNewCompleteItem = false;

    // Enemies that are still to come, and key bosses that fell.
    List<ENEMY_ID> m_KillKeySpEmList, m_ConstKeySpEmIDList, m_RestKeySpEmIDList, m_ConstEmIDList, m_RestEmIDList,
        m_RestAnoSpEmIDList;
    List<int> m_RestLvUpTypeList;
    List<UPGRADE_KIND> m_RestUgKindList;

    // The party.
    List<Ptr<PlayerParam>> m_SetPlParams;     // everyone who takes part
    List<int> m_MemberSets;                   // who of them is on the field
    List<Ptr<PlayerParam>> m_MemberPlParams;  // the same, as records
    Ptr<PlayerParam> m_PlParam;               // the active one
    int m_AgentSeqNum = 0, m_CampCat1 = 0, m_CampCatLv1 = 0, m_CampCat2 = 0, m_CampCatLv2 = 0;
    List<CampCatParam> m_CampCatParams;
    float m_NimbrelBurstAddDmgRate = 0;
    List<Ptr<PlayerStartedParam>> m_PlStartedParams;
    Ptr<PlayerStartedParam> m_PlStartedParam;  // the first of them
    BattleActualParam m_ActualParam;
    BattleScoreParam m_ScoreParam;

    // The missions of the stage.
    List<bool> m_ChallengeMissionClears, m_ChallengeMissionCurrent;
    bool m_ChallengeMissionComplete = false;

    // Automatic play, and the skill that it is to use next.
    bool m_IsAvailableAuto = false, m_AutoModeActive = false;
    int m_SetAutoModeSwitch = 0;
    bool m_AutoModeSpeed = false, m_SkillExpect = false, m_ExSkillExpect = false;
    int m_SkillExpectFrame = 0;

    // Traps that agents destroyed.
    bool m_IsAppliedTrapDestroy = false;
    // How many were destroyed, by BTL_ICON_STATUS, BTL_MAP_STATUS and BTL_MAP_RECT_STATUS.
    List<int> m_AppliedTrapIconTypeDestroy, m_AppliedTrapMapTypeDestroy, m_AppliedTrapRectTypeDestroy;
    int m_ResetTrapDestroyRestTurn = 0, m_ResetTrapDestroyDelayTurn = 0, m_KeySpEmApeearCnt = 0, m_AnoSpEmApeearCnt = 0;

    // What kind of battle it is.
    bool m_IsStory = false, m_IsTutorial = false, m_IsTutorialProgressPlay = false, m_IsTutorialFreePlay = false,
         m_IsTower = false, m_IsExTower = false;
    int m_TowerFloor = 0, m_MaxTowerFloor = 0;
    bool m_IsInfinityTower = false, m_IsExMode = false, m_IsEx2Mode = false;
    int m_DiffLevel = 0;
    bool m_IsGenericEnemy = false;
    ENEMY_SKIN m_SkinEnemy{};
    bool m_IsHighTypeGenericSkill = false;
    BATTLE_ATK_RATE_TYPE m_AtkRateType{};
    bool m_IsEmLevelFromFloor = false, m_IsExpNone = false, m_IsGoldNone = false, m_IsDropNone = false,
         m_IsScoreOnly = false, m_IsScoreMode = false, m_IsScoreRanking = false, m_IsUpgradeBonusNone = false,
         m_IsSkillUpBonusNone = false, m_IsBonusSkillNone = false, m_IsChallengeMission = false,
         m_IsIncompatibleStage = false, m_IsQuestSkip = false, m_IsEventBonusAgents = false,
         m_IsEventScoreBonusAgents = false;
    List<AGENT_ID> m_EventMainBonusAgents, m_EventBonusAgents;
    float m_MainBonusAgentAtkRate = 0, m_MainBonusAgentDmgcutRate = 0, m_SubBonusAgentAtkRate = 0,
          m_SubBonusAgentDmgcutRate = 0, m_MainBonusAgentScoreBonusRate = 0, m_SubBonusAgentScoreBonusRate = 0,
          m_HelperMainBonusAgentScoreBonusRate = 0, m_HelperSubBonusAgentScoreBonusRate = 0;
    bool m_IsMinorTypeMulRate = false;
    float m_MinorTypeStrongDmgMulRate = 0, m_MinorTypeWeakDmgMulRate = 0, m_MinorTypeEtcDmgMulRate = 0;
    bool m_IsBigBossStage = false, m_IsBigBossExtra = false, m_IsBigBossRescue = false, m_IsGuerrillaStage = false;

    bool IsBattleModeBuddy() const;
    bool IsBattleModeTag() const;
    bool IsBattleModeTagMTM() const;
    bool IsValidHelper() const;
    bool IsValidSupport() const;        // somebody waits beside the field
    bool CheckSupportExchange() const;  // and should come in
    Ptr<PlayerParam> GetNextBuddyPlParam() const;
    bool IsLastKeyBoss() const { return m_KeyBravoNum == m_KillKeySpEmList.Count() + 1; }
    bool IsAbleContinue();
    QuestStageData& GetStageData();  // an error when the battle has no stage
    bool CheckStageOption(STAGE_OPTION option);
    bool RemoveStageOption(STAGE_OPTION option);
    int GetGold() const;  // with what was dropped
    int GetSetId(const Ptr<PlayerParam>& param) const;
    int GetEnemySeqId() { return ++m_EnemySeqId; }
    int StageTerrainLunaflarenopsisLevel() const;

    // Each gives what was added, with the bonuses of the agents on the field.
    int AddExp(int exp, float rate);
    int AddGold(int gold, float rate);
    int AddScore(float score);
    void AddDropItem(const ItemIdCount& item, int rank, bool unshift);
    void AddRewardItem(const ItemIdCount& item, int rank, bool unshift);
    void AddBigBossDmgList(int dmg);
    void BeginBigBossDmg();  // a turn's has one moment, by which the server knows it when the turn is played again
    void UseContinue(BTL_CONTINUE_RESULT result);

    void SetMemberParam();  // brings the lists of members in line with m_MemberSets
    void SwitchAgent(bool forward);
    void SwitchAgentTag(int frame);

    void SetAgentId(AGENT_ID id) { m_AgentID = id, m_AgentIDs = {id}; }
    void SetAgentId(const List<AGENT_ID>& ids);
    void SetCampCat(int cat1, int lv1, int cat2, int lv2) {
        m_CampCat1 = cat1, m_CampCatLv1 = lv1, m_CampCat2 = cat2, m_CampCatLv2 = lv2;
    }
    void SetHelper(Ptr<EntityOnlineAgentStatus> helper);
    void SetQuestSkip(bool flag);
    void SetTutorial(bool flag);
};

}  // namespace zel
