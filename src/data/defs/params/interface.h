// Texts, icons and tables of the screens.
#pragma once

#include "data/defs/params/skill_text.h"
#include "engine/record/table.h"

namespace zel {

// A fixed underlying type lets the records store these enums by value here; code that needs the
// enumerators includes their own headers.
enum class BGM_NAME : int;
enum class BIG_BOSS_TYPE : int;
enum class ENEMY_ID : int;
enum class ICON_ATLAS : int;
enum class SKILL_ID : int;
enum class STATUS_CONDITION_ICON_ATLAS : int;
enum class TIPS_PLACE : int;
NUMBER_ID(EFFECT_NO);

// Declarations are enough in this header, because the record holds the tables through Ptr and the
// row types appear only in function declarations. Code that reads a row or calls a function
// returning rows needs the full definitions.
struct EmParamSkin_Tbl;
struct Pv_Master_Tbl;
struct Pv_Master_TblRow;
struct Tips_Text_Tbl;
struct Tips_Text_TblRow;
struct accessory_master_tbl;
struct agent_aptitude_tbl;
struct agent_comment_tbl;
struct agent_evolution_tbl;
struct agent_exp_tbl;
struct agent_friendship_tbl;
struct agent_growth_tbl;
struct armor_master_tbl;
struct arms_exp_tbl;
struct artifact_master_tbl;
struct camp_cat_evolution_tbl;
struct camp_training_master_tbl;
struct gun_master_tbl;
struct item_explanation_tbl;
struct login_chara_tbl;
struct login_chara_tblRow;
struct ooparts_master_tbl;
struct personal_master_tbl;
struct serif_tbl;
struct serif_tblRow;
struct tank_master_tbl;
struct team_lv_tbl;
struct team_rank_incentive_tbl;

// Row type of several enemy tables in UICmnParam, from EmParamTbl to the generic bosses, so a new
// field shows up in all of them.
struct UIEnemyParam {
    RECORD(UIEnemyParam)
    int _no = 0;
    std::string _name, _desc, _icon_name;
    bool _secret = false;
    ENEMY_ID _generic_en_id{};
    BIG_BOSS_TYPE _big_boss_type{};
    int _big_boss_type_multi = 0;
};

// Adds no fields, but is a type of its own: EmGenericParamTbl and EmSkinGenericParamTbl hold it,
// while the generic boss tables hold plain UIEnemyParam.
struct UIEnemyGenericParam : UIEnemyParam {
    RECORD(UIEnemyGenericParam, UIEnemyParam)
};

struct UIEnemyConditionParam {
    RECORD(UIEnemyConditionParam)
    std::string _name, _icon_name;
    STATUS_CONDITION_ICON_ATLAS _icon_atlas{};
};

// In spite of the name, _argument_keys holds numbers and not texts.
struct UIEnemySkillParam {
    RECORD(UIEnemySkillParam)
    std::string _name, _desc;
    List<float> _argument_keys;
};

struct UIHelpPageParam {
    RECORD(UIHelpPageParam)
    std::string _heading, _description;
    std::string _picture;  // ui/common/help_picture.h tells how it is written
};

struct UIHelpTreeParam {
    RECORD(UIHelpTreeParam)
    std::string _name;
    // All three start at 0, so an omitted number can't be told from a written 0.
    int _index = 0, _left = 0, _right = 0;
};

// Has the same fields as UIMapStatusParam. Their atlas is an ICON_ATLAS, while the condition
// records use STATUS_CONDITION_ICON_ATLAS; the two are scoped enums, so one can't be assigned to
// the other by mistake.
struct UIIconStatusParam {
    RECORD(UIIconStatusParam)
    std::string _name, _icon_name;
    ICON_ATLAS _icon_atlas{};
    std::string _desc;
};

// Same fields as UIUpgradeParam, yet unrelated as a type, so the lists LvUpParamTbl and UgParamTbl
// can't be swapped unnoticed.
struct UILevelUpParam {
    RECORD(UILevelUpParam)
    std::string _title, _desc, _iconSpriteName;
};

struct UIMapStatusParam {
    RECORD(UIMapStatusParam)
    std::string _name, _icon_name;
    ICON_ATLAS _icon_atlas{};
    std::string _desc;
};

// One row type for the whole family of panel tables, OriginalPanelParamTbl and those named alike;
// the tables differ in their rows, not in their fields.
struct UIOriginalPanelParam {
    RECORD(UIOriginalPanelParam)
    std::string _name, _desc;
    float _rate = 0, _rate_2 = 0;
    bool _is_gun = false, _is_sword = false, _is_thrust = false, _is_hammer = false, _is_gun_claw = false,
         _is_spear = false;
    // Holds a value of BIG_BOSS_TYPE, not a yes or no as the prefix suggests. A scoped enum can't
    // be tested like a bool; compare it with an enumerator.
    BIG_BOSS_TYPE _is_big_boss_type{};
};

struct UIOriginalShellPanelParam {
    RECORD(UIOriginalShellPanelParam)
    std::string _name, _desc;
    float _rate = 0;
    bool _is_original = false;
};

// Compared with UIEnemyConditionParam this also has _is_useful and a description, so the two lists
// of conditions need separate code.
struct UIPlayerConditionParam {
    RECORD(UIPlayerConditionParam)
    std::string _name, _icon_name;
    STATUS_CONDITION_ICON_ATLAS _icon_atlas{};
    bool _is_useful = false;
    std::string _desc;
};

// UITeamRaptureSpParam and UITerrainConditionParam repeat these four fields. They share no base,
// so a change to one doesn't reach the others.
struct UIStageSpEnvParam {
    RECORD(UIStageSpEnvParam)
    std::string _name, _icon_name;
    STATUS_CONDITION_ICON_ATLAS _icon_atlas{};
    std::string _desc;
};

struct UITeamRaptureSpParam {
    RECORD(UITeamRaptureSpParam)
    std::string _name, _icon_name;
    STATUS_CONDITION_ICON_ATLAS _icon_atlas{};
    std::string _desc;
};

struct UITerrainConditionParam {
    RECORD(UITerrainConditionParam)
    std::string _name, _icon_name;
    STATUS_CONDITION_ICON_ATLAS _icon_atlas{};
    std::string _desc;
};

struct UIUpgradeParam {
    RECORD(UIUpgradeParam)
    std::string _title, _desc, _iconSpriteName;
};

// One record that holds all the shared data of the screens. Short settings and lists are stored
// directly, the big master tables through Ptr. A new member also has to be named in the long field
// list in interface.cpp, which ties the members to the record system.
struct UICmnParam {
    RECORD(UICmnParam)
    Color Color_LabelDefault, Color_LabelDefault2;
    AssetName Font_Default;
    EFFECT_NO TapEffect_No{}, DragEffect_No{};
    List<std::string> DifficultyStrTbl;
    // Four single numbers, whereas the similarly numbered members on the next line are each a
    // whole list.
    float AgentArmsMatchRate = 0, AgentArmsMatchRate_1 = 0, AgentArmsMatchRate_2 = 0, AgentArmsMatchRate_3 = 0;
    List<float> ShinsoRitsudoRate_1, ShinsoRitsudoRate_2, ShinsoRitsudoRate_3, ShinsoRitsudoRate_4;
    int AgentScrewMaxParam = 0, AgentScrewUpNum_1 = 0, AgentScrewUpNum_2 = 0, AgentScrewUpNum_3 = 0,
        AgentScrewUpNum_4 = 0;
    float AgentInheritRate = 0;
    int AgentSampleLevel = 0, AgentSampleGrow = 0, AgentSampleArmsGrow = 0;
    TableList<UIEnemyParam> EmParamTbl, EmNormalRankParamTbl, EmNormalMuRankParamTbl, EmHighTypeParamTbl,
        EmSkinHighTypeParamTbl;
    List<UIEnemyGenericParam> EmGenericParamTbl;
    TableList<UIEnemyParam> EmGenericBossParamTbl;
    List<UIEnemyGenericParam> EmSkinGenericParamTbl;
    TableList<UIEnemyParam> EmSkinGenericBossParamTbl;
    // Points to a const table, as do the other Ptr members below; the rows can be read through it
    // but not changed.
    Ptr<const EmParamSkin_Tbl> EmParamSkinTbl;
    List<AssetName> KindIconAtlas, EmIconAtlas, StatusIconAtlas;
    List<UILevelUpParam> LvUpParamTbl;
    List<UIUpgradeParam> UgParamTbl;
    // GetSkillParam uses the skill id as the position, so the order of the rows matters. A row
    // inserted at position 10 would move the old row 10 to 11, and each later id would get its
    // neighbour's text.
    TableList<UISkillParam> SkillParamTbl;
    TableList<UIEnemySkillParam> EnemySkillParamTbl;
    // Both tables use the same row type, so the compiler won't notice if one is passed for the
    // other; the same goes for the terrain tables below.
    List<UITeamRaptureSpParam> TeamRaptureSpParamTbl, TeamRaptureBarrierParamTbl;
    List<UIStageSpEnvParam> StageSpEnvParamTbl;
    List<UITerrainConditionParam> TerrainConditionParamTbl, SubTerrainConditionParamTbl;
    TableList<UIPlayerConditionParam> PlayerConditionParamTb;
    TableList<UIEnemyConditionParam> EnemyConditionParamTb;
    TableList<UIMapStatusParam> MapStatusParamTbl, MapSurviveParamTbl;
    TableList<UIIconStatusParam> IconStatusParamTbl;
    List<UIOriginalShellPanelParam> OriginalShellPanelParamTbl;
    TableList<UIOriginalPanelParam> OriginalPanelParamTbl, OriginalChocoPanelParamTbl, OriginalKoranRepairPanelParamTbl,
        OriginalKaleHeartPanelParamTbl, OriginalMargueriteRepairPanelParamTbl, OriginalMintHammerPanelParamTbl,
        OriginalRindoPanelParamTbl, OriginalMadcornHeartPanelParamTbl, OriginalDimitriEnergyPanelParamTbl,
        OriginalViolaPanelParamTbl, OriginalBoroniaPanelParamTbl;
    Ptr<const item_explanation_tbl> ItemExplanationTbl;
    List<AssetName> AgentCircleAtlases, AgentSquareAtlases, AgentNoBgAtlases, AgentNameAtlases, ItemAtlases,
        ItemNoBgAtlases, CampCatAtlases;
    Ptr<const gun_master_tbl> GunMasterTbl;
    Ptr<const armor_master_tbl> ArmorMasterTbl;
    Ptr<const tank_master_tbl> TankMasterTbl;
    Ptr<const accessory_master_tbl> AccessoryMasterTbl;
    Ptr<const arms_exp_tbl> ArmsExpTbl;
    Ptr<const personal_master_tbl> PersonalMasterTbl;
    Ptr<const ooparts_master_tbl> OopartsMasterTbl;
    Ptr<const artifact_master_tbl> ArtifactMasterTbl;
    Ptr<const camp_training_master_tbl> CampTrainingMasterTbl;
    // One table for each of four suffixes; the evolution tables below follow the same split, so a
    // new suffix would need a member in both groups.
    Ptr<const agent_growth_tbl> AgentGrowthTbl_Attack, AgentGrowthTbl_Defense, AgentGrowthTbl_Technical,
        AgentGrowthTbl_Special;
    Ptr<const agent_exp_tbl> AgentExpTbl;
    Ptr<const agent_evolution_tbl> AgentEvolutionTbl_Attack, AgentEvolutionTbl_Defense, AgentEvolutionTbl_Technical,
        AgentEvolutionTbl_Special;
    Ptr<const agent_comment_tbl> Agent_Comment_Tbl;
    Ptr<const agent_aptitude_tbl> AgentAptitudeTbl;
    Ptr<const agent_friendship_tbl> AgentFriendshipTbl;
    Ptr<const camp_cat_evolution_tbl> CampCatEvolutionTbl;
    // Several rows may share one key; GetSerif returns them all and GetSerifOne draws among them.
    Ptr<const serif_tbl> Serif_Tbl;
    Ptr<const Pv_Master_Tbl> Pv_Tbl;
    // GetLoginChara returns a pointer into this table, so the caller must not keep it longer than
    // the table exists.
    Ptr<const login_chara_tbl> LoginChara_Tbl;
    Color Color_AgentUnlockIdlePic;
    List<AssetName> AgentDisplayParts;
    Ptr<const team_lv_tbl> TeamLvTbl;
    Ptr<const team_rank_incentive_tbl> TeamRankIncentiveTbl;
    Color Color_SkillIconDisable;
    List<std::string> NumericSprite_ColorNameTbl, AtlasLoad_SceneCmn, AtlasUnloadNames_Title, AtlasUnloadNames_Maingame,
        AtlasUnloadNames_Battle;
    // The three menus have a list each, all of the same page type.
    List<UIHelpPageParam> MenuHelpPageParam_Agent, MenuHelpPageParam_Arms, MenuHelpPageParam_Quest;
    Dictionary<std::string, std::string> Bundle_Animation;
    List<AssetName> TutorialInfoObj_Labo, TutorialInfoObj_Quest, TutorialInfoObj_Battle;
    Ptr<const Tips_Text_Tbl> TipsTextTbl;
    BGM_NAME LaboBgm{}, TeamBgm{};
    List<std::string> SceneLoadingTextures;
};

namespace SkillDef {
// Returns a copy that the caller may change freely. An id past the end of the table gives a blank
// record with SkillId and IsUpgrade set, not an error.
UISkillParam GetSkillParam(SKILL_ID id, bool is_upgrade);
}

namespace NimbrelDef {
// What is said for a key. Without such lines the key itself is the line.
List<serif_tblRow> GetSerif(const std::string& keyword);
serif_tblRow GetSerifOne(const std::string& keyword);  // one of them by chance

// Films that the album can show; one by its number, or null.
List<Pv_Master_TblRow> GetPvList();

// Keeps the order of the table; the list is empty when the place has no tips.
List<Tips_Text_TblRow> GetTipsList(TIPS_PLACE place);
// One of them by chance, without the pages named; nothing when none is left.
std::optional<Tips_Text_TblRow> GetTips(TIPS_PLACE place, const List<std::string>& exclude_list = {});

// Who hands over the login bonus at that time, by chance; null when nobody does.
const login_chara_tblRow* GetLoginChara(DateTime now);
}  // namespace NimbrelDef

namespace Params {
// Has to be assigned before the functions declared above are called, since they follow it without
// asking whether it is set.
inline Ptr<const UICmnParam> s_UICmn;
// Returns a reference to the pointer itself, so a kept reference shows the record that is current
// when it is read.
inline const Ptr<const UICmnParam>& UICmn() { return s_UICmn; }
}  // namespace Params

}  // namespace zel
