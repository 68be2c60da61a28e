/*
 * Lists a player's achievements for the windows, counts them and hands out their rewards. SetsOf
 * picks the record's sets of a type, AddSet turns their kinds into lines, and ListAchievements
 * sorts these. TakeAchievements works on such lines: Check tells whether a reward can be had, and
 * Do gives the rewards and moves the set's taken step on. TakeOldMissions does this for events
 * that have run again and then drops sets that are finished with. Throughout, a set knows how many
 * steps are reached and how many are taken, and a reward is ready while the first number is the
 * larger.
 */
#include "data/actions/achievements.h"

#include "app/frame/app.h"
#include "data/defs/enums/achievement.h"
#include "data/defs/enums/campaign.h"
#include "data/defs/params/common.h"
#include "data/defs/reward.h"
#include "data/player/achievement_def.h"
#include "data/player/data_store.h"
#include "data/player/quest_data.h"
#include "data/player/quest_def.h"
#include "data/player/user_game_data.h"
#include "net/records/campaigns.h"
#include "net/records/events.h"
#include "net/records/sent.h"

namespace zel {

namespace {

using Set = UserAcvRecord::Set;

// The order in which windows show the kinds of the game's own set. Days and weeks go by their numbers.
constexpr ACV_KIND kOrder[] = {ACV_KIND::SOCIAL_LOGIN,
                               ACV_KIND::CLEARED_STORY_AREA,
                               ACV_KIND::CLEARED_HARD_STORY_AREA,
                               ACV_KIND::CLEARED_AREA,
                               ACV_KIND::CLEARED_HARD_AREA,
                               ACV_KIND::CLEARED_VERY_HARD_AREA,
                               ACV_KIND::TOTAL_CLEAR_EXP_TOWER,
                               ACV_KIND::TOTAL_MISSION_CLEAR,
                               ACV_KIND::TOTAL_MASTER_CLEAR,
                               ACV_KIND::GET_AGENT_NUM,
                               ACV_KIND::MAX_LEVEL_AGENT,
                               ACV_KIND::MAX_TOTAL_STATUS,
                               ACV_KIND::TOTAL_STRENGTHEN_AGENT,
                               ACV_KIND::TOTAL_EVOLUTION_AGENT,
                               ACV_KIND::TOTAL_LOGIN_BONUS,
                               ACV_KIND::TOTAL_BOX_GUN,
                               ACV_KIND::TOTAL_BOX_ARMOR,
                               ACV_KIND::TOTAL_BOX_TANK,
                               ACV_KIND::TOTAL_KILL_BRAVO,
                               ACV_KIND::TOTAL_KILL_SP_BRAVO_ATTACK,
                               ACV_KIND::TOTAL_KILL_SP_BRAVO_DEFENCE,
                               ACV_KIND::TOTAL_KILL_SP_BRAVO_TECHNICAL,
                               ACV_KIND::TOTAL_KILL_SP_BRAVO_SPECIAL,
                               ACV_KIND::TOTAL_KILL_SP_BRAVO_COLORLESS,
                               ACV_KIND::TOTAL_STRENGTHEN_GUN,
                               ACV_KIND::MAX_LEVEL_GUN,
                               ACV_KIND::TOTAL_STRENGTHEN_ARMOR,
                               ACV_KIND::MAX_LEVEL_ARMOR,
                               ACV_KIND::TOTAL_STRENGTHEN_TANK,
                               ACV_KIND::MAX_LEVEL_TANK,
                               ACV_KIND::TOTAL_EVOLUTION_GUN,
                               ACV_KIND::TOTAL_EVOLUTION_ARMOR,
                               ACV_KIND::TOTAL_EVOLUTION_TANK,
                               ACV_KIND::TOTAL_SELL_ARMS,
                               ACV_KIND::UNLOCKED_NUM_ARMS,
                               ACV_KIND::UNLOCKED_NUM_ACC,
                               ACV_KIND::DAILY_MISSION_COMPLETE,
                               ACV_KIND::TUTORIAL_CLEAR,
                               ACV_KIND::TOTAL_KILL_EVENT_ENEMY};

// Of the week, what belongs together stands together.
constexpr ACV_WEEK_KIND kWeekOrder[] = {ACV_WEEK_KIND::TOTAL_QUEST_CLEAR,
                                        ACV_WEEK_KIND::TOTAL_QUEST_CLEAR_1,
                                        ACV_WEEK_KIND::TOTAL_QUEST_CLEAR_2,
                                        ACV_WEEK_KIND::TOTAL_QUEST_CLEAR_3,
                                        ACV_WEEK_KIND::TOTAL_KILL_SP_BRAVO_ATTACK,
                                        ACV_WEEK_KIND::TOTAL_KILL_SP_BRAVO_DEFENCE,
                                        ACV_WEEK_KIND::TOTAL_KILL_SP_BRAVO_TECHNICAL,
                                        ACV_WEEK_KIND::TOTAL_KILL_SP_BRAVO_SPECIAL,
                                        ACV_WEEK_KIND::TOTAL_KILL_SP_BRAVO_1,
                                        ACV_WEEK_KIND::TOTAL_KILL_SP_BRAVO_2,
                                        ACV_WEEK_KIND::TOTAL_KILL_SP_BRAVO_3,
                                        ACV_WEEK_KIND::TOTAL_KILL_SP_BRAVO_4,
                                        ACV_WEEK_KIND::TOTAL_USE_AGENT_ATTACK,
                                        ACV_WEEK_KIND::TOTAL_USE_AGENT_DEFENCE,
                                        ACV_WEEK_KIND::TOTAL_USE_AGENT_TECHNICAL,
                                        ACV_WEEK_KIND::TOTAL_USE_AGENT_SPECIAL,
                                        ACV_WEEK_KIND::TOTAL_STRENGTHEN_AGENT,
                                        ACV_WEEK_KIND::TOTAL_STRENGTHEN_ARMS,
                                        ACV_WEEK_KIND::TOTAL_LOGIN_BONUS,
                                        ACV_WEEK_KIND::WEEKLY_MISSION_COMPLETE};

int PlaceOf(const AcvLine& line) {
    const auto in = [&](const auto& order) {
        // Lines hold their kind as a plain number, so the enum values are cast for the comparison.
        // A kind that the table lacks gets the table's length as its place and so stands behind
        // all that it names.
        const auto found = std::ranges::find(order, line.data->_kind, [](auto kind) { return static_cast<int>(kind); });
        return static_cast<int>(found - std::begin(order));
    };
    constexpr int kLast = 999;
    switch (line.data->_type) {
        case ACV_TYPE::IN_GAME:
            return in(kOrder);
        case ACV_TYPE::DAILY:  // the one for all others stands behind them
            return line.data->_kind == static_cast<int>(ACV_DAY_KIND::DAILY_MISSION_COMPLETE) ? kLast
                                                                                              : line.data->_kind;
        case ACV_TYPE::WEEKLY:
            return in(kWeekOrder);
        case ACV_TYPE::EVENT:
            // Keeps the missions of one event together: kind 12 of event 3 gets 3012. This holds
            // as long as kinds stay below 1000.
            return line.data->_event_id * 1000 + line.data->_kind;
        case ACV_TYPE::CAMPAIGN:
            // Each step of a campaign has a line of its own, so the place comes from that step's
            // reward, not from the kind.
            return line.Reward()._acv_id;
        case ACV_TYPE::BEGINNER:
            return 0;
        default:
            // Lines of type AGENT end up here. They are listed along with the game's own set and
            // so stand behind it, in the order in which AddSet gave them.
            return kLast;
    }
}

// Puts the clock back by the reset time, so that the date changes at the reset and not at
// midnight. If that time were 14400 seconds, 03:00 would still belong to the day before.
DateTime GameTime() { return Sys::App()->GetExternalDateTime().AddSeconds(-Params::Cmn()->LoginBonusAddResetTime); }

// Gives the seconds until the term ends. 0 stands both for no term and for one that is over;
// AcvTimeLeft writes nothing for either.
double TimeLeft(const AcvKindDataSet& data, const std::string& key) {
    const DateTime now = GameTime();
    const SysDataStore& store = *Sys::DataStore();
    switch (data._type) {
        case ACV_TYPE::DAILY:
            return now.Date().AddDays(1).SecondsSince(now);
        case ACV_TYPE::WEEKLY:
            // Counts to the start of the next weekday 1: on weekday 1 that is 7 - 0 = 7 days from
            // the day's start, on weekday 0 it is 7 - 6 = 1.
            return now.Date().AddDays(7 - (now.Weekday() + 6) % 7).SecondsSince(now);
        case ACV_TYPE::EVENT: {
            const Ptr<EntityEventQuest> event = store.m_EventQuest.Get(data._event_id);
            // The end of an event is measured against the outside clock, without the shift of
            // GameTime. An event that is unknown or out of its dates gives 0, which AddSet takes
            // as over.
            return event && event->IsValidDate() ? event->end_date.SecondsSince(Sys::App()->GetExternalDateTime()) : 0;
        }
        case ACV_TYPE::CAMPAIGN:
            for (const Ptr<EntityCampaign>& campaign : store.GetCampaignAll(CAMPAIGN_KIND::CAMPAIGN_MISSION))
                if (fmt::format("{}_{}", campaign->code, campaign->num) == key)
                    return campaign->IsPermanent() ? 0 : campaign->GetDiffTime();
            return 0;
        default:
            return 0;
    }
}

void AddSet(const UserGameData& player, const Set& set, int event_id, List<AcvLine>& lines) {
    if (!set) return;
    for (const int kind : set->GetOrders()) {
        const bool is_agent = set->GetAcvType() == ACV_TYPE::AGENT;
        const auto& agents = player.m_AgentUnlockData;
        // In a set of agents the kind is the agent's id. The range is checked first, because
        // GetParam is asked with that id, and agents still locked get no line.
        if (is_agent && (kind < 1 || kind >= agents._agents.Count() || agents.GetParam(AGENT_ID{kind})->IsLock()))
            continue;
        const AcvKindDataSet* data = AchievementDef::GetTypeDataSet(set->GetAcvType(), kind, event_id, set->GetKey());
        // Without a step there is no reward to point at, and the last step worked out below would
        // be -1.
        if (!data || data->MaxStep() < 1) continue;
        AcvLine line{set, data};
        line.value = is_agent ? agents.GetLv(AGENT_ID{kind}) : set->GetValue(kind);
        line.left = TimeLeft(*data, set->GetKey());
        const int taken = set->GetUnlockedStep(kind), reached = set->GetUnlockStep(kind);
        if (set->GetAcvType() == ACV_TYPE::CAMPAIGN) {
            // A campaign shows all its steps. With 3 taken and 5 reached of 6, steps 0 to 2 are
            // taken and step 3 is ready, while 4 and 5 are neither. One ready line is enough,
            // since Do goes through the kind's reached steps from there.
            for (line.step = 0; line.step < data->MaxStep(); ++line.step) {
                line.is_taken = line.step < taken;
                line.is_ready = line.step == taken && line.step < reached;
                lines.push_back(line);
            }
            continue;
        }
        line.is_taken = taken >= data->MaxStep();
        line.is_ready = !line.is_taken && reached > taken;
        // The step counts from 0 and so points at the next reward to take. When all 5 of 5 are
        // taken it stays at 4, which keeps Reward() within the list.
        line.step = std::min(taken, data->MaxStep() - 1);
        // Missions of an event that is over are listed only while they still have a reward to
        // collect.
        const bool is_over = set->GetAcvType() == ACV_TYPE::EVENT && line.left <= 0;
        if (!is_over || line.is_ready) lines.push_back(line);
    }
}

struct Sets {
    Set set;
    int event_id = 0;
};
std::vector<Sets> SetsOf(const UserAcvRecord& record, ACV_TYPE type, const std::string& mission) {
    std::vector<Sets> sets;
    switch (type) {
        case ACV_TYPE::IN_GAME:
            return {{record.GetIngameData()}, {record.GetAgentData()}};
        case ACV_TYPE::DAILY:
            return {{record.GetDailyData(), record.GetDailyData()->_use_event_id}};
        case ACV_TYPE::WEEKLY:
            return {{record.GetWeeklyData(), record.GetWeeklyData()->_use_event_id}};
        case ACV_TYPE::BEGINNER:
            return {{record.GetBeginnerData()}};
        case ACV_TYPE::EVENT:
            for (const std::string& key : record.GetEventDataKeys())
                if (const std::optional<int> event = UserAcvRecord::EventOf(key);
                    event && (mission.empty() || key == mission))
                    sets.push_back({record.GetEventData(key), *event});
            return sets;
        case ACV_TYPE::CAMPAIGN:
            // Without a mission, the keys must begin with term_mission and their campaign must be
            // on. A mission that is named is found by its key alone, whether it is on or not.
            for (const std::string& key : record.GetCampaignDataKeys())
                if (mission.empty() ? key.starts_with("term_mission") && UserAcvRecord::IsCampaignOn(key)
                                    : key == mission)
                    sets.push_back({record.GetCampaignData(key)});
            return sets;
        default:
            return {};
    }
}

}  // namespace

const AcvTermsReward& AcvLine::Reward() const { return data->_tr_sets[step]; }

List<AcvLine> ListAchievements(const UserGameData& player, ACV_TYPE type, const std::string& mission) {
    List<AcvLine> lines;
    for (const Sets& each : SetsOf(player.m_AcvRecord, type, mission)) AddSet(player, each.set, each.event_id, lines);
    if (mission.empty())  // a single mission tells its steps one after the other
        std::ranges::stable_sort(lines, {}, [](const AcvLine& line) {
            // What follows on a step that is ready stays with it.
            const int kind = line.data->_kind;
            const bool is_ready = line.set->GetUnlockStep(kind) > line.set->GetUnlockedStep(kind);
            // Pairs compare their first number before the second: kinds with a reward waiting come
            // first, then those under way, then what is taken, and the place decides only within a
            // group.
            return std::pair(line.is_taken ? 2 : is_ready ? 0 : 1, PlaceOf(line));
        });
    return lines;
}

void CountReached(UserGameData& player) {
    Sys::DataStore()->UpdateAgentUnlock();
    player.UpdateMaxArmsLevel();
    player.UpdateUnlockedArmsNum();
    if (const Ptr<QuestAreaData> area = QuestDef::GetAreaData(1); area && Sys::DataStore()->IsAreaCleared(1))
        player.m_AcvRecord.SetAreaClear(player.m_QuestUnlockData, *area);
}
int CountReady(const UserGameData& player, ACV_TYPE type) {
    int count = 0;
    // Adds up the sets' own counts without making lines, so nothing that AddSet leaves out, such
    // as locked agents, is filtered here.
    for (const Sets& each : SetsOf(player.m_AcvRecord, type, ""))
        if (each.set) count += each.set->GetUnlockStepNum();
    return count;
}
int CountTaken(const UserGameData& player, ACV_TYPE type, const std::string& mission) {
    int count = 0;
    for (const Sets& each : SetsOf(player.m_AcvRecord, type, mission))
        if (each.set) count += each.set->GetUnlockedNum();
    return count;
}

std::string AcvTimeLeft(double seconds) {
    constexpr double kYear = 365 * 86400;
    if (seconds < 1 || seconds > kYear) return "";
    const int left = static_cast<int>(seconds);
    // Rounds up, so that no time is told too short: 90000 seconds give (90000 + 86399) / 86400 = 2
    // days. Exactly 86400 is not above the limit and is told as 24 hours.
    const auto up = [&](int unit) { return (left + unit - 1) / unit; };
    if (left > 86400) return fmt::format("期限：あと{}日", up(86400));
    if (left > 3600) return fmt::format("期限：あと{}時間", up(3600));
    if (left > 60) return fmt::format("期限：あと{}分", up(60));
    return fmt::format("期限：あと{}秒", left);
}

// ---- Their rewards --------------------------------------------------------------------------------------------------

Refusal TakeAchievements::Check(const UserGameData& player) const {
    // One ready reward that finds room is enough to go ahead, as Do leaves the others for later.
    // The two refusals tell apart that there was no room and that nothing was ready.
    bool any = false;
    for (const AcvLine& line : lines) {
        if (!line.is_ready) continue;
        any = true;
        const QuestIncentiveData reward = line.Reward().GetIncentive();
        // Only arms are measured against the inventory; any other reward passes at once.
        if (!IsArmsReward(reward) || player.m_Inventory._arms->CheckOver(reward.m_Count)) return {};
    }
    return any ? kNoRoom : "受け取れる報酬がありません";
}

AcvReceived TakeAchievements::Do(UserGameData& player) const {
    AcvReceived received;
    for (const AcvLine& line : lines) {
        if (!line.is_ready) continue;
        const int kind = line.data->_kind;
        // The list is fetched before the loop, because AddUnlockedStep changes what the set counts
        // as taken while the loop runs.
        const List<int> reached = line.set->GetUnlockStepList(kind);
        for (const int step : reached) {
            // Steps count from 1 here, so step 3 has its reward at index 2. A step beyond the last
            // has none, and the loop must end before it is looked up.
            if (step > line.data->MaxStep()) break;
            const AcvTermsReward& terms = line.data->_tr_sets[step - 1];
            // What finds no room waits for another time.
            if (!Receive(player, terms.GetIncentive(), from, received)) break;
            // Comes after Receive, so that a step whose reward found no room is not counted as
            // taken. The call names no step, hence steps must be taken in order and the loop stops
            // at the first that fails.
            line.set->AddUnlockedStep(kind, line.data->MaxStep());
            const auto told = Make<EntityAcvData>();
            told->acv_type = static_cast<int>(line.data->_type);
            told->acv_key = line.set->GetKey();
            told->data_key = AchievementDef::GetAcvDataKey(line.data->_type, kind).value_or("");
            told->step = step;
            told->incentive_kind = terms._inc_kind;
            told->incentive_data = terms._inc_data;
            told->incentive_count = terms._inc_count;
            received.steps.push_back(told);
            // Ends the steps of this line only; the next lines still get theirs.
            if (only_next) break;
        }
    }
    // The rewards may have brought new arms, so their number is brought up to date before the
    // lists of reached steps are.
    player.UpdateUnlockedArmsNum();
    Sys::DataStore()->UpdateAcvRecordUnlockStepLists();  // and the next stage of beginners
    return received;
}

namespace {

// Made anew for Check and for Do, so that each works on the record as it stands at that moment.
// The event's id comes from the set's key.
TakeAchievements OldMissions(const UserGameData& player) {
    List<AcvLine> lines;
    for (const Set& set : player.m_AcvRecord._event_unlock_datas)
        if (UserAcvRecord::HasRunAgain(set->GetKey()))
            AddSet(player, set, UserAcvRecord::AnyEventOf(set->GetKey()), lines);
    return {lines};
}

// The next run may go on with the missions of the last one: some events', and all after a clock that was ahead.
bool IsLast(const UserAcvRecord& record, const Set& set) {
    // The last set in the list whose key belongs to the same event wins, so this relies on later
    // runs standing behind earlier ones.
    Set last;
    for (const Set& other : record._event_unlock_datas)
        if (UserAcvRecord::AnyEventOf(other->GetKey()) == UserAcvRecord::AnyEventOf(set->GetKey())) last = other;
    return last == set;
}

}  // namespace

Refusal TakeOldMissions::Check(const UserGameData& player) const { return OldMissions(player).Check(player); }
AcvReceived TakeOldMissions::Do(UserGameData& player) const {
    // The rewards come first: a set counts as finished below only when no step is left to take,
    // and one whose reward found no room is kept.
    const AcvReceived received = OldMissions(player).Do(player);
    UserAcvRecord& record = player.m_AcvRecord;
    UserAcvRecord::Sets kept;
    for (const Set& set : record._event_unlock_datas)
        if (!UserAcvRecord::HasRunAgain(set->GetKey()) || set->GetUnlockStepNum() > 0 || IsLast(record, set))
            kept.push_back(set);
    // The list is replaced only now, because IsLast searches the old one during the loop and would
    // answer differently if sets were already gone.
    record._event_unlock_datas = kept;
    return received;
}

}  // namespace zel
