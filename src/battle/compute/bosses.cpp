// What enemies do besides attacking: the extra actions of bosses, bad statuses, countdowns that end, and healing.
#include "app/util/random.h"
#include "battle/agent/checks.h"
#include "battle/agent/terms.h"
#include "battle/compute/computer.h"
#include "battle/compute/spoil.h"
#include "battle/model/board.h"
#include "battle/model/enemy.h"
#include "battle/model/enemy_manager.h"
#include "battle/model/lists.h"
#include "battle/records/enemy_param.h"
#include "battle/records/enemy_traits.h"
#include "battle/records/player_param.h"
#include "battle/records/step_results.h"
#include "data/defs/difficulty_set.h"
#include "data/defs/enemy_id.h"
#include "data/defs/enums/enemy.h"
#include "data/defs/enums/fighter.h"
#include "data/defs/enums/panel.h"
#include "data/defs/params/battle.h"

namespace zel {

using ID = ENEMY_ID;
using KIND = BTL_ICON_KIND;
using STATUS = BTL_ICON_STATUS;
using ILL = BTL_PL_STATUS;

namespace {

// Extra actions, bad statuses, ended countdowns and healing are worked out here, and what happened
// is noted in PfParam() or on the board for the show. IsAbleActBossExt1 says whether a boss can
// act now and DoComputeBossExt1 carries the action out; both switch on the plain ID and repeat
// some of the same formulas, so they must be changed together. Bosses that spread a status go
// through afflict, which finds the field to set and the default rate in kBadStatuses. The
// countdown, parasite and healing methods walk their own lists from m_EmManager.
struct BadStatus {
    ILL ill;
    // The turn counter that afflict checks and sets. It is null for DEF_DOWN, so that case must be
    // dealt with before the pointer is used.
    int PlayerParam::*state;
    // The stage's rate, used when the caller gives a negative one. Several statuses share a rate.
    int QuestDifficultySet::*default_rate;
    bool PlayerParam::*fresh = nullptr;  // it hurts from the next turn on
};
// afflict uses the row it finds without checking for the end, so every status passed to it needs a
// row here.
constexpr BadStatus kBadStatuses[] = {
    {ILL::POISON, &PlayerParam::_is_poison, &QuestDifficultySet::BossPoisonEffSuccessRate},
    {ILL::ELECTRIC, &PlayerParam::_is_electric, &QuestDifficultySet::BossElectricEffSuccessRate},
    {ILL::SLEEP, &PlayerParam::_is_sleep, &QuestDifficultySet::BossElectricEffSuccessRate},
    {ILL::CONFUSE, &PlayerParam::_is_confuse, &QuestDifficultySet::BossConfuseEffSuccessRate},
    {ILL::DARKNESS, &PlayerParam::_is_darkness, &QuestDifficultySet::BossDarknessEffSuccessRate},
    {ILL::DEAD_POISON, &PlayerParam::_is_dead_poison, &QuestDifficultySet::BossPoisonEffSuccessRate,
     &PlayerParam::_is_dead_poison_first},
    {ILL::BURN, &PlayerParam::_is_burn, &QuestDifficultySet::BossPoisonEffSuccessRate, &PlayerParam::_is_burn_first},
    {ILL::SPLIT, &PlayerParam::_is_split, &QuestDifficultySet::BossPoisonEffSuccessRate, &PlayerParam::_is_split_first},
    {ILL::STUN, &PlayerParam::_is_stun, &QuestDifficultySet::BossElectricEffSuccessRate},
    {ILL::ADHESIVE, &PlayerParam::_is_adhesive, &QuestDifficultySet::BossElectricEffSuccessRate},
    {ILL::ADIRIUM, &PlayerParam::_is_adirium, &QuestDifficultySet::BossDullEffSuccessRate},
    {ILL::ZOMBIE, &PlayerParam::_is_zombie, &QuestDifficultySet::BossDullEffSuccessRate},
    {ILL::BIND, &PlayerParam::_is_bind, &QuestDifficultySet::BossElectricEffSuccessRate},
    {ILL::DULL, &PlayerParam::_is_dull, &QuestDifficultySet::BossDullEffSuccessRate},
    {ILL::SILENT, &PlayerParam::_is_skill_disable, &QuestDifficultySet::BossSilentEffSuccessRate},
    {ILL::SHRINK, &PlayerParam::_is_shrink, &QuestDifficultySet::BossElectricEffSuccessRate},
    {ILL::CHARM, &PlayerParam::_is_charm, &QuestDifficultySet::BossElectricEffSuccessRate},
    {ILL::RIGID, &PlayerParam::_is_rigid, &QuestDifficultySet::BossPoisonEffSuccessRate},
    // These go through their setters.
    {ILL::ATK_DOWN, &PlayerParam::_is_attack_down, &QuestDifficultySet::BossDarknessEffSuccessRate},
    {ILL::DEF_DOWN, nullptr, &QuestDifficultySet::BossPoisonEffSuccessRate},
};

}  // namespace

// Tries to put one status on one member. A miss is checked first, then invalidity, then whether
// the status is there already, and only then is the rate rolled. Misses and invalid tries are
// recorded as well, while the early returns leave no record at all.
void BattleComputer::afflict(PlayerParam& pl, ILL ill, int rate, int turn, bool boss_exec, bool anew) {
    const BadStatus& row = *std::ranges::find(kBadStatuses, ill, &BadStatus::ill);
    const bool debuff = ill == ILL::ATK_DOWN || ill == ILL::DEF_DOWN, adirium = ill == ILL::ADIRIUM;
    TargetBadStatus record(pl._frame, ill);
    if (CheckAntiBioMiss(pl, boss_exec)) {
        record.is_miss = true;
    } else if (debuff    ? CheckAntiDebuffInvalid(pl, false)
               : adirium ? CheckAntiAdiriumInvalid(pl)
                         : CheckAntiBioInvalid(pl)) {
        record.is_invalid = true;
    } else {
        // A running status isn't renewed unless anew is set. DEF_DOWN has no state to look at, so
        // it gets past this check each time.
        if (row.state && pl.*row.state > 0 && !anew) return;
        if (boss_exec && ill == ILL::POISON && m_heal_poison) return;  // herbs help until the turn ends
        if (rate < 0) rate = Stage().*row.default_rate;
        // ADIRIUM and RIGID roll the bare rate; for the others CheckBadStatusRate is given the
        // member too.
        record.is_hit = adirium || ill == ILL::RIGID ? UniUtil::CheckRate(rate) : CheckBadStatusRate(pl, rate);
        record.is_miss = !record.is_hit;
        if (record.is_hit) {
            // One more than turn is stored, so a poison for 1 turn is kept as 2. DEF_DOWN must use
            // its setter, as its row has no state to write to.
            if (ill == ILL::ATK_DOWN)
                pl.SetAttackDown(turn + 1, 0);
            else if (ill == ILL::DEF_DOWN)
                pl.SetDefDown(turn + 1, 0);
            else
                pl.*row.state = turn + 1;
            if (row.fresh) pl.*row.fresh = true;
            // All HP but one are taken: with 240 left the loss is 239. The max keeps it from going
            // negative at 0.
            if (ill == ILL::ZOMBIE) pl.SubHP(std::max(pl.GetSumHP() - 1, 0));
        } else if (ill == ILL::SILENT && !boss_exec) {
            return;  // nobody notices
        }
    }
    PfParam()._PlAffectedStatus.push_back(record);
}

// Lowers attack and defence on a single roll, so a member gets both or neither. A hit leaves two
// records; a miss or an invalid try leaves one, under ATK_DOWN.
void BattleComputer::weaken(PlayerParam& pl, int rate, int turn, bool boss_exec, float atk_rate, float def_rate) {
    TargetBadStatus record(pl._frame, ILL::ATK_DOWN);
    if (CheckAntiBioMiss(pl, boss_exec))
        record.is_miss = true;
    else if (CheckAntiDebuffInvalid(pl, false))
        record.is_invalid = true;
    else
        record.is_miss = !(record.is_hit = CheckBadStatusRate(pl, rate));
    PfParam()._PlAffectedStatus.push_back(record);
    if (!record.is_hit) return;
    pl.SetAttackDown(turn + 1, atk_rate);
    pl.SetDefDown(turn + 1, def_rate);
    // The list already holds its own copy, so relabelling the record doesn't change the first
    // entry.
    record.pl_status = ILL::DEF_DOWN;
    PfParam()._PlAffectedStatus.push_back(record);
}

// ---- Extra actions --------------------------------------------------------------------------------------------------

bool BattleComputer::IsAbleActBossExt1(const Ptr<Enemy>& boss) {
    EnemyParam& param = boss->Param();
    BattleIconManager& board = *m_IconManager;
    const QuestDifficultySet& stage = Stage();
    const auto open = [&](STATUS status) { return board.GetAbleChangeStatusIconList(status); };
    switch (EnemyDef::Plain(param.GetEnemyId())) {
        case ID::SCREAMER:
            return board.GetIconNum(KIND::ATTACK) > 0;
        case ID::THIEF:
            return board.GetIconNumWithoutEnemy() > 0;
        case ID::GENERAL:
            return !m_EmManager->CreateEmListWithoutOwn(boss).empty();
        case ID::FLAME:
            return !open(STATUS::FLAME).empty();
        case ID::FREEZE:
            return !open(STATUS::FREEZE).empty();
        case ID::ACID:
            return !open(STATUS::ACID).empty();
        case ID::KING:
            // On odd turns any panel that can take the flame will do. On even turns it must touch
            // the boss, because DoComputeBossExt1 then lights only the neighbours.
            return std::ranges::any_of(open(STATUS::FLAME), [&](const Ref<BattleIcon>& icon) {
                return param._turn % 2 == 1 || icon->IsAdjascent(*boss->Icon());
            });
        case ID::SILENT:
            return !m_PlParam->IsSkillDisable();
        case ID::ASURA:
            // The action is the change of form itself, so there is none while the computed form
            // equals the present one.
            return EnemyDef::GetCurrentForm(ID::ASURA, param._turn + param._base_turn + 1, 0) != param._transform_no;
        case ID::LAZY:
            // While this holds the action back the counter below stands still, because the return
            // comes before it.
            if (param._turn != 0 && m_EmManager->IsExistEnemy(ID::MOON, ID::RUNE)) return false;
            // Asking counts down, so an extra call shortens the wait. From 2 the answers are no,
            // no, yes, and the yes sets the counter anew.
            if (param._lazy_turn_count-- >= 1) return false;
            param._lazy_turn_count = Params::Battle()->BossLazyWaitTurn;
            return true;
        case ID::POISON:
        case ID::ELECTRIC:
        case ID::CONFUSE:
        case ID::DARKNESS:
        case ID::QUEEN:
        case ID::SLUDGE:
        case ID::ATOM:
        case ID::LOVER:
        case ID::GURDIAN:
            return true;
        case ID::WORMORIGIN_A:
        case ID::PARASITE_SEED_A:
            return param._transform_no == 2;
        case ID::TANK:
        case ID::GUARDER:
        case ID::WORMORIGIN_B:
        case ID::GLANHART:
        case ID::LEBHART:
        case ID::PARASITE_SEED_B: {
            // The Ex numbers need both Ex mode and an Ex_Tank_Enemy_Count above 0.
            // DoComputeBossExt1 repeats this choice for the number of enemies.
            const bool ex = m_BtlSetting->m_IsExMode && stage.Ex_Tank_Enemy_Count > 0;
            const int every = ex ? stage.Ex_Tank_Call_Turn : stage.Tank_Call_Turn;
            // A period below 1 becomes 3, which also keeps the modulo from dividing by 0. With 3
            // the action comes on turns 0, 3, 6 and so on.
            return param._transform_no == 2 && param._turn % (every < 1 ? 3 : every) == 0;
        }
        default:
            return false;
    }
}

// Panels that become enemies.
void BattleComputer::summon(int tries, ENEMY_POP_TYPE pop_type) {
    // This is the list in PfParam() itself, so it is emptied before new enemies are noted.
    IconList& replaced = PfParam()._ReplacedIconList;
    replaced.clear();
    IconList open = ChangeablePanels(*m_IconManager, {KIND::ATTACK, KIND::ENERGY, KIND::REPAIR, KIND::HERB});
    // A replacement that fails still costs a try. With 3 tries and 2 open panels, at most 2
    // enemies come.
    for (; tries > 0 && !open.empty(); --tries)
        if (const Ref<BattleIcon> came = m_IconManager->ReplaceIconToEnemy(UniUtil::TakeRandom(open), pop_type))
            replaced.push_back(came);
}

// Carries out the action without asking again whether it is possible, so IsAbleActBossExt1 should
// have said yes before.
void BattleComputer::DoComputeBossExt1(const Ptr<Enemy>& boss) {
    BattlePerformParam& shown = PfParam();
    BattleIconManager& board = *m_IconManager;
    const QuestDifficultySet& stage = Stage();
    EnemyParam& param = boss->Param();
    m_ComputeBossExt1 = boss;
    // Both start out true. Only THIEF and FREEZE put their own result into
    // m_IsBossExt1ComputeCorrect.
    m_IsAbleComputeBossExt1 = m_IsBossExt1ComputeCorrect = true;
    shown.ClearBossSkillParam();
    const bool odd = param._turn % 2 == 1;
    // The -1 makes afflict take the stage's rate, and true marks the status as a boss's doing.
    const auto on_all = [&](ILL ill, int turn) {
        forLiving([&](PlayerParam& pl) { afflict(pl, ill, -1, turn, true); });
    };
    switch (EnemyDef::Plain(param.GetEnemyId())) {
        case ID::SCREAMER:
            shown._ReplacedIconList.clear();
            // A draw that yields no icon still uses up a round, so fewer enemies than this number
            // may come.
            for (int i = 0; i < stage.BossScreamerChangePanelNum; ++i)
                if (const Ref<BattleIcon> came = board.ReplaceRandomToEnemy(KIND::ATTACK, ENEMY_POP_TYPE::BOSS_SKILL))
                    shown._ReplacedIconList.push_back(came);
            return;
        case ID::THIEF:
            m_IsBossExt1ComputeCorrect = board.ReplaceRandomToRandomWithBlockCheck(4);
            return;
        case ID::GENERAL:
            shown._EnhancedEmList = m_EmManager->CreateEmListWithoutOwn(boss);
            for (const Ptr<Enemy>& em : shown._EnhancedEmList) {
                em->Param().AddHP(3);
                if (em->Param()._atk < 999) em->Param().EnhanceAtk(1);  // whoever is stronger would fall to that
            }
            return;
        case ID::KING:
            // Even turns light the panels around the king; odd turns fall through to the random
            // flames of FLAME.
            if (!odd) return void(board.SetAdjascentStatus(boss->Icon(), STATUS::FLAME, 2, boss->GetAtk()));
            [[fallthrough]];
        case ID::FLAME:
            board.SetRandomStatus(STATUS::FLAME, stage.BossFlameStatusRequireTurn + 1, boss->GetAtk(),
                                  static_cast<float>(stage.BossFlameChangePanelNum), true);
            return;
        case ID::FREEZE:
            m_IsBossExt1ComputeCorrect = board.SetRandomStatusWithBlockCheck(
                board.GetAbleChangeStatusIconList(STATUS::FREEZE), STATUS::FREEZE,
                stage.BossFreezeStatusRequireTurn + 1, 0, stage.BossFreezeChangePanelNum, true);
            return;
        case ID::ACID: {
            // The panels get the mean over all members, the dead included, cut to a whole number:
            // shares of 10, 11, 12 and 14 make 47, and 47 / 4 gives 11.
            int sum = 0;
            for (const Ptr<PlayerParam>& member : m_BtlSetting->m_MemberPlParams)
                sum += member->CalcHPRate(static_cast<float>(stage.BossAcidPanelSetFixDmg));
            board.SetRandomStatus(STATUS::ACID, stage.BossAcidStatusRequireTurn + 1,
                                  sum / m_BtlSetting->m_MemberPlParams.Count(),
                                  static_cast<float>(stage.BossAcidChangePanelNum), true);
            return;
        }
        case ID::SLUDGE:
            board.SetRandomStatus(STATUS::SLUDGE, stage.BossSludgeStatusRequireTurn + 1, 0,
                                  static_cast<float>(stage.BossSludgeChangePanelNum), true);
            return;
        case ID::ASURA: {
            const int form = EnemyDef::GetCurrentForm(ID::ASURA, param._turn + param._base_turn + 1, 0);
            // This comparison must come before the next line, which overwrites the old form.
            shown._IsBossExt1_AsuraChange = form != param._transform_no;
            param._transform_no = shown._IsBossExt1_AsuraType = form;
            return;
        }
        case ID::ATOM:
            board.SetRandomStatus(STATUS::BOMB, 9999, 0, static_cast<float>(stage.BossAtomChangePanelNum), true);
            return;
        case ID::LOVER:
            board.ReplaceIconListWithBlockCheck(KIND::HERB, KIND::HERB, false, stage.BossLoverChangePanelNum,
                                                stage.BossLoverChangePanelNum, BTL_ICON_EFFECT::BLUE);
            return;
        case ID::LAZY:
            return summon(Params::Battle()->BossLazySkillEnemyNum, ENEMY_POP_TYPE::BOSS_SKILL);
        case ID::GURDIAN:
            return summon(stage.BossScreamerChangePanelNum, ENEMY_POP_TYPE::BOSS_SKILL);
        case ID::TANK:
        case ID::WORMORIGIN_B:
        case ID::PARASITE_SEED_B: {
            const bool ex = m_BtlSetting->m_IsExMode && stage.Ex_Tank_Enemy_Count > 0;
            // The full ID is compared here, not the plain one that chose the case. An ID that only
            // becomes TANK through Plain therefore brings MU enemies.
            return summon(ex ? stage.Ex_Tank_Call_Count : stage.Tank_Call_Count,
                          param.GetEnemyId() == ID::TANK ? ENEMY_POP_TYPE::TANK_SKILL : ENEMY_POP_TYPE::MU);
        }
        case ID::WORMORIGIN_A:
        case ID::PARASITE_SEED_A:
            return SpoilPanels(board, Params::Battle()->AgentSoloRaptureWormOriginAReplaceNum,
                               BTL_ICON_EFFECT::USELESS);
        case ID::GLANHART:
            board.SetRandomStatus(STATUS::ACID_BOMB, 9999, 0, 1, true);
            return;
        case ID::SILENT:
            // The flag is set directly on every member, the dead too, without the roll and record
            // of afflict.
            for (const Ptr<PlayerParam>& member : m_BtlSetting->m_MemberPlParams)
                member->SetSkillDisableFromSilent(true);
            return;
        case ID::POISON:
            return on_all(ILL::POISON, 1);
        case ID::ELECTRIC:
            return on_all(ILL::ELECTRIC, 1);
        case ID::CONFUSE:
            return on_all(ILL::CONFUSE, 3);
        case ID::DARKNESS:
            return on_all(ILL::DARKNESS, 3);
        case ID::QUEEN: {
            const ILL odd_ones[] = {ILL::POISON, ILL::CONFUSE, ILL::DARKNESS};
            // Drawn once, outside on_all, so the whole party faces the same status: one of the
            // three on odd turns, ATK_DOWN on even ones.
            const ILL ill = odd ? odd_ones[Random::Range(0, 3)] : ILL::ATK_DOWN;
            shown._BossExt1_QueenAttackType = ill;
            return on_all(ill, ill == ILL::POISON ? 1 : 3);
        }
        default:
            return;
    }
}

// ---- Countdowns -----------------------------------------------------------------------------------------------------

void BattleComputer::DoComputeBossExt2() {
    BattlePerformParam& shown = PfParam();
    // The request goes out with an empty list; the end of the loop below adds the icons to
    // m_FlushFinalList.
    RequestFlushFinal({});
    m_ReqFlushOption = REQ_FLUSH_OPTION::BOSS_COUNTDOWN_END;
    shown.ClearPlParam();
    shown._IsProtection = CheckProtect(*m_PlParam, false);
    // Protection goes before evasion, so the two flags are never both set.
    shown._IsMiss = !shown._IsProtection && IsInvisibleEva(*m_PlParam);
    // Taking the list out and leaving an empty one behind keeps an ended countdown from being
    // handled again.
    for (const Ptr<Enemy>& em : std::exchange(m_EmManager->m_InvokeBossExt2List, {})) {
        const EnemyParam& param = em->Param();
        switch (EnemyDef::Plain(param.GetEnemyId())) {
            case ID::NORMAL:
            case ID::MIMIC: {
                // Only a rat with someone to hit blows up. Other types, and a rat without a
                // target, escape instead.
                const Ptr<PlayerParam> target =
                    param.GetEnemyType() == ENEMY_TYPE::RAT ? targetPlParamEmAttack() : nullptr;
                if (!target) {
                    shown._EmBossExt2EscapeActList.push_back(em);
                    break;
                }
                // Rats blow up with what they have left.
                TargetDmg dmg(target->_frame);
                if (CheckProtect(*target, false))
                    dmg.is_protection = true;
                else if (IsInvisibleEva(*target))
                    dmg.is_miss = true;
                else
                    dmg = hurtThroughArmour(*target, param._hp, false);
                // A member keeps one entry however many rats hit: later damage is added to the
                // first.
                const auto earlier = std::ranges::find(shown._PlBombDmg, dmg.target, &TargetDmg::target);
                if (earlier == shown._PlBombDmg.end())
                    shown._PlBombDmg.push_back(dmg);
                else
                    *earlier = *earlier + dmg;
                shown._EmBossExt2BomberActList.push_back(em);
                break;
            }
            case ID::DEATH:
            case ID::JACK:
            case ID::JACK_AFTER:
            case ID::QUEEN:
            case ID::KING:
                // These take all the HP of every living member, without asking for protection or
                // evasion as the rats do, and the battle can't be continued afterwards.
                forLiving([&](PlayerParam& pl) {
                    TargetDmg dmg(pl._frame);
                    dmg.hp_dmg = pl.GetSumHP();
                    pl.SubHP(dmg.hp_dmg);
                    shown._PlBombDmg.push_back(dmg);
                });
                m_BtlSetting->m_IsCanNotContinue = true;
                shown._EmBossExt2BomberActList.push_back(em);
                break;
            default:
                break;
        }
        // The battle can't be won without it. It comes back as it first came.
        if (param._is_key_boss)
            m_BtlSetting->m_RestKeySpEmIDList.push_back(param._sub_id != ID::NONE ? param._sub_id
                                                        : EnemyDef::IsHitTransform(param._transform_before_boss)
                                                            ? param._transform_before_boss
                                                            : param._id);
        // This is done for every case above, also for those that escape, as long as the enemy has
        // an icon.
        if (em->Icon()) m_FlushFinalList->push_back(em->Icon());
    }
}

void BattleComputer::DoComputeParasiteTransformEnemy() {
    // Both lists belong to the board and may hold icons from an earlier use, so they are cleared
    // before filling.
    IconList& fallen = *m_IconManager->m_TargettedIconList;
    IconList& seeded = *m_IconManager->m_ReplacedIconList;
    fallen.clear(), seeded.clear();
    int seeds = 0;
    for (const Ptr<Enemy>& em : m_EmManager->GetDeathParasiteEnemyList()) {
        EnemyParam& param = em->Param();
        // The enemy isn't replaced: the same object goes on as form 1, with these IDs, its
        // countdown and its conditions reset.
        param._sub_id = param._generic_en_id = ID::NONE;
        param._transform_no = 1;
        // The right side uses the old maximum before either field changes. A maximum of 200 at a
        // rate of 0.5 makes both 100.
        param._hp = param._hp_max = Up(Params::Battle()->PricillaTransformHpRate * static_cast<float>(param._hp_max));
        param._atk_turn = 1;
        param._cnt_down = 0;
        param.ResetCondition();
        fallen.push_back(em->Icon());
        seeds += 2;
    }
    IconList open = ChangeablePanels(*m_IconManager, {KIND::HERB, KIND::ENERGY, KIND::ATTACK, KIND::REPAIR});
    // Even numbers bring seed A and odd ones seed B, so each fallen enemy is due one of both.
    // Seeds without an open panel are dropped: with one fallen enemy and one panel, only the A is
    // tried.
    for (int i = 0; i < seeds && !open.empty(); ++i)
        if (const Ref<BattleIcon> came = m_IconManager->ReplaceIconToEnemy(
                UniUtil::TakeRandom(open), i % 2 ? ENEMY_POP_TYPE::PARASITE_SEED_B : ENEMY_POP_TYPE::PARASITE_SEED_A))
            seeded.push_back(came);
}

// ---- Healing --------------------------------------------------------------------------------------------------------

int BattleComputer::autoHealOf(const Enemy& em) const {
    // The amount here isn't yet cut to the HP that are missing. The first rule that matches
    // decides.
    const BattleCmnParam& battle = *Params::Battle();
    const EnemyParam& param = em.Param();
    if (param._hp <= 0) return 0;  // beaten, and about to become something else
    const ID id = param.GetEnemyId();
    const auto share = [&](float rate) { return Up(rate * static_cast<float>(param._hp_max)); };
    const ENEMY_TYPE type = param.GetEnemyType();
    // These heal on turns 2, 4, 6 and so on; turn 0 is even as well and has to be kept out.
    // NORMAL_MU takes the plant rate unless its type is PROPELLER.
    if (type == ENEMY_TYPE::PROPELLER || type == ENEMY_TYPE::PLANT || id == ID::NORMAL_MU)
        return param._turn % 2 == 0 && param._turn > 0
                   ? share(type == ENEMY_TYPE::PROPELLER ? battle.Propeller_AutoHealRate : battle.Plant_AutoHealRate)
                   : 0;
    // The division drops the remainder: a maximum of 104 heals 20.
    if (EnemyDef::Plain(id) == ID::ASURA && param._transform_no == 3) return param._hp_max / 5;
    if (EnemyDef::IsPricilla(id)) return param.CalcHPRate(battle.PricillaTransformHealRate);
    return em.IsParasiteBoss() ? param.CalcHPRate(battle.PricillaHpHealRate) : 0;
}

// Missing HP aren't looked at here, so after a yes DoComputeEmAutoHeal may still find nobody to
// heal.
bool BattleComputer::IsAbleEmAutoHeal() const {
    return std::ranges::any_of(m_EmManager->m_EmList,
                               [&](const Ptr<Enemy>& em) { return em->_Icon && !em->IsDie() && autoHealOf(*em) > 0; });
}

void BattleComputer::DoComputeEmAutoHeal() {
    for (const Ptr<Enemy>& em : m_EmManager->m_EmList) {
        // The healed amount is written to the icon's result, so an enemy without an icon is passed
        // over.
        if (!em->_Icon || em->IsDie()) continue;
        // Cut to what is missing: at 95 of 100 HP a heal of 20 becomes 5.
        const int heal = std::min(autoHealOf(*em), em->Param()._hp_max - em->Param()._hp);
        if (heal <= 0) continue;  // whoever is whole has nothing to tell
        em->Param().AddHP(heal);
        em->_Icon->m_ComputeResult->_RecoverVal_AutoHeal = heal;
        PfParam()._EmAutoHealActList.push_back(em);
        ++PfParam()._AutoHealEmCnt;
    }
}

}  // namespace zel
