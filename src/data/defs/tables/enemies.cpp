/*
 * Declares the fields of the enemy and boss rows, whose names are also the column headings of the
 * table files, and loads the set of tables that an enemy reference file stands for. Load reads
 * that file as JSON into one record, then reads a second JSON text, built from the record's own
 * field list, for the tables the file leaves out. In both texts a table stands as a path, and the
 * codec of the field loads the table behind it, so a single Load also reads the tables themselves.
 */
#include "data/defs/tables/enemies.h"

#include "engine/base/assets.h"
#include "engine/base/log.h"
#include "engine/record/fields.h"

namespace zel {

// ReadTable finds columns by these names; a heading that isn't among them is logged and its cells
// are skipped.
FIELDS(Attack_Nml_Em_tblRow, _lv, _turn, _attack, _hp, _def, _gold, _exp, _score, _drop, _drop_item, _drop_rate)
FIELDS(Nml_Em_tblRow, _lv, _turn, _attack, _hp, _gold, _exp, _score, _drop, _drop_item, _drop_rate, _countdown)
FIELDS(High_Em_tblRow, _lv, _turn, _attack, _hp, _gold, _exp, _score, _drop, _drop_item, _drop_rate)
FIELDS(Em_Medic_TblRow, _lv, _turn, _attack, _hp, _def, _gold, _exp, _score)
FIELDS(Em_Mimic_TblRow, _lv, _turn, _attack, _hp, _def, _gold, _exp, _score, _drop, _drop_rate, _gun_drop_item,
       _armor_drop_item, _tank_drop_item)
FIELDS(Spb_Param_TblRow, _lv, _skill_turn, _move_turn, _attack, _hp, _def, _gold, _exp, _score, _drop, _drop_item_01,
       _drop_item_02, _drop_item_03, _drop_item_04, _drop_item_05, _drop_item_06, _drop_item_07, _drop_item_08,
       _drop_item_09, _drop_item_10, _drop_rate_01, _drop_rate_02, _drop_rate_03, _drop_rate_04, _drop_rate_05,
       _drop_rate_06, _drop_rate_07, _drop_rate_08, _drop_rate_09, _drop_rate_10)
FIELDS(Spb_Boss_TypeRow, _boss, _type, _atk_num, _big_boss)
FIELDS(EmParamSkin_TblRow, _em_id, _em_high_type, _em_rank, _agent_type, _big_boss_type, _atlas, _name, _desc, _drop,
       _drop_item_01, _drop_item_02, _drop_item_03, _drop_item_04, _drop_item_05, _drop_item_06, _drop_item_07,
       _drop_item_08, _drop_item_09, _drop_item_10, _drop_rate_01, _drop_rate_02, _drop_rate_03, _drop_rate_04,
       _drop_rate_05, _drop_rate_06, _drop_rate_07, _drop_rate_08, _drop_rate_09, _drop_rate_10)
FIELDS(Big_Boss_ParamRow, _lv, _skill_turn, _up_gage, _down_gage, _anger_atk_up, _anger_def_down, _stun_turn, _attack,
       _attack_turn, _hp, _gold, _exp, _score, _agent_type, _type, _attack_type, _target_num, _attack_num, _sp_attr,
       _skill_id, _skill_param)
FIELDS(SO_EnemyReferenceData, NmlEmTbl_Attack, NmlEmTbl_Defense, NmlEmTbl_Technical, NmlEmTbl_Special, NmlEmTbl_NoType,
       Em_Protecter, Em_Ninja, Em_Immunity, Em_Rim, Em_Dem, Em_Sem, Em_Rat, Em_Plant, Em_Naga, Em_ControlSystem,
       Em_Suphic, Em_Raphic, Em_Dephic, Em_Propeller, Em_GuardBit, Em_Stolen, EmMedicTbl, EmMimicTbl, SpbTbl_Param,
       SpbTbl_Param_Pro, SpbTbl_Param_2, SpbTbl_Param_Pro_2, SpbTbl_Param_3, SpbTbl_Param_Pro_3)

Ptr<const SO_EnemyReferenceData> SO_EnemyReferenceData::Load(std::string_view path) {
    const std::string file = fmt::format("{}.json", path);
    const std::optional<std::string> text = ReadAsset(file);
    if (!text) return {};
    std::string rest = "{";
    // The text is only searched here, not parsed. Without Em_Rat in it, rest gains that key with
    // "Data/Enemy/Em_Rat", which ReadTable opens as Data/Enemy/Em_Rat.txt.
    for (const TypeInfo::Key& key : StaticType().keys)
        if (text->find(key.quoted) == text->npos) rest += fmt::format("{}\"Data/Enemy/{}\",", key.quoted, key.name);
    // JSON allows no comma before the closing brace. When the file names every table, rest ends up
    // as {}.
    if (rest.ends_with(',')) rest.pop_back();
    rest += '}';

    const Ptr<SO_EnemyReferenceData> data = Make<SO_EnemyReferenceData>();
    // Both texts fill the same record. The second holds only keys that the first lacks, so
    // defaults can't replace what the file says. A failure is logged and doesn't stop the other
    // text, so the result can have null tables.
    for (const std::string& each : {*text, rest}) {
        JsonReader reader(each, Reading::Lenient, file);
        if (!reader.Record(StaticType(), data.get())) LogError("{}", reader.Failure());
    }
    return data;
}

}  // namespace zel
