/*
 * Holds the definitions of battle to sample answers: pictures of panels, factors of damage, the
 * reading of stage rows, kinds and strength of enemies, and skills. The parameters are loaded once
 * for the whole suite, and the tests only read them, so they may run in any order. Where a number
 * is a matter of balance, the expected value is computed from the loaded parameters; fixed values
 * stand for rules or for rows of the shipped data.
 */
#include <gmock/gmock.h>

#include "data/defs/battle_def.h"
#include "data/defs/difficulty_set.h"
#include "data/defs/enemy_def.h"
#include "data/defs/enemy_id.h"
#include "data/defs/enums/agent.h"
#include "data/defs/enums/enemy.h"
#include "data/defs/enums/fighter.h"
#include "data/defs/enums/mode.h"
#include "data/defs/enums/panel.h"
#include "data/defs/enums/stage.h"
#include "data/defs/names/agent_states.h"
#include "data/defs/names/effect_names.h"
#include "data/defs/params.h"
#include "data/defs/params/battle.h"
#include "data/defs/params/interface.h"
#include "data/defs/skill_def.h"
#include "data/defs/skill_id.h"
#include "data/defs/tables/enemies.h"
#include "data/defs/tables/quests.h"

namespace zel {
namespace {

using testing::ElementsAre;
using testing::IsEmpty;

class BattleRules : public testing::Test {
  protected:
    // GoogleTest calls this once, before it builds the first object of the suite. The member below
    // reads the parameters while such an object is built, so they must be loaded here and not in
    // SetUp.
    static void SetUpTestSuite() {
        Params::LoadAtStart();
        Params::LoadFromPacks();
    }
    const BattleCmnParam& battle = *Params::Battle();
};

TEST_F(BattleRules, PanelsLookLikeWhatTheyCarry) {
    using KIND = BTL_ICON_KIND;
    using EFFECT = BTL_ICON_EFFECT;
    using SUB = BTL_ICON_EFFECT_SUB_TYPE;
    using GUN = BTL_ICON_GUN_TYPE;
    // In these rows a name ending in an underscore belongs to a panel that moves, but
    // madcorn_heart moves without one, so movement can't be told from the name and is asked for
    // separately.
    const struct {
        KIND kind;
        EFFECT effect;
        SUB sub;
        GUN gun;
        const char* name;
        bool moves;
    } cases[] = {{KIND::ATTACK, EFFECT::GOLD, SUB::NORMAL, GUN::NORMAL, "gun_icon_gold_", true},
                 {KIND::ENERGY, EFFECT::HALF, SUB::NORMAL, GUN::NORMAL, "half_diamond_icon", false},
                 {KIND::HERB, EFFECT::CHOCO, SUB::TYPE_A, GUN::NORMAL, "heart_icon_choco_a", false},
                 {KIND::HERB, EFFECT::CHOCO, SUB::TYPE_D, GUN::NORMAL, "heart_icon_choco_d_", true},
                 {KIND::HERB, EFFECT::MADCORN_HEART, SUB::TYPE_B, GUN::NORMAL, "madcorn_heart_b_", true},
                 {KIND::HERB, EFFECT::MADCORN_HEART, SUB::TYPE_D, GUN::NORMAL, "madcorn_heart", true},
                 {KIND::ATTACK, EFFECT::SPECIAL_BOMB, SUB::NORMAL, GUN::ATTACK, "shell_special_bomb_", true},
                 {KIND::ATTACK, EFFECT::NORMAL, SUB::NORMAL, GUN::COMBO, "bullet_gold_icon", false},
                 {KIND::ENEMY, EFFECT::NORMAL, SUB::NORMAL, GUN::NORMAL, "", false}};
    for (const auto& each : cases) {
        EXPECT_EQ(BattleDef::GetIconSpriteName(each.kind, each.effect, each.sub, each.gun), each.name);
        // Movement depends on effect and sub type alone: CHOCO stands still as TYPE_A and moves as
        // TYPE_D.
        EXPECT_EQ(BattleDef::IsIconAnimation(each.effect, each.sub), each.moves) << each.name;
    }
    EXPECT_EQ(BattleDef::GetGunTypeIconSpriteName(GUN::TRP_124), "bulletType_124");
    EXPECT_TRUE(BattleDef::CheckMatchGunType(GUN::TRP_124, AGENT_TYPE::SPECIAL));
    EXPECT_FALSE(BattleDef::CheckMatchGunType(GUN::TRP_124, AGENT_TYPE::TECHNICAL));
    EXPECT_TRUE(BattleDef::CheckMatchGunType(GUN::COMBO, AGENT_TYPE::NONE));
    EXPECT_FALSE(BattleDef::CheckMatchGunType(GUN::NORMAL, AGENT_TYPE::ATTACK));
    // ELECTRIC shows the icon of PARALYZE, so a status can't simply be turned into the icon of the
    // same name.
    EXPECT_EQ(BattleDef::GetPlStatusToIcon(BTL_PL_STATUS::ELECTRIC), BTL_PL_STATUS_ICON::PARALYZE);
    EXPECT_EQ(BattleDef::GetPlStatusToIcon(BTL_PL_STATUS::ZOMBIE), BTL_PL_STATUS_ICON::ZOMBIE);
}

TEST_F(BattleRules, TypesBeatEachOtherInACircle) {
    using enum AGENT_TYPE;
    // Read from the parameters, so that a change of balance doesn't break the test.
    const float weak = battle.TypeNormalWeakDmgMulRate, strong = battle.TypeNormalStrongDmgMulRate,
                enemy = battle.EnemyWeakDmgMulRate;
    // The attacker comes first. ATTACK gains against TECHNICAL and loses against DEFENSE, and
    // TECHNICAL loses against ATTACK. SPECIAL stands outside the circle: its agents get a factor
    // of their own against SPECIAL and another against ATTACK, and none against NONE.
    const struct {
        AGENT_TYPE from, to;
        float agents, enemies, minor;  // factors of damage
    } cases[] = {{ATTACK, TECHNICAL, 1 + weak, 1 + enemy, 1.5f},
                 {ATTACK, DEFENSE, 1 - strong, 1 - (enemy + 0.1f), 1 - (0.25f + 0.1f)},
                 {ATTACK, ATTACK, 1, 1, 1.125f},
                 {TECHNICAL, ATTACK, 1 - strong, 1 - (enemy + 0.1f), 1 - (0.25f + 0.1f)},
                 {SPECIAL, SPECIAL, 1 + battle.TypeSpecialWeakDmgMulRate, 1 - 0.1f, 1 - (0.25f + 0.1f)},
                 {SPECIAL, ATTACK, 1 + battle.TypeSpecialStrongDmgMulRate, 1, 1.125f},
                 {SPECIAL, NONE, 1, 1, 1}};
    for (const auto& each : cases) {
        const std::string name = EnumText(each.from) + " " + EnumText(each.to);
        EXPECT_FLOAT_EQ(BattleDef::GetWeakDmgRate(each.from, each.to), each.agents) << name;
        // The 0.1 deepens a reduction and leaves the other rows alone. Between SPECIAL and
        // SPECIAL, where nothing else is taken off, it gives 0.9.
        EXPECT_FLOAT_EQ(BattleDef::GetEmAtkWeakRate(each.from, each.to, 0.1f), each.enemies) << name;
        // The three rates serve advantage, even terms and disadvantage in this order: 1 + 0.5 =
        // 1.5, 1 + 0.125 = 1.125 and 1 - (0.25 + 0.1) = 0.65.
        EXPECT_FLOAT_EQ(BattleDef::GetEmAtkMinorWeakRate(each.from, each.to, 0.1f, {0.5f, 0.125f, 0.25f}), each.minor)
            << name;
    }
    // The answer is the type that beats the one given, not the one that it beats.
    EXPECT_EQ(BattleDef::GetAdvantageType(TECHNICAL), ATTACK);
    EXPECT_EQ(BattleDef::GetAdvantageType(NONE), NONE);
    List<int> hits;
    // Shares are rounded up and the last hit takes what remains: 10 in 3 gives 4, 4 and 2, so the
    // sum stays 10. A count of 0 still gives one hit with the whole damage. Hits are appended,
    // which is why both calls show up in one list.
    BattleDef::CalcDmgSeparate(10, 3, hits);
    BattleDef::CalcDmgSeparate(7, 0, hits);
    EXPECT_THAT(hits, ElementsAre(4, 4, 2, 7));
}

TEST_F(BattleRules, StagesReadTheirNumbersFromColumnsOfTheSameName) {
    Quest_DiffSet_MainRow stage;
    stage._Em_row_lv = 12;
    stage._RareEnemy_Appear_Rate = 1.5f;
    stage._Boss_Darkness_Eff_Success_Rate = 30;
    stage._Base_Gold = 77;
    // One number carries two things: the last digit of 23 becomes the step 3, and the rest picks
    // HIGH_WIND.
    stage._Stage_Terrain = 23;
    // Each digit names an environment, so 31 gives both SP_1 and SP_3.
    stage._Stage_Sp_Env = 31;
    stage._Trap_Type_2 = 4;
    // Without a row of bosses the list of key enemies isn't empty but holds NORMAL alone.
    const QuestDifficultySet plain(stage, nullptr);
    EXPECT_EQ(plain.Em_Row_Lv, 12);
    EXPECT_EQ(plain.RareEnemy_Appear_Rate, 1.5f);
    EXPECT_EQ(plain.BossSilentEffSuccessRate, 30);
    EXPECT_EQ(plain.BaseGold, 77);
    EXPECT_EQ(std::pair(plain.StageTerrain, plain.TerrainStep), std::pair(STAGE_TERRAIN::HIGH_WIND, 3));
    EXPECT_THAT(plain.StageSpEnvList, ElementsAre(STAGE_SP_ENV::SP_1, STAGE_SP_ENV::SP_3));
    EXPECT_EQ(plain.SpAttrRate, 0.2f);
    // Columns count from 1 and the list from 0, so _Trap_Type_2 lands at index 1.
    EXPECT_EQ(plain.StageTraps[1].TrapType, 4);
    EXPECT_THAT(plain.KeySpEmSetList, ElementsAre(ENEMY_ID::NORMAL));

    Boss_Set_TblRow bosses;
    // Names are found in small and in capital letters alike. The second boss is left out on
    // purpose: the gap is skipped and the order of the others kept.
    bosses.keyboss1 = "percy";
    bosses.keyboss3 = "JACK";
    bosses.parasite = "none";
    bosses.enemy_status_key = "none";
    bosses._TT_Stage_Trap_1 = bosses._TT_Stage_Trap_2 = bosses._TT_Stage_Trap_3 = 5;
    const QuestDifficultySet set(stage, &bosses);
    EXPECT_THAT(set.KeySpEmSetList, ElementsAre(ENEMY_ID::PERCY, ENEMY_ID::JACK));
    // Three trap columns are filled, but there are only two key bosses, and the list is as long as
    // theirs.
    EXPECT_EQ(set.TTBossTrapList.Count(), 2);
    EXPECT_EQ(set.Enemy_StatusKey, "");
    // "none" as the first boss has a meaning of its own: the stage draws on all bosses. The list
    // then has 40 of them, although keyboss3 still says JACK, and the traps are dropped.
    bosses.keyboss1 = "none";
    const QuestDifficultySet tower(stage, &bosses);
    EXPECT_TRUE(tower.IsAllBoss);
    EXPECT_EQ(tower.KeySpEmSetList.Count(), 40);
    EXPECT_THAT(tower.TTBossTrapList, IsEmpty());
}

TEST_F(BattleRules, EnemiesBelongToTheirKinds) {
    using enum ENEMY_ID;
    // Each row pairs a predicate with a lower bound, a member and an outsider. The outsiders are
    // near neighbours where possible, such as ROC_A and ROC, or RAPTURE_N_2 and RAPTURE_N_1.
    // IsBoss says yes to NONE, so a true answer doesn't mean that there is an enemy.
    const struct {
        bool (*is)(ENEMY_ID);
        int least;            // there may come more
        ENEMY_ID one, other;  // one of them, and one that isn't
    } cases[] = {{EnemyDef::IsBigBoss, 241, LGLUTTONY, GLUTTONY},
                 {EnemyDef::IsBigBossAgentRapture, 103, RAPTURE_N_13, PIPIN_X},
                 {EnemyDef::IsBigBossSoloRapture, 18, LGLUTTONY, RAPTURE_S_6},
                 {EnemyDef::IsBigBossNeoRapture, 9, RAPTURE_N_2, RAPTURE_N_1},
                 {EnemyDef::IsBigBossTeamRapture, 42, RAPTURE_N_1, RAPTURE_1},
                 {EnemyDef::IsBigBossFortressRapture, 15, AEGIS, PHOENIXX},
                 {EnemyDef::IsBigBossGuerrilla, 60, ROC_A, ROC},
                 {EnemyDef::IsBoss, 327, NONE, MOON}};
    for (const auto& each : cases) {
        int count = 0;
        for (int id = 0; id < static_cast<int>(MAX_NUM); ++id) count += each.is(ENEMY_ID{id});
        EXPECT_GE(count, each.least) << EnumText(each.one);
        EXPECT_TRUE(each.is(each.one)) << EnumText(each.one);
        EXPECT_FALSE(each.is(each.other)) << EnumText(each.other);
    }
    std::string forms;
    // Turns 0 to 2 show form 1, turns 3 and 4 form 2, turns 5 and 6 form 3, and turn 7 starts
    // again with form 1.
    for (int turn = 0; turn < 8; ++turn) forms += std::to_string(EnemyDef::GetCurrentForm(ASURA, turn, 0));
    EXPECT_EQ(forms, "11122331");
    EXPECT_EQ(EnemyDef::GetCurrentForm(TANK, 4, 4), 2);
    // Each digit stands for a type, and the 1 that occurs twice in 3121 is listed once.
    EXPECT_THAT(EnemyDef::GetBigBossTypeList(3121),
                ElementsAre(BIG_BOSS_TYPE::HUMAN, BIG_BOSS_TYPE::REPTILES, BIG_BOSS_TYPE::BIRD));
    EXPECT_FALSE(EnemyDef::IsBigBossClassX(GOLIATH, battle.NormalExtreme_Lv - 1));
    // The border itself belongs to class X; one level less doesn't.
    EXPECT_TRUE(EnemyDef::IsBigBossClassX(GOLIATH, battle.NormalExtreme_Lv));
    EXPECT_EQ(EnemyDef::GetGuerrilaAuraEffectId(RAPTURE_1, -1), Effect(520));
}

TEST_F(BattleRules, EnemiesAreAsStrongAsTheirTablesSay) {
    const auto tables = EnemyDef::GetEnemyRefferenceData(BATTLE_MODE::TAG, "none");
    // The calls below dereference the tables, so the test has to stop here if there are none.
    ASSERT_TRUE(tables);
    EXPECT_FALSE(EnemyDef::GetEnemyRefferenceData(BATTLE_MODE::SINGLE, "nowhere"));
    const auto normal = EnemyDef::GetNormalEnemyStatus(*tables, AGENT_TYPE::DEFENSE, ENEMY_NML_RANK::HIGH, 3);
    ASSERT_TRUE(normal);
    EXPECT_EQ(normal->lv, 3);
    EXPECT_GT(normal->hp, 0);
    // These tables know the HIGH rank but not the NORMAL one; a missing row gives null and not the
    // nearest match.
    EXPECT_FALSE(EnemyDef::GetNormalEnemyStatus(*tables, AGENT_TYPE::DEFENSE, ENEMY_NML_RANK::NORMAL, 3));

    const auto family = [&](AGENT_TYPE type, ENEMY_TYPE high) {
        // Even level 99999 has to find a row.
        return EnemyDef::GetHighTypeEnemyStatus(*tables, type, high, 99999);
    };
    for (int high = 1; high < static_cast<int>(ENEMY_TYPE::MAX_NUM); ++high)
        EXPECT_TRUE(family(AGENT_TYPE::TECHNICAL, ENEMY_TYPE{high})) << EnumText(ENEMY_TYPE{high});
    EXPECT_FALSE(family(AGENT_TYPE::NONE, ENEMY_TYPE::PROTECTER));
    // The row for RAT has no colour: asked for with ATTACK, it still comes back with NONE.
    EXPECT_EQ(family(AGENT_TYPE::ATTACK, ENEMY_TYPE::RAT)->agent_type, AGENT_TYPE::NONE);
    EXPECT_EQ(family(AGENT_TYPE::ATTACK, ENEMY_TYPE::NORMAL)->rank, ENEMY_NML_RANK::HIGH);

    EXPECT_TRUE(EnemyDef::GetMedicEnemyStatus(*tables, 5));
    EXPECT_TRUE(EnemyDef::GetMimicEnemyStatus(*tables, AGENT_TYPE::SPECIAL, 5));
    const auto* boss = EnemyDef::GetBossEnemyStatus(*tables, ENEMY_ID::JACK_AFTER, 5);
    EXPECT_TRUE(boss);
    // Compares addresses, not numbers: JACK_AFTER has to share the very row of JACK, while PROJACK
    // must not get it.
    EXPECT_EQ(boss, EnemyDef::GetBossEnemyStatus(*tables, ENEMY_ID::JACK, 5));
    EXPECT_NE(EnemyDef::GetBossEnemyStatus(*tables, ENEMY_ID::PROJACK, 5), boss);
    EXPECT_TRUE(EnemyDef::GetBigBossEnemyParam(ENEMY_ID::GOLIATH, 5, ""));
    // An unknown key finds nothing, rather than falling back on the row found without a key.
    EXPECT_FALSE(EnemyDef::GetBigBossEnemyParam(ENEMY_ID::GOLIATH, 5, "nobody"));
}

TEST_F(BattleRules, EveryMemberHasItsRow) {
    const UICmnParam& ui = *Params::UICmn();
    // These tables have a row for each member of an enum, and the number of the member can serve
    // as index, as with SWORD below. A new member therefore needs its row in the same place.
    EXPECT_EQ(ui.SkillParamTbl.Count(), static_cast<int>(SKILL_ID::MAX_NUM));
    EXPECT_EQ(ui.OriginalPanelParamTbl.Count(), static_cast<int>(BTL_ICON_EFFECT::MAX_NUM));
    EXPECT_EQ(ui.IconStatusParamTbl.Count(), static_cast<int>(BTL_ICON_STATUS::MAX_NUM));
    EXPECT_EQ(ui.EnemyConditionParamTb.Count(), static_cast<int>(ENEMY_CONDITION::MAX_NUM));
    EXPECT_EQ(ui.PlayerConditionParamTb.Count(), static_cast<int>(BTL_PL_STATUS_ICON::MAX_NUM));
    EXPECT_EQ(ui.EmHighTypeParamTbl.Count(), static_cast<int>(ENEMY_TYPE::MAX_NUM));
    EXPECT_EQ(ui.TerrainConditionParamTbl.Count(), static_cast<int>(STAGE_TERRAIN::MAX_NUM));
    EXPECT_EQ(ui.StageSpEnvParamTbl.Count(), static_cast<int>(STAGE_SP_ENV::MAX_NUM));
    // Equal counts don't show that the rows are in the right order, so a few known ones are looked
    // at as well.
    EXPECT_EQ(SkillDef::GetSkillName(SKILL_ID::SHUFFLE), "まぜっかえし");
    EXPECT_EQ(ui.OriginalPanelParamTbl[static_cast<std::size_t>(BTL_ICON_EFFECT::SWORD)]._is_sword, true);
    EXPECT_EQ(EnemyDef::GetName(ENEMY_TYPE::RAT, ENEMY_NML_RANK::LOW, ENEMY_SKIN::NORMAL), "ねずみ影");
    EXPECT_EQ(EnemyDef::GetName(ENEMY_TYPE::NORMAL, ENEMY_NML_RANK::MID, ENEMY_SKIN::NORMAL), "まんぷく影");
}

TEST_F(BattleRules, SkillsThatOfferAChoiceNameIt) {
    EXPECT_THAT(SkillDef::GetSubSkillList(SKILL_ID::ALT_DRIVER_T),
                ElementsAre(SKILL_ID::SLUG_KELTER, SKILL_ID::SLUG_HELTER));
    // Only the end of the longer lists is compared, which shows that they are complete up to their
    // last choice.
    EXPECT_EQ(SkillDef::GetSubSkillList(SKILL_ID::BEACH_NATSU).back(), SKILL_ID::VACATION_D);
    EXPECT_EQ(SkillDef::GetSubSkillList(SKILL_ID::KEIMEINONIGEKI_KEIKA).back(), SKILL_ID::MEIMYAKU_C);
    EXPECT_FALSE(SkillDef::IsSelectSubSkill(SKILL_ID::S_CARTRIDGE_A));
    EXPECT_EQ(SkillDef::GetSkillAtlas(SKILL_ICON_ATLAS::UICMN_16), "UICmn_16");
}

}  // namespace
}  // namespace zel
