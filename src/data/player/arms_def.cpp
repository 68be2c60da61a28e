/*
 * Turns item ids, type names, levels and grow steps into the rules for arms, accessories and camp
 * cats: status, level caps, costs, prices, whom an item suits and which passive skills it gives.
 * Parse splits a type name into kind, role and sp. Kind and rare then pick a sheet or a constant
 * array, where a row is found by item id and its value by level. Skill ids met on the way become
 * ArmsSkillParam through GetArmsPassiveSkill. The functions keep no state of their own and read
 * the tables behind Params::UICmn and Sys::DataStore, which must be there before a call. Unknown
 * input mostly gives zero, null, MAX_NUM or an empty result, so callers have to test for it.
 */
#include "data/player/arms_def.h"

#include <cmath>

#include "data/defs/enums/agent.h"
#include "data/defs/enums/arms.h"
#include "data/defs/enums/fighter.h"
#include "data/defs/params/agent_status.h"
#include "data/defs/params/interface.h"
#include "data/defs/tables/agents.h"
#include "data/player/agents.h"
#include "data/player/arms_skill.h"
#include "data/player/data_store.h"
#include "data/player/level_table.h"

namespace zel {

FIELDS(ArmsSkillParam, _kind, _not_duplicate, _value, _value_2, _value_3, _value_4, _value_5, _value_6, _skill_id,
       _skill_name)

namespace {

// Reads a constant array with a bounds check, so that a rare, grow or enum value from data can be
// used as an index directly. Outside the array it gives `otherwise`, which is 0 for numbers and
// null for pointers and member pointers unless the caller names another.
template <class T, std::size_t N>
T At(const T (&values)[N], int i, T otherwise = {}) {
    return i >= 0 && i < static_cast<int>(N) ? values[i] : otherwise;
}

int RoundUp(float value) { return static_cast<int>(std::ceil(value)); }

// Scans from the front, so the first row wins when an id occurs twice. The pointer leads into
// `rows` itself and lasts only as long as that list does.
template <class Row>
const Row* RowOfItem(const List<Row>& rows, int item_id) {
    for (const Row& row : rows)
        if (row._id == item_id) return &row;
    return nullptr;
}

// Worn kinds have a role in their type name, values by level and a personal sheet by kind. The
// other kinds go the way of accessories.
bool IsWorn(ARMS_KIND kind) { return kind == ARMS_KIND::GUN || kind == ARMS_KIND::ARMOR || kind == ARMS_KIND::TANK; }

}  // namespace

const item_master_tblRow* ItemDef::GetItem(int id) { return Sys::DataStore()->m_ItemMaster.Find(id); }
// Accessories count as well, "hat" among them. An experience item such as "arms_exp_sp1" does not,
// as Parse gives it no kind.
bool ItemDef::IsArms(int id) {
    const item_master_tblRow* item = GetItem(id);
    return item && ArmsDef::GetArmsTypeNameType(item->_type) != ARMS_TYPE::MAX_NUM;
}
bool ItemDef::IsCampCat(int id) {
    const item_master_tblRow* item = GetItem(id);
    return item && item->_type == "camp_cat";
}

namespace ArmsDef {

// --------------------------------------------------------------------------------------------------------- type names

namespace {

// MAX_NUM stands for no kind or no role, and sp 0 for an ordinary item, so a default TypeName is
// the answer for a name that can't be read.
struct TypeName {
    ARMS_KIND kind = ARMS_KIND::MAX_NUM;
    AGENT_TYPE role = AGENT_TYPE::MAX_NUM;
    int sp = 0;
};

// Takes names of the form kind, kind_role or kind_role_spN. "gun_attack_sp3" gives sp 3, is cut to
// "gun_attack", and then gives the first kind and the first role. "ring" gives a kind alone.
TypeName Parse(std::string_view text) {
    static constexpr std::string_view kKinds[] = {"gun", "armor", "tank", "ring", "cameo", "bullet"};
    static constexpr std::string_view kRoles[] = {"attack", "defence", "technical", "special"};
    TypeName name;
    // The length test makes sure that something stands before the four characters of the suffix.
    // Only 1 to 6 count: "gun_attack_sp7" keeps its ending, "attack_sp7" is then no role, and the
    // whole name is refused.
    if (text.size() > 4 && text.substr(text.size() - 4, 3) == "_sp" && text.back() >= '1' && text.back() <= '6') {
        name.sp = text.back() - '0';
        text.remove_suffix(4);
        // Experience items have an sp but no kind. Without this early return the search for a kind
        // would fail and the sp would be lost with it.
        if (text == "arms_exp") return name;
    }
    const std::size_t line = text.find('_');
    // Without an underscore `line` is npos, and the substring is then the whole text.
    const auto* const kind = std::find(std::begin(kKinds), std::end(kKinds), text.substr(0, line));
    if (kind == std::end(kKinds)) return {};
    // The position in kKinds becomes the enum value, so the list has to keep the order of
    // ARMS_KIND. The same holds for kRoles and AGENT_TYPE below.
    name.kind = static_cast<ARMS_KIND>(kind - kKinds);
    // A bare kind is complete only without an sp: "ring" passes, "ring_sp1" is refused.
    if (line == text.npos) return name.sp == 0 ? name : TypeName();
    const auto* const role = std::find(std::begin(kRoles), std::end(kRoles), text.substr(line + 1));
    // Only worn kinds take a role, so "ring_attack" yields nothing at all, not even its kind.
    if (role == std::end(kRoles) || !IsWorn(name.kind)) return {};
    name.role = static_cast<AGENT_TYPE>(role - kRoles);
    return name;
}

}  // namespace

ARMS_KIND GetArmsTypeNameKind(std::string_view type_name) { return Parse(type_name).kind; }
AGENT_TYPE GetArmsTypeNameAgentType(std::string_view type_name) { return Parse(type_name).role; }
int GetArmsTypeSp(std::string_view type_name) { return Parse(type_name).sp; }
ARMS_TYPE GetArmsTypeNameType(std::string_view type_name) {
    const ARMS_KIND kind = GetArmsTypeNameKind(type_name);
    if (IsWorn(kind)) return ARMS_TYPE::ARMS;
    // "hat" is missing from kKinds, so it is an accessory here although GetArmsTypeNameKind gives
    // MAX_NUM for it.
    return kind != ARMS_KIND::MAX_NUM || type_name == "hat" ? ARMS_TYPE::ACCS : ARMS_TYPE::MAX_NUM;
}

// -------------------------------------------------------------------------------------------------------------- levels

static const List<arms_exp_tblRow>& ExpRows(const std::string& type, int rare) {
    // The sheet is named by rare, as "R4" or "SP4". All sp numbers share the SP sheets, since only
    // zero or not zero matters.
    return Params::UICmn()->ArmsExpTbl->Find((GetArmsTypeSp(type) ? "SP" : "R") + std::to_string(rare));
}

// The row is chosen by rare and the entry by grow: rare 3 at grow 2 may reach level 50. Any other
// rare, or a grow beyond its row, gets 20. The sixth entry of kSsr serves grow 5, which
// GetMaxEvolution grants to sp types alone.
int GetMaxLevel(int rare, int grow) {
    constexpr int kR[] = {20, 30, 40, 50, 50}, kSr[] = {30, 40, 50, 60, 70}, kSsr[] = {40, 50, 60, 70, 80, 90};
    if (rare == 2) return At(kR, grow, 20);
    if (rare == 3) return At(kSr, grow, 20);
    return rare >= 4 && rare <= 6 ? At(kSsr, grow, 20) : 20;
}
int GetLevelFromExp(const std::string& type, int rare, int grow, int exp) {
    // Experience past the cap doesn't raise the level until a higher grow raises the cap.
    return std::min(LevelOfExp(ExpRows(type, rare), &arms_exp_tblRow::_accu, exp), GetMaxLevel(rare, grow));
}
// This is the accumulated total from _accu, not the step from one level to the next. The tracks
// further down return the step, _exp, under similar names.
int GetNextLevelExp(const std::string& type, int rare, int lv) { return AtLevel(ExpRows(type, rare), lv)._accu; }
int GetLevelUpCalc(const std::string& type, int rare, int lv, int exp, int grow) {
    return LevelsWon(lv, GetMaxLevel(rare, grow), exp, [&](int level) { return GetNextLevelExp(type, rare, level); });
}

AGENT_TYPE GetExpItemMatchAgentType(int item_id) {
    // Sixteen ids form four runs of the four roles. Item 1022 is 5 past the first, and 5 % 4 = 1
    // gives the second role.
    return item_id >= 1017 && item_id <= 1032 ? static_cast<AGENT_TYPE>((item_id - 1017) % 4) : AGENT_TYPE::MAX_NUM;
}
// Only whether sp_type is zero counts, not its number. Rare 3 gives 6000, or 9600 for sp; a rare
// outside 0 to 4 gives 0.
int GetExpItemNum(int sp_type, int rare) {
    constexpr int kNormal[] = {0, 500, 2000, 6000, 15000}, kSp[] = {0, 800, 3200, 9600, 24000};
    return sp_type == 0 ? At(kNormal, rare) : At(kSp, rare);
}
int GetCostItemNum(int sp_type, int rare) {
    constexpr int kNormal[] = {0, 200, 600, 1800, 3600, 7200}, kSp[] = {0, 100, 200, 300, 400, 500};
    return sp_type == 0 ? At(kNormal, rare) : At(kSp, rare);
}

// -------------------------------------------------------------------------------------------------------------- status

namespace {

// What a sheet of a kind's table holds for an item, by level.
template <class Table>
const List<int>& ValuesOf(const Ptr<const Table>& table, std::string_view sheet, int item_id) {
    // Static, because a reference to it is returned and must outlive the call.
    static const List<int> kNone;
    const auto* row = RowOfItem(table->Find(sheet), item_id);
    return row ? row->_lv : kNone;
}
// Picks the master table by kind. Kinds that aren't worn have none and get the empty list.
const List<int>& ValuesOf(ARMS_KIND kind, std::string_view sheet, int item_id) {
    static const List<int> kNone;
    const UICmnParam& params = *Params::UICmn();
    if (kind == ARMS_KIND::GUN) return ValuesOf(params.GunMasterTbl, sheet, item_id);
    if (kind == ARMS_KIND::ARMOR) return ValuesOf(params.ArmorMasterTbl, sheet, item_id);
    return kind == ARMS_KIND::TANK ? ValuesOf(params.TankMasterTbl, sheet, item_id) : kNone;
}
// Levels beyond it get the last one.
int ValueAt(ARMS_KIND kind, std::string_view sheet, int item_id, int lv) {
    return AtLevel(ValuesOf(kind, sheet, item_id), lv);
}

}  // namespace

AgentBaseParam GetArmsLevelStatus(ARMS_KIND kind, int item_id, int lv) {
    struct Value {
        ARMS_KIND kind;
        const char* sheet;
        int AgentBaseParam::*value;
    };
    // Ties a sheet to the status field it fills, so a new value by level needs only a new line
    // here. The sheet names are lookup keys and are passed on exactly as spelled.
    static constexpr Value kValues[] = {{ARMS_KIND::GUN, "gun_attack", &AgentBaseParam::_attack},
                                        {ARMS_KIND::GUN, "base_attack", &AgentBaseParam::_base_attack},
                                        {ARMS_KIND::GUN, "damage_bo", &AgentBaseParam::_dmg_bonus},
                                        {ARMS_KIND::ARMOR, "durability", &AgentBaseParam::_durability},
                                        {ARMS_KIND::ARMOR, "critical", &AgentBaseParam::_critical},
                                        {ARMS_KIND::ARMOR, "evasion", &AgentBaseParam::_evasion},
                                        {ARMS_KIND::TANK, "hp", &AgentBaseParam::_hp},
                                        {ARMS_KIND::TANK, "enegy_bo", &AgentBaseParam::_en_bonus},
                                        {ARMS_KIND::TANK, "repair_bo", &AgentBaseParam::_rp_bonus}};
    // Accessories have no levels, so `lv` is ignored for them. No kind gives a blank status.
    if (!IsWorn(kind)) return kind == ARMS_KIND::MAX_NUM ? AgentBaseParam() : GetAccStatus(item_id);
    AgentBaseParam status;
    // Only the three lines of the item's own kind apply, and the other fields keep their defaults.
    for (const Value& each : kValues)
        if (each.kind == kind) status.*each.value = ValueAt(kind, each.sheet, item_id, lv);
    return status;
}
AgentBaseParam GetAccStatus(int item_id) {
    AgentBaseParam status;
    if (const auto* row = RowOfItem(Params::UICmn()->AccessoryMasterTbl->param, item_id)) {
        status._base_attack = row->_base_attack;
        status._durability = row->_durability;
        status._hp = row->_hp;
    }
    return status;
}

float GetMatchRate(int match_rank) {
    const UICmnParam& params = *Params::UICmn();
    const float rates[] = {params.AgentArmsMatchRate, params.AgentArmsMatchRate_1, params.AgentArmsMatchRate_2,
                           params.AgentArmsMatchRate_3};
    // Rank 0 already has a rate of its own. A rank outside 0 to 3 gives 1, which leaves the status
    // as it is.
    return At(rates, match_rank, 1.0f);
}
// Gives the one number that stands for an item of this kind. `match_rank` has no effect unless
// `agent_match` is set. Accessories have no single main value, so their three are scaled and then
// added up.
int GetKindPrimaryParam(ARMS_KIND kind, const AgentBaseParam& status, bool agent_match, int match_rank) {
    const AgentBaseParam scaled = status * (agent_match ? GetMatchRate(match_rank) : 1.0f);
    if (kind == ARMS_KIND::GUN) return scaled._attack;
    if (kind == ARMS_KIND::ARMOR) return scaled._durability;
    return kind == ARMS_KIND::TANK ? scaled._hp : scaled._base_attack + scaled._durability + scaled._hp;
}

// ----------------------------------------------------------------------------------------------------------- evolution

namespace {
// Guards the functions below that add the role to a first item id. Without it MAX_NUM would lead
// to the id of some other item.
bool IsRole(AGENT_TYPE type) { return type >= AGENT_TYPE::ATTACK && type <= AGENT_TYPE::SPECIAL; }
}  // namespace

// Any sp type has five steps, whatever its rare. Otherwise rare 2 has three, 3 to 6 have four, and
// the rest none.
int GetMaxEvolution(int rare, std::string_view item_type) {
    constexpr int kSteps[] = {0, 0, 3, 4, 4, 4, 4};
    return GetArmsTypeSp(item_type) ? 5 : At(kSteps, rare);
}
// `grow` is the step the item stands on before it evolves: leaving 0 costs 5000. The fifth price,
// at grow 4, concerns sp types only, as the others end there.
int GetCostEvolution(int grow) {
    constexpr int kGold[] = {5000, 15000, 45000, 135000, 500000};
    return At(kGold, grow);
}
int GetEvolutionItemId(AGENT_TYPE type, bool high) {
    // Materials lie in role order: role 2 gives 1043 when high and 1047 when not. Without a role
    // the answer is 1045 even when `high` is set.
    return IsRole(type) ? (high ? 1041 : 1045) + static_cast<int>(type) : 1045;
}
// Gives the extra item that a step asks for, or 0 for none. Rare 5 with role 2 at grow 3 gives
// 1095 + 2 = 1097.
int GetArmsEvolutionItemId(AGENT_TYPE type, int rare, std::string_view item_type, int grow) {
    if (!IsRole(type)) return 0;
    const int role = static_cast<int>(type);
    // Tested before rare, as an sp type asks for an item only on its last step, at grow 4, just
    // where the others have stopped.
    if (GetArmsTypeSp(item_type)) return grow == 4 ? 1104 + role : 0;
    if (grow >= 4) return 0;
    return rare == 4 || rare == 6 ? 1091 + role : rare == 5 ? 1095 + role : 0;
}
int GetEvolutionRequireNum(std::string_view item_type, int grow) {
    // The answer is 1 even where GetArmsEvolutionItemId gives 0, so check that id before charging
    // for it.
    return GetArmsTypeSp(item_type) && grow == 4 ? 30 : 1;
}
// Gives the id an item turns into at grow 4, or 0 when it keeps its own. 3905 becomes 303905 and
// 304910 becomes 304934. The new ids lie outside the three ranges, so an item changes only once.
int GetArmsEvolutionChangeItemId(int item_id, int grow) {
    constexpr int kSeries = 24;
    const auto in = [&](int first) { return item_id >= first && item_id < first + kSeries; };
    if (grow != 4) return 0;
    if (in(3900)) return item_id + 300000;
    return in(304900) || in(305900) ? item_id + kSeries : 0;
}

int GetSellPrice(int rare, int exp) {
    constexpr int kBase[] = {0, 0, 100, 300, 900, 2700, 2700};
    constexpr float kRate[] = {0, 0, 0.02f, 0.02875f, 0.037499998f, 0.037499998f, 0.037499998f};
    // The part earned by experience is rounded up before it is added: rare 3 with 100 exp gives
    // 300 + 2.875, so 303.
    return At(kBase, rare) + RoundUp(static_cast<float>(exp) * At(kRate, rare));
}
int GetSellAccPrice(int rare) {
    constexpr int kGold[] = {0, 0, 101, 301, 901, 2701, 2701};
    return At(kGold, rare);
}
int GetSellEvolutionMaterial(int rare) {
    constexpr int kAmount[] = {0, 0, 100, 500, 3000, 10000, 10000};
    return At(kAmount, rare);
}

// ------------------------------------------------------------------------------------------------------- personal arms

namespace {

// Looks through all ten agent slots of a row. An empty agent id would match any slot that holds 0,
// so IsArmsMatchAgent and IsAccMatchAgent rule it out first.
bool IsListed(const personal_master_tblRow& row, AGENT_ID agent_id) {
    const int id = static_cast<int>(agent_id);
    using R = personal_master_tblRow;
    return std::ranges::any_of(
        std::array{&R::_agent_id_1, &R::_agent_id_2, &R::_agent_id_3, &R::_agent_id_4, &R::_agent_id_5, &R::_agent_id_6,
                   &R::_agent_id_7, &R::_agent_id_8, &R::_agent_id_9, &R::_agent_id_10},
        [&](int R::*agent) { return row.*agent == id; });
}
const List<personal_master_tblRow>& PersonalRows(std::string_view sheet) {
    return Params::UICmn()->PersonalMasterTbl->Find(sheet);
}
const personal_master_tblRow* Personal(std::string_view sheet, int item_id) {
    // Rows with an id of 0 are not items, and the test keeps an empty item id from finding one.
    return item_id > 0 ? RowOfItem(PersonalRows(sheet), item_id) : nullptr;
}

}  // namespace

const personal_master_tblRow* GetArmsPersonal(ARMS_KIND kind, int item_id) {
    constexpr const char* kSheets[] = {"gun_personal", "armor_personal", "tank_personal"};
    // The kind is the index into kSheets, and IsWorn keeps it within the three. Accessories have a
    // function of their own, GetAccPersonal.
    return IsWorn(kind) ? Personal(kSheets[static_cast<int>(kind)], item_id) : nullptr;
}
const personal_master_tblRow* GetAccPersonal(int item_id) { return Personal("acc_personal", item_id); }
const personal_master_tblRow* GetAgentMainAccPersonal(AGENT_ID agent_id) {
    // Only the first slot counts here, so an agent listed further back in a row is not found. The
    // first such row wins.
    for (const personal_master_tblRow& row : PersonalRows("acc_personal"))
        if (row._id > 0 && row._agent_id_1 == static_cast<int>(agent_id)) return &row;
    return nullptr;
}

bool IsArmsMatchAgent(ARMS_KIND kind, int item_id, AGENT_ID agent_id) {
    const personal_master_tblRow* row = GetArmsPersonal(kind, item_id);
    return row && agent_id != AGENT_ID{} && IsListed(*row, agent_id);
}
bool IsAccMatchAgent(int item_id, AGENT_ID agent_id) {
    const personal_master_tblRow* row = GetAccPersonal(item_id);
    if (!row || agent_id == AGENT_ID{}) return false;
    // A relation below 1 means that the accessory belongs to no family, and its own ten slots
    // decide.
    if (row->_relation < 1) return IsListed(*row, agent_id);
    // Accessories of a family suit whomever one of them was made for.
    return std::ranges::any_of(PersonalRows("acc_personal"), [&](const personal_master_tblRow& each) {
        // Within a family only the first slot of a row is compared. If two rows share a relation
        // and name agents 3 and 5 first, either accessory suits both agents.
        return each._relation == row->_relation && each._agent_id_1 == static_cast<int>(agent_id);
    });
}
// With either flag set, only rows that name the agent first count, split by _no_series. With
// neither, any of the ten slots will do. `is_series` wins when both are set. The ids come from
// every sheet, accessories included.
List<int> GetArmsPersonalItems(AGENT_ID agent_id, bool is_series, bool is_no_series) {
    List<int> items;
    for (const auto& sheet : Params::UICmn()->PersonalMasterTbl->sheets)
        for (const personal_master_tblRow& row : sheet.list) {
            const bool own = row._agent_id_1 == static_cast<int>(agent_id);
            const bool wanted = is_series      ? own && row._no_series == 0
                                : is_no_series ? own && row._no_series == 1
                                               : IsListed(row, agent_id);
            if (row._id > 0 && wanted) items.push_back(row._id);
        }
    return items;
}
List<int> GetStandEffectPersonalItems(AGENT_ID agent_id, AGENT_EQUIP_STAND_EFFECT stand_effect_no) {
    List<int> items;
    for (const auto& sheet : Params::UICmn()->PersonalMasterTbl->sheets)
        for (const personal_master_tblRow& row : sheet.list)
            if (row._id > 0 && row._set_ef == static_cast<int>(stand_effect_no) && IsListed(row, agent_id))
                items.push_back(row._id);
    return items;
}
AGENT_EQUIP_STAND_EFFECT GetStandEffect(const AgentUnlockParam& agent) {
    const List<int> items = GetStandEffectPersonalItems(agent._agent_id, AGENT_EQUIP_STAND_EFFECT::HALLOWEEN_A);
    // all_of is true for an empty list, so without the first test an agent with no such items
    // would get the effect.
    const bool whole =
        !items.empty() && std::ranges::all_of(items, [&](int item) { return agent.IsEquipedItem(item); });
    return whole ? AGENT_EQUIP_STAND_EFFECT::HALLOWEEN_A : AGENT_EQUIP_STAND_EFFECT::NONE;
}

// ------------------------------------------------------------------------------------------------------ passive skills

ArmsSkillParam GetArmsPassiveSkill(int skill_id) {
    const skill_master_tblRow* row = Sys::DataStore()->m_SkillMaster.Find(skill_id);
    if (!row) return {};
    // Filled by position, so the order must follow the fields of ArmsSkillParam. Two values
    // swapped here would still compile.
    return {static_cast<ARMS_SKILL_KIND>(row->_kind),
            row->_not_duplicate > 0,
            row->_value,
            row->_value_2,
            row->_value_3,
            row->_value_4,
            row->_value_5,
            row->_value_6,
            row->_id,
            row->_name};
}
List<ArmsSkillParam> GetArmsPassiveSkill(ARMS_KIND kind, int item_id, int lv) {
    if (!IsWorn(kind)) return {};
    // There are always two entries for a worn kind, and one without a skill stays as a blank, so
    // the position tells which sheet it came from.
    return {GetArmsPassiveSkill(ValueAt(kind, "skill", item_id, lv)),
            GetArmsPassiveSkill(ValueAt(kind, "skill_2", item_id, lv))};
}
// Finds the first later level at which the skill of slot `idx` becomes a different one, or 0 if
// none does. If a slot has one skill up to level 19 and another from 20, level 5 gives 20. `idx`
// counts from 0 while sheet names count from 1 and leave it out for the first: 0 reads "skill", 1
// reads "skill_2".
int GetArmsPassiveSkillNext(ARMS_KIND kind, int item_id, int lv, int idx) {
    const std::string sheet = idx > 0 ? "skill_" + std::to_string(idx + 1) : "skill";
    const List<int>& skills = ValuesOf(kind, sheet, item_id);
    // Stops at the end of the list, since levels past it would only repeat the last entry. A later
    // 0 is no new skill and is passed over.
    for (int next = lv + 1; next < skills.Count(); ++next)
        if (const int skill = AtLevel(skills, next); skill > 0 && skill != AtLevel(skills, lv)) return next;
    return 0;
}
std::string GetArmsPassiveSkillDesc(int skill_id) {
    const skill_master_tblRow* row = Sys::DataStore()->m_SkillMaster.Find(skill_id);
    return row ? row->_effect : "";
}
// Unlike worn arms, empty slots are left out, so a second skill may come first in the list.
List<ArmsSkillParam> GetAccPassiveSkill(int item_id) {
    List<ArmsSkillParam> skills;
    if (const auto* row = RowOfItem(Params::UICmn()->AccessoryMasterTbl->param, item_id))
        for (const int id : {row->_skill_1, row->_skill_2})
            if (id > 0) skills.push_back(GetArmsPassiveSkill(id));
    return skills;
}

// Adds a skill to a list that the caller builds up. One that may be duplicated is always appended.
// Otherwise it competes with the entries of its kind, so the order of calls can change the result.
void OverrideAccSkill(List<ArmsSkillParam>& skill_list, const ArmsSkillParam& skill) {
    using S = ArmsSkillParam;
    bool found = false;
    if (skill._not_duplicate)
        for (ArmsSkillParam& entry : skill_list) {
            if (entry._kind != skill._kind) continue;
            found = true;
            // One larger value among the first five is enough, and the whole entry is then
            // replaced: 8 and 6 replace 10 and 5. For HALF_STOMACH any difference will do, so the
            // latest wins. _value_6 is not compared.
            const bool replaces = std::ranges::any_of(
                std::array{&S::_value, &S::_value_2, &S::_value_3, &S::_value_4, &S::_value_5}, [&](float S::*value) {
                    return skill._kind == ARMS_SKILL_KIND::HALF_STOMACH ? entry.*value != skill.*value
                                                                        : entry.*value < skill.*value;
                });
            if (replaces) entry = skill;
        }
    // `found` is set even when the old entry stays, so a weaker skill is dropped rather than added
    // beside it.
    if (!found) skill_list.push_back(skill);
}

// -------------------------------------------------------------------------------------------------------------- tracks

namespace {

// The last level that takes experience.
template <class Row>
int MaxLevel(const List<Row>& rows) {
    // The last fitting row wins, not the highest, so rows must be in level order. The result is 0
    // when no row takes experience.
    int level = 0;
    for (const Row& row : rows)
        if (row._exp > 0) level = row._lv;
    return level;
}
template <class Row>
List<ArmsSkillParam> SkillsUpTo(const List<Row>& rows, int Row::*column, int lv) {
    // Skills add up: level 3 brings those of rows 1, 2 and 3, not just the last. A null column,
    // from an unknown type or camp, gives an empty list.
    List<ArmsSkillParam> skills;
    for (const Row& row : rows)
        if (column && row._lv > 0 && row._lv <= lv && row.*column > 0)
            skills.push_back(GetArmsPassiveSkill(row.*column));
    return skills;
}

const auto& Ooparts() { return Params::UICmn()->OopartsMasterTbl->param; }
const auto& Artifacts() { return Params::UICmn()->ArtifactMasterTbl->param; }
const auto& CampTraining() { return Params::UICmn()->CampTrainingMasterTbl->param; }

int ooparts_master_tblRow::*ColumnOf(AGENT_TYPE type) {
    using R = ooparts_master_tblRow;
    static constexpr int R::*kColumns[] = {&R::_attack, &R::_defense, &R::_technical, &R::_special};
    // The columns stand in the order of AGENT_TYPE. A type outside the four gives a null member
    // pointer, which SkillsUpTo tests before use.
    return At(kColumns, static_cast<int>(type));
}
int camp_training_master_tblRow::*ColumnOf(AGENT_CAMP camp) {
    using R = camp_training_master_tblRow;
    static constexpr int R::*kColumns[] = {&R::_agent,    &R::_magus_club, &R::_ouka,   &R::_blue_hat,
                                           &R::_ternia,   &R::_wellington, &R::_force,  &R::_barracuda,
                                           &R::_duffbulk, &R::_ebony,      &R::_develo, &R::_vision};
    // Camps count from 1, hence the minus one. A camp of 0 or beyond the twelve columns gives
    // null.
    return At(kColumns, static_cast<int>(camp) - 1);
}

}  // namespace

int GetOopartsMaxLevel() { return MaxLevel(Ooparts()); }
int GetArtifactMaxLevel() { return MaxLevel(Artifacts()); }
int GetCampTrainingMaxLevel() { return MaxLevel(CampTraining()); }
// The experience for this one step, not a running total as in GetNextLevelExp.
int GetOopartsNextLevelExp(int lv) { return AtLevel(Ooparts(), lv)._exp; }
int GetArtifactNextLevelExp(int lv) { return AtLevel(Artifacts(), lv)._exp; }
int GetCampTrainingNextLevelExp(int lv) { return AtLevel(CampTraining(), lv)._exp; }
List<ArmsSkillParam> GetOopartsPassiveSkillList(AGENT_TYPE type, int lv) {
    return SkillsUpTo(Ooparts(), ColumnOf(type), lv);
}
List<ArmsSkillParam> GetArtifactPassiveSkillList(AGENT_TYPE type, int lv) {
    // ColumnOf points into ooparts_master_tblRow, so this compiles only while the artifact table
    // has rows of that same type.
    return SkillsUpTo(Artifacts(), ColumnOf(type), lv);
}
List<ArmsSkillParam> GetCampTrainingPassiveSkillList(AGENT_CAMP camp, int lv) {
    return SkillsUpTo(CampTraining(), ColumnOf(camp), lv);
}

}  // namespace ArmsDef

// ----------------------------------------------------------------------------------------------------------- camp cats

AGENT_CAMP CampCatDef::GetCamp(int id) {
    const camp_cat_master_tblRow* cat = Sys::DataStore()->m_CampCatMaster.Find(id);
    return cat ? static_cast<AGENT_CAMP>(cat->_camp) : AGENT_CAMP::NONE;
}
List<ArmsSkillParam> CampCatDef::GetSkills(int id, int level) {
    List<ArmsSkillParam> skills;
    // Each column is a list by level. Blank skills are left out, so the result holds none, one or
    // two, and the position doesn't tell the column.
    if (const camp_cat_master_tblRow* cat = Sys::DataStore()->m_CampCatMaster.Find(id))
        for (const List<int>* column : {&cat->_skill_1, &cat->_skill_2})
            if (const ArmsSkillParam skill = ArmsDef::GetArmsPassiveSkill(AtLevel(*column, level)))
                skills.push_back(skill);
    return skills;
}
std::optional<camp_cat_evolution_tblRow> CampCatDef::GetEvolutionMaterial(int cat_id, int grow) {
    // Indexed by rare, so only 2, 3 and 4 have a sheet.
    constexpr const char* kSheets[] = {nullptr, nullptr, "R", "SR", "SSR"};
    const item_master_tblRow* item = ItemDef::GetItem(cat_id);
    const char* sheet = item ? At(kSheets, item->_rare) : nullptr;
    // Must come before the string is built below, as a std::string can't be made from a null
    // pointer.
    if (!sheet) return {};
    const int camp = static_cast<int>(GetCamp(cat_id));
    // Cats without a camp have sheets of their own: rare 3 reads "SR" with a camp and "SR_None"
    // without.
    const auto& steps = Params::UICmn()->CampCatEvolutionTbl->Find(std::string(sheet) + (camp > 0 ? "" : "_None"));
    // `grow` is the index of the step to take, so a cat past the last step gets nothing.
    if (grow < 0 || grow >= steps.Count()) return {};
    // A copy, because the materials are rewritten below and the shared table must stay as it is.
    // Camp 3 turns 1167 into 1169. The three first ids lie 12 apart, so camps 1 to 12 stay within
    // their own run.
    camp_cat_evolution_tblRow step = steps[grow];
    // The first of twelve materials stands for the camp's own.
    for (int* material :
         {&step._material_01, &step._material_02, &step._material_03, &step._material_04, &step._material_05})
        if (camp > 0 && (*material == 1167 || *material == 1179 || *material == 1191)) *material += camp - 1;
    return step;
}

}  // namespace zel
