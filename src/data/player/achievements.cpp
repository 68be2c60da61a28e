/*
 * Keeps a player's achievement counters and how far each has come. One UserAcvRecordUnlockData is
 * a list of kinds with three lists beside it, for the value, the steps rewarded and the highest
 * step reached, all sharing one index. UserAcvRecord holds many such sets and passes what happens
 * in play to those that may ask for the kind; sets without it ignore the call. A loaded record has
 * to go through SizeCheck first, which fills in missing sets and evens out the lists that the
 * index lookups rely on.
 */
#include "data/player/achievements.h"

#include <numeric>

#include "app/util/sum.h"
#include "data/defs/enums/achievement.h"
#include "data/defs/enums/agent.h"
#include "data/defs/enums/campaign.h"
#include "data/defs/enums/mode.h"
#include "data/defs/enums/quest.h"
#include "data/defs/enums/system.h"
#include "data/defs/nimbrel_def.h"
#include "data/player/achievement_def.h"
#include "data/player/data_store.h"
#include "data/player/quest_data.h"
#include "data/player/quest_def.h"
#include "data/player/user_game_data.h"
#include "engine/base/log.h"
#include "engine/base/text.h"
#include "net/records/campaigns.h"
#include "net/records/events.h"
#include "net/records/scores.h"

