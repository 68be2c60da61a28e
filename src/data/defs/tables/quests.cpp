/*
 * Ties the members of the quest rows to the record layer, so that a row can be handled through a
 * list of its fields. The header declares each row with RECORD and gives its members their types
 * and starting values, and the FIELDS entry of the same name here lists those members. The two
 * halves describe one struct and have to change together. No rows are kept here: the entries tell
 * what a row consists of, while the tables that hold rows are the SheetTable and FlatTable types
 * of the header. The entries stand in namespace zel, like the structs, so the names need no
 * qualifier.
 */
#include "data/defs/tables/quests.h"

#include "engine/record/fields.h"

namespace zel {

// The struct comes first, then its members in the order in which the header declares them,
// whatever their types. This entry has seven numbers from area_id to promise_stage, nine strings
// from area_name to end, and then the number half, which makes 17 names. To add a column, put it
// in the same place in both files; a column between end and half would go in front of half in the
// struct too. A member that is declared but not listed stays at its starting value as far as this
// list is concerned. A rename has to be made in both places.
FIELDS(Area_Set_TblRow, area_id, quest_kind, event_quest_id, area_no, is_hard, once, promise_stage, area_name,
       title_sprite_name, icon_name, day_bg_name, night_bg_name, desc1, desc2, start, end, half)
FIELDS(Quest_DiffSet_MainRow, _stage_id, _area_id, _stage_no, _stage_name, _Battle_Mode, _cost, _open_key, _key_cost,
       _Key_Bravo_Num, _enemy_num, _Limit_time, _Floor, _Able_Continue, _Em_type, _Boss_lv, _Ex_Boss_lv,
       _Boss_Shield_Ratio, _Em_row_lv, _Diff_lv, _Ex_Em_row_lv, _Ex_Diff_lv, _Very_Diff_lv, _Em_row_Appear_Rate,
       _Em_mid_lv, _Ex_Em_mid_lv, _Em_mid_Appear_Rate, _Em_high_lv, _Ex_Em_high_lv, _Em_high_Appear_Rate, _Em_high_Type,
       _Medic_lv, _Ex_Medic_lv, _Medic_Appear_Rate, _Sub_Boss_Count, _Main_Boss_lv, _Ex_Main_Boss_lv,
       _Very_Main_Boss_lv, _Very_Add_EmLv, _RareEnemy_Appear_Rate, _Mimic_lv, _Ex_Mimic_lv, _Mimic_Appear_Rate,
       _Protecter_Appear_Rate, _Ninja_Appear_Rate, _Immunity_Appear_Rate, _Stolen_Appear_Rate, _Rim_Appear_Rate,
       _Dem_Appear_Rate, _Sem_Appear_Rate, _Rat_Appear_Rate, _Plant_Appear_Rate, _Suphic_Appear_Rate,
       _Raphic_Appear_Rate, _Dephic_Appear_Rate, _GunTypeBarrie_Mul_Rate, _Incompatible_Base_Atk_Calc_Mul_Rate,
       _Incompatible_Arms_Atk_Calc_Mul_Rate, _Stage_Terrain, _Stage_Sp_Env, _Sp_Attr_Rate, _Stage_Trap, _Trap_Type,
       _Trap_Object_Count, _Trap_Success_Rate, _Stage_Trap_2, _Trap_Type_2, _Trap_Object_Count_2, _Trap_Success_Rate_2,
       _Tank_Pop_Type, _Tank_Enemy_Count, _Tank_Active_Turn, _Tank_Call_Count, _Tank_Call_Turn, _Ex_Tank_Pop_Type,
       _Ex_Tank_Enemy_Count, _Ex_Tank_Active_Turn, _Ex_Tank_Call_Count, _Ex_Tank_Call_Turn, _Half_Panel_Apper_Rate,
       _Useless_Panel_Apper_Rate, _Peat_Panel_Apper_Rate, _Atpoison_Panel_Apper_Rate, _Repair_Bomb_Apper_Rate,
       _Shuffle_Turn_Num, _Enemy_Call_Turn_Num, _Enemy_Call_Change_Num, _Zero_Stomach_Pl_Sub_HP,
       _Get_Bread_By_Herb_Rate, _Get_Bread_By_Herb_CB_Rate, _Atk_Panel_Apper_Rate, _Enemy_Appear_Rate,
       _Boss_Screamer_Change_Panel_Num, _Boss_Flame_Status_Require_Turn, _Boss_Flame_Change_Panel_Num,
       _Boss_Freeze_Status_Require_Turn, _Boss_Freeze_Change_Panel_Num, _Boss_Acid_Status_Require_Turn,
       _Boss_Acid_Panel_Set_Fix_Dmg, _Boss_Acid_Change_Panel_Num, _Boss_Sludge_Status_Require_Turn,
       _Boss_Sludge_Change_Panel_Num, _Boss_Poison_Eff_Success_Rate, _Boss_Poison_Set_Dmg,
       _Boss_Electric_Eff_Success_Rate, _Boss_Confuse_Eff_Success_Rate, _Boss_Darkness_Eff_Success_Rate,
       _Boss_Dull_Eff_Success_Rate, _Boss_Atom_Change_Panel_Num, _Boss_Lover_Change_Panel_Num, _Boss_Countdown,
       _En_Drop_Limit_Type, _Base_Score, _Base_Gold, _Scenario_Name)
FIELDS(Quest_DiffSet_SubRow, _stage_id, _area_id, _stage_no, _First_Reward_Kind, _First_Reward_Data,
       _First_Reward_Count, _First_Reward_Unique_Check, _First_Reward2_Kind, _First_Reward2_Data, _First_Reward2_Count,
       _Ex_First_Reward_Kind, _Ex_First_Reward_Data, _Ex_First_Reward_Count, _Ex2_First_Reward_Kind,
       _Ex2_First_Reward_Data, _Ex2_First_Reward_Count, _Master_Reward_Kind, _Master_Reward_Data,
       _Ex_Master_Reward_Kind, _Ex_Master_Reward_Data, _Ex_Master_Reward_Count, _Ex2_Master_Reward_Kind,
       _Ex2_Master_Reward_Data, _Ex2_Master_Reward_Count, _Mission1_Kind, _Mission1_Param, _Mission2_Kind,
       _Mission2_Param, _Mission3_Kind, _Mission3_Param, _Result_flame_01, _Result_flame_02, _Result_flame_03,
       _set_item_id, _rate, _en_drop_limit, _en_drop_lower_limit, _gold_drop_limit, _Desc, _Bg_Name, _Bgm_Name,
       _Leader_Board, _Stage_Option)
FIELDS(Quest_Stage_BigBossRow, _stage_id, _area_id, _stage_no, _Enemy_Appear_Rate, _shelll_appear_rate,
       _s_shell_appear_rate, _s_shell_type_rate, _w_shell_appear_rate, _w_shell_type_rate, _t_shell_appear_rate,
       _t_shell_type_rate, _m_shell_appear_rate)
FIELDS(Quest_Stage_DropRow, _stage_id, _area_id, _stage_no, _low_drop, _low_set_item_id, _low_rate, _mid_drop,
       _mid_set_item_id, _mid_rate, _high_drop, _high_set_item_id, _high_rate, _boss_drop, _boss_set_item_id,
       _boss_rate)
FIELDS(Boss_Set_TblRow, stage_id, keyboss1, keyboss2, keyboss3, keyboss4, parasite, ex_parasite, very_parasite,
       ex_keyboss1, ex_keyboss2, ex_keyboss3, ex_keyboss4, anotherboss1, anotherboss2, anotherboss3, anotherboss4,
       anotherboss5, anotherboss6, anotherboss7, enemy_status_key, bigboss_status_key, ex_enemy_status_key,
       ex_bigboss_status_key, _TT_Stage_Trap_1, _TT_Trap_Type_1, _TT_Trap_Object_Count_1, _TT_Trap_Success_Rate_1,
       _TT_Stage_Trap_2, _TT_Trap_Type_2, _TT_Trap_Object_Count_2, _TT_Trap_Success_Rate_2, _TT_Stage_Trap_3,
       _TT_Trap_Type_3, _TT_Trap_Object_Count_3, _TT_Trap_Success_Rate_3, _TT_Stage_Trap_4, _TT_Trap_Type_4,
       _TT_Trap_Object_Count_4, _TT_Trap_Success_Rate_4)
FIELDS(Trace_Logic_ConditionRow, _ConditionName, _Condition, _Param_x, _Param_y, _Desc)
FIELDS(Trace_Logic_PriorityRow, _No, _HasEnemy, _Condition_1, _Condition_2, _Condition_3, _Condition_4, _Condition_5,
       _Rate, _A_TraceRate, _R_TraceRate, _E_TraceRate, _H_TraceRate, _Next_LogicRate)

}  // namespace zel
