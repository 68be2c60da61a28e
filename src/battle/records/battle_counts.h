// The small records that a battle keeps beside its agents and enemies.
#pragma once

#include "engine/record/codec.h"

namespace zel {

enum class AGENT_CAMP : int;
enum class AGENT_TYPE : int;
enum class ENEMY_ID : int;

struct ArmsSkillParam;
struct EnemyBookData;

// What missions and achievements count.
struct BattleActualParam {
    RECORD(BattleActualParam)
    MADE_APART(BattleActualParam)
    BattleActualParam();

    int _clear_turn = 0, _another_boss_kill = 0, _max_boss_kill_turn = 0;
    List<ENEMY_ID> _boss_kills;
    int _boss_damage_count = 0, _skill_use_count = 0, _continue_count = 0;
    // Turns that ended so.
    int _armorbreak_count = 0, _hungry_count = 0, _danger_count = 0, _pierce_count = 0, _poison_count = 0,
        _electric_count = 0, _darkness_count = 0, _confuse_count = 0, _atk_down_count = 0, _dull_count = 0,
        _acid_damage_count = 0, _flame_damage_count = 0;
    // The longest traces.
    int _flush_combo_attack = 0, _flush_combo_energy = 0, _flush_combo_repair = 0, _flush_combo_herb = 0;
    int _use_skill_count = 0, _use_ex_skill_count = 0, _limit_combo = 0, _gold_shell_panel = 0;
    AGENT_TYPE _agent_type, _stage_agent_type;  // MAX_NUM: none yet
    List<EnemyBookData> _enemy_book_tmp;

    void Init();
};

struct BattleScoreParam {
    RECORD(BattleScoreParam)
    float _score_mul_rate = 0;
    int _enemy_score = 0, _flush_score = 0, _overkill_score = 0, _gold_panel = 0, _use_skill = 0, _use_ex_skill = 0,
        _energy_max = 0, _repair_max = 0, _tower_floor = 0, _bonus_score = 0;
    float _big_boss_overkill = 0;

    void Init();
};

// A cat that came along, and what it may do at the end of a turn; the active rates are chances in percent.
struct CampCatParam {
    RECORD(CampCatParam)
    int _cat_id = 0, _grow = 0;
    AGENT_CAMP _camp{};
    bool _is_camp_cat_heal = false;
    int _camp_cat_heal_active_rate = 0, _camp_cat_heal_rate = 0;
    bool _is_camp_cat_barrier = false;
    int _camp_cat_barrier_active_rate = 0, _camp_cat_barrier_dur_rate = 0;
    List<int> _camp_cat_barrier_list;  // who got one, by _set_id
    bool _is_camp_cat_smoke = false;
    int _camp_cat_smoke_active_rate = 0, _camp_cat_smoke_apply_rate = 0;
    bool _is_camp_cat_stun = false;
    int _camp_cat_stun_active_rate = 0, _camp_cat_stun_apply_rate = 0;
    bool _is_camp_cat_cure = false;
    int _camp_cat_cure_active_rate = 0, _camp_cat_cure_cnt = 0;
    bool _is_camp_cat_detox = false;
    int _camp_cat_detox_active_rate = 0, _camp_cat_detox_cnt = 0, _camp_cat_detox_anti_trap = 0;
    bool _is_camp_cat_hitension = false;
    int _camp_cat_hitension_active_rate = 0, _camp_cat_hitension_level = 0;
    bool _is_camp_cat_guard = false;
    int _camp_cat_guard_active_rate = 0, _camp_cat_guard_target_cnt = 0, _camp_cat_guard_level = 0;
    bool _is_camp_cat_charm = false;
    int _camp_cat_charm_active_rate = 0, _camp_cat_charm_apply_rate = 0;
    bool _is_camp_cat_revive = false;
    int _camp_cat_revive_active_rate = 0, _camp_cat_revive_heal_rate = 0, _camp_cat_revive_apply_rate = 0;

    void Init(int cat_id, int grow);

  private:
    void ApplyArmsSkill(const ArmsSkillParam& parm);
};

// An agent as it began the battle.
struct PlayerStartedParam {
    RECORD(PlayerStartedParam)
    int _agent_lv = 0, _agent_exp = 0, _total_power = 0, _base_hp = 0, _tank_hp = 0, _base_durability = 0,
        _armor_durability = 0, _bonus_exp_rate = 0, _bonus_dmg_rate = 0, _critical = 0, _eva = 0, _recover_herb = 0,
        _recover_repair = 0, _bonus_energy_rate = 0, _bonus_repair_rate = 0;
};

}  // namespace zel
