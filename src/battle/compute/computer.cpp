/*
 * Prepares the battle's computer for a new, resumed or skipped battle, begins its steps, and looks
 * after the party's falls and returns. The set-ups go through bind(), which takes pointers from
 * the running battle and resets the working state, so nothing else here may run before one of
 * them. Steps then pass their panels through the request and final lists. Party checks read the
 * members in the battle's setting, while revivals and armour repairs change the agents directly,
 * leave tags in the performer's record and return whether anything happened.
 */
#include "battle/compute/computer.h"

#include "app/util/random.h"
#include "battle/agent/setup.h"
#include "battle/agent/stocks.h"
#include "battle/model/director.h"
#include "battle/model/enemy.h"
#include "battle/model/enemy_manager.h"
#include "battle/model/hub.h"
#include "battle/model/lists.h"
#include "battle/records/attack_param.h"
#include "battle/records/battle_counts.h"
#include "battle/records/battle_setting.h"
#include "battle/records/enemy_param.h"
#include "battle/records/player_param.h"
#include "battle/records/step_results.h"
#include "data/defs/difficulty_set.h"
#include "data/defs/enemy_id.h"
#include "data/defs/enums/fighter.h"
#include "data/defs/enums/stage.h"
#include "data/defs/params/battle.h"
#include "engine/record/fields.h"

