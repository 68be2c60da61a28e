// Results of battles, and the rankings and marks that they count for.
#include "boss_stages.h"
#include "bosses.h"
#include "data/defs/achievement_kind.h"
#include "data/defs/enums/quest.h"
#include "data/defs/tables/rewards.h"
#include "data/player/achievements.h"
#include "data/player/quest_progress.h"
#include "events.h"
#include "net/messages/battle.h"
#include "net/messages/rankings.h"
#include "net/messages/request.h"
#include "net/records/account.h"
#include "net/records/big_boss.h"
#include "net/records/events.h"
#include "net/records/people.h"
#include "net/records/scores.h"
#include "net/records/sent.h"
#include "ranking.h"
#include "teams.h"

namespace zel {

namespace {

// ------------------------------------------------------------------------------------------------- scores and marks

template <class Answer>
void CountScore(Call& call, int of_week, int of_month, Answer& answer) {
    // Loaded at the first call and kept for later ones, as a static is set up once.
    static const auto kWeekly = LoadTable<weekly_mark_incentive_tbl>("Data/Setting/weekly_mark_incentive_tbl");
    Account& account = call.account;
    const DateTime week = Week(Now()), month = TeamMonth(Now());
    // Both totals have to be read before Add changes them. PassMarks gets the old and the new
    // total, so the marks between the two can be told from those reached earlier.
    const int old_week = account.weekly.Of(week), old_month = account.monthly.Of(month);
    account.weekly.Add(week, of_week);
    account.monthly.Add(month, of_month);
    answer.current_score = account.weekly.score;
    answer.current_score_monthly = account.monthly.score;
    answer.next_mark =
        PassMarks(account, kWeekly->param, old_week, account.weekly.score, "週間スコア到達報酬", answer.incentives);
    answer.next_mark_monthly = PassMarks(account, MonthMarks(), old_month, account.monthly.score, "月間スコア到達報酬",
                                         answer.incentives_monthly);
    PayPassMarks(call, &answer.incentives_monthly);
}

// No more than a battle can bring. Runs in the tower without an end are as long as their players are strong.
int ScoreIn(int tower_turns, int score) {
    // The limit grows with the turns, but stays between 5,000,000 and 200,000,000. Up to 125 turns
    // give 5,000,000, 1,000 turns give 40,000,000, and from 5,000 turns on it no longer rises. The
    // product is taken in 64 bits, so a huge number of turns doesn't overflow, and the result fits
    // an int again. A negative score becomes 0.
    constexpr std::int64_t kMost = 5'000'000, kMostInATurn = 40'000, kMostInTower = 200'000'000;
    return static_cast<int>(
        std::clamp<std::int64_t>(score, 0, std::clamp(kMostInATurn * tower_turns, kMost, kMostInTower)));
}

// Scores that were kept until the server could be reached: each counts for its own week and month.
std::string RegisterScores(Call& call) {
    int of_week = 0, of_month = 0;
    // The scores are numbered from 0 without a gap: the first number that is missing ends the
    // loop.
    for (int i = 0; call.data.Contains(fmt::format("score_{}", i)); ++i) {
        const std::string date = call.Get(fmt::format("score_date_{}", i));
        // With 0 turns a kept score can bring 5,000,000 at most, whatever was played.
        const int score = ScoreIn(0, call.Number(fmt::format("score_{}", i)));
        // The dates are compared as text, so what is sent must have the form that Compact gives. A
        // score from last week that still lies in this month goes into of_month alone, and one
        // older than both counts for nothing.
        if (date >= Compact(Week(Now()))) of_week = Sum(of_week, score);
        if (date >= Compact(BeginOf(TeamMonth(Now())))) of_month = Sum(of_month, score);
    }
    JsonResChunkRegistScore answer;
    CountScore(call, of_week, of_month, answer);
    return ToJson(answer);
}

// ---------------------------------------------------------------------------------------------------------- results

// What counts of a battle's record.
struct BattleFacts {
    RECORD(BattleFacts)
    int m_Seed = 0, m_Score = 0, m_QuestStageID = 0, m_QuestResult = 0, m_TurnNum = 0;
    bool m_IsQuestSkip = false, m_IsExMode = false, m_IsEx2Mode = false;
    // Filled from the setting_data of the request. Fields that aren't sent keep these defaults, so
    // a record without a result isn't a win.
    List<AGENT_ID> m_AgentIDs;
    Ptr<EntityOnlineAgentStatus> m_Helper;
};
FIELDS(BattleFacts, m_Seed, m_Score, m_QuestStageID, m_QuestResult, m_TurnNum, m_IsQuestSkip, m_IsExMode, m_IsEx2Mode,
       m_AgentIDs, m_Helper)

// A part of the player's save.
template <class Section>
std::optional<Section> SectionOf(const std::string& save, std::string_view name) {
    // Goes through the outermost keys of the save until the name is found. Raw is called for the
    // other keys too, because the reader has to get past their values. Nothing comes back if the
    // save is no object, if the key isn't there or if its text can't be read as a Section, so
    // callers can't tell these cases apart.
    JsonReader in(save);
    std::string key;
    if (!in.BeginObject()) return {};
    while (in.NextKey(key))
        if (const std::string_view text = in.Raw(); key == name) {
            Section section;
            return ReadJson(text, section, Reading::Lenient) ? std::optional(section) : std::nullopt;
        }
    return {};
}
std::optional<UserQuestUnlockData> QuestsIn(const std::string& save) {
    return SectionOf<UserQuestUnlockData>(save, "m_QuestUnlockData");
}

// Who is with a player: each agent stands at the place of its number.
struct SavedAgent {
    // An entry that doesn't tell its lock counts as locked, since AgentsOf takes 0 and less as
    // unlocked.
    RECORD(SavedAgent)
    int _is_lock = 1;
};
struct SavedAgents {
    RECORD(SavedAgents)
    List<Ptr<SavedAgent>> _agents;
};
FIELDS(SavedAgent, _is_lock)
FIELDS(SavedAgents, _agents)

constexpr int kStages = 10, kLastStory = 1000;

// How many stages of a story stage's area are won. Null: the area isn't open.
std::optional<int> StoryProgress(const UserQuestUnlockData& quests, int stage_id) {
    // Areas count from 1 and hold ten stages: stage 10 gives 9 / 10 + 1 = 1, and stage 11 gives 10
    // / 10 + 1 = 2.
    for (const Ptr<QuestUnlockParam>& each : quests._areas)
        if (each && each->_area_id == (stage_id - 1) / kStages + 1) return each->_stage_progress;
    return {};
}
// The story's stages open one after the other. Of all others the server doesn't know.
bool IsOpen(Call& call, int stage_id) {
    // Stages outside 1 to 1000 pass, so BattleResult counts them without a look at the save.
    if (stage_id < 1 || stage_id > kLastStory) return true;
    const std::optional<UserQuestUnlockData> quests = QuestsOf(call);
    // Stage 13 is the third of area 2 and needs (13 - 1) % 10 = 2 wins there. An area that isn't
    // in the save gives -1, which closes even its first stage, where 0 would open it. Without a
    // readable save the stage passes.
    return !quests || StoryProgress(*quests, stage_id).value_or(-1) >= (stage_id - 1) % kStages;
}

// ---- What comes unasked ----

int Draw(int count) { return Roll(0, count - 1); }

// The event has to be running, both ends included. The tab is looked at before the kind: outside
// the normal tab only EVENT_RE draws shadows, whatever the kind of the event.
bool DrawsShadows(const EntityEventQuest& event) {
    using enum EX_TOWER_KIND;
    if (Now() < event.start_date || Now() > event.end_date) return false;
    if (event.ex_tower_tab != EX_TOWER_TAB::NORMAL) return event.ex_tower_tab == EX_TOWER_TAB::EVENT_RE;
    for (const EX_TOWER_KIND kind : {CHARA, POINT, BIG_BOSS, BOND, REFINE, FORTRESS})
        if (event.ex_tower_kind == kind) return true;
    return false;
}

// A known shadow as strong as the player; for strong ones sometimes an unknown, or one of a whole team. Those of the
// last levels wait until the same levels of the event with a big boss were won.
int ShadowFor(Call& call, int event_id, int lv) {
    constexpr int kGrown = 60, kUnknown = 300;
    // Below level 60 it is area 1. From there on area 1 comes in three of four cases. The fourth
    // goes to area 2 for players without a team, and to area 2 or 3 with equal chance for those in
    // one.
    const int area = lv < kGrown || Draw(4) > 0 ? 1 : call.account.team_id.empty() || Draw(2) > 0 ? 2 : 3;
    int extremes = 0;
    if (const auto quests = QuestsIn(call.server.Players().LoadSave(call.account)); quests && area == 1)
        for (const Ptr<QuestUnlockParam>& each : quests->_areas)
            if (each && each->_area_id == 30102) extremes = std::max(each->_stage_progress - 40, 0);
    List<int> stages;
    for (const auto& [id, stage] : BossStages()) {
        if (stage.event_id != event_id || stage.area_no != area) continue;
        const bool is_last = area == 1 && stage.stage_no > 10;
        // In area 1 a player of level 73 meets levels 54 to 73. In the other areas the same player
        // has 300 + 100 * (13 / 5) = 500, so levels 201 to 500. The areas 2 and 3 are drawn from
        // level 60 on, which keeps lv - kGrown from being negative.
        const int highest = area == 1 ? std::clamp(lv, 10, 100) : kUnknown + 100 * ((lv - kGrown) / 5);
        // The last stages go by the wins counted above and not by the player's level.
        if (is_last ? stage.stage_no <= 10 + extremes
                    : stage.lv <= highest && stage.lv > highest - (area == 1 ? 20 : 300))
            stages.push_back(id);
    }
    // 0 says that no stage fits. ShadowAfter relies on it to go on to the next event.
    return stages.empty() ? 0 : stages[Draw(stages.Count())];
}

Ptr<EntityBigBossData> ShadowAfter(Call& call, int stage_id, int lv) {
    // A stage's number begins with its event: stage 1230004 belongs to event 123.
    const EntityEventQuest* fought = FindEvent(call.server.content, stage_id / 10000);
    if (!fought || !DrawsShadows(*fought)) return nullptr;
    for (const Ptr<EntityEventQuest>& event : call.server.content.events.events) {
        if (event->ex_tower_kind != EX_TOWER_KIND::GUERRILLA) continue;
        const int chance = call.server.content.event_rules.Get(event->event_id).chance;
        // Draw gives 0 to 99, so a chance of 15 lets 0 to 14 through and a chance of 0 lets
        // nothing through.
        if (Draw(100) >= chance) continue;
        // The first event that draws a stage ends the search, so one battle brings at most one
        // shadow.
        if (const int stage = ShadowFor(call, event->event_id, lv)) return MeetBoss(call, stage, fought->event_id);
    }
    return nullptr;
}

// Reads the battle, takes away what it may not bring, and then counts it for the scores, the team,
// the vote and the event. The steps that set score and result to 0 have to stay before the
// counting, because everything after them works with these facts. Such a battle still gets a full
// answer.
std::string BattleResult(Call& call) {
    constexpr int kWin = 2, kBattlesKept = 50, kEndlessTower = 20101;
    Account& account = call.account;
    const std::string setting = call.Get("setting_data");
    BattleFacts facts;
    if (!ReadJson(setting, facts, Reading::Lenient)) throw Rejection{"BADVALIDATE", ""};
    // Told again, because the answer was lost on the way. Skipped battles are all alike.
    const std::string print = fmt::format("{}/{}", facts.m_QuestStageID, facts.m_Seed);
    // The stored answer goes out again and nothing is counted twice. This covers the battle told
    // last; older ones are caught by the list below.
    if (account.last_battle == print && !facts.m_IsQuestSkip) return account.last_result;
    // A battle counts once, and brings no more than a long one can.
    if (!facts.m_IsQuestSkip) {
        // An older battle told again loses its score, its win and its helper, but is answered like
        // a lost one.
        if (account.battles.Contains(print)) {
            facts.m_Score = facts.m_QuestResult = 0;
            facts.m_Helper = nullptr;
        }
        account.battles.push_back(print);
        // The newest 50 are kept and the oldest stands in front. A battle told again is added once
        // more and so stays known for longer.
        if (account.battles.Count() > kBattlesKept) account.battles.erase(account.battles.begin());
    }

    // The agent whom others see grows with each battle. Today's leader may be another one, and stronger; one who is
    // only lent says nothing of the player.
    if (const Texts status = AgentTold(call.Get("status_data")); !status.Empty()) {
        const auto leader = Make<EntityAgent>(FromTexts<EntityAgent>(status));
        const int id = static_cast<int>(leader->id);
        // Without a save there is nothing to check the agent against, so it is taken as the
        // player's own.
        const bool is_own = HasAgent(call, id) || call.server.Players().LoadSave(account).empty();
        // Another agent than the one shown doesn't replace it. The first one told is taken, and
        // later ones with the same id bring it up to date.
        if (is_own && IsAgent(id) && (!account.agent || account.agent->id == leader->id)) account.agent = leader;
        // The level doesn't fall when a weaker agent leads.
        if (is_own) account.level = std::max(account.level, leader->lv);
    }
    // A story stage that isn't open yet brings neither score nor win. This must come before the
    // score is taken below.
    if (!IsOpen(call, facts.m_QuestStageID)) facts.m_Score = facts.m_QuestResult = 0;
    JsonResChunkBattleResult answer;
    answer.status = "OK";
    // Turns raise the limit in the endless tower alone; elsewhere 0 turns leave it at 5,000,000.
    const int score = ScoreIn(facts.m_QuestStageID == kEndlessTower ? facts.m_TurnNum : 0, facts.m_Score);
    CountScore(call, score, score, answer);
    const TeamCount for_team = CountForTeam(call, score);
    answer.personal_team_score = for_team.personal;
    answer.current_team_score = for_team.team;
    answer.team_next_mark = for_team.next_mark;
    answer.team_incentives = for_team.earned;
    answer.incentive_vote_ticket = CountVoteStage(call, facts.m_QuestResult == kWin).now;
    if (facts.m_QuestResult == kWin) {
        EventBattle battle{facts.m_QuestStageID, facts.m_IsExMode, facts.m_IsEx2Mode, facts.m_AgentIDs};
        // What friends lend counts like one's own.
        if (facts.m_Helper && (facts.m_Helper->is_friend || facts.m_Helper->is_team))
            battle.party.push_back(facts.m_Helper->id);
        CountForEvent(call, battle, answer);
    }
    // The level was brought up to date above, so the shadow already fits what this battle told.
    if (facts.m_QuestResult == kWin)
        answer.guerrilla_battle = ShadowAfter(call, facts.m_QuestStageID, LevelOf(account));
    if (facts.m_Helper) AddHelper(call, facts.m_Helper->user_id, answer);
    // Print and answer belong together: the check at the top gives out last_result when it finds
    // this print again.
    account.last_battle = print;
    return account.last_result = ToJson(answer);
}

// --------------------------------------------------------------------------------------------------------- rankings

List<Ptr<WeeklyScoreData>> TermRanking(Call& call) {
    const bool monthly = call.Get("type") == "monthly";
    const DateTime term = monthly ? TeamMonth(Now()) : Week(Now());
    const DateTime begin = monthly ? BeginOf(term) : term, end = monthly ? EndOf(term) : term.AddDays(7);
    // The part of the term that has gone by: half a day into the fourth day of a week it is 3.5 /
    // 7 = 0.5.
    const double past = Now().SecondsSince(begin) / end.SecondsSince(begin);
    // Taken from the term's start and not from today, so a resident's luck stays the same
    // throughout the term and the score doesn't jump about.
    const int day = static_cast<int>(term.Unix() / 86400);
    return Ranked<WeeklyScoreData>(call, [&](const Account& account, const auto&) {
        // For residents the stored score is what they reach by the end of the term, and the row
        // shows a part of it. With 100,000 points, half of the term gone and a luck of 0.5 it is
        // 100,000 * 0.5 * (0.8 + 0.2) = 50,000.
        const TermScore& score = monthly ? account.monthly : account.weekly;
        if (!account.is_resident) return score.Of(term);
        // They play a little every day, and have better and worse times.
        return static_cast<int>(score.score * past * (0.8 + 0.4 * LuckOf(account.user_id, day)));
    });
}
std::string TermList(Call& call) { return OwnRange(call, TermRanking(call)); }
std::string TermRank(Call& call) {
    const Ptr<WeeklyScoreData> own = OwnRow(call, TermRanking(call));
    // A player may have no row, hence the check. The pass score belongs to the month and is left
    // out of the weekly rank.
    if (own && call.Get("type") == "monthly") own->pass_score = call.account.month_pass.Of(TeamMonth(Now()));
    return ToJson(own);
}

// Of equal scores the one that stands first in the list stays, since a later one has to be higher.
// Null if the player has no run under this key.
Ptr<TowerScore> BestOf(const Account& account, const std::string& key) {
    Ptr<TowerScore> best;
    for (const Ptr<TowerScore>& score : account.towers)
        if (score->ranking_key == key && (!best || score->score > best->score)) best = score;
    return best;
}
List<Ptr<InfinityScoreData>> TowerRanking(Call& call) {
    return Ranked<InfinityScoreData>(call, [&](const Account& account, InfinityScoreData& row) {
        const Ptr<TowerScore> best = BestOf(account, call.Get("ranking_key"));
        // Without a run under the key the score is 0 and the row keeps its default ranking_id and
        // agent.
        if (!best) return 0;
        row.ranking_id = best->ranking_id;
        if (best->agent) row.agent_id = best->agent->id;
        return best->score;
    });
}
std::string TowerList(Call& call) { return OwnRange(call, TowerRanking(call)); }
std::string TowerRank(Call& call) { return ToJson(OwnRow(call, TowerRanking(call))); }

std::string RegisterTower(Call& call) {
    constexpr int kKept = 100;
    CheckLength(call);
    const auto score = Make<TowerScore>(FromTexts<TowerScore>(call.data));
    // Set after the request was read, so that an id sent along is replaced. OwnTowerAgent finds
    // the run by it later.
    score->ranking_id = RandomCode(12);
    score->score = ScoreIn(score->turn, score->score);
    score->agent = Make<EntityAgent>(FromTexts<EntityAgent>(AgentTold(call.json)));
    List<Ptr<TowerScore>>& towers = call.account.towers;
    towers.push_back(score);
    // Highest first, and equal scores keep the order in which they came. OwnTowers reads its ranks
    // from this order.
    std::stable_sort(towers.begin(), towers.end(), [](const auto& a, const auto& b) { return a->score > b->score; });
    // The limit of 100 holds for the runs of all keys together. After sorting the lowest is at the
    // end, which may be the new run itself.
    if (towers.Count() > kKept) towers.pop_back();
    return ToJson(Texts{{"result", "OK"}});
}
std::string OwnTowers(Call& call) {
    List<Ptr<InfinityScoreData>> rows;
    for (const Ptr<TowerScore>& score : call.account.towers) {
        if (score->ranking_key != call.Get("ranking_key")) continue;
        const auto row = Make<InfinityScoreData>();
        row->ranking_id = score->ranking_id;
        row->user_id = call.account.user_id;
        row->name = call.account.nickname;
        row->agent_id = score->agent ? score->agent->id : AGENT_ID{};
        // The rank is the place among the rows of this key, taken before the row is added. It is
        // right because the list is sorted by score; equal scores get different ranks.
        row->rank = rows.Count() + 1;
        row->score = score->score;
        rows.push_back(row);
    }
    return ToJson(Range(call, rows, 0));
}

// The agent as it was then.
std::string AgentThen(Call& call, Account owner, const Ptr<TowerScore>& score) {
    // The owner is passed by value, so putting in the agent of the run and clearing the helpers
    // leaves the real account as it is.
    if (!score) return "null";
    owner.agent = score->agent;
    owner.helpers.clear();
    return ToJson(Shown(call, owner, 0));
}
std::string TowerAgent(Call& call) {
    // An unknown user gives "null", and so does one without a run under this key, by way of
    // AgentThen.
    const Ptr<const Account> owner = Look(call, call.Number("user_id"));
    return owner ? AgentThen(call, *owner, BestOf(*owner, call.Get("ranking_key"))) : "null";
}
std::string OwnTowerAgent(Call& call) {
    // Finds any kept run of the caller by its id, where TowerAgent shows the best run of somebody.
    for (const Ptr<TowerScore>& score : call.account.towers)
        if (score->ranking_id == call.Get("ranking_id")) return AgentThen(call, call.account, score);
    return "null";
}

}  // namespace

const List<monthly_mark_incentive_tblRow>& MonthMarks() {
    // The static keeps the table loaded, so the reference that goes out stays valid.
    static const auto kTable = LoadTable<monthly_mark_incentive_tbl>("Data/Setting/monthly_mark_incentive_tbl");
    return kTable->param;
}

Ptr<EntityScoreResult> CountBossScore(Call& call, int score) {
    // Boss scores go the same way as those of battles: CountScore fills in the totals, the next
    // marks and the incentives.
    const auto answer = Make<EntityScoreResult>();
    CountScore(call, score, score, *answer);
    return answer;
}
std::optional<UserQuestUnlockData> QuestsOf(Call& call) {
    const std::string save = call.server.Players().LoadSave(call.account);
    // Empty both without a save and with one whose quests can't be read. IsOpen then lets the
    // stage pass, while HasWonStory says no.
    return save.empty() ? std::nullopt : QuestsIn(save);
}

bool HasWonStory(Call& call, int stage_id) {
    const std::optional<UserQuestUnlockData> quests = QuestsOf(call);
    // One win more than IsOpen asks for: stage 13 is open with 2 wins in its area and won with 3.
    return quests && StoryProgress(*quests, stage_id).value_or(0) > (stage_id - 1) % kStages;
}

// Joins agents that still lie in the mail with those unlocked in the save. The set keeps an agent
// found in both places once.
std::set<int> AgentsOf(Call& call) {
    std::set<int> agents;
    for (const Ptr<EntityIncentive>& gift : call.account.mail)
        if (gift->kind == static_cast<int>(INCENTIVE_KIND::AGENT)) agents.insert(gift->data);
    const auto saved = SectionOf<SavedAgents>(call.server.Players().LoadSave(call.account), "m_AgentUnlockData");
    // The index is the agent's id, so empty places are skipped but still counted.
    for (int id = 0; saved && id < saved->_agents.Count(); ++id)
        if (const Ptr<SavedAgent>& agent = saved->_agents[id]; agent && agent->_is_lock <= 0) agents.insert(id);
    return agents;
}

int PowerOf(Call& call) {
    const auto record = SectionOf<UserAcvRecord>(call.server.Players().LoadSave(call.account), "m_AcvRecord");
    // Without a save or a readable record the power is 0.
    return record ? record->GetValue(ACV_KIND::MAX_TOTAL_STATUS) : 0;
}

const ActionTable& BattleActions() {
    // Paths of requests and what answers them. A new action of this kind needs an entry here to be
    // reached.
    static const ActionTable kActions{
        {"battles/battleresult", BattleResult},
        {"scoreterms/registscore", RegisterScores},
        {"scoreterms/getlist", TermList},
        {"scoreterms/getmyrank", TermRank},
        {"scorerankings/registscore", RegisterTower},
        {"scorerankings/getlist", TowerList},
        {"scorerankings/getmyrank", TowerRank},
        {"scorerankings/getmylist", OwnTowers},
        {"scorerankings/getagentstatus", TowerAgent},
        {"scorerankings/getpersonagentstatus", OwnTowerAgent},
    };
    return kActions;
}

}  // namespace zel
