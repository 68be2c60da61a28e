// Thirty battles, turn by turn in battles.txt. Their stages are kept beside it in stages.txt, and nothing is found
// there, so that the game's own may change as their makers like.
#include <gmock/gmock.h>
#include <set>
#include "../../accepted.h"
#include "../../engine/net/player_folder.h"
#include "battle/boss/boss.h"
#include "battle/compute/computer.h"
#include "battle/model/board.h"
#include "battle/model/enemy.h"
#include "battle/model/grid_map.h"
#include "battle/model/hub.h"
#include "battle/model/panel.h"
#include "battle/model/save.h"
#include "battle/model/skip.h"
#include "battle/model/turn_manager.h"
#include "battle/records/battle_setting.h"
#include "battle/records/enemy_param.h"
#include "battle/records/player_param.h"
#include "battle/simulate/simulate.h"
#include "battle/ui/skill_board.h"
#include "battle/ui/status.h"
#include "data/defs/big_boss_look.h"
#include "data/defs/big_boss_skill.h"
#include "data/defs/difficulty_set.h"
#include "data/defs/enemy_def.h"
#include "data/defs/enemy_id.h"
#include "data/defs/enums/agent.h"
#include "data/defs/enums/arms.h"
#include "data/defs/enums/enemy.h"
#include "data/defs/enums/mode.h"
#include "data/defs/enums/panel.h"
#include "data/defs/enums/turn.h"
#include "data/defs/item_count.h"
#include "data/defs/tables/agents.h"
#include "data/defs/tables/quests.h"
#include "data/player/arms_def.h"
#include "data/player/data_store.h"
#include "data/player/enemy_book.h"
#include "data/player/quest_def.h"
#include "engine/object/template.h"
#include "engine/object/world.h"
#include "engine/record/json.h"
#include "engine/widget/finisher.h"
#include "net/records/sent.h"

