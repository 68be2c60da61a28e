/*
 * Builds the battle state of an agent in a PlayerParam. Init wipes the record and lays down
 * starting values, then SetAgentParam adds the agent's status, guns, skills and the player's
 * standing bonuses. Up to there, flat amounts and factors are mostly gathered in separate fields,
 * and ApplyFixParam at the end folds them into the values to fight with. The order matters: Init
 * discards what was set before it, and ApplyFixParam writes results over some of its own inputs.
 * The reset functions start passive skills and conditions afresh; Init uses them as well.
 */
#include "battle/agent/setup.h"

#include "battle/agent/arms_skills.h"
#include "battle/agent/checks.h"
#include "battle/agent/terms.h"
#include "battle/model/hub.h"
#include "battle/records/attack_param.h"
#include "battle/records/player_param.h"
#include "data/defs/enums/agent.h"
#include "data/defs/enums/arms.h"
#include "data/defs/enums/enemy.h"
#include "data/defs/enums/fighter.h"
#include "data/defs/enums/panel.h"
#include "data/defs/enums/stage.h"
#include "data/defs/params/agent_status.h"
#include "data/defs/params/battle.h"
#include "data/defs/params/common.h"
#include "data/defs/params/skill_text.h"
#include "data/defs/skill_id.h"
#include "data/player/agent_info.h"
#include "data/player/agent_skills.h"
#include "data/player/agents.h"
#include "data/player/arms.h"
#include "data/player/arms_def.h"
#include "data/player/arms_skill.h"
#include "data/player/data_store.h"
#include "data/player/team_def.h"
#include "data/player/user_game_data.h"
#include "net/records/people.h"

