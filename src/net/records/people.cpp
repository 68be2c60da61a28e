/*
 * Lists the fields of the records about other players: friends, helpers, the agents they lend, and
 * teams with their members, requests, chat and standing; there is no logic here.
 */
#include "net/records/people.h"

#include "data/defs/enums/agent.h"

namespace zel {

// The names must match the members declared in the header. EntityOnlineAgentStatus holds its
// equipment flat instead of in nested records: guns, armor and tanks each have slots 0 to 2 with
// id, lv, grow and match_rank, while the acc slots have only id and match_rank. A further slot
// therefore means a full set of new names in the list and the struct, and code can't walk the
// slots by index.
FIELDS(EntityFriend, user_id, name, agent_id, agent_id_2, power, is_new, gift_next_date, is_gift_wait,
       is_gift_today_over, is_gift_requested, is_gift_received, is_requested, good_count, last_login)
FIELDS(EntityHelper, id, grow, lv, power)
FIELDS(EntityOtherAgentTeam, team_id, team_name, team_rank)
FIELDS(EntityOnlineAgentStatus, user_id, nickname, team, is_friend, is_team, call_limit, helper_idx, id, type, lv, grow,
       aptitude, friendship_lv, add_hp, add_attack, add_durability, power, gun0_id, gun0_lv, gun0_grow, gun0_match_rank,
       gun1_id, gun1_lv, gun1_grow, gun1_match_rank, gun2_id, gun2_lv, gun2_grow, gun2_match_rank, armor0_id, armor0_lv,
       armor0_grow, armor0_match_rank, armor1_id, armor1_lv, armor1_grow, armor1_match_rank, armor2_id, armor2_lv,
       armor2_grow, armor2_match_rank, tank0_id, tank0_lv, tank0_grow, tank0_match_rank, tank1_id, tank1_lv, tank1_grow,
       tank1_match_rank, tank2_id, tank2_lv, tank2_grow, tank2_match_rank, acc0_id, acc1_id, acc2_id, acc0_match_rank,
       acc1_match_rank, acc2_match_rank)
FIELDS(EntitySkill, id, nm, user_level, skill_point, type, value)
FIELDS(EntityTeam, team_id, team_name, team_rank, agent_id, owner_id, owner_name, owner_code, policy_type,
       approval_type, recruit, recruit_time, member_count, member_max, message, lv, exp, ranking, prev_ranking,
       ranking_point, personal_point, pass_point, is_owner, is_sub_owner, is_requested, request_count, chat_updated,
       rank_changed, ranking_incentive, first_view, has_request_entry, has_new_chat)
FIELDS(EntityTeamChatLog, log_id, log_type, team_id, user_id, agent_id, nickname, post, created, message)
FIELDS(EntityTeamInfo, is_lock, lock_time, limit_time, current_term, term_start, term_end, team_point_current,
       team_point_max)
FIELDS(EntityTeamMember, user_id, name, agent_id, agent_id_2, good_count, is_owner, is_sub_owner, point, sort,
       login_diff)
FIELDS(EntityTeamRequest, user_id, name, agent_id, agent_id_2, power, good_count, last_login)

}  // namespace zel
