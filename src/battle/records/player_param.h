// The battle record of one agent: all that the battle knows of it, from its strength to the skills in force.
#pragma once

#include "battle/records/attack_param.h"
#include "engine/record/codec.h"
#include "engine/record/foreach.h"

namespace zel {

enum class AGENT_CAMP : int;
enum class AGENT_EQUIP_STAND_EFFECT : int;
enum class AGENT_TYPE : int;
enum class BIG_BOSS_TYPE : int;
enum class BTL_ICON_EFFECT : int;
enum class BTL_ICON_KIND : int;
enum class COUNTER_TYPE : int;
enum class SKILL_TRANCE_COLOR : int;
enum class TurnState : int;
enum class UPGRADE_KIND : int;

struct ArmsSkillParam;
struct ItemIdCount;
struct UISkillParam;

// What the current step made of an agent.
struct BattlePlayerPerformResult {
    bool IsKogaeshi = false;
    void Clear() { IsKogaeshi = false; }
};

struct PlayerParam {
    RECORD(PlayerParam)
    MADE_APART(PlayerParam)

#define ZEL_FIELD(name) \
    name {}
#define PLAYER_FIELDS(type, reset, ...) type ZEL_FOR_EACH(ZEL_FIELD, __VA_ARGS__);
#define PLAYER_LISTS(type, reset, ...) type __VA_ARGS__;
#define PLAYER_QUESTION(question, state) \
    bool question() const { return state > 0; }
#include "battle/records/player_param_fields.inc"
#undef ZEL_FIELD

    // The turns that are left of a state of turn_states.h.
    int& operator[](TurnState state) { return _turn_states[static_cast<std::size_t>(state)]; }
    int operator[](TurnState state) const { return _turn_states[static_cast<std::size_t>(state)]; }
    static constexpr int kMostTurnStates = 256;
    std::array<int, kMostTurnStates> _turn_states{};

    BattlePlayerPerformResult _perform_result;
    List<ArmsSkillParam> m_ArmsSkillList;  // those applied, in their order
    int _tmp_camp_level = 0;               // while the skills of a camp's cat are applied

    PlayerParam();

    // Which fields a reset sets back to nothing.
    enum class RESET { KEPT, PASSIVE, CONDITION, SKILL, OWN_SKILL, BARRIER };
    void Reset(RESET group);

    // Hit points. Deep ones are a reserve above the normal maximum; losses of the maximum last for the battle.
    int GetHPMax() const { return _hp_max - _sub_hp_max; }
    int GetDHPMax() const { return std::max(_d_hp_max - _sub_hp_max, 0); }
    int GetSumHP() const { return _hp + _d_hp; }
    int GetSumHPMax() const { return GetHPMax() + GetDHPMax(); }
    void AddHP(int add_hp);
    void SubHP(int sub_hp);
    int SubDeepHP(int sub_hp);  // gives what the reserve didn't cover
    bool CheckHp1Save() const;  // the last hit point holds
    void SubHPMax(int sub_hp_max);
    void ClampHP(int diff) { diff > 0 ? AddHP(diff) : SubHP(-diff); }
    void FullHP() { _hp = GetHPMax(); }
    int CalcHPRate(float rate) const;  // that many percent of the maximum
    float GetRateHP() const;
    float GetRateDeepHP() const;
    bool IsFullHP() const { return _hp == GetHPMax(); }
    bool IsFukutsu() const { return _is_fukutsu || (_is_tenjiku_yon >= 1 && _tenjiku_yon_fukutsu); }
    bool IsDie() const { return _hp <= 0 && !IsFukutsu(); }
    void ApplyFukutsu();
    bool IsPlayerDying() const;

    // Armour. It breaks, with what hangs on it, when the computer says so.
    int GetSumDUR() const { return _durability + _d_durability; }
    int GetSumDURMax() const { return _durability_max + _d_durability_max; }
    void AddDUR(int add);
    void SubDUR(int sub_val);
    int SubDeepDUR(int sub_val);
    void ClampDUR(int diff) { diff > 0 ? AddDUR(diff) : SubDUR(-diff); }
    void FullDUR() { _durability = _durability_max; }
    void RestoreDUR() { FullDUR(), RepairBreak(); }
    void SetArmorBreak();
    void RepairBreak();
    void SetBarrierBreak();
    int CalcDURRate(float rate) const;
    float GetRateDUR() const;
    float GetRateDeepDUR() const;
    bool IsFullDUR() const { return _durability == _durability_max; }
    bool IsArmorBreak() const { return _durability < 1; }
    bool IsAbleArmorProtect() const { return _durability > 0; }

