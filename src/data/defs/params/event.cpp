/*
 * Holds the field lists of the event parameter records, and no logic of its own. Each list opens
 * with a record type and goes on with the names of its members, so a member renamed in the type
 * has to be renamed here too. QuestBaseEventParam carries the general part, such as the event id,
 * the bonus agents and the score rates, while the lists for single kinds of event add what is
 * particular to them. EventCmnParam comes last and gathers the kinds, from CharaEventParams to
 * FortressEventParams.
 */
#include "data/defs/params/event.h"

#include "data/defs/enemy_id.h"
#include "data/defs/enums/agent.h"
#include "data/defs/enums/atlas.h"
#include "data/defs/enums/campaign.h"
#include "data/defs/enums/enemy.h"
#include "data/defs/enums/quest.h"
#include "data/defs/names/bgm_name.h"
#include "engine/record/fields.h"

namespace zel {

// None of these names comes back in a list below, so an event id or a score rate has one place to
// look. The lists for single kinds do repeat names among themselves: the pickup text, background
// group and asset, _bgm and the campaign pair stand in all of them but QuestGuerrillaEventParam,
// which is mostly big boss ids. An edit meant for several kinds therefore has to be made in each
// list. The overlap is not complete: _is_stage_base_bg is listed for Chara, Point, Bond and
// Fortress, but not for BigBoss or Refine.
FIELDS(QuestBaseEventParam, _name, _event_id, _tower_position, _agent_id, _exchange_select_agent_id,
       _add_main_bonus_agent_list, _bonus_agent_list, _main_bonus_camp_list, _bonus_camp_list,
       _main_agent_friendship_num_mul_rate, _sub_agent_friendship_num_mul_rate, _is_bonus_agent_score,
       _main_agent_score_mul_rate, _sub_agent_score_mul_rate, _helper_main_agent_score_mul_rate,
       _helper_sub_agent_score_mul_rate, _is_bigboss_notype, _is_generic_enemy, _enemy_skin,
       _is_high_type_generic_skill, _is_minor_type_mul_rate, _minor_type_strong_dmg_mul_rate,
       _minor_type_weak_dmg_mul_rate, _minor_type_etc_dmg_mul_rate, _is_progress_to_hard, _is_progress_to_very_hard,
       _is_half_session, _is_half_exchange, _is_disp_agent_face, _set_camp_cat)
FIELDS(QuestCharaEventParam, _is_ooparts_strengthen, _is_artifact_strengthen, _is_camp_training_strengthen,
       _pickup_effect_text, _is_stage_base_bg, _bg_group_name, _bg_asset_name, _bgm, _campaign_kind, _campaign_num,
       _share_novel, _share_novel_title, _premise_agent, _premise_lock_message, _restart_clear_history,
       _restart_acv_transfer, _valid_hard, _valid_challenge_mission, _first_open_areas)
FIELDS(QuestPointEventParam, _main_agent_bonus_text, _sub_agent_bonus_text, _pickup_effect_text, _step_novel_ids,
       _is_stage_base_bg, _bg_group_name, _bg_asset_name, _bgm, _campaign_kind, _campaign_num, _share_novel,
       _share_novel_title, _history_novel_ids, _point_name, _point_icon_atlas, _point_icon_name, _is_ranking,
       _mark_lv_name, _show_only_last_mark, _last_mark_incentive_text)
FIELDS(QuestBigBossEventParam, _pickup_effect_text, _step_novel_ids, _bg_group_name, _bg_asset_name, _bgm,
       _campaign_kind, _campaign_num, _big_boss_id, _big_boss_type, _point_name, _point_icon_atlas, _point_icon_name,
       _rescue_disable, _premise_agent, _premise_lock_message, _once_battle, _only_camps)
FIELDS(QuestGuerrillaEventParam, _extream_target_big_boss_id, _agent_rapture_big_boss_id,
       _add_agent_rapture_big_boss_ids, _team_rapture_big_boss_id, _add_team_rapture_big_boss_ids,
       _solo_rapture_big_boss_id, _neo_rapture_big_boss_id, _is_alignment_fortress)
FIELDS(QuestBondEventParam, _main_bonus_agent_atk_rate, _sub_bonus_agent_atk_rate, _pickup_effect_text,
       _is_stage_base_bg, _bg_group_name, _bg_asset_name, _bgm, _campaign_kind, _campaign_num, _premise_agent,
       _premise_lock_message)
FIELDS(QuestRefineEventParam, _main_bonus_agent_atk_rate, _main_bonus_agent_dmgcut_rate, _sub_bonus_agent_atk_rate,
       _sub_bonus_agent_dmgcut_rate, _pickup_effect_text, _bg_group_name, _bg_asset_name, _bgm, _campaign_kind,
       _campaign_num)
FIELDS(QuestFortressEventParam, _main_agent_bonus_text, _sub_agent_bonus_text, _pickup_effect_text, _step_novel_ids,
       _is_stage_base_bg, _bg_group_name, _bg_asset_name, _bgm, _campaign_kind, _campaign_num, _point_name,
       _point_icon_atlas, _point_icon_name, _is_ranking, _mark_lv_name, _show_only_last_mark, _last_mark_incentive_text,
       _team_ranking_incentive_type, _only_camps)
FIELDS(EventCmnParam, CharaEventParams, PointEventParams, BigBossEventParams, GuerrillaEventParams, BondEventParams,
       RefineEventParams, AncientEventParams, FortressEventParams)

}  // namespace zel
