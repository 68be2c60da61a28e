// Teams: who is in them, who may do what there, and what their members tell each other.
#include "teams.h"

#include "app/util/words.h"
#include "engine/widget/values.h"
#include "net/messages/request.h"
#include "net/messages/teams.h"

namespace zel {

FIELDS(Team, data, members, sub_owners, requests, points, refused, chat, chat_number)

namespace {

// kAny is a search filter's third value beside 0 and 1, and matches both. Choice does not accept
// it as a setting.
constexpr int kMostSubOwners = 2, kChatLines = 100, kAny = 2, kMostFound = 50;
constexpr int kLongestName = 15, kLongestMessage = 50, kLongestLine = 100;  // as the game's fields count
constexpr double kBar = 48 * 3600;  // seconds after leaving until another team can be joined

// It throws, so nothing after it runs, but what was stored before it stays stored. Checks
// therefore belong before the first Store.
[[noreturn]] void Refuse(const char* why) { throw Rejection{"BADCONDITION", why}; }

// The caller's team as a copy: changes to it are lost unless the caller stores it. SettleMonths
// goes first, so that the copy is not older than anything it writes.
Team Own(Call& call) {
    SettleMonths(call);
    std::optional<Team> team = FindTeam(call, call.account.team_id);
    if (!team) Refuse("大部隊に所属していません");
    return *std::move(team);
}
// A team without members is one whose founder has not come in yet; to others it does not exist.
Team Named(Call& call) {
    SettleMonths(call);
    std::optional<Team> team = FindTeam(call, call.Get("team_id"));
    if (!team || team->members.empty()) Refuse("大部隊が見つかりません");
    return *std::move(team);
}

// The order counts: Led and Ruled compare roles by it, so a new role must stand at its rank.
enum class Role { None, Member, SubOwner, Owner };
// Membership is asked first, so a founder who has not entered yet has no role, though owner_id
// already names them.
Role RoleOf(const Team& team, int user_id) {
    if (!team.members.Contains(user_id)) return Role::None;
    return team.data.owner_id == user_id       ? Role::Owner
           : team.sub_owners.Contains(user_id) ? Role::SubOwner
                                               : Role::Member;
}
// The gate for what only leaders may do. It throws below the given role, so what follows can rely
// on the caller being a member of at least that rank.
Team Led(Call& call, Role least) {
    Team team = Own(call);
    if (RoleOf(team, call.account.user_id) < least) Refuse("権限がありません");
    return team;
}

// Whoever asked may have left the game, or joined elsewhere.
bool Waits(const TeamLook& look, int user_id) {
    const Account* player = look.Player(user_id);
    return player && player->team_id.empty();
}

// What players write for others to read.
std::string Words(Call& call, const char* key, int longest, bool may_be_empty) {
    const std::string words = call.Get(key);
    // The unsigned type matters: as signed chars, the bytes of Japanese text in UTF-8 would be
    // negative and count as control signs.
    const auto is_sign = [](unsigned char c) { return c < ' ' || c == 127; };  // also a line's end
    if (ShowsNothing(words) && !may_be_empty) Refuse("文字が入力されていません");
    // UTF-16 units are counted, not bytes or letters. A sign outside the basic plane takes two, so
    // a message of 50 holds 25 of them.
    if (Utf16Length(words) > longest) Refuse("文字数が多すぎます");
    if (std::ranges::any_of(words, is_sign)) Refuse("使用出来ない文字が含まれています");
    // A forbidden word is found inside longer words too. The list must have no empty entry, as
    // find reports that one in every text.
    for (const std::string& word : call.server.content.forbidden_names)
        if (words.find(word) != words.npos) Refuse("使用出来ない言葉が含まれています");
    return words;
}
int Choice(Call& call, const char* key) {
    const int choice = call.Number(key);
    if (choice != 0 && choice != 1) Refuse("設定が正しくありません");
    return choice;
}

}  // namespace

// ---- Records --------------------------------------------------------------------------------------------------------

void Store(Call& call, const Team& team) { call.server.Players().Store("team", team.data.team_id, ToJson(team)); }
// Teams are searched one by one, and the match is copied deeply, as its chat lines are held by
// pointer. Callers can change the result without touching the shared record. A player without a
// team comes with an empty id and gets nothing.
std::optional<Team> FindTeam(Call& call, const std::string& id) {
    if (!id.empty())
        for (const Ptr<const Team>& team : call.server.Players().ReadAll<Team>("team"))
            if (team->data.team_id == id) return DeepCopy(*team);
    return {};
}

TeamLook::TeamLook(Call& call, DateTime month)
    : everyone(Everyone(call)), teams(call.server.Players().ReadAll<Team>("team")), m_Call(call), m_Month(month) {
    // These pointers lead into everyone, so that list must not be changed while the look is in
    // use.
    for (const Account& account : everyone) by_number[account.user_id] = &account;
}
// Null for somebody who has no account any more; teams can still list such a number.
const Account* TeamLook::Player(int user_id) const {
    const auto player = by_number.find(user_id);
    return player == by_number.end() ? nullptr : player->second;
}
int TeamLook::PointsOf(const Team& team, int user_id) const {
    const Account* player = Player(user_id);
    // The growing share counts only while the resident belongs to this team. Once they leave,
    // Leave has written it into team.points, and adding it again would count it twice.
    const bool is_resident = player && player->is_resident && player->team_id == team.data.team_id;
    return Sum(team.points.Get(user_id), is_resident ? ResidentPoints(m_Call, *player, m_Month) : 0);
}
// Those who left still count with what they made. If one who left made 300, a player 500 and a
// resident has a share of 200, the team has 1000. The first loop skips members because the second
// adds their recorded points.
int TeamLook::PointsOf(const Team& team) const {
    int points = 0;
    for (const auto& [user_id, made] : team.points)
        if (!team.members.Contains(user_id)) points = Sum(points, made);
    for (const int member : team.members) points = Sum(points, PointsOf(team, member));
    return points;
}

// Both are needed: the flag can still be set after the time has run out, and then the team is
// closed.
bool IsRecruiting(const Team& team) { return team.data.recruit && Now() < team.data.recruit_time; }

// As the caller sees it.
static Ptr<EntityTeam> View(Call& call, const Team& team, TeamLook& look) {
    const Account& me = call.account;
    // The view is a copy of the data, so what is filled in below never reaches the team's record.
    const auto view = Make<EntityTeam>(team.data);
    const auto row = look.RowOf(team.data.team_id);
    const Role role = RoleOf(team, me.user_id);
    // Players change their names and leaders.
    if (const Account* owner = look.Player(team.data.owner_id)) {
        view->owner_name = owner->nickname;
        view->owner_code = owner->online_id;
        view->agent_id = static_cast<AGENT_ID>(GlimpseOf(*owner, 0).id);
    }
    view->member_count = team.members.Count();
    view->member_max = MostMembers(team);
    // A team without a row in the ranking shows rank 0 and 0 points.
    view->ranking = row ? row->rank : 0;
    view->ranking_point = row ? row->score : 0;
    view->lv = LevelOf(team.data.exp);
    view->is_owner = role == Role::Owner;
    view->is_sub_owner = role == Role::SubOwner;
    view->is_requested = team.requests.Contains(me.user_id);
    // Only leaders learn of requests, and those of players who have meanwhile left or joined
    // elsewhere are not counted, just as Requests does not list them.
    if (role >= Role::SubOwner)
        for (const int player : team.requests) view->request_count += Waits(look, player);
    view->has_request_entry = view->request_count > 0;
    // Outsiders get no further: the rest is the caller's own standing and the team's chat.
    if (role == Role::None) return view;
    const DateTime month = TeamMonth(Now());
    view->personal_point = me.team.Of(month);
    view->pass_point = me.team_pass.Of(month);
    view->first_view = me.team_told;
    view->ranking_incentive = IsInTime(me, month);
    view->rank_changed = me.team_result != nullptr;
    // New is what has a higher number than the last one read, except the caller's own lines. The
    // padded ids turn back into numbers here, \"00000042\" into 42.
    for (const auto& line : team.chat)
        view->chat_updated += std::atoi(line->log_id.c_str()) > me.team_chat_read && line->user_id != me.user_id;
    view->has_new_chat = view->chat_updated > 0;
    return view;
}
static std::string ViewText(Call& call, const Team& team) {
    // The look is read afresh, so callers store their changes before they ask for this text.
    TeamLook look(call);
    return ToJson(View(call, team, look));
}

// The pointer leads to the data but shares ownership of the whole Team, which stays alive as long
// as the result is held. No copy is made, so it can only be read.
Ptr<const EntityTeam> TeamOf(Call& call, const Account& player) {
    if (!player.team_id.empty())
        for (const Ptr<const Team>& team : call.server.Players().ReadAll<Team>("team"))
            if (team->data.team_id == player.team_id) return Ptr<const EntityTeam>(team, &team->data);
    return nullptr;
}

// ---- Coming and going -----------------------------------------------------------------------------------------------

// Who speaks for a player.
static AGENT_ID VoiceOf(const Account& player) {
    const int agent = player.is_resident ? GlimpseOf(player, 0).id : player.chat_agent;
    // At least 1, so that a player with no agent chosen still gets a voice.
    return static_cast<AGENT_ID>(std::max(agent, 1));
}

// It only changes the team in hand; the caller has to store it. Without a speaker the line is a
// notice, of type 1.
void Say(Team& team, const Account* speaker, const std::string& message) {
    const auto line = Make<EntityTeamChatLog>();
    // The zeros let Chat compare ids as text: \"00000009\" stands before \"00000010\", while \"9\"
    // would stand after \"10\". The number goes on when old lines are dropped, so no id comes
    // twice.
    line->log_id = fmt::format("{:08}", ++team.chat_number);
    line->log_type = speaker ? 0 : 1;
    line->team_id = team.data.team_id;
    line->created = Now();
    line->message = message;
    if (speaker) {
        line->user_id = speaker->user_id;
        line->nickname = speaker->nickname;
        line->agent_id = VoiceOf(*speaker);
    }
    if (team.chat.Count() >= kChatLines) team.chat.erase(team.chat.begin());
    team.chat.push_back(line);
}

// The seconds still to wait, 0 when free. Who left 47 hours ago waits 3600 more. Who never left
// has the default time, and a time of leaving that lies ahead of the clock does not bar either.
double BarOf(const Account& player) {
    const double since = Now().SecondsSince(player.team_left);
    return player.team_left != DateTime() && since >= 0 ? std::max(kBar - since, 0.0) : 0;
}
// It throws if the player may not come in. is_self only chooses the words, since the one who reads
// them may be a leader letting somebody else in.
static void CheckFree(const Account& player, bool is_self) {
    if (!player.team_id.empty())
        Refuse(is_self ? "すでに大部隊に所属しています" : "相手はすでに大部隊に所属しています");
    if (BarOf(player) > 0)
        Refuse(is_self ? "大部隊脱退後は一時的に\n結成または参加ができません"
                       : "相手は大部隊を脱退したばかりのため\nまだ加入できません");
}

// Nobody can wait for one team while they come into another.
static void Withdraw(Call& call, int user_id, const std::string& but_from) {
    for (const Ptr<const Team>& each : call.server.Players().ReadAll<Team>("team")) {
        // The team in but_from is skipped because the caller holds a copy of it and stores that
        // later, which would overwrite a change made here.
        if (each->data.team_id == but_from || !each->requests.Contains(user_id)) continue;
        Team other = DeepCopy(*each);
        other.requests.Remove(user_id);
        Store(call, other);
    }
}

// All checks stand before Withdraw, which stores other teams at once; a refusal after it would
// lose the player's requests for nothing. The team and the player are changed only in memory, so
// callers store the team, and also the player if it is not the caller's own account.
void Join(Call& call, Team& team, Account& player) {
    CheckFree(player, player.user_id == call.account.user_id);
    if (team.members.Count() >= MostMembers(team)) Refuse("大部隊の人数が上限に達しています");
    Withdraw(call, player.user_id, team.data.team_id);
    team.requests.Remove(player.user_id);
    team.members.push_back(player.user_id);
    player.team_id = team.data.team_id;
    player.team_joined = Now();
    if (player.online_id.empty()) player.online_id = RandomCode(9);  // leaders are found by it
    player.team_told = false;
    player.team_result = nullptr;
    Say(team, nullptr, player.nickname + "が加入しました");
    // Taken after Say, so the notice of their own coming counts as read, along with all that was
    // said before.
    player.team_chat_read = team.chat_number;
}

// It does not set team_left: only Optout does, so whoever is sent away by Unfrock may join another
// team at once. As with Join, storing is left to the caller.
static void Leave(Call& call, Team& team, Account& player) {
    if (player.is_resident) {  // what came day by day stays, as it is now
        // The entry starts at 0 if there is none. A resident who comes back gets a new
        // team_joined, so the later share begins there and adds to this sum without overlap.
        int& made = team.points[player.user_id];
        made = Sum(made, ResidentPoints(call, player, TeamMonth(Now())));
    }
    team.members.Remove(player.user_id);
    team.sub_owners.Remove(player.user_id);
    player.team_id.clear();
    player.team_result = nullptr;
    Say(team, nullptr, player.nickname + "が脱退しました");
    // Only a leader who leaves others behind needs an heir. An empty team is left for StoreOrEnd
    // to remove.
    if (team.data.owner_id != player.user_id || team.members.empty()) return;
    // A sub-owner takes over, or who has been there longest; those whom the server plays only when nobody else is left.
    const TeamLook look(call);
    int heir = team.members.front(), best = -1;
    for (const int member : team.members) {
        const Account* candidate = look.Player(member);
        // A player who is sub-owner claims 3, another player 2, a resident who is sub-owner 1,
        // another resident 0, and a member without an account -1. Only a higher claim replaces the
        // best, so among equals the earlier member wins, as Join adds at the end.
        const int claim = candidate ? 2 * !candidate->is_resident + team.sub_owners.Contains(member) : -1;
        if (claim > best) best = claim, heir = member;
    }
    team.data.owner_id = heir;
    // The leader is not kept among the sub-owners, where they would take one of the two places.
    team.sub_owners.Remove(heir);
    if (const Account* owner = look.Player(heir)) Say(team, nullptr, owner->nickname + "が司令官になりました");
}

static void StoreOrEnd(Call& call, const Team& team) {
    if (team.members.empty())
        call.server.Players().Remove("team", team.data.team_id);
    else
        Store(call, team);
}

namespace {

std::string CheckTeam(Call& call) {
    const DateTime month = SettleMonths(call);
    Account& me = call.account;
    // An account that has come back from an older copy may know of another team than the one that lists its player.
    me.team_id.clear();
    // The teams' member lists decide, and the account follows them. This has to come before the
    // steps below, which go by team_id.
    for (const Ptr<const Team>& team : call.server.Players().ReadAll<Team>("team"))
        if (team->members.Contains(me.user_id)) me.team_id = team->data.team_id;
    KeepRecruiting(call);
    LetResidentsAnswer(call);
    PayPassMarks(call);
    JsonResChunkCheckTeam answer;
    // Looked up only now, since LetResidentsAnswer may just have brought the player into a team or
    // changed the one they lead.
    if (const std::optional<Team> team = FindTeam(call, me.team_id)) {
        TeamLook look(call);
        answer.my_team = View(call, *team, look);
    }
    answer.team_info = Make<EntityTeamInfo>();
    answer.team_info->limit_time = static_cast<int>(kBar);
    // With no bar left this is simply the present, and is_lock is false.
    answer.team_info->lock_time = Now().AddSeconds(BarOf(me));
    answer.team_info->is_lock = me.team_id.empty() && BarOf(me) > 0;
    answer.team_info->term_start = BeginOf(month);
    answer.team_info->term_end = EndOf(month);
    TellTeamPoints(me, month, *answer.team_info);
    return ToJson(answer);
}

// Words and Choice throw on bad input, perhaps after some fields are set. Callers therefore pass a
// team not stored yet, so a refusal leaves the record as it was.
void Apply(Call& call, EntityTeam& data) {
    data.message = Words(call, "message", kLongestMessage, true);
    data.recruit = Choice(call, "recruit");
    // Each save of the settings starts the recruiting time anew.
    data.recruit_time = Now().AddSeconds(kRecruits);
    data.policy_type = Choice(call, "policy_type");
    data.approval_type = Choice(call, "approval_type");
}
// It stands only once its founder has come in.
std::string CreateTeam(Call& call) {
    SettleMonths(call);
    CheckFree(call.account, true);
    Team team;
    team.data.team_name = Words(call, "team_name", kLongestName, false);
    Apply(call, team.data);
    // An earlier team that the same founder never entered is dropped, or EntryOwner might find it
    // instead of the new one. By now the new texts have passed, so a refused name does not cost
    // the old team.
    for (const Ptr<const Team>& old : call.server.Players().ReadAll<Team>("team"))
        if (old->members.empty() && old->data.owner_id == call.account.user_id)
            call.server.Players().Remove("team", std::string(old->data.team_id));
    team.data.team_id = RandomCode(10);
    // The founder is owner but not yet a member. Until EntryOwner brings them in, Named and
    // SearchTeam pass the team over.
    team.data.owner_id = call.account.user_id;
    Withdraw(call, call.account.user_id, team.data.team_id);  // or somebody lets them in before their own team stands
    Store(call, team);
    return ViewText(call, team);
}
std::string EntryOwner(Call& call) {
    SettleMonths(call);
    for (const Ptr<const Team>& each : call.server.Players().ReadAll<Team>("team")) {
        // The team is found by its owner, not by an id from the request.
        if (each->data.owner_id != call.account.user_id) continue;
        Team team = DeepCopy(*each);
        // A repeated call just shows the team again. Otherwise Join applies its usual checks, so a
        // founder who has entered another team meanwhile is refused.
        if (!team.members.Contains(call.account.user_id)) {
            Join(call, team, call.account);
            Store(call, team);
        }
        return ViewText(call, team);
    }
    Refuse("大部隊が見つかりません");
}
std::string UpdateSetting(Call& call) {
    // Sub-owners may change the settings too. The name is not among them; it is set only in
    // CreateTeam.
    Team team = Led(call, Role::SubOwner);
    Apply(call, team.data);
    Store(call, team);
    return ViewText(call, team);
}

// ---- Finding one ----------------------------------------------------------------------------------------------------

std::string GetTeam(Call& call) {
    SettleMonths(call);
    const std::optional<Team> team = FindTeam(call, call.Get("team_id"));
    // An unknown team is no error here: the answer is a JSON null instead of a refusal.
    return team && !team->members.empty() ? ViewText(call, *team) : "null";
}

std::string SearchTeam(Call& call) {
    SettleMonths(call);
    // This goes before the look is made, so that the look reads the renewed times.
    KeepRecruiting(call);
    TeamLook look(call);
    const std::string name = call.Get("team_name"), code = TypedCode(call.Get("owner_code"));
    const bool recommends = call.Number("recommend") != 0;
    // A filter of 2 lets both settings through; 0 or 1 must match exactly.
    const auto fits = [&](const char* key, int value) { return call.Number(key) == kAny || call.Number(key) == value; };
    List<Ptr<EntityTeam>> found;
    for (const Ptr<const Team>& team : look.teams) {
        const EntityTeam& data = team->data;
        const Account* owner = look.Player(data.owner_id);
        if (team->members.empty() || data.team_name.find(name) == std::string::npos) continue;
        if (!code.empty() && (!owner || owner->online_id != code)) continue;
        if (!fits("policy_type", data.policy_type) || !fits("approval_type", data.approval_type)) continue;
        // A recommended team must be open and have room. One the caller has already asked stays in
        // the list even when it is closed or full.
        const bool has_room = IsRecruiting(*team) && team->members.Count() < MostMembers(*team);
        if (recommends && !has_room && !team->requests.Contains(call.account.user_id)) continue;
        found.push_back(View(call, *team, look));
        // The limit applies before sorting, so the order below holds among the first 50 that fit,
        // not among all teams.
        if (found.Count() >= kMostFound) break;
    }
    // Where one can come in at once stands first.
    std::ranges::stable_sort(found, std::greater(), [](const Ptr<EntityTeam>& team) { return team->approval_type; });
    return ToJson(found);
}

std::string RequestTeam(Call& call) {
    Team team = Named(call);
    CheckFree(call.account, true);
    // Asking twice is answered like the first time, even if the team has closed since, and adds no
    // second entry.
    if (team.requests.Contains(call.account.user_id)) return Text("OK");
    if (!IsRecruiting(team)) Refuse("この大部隊は現在募集していません");
    if (team.members.Count() >= MostMembers(team)) Refuse("大部隊の人数が上限に達しています");
    team.requests.push_back(call.account.user_id);
    // AnswerRequest counts its minute from here. Other teams may be asked as well; Join withdraws
    // those requests once one lets the player in.
    call.account.team_asked = Now();
    Store(call, team);
    return Text("OK");
}
std::string CancelRequest(Call& call) {
    Team team = Named(call);
    if (!call.account.team_id.empty()) Refuse("申請はすでに承認されています");  // here or elsewhere
    if (!team.requests.Remove(call.account.user_id)) return Text("OK");
    Store(call, team);
    return Text("OK");
}
// Some teams take everybody.
std::string EntryTeam(Call& call) {
    Team team = Named(call);
    if (team.members.Contains(call.account.user_id)) return Text("OK");
    // A setting of 1 means anybody may enter without being approved. Room and the bar after
    // leaving are checked in Join.
    if (team.data.approval_type != 1) Refuse("加入には承認が必要です");
    if (!IsRecruiting(team)) Refuse("この大部隊は現在募集していません");
    Join(call, team, call.account);
    Store(call, team);
    return Text("OK");
}
std::string Optout(Call& call) {
    if (call.account.team_id.empty()) return Text("OK");
    Team team = Own(call);
    Leave(call, team, call.account);
    // Here the 48 hours begin. A last member's leaving empties the team, and StoreOrEnd then
    // removes it.
    call.account.team_left = Now();
    StoreOrEnd(call, team);
    return Text("OK");
}

// ---- Members --------------------------------------------------------------------------------------------------------

std::string Members(Call& call) {
    SettleMonths(call);
    const std::optional<Team> team = FindTeam(call, call.Get("team_id"));
    if (!team) return "[]";
    const TeamLook look(call);
    List<Ptr<EntityTeamMember>> members;
    for (const int id : team->members) {
        const Account* player = look.Player(id);
        // Such a member is left out of the list but still counts in member_count and takes up a
        // place.
        if (!player) continue;
        const auto member = Make<EntityTeamMember>();
        member->user_id = id;
        member->name = player->nickname;
        member->agent_id = GlimpseOf(*player, 0).id;
        member->agent_id_2 = GlimpseOf(*player, 1).id;
        member->good_count = player->goods;
        member->is_owner = team->data.owner_id == id;
        member->is_sub_owner = team->sub_owners.Contains(id);
        member->point = look.PointsOf(*team, id);
        // Residents are never away. For players whole days count, so 47 hours give 1, and a time
        // ahead of the clock gives 0.
        const double away = player->is_resident ? 0 : Now().SecondsSince(player->last_seen);
        member->login_diff = std::max(static_cast<int>(away / 86400), 0);
        members.push_back(member);
    }
    // Most points first; equals stay in the order in which they joined. The sort numbers are given
    // afterwards, as they are the places in this order.
    std::ranges::stable_sort(members, std::greater(), [](const auto& member) { return member->point; });
    for (std::size_t i = 0; i < members.size(); ++i) members[i]->sort = static_cast<int>(i);
    return ToJson(members);
}

std::string Requests(Call& call) {
    const Team team = Led(call, Role::SubOwner);
    const TeamLook look(call);
    List<Ptr<EntityTeamRequest>> requests;
    for (const int id : team.requests) {
        // Waits is true only for somebody with an account, so Player gives no null below.
        if (!Waits(look, id)) continue;
        const Account& player = *look.Player(id);
        const auto request = Make<EntityTeamRequest>();
        request->user_id = id;
        request->name = player.nickname;
        request->agent_id = GlimpseOf(player, 0).id;
        request->agent_id_2 = GlimpseOf(player, 1).id;
        request->power = GlimpseOf(player, 0).power;
        request->good_count = player.goods;
        request->last_login = (player.is_resident ? Now() : player.last_seen).Text("yyyy/MM/dd");
        requests.push_back(request);
    }
    return ToJson(requests);
}

std::string Approve(Call& call) {
    Team team = Led(call, Role::SubOwner);
    // The player is a copy besides the team, and Join changes both, so both are stored. Whether
    // the team still recruits is not asked: who applied in time can be let in later.
    std::optional<Account> player = Find(call, call.Number("user_id"));
    if (!player || !team.requests.Contains(player->user_id)) Refuse("加入申請は取り消されました");
    Join(call, team, *player);
    call.server.Players().Store(*player);
    Store(call, team);
    return Text("OK");
}
std::string RemoveRequest(Call& call) {
    Team team = Led(call, Role::SubOwner);
    const int id = call.Number("user_id");
    if (!team.requests.Remove(id)) return Text("OK");
    // A resident turned away is remembered, and AskToJoin does not send them to this team again. A
    // player is not, and may ask once more.
    if (const auto player = Look(call, id); player && player->is_resident) team.refused.push_back(id);
    Store(call, team);
    return Text("OK");
}

// Another member whom the caller may rule: somebody of a lower role.
Account Ruled(Call& call, const Team& team) {
    std::optional<Account> player = Find(call, call.Number("user_id"));
    // An unknown player becomes 0, which must not be a member's number; the refusal below then
    // keeps the empty optional from being read.
    const int id = player ? player->user_id : 0;
    if (!team.members.Contains(id)) Refuse("このメンバーは、もう大部隊にいません");
    // Equal roles are refused too, so nobody rules themselves, and a sub-owner cannot send away
    // another. Owner over sub-owner is 3 against 2 and passes.
    if (RoleOf(team, call.account.user_id) <= RoleOf(team, id)) Refuse("権限がありません");
    return *std::move(player);
}
std::string TransferOwner(Call& call) {
    Team team = Led(call, Role::Owner);
    const Account player = Ruled(call, team);
    // The former leader becomes a plain member, as they are not among the sub-owners. Only the
    // team changes, so the player's account needs no storing.
    team.data.owner_id = player.user_id;
    team.sub_owners.Remove(player.user_id);
    Say(team, nullptr, player.nickname + "が司令官になりました");
    Store(call, team);
    return Text("OK");
}
std::string AppointSubOwner(Call& call) {
    Team team = Led(call, Role::Owner);
    const int id = Ruled(call, team).user_id;
    if (team.sub_owners.Contains(id)) return Text("OK");
    // A full count is told by a text of its own, not by a refusal; appointing somebody twice is
    // simply OK.
    if (team.sub_owners.Count() >= kMostSubOwners) return Text("SUB_OWNER_MAX");
    team.sub_owners.push_back(id);
    Store(call, team);
    return Text("OK");
}
std::string DismissSubOwner(Call& call) {
    Team team = Led(call, Role::Owner);
    // Only a real change is stored; dismissing a member who is no sub-owner changes nothing.
    if (team.sub_owners.Remove(Ruled(call, team).user_id)) Store(call, team);
    return Text("OK");
}
std::string Unfrock(Call& call) {
    Team team = Led(call, Role::SubOwner);
    Account player = Ruled(call, team);
    Leave(call, team, player);
    if (player.is_resident) team.refused.push_back(player.user_id);
    call.server.Players().Store(player);
    // A plain Store is enough: the caller is a member and outranks the one who goes, so the team
    // is not empty.
    Store(call, team);
    return Text("OK");
}

// ---- The chat -------------------------------------------------------------------------------------------------------

// Only who looks at the chat asks for it: what they get they have read.
std::string Chat(Call& call) {
    List<Ptr<EntityTeamChatLog>> lines;
    if (const std::optional<Team> team = FindTeam(call, call.account.team_id)) {
        const std::string last = call.Get("log_id");
        for (const auto& line : team->chat)
            if (line->log_id > last) lines.push_back(line);
        // All counts as read, even if no line is new, so has_new_chat goes out in the next view.
        call.account.team_chat_read = team->chat_number;
    }
    if (lines.empty()) return "[]";
    // Made only when there is something to show, as it reads all accounts and teams.
    const TeamLook look(call);
    for (const auto& line : lines)  // also what was said before shows who speaks now
        if (const Account* speaker = look.Player(line->user_id)) line->agent_id = VoiceOf(*speaker);
    return ToJson(lines);
}
std::string AddChat(Call& call) {
    Team team = Own(call);
    // The speaker's account gives the line its name and voice. The message is checked before Say
    // runs, so a refused one uses up no number.
    Say(team, &call.account, Words(call, "message", kLongestLine, false));
    Store(call, team);
    return Text("OK");
}
std::string ChangeChatAgent(Call& call) {
    const int agent = call.Number("agent");
    if (!IsAgent(agent)) Refuse("このエージェントは選べません");
    // Chat looks up the voice anew for each line, so this changes how the player's older lines
    // appear as well.
    call.account.chat_agent = agent;
    return Text("OK");
}
std::string FirstView(Call& call) {
    // Join clears this, so each new team starts untold.
    call.account.team_told = true;
    return Text("OK");
}

}  // namespace

// Before a player is deleted.
void LeaveTeam(Call& call) {
    for (const Ptr<const Team>& each : call.server.Players().ReadAll<Team>("team")) {
        const int me = call.account.user_id;
        // Owning counts beside membership and requests, since a founder who never entered is in
        // neither list and their team would stay behind.
        if (!each->members.Contains(me) && !each->requests.Contains(me) && each->data.owner_id != me) continue;
        Team team = DeepCopy(*each);
        team.requests.Remove(me);
        // Leave also names an heir if the player led. A team left without members is then removed,
        // one that was only asked is stored without the request.
        if (team.members.Contains(me)) Leave(call, team, call.account);
        StoreOrEnd(call, team);
    }
}

const ActionTable& TeamActions() {
    // Built at the first call and kept for good, so the reference stays valid. Each key is paired
    // with the function that answers it with a text.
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
        {"teams/firstviewteam", FirstView},
        {"teams/getteamchat", Chat},
        {"teams/addteamchat", AddChat},
        {"teams/getteamrankincentive", RankIncentive},
        {"customers/changechatagent", ChangeChatAgent},
        {"teamrankings/getlist", RankingList},
        {"teamrankings/getmyrank", OwnRank},
        {"teamrankings/getincentivelist", RankingIncentives},
    };
    return kActions;
}

}  // namespace zel
