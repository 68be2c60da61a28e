// Those who are always there have teams, too, and some would like to join the player's.
#include "teams.h"

namespace zel {

// A plan takes the residents it names who have no team yet, so running this again forms nothing
// for a plan whose people all belong somewhere. The first one found, in the plan's order, leads.
void FormTeams(Call& call) {
    MoveIn(call);  // players' files can be older than they are
    for (const Ptr<ResidentTeam>& plan : call.server.content.teams) {
        Team team;
        team.data.team_id = RandomCode(10);
        team.data.team_name = plan->name;
        team.data.message = plan->message;
        team.data.policy_type = plan->policy_type;
        team.data.approval_type = plan->approval_type;
        team.data.exp = plan->exp;
        std::vector<int> people;
        for (const std::string& name : plan->members)
            for (const Account& account : Everyone(call))
                if (account.is_resident && account.nickname == name && account.team_id.empty()) {
                    people.push_back(account.user_id);
                    break;
                }
        if (people.empty()) continue;
        team.data.owner_id = people.front();
        for (const int id : people)
            Change(call, id, [&](Account& account) {
                team.members.push_back(id);
                account.team_id = team.data.team_id;
                // ResidentPoints counts from team_joined; with the present moment here, their
                // first month would leave out the days already gone.
                account.team_joined = BeginOf(TeamMonth(Now()));
            });
        team.data.recruit = 1;
        Say(team, nullptr, "大部隊が結成されました");
        Store(call, team);
    }
}

// A resident's points grow evenly over the month, from joining until now or the month's end. With
// 3000 for a 30-day month, joined 10 days in and asked 15 days in, it is 3000 * 5 / 30 = 500.
// Joining after that month gives a negative part, clamped to 0.
int ResidentPoints(Call& call, const Account& resident, DateTime month) {
    const int all = call.server.content.team_points.Get(resident.nickname);
    const DateTime from = std::max(BeginOf(month), resident.team_joined), to = std::min(Now(), EndOf(month));
    const double part = to.SecondsSince(from) / EndOf(month).SecondsSince(BeginOf(month));
    return static_cast<int>(all * std::clamp(part, 0.0, 1.0));
}

namespace {

bool IsLedByResident(Call& call, const Team& team) {
    const Ptr<const Account> owner = Look(call, team.data.owner_id);
    return owner && owner->is_resident;
}

// They look through their requests, if not at once.
void AnswerRequest(Call& call) {
    constexpr double kTheirTime = 60;
    Account& me = call.account;
    // Join would throw for a barred player and fail the whole call. The absolute value keeps a
    // team_asked far ahead of the clock from blocking the answer until then.
    if (std::abs(Now().SecondsSince(me.team_asked)) < kTheirTime || BarOf(me) > 0) return;
    for (const Ptr<const Team>& each : call.server.Players().ReadAll<Team>("team")) {
        if (!each->requests.Contains(me.user_id) || !IsLedByResident(call, *each)) continue;
        // A full team keeps the request, so it can be answered once there is room.
        if (each->members.Count() >= MostMembers(*each)) continue;
        Team team = DeepCopy(*each);
        Join(call, team, me);
        if (const auto owner = Look(call, team.data.owner_id))
            Say(team, owner.get(), "ようこそ！ これからよろしくね。");
        return Store(call, team);
    }
}

// One of them each day, as long as there are few.
void AskToJoin(Call& call) {
    constexpr int kMostResidents = 3;
    const std::optional<Team> found = FindTeam(call, call.account.team_id);
    if (!found || found->data.owner_id != call.account.user_id || !IsRecruiting(*found)) return;
    if (found->members.Count() >= MostMembers(*found)) return;
    std::vector<int> free;
    int near = 0;
    for (const Account& account : Everyone(call)) {
        if (!account.is_resident) continue;
        // One resident who came in today ends the search for today, whatever the others do.
        if (account.team_id == found->data.team_id && GameDay(account.team_joined) == GameDay(Now())) return;
        near += account.team_id == found->data.team_id || found->requests.Contains(account.user_id);
        if (account.team_id.empty() && BarOf(account) == 0) free.push_back(account.user_id);
    }
    if (free.empty() || near >= kMostResidents) return;
    // Whole days pick the resident, so the choice holds all day while the free ones stay the same.
    // Day 20000 with 7 free gives index 1, the next day index 2.
    const auto day = static_cast<std::size_t>(GameDay(Now()).SecondsSince(DateTime()) / 86400);
    const int id = free[day % free.size()];
    if (found->requests.Contains(id) || found->refused.Contains(id)) return;
    Team team = *found;
    if (team.data.approval_type == 1)
        Change(call, id, [&](Account& resident) { Join(call, team, resident); });
    else
        team.requests.push_back(id);
    Store(call, team);
}

}  // namespace

// Their doors are always open.
void KeepRecruiting(Call& call) {
    for (const Ptr<const Team>& each : call.server.Players().ReadAll<Team>("team")) {
        const DateTime end = Now().AddSeconds(kRecruits);
        // The end is moved only when that gains at least a day, which spares a Store for each team
        // on each call.
        if (end.SecondsSince(each->data.recruit_time) < 86400 || !IsLedByResident(call, *each)) continue;
        Team team = DeepCopy(*each);
        team.data.recruit = 1;
        team.data.recruit_time = end;
        Store(call, team);
    }
}

void LetResidentsAnswer(Call& call) {
    if (call.account.team_id.empty())
        AnswerRequest(call);
    else
        AskToJoin(call);
}

}  // namespace zel