namespace zel {
namespace {

// The common ground of the tests below. It prepares templates for the simulation, clears the world
// afterwards, and turns a BattleReport into text that can be compared or accepted.
class Battles : public PlayerFolderTest {
  protected:
    Battles() { InstallTemplateFinisher(); }
    // The world and the templates are static state, which would otherwise reach the next test in
    // the same process.
    ~Battles() override {
        World::Clear();
        ForgetTemplates();
    }
    // Two lines for each stage: its numbers and its bosses. An empty file is filled with the game's.
    static void TakeStages() {
        SysDataStore& store = *Sys::DataStore();
        constexpr const char* kFile = "tests/battle/simulate/stages.txt";
        std::ifstream file(kFile);
        std::string stage, bosses;
        bool is_there = false;
        // Lines are read in pairs, so the order of the file matters: the stage first, then its
        // bosses. A last line without a partner is ignored.
        while (std::getline(file, stage) && std::getline(file, bosses)) {
            const auto main = FromJson<Quest_DiffSet_MainRow>(stage);
            const auto boss = FromJson<Boss_Set_TblRow>(bosses);
            // The rows replace those of the store under their own ids, so later changes to the
            // game's tables do not reach these battles.
            store.m_QuestDiffMainMaster[main->_stage_id] = *main;
            store.m_BossSetMaster[boss->stage_id] = *boss;
            store.m_QuestStagDropMaster[main->_stage_id] = {};
            is_there = true;
        }
        // One pair is enough to count as a filled file; the fresh one is written only if none was
        // read.
        if (is_there) return;
        std::ofstream fresh(kFile);
        // The ids are 1 + 2i, so the file gets the odd stages from 1 to 59, the same ones that the
        // accepted battles use.
        for (int i = 0; i < 30; ++i)
            fresh << ToJson(*store.m_QuestDiffMainMaster.Find(1 + i * 2)) << '\n'
                  << ToJson(*store.m_BossSetMaster.Find(1 + i * 2)) << '\n';
    }
    // Writes one indented line per turn and a last one with the result and the trouble. The
    // accepted file and the comparison of seeds both rest on this text, so a change of format
    // changes battles.txt as well.
    static std::string Tell(const BattleReport& report) {
        std::string text;
        for (const BattleReport::Turn& turn : report.turns)
            text +=
                fmt::format("  {:10} skills {} foretold {} dealt {} taken {} healed {} energy {} gold {}\n", turn.line,
                            turn.skills, turn.foretold, turn.dealt, turn.taken, turn.healed, turn.energy, turn.gold);
        return text + fmt::format("  {} {}\n", EnumText(report.result), report.trouble);
    }
};

TEST_F(Battles, GoAsTheyWereAccepted) {
    Simulation simulation;
    TakeStages();
    std::string table;
    // Stage, agent, level and seed all follow from i. For i = 4 it is stage 9 with agents 21, 2
    // and 3 at level 13 and seed 104; for i = 29 it is stage 59, led by agent 146 at level 63.
    for (int i = 0; i < 30; ++i) {
        // One agent after the other meets harder stages; every fifth battle is fought by three.
        const AGENT_ID agent{1 + i * 5};
        BattleOrder order{{agent}, 1 + i * 2};
        if (i % 5 == 4) order.agents = {agent, AGENT_ID{2}, AGENT_ID{3}};
        for (const AGENT_ID each : order.agents) simulation.Hire(each, 5 + 2 * i);
        table += fmt::format("stage {}, agent {}, level {}\n", order.stage_id, static_cast<int>(agent), 5 + 2 * i);
        const BattleReport report = simulation.Fight(order, 100 + i);
        // The heading was added before the fight, so the last "stage" in the table starts the
        // battle at hand, and the message shows that one instead of the whole table.
        EXPECT_EQ(report.trouble, "") << table.substr(table.rfind("stage"));
        table += Tell(report);
    }
    ExpectAccepted("tests/battle/simulate/battles.txt", table);
}

// What no stage has is never seen, however well it works.
TEST_F(Battles, BringEverythingThatStagesCanHave) {
    Simulation simulation;
    // Starts with everything that ought to occur. Each stage strikes out what it has, and whatever
    // is left at the end is what no stage brings.
    std::set<std::string> missing;
    // Both ends are included, and the numbers between them are walked one by one, so a range must
    // not span values that have no meaning of their own.
    const auto expect = [&](const char* kind, auto first, auto last) {
        for (int i = static_cast<int>(first); i <= static_cast<int>(last); ++i)
            missing.insert(fmt::format("{} {}", kind, EnumText(decltype(first){i})));
    };
    // The key is built just as in expect. Striking out something that was never expected, or was
    // met before, does nothing.
    const auto meet = [&](const char* kind, auto what) { missing.erase(fmt::format("{} {}", kind, EnumText(what))); };
    expect("trap", STAGE_TRAP::SPEAR, STAGE_TRAP::MOUKA);
    expect("terrain", STAGE_TERRAIN::HEAT, STAGE_TERRAIN::AVADRISESR);
    expect("spell", STAGE_SP_ENV::SP_1, STAGE_SP_ENV::SP_ATTR_6);
    expect("boss", ENEMY_ID::PERCY, ENEMY_ID::LAZY);
    expect("boss", ENEMY_ID::PROPERCY, ENEMY_ID::PROLAZY);
    expect("boss", ENEMY_ID::P_NOCTUR, ENEMY_ID::P_VERDA);
    expect("boss", ENEMY_ID::G_BOSS_A, ENEMY_ID::G_BOSS_C);
    expect("boss", ENEMY_ID::G_BOSS_D, ENEMY_ID::G_BOSS_F);
    expect("boss", ENEMY_ID::G_BOSS_G, ENEMY_ID::G_BOSS_H);
    for (const ENEMY_ID id : {ENEMY_ID::GURDIAN, ENEMY_ID::PROGURDIAN, ENEMY_ID::GLUTTONY, ENEMY_ID::PROGLUTTONY})
        expect("boss", id, id);
    for (const ENEMY_ID id : {ENEMY_ID::TANK, ENEMY_ID::GUARDER, ENEMY_ID::L_SORCERER, ENEMY_ID::F_SORCERER,
                              ENEMY_ID::WORMORIGIN_A, ENEMY_ID::WORMORIGIN_B, ENEMY_ID::GLANHART, ENEMY_ID::LEBHART})
        expect("page", id, id);
    // Great shadows with a face of their own; the others look like the agents that they copy.
    for (const EnumNames::Entry& entry : NamesOf(ENEMY_ID{}).Entries()) {
        const std::string picture = EnemyDef::GetBigBossPicture(ENEMY_ID{static_cast<int>(entry.value)}, 1);
        if (!picture.empty() && picture != "47" && picture != "66" && picture != "95" && picture != "121")
            missing.insert(fmt::format("boss {}", entry.name));
    }
    // These are plain keys: each must be spelled exactly as in its erase below, or it stays
    // missing for ever.
    missing.insert({"bombs that stick to whoever repairs", "deep snow", "shadows that never stay away",
                    "shadows of a feast", "shadows of all colours", "polished shadows", "big shadows with a trade",
                    "tanks on harder stages", "agents who are weaker", "a boss for each of four"});
    for (const auto& [id, row] : Sys::DataStore()->m_QuestDiffMainMaster) {
        const Ptr<QuestStageData> stage = QuestDef::GetStageData(id);
        ASSERT_TRUE(stage) << id;
        const QuestDifficultySet& set = stage->QuestDiff();
        if (set.Repair_Bomb_Apper_Rate > 0) missing.erase("bombs that stick to whoever repairs");
        if (set.TerrainStep > 0 && set.StageTerrain == STAGE_TERRAIN::SNOW) missing.erase("deep snow");
        if (QuestDef::IsGenericEnemyStage(*stage)) missing.erase("shadows of a feast");
        if (set.EnDropLimitType > 0) missing.erase("shadows that never stay away");
        if (set.Em_Type == AGENT_TYPE::MAX_NUM) missing.erase("shadows of all colours");
        if (!set.Enemy_StatusKey.empty()) missing.erase("polished shadows");
        if (set.Em_High_Type > 0) missing.erase("big shadows with a trade");
        if (set.Ex_Tank_Enemy_Count > 0) missing.erase("tanks on harder stages");
        if (set.IncompatibleArmsAtkCalcMulRate < 1) missing.erase("agents who are weaker");
        if (set.KeySpEmSetList.Count() == 4) missing.erase("a boss for each of four");
        for (const BattleTrapData& trap : set.StageTraps) meet("trap", trap.StageTrap);
        meet("terrain", set.StageTerrain);
        for (const STAGE_SP_ENV spell : set.StageSpEnvList) meet("spell", spell);
        for (const ENEMY_ID parasite : {set.ParasiteEm, set.ExParasiteEm, set.VeryParasiteEm}) meet("boss", parasite);
        // A boss may turn into another during the battle, so the form after the change counts as
        // met along with the one that the stage names.
        for (const List<ENEMY_ID>* bosses : {&set.KeySpEmSetList, &set.ExKeySpEmSetList})
            for (const ENEMY_ID boss : *bosses) meet("boss", boss), meet("boss", EnemyDef::GetTransformAfter(boss));
        // Pages are struck out after a real fight, and stages without tanks are passed over to
        // spare the time of one.
        if (set.Tank_Enemy_Count == 0) continue;
        // These replace panels, and the book of enemies must know them all the same.
        simulation.Hire(AGENT_ID{1}, 20);
        // The result does not matter here. The fight is run for the book entries that it leaves in
        // the setting, which are read right after it.
        simulation.Fight({{AGENT_ID{1}}, id}, 1);
        for (const EnemyBookData& enemy : Sys::Battle()->Setting().m_ActualParam._enemy_book_tmp)
            meet("page", enemy._enemy_id);
    }
    EXPECT_THAT(missing, testing::IsEmpty());
}

TEST_F(Battles, GoTheSameWayWithTheSameSeed) {
    Simulation simulation;
    simulation.Hire(AGENT_ID{1}, 10);
    const std::string first = Tell(simulation.Fight({{AGENT_ID{1}}, 3}, 5));
    // The fight with seed 6 stands between the two with seed 5, so the last line also shows that a
    // battle leaves nothing behind that changes the next one.
    EXPECT_NE(Tell(simulation.Fight({{AGENT_ID{1}}, 3}, 6)), first);
    EXPECT_EQ(Tell(simulation.Fight({{AGENT_ID{1}}, 3}, 5)), first);

    // Shells of several colours are drawn, too.
    const BattleOrder great{{AGENT_ID{1}}, 3020108};
    const std::string once = Tell(simulation.Fight(great, 5));
    EXPECT_EQ(Tell(simulation.Fight(great, 5)), once);
}

// Draws one line, after which the boss uses that skill, and looks whether it has.
class Victim : public SimulatedPlayer {
  public:
    explicit Victim(BIG_BOSS_SKILL_ID skill) : m_Skill(skill) {}
    bool used = false;
    bool UseSkill() override { return false; }
    IconList Trace() override {
        // There must be a great shadow on the stage, as its record is used without asking.
        EnemyParam& boss = Sys::Battle()->m_EnemyManager->m_BigBoss->Param();
        // The first call finds false and goes on to prepare the boss; the second looks at the
        // outcome and ends the battle with an empty line.
        if (std::exchange(m_IsOver, true)) {
            // The count was set to 1 in the first turn. A larger one now means that the skill was
            // used and its wait has begun anew.
            used = boss._rest_skill_turn > 1;
            return {};
        }
        boss._big_boss_skill_id = m_Skill;
        // With both counts at 1, skill and attack fall due in the turn that follows this line.
        boss._rest_skill_turn = boss._rest_atk_turn = 1;
        return SimulatedPlayer::Trace();
    }

