/*
 * Ties the members of the reward rows to the record layer, one FIELDS entry for each struct that
 * the header marks with RECORD. The header decides types and starting values, and the entries here
 * decide which members are listed and under what name. team_mark_incentive_tbl has no entry of its
 * own, because it uses the row of monthly_mark_incentive_tbl.
 */
#include "data/defs/tables/rewards.h"

#include "engine/record/fields.h"

namespace zel {

// Lists follow the order of the declarations. In event_ranking_incentive_tblRow, _blank is paired
// with Named("____"), which gives the field a name other than that of its member. The inner
// parentheses are needed: without them the preprocessor would split the pair at its comma into two
// arguments.
FIELDS(Acv_TblRow, _id, _kind, _agent_id, _event_id, _step, _str_title, _str_desc, _value, _inc_kind, _inc_data,
       _inc_count, _pf_point, _str_pf_acv_id, _start, _end)
FIELDS(Beginner_Acv_tblRow, _id, _kind, _agent_id, _step, _str_title, _str_desc, _value, _inc_kind, _inc_data,
       _inc_count)
FIELDS(Campaign_Acv_tblRow, _id, _kind, _agent_id, _step, _str_title, _str_desc, _value, _inc_kind, _inc_data,
       _inc_count, _start, _end)
FIELDS(Collabo_Acv_tblRow, _id, _kind, _agent_id, _step, _str_title, _str_desc, _value)
FIELDS(login_chara_tblRow, _agent_id, _before, _after, _start, _end)
FIELDS(GachaBoxRateRow, _rare_name, _num, _item_id, _rate, _rate_tag, _prize)
FIELDS(weekly_mark_incentive_tblRow, _score, _kind, _data, _count)
FIELDS(monthly_mark_incentive_tblRow, _score, _kind, _data, _count, _p_kind, _p_data, _p_count)
FIELDS(event_mark_incentive_tblRow, _point, _kind, _data, _count, _to_inventory, _p_kind, _p_data, _p_count,
       _p_to_inventory, _start, _end, _half)
FIELDS(weekly_ranking_incentive_tblRow, _rank_start, _rank_end, _count)
FIELDS(team_rank_incentive_tblRow, _srank, _erank, _emblem, _kind, _data, _count)
FIELDS(event_exchange_tblRow, _goods_id, _title, _kind, _data, _count, _point, _limit, _p_limit, _image, _start, _end,
       _sort, _to_inventory, _promiss, _acc_up, _use_item_id, _step, _half)
FIELDS(event_ranking_incentive_tblRow, _srank, _erank, _kind, _data, _count, (_blank, Named("____")), item_1)
FIELDS(Big_Boss_IncentiveRow, _lv, _mvp_set_item_id, _mvp_set_rate, _damage_1_set_item_id, _damage_1_set_rate,
       _damage_2_set_item_id, _damage_2_set_rate, _sub_set_item_id, _sub_set_rate, _finder_set_item_id,
       _finder_set_rate, _friend_set_item_id, _friend_set_rate, _part_0_set_item_id, _part_0_set_rate,
       _part_1_set_item_id, _part_1_set_rate, _part_2_set_item_id, _part_2_set_rate, _part_3_set_item_id,
       _part_3_set_rate, _part_4_set_item_id, _part_4_set_rate, _part_5_set_item_id, _part_5_set_rate,
       _part_6_set_item_id, _part_6_set_rate, _part_7_set_item_id, _part_7_set_rate, _part_8_set_item_id,
       _part_8_set_rate, _part_9_set_item_id, _part_9_set_rate, _part_10_set_item_id, _part_10_set_rate)
FIELDS(login_bonus_tblRow, _day, _sheet, _kind, _data, _count)

}  // namespace zel
