/*
 * Checks the panel of a big boss: its life, turn counters, mood gauge, guard, pose and conditions,
 * and the room that the board makes for it. The fixture creates the boss through the enemy manager
 * and the panel from its template; Open then ties the two together. After that the tests change
 * the boss's record and call the matching update, since the panel doesn't follow the record by
 * itself. Gauges, poses and places move over time and are read after some frames.
 */
#include "battle/ui/boss_status.h"

#include <gtest/gtest.h>

#include "../shown_board.h"
#include "battle/model/enemy.h"
#include "battle/records/enemy_param.h"
#include "data/defs/enemy_id.h"
#include "data/defs/enums/enemy.h"
#include "data/player/data_store.h"
#include "engine/draw/screen.h"
#include "net/connection/sys_net.h"

namespace zel {
namespace {

class BossStatusTest : public ShownBoardTest {
  protected:
    BossStatusTest() {
        EnemyParam param;
        param._id = ENEMY_ID::GOLIATH;
        // The numbers are chosen so that the expected values come out even: life is counted
        // against 1000, and the skill needs 4 turns, of which 3 remain.
        param._hp = 900, param._hp_max = 1000;
        param._atk_turn = 2, param._skill_turn = 4;
        param._big_boss_up_gage = 20, param._big_boss_down_gage = 10;
        m_Boss = Battle().m_EnemyManager->CreateBigBoss(param, false);
        m_Boss->_Param->_rest_atk_turn = 2, m_Boss->_Param->_rest_skill_turn = 3;
        m_Panel = Instantiate(FindTemplate("Prefab/Battle/BigBoss"))->Get<BattleUIBossStatus>();
    }
    EnemyParam& Param() { return *m_Boss->_Param; }
    // Parts are reached by their path in the template, so renaming an object there breaks these
    // tests.
    Ref<SceneObject> Part(const char* path) const { return m_Panel->Host().FindChild(path); }
    std::string Text(const char* path) const { return Part(path)->Get<Label>()->text; }
    bool Shows(const char* path) const { return Part(path)->ActiveSelf(); }
    // Once the gauge has come to rest.
    float Filled(const char* path) const {
        for (int frame = 0; frame < 60; ++frame) World::Frame(1.0f / 60);
        return Part(path)->Get<Sprite>()->fill;
    }
    Ptr<Enemy> m_Boss;
    Ref<BattleUIBossStatus> m_Panel;
};

TEST_F(BossStatusTest, ShowsBlowsAndWaits) {
    m_Panel->ApplyHP(true);  // nobody is there yet
    m_Panel->Open(m_Boss);
    EXPECT_EQ(Text("Card/Life/Value"), "900");
    // A skill of 4 turns has 3 dots. With 3 turns left, 4 - 3 = 1 is lit; with 1 left, 4 - 1 = 3
    // are lit and the ready sign appears.
    EXPECT_EQ(Text("Card/Skill/Dots"), "●○○");
    EXPECT_FALSE(Shows("Card/Skill/Ready"));

    Param()._hp = 500;
    m_Panel->ApplyHP(true);
    EXPECT_EQ(Text("Card/Life/Value"), "500");
    EXPECT_FLOAT_EQ(Filled("Card/Life/Bar"), 0.5f);

    Param()._rest_atk_turn = Param()._rest_skill_turn = 1;
    m_Panel->UpdateEmParam();
    EXPECT_EQ(Text("Card/Turn/Number"), "1");
    EXPECT_EQ(Text("Card/Skill/Dots"), "●●●");
    EXPECT_TRUE(Shows("Card/Skill/Ready"));
}

TEST_F(BossStatusTest, DamageMakesItAngryAndThenBreaksIt) {
    // While calm the gauge fills with damage: 50 give 0.25, so it is full at 200. Once angry it
    // runs down instead: 25 leave 0.75, so it is empty at 100.
    Param()._big_boss_state_num = 50;
    m_Panel->Open(m_Boss);
    EXPECT_FLOAT_EQ(Filled("Card/Mood/Bar"), 0.25f);
    m_Boss->SetBigBossState(BIG_BOSS_STATE::ANGRY);
    Param()._big_boss_state_num = 25;
    m_Panel->ApplyState();
    EXPECT_TRUE(Shows("Card/Angry"));
    EXPECT_FLOAT_EQ(Filled("Card/Mood/Bar"), 0.75f);
    // Far more damage than the gauge holds stops at 0 and doesn't go below.
    Param()._big_boss_state_num = 5000;
    m_Panel->ApplyState();
    EXPECT_FLOAT_EQ(Filled("Card/Mood/Bar"), 0);
    m_Boss->SetBigBossState(BIG_BOSS_STATE::BREAK);
    m_Panel->ApplyState();
    EXPECT_TRUE(Shows("Card/Broken") && !Shows("Card/Angry"));

    // As long as there is armour, the guard gauge takes the place of the mood gauge and a shield
    // stands before the figure.
    Param()._durability = 30, Param()._durability_max = 100;
    m_Panel->ApplyState();
    EXPECT_TRUE(Shows("Card/Guard") && !Shows("Card/Mood"));
    EXPECT_EQ(Part("Figure/Shield")->Get<Sprite>()->sprite, "barrier_c");
}

TEST_F(BossStatusTest, LiesDownOnlyWhenItsFallIsShown) {
    m_Panel->Open(m_Boss);
    // Lets the given seconds pass and returns the picture then shown. With 0 no frame is run, so
    // the pose is read as it is.
    const auto pose = [this](float after) {
        for (; after > 0; after -= 1.0f / 60) World::Frame(1.0f / 60);
        return Part("Figure/Picture")->Get<Sprite>()->sprite;
    };
    EXPECT_EQ(pose(0), "idle");
    m_Panel->Flinch();
    EXPECT_EQ(pose(0.1f), "damage");
    EXPECT_EQ(pose(1), "idle");
    // Life at 0 doesn't change the pose by itself. A flinch then holds the damage pose even for 3
    // seconds, and only the pose set below leads on to lying down.
    Param()._hp = 0;
    m_Panel->ApplyState();
    EXPECT_EQ(pose(0.1f), "idle") << "the deadly blow may come after some that miss";
    m_Panel->Flinch();
    EXPECT_EQ(pose(3), "damage") << "others may have their turn before";
    m_Panel->SetPose(BIG_BOSS_POSE::DAMAGE);
    EXPECT_EQ(pose(0.1f), "damage");
    EXPECT_EQ(pose(1), "down");
}

TEST_F(BossStatusTest, TheBoardMakesRoomInTheWindowAsItIsByThen) {
    // The test needs a real window, as the layout depends on its shape. It stays hidden and is
    // closed again at the end.
    ASSERT_TRUE(Screen::Open({.title = "test", .width = 160, .height = 90, .hidden = true}));
    const Ref<SceneObject> stage = Instantiate(ReadTemplate("stage", R"({"name": "Stage", "children": [
        {"name": "Board"}, {"name": "Party"},
        {"name": "BigBoss", "template": "Prefab/Battle/BigBoss", "BattleUIBossStatus": {
            "m_Board": ["Board"], "m_Party": ["Party"], "m_Above": {"board": [200, 0], "scale": 0.8},
            "m_Beside": {"board": [200, 0], "scale": 0.8, "edge": 534, "size": 1.5}}}]})"));
    const auto places = [&](float after) {
        for (; after > 0; after -= 1.0f / 60) World::Frame(1.0f / 60);
        return std::pair(stage->FindChild("Board")->Position().x, stage->FindChild("Party")->Position().x);
    };
    stage->GetBelow<BattleUIBossStatus>()->Open(m_Boss);
    places(0.2f);
    // The window narrows 0.2 seconds after opening, while things are still moving. They have to
    // arrive at the places for the new shape, not at those chosen when the panel opened.
    Screen::Resize(120, 90);  // while it comes
    EXPECT_EQ(places(1), std::pair(200.0f, 0.0f));
    Screen::Resize(160, 90);
    // Once the boss is there, a change of shape takes effect within a tenth of a second.
    EXPECT_EQ(places(0.1f), std::pair(0.0f, -200.0f));
    Screen::Close();
}

TEST_F(BossStatusTest, ConditionsStayWhileTheyLast) {
    // The paralysis comes before Open, so the panel has to pick up conditions that the boss
    // already has.
    m_Boss->SetParalysis(2);
    m_Panel->Open(m_Boss);
    BattleIconConditionShowOrder& row = *Part("Card/States")->Get<BattleIconConditionShowOrder>();
    ASSERT_EQ(row.Count(), 1);
    EXPECT_EQ(row._IconList[0].Turn, 2);
    // The boss is changed first and the panel told afterwards; the icon goes with the second call.
    m_Boss->SetParalysis(0);
    m_Panel->SetDispCondition(ENEMY_CONDITION::PARALYSIS, false);
    EXPECT_EQ(row.Count(), 0);

    // Only the last step of what grows is shown.
    for (const int step : {1, 2, 5}) {
        // The record holds the new step before the panel is told. The entry is replaced, not
        // joined by another, and its Turn carries the step.
        Param()._acc_atkup_step = step;
        m_Panel->SetDispCondition(ENEMY_CONDITION::ACC_ATKUP, true);
        ASSERT_EQ(row.Count(), 1);
        EXPECT_EQ(row._IconList[0].Turn, step);
    }
}

}  // namespace
}  // namespace zel