  private:
    BIG_BOSS_SKILL_ID m_Skill;
    bool m_IsOver = false;
};

TEST_F(Battles, GreatShadowsUseEachOfTheirSkills) {
    Simulation simulation;
    const BattleOrder order{{AGENT_ID{1}, AGENT_ID{2}, AGENT_ID{3}, AGENT_ID{4}}, 3020101};
    for (const AGENT_ID each : order.agents) simulation.Hire(each, 30);
    // Number 0 is left out, and MAX_NUM is the end, not a skill.
    for (int id = 1; id < static_cast<int>(BIG_BOSS_SKILL_ID::MAX_NUM); ++id) {
        // A new player for each skill, because a Victim prepares its boss only once.
        Victim player(BIG_BOSS_SKILL_ID{id});
        const BattleReport report = simulation.Fight(order, 1, player);
        EXPECT_TRUE(player.used) << EnumText(BIG_BOSS_SKILL_ID{id}) << " " << report.trouble;
        // Being used is not enough: the party must also have lost health during the fight.
        EXPECT_GT(report.Sum(&BattleReport::Turn::taken), 0) << EnumText(BIG_BOSS_SKILL_ID{id});
    }
}

// Draws one line without guns, of hearts that strike by themselves or of plain ones.
class Hearts : public SimulatedPlayer {
  public:
    explicit Hearts(BTL_ICON_EFFECT effect) : m_Effect(effect) {}
    int felt = 0;
    bool UseSkill() override { return false; }
    IconList Trace() override {
        const int hp = Sys::Battle()->m_EnemyManager->m_BigBoss->Param()._hp;
        // What the boss lost since the last call. If it had 1000 at the first and has 940 at the
        // second, felt is 60.
        felt = std::exchange(m_Hp, hp) - hp;
        if (std::exchange(m_IsOver, true)) return {};
        // At the first call m_Hp was still 0, so the difference means nothing and is dropped.
        felt = 0;
        IconList line;
        // The first three panels of row 0 are made into hearts whatever they were, so the line
        // does not depend on what the board happens to hold.
        for (int col = 0; col < 3; ++col) {
            const Ref<BattleIcon> icon = Sys::Battle()->m_GridMap->GetIcon(0, col);
            icon->m_Enemy = nullptr;
            icon->ApplyKind(BTL_ICON_KIND::HERB, false);
            icon->m_Effect = m_Effect;
            line.push_back(icon);
        }
        return line;
    }

