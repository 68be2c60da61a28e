// The battle record of one agent: all that the battle knows of it, from its strength to the skills in force.
#pragma once

#include "battle/records/attack_param.h"
#include "data/defs/battle_enums.h"
#include "data/defs/enums.h"
#include "data/defs/params/interface.h"
#include "data/defs/reward.h"
#include "data/player/arms_def.h"
#include "engine/record/foreach.h"

namespace zel {

// What the current step made of an agent.
struct BattlePlayerPerformResult {
    bool IsKogaeshi = false;
    void Clear() { IsKogaeshi = false; }
};

struct PlayerParam {
    RECORD(PlayerParam)

#define ZEL_FIELD(name) \
    name {}
#define PLAYER_FIELDS(type, reset, ...) type ZEL_FOR_EACH(ZEL_FIELD, __VA_ARGS__);
#define PLAYER_QUESTION(question, state) \
    bool question() const { return state > 0; }
#include "battle/records/player_param_fields.inc"
#undef ZEL_FIELD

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
    void AddDeepHP(int add_hp);
    void SubHP(int sub_hp);
    int SubDeepHP(int sub_hp);  // gives what the reserve didn't cover
    bool CheckHp1Save() const;  // the last hit point holds
    void SubHPMax(int sub_hp_max);
    void ClampHP(int diff) { diff > 0 ? AddHP(diff) : SubHP(-diff); }
    int SpoilHP(int hp);  // gives what was taken
    void FullHP() { _hp = GetHPMax(); }
    void AddBaseHP(int add);
    void AddTank(int add);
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
    void AddDeepDUR(int add);
    void SubDUR(int sub_val);
    int SubDeepDUR(int sub_val);
    void ClampDUR(int diff) { diff > 0 ? AddDUR(diff) : SubDUR(-diff); }
    void AddMaxDUR(int add) { _durability += add, _durability_max += add; }
    void SubMaxDUR(int sub_val);
    void AddArmorDUR(int add);
    void FullDUR() { _durability = _durability_max; }
    void RestoreDUR() { FullDUR(), RepairBreak(); }
    void SetArmorBreak();
    void RepairBreak();
    void SetBarrierBreak();
    int CalcDURRate(float rate) const;
    int CalcBarrierRate(float rate) const;
    float GetRateDUR() const;
    float GetRateDeepDUR() const;
    bool IsFullDUR() const { return _durability == _durability_max; }
    bool IsArmorBreak() const { return _durability < 1; }
    bool IsAbleArmorProtect() const { return _durability > 0; }
    bool IsAbleReflection() const { return _durability >= 1 && _reflection > 0; }

    // Hunger and gauges.
    void AddStomach(float add) { _stomach = std::min(_stomach + add, _stomach_max); }
    void SubStomach(float sub) { _stomach = std::max(_stomach - sub, 0.0f); }
    void SubStomach() { SubStomach(_sub_stomach); }
    void SetFullStomach() { _stomach = _stomach_max; }
    bool IsFullStomach() const { return _stomach == _stomach_max; }
    bool IsHungry() const { return _stomach == 0; }
    bool IsAntiStomach() const { return _is_anti_stomach; }
    void SetAntiStomach(bool flag) { _is_anti_stomach = flag; }
    float GetCurrentEngGaugeRate() const;
    float GetAddEngGaugeRate(float add) const;
    float CalcEnergyRate(float rate) const;
    float GetCurrentRepairGaugeRate() const;
    float GetAddRepairGaugeRate(float add) const;
    float CalcRepairRate(float rate) const;

    // An agent of somebody else is weaker or stronger than at home.
    void SetHelperAdustment(float rate);
    void SetTeamHelperAdustment(float rate);

    // Skills that hold for a turn at most.
    bool IsDooping() const { return _is_dooping == 1; }
    bool IsPowerHeart() const { return _is_power_heart == 1; }
    bool IsForceLimit() const { return _is_force_limit == 1; }

    void LoadCheck();  // makes what a saved battle can't hold

  private:
    static std::size_t At(int index) { return static_cast<std::size_t>(index); }
};

}  // namespace zel
