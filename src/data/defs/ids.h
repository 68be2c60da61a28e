// Numbers that name things, for whoever only hands them on. Their members stand with the definitions of the things;
// field lists need those, so that texts may name the members.
#pragma once

namespace zel {

enum class AGENT_ID : int;
enum class ARMS_KIND : int;
enum class BGM_NAME : int;
enum class BIG_BOSS_SKILL_ID : int;
enum class DIFFICULTY : int;
enum class EFFECT_NO : int;
enum class ENEMY_ID : int;
enum class QUEST_AREA : int;
enum class QUEST_BG : int;
enum class QUEST_KIND : int;
enum class SE_NAME : int;
enum class SKILL_ICON_ATLAS : int;
enum class SKILL_ID : int;

// These have no names, only numbers: tables and texts write them so.
constexpr bool IsBareNumber(AGENT_ID) { return true; }
constexpr bool IsBareNumber(BIG_BOSS_SKILL_ID) { return true; }
constexpr bool IsBareNumber(DIFFICULTY) { return true; }
constexpr bool IsBareNumber(EFFECT_NO) { return true; }
constexpr bool IsBareNumber(QUEST_AREA) { return true; }
constexpr bool IsBareNumber(QUEST_BG) { return true; }

}  // namespace zel
