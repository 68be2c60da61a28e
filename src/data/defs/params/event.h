// Events, one record each.
#pragma once

#include "data/defs/enums/atlas.h"
#include "engine/record/table.h"

namespace zel {

// These enums are declared with int as their fixed type, so the records can hold them by value and
// start them at 0 without knowing their enumerators. UICMN_ATLAS differs: defaults further down
// name one of its enumerators, so its header has to be included.
enum class AGENT_CAMP : int;
enum class AGENT_TYPE : int;
enum class BGM_NAME : int;
enum class CAMPAIGN_KIND : int;
enum class ENEMY_ID : int;
enum class ENEMY_SKIN : int;
enum class EX_TOWER_POSITION : int;
NUMBER_ID(AGENT_ID);

// The common part of the event records, and also a complete record by itself, since
// AncientEventParams stores it directly. A field or default changed here changes for every kind of
// event.
struct QuestBaseEventParam {
    RECORD(QuestBaseEventParam)
    std::string _name;
    int _event_id = 0;
    EX_TOWER_POSITION _tower_position{};
    AGENT_ID _agent_id{}, _exchange_select_agent_id{};
    std::string _add_main_bonus_agent_list, _bonus_agent_list, _main_bonus_camp_list, _bonus_camp_list;
    // These factors start at 1, which leaves a multiplied number as it is. The minor type rates
    // below start at 0 instead, next to a flag that starts false.
    float _main_agent_friendship_num_mul_rate = 1, _sub_agent_friendship_num_mul_rate = 1;
    bool _is_bonus_agent_score = false;
    float _main_agent_score_mul_rate = 1, _sub_agent_score_mul_rate = 1, _helper_main_agent_score_mul_rate = 1,
          _helper_sub_agent_score_mul_rate = 1;
    bool _is_bigboss_notype = false, _is_generic_enemy = false;
    ENEMY_SKIN _enemy_skin{};
    bool _is_high_type_generic_skill = false, _is_minor_type_mul_rate = false;
    float _minor_type_strong_dmg_mul_rate = 0, _minor_type_weak_dmg_mul_rate = 0, _minor_type_etc_dmg_mul_rate = 0;
    // _is_disp_agent_face is the one flag of this struct that starts true, so data has to say
    // false to turn it off.
    bool _is_progress_to_hard = false, _is_progress_to_very_hard = false, _is_half_session = false,
         _is_half_exchange = false, _is_disp_agent_face = true;
    int _set_camp_cat = 0;
};

// The base is named twice, after the colon for the language and in RECORD for the record system;
// keep the two the same.
struct QuestCharaEventParam : QuestBaseEventParam {
    RECORD(QuestCharaEventParam, QuestBaseEventParam)
    bool _is_ooparts_strengthen = false, _is_artifact_strengthen = false, _is_camp_training_strengthen = false;
    std::string _pickup_effect_text;
    bool _is_stage_base_bg = false;
    std::string _bg_group_name, _bg_asset_name;
    BGM_NAME _bgm{};
    CAMPAIGN_KIND _campaign_kind{};
    int _campaign_num = 0, _share_novel = 0;
    std::string _share_novel_title;
    AGENT_ID _premise_agent{};
    std::string _premise_lock_message;
    bool _restart_clear_history = false, _restart_acv_transfer = false, _valid_hard = false,
         _valid_challenge_mission = false, _first_open_areas = false;
};

// Many fields have the same names as in QuestCharaEventParam but are separate members, so a change
// to their type or default has to be made in each struct.
struct QuestPointEventParam : QuestBaseEventParam {
    RECORD(QuestPointEventParam, QuestBaseEventParam)
    std::string _main_agent_bonus_text, _sub_agent_bonus_text, _pickup_effect_text;
    List<int> _step_novel_ids;
    bool _is_stage_base_bg = false;
    std::string _bg_group_name, _bg_asset_name;
    BGM_NAME _bgm{};
    CAMPAIGN_KIND _campaign_kind{};
    int _campaign_num = 0, _share_novel = 0;
    std::string _share_novel_title;
    List<int> _history_novel_ids;
    std::string _point_name;
    // Starts at a named atlas, not at the zero value that the other enums here get, so a record
    // that gives just an icon name still has an atlas.
    UICMN_ATLAS _point_icon_atlas = UICMN_ATLAS::UICMN_04;
    std::string _point_icon_name;
    // Starts true, as in QuestFortressEventParam; an event without it has to say so.
    bool _is_ranking = true;
    std::string _mark_lv_name;
    bool _show_only_last_mark = false;
    std::string _last_mark_incentive_text;
};

struct QuestBigBossEventParam : QuestBaseEventParam {
    RECORD(QuestBigBossEventParam, QuestBaseEventParam)
    std::string _pickup_effect_text;
    List<int> _step_novel_ids;
    std::string _bg_group_name, _bg_asset_name;
    BGM_NAME _bgm{};
    CAMPAIGN_KIND _campaign_kind{};
    int _campaign_num = 0;
    ENEMY_ID _big_boss_id{};
    int _big_boss_type = 0;
    std::string _point_name;
    UICMN_ATLAS _point_icon_atlas = UICMN_ATLAS::UICMN_04;
    std::string _point_icon_name;
    bool _rescue_disable = false;
    AGENT_ID _premise_agent{};
    std::string _premise_lock_message;
    bool _once_battle = false;
    List<AGENT_CAMP> _only_camps;
};

// Builds on the big boss record, not directly on the base, so a guerrilla event also carries
// _big_boss_id, _only_camps and the other fields from there.
struct QuestGuerrillaEventParam : QuestBigBossEventParam {
    RECORD(QuestGuerrillaEventParam, QuestBigBossEventParam)
    ENEMY_ID _extream_target_big_boss_id{}, _agent_rapture_big_boss_id{};
    // Separate from the single id above it. Nothing here merges the two, so code that needs all
    // the ids has to read both.
    List<ENEMY_ID> _add_agent_rapture_big_boss_ids;
    ENEMY_ID _team_rapture_big_boss_id{};
    List<ENEMY_ID> _add_team_rapture_big_boss_ids;
    ENEMY_ID _solo_rapture_big_boss_id{}, _neo_rapture_big_boss_id{};
    bool _is_alignment_fortress = false;
};

struct QuestBondEventParam : QuestBaseEventParam {
    RECORD(QuestBondEventParam, QuestBaseEventParam)
    float _main_bonus_agent_atk_rate = 0, _sub_bonus_agent_atk_rate = 0;
    std::string _pickup_effect_text;
    bool _is_stage_base_bg = false;
    std::string _bg_group_name, _bg_asset_name;
    BGM_NAME _bgm{};
    CAMPAIGN_KIND _campaign_kind{};
    int _campaign_num = 0;
    AGENT_ID _premise_agent{};
    std::string _premise_lock_message;
};

// The bonus rates here and in QuestBondEventParam start at 0, unlike the score factors of the
// base, which start at 1. Moving a default from one group to the other would change what an
// omitted value gives.
struct QuestRefineEventParam : QuestBaseEventParam {
    RECORD(QuestRefineEventParam, QuestBaseEventParam)
    float _main_bonus_agent_atk_rate = 0, _main_bonus_agent_dmgcut_rate = 0, _sub_bonus_agent_atk_rate = 0,
          _sub_bonus_agent_dmgcut_rate = 0;
    std::string _pickup_effect_text, _bg_group_name, _bg_asset_name;
    BGM_NAME _bgm{};
    CAMPAIGN_KIND _campaign_kind{};
    int _campaign_num = 0;
};

// Shares most field names with QuestPointEventParam without deriving from it, so code written for
// point events can't take this record.
struct QuestFortressEventParam : QuestBaseEventParam {
    RECORD(QuestFortressEventParam, QuestBaseEventParam)
    std::string _main_agent_bonus_text, _sub_agent_bonus_text, _pickup_effect_text;
    List<int> _step_novel_ids;
    bool _is_stage_base_bg = false;
    std::string _bg_group_name, _bg_asset_name;
    BGM_NAME _bgm{};
    CAMPAIGN_KIND _campaign_kind{};
    int _campaign_num = 0;
    std::string _point_name;
    UICMN_ATLAS _point_icon_atlas = UICMN_ATLAS::UICMN_04;
    std::string _point_icon_name;
    bool _is_ranking = true;
    std::string _mark_lv_name;
    bool _show_only_last_mark = false;
    std::string _last_mark_incentive_text;
    AGENT_TYPE _team_ranking_incentive_type{};
    List<AGENT_CAMP> _only_camps;
};

// One list for each kind, holding the records by value in their exact type. A single list of the
// base type would cut off the fields that the derived structs add.
struct EventCmnParam {
    RECORD(EventCmnParam)
    List<QuestCharaEventParam> CharaEventParams;
    List<QuestPointEventParam> PointEventParams;
    List<QuestBigBossEventParam> BigBossEventParams;
    List<QuestGuerrillaEventParam> GuerrillaEventParams;
    List<QuestBondEventParam> BondEventParams;
    List<QuestRefineEventParam> RefineEventParams;
    List<QuestBaseEventParam> AncientEventParams;
    List<QuestFortressEventParam> FortressEventParams;
};

namespace Params {
// Being inline, this is one variable for the whole program, however many sources include the
// header.
inline Ptr<const EventCmnParam> s_Event;
// Hands out the pointer by const reference: callers can neither replace the record nor change it,
// and a kept reference shows whatever s_Event holds at that moment.
inline const Ptr<const EventCmnParam>& Event() { return s_Event; }
}  // namespace Params

}  // namespace zel