namespace zel {

namespace {

// One value for each of an enumeration.
template <class Kind, class Value>
List<Value> ForEach(Value value) {
    // Sized by MAX_NUM so that an enumerator's value can serve as the index. The parentheses
    // matter: braces could be read as a list of two elements instead of a count and a value.
    return List<Value>(std::vector<Value>(static_cast<std::size_t>(Kind::MAX_NUM), value));
}

// Fills the skill slots from the agent's skills. Tag battles give one slot, holding the tag skill,
// whatever skill_frame says.
void SetSkills(PlayerParam& pl, const AgentUnlockParam& agent_param, int skill_frame) {
    const AgentSkillParam skills = agent_param.GetSkill();
    const bool tag = Sys::Battle()->Setting().IsBattleModeTag();
    // Capped by the length of _equip_skills, which the loop writes by index: a skill_frame of 5
    // with room for 3 gives 3 slots.
    pl._max_skill_num = tag ? 1 : std::min(skill_frame, pl._equip_skills.Count());
    for (std::size_t i = 0; i < static_cast<std::size_t>(pl._max_skill_num); ++i) {
        const UISkillParam& skill = pl._equip_skills[i] = tag ? skills.tag_skill : skills.skills[i];
        // An empty slot keeps its place but isn't counted. With slots 0 and 2 filled out of 3,
        // _skill_num is 2 while _max_skill_num is 3, so _skill_num is no bound for walking the
        // slots.
        if (skill.SkillId < SKILL_ID{1}) continue;
        ++pl._skill_num;
        pl._skills[i] = static_cast<int>(skill.SkillId);
        // Still the unreduced number of turns; ApplyFixParam takes _sub_skill_require_turn_cnt off
        // it.
        pl._skill_require_turns[i] = skill._require_turn;
        pl._skill_up_rest_cnts[i] = skill._skillup_limit_cnt;
    }
}

// Of the agent and what it wears.
List<ArmsSkillParam> OwnSkills(const AgentUnlockParam& agent_param) {
    List<ArmsSkillParam> skills = AgentDef::GetPassiveSkill(agent_param._agent_id, agent_param._lv);
    const auto add = [&](const List<ArmsSkillParam>& more) { skills.insert(skills.end(), more.begin(), more.end()); };
    add(agent_param._equip.GetPassiveSkill(agent_param._agent_id));
    // The series skill is a single value that tests false when there is none, so no blank entry
    // gets into the list.
    if (const ArmsSkillParam series = AgentDef::GetSeriesSkill(agent_param._agent_id, agent_param._equip))
        add({series});
    if (agent_param._friendship_lv > 0) add(AgentDef::GetFriendshipSkillList(agent_param._friendship_lv));
    return skills;
}

// Of the camp that the player has trained best.
List<ArmsSkillParam> CampTrainingSkills(AGENT_ID id, const UserArmsUnlockData& unlocked) {
    AGENT_CAMP best{};
    int level = 0;
    // Level starts at 0 and the comparison is strict, so an untrained camp is never picked and a
    // tie goes to the camp listed first. Levels 3, 5, 5 pick the second camp.
    for (const AGENT_CAMP camp : AgentDef::GetCamp(id))
        if (unlocked.GetCampTrainingLevel(camp) > level) best = camp, level = unlocked.GetCampTrainingLevel(camp);
    // With no trained camp, best is just its zero value and must not be looked up, hence the empty
    // list.
    return level > 0 ? ArmsDef::GetCampTrainingPassiveSkillList(best, level) : List<ArmsSkillParam>();
}

}  // namespace

// Must come before SetAgentParam, which adds to several of the values set here.
void Init(PlayerParam& pl, const SO_PlayerInitialParam& init_param) {
    const BattleCmnParam& battle = *Params::Battle();
    const bool tag = Sys::Battle()->Setting().IsBattleModeTag();
    pl = {};
    // Agent 1 only holds the place, so that id and type agree until SetAgentParam puts in the real
    // ones.
    pl._agent_id = AGENT_ID{1};
    pl._type = AgentDef::GetType(pl._agent_id);

    pl._stomach = static_cast<float>(init_param._stomach);
    pl._stomach_max = static_cast<float>(init_param._stomach_max);
    pl._recover_herb = tag ? init_param._recover_herb_tag : init_param._recover_herb;
    pl._recover_repair = tag ? init_param._recover_repair_tag : init_param._recover_repair;
    pl._antibiotic_rate = init_param._antibiotic_rate;
    pl._treasure_hunt_rate = init_param._treasure_hunt_rate;
    pl._gold_hunt_rate = init_param._gold_hunt_rate;
    pl._absorption_rate = init_param._absorption_rate;
    pl._auto_recovery = init_param._auto_recovery;
    pl._reflection = init_param._reflection;

    // Levels, and what the next ones take.
    for (int* level : {&pl._lv,
                       &pl._lv_hp,
                       &pl._lv_base_atk,
                       &pl._lv_bonus_exp_rate,
                       &pl._lv_bonus_dmg_rate,
                       &pl._lv_bonus_energy_rate,
                       &pl._lv_bonus_repair_rate,
                       &pl._lv_critical,
                       &pl._lv_eva,
                       &pl._lv_recover_herb,
                       &pl._lv_recover_repair,
                       &pl._lv_food_supply,
                       &pl._lv_antibiotic,
                       &pl._lv_treasure_hunt,
                       &pl._lv_gold_hunt,
                       &pl._lv_absorption,
                       &pl._lv_auto_recovery,
                       &pl._lv_upgrade,
                       &pl._lv_skillup,
                       &pl._lv_reflection,
                       &pl._lv_quick_charge})
        *level = 1;
    for (int& level : pl._lv_skills) level = 1;
    // Levels count from 1, not 0, so the top level is one above the configured maximum: 5 gives 6.
    pl._lv_ug_max = init_param._ug_max + 1;
    pl._next_lv_exp = pl._cap_exp = 10;
    // Reads the entry one past the given level, so level 1 looks up index 2.
    const auto next = [](const SO_IntTable& table, int level) {
        return table._val.at(static_cast<std::size_t>(level + 1));
    };
    // Needs the levels set to 1 above, since they choose the table entry. Tag battles have tables
    // of their own.
    pl._next_repair_num = next(tag ? battle.UpgradeTagTbl : battle.UpgradeTbl, pl._lv_upgrade);
    pl._next_energy_num = next(tag ? battle.SkillUpTagTbl : battle.SkillUpTbl, pl._lv_skillup);

    // Factors, which skills will change.
    for (float* rate : {&pl._sub_stomach,
                        &pl._sub_stomach_mul_rate,
                        &pl._arms_agent_match_bonus_rate,
                        &pl._arms_def_mul_rate,
                        &pl._agent_rapture_type_atk_mul_rate,
                        &pl._attr_def_dmg_mul_rate,
                        &pl._get_score_mul_rate,
                        &pl._get_exp_mul_rate,
                        &pl._get_gold_mul_rate,
                        &pl._get_drop_mul_rate,
                        &pl._critical_mul_rate,
                        &pl._em_dmg_mul_rate,
                        &pl._sp_em_dmg_mul_rate,
                        &pl._critical_big_boss_atk_rate,
                        &pl._eva_mul_rate,
                        &pl._armor_break_def_mul_rate,
                        &pl._atk_mul_rate,
                        &pl._base_atk_mul_rate,
                        &pl._d_base_atk_mul_rate,
                        &pl._arms_atk_mul_rate,
                        &pl._durability_mul_rate,
                        &pl._hp_mul_rate,
                        &pl._armor_durability_mul_rate,
                        &pl._bonus_dmg_mul_rate,
                        &pl._energy_bonus_mul_rate,
                        &pl._repair_bonus_mul_rate,
                        &pl._normal_atk_dmg_mul_rate,
                        &pl._ex_skill_dmg_mul_rate,
                        &pl._pierce_dmg_mul_rate,
                        &pl._rapid_dmg_mul_rate,
                        &pl._pursue_dmg_mul_rate})
        *rate = 1;
    // These two start from the battle parameters rather than 1. SetAgentParam later adds the
    // agent's own critical damage to the second.
    pl._armor_dmgcut_mul_rate = battle.DamageCutDmgMulRate;
    pl._critical_dmg_mul_rate = battle.CriticalDmgMulRate;

    // Lists by type.
    pl._big_boss_adv_type = ForEach<BIG_BOSS_TYPE>(false);
    // In the lists below, the starting value follows the use: 1 leaves a product unchanged, 0
    // leaves a sum unchanged. A new list given the wrong one would wipe out or inflate whatever it
    // is applied to.
    for (List<float>* rates :
         {&pl._arms_nml_type_atk_mul_rate, &pl._arms_boss_type_atk_mul_rate, &pl._arms_big_boss_type_atk_mul_rate,
          &pl._arms_nml_type_def_mul_rate, &pl._arms_boss_type_def_mul_rate, &pl._arms_big_boss_type_def_mul_rate,
          &pl._attr_type_def_dmg_mul_rate})
        *rates = ForEach<AGENT_TYPE>(1.0f);
    for (List<float>* rates : {&pl._armor_dmgcut_type_mul_rate, &pl._type_weakness_exploit_add_rate})
        *rates = ForEach<AGENT_TYPE>(0.0f);
    for (List<int>* rates : {&pl._get_exp_type_add_rate, &pl._get_gold_type_add_rate}) *rates = ForEach<AGENT_TYPE>(0);
    pl._enemy_condition_base_atk_mul_rate = ForEach<ENEMY_CONDITION>(1.0f);
    // Zero although the names speak of factors: ApplyFixParam adds the greatest HP and durability
    // entries to factors that already start at 1.
    for (List<float>* rates :
         {&pl._big_type_add_hp_mul_rate, &pl._big_type_add_durability_mul_rate, &pl._over_dmg_big_type_add_rate,
          &pl._big_type_armor_dmgcut_mul_rate, &pl._big_boss_big_type_armor_dmgcut_mul_rate})
        *rates = ForEach<BIG_BOSS_TYPE>(0.0f);
    for (List<float>* rates :
         {&pl._big_type_atk_mul_rate, &pl._big_boss_big_type_atk_mul_rate, &pl._guerrilla_big_type_atk_mul_rate,
          &pl._guerrilla_big_type_base_atk_mul_rate, &pl._guerrilla_big_type_arms_atk_mul_rate,
          &pl._big_type_def_mul_rate, &pl._big_boss_big_type_def_mul_rate})
        *rates = ForEach<BIG_BOSS_TYPE>(1.0f);
    pl._gun_type_add_apper_rate = ForEach<BTL_ICON_GUN_TYPE>(0.0f);
    pl._attr_individual_def_dmg_mul_rate = ForEach<SP_ATTR>(1.0f);
    pl._kind_get_stock = ForEach<BTL_ICON_KIND>(0);
    for (List<float>* rates : {&pl._gold_panel_apper_rate, &pl._high_panel_apper_rate})
        *rates = ForEach<BTL_ICON_KIND>(0.0f);

    ResetCondition(pl);
    InitPassiveSkill(pl);
}

// For an agent lent by another player. The helper must not be null, as its fields are read at
// once. The flags set here survive the call below, which doesn't touch them.
void SetAgentParam(PlayerParam& pl, const Ptr<EntityOnlineAgentStatus>& helper) {
    AgentUnlockParam agent;
    agent.SetOnlineAgentStatus(helper);
    pl._is_helper = true;
    pl._is_friend = helper->is_friend;
    pl._is_team = helper->is_team;
    SetAgentParam(pl, agent, false);
}

// Meant to run once after Init: it appends attack entries and adds to running totals, so a second
// run would count the agent twice.
void SetAgentParam(PlayerParam& pl, const AgentUnlockParam& agent_param, bool is_rescue) {
    const bool tutorial = Sys::Battle()->Setting().m_IsTutorialProgressPlay;
    // The tutorial replaces the whole status, inherited part included, so the player's progress
    // has no say in these figures.
    const AgentBaseParam status =
        tutorial ? *Params::Cmn()->TutorialAgentStatus : agent_param.GetStatus() + agent_param.GetInheritStatus();
    pl._agent_id = agent_param._agent_id;
    pl._type = AgentDef::GetType(pl._agent_id);
    pl._lv = agent_param._lv;
    pl._is_limitbreak = 0;
    // A rescued agent goes without this even when it is unlocked.
    pl._is_dboot = agent_param.IsDBootUnlock() && !is_rescue;
    pl._is_sample = agent_param._is_sample;

    pl._base_hp = pl._base_hp_max = status._hp;
    pl._base_durability = status._durability;
    pl._base_bonus_dmg_rate = status._dmg_bonus;
    pl._base_bonus_energy_rate = status._en_bonus;
    pl._base_bonus_repair_rate = status._rp_bonus;
    pl._critical = status._critical;
    pl._eva = status._evasion;
    pl._sub_skill_require_turn_cnt += status._skill_turn;
    pl._critical_dmg_mul_rate += status._critical_damage;
    pl._antibiotic_rate += status._bad_status;
    // The agent's own entry has to be the first, because ApplyEquipArms adds to index 0. The
    // reference is done with before the guns are appended, as growing the list may move its
    // entries.
    BattleAttackParam& own = pl._attack_params.emplace_back();
    own.SetFrame(pl._agent_id, 0);
    own.ApplyAgent(status, pl._is_dboot);
    SetSkills(pl, agent_param, status._skill_frame);

    const List<ArmsSkillParam> skills = OwnSkills(agent_param);
    // A copy, because the level and match count worked out below belong to this battle setup and
    // agent_param is const.
    AgentEquip equip = agent_param._equip;
    // Takes the first skill of this kind; its value, cut to a whole number, becomes the level, or
    // 0 if there is none. This is why the skills are gathered before the equipment is applied.
    const auto ritsudo = std::ranges::find(skills, ARMS_SKILL_KIND::SHINSO_RITSUDO, &ArmsSkillParam::_kind);
    equip._ShinsoRitsudoLevel = ritsudo == skills.end() ? 0 : static_cast<int>(ritsudo->_value);
    equip._match_count = equip.CheckArmsMatchCount();
    ApplyEquipArms(pl, equip);
    ApplyArmsSkill(pl, skills, equip);

    // What the player has achieved for all agents, or those of a type or camp.
    const UserArmsUnlockData& unlocked = Sys::DataStore()->m_UserGameData->m_ArmsUnlockData;
    if (unlocked.IsUnlockOoparts())
        ApplyArmsSkill(pl, ArmsDef::GetOopartsPassiveSkillList(pl._type, unlocked.GetOopartsLevel(pl._type)), equip);
    if (unlocked.IsUnlockArtifact())
        ApplyArmsSkill(pl, ArmsDef::GetArtifactPassiveSkillList(pl._type, unlocked.GetArtifactLevel(pl._type)), equip);
    if (unlocked.IsUnlockCampTraining()) ApplyArmsSkill(pl, CampTrainingSkills(pl._agent_id, unlocked), equip);
    if (agent_param._aptitude > 0)
        ApplyArmsSkill(pl, AgentDef::GetApitudeSkill(pl._agent_id, agent_param._aptitude, false), equip);
    // There may be no team, so the pointer is tested before its level.
    const Ptr<EntityTeam>& team = Sys::DataStore()->m_MyTeam;
    if (team && team->lv > 0) ApplyArmsSkill(pl, TeamDef::GetLevelPassiveSkillList(team->lv), equip);

    pl._equip_stand_effect = ArmsDef::GetStandEffect(agent_param);
}

// Needs the agent's attack entry in place. Equipment sums go mostly into fields apart from the
// agent's base values, so that ApplyFixParam can still scale them separately.
void ApplyEquipArms(PlayerParam& pl, const AgentEquip& equip_data) {
    const auto add_gun = [&](int frame, int level, const AgentBaseParam& gun, const List<ArmsSkillParam>& skills) {
        BattleAttackParam& attack = pl._attack_params.emplace_back();
        attack.SetFrame(pl._agent_id, frame);
        attack.ApplyGun(level, gun, skills);
    };
    // Frame 0 is the agent, so the gun in slot i gets frame i + 1. Empty slots are skipped: guns
    // in slots 0 and 2 give frames 1 and 3 at indexes 1 and 2, so frame and index can differ.
    for (int i = 0; i < equip_data._arms_gun.Count(); ++i)
        if (const Ptr<ArmsInventory> gun = equip_data.GetItem(ARMS_KIND::GUN, i))
            add_gun(i + 1, gun->_lv, equip_data.GetArmsStatus(ARMS_KIND::GUN, i), gun->GetSkill());

    AgentBaseParam status = equip_data.GetStatusParam();
    // This attack joins the agent's own entry, so ApplyFixParam scales it with the base attack
    // factors, not the arms factor.
    pl._attack_params[0]._attack += status._base_attack;
    if (Sys::Battle()->Setting().m_IsTutorialProgressPlay) {
        constexpr int kTutorialGun = 3201;
        status = *Params::Cmn()->TutorialArmsStatus;
        add_gun(1, 1, ArmsDef::GetArmsLevelStatus(ARMS_KIND::GUN, kTutorialGun, 1), {});
    }
    pl._arms_atk_bonus += status._base_attack;
    pl._arms_bonus_dmg_rate += status._dmg_bonus;
    pl._armor_durability += status._durability;
    pl._tank_hp += status._hp;
    pl._eva += status._evasion;
    pl._tank_bonus_energy_rate += status._en_bonus;
    pl._tank_bonus_repair_rate += status._rp_bonus;
}

// Run once, after all skills are in. Evasion, critical, attack, _sub_stomach and skill turns are
// scaled or reduced in place, so a second run would do it again: evasion 20 at factor 1.5 would go
// to 30, then 45.
void ApplyFixParam(PlayerParam& pl) {
    const auto scaled = [](float rate, int value) { return Up(rate * static_cast<float>(value)); };
    // The greatest entry, but never below 0. An empty list gives 0, since max_element would then
    // return the end, which can't be read.
    const auto most = [](const List<float>& rates) {
        return rates.empty() ? 0 : std::max(*std::ranges::max_element(rates), 0.0f);
    };
    // Only the best type counts, not the sum: entries 0, 0.25 and 0.5 raise a factor of 1 to 1.5.
    // Must precede the HP and durability sums that use these factors.
    pl._hp_mul_rate += most(pl._big_type_add_hp_mul_rate);
    pl._durability_mul_rate += most(pl._big_type_add_durability_mul_rate);
    pl._sub_hp_max = 0;
    // Flat amounts are added first, then scaled together: (1000 + 200 + 100) at 1.5 is 1950. The
    // agent starts with full HP.
    pl._hp = pl._hp_max = scaled(pl._hp_mul_rate, pl._base_hp_max + pl._tank_hp + pl._hp_add);
    // Armour is scaled twice, by its own factor and then with the total: 100 + 40 at 1.5 is 160,
    // and 160 at 1.25 is 200.
    pl._durability = pl._durability_max =
        scaled(pl._durability_mul_rate,
               pl._base_durability + scaled(pl._armor_durability_mul_rate, pl._armor_durability) + pl._durability_add);
    // Derived from the finished maxima above. A factor of 0 or less leaves the field as it was.
    if (pl._d_hp_mul_rate > 0) pl._d_hp_max = scaled(pl._d_hp_mul_rate, pl._hp_max);
    if (pl._d_durability_mul_rate > 0) pl._d_durability_max = scaled(pl._d_durability_mul_rate, pl._durability_max);
    // The share is of the normal maximum, but the result is capped by the deep one: 0.5 of 1000 is
    // 500, held to 250 if _d_hp_max is 250.
    if (pl._deep_init_heal > 0) {
        pl._d_hp = std::min(scaled(pl._deep_init_heal, pl._hp_max), pl._d_hp_max);
        pl._d_durability = std::min(scaled(pl._deep_init_heal, pl._durability_max), pl._d_durability_max);
    }

    pl._bonus_dmg_rate = scaled(pl._bonus_dmg_mul_rate, pl._base_bonus_dmg_rate + pl._arms_bonus_dmg_rate);
    pl._bonus_energy_rate = scaled(pl._energy_bonus_mul_rate, pl._base_bonus_energy_rate + pl._tank_bonus_energy_rate);
    pl._bonus_repair_rate = scaled(pl._repair_bonus_mul_rate, pl._base_bonus_repair_rate + pl._tank_bonus_repair_rate);
    pl._critical = scaled(pl._critical_mul_rate, pl._critical + pl._critical_add + pl.GetSummaryArmsCritical());
    pl._eva = scaled(pl._eva_mul_rate, pl._eva + pl._eva_add);
    pl._sub_stomach *= pl._sub_stomach_mul_rate;
    // Guns take the arms factor alone. The agent's own entry takes two in turn: 100 at a
    // _d_base_atk_mul_rate of 1.5 is 150, then 300 at a _base_atk_mul_rate of 2.
    for (BattleAttackParam& attack : pl._attack_params)
        attack._attack = attack._is_arms
                             ? scaled(pl._arms_atk_mul_rate, attack._attack)
                             : scaled(pl._base_atk_mul_rate, scaled(pl._d_base_atk_mul_rate, attack._attack));
    // A negative reduction counts as 0, so it can't lengthen the wait, and the result stops at 0:
    // 5 turns less 7 gives 0, 5 less -2 stays 5.
    for (int& turns : pl._skill_require_turns) turns = std::max(turns - std::max(pl._sub_skill_require_turn_cnt, 0), 0);
}

// The starting values are written after the Reset so that it can't undo them.
void InitPassiveSkill(PlayerParam& pl) {
    const BattleCmnParam& battle = *Params::Battle();
    pl.Reset(PlayerParam::RESET::PASSIVE);
    pl._apper_kind_high_panel_rate = ForEach<BTL_ICON_KIND>(0.0f);
    pl._sanctuary_set_num = pl._sekimon_set_num = pl._ornament_set_num = pl._enrou_set_num = pl._aegis_set_num = 1;
    pl._sanctuary_heal_rate = battle.SanctuaryBaseHealRate;
    pl._sekimon_heal_rate = battle.SekimonHealRate;
    pl._aegis_heal_rate = battle.AegisBaseHealRate;
    pl._enkai_set_num = 6;
    pl._wormhole_set_num = 5;
    pl._wormhole_dmg_rate = 40;
    pl._enkai_dmg_rate = pl._enrou_base_atk_rate = pl._multi_hit_arms_atk_mul_rate = 1;
}

// Passing false makes this the full reset, which CheckAntiSkillReset can't block.
void ResetCondition(PlayerParam& pl) {
    pl._perform_result.Clear();
    pl.Reset(PlayerParam::RESET::CONDITION);
    SkillResetCondition(pl, false);
}

// Returns false, with nothing reset, when a boss's attempt is blocked. A boss's reset that gets
// through still spares the OWN_SKILL group.
bool SkillResetCondition(PlayerParam& pl, bool is_boss_exec) {
    if (is_boss_exec && CheckAntiSkillReset(pl)) return false;
    // Read before the resets, which might clear these flags. Both must be set for the barrier to
    // be kept, whoever causes the reset.
    const bool guarded = pl._is_guard_form && pl._is_cover_big_shield;
    pl.Reset(PlayerParam::RESET::SKILL);
    pl._power_heart_mul_rate = 1;
    if (!guarded) pl.Reset(PlayerParam::RESET::BARRIER);
    if (!is_boss_exec) pl.Reset(PlayerParam::RESET::OWN_SKILL);
    pl._is_shot_sleep_strengthen = pl._is_once_anti_bio = pl._is_turn_anti_trap_terrain = 0;
    return true;
}

}  // namespace zel
