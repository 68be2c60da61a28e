/*
 * Describes the answers about big bosses and builds the entry of a new battle of one's own. The
 * constructor fills an EntityBigBossData and sends it as the data of its only chunk; fields that
 * it doesn't set keep the record's defaults.
 */
#include "net/messages/big_boss.h"

#include "net/messages/request.h"
#include "net/records/big_boss.h"

namespace zel {

FIELDS(JsonResChunkGetBigBossBattleFromId, battle_data, battle_log)
FIELDS(JsonResChunkGetBigBossBattleMember, member_list, friend_num, friend_max, is_friend_max)
FIELDS(JsonResChunkGetBigBossRescueList, battle_list, entry_count, rescue_entry_max)
FIELDS(JsonResGetBigBossRescueList, getRescueList, checkRescueStatus)

JsonReqSetBigBossMyEntry::JsonReqSetBigBossMyEntry(int event_id, int stage_id, bool is_ex_mode, bool is_ex2_mode,
                                                   ENEMY_ID em_id, int lv, int hp_max, int skill_turn,
                                                   const std::string& bigboss_status_key, bool bigboss_notype,
                                                   bool is_skip) {
    EntityBigBossData boss;
    boss.event_id = event_id;
    boss.stage_id = stage_id;
    boss.is_ex_mode = is_ex_mode;
    boss.is_ex2_mode = is_ex2_mode;
    boss.enemy_id = em_id;
    boss.lv = lv;
    // A new battle begins at full health, so both come from hp_max; dmg isn't touched.
    boss.hp = boss.hp_max = hp_max;
    boss.rest_skill_turn = skill_turn;
    boss.bigboss_status_key = bigboss_status_key;
    boss.bigboss_notype = bigboss_notype;
    boss.is_skip = is_skip;
    JsonReqChunk chunk("BigBossBattles/entryMyBattle");
    chunk.SetData(boss);
    Add("entryMyBattle", chunk);
}

}  // namespace zel
