// Points of teams: the marks that members reach, the levels, the ranking, and how a month of it ends.
#include "data/defs/enums/quest.h"
#include "data/defs/tables/agents.h"
#include "data/defs/tables/rewards.h"
#include "net/messages/teams.h"
#include "net/records/account.h"
#include "ranking.h"
#include "teams.h"

namespace zel {

namespace {

// Counts the points that members earn for their team and turns them into marks, team levels, a
// ranking and the rewards at a month's end. Points enter through CountForTeam, which adds them to
// the member, to the team's points for the month and to its lasting exp, from which the level and
// its bonuses are worked out. No timer ends a month: SettleMonths compares the stored month with
// the clock, and the first call in a new month closes the old one. So code that adds points or
// shows the ranking calls it before it reads a team. Close ranks the teams, pays by place and
// leaves each active member a result that RankIncentive hands out.
constexpr const char *kMonths = "team_months", *kRewardTitle = "大部隊ランキング報酬";

// The one record that says how far the months are settled: now is the month being counted, closed
// keeps months from being paid again.
struct TeamMonths {
    RECORD(TeamMonths)
    DateTime now;
    List<DateTime> closed;  // the last ones that were paid
};
FIELDS(TeamMonths, now, closed)

const List<team_lv_tblRow>& Levels() {
    // Loaded at the first call and kept for good, so the reference stays valid. The row's index is
    // the level.
    static const auto kTable = LoadTable<team_lv_tbl>("Data/Arms/team_lv_tbl");
    return kTable->param;
}
const List<team_rank_incentive_tblRow>& PlaceRewards() {
    static const auto kTable = LoadTable<team_rank_incentive_tbl>("Data/Setting/team_rank_incentive_tbl");
    return kTable->param;
}
const auto& Marks() {
    static const auto kTable = LoadTable<team_mark_incentive_tbl>("Data/Setting/team_mark_incentive_tbl");
    return kTable->param;
}
// Gathers the rows of all sheets by id once; where an id comes twice, the later row wins. An
// unknown id gives null, which BonusOf passes over.
const skill_master_tblRow* Skill(int id) {
    static const auto kSkills = [] {
        std::unordered_map<int, skill_master_tblRow> skills;
        const auto table = LoadTable<skill_master_tbl>("Data/Arms/skill_master_tbl");
        for (const auto& sheet : table->sheets)
            for (const skill_master_tblRow& row : sheet.list) skills[row._id] = row;
        return skills;
    }();
    const auto skill = kSkills.find(id);
    return skill == kSkills.end() ? nullptr : &skill->second;
}

}  // namespace

// ---- Levels ---------------------------------------------------------------------------------------------------------

int LevelOf(int exp) {
    // Levels start at 1, and the loop looks one row ahead. With 100 in row 2 and 300 in row 3, an
    // exp of 250 gives level 2, and exactly 300 gives level 3. A row with no positive total ends
    // the climb, as does the table's end.
    int level = 1;
    while (level + 1 < Levels().Count()) {
        const int next = Levels()[static_cast<std::size_t>(level) + 1]._accu;
        if (next <= 0 || next > exp) break;
        ++level;
    }
    return level;
}

// Bonuses add up over the levels: each row from 0 to the team's own level counts, so a skill value
// is what that level adds, not the new total. Values of 2 at level 3 and 3 at level 5 give 5 at
// level 6.
int BonusOf(const Team& team, ARMS_SKILL_KIND kind) {
    int bonus = 0;
    const int level = LevelOf(team.data.exp);
    for (int i = 0; i <= level; ++i) {
        const team_lv_tblRow& row = Levels()[i];
        for (const int id : {row._skill_1, row._skill_2})
            if (const skill_master_tblRow* skill = Skill(id); skill && skill->_kind == static_cast<int>(kind))
                bonus += static_cast<int>(skill->_value);
    }
    return bonus;
}
int MostMembers(const Team& team) {
    constexpr int kAtFirst = 20;
    return kAtFirst + BonusOf(team, ARMS_SKILL_KIND::ADD_TEAM_MAX_MEMBER);
}
int TeamHelperCalls(Call& call) {
    const std::optional<Team> team = FindTeam(call, call.account.team_id);
    return team ? BonusOf(*team, ARMS_SKILL_KIND::TEAM_HELP_MAX) : 0;
}

// ---- Points ---------------------------------------------------------------------------------------------------------

void TellTeamPoints(const Account& member, DateTime month, EntityTeamInfo& info) {
    constexpr int kTeamPoints = 7303;
    for (const auto& mark : Marks()) {
        if (static_cast<INCENTIVE_KIND>(mark._kind) != INCENTIVE_KIND::ITEM || mark._data != kTeamPoints) continue;
        info.team_point_max += mark._count;
        if (mark._score <= member.team.Of(month)) info.team_point_current += mark._count;
    }
}

// A pass doubles the marks: also those that were reached before it was there.
void PayPassMarks(Call& call, List<Ptr<EntityIncentive>>* earned) {
    if (!PassOf(call)) return;
    Account& account = call.account;
    const DateTime month = TeamMonth(Now());
    const auto pay = [&](const auto& marks, const TermScore& reached, TermScore& paid, const char* title) {
        const int now = reached.Of(month), before = paid.Of(month);
        if (now <= before) return;
        for (const auto& mark : marks) {
            if (mark._score > now || mark._score <= before || !mark._p_kind) continue;
            const auto gift = account.Reward(title, mark._p_kind, mark._p_data, mark._p_count);
            if (earned) earned->push_back(gift);
        }
        // Noted even if no mark lay in between, so that the next call starts from this score.
        paid.Add(month, now - before);
    };
    pay(MonthMarks(), account.monthly, account.month_pass, "月間スコア到達報酬 (パス)");
    pay(Marks(), account.team, account.team_pass, "大部隊貢献pt到達報酬 (パス)");
}

TeamCount CountForTeam(Call& call, int points) {
    // Must come before FindTeam: closing a month stores changed teams, and a copy read earlier
    // would write the old month's points back.
    const DateTime month = SettleMonths(call);
    std::optional<Team> team = FindTeam(call, call.account.team_id);
    if (!team) return {};
    Account& account = call.account;
    TeamCount count;
    // The points are the team's for good. The member's own go along to another team, so that no mark pays twice.
    const int before = account.team.Of(month), level = LevelOf(team->data.exp);
    // The score and level from before are taken above this line; they are the lower ends for the
    // marks and for the level message below.
    account.team.Add(month, points);
    count.personal = account.team.score;
    int& made = team->points[account.user_id];
    made = Sum(made, points);
    team->data.exp = Sum(team->data.exp, points);
    // One message tells the level reached, even if the points were enough for several at once.
    if (const int now = LevelOf(team->data.exp); now > level)
        Say(*team, nullptr, fmt::format("大部隊のレベルが{}に上がりました！", now));
    Store(call, *team);
    count.next_mark = PassMarks(account, Marks(), before, account.team.score, "大部隊貢献pt到達報酬", count.earned);
    PayPassMarks(call, &count.earned);
    count.team = TeamLook(call).PointsOf(*team);
    return count;
}

// ---- The ranking ----------------------------------------------------------------------------------------------------

const List<Ptr<TeamScoreData>>& TeamLook::Ranking() {
    if (std::exchange(m_IsRanked, true)) return m_Ranking;
    for (const Ptr<const Team>& team : teams) {
        const int score = PointsOf(*team);
        if (score <= 0 || team->members.empty()) continue;
        const auto row = Make<TeamScoreData>();
        const Account* owner = Player(team->data.owner_id);
        row->team_id = team->data.team_id;
        row->agent_id = owner ? static_cast<AGENT_ID>(GlimpseOf(*owner, 0).id) : team->data.agent_id;
        row->team_name = team->data.team_name;
        row->team_rank = team->data.team_rank;
        row->member_count = team->members.Count();
        row->member_max = MostMembers(*team);
        row->score = score;
        m_Ranking.push_back(row);
    }
    // The sort is stable and places are counted by position: equal scores keep the order of teams
    // and still get different places. Scores of 300, 200 and 200 give 1, 2 and 3.
    std::ranges::stable_sort(m_Ranking, std::greater(), [](const Ptr<TeamScoreData>& row) { return row->score; });
    for (std::size_t i = 0; i < m_Ranking.size(); ++i) m_Ranking[i]->rank = static_cast<int>(i) + 1;
    return m_Ranking;
}
// Null means that the team has no place, or that there is no such team; callers must check.
Ptr<TeamScoreData> TeamLook::RowOf(const std::string& team_id) {
    for (const Ptr<TeamScoreData>& row : Ranking())
        if (row->team_id == team_id) return row;
    return nullptr;
}

std::string RankingList(Call& call) {
    SettleMonths(call);
    TeamLook look(call);
    const auto own = look.RowOf(call.account.team_id);
    return ToJson(Range(call, look.Ranking(), own ? own->rank : 0));
}
std::string OwnRank(Call& call) {
    SettleMonths(call);
    return ToJson(TeamLook(call).RowOf(call.account.team_id));
}
std::string RankingIncentives(Call&) {
    List<Ptr<TeamRankingIncentive>> list;
    for (const team_rank_incentive_tblRow& row : PlaceRewards())
        list.push_back(Make<TeamRankingIncentive>(
            TeamRankingIncentive{row._srank, row._erank, row._emblem, row._kind, row._data, row._count}));
    return ToJson(list);
}

// ---- A month's end --------------------------------------------------------------------------------------------------

namespace {

// Ends one month for all teams, with or without a place. Works on a copy of each team and stores
// it at the end of its turn.
void Close(Call& call, DateTime month) {
    // Closing March in April makes this true. Closing it in June makes it false: the message then
    // names the month, and gifts are still posted, but no result is left to be shown.
    const bool is_last = EndOf(month) == BeginOf(TeamMonth(Now()));  // else nobody has played since
    const std::string name = is_last ? "先月" : fmt::format("{}月", month.Split().month);
    TeamLook look(call, month);
    const List<Ptr<TeamScoreData>> ranking = look.Ranking();
    for (const Ptr<const Team>& each : look.teams) {
        Team team = DeepCopy(*each);
        // The first turn builds the ranking before any team is stored, so the changes made here
        // can't move a place.
        const auto row = look.RowOf(team.data.team_id);
        team.data.prev_ranking = row ? row->rank : 0;
        team.data.team_rank = 0;
        for (const int member : team.members)
            if (const Account* player = look.Player(member); player && player->is_resident)
                team.data.exp = Sum(team.data.exp, ResidentPoints(call, *player, month));
        // Only the month's points go; exp stays, and with it the level.
        team.points.Clear();
        List<Ptr<EntityIncentive>> gifts;
        for (const team_rank_incentive_tblRow& reward : PlaceRewards()) {
            // Both ends of the range belong to it, and several rows may fit one place, each giving
            // its own reward.
            if (!row || row->rank < reward._srank || row->rank > reward._erank) continue;
            constexpr int kEmblems = 8;
            // Turns the emblem's number around: 1 becomes 7 and 7 becomes 1. The 0 set above
            // remains for a team that no row fits.
            team.data.team_rank = kEmblems - reward._emblem;
            // Exp goes to the team itself and so never gets into the members' gifts.
            if (static_cast<INCENTIVE_KIND>(reward._kind) == INCENTIVE_KIND::TEAM_EXP) {
                team.data.exp = Sum(team.data.exp, reward._count);
                continue;
            }
            const auto gift = Make<EntityIncentive>();
            gift->title = kRewardTitle;
            gift->kind = reward._kind;
            gift->data = reward._data;
            gift->count = reward._count;
            gifts.push_back(gift);
        }
        if (row) {
            Say(team, nullptr, fmt::format("{}のランキングは{}位でした！", name, row->rank));
            for (const int member : team.members)
                Change(call, member, [&](Account& account) {
                    account.team_result = nullptr;  // of a month before, which nobody has seen
                    // Residents and members for whom IsInTime fails get neither gifts nor a
                    // result.
                    if (account.is_resident || !IsInTime(account, month)) return;
                    for (const Ptr<EntityIncentive>& gift : gifts) account.Post(*gift);
                    if (!is_last) return;
                    account.team_result = Make<TeamResult>();
                    account.team_result->rank = row->rank;
                    account.team_result->gifts = gifts;
                });
        }
        Store(call, team);
    }
}

}  // namespace

// Brings the months up to date and returns the current one. Usually the stored month matches and
// nothing is written. After a longer pause only the stored month is closed, not the empty ones
// since.
DateTime SettleMonths(Call& call) {
    const auto kept = call.server.Players().ReadAll<TeamMonths>(kMonths);
    const DateTime month = TeamMonth(Now());
    if (!kept.empty() && kept.front()->now == month) return month;
    TeamMonths months = kept.empty() ? TeamMonths() : *kept.front();
    const DateTime last = std::exchange(months.now, month);
    // The first one of all. What members have made so far is already their team's.
    if (kept.empty()) {
        for (const Ptr<const Team>& each : call.server.Players().ReadAll<Team>("team")) {
            Team team = DeepCopy(*each);
            for (const int member : team.members)
                if (const auto player = Look(call, member)) team.points[member] = player->team.Of(month);
            Store(call, team);
        }
        FormTeams(call);
    }
    // A clock that was ahead, or is set back, ends no month twice: its points count on.
    if (!kept.empty() && last < month && !months.closed.Contains(last)) {
        constexpr int kKept = 24;
        Close(call, last);
        months.closed.push_back(last);
        if (months.closed.Count() > kKept) months.closed.erase(months.closed.begin());
    }
    // Until this is stored, the record still shows the old month. Nothing called from Close may
    // therefore call SettleMonths, or it would begin the same closing again.
    call.server.Players().Store(kMonths, "now", ToJson(months));
    return month;
}

// Each member sees it once.
std::string RankIncentive(Call& call) {
    JsonResChunkGetTeamRankIncentive answer;
    if (const Ptr<TeamResult> result = std::exchange(call.account.team_result, nullptr)) {
        answer.rank = result->rank;
        answer.incentives = result->gifts;
    }
    return ToJson(answer);
}

}  // namespace zel
