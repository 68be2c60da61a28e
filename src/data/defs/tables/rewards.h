// Achievements, rewards, log-in bonus characters and gacha rates.
#pragma once

#include "engine/record/table.h"

namespace zel {

// Four achievement rows share a core from _id to _value but are separate types. Beginner has
// neither _event_id nor dates, Campaign adds _start and _end, and Collabo stops at _value, so
// shared code can rely on the core alone.
struct Acv_TblRow {
    RECORD(Acv_TblRow)
    int _id = 0;
    // Text here, whereas _inc_kind below is a number. The two cannot be compared without a
    // conversion.
    std::string _kind;
    int _agent_id = 0, _event_id = 0, _step = 0;
    std::string _str_title, _str_desc;
    int _value = 0, _inc_kind = 0, _inc_data = 0, _inc_count = 0, _pf_point = 0;
    // _start and _end stay text. An empty string is their starting value, so code that parses them
    // has to expect it.
    std::string _str_pf_acv_id, _start, _end;
};
struct Acv_Tbl : SheetTable<Acv_TblRow> {
    using Param = Acv_TblRow;
};

struct Beginner_Acv_tblRow {
    RECORD(Beginner_Acv_tblRow)
    int _id = 0;
    std::string _kind;
    int _agent_id = 0, _step = 0;
    std::string _str_title, _str_desc;
    int _value = 0, _inc_kind = 0, _inc_data = 0, _inc_count = 0;
};
struct Beginner_Acv_tbl : SheetTable<Beginner_Acv_tblRow> {
    using Param = Beginner_Acv_tblRow;
};

struct Campaign_Acv_tblRow {
    RECORD(Campaign_Acv_tblRow)
    int _id = 0;
    std::string _kind;
    int _agent_id = 0, _step = 0;
    std::string _str_title, _str_desc;
    int _value = 0, _inc_kind = 0, _inc_data = 0, _inc_count = 0;
    std::string _start, _end;
};
struct Campaign_Acv_tbl : SheetTable<Campaign_Acv_tblRow> {
    using Param = Campaign_Acv_tblRow;
};

// There are no _inc_ members in this row, so code that reads a reward from the other achievement
// rows does not compile for it.
struct Collabo_Acv_tblRow {
    RECORD(Collabo_Acv_tblRow)
    int _id = 0;
    std::string _kind;
    int _agent_id = 0, _step = 0;
    std::string _str_title, _str_desc;
    int _value = 0;
};
struct Collabo_Acv_tbl : SheetTable<Collabo_Acv_tblRow> {
    using Param = Collabo_Acv_tblRow;
};

struct login_chara_tblRow {
    RECORD(login_chara_tblRow)
    int _agent_id = 0;
    std::string _before, _after, _start, _end;
};
struct login_chara_tbl : FlatTable<login_chara_tblRow> {
    using Param = login_chara_tblRow;
};

// _rate is an int, so dividing it by another int drops the fraction: 1 / 100 is 0. Convert to a
// floating type first.
struct GachaBoxRateRow {
    RECORD(GachaBoxRateRow)
    std::string _rare_name;
    int _num = 0, _item_id = 0, _rate = 0, _rate_tag = 0, _prize = 0;
};
struct GachaBoxRate : FlatTable<GachaBoxRateRow> {
    using Param = GachaBoxRateRow;
};

struct weekly_mark_incentive_tblRow {
    RECORD(weekly_mark_incentive_tblRow)
    int _score = 0, _kind = 0, _data = 0, _count = 0;
};
struct weekly_mark_incentive_tbl : FlatTable<weekly_mark_incentive_tblRow> {
    using Param = weekly_mark_incentive_tblRow;
};

// Two groups of kind, data and count, the second with the prefix _p_. This row also serves
// team_mark_incentive_tbl, so a column added here appears in both tables.
struct monthly_mark_incentive_tblRow {
    RECORD(monthly_mark_incentive_tblRow)
    int _score = 0, _kind = 0, _data = 0, _count = 0, _p_kind = 0, _p_data = 0, _p_count = 0;
};
struct monthly_mark_incentive_tbl : FlatTable<monthly_mark_incentive_tblRow> {
    using Param = monthly_mark_incentive_tblRow;
};

// A type of its own with a borrowed row. An alias would make it the same type as the monthly
// table, and a lookup by type, like std::get in MemoryDatabase, could not tell them apart.
struct team_mark_incentive_tbl : FlatTable<monthly_mark_incentive_tbl::Param> {
    using Param = monthly_mark_incentive_tbl::Param;
};

// Each of the two groups has its own _to_inventory number, so read the one with the same prefix as
// the kind.
struct event_mark_incentive_tblRow {
    RECORD(event_mark_incentive_tblRow)
    int _point = 0, _kind = 0, _data = 0, _count = 0, _to_inventory = 0, _p_kind = 0, _p_data = 0, _p_count = 0,
        _p_to_inventory = 0;
    std::string _start, _end;
    int _half = 0;
};
struct event_mark_incentive_tbl : SheetTable<event_mark_incentive_tblRow> {
    using Param = event_mark_incentive_tblRow;
};

// The row does not check that _rank_start is at most _rank_end, or that the ranges of two rows
// stay apart.
struct weekly_ranking_incentive_tblRow {
    RECORD(weekly_ranking_incentive_tblRow)
    int _rank_start = 0, _rank_end = 0, _count = 0;
};
struct weekly_ranking_incentive_tbl : FlatTable<weekly_ranking_incentive_tblRow> {
    using Param = weekly_ranking_incentive_tblRow;
};

struct team_rank_incentive_tblRow {
    RECORD(team_rank_incentive_tblRow)
    int _srank = 0, _erank = 0, _emblem = 0, _kind = 0, _data = 0, _count = 0;
};
struct team_rank_incentive_tbl : FlatTable<team_rank_incentive_tblRow> {
    using Param = team_rank_incentive_tblRow;
};

// _limit and _p_limit start at 0, and the row does not tell a limit of zero from one that was not
// set.
struct event_exchange_tblRow {
    RECORD(event_exchange_tblRow)
    int _goods_id = 0;
    std::string _title;
    int _kind = 0, _data = 0, _count = 0, _point = 0, _limit = 0, _p_limit = 0;
    std::string _image, _start, _end;
    int _sort = 0, _to_inventory = 0, _promiss = 0, _acc_up = 0, _use_item_id = 0, _step = 0, _half = 0;
};
struct event_exchange_tbl : SheetTable<event_exchange_tblRow> {
    using Param = event_exchange_tblRow;
};

struct event_ranking_incentive_tblRow {
    RECORD(event_ranking_incentive_tblRow)
    int _srank = 0, _erank = 0, _kind = 0, _data = 0, _count = 0;
    // _blank has another name in its FIELDS entry, "____". Renaming the member leaves that text as
    // it is.
    std::string _blank, item_1;
};
struct event_ranking_incentive_tbl : SheetTable<event_ranking_incentive_tblRow> {
    using Param = event_ranking_incentive_tblRow;
};

// The lists form 17 pairs of ids and rates: six from mvp to friend, and eleven parts, because
// these count from 0 to 10. The row does not keep the lists of a pair equal in length.
struct Big_Boss_IncentiveRow {
    RECORD(Big_Boss_IncentiveRow)
    int _lv = 0;
    // Rates are double here but float in Quest_Stage_DropRow. The same decimal can differ between
    // them: 0.1f == 0.1 is false.
    List<double> _mvp_set_item_id, _mvp_set_rate, _damage_1_set_item_id, _damage_1_set_rate, _damage_2_set_item_id,
        _damage_2_set_rate, _sub_set_item_id, _sub_set_rate, _finder_set_item_id, _finder_set_rate, _friend_set_item_id,
        _friend_set_rate, _part_0_set_item_id, _part_0_set_rate, _part_1_set_item_id, _part_1_set_rate,
        _part_2_set_item_id, _part_2_set_rate, _part_3_set_item_id, _part_3_set_rate, _part_4_set_item_id,
        _part_4_set_rate, _part_5_set_item_id, _part_5_set_rate, _part_6_set_item_id, _part_6_set_rate,
        _part_7_set_item_id, _part_7_set_rate, _part_8_set_item_id, _part_8_set_rate, _part_9_set_item_id,
        _part_9_set_rate, _part_10_set_item_id, _part_10_set_rate;
};
struct Big_Boss_Incentive : FlatTable<Big_Boss_IncentiveRow> {
    using Param = Big_Boss_IncentiveRow;
};

// Several rows may carry the same _day, since the row itself does not forbid it.
struct login_bonus_tblRow {
    RECORD(login_bonus_tblRow)
    int _day = 0, _sheet = 0, _kind = 0, _data = 0, _count = 0;
};
struct login_bonus_tbl : FlatTable<login_bonus_tblRow> {
    using Param = login_bonus_tblRow;
};

}  // namespace zel
