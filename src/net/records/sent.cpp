/*
 * Lists by name the fields of the records that the client makes, with no logic of its own.
 */
#include "net/records/sent.h"

namespace zel {

// Each name has to be a member of its struct in sent.h; a member missing from its list stays
// unknown to whatever walks the list.
FIELDS(EntityAcvData, acv_type, acv_key, data_key, step, incentive_kind, incentive_data, incentive_count)
FIELDS(EntityAgent, id, lv, grow, aptitude, friendship_lv, add_hp, add_attack, add_durability, power, gun0_id, gun0_lv,
       gun0_grow, gun0_match_rank, gun1_id, gun1_lv, gun1_grow, gun1_match_rank, gun2_id, gun2_lv, gun2_grow,
       gun2_match_rank, armor0_id, armor0_lv, armor0_grow, armor0_match_rank, armor1_id, armor1_lv, armor1_grow,
       armor1_match_rank, armor2_id, armor2_lv, armor2_grow, armor2_match_rank, tank0_id, tank0_lv, tank0_grow,
       tank0_match_rank, tank1_id, tank1_lv, tank1_grow, tank1_match_rank, tank2_id, tank2_lv, tank2_grow,
       tank2_match_rank, acc0_id, acc0_match_rank, acc1_id, acc1_match_rank, acc2_id, acc2_match_rank)
FIELDS(EntityBigBossAddDmg, dmg, ticks, is_added, is_sended)

}  // namespace zel
