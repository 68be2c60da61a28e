// Teams: who is in them, what they tell each other, and how they stand.
#include "net/messages/teams.h"
#include "actions.h"
#include "data/defs/tables/agents.h"
#include "net/messages/request.h"
#include "net/records/people.h"
#include "net/records/scores.h"

namespace zel {

namespace {

constexpr int kMostMembers = 30, kMostSubOwners = 2, kChatLines = 100, kAny = 2;
constexpr double kBar = 3600;  // seconds after leaving before another team can be joined

struct Team {
    RECORD(Team)
    EntityTeam data;  // without what depends on who looks
    List<int> members, sub_owners, requests;
    List<Ptr<EntityTeamChatLog>> chat;
    int chat_number = 0;
};
FIELDS(Team, data, members, sub_owners, requests, chat, chat_number)

void Store(Call& call, const Team& team) { call.server.Players().Store("team", team.data.team_id, ToJson(team)); }
std::optional<Team> FindTeam(Call& call, const std::string& id) {
    const std::string json = id.empty() ? "" : call.server.Players().Load("team", id);
    return json.empty() ? std::nullopt : FromJson<Team>(json);
}
std::vector<Ptr<const Team>> AllTeams(Call& call) { return call.server.Players().ReadAll<Team>("team"); }
Team Own(Call& call) {
    std::optional<Team> team = FindTeam(call, call.account.team_id);
    if (!team) throw Rejection{"BADCONDITION", "大部隊に所属していません"};
    return *std::move(team);
}
// Of which the caller is the owner, or at least a sub-owner.
Team Led(Call& call, bool sub_owner = false) {
    Team team = Own(call);
    const int me = call.account.user_id;
    if (team.data.owner_id != me && !(sub_owner && team.sub_owners.Contains(me)))
        throw Rejection{"BADCONDITION", "権限がありません"};
    return team;
}

// A month's points of a team; they make its rank, and with those of all months its level.
std::map<std::string, int> PointsOfTeams(Call& call) {
    const DateTime month = Month(Now());
    std::map<std::string, int> points;
    for (const Account& account : Everyone(call))
        if (!account.team_id.empty()) {
            int& team = points[account.team_id];
            team = Sum(team, account.team.Of(month));
        }
    return points;
}
using TeamRanking = List<Ptr<TeamScoreData>>;
TeamRanking Ranking(Call& call) {
    const std::map<std::string, int> points = PointsOfTeams(call);
    TeamRanking rows;
    for (const Ptr<const Team>& each : AllTeams(call)) {
        const Team& team = *each;
        const auto score = points.find(team.data.team_id);
        const auto row = Make<TeamScoreData>();
        row->team_id = team.data.team_id;
        row->agent_id = team.data.agent_id;
        row->team_name = team.data.team_name;
        row->member_count = team.members.Count();
        row->member_max = kMostMembers;
        row->score = score == points.end() ? 0 : score->second;
        if (row->score > 0) rows.push_back(row);
    }
    std::stable_sort(rows.begin(), rows.end(), [](const auto& a, const auto& b) { return a->score > b->score; });
    for (std::size_t i = 0; i < rows.size(); ++i) rows[i]->rank = static_cast<int>(i) + 1;
    return rows;
}
Ptr<TeamScoreData> RowOf(const TeamRanking& rows, const std::string& team_id) {
    for (const auto& row : rows)
        if (row->team_id == team_id) return row;
    return nullptr;
}

// As the caller sees it.
Ptr<EntityTeam> View(Call& call, const Team& team, const TeamRanking& ranking) {
    static const auto kLevels = LoadTable<team_lv_tbl>("Data/Arms/team_lv_tbl");
    const Account& me = call.account;
    const auto view = Make<EntityTeam>(team.data);
    const auto row = RowOf(ranking, team.data.team_id);
    view->member_count = team.members.Count();
    view->member_max = kMostMembers;
    view->ranking = row ? row->rank : 0;
    view->ranking_point = row ? row->score : 0;
    for (std::size_t i = 0; kLevels && i < kLevels->param.size() && kLevels->param[i]._accu <= view->exp; ++i)
        view->lv = static_cast<int>(i);
    view->is_owner = team.data.owner_id == me.user_id;
    view->is_sub_owner = team.sub_owners.Contains(me.user_id);
    view->is_requested = team.requests.Contains(me.user_id);
    view->request_count = team.requests.Count();
    view->has_request_entry = !team.requests.empty();
    if (me.team_id == team.data.team_id) {
        view->personal_point = me.team.Of(Month(Now()));
        view->first_view = view->ranking_incentive = true;
        const std::string seen = call.Get("chat_check_date");
        for (const auto& line : team.chat) view->chat_updated += !seen.empty() && Compact(line->created) > seen;
        view->has_new_chat = view->chat_updated > 0;
    }
    return view;
}

Ptr<EntityTeam> View(Call& call, const Team& team) { return View(call, team, Ranking(call)); }

void Say(Team& team, const Account* speaker, const std::string& message) {
    const auto line = Make<EntityTeamChatLog>();
    line->log_id = fmt::format("{:08}", ++team.chat_number);
    line->log_type = speaker ? 0 : 1;
    line->team_id = team.data.team_id;
    line->created = Now();
    line->message = message;
    if (speaker) {
        line->user_id = speaker->user_id;
        line->nickname = speaker->nickname;
        line->agent_id = static_cast<AGENT_ID>(std::max(speaker->chat_agent, 1));
    }
    if (team.chat.Count() >= kChatLines) team.chat.erase(team.chat.begin());
    team.chat.push_back(line);
}

void Join(Team& team, Account& player) {
    if (team.members.Count() >= kMostMembers) throw Rejection{"BADCONDITION", "大部隊の人数が上限に達しています"};
    if (!player.team_id.empty() && player.team_id != team.data.team_id)
        throw Rejection{"BADCONDITION", "すでに大部隊に所属しています"};
    team.requests.Remove(player.user_id);
    if (!team.members.Contains(player.user_id)) team.members.push_back(player.user_id);
    player.team_id = team.data.team_id;
    Say(team, nullptr, player.nickname + "が入隊しました");
}
void Leave(Call& call, Team& team, Account& player) {
    team.members.Remove(player.user_id);
    team.sub_owners.Remove(player.user_id);
    player.team_id.clear();
    player.team_left = Now();
    if (team.data.owner_id == player.user_id && !team.members.empty()) {
        const std::optional<Account> heir =
            Find(call, team.sub_owners.empty() ? team.members.front() : team.sub_owners.front());
        team.data.owner_id = heir ? heir->user_id : team.members.front();
        team.data.owner_name = heir ? heir->nickname : "";
    }
    Say(team, nullptr, player.nickname + "が脱退しました");
}

std::string CheckTeam(Call& call) {
    JsonResChunkCheckTeam answer;
    if (const std::optional<Team> team = FindTeam(call, call.account.team_id)) answer.my_team = View(call, *team);
    answer.team_info = Make<EntityTeamInfo>();
    answer.team_info->limit_time = static_cast<int>(kBar);
    answer.team_info->lock_time = call.account.team_left.AddSeconds(kBar);
    answer.team_info->is_lock = answer.team_info->lock_time > Now();
    answer.team_info->term_start = Month(Now());
    answer.team_info->term_end = Month(Month(Now()).AddDays(32));
    return ToJson(answer);
}

void Apply(Call& call, EntityTeam& data) {
    data.message = call.Get("message");
    data.recruit = call.Number("recruit");
    data.recruit_time = Now();
    data.policy_type = call.Number("policy_type");
    data.approval_type = call.Number("approval_type");
}
// It stands only once its founder has come in.
std::string CreateTeam(Call& call) {
    if (!call.account.team_id.empty()) throw Rejection{"BADCONDITION", "すでに大部隊に所属しています"};
    for (const Ptr<const Team>& old : AllTeams(call))
        if (old->members.empty() && old->data.owner_id == call.account.user_id)
            call.server.Players().Remove("team", old->data.team_id);
    Team team;
    team.data.team_id = RandomCode(10);
    team.data.team_name = call.Get("team_name");
    team.data.owner_id = call.account.user_id;
    team.data.owner_name = call.account.nickname;
    team.data.owner_code = call.account.online_id;
    if (const auto agent = Shown(call, call.account, 0)) team.data.agent_id = agent->id;
    Apply(call, team.data);
    Store(call, team);
    return ToJson(View(call, team));
}
std::string EntryOwner(Call& call) {
    for (const Ptr<const Team>& each : AllTeams(call)) {
        if (each->data.owner_id != call.account.user_id) continue;
        Team team = DeepCopy(*each);
        if (call.account.team_id != team.data.team_id) Join(team, call.account);
        Store(call, team);
        return ToJson(View(call, team));
    }
    throw Rejection{"BADCONDITION", "大部隊が見つかりません"};
}
std::string UpdateSetting(Call& call) {
    Team team = Led(call);
    Apply(call, team.data);
    Store(call, team);
    return ToJson(View(call, team));
}

Team Named(Call& call) {
    std::optional<Team> team = FindTeam(call, call.Get("team_id"));
    if (!team) throw Rejection{"BADCONDITION", "大部隊が見つかりません"};
    return *std::move(team);
}
std::string GetTeam(Call& call) {
    const std::optional<Team> team = FindTeam(call, call.Get("team_id"));
    return team ? ToJson(View(call, *team)) : "null";
}
std::string SearchTeam(Call& call) {
    const TeamRanking ranking = Ranking(call);
    List<Ptr<EntityTeam>> found;
    for (const Ptr<const Team>& each : AllTeams(call)) {
        const Team& team = *each;
        const EntityTeam& data = team.data;
        const auto fits = [&](const char* key, int value) {
            return call.Number(key) == kAny || call.Number(key) == value;
        };
        const std::string code = call.Get("owner_code");
        if (team.members.empty() || data.team_name.find(call.Get("team_name")) == std::string::npos) continue;
        if (!code.empty() && code != data.owner_code) continue;
        if (!fits("policy_type", data.policy_type) || !fits("approval_type", data.approval_type)) continue;
        if (call.Number("recommend") && (!data.recruit || team.members.Count() >= kMostMembers)) continue;
        found.push_back(View(call, team, ranking));
    }
    return ToJson(found);
}
std::string Members(Call& call) {
    const Team team = Named(call);
    List<Ptr<EntityTeamMember>> members;
    for (const Account& account : Everyone(call)) {
        if (!team.members.Contains(account.user_id)) continue;
        const auto member = Make<EntityTeamMember>();
        member->user_id = account.user_id;
        member->name = account.nickname;
        member->agent_id = GlimpseOf(account, 0).id;
        member->agent_id_2 = GlimpseOf(account, 1).id;
        member->good_count = account.goods;
        member->is_owner = team.data.owner_id == account.user_id;
        member->is_sub_owner = team.sub_owners.Contains(account.user_id);
        member->point = account.team.Of(Month(Now()));
        member->login_diff = static_cast<int>(Now().SecondsSince(account.last_seen) / 86400);
        members.push_back(member);
    }
    std::stable_sort(members.begin(), members.end(), [](const auto& a, const auto& b) { return a->point > b->point; });
    for (std::size_t i = 0; i < members.size(); ++i) members[i]->sort = static_cast<int>(i);
    return ToJson(members);
}
std::string Requests(Call& call) {
    const Team team = Own(call);
    List<Ptr<EntityTeamRequest>> requests;
    for (const int id : team.requests) {
        const std::optional<Account> player = Find(call, id);
        if (!player) continue;
        const auto request = Make<EntityTeamRequest>();
        const auto first = Shown(call, *player, 0), second = Shown(call, *player, 1);
        request->user_id = id;
        request->name = player->nickname;
        request->agent_id = first ? static_cast<int>(first->id) : 0;
        request->agent_id_2 = second ? static_cast<int>(second->id) : 0;
        request->power = first ? first->power : 0;
        request->good_count = player->goods;
        request->last_login = player->last_seen.Text("yyyy/MM/dd");
        requests.push_back(request);
    }
    return ToJson(requests);
}

std::string RequestTeam(Call& call) {
    Team team = Named(call);
    if (!team.requests.Contains(call.account.user_id)) team.requests.push_back(call.account.user_id);
    Store(call, team);
    return Text("OK");
}
std::string CancelRequest(Call& call) {
    Team team = Named(call);
    team.requests.Remove(call.account.user_id);
    Store(call, team);
    return Text("OK");
}
// Some teams take everybody.
std::string EntryTeam(Call& call) {
    Team team = Named(call);
    if (team.data.approval_type != 1) throw Rejection{"BADCONDITION", "入隊には承認が必要です"};
    Join(team, call.account);
    Store(call, team);
    return Text("OK");
}
std::string Optout(Call& call) {
    if (call.account.team_id.empty()) return Text("OK");  // the answer was lost on the way
    Team team = Own(call);
    Leave(call, team, call.account);
    if (team.members.empty())
        call.server.Players().Remove("team", team.data.team_id);
    else
        Store(call, team);
    return Text("OK");
}

Account Named(Call& call, const List<int>& among) {
    std::optional<Account> player = Find(call, call.Number("user_id"));
    if (!player || !among.Contains(player->user_id) || player->user_id == call.account.user_id)
        throw Rejection{"BADCONDITION", "ユーザーが見つかりません"};
    return *std::move(player);
}
std::string Approve(Call& call) {
    Team team = Led(call, true);
    Account player = Named(call, team.requests);
    Join(team, player);
    call.server.Players().Store(player);
    Store(call, team);
    return Text("OK");
}
std::string RemoveRequest(Call& call) {
    Team team = Led(call, true);
    team.requests.Remove(call.Number("user_id"));
    Store(call, team);
    return Text("OK");
}
std::string TransferOwner(Call& call) {
    Team team = Led(call);
    const Account player = Named(call, team.members);
    team.data.owner_id = player.user_id;
    team.data.owner_name = player.nickname;
    team.data.owner_code = player.online_id;
    team.sub_owners.Remove(player.user_id);
    Store(call, team);
    return Text("OK");
}
std::string AppointSubOwner(Call& call) {
    Team team = Led(call);
    const Account player = Named(call, team.members);
    if (team.sub_owners.Contains(player.user_id)) return Text("OK");
    if (team.sub_owners.Count() >= kMostSubOwners) return Text("SUB_OWNER_MAX");
    team.sub_owners.push_back(player.user_id);
    Store(call, team);
    return Text("OK");
}
std::string DismissSubOwner(Call& call) {
    Team team = Led(call);
    team.sub_owners.Remove(call.Number("user_id"));
    Store(call, team);
    return Text("OK");
}
std::string Unfrock(Call& call) {
    Team team = Led(call, true);
    Account player = Named(call, team.members);
    if (player.user_id == team.data.owner_id) throw Rejection{"BADCONDITION", "権限がありません"};
    Leave(call, team, player);
    call.server.Players().Store(player);
    Store(call, team);
    return Text("OK");
}

std::string Chat(Call& call) {
    List<Ptr<EntityTeamChatLog>> lines;
    if (const std::optional<Team> team = FindTeam(call, call.account.team_id))
        for (const auto& line : team->chat)
            if (line->log_id > call.Get("log_id")) lines.push_back(line);
    return ToJson(lines);
}
std::string AddChat(Call& call) {
    Team team = Own(call);
    Say(team, &call.account, call.Get("message"));
    Store(call, team);
    return Text("OK");
}
std::string ChangeChatAgent(Call& call) {
    call.account.chat_agent = call.Number("agent");
    return Text("OK");
}

// ---------------------------------------------------------------------------------------------------------- ranking

std::string RankingList(Call& call) {
    const auto rows = Ranking(call);
    const auto own = RowOf(rows, call.account.team_id);
    return ToJson(Range(call, rows, own ? own->rank : 0));
}
std::string OwnRank(Call& call) { return ToJson(RowOf(Ranking(call), call.account.team_id)); }
std::string RankingIncentives(Call&) {
    List<Ptr<TeamRankingIncentive>> list;
    static const auto kTable = LoadTable<team_rank_incentive_tbl>("Data/Setting/team_rank_incentive_tbl");
    for (const team_rank_incentive_tblRow& row : kTable ? kTable->param : List<team_rank_incentive_tblRow>())
        list.push_back(Make<TeamRankingIncentive>(
            TeamRankingIncentive{row._srank, row._erank, row._emblem, row._kind, row._data, row._count}));
    return ToJson(list);
}

}  // namespace

void LeaveTeam(Call& call) { Optout(call); }

int CountForTeam(Call& call, int points) {
    Team team = Own(call);
    team.data.exp = Sum(team.data.exp, points);
    Store(call, team);
    return PointsOfTeams(call)[team.data.team_id];
}

const ActionTable& TeamActions() {
    static const ActionTable kActions{
        {"teams/checkteam", CheckTeam},
        {"teams/createteam", CreateTeam},
        {"teams/entryownerteam", EntryOwner},
        {"teams/updateteamsetting", UpdateSetting},
        {"teams/getteam", GetTeam},
        {"teams/searchteam", SearchTeam},
        {"teams/getteammember", Members},
        {"teams/getrequestlist", Requests},
        {"teams/requestteam", RequestTeam},
        {"teams/cancelrequestteam", CancelRequest},
        {"teams/entryteam", EntryTeam},
        {"teams/optoutteam", Optout},
        {"teams/approvalrequestteam", Approve},
        {"teams/removerequestteam", RemoveRequest},
        {"teams/ownertransferteam", TransferOwner},
        {"teams/subownerappointteam", AppointSubOwner},
        {"teams/subownerdismissalteam", DismissSubOwner},
        {"teams/unfrockteam", Unfrock},
        {"teams/firstviewteam", Ok},
        {"teams/getteamchat", Chat},
        {"teams/addteamchat", AddChat},
        {"teams/getteamrankincentive", Empty<JsonResChunkGetTeamRankIncentive>},
        {"customers/changechatagent", ChangeChatAgent},
        {"teamrankings/getlist", RankingList},
        {"teamrankings/getmyrank", OwnRank},
        {"teamrankings/getincentivelist", RankingIncentives},
    };
    return kActions;
}

}  // namespace zel
