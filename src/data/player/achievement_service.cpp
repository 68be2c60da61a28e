// Achievements as time goes on: new sets, the steps that counters reach, and who is told of them.
#include "app/frame/app.h"
#include "app/services/event_counter.h"
#include "data/defs/enums/achievement.h"
#include "data/defs/enums/agent.h"
#include "data/defs/enums/campaign.h"
#include "data/defs/enums/quest.h"
#include "data/defs/params/common.h"
#include "data/player/achievement_def.h"
#include "data/player/agent_def.h"
#include "data/player/banners.h"
#include "data/player/data_store.h"
#include "data/player/deals.h"
#include "data/player/definitions.h"
#include "data/player/quest_def.h"
#include "data/player/remote.h"
#include "data/player/user_game_data.h"
#include "engine/base/text.h"
#include "engine/object/random.h"
#include "engine/object/service.h"
#include "net/connection/sys_net.h"
#include "net/messages/events.h"
#include "net/records/account.h"
#include "net/records/campaigns.h"
#include "net/records/events.h"

namespace zel {

namespace {

using Set = UserAcvRecord::Set;

void Tell(const std::string& text, const char* title) {
    if (auto* banners = Offered<AchievementBanners>()) banners->OpenAchievement(text, title);
}
const char* BannerTitle(ACV_TYPE type) {
    return type == ACV_TYPE::COLLABO ? "コラボミッション" : type == ACV_TYPE::BEGINNER ? "初心者ミッション" : "依頼";
}
void Count(ACV_TYPE type, int kind, const std::string& ending) {
    EventCounter::Get().AnalyticsLogEvent(
        EventCounter::GetAnalyticsAcvTypeEvent(type),
        {{"achievement_id", EnumText(type) + "_" + AchievementDef::GetKindName(type, kind) + ending}});
}

// Shows the banner of one step and reports it. step_no counts from 1, so step 1 is _tr_sets[0] and
// the number must lie between 1 and MaxStep(). Beginner titles are filled with the step's target,
// all others with the step number. Collaboration steps go to the server under the row's own
// _acv_id; the other types are counted by analytics.
void Announce(const AcvKindDataSet& data, const UserAcvRecordUnlockData& set, int step_no) {
    const AcvTermsReward& step = data._tr_sets[step_no - 1];
    const ACV_TYPE type = set.GetAcvType();
    const std::string title = type == ACV_TYPE::BEGINNER ? step.GetTitle() : step.GetTitle(step_no);
    Tell(type == ACV_TYPE::AGENT ? AgentDef::GetName(AGENT_ID{data._kind}) + "・" + title : title, BannerTitle(type));
    if (type == ACV_TYPE::COLLABO)
        Sys::Net()->AsyncCreateGameRequest(JsonReqCollaboAcvFin(set.GetKey(), step._acv_id))->Request();
    else
        Count(type, data._kind, fmt::format("_{}", step_no));
}

// An event_id of 0 means the one the set carries. Daily and weekly sets carry theirs from a remote
// parameter; for event sets the caller reads it from the key.
const AcvKindDataSet* DataOf(const UserAcvRecordUnlockData& set, int kind, int event_id = 0) {
    return AchievementDef::GetTypeDataSet(set.GetAcvType(), kind, event_id ? event_id : set._use_event_id,
                                          set.GetKey());
}

// The kind that asks for all others of its set.
bool CheckComplete(const Set& set, UserAcvRecordUnlockData::Kind all) {
    // A set that has already reached its closing kind stops here, so the call gives true only when
    // it completes the set, and the caller can add to a total on it.
    if (!set || !set->IsOrder(all) || set->GetUnlockStepMax(all) > 0) return false;
    for (const int kind : set->GetOrders()) {
        const AcvKindDataSet* data = kind == all.value ? nullptr : DataOf(*set, kind);
        if (data && set->GetUnlockStepMax(kind) < data->MaxStep()) return false;
    }
    set->SetValue(all, 1);
    set->SetUnlockStepList(all, 1);
    const AcvKindDataSet* data = DataOf(*set, all.value);
    if (data && data->MaxStep() > 0) Tell(data->_tr_sets[0].GetTitle(), BannerTitle(set->GetAcvType()));
    Count(set->GetAcvType(), all.value, "");
    return true;
}

// Moves the clock back so that a day lasts until LoginBonusAddResetTime seconds past midnight.
// With 14400, 03:59 still belongs to the day before.
DateTime GameTime() { return Sys::App()->GetExternalDateTime().AddSeconds(-Params::Cmn()->LoginBonusAddResetTime); }

// A set of the kinds that the tables have for it; null when there are none.
template <class Wanted>
Set NewSet(const std::string& key, ACV_TYPE type, const SysDataStore::AcvMaster& master, const Wanted& wanted) {
    const auto set = Make<UserAcvRecordUnlockData>(key, type);
    for (const auto& [name, data] : master)
        if (wanted(data)) set->AddOrder(data._kind);
    return set->GetOrders().empty() ? nullptr : set;
}
Set NewMissionSet(const std::string& key, ACV_TYPE type, const SysDataStore::AcvMaster& master) {
    return NewSet(key, type, master, [&](const AcvKindDataSet& data) { return data._mission_code == key; });
}

// A clock that goes to and fro brings no day's missions twice.
bool ComesFirst(const std::string& term) {
    constexpr int kRemembered = 400;
    // Asking uses the term up: it is noted at once, and the next call with it gives false. Daily
    // and weekly keys share the list, and the oldest leaves when the 401st comes.
    List<std::string>& had = CurrentPlayer().m_HistoryData.m_Deals->missions;
    if (had.Contains(term)) return false;
    had.push_back(term);
    if (had.Count() > kRemembered) had.erase(had.begin());
    return true;
}

// The list must not be empty; NewOrderAcvDailyData makes sure of that before both calls.
template <class Kind>
int Pick(const List<Kind>& kinds) {
    return static_cast<int>(kinds[Random::Range(0, kinds.Count())]);
}

}  // namespace

// ---------------------------------------------------------------------------------------------------------- steps

static bool updateAcvRecordUnlockStepLists(const Set& set, int event_id = 0) {
    // Compares the counter of each kind with its targets and announces the steps newly passed.
    // Counting starts at the rewarded step, but the banners start after the highest step known
    // before. With 2 rewarded, 3 reached earlier and a counter that now meets the target of step
    // 5, CalcStep gives 3, `reached` is 5, and steps 4 and 5 are announced.
    if (!set) return false;
    bool any = false;
    for (const int kind : set->GetOrders()) {
        const AcvKindDataSet* data = DataOf(*set, kind, event_id);
        if (!data) continue;
        const int rewarded = set->GetUnlockedStep(kind), before = set->GetUnlockStepMax(kind);
        const int reached = rewarded + AchievementChecker::CalcStep(*data, rewarded, set->GetValue(kind));
        for (int step = before + 1; step <= reached; ++step) Announce(*data, *set, step);
        any |= reached > before;
        // The maximum keeps a step already stored when the counter now falls short of it, such as
        // after targets were raised in the table.
        if (reached > rewarded) set->SetUnlockStepList(kind, std::max(reached, set->GetUnlockStep(kind)));
    }
    return any;
}

// The order of the sets matters: finishing the daily set adds to DAILY_MISSION_COMPLETE in the
// in-game, collaboration, campaign and beginner sets, which are updated after it and so can react
// in the same call. For the daily, weekly and beginner sets the steps come before CheckComplete,
// which reads what they have just stored.
void SysDataStore::UpdateAcvRecordUnlockStepLists() {
    UserAcvRecord& record = m_UserGameData->m_AcvRecord;
    updateAcvRecordUnlockStepLists(record.GetDailyData());
    if (CheckComplete(record.GetDailyData(), ACV_DAY_KIND::DAILY_MISSION_COMPLETE)) record.IncDailyMissionComplete(1);
    updateAcvRecordUnlockStepLists(record.GetWeeklyData());
    CheckComplete(record.GetWeeklyData(), ACV_WEEK_KIND::WEEKLY_MISSION_COMPLETE);
    updateAcvRecordUnlockStepLists(record.GetIngameData());
    // EventOf gives nothing for a key from another run of the event, so sets of past runs stay as
    // they are.
    for (const Set& set : record._event_unlock_datas)
        if (const std::optional<int> event = UserAcvRecord::EventOf(set->GetKey()))
            updateAcvRecordUnlockStepLists(set, *event);
    for (const Set& set : record._collabo_unlock_datas)
        if (getCampaignDataFirst(CAMPAIGN_KIND::COLLABO_MISSION, set->GetKey(), true))
            updateAcvRecordUnlockStepLists(set);
    for (const Set& set : record._campaign_unlock_datas)
        if (UserAcvRecord::IsCampaignOn(set->GetKey())) {
            CheckComplete(set, ACV_KIND::MISSION_ALL_CLEAR);
            updateAcvRecordUnlockStepLists(set);
        }
    updateAcvRecordUnlockStepLists(record.GetBeginnerData());
    CheckComplete(record.GetBeginnerData(), ACV_KIND::BEGINNER_MISSION_COMPLETE);
    updateAcvRecordUnlockStepLists(record.GetAgentData());
    reportMilestones();
}

bool SysDataStore::UpdateAcvRecordCollaboUnlockStepLists(const std::string& key) {
    const Ptr<EntityCampaign> campaign = m_Campaign.Get(key);
    return campaign && campaign->IsValidDate() &&
           updateAcvRecordUnlockStepLists(m_UserGameData->m_AcvRecord.GetCollaboData(key));
}
bool SysDataStore::UpdateAcvRecordCampaignUnlockStepLists(const std::string& key) {
    return UserAcvRecord::IsCampaignOn(key) &&
           updateAcvRecordUnlockStepLists(m_UserGameData->m_AcvRecord.GetCampaignData(key));
}

// --------------------------------------------------------------------------------------------------------- new sets

bool SysDataStore::NewOrderAcvDailyData() {
    using enum ACV_DAY_KIND;
    Set& daily = m_UserGameData->m_AcvRecord._daily_unlock_data;
    const std::string key = GameTime().Text("yyyyMMdd");
    if (!ComesFirst(key) || daily->GetKey() == key) return false;
    // The remote number chooses the rows that DataOf looks up for this set; 0 is used when the
    // parameter doesn't parse.
    daily =
        Make<UserAcvRecordUnlockData>(key, ACV_TYPE::DAILY, 0, ParseNumber(RemoteParam("DailyAcvEventId")).value_or(0));
    for (const ACV_DAY_KIND kind : {DAILY_MISSION_COMPLETE, TOTAL_QUEST_CLEAR, TOTAL_KILL_SP_BRAVO, TOTAL_USE_SKILL})
        daily->AddOrder(kind);

    // Enemies that the towers of today have.
    const auto of = [](ACV_DAY_KIND first, AGENT_TYPE type) {
        // Needs the enumerators of a group to follow one another in the order of AGENT_TYPE: type
        // 2 gives the one two places after `first`.
        return static_cast<ACV_DAY_KIND>(static_cast<int>(first) + static_cast<int>(type));
    };
    List<ACV_DAY_KIND> kills;
    const Ptr<EntityEventQuest> tower = QuestDef::GetEventQuestFirst(EX_TOWER_KIND::EXP);
    const Ptr<EntityWeeklyTower> today =
        m_EventWeeklyTower.Get(NimbrelDef::GetWeekNum(Sys::App()->GetExternalDateTime(), false));
    // An area closed today counts as NONE and drops out, and a type shared by several areas is
    // listed once.
    if (tower && today)
        for (const int area : GetExTowerAreas(tower->event_id)) {
            const AGENT_TYPE type = today->exp_area_ids.Contains(area) ? GetExTowerType(area) : AGENT_TYPE::NONE;
            if (type < AGENT_TYPE::NONE && !kills.Contains(of(TOTAL_KILL_BRAVO_ATTACK, type)))
                kills.push_back(of(TOTAL_KILL_BRAVO_ATTACK, type));
        }
    // With no tower event, no entry for the weekday or no open area, the choice falls on all four
    // types, so Pick never gets an empty list.
    if (kills.empty())
        kills = {TOTAL_KILL_BRAVO_ATTACK, TOTAL_KILL_BRAVO_DEFENCE, TOTAL_KILL_BRAVO_TECHNICAL,
                 TOTAL_KILL_BRAVO_SPECIAL};
    daily->AddOrder(Pick(kills));

    // Only types the player has an agent of are drawn from, so the mission can be met; a player
    // with none gets a set without it.
    List<ACV_DAY_KIND> uses;
    for (int type = 0; type < static_cast<int>(AGENT_TYPE::NONE); ++type)
        if (m_UserGameData->m_AgentUnlockData.HasAgentType(static_cast<AGENT_TYPE>(type)))
            uses.push_back(of(TOTAL_USE_AGENT_ATTACK, static_cast<AGENT_TYPE>(type)));
    if (!uses.empty()) daily->AddOrder(Pick(uses));
    return true;
}

// Works like the daily set, but the week's term makes the key and the kinds are fixed. The
// analytics event goes out only with a new set.
bool SysDataStore::NewOrderAcvWeeklyData() {
    using enum ACV_WEEK_KIND;
    Set& weekly = m_UserGameData->m_AcvRecord._weekly_unlock_data;
    const std::string key = fmt::format("term{}", NimbrelDef::GetWeekTerm(Sys::App()->GetExternalDateTime()));
    if (!ComesFirst(key) || weekly->GetKey() == key) return false;
    weekly = Make<UserAcvRecordUnlockData>(key, ACV_TYPE::WEEKLY, 0,
                                           ParseNumber(RemoteParam("WeeklyAcvEventId")).value_or(0));
    for (const ACV_WEEK_KIND kind :
         {WEEKLY_MISSION_COMPLETE, TOTAL_QUEST_CLEAR_1, TOTAL_QUEST_CLEAR_2, TOTAL_QUEST_CLEAR_3, TOTAL_KILL_SP_BRAVO_1,
          TOTAL_KILL_SP_BRAVO_2, TOTAL_KILL_SP_BRAVO_3, TOTAL_KILL_SP_BRAVO_4, TOTAL_USE_AGENT_ATTACK,
          TOTAL_USE_AGENT_DEFENCE, TOTAL_USE_AGENT_TECHNICAL, TOTAL_USE_AGENT_SPECIAL, TOTAL_LOGIN_BONUS})
        weekly->AddOrder(kind);
    EventCounter::Get().AnalyticsLogEvent(EventCounter::AnalyticsCustomEvent_LoginWeekly);
    return true;
}

// Repeated calls add nothing once the current run has a set. When the table has no rows for the
// event nothing is stored, so a later call can still make the set.
void SysDataStore::NewOrderAcvEventData(int event_id) {
    UserAcvRecord& record = m_UserGameData->m_AcvRecord;
    const std::string key = UserAcvRecord::GetEventKey(event_id);
    if (record.GetEventData(key)) return;
    if (const Set set = NewSet(key, ACV_TYPE::EVENT, m_AcvEventMaster,
                               [&](const AcvKindDataSet& data) { return data._event_id == event_id; }))
        record._event_unlock_datas.push_back(set);
}
// Hands on the progress of the latest earlier run by renaming its set to the key of the current
// one. With "event_12" and "event_12_1" stored in that order and run 2 on, the second becomes
// "event_12_2". It has to come before NewOrderAcvEventData for the new run; afterwards the fresh
// set would be the last one found.
void SysDataStore::TransferOrderAcvEventDataLast(int event_id) {
    // "event_12" is no run of "event_1".
    const std::string first = fmt::format("event_{}", event_id);
    Set last;
    for (const Set& set : m_UserGameData->m_AcvRecord._event_unlock_datas)
        if (set->_key == first || set->_key.starts_with(first + "_")) last = set;
    if (last) last->_key = UserAcvRecord::GetEventKey(event_id);
}
void SysDataStore::NewOrderCollaboAcvData(const std::string& key) {
    UserAcvRecord& record = m_UserGameData->m_AcvRecord;
    if (record.GetCollaboData(key)) return;
    if (const Set set = NewMissionSet(key, ACV_TYPE::COLLABO, m_AcvCollaboMaster))
        record._collabo_unlock_datas.push_back(set);
}
void SysDataStore::NewOrderCampaignAcvData(const std::string& key) {
    UserAcvRecord& record = m_UserGameData->m_AcvRecord;
    if (record.GetCampaignData(key)) return;
    if (const Set set = NewMissionSet(key, ACV_TYPE::CAMPAIGN, m_AcvCampaignMaster))
        record._campaign_unlock_datas.push_back(set);
}
// Beginner missions come in stages. While there is a set at hand, the call only checks whether it
// is done and raises beginner_stage; the stage is part of the key, and making the next set is left
// to a later call. Nothing starts before the tutorial has ended.
void SysDataStore::NewOrderBeginnerAcvData() {
    if (!m_UserGameData->m_TutorialData.IsEnd()) return;
    UserAcvRecord& record = m_UserGameData->m_AcvRecord;
    if (const Set set = record.GetBeginnerData()) {
        // Done means every step rewarded, not merely reached. A kind without table data counts as
        // done, so it can't block the stage.
        const bool done = std::ranges::all_of(set->GetOrders(), [&](int kind) {
            const AcvKindDataSet* data = DataOf(*set, kind);
            return !data || set->GetUnlockedStep(kind) >= data->MaxStep();
        });
        if (done) ++record.beginner_stage;
        return;
    }
    const DateTime start =
        DateTime::Parse(RemoteParam("beginner_mission_regist_start")).value_or(*DateTime::Parse("2020-08-07 12:00:00"));
    const std::optional<DateTime> created = m_Customer ? DateTime::Parse(m_Customer->created) : std::nullopt;
    // Accounts made before the start, and those whose creation time is missing or unreadable, get
    // no beginner missions.
    if (!created || *created < start) return;
    if (const Set set = NewMissionSet(record.GetBeginnerDataKey(), ACV_TYPE::BEGINNER, m_AcvBeginnerMaster))
        record._beginner_unlock_datas.push_back(set);
}

// -------------------------------------------------------------------------------------------------------- milestones

void SysDataStore::reportMilestones() {
    const UserAcvRecord& record = m_UserGameData->m_AcvRecord;
    UserHistoryData& history = m_UserGameData->m_HistoryData;
    const auto agents = [this](int level) {
        return static_cast<int>(std::ranges::count_if(m_UserGameData->m_AgentUnlockData._agents,
                                                      [level](const auto& agent) { return agent->_lv >= level; }));
    };
    const int lv45 = agents(45), lv60 = agents(60), lv70 = agents(70), lv80 = agents(80);
    // Each is told once.
    const auto reach = [](List<int>& told, int entry, bool reached) {
        // An entry past the end of the list is never told, and nothing here makes the lists
        // longer. The comma marks the entry before true is returned.
        if (!reached || entry >= told.Count() || told[entry]) return false;
        return told[entry] = 1, true;
    };

    if (NimbrelDef::IsTapjoyOfferwallCheck()) {
        // `entry` is the place in m_TapjoyOferwall, not the order of the rows: lv80_1 stands
        // between 4 and 5 but owns 9. Changing a number would tell a milestone again or silence
        // another, so a new row needs an unused one.
        const struct {
            int entry;
            const char* key;
            bool reached;
        } steps[] = {{0, "story_2", m_UserGameData->m_QuestUnlockData.GetUnlockParam(2).IsAreaClear()},
                     {1, "lv45_1", lv45 >= 1},
                     {2, "lv60_1", lv60 >= 1},
                     {3, "lv60_3", lv60 >= 3},
                     {4, "lv70_3", lv70 >= 3},
                     {9, "lv80_1", lv80 >= 1},
                     {5, "lv80_3", lv80 >= 3},
                     {6, "lv80_4", lv80 >= 4},
                     {7, "lv80_6", lv80 >= 6},
                     {8, "lv_80_8", lv80 >= 8},
                     {10, "lv_80_10", lv80 >= 10},
                     {11, "purchase_starter_pack_01", GetLimitedBuyCount("starter_pack_01") > 0},
                     {12, "purchase_special_pack_01", GetLimitedBuyCount("special_pack_01") > 0},
                     {13, "purchase_special_pack_02", GetLimitedBuyCount("special_pack_02") > 0},
                     {14, "purchase_special_pack_03", GetLimitedBuyCount("special_pack_03") > 0},
                     {15, "purchase_special_pack_04", GetLimitedBuyCount("special_pack_04") > 0}};
        for (const auto& step : steps)
            if (reach(history.m_TapjoyOferwall, step.entry, step.reached))
                EventCounter::Get().AttributionOfferwallEvent(fmt::format("offerwall_{}", step.key));
    }

    // Each row takes as many places in m_SendedConversionEvent as it has steps, starting at
    // `entry`. The nine battle steps fill 0 to 8, rescue 9 to 15, friends 16 to 20, level 45 takes
    // 21 to 24, and the agent count 28 to 33. A step added to a row in between would run into the
    // next row's places.
    const struct {
        int entry;  // of the first one
        const char *name, *prefix;
        int count;
        std::vector<int> steps;
    } conversions[] = {
        {21, "conv_agent_lv", "45_", lv45, {1, 2, 3, 4}},
        {25, "conv_agent_lv", "60_", lv60, {4}},
        {26, "conv_agent_lv", "70_", lv70, {4}},
        {27, "conv_agent_lv", "80_", lv80, {4}},
        {28, "conv_agent_count", "", m_UserGameData->m_AgentUnlockData.GetUnlockNum(), {1, 3, 5, 10, 20, 30}},
        {0, "conv_battle_count", "", record._total_quest_clear, {1, 10, 20, 30, 50, 100, 300, 500, 1000}},
        {9, "conv_rescue_count", "", record._rescue_btl_count, {1, 10, 20, 30, 50, 100, 300}},
        {16, "conv_friend_count", "", record.GetValue(ACV_KIND::FRIEND_COUNT), {1, 3, 5, 10, 20}}};
    // entry++ runs for unreached steps too, which keeps each step on its place. Every step passed
    // is sent, so a first battle count of 30 sends 1, 10, 20 and 30.
    for (const auto& row : conversions)
        for (int entry = row.entry; const int step : row.steps)
            if (reach(history.m_SendedConversionEvent, entry++, row.count >= step))
                EventCounter::Get().PostScoreEvent(row.name, row.prefix + std::to_string(step));
}

}  // namespace zel
