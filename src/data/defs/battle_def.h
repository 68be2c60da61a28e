// The rules of the battle that ask for nothing but their arguments: the look of panels, and who has the better of whom.
#pragma once

#include "engine/record/table.h"

namespace zel {

enum class AGENT_TYPE : int;
enum class BIG_BOSS_TYPE : int;
enum class BTL_ICON_DOPING : int;
enum class BTL_ICON_EFFECT : int;
enum class BTL_ICON_EFFECT_SUB_TYPE : int;
enum class BTL_ICON_GUN_TYPE : int;
enum class BTL_ICON_KIND : int;
enum class BTL_ICON_STATUS : int;
enum class BTL_MAP_RECT_STATUS : int;
enum class BTL_MAP_STATUS : int;
enum class BTL_PL_STATUS : int;
enum class BTL_PL_STATUS_ICON : int;
enum class SKILL_ID : int;
enum class SP_ATTR : int;
enum class STAGE_SP_ENV : int;

ENUM(BTL_NUM_COLOR, WHITE, CURE_RED, CURE_GREEN, RED, YELLOW, BLUE, PURPLE, GREEN, WHITE_YELLOW, MAX_NUM)

namespace AgentDef {
std::string GetAgentTypeName(AGENT_TYPE type);  // empty for none
}

namespace BattleDef {

inline constexpr int COMBO_BONUS_REQUIRE_NUM = 4, LIMIT_COMBO_BONUS_REQUIRE_NUM = 15, BATTLE_BUDDY_PLAYER_MAX = 2,
                     BATTLE_TAG_PLAYER_MAX = 4;

// ---- Panels ---------------------------------------------------------------------------------------------------------
// A panel is told by its kind, its effect, the variant of that, and what shell it carries.

AssetName GetIconAtlas(BTL_ICON_KIND kind, BTL_ICON_EFFECT effect, BTL_ICON_GUN_TYPE gun_type);
// Names of panels that move end with "_": their frames follow.
std::string GetIconSpriteName(BTL_ICON_KIND kind, BTL_ICON_EFFECT effect, BTL_ICON_EFFECT_SUB_TYPE sub_effect,
                              BTL_ICON_GUN_TYPE gun_type);
bool IsIconAnimation(BTL_ICON_EFFECT effect, BTL_ICON_EFFECT_SUB_TYPE sub_effect);
std::string GetIconName(BTL_ICON_KIND kind, BTL_ICON_EFFECT effect, BTL_ICON_GUN_TYPE gun_type);
std::string GetGunTypeIconSpriteName(BTL_ICON_GUN_TYPE gun_type);  // "bulletType_12"
std::string GetGunTypeIconBgSpriteName(BTL_ICON_GUN_TYPE gun_type);
AssetName GetStatusIconAtlas(BTL_ICON_STATUS status);
std::string GetDropChestSpriteName(int rank);
BTL_PL_STATUS_ICON GetPlStatusToIcon(BTL_PL_STATUS status);
BTL_NUM_COLOR AgentTypeToNumColor(AGENT_TYPE type);
BTL_NUM_COLOR GetAttrColor(SP_ATTR attr);

// ---- Types ----------------------------------------------------------------------------------------------------------

bool CheckAdvantageType(AGENT_TYPE from_type, AGENT_TYPE to_type);
AGENT_TYPE GetAdvantageType(AGENT_TYPE to_type);     // who beats that type; NONE for none
AGENT_TYPE GetDisadvantageType(AGENT_TYPE to_type);  // whom that type beats
SP_ATTR GetDisAdvSpAttr(BIG_BOSS_TYPE big_boss_type);

// Factors of damage: an agent's on an enemy …
float GetWeakDmgRate(AGENT_TYPE from_type, AGENT_TYPE to_type);
// … and an enemy's on an agent, who may take a further part off when it has the better of the enemy.
float GetEmAtkWeakRate(AGENT_TYPE from_type, AGENT_TYPE to_type, float add_advantage_dmgcut);
struct MinorTypeRates {
    float weak = 0, etc = 0, strong = 0;
};
float GetEmAtkMinorWeakRate(AGENT_TYPE from_type, AGENT_TYPE to_type, float add_advantage_dmgcut,
                            const MinorTypeRates& rates);  // on stages with rates of their own

SKILL_ID GetTagExSkill();  // of all pairs

// What a doped panel keeps of its worth.
float ApplyDoping(float num, BTL_ICON_DOPING doping_type, BTL_ICON_KIND kind);
bool IsResetDopingType(BTL_ICON_DOPING doping_type);
// Adds that many hits, which together are the damage.
void CalcDmgSeparate(int dmg, int sepalate, List<int>& dmg_list);
bool CheckMatchGunType(BTL_ICON_GUN_TYPE g_type, AGENT_TYPE a_type);  // does the shell feed agents of that type?

// ---- Stages ---------------------------------------------------------------------------------------------------------

List<STAGE_SP_ENV> GetStageSpEnvList(int stage_sp_env);  // by its digits: 31 is SP_1 and SP_3
bool IsAbnormalTrap(BTL_MAP_STATUS status);
inline bool IsAbnormalTrap(BTL_MAP_RECT_STATUS /*status*/) { return false; }

}  // namespace BattleDef
}  // namespace zel
