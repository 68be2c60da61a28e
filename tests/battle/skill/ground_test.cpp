// What lies on the ground and on panels, and the traps of a stage.
#include <gmock/gmock.h>

#include "../compute/fight.h"
#include "battle/model/cell.h"
#include "battle/model/enemy.h"
#include "battle/model/panel.h"
#include "battle/records/turn_states.h"
#include "battle/skill/ground.h"
#include "data/defs/difficulty_set.h"
#include "data/defs/enemy_id.h"
#include "data/defs/enums/panel.h"
#include "data/defs/enums/stage.h"
#include "data/defs/params/battle.h"
#include "data/player/arms_skill.h"
#include "net/connection/sys_net.h"

using namespace testing;

namespace zel {

// Drives the battle's turn effects over a six by six board and checks what cells, panels and stage
// traps do to the party and to enemies. A test puts a status on a cell or panel, often draws a
// trace, then runs a table such as kAfterTrace or kUnderEnemies, or calls KeepGround or the
// computer directly. Everything works on the one battle that the constructor begins, so each step
// sees what the last one left. Order counts: a trace has to be drawn before the effects that
// answer it, and counters and statuses are set by hand just before the call that reads them.
class GroundTest : public FightTest {
  protected:
    GroundTest() {
        Begin(5, {Agent(1, 20), Agent(2, 20)});
        Meet({"AAEERR", "HHAAEE", "RRHHAX", "XEERRH", "HAAEER", "RRHHAA"});
        // The round maximum makes the expected numbers easy to follow, and with _d_hp at zero no
        // loss of health can hide in that second store.
        Leader()._hp = Leader()._hp_max = 1000;
        Leader()._d_hp = Leader()._d_hp_max = 0;
    }
    BattleMapInfo& Cell(int row, int col) { return Battle().m_GridMap->At(row, col); }
    // Runs a table once from front to back and drops the name that each effect returns. Tests that
    // need that name, or a single effect, call run themselves.
    void Run(const std::vector<TurnEffect>& effects) {
        for (const TurnEffect& effect : effects) effect.run(SkillComputer(), effect.name);
    }
    // Counts over the whole map, for ground whose number is fixed while its place is not.
    int Lying(BTL_MAP_STATUS status) {
        int num = 0;
        for (const auto& row : Battle().m_GridMap->m_MapInfos)
            num += static_cast<int>(std::ranges::count(row, status, &BattleMapInfo::m_Status));
        return num;
    }
    // Leaves the stage with exactly one trap, wiped before it is filled so that nothing stays from
    // an earlier call. The reference points into m_StageTraps and holds only until that list is
    // resized.
    BattleTrapData& Trap(STAGE_TRAP kind, int num, int rate = 100) {
        computer.m_StageTraps.resize(1);
        BattleTrapData& trap = computer.m_StageTraps[0];
        trap = {};
        trap.StageTrap = kind, trap.TrapObjectCount = num, trap.TrapSuccessRate = rate;
        return trap;
    }
    const BattleCmnParam& battle = *Params::Battle();
};

TEST_F(GroundTest, AnswersWhoeverTreadsOnIt) {
    // A case may leave before empty, as the loop checks it, but after is called without a check
    // and has to be set.
    struct Case {
        BTL_MAP_STATUS status;
        std::function<void()> before, after;
    };
    PlayerParam& pl = Leader();
    // The rate is doubled because two of the three traced cells carry the spears. It is worked out
    // here, before any case changes the leader.
    const int spear = pl.CalcHPRate(static_cast<float>(2 * battle.TrapDmgRate_Spear));
    using enum BTL_MAP_STATUS;
    const Case cases[] = {
        {SPEAR, {}, [&] { EXPECT_EQ(pl._hp, 1000 - spear); }},
        {SPEAR, [&] { pl._hp = 3; }, [&] { EXPECT_EQ(pl._hp, 1); }},  // it spares the last point
        {SANCTUARY, [&] { pl._hp = 500, pl[_is_sanctuary] = 3, pl._sanctuary_heal_rate = 0.1f, pl._is_poison = 2; },
         [&] {
             // A rate of 0.1 on a maximum of 1000 heals 100 for each of the two cells: 500 + 100 +
             // 100 = 700.
             EXPECT_EQ(pl._hp, 700);  // for each panel
             EXPECT_FALSE(pl.IsPoison());
         }},
        {ENROU, [&] { pl[_is_metsukon] = 3; }, [&] { EXPECT_EQ(pl._enrou_apply_num, 2); }},
        {ESCAPE_POINT, {}, [&] { EXPECT_EQ(pl._is_protection, 1); }},
        {UPLIFT,
         {},
         [&] {
             EXPECT_TRUE(pl.IsArmorBreak());
             EXPECT_EQ(pl._durability, 0);
         }},
        {ATELIER, {}, [&] { EXPECT_EQ(pl._hp, 1); }},
        {ELECTRIC_FLOOR, [&] { pl._is_anti_trap = 3; },  // safe from traps, but not from what they bring
         [&] {
             EXPECT_EQ(pl._hp, 1000);
             EXPECT_TRUE(pl.IsSplit());
         }},
        {LANDMINE, {}, [&] { EXPECT_EQ(Lying(LANDMINE), 0); }},
    };
    // A full copy, because the cases wound, poison and stun the same leader and each must begin
    // from the constructor's values.
    const PlayerParam fresh = pl;
    for (const Case& each : cases) {
        SCOPED_TRACE(EnumText(each.status));
        pl = fresh;
        if (each.before) each.before();
        // Only the first two cells of the trace get the status. The third, (1, 4), stays as it
        // was, so whatever counts by panel counts two.
        Cell(0, 2).m_Status = Cell(0, 3).m_Status = each.status;
        Trace({{0, 2}, {0, 3}, {1, 4}});
        Run(kAfterTrace);
        each.after();
        // With the ground plain again and no new trace drawn, a second run of the table must leave
        // health alone. Clearing both cells also keeps this status out of the next case.
        Cell(0, 2).m_Status = Cell(0, 3).m_Status = NORMAL;
        const int hp = pl._hp;
        Run(kAfterTrace);
        EXPECT_EQ(pl._hp, hp) << "it comes twice";
    }
}

TEST_F(GroundTest, PanelsAnswerOnlyTheTraceThatTookThem) {
    At(1, 0).m_Effect = BTL_ICON_EFFECT::PLUM_HEART;  // would cure others
    Trace({{1, 0}, {1, 1}, {2, 2}});
    Run(kAfterTrace);
    // The bomb is laid only after the first trace has been answered. If it vanished in the second
    // run, the heart of the first trace would still be at work, though the new trace never touched
    // it.
    At(5, 5).ApplyStatus(BTL_ICON_STATUS::BOMB, true);
    Trace({{0, 2}, {0, 3}, {1, 4}});
    Run(kAfterTrace);
    EXPECT_TRUE(At(5, 5).IsBombPanel());
}

TEST_F(GroundTest, PanelsOfIceTakeAFewHits) {
    At(0, 2).ApplyStatus(BTL_ICON_STATUS::ICE, false);
    At(0, 2).m_StatusDurability = 2;
    // Each call draws the same trace and reads the panel that is then at (0, 2). From a durability
    // of 2, the first hit leaves the ice standing and the second breaks it.
    const auto hit = [&] {
        Trace({{0, 2}, {0, 3}, {1, 4}});
        Run(kAfterTrace);
        return At(0, 2).m_Status;
    };
    EXPECT_EQ(hit(), BTL_ICON_STATUS::ICE);
    EXPECT_EQ(hit(), BTL_ICON_STATUS::NORMAL);
}

TEST_F(GroundTest, CatchesEachEnemyOnce) {
    Enemy& em = *At(2, 5).m_Enemy;
    // Health far above the trap's damage keeps the enemy alive through every run below, so equal
    // health really means that it was not hit again.
    em.Param()._hp = em.Param()._hp_max = 1'000'000;
    Cell(2, 5).m_Status = BTL_MAP_STATUS::RED_TRAP;
    Run(kUnderEnemies);
    const int hurt = em.Param()._hp;
    EXPECT_LT(hurt, 1'000'000);
    Run(kUnderEnemies);
    EXPECT_EQ(em.Param()._hp, hurt);
    // Only vines hold it all the same.
    Cell(2, 5).m_RectStatus = BTL_MAP_RECT_STATUS::KYOKUJU;
    Run(kUnderEnemies);
    EXPECT_TRUE(em.IsKaramikyokuju());
    // Whoever can't be numbed is still seen in the trap.
    em.Param()._enemy_type = ENEMY_TYPE::STOLEN, em.SetTrapApply(false);
    Cell(2, 5).m_Status = BTL_MAP_STATUS::BLUE_TRAP, Cell(2, 5).m_RectStatus = {};
    Run(kUnderEnemies);
    EXPECT_FALSE(em.IsParalyze());
    // The enemy's panel is still listed for the show although the paralysis did not take, so being
    // listed must not be read as being numbed.
    EXPECT_THAT(computer.PfParam()._TempSkillApplyList, ElementsAre(em._Icon));
}

TEST_F(GroundTest, ThievesAreSafeFromWhateverTakesAShare) {
    Enemy &thief = *At(2, 5).m_Enemy, &other = *At(3, 0).m_Enemy;
    thief.Param()._enemy_type = ENEMY_TYPE::STOLEN;
    for (Enemy* em : {&thief, &other}) {
        em->Param()._hp = em->Param()._hp_max = 1000;
        // The status goes on the cell beneath each enemy's panel. Both start at 1000: the thief
        // keeps all of it, while the other is left with its last point.
        em->_Icon->MapInfo().m_Status = BTL_MAP_STATUS::HASHOKU;
    }
    Run(kUnderEnemies);
    EXPECT_EQ(thief.Param()._hp, 1000);
    EXPECT_EQ(other.Param()._hp, 1);
}

TEST_F(GroundTest, AnEchoFieldRestsWithoutEchoes) {
    PlayerParam &pl = Leader(), &other = *setting.m_MemberPlParams[1];
    // The leader has the field but no echoes, and the mate still holds a share of it. The run must
    // take the mate's share and leave the leader's own field, which the next echo wakes.
    pl._is_zankyo_field = 1, pl._is_zankyo = 0, other._is_zankyo_field_sub = 3;
    Run(kAfterTrace);
    EXPECT_EQ(other._is_zankyo_field_sub, 0);
    pl._is_zankyo = 1;
    EXPECT_TRUE(pl.IsZankyoField()) << "the next one wakes it";
    // Both stores of health have to be empty for the leader to count as fallen. Falling ends the
    // field itself, where a lack of echoes only let it rest.
    pl._hp = pl._d_hp = 0;
    Run(kAfterTrace);
    EXPECT_EQ(pl._is_zankyo_field, 0);
}

TEST_F(GroundTest, LastsAsLongAsTheStateThatLaidIt) {
    PlayerParam& pl = Leader();
    // The state's number decides what KeepGround does: at 7 the cells stay in place, at 6 they may
    // move but there are still two, as _sanctuary_set_num says, and at 1 they are lifted. The test
    // sets each number by hand.
    pl[_is_sanctuary] = 7, pl._sanctuary_set_num = 2;
    Cell(0, 0).m_Status = Cell(1, 1).m_Status = BTL_MAP_STATUS::SANCTUARY;
    KeepGround(true);
    EXPECT_EQ(Cell(0, 0).m_Status, BTL_MAP_STATUS::SANCTUARY);
    pl[_is_sanctuary] = 6;  // now it wanders
    KeepGround(true);
    EXPECT_EQ(Lying(BTL_MAP_STATUS::SANCTUARY), 2);
    pl[_is_sanctuary] = 1;
    KeepGround(true);
    EXPECT_EQ(Lying(BTL_MAP_STATUS::SANCTUARY), 0);
}

TEST_F(GroundTest, PairsShareWhatTheyAre) {
    using enum BTL_MAP_STATUS;
    // Three in all: each kind of a pair that wanders has two of them.
    Leader()[_is_luintiim] = 6;
    // One cell of each kind is laid, yet two of each are expected, so KeepGround lays its own
    // number and does not just move what it finds.
    Cell(0, 0).m_Status = FALL_SPEAR_A, Cell(0, 1).m_Status = FALL_SPEAR_B;
    KeepGround(true);
    EXPECT_EQ(Lying(FALL_SPEAR_A), 2);
    EXPECT_EQ(Lying(FALL_SPEAR_B), 2);
    // Points of death of both kinds go twice as fast.
    for (const int col : {2, 3}) Cell(5, col).m_Status = DEATH_POINT, Cell(5, col).m_RestTurn = 2 * col - 1;
    KeepGround(true);
    EXPECT_EQ(Cell(5, 2).m_RestTurn, 2);
    // Now both kinds lie there and a call takes two turns: (5, 2) goes from 2 to 0 and is plain
    // again, (5, 3) goes from 4 to 2, and the new point with 1 turn is gone.
    Cell(5, 4).m_Status = DEATH_POINT_2, Cell(5, 4).m_RestTurn = 1;
    KeepGround(true);
    EXPECT_EQ(Lying(DEATH_POINT_2), 0);
    EXPECT_EQ(Cell(5, 2).m_Status, NORMAL);
    EXPECT_EQ(Cell(5, 3).m_RestTurn, 2);
}

TEST_F(GroundTest, SweptDustStaysAwayUnlessABattleBeginsWithIt) {
    using enum BTL_MAP_STATUS;
    const auto swept = [&] { return setting.m_AppliedTrapMapTypeDestroy.at(static_cast<std::size_t>(DUST)); };
    const auto sweep = [&] {
        computer.InvokePlSkill(setting.m_PlParam, SKILL_ID::HANATSUDURI_C);
        computer.DoComputePlSkill(0);
    };
    // The list is indexed by status and swept() reads it with at(), which throws beyond the end,
    // so it has to reach past DUST. Zero means not swept.
    setting.m_AppliedTrapMapTypeDestroy.assign(200, 0);
    setting.m_ResetTrapDestroyRestTurn = 0;
    sweep();
    EXPECT_EQ(setting.m_ResetTrapDestroyRestTurn, 0) << "there was nothing";
    Cell(0, 0).m_Status = Cell(0, 1).m_Status = DUST;
    Leader()._is_passive_first_trap_destroy = 1;
    // The effect is taken by position, so it has to stay first in kAtStart for this test to hold.
    const TurnEffect& first = kAtStart.front();
    EXPECT_EQ(first.run(SkillComputer(), first.name), "TRAP_DESTROY");
    EXPECT_EQ(swept(), 1);
    sweep();
    // The mark tells how the dust went: the passive at the start left 1, and the skill raises it
    // to 100.
    EXPECT_EQ(swept(), 100);
    EXPECT_EQ(Lying(DUST), 0);
}

// Some curse whoever has shot them, and nobody else.
TEST_F(GroundTest, OnlyShotsWakeACurse) {
    // Meets a new board each time, so the omens of one death can't be taken for those of another.
    // A health of 1 lets any harm kill, and the check for death matters because zero omens from a
    // living enemy would prove nothing.
    const auto fell = [&](const std::function<void(Enemy&)>& how) {
        Meet({"AAEERR", "HHAAEE", "RRHHAX", "XEERRH", "HAAEER", "RRHHAA"});
        Enemy& em = *At(2, 5).m_Enemy;
        em.Param()._id = ENEMY_ID::NORMAL_MU, em.Param()._hp = 1;
        how(em);
        EXPECT_TRUE(em.IsDie());
        return computer.m_Treads.omens;
    };
    EXPECT_EQ(fell([&](Enemy& em) {
                  em.SetBurn(2);
                  computer.DoComputeEmTurnEnd();
              }),
              0);
    EXPECT_EQ(fell([&](Enemy&) { Trace({{1, 3}, {2, 4}, {2, 5}}); }), 1);
    computer.DoComputePlContinue();
    EXPECT_EQ(computer.m_Treads.omens, 0) << "whoever stands up again would be cursed at once";
}

TEST_F(GroundTest, StagesRenewTheirTraps) {
    Trap(STAGE_TRAP::UPLIFT, 3);
    computer.LayTraps();
    EXPECT_EQ(Lying(BTL_MAP_STATUS::UPLIFT), 3);
    std::vector<int> moved;
    // Numbers the cells row by row, so 13 is row 2, column 1. The list is always in rising order,
    // which lets two turns be compared directly.
    const auto places = [&] {
        std::vector<int> found;
        for (int i = 0; i < 36; ++i)
            if (Cell(i / 6, i % 6).m_Status == BTL_MAP_STATUS::UPLIFT) found.push_back(i);
        return found;
    };
    for (int turn = 1; turn <= 2 * battle.TrapRefreshTurn_Uplift; ++turn) {
        const std::vector<int> before = places();
        computer.RenewTraps();
        EXPECT_EQ(places().size(), 3u);
        if (places() != before) moved.push_back(turn);
    }
    // The traps move one turn before each multiple of the refresh: with a refresh of 5, that would
    // be turns 4 and 9. In every turn their number stays at three.
    EXPECT_THAT(moved, ElementsAre(battle.TrapRefreshTurn_Uplift - 1, 2 * battle.TrapRefreshTurn_Uplift - 1));
}

TEST_F(GroundTest, InfestedPanelsAreSeenAtOnceAndNotByTheNextShow) {
    Trap(STAGE_TRAP::ICE, 3);
    computer.LayTraps();
    EXPECT_EQ(Board().GetStatusIconNum(BTL_ICON_STATUS::ICE), 3);
    EXPECT_THAT(*Board().m_TargettedIconList, IsEmpty());
}

TEST_F(GroundTest, WhomTrapsCannotCatchHearOnlyThat) {
    setting.m_MemberPlParams[1]->_is_anti_trap = 3;
    At(0, 2).ApplyStatus(BTL_ICON_STATUS::SAND_VORTEX, false);
    Trace({{0, 2}, {0, 3}, {1, 4}});
    // Runs this one effect alone, so that the lists below hold nothing from its neighbours. The
    // name has to be in the table, since the result of find is used at once.
    const TurnEffect& vortex =
        *std::ranges::find(kAfterTrace, std::string_view("TRAP_SAND_VORTEX"),
                           [](const TurnEffect& effect) { return std::string_view(effect.name); });
    vortex.run(SkillComputer(), vortex.name);
    const BattlePerformParam& told = computer.PfParam();
    ASSERT_EQ(told._PlAffectedStatus.size(), 1u);
    EXPECT_EQ(told._PlAffectedStatus[0].target, 0);
    // The protected mate gets an entry only to say that the trap failed, and the leader, who was
    // caught, gets none in this list.
    ASSERT_EQ(told._PlDmgList.size(), 1u);
    EXPECT_TRUE(told._PlDmgList[0].target == 1 && told._PlDmgList[0].is_trap_invalid);
}

TEST_F(GroundTest, WhoeverIsStuckHearsNothingOfMoreGlue) {
    const TurnEffect& crack =
        *std::ranges::find(kAfterTrace, std::string_view("REPLACE"),
                           [](const TurnEffect& effect) { return std::string_view(effect.name); });
    for (const int stuck : {0, 1, 2}) {
        // The number of stuck members runs from none to both; at 1 the leader is stuck and the
        // mate free. One free member is enough for the glue to be told.
        for (int i = 0; i < 2; ++i) setting.m_MemberPlParams[i]->_is_adhesive = i < stuck ? 3 : 0;
        At(0, 2).ApplyStatus(BTL_ICON_STATUS::ADHESIVE, false);
        At(0, 2).m_StatusDurability = 3;
        // The held panel is named by hand, in place of a trace that would have recorded it.
        computer.m_Treads.held = {&At(0, 2)};
        EXPECT_EQ(crack.run(SkillComputer(), crack.name), stuck == 2 ? "REPLACE" : "MAP_ADHESIVE") << stuck;
    }
}

TEST_F(GroundTest, NoMoreRocksFallThanTheStageHas) {
    Trap(STAGE_TRAP::ROCK, 2);
    // Three panels are offered to a stage with two rocks, so one of them must stay bare.
    computer.SupplyTraps({Ref<BattleIcon>(&At(0, 0)), Ref<BattleIcon>(&At(0, 1)), Ref<BattleIcon>(&At(0, 2))});
    EXPECT_EQ(Board().GetStatusIconNum(BTL_ICON_STATUS::ROCK), 2);
}

TEST_F(GroundTest, RocksLeaveTheirPanelsOnTheLastRow) {
    Trap(STAGE_TRAP::ROCK, 2);
    for (const int row : {4, 5}) At(row, 0).ApplyStatus(BTL_ICON_STATUS::ROCK, false);
    // Only the rock on row 5 is dropped. Its panel can be traced again, while the one on row 4
    // still blocks its own.
    EXPECT_THAT(DropRocks(), ElementsAre(Ref<BattleIcon>(&At(5, 0))));
    EXPECT_TRUE(At(5, 0).IsTrace(false));
    EXPECT_FALSE(At(4, 0).IsTrace(false));
}

TEST_F(GroundTest, BombsCountDownAndGoOff) {
    At(0, 0).ApplyStatus(BTL_ICON_STATUS::BOMB, false);
    At(0, 0).m_StatusDurability = 2;
    const TurnEffect& bombs =
        *std::ranges::find(kEnemiesDone, std::string_view("TRAP_BOMB"),
                           [](const TurnEffect& effect) { return std::string_view(effect.name); });
    // Health and durability are added up, because the blast may be borne by either.
    const int whole = Leader().GetSumHP() + Leader().GetSumDUR();
    // From a durability of 2, the first run only counts down and returns an empty name; the second
    // sets the bomb off.
    EXPECT_EQ(bombs.run(SkillComputer(), bombs.name), "");
    EXPECT_EQ(bombs.run(SkillComputer(), bombs.name), "TRAP_BOMB");
    EXPECT_LT(Leader().GetSumHP() + Leader().GetSumDUR(), whole);
    EXPECT_THAT(*computer.m_FlushFinalList, ElementsAre(Ref<BattleIcon>(&At(0, 0))));
}

TEST_F(GroundTest, AcidWeakensWhomItHurts) {
    const Ptr<PlayerParam>& safe = setting.m_MemberPlParams[1];
    safe->_is_anti_trap = 3;
    At(0, 0).ApplyStatus(BTL_ICON_STATUS::ACID_BOMB, false);
    // With a durability of 1, the acid goes off in the very first run.
    At(0, 0).m_StatusDurability = 1;
    Run(kEnemiesDone);
    EXPECT_TRUE(Leader().IsAttackDown() && Leader().IsDefDown());
    EXPECT_LT(Leader()._attack_down_mul_rate, 1);
    EXPECT_GT(Leader()._def_down_mul_rate, 1);
    EXPECT_FALSE(safe->IsAttackDown() || safe->IsDefDown());
}

TEST_F(GroundTest, WhoeverStandsBetweenTwoBlastsTakesBoth) {
    // Enemies stand at (0, 0), (0, 2) and (1, 1), and the last one touches both mined cells at a
    // corner. Each call meets a new board with full health, so the losses can be added and
    // compared.
    const auto loss = [&](std::initializer_list<int> mines) {
        constexpr int kHealth = 1'000'000;
        Meet({"XAXAEE", "AXAAEE", "RRHHAA", "AEERRH", "HAAEER", "RRHHAA"});
        for (const Ptr<Enemy>& em : Battle().m_EnemyManager->m_EmList) em->Param()._hp = em->Param()._hp_max = kHealth;
        for (const int col : mines) Cell(0, col).m_Status = BTL_MAP_STATUS::CLAYMORE;
        Run(kUnderEnemies);
        return kHealth - At(1, 1).m_Enemy->Param()._hp;
    };
    // Without this, the sum below would also hold if no blast did anything, as 0 = 0 + 0.
    EXPECT_GT(loss({0}), 0);
    EXPECT_EQ(loss({0, 2}), loss({0}) + loss({2}));
}

TEST_F(GroundTest, HeatHurtsEveryFifthTurn) {
    computer.m_StageTerrain = STAGE_TERRAIN::HEAT;
    const TurnEffect& heat = *std::ranges::find(kEnemiesDone, std::string_view("TERRAIN_HEAT"),
                                                [](const TurnEffect& effect) { return std::string_view(effect.name); });
    std::vector<int> hurt;
    // The loop counts with the setting's own turn number, which the effect reads. Heat comes at 2
    // and 7, noted here one higher as 3 and 8.
    for (setting.m_TurnNum = 0; setting.m_TurnNum < 10; ++setting.m_TurnNum)
        if (!heat.run(SkillComputer(), heat.name).empty()) hurt.push_back(setting.m_TurnNum + 1);
    EXPECT_THAT(hurt, ElementsAre(3, 8));
}

}  // namespace zel
