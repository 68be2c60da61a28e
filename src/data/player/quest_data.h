// The areas of the quest map and their stages, as the game works with them.
#pragma once

#include "data/defs/params/quest_area.h"
#include "data/defs/tables/quests.h"

namespace zel {

enum class BATTLE_MODE : int;
enum class INCENTIVE_KIND : int;
enum class QUEST_KIND : int;
enum class STAGE_OPTION : int;

struct ChallengeMissionDataSet;
struct ItemIdCount;
struct QuestDifficultySet;
struct QuestIncentiveData;

ENUM(QUEST_MAP, MAP_01 = 1, MAP_02, MAP_03, MAP_04, MAP_05, MAP_06, MAP_07, MAP_08, MAP_09, MAX_NUM)

struct QuestStageData;

struct QuestAreaData : std::enable_shared_from_this<QuestAreaData> {
    explicit QuestAreaData(const Area_Set_TblRow& row);

    int m_AreaId = 0;
    QUEST_KIND m_QuestKind{};
    int m_EventId = 0;  // 0 outside of events
    int m_AreaNo = 0;   // within its kind or event, from 1
    std::string m_AreaName, m_TitleSpriteName, m_IconSpriteName, m_DayBgName, m_NightBgName, m_Desc1, m_Desc2;
    bool m_IsHard = false;
    int m_Condition = 0;  // the area that opens this hard one
    bool m_Once = false;  // can be played until it is cleared
    int m_PromiseStage = 0;
    bool m_IsHalf = false;

    const List<Ptr<QuestStageData>>& StageList() const;
    List<int> GetStageIds() const;
    int GetStageCount() const;
    Ptr<QuestStageData> GetStageData(int stage_no) const;  // a new one, or null

  private:
    mutable List<Ptr<QuestStageData>> m_StageList;  // made at the first use
};

struct QuestStageData {
    MADE_APART(QuestStageData)
    QuestStageData(const Quest_DiffSet_MainRow& main, const Quest_DiffSet_SubRow& sub);

    int m_StageId = 0, m_AreaId = 0;
    int m_StageNo = 0;  // within its area, from 1
    std::string m_StageName, m_Desc;
    BATTLE_MODE m_BattleMode{};
    int m_CostAP = 0, m_OpenKey = 0, m_KeyCost = 0;
    INCENTIVE_KIND m_FirstClearRewardKind{};
    int m_FirstClearRewardData = 0, m_FirstClearRewardCount = 0, m_First_Reward_Unique_Check = 0;
    INCENTIVE_KIND m_FirstClearReward2Kind{};
    int m_FirstClearReward2Data = 0, m_FirstClearReward2Count = 0;
    INCENTIVE_KIND m_ExFirstClearRewardKind{};
    int m_ExFirstClearRewardData = 0, m_ExFirstClearRewardCount = 0;
    INCENTIVE_KIND m_Ex2FirstClearRewardKind{};
    int m_Ex2FirstClearRewardData = 0, m_Ex2FirstClearRewardCount = 0;
    INCENTIVE_KIND m_MasterClearRewardKind{};
    int m_MasterClearRewardData = 0, m_MasterClearRewardCount = 0;
    INCENTIVE_KIND m_ExMasterClearRewardKind{};
    int m_ExMasterClearRewardData = 0, m_ExMasterClearRewardCount = 0;
    INCENTIVE_KIND m_Ex2MasterClearRewardKind{};
    int m_Ex2MasterClearRewardData = 0, m_Ex2MasterClearRewardCount = 0;
    List<int> m_ResultRewardFrameRates;
    List<ItemIdCount> m_ResultRewardItemIds;
    List<int> m_ResultRewardItemRates;
    List<STAGE_OPTION> m_StageOption;
    int m_EnDropLimit = 0, m_EnDropLowerLimit = 0, m_GoldDropLimit = 0;
    std::optional<Quest_Stage_DropRow> m_StageDropData;
    std::optional<Quest_Stage_BigBossRow> m_StageBigBossData;
    int m_KeyBravoNum = 0, m_Enemy_Num = 0, m_Limit_Time = 0, m_Floor = 0;
    std::string m_BgName, m_BgmName;
    AcvPFLeaderboard m_LeaderBoard;
    List<Ptr<ChallengeMissionDataSet>> m_ChallengeMissionList;  // three, or three times nothing
    std::string m_Scenario_Name;
    bool m_IsExMode = false, m_IsEx2Mode = false;

    const QuestAreaData& AreaData() const;  // an error when there is no such area
    void SetAreaData(const std::shared_ptr<const QuestAreaData>& area) { m_AreaData = area; }
    const QuestDifficultySet& QuestDiff() const;

    // The second EX mode wins over the first.
    QuestIncentiveData GetFirstClearReward(bool is_ex, bool is_ex2) const;
    QuestIncentiveData GetMasterClearReward(bool is_ex, bool is_ex2) const;

    // The first stages are gentle.
    bool IsFreeFirstPlay() const;
    bool IsNoHungryPlay() const;
    bool IsNoLimitCombo() const;
    bool IsPlayInterstitial() const;
    bool IsPopGoldPanel() const;
    bool IsPopHalfPanel() const;
    bool IsPopUselessPanel() const { return IsPopHalfPanel(); }
    bool IsPopPeatPanel() const { return IsPopHalfPanel(); }
    bool IsPopAtpoisonPanel() const { return IsPopHalfPanel(); }

  private:
    Quest_DiffSet_MainRow _param_main;
    mutable std::weak_ptr<const QuestAreaData> m_AreaData;  // it owns its stages
    mutable Ptr<QuestDifficultySet> m_QuestDiff;            // made at the first use
};

}  // namespace zel
