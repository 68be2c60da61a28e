// What players read of skills, and how skills are aimed.
#pragma once

#include "engine/base/assets.h"
#include "engine/base/checked.h"
#include "engine/record/enum.h"

namespace zel {

enum class BIG_BOSS_SKILL_ID : int;
enum class SKILL_ICON_ATLAS : int;
enum class SKILL_ID : int;

ENUM(SKILLUP_RESULT, NONE, GET, UP, EXCHANGE, MAX_NUM)

namespace SkillDef {

AssetName GetSkillAtlas(SKILL_ICON_ATLAS icon_atlas);

std::string GetSkillName(SKILL_ID id);
std::string GetDescription(SKILL_ID id, int step);
// Descriptions name the parameters that the rules use, so that they stay true: "{WallAvailableTurnNum}ターンのあいだ、
// 受けるダメージを{100 * (1 - WallDmgCutMulRate)}%減らす。"
std::string FillNumbers(std::string_view text);
std::string WhyNoNumber(std::string_view formula);             // empty when it is one
std::string GetNotPossibleDescription(SKILL_ID id, int step);  // why it can't be used
std::string GetBigBossSkillName(BIG_BOSS_SKILL_ID id);

SKILL_ID GetExSkillSubEffect(SKILL_ID id);  // what an EX skill does besides; NONE for most

// Skills that let the player choose first: one of their sub skills, a strength, or a target. `state_grasp` is the
// agent's _current_state_grasp.
List<SKILL_ID> GetSubSkillList(SKILL_ID skill_id);
inline bool IsSelectSubSkill(SKILL_ID skill_id) { return !GetSubSkillList(skill_id).empty(); }
bool IsLevelAdusterSkill(SKILL_ID skill_id);
bool IsTargetSelectSkill(int state_grasp, SKILL_ID skill_id);
bool IsTargetSelectSkillOnRevive(SKILL_ID skill_id);

}  // namespace SkillDef
}  // namespace zel
