// The battle record of one enemy, on the board or beside it.
#pragma once

#include "engine/record/codec.h"

namespace zel {

// With their underlying type fixed, the enums can be stored by value here without their
// definitions. Their enumerators are unknown in this header, which is why defaults other than zero
// are set in the constructor.
enum class AGENT_TYPE : int;
enum class ARMS_KIND : int;
enum class BIG_BOSS_ATTACK_TYPE : int;
enum class BIG_BOSS_SKILL_ID : int;
enum class BIG_BOSS_SP_STATE : int;
enum class BIG_BOSS_STATE : int;
enum class BIG_BOSS_TYPE : int;
enum class ENEMY_ID : int;
enum class ENEMY_NML_RANK : int;
enum class ENEMY_SKIN : int;
enum class ENEMY_TYPE : int;

// Only declared here: code that touches the entries of _drop_item_ids must include
// data/defs/item_count.h itself.
struct ItemIdCount;

// All fields are open to direct writes. The limits, such as no hit points below 0, are kept by the
// Add and Sub methods alone, so code that assigns a field has to keep them itself.
struct EnemyParam {
    RECORD(EnemyParam)
    MADE_APART(EnemyParam)
    EnemyParam();
    int _en_seq_id = 0;  // in the order of appearance
    ENEMY_ID _id;        // a normal one, unless told
    // _generic_en_id covers _id while it isn't zero; GetEnemyId makes the choice.
    ENEMY_ID _sub_id{}, _generic_en_id{};
    int _lv = 1, _hp = 10, _hp_max = 10, _durability = 0, _durability_max = 0, _atk = 1, _atk_max = 1, _def = 0,
        _def_max = 0;
    int _atk_turn = 3, _skill_turn = 0;
    int _move_turn = 0;  // every so many turns; 0 never, -1 each
    AGENT_TYPE _type{};
    ENEMY_NML_RANK _rank{};
    // _generic_enemy_type covers _enemy_type in the same way, independently of the id.
    ENEMY_TYPE _enemy_type{}, _generic_enemy_type{};
    ARMS_KIND _enemy_arms_kind{};  // what a mimic looks like
    bool _trap_apply = false, _appear_apply = false;
    ENEMY_SKIN _skin{};
    int _turn = 0;       // on the board
    int _base_turn = 0;  // when its present form began
    int _rest_atk_turn = 0, _rest_skill_turn = 0;

// Each status becomes one int field that starts at 0. The same list also makes the Sub methods
// below, the saved names and the reset, so a status is added in the .inc and nowhere else.
#define ENEMY_STATUS(field, ...) int field = 0;
#include "battle/records/enemy_statuses.inc"
    int _mutant = 0, _kuppuku = 0;  // for good
    float _break_mul_rate = 0, _def_break_mul_rate = 0, _big_boss_type_def_break_mul_rate = 0;
    int _sleep_check_hp = 0;
    int _poison_hp_rate = 0, _poison_max_dmg = 0, _shakunetsu_hp_rate = 0, _shakunetsu_max_dmg = 0;
    float _acc_atkup = 0, _acc_defup = 0;
    int _acc_atkup_step = 0, _acc_defup_step = 0;
    int _kokuin_set_id = 0, _kuroboshi_set_id = 0, _focus_set_id = 0, _meirai_set_id = 0,
        _elbsmark_set_id = 0;                                           // by whom
    int _focus_set_num = 0, _elbsmark_set_num = 0, _kaiji_set_num = 0;  // how strong
    int _shoki_dmg = 0, _shoki_count = 0, _kenbaku_dmg = 0, _kenbaku_count = 0, _gekikara_dmg = 0, _gekikara_count = 0;

