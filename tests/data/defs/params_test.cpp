/*
 * Checks how parameters are filled by rules, how a known product takes over a newer one, and how
 * missions are handed out. These tests read their own short JSON. The last one loads the real
 * parameters, first those of the start and then those of the packs, and holds their values against
 * the ranges in which the formulas of a battle make sense.
 */
#include "data/defs/params.h"
#include "data/defs/enums/quest.h"

#include <gmock/gmock.h>

#include "data/defs/params/battle.h"
#include "data/defs/params/perform.h"
#include "data/defs/params/purchase.h"
#include "data/defs/params/quest.h"
#include "data/defs/params/skill.h"
#include "engine/base/log.h"

using namespace zel;
using testing::ElementsAre;

TEST(Parameters, RulesGiveValuesToAllThatFitThem) {
    std::vector<std::string> problems;
    // The sink refers to the local list, so it is taken away again before the list goes out of
    // scope.
    SetLogSink([&](LogLevel, std::string_view text) { problems.emplace_back(text); });
    BattleCmnParam battle;
    // Rules work from top to bottom, each on what the ones before it left. A plain value replaces,
    // "x" multiplies and "+" adds. A field that is named in full keeps its value: DelayEmTurnNum
    // stays 5, although "*TurnNum" comes later and fits it.
    EXPECT_TRUE(ReadParameters(BattleCmnParam::StaticType(), &battle, R"({
        "DelayEmTurnNum": 5, // its own value wins, wherever it stands
        "*": 1,
        "*TurnNum": 3,
        "Wall*Rate": 0.5,
        "*TurnNumb": 3,
        "Thk*Level": [0.5, 1.5],
        "Thk*Level": [1, 2],
        "ThkRevenge*": "x1.1",
        "ThkEx*": "+1",
        "WallDmg*": "x0.5"
    })",
                               "Battle"));
    SetLogSink({});
    EXPECT_EQ(battle.DelayEmTurnNum, 5);
    // First 1 from "*", then 3 from the narrower rule that follows it.
    EXPECT_EQ(battle.WallAvailableTurnNum, 3);
    EXPECT_EQ(battle.PlDyingHPRate, 1);
    // "Wall*Rate" gives 0.5, and "WallDmg*" halves it to 0.25.
    EXPECT_EQ(battle.WallDmgCutMulRate, 0.25f);
    EXPECT_EQ(battle.CriticalDmgMulRate, 0);
    // Both "Thk*Level" rules fit both of these names, but the fractions land here and the whole
    // numbers in the list below. Then 0.5 and 1.5 times 1.1 make 0.55 and 1.65, and 1 and 2 plus 1
    // make 2 and 3.
    EXPECT_THAT(battle.ThkRevengeBaseAtkRateLevel, ElementsAre(0.55f, 1.65f));
    EXPECT_THAT(battle.ThkExAtkRateLevel, ElementsAre(2, 3));
    // A rule that fits no field is reported with its line, but reading goes on and still succeeds.
    EXPECT_THAT(problems, ElementsAre("Battle, line 6: nothing is called \"*TurnNumb\""));
}

// A player may be looking at the old price.
TEST(Parameters, NewerProductsKeepTheirPrice) {
    // Takes the known product by value, fills it with the old terms, lets it take over what the
    // newer one says and returns the result. It is a template because the kinds of product are
    // types of their own.
    const auto update = []<class Product>(Product known, const char* text) {
        EXPECT_TRUE(
            ReadJson(R"({"_integrated_id": "a", "_product_id": "old", "_price": 120, "_attention": "old"})", known));
        Product newer;
        EXPECT_TRUE(ReadJson(text, newer));
        known.UpdateParam(newer);
        return known;
    };
    const char* const text = R"({"_integrated_id": "b", "_product_id": "new", "_price": 1, "_attention": "new",
        "_get_value": 30, "_buy_limit": 2, "_is_valid_remain": true, "_incentives": [{}], "_distributes": [{}, {}]})";
    // What holds for each kind: the integrated id and the price stay as they were known, and the
    // product id becomes the new one. Only the attention text depends on the kind.
    const auto expect = [&](const auto& product, const char* attention) {
        EXPECT_EQ(product._integrated_id, "a");
        EXPECT_EQ(product._product_id, "new");
        EXPECT_EQ(product._price, 120);
        EXPECT_EQ(product._attention, attention);
    };
    const auto gem = update(IAPProductGemParam(), text);
    expect(gem, "new");
    EXPECT_EQ(gem._get_value, 30);
    expect(update(IAPProductGoldParam(), text), "new");
    const auto limited = update(IAPProductLimitedParam(), text);
    expect(limited, "new");
    EXPECT_EQ(limited._buy_limit, 2);
    expect(update(IAPProductKeyParam(), text), "new");
    const auto pass = update(IAPProductPassParam(), text);
    expect(pass, "old");  // a pass is sold with the terms that it had
    EXPECT_TRUE(pass._is_valid_remain);
    EXPECT_EQ(pass._distributes.Count(), 2);
}

