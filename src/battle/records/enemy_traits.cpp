/*
 * Answers questions about an enemy's nature from its id, its type and, for some, the number of its
 * form, without changing the record. Most answers are lookups in lists of ids, with the type
 * consulted mainly for ENEMY_ID::NORMAL. Functions that take the record usually ask GetEnemyId for
 * the present form, but the big boss numbers at the end go by _id, the enemy underneath. Those
 * numbers come from the battle's parameters, and the step found last serves
 * EnemyParam::SetShieldCharge as an index.
 */
#include "battle/records/enemy_traits.h"

#include "battle/records/enemy_param.h"
#include "data/defs/enemy_id.h"
#include "data/defs/enums/enemy.h"
#include "data/defs/names/effect_names.h"
#include "data/defs/names/se_name.h"
#include "data/defs/params/battle.h"

namespace zel::EnemyDef {

namespace {

// Taking the array by reference lets callers write the ids as a braced list, whose length the
// compiler works out. The search is linear and needs no order in the list.
template <std::size_t N>
bool IsOneOf(ENEMY_ID em_id, const ENEMY_ID (&ids)[N]) {
    return std::find(std::begin(ids), std::end(ids), em_id) != std::end(ids);
}

// The type alone isn't enough: it counts here only while the present id is NORMAL. An enemy that
// has taken another id is judged by that id.
bool IsStolen(const EnemyParam& em) {
    return em.GetEnemyId() == ENEMY_ID::NORMAL && em.GetEnemyType() == ENEMY_TYPE::STOLEN;
}
bool IsGuardian(ENEMY_ID em_id) { return em_id == ENEMY_ID::GURDIAN || em_id == ENEMY_ID::PROGURDIAN; }

// Some big bosses that hit harder and take less under their condition.
constexpr ENEMY_ID kPoweredBosses[] = {ENEMY_ID::INTERCEPT_SYSTEM,
                                       ENEMY_ID::INTERCEPT_SYSTEM_A,
                                       ENEMY_ID::ELMIRAD,
                                       ENEMY_ID::ELMIRAD_A,
                                       ENEMY_ID::PLANT_TYPESPECIAL,
                                       ENEMY_ID::PLANT_TYPESPECIAL_A,
                                       ENEMY_ID::TINY_JOE,
                                       ENEMY_ID::TINY_JOE_A,
                                       ENEMY_ID::PIPIN_X,
                                       ENEMY_ID::RAPTURE_T_1,
                                       ENEMY_ID::MAMEZOKING,
                                       ENEMY_ID::DONGURI,
                                       ENEMY_ID::GILGAMESH,
                                       ENEMY_ID::JACKSON_X,
                                       ENEMY_ID::TERRYARM_X,
                                       ENEMY_ID::ELBELLRIGHT_X,
                                       ENEMY_ID::EMILIAN};

}  // namespace

// Shielded twins are listed by name, as nothing here goes through Plain. An enemy added with a
// twin needs both entries; the two sorcerers stand without one.
bool IsBossExt1Type(ENEMY_ID em_id) {
    return IsOneOf(
        em_id,
        {ENEMY_ID::SCREAMER,    ENEMY_ID::THIEF,     ENEMY_ID::GENERAL,     ENEMY_ID::FLAME,      ENEMY_ID::FREEZE,
         ENEMY_ID::ACID,        ENEMY_ID::POISON,    ENEMY_ID::ELECTRIC,    ENEMY_ID::CONFUSE,    ENEMY_ID::DARKNESS,
         ENEMY_ID::QUEEN,       ENEMY_ID::KING,      ENEMY_ID::SILENT,      ENEMY_ID::SLUDGE,     ENEMY_ID::ASURA,
         ENEMY_ID::ATOM,        ENEMY_ID::LOVER,     ENEMY_ID::GURDIAN,     ENEMY_ID::L_SORCERER, ENEMY_ID::F_SORCERER,
         ENEMY_ID::PROSCREAMER, ENEMY_ID::PROTHIEF,  ENEMY_ID::PROGENERAL,  ENEMY_ID::PROFLAME,   ENEMY_ID::PROFREEZE,
         ENEMY_ID::PROACID,     ENEMY_ID::PROPOISON, ENEMY_ID::PROELECTRIC, ENEMY_ID::PROCONFUSE, ENEMY_ID::PRODARKNESS,
         ENEMY_ID::PROQUEEN,    ENEMY_ID::PROKING,   ENEMY_ID::PROSILENT,   ENEMY_ID::PROSLUDGE,  ENEMY_ID::PROASURA,
         ENEMY_ID::PROATOM,     ENEMY_ID::PROLOVER,  ENEMY_ID::PROGURDIAN});
}

// Not a subset of IsBossExt1Type: LAZY and TANK are here but not there, so neither answer can
// stand in for the other.
bool IsBossForceExt1Type(const EnemyParam& em) {
    return IsOneOf(em.GetEnemyId(), {ENEMY_ID::ASURA, ENEMY_ID::LAZY, ENEMY_ID::TANK, ENEMY_ID::PROASURA,
                                     ENEMY_ID::PROLAZY, ENEMY_ID::WORMORIGIN_A, ENEMY_ID::WORMORIGIN_B,
                                     ENEMY_ID::GLANHART, ENEMY_ID::PARASITE_SEED_A, ENEMY_ID::PARASITE_SEED_B});
}

// Here the type counts whatever the id is, so one of these types is enough even for an enemy that
// the list below doesn't name.
bool IsBossExt2Type(ENEMY_ID em_id, ENEMY_TYPE enemy_type) {
    switch (enemy_type) {
        case ENEMY_TYPE::PROTECTER:
        case ENEMY_TYPE::NINJA:
        case ENEMY_TYPE::IMMUNITY:
        case ENEMY_TYPE::RAT:
        case ENEMY_TYPE::PROPELLER:
            return true;
        default:
            break;
    }
    // The comparison relies on the order of the enum: STOLEN and whatever type has a higher value
    // qualify. Moving or adding types around it changes the answer.
    return enemy_type >= ENEMY_TYPE::STOLEN || IsBigBoss(em_id) ||
           IsOneOf(em_id, {ENEMY_ID::MIMIC, ENEMY_ID::DEATH, ENEMY_ID::RICHER, ENEMY_ID::EXPERT, ENEMY_ID::JACK,
                           ENEMY_ID::JACK_AFTER, ENEMY_ID::QUEEN, ENEMY_ID::KING, ENEMY_ID::PRODEATH,
                           ENEMY_ID::PRORICHER, ENEMY_ID::PROEXPERT, ENEMY_ID::PROJACK, ENEMY_ID::PROJACK_AFTER,
                           ENEMY_ID::PROQUEEN, ENEMY_ID::PROKING});
}

// Reads _id, not GetEnemyId, so a generic id laid over a normal enemy makes no difference, while a
// generic type does.
bool IsBossForceExt2Type(const EnemyParam& em) {
    return em._id == ENEMY_ID::NORMAL && em.GetEnemyType() == ENEMY_TYPE::RAT;
}

// JACK and its twin are exceptions in form 0 only. In later forms the sorcerers are, and tanks
// just in form 1: a tank gives true in form 0, false in form 1 and true again in form 2.
bool IsNormalAtkType(ENEMY_ID em_id, int transform_no) {
    if (transform_no == 0) return em_id != ENEMY_ID::JACK && em_id != ENEMY_ID::PROJACK;
    if (em_id == ENEMY_ID::L_SORCERER || em_id == ENEMY_ID::F_SORCERER) return false;
    return !IsTank(em_id) || transform_no != 1;
}

bool IsAtkPierce(ENEMY_ID em_id) { return em_id == ENEMY_ID::LANCER || em_id == ENEMY_ID::PROLANCER; }
bool IsAbsorbHPWithAtk(ENEMY_ID em_id) { return em_id == ENEMY_ID::SPOILER || em_id == ENEMY_ID::PROSPOILER; }

// An enemy without hit points reflects nothing, so the blow that fells it doesn't come back if
// this is asked after the damage.
bool IsReflectDmg(const EnemyParam& em) {
    if (em._hp <= 0) return false;
    const ENEMY_ID id = em.GetEnemyId();
    return id == ENEMY_ID::REFLECTER || id == ENEMY_ID::PROREFLECTER ||
           (id == ENEMY_ID::NORMAL && em.GetEnemyType() == ENEMY_TYPE::PROPELLER);
}

bool IsDmgCut(ENEMY_ID em_id) { return em_id == ENEMY_ID::JACK || em_id == ENEMY_ID::PROJACK; }

namespace {
bool IsGlutton(ENEMY_ID em_id) { return em_id == ENEMY_ID::GLUTTONY || em_id == ENEMY_ID::PROGLUTTONY; }
}  // namespace
EFFECT_NO GetEnemyAttackEffect(ENEMY_ID em_id) { return Effect(IsGlutton(em_id) ? 948 : 0); }
SE_NAME GetEnemyAttackSe(ENEMY_ID em_id) {
    return IsGlutton(em_id) ? SE_NAME::BATTLE_BOSS_GLUTTONY_ATTACK : SE_NAME::EM_ATK_PISTOL_NORMAL_01;
}

// Immunity is the rule and the list holds the exceptions, so a new id is immune until it is added.
// For NORMAL the type decides, and only STOLEN is immune.
bool IsDeathInvalid(ENEMY_ID em_id, ENEMY_TYPE enemy_type) {
    if (em_id == ENEMY_ID::NORMAL) return enemy_type == ENEMY_TYPE::STOLEN;
    return !IsOneOf(em_id, {ENEMY_ID::MEDIC, ENEMY_ID::MIMIC, ENEMY_ID::MOON, ENEMY_ID::RUNE, ENEMY_ID::GENERIC,
                            ENEMY_ID::NORMAL_MU});
}

// MOON and RUNE have to be named because IsDeathInvalid exempts them: they can be killed outright
// but not replaced.
bool IsReplaceInvalid(ENEMY_ID em_id, ENEMY_TYPE enemy_type) {
    return em_id == ENEMY_ID::MOON || em_id == ENEMY_ID::RUNE || IsDeathInvalid(em_id, enemy_type);
}

bool IsDebuffInvalid(ENEMY_ID em_id, ENEMY_TYPE enemy_type) {
    return IsTank(em_id) || IsGuardian(em_id) || (em_id == ENEMY_ID::NORMAL && enemy_type == ENEMY_TYPE::STOLEN);
}

// For tanks and guardians the attack alone decides, and the fixed damage rule isn't asked. For the
// others valid_tank has no effect.
bool IsPDmgInvalid(const EnemyParam& em, bool valid_tank) {
    const ENEMY_ID id = em.GetEnemyId();
    if (IsTank(id) || IsGuardian(id)) return !valid_tank;
    return IsFixedDmgInvalid(em);
}

bool IsFixedDmgInvalid(const EnemyParam& em) {
    return IsStolen(em) || (IsPricilla(em.GetEnemyId()) && em._transform_no == 1);
}

// The first test is a range over the enum's values, so the order of the ids between PROPERCY and
// PROLAZY matters. PROGURDIAN is named because the range doesn't have to hold it.
bool IsShield(ENEMY_ID em_id) {
    return (em_id >= ENEMY_ID::PROPERCY && em_id <= ENEMY_ID::PROLAZY) || em_id == ENEMY_ID::PROGURDIAN;
}

// Finds the twin by name: without its first three letters PROGURDIAN becomes GURDIAN. If the rest
// names no enemy, the id comes back unchanged, as do ids that aren't shielded. The text is kept in
// a variable because the view points into it.
ENEMY_ID Plain(ENEMY_ID em_id) {
    const std::string name = EnumText(em_id);
    return IsShield(em_id) ? EnumFrom<ENEMY_ID>(std::string_view(name).substr(3)).value_or(em_id) : em_id;
}

// Looks underneath: the boss is still in _id while a generic id covers it. GetEnemyId would give
// only the cover.
bool IsParasiteBoss(const EnemyParam& em) { return em._generic_en_id != ENEMY_ID{} && IsPricilla(em._id); }

bool IsConditionDmgInvalid(const EnemyParam& em) {
    const ENEMY_ID id = em.GetEnemyId();
    return IsPricilla(id) || IsOneOf(id, {ENEMY_ID::FORTRESS, ENEMY_ID::ASURA, ENEMY_ID::LAZY, ENEMY_ID::PROFORTRESS,
                                          ENEMY_ID::PROASURA, ENEMY_ID::PROLAZY});
}

bool IsConditionDmgHalf(ENEMY_ID em_id) { return em_id == ENEMY_ID::ASURA || em_id == ENEMY_ID::PROASURA; }
bool IsConditionAtkUp(ENEMY_ID em_id) { return IsConditionDmgHalf(em_id) || IsOneOf(em_id, kPoweredBosses); }

// The order decides where cases overlap. A parasite boss in the form of a tank is still subject to
// valid_tank, but in the form of a guardian or a normal enemy it gives true, as its test comes
// before theirs.
bool IsConditionDmgCut(const EnemyParam& em, bool valid_tank) {
    const ENEMY_ID id = em.GetEnemyId();
    if (IsTank(id)) return !valid_tank;
    if (IsParasiteBoss(em)) return true;
    if (id == ENEMY_ID::NORMAL) return em.GetEnemyType() == ENEMY_TYPE::STOLEN;
    if (IsGuardian(id)) return !valid_tank;
    return IsOneOf(id, kPoweredBosses) || IsGlutton(id) || IsPricilla(id);
}

BigBossPower GetBigBossPower(const EnemyParam& em) {
    const BattleCmnParam& p = *Params::Battle();
    // The factors hold in form 2 only; in other forms both are 1 by the defaults of BigBossPower.
    const auto guarded = [&](float attack, float damage) {
        return em._transform_no == 2 ? BigBossPower{attack, damage} : BigBossPower{};
    };
    // The two factors never apply together. With 1.5 and 0.5, ANGRY gives attack 1.5 and damage 1,
    // NORMAL gives 1 and 0.5, and another state leaves both at 1.
    const auto by_mood = [&](float angry, float calm) {
        return BigBossPower{em._big_boss_state == BIG_BOSS_STATE::ANGRY ? angry : 1,
                            em._big_boss_state == BIG_BOSS_STATE::NORMAL ? calm : 1};
    };
    // Goes by the enemy underneath, so a generic id doesn't take the factors away. Bosses of
    // kPoweredBosses without a case here get 1 and 1.
    switch (em._id) {
        case ENEMY_ID::INTERCEPT_SYSTEM:
        case ENEMY_ID::INTERCEPT_SYSTEM_A:
            return guarded(p.InterceptBarrieAtkMulRate, p.InterceptBarrieDmgMulRate);
        case ENEMY_ID::ELMIRAD:
        case ENEMY_ID::ELMIRAD_A:
            return guarded(p.GuardBitAtkMulRate, p.GuardBitDmgMulRate);
        case ENEMY_ID::TINY_JOE:
        case ENEMY_ID::TINY_JOE_A:
            return by_mood(p.TinyJoeAngryStateAtkMulRate, p.TinyJoeNormalStateDmgMulRate);
        case ENEMY_ID::PIPIN_X:
            return by_mood(p.PipinExtremeAngryStateAtkMulRate, p.PipinExtremeNormalStateDmgMulRate);
        case ENEMY_ID::RAPTURE_T_1:
            return by_mood(p.AgentTeamRaptureAngryStateAtkMulRate, p.AgentTeamRaptureNormalStateDmgMulRate);
        default:
            return {};
    }
}

int GetExtremeStep(const EnemyParam& em, bool is_extra) {
    const BattleCmnParam& p = *Params::Battle();
    const int lv = em._lv;
    if (IsBigBossHardClassX(em._id, lv)) {
        if (!is_extra) return lv >= p.NormalExtreme_LvEx3 ? 3 : lv >= p.NormalExtreme_LvEx2 ? 2 : 1;
        const int levels[] = {p.NormalExtreme_LvCampEx5, p.NormalExtreme_LvCampEx4, p.NormalExtreme_LvCampEx3,
                              p.NormalExtreme_LvCampEx2, p.NormalExtreme_LvCamp};
        // The levels must fall from first to last, since the first one reached wins. A level
        // between CampEx4 and CampEx5 stops at i = 1 and gives 7, the place of CampEx4; below all
        // five the step is 1.
        for (int i = 0; i < 5; ++i)
            if (lv >= levels[i]) return 8 - i;
        return 1;
    }
    if (!IsBigBossGuerrillaClassX(em._id, lv)) return 0;
    // Here the levels must match exactly: one above that of Ex3 gives step 1, not 3. is_extra
    // plays no part.
    return lv == p.GuerrillaExtreme_LvEx2 ? 2 : lv == p.GuerrillaExtreme_LvEx3 ? 3 : 1;
}

}  // namespace zel::EnemyDef
