/*
 * Describes the answers about battles field by field and builds the requests that take more than a
 * row. An agent is flattened to texts in one place, for several requests. For a battle's result,
 * the constructor in the header calls either addBoss or addNoBoss, and both fill the same two
 * chunk keys. Damage is filtered on the way out, so the caller's list stays as it was.
 */
#include "net/messages/battle.h"

#include "net/messages/request.h"
#include "net/records/account.h"
#include "net/records/big_boss.h"
#include "net/records/sent.h"

namespace zel {

FIELDS(JsonResChunkBattleResult, status, incentives, next_mark, incentives_monthly, next_mark_monthly, team_incentives,
       team_next_mark, current_score, current_score_monthly, current_team_score, personal_team_score, event_point_id,
       event_acc_point, event_current_point, event_get_point, event_bonus_rate, event_bonus_text, event_mark_incentives,
       event_next_mark, incentive_vote_ticket, friend_num, friend_max, is_friend_max, is_helper_friend_max,
       valid_request_friend, helper_agent_id, helper_agent_id_2, friend_get_coin, friend_good_num, ooparts_attack_exp,
       ooparts_defense_exp, ooparts_technical_exp, ooparts_special_exp, artifact_attack_exp, artifact_defense_exp,
       artifact_technical_exp, artifact_special_exp, camp_training_1_exp, camp_training_2_exp, camp_training_3_exp,
       camp_training_4_exp, camp_training_5_exp, camp_training_6_exp, camp_training_7_exp, camp_training_8_exp,
       camp_training_9_exp, camp_training_10_exp, camp_training_11_exp, camp_training_12_exp, guerrilla_battle)
FIELDS(JsonResChunkBigBossGetNewBattleLog, battle_id, entry_count, last_log_id, battle_log, end_date)
FIELDS(JsonResChunkBigBossHalfwayBattle, entry_count, last_log_id, battle_log)
FIELDS(JsonDataBigBossQuickAttack, damage, friend_num, friend_max, is_friend_max, is_helper_friend_max,
       valid_request_friend, friend_get_coin, friend_good_num, helper_agent_id, helper_agent_id_2)

Texts StatusTexts(const EntityAgent& agent) {
    // A round trip through JSON turns the record into keys with texts, so no second list of the
    // agent's fields has to be kept here.
    Texts texts;
    ReadJson(ToJson(agent), texts);
    return texts;
}

List<EntityBigBossAddDmg> DamageArg::Unconfirmed(const List<EntityBigBossAddDmg>& all) {
    // Of 50 already added, 0 not added and 30 not added, only the 30 is kept. Entries are copied
    // in their old order.
    List<EntityBigBossAddDmg> open;
    for (const EntityBigBossAddDmg& dmg : all)
        if (!dmg.is_added && dmg.dmg > 0) open.push_back(dmg);
    return open;
}

void JsonReqBattleResult::addNoBoss() {
    AddNothing("setBigBossBattle");
    AddNothing("updateAddDmg");
}
void JsonReqBattleResult::addBoss(const EntityBigBossData& boss, bool is_rescue,
                                  const List<EntityBigBossAddDmg>& damage, float score_bonus_total) {
    // Only the action depends on whose battle it is; the chunk's key is the same.
    JsonReqChunk chunk(is_rescue ? "BigBossBattles/setRescueBattle" : "BigBossBattles/setMyBattle");
    chunk.SetData(boss);
    Add("setBigBossBattle", chunk);
    // With nothing open, the key is marked as nothing. Otherwise a whole SendBigBossDmg is built
    // just to take its chunk, which is there because its constructor has added it; its DamageArg
    // filters the full list again.
    if (DamageArg::Unconfirmed(damage).empty())
        AddNothing("updateAddDmg");
    else
        Add("updateAddDmg", *SendBigBossDmg(boss.battle_id, damage, score_bonus_total).chunks.At("updateAddDmg"));
}

JsonReqRegistScoreRanking::JsonReqRegistScoreRanking(const std::string& ranking_key, int score, int floor, int turn,
                                                     const EntityAgent& agent) {
    Texts texts{
        {"ranking_key", ranking_key}, {"score", AsText(score)}, {"floor", AsText(floor)}, {"turn", AsText(turn)}};
    // The agent's texts lie beside the score here, not nested under status_data as StatusArg does
    // it.
    for (const auto& [key, value] : StatusTexts(agent)) texts.Add(key, value);
    Add("registRanking", {"ScoreRankings/registScore", texts});
}

}  // namespace zel
