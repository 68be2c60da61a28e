// What the files about teams share.
//
//   teams.cpp       who is in them, who may do what, and what they tell each other
//   team_months.cpp points, levels, the ranking, and how a month of it ends
//   team_people.cpp the teams of those who are always there
#pragma once

#include <unordered_map>

#include "actions.h"
#include "data/defs/arms_skill_kind.h"
#include "net/records/people.h"
#include "net/records/scores.h"

namespace zel {

// A month of the ranking goes from the 1st at five in the morning to the next; its name is its first day.
inline DateTime TeamMonth(DateTime time) { return Month(time.AddSeconds(-5 * 3600)); }
inline DateTime BeginOf(DateTime month) { return month.AddSeconds(5 * 3600); }
inline DateTime EndOf(DateTime month) { return BeginOf(Month(month.AddDays(32))); }
// Whoever comes in its last week is too late for the month's rewards.
inline bool IsInTime(const Account& member, DateTime month) { return member.team_joined < EndOf(month).AddDays(-7); }

struct Team {
    RECORD(Team)
    EntityTeam data;                          // without what depends on who looks
    List<int> members, sub_owners, requests;  // members in the order of their coming
    Dictionary<int, int> points;              // of this month, by who made them; they stay when that one leaves
    List<int> refused;                        // residents who don't ask again
    List<Ptr<EntityTeamChatLog>> chat;
    int chat_number = 0;
};

// All teams and players as they stand now, for one request.
struct TeamLook {
    explicit TeamLook(Call& call, DateTime month = TeamMonth(Now()));
    People everyone;
    std::unordered_map<int, const Account*> by_number;
    std::vector<Ptr<const Team>> teams;

    const Account* Player(int user_id) const;           // null: there is none
    int PointsOf(const Team& team, int user_id) const;  // of this month, in that team
    int PointsOf(const Team& team) const;
    const List<Ptr<TeamScoreData>>& Ranking();             // of those with points, from the best one on
    Ptr<TeamScoreData> RowOf(const std::string& team_id);  // null: it has no points yet

  private:
    Call& m_Call;
    DateTime m_Month;
    bool m_IsRanked = false;
    List<Ptr<TeamScoreData>> m_Ranking;
};

void Store(Call& call, const Team& team);
std::optional<Team> FindTeam(Call& call, const std::string& id);

void Say(Team& team, const Account* speaker, const std::string& message);  // null: the server does
void Join(Call& call, Team& team, Account& player);                        // throws why not
bool IsRecruiting(const Team& team);
double BarOf(const Account& player);          // seconds until somebody who has left may join a team again
constexpr double kRecruits = 7 * 86400 + 60;  // seconds from a team's settings on; the first look still reads a week

// ---- Months and levels ----------------------------------------------------------------------------------------------

// Ends what is over. Each way to the teams begins with it. Gives the present month.
DateTime SettleMonths(Call& call);

int LevelOf(int exp);
int MostMembers(const Team& team);
// What the levels up to the team's own add to something.
int BonusOf(const Team& team, ARMS_SKILL_KIND kind);

std::string RankingList(Call& call);
std::string OwnRank(Call& call);
std::string RankingIncentives(Call& call);
std::string RankIncentive(Call& call);
void TellTeamPoints(const Account& member, DateTime month, EntityTeamInfo& info);  // for the exchange, by marks
void PayPassMarks(Call& call, List<Ptr<EntityIncentive>>* earned = nullptr);

// ---- Residents ------------------------------------------------------------------------------------------------------

void FormTeams(Call& call);                                               // once
int ResidentPoints(Call& call, const Account& resident, DateTime month);  // they come day by day
void LetResidentsAnswer(Call& call);  // whom the player asked, and those who ask the player
void KeepRecruiting(Call& call);

}  // namespace zel