  private:
    BTL_ICON_EFFECT m_Effect;
    int m_Hp = 0;
    bool m_IsOver = false;
};

TEST_F(Battles, HeartsThatStrikeReachGreatShadowsToo) {
    Simulation simulation;
    const BattleOrder order{{AGENT_ID{1}, AGENT_ID{2}, AGENT_ID{3}, AGENT_ID{4}}, 3020101};
    for (const AGENT_ID each : order.agents) simulation.Hire(each, 30);
    // Both fights have the same party, stage and seed, and differ in the effect of the hearts. The
    // plain ones must cost the boss nothing, which shows that the loss in the other fight comes
    // from the effect.
    Hearts plain(BTL_ICON_EFFECT::NORMAL), striking(BTL_ICON_EFFECT::ORIGINAL_VIOLA);
    simulation.Fight(order, 1, plain);
    simulation.Fight(order, 1, striking);
    EXPECT_EQ(plain.felt, 0);
    EXPECT_GT(striking.felt, 0);
}

// Changes something in the first turn, and stops when there is a second.
class Meddler : public SimulatedPlayer {
  public:
    explicit Meddler(std::function<void(BattleTurnManager&)> change) : m_Change(std::move(change)) {}
    // Stays false if the battle ends or gets stuck before a second turn, which is what the tests
    // below look for.
    bool goesOn = false;
    bool UseSkill() override { return false; }
    IconList Trace() override {
        // An empty m_Change means that the change has been made, so this is the second turn. The
        // empty line then ends the battle.
        if (!m_Change) return goesOn = true, IconList();
        // The function is taken out before it is called, so it runs once. A line is drawn
        // afterwards even if the change has moved the turn to another state.
        std::exchange(m_Change, {})(*Sys::Battle()->m_TurnManager);
        return SimulatedPlayer::Trace();
    }

