// What enemies and bosses are worth at each level.
#pragma once

#include "engine/record/table.h"

namespace zel {

// Five tables share this row, so a column added here becomes known in the files of all five.
struct Attack_Nml_Em_tblRow {
    RECORD(Attack_Nml_Em_tblRow)
    int _lv = 0, _turn = 0, _attack = 0, _hp = 0, _def = 0, _gold = 0, _exp = 0, _score = 0, _drop = 0;
    // These need double: near 1001 a float moves in steps of about 0.00006, so 1001.0002 would
    // become roughly 1001.00018.
    List<double> _drop_item;
    List<float> _drop_rate;
};
// Param is what lets LoadTable and the codec for table paths accept this type: LoadTable takes the
// known columns from Param::StaticType().
struct Attack_Nml_Em_tbl : SheetTable<Attack_Nml_Em_tblRow> {
    using Param = Attack_Nml_Em_tblRow;
};

struct Defence_Nml_Em_tbl : SheetTable<Attack_Nml_Em_tbl::Param> {
    using Param = Attack_Nml_Em_tbl::Param;
};

struct Tech_Nml_Em_tbl : SheetTable<Attack_Nml_Em_tbl::Param> {
    using Param = Attack_Nml_Em_tbl::Param;
};

struct Special_Nml_Em_tbl : SheetTable<Attack_Nml_Em_tbl::Param> {
    using Param = Attack_Nml_Em_tbl::Param;
};

struct NoType_Nml_Em_tbl : SheetTable<Attack_Nml_Em_tbl::Param> {
    using Param = Attack_Nml_Em_tbl::Param;
};

// There is no _def here, so a _def heading in the file of such a table is logged as unknown and
// its cells are skipped.
struct Nml_Em_tblRow {
    RECORD(Nml_Em_tblRow)
    int _lv = 0, _turn = 0, _attack = 0, _hp = 0, _gold = 0, _exp = 0, _score = 0, _drop = 0;
    List<double> _drop_item;
    List<float> _drop_rate;
    // Stays 0 when the file leaves out the column or the cell is empty.
    int _countdown = 0;
};
struct Nml_Em_tbl : SheetTable<Nml_Em_tblRow> {
    using Param = Nml_Em_tblRow;
};

// The columns of Nml_Em_tblRow without _countdown.
struct High_Em_tblRow {
    RECORD(High_Em_tblRow)
    int _lv = 0, _turn = 0, _attack = 0, _hp = 0, _gold = 0, _exp = 0, _score = 0, _drop = 0;
    List<double> _drop_item;
    List<float> _drop_rate;
};
struct High_Em_tbl : SheetTable<High_Em_tblRow> {
    using Param = High_Em_tblRow;
};

struct Em_Medic_TblRow {
    RECORD(Em_Medic_TblRow)
    int _lv = 0, _turn = 0, _attack = 0, _hp = 0, _def = 0, _gold = 0, _exp = 0, _score = 0;
};
// All rows go into one list. A sheet line in the file still calls for new headings after it, but
// its name doesn't keep the rows apart.
struct Em_Medic_Tbl : FlatTable<Em_Medic_TblRow> {
    using Param = Em_Medic_TblRow;
};

struct Em_Mimic_TblRow {
    RECORD(Em_Mimic_TblRow)
    int _lv = 0, _turn = 0, _attack = 0, _hp = 0, _def = 0, _gold = 0, _exp = 0, _score = 0, _drop = 0;
    List<float> _drop_rate;
    // Each list comes from its own cell, and reading doesn't compare their lengths with each other
    // or with the rates.
    List<double> _gun_drop_item, _armor_drop_item, _tank_drop_item;
};
struct Em_Mimic_Tbl : SheetTable<Em_Mimic_TblRow> {
    using Param = Em_Mimic_TblRow;
};

struct Spb_Param_TblRow {
    RECORD(Spb_Param_TblRow)
    int _lv = 0, _skill_turn = 0, _move_turn = 0, _attack = 0, _hp = 0, _def = 0, _gold = 0, _exp = 0, _score = 0,
        _drop = 0;
    // One number to a column, not a list: a cell with 5,6 is refused and logged. Places without a
    // cell stay 0.
    float _drop_item_01 = 0, _drop_item_02 = 0, _drop_item_03 = 0, _drop_item_04 = 0, _drop_item_05 = 0,
          _drop_item_06 = 0, _drop_item_07 = 0, _drop_item_08 = 0, _drop_item_09 = 0, _drop_item_10 = 0,
          _drop_rate_01 = 0, _drop_rate_02 = 0, _drop_rate_03 = 0, _drop_rate_04 = 0, _drop_rate_05 = 0,
          _drop_rate_06 = 0, _drop_rate_07 = 0, _drop_rate_08 = 0, _drop_rate_09 = 0, _drop_rate_10 = 0;
};
struct Spb_Param_Tbl : SheetTable<Spb_Param_TblRow> {
    using Param = Spb_Param_TblRow;
};

// Has no _lv, so RowOfLevel doesn't compile for these rows.
struct Spb_Boss_TypeRow {
    RECORD(Spb_Boss_TypeRow)
    std::string _boss;
    int _type = 0, _atk_num = 0, _big_boss = 0;
};
struct Spb_Boss_Type : FlatTable<Spb_Boss_TypeRow> {
    using Param = Spb_Boss_TypeRow;
};

struct EmParamSkin_TblRow {
    RECORD(EmParamSkin_TblRow)
    int _em_id = 0, _em_high_type = 0, _em_rank = 0, _agent_type = 0, _big_boss_type = 0, _atlas = 0;
    // In text cells {} becomes the number of the row and a written \n a line break, so the rows of
    // one range can share a text and still differ.
    std::string _name, _desc;
    int _drop = 0;
    float _drop_item_01 = 0, _drop_item_02 = 0, _drop_item_03 = 0, _drop_item_04 = 0, _drop_item_05 = 0,
          _drop_item_06 = 0, _drop_item_07 = 0, _drop_item_08 = 0, _drop_item_09 = 0, _drop_item_10 = 0,
          _drop_rate_01 = 0, _drop_rate_02 = 0, _drop_rate_03 = 0, _drop_rate_04 = 0, _drop_rate_05 = 0,
          _drop_rate_06 = 0, _drop_rate_07 = 0, _drop_rate_08 = 0, _drop_rate_09 = 0, _drop_rate_10 = 0;
};
struct EmParamSkin_Tbl : SheetTable<EmParamSkin_TblRow> {
    using Param = EmParamSkin_TblRow;
};

struct Big_Boss_ParamRow {
    RECORD(Big_Boss_ParamRow)
    int _lv = 0, _skill_turn = 0;
    float _up_gage = 0, _down_gage = 0, _anger_atk_up = 0, _anger_def_down = 0;
    int _stun_turn = 0, _attack = 0, _attack_turn = 0, _hp = 0, _gold = 0, _exp = 0, _score = 0, _agent_type = 0,
        _type = 0, _attack_type = 0, _target_num = 0, _attack_num = 0;
    float _sp_attr = 0;
    int _skill_id = 0;
    // A cell with the single number 5 gives a list of one, because ReadCell tries it again in
    // brackets.
    List<float> _skill_param;
};
struct Big_Boss_Param : FlatTable<Big_Boss_ParamRow> {
    using Param = Big_Boss_ParamRow;
};

// The tables that the enemies of a battle come from.
struct SO_EnemyReferenceData {
    // Member names double as file names for the tables that Load has to add itself, so renaming a
    // member changes which file is read. A table that could not be loaded leaves its member null.
    RECORD(SO_EnemyReferenceData)
    Ptr<const Attack_Nml_Em_tbl> NmlEmTbl_Attack;
    Ptr<const Defence_Nml_Em_tbl> NmlEmTbl_Defense;
    Ptr<const Tech_Nml_Em_tbl> NmlEmTbl_Technical;
    Ptr<const Special_Nml_Em_tbl> NmlEmTbl_Special;
    Ptr<const NoType_Nml_Em_tbl> NmlEmTbl_NoType;
    // The type of a member decides which columns its file may have: _countdown is known in the
    // Nml_Em_tbl files below, but not in these.
    Ptr<const High_Em_tbl> Em_Protecter, Em_Ninja, Em_Immunity;
    Ptr<const Nml_Em_tbl> Em_Rim, Em_Dem, Em_Sem, Em_Rat, Em_Plant, Em_Naga, Em_ControlSystem;
    Ptr<const High_Em_tbl> Em_Suphic, Em_Raphic, Em_Dephic;
    Ptr<const Nml_Em_tbl> Em_Propeller, Em_GuardBit;
    Ptr<const High_Em_tbl> Em_Stolen;
    Ptr<const Em_Medic_Tbl> EmMedicTbl;
    Ptr<const Em_Mimic_Tbl> EmMimicTbl;
    Ptr<const Spb_Param_Tbl> SpbTbl_Param, SpbTbl_Param_Pro, SpbTbl_Param_2, SpbTbl_Param_Pro_2, SpbTbl_Param_3,
        SpbTbl_Param_Pro_3;

    // "Data/Enemy/EnemyReferenceData_Normal". Tables that the file doesn't name are those called like the members.
    static Ptr<const SO_EnemyReferenceData> Load(std::string_view path);
};

// The row of a level; above the highest, that of the highest. Null in a table without levels.
template <class Row>
const Row* RowOfLevel(const List<Row>& rows, int lv) {
    // Holds the last row that has a level, not the greatest, so rows must stand in ascending
    // order. With levels 1, 2 and 3, asking for 7 gives row 3; with levels 1 and 10 only, asking
    // for 5 gives row 10.
    const Row* highest = nullptr;
    for (const Row& row : rows) {
        // Of several rows with the same level the first wins. The pointer leads into the list and
        // is good only while the list lives unchanged.
        if (row._lv == lv) return &row;
        // Rows left at the default level 0 are passed over unless 0 itself is asked for.
        if (row._lv > 0) highest = &row;
    }
    return highest;
}

}  // namespace zel
