/*
 * Turns the rows of the quest tables into area and stage objects and answers simple questions
 * about a stage. An area makes its stages at the first StageList call and gives each of them a
 * pointer back to itself. A stage holds that pointer weakly and asks QuestDef for the area again
 * when it is unset or has expired. The stage also keeps a copy of its main row, because its
 * difficulty set is built from that row later, at the first QuestDiff call.
 */
#include "data/player/quest_data.h"

#include "data/defs/difficulty_set.h"
#include "data/defs/enums/mode.h"
#include "data/defs/enums/quest.h"
#include "data/defs/item_count.h"
#include "data/defs/params/battle.h"
#include "data/defs/params/quest.h"
#include "data/defs/reward.h"
#include "data/defs/tables/quests.h"
#include "data/player/data_store.h"
#include "data/player/quest_def.h"

namespace zel {

MADE_HERE(QuestStageData)

// --------------------------------------------------------------------------------------------------------------- areas

QuestAreaData::QuestAreaData(const Area_Set_TblRow& row)
    : m_AreaId(row.area_id),
      m_QuestKind(static_cast<QUEST_KIND>(row.quest_kind)),
      m_EventId(row.event_quest_id),
      m_AreaNo(row.area_no),
      m_AreaName(row.area_name),
      m_TitleSpriteName(row.title_sprite_name),
      m_IconSpriteName(row.icon_name),
      m_DayBgName(row.day_bg_name),
      m_NightBgName(row.night_bg_name),
      m_Desc1(row.desc1),
      m_Desc2(row.desc2),
      m_IsHard(row.is_hard > 0),
      m_Condition(std::max(row.is_hard, 0)),
      m_Once(row.once > 0),
      m_PromiseStage(row.promise_stage),
      m_IsHalf(row.half > 0) {}

// The stages in this list are shared by its callers, so a difficulty set built on one of them
// stays there for the next caller. An area for which no stage could be made keeps an empty list
// and tries again at the next call.
const List<Ptr<QuestStageData>>& QuestAreaData::StageList() const {
    if (m_StageList.empty())
        for (const int id : GetStageIds())
            if (const Ptr<QuestStageData> stage = QuestDef::GetStageData(id)) {
                // shared_from_this needs the area to be held by a shared pointer already, so an
                // area on the stack cannot list its stages. With the area set here, AreaData() has
                // no need to search for it.
                stage->SetAreaData(shared_from_this());
                m_StageList.push_back(stage);
            }
    return m_StageList;
}
List<int> QuestAreaData::GetStageIds() const { return Sys::DataStore()->m_QuestDiffAreaStageIds.Get(m_AreaId); }
int QuestAreaData::GetStageCount() const { return QuestDef::GetAreaStageCount(m_AreaId); }
// The number is a place in the id list, counted from 1: with 10 ids, 1 reads ids[0], 10 reads
// ids[9], and 0 or 11 gives null. The stage is not the one in StageList, and it finds its area by
// id when it is first asked.
Ptr<QuestStageData> QuestAreaData::GetStageData(int stage_no) const {
    const List<int> ids = GetStageIds();
    return stage_no >= 1 && stage_no <= ids.Count() ? QuestDef::GetStageData(ids[stage_no - 1]) : nullptr;
}

// -------------------------------------------------------------------------------------------------------------- stages

QuestStageData::QuestStageData(const Quest_DiffSet_MainRow& main, const Quest_DiffSet_SubRow& sub)
    : m_StageId(main._stage_id),
      m_AreaId(main._area_id),
      m_StageNo(main._stage_no),
      m_StageName(main._stage_name),
      m_Desc(sub._Desc),
      m_BattleMode(static_cast<BATTLE_MODE>(main._Battle_Mode)),
      m_CostAP(main._cost),
      m_OpenKey(main._open_key),
      m_KeyCost(main._key_cost),
      m_FirstClearRewardKind(static_cast<INCENTIVE_KIND>(sub._First_Reward_Kind)),
      m_FirstClearRewardData(sub._First_Reward_Data),
      m_FirstClearRewardCount(sub._First_Reward_Count),
      m_First_Reward_Unique_Check(sub._First_Reward_Unique_Check),
      m_FirstClearReward2Kind(static_cast<INCENTIVE_KIND>(sub._First_Reward2_Kind)),
      m_FirstClearReward2Data(sub._First_Reward2_Data),
      m_FirstClearReward2Count(sub._First_Reward2_Count),
      m_ExFirstClearRewardKind(static_cast<INCENTIVE_KIND>(sub._Ex_First_Reward_Kind)),
      m_ExFirstClearRewardData(sub._Ex_First_Reward_Data),
      m_ExFirstClearRewardCount(sub._Ex_First_Reward_Count),
      m_Ex2FirstClearRewardKind(static_cast<INCENTIVE_KIND>(sub._Ex2_First_Reward_Kind)),
      m_Ex2FirstClearRewardData(sub._Ex2_First_Reward_Data),
      m_Ex2FirstClearRewardCount(sub._Ex2_First_Reward_Count),
      m_MasterClearRewardKind(static_cast<INCENTIVE_KIND>(sub._Master_Reward_Kind)),
      m_MasterClearRewardCount(sub._Master_Reward_Data),  // that table gives a kind and an amount only
      m_ExMasterClearRewardKind(static_cast<INCENTIVE_KIND>(sub._Ex_Master_Reward_Kind)),
      m_ExMasterClearRewardData(sub._Ex_Master_Reward_Data),
      m_ExMasterClearRewardCount(sub._Ex_Master_Reward_Count),
      m_Ex2MasterClearRewardKind(static_cast<INCENTIVE_KIND>(sub._Ex2_Master_Reward_Kind)),
      m_Ex2MasterClearRewardData(sub._Ex2_Master_Reward_Data),
      m_Ex2MasterClearRewardCount(sub._Ex2_Master_Reward_Count),
      m_ResultRewardFrameRates{sub._Result_flame_01, sub._Result_flame_02, sub._Result_flame_03},
      m_ResultRewardItemRates(sub._rate),
      m_EnDropLimit(sub._en_drop_limit),
      m_EnDropLowerLimit(sub._en_drop_lower_limit),
      m_GoldDropLimit(sub._gold_drop_limit),
      m_StageDropData(QuestDef::GetStageDropData(main._stage_id)),
      m_StageBigBossData(QuestDef::GetStageBigBossData(main._stage_id)),
      m_KeyBravoNum(main._Key_Bravo_Num),
      m_Enemy_Num(main._enemy_num),
      m_Limit_Time(main._Limit_time),
      m_Floor(main._Floor),
      m_BgName(sub._Bg_Name),
      m_BgmName(sub._Bgm_Name),
      m_LeaderBoard{sub._Leader_Board},
      m_ChallengeMissionList(3),
      m_Scenario_Name(main._Scenario_Name),
      _param_main(main) {
    for (const double item : sub._set_item_id) m_ResultRewardItemIds.emplace_back(item);
    // Option names that the enum does not know are left out, so the list may be shorter than the
    // column.
    for (const std::string& option : sub._Stage_Option)
        if (const auto known = EnumFrom<STAGE_OPTION>(option, true)) m_StageOption.push_back(*known);
    const std::pair<int, int> missions[] = {{sub._Mission1_Kind, sub._Mission1_Param},
                                            {sub._Mission2_Kind, sub._Mission2_Param},
                                            {sub._Mission3_Kind, sub._Mission3_Param}};
    // One kind of 0 or less drops the whole set: kinds 4, 0, 7 leave three null slots, not two
    // missions. ValidChallengeMission relies on those nulls.
    if (std::ranges::any_of(missions, [](const auto& mission) { return mission.first <= 0; })) return;
    for (std::size_t i = 0; i < 3; ++i) {
        auto mission = Params::Quest()->GetChallengeMission(static_cast<CHALLENGE_MISSION_KIND>(missions[i].first));
        // A kind without a definition leaves its own slot null while the other slots are still
        // filled, which is enough for ValidChallengeMission to say no.
        if (!mission) continue;
        // The condition has to be set before the copy on the next line, since the stage keeps that
        // copy and not this object.
        mission->SetCondition(missions[i].second);
        m_ChallengeMissionList[i] = Make<ChallengeMissionDataSet>(*mission);
    }
}

// The local shared pointer ends with the call, so the reference holds only as long as something
// else owns the area, as the store's area master does for areas found by id.
const QuestAreaData& QuestStageData::AreaData() const {
    std::shared_ptr<const QuestAreaData> area = m_AreaData.lock();
    if (!area) m_AreaData = area = QuestDef::GetAreaData(m_AreaId);
    if (!area) ThrowMissing("area");
    return *area;
}

// Uses the copied main row and, where there is one, the boss set of the stage. The set is kept, so
// later changes to the tables or parameters do not reach a stage that already has one.
const QuestDifficultySet& QuestStageData::QuestDiff() const {
    if (!m_QuestDiff) {
        m_QuestDiff = Make<QuestDifficultySet>(_param_main, Sys::DataStore()->m_BossSetMaster.Find(m_StageId));
        const Ptr<QuestAreaData> area = QuestDef::GetAreaData(m_AreaId);
        const List<float>& tower = Params::Battle()->TowerScoreMulRate;
        // Tower stages take their score rate by stage number: stage 3 reads tower[2]. A stage
        // beyond the end of the list keeps the rate the set was made with. A missing area is
        // skipped here, where AreaData() would throw.
        if (area && area->m_QuestKind == QUEST_KIND::TOWER && m_StageNo >= 1 && m_StageNo <= tower.Count())
            m_QuestDiff->BtlResultScoreGoldMulRate = tower[m_StageNo - 1];
    }
    return *m_QuestDiff;
}

// The two zeros at the end are the item level and growth, for which these rows have no columns.
// QuestDef::GetFirstClearReward starts from this result and may put the second reward in its
// place.
QuestIncentiveData QuestStageData::GetFirstClearReward(bool is_ex, bool is_ex2) const {
    constexpr const char* kTitle = "初回クリア報酬";
    if (is_ex2) return {m_Ex2FirstClearRewardKind, m_Ex2FirstClearRewardData, m_Ex2FirstClearRewardCount, kTitle, 0, 0};
    if (is_ex) return {m_ExFirstClearRewardKind, m_ExFirstClearRewardData, m_ExFirstClearRewardCount, kTitle, 0, 0};
    return {m_FirstClearRewardKind, m_FirstClearRewardData, m_FirstClearRewardCount, kTitle, 0, 0};
}
QuestIncentiveData QuestStageData::GetMasterClearReward(bool is_ex, bool is_ex2) const {
    constexpr const char* kTitle = "ミッションコンプリート報酬";
    if (is_ex2)
        return {m_Ex2MasterClearRewardKind, m_Ex2MasterClearRewardData, m_Ex2MasterClearRewardCount, kTitle, 0, 0};
    if (is_ex) return {m_ExMasterClearRewardKind, m_ExMasterClearRewardData, m_ExMasterClearRewardCount, kTitle, 0, 0};
    // The data of the plain reward is 0 here, because the constructor fills only its kind and
    // count.
    return {m_MasterClearRewardKind, m_MasterClearRewardData, m_MasterClearRewardCount, kTitle, 0, 0};
}

// The limit itself still counts as early: with a limit of 12, stage 12 is free and 13 is not.
// GetApCost adds the condition that the stage has not been cleared.
bool QuestStageData::IsFreeFirstPlay() const { return m_StageId <= Params::Quest()->FreeFirstPlayStage; }
bool QuestStageData::IsNoHungryPlay() const { return m_StageId <= Params::Quest()->NoHungryStage; }
bool QuestStageData::IsNoLimitCombo() const { return m_StageId <= Params::Quest()->NoLimitComboStage; }
bool QuestStageData::IsPlayInterstitial() const {
    const QUEST_KIND kind = AreaData().m_QuestKind;
    // Hard story stages say yes whatever their id, story stages only past the limit, and the other
    // kinds no.
    return kind == QUEST_KIND::HARD_STORY ||
           (kind == QUEST_KIND::STORY && m_StageId > Params::Quest()->NoInterstitialStage);
}
bool QuestStageData::IsPopGoldPanel() const {
    // The early stage limit holds for the plain story alone, so a hard story stage gets the gold
    // panel whatever its id.
    return IsPopHalfPanel() &&
           !(AreaData().m_QuestKind == QUEST_KIND::STORY && m_StageId <= Params::Quest()->NoGoldPanelStage);
}
bool QuestStageData::IsPopHalfPanel() const { return AreaData().m_QuestKind != QUEST_KIND::TUTORIAL; }

}  // namespace zel
