/*
 * Answers what the screens ask of the interface record: a skill's text and turns, spoken lines,
 * films, tips and the login character. The functions read the shared record through
 * Params::UICmn(), which has to be filled before any of them is called. Most filter a table into a
 * list of their own and, where one entry is wanted, draw it by chance, so the shared tables stay
 * unchanged. The field lists at the top tie the structs of the header to the record system.
 */
#include "data/defs/params/interface.h"

#include "data/defs/enemy_id.h"
#include "data/defs/enums/agent.h"
#include "data/defs/enums/atlas.h"
#include "data/defs/enums/enemy.h"
#include "data/defs/enums/lesson.h"
#include "data/defs/names/bgm_name.h"
#include "data/defs/params/skill_text.h"
#include "data/defs/skill_def.h"
#include "data/defs/skill_id.h"
#include "data/defs/tables/agents.h"
#include "data/defs/tables/enemies.h"
#include "data/defs/tables/rewards.h"
#include "data/defs/tables/texts.h"
#include "engine/object/random.h"
#include "engine/record/fields.h"

namespace zel {

// UIEnemyGenericParam lists nothing because it adds nothing to UIEnemyParam. The list of
// UISkillParam leaves out SkillId and IsUpgrade, which GetSkillParam fills in at run time.
FIELDS(UIEnemyParam, _no, _name, _desc, _icon_name, _secret, _generic_en_id, _big_boss_type, _big_boss_type_multi)
FIELDS(UIEnemyGenericParam)
FIELDS(UIEnemyConditionParam, _name, _icon_name, _icon_atlas)
FIELDS(UIEnemySkillParam, _name, _desc, _argument_keys)
FIELDS(UIHelpPageParam, _heading, _description, _picture)
FIELDS(UIHelpTreeParam, _name, _index, _left, _right)
FIELDS(UIIconStatusParam, _name, _icon_name, _icon_atlas, _desc)
FIELDS(UILevelUpParam, _title, _desc, _iconSpriteName)
FIELDS(UIMapStatusParam, _name, _icon_name, _icon_atlas, _desc)
FIELDS(UIOriginalPanelParam, _name, _desc, _rate, _rate_2, _is_gun, _is_sword, _is_thrust, _is_hammer, _is_gun_claw,
       _is_spear, _is_big_boss_type)
FIELDS(UIOriginalShellPanelParam, _name, _desc, _rate, _is_original)
FIELDS(UIPlayerConditionParam, _name, _icon_name, _icon_atlas, _is_useful, _desc)
FIELDS(UIStageSpEnvParam, _name, _icon_name, _icon_atlas, _desc)
FIELDS(UITeamRaptureSpParam, _name, _icon_name, _icon_atlas, _desc)
FIELDS(UITerrainConditionParam, _name, _icon_name, _icon_atlas, _desc)
FIELDS(UIUpgradeParam, _title, _desc, _iconSpriteName)
FIELDS(UISkillParam, _name, _desc, _desc_stepup, _not_possible, _not_possible_stepup, _iconAtlas, _iconSpriteName,
       _require_turn, _skillup_limit_cnt, _upgrade_kind, _upgrade_num)
FIELDS(UICmnParam, Color_LabelDefault, Color_LabelDefault2, Font_Default, TapEffect_No, DragEffect_No, DifficultyStrTbl,
       AgentArmsMatchRate, AgentArmsMatchRate_1, AgentArmsMatchRate_2, AgentArmsMatchRate_3, ShinsoRitsudoRate_1,
       ShinsoRitsudoRate_2, ShinsoRitsudoRate_3, ShinsoRitsudoRate_4, AgentScrewMaxParam, AgentScrewUpNum_1,
       AgentScrewUpNum_2, AgentScrewUpNum_3, AgentScrewUpNum_4, AgentInheritRate, AgentSampleLevel, AgentSampleGrow,
       AgentSampleArmsGrow, EmParamTbl, EmNormalRankParamTbl, EmNormalMuRankParamTbl, EmHighTypeParamTbl,
       EmSkinHighTypeParamTbl, EmGenericParamTbl, EmGenericBossParamTbl, EmSkinGenericParamTbl,
       EmSkinGenericBossParamTbl, EmParamSkinTbl, KindIconAtlas, EmIconAtlas, StatusIconAtlas, LvUpParamTbl, UgParamTbl,
       SkillParamTbl, EnemySkillParamTbl, TeamRaptureSpParamTbl, TeamRaptureBarrierParamTbl, StageSpEnvParamTbl,
       TerrainConditionParamTbl, SubTerrainConditionParamTbl, PlayerConditionParamTb, EnemyConditionParamTb,
       MapStatusParamTbl, MapSurviveParamTbl, IconStatusParamTbl, OriginalShellPanelParamTbl, OriginalPanelParamTbl,
       OriginalChocoPanelParamTbl, OriginalKoranRepairPanelParamTbl, OriginalKaleHeartPanelParamTbl,
       OriginalMargueriteRepairPanelParamTbl, OriginalMintHammerPanelParamTbl, OriginalRindoPanelParamTbl,
       OriginalMadcornHeartPanelParamTbl, OriginalDimitriEnergyPanelParamTbl, OriginalViolaPanelParamTbl,
       OriginalBoroniaPanelParamTbl, ItemExplanationTbl, AgentCircleAtlases, AgentSquareAtlases, AgentNoBgAtlases,
       AgentNameAtlases, ItemAtlases, ItemNoBgAtlases, CampCatAtlases, GunMasterTbl, ArmorMasterTbl, TankMasterTbl,
       AccessoryMasterTbl, ArmsExpTbl, PersonalMasterTbl, OopartsMasterTbl, ArtifactMasterTbl, CampTrainingMasterTbl,
       AgentGrowthTbl_Attack, AgentGrowthTbl_Defense, AgentGrowthTbl_Technical, AgentGrowthTbl_Special, AgentExpTbl,
       AgentEvolutionTbl_Attack, AgentEvolutionTbl_Defense, AgentEvolutionTbl_Technical, AgentEvolutionTbl_Special,
       Agent_Comment_Tbl, AgentAptitudeTbl, AgentFriendshipTbl, CampCatEvolutionTbl, Serif_Tbl, Pv_Tbl, LoginChara_Tbl,
       Color_AgentUnlockIdlePic, AgentDisplayParts, TeamLvTbl, TeamRankIncentiveTbl, Color_SkillIconDisable,
       NumericSprite_ColorNameTbl, AtlasLoad_SceneCmn, AtlasUnloadNames_Title, AtlasUnloadNames_Maingame,
       AtlasUnloadNames_Battle, MenuHelpPageParam_Agent, MenuHelpPageParam_Arms, MenuHelpPageParam_Quest,
       Bundle_Animation, TutorialInfoObj_Labo, TutorialInfoObj_Quest, TutorialInfoObj_Battle, TipsTextTbl, LaboBgm,
       TeamBgm, SceneLoadingTextures)

UISkillParam SkillDef::GetSkillParam(SKILL_ID id, bool is_upgrade) {
    const List<UISkillParam>& table = Params::UICmn()->SkillParamTbl;
    // The id is the position in the table. With 100 rows, 99 gives the last one and 100 a blank
    // record, which still gets its id below. The result is a copy, so the changes that follow
    // don't reach the shared table.
    UISkillParam skill = static_cast<int>(id) < table.Count() ? table[static_cast<std::size_t>(id)] : UISkillParam();
    // Only this kind of upgrade changes the turns: 5 turns with an _upgrade_num of 2 become 3. For
    // other kinds the number is left for the caller to read.
    if (is_upgrade && skill._upgrade_kind == SKILL_UPGRADE_KIND::SUB_SKILL_TURN)
        skill._require_turn -= skill._upgrade_num;
    // Only _desc goes through FillNumbers; _desc_stepup and the remaining texts leave here as the
    // table has them.
    skill._desc = FillNumbers(skill._desc);
    skill.SkillId = id;
    skill.IsUpgrade = is_upgrade;
    return skill;
}

namespace NimbrelDef {

namespace {

// Copies the matching rows in table order. The table pointer is followed at once, so it must be
// set; no match gives an empty list.
template <class Table, class Wanted>
List<typename Table::Param> RowsOf(const Ptr<const Table>& table, const Wanted& wanted) {
    List<typename Table::Param> rows;
    std::copy_if(table->param.begin(), table->param.end(), std::back_inserter(rows), wanted);
    return rows;
}

// The list must not be empty, as there would be no element to refer to. The reference points into
// the list, so a caller with a temporary or local list has to copy the element before that list is
// gone.
template <class T>
const T& ByChance(const List<T>& list) {
    return list[Random::Range(0, list.Count())];
}

}  // namespace

List<serif_tblRow> GetSerif(const std::string& keyword) {
    // The last words of a key may say more than there are lines for.
    for (std::string key = keyword; !key.empty(); key.resize(key.rfind('_') == key.npos ? 0 : key.rfind('_'))) {
        // The longest key with lines wins. For A_B_C the loop tries A_B_C, then A_B, then A; with
        // no underscore left, the key becomes empty and the loop ends.
        const auto lines = RowsOf(Params::UICmn()->Serif_Tbl, [&](const auto& row) { return row._serif_key == key; });
        if (!lines.empty()) return lines;
    }
    // Made from the full keyword, not from the shortened key, so the text shows exactly what was
    // asked for. Thanks to this line the list is never empty, which GetSerifOne relies on.
    serif_tblRow line;
    line._serif_key = line._serif_text = keyword;
    line._font_size = 28;
    return {line};
}
// The temporary list lives until the return value has been copied out of it.
serif_tblRow GetSerifOne(const std::string& keyword) { return ByChance(GetSerif(keyword)); }

// A film needs a number other than 0, a movie and a banner; a row without one of them is passed
// over.
List<Pv_Master_TblRow> GetPvList() {
    return RowsOf(Params::UICmn()->Pv_Tbl,
                  [](const auto& row) { return row._pv_id != 0 && !row._movie.empty() && !row._banner.empty(); });
}

List<Tips_Text_TblRow> GetTipsList(TIPS_PLACE place) {
    // The table keeps the place as a plain int, hence the cast.
    return RowsOf(Params::UICmn()->TipsTextTbl, [&](const auto& row) { return row._place == static_cast<int>(place); });
}
std::optional<Tips_Text_TblRow> GetTips(TIPS_PLACE place, const List<std::string>& exclude_list) {
    List<Tips_Text_TblRow> tips = GetTipsList(place);
    // Works on the copied rows, so an excluded tip is gone for this call only. Paths have to match
    // exactly.
    std::erase_if(tips, [&](const auto& row) { return exclude_list.Contains(row._path); });
    // The test for empty has to come before the draw, which needs at least one row.
    return tips.empty() ? std::nullopt : std::optional(ByChance(tips));
}

const login_chara_tblRow* GetLoginChara(DateTime now) {
    List<const login_chara_tblRow*> there;
    for (const login_chara_tblRow& row : Params::UICmn()->LoginChara_Tbl->param) {
        // A date that can't be parsed, such as an empty one, leaves that side of the period open;
        // with neither date the row fits at any time.
        const std::optional<DateTime> start = DateTime::Parse(row._start), end = DateTime::Parse(row._end);
        // Both ends count: with an end of 12:00:00, a call at exactly 12:00:00 still finds the
        // row. Rows with an agent id of 0 are skipped.
        if (row._agent_id != 0 && (!start || *start <= now) && (!end || now <= *end)) there.push_back(&row);
    }
    // The list holds pointers to rows of the shared table, so the result outlives this function
    // but not the table.
    return there.empty() ? nullptr : ByChance(there);
}

}  // namespace NimbrelDef

}  // namespace zel
