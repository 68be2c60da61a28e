// Harm that comes to agents, and the ends of turns.
#include "app/util/random.h"
#include "battle/agent/checks.h"
#include "battle/agent/stocks.h"
#include "battle/compute/computer.h"
#include "battle/compute/damage.h"
#include "battle/model/enemy.h"
#include "battle/model/enemy_manager.h"
#include "battle/records/battle_setting.h"
#include "battle/records/compute_result.h"
#include "battle/records/enemy_param.h"
#include "battle/records/enemy_traits.h"
#include "battle/records/player_param.h"
#include "battle/records/step_results.h"
#include "data/defs/difficulty_set.h"
#include "data/defs/params/battle.h"
#include "data/player/quest_data.h"

namespace zel {

// By the member's place in the party.
void BattleComputer::mark(BattlePerformParam::TagFlags& flags, const PlayerParam& pl) {
    // A _frame below 0 or past the end of the flags marks nobody, so an agent without a place in
    // the party never writes outside them.
    if (pl._frame >= 0 && pl._frame < static_cast<int>(flags.size())) flags[static_cast<std::size_t>(pl._frame)] = true;
}

void BattleComputer::loseHP(PlayerParam& pl, int dmg) {
    // This is asked before SubHP, while the agent still has the health that the blow meets. If the
    // answer is yes, whatever SubHP leaves is overwritten with 1.
    const bool stands = CheckLastStand(pl, dmg);
    pl.SubHP(dmg);
    if (!stands) return;
    pl._hp = 1;
    PfParam()._IsLastStand = true;
    mark(PfParam()._IsLastStandTag, pl);
}

// The record keeps the damage dealt, not the health lost: an agent with 30 health hit for 50 gets
// hp_dmg 50, also when a last stand leaves it at 1.
TargetDmg BattleComputer::hurt(PlayerParam& pl, int dmg) {
    TargetDmg record(pl._frame);
    record.hp_dmg = dmg;
    loseHP(pl, dmg);
    return record;
}

// Gives back what gets past the barrier. A barrier of 30 takes 30 of a blow of 50, breaks and lets
// 20 through; of a blow of 10 it lets nothing through and keeps 20.
int BattleComputer::calcPlayerDmgWithBarrierTag(PlayerParam& pl, BattleIconComputeResult& result, int dmg) {
    if (dmg <= 0 || !pl.IsSecondBarrier()) return dmg;
    result._IsBarrierProtect = true;
    result._PlBarrierDmg = std::min(dmg, pl._happou_barrier);
    pl._happou_barrier -= result._PlBarrierDmg;
    if (pl._happou_barrier <= 0) {
        pl.SetBarrierBreak();
        result._IsBarrierBreak = PfParam()._IsOccuredBarrierBreak = true;
    }
    return dmg - result._PlBarrierDmg;
}

int BattleComputer::calcPlayerDmgWithDURTag(PlayerParam& pl, BattleIconComputeResult& result, int dmg) {
    if (dmg <= 0 || !pl.IsAbleArmorProtect()) return dmg;
    result._IsArmorProtect = true;
    // Must be read before loseDUR lowers the sum. With 40 DUR and a blow of 100 this is 40, and 60
    // goes on to the health; loseDUR itself is handed the whole 100.
    result._PlDurDmg = std::min(dmg, pl.GetSumDUR());
    result._IsArmorBreak = loseDUR(pl, dmg);
    return dmg - result._PlDurDmg;
}

// True for the blow that breaks the armour. Once _is_armor_break is set, later blows give false,
// so one break isn't reported twice.
bool BattleComputer::loseDUR(PlayerParam& pl, int dmg) {
    pl.SubDUR(dmg);
    if (!pl.IsArmorBreak() || pl._is_armor_break) return false;
    pl.SetArmorBreak();
    return PfParam()._IsOccuredArmorBreak = true;
}

// Barrier, armour and health each take from what the one before let through: with a barrier of 30
// and 40 DUR, a blow of 100 costs 30, 40 and then 30 health. If armour is false, the health takes
// 70. A record comes back even when nothing is left for the health.
TargetDmg BattleComputer::hurtThroughArmour(PlayerParam& pl, int dmg, bool armour) {
    BattleIconComputeResult taken;
    dmg = calcPlayerDmgWithBarrierTag(pl, taken, dmg);
    if (armour) dmg = calcPlayerDmgWithDURTag(pl, taken, dmg);
    TargetDmg record = hurt(pl, dmg);
    record.dur_dmg = taken._PlDurDmg;
    record.barrier_dmg = taken._PlBarrierDmg;
    record.is_armor_protect = taken._IsArmorProtect;
    record.is_armor_break = taken._IsArmorBreak;
    record.is_barrier_protect = taken._IsBarrierProtect;
    record.is_barrier_break = taken._IsBarrierBreak;
    return record;
}

// ---- The agents' turn end -------------------------------------------------------------------------------------------

void BattleComputer::autoRecover() {
    forLiving([&](PlayerParam& pl) {
        if (pl._auto_recovery <= 0 || pl.IsFullHP()) return;
        pl.AddHP(pl._auto_recovery);
        PfParam()._TotalAutoRecovery += pl._auto_recovery;
    });
}

// Hundredths of health, and of armour that holds.
void BattleComputer::regenerate() {
    forLiving([&](PlayerParam& pl) {
        // An agent at full health still has something to gain while its armour holds and isn't
        // full. Whoever is passed over here gets no entry in the heal list.
        if (!pl.IsRegeneration() || (pl.IsFullHP() && (pl.IsArmorBreak() || pl.IsFullDUR()))) return;
        TargetHeal& heal = PfParam()._PlHealList.emplace_back(pl._frame);
        const auto percent = static_cast<float>(pl._regeneration_num);
        heal.hp_heal = pl.CalcHPRate(percent);
        pl.AddHP(heal.hp_heal);
        // Regeneration doesn't mend broken armour, so such an agent's entry shows health alone.
        if (pl.IsArmorBreak()) return;
        heal.dur_heal = pl.CalcDURRate(percent);
        pl.AddDUR(heal.dur_heal);
    });
}

// A skipped turn brings automatic recovery and nothing else: no regeneration, hunger, poison or
// counting down.
void BattleComputer::DoComputePlTurnSkipped() {
    PfParam().ClearPlParam();
    autoRecover();
}

// Adirium and the like last until they are cured, silence as long as the boss who brought it.
static void CountDownBadStatuses(PlayerParam& pl) {
    using P = PlayerParam;
    // The comparison counts as 1 or 0, so 3 becomes 2, 1 becomes 0, and 0 stays where it is.
    for (int P::*turns :
         {&P::_is_poison, &P::_is_dead_poison, &P::_is_electric, &P::_is_confuse, &P::_is_darkness, &P::_is_bomb_adhere,
          &P::_is_split, &P::_is_burn, &P::_is_bind, &P::_is_attack_down, &P::_is_def_down, &P::_is_dull, &P::_is_sleep,
          &P::_is_stun, &P::_is_adhesive, &P::_is_shrink, &P::_is_charm, &P::_is_rigid})
        pl.*turns -= pl.*turns > 0;
    if (!pl._is_skill_disable_boss_effect) pl._is_skill_disable -= pl._is_skill_disable > 0;
}

// Healing comes first, then harm, then the counters. A state on its last turn therefore still does
// its harm before it runs out, and health recovered this turn counts against that harm.
void BattleComputer::DoComputePlTurnEnd() {
    const BattleCmnParam& battle = *Params::Battle();
    const QuestDifficultySet& stage = Stage();
    BattlePerformParam& shown = PfParam();
    shown.ClearPlParam();
    shown._PlHaraheriDmg = 0;
    autoRecover();
    regenerate();

    const bool hungers = !m_BtlSetting->IsBattleModeTag() && !m_BtlSetting->GetStageData().IsNoHungryPlay();
    const auto share = [](const PlayerParam& pl, float rate) { return pl.CalcHPRate(rate); };
    forLiving([&](PlayerParam& pl) {
        // Hunger concerns the agent in m_PlParam alone; the others in the party neither lose
        // stomach nor starve here.
        if (&pl == m_PlParam.get() && hungers && !pl.IsAntiStomach()) {
            shown._PlStomach_Before = pl._stomach;
            // Asked before SubStomach, so a stomach that this turn's step empties costs health
            // from the next turn end on.
            if (pl.IsHungry())
                shown._PlHaraheriDmg = hurt(pl, share(pl, static_cast<float>(stage.ZeroStomachPlSubHP))).hp_dmg;
            pl.SubStomach();
            shown._PlStomach_After = pl._stomach;
        }
        // Hunger may have killed the agent a moment ago in this same pass, hence another look at
        // IsDie; the ills and the bomb below ask again for the same reason.
        if (pl.IsPoison() && !pl.IsDie()) shown._PlPoisonDmg.push_back(hurt(pl, stage.BossPoisonSetDmg));
        // These work from the turn after they came.
        const struct {
            int state;
            // A reference into the agent, so that clearing it in the loop below lasts beyond this
            // turn.
            bool& first;
            float rate;
            List<TargetDmg>& list;
        } ills[] = {{pl._is_dead_poison, pl._is_dead_poison_first, battle.DeadPoisonSetDmgRate, shown._PlDeadPoisonDmg},
                    {pl._is_split, pl._is_split_first, battle.SplitSetDmgRate, shown._PlSplitDmg},
                    {pl._is_burn, pl._is_burn_first, battle.BurnSetDmgRate, shown._PlBurnDmg}};
        for (const auto& ill : ills) {
            // The flag is cleared even if the ill does no harm. A burn that comes with 3 turns is
            // fresh at the first turn end and only drops to 2; it hurts at the next two, and then
            // it is gone.
            const bool fresh = std::exchange(ill.first, false);
            if (ill.state > 0 && !fresh && !pl.IsDie()) ill.list.push_back(hurt(pl, share(pl, ill.rate)));
        }
        // The countdown runs later, so 1 is the last value seen here before the bomb would reach
        // 0. Higher values just tick down.
        if (pl._is_bomb_adhere == 1 && !pl.IsDie())  // it goes off now
            shown._PlBombDmg.push_back(hurt(pl, share(pl, static_cast<float>(battle.BombAdhereSetDmgHpRate))));
    });

    for (const Ptr<PlayerParam>& agent : m_BtlSetting->m_SetPlParams)
        for (List<int>* turns : {&agent->_skill_rest_turns, &agent->_skill_lock_turns})
            for (int& turn : *turns) turn -= turn > 0;
    // A pass of its own, so that all harm is done before the first counter falls or stock is
    // refilled.
    forLiving([&](PlayerParam& pl) {
        CountDownBadStatuses(pl);
        RechargeStocks(pl);
        pl.TurnEndStatusDecrement(m_BtlSetting->m_MemberPlParams, m_IsAgentChangeTurnEnd);
    });
    // Cleared last, because TurnEndStatusDecrement above still needs to know about the change of
    // agent.
    m_IsAgentChangeTurnEnd = m_heal_poison = false;
}

// ---- The enemies' turn end ------------------------------------------------------------------------------------------

void BattleComputer::continuousDamage(const Ptr<Enemy>& enemy) {
    const BattleCmnParam& battle = *Params::Battle();
    Enemy& em = *enemy;
    EnemyParam& param = em.Param();
    // Without an icon there is nowhere to write the result, so such an enemy takes no harm here
    // either.
    if (em.IsDie() || !em._Icon) return;
    BattleIconComputeResult& result = *em._Icon->m_ComputeResult;
    result.Clear();
    em._Icon->m_AllComputeResults.clear();
    result._EmHpBefore = param._hp;
    List<int>& hits = result._EmContinuousDmg;

    // Each state adds a hit of its own, so several add up. The cap binds bosses alone, and 0 means
    // no cap: a share of 500 with a cap of 300 is 300 for a boss and 500 for others.
    const auto share = [&](bool on, float percent, int most) {
        if (!on) return;
        const int dmg = param.CalcHPRate(percent);
        hits.push_back(em.IsBoss() && most > 0 ? std::min(dmg, most) : dmg);
    };
    share(em.IsPoison(), battle.EnemyPoisonPoisonDmgRate, 0);  // its own strength is for what is too big for the board
    share(em.IsHighPoison(), battle.EnemyHighPoisonPoisonDmgRate, 0);
    share(em.IsShakunetsu(), static_cast<float>(param._shakunetsu_hp_rate), param._shakunetsu_max_dmg);
    share(em.IsBurn(), battle.EnemyBurnDmgRate, 0);
    share(em.IsStickyBombB(), battle.EnemyBurnDmgRate, 0);  // the other kind holds its enemy
    share(em.IsBlitz(), battle.EnemyBlitzDmgRate, 0);
    const struct {
        bool on;
        int percent;
    } curses[] = {{em.IsHyoga(), battle.HyogaDmgRate},
                  {em.IsEnten(), battle.EntenDmgRate},
                  {em.IsRaigo(), battle.RaigoDmgRate},
                  {em.IsKyofu(), battle.KyofuDmgRate},
                  {em.IsMeihyo(), battle.MeihyoDmgRate},
                  {em.IsInochiduku(), battle.InochidukuDmgRate},
                  {em.IsKaramikyokuju(), battle.KaramikyokujuDmgRate},
                  {em.IsToubaku(), battle.ToubakuDmgRate},
                  {em.IsGenwaku(), battle.GenwakuDmgRate}};
    for (const auto& curse : curses) share(curse.on, static_cast<float>(curse.percent), 0);
    AddMarkHits(em, hits);
    // The roll comes last, so enemies immune to death spend none. The hit equals the whole health
    // left, which makes the sum deadly whatever the other hits are: with 800 health and hits of 50
    // and 80 it is 930.
    if (em.IsInochiduku() && !EnemyDef::IsDeathInvalid(param._id, param.GetEnemyType()) &&
        UniUtil::CheckRate(battle.InochidukuDeathRate)) {
        result._IsDeathEffect = true;
        hits.push_back(param._hp);
    }
    if (hits.empty()) return;

    // The hits stay apart in the list, but the enemy receives their sum in one go, so it dies at
    // most once.
    for (int dmg : hits) result._EmDmg += dmg;
    em.ReceiveDamage(result._EmDmg);
    m_TargetByContinuousDmgList.push_back(em._Icon);
    if (!em.IsDie()) return;
    EnemyGetResult(em, result);
    m_FlushFinalList->push_back(em._Icon);
}

// The lists are reset before any enemy is harmed, and the states are worked on afterwards, so
// continuousDamage sees them as they stood during the turn.
void BattleComputer::DoComputeEmTurnEnd() {
    beginTotals();
    RequestFlushFinal({});
    m_TargetByContinuousDmgList.clear();
    for (const Ptr<Enemy>& em : m_EmManager->m_EmList) continuousDamage(em);
    setComputePlResult();

    m_EmManager->SubStatusAbnormal();
    m_EmManager->UpdateEmParamAll();
    m_EmManager->CheckEmSleepHealAll();
    // These turns count up only while a key boss is there.
    if (m_EmManager->IsExistKeyBoss()) ++m_BtlSetting->m_SpEmTurnNum;
}

}  // namespace zel
