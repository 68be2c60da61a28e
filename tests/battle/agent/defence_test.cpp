/*
 * Checks how much damage an agent's states, arms and friends take away, and when it withstands,
 * evades or answers a blow. The first half sets rates and states and compares the resulting
 * factor, where 1 usually means that nothing is cut. The second half calls the yes-or-no checks,
 * some of which use up a state or note a result in the agent while answering, so the order and
 * number of calls matter. Both agents stand in the same party, since many effects also come from
 * friends.
 */
#include "battle/agent/defence.h"
#include "data/defs/enums/agent.h"

#include "../../camps.h"
#include "battle/agent/checks.h"
#include "battle/model/enemy.h"
#include "battle/model/hub.h"
#include "battle/model/rules.h"
#include "battle/records/enemy_param.h"
#include "battle/records/player_param.h"
#include "data/defs/enemy_id.h"
#include "data/defs/enums/enemy.h"
#include "data/defs/enums/fighter.h"
#include "data/defs/enums/stage.h"
#include "data/player/agent_info.h"
#include "net/connection/sys_net.h"
#include "party.h"

namespace zel {
namespace {

class AgentDefence : public PartyTest {
  protected:
    PlayerParam& pl = Join();
    PlayerParam& friendly = Join();
    // The share of a blow that still gets through: 1 is all of it, 0 none.
    float Kept() { return GetDefMulRate(pl, AGENT_TYPE::ATTACK); }
};

TEST_F(AgentDefence, StatesMultiply) {
    m_Battle->WallDmgCutMulRate = m_Battle->MagneticFieldDmgCutMulRate = 0.5f;
    m_Skill->DropmarkDmgCutRate = {0, 0.25f};
    m_Skill->MaxbomberDmgCutRate = 0.25f;
    EXPECT_EQ(Kept(), 1);
    pl._is_wall = pl._is_cover = 1;
    EXPECT_EQ(Kept(), 0.5f);
    pl._is_magnetic_field = 1;
    // From 0.5 to 0.125 takes two halvings, although only one more state was switched on.
    EXPECT_EQ(Kept(), 0.125f);
    // Copying the untouched friend clears pl's states but keeps the neutral rates that Join filled
    // in. A default-made PlayerParam would lack those.
    pl = PlayerParam(friendly);
    pl._is_maxbomber = 1;
    friendly._is_dropmark_level = pl._is_dropmark_level = 1;
    // One 0.75 comes from maxbomber and one from the mark, which counts once though both agents
    // carry it.
    EXPECT_EQ(Kept(), 0.75f * 0.75f);
    pl._is_dboot = true;
    EXPECT_EQ(Kept(), 0);
}

TEST_F(AgentDefence, ArmsKnowTheAttacker) {
    pl._arms_nml_type_def_mul_rate[0] = 0.75f;
    pl._arms_boss_type_def_mul_rate[0] = 0.5f;
    pl._big_type_def_mul_rate[static_cast<std::size_t>(BIG_BOSS_TYPE::BIRD)] = 0.75f;
    // The enemy shares this object, so the changes further down reach it without building another
    // enemy.
    const Ptr<EnemyParam> param = Make<EnemyParam>();
    const Enemy enemy(param, true);
    EXPECT_EQ(GetDefMulRate(pl, AGENT_TYPE::ATTACK, &enemy), 0.75f);
    EXPECT_EQ(GetDefMulRate(pl, AGENT_TYPE::DEFENSE, &enemy), 1);
    param->_big_boss_type_multi = {BIG_BOSS_TYPE::BIRD};
    // Cuts from arms are added, not multiplied: 0.25 for the attacker's type and 0.25 for birds
    // leave 0.5, where factors would leave 0.5625.
    EXPECT_EQ(GetDefMulRate(pl, AGENT_TYPE::ATTACK, &enemy), 0.5f);
    param->_id = ENEMY_ID::PERCY;
    // For this id the boss list replaces the normal one: 1 - 0.5 - 0.25. For the next it is the
    // big boss list, 1 - 0.375 - 0.25, and the other two are left out.
    EXPECT_EQ(GetDefMulRate(pl, AGENT_TYPE::ATTACK, &enemy), 0.25f);
    param->_id = ENEMY_ID::ROC;
    pl._arms_big_boss_type_def_mul_rate[0] = 0.625f;
    EXPECT_EQ(GetDefMulRate(pl, AGENT_TYPE::ATTACK, &enemy), 0.375f);
}

TEST_F(AgentDefence, RulersTakeThePlaceOfLaterMarks) {
    m_Skill->RulerSpAttrDmgCutRate = m_Skill->DropmarkSpAttrDmgCutRate = {0, 0.5f};
    const auto kept = [&] { return GetAttrDefMulRate(pl, SP_ATTR::ATTR_1, AGENT_TYPE::ATTACK); };
    pl._attr_individual_def_dmg_mul_rate[1] = 0.5f;
    EXPECT_EQ(kept(), 0.5f);
    pl._is_ruler2_level = friendly._is_ruler2_level = friendly._is_dropmark_level = 1;
    // The own rate and the three marks would make four halvings, or 0.0625, so one of the marks
    // does not count. pl's own mark brings one more halving below.
    EXPECT_EQ(kept(), 0.125f);
    pl._is_dropmark_level = 1;
    EXPECT_EQ(kept(), 0.0625f);
}

TEST_F(AgentDefence, HustleCutsAttributesByATableOfItsOwn) {
    Sys::DataStore()->LoadAssetBundleMasterData();
    // The changes below are made to m_Skill and reach the battle code only through this pointer,
    // so it is set again after the master data has been loaded.
    Params::s_Skill = m_Skill;
    m_Skill->HustleDmgCutRate = {0, 0.25f};
    m_Skill->HustleSpAttrDmgCutRate = {0, 0.5f};
    friendly._is_hustle_level = 1;
    pl._agent_id = AgentsOf(AGENT_CAMP::WELLINGTON).at(0);
    EXPECT_EQ(Kept(), 0.75f);
    // The state is the friend's, and pl gains from it as long as its camp fits. The table for
    // attributes gives 0.5 where the plain one gives 0.75.
    EXPECT_EQ(GetAttrDefMulRate(pl, SP_ATTR::ATTR_1, AGENT_TYPE::ATTACK), 0.5f);
    pl._agent_id = AgentsOf(AGENT_CAMP::VISION).at(0);
    EXPECT_EQ(GetAttrDefMulRate(pl, SP_ATTR::ATTR_1, AGENT_TYPE::ATTACK), 1);
}

TEST_F(AgentDefence, ArmourAddsUpWhileItHolds) {
    m_Battle->KremosShieldMulRate = m_Battle->TenyokuDmgCutRate = 0.25f;
    pl._big_boss_big_type_armor_dmgcut_mul_rate[0] = 0.125f;
    // Unlike Kept, this is the share taken away, so 0 means no armour at all.
    const auto cut = [&](bool is_big_boss) { return GetArmorDmgCutRate(pl, is_big_boss, AGENT_TYPE::ATTACK, {}); };
    pl._is_kremos = pl._is_zero_revise = 1;
    pl._is_tenyoku = friendly._is_tenyoku = true;
    // 0.25 for kremos and 0.25 for tenyoku, which counts once though both agents have it. Against
    // a big boss 0.125 more is added.
    EXPECT_EQ(cut(false), 0.5f);
    EXPECT_EQ(cut(true), 0.625f);
    pl._durability = 0;
    EXPECT_EQ(cut(false), 0.25f);
}

TEST_F(AgentDefence, EvasionGrowsWithWhiteouts) {
    m_Battle->WhiteoutEvaMulRate = 2;
    m_Battle->ThirdEyeEvaCriticalAddRate = 0.5f;
    pl._eva = 3;
    pl._is_whiteout = friendly._is_whiteout_beta = pl._is_third_eye = 1;
    EXPECT_EQ(GetEva(pl), 14);  // the third eye adds to what the arms gave
}

// ---- Checks ---------------------------------------------------------------------------------------------------------

TEST_F(AgentDefence, ProtectionIsUsedUp) {
    // Each check spends what it relies on. The first call uses the one-time protection and the
    // second the shell, so the last two find nothing left.
    pl._is_once_anti_bio = 1;
    pl._is_shell_protect = 1;
    EXPECT_TRUE(CheckAntiBioInvalid(pl));
    EXPECT_TRUE(CheckAntiDebuffInvalid(pl, false));
    EXPECT_FALSE(CheckAntiBioInvalid(pl));
    EXPECT_FALSE(CheckAntiTrap(pl));
}

TEST_F(AgentDefence, SomeSurroundingsExposeAgents) {
    // Tries one state on a copy, so that a check that uses states up leaves pl as it was.
    const auto withstands = [&](int PlayerParam::*state) {
        PlayerParam agent = pl;
        agent.*state = 1;
        return CheckAntiBioInvalid(agent);
    };
    // With a chance of 100 the count is either 0 or 20, and nothing is left to the dice.
    const auto lands = [&] {
        int count = 0;
        for (int i = 0; i < 20; ++i) count += CheckBadStatusRate(pl, 100);
        return count;
    };
    pl._antibiotic_rate = 100;
    EXPECT_TRUE(withstands(&PlayerParam::_is_wall) && withstands(&PlayerParam::_is_anti_bio));
    EXPECT_EQ(lands(), 0);

    Sys::Battle()->m_Computer->m_StageSpEnvList = {STAGE_SP_ENV::SP_1};
    EXPECT_TRUE(!withstands(&PlayerParam::_is_wall) && !withstands(&PlayerParam::_is_anti_bio));
    EXPECT_TRUE(withstands(&PlayerParam::_is_maxbomber));
    EXPECT_EQ(lands(), 20);

    pl._is_kocho_field = 1;  // a field of its own
    // The field lifts the stage's effect on the wall and on the antibiotic rate, but anti_bio
    // stays without effect.
    EXPECT_TRUE(withstands(&PlayerParam::_is_wall) && !withstands(&PlayerParam::_is_anti_bio));
    EXPECT_EQ(lands(), 0);
}

TEST_F(AgentDefence, BlowsAreSentBackOnceATurn) {
    // Rates of 0 and 1 keep chance out of the test.
    m_Skill2->TenkakuKogaeshiRate_Lv0 = {0, 1, 1};
    m_Skill2->TenkakuMax = 5;
    EXPECT_FALSE(CheckProtect(pl, true));
    pl._is_passive_celery_a_1 = true;
    EXPECT_FALSE(CheckProtect(pl, true));
    pl._is_senshounokan = 1;
    EXPECT_FALSE(CheckProtect(pl, false));
    EXPECT_TRUE(CheckProtect(pl, true) && CheckProtect(pl, true));
    // Both calls protect, but the second does not raise the count again.
    EXPECT_EQ(pl._is_tenkaku, 1);
    EXPECT_TRUE(pl._perform_result.IsKogaeshi);
}

TEST_F(AgentDefence, CountersAndLastStands) {
    EXPECT_TRUE(SetCounter(pl, 3, COUNTER_TYPE::EVA_SLASH, 1, 1));
    EXPECT_FALSE(CheckCounter(pl, false));
    EXPECT_FALSE(SetCounter(pl, 2, COUNTER_TYPE::EVA_SLASH, 1, 1));  // shorter than the one in force
    // One turn is shorter than the three in force, but that comparison only refuses a counter of
    // the same type.
    EXPECT_TRUE(SetCounter(pl, 1, COUNTER_TYPE::GUN, 1, 1));
    EXPECT_TRUE(CheckCounter(pl, false));

    pl._is_last_stand = 1;
    pl._last_stand_hp_rate = 50;
    pl._hp = 500;
    // Needs a deadly blow and at least half of the 1000 HP beforehand. 499 would leave 1 HP, so
    // nothing has to be prevented, and from 499 HP the state no longer helps.
    EXPECT_TRUE(CheckLastStand(pl, 500));
    EXPECT_FALSE(CheckLastStand(pl, 499));
    pl._hp = 499;
    EXPECT_FALSE(CheckLastStand(pl, 500));
}

TEST_F(AgentDefence, AdvantagesComeFromFieldsAndFriends) {
    EXPECT_FALSE(IsAllAdvantage(pl));
    pl._is_calculate_field_sub = 1;
    friendly._is_calculate_field = 1;
    friendly._is_passive_plum_acc_a_1 = true;
    EXPECT_TRUE(IsAllAdvantage(pl));
    friendly._hp = 0;
    // The friend's half of the condition ends with its HP, even though pl's own field is still up.
    EXPECT_FALSE(IsAllAdvantage(pl));

    pl._is_boon = 1;
    EXPECT_TRUE(IsAdvSpAttr(pl, SP_ATTR::ATTR_3));
    EXPECT_FALSE(IsAdvSpAttr(pl, SP_ATTR::ATTR_1));
    EXPECT_FALSE(IsAdvSpAttr(pl, SP_ATTR::NONE));
}

}  // namespace
}  // namespace zel
