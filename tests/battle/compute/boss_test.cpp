/*
 * Puts one boss at a time into the top left corner of a board and checks its special move, the way
 * it cuts damage and how it dies. A test calls Come for the boss, sets the few fields that matter,
 * then runs a single step of the computer or sends a whole line through Trace. Results are read
 * back from the enemy, the panels and the perform params. Come renews the board and its enemies
 * but not the agent, so what one boss did to the agent is still there when the next one comes.
 */
#include "battle/model/enemy.h"
#include "battle/model/panel.h"
#include "battle/records/step_results.h"
#include "data/defs/difficulty_set.h"
#include "data/defs/enemy_id.h"
#include "data/defs/enums/enemy.h"
#include "data/defs/enums/fighter.h"
#include "data/defs/enums/panel.h"
#include "data/player/arms_skill.h"
#include "fight.h"
#include "net/connection/sys_net.h"

namespace zel {
namespace {

class Boss : public FightTest {
  protected:
    Boss() { Begin(5, {Agent(1, 5)}); }
    // Meet first gives the only X a stage enemy, and the boss then takes over its panel. The stage
    // enemy is not removed from the manager, which is how a boss gets a mate.
    Ptr<Enemy> Come(ENEMY_ID id) {
        Meet({"XAAEEE", "AAAHHH", "AAAHHH", "RRRHHH", "RRREEE", "RRREEE"});
        const Ptr<Enemy> em = Battle().m_EnemyManager->Create(
            *computer.CreateBossEmParam(id, ENEMY_ID::NONE, 10, ENEMY_SKIN::NORMAL, ENEMY_ID::NONE, 0), true);
        // The panel still holds the stage enemy here, so the link is set by hand in both
        // directions.
        At(0, 0).m_Enemy = em;
        em->_Icon = Battle().m_GridMap->GetIcon(0, 0);
        em->Param()._turn = 1;
        return em;
    }
    // The question is passed as a pointer to a member, so the same loop counts panels of any
    // state: each true adds 1.
    int Panels(bool (BattleIcon::*test)() const) {
        int count = 0;
        for (const Ref<BattleIcon>& icon : Board().GetIconList()) count += ((*icon).*test)();
        return count;
    }
    const BattlePerformParam& Shown() { return computer.PfParam(); }
};

TEST_F(Boss, EachHasItsTrick) {
    const QuestDifficultySet& stage = computer.Stage();
    // The move is computed only if the boss says it can act, and the answer is handed back, so a
    // refusal can be tested as well.
    const auto act = [&](ENEMY_ID id) {
        const Ptr<Enemy> boss = Come(id);
        const bool able = computer.IsAbleActBossExt1(boss);
        if (able) computer.DoComputeBossExt1(boss);
        return able;
    };
    ASSERT_TRUE(act(ENEMY_ID::FLAME));
    EXPECT_EQ(Panels(&BattleIcon::IsFlame), stage.BossFlameChangePanelNum);
    ASSERT_TRUE(act(ENEMY_ID::SCREAMER));
    EXPECT_EQ(Shown()._ReplacedIconList.Count(), stage.BossScreamerChangePanelNum);
    ASSERT_TRUE(act(ENEMY_ID::QUEEN));
    EXPECT_EQ(Shown()._PlAffectedStatus.size(), 1u);
    ASSERT_TRUE(act(ENEMY_ID::SILENT));
    EXPECT_EQ(computer.IsAbleInvokeSkill(setting.m_PlParam, 0), BTL_SKILL_ABLE::NO_ACTION);
    // The boss is new, but the agent is the one silenced by the call before, so there is nothing
    // left to do.
    EXPECT_FALSE(act(ENEMY_ID::SILENT)) << "it is quiet already";
    EXPECT_FALSE(act(ENEMY_ID::PERCY));

    const Ptr<Enemy> general = Come(ENEMY_ID::GENERAL);
    // The raise stops at 999, so 998 gains just one. An attack that is already higher, such as
    // 5000, is left alone and not pulled down to the limit.
    for (const auto& [atk, then] : {std::pair(998, 999), std::pair(999, 999), std::pair(5000, 5000)}) {
        EnemyParam& mate = Battle().m_EnemyManager->CreateEmListWithoutOwn(general).at(0)->Param();
        mate._atk = atk;
        computer.DoComputeBossExt1(general);
        EXPECT_EQ(mate._atk, then);
    }
}

// Asking is what moves the count here: each call of IsAbleActBossExt1 uses up a turn. With a rest
// of 2 the answers would run true, false, false, true, false, false.
TEST_F(Boss, TheLazyOneRestsBetweenItsCalls) {
    const Ptr<Enemy> boss = Come(ENEMY_ID::LAZY);
    const int rest = Params::Battle()->BossLazyWaitTurn;
    // With no rest the inner loop would run zero times and prove nothing.
    ASSERT_GT(rest, 0);
    for (int call = 0; call < 2; ++call) {
        EXPECT_TRUE(computer.IsAbleActBossExt1(boss));
        for (int turn = 0; turn < rest; ++turn) EXPECT_FALSE(computer.IsAbleActBossExt1(boss)) << turn;
    }
}

TEST_F(Boss, BurningPanelsHurtWhoTakesThem) {
    Come(ENEMY_ID::PERCY);
    At(1, 3).m_Status = BTL_ICON_STATUS::FLAME;
    At(1, 3).m_StatusDmg = 70;
    const int hp = setting.m_PlParam->_hp;
    Trace({{1, 3}, {1, 4}, {1, 5}});
    ASSERT_EQ(At(1, 3).m_ComputeResult->_HitStatusDmg.size(), 1u);
    // The flame takes 70, so anything above hp - 70 must have come from the three herbs in the
    // same line.
    EXPECT_LT(hp - 70, setting.m_PlParam->_hp) << "and the herbs heal";

    // In a party they also heal whoever falls by them, but nobody who lay there before.
    Begin(5, {Agent(1, 5), Agent(2, 5), Agent(3, 5)});
    Come(ENEMY_ID::PERCY);
    At(1, 3).m_Status = BTL_ICON_STATUS::FLAME;
    At(1, 3).m_StatusDmg = 70;
    const List<Ptr<PlayerParam>>& party = setting.m_MemberPlParams;
    // The 70 of the panel is more than the 60 that party[1] has left, so it lives only if the
    // herbs reach a member who fell in this very trace. party[2] was down before and must stay so.
    party[1]->_hp = 60, party[2]->_hp = party[1]->_d_hp = party[2]->_d_hp = 0;
    Trace({{1, 3}, {1, 4}, {1, 5}});
    EXPECT_FALSE(party[1]->IsDie());
    EXPECT_TRUE(party[2]->IsDie());
}

TEST_F(Boss, SnatcherTakesWhatPassesBy) {
    const Ptr<Enemy> boss = Come(ENEMY_ID::SNATCH);
    boss->Param()._hp = 1;
    // The soul sits on the panel that the boss is about to snatch, to show that it still goes to
    // the player.
    At(0, 1).MapInfo().SetSurvive(BTL_SURVIVE_TYPE::SOUL, 1, 5);
    Trace({{0, 1}, {0, 2}, {1, 2}});
    EXPECT_TRUE(Shown()._IsBossSnatch_IconGet && boss->IsAtkup());
    EXPECT_EQ(computer.m_Treads.souls, 1) << "which is no panel";
    // These herbs lie away from the corner, and the flag must go back to false with the new trace.
    Trace({{1, 3}, {1, 4}, {1, 5}});
    EXPECT_FALSE(Shown()._IsBossSnatch_IconGet);
    Trace({{0, 1}, {0, 2}, {1, 1}, {0, 0}});
    EXPECT_TRUE(boss->IsDie()) << "not while it is struck";
}

TEST_F(Boss, CountdownsEnd) {
    const Ptr<Enemy> boss = Come(ENEMY_ID::DEATH);
    // The list is filled by hand, so no turns have to pass before the boss is due.
    Battle().m_EnemyManager->m_InvokeBossExt2List = {boss};
    // Protection is on to show that it does not help against this end.
    setting.m_PlParam->_is_protection = 1;
    computer.DoComputeBossExt2();
    EXPECT_TRUE(computer.IsPlayerDie() && setting.m_IsCanNotContinue);
    EXPECT_EQ(computer.m_FlushFinalList->size(), 1u);
}

TEST_F(Boss, SomeFeelLittleOfABlow) {
    enum HOW { TRACED, PURSUED, SKILL };
    // Each row is one call of calcDamageCut with a blow of 1000, and left is what it returns. No
    // damage is dealt, so the rows do not affect each other.
    const struct {
        ENEMY_ID id;
        int form;
        HOW how;
        int left;  // of a thousand, after a line of two guns
    } cases[] = {
        {ENEMY_ID::PERCY, 0, TRACED, 1000}, {ENEMY_ID::JACK, 0, TRACED, 3},       {ENEMY_ID::JACK, 0, SKILL, 1000},
        {ENEMY_ID::FORTRESS, 0, TRACED, 0}, {ENEMY_ID::FORTRESS, 0, SKILL, 1000}, {ENEMY_ID::ASURA, 1, TRACED, 1000},
        {ENEMY_ID::ASURA, 2, TRACED, 500},  {ENEMY_ID::ASURA, 2, SKILL, 1000},    {ENEMY_ID::ASURA, 3, SKILL, 0},
        {ENEMY_ID::LAZY, 1, TRACED, 0},     {ENEMY_ID::LAZY, 2, TRACED, 1000},    {ENEMY_ID::TANK, 1, TRACED, 1000},
        {ENEMY_ID::TANK, 2, PURSUED, 1},    {ENEMY_ID::GURDIAN, 0, SKILL, 1},
    };
    for (const auto& [id, form, how, left] : cases) {
        const Ptr<Enemy> boss = Come(id);
        boss->Param()._transform_no = form;
        computer.m_FlushGunCnt = 2;
        BattleIconComputeResult result;
        // TRACED and SKILL each set one flag; PURSUED sets neither, which is how a follow-up blow
        // is told apart from both.
        EXPECT_EQ(computer.calcDamageCut(*setting.m_PlParam, 1000, *boss, result, how == SKILL, how == TRACED, false),
                  left)
            << EnumText(id) << " " << form << " " << how;
    }
}

TEST_F(Boss, WhoKnowsABigOneStrikesItHarder) {
    PlayerParam& pl = *setting.m_PlParam;
    const auto kin = static_cast<std::size_t>(BIG_BOSS_TYPE::BIRD);
    // The rates are different primes, so a product shows which of them were used: 2 * 3 * 5 is 30
    // and 2 * 3 * 7 is 42.
    pl._big_boss_big_type_atk_mul_rate[kin] = 2;
    pl._guerrilla_big_type_atk_mul_rate[kin] = 3;
    pl._guerrilla_big_type_base_atk_mul_rate[kin] = 5;
    pl._guerrilla_big_type_arms_atk_mul_rate[kin] = 7;
    // Every enemy built here is given the same kind, BIRD, whatever its id. Differences between
    // two results therefore come from the id alone.
    const auto strike = [&](ENEMY_ID id, bool is_arms) {
        const Ptr<EnemyParam> param = Make<EnemyParam>();
        param->_id = id;
        param->_big_boss_type_multi = {BIG_BOSS_TYPE::BIRD};
        BattleAttackOption option;
        option._is_arms = is_arms;
        BattleIconComputeResult result;
        return computer.calcFinalTotalPlAttack(pl, 1000, option, Enemy(param, true), result);
    };
    const int plain = strike(ENEMY_ID::PERCY, false);
    EXPECT_EQ(strike(ENEMY_ID::ROC, false), plain * 2);
    EXPECT_EQ(strike(ENEMY_ID::ROC_A, false), plain * 2 * 3 * 5) << "it came by itself";
    // The base is PERCY struck with arms too, so the rate of 7 stands in for the 5 and nothing
    // else changes.
    EXPECT_EQ(strike(ENEMY_ID::ROC_A, true), strike(ENEMY_ID::PERCY, true) * 2 * 3 * 7);
}

TEST_F(Boss, EachAttackIsCutByItselfAndTheLastIsTheOneThatKills) {
    const Ptr<Enemy> boss = Come(ENEMY_ID::JACK);
    // Three guns leave 4 of each blow. After two blows 10 - 8 = 2 is left, so the third kills and
    // the remaining two of five are dropped.
    boss->Param()._hp = 10;
    setting.m_PlParam->_is_feg = 4;
    Trace({{0, 1}, {1, 1}, {1, 2}, {0, 0}});
    const List<Ptr<BattleIconComputeResult>>& hits = At(0, 0).m_AllComputeResults;
    ASSERT_EQ(hits.size(), 3u) << "of five";
    for (const Ptr<BattleIconComputeResult>& hit : hits) EXPECT_EQ(hit->_EmDmg, 4);
    // The sum is 3 * 4 = 12; it is not trimmed to the 10 that the boss had.
    EXPECT_EQ(At(0, 0).m_ComputeResult->_EmDmg, 12);
    EXPECT_TRUE(boss->IsDie());
}

}  // namespace
}  // namespace zel
