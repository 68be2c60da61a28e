// Matches: runs in the tower without an end, each against what another player has reached there.
#include "actions.h"
#include "data/player/battle_order.h"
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
Ptr<EntityMatchUser> Opponent(const Account& account, const std::string& user_id) {
    const auto found = std::ranges::find(account.match_opponents, user_id, &EntityMatchUser::user_id);
    return found == account.match_opponents.end() || account.match_beaten.Contains(user_id) ? nullptr : *found;
}
// Takes one of the day's battles. Null: there is none left, or no such opponent.
Ptr<EntityMatchUser> Fight(Account& account, const std::string& user_id) {
    const Ptr<EntityMatchUser> opponent = Opponent(account, user_id);
    if (!opponent || account.match_battles < 1) return nullptr;
    --account.match_battles;
    return opponent;
}

std::string Data(Call& call) {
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

// Costs nothing yet: it may come late, or its player never hears of it.
std::string Begin(Call& call) {
    BeginDay(call);
    if (call.server.content.match_status != 1 || !Opponent(call.account, call.Get("user_id")))
        throw Rejection{"BADCONDITION", "この相手とは対戦できません"};
    if (call.account.match_battles < 1) throw Rejection{"BADCONDITION", "本日の挑戦回数が残っていません"};
    return ToJson(Texts{{"result", "OK"}});
}
// A result counts against the score that the player set out to beat, even if no save has told of the battle.
std::string End(Call& call) {
    Account& account = call.account;
    const std::string named = call.Get("user_id");
    const bool is_known = account.match_running && account.match_running->user_id == named;
    const Ptr<EntityMatchUser> opponent =
        is_known ? std::exchange(account.match_running, nullptr) : Fight(account, named);
    JsonResMatchBattleEnd answer;
    answer.result = "OK";
    if (opponent && call.Number("score") > opponent->score) {
        account.match_beaten.push_back(opponent->user_id);
        answer.diff_point = kWon;
    }
    answer.point = account.match_point = Sum(account.match_point, answer.diff_point);
    return ToJson(answer);
}

}  // namespace

void CountMatch(Account& account, const BattleOrder& battle) {
    if (!battle.match || account.match_battle == battle.id) return;
    // Older accounts have paid for it at the start, and know no number.
    const bool is_paid = account.match_battle.empty() && account.match_running &&
                         account.match_running->user_id == battle.match->user_id;
    const Ptr<EntityMatchUser> opponent = is_paid ? account.match_running : Fight(account, battle.match->user_id);
    if (!opponent) return;
    account.match_battle = battle.id;
    account.match_running = opponent;
}

const ActionTable& MatchActions() {
    static const ActionTable kActions{{"matchbattles/getmatchdata", Data},
                                      {"matchbattles/matchingupdate", Change},
                                      {"matchbattles/battlestart", Begin},
                                      {"matchbattles/battleend", End}};
    return kActions;
}

}  // namespace zel