TEST(Parameters, StagesSetTheTargetOfTheirOwnMission) {
    QuestCmnParam quest;
    ASSERT_TRUE(ReadJson(R"({"ChallengeMissions": [{"_kind": "TURN_CLEAR"}]})", quest));
    // The mission that is handed out is a copy. Setting 9 on it leaves the shared parameters
    // alone, so the next one still has -1, which means no target.
    quest.GetChallengeMission(CHALLENGE_MISSION_KIND::TURN_CLEAR)->SetCondition(9);
    EXPECT_EQ(quest.GetChallengeMission(CHALLENGE_MISSION_KIND::TURN_CLEAR)->GetCondition(), -1);
    EXPECT_FALSE(quest.GetChallengeMission(CHALLENGE_MISSION_KIND::BOSS_KILL_TURN));
}

// One rule sets many numbers, which battles don't all take for the same thing.
TEST(Parameters, SuitWhatBattlesDoWithThem) {
    Params::LoadAtStart();
    Params::LoadFromPacks();
    const BattleCmnParam& battle = *Params::Battle();
    const AgentSkillParams& skill = *Params::Skill();
    const auto part = testing::AllOf(testing::Gt(0.f), testing::Lt(1.f));
    // The share of a blow that still gets through. Some parameters hold that share, others the
    // part that is cut, hence the 1 minus. Cuts that work together are added up: three of 0.4
    // would leave -0.2, and a blow would heal.
    const float leftOfBlows[] = {
        battle.WallDmgCutMulRate,
        battle.KamaitachiDmgCutMulRate - battle.KamaitachiTranceAddMulRate,
        battle.BarrierDmgMulRate,
        battle.OrderDefenseDmgCutRate,
        battle.MuskratGreenDmgCutRate[0],
        1 - battle.DamageCutDmgMulRate - battle.KremosShieldMulRate - battle.SearcherArmorProtectDmgCutMulRate[5],
        1 - skill.CoverBigShieldDmgCutMulRate,
        1 - skill.KyojiShieldDmgCutMulRate[5]};
    EXPECT_THAT(leftOfBlows, testing::Each(part));
    const float leftOfEnemies[] = {battle.SoujutsuAtkMulRate, battle.BurstEmHPDamageMulRate,
                                   battle.GravityBombEmHPMulRate, battle.EnemyFearEmAtkDownRate};
    EXPECT_THAT(leftOfEnemies, testing::Each(part));
    // These count in hundredths. A rule that writes 0.3 for thirty percent falls below the lower
    // bound of 1 and is caught here.
    const float hundredths[] = {battle.AkkiHpHealRate,    battle.RestoreRecoverDURRate, battle.RedeemHpDurHealRate[0],
                                battle.GoldIconApperRate, battle.VenomDeathRate,        skill.JinikiDeathRate};
    EXPECT_THAT(hundredths, testing::Each(testing::AllOf(testing::Ge(1.f), testing::Le(100.f))));
    // The cast is needed because braces refuse to narrow a number to float on their own.
    const float times[] = {battle.AkashicRecordsExAtkRate, battle.StellaCadereExAtkRateLevel[0],
                           static_cast<float>(battle.CallExAtkRateLevel[0]), skill.VandaExAtkRateLevel[0]};
    EXPECT_THAT(times, testing::Each(testing::Ge(static_cast<float>(battle.ExSkill1_AddBaseAtk))));
    EXPECT_EQ(battle.OrderStanbyRates.Count(), 5);                                    // one for each order
    EXPECT_LT(Params::Pfm()->BattleSpeedUpRate, Params::Pfm()->BattleSpeedDownRate);  // of the time that things take
}
