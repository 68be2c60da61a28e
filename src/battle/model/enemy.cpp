/*
 * Answers what an enemy is, suffers and can do, and works out its attack and defence rates. Nearly
 * all of this is read from its EnemyParam record, which the constructor prepares and the
 * transformation, order and buff methods rewrite. Questions about conditions are generated from
 * one shared table of statuses, so a new status there reaches both the lookup and the test for
 * being stopped. The rates combine the enemy's own states with those of the big boss on the field.
 * They reach that boss through Sys::Battle(), so they need a running battle.
 */
#include "battle/model/enemy.h"

#include "battle/model/enemy_manager.h"
#include "battle/model/hub.h"
#include "battle/model/rules.h"
#include "battle/records/battle_setting.h"
#include "battle/records/enemy_param.h"
#include "battle/records/enemy_traits.h"
#include "data/defs/enemy_id.h"
#include "data/defs/enums/enemy.h"
#include "data/defs/params/battle.h"
#include "data/player/quest_def.h"
#include "engine/base/checked.h"
#include "engine/base/ref.h"
#include "engine/object/random.h"
#include "engine/record/type.h"

namespace zel {

// A null param is replaced by a fresh record, so _Param can be followed everywhere without a test.
Enemy::Enemy(Ptr<EnemyParam> param, bool is_init) : _Param(param ? std::move(param) : Make<EnemyParam>()) {
    // Without is_init the record keeps its counters as they are. With it, a _rest_atk_turn other
    // than 0 is kept as well, so a start set beforehand wins over the random one.
    if (!is_init) return;
    // Enemies that appear together don't all strike together.
    if (_Param->_rest_atk_turn == 0)
        _Param->_rest_atk_turn =
            _Param->_is_appear_random_turn ? Random::Range(1, _Param->_atk_turn) : _Param->_atk_turn;
    _Param->_appear_apply = true;
    _Param->_rest_skill_turn = _Param->_skill_turn;
}

// Tests for exactly 0, so whoever lowers the HP must stop there. A parasite boss with 0 HP doesn't
// count as dead.
bool Enemy::IsDie() const { return _Param->_hp == 0 && !IsParasiteBoss(); }

// Builds a full record for the next form but takes over only some figures from it, so conditions,
// orders and the running countdown survive. The id must be replaced before _transform_after_boss
// moves on to the following form.
void Enemy::TransformAction() {
    EnemyParam& now = *_Param;
    const Ptr<EnemyParam> next =
        Sys::Battle()->m_Computer->CreateBossEmParam(now._transform_after_boss, ENEMY_ID::NONE, now._lv, now._skin,
                                                     ENEMY_ID{}, Sys::Battle()->Setting().m_DiffLevel);
    (now._transform_before_boss == now._generic_en_id ? now._generic_en_id : now._id) = now._transform_after_boss;
    // What it has lost stays lost.
    now._hp += next->_hp_max - now._hp_max;
    // Only now may the maximum change, as the line above needs the old one. With 300 of 1000 HP
    // and a new maximum of 1500, the enemy gets 800: the 700 it lost are still missing.
    now._hp_max = next->_hp_max;
    // The same shift for attack: 120 against a base of 100 becomes 170 when the new base is 150.
    // Here too the base has to be replaced last.
    now._atk += next->_atk_max - now._atk_max;
    now._atk_max = next->_atk_max;
    now._exp = next->_exp;
    now._score = next->_score;
    now._gold = next->_gold;
    now._transform_after_boss = next->_transform_after_boss;
    // Sets the interval only; _rest_atk_turn goes on counting from where it was.
    now._atk_turn = next->_atk_turn;
}

void Enemy::SetZinsokukadan(int cnt) {
    // One of the four orders, drawn at random, gets the count. The other three keep theirs.
    int* const orders[] = {&_Param->_order_attack, &_Param->_order_defense, &_Param->_order_support,
                           &_Param->_order_backup};
    *orders[Random::Range(0, 4)] = cnt;
}

// _acc_defup_step isn't cleared, which does no harm to GetDefMulRate: it reads the step only while
// IsAccDefup holds.
void Enemy::SetBuffReset() {
    EnemyParam& p = *_Param;
    p._acc_atkup = p._acc_defup = 0;
    p._atkup = p._order_attack = p._order_defense = p._order_support = p._order_backup = p._oneiros_dmgcut =
        p._oneiros_spdmgcut = p._oneiros_atkup = p._oneiros_evaup = 0;
}

void Enemy::SetBigBossSpState(BIG_BOSS_SP_STATE state) {
    // Keeps each state in the list at most once.
    if (!IsBigBossSpState(state)) _Param->_big_boss_sp_states.push_back(state);
}

bool Enemy::IsConditionCheck(ENEMY_CONDITION condition) const {
    switch (condition) {
        // These show, but nobody may ask for them.
        case ENEMY_CONDITION::FIELD_SKILL_LOCK:
        case ENEMY_CONDITION::SUPPORT_ATTACK:
        case ENEMY_CONDITION::WING_ATTACK:
        case ENEMY_CONDITION::MAX_NUM:
            return false;
        // These four have questions of their own and must be answered before the table is
        // searched.
        case ENEMY_CONDITION::MUTANT:
            return IsMutant();
        case ENEMY_CONDITION::KUPPUKU:
            return IsKuppuku();
        case ENEMY_CONDITION::ACC_ATKUP:
            return IsAccAtkup();
        case ENEMY_CONDITION::ACC_DEFUP:
            return IsAccDefup();
        default:
            break;
    }
// Each entry of the table becomes one if, and a status holds while its field is above 0. The macro
// is defined differently in IsConditionStop, so the .inc has to undefine it at its end.
#define ENEMY_STATUS(field, Name, Question, name, ...) \
    if (condition == ENEMY_CONDITION::name) return _Param->field > 0;
#include "battle/records/enemy_statuses.inc"
    // Reached by conditions that have no entry in the table.
    return false;
}

bool Enemy::IsConditionStop() const {
    // Gives a meaning to the words the table uses in its acting column. Entries with ACTS turn
    // into tests that are never true.
    enum { STOPS = true, ACTS = false };
#define ENEMY_STATUS(field, Name, Question, condition, acting, mark) \
    if (acting && _Param->field > 0) return true;
#include "battle/records/enemy_statuses.inc"
    return false;
}

// Some statuses weaken attack besides doing something else, so IsAtkBreak alone would miss them.
// Frostbite counts for defence as well.
bool Enemy::IsConditionAtkBreak() const {
    return IsAtkBreak() || IsFrostbite() || IsFear() || IsMeihyo() || IsRaigo() || IsGenwaku();
}
bool Enemy::IsConditionDefBreak() const { return IsDefBreak() || IsFrostbite() || IsEngoku() || IsSenritsu(); }

bool Enemy::IsReadyAttack() const {
    return EnemyDef::IsNormalAtkType(_Param->GetEnemyId(), _Param->_transform_no) && IsReadyTurnAttack();
}
bool Enemy::IsReadyMove() const {
    // An interval of 3 moves on turns 3, 6 and 9, -1 on each turn from the first, and 0 never. The
    // test for 0 must stand before the remainder, which would otherwise divide by zero.
    const int turn = _Param->_turn, interval = _Param->_move_turn;
    return turn >= 1 && (interval == -1 || (interval != 0 && turn % interval == 0)) && !IsConditionStop();
}

bool Enemy::IsBoss() const { return EnemyDef::IsBoss(_Param->_id); }
bool Enemy::IsBigBoss() const { return EnemyDef::IsBigBoss(_Param->_id); }
bool Enemy::IsBigBossGuerrilla() const { return EnemyDef::IsBigBossGuerrilla(_Param->_id); }
bool Enemy::IsBigBossAgentRapture() const { return EnemyDef::IsBigBossAgentRapture(_Param->_id); }
bool Enemy::IsPricilla() const { return EnemyDef::IsPricilla(_Param->_id); }
bool Enemy::IsParasiteEnemy() const {
    const ENEMY_ID id = _Param->_id;
    return id == ENEMY_ID::WORMORIGIN_A || id == ENEMY_ID::WORMORIGIN_B || id == ENEMY_ID::PARASITE_SEED_A ||
           id == ENEMY_ID::PARASITE_SEED_B;
}

// A shield makes a big boss immune whatever its record says; other enemies go by the record even
// with a shield.
bool Enemy::IsAntiBio() const { return IsBigBoss() && IsShield() ? true : EnemyDef::IsAntiBio(*_Param); }
// Whatever resists by IsAntiBio resists debuffs too, so the shield of a big boss covers both.
bool Enemy::IsAntiDebuff() const {
    return IsAntiBio() || EnemyDef::IsDebuffInvalid(_Param->GetEnemyId(), _Param->GetEnemyType());
}

namespace {
// The number is the value of the enumerator itself, so the callers' numbers depend on the values
// in the enum.
BIG_BOSS_SP_STATE SpState(int number) { return static_cast<BIG_BOSS_SP_STATE>(number); }
}  // namespace

bool Enemy::IsRaptureSp(int number) const { return IsBigBossAgentRapture() && IsBigBossSpState(SpState(number)); }

// EMILIAN qualifies at any level, while the others must be of class X.
bool Enemy::IsExtreamSp1() const {
    return (EnemyDef::IsBigBossClassX(_Param->_id, _Param->_lv) ||
            EnemyDef::IsBigBossGuerrillaClassX(_Param->_id, _Param->_lv) || _Param->_id == ENEMY_ID::EMILIAN) &&
           IsBigBossSpState(BIG_BOSS_SP_STATE::SP_2);
}
bool Enemy::IsExtreamSp2() const {
    return (EnemyDef::IsBigBossClassX(_Param->_id, _Param->_lv) ||
            EnemyDef::IsBigBossGuerrillaClassX(_Param->_id, _Param->_lv)) &&
           IsBigBossSpState(BIG_BOSS_SP_STATE::SP_7);
}
// Numbers count from 11 here and from 13 in IsNormalExtremeSp: 1 asks for the state of value 12
// here and of value 14 there.
bool Enemy::IsNormalSp(int number) const {
    return IsBigBossSpState(SpState(11 + number)) &&
           EnemyDef::IsBigBossHard(Sys::Battle()->Setting().m_QuestStageID, _Param->_id, _Param->_lv);
}
bool Enemy::IsNormalExtremeSp(int number) const {
    return IsBigBossSpState(SpState(13 + number)) && EnemyDef::IsBigBossHardClassX(_Param->_id, _Param->_lv);
}

// Rounds twice: down after the boss's order, up at the end. With an attack of 105 and an order
// rate of 0.5, 157.5 becomes 157; a parasite boss with a rate of 0.5 then gets 235.5, so 236.
int Enemy::GetAtk() const {
    const float own = IsParasiteBoss() ? 1 + Params::Battle()->PricillaAddAtkRate : 1;
    float atk = static_cast<float>(_Param->_atk);
    const EnemyManager& enemies = *Sys::Battle()->m_EnemyManager;
    // The order strengthens each enemy on the field, the big boss included. IsExistBigBoss must be
    // asked first, as m_BigBoss is followed right after.
    if (enemies.IsExistBigBoss() && enemies.m_BigBoss->IsOrderAttack())
        atk = std::floor((Params::Battle()->BossOrderAttack_AtkRate + 1) * atk);
    return static_cast<int>(std::ceil(own * atk));
}

float Enemy::GetSpAttrRate(bool is_extra) const {
    const BattleCmnParam& p = *Params::Battle();
    // GetExtremeStep picks the entry, so the order is fixed and a step may not go beyond 8. Step 0
    // is the enemy's own rate, which is also used for all that aren't big bosses.
    const float rates[] = {_Param->_big_boss_sp_attr,  p.BigBossSpAttrRateEx1,     p.BigBossSpAttrRateEx2,
                           p.BigBossSpAttrRateEx3,     p.BigBossSpAttrRateCampEx1, p.BigBossSpAttrRateCampEx2,
                           p.BigBossSpAttrRateCampEx3, p.BigBossSpAttrRateCampEx4, p.BigBossSpAttrRateCampEx5};
    return rates[IsBigBoss() ? EnemyDef::GetExtremeStep(*_Param, is_extra) : 0];
}

// A factor on damage, 1 when nothing protects. anti_field switches each protection off, while
// antifield, a fraction, only weakens them.
float Enemy::GetDefMulRate(bool anti_field, float antifield) const {
    const BattleCmnParam& p = *Params::Battle();
    float mul = 1;
    const auto apply = [&](bool holds, float value) {
        if (!holds || anti_field) return;
        // Moves the factor towards 1: 0.6 with an antifield of 0.5 becomes 0.8. Factors of 1 or
        // more aren't weakened.
        if (value < 1) value += (1 - value) * antifield;
        mul *= value;
    };
    apply(IsRaptureSp(3), p.RaptureSp_DefMulRate);
    apply(IsRaptureSp(6), p.RaptureSp6_DefMulRate);
    apply(IsRaptureSp(11), p.RaptureSp11_DefMulRate);
    apply(IsOneirosDmgcut(), p.OneirosBuffDmgcutMulRate);
    // The test stands outside because arguments are worked out before apply can refuse them, and
    // the step is an index that should be read only while the buff holds.
    if (IsAccDefup()) apply(true, 1 - p.GrimReaperAccDefRate[_Param->_acc_defup_step]);
    return mul;
}

// Takes shares to cut off, where GetDefMulRate takes factors.
float Enemy::GetAttrDefMulRate(bool anti_field, float antifield, bool skill_only) const {
    const BattleCmnParam& p = *Params::Battle();
    float mul = 1;
    const auto apply = [&](bool holds, float cut) {
        if (!holds || anti_field) return;
        // A cut of 0.4 with an antifield of 0.5 shrinks to 0.2. A negative cut, which raises the
        // result, keeps its full size.
        if (cut > 0) cut *= 1 - antifield;
        // Each cut applies to what is left, so 0.2 and 0.5 leave 0.4 and not 0.3.
        mul -= mul * cut;
    };
    // The enemy's own states count only for skills; the big boss's state below counts either way.
    if (skill_only) {
        apply(IsRaptureSp(6), p.RaptureSp6_BigBossTypeDefMulRate);
        apply(IsRaptureSp(7), p.RaptureSp7_BigBossTypeDefMulRate);
        apply(IsRaptureSp(8), p.RaptureSp8_BigBossTypeDefMulRate);
        apply(IsRaptureSp(9), p.RaptureSp9_BigBossTypeDefMulRate);
        apply(IsRaptureSp(11), p.RaptureSp11_BigBossTypeDefMulRate);
        apply(IsExtreamSp2(), p.RaptureSp6_BigBossTypeDefMulRate);
        apply(IsNormalSp(1), p.NormalSp_BigBossTypeDefMulRate);
        apply(IsNormalExtremeSp(1), p.NormalExtremeSp_BigBossTypeDefMulRate_1);
        apply(IsNormalExtremeSp(3), p.NormalExtremeSp_BigBossTypeDefMulRate_2);
        // From here to SP_22 the state alone decides, with no test of the boss's class.
        apply(IsBigBossSpState(BIG_BOSS_SP_STATE::SP_18), p.ExtreamSp_BigBossTypeDefMulRate_1);
        apply(IsBigBossSpState(BIG_BOSS_SP_STATE::SP_19), p.ExtreamSp_BigBossTypeDefMulRate_2);
        apply(IsBigBossSpState(BIG_BOSS_SP_STATE::SP_20), p.ExtreamSp_BigBossTypeDefMulRate_3);
        apply(IsBigBossSpState(BIG_BOSS_SP_STATE::SP_21), p.ExtreamSp_BigBossTypeDefMulRate_4);
        apply(IsBigBossSpState(BIG_BOSS_SP_STATE::SP_22), p.ExtreamSp_BigBossTypeDefMulRate_5);
        apply(IsOrderDefense(), p.BossOrderDefense_DefBigBossTypeRate);
        apply(IsOneirosSpdmgcut(), p.OneirosBuffSpdmgcutMulRate);
    }
    const EnemyManager& enemies = *Sys::Battle()->m_EnemyManager;
    // Protects whichever enemy is asked, as long as the big boss on the field holds the state.
    apply(enemies.IsExistBigBoss() && enemies.m_BigBoss->IsRaptureSp(4), p.RaptureSp4_BigBossTypeDefMulRate);
    return mul;
}

}  // namespace zel
