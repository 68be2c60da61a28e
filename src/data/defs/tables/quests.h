// Quest areas, stages, bosses, drops, and the automatic trace.
#pragma once

#include "engine/record/table.h"

namespace zel {

// Numbers start at 0 and strings start empty. The zeros are needed because an int without an
// initializer can hold an indeterminate value in a new row. A 0 does not tell by itself whether
// the column was set to 0 or was left alone.
struct Area_Set_TblRow {
    // The argument is the enclosing struct, and quests.cpp has a FIELDS entry with the same name.
    // When a row is copied to start a new one, both names have to be changed.
    RECORD(Area_Set_TblRow)
    int area_id = 0, quest_kind = 0, event_quest_id = 0, area_no = 0, is_hard = 0, once = 0, promise_stage = 0;
    // start and end are plain text, and the row neither parses nor orders them. Comparing strings
    // with < goes character by character, so "10" comes before "9".
    std::string area_name, title_sprite_name, icon_name, day_bg_name, night_bg_name, desc1, desc2, start, end;
    int half = 0;
};
// Param repeats the row type given to the base, because a template such as MemoryRecord asks for
// Table::Param. Both must name the same row: with one of them changed alone, such a template would
// work with another type than the table holds.
struct Area_Set_Tbl : SheetTable<Area_Set_TblRow> {
    using Param = Area_Set_TblRow;
};

// Members stand in the order of their FIELDS list, so a change of type ends one declaration and
// starts the next. Grouping them by type would make the two orders differ.
struct Quest_DiffSet_MainRow {
    RECORD(Quest_DiffSet_MainRow)
    int _stage_id = 0, _area_id = 0, _stage_no = 0;
    std::string _stage_name;
    int _Battle_Mode = 0, _cost = 0, _open_key = 0, _key_cost = 0, _Key_Bravo_Num = 0, _enemy_num = 0, _Limit_time = 0,
        _Floor = 0, _Able_Continue = 0, _Em_type = 0, _Boss_lv = 0, _Ex_Boss_lv = 0, _Boss_Shield_Ratio = 0,
        _Em_row_lv = 0, _Diff_lv = 0, _Ex_Em_row_lv = 0, _Ex_Diff_lv = 0, _Very_Diff_lv = 0, _Em_row_Appear_Rate = 0,
        _Em_mid_lv = 0, _Ex_Em_mid_lv = 0, _Em_mid_Appear_Rate = 0, _Em_high_lv = 0, _Ex_Em_high_lv = 0,
        _Em_high_Appear_Rate = 0, _Em_high_Type = 0, _Medic_lv = 0, _Ex_Medic_lv = 0, _Medic_Appear_Rate = 0,
        _Sub_Boss_Count = 0, _Main_Boss_lv = 0, _Ex_Main_Boss_lv = 0, _Very_Main_Boss_lv = 0, _Very_Add_EmLv = 0;
    // A float, although the appear rates around it are int. Copying it to an int drops the
    // fraction: 2.5 becomes 2, and 0.5 becomes 0.
    float _RareEnemy_Appear_Rate = 0;
    int _Mimic_lv = 0, _Ex_Mimic_lv = 0, _Mimic_Appear_Rate = 0, _Protecter_Appear_Rate = 0, _Ninja_Appear_Rate = 0,
        _Immunity_Appear_Rate = 0, _Stolen_Appear_Rate = 0, _Rim_Appear_Rate = 0, _Dem_Appear_Rate = 0,
        _Sem_Appear_Rate = 0, _Rat_Appear_Rate = 0, _Plant_Appear_Rate = 0, _Suphic_Appear_Rate = 0,
        _Raphic_Appear_Rate = 0, _Dephic_Appear_Rate = 0, _GunTypeBarrie_Mul_Rate = 0;
    // These start at 0 and not at 1, so multiplying by one that was left alone gives 0, as in 100
    // * 0.
    float _Incompatible_Base_Atk_Calc_Mul_Rate = 0, _Incompatible_Arms_Atk_Calc_Mul_Rate = 0;
    int _Stage_Terrain = 0, _Stage_Sp_Env = 0;
    float _Sp_Attr_Rate = 0;
    // The first trap has no number in its names and the second ends in _2. Boss_Set_TblRow numbers
    // its traps from _1 to _4, so one naming rule does not fit both rows.
    int _Stage_Trap = 0, _Trap_Type = 0, _Trap_Object_Count = 0, _Trap_Success_Rate = 0, _Stage_Trap_2 = 0,
        _Trap_Type_2 = 0, _Trap_Object_Count_2 = 0, _Trap_Success_Rate_2 = 0, _Tank_Pop_Type = 0, _Tank_Enemy_Count = 0,
        _Tank_Active_Turn = 0, _Tank_Call_Count = 0, _Tank_Call_Turn = 0, _Ex_Tank_Pop_Type = 0,
        _Ex_Tank_Enemy_Count = 0, _Ex_Tank_Active_Turn = 0, _Ex_Tank_Call_Count = 0, _Ex_Tank_Call_Turn = 0,
        _Half_Panel_Apper_Rate = 0, _Useless_Panel_Apper_Rate = 0, _Peat_Panel_Apper_Rate = 0,
        _Atpoison_Panel_Apper_Rate = 0, _Repair_Bomb_Apper_Rate = 0, _Shuffle_Turn_Num = 0, _Enemy_Call_Turn_Num = 0,
        _Enemy_Call_Change_Num = 0, _Zero_Stomach_Pl_Sub_HP = 0, _Get_Bread_By_Herb_Rate = 0,
        _Get_Bread_By_Herb_CB_Rate = 0, _Atk_Panel_Apper_Rate = 0, _Enemy_Appear_Rate = 0,
        _Boss_Screamer_Change_Panel_Num = 0, _Boss_Flame_Status_Require_Turn = 0, _Boss_Flame_Change_Panel_Num = 0,
        _Boss_Freeze_Status_Require_Turn = 0, _Boss_Freeze_Change_Panel_Num = 0, _Boss_Acid_Status_Require_Turn = 0,
        _Boss_Acid_Panel_Set_Fix_Dmg = 0, _Boss_Acid_Change_Panel_Num = 0, _Boss_Sludge_Status_Require_Turn = 0,
        _Boss_Sludge_Change_Panel_Num = 0, _Boss_Poison_Eff_Success_Rate = 0, _Boss_Poison_Set_Dmg = 0,
        _Boss_Electric_Eff_Success_Rate = 0, _Boss_Confuse_Eff_Success_Rate = 0, _Boss_Darkness_Eff_Success_Rate = 0,
        _Boss_Dull_Eff_Success_Rate = 0, _Boss_Atom_Change_Panel_Num = 0, _Boss_Lover_Change_Panel_Num = 0,
        _Boss_Countdown = 0, _En_Drop_Limit_Type = 0, _Base_Score = 0, _Base_Gold = 0;
    std::string _Scenario_Name;
};
struct Quest_DiffSet_Main : SheetTable<Quest_DiffSet_MainRow> {
    using Param = Quest_DiffSet_MainRow;
};

// The three ids at the front also open the rows of Main, BigBoss and Drop. The rows hold no
// pointers to each other, so code that joins them has to compare ids and handle a stage that one
// of the tables lacks.
struct Quest_DiffSet_SubRow {
    RECORD(Quest_DiffSet_SubRow)
    int _stage_id = 0, _area_id = 0, _stage_no = 0, _First_Reward_Kind = 0, _First_Reward_Data = 0,
        _First_Reward_Count = 0, _First_Reward_Unique_Check = 0, _First_Reward2_Kind = 0, _First_Reward2_Data = 0,
        _First_Reward2_Count = 0, _Ex_First_Reward_Kind = 0, _Ex_First_Reward_Data = 0, _Ex_First_Reward_Count = 0,
        _Ex2_First_Reward_Kind = 0, _Ex2_First_Reward_Data = 0, _Ex2_First_Reward_Count = 0, _Master_Reward_Kind = 0,
        _Master_Reward_Data = 0, _Ex_Master_Reward_Kind = 0, _Ex_Master_Reward_Data = 0, _Ex_Master_Reward_Count = 0,
        _Ex2_Master_Reward_Kind = 0, _Ex2_Master_Reward_Data = 0, _Ex2_Master_Reward_Count = 0, _Mission1_Kind = 0,
        _Mission1_Param = 0, _Mission2_Kind = 0, _Mission2_Param = 0, _Mission3_Kind = 0, _Mission3_Param = 0,
        _Result_flame_01 = 0, _Result_flame_02 = 0, _Result_flame_03 = 0;
    // A double holds whole numbers up to 9007199254740992 exactly, whereas a float would turn
    // 16777217 into 16777216. Keep the ids out of float variables.
    List<double> _set_item_id;
    // The row does not tie the length of this list to that of _set_item_id. With three ids and two
    // rates, index 2 is valid for the ids alone.
    List<int> _rate;
    int _en_drop_limit = 0, _en_drop_lower_limit = 0, _gold_drop_limit = 0;
    std::string _Desc, _Bg_Name, _Bgm_Name, _Leader_Board;
    // An empty list and a list with one empty string are different values, so test the size before
    // reading the first option.
    List<std::string> _Stage_Option;
};
struct Quest_DiffSet_Sub : SheetTable<Quest_DiffSet_SubRow> {
    using Param = Quest_DiffSet_SubRow;
};

// The _s_, _w_ and _t_ groups each have an int rate followed by a list of type rates. _m_ and
// _shelll have the int alone, so a loop over the groups cannot expect a list for each.
struct Quest_Stage_BigBossRow {
    RECORD(Quest_Stage_BigBossRow)
    int _stage_id = 0, _area_id = 0, _stage_no = 0, _Enemy_Appear_Rate = 0, _shelll_appear_rate = 0,
        _s_shell_appear_rate = 0;
    // Sums of floats are rarely exact: 0.1f added ten times gives about 1.0000001. Compare a total
    // of such rates with a tolerance.
    List<float> _s_shell_type_rate;
    int _w_shell_appear_rate = 0;
    List<float> _w_shell_type_rate;
    int _t_shell_appear_rate = 0;
    List<float> _t_shell_type_rate;
    int _m_shell_appear_rate = 0;
};
struct Quest_Stage_BigBoss : SheetTable<Quest_Stage_BigBossRow> {
    using Param = Quest_Stage_BigBossRow;
};

// Four groups, low, mid, high and boss, repeat one pattern: a drop number, a list of ids and a
// list of rates. A change to the pattern has to be made four times here and four times in the
// FIELDS list.
struct Quest_Stage_DropRow {
    RECORD(Quest_Stage_DropRow)
    int _stage_id = 0, _area_id = 0, _stage_no = 0;
    // This drop number is a float and those of the other three groups are int. A value of 0.5 is
    // kept here but would become 0 in _mid_drop.
    float _low_drop = 0;
    List<double> _low_set_item_id;
    List<float> _low_rate;
    int _mid_drop = 0;
    List<double> _mid_set_item_id;
    List<float> _mid_rate;
    int _high_drop = 0;
    List<double> _high_set_item_id;
    List<float> _high_rate;
    int _boss_drop = 0;
    List<double> _boss_set_item_id;
    List<float> _boss_rate;
};
// Built on FlatTable, while Main, Sub and BigBoss use SheetTable. Do not assume that code which
// walks those tables fits this one.
struct Quest_Stage_Drop : FlatTable<Quest_Stage_DropRow> {
    using Param = Quest_Stage_DropRow;
};

// Bosses are text in numbered members, not in a list. A slot that was not filled is an empty
// string, so a walk over the slots has to skip those. An eighth anotherboss needs a new member
// here and a new name in FIELDS.
struct Boss_Set_TblRow {
    RECORD(Boss_Set_TblRow)
    int stage_id = 0;
    std::string keyboss1, keyboss2, keyboss3, keyboss4, parasite, ex_parasite, very_parasite, ex_keyboss1, ex_keyboss2,
        ex_keyboss3, ex_keyboss4, anotherboss1, anotherboss2, anotherboss3, anotherboss4, anotherboss5, anotherboss6,
        anotherboss7, enemy_status_key, bigboss_status_key, ex_enemy_status_key, ex_bigboss_status_key;
    // Four groups of four numbers; the members that end in the same digit belong together.
    int _TT_Stage_Trap_1 = 0, _TT_Trap_Type_1 = 0, _TT_Trap_Object_Count_1 = 0, _TT_Trap_Success_Rate_1 = 0,
        _TT_Stage_Trap_2 = 0, _TT_Trap_Type_2 = 0, _TT_Trap_Object_Count_2 = 0, _TT_Trap_Success_Rate_2 = 0,
        _TT_Stage_Trap_3 = 0, _TT_Trap_Type_3 = 0, _TT_Trap_Object_Count_3 = 0, _TT_Trap_Success_Rate_3 = 0,
        _TT_Stage_Trap_4 = 0, _TT_Trap_Type_4 = 0, _TT_Trap_Object_Count_4 = 0, _TT_Trap_Success_Rate_4 = 0;
};
struct Boss_Set_Tbl : SheetTable<Boss_Set_TblRow> {
    using Param = Boss_Set_TblRow;
};

// _Param_x and _Param_y exist in each row, whatever its condition, so a 0 in them need not mean
// anything.
struct Trace_Logic_ConditionRow {
    RECORD(Trace_Logic_ConditionRow)
    std::string _ConditionName, _Condition;
    int _Param_x = 0, _Param_y = 0;
    std::string _Desc;
};
struct Trace_Logic_Condition : FlatTable<Trace_Logic_ConditionRow> {
    using Param = Trace_Logic_ConditionRow;
};

// The five conditions are text, not pointers to rows of Trace_Logic_Condition. Nothing in the row
// checks that a text matches such a row, and a condition that was not filled is an empty string.
struct Trace_Logic_PriorityRow {
    RECORD(Trace_Logic_PriorityRow)
    int _No = 0, _HasEnemy = 0;
    std::string _Condition_1, _Condition_2, _Condition_3, _Condition_4, _Condition_5;
    float _Rate = 0;
    int _A_TraceRate = 0, _R_TraceRate = 0, _E_TraceRate = 0, _H_TraceRate = 0, _Next_LogicRate = 0;
};
struct Trace_Logic_Priority : SheetTable<Trace_Logic_PriorityRow> {
    using Param = Trace_Logic_PriorityRow;
};

}  // namespace zel