namespace zel {

MADE_HERE(UserAcvRecord)
UserAcvRecord::UserAcvRecord() = default;

// One more than the maximum, so that agent numbers serve as kinds directly and 0 has a place too.
static constexpr int kAgents = NimbrelDef::MAX_AVAILABLE_AGENT_NUM + 1;

FIELDS(UserAcvRecordUnlockData, _key, _type, _orders, _values, _unlocked_steps, _unlock_step_list, _use_event_id)
FIELDS(UserAcvRecord, (_get_max_btl_score, Named("GetMaxBtlScore"), Property),
       (_get_agent_num, Named("GetAgentNum"), Property), (m_Changed, Named("Changed")), _get_max_btl_score,
       _get_max_btl_survival, _get_max_btl_gold, _get_agent_num, _total_story_area_clear, _total_hard_story_area_clear,
       _total_quest_clear, _best_weekly_score, _total_daily_mission_complete, _total_login_bonus, _rescue_btl_count,
       _version, _ingame_unlock_data, _daily_unlock_data, _weekly_unlock_data, _agent_unlock_data,
       _platform_unlock_data, _event_unlock_datas, _collabo_unlock_datas, _campaign_unlock_datas,
       _beginner_unlock_datas, _untreated_score_list, beginner_stage, beginner_version)

// ------------------------------------------------------------------------------------------------------------- one set

UserAcvRecordUnlockData::UserAcvRecordUnlockData(std::string key, ACV_TYPE type, Kind count, int event_id)
    : _key(std::move(key)), _type(type), _use_event_id(event_id) {
    // Adds the kinds 0 to count - 1; with 0 the set starts empty and takes its kinds through
    // AddOrder.
    SizeCheck(count.value);
}
// Lists only grow here, with zeros for what is missing. The loop then adds kinds from the present
// length on: a set of 100 asked for 103 gets 100, 101 and 102. That suits sets whose kinds run
// from 0 without gaps; for others pass 0.
void UserAcvRecordUnlockData::SizeCheck(int count) {
    // A damaged record may lack some.
    for (List<int>* list : {&_values, &_unlocked_steps, &_unlock_step_list})
        list->resize(std::max(list->size(), _orders.size()));
    for (int kind = _unlocked_steps.Count(); kind < count; ++kind) AddOrder(kind);
}
// All four lists grow together, or the shared index would break. Add each kind once, as GetIndex
// finds only the first. Negative kinds are ignored.
void UserAcvRecordUnlockData::AddOrder(Kind kind) {
    if (kind.value < 0) return;
    _orders.push_back(kind.value);
    for (List<int>* list : {&_values, &_unlocked_steps, &_unlock_step_list}) list->push_back(0);
}
int UserAcvRecordUnlockData::GetIndex(Kind kind) const {
    const auto at = std::ranges::find(_orders, kind.value);
    return at == _orders.end() ? -1 : static_cast<int>(at - _orders.begin());
}
// A kind that the set doesn't hold reads as 0.
int UserAcvRecordUnlockData::at(const List<int>& list, Kind kind) const {
    const int i = GetIndex(kind);
    return i < 0 ? 0 : list[i];
}

// Raises only: an equal or lower value changes nothing and gives false, so a recount can be passed
// in again.
bool UserAcvRecordUnlockData::SetValue(Kind kind, int value) {
    if (!IsOrder(kind) || GetValue(kind) >= value) return false;
    _values[GetIndex(kind)] = value;
    return true;
}
bool UserAcvRecordUnlockData::IncValue(Kind kind, int amount) {
    if (!IsOrder(kind)) return false;
    _values[GetIndex(kind)] = Sum(_values[GetIndex(kind)], amount);
    return true;
}
void UserAcvRecordUnlockData::SetUnlockStepList(Kind kind, int step) {
    if (IsOrder(kind)) _unlock_step_list[GetIndex(kind)] = step;
}
// The present step is the start value, so the result never falls: 3 stored and {2, 5} given makes
// 5, and an empty list leaves 3.
void UserAcvRecordUnlockData::SetUnlockStepList(Kind kind, const List<int>& steps) {
    SetUnlockStepList(kind, std::accumulate(steps.begin(), steps.end(), GetUnlockStep(kind),
                                            [](int a, int b) { return std::max(a, b); }));
}
void UserAcvRecordUnlockData::SetUnlockedStepList(Kind kind, int count) {
    if (IsOrder(kind)) _unlocked_steps[GetIndex(kind)] = count;
}
// Moves on by one step; once step_count is reached, another call changes nothing.
void UserAcvRecordUnlockData::AddUnlockedStep(Kind kind, int step_count) {
    SetUnlockedStepList(kind, std::min(GetUnlockedStep(kind) + 1, step_count));
}

// Numbers of the steps that wait for their reward: with 2 rewarded and 3 waiting, 3, 4 and 5.
List<int> UserAcvRecordUnlockData::GetUnlockStepList(Kind kind) const {
    List<int> steps(static_cast<std::size_t>(GetUnlockStepCnt(kind)));
    std::iota(steps.begin(), steps.end(), GetUnlockedStep(kind) + 1);
    return steps;
}
// Counts kinds, not steps: a kind with three waiting steps adds 1.
int UserAcvRecordUnlockData::GetUnlockStepNum() const {
    return static_cast<int>(std::ranges::count_if(_orders, [this](int kind) { return GetUnlockStepCnt(kind) > 0; }));
}
int UserAcvRecordUnlockData::GetUnlockedNum() const {
    return std::accumulate(_unlocked_steps.begin(), _unlocked_steps.end(), 0);
}

// ------------------------------------------------------------------------------------------------------------ counters

UserAcvRecord::Sets UserAcvRecord::shared() const {
    // The sets that share the ACV_KIND counters. The list holds pointers, so changes reach the
    // record's own sets; the beginner entry may be null, which raise and add allow for.
    Sets sets{_ingame_unlock_data};
    sets.insert(sets.end(), _collabo_unlock_datas.begin(), _collabo_unlock_datas.end());
    sets.insert(sets.end(), _campaign_unlock_datas.begin(), _campaign_unlock_datas.end());
    sets.push_back(GetBeginnerData());
    return sets;
}
bool UserAcvRecord::raise(const Sets& sets, UserAcvRecordUnlockData::Kind kind, int value) {
    bool changed = false;
    // |= evaluates its right side even after one set has changed, so every set gets the value.
    // m_Changed is only ever set by raise and add, not cleared.
    for (const Set& set : sets) changed |= set && set->SetValue(kind, value);
    m_Changed |= changed;
    return changed;
}
bool UserAcvRecord::add(const Sets& sets, UserAcvRecordUnlockData::Kind kind, int amount) {
    bool changed = false;
    for (const Set& set : sets) changed |= set && set->IncValue(kind, amount);
    m_Changed |= changed;
    return changed;
}
bool UserAcvRecord::SetValue(ACV_KIND kind, int value) { return raise(shared(), kind, value); }
bool UserAcvRecord::IncValue(ACV_KIND kind, int amount) { return add(shared(), kind, amount); }

void UserAcvRecord::SetMaxBtlScore(int score) {
    _get_max_btl_score = score;
    SetValuePlatform(ACV_PF_KIND::GET_MAX_BTL_SCORE, score);
}
void UserAcvRecord::SetAgentNum(int count) {
    _get_agent_num = count;
    SetValue(ACV_KIND::GET_AGENT_NUM, count);
    SetValuePlatform(ACV_PF_KIND::GET_AGENT_NUM, count);
}
void UserAcvRecord::IncTotalQuestClear(int amount) {
    _total_quest_clear += amount;
    IncValueDaily(ACV_DAY_KIND::TOTAL_QUEST_CLEAR, amount);
    // NewOrderAcvWeeklyData orders the numbered kinds side by side, so each needs the same count
    // to reach its own targets.
    for (const ACV_WEEK_KIND kind : {ACV_WEEK_KIND::TOTAL_QUEST_CLEAR, ACV_WEEK_KIND::TOTAL_QUEST_CLEAR_1,
                                     ACV_WEEK_KIND::TOTAL_QUEST_CLEAR_2, ACV_WEEK_KIND::TOTAL_QUEST_CLEAR_3})
        IncValueWeekly(kind, amount);
    IncValuePlatform(ACV_PF_KIND::TOTAL_QUEST_CLEAR, amount);
}
void UserAcvRecord::IncDailyMissionComplete(int amount) {
    _total_daily_mission_complete += amount;
    IncValue(ACV_KIND::DAILY_MISSION_COMPLETE, 1);
}
void UserAcvRecord::IncLoginBonus(int amount) {
    _total_login_bonus += amount;
    IncValue(ACV_KIND::TOTAL_LOGIN_BONUS, 1);
    IncValueDaily(ACV_DAY_KIND::TOTAL_LOGIN_BONUS, 1);
    IncValueWeekly(ACV_WEEK_KIND::TOTAL_LOGIN_BONUS, 1);
}

// Takes fresh counts from `quests` instead of adding one, so the new clear must be in there before
// the call, and a second call for the same area changes nothing more.
void UserAcvRecord::SetAreaClear(const UserQuestUnlockData& quests, const QuestAreaData& area) {
    const int event = area.m_EventId;
    if (area.m_QuestKind == QUEST_KIND::HARD_STORY) {
        _total_hard_story_area_clear = quests.GetCleardAreaCount(area.m_QuestKind, 0);
        SetValue(ACV_KIND::CLEARED_HARD_STORY_AREA, _total_hard_story_area_clear);
    } else if (area.m_QuestKind == QUEST_KIND::STORY) {
        _total_story_area_clear = quests.GetCleardAreaCount(area.m_QuestKind, 0);
        SetValue(ACV_KIND::CLEARED_STORY_AREA, _total_story_area_clear);
        SetValuePlatform(ACV_PF_KIND::CLEARED_AREA, _total_story_area_clear);
    }
    if (area.m_QuestKind != QUEST_KIND::EX_TOWER) return;

    const int cleared = quests.GetCleardAreaCount(area.m_QuestKind, event);
    if (const Set set = eventSet(event)) set->SetValue(ACV_EV_KIND::CLEARED_AREA, cleared);
    if (event < 1) return;
    for (const Set& set : _campaign_unlock_datas) {
        if (!IsCampaignOn(set->_key)) continue;
        for (const ACV_KIND kind :
             {ACV_KIND::CLEARED_AREA, ACV_KIND::CLEARED_HARD_AREA, ACV_KIND::CLEARED_VERY_HARD_AREA}) {
            const AcvKindDataSet* steps =
                set->IsOrder(kind) ? AchievementDef::GetKindCampaignDataSet(set->_key, kind) : nullptr;
            // A campaign's step data names the event it is about. Clears in another event must not
            // move its counter, so kinds without data or with a different _event_id are passed
            // over.
            if (!steps || steps->MaxStep() == 0 || steps->_event_id != event) continue;
            SetValue(kind, kind == ACV_KIND::CLEARED_AREA ? cleared
                           : kind == ACV_KIND::CLEARED_HARD_AREA
                               ? quests.GetCleardHardAreaCount(area.m_QuestKind, event)
                               : quests.GetCleardVeryHardAreaCount(area.m_QuestKind, event));
        }
    }
}
// Adds one on each call, unlike SetAreaClear, so it must run once per clear. The library and
// factory kinds go by event number and count only within EXP towers.
void UserAcvRecord::SetStageClear(const QuestAreaData& area) {
    constexpr int kLibrary = 5, kFactory = 6;
    if (area.m_QuestKind != QUEST_KIND::EX_TOWER) return;
    if (QuestDef::GetExTowerKind(area.m_AreaId) == EX_TOWER_KIND::EXP) {
        IncValue(ACV_KIND::TOTAL_CLEAR_EXP_TOWER, 1);
        if (area.m_EventId == kLibrary) IncValue(ACV_KIND::TOTAL_CLEAR_LIBRARY, 1);
        if (area.m_EventId == kFactory) IncValue(ACV_KIND::TOTAL_CLEAR_FACTORY, 1);
    }
    if (const Set set = eventSet(area.m_EventId)) set->IncValue(ACV_EV_KIND::TOTAL_CLEAR, 1);
}

// ---------------------------------------------------------------------------------------------------------------- sets

UserAcvRecord::Set UserAcvRecord::find(const Sets& sets, const std::string& key) {
    // Each entry is read without a check, so these lists must not hold a null.
    const auto set = std::ranges::find_if(sets, [&](const Set& each) { return each->_key == key; });
    return set == sets.end() ? nullptr : *set;
}
List<std::string> UserAcvRecord::keys(const Sets& sets) {
    List<std::string> keys;
    for (const Set& set : sets) keys.push_back(set->_key);
    return keys;
}

// A first run has the plain key and later runs add their number: event 12 gives "event_12" with
// event_re 0 and "event_12_2" with 2. An event the store doesn't know gets the plain form.
std::string UserAcvRecord::GetEventKey(int event_id) {
    const Ptr<EntityEventQuest> event = Sys::DataStore()->m_EventQuest.Get(event_id);
    return event && event->event_re >= 1 ? fmt::format("event_{}_{}", event_id, event->event_re)
                                         : fmt::format("event_{}", event_id);
}
// Parts count from 0: in "event_12_2" part 1 is 12 and part 2 is 2. A part that is missing or no
// number gives 0, which makes "event_12" agree with event_re 0.
static int NumberIn(const std::string& key, std::size_t part) {
    const std::vector<std::string_view> parts = Split(key, '_');
    return part < parts.size() ? ParseNumber(parts[part]).value_or(0) : 0;
}
int UserAcvRecord::AnyEventOf(const std::string& key) { return NumberIn(key, 1); }
// The event's number if the key belongs to its current run, else nothing. An event the store
// doesn't know can't be compared and still gives its number.
std::optional<int> UserAcvRecord::EventOf(const std::string& key) {
    const Ptr<EntityEventQuest> event = Sys::DataStore()->m_EventQuest.Get(AnyEventOf(key));
    if (event && event->event_re != NumberIn(key, 2)) return {};
    return AnyEventOf(key);
}
// True for sets of an earlier run: "event_12_1" once event_re is 2.
bool UserAcvRecord::HasRunAgain(const std::string& key) {
    const Ptr<EntityEventQuest> event = Sys::DataStore()->m_EventQuest.Get(AnyEventOf(key));
    return event && event->event_re > NumberIn(key, 2);
}
bool UserAcvRecord::IsCampaignOn(const std::string& key) {
    return std::ranges::any_of(Sys::DataStore()->m_Campaign, [&](const auto& entry) {
        const EntityCampaign& campaign = *entry.second;
        return campaign.kind == CAMPAIGN_KIND::CAMPAIGN_MISSION && campaign.IsValidDate() &&
               key == fmt::format("{}_{}", campaign.code, campaign.num);
    });
}
// Records below BEGINNER_VERSION keep the short form, such as "stage2", so that sets stored under
// it still match. From that version on the number leads, as in "3_stage2" for version 3.
std::string UserAcvRecord::GetBeginnerDataKey() const {
    return beginner_version < BEGINNER_VERSION ? fmt::format("stage{}", beginner_stage)
                                               : fmt::format("{}_stage{}", beginner_version, beginner_stage);
}

int UserAcvRecord::GetAllUnlockStepNum() const {
    int count = 0;
    // These four are read without a check; SizeCheck has to have filled them.
    for (const Set& set : {_ingame_unlock_data, _agent_unlock_data, _daily_unlock_data, _weekly_unlock_data})
        count += set->GetUnlockStepNum();
    for (const Set& set : _event_unlock_datas)
        if (EventOf(set->_key)) count += set->GetUnlockStepNum();
    for (const Set& set : _campaign_unlock_datas)  // others have a banner of their own
        if (set->_key.starts_with("term_mission") && IsCampaignOn(set->_key)) count += set->GetUnlockStepNum();
    return count;
}

// -------------------------------------------------------------------------------------------------------------- upkeep

void UserAcvRecord::SizeCheck(const UserGameData& player) {
    // The order counts: missing sets are first taken from a new record, then the lists are evened
    // out, then the agent set grows, and only then do the upgrades run, which read the in-game set
    // and look through the event sets.
    for (Set UserAcvRecord::*set :
         {&UserAcvRecord::_ingame_unlock_data, &UserAcvRecord::_daily_unlock_data, &UserAcvRecord::_weekly_unlock_data,
          &UserAcvRecord::_agent_unlock_data, &UserAcvRecord::_platform_unlock_data})
        if (!(this->*set)) this->*set = UserAcvRecord().*set;
    for (const Sets& sets :
         {Sets{_ingame_unlock_data, _daily_unlock_data, _weekly_unlock_data, _platform_unlock_data},
          _event_unlock_datas, _collabo_unlock_datas, _campaign_unlock_datas, _beginner_unlock_datas})
        for (const Set& set : sets)
            if (set) set->SizeCheck(0);
    const int agents = _agent_unlock_data->_unlocked_steps.Count();
    if (agents < kAgents) LogInfo("_acv_unlock_data resize {} → {}", agents, kAgents);
    _agent_unlock_data->SizeCheck(kAgents);
    if (_version >= DATA_VERSION) return;
    // One version at a time, so a record at version 7 goes through 8, 9 and so on up to
    // DATA_VERSION. Numbers without a branch in dataUpgrade change nothing.
    for (int ver = _version + 1; ver <= DATA_VERSION; ++ver) dataUpgrade(ver, player);
    _version = DATA_VERSION;
}

void UserAcvRecord::dataUpgrade(int ver, const UserGameData& player) {
    UserAcvRecordUnlockData& ingame = *_ingame_unlock_data;
    if (ver == 1) _event_unlock_datas.Remove(GetEventData("event_2"));
    if (ver == 2) {  // the steps of this kind were once nearer to each other
        constexpr ACV_KIND kKind = ACV_KIND::CLEARED_STORY_AREA;
        const AcvKindDataSet* data = AchievementDef::GetKindDataSet(kKind);
        // `step` counts the present targets that the value meets. Only if that is less than the
        // stored step are both steps rewritten. More than 40 rewarded lose 8, so 45 becomes 37; 33
        // to 40 become 32 if that many were reached; otherwise the rewarded step becomes `step`.
        const int reached = ingame.GetUnlockStep(kKind), rewarded = ingame.GetUnlockedStep(kKind);
        int step = 0;
        while (data && step < data->MaxStep() && data->_tr_sets[step]._terms_val <= ingame.GetValue(kKind)) ++step;
        if (step < reached) {
            ingame.SetUnlockStepList(kKind, step);
            ingame.SetUnlockedStepList(kKind, rewarded > 40                          ? rewarded - 8
                                              : reached >= rewarded && rewarded > 32 ? 32
                                                                                     : step);
        }
    }
    if (ver == 4) beginner_stage = 1;
    // Renames only when the plain key is free, so that find doesn't meet an older set of that name
    // first.
    if (ver == 5 && !GetEventData("event_8002"))
        for (const Set& set : _event_unlock_datas)
            if (set->_key == "event_8002_1") set->_key = "event_8002";
    // A set without kinds is left empty, and a kind already held keeps its value.
    const auto append = [&](ACV_KIND kind, int value) {
        if (ingame._orders.empty() || ingame.IsOrder(kind)) return;
        ingame.AddOrder(kind);
        ingame.SetValue(kind, value);
    };
    if (ver == 7) append(ACV_KIND::SOCIAL_LOGIN, 0);
    if (ver == 8) {
        // The kinds of the four types must follow one another in the order of AGENT_TYPE. Levels
        // the player already has are filled in at once, so they count toward the new kinds.
        const auto next = [](ACV_KIND kind, int i) { return static_cast<ACV_KIND>(static_cast<int>(kind) + i); };
        append(ACV_KIND::TOTAL_APTITUDE_AGENT, player.m_AgentUnlockData.GetTotalAptitude());
        for (int i = 0; i < 4; ++i)
            append(next(ACV_KIND::OOPARTS_LEVEL_ATTACK, i),
                   player.m_ArmsUnlockData.GetOopartsLevel(static_cast<AGENT_TYPE>(i)));
        for (int i = 0; i < 4; ++i)
            append(next(ACV_KIND::ARTIFACT_LEVEL_ATTACK, i),
                   player.m_ArmsUnlockData.GetArtifactLevel(static_cast<AGENT_TYPE>(i)));
    }
    if (ver == 9)
        if (const Set set = GetEventData("event_68"))
            set->SetValue(ACV_EV_KIND::CLEARED_AREA,
                          player.m_QuestUnlockData.GetCleardAreaCount(QUEST_KIND::EX_TOWER, 68));
    if (ver == 10) _event_unlock_datas.Remove(GetEventData("event_69"));
}

UserAcvRecord::Set UserAcvRecord::NewAgentSet() {
    // The kinds 0 to kAgents - 1 are added in order, so an agent's kind is also its index.
    return Make<UserAcvRecordUnlockData>("agent", ACV_TYPE::AGENT, kAgents);
}

}  // namespace zel
