// Agents, their arms, camp cats, items and skills.
#pragma once

#include "engine/record/table.h"

namespace zel {

// The initialisers leave no number or flag undefined in a fresh row, so a new member should have
// one too.
struct agent_master_tblRow {
    RECORD(agent_master_tblRow)
    int _id = 0;
    std::string _name, _name_alpha;
    int _type = 0, _adv_attribute = 0, _sameness = 0, _camp1 = 0, _camp2 = 0, _atlas_circle = 0, _atlas_square = 0,
        _atlas_nobg = 0, _atlas_name = 0, _exp_grow = 0, _gun_effect = 0, _sub_effect = 0;
    std::string _scenario;
    int _gold = 0, _gem = 0, _kind = 0, _value = 0, _is_stepup_cost = 0, _premise_1 = 0, _premise_2 = 0;
    std::string _match_series;
    int _pickup = 0;
    // May be empty or of any length, unlike the numbered columns such as _skill_01 to _skill_03.
    List<int> _opener_arms;
    int _init_gun = 0, _init_armor = 0, _init_tank = 0, _lv = 0, _passive_skill_01 = 0, _passive_skill_01_up = 0,
        _passive_skill_02 = 0, _passive_skill_02_up = 0;
    std::string _series_skill_name;
    List<int> _series_skill;
    int _skill_01 = 0, _skill_02 = 0, _skill_03 = 0, _ex_skill = 0, _tag_skill = 0, _skill_01_upg = 0,
        _skill_02_upg = 0, _skill_03_upg = 0, _ex_skill_upg = 0, _tag_skill_upg = 0;
    // Flags are bool in this row, but _secret is an int in the rows of camp cats and items.
    bool _secret = false, _pv = false, _voice = false, _agreement_mv = false, _not_duplicate = false;
    // Dates are kept as plain text, and empty is the default; whoever compares them has to parse
    // them first.
    std::string _exchange_date, _exchange_newcomer_date;
    float _herb_base = 0, _repair_base = 0;
    std::string _artist, _cv;
    int _value_2 = 0;
};
// Param gives the row type the same name in every table here, so that code written for any table
// can refer to it.
struct agent_master_tbl : FlatTable<agent_master_tblRow> {
    using Param = agent_master_tblRow;
};

// Materials and their numbers are five pairs of separate members, not a list. A sixth pair would
// need new members here and new entries in agents.cpp.
struct agent_aptitude_tblRow {
    RECORD(agent_aptitude_tblRow)
    int Lv = 0, _material_01 = 0, _number_01 = 0, _material_02 = 0, _number_02 = 0, _material_03 = 0, _number_03 = 0,
        _material_04 = 0, _number_04 = 0, _material_05 = 0, _number_05 = 0, _hp = 0, _durability = 0, _attack = 0,
        _dmg_bonus = 0, _critical = 0, _evasion = 0, _en_bonus = 0, _rp_bonus = 0;
    std::string _desc;
    int _skill_1 = 0, _skill_2 = 0, _skill_3 = 0;
    bool _lock = false;
};
struct agent_aptitude_tbl : SheetTable<agent_aptitude_tblRow> {
    using Param = agent_aptitude_tblRow;
};

// The four hungry comments are separate members as well, so code that picks one by number has to
// map the number to a member.
struct agent_comment_tblRow {
    RECORD(agent_comment_tblRow)
    int _id = 0;
    std::string _desc, _unlock_comment, _battle_result_comment, _hungry_comment_1, _hungry_comment_2, _hungry_comment_3,
        _hungry_comment_4;
};
struct agent_comment_tbl : FlatTable<agent_comment_tblRow> {
    using Param = agent_comment_tblRow;
};

// Has the same material columns as the aptitude and the camp cat evolution rows, but shares no
// base with them; a change to the pairs has to be made in all three.
struct agent_evolution_tblRow {
    RECORD(agent_evolution_tblRow)
    int _no = 0, _material_01 = 0, _number_01 = 0, _material_02 = 0, _number_02 = 0, _material_03 = 0, _number_03 = 0,
        _material_04 = 0, _number_04 = 0, _material_05 = 0, _number_05 = 0;
};
struct agent_evolution_tbl : SheetTable<agent_evolution_tblRow> {
    using Param = agent_evolution_tblRow;
};

// Level and experience are double here, though int in most other rows. Convert them before using
// them as an index.
struct agent_exp_tblRow {
    RECORD(agent_exp_tblRow)
    double Lv = 0, exp = 0, add = 0, mag = 0;
    // An int beside the doubles above, so mixing it with exp computes in double.
    int _accu = 0;
};
struct agent_exp_tbl : SheetTable<agent_exp_tblRow> {
    using Param = agent_exp_tblRow;
};

// All three are whole numbers, unlike in agent_exp_tblRow.
struct agent_friendship_tblRow {
    RECORD(agent_friendship_tblRow)
    int Lv = 0, _acc = 0, _skill = 0;
};
struct agent_friendship_tbl : SheetTable<agent_friendship_tblRow> {
    using Param = agent_friendship_tblRow;
};

// The eight values after the level have the names and types of those in agent_aptitude_tblRow, but
// the level is _lv here and Lv there.
struct agent_growth_tblRow {
    RECORD(agent_growth_tblRow)
    int _lv = 0, _hp = 0, _durability = 0, _attack = 0, _dmg_bonus = 0, _critical = 0, _evasion = 0, _en_bonus = 0,
        _rp_bonus = 0;
};
struct agent_growth_tbl : SheetTable<agent_growth_tblRow> {
    using Param = agent_growth_tblRow;
};

// The ten agent ids are separate members that default to 0, so a search has to go through each by
// name.
struct personal_master_tblRow {
    RECORD(personal_master_tblRow)
    int _id = 0, _agent_id_1 = 0, _agent_id_2 = 0, _agent_id_3 = 0, _agent_id_4 = 0, _agent_id_5 = 0, _agent_id_6 = 0,
        _agent_id_7 = 0, _agent_id_8 = 0, _agent_id_9 = 0, _agent_id_10 = 0, _skill = 0, _skill_2 = 0, _no_series = 0,
        _set_ef = 0, _relation = 0;
};
struct personal_master_tbl : SheetTable<personal_master_tblRow> {
    using Param = personal_master_tblRow;
};

// Here and in the armor and tank rows _lv is a list, while elsewhere it is a single level.
struct gun_master_tblRow {
    RECORD(gun_master_tblRow)
    int _id = 0;
    // Check the count before indexing, for the list starts out empty.
    List<int> _lv;
};
struct gun_master_tbl : SheetTable<gun_master_tblRow> {
    using Param = gun_master_tblRow;
};

// Shaped like the gun row but a type of its own, so a column can be added to one without touching
// the other.
struct armor_master_tblRow {
    RECORD(armor_master_tblRow)
    int _id = 0;
    List<int> _lv;
};
struct armor_master_tbl : SheetTable<armor_master_tblRow> {
    using Param = armor_master_tblRow;
};

// The same shape once more, with a field list of its own in agents.cpp.
struct tank_master_tblRow {
    RECORD(tank_master_tblRow)
    int _id = 0;
    List<int> _lv;
};
struct tank_master_tbl : SheetTable<tank_master_tblRow> {
    using Param = tank_master_tblRow;
};

// Has no _lv list, so code for guns, armor and tanks can't be used on it unchanged.
struct accessory_master_tblRow {
    RECORD(accessory_master_tblRow)
    int _id = 0, _base_attack = 0, _durability = 0, _hp = 0, _skill_1 = 0, _skill_2 = 0;
};
struct accessory_master_tbl : FlatTable<accessory_master_tblRow> {
    using Param = accessory_master_tblRow;
};

// Resembles agent_exp_tblRow, but the level and exp are int here and double there.
struct arms_exp_tblRow {
    RECORD(arms_exp_tblRow)
    int _lv = 0, exp = 0;
    double add = 0, mag = 0;
    int _accu = 0;
    // Multiplying an int by this gives a float, which is exact for whole numbers only up to
    // 16777216; round the result on purpose.
    float _cost_rate = 0;
};
struct arms_exp_tbl : SheetTable<arms_exp_tblRow> {
    using Param = arms_exp_tblRow;
};

struct ooparts_master_tblRow {
    RECORD(ooparts_master_tblRow)
    int _lv = 0, _exp = 0, _attack = 0, _defense = 0, _technical = 0, _special = 0;
};
struct ooparts_master_tbl : FlatTable<ooparts_master_tblRow> {
    using Param = ooparts_master_tblRow;
};

// A table type of its own with the row of ooparts_master_tbl. Neither table derives from the
// other, so they can't be mixed up in a call, but a column added to the row appears in both.
struct artifact_master_tbl : FlatTable<ooparts_master_tbl::Param> {
    using Param = ooparts_master_tbl::Param;
};

// Each column after _exp is a named member, so choosing one by a camp's number needs a mapping in
// the calling code.
struct camp_training_master_tblRow {
    RECORD(camp_training_master_tblRow)
    int _lv = 0, _exp = 0, _agent = 0, _magus_club = 0, _ouka = 0, _blue_hat = 0, _ternia = 0, _wellington = 0,
        _force = 0, _barracuda = 0, _duffbulk = 0, _ebony = 0, _develo = 0, _vision = 0;
};
struct camp_training_master_tbl : FlatTable<camp_training_master_tblRow> {
    using Param = camp_training_master_tblRow;
};

struct camp_cat_master_tblRow {
    RECORD(camp_cat_master_tblRow)
    int _cat_id = 0, _camp = 0;
    std::string _name;
    int _atlas = 0, _secret = 0;
    // Lists here, while columns of the same names hold a single int in the accessory and team
    // rows.
    List<int> _skill_1, _skill_2;
};
struct camp_cat_master_tbl : FlatTable<camp_cat_master_tblRow> {
    using Param = camp_cat_master_tblRow;
};

// The columns of agent_evolution_tblRow with _price added.
struct camp_cat_evolution_tblRow {
    RECORD(camp_cat_evolution_tblRow)
    int _no = 0, _material_01 = 0, _number_01 = 0, _material_02 = 0, _number_02 = 0, _material_03 = 0, _number_03 = 0,
        _material_04 = 0, _number_04 = 0, _material_05 = 0, _number_05 = 0, _price = 0;
};
struct camp_cat_evolution_tbl : SheetTable<camp_cat_evolution_tblRow> {
    using Param = camp_cat_evolution_tblRow;
};

struct item_master_tblRow {
    RECORD(item_master_tblRow)
    int _item_id = 0;
    // _type is text here, but a number in agent_master_tblRow.
    std::string _serial, _name, _type;
    int _storage = 0, _rare = 0, _atlas = 0, _atlas_nobg = 0, _sort = 0, _secret = 0;
};
struct item_master_tbl : SheetTable<item_master_tblRow> {
    using Param = item_master_tblRow;
};

// The text stands apart from item_master_tblRow; _item_id is the column that both have in common.
struct item_explanation_tblRow {
    RECORD(item_explanation_tblRow)
    int _item_id = 0;
    std::string _text;
};
struct item_explanation_tbl : FlatTable<item_explanation_tblRow> {
    using Param = item_explanation_tblRow;
};

struct skill_master_tblRow {
    RECORD(skill_master_tblRow)
    int _id = 0, _kind = 0, _not_duplicate = 0;
    // All six are float, even where a whole number is stored; convert with rounding before using
    // one as a count.
    float _value = 0, _value_2 = 0, _value_3 = 0, _value_4 = 0, _value_5 = 0, _value_6 = 0;
    std::string _icon, _effect, _name;
};
struct skill_master_tbl : SheetTable<skill_master_tblRow> {
    using Param = skill_master_tblRow;
};

// The row has no id or level of its own. Apart from its contents, only its place in the table
// tells it from the others, so the order of rows matters to whoever looks them up by position.
struct team_lv_tblRow {
    RECORD(team_lv_tblRow)
    int _accu = 0, _skill_1 = 0, _skill_2 = 0;
};
struct team_lv_tbl : FlatTable<team_lv_tblRow> {
    using Param = team_lv_tblRow;
};

}  // namespace zel
