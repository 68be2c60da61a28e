/*
 * Turns skills into changes of the agent's PlayerParam. A single skill goes first to each of the
 * agent's attacks, then to OwnSkill, where the entries of arms_skills.inc choose by its kind what
 * to do with its values. Skills that come as a list are first strengthened by each other and put
 * in order, then take that same path one by one. Many effects add to what is there, so applying a
 * skill twice counts it twice.
 */
#include "battle/agent/arms_skills.h"

#include "battle/agent/skill_terms.h"
#include "battle/records/attack_param.h"
#include "battle/records/player_param.h"
#include "data/defs/enums/arms.h"
#include "data/defs/enums/panel.h"
#include "data/defs/params/agent_status.h"
#include "data/player/agents.h"
#include "data/player/arms_skill.h"

namespace zel {

using Kind = ARMS_SKILL_KIND;

namespace {

struct OwnSkill : SkillTerms {
    const AgentEquip* equip;

    void Apply() const;

  private:
    // What was made for an agent gives it the better of some big bosses.
    void Favours(BigTypes types, int grade = 0) const {
        // `grade` is the index into this list, so it must be 0 to 4.
        const float rates[] = {
            battle.PersonalSkillBigBossWeakAddAtkMulRate, battle.PersonalSkillBigBossWeakAddAtkMulRate_One,
            battle.PersonalSkillBigBossWeakAddAtkMulRate_2, battle.PersonalSkillBigBossWeakAddAtkMulRate_3,
            battle.PersonalSkillBigBossWeakAddAtkMulRate_4};
        Against(types, rates[grade]);
        Beats(types);
    }
    void Five() const {
        pl._hp_mul_rate += V1, pl._durability_mul_rate += V2, pl._armor_dmgcut_mul_rate += V3;
        pl._base_atk_mul_rate += V4, pl._arms_atk_mul_rate += V5;
    }
    void Fix(int points) const { pl._hp_add += points, pl._durability_add += points, Base(points); }
    void Deep(float hp, float durability, float base) const {
        Raise(pl._d_hp_mul_rate, hp);
        Raise(pl._d_durability_mul_rate, durability);
        Raise(pl._d_base_atk_mul_rate, base);
    }
    // Gives 0 for agents of another type, so the result can be added without asking first.
    float OfType(int type, float rate) const { return static_cast<int>(pl._type) == type ? rate : 0; }

    // Attacks.
    void MultiHit(float rate, HITS hits, std::optional<float> all = {}) const {
        // The rate adds up over several skills, but the base and arms flags are set anew, so the
        // last skill decides them. A value of `hits` that is neither ARMS nor BASE turns both on.
        // Without `all`, what an earlier skill set for all stays.
        pl._is_multi_hit = 1;
        pl._multi_hit_atk_dmg_rate += rate;
        pl._multi_hit_attack_base = hits != ARMS;
        pl._multi_hit_attack_arms = hits != BASE;
        if (!all) return;
        pl._multi_hit_all = true;
        pl._multi_hit_arms_atk_mul_rate = *all;
    }
    void MultiAttack(float twice) const { pl._is_multi_attack = 1, pl._multi_attack_rate_double = twice; }
    void MultiAttack(float twice, float thrice) const { MultiAttack(twice), pl._multi_attack_rate_triple = thrice; }
    float SpecialGuns(int special) const {  // in the order of the skills' kinds
        static constexpr bool BattleAttackParam::*kSpecials[] = {&BattleAttackParam::_is_special_strong,
                                                                 &BattleAttackParam::_is_special_rapid,
                                                                 &BattleAttackParam::_is_special_pursue};
        return static_cast<float>(pl.GetEquipNumGunType(kSpecials[special]));
    }
#define SHOT(status, rate) pl._is_shot_##status = true, pl._shot_##status##_rate += rate

