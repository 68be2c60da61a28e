// What battles report. The records of battles (`setting`, the boss, the agents) are read by the names of their fields:
// battles know messages, not the other way round.
#pragma once

#include "data/defs/tables/enemies.h"
#include "net/messages/big_boss.h"
#include "net/messages/request.h"
#include "net/records/big_boss.h"
#include "net/records/sent.h"

namespace zel {

// Builds the requests a battle sends while it runs and when it ends, and gives the shapes of their
// answers. The setting and the boss come in as template parameters, so any type with the fields
// read here will do. BigBossState turns the boss into a record, BigBossResult adds the player's
// share, and JsonReqBattleResult sends that together with the battle's own result. StatusArg,
// DamageArg and HelperArg each pack a whole record or list into one text of JSON under a single
// key.
enum class AGENT_TYPE : int;

struct EntityIncentive;

// An agent's strength and equipment, as texts.
Texts StatusTexts(const EntityAgent& agent);
// Has both Put and Write because it serves both forms: JsonReqBigBossQuickAttack sends texts,
// JsonReqBattleResult a record. Either way status_data is a text that itself holds JSON.
struct StatusArg {
    using Type = EntityAgent;
    static void Put(Texts& texts, const EntityAgent& agent) { texts.Add("status_data", ToJson(StatusTexts(agent))); }
    static void Write(JsonWriter& out, const EntityAgent& agent) {
        Arg<"status_data">::Write(out, ToJson(StatusTexts(agent)));
    }
};

// Damage that the server has not confirmed yet.
struct DamageArg {
    using Type = List<EntityBigBossAddDmg>;
    // Gives copies, so the caller's list keeps its confirmed entries, which BigBossResult still
    // needs for its total.
    static List<EntityBigBossAddDmg> Unconfirmed(const List<EntityBigBossAddDmg>& all);
    // The filter sits here so that a SendBigBossDmg leaves out confirmed damage no matter who
    // builds it; with nothing open, an empty list is sent.
    static void Put(Texts& texts, const List<EntityBigBossAddDmg>& all) {
        texts.Add("dmg_list", ToJson(Unconfirmed(all)));
    }
};
using SendBigBossDmg =
    Command<"updateAddDmg", "BigBossBattles/updateAddDmg", BattleArg, DamageArg, Arg<"score_bonus_total", float>>;

// How the boss stands now.
template <class Boss>
EntityBigBossData BigBossState(const Boss& boss) {
    EntityBigBossData data;
    data.enemy_id = boss._id;
    data.lv = boss._lv;
    data.hp = boss._hp;
    data.hp_max = boss._hp_max;
    // Health lost in all, not the player's own share: with 1000 at most and 250 left, dmg is 750.
    // The player's share goes into add_dmg in BigBossResult.
    data.dmg = boss._hp_max - boss._hp;
    data.state = static_cast<int>(boss._big_boss_state);
    data.state_num = boss._big_boss_state_num;
    data.stun = boss._big_boss_stun;
    data.rest_skill_turn = boss._rest_skill_turn;
    data.status = boss._hp == 0;
    return data;
}

// The same, and what the player has done.
template <class Setting, class Boss>
EntityBigBossData BigBossResult(const Setting& setting, const Boss& boss, bool is_skip) {
    EntityBigBossData data = BigBossState(boss);
    data.battle_id = setting.m_BigBossBattleId;
    data.event_id = setting.m_QuestEventID;
    data.stage_id = setting.m_QuestStageID;
    data.bigboss_status_key = setting.m_BigBossEnemyStatusKey;
    data.add_dmg = setting.m_BigBossAddMyDmg;
    data.score = setting.m_BigBossAddMyScore;
    data.score_bonus_total = AsText(setting.m_ScoreBonusTotal);
    // The whole list counts, confirmed or not, unlike in DamageArg: entries of 50 confirmed and 30
    // open add 80.
    for (const EntityBigBossAddDmg& dmg : setting.m_BigBossAddMyDmgList) data.add_dmg_total += dmg.dmg;
    int first = 0, second = 0, third = 0;  // the best of each kind
    // Each kind takes its best agent, and the three bests are then added: agents with 10, 0, 5 and
    // 20, 3, 0 give 20 + 3 + 5 = 28. As the bests start at 0, a negative bonus can't lower the
    // sum.
    for (const auto& agent : setting.m_SetPlParams) {
        first = std::max(first, agent->_add_event_point_bonus);
        second = std::max(second, agent->_add_event_point_bonus_2);
        third = std::max(third, agent->_add_event_point_bonus_3);
        // The team's rate is the highest one found, not a sum.
        data.add_team_point_rate = std::max(data.add_team_point_rate, agent->_add_team_point_rate);
    }
    data.add_event_point_bonus = first + second + third;
    data.is_skip = is_skip;
    return data;
}

// By how much the score of a battle that goes on is multiplied.
template <class Setting>
float ScoreBonusTotal(const Setting& setting) {
    // Rates are multipliers, and what each has above 1 is added, not multiplied: a base of 1 with
    // one agent at 1.5 and another at 1.2 gives 1.7, where multiplying would give 1.8.
    float total = setting.m_ScoreBonus;
    for (const auto& agent : setting.m_SetPlParams) {
        const bool lent = agent->_is_helper || agent->_is_sample;
        // A lent agent, that is a helper or a sample, counts only if it is marked as team. With
        // the event's flag off this loop adds nothing, but the steps after it still count.
        if (!setting.m_IsEventScoreBonusAgents || (lent && !agent->_is_team)) continue;
        // The main list is asked first, so an agent on both lists gets the main rate alone.
        if (setting.m_EventMainBonusAgents.Contains(agent->_agent_id))
            total += (lent ? setting.m_HelperMainBonusAgentScoreBonusRate : setting.m_MainBonusAgentScoreBonusRate) - 1;
        else if (setting.m_EventBonusAgents.Contains(agent->_agent_id))
            total += (lent ? setting.m_HelperSubBonusAgentScoreBonusRate : setting.m_SubBonusAgentScoreBonusRate) - 1;
    }
    // Added as it stands, without taking off 1, so here 0 means no bonus.
    total += setting.m_TeamHelperScoreBonus;
    // Here only helpers are left out; samples count, and neither the event's flag nor its lists
    // matter.
    for (const auto& agent : setting.m_SetPlParams)
        if (!agent->_is_helper) total += agent->_get_score_mul_rate - 1;
    return total;
}

// Carries three chunks: the base adds battleResult first, then the body adds setBigBossBattle and
// updateAddDmg, filled or marked as nothing.
struct JsonReqBattleResult : RecordCommand<"battleResult", "Battles/battleResult", Arg<"setting_data">, StatusArg> {
    // Boss is deduced from the pointer, so a caller without a boss must pass a null pointer of a
    // concrete boss type; a bare nullptr doesn't compile.
    template <class Setting, class Boss>
    JsonReqBattleResult(const Setting& setting, const EntityAgent& agent, const Boss* big_boss_param, bool is_skip)
        : CommandIn(zel::ToJson(setting, JsonForm::Saved), agent) {
        if (big_boss_param)
            addBoss(BigBossResult(setting, *big_boss_param, is_skip), setting.m_BigBossBattleIsRescue,
                    setting.m_BigBossAddMyDmgList, setting.m_ScoreBonusTotal);
        else
            addNoBoss();
    }

