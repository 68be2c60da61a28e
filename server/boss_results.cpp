// What a battle against a big boss brings when it is over.
#include "boss_battles.h"
#include "boss_stages.h"
#include "data/defs/enemy_def.h"
#include "data/defs/enums/quest.h"
#include "data/defs/tables/rewards.h"
#include "events.h"
#include "net/messages/battle.h"
#include "net/records/account.h"
#include "net/records/events.h"
#include "net/records/people.h"

namespace zel {

// ---- Whose results are open -----------------------------------------------------------------------------------------

bool IsOpenResult(const Call& call, const BossBattle& battle) {
    // A result is open only for a battle that is over for good: not running, not a single try that
    // failed, and not a lost one that may still come back. The viewed list then takes it away from
    // each player separately, as BossResultSeen adds to it.
    const int me = call.account.user_id;
    const bool has_passed = battle.data.once_battle && battle.data.status != BEATEN;  // alone, and it got away
    return !IsOpen(battle) && !has_passed && !MayReturn(battle) && IsRewarded(battle, me) &&
           !battle.viewed.Contains(me);
}
std::string BossResults(Call& call) {
    return ToJson(Those(call, [&](const BossBattle& battle) { return IsOpenResult(call, battle); }));
}
std::string BossHistory(Call& call) {
    auto history = Those(call, [&](const BossBattle& battle) { return battle.viewed.Contains(call.account.user_id); });
    // Sorting has to come before cutting, or the fifty that stay would be the first stored instead
    // of the latest to end. Battles that ended at the same moment keep the order of AllBattles.
    constexpr int kShown = 50;
    std::stable_sort(history.begin(), history.end(),
                     [](const auto& a, const auto& b) { return a->end_date > b->end_date; });
    if (history.Count() > kShown) history.resize(kShown);
    return ToJson(history);
}
// With several open results in the event this gives the first in the order of AllBattles; the
// others come up once that one is marked as seen. With none it answers the JSON word null.
std::string FirstBossResult(Call& call) {
    const auto open = Those(call, [&](const BossBattle& battle) {
        return IsOpenResult(call, battle) && battle.data.event_id == call.Number("event_id");
    });
    return open.empty() ? "null" : ToJson(open[0]);
}

// ---- Rewards --------------------------------------------------------------------------------------------------------

namespace {

// Why somebody is rewarded.
enum Reason { DISCOVER, FRIEND, TOOK_PART, MVP_1, MVP_2, TEAM_POINT, DAMAGE };

// Ranks the fighters for both the rewards and the result page, so the two can't disagree about
// first and second place. It sorts its own list, so battle.members keeps its order; between equal
// damage whoever stands earlier among the members wins.
List<Ptr<EntityBigBossBattleMember>> Best(const BossBattle& battle) {
    List<Ptr<EntityBigBossBattleMember>> best = battle.members;
    std::erase_if(best, [](const auto& member) { return member->dmg == 0; });
    std::stable_sort(best.begin(), best.end(), [](const auto& a, const auto& b) { return a->dmg > b->dmg; });
    return best;
}

// Works out the rewards without handing them over, so it can be asked for a page as well as for
// paying out. The list is empty unless the boss was beaten and the player either struck or found
// it.
List<Ptr<EntityBigBossGetIncentive>> RewardsOf(const Call& call, const BossBattle& battle) {
    constexpr int kSlab = 7204, kRelic = 7208, kToken = 7411;
    const int me = call.account.user_id, lv = std::max(battle.data.lv, 1);
    const bool is_sudden =
        EnemyDef::IsBigBossGuerrilla(battle.data.enemy_id) || EnemyDef::IsBigBossAgentRapture(battle.data.enemy_id);
    const auto best = Best(battle);
    // Place 0 is the best. The size is checked first, as fewer than two may have struck.
    const auto is_at = [&](std::size_t place) { return place < best.size() && best[place]->user_id == me; };
    // The player must be a member here: MemberOf gives null for somebody who never was.
    const int dealt = MemberOf(battle, me)->dmg;
    List<Ptr<EntityBigBossGetIncentive>> rewards;
    if (battle.data.status != BEATEN || (dealt == 0 && battle.data.user_id != me)) return rewards;
    const auto give = [&](Reason reason, INCENTIVE_KIND kind, int data, int count) {
        rewards.push_back(Make<EntityBigBossGetIncentive>());
        *rewards.back() = {reason, static_cast<int>(kind), data, count};
    };
    // The remainder picks one of four neighbouring items, so slabs are 7204 to 7207 and relics
    // 7208 to 7211 without overlap. Stage 10 has colour 2: slab 7206, relic 7210.
    const int colour = battle.data.stage_id % 4, slab = kSlab + colour;
    // An event's shadow leaves relics to those who strike hardest.
    const int finer = is_sudden ? kToken + 1 : battle.data.event_id > 0 ? kRelic + colour : slab;
    if (battle.data.user_id == me) give(DISCOVER, INCENTIVE_KIND::GOLD, 0, 300 * lv);
    if (call.account.friends.Contains(battle.data.user_id)) give(FRIEND, INCENTIVE_KIND::GOLD, 0, 100 * lv);
    // Whole-number division makes the counts grow in steps. At level 120 taking part brings 2 + 2
    // = 4, first place 2 + 3 = 5, second 1 + 2 = 3 and the damage reward 1 + 1 = 2.
    if (dealt > 0) give(TOOK_PART, INCENTIVE_KIND::ITEM, is_sudden ? kToken : slab, 2 + lv / 50);
    // Where nobody may help there is no contest, so places and the damage reward are left out.
    if (battle.data.rescue_disable) return rewards;
    if (is_at(0)) give(MVP_1, INCENTIVE_KIND::ITEM, finer, 2 + lv / 40);
    if (is_at(1)) give(MVP_2, INCENTIVE_KIND::ITEM, finer, 1 + lv / 60);
    // A fifth of the full strength is enough: 200,000 against a boss of 1,000,000.
    if (dealt >= battle.data.hp_max / 5) give(DAMAGE, INCENTIVE_KIND::ITEM, is_sudden ? kToken + 2 : slab, 1 + lv / 80);
    return rewards;
}

// Points of the event that the boss belongs to, or after whose battle it appeared, for the run that is on now; surprise
// events count the bosses.
Ptr<EntityBigBossGetEventPoint> CountPoints(Call& call, const BossBattle& battle, int dealt) {
    // An event that is unknown, only part of another, or not yet begun gets the kind MAX_NUM,
    // which matches none of the cases below, so it earns nothing.
    const auto kind = [&](int event_id) {
        const EntityEventQuest* event = FindEvent(call.server.content, event_id);
        return event && !event->sub_event_flg && Now() >= event->start_date ? event->ex_tower_kind
                                                                            : EX_TOWER_KIND::MAX_NUM;
    };
    const EX_TOWER_KIND own = kind(battle.data.event_id), other = kind(battle.data.pop_event_id);
    Ptr<EntityBigBossGetEventPoint> answer;
    if (own == EX_TOWER_KIND::GUERRILLA) {
        EventProgress& progress = ProgressOf(call, battle.data.event_id);
        answer = Make<EntityBigBossGetEventPoint>();
        // Each beaten boss counts one, whatever the damage, and all the totals are set to that
        // same count.
        answer->event_acc_point = answer->event_current_point = answer->event_step_point = ++progress.step_point;
        progress.point = progress.acc_point = progress.step_point;
        // The marks must be sorted by rising points, as the first one above the count ends the
        // loop. With marks at 5 and 10, the fifth boss pays the mark at 5 and leaves 10 - 5 = 5 to
        // go.
        for (const auto& mark : call.server.content.event_marks.Get(battle.data.event_id)) {
            if (mark->_point > progress.step_point) {
                answer->event_next_mark = mark->_point - progress.step_point;  // how far it is
                break;
            }
            // Only a mark hit exactly is paid: lower ones had their turn at an earlier count, and
            // kind 0 brings nothing.
            if (mark->_point < progress.step_point || mark->_kind == 0) continue;
            answer->event_mark_incentives.push_back(
                call.account.Reward("討伐数到達報酬", mark->_kind, mark->_data, mark->_count));
        }
    }
    // The boss's own event goes first; the one after whose battle it appeared counts only if the
    // boss's own isn't of the BIG_BOSS kind.
    const int event_id =
        own == EX_TOWER_KIND::BIG_BOSS ? battle.data.event_id
        : other == EX_TOWER_KIND::POINT || other == EX_TOWER_KIND::BIG_BOSS || other == EX_TOWER_KIND::FORTRESS
            ? battle.data.pop_event_id
            : 0;
    if (!event_id) return answer;
    // A surprise boss may have an answer already. Its count stays in event_step_point, while the
    // accumulated and current points are replaced below by those of this other event.
    if (!answer) answer = Make<EntityBigBossGetEventPoint>();
    const BossPart* part = battle.parts.Find(call.account.user_id);
    const float share = static_cast<float>(dealt) / static_cast<float>(std::max(battle.data.hp_max, 1));
    const int first = std::max(call.server.content.event_rules.Get(event_id).points, 10);
    answer->event_point_id = event_id;
    answer->event_bonus_rate = 1 + static_cast<float>(part ? part->point_bonus : 0) / 100;
    // Half is earned by any blow, the rest by the share of damage. With 100 first points, level
    // 40, half the boss's strength and a bonus of 50 it is 100 * 3 * 1 * 1.5 = 450.
    answer->event_get_point =
        static_cast<int>(static_cast<float>(first) * (1 + static_cast<float>(battle.data.lv) / 20) * (0.5f + share) *
                         answer->event_bonus_rate);
    EventProgress& progress = ProgressOf(call, event_id);
    progress.point = Sum(progress.point, answer->event_get_point);
    progress.acc_point = Sum(progress.acc_point, answer->event_get_point);
    answer->event_acc_point = progress.acc_point;
    answer->event_current_point = progress.point;
    return answer;
}

// Counted when the player first looks at it, and then the same for good.
Ptr<EntityBigBossResult> Settle(Call& call, const BossBattle& battle, BossPart& part) {
    // This adds to the event's progress and to part.score, so it must run once for a battle.
    // BossResult sees to that by keeping the answer in part.result.
    const auto result = Make<EntityBigBossResult>();
    const int dealt = MemberOf(battle, call.account.user_id)->dmg;
    result->get_incentive = RewardsOf(call, battle);
    // A finder who never struck leaves here with the rewards for finding, but without points or
    // score.
    if (battle.data.status != BEATEN || dealt == 0) return result;
    result->event_point = CountPoints(call, battle, dealt);
    const auto stage = BossStages().find(battle.data.stage_id);
    if (stage == BossStages().end()) return result;
    const double share = static_cast<double>(dealt) / std::max(battle.data.hp_max, 1);
    // A quarter of the damage, a bonus of 2 and a stage worth 8000 make 0.25 * 2 * 8000 = 4000.
    const int score =
        static_cast<int>(share * static_cast<double>(part.score_bonus) *
                         StrengthOf(stage->second, battle.data.is_ex_mode, battle.data.is_ex2_mode).score);
    result->score_data = CountBossScore(call, score);
    part.score = Sum(part.score, score);
    if (call.account.team_id.empty()) return result;
    // A quarter of the damage at level 40 with a team rate of 0.5 makes 0.25 * 20 * 40 * 1.5 =
    // 300. A tiny share is cut to 0, and then no reward line is shown.
    const int points = static_cast<int>(share * 20 * battle.data.lv * (1 + static_cast<double>(part.team_rate)));
    const TeamCount team = CountForTeam(call, points);
    result->score_data->team_incentives = team.earned;
    result->score_data->team_next_mark = team.next_mark;
    result->score_data->current_team_score = team.team;
    result->score_data->personal_team_score = team.personal;
    const auto reward = Make<EntityBigBossGetIncentive>();
    *reward = {TEAM_POINT, 0, 0, points};
    if (points > 0) result->get_incentive.push_back(reward);
    return result;
}

}  // namespace

// Pays members who haven't seen their result. Nothing is marked in the battle, so a second call
// with the same one would pay again; the caller has to keep count.
void PostRewards(Call& call, const BossBattle& battle) {
    if (battle.data.status != BEATEN) return;
    for (const auto& member : battle.members) {
        const Ptr<const Account> player = Look(call, member->user_id);
        if (!player || player->is_resident || battle.viewed.Contains(member->user_id)) continue;
        Change(call, member->user_id, [&](Account& account) {
            // The checks and counts all ask for the caller, so each member is made the caller of a
            // call of their own. Friends and progress are then theirs and not those of whoever set
            // this off.
            Call theirs{call.server, account, {}, ""};
            if (!IsOpenResult(theirs, battle)) return;
            if (const int dealt = MemberOf(battle, account.user_id)->dmg; dealt > 0) CountPoints(theirs, battle, dealt);
            for (const auto& each : RewardsOf(theirs, battle))
                account.Reward("大型ボス報酬", each->kind, each->data, each->count);
        });
    }
}

std::string BossResult(Call& call) {
    BossBattle battle = Named(call);
    const int me = call.account.user_id;
    if (!IsRewarded(battle, me)) throw Rejection{"BADCONDITION", "戦闘が見つかりません"};
    EntityBigBossResult result;
    // While the boss still stands, or may come back, nothing is settled; the page then shows only
    // the state of the battle and the best fighters so far.
    if (!IsOpen(battle) && !MayReturn(battle)) {
        BossPart& part = battle.parts[me];
        if (!part.result) {
            // The settled result is stored at once, so that the next look finds it and doesn't
            // count again.
            part.result = Settle(call, battle, part);
            Store(call, battle);
        }
        result = *part.result;
    }
    // From here on everything is filled in anew at each look, since friends, praise and the viewed
    // mark can change after the result was settled.
    result.battle_data = View(call, battle);
    const auto best = Best(battle);
    const auto mvp = [&](std::size_t i, const char* place, bool& good) {
        if (i >= best.size() || battle.data.rescue_disable) return Ptr<EntityBigBossBattleMember>();
        const Ptr<const Account> player = Look(call, best[i]->user_id);
        best[i]->is_friend = call.account.friends.Contains(best[i]->user_id);
        best[i]->good_count = player ? player->goods : 0;
        // The key names fighter, battle and place, for example 17:abc:BigBossMvp1, so praise for
        // one place says nothing about the other.
        good = call.account.given_goods.Contains(
            fmt::format("{}:{}:BigBoss{}", best[i]->user_id, battle.data.battle_id, place));
        return best[i];
    };
    result.mvp_1 = mvp(0, "Mvp1", result.good_mvp_1);
    result.mvp_2 = mvp(1, "Mvp2", result.good_mvp_2);
    result.is_viewed = battle.viewed.Contains(me);
    result.is_guerrilla = EnemyDef::IsBigBossGuerrilla(battle.data.enemy_id);
    result.is_agent_rapture = EnemyDef::IsBigBossAgentRapture(battle.data.enemy_id);
    result.is_team_rapture = EnemyDef::IsBigBossTeamRapture(battle.data.enemy_id);
    result.is_neo_rapture = EnemyDef::IsBigBossNeoRapture(battle.data.enemy_id);
    CountFriends(call, result);
    return ToJson(result);
}
std::string BossResultSeen(Call& call) {
    BossBattle battle = Named(call);
    const int me = call.account.user_id;
    if (IsOpen(battle) || !IsRewarded(battle, me)) throw Rejection{"BADCONDITION", "戦闘が終わっていません"};
    // Asking twice leaves a single entry. From now on IsOpenResult is false for this player, and
    // BossHistory lists the battle.
    if (!battle.viewed.Contains(me)) battle.viewed.push_back(me);
    Store(call, battle);
    return Text("success");
}

}  // namespace zel
