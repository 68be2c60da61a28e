/*
 * Checks battle rules on records that are filled by hand, so no battle has to run. IsClear is
 * driven by a table: one set of facts about a battle is judged against many missions, both as won
 * and as lost. The BattleDef rules for damage rates and serum panels are called directly, and that
 * test loads Params first because its expected rate is read from them.
 */
#include "battle/records/battle_rules.h"
#include "data/defs/enums/agent.h"
#include "data/defs/enums/quest.h"

#include <gtest/gtest.h>

#include "battle/records/battle_counts.h"
#include "battle/records/battle_setting.h"
#include "battle/records/compute_result.h"
#include "data/defs/enemy_id.h"
#include "data/defs/enums/stage.h"
#include "data/defs/params.h"
#include "data/defs/params/battle.h"
#include "data/defs/reward.h"

namespace zel {
namespace {

TEST(BattleRules, MissionsCountWhatTheBattleDid) {
    using KIND = CHALLENGE_MISSION_KIND;
    BattleActualParam actual;
    // The limit includes its own turn: 10 turns meet a target of 10 and miss 9. A target of -1 is
    // not taken as "no limit" and fails too.
    actual._clear_turn = 10;
    actual._hungry_count = 1;
    actual._poison_count = 1;
    actual._skill_use_count = 3;
    // JACK_AFTER also fulfils a mission against JACK, while KING, who is not in the list, stays
    // unfulfilled. These kills count in a lost battle as well.
    actual._boss_kills = {ENEMY_ID::PERCY, ENEMY_ID::JACK_AFTER};
    actual._agent_type = AGENT_TYPE::ATTACK;
    actual._stage_agent_type = AGENT_TYPE::TECHNICAL;  // weak to it
    const struct {
        KIND kind;
        int target;
        bool won, lost;
    } cases[] = {{KIND::TURN_CLEAR, 10, true, false},
                 {KIND::TURN_CLEAR, 9, false, false},
                 {KIND::TURN_CLEAR, -1, false, false},
                 {KIND::SKILL_COUNT, 3, true, true},
                 {KIND::NO_SKILL, 0, false, false},
                 {KIND::NO_CONTINUE, 0, true, false},
                 {KIND::NO_HUNGRY, 0, false, false},
                 {KIND::ONCE_HUNGRY, 0, true, true},
                 {KIND::NO_ABNORMAL_STATUS, 0, false, false},
                 {KIND::TARGET_BOSS_KILL, static_cast<int>(ENEMY_ID::PERCY), true, true},
                 {KIND::TARGET_BOSS_KILL, static_cast<int>(ENEMY_ID::JACK), true, true},
                 {KIND::TARGET_BOSS_KILL, static_cast<int>(ENEMY_ID::KING), false, false},
                 {KIND::TYPE_AGENT, 0, true, false},
                 {KIND::TYPE_AGENT, 1, false, false},
                 {KIND::NO_ADV_TYPE_AGENT, -1, false, false},
                 {KIND::FIRST_CLEAR, -1, true, false},
                 {KIND::NONE, 0, false, false}};
    for (const auto& each : cases) {
        ChallengeMissionDataSet mission;
        mission._kind = each.kind;
        mission.SetCondition(each.target);
        EXPECT_EQ(IsClear(mission, actual, true), each.won) << EnumText(each.kind) << " " << each.target;
        EXPECT_EQ(IsClear(mission, actual, false), each.lost) << EnumText(each.kind) << " " << each.target;
    }
}

TEST(BattleRules, ExplosionsAndSerumFollowTheRecords) {
    Params::LoadAtStart();
    Params::LoadFromPacks();
    BattleIconComputeResult bomb;
    bomb._IsExplosive = true;
    // The explosive flag brings the normal weakness bonus here; a target of type NONE stays at a
    // rate of 1.
    EXPECT_FLOAT_EQ(BattleDef::GetWeakDmgRate(AGENT_TYPE::ATTACK, AGENT_TYPE::DEFENSE, &bomb),
                    1 + Params::Battle()->TypeNormalWeakDmgMulRate);
    EXPECT_EQ(BattleDef::GetWeakDmgRate(AGENT_TYPE::ATTACK, AGENT_TYPE::NONE, &bomb), 1);

    BattleSetting setting;
    EXPECT_TRUE(BattleDef::CheckSerumPanel(setting, {{STAGE_TRAP::ATELIER}}));
    // The boss alone changes nothing: its id counts once m_IsBigBossStage is set, and then no trap
    // is needed.
    setting.m_BigBossEnemyId = ENEMY_ID::MARIRIEL_A;
    EXPECT_FALSE(BattleDef::CheckSerumPanel(setting, {{STAGE_TRAP::ROCK}}));
    setting.m_IsBigBossStage = true;
    EXPECT_TRUE(BattleDef::CheckSerumPanel(setting, {}));
    setting.m_BigBossEnemyId = ENEMY_ID::GOLIATH;
    EXPECT_FALSE(BattleDef::CheckSerumPanel(setting, {}));
}

}  // namespace
}  // namespace zel
