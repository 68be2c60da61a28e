// One enemy of a battle: its record, and the panel that shows it. The big boss has no panel; it stands beside the
// board.
#pragma once

#include "battle/records/enemy_param.h"
#include "data/defs/enums/enemy.h"
#include "engine/base/ref.h"

namespace zel {

enum class ENEMY_ID : int;

class BattleIcon;

// Holds no battle values of its own: setters and questions work straight on the record, and the
// icon is the other thing kept. Whatever must survive a restore therefore belongs in EnemyParam.
class Enemy {
  public:
    Enemy(Ptr<EnemyParam> param, bool is_init);  // a restored one keeps its turns

    // Read without a null check throughout this class, so an enemy needs a record from its
    // construction on.
    Ptr<EnemyParam> _Param;
    // May be null, as it is for the big boss; EnemyManager tests it before each use.
    Ref<BattleIcon> _Icon;

    EnemyParam& Param() const { return *_Param; }
    const Ref<BattleIcon>& Icon() const { return _Icon; }

    void ReceiveDamage(int dmg) { _Param->SubHP(dmg); }
    // Writes the HP directly instead of going through SubHP as ReceiveDamage does.
    void SetDeath() { _Param->_hp = 0; }
    bool IsDie() const;
    void TransformAction();  // a boss takes its next form
    // Puts the full interval back into the running counter. With an _atk_turn of 3 the enemy needs
    // three more countdown steps before IsReadyTurnAttack can hold again.
    void RestoreAtkTurn() { _Param->_rest_atk_turn = _Param->_atk_turn; }
    void RestoreSkillTurn() { _Param->_rest_skill_turn = _Param->_skill_turn; }

    // Statuses: is it in force, and for how many turns from now on.
#define ENEMY_STATUS(field, Name, Question, ...)        \
    bool Question() const { return _Param->field > 0; } \
    void Set##Name(int cnt) { _Param->field = cnt; }
// A status listed in this form gets its question here but no setter. Its setter has to be written
// by hand, as it stores more than the turn count.
#define ENEMY_STATUS_WITH(field, Name, Question, ...) \
    bool Question() const { return _Param->field > 0; }
#include "battle/records/enemy_statuses.inc"
    void SetBreak(int cnt, float rate) { _Param->_break = cnt, _Param->_break_mul_rate = rate; }
    void SetDefBreak(int cnt, float rate) { _Param->_def_break = cnt, _Param->_def_break_mul_rate = rate; }
    void SetBigBossTypeDefBreak(int cnt, float rate) {
        _Param->_big_boss_type_def_break = cnt, _Param->_big_boss_type_def_break_mul_rate = rate;
    }
    // Notes the HP at which sleep began. CheckEmSleepHealAll wakes the enemy once the HP differs:
    // asleep at 500 and hit down to 480, it wakes.
    void SetSleep(int cnt) { _Param->_sleep = cnt, _Param->_sleep_check_hp = _Param->_hp; }
    // Form 2 lasts as long as the count. EnemyManager::SubStatusAbnormal sets the form back to 1
    // in the step that brings the count to 0.
    void SetOverflow(int cnt) { _Param->_overflow = cnt, _Param->_transform_no = 2; }
    void SetTargetting(int cnt) { _Param->_targetting = cnt; }
    // For calculations this holds in the last turn alone, otherwise during the whole count. At a
    // count of 2 the answer is false with is_calc and true without; at 1 both are true.
    bool IsTargetting(bool is_calc) const { return is_calc ? _Param->_targetting == 1 : _Param->_targetting > 0; }
    // Counts in _big_boss_stun, apart from the _break of SetBreak. When it runs out,
    // SubStatusAbnormal makes the screen apply the boss state again.
    void SetBigBossBreak(int cnt) { _Param->_big_boss_stun = cnt; }
    // A new poison replaces the old one entirely: turns, rate and cap are all overwritten, none
    // added up or compared. The setters below work the same way.
    void SetPoison(int cnt, int hp_rate, int max_dmg) {
        _Param->_poison = cnt, _Param->_poison_hp_rate = hp_rate, _Param->_poison_max_dmg = max_dmg;
    }
    void SetShakunetsu(int cnt, int hp_rate, int max_dmg) {
        _Param->_shakunetsu = cnt, _Param->_shakunetsu_hp_rate = hp_rate, _Param->_shakunetsu_max_dmg = max_dmg;
    }
    void SetKokuin(int cnt, int set_id) { _Param->_kokuin = cnt, _Param->_kokuin_set_id = set_id; }
    void SetKuroboshi(int cnt, int set_id) { _Param->_kuroboshi = cnt, _Param->_kuroboshi_set_id = set_id; }
    void SetMeirai(int cnt, int set_id) { _Param->_meirai = cnt, _Param->_meirai_set_id = set_id; }
    void SetFocus(int cnt, int set_id, int num) {
        _Param->_focus = cnt, _Param->_focus_set_id = set_id, _Param->_focus_set_num = num;
    }
    void SetElbsmark(int cnt, int set_id, int num) {
        _Param->_elbsmark = cnt, _Param->_elbsmark_set_id = set_id, _Param->_elbsmark_set_num = num;
    }
    void SetKaiji(int cnt, int num) { _Param->_kaiji = cnt, _Param->_kaiji_set_num = num; }
    // Two different counts: cnt is the turns and goes to _shoki, while hits goes to _shoki_count.
    // The next two setters keep the same split.
    void SetShoki(int cnt, int dmg, int hits) {
        _Param->_shoki = cnt, _Param->_shoki_dmg = dmg, _Param->_shoki_count = hits;
    }
    void SetKenbaku(int cnt, int dmg, int hits) {
        _Param->_kenbaku = cnt, _Param->_kenbaku_dmg = dmg, _Param->_kenbaku_count = hits;
    }
    void SetGekikara(int cnt, int dmg, int hits) {
        _Param->_gekikara = cnt, _Param->_gekikara_dmg = dmg, _Param->_gekikara_count = hits;
    }
    void SetZinsokukadan(int cnt);  // one of the four orders
    void SetMutant() { _Param->_mutant = 1; }
    bool IsMutant() const { return _Param->_mutant > 0; }
    void SetKuppuku() { _Param->_kuppuku = 1; }
    bool IsKuppuku() const { return _Param->_kuppuku > 0; }
    bool IsAccAtkup() const { return _Param->_acc_atkup > 0; }
    bool IsAccDefup() const { return _Param->_acc_defup > 0; }
    void SetBuffReset();
    bool IsShield() const { return _Param->_durability > 0; }
    void SetTrapApply(bool flag) { _Param->_trap_apply = flag; }
    bool IsTrapApply() const { return _Param->_trap_apply; }
    void SetAppearApply(bool flag) { _Param->_appear_apply = flag; }
    bool IsAppearApply() const { return _Param->_appear_apply; }

