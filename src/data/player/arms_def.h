// What guns, armour, tanks, accessories and camp cats are and can become, by their master tables.
#pragma once

#include "engine/base/checked.h"
#include "engine/record/enum.h"

namespace zel {

enum class AGENT_CAMP : int;
enum class AGENT_EQUIP_STAND_EFFECT : int;
enum class AGENT_TYPE : int;
enum class ARMS_KIND : int;
NUMBER_ID(AGENT_ID);

struct AgentBaseParam;
struct AgentUnlockParam;
struct ArmsSkillParam;
struct camp_cat_evolution_tblRow;
struct item_master_tblRow;
struct personal_master_tblRow;

ENUM(ARMS_TYPE, ARMS, ACCS, MAX_NUM)

namespace ItemDef {
const item_master_tblRow* GetItem(int id);  // null when there is none
bool IsArms(int id);                        // or an accessory
bool IsCampCat(int id);
}  // namespace ItemDef

namespace ArmsDef {

inline constexpr float HIT_GREAT_SUCCESS_RATE = 20, EXP_GREAT_SUCCESS_RATE = 1.35f, ARMS_EXP_TYPE_MATCH_RATE = 1.5f;

// By ITEM_RARE: where lists that are sorted by rarity have it.
inline constexpr std::array ArmsRareSortedList{0, 1, 2, 3, 4, 6, 5, 7, 8, 9, 10, 11, 12, 13};

// By the item's type, "gun_attack_sp1". What it isn't is MAX_NUM.
ARMS_TYPE GetArmsTypeNameType(std::string_view type_name);
ARMS_KIND GetArmsTypeNameKind(std::string_view type_name);
AGENT_TYPE GetArmsTypeNameAgentType(std::string_view type_name);
int GetArmsTypeSp(std::string_view type_name);  // the special series, 1 to 6, or 0

// Levels. Experience is the sum since the first one.
int GetMaxLevel(int rare, int grow);
int GetLevelFromExp(const std::string& type, int rare, int grow, int exp);
int GetNextLevelExp(const std::string& type, int rare, int lv);
int GetLevelUpCalc(const std::string& type, int rare, int lv, int exp, int grow);  // levels won with that sum
AGENT_TYPE GetExpItemMatchAgentType(int item_id);
int GetExpItemNum(int sp_type, int rare);
int GetCostItemNum(int sp_type, int rare);

AgentBaseParam GetArmsLevelStatus(ARMS_KIND kind, int item_id, int lv);
AgentBaseParam GetAccStatus(int item_id);
// What stands for the whole item: a gun's attack, armour's shield, a tank's HP, or an accessory's sum.
int GetKindPrimaryParam(ARMS_KIND kind, const AgentBaseParam& status, bool agent_match, int match_rank);
float GetMatchRate(int match_rank);  // how much stronger arms are on whom they suit

// Evolution, and what it takes.
int GetMaxEvolution(int rare, std::string_view item_type);
int GetCostEvolution(int grow);
int GetEvolutionItemId(AGENT_TYPE type, bool high);
int GetArmsEvolutionItemId(AGENT_TYPE type, int rare, std::string_view item_type, int grow);
int GetEvolutionRequireNum(std::string_view item_type, int grow);
int GetArmsEvolutionChangeItemId(int item_id, int grow);  // what it turns into; 0: it stays what it is

int GetSellPrice(int rare, int exp);
int GetSellAccPrice(int rare);
int GetSellEvolutionMaterial(int rare);

// Whom an item was made for.
const personal_master_tblRow* GetArmsPersonal(ARMS_KIND kind, int item_id);
const personal_master_tblRow* GetAccPersonal(int item_id);
const personal_master_tblRow* GetAgentMainAccPersonal(AGENT_ID agent_id);
bool IsArmsMatchAgent(ARMS_KIND kind, int item_id, AGENT_ID agent_id);
bool IsAccMatchAgent(int item_id, AGENT_ID agent_id);
List<int> GetArmsPersonalItems(AGENT_ID agent_id, bool is_series, bool is_no_series);
// What an agent must wear, all of it, to look different.
List<int> GetStandEffectPersonalItems(AGENT_ID agent_id, AGENT_EQUIP_STAND_EFFECT stand_effect_no);
AGENT_EQUIP_STAND_EFFECT GetStandEffect(const AgentUnlockParam& agent);  // what they look like now

ArmsSkillParam GetArmsPassiveSkill(int skill_id);
// Both skills of a gun, armour or tank at that level.
List<ArmsSkillParam> GetArmsPassiveSkill(ARMS_KIND kind, int item_id, int lv);
List<ArmsSkillParam> GetAccPassiveSkill(int item_id);
// The next level at which the item's skill of that place, 0 or 1, becomes another one; 0 when it won't.
int GetArmsPassiveSkillNext(ARMS_KIND kind, int item_id, int lv, int idx);
std::string GetArmsPassiveSkillDesc(int skill_id);
// Adds it, or lets the strongest of its kind stand where they don't add up.
void OverrideAccSkill(List<ArmsSkillParam>& skill_list, const ArmsSkillParam& skill);

// What all agents of a type or camp gain together.
int GetOopartsMaxLevel();
int GetArtifactMaxLevel();
int GetCampTrainingMaxLevel();
int GetOopartsNextLevelExp(int lv);
int GetArtifactNextLevelExp(int lv);
int GetCampTrainingNextLevelExp(int lv);
List<ArmsSkillParam> GetOopartsPassiveSkillList(AGENT_TYPE type, int lv);
List<ArmsSkillParam> GetArtifactPassiveSkillList(AGENT_TYPE type, int lv);
List<ArmsSkillParam> GetCampTrainingPassiveSkillList(AGENT_CAMP camp, int lv);

}  // namespace ArmsDef

namespace CampCatDef {
AGENT_CAMP GetCamp(int id);
List<ArmsSkillParam> GetSkills(int id, int level);
inline int GetMaxEvolution(int /*rare*/) { return 4; }
// Null when it has no further step. The camp's own materials are named in it.
std::optional<camp_cat_evolution_tblRow> GetEvolutionMaterial(int cat_id, int grow);
}  // namespace CampCatDef

}  // namespace zel