    // Hunger and gauges.
    void AddStomach(float add) { _stomach = std::min(_stomach + add, _stomach_max); }
    void SubStomach(float sub) { _stomach = std::max(_stomach - sub, 0.0f); }
    void SubStomach() { SubStomach(_sub_stomach); }
    void SetFullStomach() { _stomach = _stomach_max; }
    bool IsFullStomach() const { return _stomach == _stomach_max; }
    bool IsHungry() const { return _stomach == 0; }
    bool IsAntiStomach() const { return _is_anti_stomach; }
    float GetCurrentEngGaugeRate() const;
    float GetAddEngGaugeRate(float add) const;
    float GetCurrentRepairGaugeRate() const;
    float GetAddRepairGaugeRate(float add) const;

    // An agent of somebody else is weaker or stronger than at home.
    void SetHelperAdustment(float rate);
    void SetTeamHelperAdustment(float rate);

    // Bad statuses, and whether the agent can act. One that waits can still use a skill.
    bool IsBadStatus() const;
    bool IsWaitAttack() const;
    bool IsReadyAttack(bool use_skill) const;
    void SetAttackDown(int turn, float rate);  // 0: the usual one
    void SetDefDown(int turn, float rate);
    void SetBombAdhere(bool flag);
    void SetSkillDisableFromSilent(bool flag) { _is_skill_disable = _is_skill_disable_boss_effect = flag; }
    void RestoreAbnormalStatus(bool is_continue);
    // At the end of each turn. `member_pl_params` is the party.
    void TurnEndStatusDecrement(const List<Ptr<PlayerParam>>& member_pl_params, bool is_agent_change);

    // Skills that hold for a turn at most.
    bool IsDooping() const { return _is_dooping == 1; }
    void SetDoping(bool flag) { _is_dooping = flag; }
    bool IsPowerHeart() const { return _is_power_heart == 1; }
    void SetPowerHeart(bool flag, float rate);
    bool IsForceLimit() const { return _is_force_limit == 1; }

    void SetSupplyPanel(int turn, int num, BTL_ICON_KIND base_kind, BTL_ICON_KIND target_kind,
                        BTL_ICON_EFFECT target_effect);
    void SetKaleHeartTypeAAtkup(int num);
    bool SetDimitriEnergyTypeAAtkup(int num);  // false when it has enough
    void SetRedCandy(int num);
    void SetGreenCandy(int num);
    void SetYellowCandy(int num);

    // States of skills that take more than one field.
    bool IsCounterSlash() const;
    bool IsCounterGun() const;
    bool IsCounterEvaSlash() const;
    bool IsKaleHeartTypeAAtkup() const {
        return _is_kale_heart_type_a_atk_up > 0 || _is_kale_heart_type_a_atk_up_2 > 0;
    }
    bool IsTenjikuNi() const { return _is_passive_ren_a_1 && (_is_tenjiku_yon > 0 || IsAbleArmorProtect()); }
    bool IsKochoSange() const { return IsTenjikuNi(); }
    bool IsTenjikuSan() const { return IsKochoHenei(); }
    bool IsKochoShunkou() const { return IsTenjikuIchi(); }
    bool IsKochoHenei() const { return _is_passive_ren_a_1 && (_is_tenjiku_yon >= 1 || IsArmorBreak()); }
    bool IsTenjikuIchi() const { return _is_passive_ren_a_1; }
    bool IsSaebaHaritsu() const { return _is_passive_ayame_a_1 && _is_saeba_active; }
    bool IsSaebaSeiritsu() const { return _is_passive_ayame_a_1 && !_is_saeba_active; }
    bool IsMessanoissen() const { return _is_passive_crocus_a_1 && _is_zankyo > 0; }
    bool IsMessanorengeki() const { return IsMessanoissen(); }
    bool IsKoeinosniper() const { return _is_koeinosniper_level >= 1 && _is_magazine > 0; }
    bool IsZankyoField() const { return _is_zankyo_field >= 1 && _is_zankyo > 0; }
    bool IsRobolia() const { return _is_passive_robolia && _is_quantum_energy > 0; }
    bool IsAllAttack() const { return _is_seizing > 0 || _is_punishment_time > 0 || _is_haijosuru > 0; }
    bool IsBombardment() const { return _is_emplacement_level >= 1 && _is_babel_magazine > 0; }
    bool IsSecondBarrier() const;
    bool IsPowerUpStatusUp() const;
    int PowerUpStatusUpLevel() const;
    bool IsDispTrance() const;
    bool IsMeiounoShukufuku() const;
    int GetMeiounoShukufukuLevel() const;
    bool IsAgitationGaugeMax() const;
    bool IsAxeGaugeMax() const;
    bool IsExhaustHeatGaugeMax() const;
    bool IsAglitterGaugeMax() const;
    bool IsSaebaGaugeMax() const;

