// The trace: what its panels give, and what treading on them costs. Attacks are in attack.cpp.
#include "app/util/random.h"
#include "app/util/rules.h"
#include "battle/agent/attack.h"
#include "battle/agent/checks.h"
#include "battle/agent/setup.h"
#include "battle/agent/stocks.h"
#include "battle/agent/terms.h"
#include "battle/compute/computer.h"
#include "battle/compute/pursuits.h"
#include "battle/model/board.h"
#include "battle/model/enemy.h"
#include "battle/model/enemy_manager.h"
#include "battle/model/lists.h"
#include "battle/records/battle_counts.h"
#include "battle/records/compute_result.h"
#include "battle/records/player_param.h"
#include "battle/records/step_results.h"
#include "data/defs/battle_def.h"
#include "data/defs/difficulty_set.h"
#include "data/defs/enemy_id.h"
#include "data/defs/enums/fighter.h"
#include "data/defs/enums/panel.h"
#include "data/defs/enums/stage.h"
#include "data/defs/params/battle.h"
#include "data/defs/skill_id.h"
#include "data/defs/tables/agents.h"
#include "data/player/agent_def.h"
#include "data/player/quest_data.h"

namespace zel {

using KIND = BTL_ICON_KIND;

// Settles a request for panels: a traced line enters through DoComputePl, panels gathered by a
// skill through flushRequested. Both go through takePanels, which lets Tread split the request
// into panels that leave and panels that stay, applies burns and acid, and hands energy, repair
// and herb panels to flushSupply. Gains go straight into the player parameters, while each panel's
// compute result and PfParam keep a record to be shown. The totals zeroed here gather along the
// way and are handed on by setComputePlResult. DoComputeTraceAfter runs later and deals the damage
// that waits until the trace was shown.
void BattleComputer::beginTotals() {
    m_TotalAddPanelScore = m_TotalAddExp = m_TotalAddScore = m_TotalAddGold = 0;
    m_HitEmList.clear();
}

void BattleComputer::DoComputePl() {
    BattlePerformParam& shown = PfParam();
    shown.ClearPlParam();
    beginTotals();
    m_TargetByPursueList.clear(), m_TargetBySkillPursueList.clear();
    m_ShotsAtEnemies.clear(), m_ShotsAtBigBoss.clear();
    m_IsWastedShot = false;
    m_Treads.panels.clear(), m_Treads.omens = 0;  // what found nothing to do then
    // An empty trace still wipes the last one's records above, so nothing stale is shown, but it
    // hands on no totals.
    if (m_ReqFlushComboList.empty()) return;

    // The first panel decides the kind for the whole trace.
    const KIND kind = NimbrelUtil::GetNormalizeKind(m_ReqFlushComboList[0]->m_Kind);
    // Enemies in the line don't count here, so the limit combo, the record and the length bonus go
    // by panels actually got.
    const auto count = static_cast<int>(std::ranges::count_if(
        m_ReqFlushComboList, [](const Ref<BattleIcon>& icon) { return icon->IsGet() && !icon->IsEnemy(); }));
    shown._IsLimitCombo = kind != KIND::ATTACK && count >= BattleDef::LIMIT_COMBO_BONUS_REQUIRE_NUM &&
                          !m_BtlSetting->GetStageData().IsNoLimitCombo();
    // A snatched trace ends here: the player gets no supplies and no score, no agents are charged,
    // and the length record stays as it was.
    if (const Ptr<Enemy> thief = snatcher()) return snatch(*thief, kind);
    if (kind == KIND::HERB) procComputeBlueSpoil();
    takePanels(kind, 1, false);
    // Must follow takePanels, since flushSupply still asks IsDooping when it works out each herb.
    if (kind == KIND::HERB) forLiving([](PlayerParam& pl) { pl.SetDoping(false); });  // it holds for one line
    if (kind == KIND::ATTACK) flushAttack();
    chargeAgents(kind, true);
    // Needs the treads that takePanels has just filled. If nobody is able to strike, the pursuits
    // stay empty.
    if (const Ptr<PlayerParam> agent = firstAble())
        for (const BattlePursueParam& pursuit : PursuitsOf(agent, m_Treads, m_IconManager->GetIconList(KIND::ENEMY)))
            m_TargetBySkillPursueList.push_back(pursuit);
    BattleActualParam& actual = m_BtlSetting->m_ActualParam;
    // Indexed by the kind's number, so the order here must match the first four values of
    // BTL_ICON_KIND, and the normalized kind must be one of them.
    int* const longest[] = {&actual._flush_combo_attack, &actual._flush_combo_energy, &actual._flush_combo_repair,
                            &actual._flush_combo_herb};
    int& record = *longest[static_cast<std::size_t>(kind)];
    record = std::max(record, count);
    if (shown._IsLimitCombo) {
        ++actual._limit_combo;
        rewardLimitCombo(kind);
        if (m_BtlSetting->m_IsBigBossStage) leaveComboShell();
    }

    // Long traces are worth more.
    const List<float>& bonus = Params::Battle()->FlushPanel_BonusRate;
    // Lines longer than the table use its last entry: with 10 entries, a count of 14 reads
    // bonus[9]. The table must have at least one entry, or the index would wrap around.
    const auto at = static_cast<std::size_t>(std::min(count, bonus.Count() - 1));
    m_TotalAddScore += Up(bonus[at] * static_cast<float>(m_TotalAddPanelScore));
    setComputePlResult();
}

// Panels that strike by themselves don't know whose they are: whoever can strikes for them.
Ptr<PlayerParam> BattleComputer::firstAble() const {
    // Member order decides among several who could strike. Callers must expect null.
    const List<Ptr<PlayerParam>>& members = m_BtlSetting->m_MemberPlParams;
    const auto able = std::ranges::find_if(members, [](const Ptr<PlayerParam>& m) { return m->IsReadyAttack(false); });
    return able == members.end() ? nullptr : *able;
}

// Against big bosses the last panel of a very long line stays, as a shell for all guns.
void BattleComputer::leaveComboShell() {
    // Searches from the end and passes over durability panels, as they stay on the board and can't
    // become a shell. The panel found must also be among those that leave, or nothing is replaced.
    const auto last = std::ranges::find_if(m_ReqFlushComboList.rbegin(), m_ReqFlushComboList.rend(),
                                           [](const Ref<BattleIcon>& icon) { return !icon->IsDurabilityPanel(); });
    if (last == m_ReqFlushComboList.rend() || !m_FlushFinalList->Contains(*last)) return;
    const Ref<BattleIcon> panel = *last;
    // A copy of the values, not of the pointer: it is written back after the replacement, so what
    // the panel gave is still there to show.
    const BattleIconComputeResult gains = *panel->m_ComputeResult;
    // Off the final list, because this panel no longer leaves the board.
    m_FlushFinalList->Remove(panel);
    m_IconManager->ReplaceIconToShell(panel, BTL_ICON_GUN_TYPE::COMBO);
    *panel->m_ComputeResult = gains;
    panel->m_ComputeResult->_IsReplaceComboShell = PfParam()._IsLimitComboPopShell = true;
}

// One boss takes whole traces that pass it by, unless it is full.
Ptr<Enemy> BattleComputer::snatcher() const {
    // A dead, overflowing or stopped boss lets traces pass. So does a trace that runs through the
    // boss itself; otherwise one panel next to it is enough to lose the whole line.
    const Ptr<Enemy> boss = m_EmManager->GetBoss(ENEMY_ID::SNATCH, ENEMY_ID::PROSNATCH);
    if (!boss || boss->IsDie() || boss->IsOverflow() || boss->IsConditionStop()) return nullptr;
    if (m_ReqFlushComboList.Contains(boss->Icon())) return nullptr;
    return std::ranges::any_of(m_ReqFlushComboList,
                               [&](const Ref<BattleIcon>& icon) { return icon->IsAdjascent(*boss->Icon()); })
               ? boss
               : nullptr;
}

// The ground answers whoever gets the panels. Gives those that leave the board: enemies stay unless they fall, and what
// is held fast stays, too.
static IconList Tread(BattleComputer& computer) {
    Treads& treads = computer.m_Treads;
    // Souls come first: those that fall now leave theirs for others.
    for (const Ref<BattleIcon>& icon : computer.m_ReqFlushComboList)
        if (icon->IsSurviveSoul()) {
            // A pass of its own, so that the soul marks of the whole line are counted and deleted
            // before any panel is added to the treads.
            ++treads.souls;
            icon->MapInfo().SetSurvive(BTL_SURVIVE_TYPE::DELETE, 0, 0);
        }
    IconList gone;
    for (const Ref<BattleIcon>& icon : computer.m_ReqFlushComboList) {
        // Held panels are only noted: they are neither added to the treads nor given back as gone.
        if (icon->IsDurabilityPanel()) {
            treads.held.push_back(icon);
            continue;
        }
        treads.Add(*icon);
        // Enemies do count as trodden on, but stay off the list of what leaves.
        if (!icon->IsEnemy()) gone.push_back(icon);
    }
    return gone;
}

// Gives what it won by that.
static int Feed(EnemyParam& em, int hp) {
    // Measures the change instead of trusting the amount asked for. If AddHP stops at a maximum of
    // 100, feeding 20 to a boss at 95 gives 5, and that is what gets shown.
    const int before = em._hp;
    em.AddHP(hp);
    return em._hp - before;
}

void BattleComputer::snatch(Enemy& boss, KIND kind) {
    const BattleCmnParam& battle = *Params::Battle();
    BattleIconComputeResult& result = *boss.Icon()->m_ComputeResult;
    result.Clear();
    PfParam()._IsBossSnatch_IconGet = true;
    *m_FlushFinalList = Tread(*this);
    // An attack line strengthens the boss; the other kinds heal it, by more the more panels left
    // the board.
    if (kind == KIND::ATTACK) {
        boss.SetAtkup(battle.BossSnatchOverflowTurnNum);
    } else {
        result._RecoverVal_Spoiler =
            Feed(boss.Param(), boss.Param().CalcHPRate(static_cast<float>(m_FlushFinalList->size())));
    }
    // The stock grows over several snatches. With a threshold of 20, a stock of 15 and 8 more
    // panels make 23: the boss overflows and the stock restarts at 0, so the 3 left over are lost.
    // While it overflows, snatcher gives null and traces reach the player again.
    boss.Param()._snatch_stock += m_FlushFinalList->Count();
    if (boss.Param()._snatch_stock < battle.BossSnatchOverflowIconNum) return;
    boss.Param()._snatch_stock = 0;
    boss.SetOverflow(battle.BossSnatchOverflowTurnNum);
    result._IsPlAtkTransformed = PfParam()._IsBossSnatch_Overflow = true;
}

// Another one feeds on blue hearts.
void BattleComputer::procComputeBlueSpoil() {
    const Ptr<Enemy> boss = m_EmManager->GetBoss(ENEMY_ID::LOVER, ENEMY_ID::PROLOVER);
    if (!boss || boss->IsDie()) return;
    // Counts over the whole request and heals once: 3 blue hearts at 50 each ask for 150. Without
    // any, neither the result nor the flags are touched.
    const auto blue =
        std::ranges::count_if(m_ReqFlushComboList, [](const Ref<BattleIcon>& icon) { return icon->IsBluePanel(); });
    if (blue == 0) return;
    boss->Icon()->m_ComputeResult->_RecoverVal_Spoiler =
        Feed(boss->Param(), static_cast<int>(blue) * Params::Battle()->BossBlueSpoilHealVal);
    PfParam()._IsBossBlueSpoil_IconGet = true;
    PfParam()._BossBlueSpoil_Icon = boss->Icon();
}

// Everything that a request takes off the board, but for the enemies: a trace, or what a skill gathers. `rate`: of what
// a traced panel gives.
void BattleComputer::takePanels(KIND kind, float rate, bool by_skill) {
    // Taken before anything can hurt. targetPlParamFlushIcon later compares with _hp_before to
    // tell who fell by this very trace from who was down already.
    for (const Ptr<PlayerParam>& member : m_BtlSetting->m_MemberPlParams) {
        member->_hp_before = member->GetSumHP();
        member->_durability_before = member->GetSumDUR();
    }
    // The whole line is gone through first, so a serum at its end already counts for the herbs at
    // its start.
    for (const Ref<BattleIcon>& icon : m_ReqFlushComboList) {
        icon->m_ComputeResult->Clear();
        icon->m_AllComputeResults.clear();
        icon->m_IsGetBread = icon->m_IsGetBomb = false;
        m_FlushSerumCnt += icon->IsSerumPanel();
    }

    const IconList gone = Tread(*this);
    // Enemies in the line add their status too; only held panels are left out.
    for (const Ref<BattleIcon>& icon : m_ReqFlushComboList)
        if (!icon->IsDurabilityPanel()) m_Treads.AddStatus(*icon, Stage().BossPoisonEffSuccessRate, by_skill);
    for (const Ref<BattleIcon>& icon : gone) {
        // The harm of a panel comes before its gain, so a burning herb may first fell somebody and
        // then be given to them.
        treadStatus(*icon);
        if (kind == KIND::ATTACK) {
            m_FlushGunCnt += icon->IsAttack();  // shells are for the great shadow
            // Attack panels gathered by a skill bring no experience or score. The other kinds are
            // rewarded in flushSupply either way.
            if (!by_skill)
                addPanelReward(Params::Battle()->IconGetExpBaseParam._exp_atk,
                               Params::Battle()->IconGetScoreBaseParam._score_atk);
        } else {
            // The last flag goes to the last panel that leaves the board, which need not be the
            // last one traced.
            flushSupply(icon, rate, by_skill, icon == gone.back());
        }
        m_BtlSetting->m_ScoreParam._gold_panel += icon->IsGoldPanel();
        m_BtlSetting->m_ActualParam._gold_shell_panel += icon->IsGoldShellPanel();
        m_FlushFinalList->push_back(icon);
        m_PlParam->AddKindGetStock(icon->m_Kind, 1);
    }

    // Only after the panels were handed out, so flushSupply still sees who is numb. Herbs cure
    // poison for everyone living; it takes serum to lift the other two states.
    if (kind == KIND::HERB)
        forLiving([&](PlayerParam& pl) {
            // Must be read before the next line clears the poison.
            m_heal_poison |= pl.IsPoison();
            pl._is_poison = 0;
            if (m_FlushSerumCnt > 0) pl._is_adirium = pl._is_zombie = 0;
        });
    // Clamped once at the end, not per panel: with 3 energy, a panel of -5 and one of +4 leave 2,
    // whereas clamping in between would leave 4.
    m_PlParam->_energy_num = std::max(m_PlParam->_energy_num, 0.0f);  // some panels take away
    forLiving([](PlayerParam& pl) { pl._repair_num = std::max(pl._repair_num, 0.0f); });
}

// The skill's way in: no limit combo, length bonus or length record, and the panel score is added
// as it is. An empty request still hands on its zero totals.
void BattleComputer::flushRequested(float rate) {
    beginTotals();
    if (!m_ReqFlushComboList.empty()) {
        const KIND kind = m_ReqFlushComboList[0]->m_Kind;
        takePanels(kind, rate, true);
        if (kind == KIND::HERB) procComputeBlueSpoil();
        chargeAgents(kind, false);
    }
    m_TotalAddScore += m_TotalAddPanelScore;
    setComputePlResult();
}

// ---- Energy, repair and herb ----------------------------------------------------------------------------------------

// Whom a panel of a tag battle helps: those who need it most.
Ptr<PlayerParam> BattleComputer::targetPlParamFlushIcon(KIND kind) const {
    // Both lists grow together, so the index drawn from the weights also finds the member.
    List<Ptr<PlayerParam>> living;
    List<int> weights;
    for (const Ptr<PlayerParam>& member : m_BtlSetting->m_MemberPlParams) {
        // Hearts that burn or corrode also raise whoever falls by them.
        if (member->IsDie() && (kind != KIND::HERB || member->_hp_before <= 0)) continue;
        // A herb would be wasted on them, as flushSupply gives the numb nothing without serum.
        // They stay in the list with weight 0.
        const bool numb = (member->IsAdirium() || member->IsZombie()) && m_FlushSerumCnt == 0;
        living.push_back(member);
        // Repair treats everybody with damaged armour alike, at 100. Herbs favour the weak: at 30%
        // HP the weight is 70, at 90% it is 10.
        weights.push_back(kind == KIND::REPAIR ? (member->IsFullDUR() ? 0 : 100)
                          : numb               ? 0
                                               : std::max(100 - Up(member->GetRateHP() * 100), 0));
    }
    return living.empty() ? nullptr : living[UniUtil::DevideRandom(weights)];
}

float BattleComputer::EnergyOfPanel() const {
    const AgentSkillParams& skill = *Params::Skill();
    float energy = m_EnergyAddNum;
    forLiving([&](const PlayerParam& pl) {
        // Each member's raises multiply what has been added so far, so order matters. From 1, a
        // first member with base 1 and a raise of 0.5 gives 3, and a second with base 1 makes it
        // 4; the other way round gives 4.5.
        energy += pl._add_energy_base;
        for (const Rate& more :
             {Rate(pl._is_vacation_b, skill.VacationBEnergyAdd), Rate(pl._is_seraphic_b, skill.SeraphicBEnergyAdd),
              Rate(pl._is_manjuu_b, skill.VacationBEnergyAdd)})
            energy *= 1 + more.rate;
    });
    return energy;
}
float BattleComputer::RepairRate() const {
    const AgentSkillParams& skill = *Params::Skill();
    // A jamming big boss starts the rate at 0, and no raise below can lift it from there. Its
    // existence is checked before the pointer is used.
    const bool jammed = m_EmManager->IsExistBigBoss() && m_EmManager->m_BigBoss->IsRepairJammer();
    float rate = jammed ? 0 : 1;
    forLiving([&](const PlayerParam& pl) {
        for (const Rate& more :
             {Rate(pl._is_vacation_c, skill.VacationCRepairAdd), Rate(pl._is_seraphic_c, skill.SeraphicCRepairAdd),
              Rate(pl._is_manjuu_c, skill.VacationCRepairAdd)})
            rate *= 1 + more.rate;
    });
    return rate;
}

// Takes one panel and books its gain. The early returns matter: a panel that ends in one of them
// still leaves the board and is counted, but brings no experience or score.
void BattleComputer::flushSupply(const Ref<BattleIcon>& icon, float rate, bool by_skill, bool is_last) {
    const BattleCmnParam& battle = *Params::Battle();
    const bool tag = m_BtlSetting->IsBattleModeTag();
    BattleIconComputeResult& result = *icon->m_ComputeResult;
    const KIND kind = icon->m_Kind;
    ++(kind == KIND::ENERGY ? m_FlushEnergyCnt : kind == KIND::REPAIR ? m_FlushRepairCnt : m_FlushHerbCnt);
    // One muddy panel anywhere in the request spoils all of its supplies, even if that panel
    // itself stays.
    if (std::ranges::any_of(m_ReqFlushComboList, &BattleIcon::IsSludge,
                            [](const Ref<BattleIcon>& at) -> const BattleIcon& { return *at; })) {
        // Mud spoils the trace, and herbs in it shock.
        if (kind == KIND::HERB) m_Treads.ills.push_back({BTL_PL_STATUS::ELECTRIC, 100});
        return;
    }

    const float bonus = by_skill ? 1 : GetPanelBonus(kind);
    // Herb and repair pass a skill's rate on to GetPanelWorth, and traces pass nothing. Energy
    // multiplies by the rate itself.
    const std::optional<float> gathered = by_skill ? std::optional(rate) : std::nullopt;
    // Long traces have a chance of more. In percent.
    const auto combo_bonus = [&](int rate, float mul) {
        // The rate here is the chance given to the lambda, not the method's own rate. Each panel
        // rolls for itself, and a win with mul 0.5 gives 1.5 times. The length includes enemies
        // and held panels.
        if (by_skill || m_ReqFlushComboList.Count() < BattleDef::COMBO_BONUS_REQUIRE_NUM) return 1.0f;
        result._IsComboBonus = UniUtil::CheckRate(static_cast<float>(rate) * battle.ComboBonusCheckMulRate);
        return result._IsComboBonus ? 1 + mul : 1;
    };

    if (kind == KIND::ENERGY) {
        takePresents(*icon);
        const float base = EnergyOfPanel();
        const bool plain = by_skill && icon->IsHighPanel();  // only traces find more in it
        const float gain = (plain ? base * rate : GetPanelWorth(*icon, base * rate)) * bonus *
                           combo_bonus(m_PlParam->_bonus_energy_rate, battle.EngBonusAddNumMulRate);
        // With an EX skill the panel adds no energy, yet it still counts and brings its reward.
        result._AddEnergyNum = m_PlParam->_has_ex_skill ? 0 : gain;
        m_PlParam->_energy_num += result._AddEnergyNum;
        return addPanelReward(battle.IconGetExpBaseParam._exp_energy, battle.IconGetScoreBaseParam._score_energy);
    }

    const Ptr<PlayerParam> target = tag ? targetPlParamFlushIcon(kind) : m_PlParam;
    // In a tag battle there may be nobody left to help.
    if (!target) return;
    PlayerParam& pl = *target;
    if (tag) result._TargetPlNum = pl._frame;
    // The marsh changes herbs and repair, but not energy, which has returned by now.
    const float ground = m_StageTerrain == STAGE_TERRAIN::MARSH ? battle.TerrainHealRateMulRate_Marsh : 1;

    if (kind == KIND::HERB) {
        // The numb get nothing from herbs without serum, not even the presents.
        if ((pl.IsAdirium() || pl.IsZombie()) && m_FlushSerumCnt == 0) return;
        takePresents(*icon);
        const float base =
            static_cast<float>(pl._recover_herb) * (tag ? AgentDef::GetAgent(pl._agent_id)._herb_base : 1);
        const float worth = GetPanelWorth(*icon, base, pl.IsDooping(), gathered) * ground * bonus;
        result._AddHP = pl.CalcHPRate(worth);
        pl.ClampHP(result._AddHP);
        if (!tag) checkGetBread(*icon, is_last);
        return addPanelReward(battle.IconGetExpBaseParam._exp_herb, battle.IconGetScoreBaseParam._score_herb);
    }

    takePresents(*icon);
    // Some stages hide bombs in what mends armour. Skills find none.
    if (!by_skill && Stage().Repair_Bomb_Apper_Rate > 0 && UniUtil::CheckRate(Stage().Repair_Bomb_Apper_Rate)) {
        icon->m_IsGetBomb = true;
        pl.SetBombAdhere(true);
    }
    const float more = RepairRate() * (tag ? AgentDef::GetAgent(pl._agent_id)._repair_base : 1);
    const auto worth = [&](float base) { return GetPanelWorth(*icon, base * more, false, gathered) * ground * bonus; };
    // Broken armour is put together first.
    if (pl._is_armor_break) {
        // Broken armour gathers repair points instead of durability, and only here can a long
        // trace bring its extra. Whole armour, below, never rolls for it.
        result._AddRepairNum = worth(pl._add_repair_base + m_RepairAddNum) *
                               combo_bonus(pl._bonus_repair_rate, battle.RpBonusAddNumkMulRate);
        pl._repair_num += result._AddRepairNum;
    } else {
        result._AddDUR = pl.CalcDURRate(worth(static_cast<float>(pl._recover_repair)));
        pl.ClampDUR(result._AddDUR);
    }
    addPanelReward(battle.IconGetExpBaseParam._exp_repair, battle.IconGetScoreBaseParam._score_repair);
}

// Burning and corroded panels hurt everyone.
void BattleComputer::treadStatus(BattleIcon& icon) {
    const BattleCmnParam& battle = *Params::Battle();
    // Konen is kept apart from other flames, because its damage is a share of each member's HP
    // instead of the panel's own amount.
    const bool konen = icon.m_Status == BTL_ICON_STATUS::KONEN, flame = icon.IsFlame() && !konen;
    if (!flame && !icon.IsAcid() && !konen) return;
    forLiving([&](PlayerParam& pl) {
        // A protected member is skipped altogether, with no damage and no record on the panel.
        if (CheckProtect(pl, false)) return;
        TargetDmg dmg = hurt(pl, konen ? pl.CalcHPRate(battle.BossKonka_DmgHpRate) : icon.m_StatusDmg);
        dmg.is_konen_effect = konen;
        dmg.is_acid_effect = icon.IsAcid();
        dmg.is_hell_flame_effect = icon.m_Status == BTL_ICON_STATUS::HELL_FLAME;
        dmg.is_flame_effect = flame && !dmg.is_hell_flame_effect;
        // Konen also wears down armour, but only while it is whole; a broken one can't break
        // again.
        if (konen && !pl.IsArmorBreak()) {
            dmg.dur_dmg = pl.CalcDURRate(battle.BossKonka_DmgDurRate);
            dmg.is_armor_break = loseDUR(pl, dmg.dur_dmg);
        }
        icon.m_ComputeResult->_HitStatusDmg.push_back(dmg);
        if (dmg.is_armor_break) PfParam()._PlBreakList.push_back(dmg);
    });
    // Once per panel, however many it hurt and even if everyone was protected. Konen doesn't count
    // as flame.
    m_BtlSetting->m_ActualParam._acid_damage_count += icon.IsAcid();
    m_BtlSetting->m_ActualParam._flame_damage_count += flame;
}

// Now and then there is bread among the herbs, and surely in a long trace.
void BattleComputer::checkGetBread(BattleIcon& icon, bool is_last) {
    const BattleCmnParam& battle = *Params::Battle();
    const int count = m_ReqFlushComboList.Count();
    // Only the last panel to leave is asked, so a line gives one bread at most.
    if (!is_last || m_BtlSetting->GetStageData().IsNoHungryPlay()) return;
    const QuestDifficultySet& stage = Stage();
    // In percent, with the member's supply rate as a fraction: 5 for the stage, 10 for a long
    // trace and 0.2 of supply make 35.
    const int rate = stage.GetBreadByHerbRate +
                     (count >= BattleDef::COMBO_BONUS_REQUIRE_NUM ? stage.GetBreadByHerbCBRate : 0) +
                     static_cast<int>(m_PlParam->_food_supply_rate * 100);
    // From BreadFixFlushCnt panels on, no roll is made and the bread is certain. The next roll
    // only decides which sort it is.
    if (count < battle.BreadFixFlushCnt && !UniUtil::CheckRate(rate)) return;
    const bool baked = UniUtil::CheckRate(battle.BakedBreadAppearRate);
    ++(baked ? m_GetCakeCnt : m_GetBreadCnt);
    icon.m_IsGetBread = true;
    icon.m_GetBreadKind = baked ? BREAD_KIND::BAKED : BREAD_KIND::NORMAL;
    icon.m_ComputeResult->_AddStomach =
        static_cast<float>(baked ? battle.BreadStomach_Baked : battle.BreadStomach_Normal);
    m_PlParam->AddStomach(icon.m_ComputeResult->_AddStomach);
}

void BattleComputer::rewardLimitCombo(KIND kind) {
    const bool tag = m_BtlSetting->IsBattleModeTag();
    // Herbs fill the stomach of a lone player, while in a tag battle they raise the fallen. Attack
    // lines don't get here, as they can't be limit combos.
    if (kind == KIND::HERB && !tag) {
        ++m_GetCakeCnt;
        return m_PlParam->AddStomach(static_cast<float>(Params::Battle()->BreadStomach_Baked));
    }
    if (kind == KIND::HERB) return recoveryDieTarget();
    forLiving([&](PlayerParam& pl) {
        // Energy shortens the skill waits of everyone living by 2 turns.
        if (kind == KIND::ENERGY) procComputeOneCharge(pl, 2);
        // The guard doesn't stack: whoever has one already, or is protected by a shell, gets no
        // other.
        if (kind == KIND::REPAIR && !pl.IsOnceAntiBio() && !pl.IsShellProtect()) ++pl._is_once_anti_bio;
    });
}

void BattleComputer::procComputeOneCharge(PlayerParam& pl, int num) {
    // Slots without a skill are passed over, and so is ONE_CHARGE itself. The wait stops at 0:
    // with num 2, a wait of 5 becomes 3 and a wait of 1 becomes 0.
    for (std::size_t i = 0; i < pl._skills.size(); ++i)
        if (pl._skills[i] > 0 && SKILL_ID{pl._skills[i]} != SKILL_ID::ONE_CHARGE)
            pl._skill_rest_turns[i] = std::max(pl._skill_rest_turns[i] - num, 0);
}

void BattleComputer::recoveryDieTarget() {
    List<Ptr<PlayerParam>> fallen;
    for (const Ptr<PlayerParam>& member : m_BtlSetting->m_MemberPlParams)
        if (member->IsDie()) fallen.push_back(member);
    // One fallen member at random is raised with full HP. The support buddy gets a turn only when
    // no member is down.
    if (!fallen.empty()) {
        PlayerParam& pl = *UniUtil::GetRandom(fallen);
        rise(pl);
        pl.FullHP();
        PfParam()._TargetLimitComboRecover = pl._frame;
        return;
    }
    if (!m_BtlSetting->IsValidSupport()) return;
    const Ptr<PlayerParam> buddy = m_BtlSetting->GetNextBuddyPlParam();
    if (!buddy || !buddy->IsDie()) return;
    rise(*buddy);
    buddy->FullHP();
    PfParam()._SupportLimitComboRecover = true;
}

// ---- What follows once the trace was shown --------------------------------------------------------------------------

void BattleComputer::DoComputeTraceAfter() {
    BattlePerformParam& shown = PfParam();
    shown._PlBreakList.clear();  // those of the trace were shown
    for (const auto& [frame, dmg] : m_ReflectedDmg) {
        PlayerParam& pl = *m_BtlSetting->m_MemberPlParams[frame];
        // Asked anew for each entry, so whoever fell by an earlier reflection isn't hit again.
        if (pl.IsDie()) continue;
        TargetDmg record(frame);
        if (CheckProtect(pl, false))
            record.is_protection = true;
        else
            record = hurtThroughArmour(pl, dmg);
        shown._PlReflectedDmg.push_back(record);
    }
    // Cleared before the next return, so the same reflections can't be dealt twice.
    m_ReflectedDmg.clear();
    if (!HasShot()) return;
    // Whoever is confused hits somebody, maybe themselves; whoever is beside themselves, one of the others.
    const BattleCmnParam& battle = *Params::Battle();
    // Draws from those living at that moment, without the one given. Gives null if nobody is left.
    const auto anybody = [&](const PlayerParam* but) {
        List<PlayerParam*> open;
        forLiving([&](PlayerParam& pl) {
            if (&pl != but) open.push_back(&pl);
        });
        return open.empty() ? nullptr : UniUtil::GetRandom(open);
    };
    forLiving([&](PlayerParam& pl) {
        if (!pl.IsConfuse() || !pl.IsReadyAttack(false)) return;
        const float rate = static_cast<float>(battle.ConfuseDmgBaseMulRate) / 100;
        // The pool can't be empty here, as it includes the confused member. With a rate of 50 and
        // a base attack of 80, the victim takes 40.
        shown._PlConfuseDmg.push_back(hurt(*anybody(nullptr), Up(rate * static_cast<float>(GetBaseAtk(pl)))));
    });
    forLiving([&](PlayerParam& pl) {
        // Whoever stands alone has no other to hit, so nothing is rolled.
        PlayerParam* const victim = pl.IsAdirium() || pl.IsZombie() ? anybody(&pl) : nullptr;
        if (!victim || !UniUtil::CheckRate(battle.AdiriumPlAttackRate)) return;
        // Sums over all attack sources, each scaled by its own rate: arms of 40 at 0.5 and a base
        // of 100 at 0.2 make 40.
        int dmg = 0;
        for (const BattleAttackParam& source : pl._attack_params)
            dmg += Up((source._is_arms ? battle.AdiriumArmsAtkRate : battle.AdiriumBaseAtkRate) *
                      static_cast<float>(GetAtk(pl, source, false)));
        // The record tells who was hit; pl_from adds who did it.
        shown._PlAdiriumDmg.emplace_back(hurt(*victim, dmg)).pl_from = pl._frame;
    });
}

}  // namespace zel
