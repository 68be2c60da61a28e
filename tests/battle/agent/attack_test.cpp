/*
 * Checks how attack, critical rate, number of blows and damage per blow follow from an agent's
 * states, its party, the stage and the boss. A test sets the rates it needs in the fixture's own
 * parameter copies, switches states on in pl or friendly, and compares what the battle functions
 * return. States build up within a test, so later expectations rest on the lines before them. The
 * rates are mostly binary fractions such as 0.5 and 0.125, which lets many floats be compared
 * exactly.
 */
#include "battle/agent/attack.h"
#include "data/defs/enums/agent.h"

#include "battle/agent/stocks.h"
#include "battle/model/enemy.h"
#include "battle/model/enemy_manager.h"
#include "battle/model/hub.h"
#include "battle/model/rules.h"
#include "battle/records/attack_param.h"
#include "battle/records/compute_result.h"
#include "battle/records/enemy_param.h"
#include "battle/records/player_param.h"
#include "data/defs/enemy_id.h"
#include "data/defs/enums/enemy.h"
#include "data/defs/enums/stage.h"
#include "data/defs/names/se_name.h"
#include "data/defs/params/attack_option.h"
#include "data/player/data_store.h"
#include "net/connection/sys_net.h"
#include "party.h"

namespace zel {
namespace {

class AgentAttack : public PartyTest {
  protected:
    AgentAttack() {
        m_Battle->HassouAtkMulRate = 0.5f;
        m_Battle->HyouikiAtkMulRate = 0.25f;
        // Indexed by leader level, so entry 0 stands for an agent without one.
        m_Battle->LeadershipSupportBaseAtkMulRate = {0, 0.125f, 0.25f};
    }
    // Join needs the battle hub. The base constructor has built it before these initialisers run,
    // and the body of the constructor above comes after both. pl joins first and so gets set id 0.
    PlayerParam& pl = Join();
    PlayerParam& friendly = Join();
    // With false, states such as attack down and hassou are left out, while fixed parts such as
    // the arms bonus and the event bonus stay in.
    int Base(bool is_apply_state = true) { return GetAtk(pl, pl._attack_params[0], is_apply_state); }
};

TEST_F(AgentAttack, EveryStepRoundsUp) {
    BattleAttackParam& own = pl._attack_params[0];
    own._attack = 101;
    pl._attack_down_mul_rate = 0.5f;
    pl._is_attack_down = 1;
    // The 2 only means that the state is in force. It does not double the rate: the factor stays
    // 1.5.
    pl._is_hassou = 2;
    EXPECT_EQ(Base(), 77);  // 50.5 becomes 51, and 76.5 becomes 77
    pl._arms_atk_bonus = 10;
    EXPECT_EQ(Base(false), 111);
    EXPECT_EQ(GetBaseAtk(pl), 111);
    own._is_arms = true;
    // Attack down still halves a gun, 50.5 becoming 51, but neither the bonus of 10 nor hassou
    // reaches it.
    EXPECT_EQ(Base(), 51);  // guns take no part in the agent's own states
    own._is_arms = false;
    own._attack = 1'000'000'000;
    EXPECT_GT(Base(), 0);
}

TEST_F(AgentAttack, PartyGivesOnceOrEach) {
    friendly._is_hyouiki = pl._is_hyouiki = 1;
    // Both agents have hyouiki, yet it counts once: 100 * 1.25.
    EXPECT_EQ(Base(), 125);
    for (PlayerParam* each : {&pl, &friendly})
        each->_is_leadership_support = true, each->_is_leader = each->_leader_level = 1;
    // Leadership counts for each giver: 1 + 0.25 + 0.125 + 0.125 = 1.5.
    EXPECT_EQ(Base(), 150);
    friendly._type = AGENT_TYPE::DEFENSE;
    // With another type the friend's leadership no longer helps pl: 137.5 becomes 138.
    EXPECT_EQ(Base(), 138);
    pl._is_hyouiki = 0;
    friendly._hp = 0;
    // The fallen friend's hyouiki is lost and only pl's own leadership remains, 112.5 becoming
    // 113. Fukutsu then lets the friend's hyouiki count in spite of 0 HP.
    EXPECT_EQ(Base(), 113);
    friendly._is_fukutsu = true;
    EXPECT_EQ(Base(), 138);
}

TEST_F(AgentAttack, EventsFavourTheirAgents) {
    pl._agent_id = pl._attack_params[0]._agent_id = AGENT_ID{7};
    Setting().m_IsEventBonusAgents = true;
    Setting().m_EventBonusAgents = {AGENT_ID{7}};
    Setting().m_MainBonusAgentAtkRate = 1;
    Setting().m_SubBonusAgentAtkRate = 0.5f;
    const BattleAttackOption great{._is_ex_skill = true};
    // An agent on the plain bonus list gets the sub rate, 100 * 1.5. Once it is on the main list
    // too, the main rate of 1 takes over and gives 200, not 250.
    EXPECT_EQ(Base(false), 150);
    EXPECT_EQ(GetBaseAtk(pl, &great), 100);
    EXPECT_EQ(GetArmsBaseRate(pl), 1.5f);
    Setting().m_EventMainBonusAgents = {AGENT_ID{7}};
    EXPECT_EQ(Base(false), 200);
    pl._is_helper = true;
    // A helper gets no event bonus unless it is a friend.
    EXPECT_EQ(Base(false), 100);
    pl._is_friend = true;
    EXPECT_EQ(Base(false), 200);
}

TEST_F(AgentAttack, StagesWeakenGuns) {
    BattleAttackParam& gun = pl._attack_params[0];
    gun._is_arms = true;
    m_Battle->TerrainArmsAtkRateMulRate_SnowStep = {0, 0.25f};
    Sys::Battle()->m_Computer->m_StageTerrain = STAGE_TERRAIN::SNOW;
    Sys::Battle()->m_Computer->m_TerrainStep = 1;
    const BattleAttackOption indoors;
    // Terrain step 1 picks 0.25 from the list, so 25 of 100 are lost. Passing a default-made
    // option leaves the terrain out.
    EXPECT_EQ(GetAtk(pl, gun, false), 75);
    EXPECT_EQ(GetAtk(pl, gun, false, &indoors), 100);
    pl._is_koku_yasha_active = pl._is_passive_orenaikokoro = true;
    EXPECT_EQ(GetAtk(pl, gun, false), 100);

    // Only the stronger of the boss's two states counts.
    m_Battle->RaptureSp24_ArmsAtkRate = 0.5f;
    m_Battle->RaptureSp23_ArmsAtkRate = 0.25f;
    EnemyParam boss;
    boss._id = ENEMY_ID::GOLIATH;
    boss._big_boss_sp_states = {BIG_BOSS_SP_STATE::SP_23};
    Enemy& big_boss = *Sys::Battle()->m_EnemyManager->CreateBigBoss(boss, true);
    // The two flags set above keep the terrain out, so the boss's state works on the full 100.
    // With both states the result is 50, where adding the rates would leave 25.
    EXPECT_EQ(GetAtk(pl, gun, false), 75);
    big_boss.Param()._big_boss_sp_states.push_back(BIG_BOSS_SP_STATE::SP_24);
    EXPECT_EQ(GetAtk(pl, gun, false), 50);
}

TEST_F(AgentAttack, OnlyTheBestAdvantageCounts) {
    using enum BIG_BOSS_TYPE;
    m_Battle->StarlightBetaAddBigBossAtkRate = 0.5f;
    m_Battle->BoonAddAdvBigBossAtkRate = 0.25f;
    pl._is_starlight_beta = 1;
    // Starlight beta only raises an advantage that is already there, and pl has none over either
    // type yet.
    EXPECT_EQ(GetAdvBigBossAtkRate(pl, {HUMAN, BIRD}), 0);
    pl._big_boss_adv_type[static_cast<std::size_t>(BIRD)] = true;
    EXPECT_EQ(GetAdvBigBossAtkRate(pl, {HUMAN, BIRD}), 0.5f);
    pl._is_boon = 1;  // beats people, and better
    // People give 0.5 + 0.25 through boon and birds give 0.5. The better one is taken and they are
    // not added up.
    EXPECT_EQ(GetAdvBigBossAtkRate(pl, {HUMAN, BIRD}), 0.75f);
    EXPECT_EQ(GetAdvBigBossAtkRate(pl, {}), 0);
}

TEST_F(AgentAttack, ShellsThatSuitRaiseLessAndLess) {
    m_Battle->PlAttackTypeCntBonusAtkMulRate = 0.5f;
    pl._gun_type_atk_mul_rate = 1;
    EXPECT_EQ(GetBigBossAtkRate(pl, 1), 1);
    // Without the damping a second shell would add the full 0.5 and give 1.5.
    EXPECT_NEAR(GetBigBossAtkRate(pl, 2), 1.3002f, 0.0001f);
    // The value is read without regard to case or surrounding blanks. With the damping off, three
    // shells give 1 + 2 * 0.5 = 2.
    Sys::DataStore()->m_RemoteParam["ShellAtkRateUpdate"] = " False ";
    EXPECT_EQ(GetBigBossAtkRate(pl, 3), 2);
}

TEST_F(AgentAttack, EmptyStocksWeakenOutput) {
    m_Skill->OutputArmsAtkRate_Lv2 = {0, 0, 0.5f};
    m_Skill->WhisterShotUseLiquidNum_Lv2 = {1};
    m_Skill->BlasterNozzleUseLiquidNum_Lv2 = {0, 2};
    m_Skill->OutputAdjustUseLiquidNum_Lv2 = {0, 0, 4};
    // Level 2 selects the lists ending in _Lv2. The costs add up to 1 + 2 + 4 = 7, each list being
    // read at the level of its own part.
    pl._fullweapon_level = 2;
    pl._is_blaster_nozzle_level = 1;
    pl._is_output_adjust_level = 2;
    pl._is_color_liquid = 7;
    EXPECT_EQ(GetCostColorLiquid(pl), 7);
    EXPECT_EQ(GetArmsBaseRate(pl), 1.5f);
    pl._is_color_liquid = 6;
    // One unit short is enough to cut the extra rate to a third, whatever the share that is
    // missing. Using the stock then takes what is left and stops at 0.
    EXPECT_FLOAT_EQ(GetArmsBaseRate(pl), 1 + 0.5f * 0.3333f);
    UseCostColorLiquid(pl);
    EXPECT_EQ(pl._is_color_liquid, 0);
    pl._is_liquid_charge_time = 1;
    EXPECT_EQ(GetArmsBaseRate(pl), 1);
}

// Several guns may make more room than anybody had thought of.
TEST_F(AgentAttack, StocksBeyondTheirListsCountAsItsLastEntry) {
    m_Battle->AcidShellAddArmsAtkRate = {0, 0.25f, 0.5f};
    m_Skill->SweetLevelAddArmsAtkRate = {0, 0.5f};
    pl._is_create_acid_shell = true;
    pl._is_acid_shell = 12;
    EXPECT_EQ(GetArmsBaseRate(pl), 1.5f);
    pl._is_sweet_level = 7;
    // The shares are added, 1 + 0.5 + 0.5. As factors they would give 2.25.
    EXPECT_EQ(GetArmsBaseRate(pl), 2);
}

TEST_F(AgentAttack, CriticalRoundsAfterEachFactor) {
    m_Battle->CriticalCheckMulRate = 1.5f;
    m_Battle->CheerUpCriticalMulRate = 1.1f;
    m_Battle->KyujiLevelEvaCriticalAddRate_Lv0 = {0, 0.5f, 0.25f};
    m_Skill->DropmarkEvaCriticalAddRate = {0, 0.125f};
    pl._critical = 7;
    pl._is_cheer_up = 1;
    // 7 * 1.5 = 10.5 becomes 11, and 11 * 1.1 = 12.1 becomes 13. Rounding only at the end would
    // give 12.
    EXPECT_EQ(GetCritical(pl), 13);
    pl._is_kyuji_level = 1;  // counts from its second level on
    EXPECT_EQ(GetCritical(pl), 13);
    pl._is_kyuji_level = 2;
    // The added rates come after the factors, as percentage points: entry 2 of the list is 0.25,
    // so 13 + 25.
    EXPECT_EQ(GetCritical(pl), 38);
    pl._is_dropmark_level = friendly._is_dropmark_level = 1;
    // Two agents carry the mark but 12.5 is added once, and this sum is not rounded.
    EXPECT_EQ(GetCritical(pl), 50.5f);
}

TEST_F(AgentAttack, OneAttackIsSeveralBlows) {
    m_Skill->GuideMediumAAddAttckCount = 3;
    EXPECT_EQ(GetAttackCount(pl, 1), 2);
    pl._is_kyuji_level = 6;
    pl._is_thief_level = 1;
    EXPECT_EQ(GetAttackCount(pl, 0), 4);
    pl._is_order_attack = 1;
    EXPECT_EQ(GetMultipleAddAttackCount(pl, false, false), 1);
    pl._is_guide_medium_a = 1;  // the stronger one rules
    // The guide's 3 replaces the 1 of the order attack: 4 + 3, not 4 + 4.
    EXPECT_EQ(GetAttackCount(pl, 0), 7);
    EXPECT_EQ(GetMultipleAddAttackCount(pl, false, false), 3);
    EXPECT_EQ(GetMultipleAddAttackCount(pl, true, false), 1);
    EXPECT_EQ(GetMultipleAddAttackCount(pl, false, true), 1);
    pl._is_multi_attack = 1;
    pl._multi_attack_rate_double = 0.5f;
    EXPECT_EQ(GetAttackCount(pl, 0), 8);

    // Alone, chance decides, and nothing granted counts.
    pl = PlayerParam();
    pl._is_multi_attack = 1;
    pl._multi_attack_rate_double = pl._multi_attack_rate_triple = 0.5f;
    std::set<int> counts;
    for (int i = 0; i < 50; ++i) counts.insert(GetAttackCount(pl, 1));
    // The two rates sum to 1, so a single blow cannot occur. The argument 1 is ignored, or 4 would
    // turn up.
    EXPECT_EQ(counts, (std::set{2, 3}));
}

TEST_F(AgentAttack, LastBlowsArePursuits) {
    m_Skill->KokurenEnkaAddAttackCount = 2;
    m_Skill->KokurenEnkaTsuigekiAtkRate_Lv0 = {0.5f, 0.25f, 0.125f};
    m_Skill2->FeghCoreTsuigekiAtkRate = {0.5f};
    BattleIconComputeResult result;
    // Plays one attack of count blows. All of them write to the same result, which is why the
    // sound can be checked afterwards.
    const auto blows = [&](int count) {
        List<int> damages;
        for (int i = 0; i < count; ++i) damages.push_back(GetNormalAttackTsuigekiRate(pl, 101, result, count, i));
        return damages;
    };
    EXPECT_EQ(blows(2), (List<int>{101, 101}));
    pl._is_fegh_core = 1;
    EXPECT_EQ(blows(1), (List<int>{50}));
    EXPECT_EQ(result._AttackSE, SE_NAME::BATTLE_FEGH_CORE_ATTACK);
    pl._is_passive_kokuenju = true;
    // The last three blows get 0.5, 0.25 and 0.125 of 101. Fractions are cut off here, 12.6 to 12,
    // while GetAtk rounds up.
    EXPECT_EQ(blows(5), (List<int>{101, 101, 50, 25, 12}));
}

TEST_F(AgentAttack, FieldsArePassedInFullAtMost) {
    pl._antifield_attack_rate = 0.75f;
    pl._critical_antifield_attack_rate = 0.5f;
    EXPECT_EQ(GetAntifieldAttackRate(pl, false), 0.75f);
    // The critical rate is added only for criticals, and 0.75 + 0.5 is held at 1.
    EXPECT_EQ(GetAntifieldAttackRate(pl, true), 1);
}

TEST_F(AgentAttack, EchoesComeBackWithTheAgent) {
    DivineReset(pl);
    EXPECT_EQ(pl._is_zankyo, 0);
    pl._is_passive_crocus_a_1 = true;
    pl._is_zankyo_empty = 1;
    DivineReset(pl);
    EXPECT_EQ(pl._is_zankyo, m_Skill->ZankyoResetNum);
    EXPECT_EQ(pl._is_zankyo_empty, 0);
}

}  // namespace
}  // namespace zel