  private:
    std::function<void(BattleTurnManager&)> m_Change;
};

TEST_F(Battles, GoOnAfterATurnThatEndsWithMuchAtOnce) {
    Simulation simulation;
    simulation.Hire(AGENT_ID{1}, 10);
    // The gauge of the armour is full, and a boss falls while more are to come. The last defeat was a countdown's.
    Meddler player([](BattleTurnManager& turn) {
        // The gauge is filled exactly to its next mark, so the end of the turn has a full gauge to
        // handle along with the boss.
        turn.m_PlParam->_repair_num = static_cast<float>(turn.m_PlParam->_next_repair_num);
        turn.m_Performer->_PfParam._IsKeyBossWin = turn.m_BtlSetting->m_IsBossCountDownDie = true;
        // Goes straight to the end of the turn, where everything that was set above falls due
        // together.
        turn.SetState(BTL_TURN_STATE::TURN_END);
    });
    const BattleReport report = simulation.Fight({{AGENT_ID{1}}, 3}, 5, player);
    EXPECT_TRUE(player.goesOn) << report.trouble;
    // The full gauge was counted once, and below, the mark of the countdown is gone, so it cannot
    // colour a later defeat.
    EXPECT_EQ(Sys::Battle()->Setting().m_ScoreParam._repair_max, 1);
    EXPECT_FALSE(Sys::Battle()->Setting().m_IsBossCountDownDie);
}

TEST_F(Battles, LeaveNobodyWhoDiedOfPoisonWhileAGaugeRanOut) {
    Simulation simulation;
    simulation.Hire(AGENT_ID{1}, 10);
    Ptr<Enemy> victim;
    Meddler player([&](BattleTurnManager& turn) {
        // Puts an enemy on the board in place of a heart and keeps hold of it, so that it can
        // still be asked after the battle has dropped it from its list.
        victim = turn.m_IconManager->ReplaceRandomToEnemy(BTL_ICON_KIND::HERB, ENEMY_POP_TYPE::NORMAL)->m_Enemy;
        // With 1 health left, the poison is sure to be deadly at the end of this turn.
        victim->Param()._hp = 1;
        victim->SetHighPoison(3);
        turn.m_PlParam->_is_koku_yasha_active = true;
        turn.SetState(BTL_TURN_STATE::TURN_END);
    });
    const BattleReport report = simulation.Fight({{AGENT_ID{1}}, 3}, 5, player);
    EXPECT_TRUE(player.goesOn) << report.trouble;
    EXPECT_TRUE(victim->IsDie());
    // Being dead is one half; it must also have left the list, although the gauge ran out in the
    // same turn.
    EXPECT_FALSE(Sys::Battle()->m_EnemyManager->m_EmList.Contains(victim));
}

TEST_F(Battles, AnnounceNoBossWhoHasFallenAlready) {
    Simulation simulation;
    simulation.Hire(AGENT_ID{1}, 10);
    Meddler player([](BattleTurnManager& turn) {
        // Asks for the announcement of a boss without bringing one. The battle must get past this
        // and reach its second turn.
        turn.m_Performer->_PfParam._IsAppearKeySpBravo = true;
        turn.SetState(BTL_TURN_STATE::PLAYER_TURN_CHECK);
    });
    const BattleReport report = simulation.Fight({{AGENT_ID{1}}, 3}, 5, player);
    EXPECT_TRUE(player.goesOn) << report.trouble;
}

TEST_F(Battles, ShowTheFullGaugesOfAllBeforeThoseOfAnAgent) {
    Simulation simulation;
    simulation.Hire(AGENT_ID{1}, 10);
    Meddler player([](BattleTurnManager& turn) {
        PlayerParam& pl = *turn.m_PlParam;
        pl._is_koku_yasha_active = true;  // with an empty gauge: it ends
        turn.m_ReqLvUpEventList = {LVUP_EVENT::SKILL_UP};
        turn.SetState(BTL_TURN_STATE::CHECK_PLAYER_STATUS_UP_EVENT);
        // Runs the chosen state at once, inside the player's move, so that the very next state can
        // be checked before the battle goes on.
        turn.Execute();
        EXPECT_EQ(turn.TurnState(), BTL_TURN_STATE::PLAYER_SKILLUP_SELECT);
        // The choice of a skill comes first, so the agent's own gauge must not have ended yet.
        // That it does end is checked after the fight.
        EXPECT_TRUE(pl._is_koku_yasha_active);
        // The turn was left at a choice that nobody makes here; the queue gives it a way back to
        // the player.
        turn.AddTurnQueue({BTL_TURN_STATE::PLAYER_TURN_CHECK});
    });
    const BattleReport report = simulation.Fight({{AGENT_ID{1}}, 3}, 5, player);
    EXPECT_TRUE(player.goesOn) << report.trouble;
    EXPECT_FALSE(Sys::Battle()->Setting().m_PlParam->_is_koku_yasha_active);
}

// Counts the shells that it shoots, and its lines of repairs.
class Gunner : public SimulatedPlayer {
  public:
    int shells = 0, repairs = 0;
    IconList Trace() override {
        const IconList line = SimulatedPlayer::Trace();
        // The test yields true or false, which adds 1 or 0.
        for (const Ref<BattleIcon>& icon : line) shells += icon->IsShellPanel();
        // The first panel stands for the whole line, and an empty line is asked for no panel.
        repairs += !line.empty() && line[0]->IsRepair();
        return line;
    }
};

// Each of them is a line in shadows.txt.
TEST_F(Battles, AgainstGreatShadowsComeToAnEnd) {
    Simulation simulation;
    std::string table;
    int won = 0;
    // Fights one battle with a new Gunner, so its counts start at 0, and adds to the shared table
    // and to won.
    const auto fight = [&](const BattleOrder& order, int seed) {
        Gunner player;
        const BattleReport report = simulation.Fight(order, seed, player);
        EXPECT_EQ(report.trouble, "") << order.stage_id << ", seed " << seed;
        won += report.result == QUEST_RESULT::WIN;
        table += fmt::format("stage {}, seed {}: {} in {} turns, with {} shells and {} repairs\n", order.stage_id, seed,
                             EnumText(report.result), report.turns.size(), player.shells, player.repairs);
    };
    for (int stage = 1; stage <= 16; ++stage) {
        const BattleOrder order{{AGENT_ID{1}, AGENT_ID{2}, AGENT_ID{3}, AGENT_ID{4}}, 3020100 + stage};
        // Levels rise by ten and then by one: stage 5 is met at level 50, stage 11 at 110, stage
        // 12 at 112 and stage 16 at 116.
        for (const AGENT_ID each : order.agents) simulation.Hire(each, std::min(10 * stage, 100 + stage));
        for (int seed = 1; seed <= 4; ++seed) fight(order, seed);
    }
    // Of 16 stages with 4 seeds each, 64 battles, between 25 and 59 must be won, so the shadows
    // are neither hopeless nor harmless.
    EXPECT_TRUE(won > 24 && won < 60) << won;

    // The second series is judged by itself, though its lines go into the same table.
    won = 0;
    for (int company = 30211; company <= 30230; ++company) {  // the last ones of those that only visit
        // Company 30211 gives stage 3021107. Its number serves as the seed as well.
        const BattleOrder order{{AGENT_ID{1}, AGENT_ID{2}, AGENT_ID{3}, AGENT_ID{4}}, 100 * company + 7};
        for (const AGENT_ID each : order.agents) simulation.Hire(each, 116);
        fight(order, company);
    }
    // At least 10 of these 20 battles.
    EXPECT_GT(won, 9);
    ExpectAccepted("tests/battle/simulate/shadows.txt", table);
}

// ---- What holds in every battle -------------------------------------------------------------------------------------

// Has a look at each turn.
class Witness : public SimulatedPlayer {
  public:
    explicit Witness(std::function<bool()> look) : m_Look(std::move(look)) {}
    bool UseSkill() override { return false; }
    // The look comes before the line is drawn, so whatever it changes holds for this very turn. An
    // empty line ends the battle.
    IconList Trace() override { return m_Look() ? SimulatedPlayer::Trace() : IconList(); }

