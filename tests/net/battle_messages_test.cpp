// What battles report, from records with the fields that theirs have.
#include <gmock/gmock.h>

#include "data/defs/enums/agent.h"
#include "engine/record/fields.h"
#include "net/messages/battle.h"
#include "net/messages/request.h"
#include "net/records/big_boss.h"
#include "net/records/sent.h"

namespace zel {

// The messages read their fields from whatever type they are given, so a few numbers are enough
// and no battle has to run. The defaults change nothing: no points, no added rate, and a score
// multiplied by 1. Each test sets only what it is about.
struct Fighter {
    int _add_event_point_bonus = 0, _add_event_point_bonus_2 = 0, _add_event_point_bonus_3 = 0;
    float _add_team_point_rate = 0, _get_score_mul_rate = 1;
    bool _is_helper = false, _is_sample = false, _is_team = false;
    AGENT_ID _agent_id{1};
};
struct Battle {
    RECORD(Battle)
    int m_Score = 900;
    std::string m_BigBossBattleId = "B1", m_BigBossEnemyStatusKey = "key", m_BigBossLastLogId;
    bool m_BigBossBattleIsRescue = false, m_IsEventScoreBonusAgents = true;
    int m_QuestEventID = 9, m_QuestStageID = 901, m_BigBossAddMyDmg = 30, m_BigBossAddMyScore = 7;
    List<EntityBigBossAddDmg> m_BigBossAddMyDmgList;
    float m_ScoreBonus = 1, m_ScoreBonusTotal = 1.5f, m_TeamHelperScoreBonus = 0.25f;
    // These are factors, of which the part above 1 is added to the score: 2 adds 1, and 1.25 adds
    // 0.25.
    float m_MainBonusAgentScoreBonusRate = 2, m_SubBonusAgentScoreBonusRate = 1.5f,
          m_HelperMainBonusAgentScoreBonusRate = 3, m_HelperSubBonusAgentScoreBonusRate = 1.25f;
    // Agent 1 is in both lists, yet counts only as a main one: it adds 1, not 1.5.
    List<AGENT_ID> m_EventMainBonusAgents{AGENT_ID{1}}, m_EventBonusAgents{AGENT_ID{1}, AGENT_ID{2}};
    List<Ptr<Fighter>> m_SetPlParams;
};
// Just these two are written as JSON, in this order, so a further one would change the text
// expected for setting_data.
FIELDS(Battle, m_Score, m_QuestEventID)

namespace {

struct Boss {
    ENEMY_ID _id{};
    int _lv = 5, _hp = 0, _hp_max = 1000, _big_boss_state = 2, _big_boss_state_num = 3, _big_boss_stun = 4,
        _rest_skill_turn = 1;
};

// The fighter returned is the one in the battle's list, so what a test sets on it afterwards
// counts.
Ptr<Fighter> Add(Battle& battle, AGENT_ID id) {
    battle.m_SetPlParams.push_back(Make<Fighter>());
    battle.m_SetPlParams.back()->_agent_id = id;
    return battle.m_SetPlParams.back();
}

TEST(BattleMessagesTest, AResultTellsTheBattleAndWhatWasDoneToTheBoss) {
    EntityAgent agent;
    agent.id = AGENT_ID(3);
    agent.gun0_id = 3001;
    Battle battle;
    // Without a boss there is no setBigBossBattle. The cast is needed because a bare nullptr
    // doesn't tell the type of the boss.
    const JsonReqBattleResult plain(battle, agent, static_cast<const Boss*>(nullptr), false);
    const auto sent = *FromJson<Texts>(plain.chunks.At("battleResult")->data);
    EXPECT_EQ(sent.At("setting_data"), R"({"m_Score":900,"m_QuestEventID":9})");
    // The status is JSON kept as text within JSON, so it is read a second time.
    const auto status = *FromJson<Texts>(sent.At("status_data"));
    EXPECT_EQ(status.Count(), 51);
    EXPECT_EQ(status.At("id"), "3");
    EXPECT_EQ(status.At("gun0_id"), "3001");
    EXPECT_FALSE(plain.chunks.At("setBigBossBattle"));

    // This damage already counts as added: it is part of the total, but isn't sent again.
    battle.m_BigBossAddMyDmgList = {{.dmg = 20, .ticks = 1, .is_added = true}};
    for (const std::array<int, 3>& bonus : {std::array{5, 0, 0}, std::array{2, 3, 0}, std::array{0, 0, 4}}) {
        const auto fighter = Add(battle, AGENT_ID(7));
        fighter->_add_event_point_bonus = bonus[0];
        fighter->_add_event_point_bonus_2 = bonus[1];
        fighter->_add_event_point_bonus_3 = bonus[2];
    }
    const Boss boss;
    const JsonReqBattleResult won(battle, agent, &boss, true);
    EXPECT_EQ(won.chunks.At("setBigBossBattle")->url, "BigBossBattles/setMyBattle");
    const auto data = *FromJson<EntityBigBossData>(won.chunks.At("setBigBossBattle")->data);
    EXPECT_EQ(data.status, 1);
    // The boss has 0 of 1000 left, so the whole 1000 is reported.
    EXPECT_EQ(data.dmg, 1000);
    EXPECT_EQ(data.add_dmg_total, 20);
    // The fighters give 5, 3 and 4. The second one's 2 and 3 don't add up, or the sum would be 14.
    EXPECT_EQ(data.add_event_point_bonus, 12);
    EXPECT_EQ(data.score_bonus_total, "1.5");
    EXPECT_FALSE(won.chunks.At("updateAddDmg"));  // the server has it all

    battle.m_BigBossBattleIsRescue = true;
    battle.m_BigBossAddMyDmgList.push_back({.dmg = 30, .ticks = 2});
    const JsonReqBattleResult more(battle, agent, &boss, false);
    EXPECT_EQ(more.chunks.At("setBigBossBattle")->url, "BigBossBattles/setRescueBattle");
    // Of the two entries only the 30 is listed, as the 20 was added before.
    EXPECT_EQ(FromJson<Texts>(more.chunks.At("updateAddDmg")->data)->At("dmg_list"),
              R"([{"dmg":30,"ticks":2,"is_added":false,"is_sended":false}])");
}

TEST(BattleMessagesTest, AgentsOfAnEventRaiseTheScore) {
    Battle battle;
    Add(battle, AGENT_ID(1))->_get_score_mul_rate = 1.5f;  // 1 and 0.5
    Add(battle, AGENT_ID(2));                              // 0.5
    // Agent 1 as a helper would add 2 by its factor of 3, but adds nothing outside the team.
    Add(battle, AGENT_ID(1))->_is_helper = true;           // no member of the team
    // Its factor of 1.25 adds 0.25, and m_TeamHelperScoreBonus brings another 0.25.
    const auto member = Add(battle, AGENT_ID(2));          // 0.25
    member->_is_helper = member->_is_team = true;
    EXPECT_FLOAT_EQ(ScoreBonusTotal(battle), 1 + 1 + 0.5f + 0.5f + 0.25f + 0.25f);
    battle.m_IsEventScoreBonusAgents = false;
    // What doesn't depend on the event remains: the base of 1, the 0.5 from the first fighter's
    // own rate and the 0.25 for the helper in the team.
    EXPECT_FLOAT_EQ(ScoreBonusTotal(battle), 1 + 0.5f + 0.25f);
    // The 1.75 is the total just worked out, not the 1.5 that the battle began with. Unlike a
    // result, this request has its chunk even when the list is empty.
    EXPECT_THAT(JsonReqBattleBigBossAddDmg(battle).chunks.At("updateAddDmg")->data,
                testing::HasSubstr(R"("dmg_list":"[]","score_bonus_total":"1.75")"));
}

TEST(BattleMessagesTest, HelpersHaveTheirTypeBehindTheirNumber) {
    EntityAgent agent;
    agent.id = AGENT_ID(3);
    const JsonReqUpdateHelperStatus request({agent, AGENT_TYPE::SPECIAL}, {});
    const auto sent = *FromJson<Texts>(request.chunks.At("updateHelperStatus")->data);
    // The first 3 is the agent's number, the second comes from SPECIAL. Only the beginning is
    // compared, as the order is what matters.
    EXPECT_TRUE(sent.At("helper_1").starts_with(R"({"id":"3","type":"3","lv":"0")"));
    // A helper who isn't there is still sent, as an empty object.
    EXPECT_EQ(sent.At("helper_2"), "{}");
}

}  // namespace
}  // namespace zel
