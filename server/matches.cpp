// Matches: runs in the tower without an end, each against what another player has reached there.
#include "actions.h"
#include "net/messages/rankings.h"
#include "net/messages/request.h"

namespace zel {

namespace {

constexpr int kBattles = 5, kChanges = 3, kOpponents = 3, kWon = 10;

int BestRun(const Account& player) {
    int best = 0;
    for (const Ptr<TowerScore>& run : player.towers)
        if (run->ranking_key == "tower_1") best = std::max(best, run->score);
    return best;
}

// Those who came nearest to the player's own best. Each change brings others, as long as there are some, and then those
// who aren't beaten yet; they stay as they are until then, however far anybody gets meanwhile.
void FindOpponents(Call& call) {
    Account& account = call.account;
    const People everyone = Everyone(call);
    const int own = BestRun(account);
    List<Ptr<EntityMatchUser>> others;
    for (const Account& other : everyone) {
        const int best = BestRun(other);
        if (best < 1 || other.user_id == account.user_id) continue;
        others.push_back(Make<EntityMatchUser>());
        others.back()->user_id = std::to_string(other.user_id);
        others.back()->nickname = other.nickname;
        others.back()->score = best;
    }
    std::ranges::stable_sort(others, {}, [&](const auto& user) {
        return std::tuple(account.match_beaten.Contains(user->user_id), account.match_met.Contains(user->user_id),
                          std::abs(user->score - own));
    });
    if (others.Count() > kOpponents) others.resize(kOpponents);
    account.match_opponents = others;
    for (const auto& user : others) account.match_met.push_back(user->user_id);
    std::ranges::stable_sort(account.match_opponents, {}, [](const auto& user) { return user->score; });
}
// A start without a battle costs nothing: the program ended before, or the player had given up waiting, and is fighting
// somebody else as it comes.
void DropStart(Account& account) {
    ++account.match_battles;
    account.match_running = std::exchange(account.match_before, nullptr);
    account.is_match_saved = true;
}
void BeginDay(Call& call) {
    Account& account = call.account;
    if (account.match_day == GameDay(Now()) && !account.match_opponents.empty()) return;
    account.match_day = GameDay(Now());
    account.match_battles = kBattles;
    account.match_changes = kChanges;
    account.match_beaten.clear();
    account.match_met.clear();
    FindOpponents(call);
}
Ptr<EntityMatchUser> Opponent(Call& call) {
    for (const Ptr<EntityMatchUser>& user : call.account.match_opponents)
        if (user->user_id == call.Get("user_id")) return user;
    return nullptr;
}

std::string Data(Call& call) {
    if (call.account.match_running && !call.account.is_match_saved) DropStart(call.account);
    BeginDay(call);
    const Account& account = call.account;
    JsonResMatchEntry entry;
    entry.open_status = call.server.content.match_status;
    entry.next_match_time = GameDay(Now()).AddDays(1).AddSeconds(5 * 3600);
    entry.point = account.match_point;
    entry.last_battle_count = account.match_battles;
    entry.last_match_change = account.match_changes;
    for (const Ptr<EntityMatchUser>& opponent : account.match_opponents) {
        entry.phase_match_user.push_back(Make<EntityMatchUser>(*opponent));
        entry.phase_match_user.back()->status = account.match_beaten.Contains(opponent->user_id);
    }
    return ToJson(entry);
}
std::string Change(Call& call) {
    BeginDay(call);
    if (call.account.match_changes < 1) throw Rejection{"BADCONDITION", "対戦相手をこれ以上更新できません"};
    --call.account.match_changes;
    FindOpponents(call);
    return ToJson(Texts{{"result", "OK"}});
}

std::string Begin(Call& call) {
    BeginDay(call);
    Account& account = call.account;
    const Ptr<EntityMatchUser> opponent = Opponent(call);
    if (call.server.content.match_status != 1 || !opponent || account.match_beaten.Contains(opponent->user_id))
        throw Rejection{"BADCONDITION", "この相手とは対戦できません"};
    if (account.match_battles < 1) throw Rejection{"BADCONDITION", "本日の挑戦回数が残っていません"};
    --account.match_battles;
    account.match_before = std::exchange(account.match_running, opponent);
    account.is_match_saved = false;
    return ToJson(Texts{{"result", "OK"}});
}
// A result counts once for each start, and against the score that the player set out to beat.
std::string End(Call& call) {
    Account& account = call.account;
    const std::string named = call.Get("user_id");
    if (account.match_running && account.match_running->user_id != named) DropStart(account);
    const Ptr<EntityMatchUser> opponent = std::exchange(account.match_running, nullptr);
    JsonResMatchBattleEnd answer;
    answer.result = "OK";
    if (opponent && opponent->user_id == named && call.Number("score") > opponent->score) {
        account.match_beaten.push_back(opponent->user_id);
        answer.diff_point = kWon;
    }
    answer.point = account.match_point = Sum(account.match_point, answer.diff_point);
    return ToJson(answer);
}

}  // namespace

const ActionTable& MatchActions() {
    static const ActionTable kActions{{"matchbattles/getmatchdata", Data},
                                      {"matchbattles/matchingupdate", Change},
                                      {"matchbattles/battlestart", Begin},
                                      {"matchbattles/battleend", End}};
    return kActions;
}

}  // namespace zel