  private:
    void addNoBoss();
    void addBoss(const EntityBigBossData& boss, bool is_rescue, const List<EntityBigBossAddDmg>& damage,
                 float score_bonus_total);
};

// While the battle goes on: the player's damage there, the others' back.
struct JsonReqBattleBigBossAddDmg : SendBigBossDmg {
    // Works the bonus out afresh from the agents, while JsonReqBattleResult sends the stored
    // m_ScoreBonusTotal.
    template <class Setting>
    explicit JsonReqBattleBigBossAddDmg(const Setting& setting)
        : CommandIn(setting.m_BigBossBattleId, setting.m_BigBossAddMyDmgList, ScoreBonusTotal(setting)) {}
};
struct JsonReqBattleBigBossGetNewBattleLog
    : Command<"updateBigBossNewLog", "BigBossBattles/getNewBattleLog", BattleArg, Arg<"last_check_log_id">> {
    template <class Setting>
    explicit JsonReqBattleBigBossGetNewBattleLog(const Setting& setting)
        : CommandIn(setting.m_BigBossBattleId, setting.m_BigBossLastLogId) {}
};
// Reports m_BigBossAddMyDmg as one number, not the list of entries that JsonReqBattleBigBossAddDmg
// sends, and names the last log entry in the same chunk.
struct JsonReqBattleBigBossHalfwayBattle : Command<"updateBigBossBattle", "BigBossBattles/updateHalfwayBattle",
                                                   BattleArg, Arg<"add_dmg", int>, Arg<"last_check_log_id">> {
    template <class Setting>
    explicit JsonReqBattleBigBossHalfwayBattle(const Setting& setting)
        : CommandIn(setting.m_BigBossBattleId, setting.m_BigBossAddMyDmg, setting.m_BigBossLastLogId) {}
};
struct JsonReqSetBigBossEventData : SendRecord<"setBigBossBattle", "Battles/setBigBossBattle", EntityBigBossData> {
    template <class Boss>
    JsonReqSetBigBossEventData(int event_id, int stage_id, const Boss& big_boss_param)
        : SendRecord([&] {
              // The base needs a finished record when it is constructed, so a lambda builds it
              // first. There is no setting here, hence none of the player's part that
              // BigBossResult would add.
              EntityBigBossData data = BigBossState(big_boss_param);
              data.event_id = event_id;
              data.stage_id = stage_id;
              return data;
          }()) {}
};
// A rescue that is worked out at once, without a battle.
struct JsonReqBigBossQuickAttack
    : Command<"quickAttack", "BigBossBattles/quickAttack", Arg<"setting_data">, StatusArg, Arg<"em_data">> {
    template <class Setting>
    JsonReqBigBossQuickAttack(const Setting& setting, const EntityAgent& agent, const Big_Boss_ParamRow& em_param)
        : CommandIn(zel::ToJson(setting, JsonForm::Saved), agent, zel::ToJson(em_param, JsonForm::Saved)) {}
};

// A tower's ranking.
struct JsonReqRegistScoreRanking : JsonReqBase {
    JsonReqRegistScoreRanking(const std::string& ranking_key, int score, int floor, int turn, const EntityAgent& agent);
};

// The two agents that others may borrow; without an id it is none.
template <Literal kKey>
struct HelperArg {
    using Type = std::pair<EntityAgent, AGENT_TYPE>;
    static void Put(Texts& texts, const Type& helper) {
        // Stays empty for an agent without an id, and still goes out under its key, so the request
        // names both helpers even if one is none.
        Texts status;
        if (helper.first.id != AGENT_ID{})
            for (const auto& [key, value] : StatusTexts(helper.first)) {
                status.Add(key, value);
                if (key == "id") status.Add("type", AsText(helper.second));
            }
        texts.Add(kKey.text, ToJson(status));
    }
};
using JsonReqUpdateHelperStatus =
    Command<"updateHelperStatus", "Friends/updateHelperStatus2", HelperArg<"helper_1">, HelperArg<"helper_2">>;

struct JsonResChunkBattleResult {
    RECORD(JsonResChunkBattleResult)
    std::string status;
    List<Ptr<EntityIncentive>> incentives;
    int next_mark = 0;
    List<Ptr<EntityIncentive>> incentives_monthly;
    int next_mark_monthly = 0;
    List<Ptr<EntityIncentive>> team_incentives;
    int team_next_mark = 0, current_score = 0, current_score_monthly = 0, current_team_score = 0,
        personal_team_score = 0, event_point_id = 0, event_acc_point = 0, event_current_point = 0, event_get_point = 0;
    float event_bonus_rate = 0;
    std::string event_bonus_text;
    List<Ptr<EntityIncentive>> event_mark_incentives;
    int event_next_mark = 0, incentive_vote_ticket = 0, friend_num = 0, friend_max = 0;
    bool is_friend_max = false, is_helper_friend_max = false, valid_request_friend = false;
    // Each camp_training counter is a field of its own, listed by name; a thirteenth needs a
    // member here and its name in FIELDS in battle.cpp.
    int helper_agent_id = 0, helper_agent_id_2 = 0, friend_get_coin = 0, friend_good_num = 0, ooparts_attack_exp = 0,
        ooparts_defense_exp = 0, ooparts_technical_exp = 0, ooparts_special_exp = 0, artifact_attack_exp = 0,
        artifact_defense_exp = 0, artifact_technical_exp = 0, artifact_special_exp = 0, camp_training_1_exp = 0,
        camp_training_2_exp = 0, camp_training_3_exp = 0, camp_training_4_exp = 0, camp_training_5_exp = 0,
        camp_training_6_exp = 0, camp_training_7_exp = 0, camp_training_8_exp = 0, camp_training_9_exp = 0,
        camp_training_10_exp = 0, camp_training_11_exp = 0, camp_training_12_exp = 0;
    Ptr<EntityBigBossData> guerrilla_battle;  // that has appeared
};
struct JsonResChunkBigBossGetNewBattleLog {
    RECORD(JsonResChunkBigBossGetNewBattleLog)
    std::string battle_id;
    int entry_count = 0;
    std::string last_log_id;
    List<Ptr<EntityBigBossBattleLog>> battle_log;
    DateTime end_date;  // its finder may have ended it early; older servers don't tell
};
struct JsonResChunkBigBossHalfwayBattle {
    RECORD(JsonResChunkBigBossHalfwayBattle)
    int entry_count = 0;
    std::string last_log_id;
    List<Ptr<EntityBigBossBattleLog>> battle_log;
};
// Repeats the friend and helper fields of JsonResChunkBattleResult, since a quick attack sends no
// battleResult whose answer could bring them.
struct JsonDataBigBossQuickAttack {
    RECORD(JsonDataBigBossQuickAttack)
    int damage = 0, friend_num = 0, friend_max = 0;
    bool is_friend_max = false, is_helper_friend_max = false, valid_request_friend = false;
    int friend_get_coin = 0, friend_good_num = 0, helper_agent_id = 0, helper_agent_id_2 = 0;
};
// Each reads one chunk by the name of its member, so JsonResBattleResult holds battleResult alone,
// though its request carries three chunks.
ANSWER(JsonResBattleResult, Ptr<JsonResChunkBattleResult>, battleResult)
ANSWER(JsonResBattleBigBossAddDmg, List<std::int64_t>, updateAddDmg)  // the moments of what was added
ANSWER(JsonResBattleBigBossGetNewBattleLog, Ptr<JsonResChunkBigBossGetNewBattleLog>, updateBigBossNewLog)
ANSWER(JsonResBigBossHalfwayBattle, Ptr<JsonResChunkBigBossHalfwayBattle>, updateBigBossBattle)
ANSWER(JsonResSetBigBossEventData, std::string, setBigBossBattle)
ANSWER(JsonResBigBossQuickAttack, Ptr<JsonDataBigBossQuickAttack>, quickAttack)
ANSWER(JsonResChunkRegistScoreRanking, std::string, result)
ANSWER(JsonResUpdateHelperStatus, std::string, updateHelperStatus)

}  // namespace zel
