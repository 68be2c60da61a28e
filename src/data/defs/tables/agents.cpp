/*
 * Gives the record code the field lists of the rows declared in agents.h: agents with their growth
 * and costs, arms, camp cats, items, skills and team levels. Each list belongs to one row type and
 * there is no logic besides. The artifact table has no list of its own, because it shares the row
 * of ooparts_master_tbl.
 */
#include "data/defs/tables/agents.h"

#include "engine/record/fields.h"

namespace zel {

// In this and the lists below, every member of the row is named, in the order of its declaration.
// The entries are the member names themselves, so their spelling counts: the level is Lv in some
// rows and _lv in others, and exp, add and mag go without an underscore. To add a column, declare
// the member in the header with a default and enter it in the list of the same row; a rename has
// to be made in both places, and in the data that uses the name.
FIELDS(agent_master_tblRow, _id, _name, _name_alpha, _type, _adv_attribute, _sameness, _camp1, _camp2, _atlas_circle,
       _atlas_square, _atlas_nobg, _atlas_name, _exp_grow, _gun_effect, _sub_effect, _scenario, _gold, _gem, _kind,
       _value, _is_stepup_cost, _premise_1, _premise_2, _match_series, _pickup, _opener_arms, _init_gun, _init_armor,
       _init_tank, _lv, _passive_skill_01, _passive_skill_01_up, _passive_skill_02, _passive_skill_02_up,
       _series_skill_name, _series_skill, _skill_01, _skill_02, _skill_03, _ex_skill, _tag_skill, _skill_01_upg,
       _skill_02_upg, _skill_03_upg, _ex_skill_upg, _tag_skill_upg, _secret, _pv, _voice, _agreement_mv, _not_duplicate,
       _exchange_date, _exchange_newcomer_date, _herb_base, _repair_base, _artist, _cv, _value_2)
FIELDS(agent_aptitude_tblRow, Lv, _material_01, _number_01, _material_02, _number_02, _material_03, _number_03,
       _material_04, _number_04, _material_05, _number_05, _hp, _durability, _attack, _dmg_bonus, _critical, _evasion,
       _en_bonus, _rp_bonus, _desc, _skill_1, _skill_2, _skill_3, _lock)
FIELDS(agent_comment_tblRow, _id, _desc, _unlock_comment, _battle_result_comment, _hungry_comment_1, _hungry_comment_2,
       _hungry_comment_3, _hungry_comment_4)
FIELDS(agent_evolution_tblRow, _no, _material_01, _number_01, _material_02, _number_02, _material_03, _number_03,
       _material_04, _number_04, _material_05, _number_05)
FIELDS(agent_exp_tblRow, Lv, exp, add, mag, _accu)
FIELDS(agent_friendship_tblRow, Lv, _acc, _skill)
FIELDS(agent_growth_tblRow, _lv, _hp, _durability, _attack, _dmg_bonus, _critical, _evasion, _en_bonus, _rp_bonus)
FIELDS(personal_master_tblRow, _id, _agent_id_1, _agent_id_2, _agent_id_3, _agent_id_4, _agent_id_5, _agent_id_6,
       _agent_id_7, _agent_id_8, _agent_id_9, _agent_id_10, _skill, _skill_2, _no_series, _set_ef, _relation)
FIELDS(gun_master_tblRow, _id, _lv)
FIELDS(armor_master_tblRow, _id, _lv)
FIELDS(tank_master_tblRow, _id, _lv)
FIELDS(accessory_master_tblRow, _id, _base_attack, _durability, _hp, _skill_1, _skill_2)
FIELDS(arms_exp_tblRow, _lv, exp, add, mag, _accu, _cost_rate)
FIELDS(ooparts_master_tblRow, _lv, _exp, _attack, _defense, _technical, _special)
FIELDS(camp_training_master_tblRow, _lv, _exp, _agent, _magus_club, _ouka, _blue_hat, _ternia, _wellington, _force,
       _barracuda, _duffbulk, _ebony, _develo, _vision)
FIELDS(camp_cat_master_tblRow, _cat_id, _camp, _name, _atlas, _secret, _skill_1, _skill_2)
FIELDS(camp_cat_evolution_tblRow, _no, _material_01, _number_01, _material_02, _number_02, _material_03, _number_03,
       _material_04, _number_04, _material_05, _number_05, _price)
FIELDS(item_master_tblRow, _item_id, _serial, _name, _type, _storage, _rare, _atlas, _atlas_nobg, _sort, _secret)
FIELDS(item_explanation_tblRow, _item_id, _text)
FIELDS(skill_master_tblRow, _id, _kind, _not_duplicate, _value, _value_2, _value_3, _value_4, _value_5, _value_6, _icon,
       _effect, _name)
FIELDS(team_lv_tblRow, _accu, _skill_1, _skill_2)

}  // namespace zel