    // Some need armour to hold.
    bool IsPlagarium() const { return _is_plagarium >= 1 && IsAbleArmorProtect(); }
    bool IsSummonHeimdal() const { return _is_summon_heimdal >= 1 && IsAbleArmorProtect(); }
    bool IsSummonTyphos() const { return _is_summon_typhos >= 1 && IsAbleArmorProtect(); }
    bool IsKailCall() const { return _is_kail_call >= 1 && IsAbleArmorProtect(); }
    bool IsShellArmor() const { return _is_shell_armor > 0 && IsAbleArmorProtect(); }
    bool IsBunkonShorai() const { return _is_bunkon_shorai && IsAbleArmorProtect(); }
    bool IsTenyoku() const { return _is_tenyoku && IsAbleArmorProtect(); }
    bool IsSearcherBit() const { return _is_seacher_bit && IsAbleArmorProtect(); }
    bool IsBootSearch() const { return _is_boot_search >= 1 && IsAbleArmorProtect(); }
    bool IsAnmetsuShield() const { return _is_passive_dark_petitioner && IsAbleArmorProtect(); }

    // What arms give.
    bool IsCreateHaveItem() const;
    bool IsSkillGauge() const {
        return _is_passive_kokuenju || _is_passive_anatman || _is_passive_koga || _is_passive_god_breaker ||
               _is_passive_ayame_a_1;
    }
    bool IsSkillTraceApply() const {
        return _is_passive_best_vacances || _is_passive_kerbala_a_1 || _is_passive_lily_a_1;
    }
    bool IsMultiHitSingle() const { return _is_multi_hit >= 1 && !_multi_hit_all; }
    bool IsMultiHitAll() const { return _is_multi_hit >= 1 && _multi_hit_all; }
    bool IsDivineBressing() const { return _is_divine_bressing >= 1 && !_first_check_divine_bressing; }
    bool IsShieldBreakRegenerate() const {
        return _is_shield_break_regenerate >= 1 && !_first_shield_break_regenerate && _is_shield_fukugen == 0;
    }
    bool IsShieldFukugen() const { return _is_shield_fukugen >= 1 && !_first_shield_fukugen; }
    bool IsHaraheriBaseAtkBoostOK() const { return _is_haraheri_base_atk_boost >= 1 && IsHungry(); }
    bool IsFullHPBaseAtkBoostOK() const { return _is_fullhp_base_atk_boost >= 1 && IsFullHP(); }
    bool IsArmorBreakBaseAtkBoostOK() const { return _is_armor_break_base_atk_boost >= 1 && IsArmorBreak(); }
    bool IsEnemyCountAtkBoost() const { return _enemy_count_atk_boost > 0; }

    int GetKindGetStock(BTL_ICON_KIND kind) const { return _kind_get_stock[static_cast<std::size_t>(kind)]; }
    void AddKindGetStock(BTL_ICON_KIND kind, int cnt) { _kind_get_stock[static_cast<std::size_t>(kind)] += cnt; }
    void ResetKindGetStock(BTL_ICON_KIND kind) { _kind_get_stock[static_cast<std::size_t>(kind)] = 0; }

    // Over the agent's own attack and its guns.
    int GetSummaryAtk() const;
    int GetSummaryArmsCritical() const;
    int GetEquipNumGunType(bool BattleAttackParam::*special) const;
    bool IsSpecialPursue() const { return GetEquipNumGunType(&BattleAttackParam::_is_special_pursue) > 0; }

    float CalcDropRate(float rate) const;
    // The most damage that a hit may do, as a factor.
    float GetMaxDmgRate(float limit_rate, const List<BIG_BOSS_TYPE>& big_boss_types) const;

    void LoadCheck();  // makes what a saved battle can't hold

  private:
    static std::size_t At(int index) { return static_cast<std::size_t>(index); }
};

}  // namespace zel