    // Panels.
    void Panel(float rate, FX effect) const {
        pl._is_apper_original_panel = true;
        pl._apper_original_panel_rate += rate;
        pl._apper_effect_original_panel = effect;
    }
    void HighPanel(int kind, float rate) const {
        pl._is_apper_high_panel = true;
        At(pl._apper_kind_high_panel_rate, kind) = rate;
    }
    void Shell(float rate) const { pl._shell_add_apper_rate += battle.PassiveShellApperRateMulRate * rate; }

    // The rest.
    void AntiBio(float rate) const { AddAntiBioRate(pl, static_cast<int>(rate)); }
    void Blessing(int rate, int heal_rate) const {
        pl._is_divine_bressing = 1;
        Raise(pl._divine_bressing_rate, rate);
        Raise(pl._divine_bressing_heal_rate, heal_rate);
    }
    void ExchangeStomach() const {
        // Only these two values do anything: 0.2 adds 0.2 to both rates, 0.4 adds 0.4 to the gold
        // and 0.25 to the stomach.
        if (V1 != 0.2f && V1 != 0.4f) return;
        pl._get_gold_mul_rate += V1;
        pl._sub_stomach_mul_rate += V1 == 0.2f ? 0.2f : 0.25f;
    }
    void Mastership() const {
        const int recover = static_cast<int>(V1 * 100);
        pl._recover_herb += recover, pl._recover_repair += recover;
        pl._add_repair_base += V2, pl._add_energy_base += V3;
    }
    // Each piece is rounded down by itself, before the sum: at a rate of 0.1, two arms of 15 give
    // 1 + 1 = 2, not 3. Without `equip` it is 0.
    int OfEquip(ARMS_KIND kind, int AgentBaseParam::*value) const {
        int sum = 0;
        if (equip)
            for (int i = 0; i < equip->GetArmsEquiped(kind).Count(); ++i)
                sum += static_cast<int>(std::floor(V1 * static_cast<float>(equip->GetArmsStatus(kind, i).*value)));
        return sum;
    }
    void CatBuff() const {
        if (pl._tmp_camp_level < 2) return;
        const List<float>* rates[] = {&battle.CampCatMemberBuff_2, &battle.CampCatMemberBuff_3,
                                      &battle.CampCatMemberBuff_4};
        // Level 2 takes the first list, and 4 or more the last. A type of 0 marks an unused place
        // and is skipped.
        for (const int type : {N3, N4, N5})
            if (type != 0) Against({BIG_BOSS_TYPE{type}}, At(*rates[std::min(pl._tmp_camp_level, 4) - 2], N2));
    }