  private:
    std::function<bool()> m_Look;  // false: it has seen enough
};

// Whom a stage brings, and what they leave, in enemies.txt: on its usual way, and where it has them on the hard one and
// the hardest.
TEST_F(Battles, BringTheEnemiesThatWereAccepted) {
    Simulation simulation;
    simulation.Hire(AGENT_ID{1}, 10);
    std::string table;
    // Of the story, of the hard story, and a feast.
    for (const auto& [stage, ways] : {std::pair(25, 1), {40008, 1}, {2110101, 3}}) {
        // Keeps the order in which the enemies were first met, which the map below would sort by
        // name.
        List<std::string> names;
        std::map<std::string, std::array<List<std::string>, 5>> told;  // by way
        // Looks once per fight and then stops it. The fights share the lists above, so each way
        // adds its values behind those of the one before.
        Witness player([&] {
            const Ref<BattleIcon> panel = Sys::Battle()->m_GridMap->GetIcon(0, 0);
            panel->ApplyKind(BTL_ICON_KIND::ENEMY, false);
            Sys::Battle()->Setting().m_IsShout = true;  // the boss comes
            Computer().CheckAndSetEnemy({panel}, ENEMY_POP_TYPE::NORMAL);
            // A copy, so that the enemy on the panel can be added without touching the computer's
            // own list.
            List<EnemyParam> foes = Computer().m_EnemyParam;
            foes.push_back(panel->m_Enemy->Param());
            for (const EnemyParam& em : foes) {
                // The boss goes by one name because its id may differ between the ways; the id is
                // kept as the first value and told in the table.
                std::string name = em._is_key_boss ? "boss" : EnumText(em._id);
                if (em._id == ENEMY_ID::MIMIC) name += " as " + EnumText(em._enemy_arms_kind);
                if (em._rank != ENEMY_NML_RANK::NORMAL) name += " " + EnumText(em._rank);
                if (em._enemy_type != ENEMY_TYPE::NORMAL) name += " " + EnumText(em._enemy_type);
                if (!names.Contains(name)) names.push_back(name);
                std::string items = em._drop_rate > 0 ? fmt::format(", leaves in {}%:", em._drop_rate) : "";
                for (const ItemIdCount& item : em._drop_item_ids)
                    if (const item_master_tblRow* row = ItemDef::GetItem(item.item_id)) items += " " + row->_name;
                // The order here must be the one in which the values are unpacked below.
                const std::string values[] = {EnumText(em._id), std::to_string(em._lv), std::to_string(em._hp),
                                              std::to_string(em._atk), items};
                for (std::size_t i = 0; i < std::size(values); ++i) told[name][i].push_back(values[i]);
            }
            return false;
        });
        for (int way = 0; way < ways; ++way)
            simulation.Fight({.agents = {AGENT_ID{1}}, .stage_id = stage, .is_ex = way > 0, .is_ex2 = way > 1}, 1,
                             player);
        const auto tell = [](const List<std::string>& values) {
            // A value that is the same throughout is told once; otherwise all are joined, as in
            // 10/20/30. Every name has at least one value, so the first can be taken.
            const bool same = std::ranges::count(values, values[0]) == values.Count();
            return same ? values[0] : fmt::format("{}", fmt::join(values, "/"));
        };
        for (const std::string& name : names) {
            const auto& [id, level, health, attack, items] = told[name];
            table += fmt::format("stage {}, {}: level {}, health {}, attack {}{}\n", stage,
                                 name == "boss" ? "boss " + tell(id) : name, tell(level), tell(health), tell(attack),
                                 tell(items));
        }
    }
    ExpectAccepted("tests/battle/simulate/enemies.txt", table);
}

// In some towers each floor has its own boss, and another of the party meets it; also after a pause.
TEST_F(Battles, LeadOneAfterTheOtherUpATower) {
    Simulation simulation;
    BattleOrder order{{}, 52010503};
    const Ptr<QuestStageData> tower = QuestDef::GetStageData(order.stage_id);
    const QuestDifficultySet& stage = tower->QuestDiff();
    std::vector<std::string> seen, expected;
    const auto tell = [](int floor, AGENT_ID agent, ENEMY_ID boss, STAGE_TRAP trap) {
        return fmt::format("{}F: {}, {}, {}", floor, static_cast<int>(agent), EnumText(boss), EnumText(trap));
    };
    for (int i = 0; i < stage.KeySpEmSetList.Count(); ++i) {
        const auto at = static_cast<std::size_t>(i);
        // The ids go down, 5 for the first floor and 4 for the second, so following the party's
        // order cannot be mistaken for following the ids.
        order.agents.push_back(AGENT_ID{5 - i});
        simulation.Hire(order.agents[at], 80);
        expected.push_back(
            tell(i + 1, order.agents[at], stage.KeySpEmSetList[at], stage.TTBossTrapList.at(at).StageTrap));
    }
    // The battle is paused on the second floor, so a third is needed to show that the climb goes
    // on afterwards.
    ASSERT_GE(expected.size(), 3u);
    Witness player([&] {
        const BattleSetting& battle = Sys::Battle()->Setting();
        // Full health for the agent and 1 for the enemies let the party climb quickly, so that the
        // test is about who meets whom.
        battle.m_PlParam->_hp = battle.m_PlParam->GetHPMax();
        for (const Ptr<Enemy>& em : Sys::Battle()->m_EnemyManager->m_EmList) em->Param()._hp = 1;
        const std::string floor = tell(battle.m_TowerFloor, battle.m_PlParam->_agent_id,
                                       battle.m_ConstKeySpEmIDList.at(0), Computer().m_StageTraps.at(0).StageTrap);
        const bool is_new = seen.empty() || seen.back() != floor;
        if (is_new) seen.push_back(floor);
        // Stops when floor 2 is seen for the first time. After the pause the same text is already
        // the last one in seen, so the battle goes on. Had the agent, boss or trap changed, it
        // would be listed again and the comparison at the end would fail.
        return !is_new || battle.m_TowerFloor != 2;
    });
    simulation.Fight(order, 1, player);
    EXPECT_EQ(simulation.Resume(player).result, QUEST_RESULT::WIN);
    EXPECT_EQ(seen, expected);
}

// Those who leave when their time is over come back.
TEST_F(Battles, CanBeWonAsLongAsAnybodyLives) {
    Simulation simulation;
    simulation.Hire(AGENT_ID{60}, 90);
    for (const int stage : {40007, 40017}) {
        int left = 0;
        Witness player([&] {
            const BattleSetting& setting = Sys::Battle()->Setting();
            int bosses = 0;
            for (const Ptr<Enemy>& em : Sys::Battle()->m_EnemyManager->m_EmList) {
                if (!em->IsKeyBoss()) continue;
                ++bosses;
                // Cuts a running countdown to 1, twice per stage at most, so that bosses leave
                // before they are beaten. Both the change and the count belong to the condition.
                if (left < 2 && em->Param()._cnt_down > 0) em->Param()._cnt_down = 1, ++left;
            }
            // Bosses beaten, on the board and still to come must together be enough for the
            // victory in each turn. One that left and was not put back would make the sum too
            // small.
            EXPECT_GE(setting.m_KillKeySpEmList.Count() + bosses + setting.m_RestKeySpEmIDList.Count(),
                      setting.m_KeyBravoNum)
                << stage;
            return true;
        });
        const BattleReport report = simulation.Fight({{AGENT_ID{60}}, stage}, 5, player);
        EXPECT_EQ(report.result, QUEST_RESULT::WIN) << stage << report.trouble;
        // Makes sure that two countdowns were really cut short; without them the victory would
        // prove nothing.
        EXPECT_EQ(left, 2) << stage;
    }
}

// Only great shadows silence everybody at once.
TEST_F(Battles, SilenceOneAgentOrTheWholeParty) {
    Simulation simulation;
    const BattleOrder order{{AGENT_ID{1}, AGENT_ID{2}, AGENT_ID{3}, AGENT_ID{4}}, 3020101};
    for (const AGENT_ID each : order.agents) simulation.Hire(each, 60);
    Witness player([] {
        const Ref<BattleUIStatus> bar = World::FindComponent<BattleUIStatus>();
        BattleSetting& setting = Sys::Battle()->Setting();
        // Clears the waits and locks of the skills first, so that an icon can be held back by
        // silence alone.
        for (const Ptr<PlayerParam>& member : setting.m_MemberPlParams)
            for (List<int>* turns : {&member->_skill_rest_turns, &member->_skill_lock_turns})
                std::ranges::fill(*turns, 0);
        // Refreshes the icons before reading them, and gives one letter per member: "o-oo" means
        // that the second cannot use a skill.
        const auto ready = [&] {
            bar->ApplyAbnormalStIcon(false);
            bar->m_SkillBoard->ApplySkillIcon();
            std::string members;
            for (int i = 0; i < 4; ++i) members += bar->m_SkillBoard->IconOf(i)->IsReady() ? 'o' : '-';
            return members;
        };
        EXPECT_EQ(ready(), "oooo");
        setting.m_MemberPlParams[1]->_is_skill_disable = 2;
        EXPECT_EQ(ready(), "o-oo");
        setting.m_MemberPlParams[0]->_is_skill_disable = 2;
        // The silence of one member adds to that of another and leaves the rest ready.
        EXPECT_EQ(ready(), "--oo");
        // Lifts both again, so that the dashes after the shadow's lock come from that lock.
        for (const Ptr<PlayerParam>& member : setting.m_MemberPlParams) member->_is_skill_disable = 0;
        EXPECT_EQ(ready(), "oooo");
        Sys::Battle()->m_EnemyManager->m_BigBoss->SetFieldSkillLock(2);
        EXPECT_EQ(ready(), "----");
        return false;
    });
    simulation.Fight(order, 1, player);
}

TEST_F(Battles, AgainstAnEventsGreatShadowEndWithIt) {
    Simulation simulation;
    const BattleOrder order{{AGENT_ID{1}, AGENT_ID{2}, AGENT_ID{3}, AGENT_ID{4}}, 3010101};
    for (const AGENT_ID each : order.agents) simulation.Hire(each, 60);
    EXPECT_EQ(simulation.Fight(order, 1).result, QUEST_RESULT::WIN);
}

// Traps by their number, agents and enemies by all they have.
TEST_F(Battles, GoOnAsTheyWereLeft) {
    Simulation simulation;
    simulation.Hire(AGENT_ID{1}, 60);
    using State = std::map<std::string, std::string>;
    // Makes the battle's save data, reads it back and spreads it over a map from field name to raw
    // JSON, so that a difference can be named by its field.
    const auto state = [] {
        SysBattle& battle = *Sys::Battle();
        // The flag is down only while the save data is made. The battle itself goes on as a
        // simulated one.
        battle.m_IsSimulated = false;
        battle.CreateBattleSaveData();
        battle.m_IsSimulated = true;
        State fields;
        const auto take = [&](const std::string& json, const std::string& of) {
            JsonReader reader(json);
            reader.BeginObject();
            for (std::string name; reader.NextKey(name);) fields[of + name] = reader.Raw();
        };
        const Ptr<BattleSaveData> saved = battle.ReadBattleSaveData();
        take(ToJson(*saved), "");
        // The setting is taken apart as well, under a prefix that keeps its names from meeting
        // those of the outer record. The whole is then erased, as its parts are compared one by
        // one.
        take(ToJson(*saved->_setting), "setting: ");
        fields.erase("_setting");
        fields.erase("setting: m_PlStartedParam");  // the list of all holds it
        for (const BattleTrapData& trap : Computer().m_StageTraps)
            fields["traps"] += fmt::format("{} {} {} {} {}; ", static_cast<int>(trap.StageTrap), trap.TrapType,
                                           trap.TrapObjectCount, trap.TrapSuccessRate, trap.TurnNum);
        return fields;
    };
    for (const AGENT_ID friend_ : {AGENT_ID{60}, AGENT_ID{138}, AGENT_ID{178}}) simulation.Hire(friend_, 60);
    const char* const many = std::getenv("ZEL_STAGES");  // a longer run
    std::vector<int> stages{7, 25, 37, 40003, 40063, 40067, 3020105, 3020111};
    // Adds stages 1 to 80 and 40001 to 40080 if the variable is set, whatever its value is.
    for (int stage = 1; many && stage <= 80; ++stage) stages.insert(stages.end(), {stage, 40000 + stage});
    for (const int stage : stages)
        for (const int turns : {1, 4, 9}) {
            int turn = 0;
            State left, found;
            // With turns = 4 it plays on three times; at the fourth look it takes the state and
            // stops, before a line of that turn is drawn.
            Witness first([&] { return ++turn < turns || (left = state(), false); });
            BattleOrder order{{AGENT_ID{1}}, stage};
            if (QuestDef::IsTagBattle(QuestDef::GetStageData(stage)->m_BattleMode))
                order.agents = {AGENT_ID{1}, AGENT_ID{60}, AGENT_ID{138}, AGENT_ID{178}};
            order.is_ex = stage > 40000 && stage < 50000;
            // A battle that was broken off has the result NONE. Any other was over before the turn
            // was reached, so there is nothing to resume.
            if (simulation.Fight(order, stage + turns, first).result != QUEST_RESULT::NONE) continue;
            // Takes the state at the first look after resuming, before anything is played, which
            // is the same point at which the first one was taken.
            Witness second([&] { return found = state(), false; });
            simulation.Resume(second);
            // The loop below walks the fields of left, so a field that exists only in found shows
            // up here. It must come first, because found[name] adds any name that it lacks.
            EXPECT_EQ(left.size(), found.size());
            for (const auto& [name, value] : left)
                EXPECT_TRUE(found[name] == value) << "stage " << stage << ", turn " << turns << ", " << name << ": "
                                                  << value << "\n now " << found[name];
        }
}

TEST_F(Battles, PayTheSamePrizeWhenTheyAreSkipped) {
    Simulation simulation;
    simulation.Hire(AGENT_ID{1}, 30);
    BattleSetting& setting = Sys::Battle()->Setting();
    // The gold without the share that the score adds, rounded up. With 300 gold, a rate of 0.5 and
    // an original 101, the share is 51 and the prize 249.
    const auto prize = [&] {
        const QuestDifficultySet& stage = setting.GetStageData().QuestDiff();
        return setting.m_Gold - static_cast<int>(std::ceil(stage.BtlResultScoreGoldMulRate *
                                                           static_cast<float>(setting.m_OrgResultGold)));
    };
    for (const int stage : {3, 5}) {
        const BattleOrder order{{AGENT_ID{1}}, stage};
        ASSERT_EQ(simulation.Fight(order, 1).result, QUEST_RESULT::WIN);
        // Read before the skip, which works on the same setting and leaves its own gold there.
        const int won = prize();
        // Without this, two empty prizes would pass as equal.
        EXPECT_GT(won, 0);
        g_SkipRules->reckon(order);
        EXPECT_EQ(prize(), won) << stage;
    }
    const BattleOrder shadow{{AGENT_ID{1}}, 3010101};
    g_SkipRules->reckon(shadow);
    ASSERT_EQ(setting.m_BigBossAddMyDmgList.Count(), 1);
    // Skipping a great shadow enters a single blow worth its full health, and no kills of common
    // enemies.
    EXPECT_EQ(setting.m_BigBossAddMyDmgList[0].dmg, Sys::Battle()->m_EnemyManager->m_BigBoss->Param()._hp_max);
    EXPECT_EQ(setting.m_KillEmNum, 0);
}

}  // namespace
}  // namespace zel