    bool _bolt_first_check = false;
    BIG_BOSS_TYPE _big_boss_type{};
    List<BIG_BOSS_TYPE> _big_boss_type_multi;
    List<BIG_BOSS_TYPE> _big_boss_type_barrier;  // instead, while the barrier changes
    BIG_BOSS_STATE _big_boss_state{};
    int _big_boss_state_num = 0;  // damage taken in this state
    List<BIG_BOSS_SP_STATE> _big_boss_sp_states;
    float _big_boss_up_gage = 0, _big_boss_down_gage = 0, _big_boss_anger_atk_rate = 0, _big_boss_anger_def_rate = 0;
    int _big_boss_stun_turn = 0;
    BIG_BOSS_ATTACK_TYPE _big_boss_attack_type{};
    int _big_boss_all_target_num = 0, _big_boss_attack_num = 0;
    float _big_boss_sp_attr = 0;
    BIG_BOSS_SKILL_ID _big_boss_skill_id{};
    float _big_boss_skill_p1 = 0, _big_boss_skill_p2 = 0, _big_boss_skill_p3 = 0, _big_boss_skill_p4 = 0,
          _big_boss_skill_p5 = 0;
    int _cnt_down = 0;
    int _exp = 0, _score = 0, _gold = 0;
    bool _is_key_boss = false, _is_big_boss = false;
    bool _is_appear_random_turn = true;
    // Zero would be an id like others here, so the constructor sets both to MAX_NUM.
    ENEMY_ID _transform_after_boss, _transform_before_boss;  // MAX_NUM: none
    int _transform_no = 0, _snatch_stock = 0, _lazy_turn_count = 0;
    bool _is_protector = false, _is_ninja = false, _is_immunity = false, _is_stolen = false, _is_rim = false,
         _is_dem = false, _is_sem = false, _is_rat = false, _is_plant = false, _is_aura = false;
    float _drop_rate = 0;
    List<ItemIdCount> _drop_item_ids;
    List<float> _drop_item_rates;
    bool _is_hit_transformed = false, _is_barrier_change = false, _is_shield_charge = false,
         _init_shield_charge = false;

    void ResetCondition();  // at a change of form

    // Each of these guards one end only: AddHP stops at the maximum, SubHP at 0. Pass amounts that
    // aren't negative, or the unguarded end can be crossed.
    void AddHP(int hp) { _hp = std::min(_hp + hp, _hp_max); }
    void SubHP(int hp) { _hp = std::max(_hp - hp, 0); }
    void SubDurability(int durability) { _durability = std::max(_durability - durability, 0); }
    int GetRateHP() const;  // in percent, rounded up
    int CalcHPRate(float add_rate) const;
    // The attack stops at 999, and the maximum follows it up but never down. From 990 with a
    // maximum of 995, adding 20 makes both 999; a maximum of 1200 would stay.
    void EnhanceAtk(int atk) { _atk = std::min(_atk + atk, 999), _atk_max = std::max(_atk_max, _atk); }

// Makes one method for each status, named after the list's second argument. Subtracting more than
// is left ends at 0, so a status of 2 less 5 is simply over.
#define ENEMY_STATUS(field, Name, ...) \
    void Sub##Name(int cnt) { field = std::max(field - cnt, 0); }
#include "battle/records/enemy_statuses.inc"
    void SetBarrierChange();              // another of its types is open to attack
    void SetShieldCharge(bool is_extra);  // a new shield; see EnemyDef::GetExtremeStep
    void SubSkillTurn(int cnt) { _rest_skill_turn = std::max(_rest_skill_turn - cnt, 0); }
    void SubCntDown(int cnt) { _cnt_down = std::max(_cnt_down - cnt, 0); }

    // The present form: the generic id if one is set, otherwise the enemy's own. Code that needs
    // to know what is underneath reads _id directly, as EnemyDef::IsParasiteBoss does.
    ENEMY_ID GetEnemyId() const { return _generic_en_id != ENEMY_ID{} ? _generic_en_id : _id; }
    ENEMY_TYPE GetEnemyType() const { return _generic_enemy_type != ENEMY_TYPE{} ? _generic_enemy_type : _enemy_type; }
    // Gives a reference into the record, so SetBarrierChange can alter the list under a caller
    // that holds on to it. While the barrier flag is set but nothing has been drawn, the list is
    // empty.
    const List<BIG_BOSS_TYPE>& BigBossTypeMulti() const {
        return _is_barrier_change ? _big_boss_type_barrier : _big_boss_type_multi;
    }
};

}  // namespace zel