    // The i-th pair out of 0 … count - 1: (0, 1), (0, 2) … (1, 2) …
    static std::pair<int, int> Pair(int count, int i) {
        // Skips the pairs of each first number until `i` falls among its own: with 4 and i = 4,
        // the three pairs of 0 go and 1 is left, which gives (1, 3). `i` must be below the number
        // of pairs.
        int first = 0;
        for (; i >= count - 1 - first; ++first) i -= count - 1 - first;
        return {first, first + 1 + i};
    }
    static BigTypes BigPair(int i) {
        // Moved up by one, since type 0 is that of ordinary enemies: i = 5 gives the pair (1, 2)
        // and so the types 2 and 3.
        const auto [a, b] = Pair(6, i);
        return {BIG_BOSS_TYPE{a + 1}, BIG_BOSS_TYPE{b + 1}};
    }
};

void OwnSkill::Apply() const {
// For runs of kinds that differ only by their place, so those must stay together and in order in
// the enum. `i` counts from 0 within the run. A match returns at once and never gets to the switch
// below.
#define SKILLS(first, last, ...)                                                    \
    if (parm._kind >= Kind::first && parm._kind <= Kind::last) {                    \
        const int i = static_cast<int>(parm._kind) - static_cast<int>(Kind::first); \
        [[maybe_unused]] const BIG_BOSS_TYPE big{i + 1};                            \
        return void((__VA_ARGS__));                                                 \
    }
#include "battle/agent/arms_skills.inc"

    switch (parm._kind) {
#define SKILL(kind, ...) \
    case Kind::kind:     \
        __VA_ARGS__;     \
        break;
#define SKILL_OF(agent, kind, ...)                                \
    case Kind::kind:                                              \
        if (pl._agent_id == AGENT_ID{agent}) (void)(__VA_ARGS__); \
        break;
#include "battle/agent/arms_skills.inc"
        default:
            break;
    }
}

// Skills that strengthen others, by what the names of those have in them.
struct Booster {
    Kind kind;
    std::string_view text;
    bool at_start;
};
constexpr Booster kBoosters[] = {
    {Kind::ADD_SKILL_NOR_REDF, "赤面", true},   {Kind::ADD_SKILL_NOR_YELF, "黄面", true},
    {Kind::ADD_SKILL_NOR_BULF, "青面", true},   {Kind::ADD_SKILL_NOR_PURF, "紫面", true},
    {Kind::ADD_SKILL_STR_REDF, "強赤面", true}, {Kind::ADD_SKILL_STR_YELF, "強黄面", true},
    {Kind::ADD_SKILL_STR_BULF, "強青面", true}, {Kind::ADD_SKILL_STR_PURF, "強紫面", true},
    {Kind::ADD_SKILL_REDF, "赤面", false},      {Kind::ADD_SKILL_YELF, "黄面", false},
    {Kind::ADD_SKILL_BULF, "青面", false},      {Kind::ADD_SKILL_PURF, "紫面", false},
};
const Booster* FindBooster(Kind kind) {
    const auto booster = std::ranges::find(kBoosters, kind, &Booster::kind);
    return booster == std::end(kBoosters) ? nullptr : booster;
}

}  // namespace

void ApplyArmsSkill(PlayerParam& pl, const ArmsSkillParam& parm, const AgentEquip* equip) {
    for (BattleAttackParam& attack : pl._attack_params) attack.ApplyPassiveSkill(parm);
    OwnSkill{{pl, parm}, equip}.Apply();
}

// Takes its own copy of the list, as values and order change in it. Strengthening has to be
// finished before the first skill is applied, because applying reads the value.
void ApplyArmsSkill(PlayerParam& pl, List<ArmsSkillParam> parms, const AgentEquip& equip) {
    for (const ArmsSkillParam& by : parms)
        if (const Booster* booster = FindBooster(by._kind))
            for (ArmsSkillParam& skill : parms) {
                const std::size_t at = skill._skill_name.find(booster->text);
                // The place tells normal from strong: "赤面" stands at the start of a normal skill's
                // name but not in "強赤面…", while the boosters with `at_start` false reach both.
                const bool fits = booster->at_start ? at == 0 : at != std::string::npos;
                // The value is a percentage, so 100 changes nothing, and several boosters
                // multiply. Boosters don't strengthen each other, so it doesn't matter which comes
                // first.
                if (fits && !FindBooster(skill._kind)) skill._value *= by._value / 100;
            }
    // Where the last of a kind decides, that is the best one, whichever copy of a gun is in hand first. Shells
    // don't replace each other, and add more behind a better one.
    for (std::size_t i = 0; i < parms.size(); ++i)
        for (std::size_t j = i + 1; j < parms.size(); ++j)
            if (parms[i]._kind == parms[j]._kind && parms[i]._kind != Kind::SHELL_ARMOR &&
                parms[i]._skill_id > parms[j]._skill_id)
                std::swap(parms[i], parms[j]);
    // By now skills of one kind stand by rising _skill_id in the places that kind had: 30, 10, 20
    // have become 10, 20, 30. Other kinds haven't moved.
    for (const ArmsSkillParam& skill : parms) {
        ApplyArmsSkill(pl, skill, &equip);
        pl.m_ArmsSkillList.push_back(skill);
    }
}

}  // namespace zel