    // The number belongs to one state, so it starts again from 0 with each new one. Set a number
    // after the state, or it is lost.
    void SetBigBossState(BIG_BOSS_STATE state) { _Param->_big_boss_state = state, _Param->_big_boss_state_num = 0; }
    void SetBigBossSpState(BIG_BOSS_SP_STATE state);
    bool IsBigBossSpState(BIG_BOSS_SP_STATE state) const { return _Param->_big_boss_sp_states.Contains(state); }
    void RemoveBigBossSpState(BIG_BOSS_SP_STATE state) { _Param->_big_boss_sp_states.Remove(state); }

    bool IsConditionCheck(ENEMY_CONDITION condition) const;
    bool IsConditionStop() const;  // it can't act
    bool IsConditionAtkBreak() const;
    bool IsConditionDefBreak() const;
    bool IsReadyAttack() const;
    // An enemy whose _turn is still 0 is not ready even if its wait is over;
    // EnemyManager::AddTurnAll has to count it once first.
    bool IsReadyTurnAttack() const { return _Param->_turn >= 1 && _Param->_rest_atk_turn <= 0; }
    // Needs exactly 0, unlike the attack wait above, where a negative value also counts as ready.
    bool IsReadySkill() const { return _Param->_turn >= 1 && _Param->_rest_skill_turn == 0; }
    bool IsReadyMove() const;

    bool IsBoss() const;
    bool IsBigBoss() const;
    bool IsBigBossGuerrilla() const;
    bool IsBigBossAgentRapture() const;
    bool IsPricilla() const;
    bool IsKeyBoss() const { return _Param->_is_key_boss; }
    // ENEMY_ID{} is the zero value and means that no generic id is given.
    bool IsParasiteBoss() const { return _Param->_generic_en_id != ENEMY_ID{} && IsPricilla(); }
    bool IsParasiteEnemy() const;
    // The type itself or a flag in the record is enough, so one enemy can answer yes to several of
    // these questions: a NINJA with _is_rat set is both ninja and rat.
    bool IsTypeProtecter() const { return isType(ENEMY_TYPE::PROTECTER) || _Param->_is_protector; }
    bool IsTypeNinja() const { return isType(ENEMY_TYPE::NINJA) || _Param->_is_ninja; }
    bool IsTypeImmunity() const { return isType(ENEMY_TYPE::IMMUNITY) || _Param->_is_immunity; }
    bool IsTypeRim() const { return isType(ENEMY_TYPE::RIM) || _Param->_is_rim; }
    bool IsTypeDem() const { return isType(ENEMY_TYPE::DEM) || _Param->_is_dem; }
    bool IsTypeSem() const { return isType(ENEMY_TYPE::SEM) || _Param->_is_sem; }
    bool IsTypeRat() const { return isType(ENEMY_TYPE::RAT) || _Param->_is_rat; }
    bool IsTypeStolen() const { return isType(ENEMY_TYPE::STOLEN) || _Param->_is_stolen; }
    // From here to IsTypePropeller there is no flag; the type alone decides.
    bool IsTypeSuphic() const { return isType(ENEMY_TYPE::SUPHIC); }
    bool IsTypeRaphic() const { return isType(ENEMY_TYPE::RAPHIC); }
    bool IsTypeDephic() const { return isType(ENEMY_TYPE::DEPHIC); }
    bool IsTypePropeller() const { return isType(ENEMY_TYPE::PROPELLER); }
    bool IsBigBossTypeWeak(BIG_BOSS_TYPE type) const { return _Param->BigBossTypeMulti().Contains(type); }
    bool IsAntiBio() const;
    bool IsAntiDebuff() const;

    // The special states of big bosses, by their number.
    bool IsRaptureSp(int number) const;
    bool IsExtreamSp1() const;
    bool IsExtreamSp2() const;
    bool IsNormalSp(int number) const;         // 1 and 2
    bool IsNormalExtremeSp(int number) const;  // 1 to 4

    int GetAtk() const;
    float GetSpAttrRate(bool is_extra) const;
    // With what the attack of an agent is multiplied. `antifield` is the share of such defences that the agent passes.
    float GetDefMulRate(bool anti_field, float antifield) const;
    float GetAttrDefMulRate(bool anti_field, float antifield, bool skill_only) const;

  private:
    // Asks GetEnemyType(), while parts of EnemyManager compare the field _enemy_type directly.
    // Check the accessor before exchanging one for the other.
    bool isType(ENEMY_TYPE type) const { return _Param->GetEnemyType() == type; }
};

}  // namespace zel
