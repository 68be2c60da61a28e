/*
 * Lists the fields of the big boss records, from one entry of the battle log up to the result,
 * which nests the battle, the points, the scores and the rewards as records of their own.
 */
#include "net/records/big_boss.h"

#include "data/defs/enemy_id.h"
#include "net/records/account.h"

namespace zel {

// Each list names members that the struct of the same name declares in the header, so a member
// that is renamed or removed there must be changed here too. Some of the records point to
// EntityIncentive, which the header only declares; account.h brings its full definition.
FIELDS(EntityBigBossBattleLog, log_id, user_id, type, dmg, nickname, agent, time)
FIELDS(EntityBigBossBattleMember, user_id, nickname, dmg, evaluation_score, agent, agent_2, is_friend, good_count,
       is_evaluation)
FIELDS(EntityBigBossData, battle_id, user_id, owner_name, event_id, pop_event_id, stage_id, is_ex_mode, is_ex2_mode,
       enemy_id, bigboss_status_key, bigboss_notype, lv, hp, hp_max, dmg, add_dmg, state, state_num, stun,
       rest_skill_turn, entry_count, attack_count, status, score, is_owner, is_entry, is_friend, is_team, is_rescue,
       is_timeout, is_rescue_friend, is_rescue_team, is_rescue_other, is_sent_friend, is_sent_team, rescue_disable,
       once_battle, last_log_id, end_date, valid_rescue_time, add_dmg_total, score_bonus_total, add_event_point_bonus,
       add_team_point_rate, is_skip)
FIELDS(EntityBigBossGetEventPoint, event_point_id, event_acc_point, event_current_point, event_step_point,
       event_get_point, event_bonus_rate, event_bonus_text, event_mark_incentives, event_next_mark)
FIELDS(EntityBigBossGetIncentive, type, kind, data, count)
FIELDS(EntityScoreResult, incentives, next_mark, incentives_monthly, next_mark_monthly, team_incentives, team_next_mark,
       current_score, current_score_monthly, current_team_score, personal_team_score)
FIELDS(EntityBigBossResult, battle_data, get_incentive, event_point, mvp_1, mvp_2, score_data, is_viewed, friend_num,
       friend_max, is_friend_max, is_guerrilla, is_agent_rapture, is_team_rapture, is_neo_rapture, good_mvp_1,
       good_mvp_2, entry_status)

}  // namespace zel
