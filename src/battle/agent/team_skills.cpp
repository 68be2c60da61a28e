// Skills that act across the party, its camps and their cats.
#include "battle/agent/arms_skills.h"
#include "battle/agent/skill_terms.h"
#include "battle/records/player_param.h"
#include "data/defs/enums/agent.h"
#include "data/defs/params/battle.h"
#include "data/player/agent_info.h"
#include "data/player/arms_def.h"
#include "data/player/arms_skill.h"

namespace zel {

using Kind = ARMS_SKILL_KIND;

namespace {

constexpr AGENT_ID kUduraAlone{160};  // of the family, but no part of what it shares

bool SharesAsUdura(const PlayerParam& pl) { return AgentDef::CheckUdura(pl._agent_id) && pl._agent_id != kUduraAlone; }

// One skill of one party member, applied to one receiver. pl is who gets the effect, from is who
// has the skill; levels are mostly read from the latter, conditions of camp and type from the
// former.
struct TeamSkill : SkillTerms {
    const PlayerParam& from;

    // A kind that no branch knows has no effect. It adds to the rates each time, so it must run
    // once for each skill and receiver.
    void Apply() const {
        ForAll();
        switch (pl._type) {
            case AGENT_TYPE::ATTACK:
                ForType(Kind::TEAM_ADD_ATK_ATTACK, Kind::TEAM_MUL_DMG_ATTACK, Kind::TEAM_ADD_ATK_AND_SHIELD_ATTACK);
                if (Is(Kind::KOKUFU)) pl._atk_mul_rate += V1;
                // Rates of damage taken go down by the value, unlike the attack rates, which go
                // up.
                if (Is(Kind::SEIKITAI, Kind::EIFUU, Kind::HOLY_FLAME)) pl._arms_def_mul_rate -= V1;
                break;
            case AGENT_TYPE::DEFENSE:
                ForType(Kind::TEAM_ADD_ATK_DEFENSE, Kind::TEAM_MUL_DMG_DEFENSE, Kind::TEAM_ADD_ATK_AND_SHIELD_DEFENSE);
                if (Is(Kind::TINY_JOE)) pl._atk_mul_rate += V1, Against(kAll, V2), pl._durability_mul_rate += V3;
                break;
            case AGENT_TYPE::TECHNICAL:
                ForType(Kind::TEAM_ADD_ATK_TECHNICAL, Kind::TEAM_MUL_DMG_TECHNICAL,
                        Kind::TEAM_ADD_ATK_AND_SHIELD_TECHNICAL);
                if (Is(Kind::IKOU)) pl._arms_def_mul_rate -= V1;
                if (Is(Kind::BLUE_VEIL)) {
                    // The strength depends on how far the giver's skill is enhanced, not the
                    // receiver's. Levels beyond the table add nothing.
                    pl._arms_def_mul_rate -= At(battle.BlueVeilDefMulRate, from._skill_enhance);
                    pl._durability_mul_rate += At(battle.BlueVeilAddDurRate, from._skill_enhance);
                }
                if (Is(Kind::BLUE_BURST)) pl._sub_skill_require_turn_cnt += N1;
                break;
            case AGENT_TYPE::SPECIAL:
                ForType(Kind::TEAM_ADD_ATK_SPECIAL, Kind::TEAM_MUL_DMG_SPECIAL, Kind::TEAM_ADD_ATK_AND_SHIELD_SPECIAL);
                if (Is(Kind::KEIGAN)) pl._arms_def_mul_rate -= V1;
                break;
            default:
                break;
        }
        // Reads the advantages as they stand now, so skills that grant them have to be applied in
        // earlier calls. One that comes later doesn't make up for the HP missed here.
        ForThoseWhoBeatBigBosses();
    }

  private:
    template <class... Kinds>
    bool Is(Kinds... kinds) const {
        // True if the skill is of one of the kinds given.
        return ((parm._kind == kinds) || ...);
    }
    // The combined kind brings attack by its first value and durability by its second. The
    // defensive kind uses the first value as a cut in damage.
    void ForType(Kind attack, Kind defence, Kind both) const {
        if (Is(attack, both)) pl._atk_mul_rate += V1;
        if (Is(defence)) pl._arms_def_mul_rate -= V1;
        if (Is(both)) pl._durability_mul_rate += V2;
    }
    void BeatsWithin(AGENT_CAMP camp, BigTypes types) const {
        if (In(pl, camp)) Beats(types);
    }
    // The first who grants it makes a reserve; whoever else does only fills it at the start.
    void Deep(int level) const {
        const float hp = At(skill.BoroniaPassiveADeepHpRate, level);
        // Say the table gives 0.3. The first giver finds 0 and sets the reserve to 0.3; a second
        // with the same level finds 0.3 and only sets the initial filling. A giver with a higher
        // share enlarges the reserve instead and leaves the filling alone.
        if (pl._d_hp_mul_rate >= hp) return void(pl._deep_init_heal = hp);
        pl._d_hp_mul_rate = hp;
        // Each rate keeps its own best value, so a larger HP share can't lower the others.
        Raise(pl._d_durability_mul_rate, At(skill.BoroniaPassiveADeepDurRate, level));
        Raise(pl._d_base_atk_mul_rate, At(skill.BoroniaPassiveADeepBaseAtkRate, level));
    }