namespace zel {

FIELDS(BattleComputer)

// ---- Set-up ---------------------------------------------------------------------------------------------------------

void BattleComputer::bind() {
    // The battle and its setting must exist by now, as both are dereferenced unchecked. The
    // leading agent is only a starting value: SetPlayerParam replaces it later without touching
    // the setting.
    SysBattle& battle = *Sys::Battle();
    m_BtlSetting = battle.m_Setting;
    m_PlParam = m_BtlSetting->m_PlParam;
    m_IconManager = battle.m_IconManager;
    m_EmManager = battle.m_EnemyManager;
    m_Performer = battle.m_Performer;

    const QuestDifficultySet& stage = Stage();
    m_EnergyAddNum = m_RepairAddNum = 1;
    m_StageTraps = stage.StageTraps;
    // The comparison adds 1 or 0, so in this mode a BAKUFUN or MOUKA trap with 2 objects gets 3,
    // while other kinds keep their count.
    if (m_BtlSetting->m_IsExMode)
        for (BattleTrapData& trap : m_StageTraps)
            trap.TrapObjectCount += trap.StageTrap == STAGE_TRAP::BAKUFUN || trap.StageTrap == STAGE_TRAP::MOUKA;
    SetFloorTrap();
    m_StageSpAttr = SP_ATTR::NONE;
    m_StageSpEnvList = stage.StageSpEnvList;
    m_StageTerrain = stage.StageTerrain;
    m_TerrainStep = stage.TerrainStep;
    // A full gauge would bring nothing.
    m_IsSkillGetAndUpCntStop =
        m_BtlSetting->m_IsBonusSkillNone && !stage.ValidBonusSkill && !m_BtlSetting->m_IsSkillUpBonusNone;

    // An empty request leaves no panels, final list or flush counts of an earlier battle behind.
    RequestFlush({});
    ResetReflection();
    m_Treads = {};
    // Environment values 4 to 9 become attributes 1 to 6: a 5 gives 2, while a 3 gives 0 and is
    // passed over. If several fit, the last one wins; if none does, NONE stays.
    for (int i = 0; i < m_StageSpEnvList.Count(); ++i)
        if (const int attr = static_cast<int>(m_StageSpEnvList[i]) - 3; attr >= 1 && attr <= 6)
            m_StageSpAttr = SP_ATTR{attr};
    m_TargetByPursueList.clear(), m_TargetBySkillPursueList.clear();
    m_TargetByContinuousDmgList.clear(), m_ReflectedDmg.clear();
    m_IsTargetByContinuousBigBossDmg = m_IsAgentChangeTurnEnd = m_IsSkillAfterTurnSkip = m_heal_poison = false;
    m_AddUgCnt = m_AddSkillUpCnt = m_AddSkillUpCntAfter = 0;
    m_ComputeBossExt1 = nullptr;
}

void BattleComputer::SetUp() {
    bind();
    // Needs the pointers that bind() has just set. A resumed battle leaves this step out, since
    // its agents are not those of a new battle.
    SetTerrain();
    initEnemy(true);
}

void BattleComputer::SetUpContinue() {
    bind();
    initEnemy(false);
}

void BattleComputer::SetUpQuestSKip() {
    bind();
    // Comes after bind(), which supplies the manager, and before initEnemy(), whose enemies it
    // would otherwise clear away.
    m_EmManager->ClearAll();
    initEnemy(true);
}

float BattleComputer::BaseAtkCalcMulRate() const {
    // The rate type serves directly as an index, here and for the arms, so a new type needs an
    // entry in both lists.
    return Params::Battle()
        ->TypeBaseAtkCalcMulRateList[static_cast<std::size_t>(Sys::Battle()->Setting().m_AtkRateType)];
}
float BattleComputer::ArmsAtkCalcMulRate() const {
    return Params::Battle()
        ->TypeArmsAtkCalcMulRateList[static_cast<std::size_t>(Sys::Battle()->Setting().m_AtkRateType)];
}

// ---- Requests -------------------------------------------------------------------------------------------------------

void BattleComputer::RequestFlush(const IconList& req_list) {
    m_ReqFlushComboList = req_list;
    // The board empties the old one when its panels go.
    m_FlushFinalList = Make<IconList>();
    // These counts last only until the next request; whoever needs them must read them before
    // that.
    m_FlushGunCnt = m_FlushEnergyCnt = m_FlushRepairCnt = m_FlushHerbCnt = m_FlushSerumCnt = m_GetBreadCnt =
        m_GetCakeCnt = 0;
}

// Gives each living enemy's panel once, in the order of first mention. With pursuits of A, B, A
// and B already dead, the result is just A, so several pursuers of one enemy still make one
// target.
IconList BattleComputer::livingTargets(const List<BattlePursueParam>& list) {
    IconList targets;
    for (const BattlePursueParam& pursue : list) {
        const Ref<BattleIcon>& icon = pursue.TargetIcon;
        if (icon && icon->m_Enemy && !icon->m_Enemy->IsDie() && !targets.Contains(icon)) targets.push_back(icon);
    }
    return targets;
}

// Keeps one entry per agent, found by its frame. Provocations of frames 2, 0, 2 give an entry for
// 2 with two panels, then one for 0. Unlike livingTargets(), it keeps repeated panels.
void BattleComputer::AddTargetByReflectionList(const PlayerParam& agent, const Ref<BattleIcon>& icon) {
    for (auto& [frame, icons] : m_TargetByReflectionList)
        if (frame == agent._frame) return icons.push_back(icon);
    m_TargetByReflectionList.push_back({agent._frame, {icon}});
}

// ---- The party ------------------------------------------------------------------------------------------------------

const List<Ptr<PlayerParam>>& BattleComputer::members() const { return m_BtlSetting->m_MemberPlParams; }
bool BattleComputer::isAlive(const PlayerParam& member) { return !member.IsDie(); }
int BattleComputer::livingMembers() const {
    int living = 0;
    forLiving([&](const PlayerParam&) { ++living; });
    return living;
}

// Also true for a party without members, as the count is then 0.
bool BattleComputer::IsPlayerDie() const { return livingMembers() == 0; }

bool BattleComputer::IsPlayerTurnOK() const {
    return std::ranges::any_of(m_BtlSetting->m_MemberPlParams,
                               [](const Ptr<PlayerParam>& member) { return member->IsReadyAttack(true); });
}

// Each check adds 0 or 1, so a counter tells in how many calls the trouble was there; a second
// call in the same turn would count it again.
void BattleComputer::CheckStatusActual() {
    const PlayerParam& pl = *m_PlParam;
    BattleActualParam& actual = m_BtlSetting->m_ActualParam;
    actual._armorbreak_count += pl.IsArmorBreak();
    actual._danger_count += pl.IsPlayerDying();
    actual._hungry_count += pl.IsHungry();
    // Joined by "or", so an agent with both poisons still counts once.
    actual._poison_count += pl.IsPoison() || pl.IsDeadPoison();
    actual._electric_count += pl.IsElectric();
    actual._darkness_count += pl.IsDarkness();
    actual._confuse_count += pl.IsConfuse();
    actual._atk_down_count += pl.IsAttackDown();
    actual._dull_count += pl.IsDull();
}

void BattleComputer::DoComputePlContinue() {
    BattleSetting& setting = *m_BtlSetting;
    setting.UseContinue(setting.m_ContinueResult);
    // Goes through the set agents rather than the battle's members, and doesn't ask who is alive,
    // so the fallen are restored as well.
    for (const Ptr<PlayerParam>& agent : setting.m_SetPlParams) {
        agent->FullHP();
        agent->RestoreDUR();
        agent->SetFullStomach();
        ResetCondition(*agent);
        // Zeroes rest and lock turns alike, so neither holds a skill back after the continue.
        DivineReset(*agent);
        for (List<int>* turns : {&agent->_skill_rest_turns, &agent->_skill_lock_turns})
            std::fill(turns->begin(), turns->end(), 0);
    }
    if (m_EmManager->IsExistKeyBoss()) setting.m_SpEmTurnNum = 0;
    setting.m_RestSwitchAgentTurn = 0;
    m_Treads.omens = 0;  // the curse has found nobody
    ++setting.m_ActualParam._continue_count;
}

// ---- Revivals -------------------------------------------------------------------------------------------------------

// A boss who silences silences those who come back, too.
void BattleComputer::rise(PlayerParam& pl) {
    // Health is left to the caller. The resets come first, so that the silence set below isn't
    // exposed to them.
    ResetCondition(pl);
    DivineReset(pl);
    // The boss's presence isn't enough: another living member must still be silenced. Someone who
    // rises while all others lie fallen therefore comes back with its skills.
    const bool silenced = m_EmManager->IsExistBoss(ENEMY_ID::SILENT, ENEMY_ID::PROSILENT) &&
                          std::ranges::any_of(m_BtlSetting->m_MemberPlParams, [&](const Ptr<PlayerParam>& member) {
                              return member.get() != &pl && !member->IsDie() && member->IsSkillDisable();
                          });
    if (silenced) pl.SetSkillDisableFromSilent(true);
}

bool BattleComputer::CheckDivineBressing() {
    bool risen = false;
    const auto heal = [&](PlayerParam& pl, int hp_rate) {
        rise(pl);
        // A small rate may round down to 0 health, which would leave the agent fallen; at least 1
        // is given.
        pl._hp = std::max(pl.CalcHPRate(static_cast<float>(hp_rate)), 1);
    };
    for (const Ptr<PlayerParam>& member : m_BtlSetting->m_MemberPlParams) {
        PlayerParam& pl = *member;
        if (!pl.IsDie()) continue;
        // The catalyst goes first and needs no luck. The blessing isn't even looked at then, so
        // its flag and its roll are kept for another fall.
        if (pl._is_catalyst > 0) {
            const BattleCmnParam& battle = *Params::Battle();
            const auto level = static_cast<std::size_t>(pl._pricilla_level);
            --pl._is_catalyst;
            heal(pl, battle.NewDivineBressingHealHpRate[level]);
            pl.AddDUR(pl.CalcDURRate(static_cast<float>(battle.NewDivineBressingHealDurRate[level])));
            pl.RepairBreak();
            mark(PfParam()._IsCatalystRecoverTag, pl);
            risen = true;
        } else if (pl.IsDivineBressing()) {
            // Set before the roll, so it stands even when the roll fails and the agent stays down.
            pl._first_check_divine_bressing = true;
            if (!UniUtil::CheckRate(pl._divine_bressing_rate)) continue;
            heal(pl, pl._divine_bressing_heal_rate);
            mark(PfParam()._IsDivineBressingTag, pl);
            risen = true;
        }
    }
    return risen;
}

// Broken armour comes back, once a battle. `used` remembers that.
bool BattleComputer::restoreArmour(bool (PlayerParam::*is_able)() const, bool PlayerParam::*used,
                                   BattlePerformParam::TagFlags BattlePerformParam::*shown) {
    // Happens even if nobody's armour returns. Read the tags of one armour check before calling
    // the other, which clears the record again.
    PfParam().ClearPlParam();
    bool any = false;
    forLiving([&](PlayerParam& pl) {
        // Intact armour ends it here, before the flag is set, so the chance isn't spent on an
        // agent who doesn't need it.
        if (!pl.IsArmorBreak() || !(pl.*is_able)()) return;
        pl.*used = any = true;
        // Both kinds of restoration take their amount from this one rate; changing it affects the
        // two alike.
        pl.AddDUR(pl.CalcDURRate(static_cast<float>(pl._shield_break_regenerat_heal_rate)));
        pl.RepairBreak();
        mark(PfParam().*shown, pl);
    });
    return any;
}
bool BattleComputer::CheckShieldBreakRegenerate() {
    return restoreArmour(&PlayerParam::IsShieldBreakRegenerate, &PlayerParam::_first_shield_break_regenerate,
                         &BattlePerformParam::_IsShieldBreakRegenerateTag);
}
bool BattleComputer::CheckShieldFukugen() {
    return restoreArmour(&PlayerParam::IsShieldFukugen, &PlayerParam::_first_shield_fukugen,
                         &BattlePerformParam::_IsShieldFukugenTag);
}

void BattleComputer::SetQuestStageData(const Ptr<QuestStageData>& stage) {
    // The qualifier is needed: without it, the name would find this one-argument method instead of
    // the free function that takes the setting.
    zel::SetQuestStageData(Sys::Battle()->Setting(), stage);
}

// The cast is unchecked, so the battle's computer must exist and really be a BattleComputer or
// derive from it.
BattleComputer& Computer() { return static_cast<BattleComputer&>(*Sys::Battle()->m_Computer); }

}  // namespace zel
