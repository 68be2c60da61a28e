/*
 * Deals known boards from rows of letters, changes them through the board's methods and checks the
 * panels, enemies and counts that result. The letters are A for attack, E for energy, R for
 * repair, H for herb and X for an enemy, with row 0 at the top. Several of the changes are refused
 * when they would leave nothing to trace, and then the board has to be as it was. The search for a
 * good trace is tested by itself on a map of plain numbers and then through the board, where the
 * result arrives some frames later.
 */
#include <gmock/gmock.h>

#include <set>

#include "../board.h"
#include "battle/model/board.h"
#include "battle/model/enemy.h"
#include "battle/model/hub.h"
#include "battle/model/lists.h"
#include "battle/model/panel.h"
#include "battle/model/rules.h"
#include "data/defs/enums/enemy.h"
#include "data/defs/enums/panel.h"
#include "data/defs/tables/quests.h"
#include "data/player/data_store.h"
#include "net/connection/sys_net.h"

namespace zel {
namespace {

using testing::ElementsAre;

// The kinds a player can trace. Enemies are left out, as a first deal must not have them.
constexpr BTL_ICON_KIND kKinds[] = {BTL_ICON_KIND::ATTACK, BTL_ICON_KIND::ENERGY, BTL_ICON_KIND::REPAIR,
                                    BTL_ICON_KIND::HERB};

// The panels of some cells, each as row and column.
IconList Panels(std::initializer_list<std::pair<int, int>> cells) {
    IconList list;
    for (const auto& [row, col] : cells) list.push_back(Sys::Battle()->m_GridMap->GetIcon(row, col));
    return list;
}

// Takes panels off as a trace does, and lets what comes instead fall.
void Flush(const IconList& list) {
    // The order matters: the board has to know which panels go before it decides what replaces
    // them, and the new kinds are settled and tried before FlushFinal takes the old panels off and
    // SupplyFinal fills the gaps. It doesn't ask whether the panels would make a proper trace, so
    // tests may take off any cells.
    BattleIconManager& board = *Sys::Battle()->m_IconManager;
    board.SetUpdateFlushFinalList(Make<IconList>(list));
    board.DecideSupplyKind();
    board.CheckAffectSupplyList();
    board.CheckEmulateSupplyAndTrace();
    board.FlushFinal();
    board.SupplyFinal();
    for (const Ref<BattleIcon>& icon : board.m_SupplyFinalList)
        if (icon->IsEnemy()) {
            // A new enemy panel gets its enemy here, linked both ways: the panel knows its enemy
            // and the enemy its panel.
            icon->m_Enemy = Sys::Battle()->m_EnemyManager->Create();
            icon->m_Enemy->_Icon = icon;
        }
}

TEST_F(BoardTest, ADealFavoursOneKindAndBringsNoEnemy) {
    // Gathers the kinds that led. A set keeps each kind once, so a size of 4 after twenty seeds
    // means that every kind has had its turn.
    std::set<BTL_ICON_KIND> leads;
    for (int seed = 0; seed < 20; ++seed) {
        Random::Seed(seed);
        Board().GenerateInStart();
        ASSERT_EQ(Board().GetIconList().Count(), 36);
        EXPECT_EQ(Board().GetIconNum(BTL_ICON_KIND::ENEMY), 0);
        for (const BTL_ICON_KIND kind : kKinds) {
            EXPECT_GE(Board().GetIconNum(kind), 1);
            // The lead kind has 12 or 13 of the 36 panels, and no other kind may have more than
            // it.
            EXPECT_LE(Board().GetIconNum(kind), Board().GetIconNum(Board().m_LeadKind));
        }
        EXPECT_THAT(Board().GetIconNum(Board().m_LeadKind), testing::AnyOf(12, 13));
        leads.insert(Board().m_LeadKind);
    }
    EXPECT_EQ(leads.size(), 4u);
}

TEST_F(BoardTest, PanelsFallIntoTheGapsAndNewOnesFollow) {
    Deal({"EEEEEE",  //
          "AAAAAA",  //
          "RRRRRR",  //
          "HHHHHH",  //
          "AEAEAE",  //
          "RHRHRH"});
    // In column 0 one panel goes, so the A of row 1 drops to row 2. In column 1 two go, so the E
    // and the A of rows 0 and 1 drop by two. Columns that lose nothing stay, hence the R that ends
    // AER and the H that ends HAH.
    Flush(Panels({{2, 0}, {2, 1}, {3, 1}}));
    EXPECT_EQ(Row(2).substr(0, 3), "AER") << Rows();
    EXPECT_EQ(Row(3).substr(0, 3), "HAH") << Rows();
    EXPECT_EQ(Row(5), "RHRHRH");
    EXPECT_THAT(Rows(), testing::Not(testing::HasSubstr("-")));
    // Each panel must know the cell it has fallen to. Row and column are packed into one number,
    // so (2, 1) is 13 on both sides.
    for (int row = 0; row < 6; ++row)
        for (int col = 0; col < 6; ++col) EXPECT_EQ(At(row, col).m_Row * 6 + At(row, col).m_Col, row * 6 + col);
    // The counts by kind are kept beside the panels, so what was taken off and what came instead
    // must balance to 36 again.
    int panels = 0;
    for (const int num : Board().m_IconNums) panels += num;
    EXPECT_EQ(panels, 36);
}

TEST_F(BoardTest, ARefilledBoardCanBeTraced) {
    Deal({"AEAEAE",  //
          "RHRHRH",  //
          "AEAEAE",  //
          "RHRHRH",  //
          "AEAEAE",  //
          "RHRHRH"});
    // The dealt board has no trace at all, so one that is found later must come from the new
    // panels.
    ASSERT_FALSE(Board().CheckEmulateTrace());
    // The board is not dealt again between the rounds; each flush works on what the last one left,
    // with a seed of its own.
    for (int turn = 0; turn < 10; ++turn) {
        Random::Seed(turn);
        Flush(Panels({{0, 0}, {0, 1}, {1, 2}, {0, 3}}));
        EXPECT_TRUE(Board().CheckEmulateTrace()) << Rows();
    }
}

TEST_F(BoardTest, FrozenPanelsCantBeTracedWhereverTheyFall) {
    // The only trace is in the four H at the left of the bottom row. With the second and the third
    // of them held, the first and the fourth are too far apart to join.
    Deal({"AEAEAE",  //
          "RHRHRH",  //
          "AEAEAE",  //
          "RHRHRH",  //
          "AEAEAE",  //
          "HHHHRH"});
    EXPECT_TRUE(Board().CheckEmulateTrace());
    At(5, 1).ApplyStatus(BTL_ICON_STATUS::FREEZE, true);
    At(5, 2).ApplyStatus(BTL_ICON_STATUS::ROCK, true);
    EXPECT_FALSE(Board().CheckEmulateTrace());
    EXPECT_FALSE(Board().ReplaceIconListWithBlockCheck(BTL_ICON_KIND::REPAIR, BTL_ICON_KIND::ENERGY, true, 0, 0));
    // Takes the statuses off every panel that has one, the frozen one and the rock alike, and the
    // line of H can be traced again.
    Board().SetRefreshStatusIconList(Board().GetTrapIconList());
    EXPECT_TRUE(Board().CheckEmulateTrace());
}

TEST_F(BoardTest, AKindThatWasWipedOutComesBack) {
    Deal({"AAAAAA",  //
          "EEEEEE",  //
          "AAAAAA",  //
          "EEEEEE",  //
          "HHHHHH",  //
          "RRREEE"});
    Board().m_LeadKind = BTL_ICON_KIND::ATTACK;
    // These are all the R on the board. Three new panels come, and at least one of them has to be
    // an R, or the kind would be gone.
    Flush(Panels({{5, 0}, {5, 1}, {5, 2}}));
    EXPECT_GE(Board().GetIconNum(BTL_ICON_KIND::REPAIR), 1);
    EXPECT_EQ(Board().m_LeadKind, BTL_ICON_KIND::ATTACK) << "another kind was flushed";
}

TEST_F(BoardTest, EnemiesComeWhereTheStageCantWait) {
    // The stage is changed before UseStage, so that the battle gets the new limit.
    m_Stage._En_Drop_Limit_Type = 1;
    UseStage();
    Deal({"AAAAAA", "EEEEEE", "RRRRRR", "HHHHHH", "EEEEEE", "RRRRRR"});
    Battle().Setting().m_EnTurnNum = 5;
    // With a rate of 0 no enemy comes by chance, so the one that appears is owed to the stage's
    // limit.
    Battle().m_Computer->m_EmAppearRate = 0;
    Flush(Panels({{0, 0}, {0, 1}, {0, 2}}));
    EXPECT_TRUE(Board().m_IsEnDrop);
    EXPECT_EQ(Board().GetIconNum(BTL_ICON_KIND::ENEMY), 1);
    // Taking an enemy's panel off removes the enemy, too, and the panel that falls in its place
    // brings no other.
    Flush(Board().GetIconList(BTL_ICON_KIND::ENEMY));
    EXPECT_FALSE(Battle().m_EnemyManager->IsExistEnemy());
}

TEST_F(BoardTest, AScriptDecidesWhatComes) {
    Deal({"AAAAAA", "EEEEEE", "RRRRRR", "HHHHHH", "EEEEEE", "RRRRRR"});
    Board().SetFixSupplyKindList(Make<List<BTL_ICON_KIND>>(
        List<BTL_ICON_KIND>{BTL_ICON_KIND::HERB, BTL_ICON_KIND::ENERGY, BTL_ICON_KIND::REPAIR}));
    // The script is used up column by column, from the lowest gap upwards: the herb goes to (1,
    // 0), the energy to (0, 0) and the repair to (0, 1). Read as row 0 and then row 1, that is
    // ERH.
    Flush(Panels({{0, 0}, {1, 0}, {0, 1}}));
    EXPECT_EQ(Row(0).substr(0, 2) + Row(1).substr(0, 1), "ERH");
}

TEST_F(BoardTest, AWholeNewBoardReplacesTheOld) {
    Deal({"AAAAAA", "EEEEEE", "RRRRRR", "HHHHHH", "XXXXXX", "RRRRRR"});
    // Keeps hold of the old panels after they have left the board, so that they can be told from
    // new ones of the same kind.
    const IconList old = Board().GetIconList();
    Board().SetUpdateFlushFinalList(Make<IconList>(old), true);
    Board().FlushFinal();
    Board().SupplyInitAll();
    EXPECT_FALSE(Battle().m_EnemyManager->IsExistEnemy());
    for (const Ref<BattleIcon>& icon : old) EXPECT_FALSE(Board().GetIconList().Contains(icon));
    EXPECT_EQ(Board().GetIconList().Count(), 36);
}

// ---------------------------------------------------------------------------------------------------------------------

TEST_F(BoardTest, SkillsChangeKindsUnlessNothingCouldBeTraced) {
    Deal({"AEAEAE", "RHRHRH", "AEAEAE", "RHRHRH", "AEAEAE", "RHRHRH"});
    At(1, 1).m_Effect = BTL_ICON_EFFECT::HALF;
    // Turning herbs into herbs moves no kind, so the board would still have no trace and the
    // change is refused. No chocolate may be left behind, and the HALF on a herb has to be there
    // still.
    EXPECT_FALSE(Board().ReplaceIconListWithBlockCheck(BTL_ICON_KIND::HERB, BTL_ICON_KIND::HERB, false, -1, -1,
                                                       BTL_ICON_EFFECT::CHOCO));
    EXPECT_EQ(Board().GetEffectIconCount(BTL_ICON_EFFECT::CHOCO), 0);
    EXPECT_EQ(Board().GetHalfIconNum(), 1);

    Deal({"AEAEAE", "RHRHRH", "AEAEAE", "RHRHRH", "AEAEAE", "HHHXRH"});
    ASSERT_TRUE(Board().ReplaceIconListWithBlockCheck(BTL_ICON_KIND::ENEMY, BTL_ICON_KIND::HERB, false));
    EXPECT_EQ(Row(5), "HHHHRH");
    EXPECT_FALSE(Battle().m_EnemyManager->IsExistEnemy() || At(5, 3).m_Enemy);
    // The counts are in the order attack, energy, repair, herb, enemy. Six H in the upper rows and
    // five in the last make 11, and the enemy that became a herb is no longer counted.
    EXPECT_EQ(Board().m_IconNums, (List<int>{9, 9, 7, 11, 0}));

    // Chocolate comes in types, and only once.
    ASSERT_TRUE(Board().ReplaceIconListWithBlockCheck(BTL_ICON_KIND::HERB, BTL_ICON_KIND::HERB, false, 5, 5,
                                                      BTL_ICON_EFFECT::CHOCO));
    List<int> types;
    for (const Ref<BattleIcon>& icon : *Board().m_ReplacedIconList)
        types.push_back(static_cast<int>(icon->m_SubEffect));
    // The two fives ask for five panels, and each of them gets another type, from 4 down to 0.
    EXPECT_THAT(types, ElementsAre(4, 3, 2, 1, 0));
    ASSERT_TRUE(Board().ReplaceIconListWithBlockCheck(BTL_ICON_KIND::HERB, BTL_ICON_KIND::HERB, false, -1, -1,
                                                      BTL_ICON_EFFECT::CHOCO));
    // With -1 there is no limit. Eleven herbs less the five that are chocolate already leave six.
    EXPECT_EQ(Board().m_ReplacedIconList->Count(), 6);

    // An effect belongs to the kind it was given to, so an attack panel that turns into energy
    // must lose it.
    At(0, 0).m_Effect = BTL_ICON_EFFECT::FUTEN;
    ASSERT_TRUE(Board().ReplaceIconListWithBlockCheck(BTL_ICON_KIND::ATTACK, BTL_ICON_KIND::ENERGY, false));
    EXPECT_EQ(At(0, 0).m_Effect, BTL_ICON_EFFECT::NORMAL) << "whatever it was as a gun";
}

TEST_F(BoardTest, SinglePanelsBecomeOthers) {
    Deal({"AAAAAA", "EEEEEE", "RRRRRR", "HHHHHH", "EEEEEE", "RRRRRR"});
    const Ref<BattleIcon> icon = &At(0, 0);
    // The leader's shell and the panel's effect are set together. When that panel becomes an
    // enemy, the shell has to go with it.
    Leader()._is_steel_shell = 1;
    icon->m_Effect = BTL_ICON_EFFECT::ORIGINAL_HEATHER;
    ASSERT_TRUE(Board().ReplaceIconToEnemy(icon, ENEMY_POP_TYPE::NORMAL));
    EXPECT_EQ(Leader()._is_steel_shell, 0);
    EXPECT_EQ(Battle().m_EnemyManager->m_EmList[0]->_Icon, icon);
    EXPECT_EQ(Board().GetIconNum(BTL_ICON_KIND::ATTACK), 5);
    // An enemy's panel is not turned into another kind by this call, so the enemy can't lose its
    // place this way.
    EXPECT_FALSE(Board().ReplaceIconToKind(icon, BTL_ICON_KIND::HERB, BTL_ICON_EFFECT::NORMAL));

    ASSERT_TRUE(Board().ReplaceIconToShell(&At(1, 0), BTL_ICON_GUN_TYPE::SPECIAL));
    EXPECT_EQ(Board().GetShellIconNum(), 1);
    At(1, 1).ApplyStatus(BTL_ICON_STATUS::ICE, true);
    // Of the twelve E in rows 1 and 4, the one that became a shell and the one under ice can't be
    // replaced.
    EXPECT_EQ(Board().GetReplaceIconList(BTL_ICON_KIND::ENERGY).Count(), 10);

    // The two panels change places: the enemy that stood at (0, 0) goes to (5, 5) and the R comes
    // up.
    Board().ReplaceIcon(&At(5, 5), &At(0, 0));
    EXPECT_EQ(Row(0), "RAAAAA");
    EXPECT_EQ(Row(5), "RRRRRX");
}

TEST_F(BoardTest, AShuffleLeavesSomethingToTrace) {
    Deal({"AEAEAE", "RHRHRH", "AEAEAE", "RHRHRH", "AEAEAE", "XHRHRH"});
    ASSERT_FALSE(Board().CheckEmulateTrace());
    ASSERT_TRUE(Board().ShuffleAllWithBlockCheck());
    EXPECT_TRUE(Board().CheckEmulateTrace()) << Rows();
    EXPECT_EQ(Board().GetIconList().Count(), 36);
    const Ref<BattleIcon> enemy = Board().GetIconList(BTL_ICON_KIND::ENEMY)[0];
    // After a shuffle the map and the panel must agree: the cell that the enemy's panel names has
    // to hold that very panel.
    EXPECT_EQ(&At(enemy->m_Row, enemy->m_Col), enemy.Get());
}

TEST_F(BoardTest, StatusesSpareWhomTheyMust) {
    Deal({"AAAAAA", "EEEEEE", "RRRRRR", "HHHHHH", "EEEEEE", "XXXXXX"});
    const auto able = [](BTL_ICON_STATUS status) { return Board().GetAbleChangeStatusIconList(status).Count(); };
    // Makes one attack panel a gun. Freezing may hit all 36 panels, flames spare the six enemies,
    // ice spares the gun as well, and acid is for enemies only.
    At(0, 0).m_GunType = BTL_ICON_GUN_TYPE::ATTACK;
    EXPECT_EQ(able(BTL_ICON_STATUS::FREEZE), 36);
    EXPECT_EQ(able(BTL_ICON_STATUS::FLAME), 30);
    EXPECT_EQ(able(BTL_ICON_STATUS::ICE), 29);
    EXPECT_EQ(able(BTL_ICON_STATUS::ACID), 6);

    // Asked for none, the call succeeds and marks nothing.
    EXPECT_TRUE(Board().SetRandomStatus(BTL_ICON_STATUS::ACID, 3, 5, 0, true));
    EXPECT_EQ(Board().GetTrapIconList().Count(), 0);
    // An amount of 5.5 marks six panels. Those are all the enemies, so the next call finds nobody
    // left and fails.
    EXPECT_TRUE(Board().SetRandomStatus(BTL_ICON_STATUS::ACID, 1, 5, 5.5f, true));
    EXPECT_EQ(Board().GetStatusIconNum(BTL_ICON_STATUS::ACID), 6);
    EXPECT_FALSE(Board().SetRandomStatus(BTL_ICON_STATUS::ACID, 1, 5, 1, true));
    // The status was given for one turn, so a single step ends it.
    Board().SubStatusRequireTurn();
    EXPECT_EQ(Board().GetTrapIconList().Count(), 0);

    // Three attack panels are enough, so most may be frozen.
    EXPECT_TRUE(Board().SetRandomStatusWithBlockCheck(Board().GetIconList(), BTL_ICON_STATUS::FREEZE, 2, 0, 10, true));
    EXPECT_EQ(Board().m_TargettedIconList->Count(), 10);
    // With 35 more of the 36 frozen no trace would be left. The call is refused and the ten frozen
    // before stay as they are.
    EXPECT_FALSE(Board().SetRandomStatusWithBlockCheck(Board().GetIconList(), BTL_ICON_STATUS::FREEZE, 2, 0, 35, true));
    EXPECT_EQ(Board().GetTrapIconList().Count(), 10);
}

// ---------------------------------------------------------------------------------------------------------------------

TEST_F(BoardTest, NewPanelsGetFaces) {
    Deal({"AAAAAA", "EEEEEE", "RRRRRR", "HHHHHH", "EEEEEE", "XXXXXX"});
    const IconList all = Board().GetIconList();
    // A rate of 1 is certain, so the numbers can be told exactly. HIGH takes the twelve E, and as
    // a panel has one effect at a time, the twelve XMAS panels must be others.
    Board().CheckAndSetHighPanel(all, 1, BTL_ICON_KIND::ENERGY);
    Board().CheckAndSetXmasPanel(all, 1);
    Board().CheckAndSetSerumHeartPanel(all, 1);
    Board().CheckAndSetEquipShellSPanel(all, 1);
    Board().CheckAndSetEquipShellSleepPanel(all, 1);
    EXPECT_EQ(Board().GetEffectIconCount(BTL_ICON_EFFECT::HIGH), 12);
    EXPECT_EQ(Board().GetEffectIconCount(BTL_ICON_EFFECT::XMAS), 12);
    EXPECT_EQ(Board().GetIconNum([](const BattleIcon& icon) { return icon.m_IsDoping; }), 6);
    EXPECT_EQ(At(0, 3).m_DopingType, BTL_ICON_DOPING::SLEEP_SHELL);

    Deal({"AAAAAA", "EEEEEE", "RRRRRR", "HHHHHH", "EEEEEE", "XXXXXX"});
    Battle().Setting().m_IsTutorial = true;
    // The rates go by kind, in the same order as the counts. Even at 100 for all of them a
    // tutorial gives no gold.
    Board().CheckAndSetGoldPanel(Board().GetIconList(), {100, 100, 100, 100, 100});
    EXPECT_EQ(Board().GetGoldIconNum(), 0);
    Battle().Setting().m_IsTutorial = false;
    Leader().AddKindGetStock(BTL_ICON_KIND::HERB, 9);
    // Herbs and enemies both have 100 here, twelve panels together, yet only six turn to gold. The
    // stock of herbs is used up by it and falls from 9 to 0.
    Board().CheckAndSetGoldPanel(Board().GetIconList(), {0, 0, 0, 100, 100});
    EXPECT_EQ(Board().GetGoldIconNum(), 6);
    EXPECT_EQ(Leader().GetKindGetStock(BTL_ICON_KIND::HERB), 0);
}

TEST_F(BoardTest, ShellsFollowTheirTables) {
    Deal({"AAAAAA", "EEEEEE", "RRRRRR", "HHHHHH", "EEEEEE", "XXXXXX"});
    Quest_Stage_BigBossRow stage;
    stage._w_shell_appear_rate = 100;
    // The second type has no weight, so a double shell can only be made of the first, third and
    // fourth: 13, 14 or 34.
    stage._w_shell_type_rate = {100, 0, 100, 100};
    const List<float> added(19, 0);
    // The lottery is open for a single draw. It closes itself, and one shell comes although six
    // attack panels were offered.
    Board().m_ShellLottery = true;
    Board().CheckAndSetTypeGunPanel(Board().GetIconList(), stage, 0, added);
    EXPECT_FALSE(Board().m_ShellLottery);
    EXPECT_EQ(Board().GetShellIconNum(), 1);
    EXPECT_THAT(At(0, 0).m_GunType,
                testing::AnyOf(BTL_ICON_GUN_TYPE::DBL_13, BTL_ICON_GUN_TYPE::DBL_14, BTL_ICON_GUN_TYPE::DBL_34));
    EXPECT_TRUE(Board().HasExcludeRainbowShellIcon());
}

// ---------------------------------------------------------------------------------------------------------------------

struct SearchCase {
    const char* name;
    std::array<std::string_view, 6> rows;
    // The kind to look for as the map numbers it, and the number of cells and the rate that should
    // be found.
    int kind, length, rate;
};
// GoogleTest finds this by the type's namespace and names a failing case by its title instead of
// its bytes.
void PrintTo(const SearchCase& c, std::ostream* out) { *out << c.name; }

class AutoTraceTest : public testing::TestWithParam<SearchCase> {};
// Lays the letters out as the search sees them, a kind and a bonus for each cell, and checks the
// way found by its length, its rate and its shape.
TEST_P(AutoTraceTest, FindsTheBestWay) {
    const SearchCase& c = GetParam();
    AutoTraceMap map;
    // Cells are numbered row by row, so row 2, column 3 is cell 15.
    for (std::size_t cell = 0; cell < 36; ++cell) {
        const char panel = c.rows[cell / 6][cell % 6];
        // X and B count as attack, so that a line of A may run over them; they differ by their
        // bonus, 100 and 800. Whatever is neither attack nor energy gets -1 and belongs to no
        // kind.
        map.kinds[cell] = panel == 'A' || panel == 'X' || panel == 'B' ? 0 : panel == 'E' ? 1 : -1;
        map.bonuses[cell] = panel == 'X' ? 100 : panel == 'B' ? 800 : 0;
    }
    const AutoTrace found = FindAutoTrace(map, c.kind, 1);
    EXPECT_EQ(found.cells.Count(), c.length);
    EXPECT_EQ(found.rate, c.rate);
    // Each step must go to a neighbour, slanting ones included. Starting at 1 also lets a way
    // without cells pass through untouched.
    for (std::size_t i = 1; i < found.cells.size(); ++i) {
        const int a = found.cells[i - 1], b = found.cells[i];
        EXPECT_LE(std::max(std::abs(a / 6 - b / 6), std::abs(a % 6 - b % 6)), 1);
    }
    // No cell may be used twice: a set drops duplicates, so the sizes would differ.
    EXPECT_EQ(std::set<int>(found.cells.begin(), found.cells.end()).size(), found.cells.size());
}
// A cell adds 1 to the rate and its bonus on top: AAXBA has five cells and 900 in bonuses, which
// makes 905. In the block of four each E touches the three others, so none is an end to start
// from. Of two groups the longer one wins, and two E with a third out of reach are no line.
INSTANTIATE_TEST_SUITE_P(
    Boards, AutoTraceTest,
    testing::Values(SearchCase{"bent line", {"A.....", ".A....", "..A...", "..A...", "......", "......"}, 0, 4, 4},
                    SearchCase{"over a boss", {"AAXBA.", "......", "......", "......", "......", "......"}, 0, 5, 905},
                    SearchCase{
                        "a block has no end", {"EE....", "EE....", "......", "......", "......", "......"}, 1, 0, 0},
                    SearchCase{"two groups", {"EEE...", "......", "......", "......", "......", "EEEE.."}, 1, 4, 4},
                    SearchCase{"too few", {"EE....", "......", "E.....", "......", "......", "......"}, 1, 0, 0}));

TEST_F(BoardTest, SearchesForThePlayerBesideTheGame) {
    Deal({"AEAEAE",  //
          "RHRHRH",  //
          "AEAEAE",  //
          "RRRRRR",  //
          "AEAEAE",  //
          "HHXAAH"});
    // The search doesn't answer at once: the flag stays up until a later frame takes the result
    // over.
    Board().CheckAutoTraceSim(-1);
    Board().AsyncExecAutoTraceSim();
    EXPECT_TRUE(Board().m_IsAutoTraceSearching);
    // Frames alone may run by faster than the search, so each one also waits a millisecond. The
    // limit of 2000 keeps a search that never ends from hanging the test.
    for (int frame = 0; frame < 2000 && Board().m_IsAutoTraceSearching; ++frame) {
        World::Frame(0.01f);
        std::this_thread::sleep_for(std::chrono::milliseconds(1));
    }
    ASSERT_FALSE(Board().m_IsAutoTraceSearching);
    ASSERT_TRUE(Board().m_TraceCheckAttackList && Board().m_TraceCheckRepairList);
    EXPECT_EQ(Board().m_TraceCheckEnemyCount, 1);
    for (const Ref<BattleIcon>& icon : *Board().m_TraceCheckRepairList) EXPECT_TRUE(icon->IsRepair());

    // A solid block has no end to begin at, but it is a line all the same.
    Deal({"RRAHRR", "EHEEAA", "HARRHR", "RERRAE", "HEAHAR", "HAREER"});
    // The only three R that hang together are in the block in the middle; the others stand alone
    // or in pairs. FindTraces works without waiting for frames and takes three of the block's
    // four.
    Board().FindTraces();
    ASSERT_TRUE(Board().m_TraceCheckRepairList);
    EXPECT_EQ(Board().m_TraceCheckRepairList->Count(), 3);

    // Whoever waits no longer gets nothing late.
    Board().CheckAutoTraceSim(-1);
    Board().AsyncExecAutoTraceSim();
    // Drops the list found before as well as the search still under way, so nothing may turn up in
    // the frames that follow.
    Board().CleanAutoTrace();
    for (int frame = 0; frame < 5; ++frame) World::Frame(0.01f);
    EXPECT_FALSE(Board().m_TraceCheckRepairList);
}

}  // namespace
}  // namespace zel