    void ForAll() const {
        switch (parm._kind) {
            case Kind::TEAM_ADD_FIX_HP:
                pl._hp_add += N1;
                break;
            case Kind::TEAM_ADD_FIX_DUR:
                pl._durability_add += N1;
                break;
            case Kind::TEAM_ADD_BIG_BOSS_ATK_MUL_RATE:
            case Kind::SENGUNMANBA:
                Against(kAll, V1);
                break;
            case Kind::TEAM_ADD_SHELL_TYPE_ATK_MUL_RATE_ALL:
                pl._gun_type_atk_mul_rate += V1;
                break;
            case Kind::WATASHIHAITSUDATTE:
                BY_LEVEL(Watashihaitsudatte, from._desire_level);
                break;
            case Kind::ONE_FOR_ALL:
                // The receiver must be of the sharing family, while the level is the giver's.
                if (SharesAsUdura(pl)) BY_LEVEL(OneForAll, from._orenidekirukoto_level);
                break;
            case Kind::ALL_FOR_ONE: {
                // This level is the count made by ApplyBeforeTeamArmsSkill, which has to have run
                // for the whole party first. The receiver also needs the passive itself. HP,
                // durability and arms attack aren't part of this one, so BY_LEVEL isn't used.
                const int level = from._all_for_one_level;
                if (!pl._is_passive_all_for_one) break;
                pl._base_atk_mul_rate += At(skill.AllForOneAddBaseAtkRate, level);
                Against(kAll, At(skill.AllForOneAddBigBossAtkRate, level));
                pl._arms_def_mul_rate -= At(skill.AllForOneDmgCutRate, level);
                pl._attr_def_dmg_mul_rate -= At(skill.AllForOneSpAttrDmgCutRate, level);
                EvaCritical(At(skill.AllForOneEvaCriticalAddRate, level));
                break;
            }
            case Kind::WALKROD_A_2:
                BeatsWithin(AGENT_CAMP::DEVELO, {HUMAN, ZOMBIE, GOD});
                break;
            case Kind::WALKROD_ACC_A_2:
                On(pl._is_passive_dis_assembly, In(pl, AGENT_CAMP::DEVELO) || In(pl, AGENT_CAMP::VISION));
                break;
            case Kind::BORONIA_A_1:
                if (In(pl, AGENT_CAMP::BARRACUDA)) Deep(from._kagenuisetsuna_level);
                break;
            case Kind::DIMITRI_A_2:
                BeatsWithin(AGENT_CAMP::FORCE, {HUMAN, BIRD, ZOMBIE});
                break;
            case Kind::ACC_CAMP_BUFF_HP:
                // The first value is a camp number, the second the rate: with 3 and 0.1, members
                // of camp 3 get 0.1 more HP.
                if (In(pl, AGENT_CAMP{N1})) pl._hp_mul_rate += V2;
                break;
            case Kind::ACC_CAMP_BUFF_DUR:
                if (In(pl, AGENT_CAMP{N1})) pl._durability_mul_rate += V2;
                break;
            case Kind::PLUM_A_2:
                BeatsWithin(AGENT_CAMP::DUFFBULK, {REPTILES, MECHA, ZOMBIE});
                break;
            case Kind::MARUMERO_A_2:
                // The same reserve as above, but for the whole party and by another level of the
                // giver.
                Deep(from._marumero_series_a_level);
                break;
            case Kind::JIAI_FIELD_ACC:
                pl._is_passive_jiai_field_acc = true;
                break;
            case Kind::AISEI_KYOGEKI:
                // For a single agent: the first value is whole points of attack, the second a rate
                // against three types, the third whole points of durability.
                if (pl._agent_id == AGENT_ID{144})
                    Base(N1), Against({MECHA, ZOMBIE, GOD}, V2), pl._durability_add += N3;
                break;
            case Kind::TOWAZKI_OMOI:
                if (pl._agent_id == AGENT_ID{145}) Base(N1), Against(kAll, V2), pl._durability_add += N3;
                break;
            default:
                break;
        }
    }
    void ForThoseWhoBeatBigBosses() const {
        const auto beats = [&](BIG_BOSS_TYPE type) { return pl._big_boss_adv_type[static_cast<std::size_t>(type)]; };
        // The six kinds must stay consecutive and in the order of the boss types. The one two
        // places after the first gives 2 + 1 = 3, which is BIRD. All other kinds fall outside 1 to
        // 6 and are passed over.
        const int type = static_cast<int>(parm._kind) - static_cast<int>(Kind::ADD_BIG_TYPE_MAX_HP_ATK_MUL_RATE_1) + 1;
        if (type >= 1 && type <= 6) {
            const BIG_BOSS_TYPE big{type};
            // The attack is for every receiver; the HP only for those who already have the better
            // of that type.
            Against({big}, V2);
            if (beats(big)) Add(pl._big_type_add_hp_mul_rate, {big}, V1);
        }
        if (Is(Kind::FINAL_LETTER) && beats(BIRD)) Add(pl._big_type_add_durability_mul_rate, {BIRD}, V2);
    }
};

}  // namespace

// A first pass over the party, before ApplyTeamArmsSkill. It prepares what the second pass reads:
// the giver's count, which is why from can be changed here, and the advantages.
void ApplyBeforeTeamArmsSkill(PlayerParam& pl, const ArmsSkillParam& parm, PlayerParam& from) {
    // Adds 1 for each sharing member it is called for, so three of them make level 3. Calling it
    // twice for the same member would count that one double.
    if (parm._kind == Kind::ALL_FOR_ONE) from._all_for_one_level += SharesAsUdura(pl);
    if (parm._kind != Kind::SAITEI) return;
    for (const std::size_t type : {5u, 6u}) {  // once each
        // These are ZOMBIE and GOD. Whoever has the advantage already, from this or another skill,
        // gets no further attack rate for it either.
        if (pl._big_boss_adv_type[type]) continue;
        pl._big_boss_adv_type[type] = true;
        pl._big_type_atk_mul_rate[type] += Params::Battle()->SaiteiAdvAtkMulRate;
    }
}

void ApplyTeamArmsSkill(PlayerParam& pl, const ArmsSkillParam& parm, const PlayerParam& from) {
    TeamSkill{{pl, parm}, from}.Apply();
}

// ---- Camps ----------------------------------------------------------------------------------------------------------

void ApplyCampBuff(PlayerParam& pl, AGENT_CAMP camp, int level) {
    // Camp and level are stored on the player before the skills run, as ApplyArmsSkill is handed
    // only the player and the skill.
    pl._camp_buff = camp;
    pl._camp_buff_level = level;
    for (const ArmsSkillParam& skill : AgentDef::GetCampBuffSkills(camp, level)) ApplyArmsSkill(pl, skill);
}

// Effects that depend on who else is in the party. Two kinds use the count given by the caller;
// the others count members of certain camps themselves.
void ApplyArmsSkillCamp(PlayerParam& pl, const ArmsSkillParam& parm, const List<Ptr<PlayerParam>>& party, int count) {
    const AgentSkillParams& skill = *Params::Skill();
    const auto others = [&](const List<AGENT_CAMP>& camps) {
        return static_cast<int>(std::ranges::count_if(party, [&](const Ptr<PlayerParam>& other) {
            // Leaves out the player by address, so pl must be the very object in the party and not
            // a copy. Helpers don't count.
            return other.get() != &pl && !other->_is_helper && AgentDef::CheckCamp(other->_agent_id, camps);
        }));
    };
    const auto set = [&](int& level, const List<AGENT_CAMP>& camps) {
        // Four or more others still make level 3. With none, the level keeps its value and the
        // caller learns that nothing was found. It is assigned and not added, so repeating it
        // doesn't raise it.
        const int found = std::min(others(camps), 3);
        if (found > 0) level = found;
        return found > 0;
    };
    // Only that agent's; it is tougher, too.
    const auto set_own = [&](int agent, int& level, const List<AGENT_CAMP>& camps) {
        // The agent is checked first, so the level of anybody else stays untouched. The level just
        // set then picks the entries of HP and durability, which are shared by all skills that
        // come through here.
        if (pl._agent_id != AGENT_ID{agent} || !set(level, camps)) return;
        pl._hp_mul_rate += SkillTerms::At(skill.DohokyoritsuAddHpRate, level);
        pl._durability_mul_rate += SkillTerms::At(skill.DohokyoritsuAddDurRate, level);
    };
    const auto by_count = [&] {
        const float values[] = {parm._value, parm._value_2, parm._value_3, parm._value_4, parm._value_5};
        // One alone gets nothing. Two take the first value, three the second, and six or more the
        // fifth.
        return count >= 2 ? values[std::min(count - 2, 4)] : 0;
    };
    switch (parm._kind) {
        case Kind::CAMP_MATCH_DUR:
            pl._durability_mul_rate += by_count();
            break;
        case Kind::CAMP_MATCH_HP:
            pl._hp_mul_rate += by_count();
            break;
        case Kind::CASSIA_A_2:
            set(pl._shinenbu_level, {AGENT_CAMP::AGENT, AGENT_CAMP::WELLINGTON});
            break;
        case Kind::HARMONYBELL_A_2:
            set(pl._harmony_disonance_level, {AGENT_CAMP::AGENT, AGENT_CAMP::EBONY});
            break;
        case Kind::CROCUS_ACC_A_2:
            set_own(179, pl._dohokyoritsu_level, {AGENT_CAMP::EBONY, AGENT_CAMP::VISION});
            break;
        case Kind::REN_ACC_A_2:
            // This level is shared with the next case, but each is bound to a different agent, so
            // they can't overwrite each other.
            set_own(186, pl._kakuseinoin_level, {AGENT_CAMP::BLUE_HAT, AGENT_CAMP::VISION});
            break;
        case Kind::CELERY_ACC_A_2:
            set_own(188, pl._kakuseinoin_level, {AGENT_CAMP::TERNIA, AGENT_CAMP::VISION});
            break;
        case Kind::GENERAL_BLACK_CHAIN:
            set_own(138, pl._moshonokokusa_level, {AGENT_CAMP::BARRACUDA});
            break;
        case Kind::RYOTSUHOU:
            set_own(154, pl._ryotsuhou_level, {AGENT_CAMP::DEVELO});
            break;
        default:
            break;
    }
}

// Effects for a camp as a whole, where the count includes the player; a call with another camp
// than the skill's changes nothing.
void ApplyArmsSkillCampAll(PlayerParam& pl, const ArmsSkillParam& parm, AGENT_CAMP camp, int count) {
    const SkillTerms terms{pl, parm};
    // The player doesn't count as another: 1 gives 0, 3 gives 2, and 4 or more give 3. The count
    // must be at least 1, or the level would become -1.
    const int others = std::min(count - 1, 3);
    switch (parm._kind) {
        case Kind::KASUMISOUNIOMOIWOKOMETE:
        case Kind::SEFIANA_A_2:
            // Either skill sets the same level, so having both adds nothing.
            if (camp == AGENT_CAMP::BARRACUDA) pl._amaimachihoshi_level = others;
            break;
        case Kind::ANNETTE_A_1:
            // Takes the full count, the player included and without the limit of 3 that the others
            // have.
            if (camp == AGENT_CAMP::AGENT) pl._miraiwoterasumichi_level = count;
            break;
        case Kind::VANDA_ACC_A_1: {
            if (camp != AGENT_CAMP::BARRACUDA) break;
            // Indexed by the full count. A count beyond the table adds nothing rather than taking
            // the last entry.
            const float tough = terms.At(terms.skill.KuronoIfuAddHpDurRate, count);
            pl._hp_mul_rate += tough, pl._durability_mul_rate += tough;
            pl._base_atk_mul_rate += terms.At(terms.skill.KuronoIfuAddBaseAtkRate, count);
            terms.Against(terms.kAll, terms.At(terms.skill.KuronoIfuAddBigBossAtkRate, count));
            break;
        }
        case Kind::LILY_A_2:
            if (camp == AGENT_CAMP::WELLINGTON) pl._lily_a_camp_buff_level = others;
            break;
        default:
            break;
    }
}

void ApplyCampCat(PlayerParam& pl, int camp_cat_id, int grow, int camp_level) {
    // Ids start at 1; anything lower means no cat, and the stored camp level isn't touched either.
    if (camp_cat_id < 1) return;
    // Must be set before the loop: it is how the camp level reaches the skills, since
    // ApplyArmsSkill has no parameter for it. The next cat overwrites it.
    pl._tmp_camp_level = camp_level;
    for (const ArmsSkillParam& skill : CampCatDef::GetSkills(camp_cat_id, grow)) ApplyArmsSkill(pl, skill);
}

}  // namespace zel
