// The words in which the effects of arms skills are told: arms_skills.inc and team_skills.cpp.
#pragma once

#include "battle/agent/checks.h"
#include "battle/agent/terms.h"
#include "battle/model/hub.h"
#include "battle/records/player_param.h"
#include "data/defs/enums/enemy.h"
#include "data/defs/params/battle.h"
#include "data/player/arms_skill.h"

namespace zel {

enum class BTL_ICON_EFFECT : int;

// Big bosses of these types.
struct BigTypes {
    // One bit for each type, by its number: HUMAN is 1 and REPTILES 2, so both together give
    // binary 110.
    unsigned bits = 0;
    constexpr BigTypes(std::initializer_list<BIG_BOSS_TYPE> types) {
        for (const BIG_BOSS_TYPE type : types) bits |= 1u << static_cast<int>(type);
    }
    template <class Do>
    void ForEach(const Do& effect) const {
        // Visits bits 0 to 7 in rising order; a type numbered 8 or more would be stored but never
        // reached.
        for (std::size_t type = 0; type < 8; ++type)
            if (bits >> type & 1) effect(type);
    }
};

// Built as an aggregate from pl and parm; the rest is derived from them. It holds references, so
// it must not outlive either, and its const methods still change the player behind pl.
struct SkillTerms {
    using FX = BTL_ICON_EFFECT;
    static constexpr BIG_BOSS_TYPE HUMAN{1}, REPTILES{2}, BIRD{3}, MECHA{4}, ZOMBIE{5}, GOD{6};
    static constexpr BigTypes kAll{HUMAN, REPTILES, BIRD, MECHA, ZOMBIE, GOD};
    static constexpr BigTypes kEvery{BIG_BOSS_TYPE::NORMAL, HUMAN, REPTILES, BIRD, MECHA, ZOMBIE, GOD};
    enum HITS { BASE, ARMS, BOTH };

    PlayerParam& pl;
    const ArmsSkillParam& parm;
    const float V1 = parm._value, V2 = parm._value_2, V3 = parm._value_3, V4 = parm._value_4, V5 = parm._value_5;
    // The same five values as whole numbers for points, counts and ids. The cast drops the
    // fraction, so 2.9 gives 2.
    const int N1 = static_cast<int>(V1), N2 = static_cast<int>(V2), N3 = static_cast<int>(V3),
              N4 = static_cast<int>(V4), N5 = static_cast<int>(V5);
    const bool tag = Sys::Battle()->Setting().IsBattleModeTag();
    const BattleCmnParam& battle = *Params::Battle();
    const AgentSkillParams& skill = *Params::Skill();
    const AgentSkillParams2& skill2 = *Params::Skill2();

    template <class T>
    static T& At(List<T>& list, int i) {
        // Taken for a list that may be changed: here the index has to exist. A const list goes to
        // the overload below, which bears one that doesn't.
        return list.at(static_cast<std::size_t>(i));
    }
    // Tables by level; beyond their end there is nothing.
    template <class T>
    static T At(const List<T>& list, int i) {
        return i >= 0 && i < list.Count() ? list[i] : T{};
    }
    template <class T>
    static void On(T& state, bool when = true) {
        // Only ever sets the state. A false condition leaves what an earlier skill has granted.
        if (when) state = true;
    }
    // Several of one series add up to its third list at most.
    static void AddSeries(int& level, int more) { level = std::min(level + more, 3); }
    template <class T>
    static void Raise(T& value, T least) {
        // For effects that don't stack: the strongest one stays, in whatever order they come.
        value = std::max(value, least);
    }
    static void Add(List<float>& list, BigTypes types, float rate) {
        types.ForEach([&](std::size_t type) { list[type] += rate; });
    }

    // Attack against big bosses, and what their attacks lose.
    void Against(BigTypes types, float rate) const { Add(pl._big_type_atk_mul_rate, types, rate); }
    void AgainstBigBoss(BigTypes types, float rate) const { Add(pl._big_boss_big_type_atk_mul_rate, types, rate); }
    void AgainstGuerrilla(BigTypes types, float rate) const { Add(pl._guerrilla_big_type_atk_mul_rate, types, rate); }
    // The list holds what is taken of a boss's damage, so a positive rate is subtracted from it.
    void Withstand(BigTypes types, float rate) const { Add(pl._big_boss_big_type_def_mul_rate, types, -rate); }
    // The agent has the better of them.
    void Beats(BigTypes types) const {
        types.ForEach([&](std::size_t type) { pl._big_boss_adv_type[type] = true; });
    }
    void Against(ENEMY_CONDITION condition, float rate) const {
        // The condition's number is the index, and the list must already be long enough for it.
        At(pl._enemy_condition_base_atk_mul_rate, static_cast<int>(condition)) += rate;
    }

    // Strengths.
    void Stats(float rate) const { pl._atk_mul_rate += rate, pl._durability_mul_rate += rate, pl._hp_mul_rate += rate; }
    void BaseStats(float rate) const {
        // Differs from Stats only in the attack, which goes into the base rate rather than the
        // general one.
        pl._base_atk_mul_rate += rate, pl._durability_mul_rate += rate, pl._hp_mul_rate += rate;
    }
    void Base(int points) const { pl._attack_params[0]._attack += points; }
    // A share of each skill's table.
    void ByLevel(const List<float>& hp_dur, const List<float>& base, const List<float>& arms,
                 const List<float>& big_boss, const List<float>& cut, const List<float>& attr_cut,
                 const List<float>& eva_critical, int level) const {
        // One table serves both HP and durability.
        pl._hp_mul_rate += At(hp_dur, level);
        pl._durability_mul_rate += At(hp_dur, level);
        pl._base_atk_mul_rate += At(base, level);
        pl._arms_atk_mul_rate += At(arms, level);
        Against(kAll, At(big_boss, level));
        // Cuts are given as positive shares and lower the rate of damage taken: 0.1 turns 1 into
        // 0.9.
        pl._arms_def_mul_rate -= At(cut, level);
        pl._attr_def_dmg_mul_rate -= At(attr_cut, level);
        EvaCritical(At(eva_critical, level));
    }
// Pastes the name into the names of seven tables in skill. It works only where skill and ByLevel
// are in scope, and all seven tables must exist under that name.
#define BY_LEVEL(name, level)                                                                    \
    ByLevel(skill.name##AddHpDurRate, skill.name##AddBaseAtkRate, skill.name##AddArmsAtkRate,    \
            skill.name##AddBigBossAtkRate, skill.name##DmgCutRate, skill.name##SpAttrDmgCutRate, \
            skill.name##EvaCriticalAddRate, level)
    void EvaCritical(float share) const {
        // Evasion and critical are counted in thousandths: a share of 0.25 adds 250 points to
        // both. Fractions of a point are rounded down.
        const int points = static_cast<int>(std::floor(share * 1000));
        pl._eva_add += points, pl._critical_add += points;
    }
};

}  // namespace zel
