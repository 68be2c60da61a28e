// What the big boss does to the agents, and its orders to those on the board.
#include "app/util/random.h"
#include "battle/agent/checks.h"
#include "battle/agent/defence.h"
#include "battle/agent/terms.h"
#include "battle/boss/boss.h"
#include "battle/compute/charges.h"
#include "battle/compute/damage.h"
#include "battle/compute/spoil.h"
#include "battle/model/board.h"
#include "battle/model/cell.h"
#include "battle/model/enemy.h"
#include "battle/model/lists.h"
#include "battle/records/big_boss.h"
#include "battle/records/compute_result.h"
#include "battle/records/enemy_param.h"
#include "battle/records/player_param.h"
#include "battle/records/step_results.h"
#include "data/defs/battle_def.h"
#include "data/defs/enums/enemy.h"
#include "data/defs/enums/fighter.h"
#include "data/defs/enums/panel.h"
#include "data/defs/enums/stage.h"
#include "data/defs/params/battle.h"

namespace zel {

using KIND = BTL_ICON_KIND;
using ILL = BTL_PL_STATUS;

namespace {

// Works out the harm the big boss deals, the continuous damage it takes, and the changes it makes
// to the board. Agents lose HP as soon as a blow is computed, while a result for each target is
// left in PfParam(). The main attack empties _BigBossHits itself, whereas skill and fixed-share
// blows go through hit(), which appends, so that list has to be emptied before a new round of
// them. Agents for whom StrikesBack holds are queued with their rates during the main attack
// instead of answering within it. The side effects of an attack and the continuous damage share
// _BigBossResult, and each clears it before use.
bool StrikesBack(const PlayerParam& pl) {
    return CheckCounter(pl, true) || pl.IsComeon() || pl.IsCounterGun() || pl._is_koku_yasha_active ||
           IsPassiveCounter(pl, true);
}

}  // namespace

// ---- Harm to one agent ----------------------------------------------------------------------------------------------

template <class Harm>
void BattleBossComputer::hit(PlayerParam& pl, const Harm& harm) {
    // The harm callback runs just when neither protection nor evasion stops the blow, so callers
    // need not test for either. Protection is asked first and wins if both apply.
    const Ptr<BattleIconComputeResult> result = Make<BattleIconComputeResult>();
    result->_TargetPlNum = pl._frame;
    if (CheckProtect(pl, false))
        result->_IsPlAtkDamageInvalided = true;
    else if (IsInvisibleEva(pl))
        result->_IsPlAtkMiss = result->_IsEmAtkMiss = true;
    else
        harm(*result);
    // Pushed in all three cases, so a protected or evading agent still has an entry that tells why
    // nothing was lost.
    PfParam()._BigBossHits.push_back(result);
}

// The fewer there are, the harder it strikes.
void BattleBossComputer::procComputeBigBossSkillDamage(PlayerParam& pl, float atk_rate, int living) {
    // The steps run in a fixed order, because each rounds to a whole number for the next. With
    // attack 1000, no anger, atk_rate 1.5 and two living agents, 1000 becomes 1500 and then 2400;
    // a defence rate of 0.5 leaves 1200, and a colour rate of 1 keeps it so.
    hit(pl, [&](BattleIconComputeResult& result) {
        const Enemy& em = boss();
        const EnemyParam& param = em.Param();
        const float crowd = living == 1 ? 2.5f : living == 2 ? 1.6f : living == 3 ? 1.2f : 1;
        const float rage = param._big_boss_state == BIG_BOSS_STATE::ANGRY ? param._big_boss_anger_atk_rate : 1;
        int dmg = static_cast<int>(static_cast<float>(Up(rage * static_cast<float>(em.GetAtk()))) * atk_rate);
        dmg = static_cast<int>(crowd * static_cast<float>(dmg));
        const float defence = GetDefMulRate(pl, param._type, &em);
        dmg = Up(defence * static_cast<float>(dmg));
        dmg = Up(colourRate(param, pl) * static_cast<float>(dmg));
        // Dividing by defence takes the ordinary defence out again, so that the stage attribute
        // meets its own defence rate instead. From 1200 at defence 0.5, with an attribute rate of
        // 0.1 and an attribute defence of 1, it adds 240, or 120 for an agent with the advantage.
        // The test for defence above zero also keeps the division valid.
        if (m_StageSpAttr != SP_ATTR::NONE && defence > 0) {
            const float more = static_cast<float>(dmg) / defence * em.GetSpAttrRate(m_BtlSetting->m_IsBigBossExtra) *
                               GetAttrDefMulRate(pl, m_StageSpAttr, param._type);
            dmg += Up(IsAdvSpAttr(pl, m_StageSpAttr) ? more * 0.5f : more);
        }
        // The barrier takes its part before armour does, and armour is asked only about what
        // remains. An armour cut of 0.25 on 1440 passes 1080 on to the next step.
        dmg = calcPlayerDmgWithBarrierTag(pl, result, dmg);
        if (dmg > 0 && pl.IsAbleArmorProtect()) {
            const float cut = GetArmorDmgCutRate(pl, true, param._type, param.BigBossTypeMulti());
            dmg = calcPlayerDmgWithDURTag(pl, result, dmg - Up(cut * static_cast<float>(dmg)));
        }
        // A blow that was wholly absorbed costs no HP, but its result is still pushed by hit()
        // with whatever the barrier and armour steps wrote into it.
        if (dmg < 1) return;
        loseHP(pl, dmg);
        result._PlHpDmg = dmg;
    });
}

// Takes a share of HP straight from CalcHPRate: defence, colour, barrier and armour play no part,
// and only the protection and evasion tests in hit() can stop it.
void BattleBossComputer::procComputeBigBossFixHpRateDamage(PlayerParam& pl, float hp_rate) {
    hit(pl, [&](BattleIconComputeResult& result) {
        const int dmg = pl.CalcHPRate(hp_rate);
        if (dmg < 1) return;
        loseHP(pl, dmg);
        result._PlHpDmg = dmg;
    });
}

// ---- Its attack -----------------------------------------------------------------------------------------------------

void BattleBossComputer::DoComputeEmAtkBigBoss() {
    BattlePerformParam& shown = PfParam();
    const Ptr<Enemy> enemy = m_EmManager->m_BigBoss;
    Enemy& em = *enemy;
    const EnemyParam& param = em.Param();
    // Emptied before the early return, so that a party already beaten doesn't keep the hits of the
    // previous attack.
    shown._BigBossHits.clear();
    shown._AtkEmCnt = 0;
    if (IsPlayerDie()) return;

    const bool at_all = param._big_boss_attack_type == BIG_BOSS_ATTACK_TYPE::ALL;
    // A target number of zero or less counts as one. With one target the choice is left to
    // targetPlParamEmAttack(); with more, living members are taken in party order. Given a limit
    // of two and a dead second member, the first and third are struck.
    const int most = at_all ? std::max(param._big_boss_all_target_num, 1) : 1;
    List<Ptr<PlayerParam>> targets;
    if (most == 1) targets = {targetPlParamEmAttack()};
    for (const Ptr<PlayerParam>& member : m_BtlSetting->m_MemberPlParams)
        if (most > 1 && !member->IsDie() && targets.Count() < most) targets.push_back(member);

    const float rage = param._big_boss_state == BIG_BOSS_STATE::ANGRY ? param._big_boss_anger_atk_rate : 1;
    for (const Ptr<PlayerParam>& target : targets) {
        PlayerParam& pl = *target;
        const Ptr<BattleIconComputeResult> shared = Make<BattleIconComputeResult>();
        BattleIconComputeResult& result = *shared;
        result._TargetPlNum = pl._frame;
        shown._BigBossHits.push_back(shared);
        shown._EmAtkActList.push_back(enemy);
        ++shown._AtkEmCnt;
        // Queued before the outcome is known, so an agent answers even if the blow is then
        // protected against, missed or guarded. Agents without a running _is_counter get the plain
        // rates 1 and 1.
        if (StrikesBack(pl)) {
            const bool counter = pl._is_counter > 0;
            m_TargetByBigBossReflectionList.push_back(
                {target, {counter ? pl._counter_base_atk_rate : 1, counter ? pl._counter_arms_atk_rate : 1}});
        }
        // The order decides what is spent. A shell guard is used up only by a blow that
        // protection, a counter, evasion and a miss have all let through.
        if (CheckProtect(pl, true) || CheckCounter(pl, true)) {
            result._IsPlAtkDamageInvalided = true;
        } else if (IsInvisibleEva(pl) || enemyMisses(em, pl)) {
            result._IsEmAtkMiss = true;
        } else if (pl.IsShellGuard()) {
            --pl._is_shell_guard;
            result._IsEmAtkInvalid = true;
        } else {
            // The number of targets goes into the attack itself. Anger is multiplied in before
            // Guarded, and the barrier then sees the guarded figure.
            int dmg = enemyAttack(em, pl, false, targets.Count());
            dmg = calcPlayerDmgWithBarrierTag(pl, result, Guarded(pl, Up(rage * static_cast<float>(dmg)), 1));
            if (dmg > 0 && pl.IsAbleArmorProtect()) {
                const float cut = GetArmorDmgCutRate(pl, true, param._type, param.BigBossTypeMulti());
                dmg = calcPlayerDmgWithDURTag(pl, result, dmg - Up(cut * static_cast<float>(dmg)));
            }
            result._PlHpDmg = std::max(dmg, 0);
            if (dmg > 0) loseHP(pl, dmg);
            // Counts blows that got as far as the damage step, including those a barrier or armour
            // reduced to nothing.
            ++m_BtlSetting->m_ActualParam._boss_damage_count;
        }
        // Outside the branches on purpose of order: being targeted ends sleep and fills the gauges
        // even when the blow missed or was stopped.
        pl._is_sleep = 0;
        FillGauges(pl);
    }
}

// Applies whatever side effects EnemyDef::Leaves grants this boss at its id and level. They run
// one after another and don't exclude each other: ailments, spoiled panels, KONEN panels, trapped
// cells, then the boss's own growth.
void BattleBossComputer::DoComputeEmAtkSubBigBoss() {
    using enum EnemyDef::BOSS_ATTACK;
    const BattleCmnParam& battle = *Params::Battle();
    BattleIconManager& board = *m_IconManager;
    BattlePerformParam& shown = PfParam();
    Enemy& em = boss();
    EnemyParam& param = em.Param();
    shown._BigBossResult.Clear();
    shown._PlAffectedStatus.clear();
    // The list has to exist before spoil pushes into it, and a new one keeps panels of an earlier
    // attack out.
    board.m_ReplacedIconList = Make<IconList>();
    board.m_TargettedIconList = Make<IconList>();
    BattleIconComputeResult& result = shown._BigBossResult;
    const auto leaves = [&](EnemyDef::BOSS_ATTACK what) { return EnemyDef::Leaves(param._id, param._lv, what); };

    const auto ill = [&](EnemyDef::BOSS_ATTACK what, ILL status, int rate, int turn) {
        if (leaves(what)) forLiving([&](PlayerParam& pl) { afflict(pl, status, rate, turn, true); });
    };
    // Both poisons give the same status for 3 turns and differ in rate alone. A boss that leaves
    // both makes two attempts on each living agent, the stronger one second.
    ill(POISON, ILL::POISON, battle.BigBossPoisonAttackRate, 3);
    ill(STRONG_POISON, ILL::POISON, battle.BigBossPoisonAttackRate2, 3);
    ill(CHARM, ILL::CHARM, battle.BigBossCharmAttackRate, battle.BigBossCharmAttackTurnNum);
    ill(SPLIT, ILL::SPLIT, battle.BigBossSplitAttackRate, battle.BigBossSplitAttackTurnNum);
    ill(SHRINK, ILL::SHRINK, battle.BigBossShrinkAttackRate, battle.BigBossShrinkAttackTurnNum);

    // The candidates are gathered anew for each effect, so a later one sees the board as the
    // earlier one left it. TakeRandom removes what it picks, so one call never replaces a panel
    // twice, and it ends early when the candidates run out.
    const auto spoil = [&](EnemyDef::BOSS_ATTACK what, BTL_ICON_EFFECT into) {
        if (!leaves(what)) return;
        IconList open =
            board.GetIconList([](const BattleIcon& icon) { return !icon.IsEnemy() && icon.IsReplaceValid(); });
        for (int i = 0; i < battle.BigBossAttackReplaceNum && !open.empty(); ++i) {
            const Ref<BattleIcon> icon = UniUtil::TakeRandom(open);
            board.ReplaceEffect(icon, into);
            board.m_ReplacedIconList->push_back(icon);
        }
    };
    spoil(PEAT, BTL_ICON_EFFECT::PEAT);
    spoil(HALF, BTL_ICON_EFFECT::HALF);
    spoil(USELESS, BTL_ICON_EFFECT::USELESS);

    if (leaves(KONEN))
        result._IsBigBossStatusKonen = board.SetRandomStatusWithBlockCheck(
            board.GetAbleChangeStatusIconList(BTL_ICON_STATUS::KONEN), BTL_ICON_STATUS::KONEN, 3, 0,
            battle.BigBossAttackStatusKonenNum, false);
    // The flag for the particular trap and the general _IsBigBossMapTrap are set together, and
    // only if a cell was really changed. On a board without a NORMAL cell both stay as Clear()
    // left them.
    const auto lay = [&](EnemyDef::BOSS_ATTACK what, BTL_MAP_STATUS status, int num, int turn, bool& told) {
        if (leaves(what) && LayCells(status, num, turn)) told = result._IsBigBossMapTrap = true;
    };
    lay(HYOGOKU, BTL_MAP_STATUS::HYOGOKU, battle.BigBossAttackMapHyogokuNum, battle.BigBossAttackMapHyogokuTurnNum,
        result._IsBigBossMapHyogoku);
    lay(DEATH_POINT, BTL_MAP_STATUS::DEATH_POINT, battle.BigBossAttackMapDeathNum, battle.BigBossAttackMapDeathTurnNum,
        result._IsBigBossMapDeath);
    lay(SHINING_DRY, BTL_MAP_STATUS::SHINING_DRY, battle.BigBossAttackMapShiningDryNum,
        battle.BigBossAttackMapShiningDryTurnNum, result._IsBigBossMapShiningDry);
    lay(RENDOKU, BTL_MAP_STATUS::RENDOKU, battle.BigBossAttackMapRendokuNum, battle.BigBossAttackMapRendokuTurnNum,
        result._IsBigBossMapRendoku);

    if (leaves(ATKUP)) Grow(true), result._IsBigBossAccAtkup = true;
    if (leaves(DEFUP)) Grow(false), result._IsBigBossAccDefup = true;
}

// Picks random cells among the NORMAL ones, so an existing map status is not overwritten. Asked
// for 5 with 3 free, it lays 3 and still returns true. Icons standing on the chosen cells are
// added to over if a list is given.
bool BattleBossComputer::LayCells(BTL_MAP_STATUS status, int num, int turn, const Ptr<IconList>& over) {
    List<BattleMapInfo*> open;
    for (auto& row : m_IconManager->m_GridMap->m_MapInfos)
        for (BattleMapInfo& cell : row)
            if (cell.m_Status == BTL_MAP_STATUS::NORMAL) open.push_back(&cell);
    // Has to be settled before the loop, which uses up both num and the list of open cells.
    const bool any = !open.empty() && num > 0;
    for (; num > 0 && !open.empty(); --num) {
        BattleMapInfo* const cell = UniUtil::TakeRandom(open);
        // Stores one turn more than asked: a turn of 2 becomes a _RestTurn of 3.
        cell->m_Status = status, cell->m_RestTurn = turn + 1;
        if (over && cell->m_Icon) over->push_back(cell->m_Icon);
    }
    return any;
}

// Moves one step up a table of rates and stays on the last entry. With four rates, a step of 0
// goes to 1, 2, 3 and then remains 3. The rate replaces the former one and isn't multiplied into
// it.
void BattleBossComputer::Grow(bool attack) {
    const BattleCmnParam& battle = *Params::Battle();
    EnemyParam& param = boss().Param();
    const List<float>& rates = attack ? battle.BehemothAccAtkRate : battle.GrimReaperAccDefRate;
    int& step = attack ? param._acc_atkup_step : param._acc_defup_step;
    step = std::min(step + 1, rates.Count() - 1);
    (attack ? param._acc_atkup : param._acc_defup) = rates[step];
}

// Spends the pending counter by clearing its flag, then takes the same HP share from each living
// agent. The hits are emptied here because the blows below only append.
void BattleBossComputer::DoComputeBigBossEnemyReflect() {
    PfParam()._BigBossHits.clear();
    m_IsBigBossCounter = false;
    m_ComputeBossExt1 = m_EmManager->m_BigBoss;
    forLiving([&](PlayerParam& pl) {
        procComputeBigBossFixHpRateDamage(pl, static_cast<float>(Params::Battle()->BehemothCounterHpRate));
    });
}

// ---- The end of a turn ----------------------------------------------------------------------------------------------

void BattleBossComputer::DoComputeBigBossContinuousDmg() {
    // Lowered first, so that both early returns report no continuous damage; it is raised again
    // only after the boss has been hurt.
    m_IsTargetByContinuousBigBossDmg = false;
    if (!m_EmManager->IsExistBigBoss()) return;
    Enemy& em = boss();
    const EnemyParam& param = em.Param();
    BattleIconComputeResult& result = PfParam()._BigBossResult;
    result.Clear();
    List<int>& hits = result._EmContinuousDmg;
    // A share of the boss's HP is held to a fixed maximum: 5 percent of 100000 is 5000, but a
    // maximum of 3000 leaves 3000. Each source stays a separate entry in hits.
    const auto share = [&](bool on, int percent, int most) {
        if (on) hits.push_back(std::min(param.CalcHPRate(static_cast<float>(percent)), most));
    };
    share(em.IsPoison(), param._poison_hp_rate, param._poison_max_dmg);
    share(em.IsShakunetsu(), param._shakunetsu_hp_rate, param._shakunetsu_max_dmg);
    AddMarkHits(em, hits);
    if (hits.empty()) return;
    // The boss is hurt once with the sum, between beginTotals and setComputePlResult, which
    // enclose the damage here as they do for blows at board enemies.
    beginTotals();
    int sum = 0;
    for (const int dmg : hits) sum += dmg;
    HurtBigBoss(sum, result);
    setComputePlResult();
    m_IsTargetByContinuousBigBossDmg = true;
}

void BattleBossComputer::DoComputeEnemySupportAttack(float hp_rate) {
    BattlePerformParam& shown = PfParam();
    shown.ClearPlParam();
    forLiving([&](PlayerParam& pl) {
        TargetDmg record(pl._frame);
        if (CheckProtect(pl, false)) {
            record.is_protection = true;
        } else if (IsInvisibleEva(pl)) {
            record.is_miss = true;
        } else {
            BattleIconComputeResult taken;
            const int dmg = calcPlayerDmgWithBarrierTag(pl, taken, pl.CalcHPRate(hp_rate));
            // hurt() returns a whole record that replaces the one begun above, so the barrier
            // fields have to be filled in afterwards. If the barrier took everything, the first
            // record is kept with its agent number.
            record = dmg > 0 ? hurt(pl, dmg) : record;
            record.barrier_dmg = taken._PlBarrierDmg;
            record.is_barrier_protect = taken._IsBarrierProtect;
            record.is_barrier_break = taken._IsBarrierBreak;
        }
        shown._PlDmgList.push_back(record);
    });
}

void BattleBossComputer::DoComputeEnemyOrderSupport() {
    SpoilPanels(*m_IconManager, Params::Battle()->BossOrderSupport_ReplaceNum, BTL_ICON_EFFECT::PEAT);
}

void BattleBossComputer::DoComputeUselessReplace() { SpoilPanels(*m_IconManager, 2, BTL_ICON_EFFECT::USELESS); }

void BattleBossComputer::DoComputeElectricFloorReplace() {
    constexpr int kCells = 2, kTurns = 2;
    // The new list is assigned while the argument is evaluated, so LayCells fills the very list
    // the board now holds. It gets the icons on the cells, not the cells themselves.
    LayCells(BTL_MAP_STATUS::ELECTRIC_FLOOR, kCells, kTurns, m_IconManager->m_ReplacedIconList = Make<IconList>());
}

// Enemies come where guns lie, and in place of shells first.
void BattleBossComputer::DoComputeEnemyOrderBackup() {
    IconList guns, rest = m_IconManager->GetIconList(KIND::ATTACK);
    while (!rest.empty()) guns.push_back(UniUtil::TakeRandom(rest));
    // The guns were drawn in random order, and partitioning keeps that order within shells and
    // within the rest. Shells therefore go first, but which of them goes is left to chance.
    std::ranges::stable_partition(guns, &BattleIcon::IsShellPanel,
                                  [](const Ref<BattleIcon>& icon) -> const BattleIcon& { return *icon; });
    IconList& replaced = *(m_IconManager->m_ReplacedIconList = Make<IconList>());
    for (const Ref<BattleIcon>& icon : guns) {
        if (replaced.Count() >= Params::Battle()->BossOrderBackup_ReplaceNum) return;
        // A shell is tried even if IsReplaceValid refuses it; other guns need that consent. Guns
        // passed over here, or for which no enemy came, don't count towards the limit.
        if (!icon->IsShellPanel() && !icon->IsReplaceValid()) continue;
        if (const Ref<BattleIcon> came = m_IconManager->ReplaceIconToEnemy(icon, ENEMY_POP_TYPE::NORMAL)) {
            came->m_GunType = BTL_ICON_GUN_TYPE::NORMAL;
            replaced.push_back(came);
        }
    }
}

}  // namespace zel
