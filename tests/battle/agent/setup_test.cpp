/*
 * Checks how a battle is put together: skills are applied to a PlayerParam, their sums are turned
 * into final strength, and stage data and chosen agents fill the BattleSetting. The tests follow
 * that path, first with single skills on a bare agent, then with whole parties built by SetUp.
 * Stage and agents are put into the setting before SetUp, which builds the members anew each time
 * it is called. Order matters within skills too, since some only act on what was applied before
 * them.
 */
#include <gmock/gmock.h>

#include "../../camps.h"
#include "app/util/cipher.h"
#include "battle/agent/arms_skills.h"
#include "battle/agent/battle_setup.h"
#include "battle/agent/setup.h"
#include "battle/records/battle_setting.h"
#include "battle/records/player_param.h"
#include "battle/records/score_rank.h"
#include "data/defs/enums/agent.h"
#include "data/defs/enums/enemy.h"
#include "data/defs/enums/mode.h"
#include "data/defs/enums/panel.h"
#include "data/defs/enums/quest.h"
#include "data/defs/nimbrel_def.h"
#include "data/defs/params/battle.h"
#include "data/defs/tables/agents.h"
#include "data/defs/tables/quests.h"
#include "data/player/agent_def.h"
#include "data/player/agent_info.h"
#include "data/player/agents.h"
#include "data/player/arms_def.h"
#include "data/player/arms_skill.h"
#include "data/player/data_store.h"
#include "data/player/quest_data.h"
#include "data/player/quest_def.h"
#include "data/player/user_game_data.h"
#include "net/connection/sys_net.h"
#include "net/records/events.h"
#include "net/records/people.h"
#include "party.h"

namespace zel {
namespace {

using testing::ElementsAre;
using Kind = ARMS_SKILL_KIND;

constexpr AGENT_ID kAnn{1}, kSecond{2}, kThird{3}, kFourth{4};
// Only the fields that decide the kind of stage are filled in. The stage test puts this area under
// an ordinary stage.
const Area_Set_TblRow kThirdTower{.area_id = 900, .quest_kind = static_cast<int>(QUEST_KIND::TOWER), .area_no = 3};

// Agents as a new battle finds them.
class SetUpTest : public PartyTest {
  protected:
    // Every test starts with a new player who owns the four agents used for parties.
    SetUpTest() {
        Sys::DataStore()->InitUserGameDataSetting();
        // A missing stage 13 tells that the master data is not loaded yet. After loading, Params
        // is pointed at the test's copies again, since changes made through m_Battle and the
        // others would otherwise miss the code under test.
        if (!QuestDef::ExistStageId(13)) {
            Sys::DataStore()->LoadAssetBundleMasterData();
            Params::s_Battle = m_Battle, Params::s_Skill = m_Skill, Params::s_Skill2 = m_Skill2;
        }
        for (const AGENT_ID id : {kAnn, kSecond, kThird, kFourth}) User().ObtainAgent(id);
    }
    static UserGameData& User() { return CurrentPlayer(); }
    // An agent before any skill: the usual starting values, one attack of its own and one of a
    // gun. Both attacks have strength 0, so what a skill adds can be read off directly.
    static Ptr<PlayerParam> Fresh() {
        const Ptr<PlayerParam> pl = Make<PlayerParam>();
        Init(*pl, Params::Battle()->PlInitialParam);
        pl->_attack_params.resize(2);
        pl->_attack_params[1]._is_arms = true;
        return pl;
    }
};

TEST_F(SetUpTest, SkillsDoWhatTheirListSays) {
    // Added to the neutral 1. With KEIGAN entry 5 becomes 1.5, and the advantage flag counted as
    // 10 makes 11.5. BLACK_GENERAL uses the second rate and gives 1.75.
    m_Battle->PersonalSkillBigBossWeakAddAtkMulRate = 0.5f;
    m_Battle->PersonalSkillBigBossWeakAddAtkMulRate_2 = 0.75f;
    m_Battle->DivineBressingHealHpRate = 30;
    // BRAVE_GENERAL alone brings 1 + 0.1. SENGUNMANBA raises this to 1.4 when it comes after it,
    // but does nothing when it comes first.
    m_Battle->BraveGeneralLevelMulRate = {0.1f, 0.2f, 0.3f};
    m_Skill->FullweaponAddHpDurRate = {0, 0.1f};
    m_Skill->FullweaponEvaCriticalAddRate = {0, 0.0125f};
    using Pl = const PlayerParam&;
    // One row is a list of skills for a fresh agent and the one number that should come out. To
    // add a case, add a row; the loop below needs no change.
    const struct {
        const char* what;
        // Applied in this order, which several rows rely on. For some kinds the better copy wins
        // wherever it stands, such as 50 and 40 over 20 for DIVINE_BLESSING. For others the last
        // one stays, so 4 replaces 9 for STELLA. GUTS keeps the lower value, 50 rather than 80.
        List<ArmsSkillParam> skills;
        // Often joins two fields in one number, the second weighted by 10 so that each can be told
        // apart. For the pair of big bosses, attack 1 + 2 = 3 and defence 0.75 * 10 make 10.5.
        std::function<double(Pl)> value;
        // In the row by name, the evasion of 10 grows by the 150 percent of the matching kind to
        // 15, and the 900 of the other kind is not used.
        double expected;
    } kCases[] = {
        {"a share in percent",
         {{Kind::ADD_GET_GOLD_MUL_RATE, false, 25}},
         [](Pl pl) { return pl._get_gold_mul_rate; },
         1.25},
        {"by type",
         {{Kind::MUL_DMG_FROM_EM_TECHNICAL_RATE, false, 25}},
         [](Pl pl) { return pl._arms_nml_type_def_mul_rate[2]; },
         0.75},
        {"of another type", {{Kind::ADD_ATK_SPECIAL, false, 25}}, [](Pl pl) { return pl._atk_mul_rate; }, 1},
        {"of the agent's type",
         {{Kind::ADD_SHELL_TYPE_ATK_MUL_RATE_DEFENSE_TECHNICAL, false, 2}},
         [](Pl pl) { return pl._gun_type_atk_mul_rate; },
         2},
        {"by a pair of big bosses",
         {{Kind::MUL_DMG_ATK_MUL_RATE_FROM_BIRD_ZOMBIE, false, 0.25f, 2}},
         [](Pl pl) { return pl._big_type_atk_mul_rate[5] + pl._big_boss_big_type_def_mul_rate[3] * 10; },
         10.5},
        {"the better of a big boss",
         {{Kind::KEIGAN}},
         [](Pl pl) { return pl._big_type_atk_mul_rate[5] + pl._big_boss_adv_type[5] * 10; },
         11.5},
        {"more of it", {{Kind::BLACK_GENERAL}}, [](Pl pl) { return pl._big_type_atk_mul_rate[6]; }, 1.75},
        {"of somebody else", {{Kind::ABYSS_MIND, false, 5, 5}}, [](Pl pl) { return pl._attack_params[0]._attack; }, 0},
        {"the best stays",
         {{Kind::DIVINE_BLESSING, false, 50, 40}, {Kind::DIVINE_BLESSING, false, 20}},
         [](Pl pl) { return pl._divine_bressing_rate + pl._divine_bressing_heal_rate; },
         90},
        {"the better copy decides, whichever comes first",
         {{Kind::SANCTUARY_2, false, 0.5f, 0, 0, 0, 0, 0, 427}, {Kind::SANCTUARY_2, false, 0.25f, 0, 0, 0, 0, 0, 426}},
         [](Pl pl) { return pl._sanctuary_heal_rate; },
         0.5},
        {"shells add more behind a better one",
         {{Kind::SHELL_ARMOR, false, 0.5f, 0, 0, 0, 0, 0, 2}, {Kind::SHELL_ARMOR, false, 0.25f, 0, 0, 0, 0, 0, 1}},
         [](Pl pl) { return pl._shell_armor_rate; },
         1},
        {"a lesser one takes nothing away",
         {{Kind::WORMHOLE_3}, {Kind::WORMHOLE_1}},
         [](Pl pl) { return pl._wormhole_dmg_rate + static_cast<float>(pl._wormhole_set_num); },
         88},
        {"less is asked for",
         {{Kind::GUTS, false, 50}, {Kind::GUTS, false, 80}},
         [](Pl pl) { return pl._last_stand_hp_rate; },
         50},
        {"the last stays",
         {{Kind::OBSIDIAN_STAR, false, 0, 0, 9}, {Kind::STELLA, false, 4}},
         [](Pl pl) { return pl._stella_max; },
         4},
        {"one that another strengthens",
         {{Kind::BRAVE_GENERAL}, {Kind::SENGUNMANBA, false, 0, 2}},
         [](Pl pl) { return pl._hp_mul_rate; },
         1.4},
        {"one that comes too late",
         {{Kind::SENGUNMANBA, false, 0, 2}, {Kind::BRAVE_GENERAL}},
         [](Pl pl) { return pl._hp_mul_rate; },
         1.1},
        {"two of one series",
         {{Kind::KAWAII_GUN, false, 0, 0, 3}, {Kind::KAWAII_GUN, false, 0, 0, 2}},
         [](Pl pl) { return pl._kawaii_gun_level; },
         3},
        {"by level",
         {{Kind::FULLWEAPON, false, 1}},
         [](Pl pl) { return pl._hp_mul_rate + pl._eva_add + pl._critical_add; },
         25.1},
        {"by name, from behind",
         {{Kind::ADD_EVA, false, 10, 0, 0, 0, 0, 0, 0, "強赤面の盾"},
          {Kind::ADD_SKILL_STR_REDF, false, 150},
          {Kind::ADD_SKILL_NOR_REDF, false, 900}},
         [](Pl pl) { return pl._eva_add; },
         15},
        {"a panel of its own",
         {{Kind::WIND_STRUM, false, 3}},
         [](Pl pl) {
             // Gives 3 for the rate, and 10 more only if the effect has become STOCK_HEART.
             return pl._apper_original_panel_rate +
                    10 * (pl._apper_effect_original_panel_2 == BTL_ICON_EFFECT::STOCK_HEART);
         },
         13},
        {"for guns alone",
         {{Kind::ADD_FIX_ARMS_ATK, false, 7}},
         [](Pl pl) { return pl._attack_params[0]._attack + 10 * pl._attack_params[1]._attack; },
         70},
    };
    for (const auto& each : kCases) {
        const Ptr<PlayerParam> pl = Fresh();
        // The rows are written for this type: ADD_ATK_SPECIAL must pass it by, while the shell
        // skill for defence and technical must reach it.
        pl->_type = AGENT_TYPE::TECHNICAL;
        ApplyArmsSkill(*pl, each.skills, AgentEquip());
        // The fields are floats and the expected values doubles, so numbers such as 1.1 do not
        // match exactly.
        EXPECT_NEAR(each.value(*pl), each.expected, 1e-4) << each.what;
        // A skill is noted in the list even if it had no effect on this agent.
        EXPECT_EQ(pl->m_ArmsSkillList.Count(), each.skills.Count());
    }
}

// Lists of helpers mark who is good against a great shadow.
TEST_F(SetUpTest, AgentsBeatWhomTheirMarksName) {
    // Compares two sources for every available agent: the list that AgentDef gives for a type, and
    // the flags that the agent's two passive skills set. A new agent whose data disagree makes
    // this fail and names its id and the type.
    for (int id = 1; id <= NimbrelDef::MAX_AVAILABLE_AGENT_NUM; ++id) {
        const agent_master_tblRow& agent = AgentDef::GetAgent(AGENT_ID{id});
        const Ptr<PlayerParam> pl = Fresh();
        for (const int skill : {agent._passive_skill_01, agent._passive_skill_02})
            ApplyArmsSkill(*pl, ArmsDef::GetArmsPassiveSkill(skill));
        for (const int type : {1, 2, 3, 4, 5, 6})
            EXPECT_EQ(AgentDef::GetAdvAttributeList(BIG_BOSS_TYPE{type}).Contains(AGENT_ID{id}),
                      pl->_big_boss_adv_type[static_cast<std::size_t>(type)])
                << id << " against " << type;
    }
}

TEST_F(SetUpTest, StrengthIsWhatAllSkillsAddedUp) {
    const Ptr<PlayerParam> pl = Fresh();
    pl->_base_hp_max = 801, pl->_tank_hp = 200, pl->_hp_mul_rate = 1.5f;
    pl->_base_durability = 500, pl->_armor_durability = 1000, pl->_armor_durability_mul_rate = 1.17f;
    pl->_big_type_add_hp_mul_rate = {-1, -2};
    pl->_d_hp_mul_rate = 0.5f, pl->_deep_init_heal = 0.75f;
    pl->_skill_require_turns = {2, 5, 0};
    pl->_sub_skill_require_turn_cnt = 3;
    pl->_attack_params[0]._attack = 101, pl->_base_atk_mul_rate = 1.1f;
    ApplyFixParam(*pl);
    // (801 + 200) * 1.5 = 1501.5, rounded up. The tank's HP are added before the rate is applied.
    EXPECT_EQ(pl->_hp, 1502);
    // The reserve holds half of 1502. An initial heal of 0.75 would ask for more and is cut to
    // that.
    EXPECT_EQ(pl->_d_hp, 751) << "no more than the reserve holds";
    // 500 + 1000 * 1.17. Applied to the sum, the rate would give 1755.
    EXPECT_EQ(pl->_durability, 1670) << "more of the armour, not of the agent's own";
    // Three turns are taken off each skill, and none falls below 0.
    EXPECT_THAT(pl->_skill_require_turns, ElementsAre(0, 2, 0));
    // 101 * 1.1 = 111.1, rounded up.
    EXPECT_EQ(pl->_attack_params[0]._attack, 112);
}

TEST_F(SetUpTest, BossesEndSkillsButNotGauges) {
    const Ptr<PlayerParam> pl = Fresh();
    pl->_is_hassou = pl->_is_kajin_level = pl->_happou_barrier = pl->_is_guard_form = 3;
    // The two resets cover different fields. This one ends hassou and the barrier but leaves
    // kajin_level, whereas ResetCondition ends kajin_level and, as set up here, leaves the
    // barrier. Using one for the other would carry states into the next fight or lose gauges.
    EXPECT_TRUE(SkillResetCondition(*pl, true));
    EXPECT_EQ(pl->_is_hassou + pl->_happou_barrier, 0);
    EXPECT_EQ(pl->_is_kajin_level, 3);
    pl->_happou_barrier = pl->_is_cover_big_shield = 3;
    ResetCondition(*pl);
    EXPECT_EQ(pl->_is_kajin_level, 0);
    EXPECT_EQ(pl->_happou_barrier, 3);
}

TEST_F(SetUpTest, AStoryStageIsFoughtByOne) {
    constexpr int kStage = 13;
    BattleSetting& setting = Setting();
    setting.SetAgentId(kSecond);
    setting.m_BigBossBattleIsRescue = true;  // of an earlier battle
    SetQuestStageData(setting, kStage);
    // The namespace is spelled out because the fixture inherits a SetUp from testing::Test, which
    // would hide the battle's function.
    zel::SetUp(setting, false);
    EXPECT_TRUE(setting.m_IsStory && !setting.m_BigBossBattleIsRescue);
    EXPECT_EQ(setting.m_QuestAreaID, 2);
    ASSERT_EQ(setting.m_MemberPlParams.Count(), 1);
    const PlayerParam& pl = *setting.m_PlParam;
    const AgentUnlockParam& agent = *User().m_AgentUnlockData.GetParam(kSecond);
    EXPECT_EQ(pl._agent_id, kSecond);
    // Not an exact match, since skills may add to the sum of the agent's own HP and its
    // equipment's.
    EXPECT_GE(pl._hp, agent.GetStatus()._hp + agent.GetEquipStatus()._hp);
    EXPECT_GT(pl._skill_num, 0);
    ASSERT_EQ(pl._attack_params.Count(), 2);
    EXPECT_GT(pl._attack_params[0]._attack, 0);
    EXPECT_GT(pl._attack_params[1]._attack, 0) << "its first gun";
    EXPECT_EQ(setting.m_PlStartedParam->_total_power, agent.GetTotalPower());

    // A second SetUp on the same setting has to start over: gold falls back to 0, and HP stay the
    // same rather than growing by skills applied twice.
    const int hp = pl._hp;
    setting.m_Gold = 5;
    zel::SetUp(setting, false);
    EXPECT_EQ(setting.m_Gold, 0);
    EXPECT_EQ(setting.m_PlParam->_hp, hp);
}

TEST_F(SetUpTest, OneOfFiveWaitsBesideTheField) {
    BattleSetting& setting = Setting();
    SetQuestStageData(setting, 13);
    // The third place is empty. It is skipped, and the sets are numbered without a gap, so four
    // agents give 0 to 3.
    setting.SetAgentId({kAnn, kSecond, AGENT_ID{}, kThird, kFourth});
    setting.m_BattleMode = BATTLE_MODE::TAG;
    zel::SetUp(setting, false);
    EXPECT_THAT(setting.m_MemberSets, ElementsAre(0, 1, 2, 3));
    EXPECT_EQ(setting.m_SetPlParams[3]->_max_skill_num, 1);

    const auto helper = Make<EntityOnlineAgentStatus>();
    helper->id = AGENT_ID{5}, helper->lv = 20, helper->is_friend = true;
    // The helper becomes set 4 and takes the fourth place on the field, so the player's own last
    // agent, set 3, waits beside it.
    setting.SetHelper(helper);
    zel::SetUp(setting, false);
    EXPECT_THAT(setting.m_MemberSets, ElementsAre(0, 1, 2, 4));
    EXPECT_TRUE(setting.m_MemberPlParams[3]->_is_helper);
    EXPECT_EQ(setting.m_AgentSeqNum, 3);

    // Reads through the setting each time, because SetUp replaces the members and an earlier
    // reference would show the old agent. The index 3 is the helper's place.
    const auto attack = [&] { return setting.m_MemberPlParams[3]->_attack_params[0]._attack; };
    const int of_friend = attack();
    // The setting shares this object, so the change is seen by the next SetUp without another
    // SetHelper.
    helper->is_friend = false;
    zel::SetUp(setting, false);
    // Adding 1 before the integer division rounds the half up.
    EXPECT_EQ(attack(), (of_friend + 1) / 2) << "a stranger's";

    setting.m_BattleMode = BATTLE_MODE::BUDDY;
    zel::SetUp(setting, false);
    EXPECT_EQ(setting.m_SetPlParams.Count(), 4) << "without the helper";
    EXPECT_THAT(setting.m_MemberSets, ElementsAre(0));
}

TEST_F(SetUpTest, ThePartySharesItsSkills) {
    m_Battle->SaiteiAdvAtkMulRate = 0.5f;
    m_Skill->BoroniaPassiveADeepHpRate = {0.25f};
    m_Skill->DohokyoritsuAddHpRate = {0, 0.5f, 1};
    const Ptr<PlayerParam> pl = Fresh(), giver = Fresh();

    // Given twice, as if two members had it, the skill still adds its 0.5 only once.
    for (int i = 0; i < 2; ++i) ApplyBeforeTeamArmsSkill(*pl, {Kind::SAITEI}, *giver);
    EXPECT_EQ(pl->_big_type_atk_mul_rate[5], 1.5f) << "once, whoever else has it";
    // This kind does add up for each giver, 2 + 2.
    for (int i = 0; i < 2; ++i) ApplyTeamArmsSkill(*pl, {Kind::ADD_BIG_TYPE_MAX_HP_ATK_MUL_RATE_5, false, 2}, *giver);
    EXPECT_EQ(pl->_big_type_add_hp_mul_rate[5], 4) << "for those who have the better of it";

    // One copy brings no heal yet. Only after the second do the two fields reach 0.5 together,
    // twice the 0.25 set above.
    ApplyTeamArmsSkill(*pl, {Kind::MARUMERO_A_2}, *giver);
    EXPECT_EQ(pl->_deep_init_heal, 0);
    ApplyTeamArmsSkill(*pl, {Kind::MARUMERO_A_2}, *giver);
    EXPECT_EQ(pl->_d_hp_mul_rate + pl->_deep_init_heal, 0.5f);

    pl->_type = AGENT_TYPE::DEFENSE;
    // The skill names another type than pl's, so its rate stays at 1. The next one fits and gives
    // 1 + 1 for attack and 1 + 2 for durability, 5 in all.
    ApplyTeamArmsSkill(*pl, {Kind::TEAM_ADD_ATK_ATTACK, false, 1}, *giver);
    EXPECT_EQ(pl->_atk_mul_rate, 1);
    ApplyTeamArmsSkill(*pl, {Kind::TEAM_ADD_ATK_AND_SHIELD_DEFENSE, false, 1, 2}, *giver);
    EXPECT_EQ(pl->_atk_mul_rate + pl->_durability_mul_rate, 5);

    const ArmsSkillParam by_count{Kind::CAMP_MATCH_HP, false, 1, 2, 3, 4, 5};
    // The number of agents picks the value: one adds nothing, two add the first value, 1, and six
    // add the fifth, 5. The rate is put back to 1 before each round so that they don't add up.
    for (const auto& [count, rate] : {std::pair(1, 1.0f), {2, 2.0f}, {6, 6.0f}}) {
        pl->_hp_mul_rate = 1;
        ApplyArmsSkillCamp(*pl, by_count, {pl}, count);
        EXPECT_EQ(pl->_hp_mul_rate, rate) << count;
    }
    pl->_hp_mul_rate = 1, pl->_agent_id = AGENT_ID{138};
    giver->_agent_id = AgentsOf(AGENT_CAMP::BARRACUDA).at(0);
    ApplyArmsSkillCamp(*pl, {Kind::GENERAL_BLACK_CHAIN}, {pl, giver}, 0);
    EXPECT_EQ(pl->_moshonokokusa_level, 1);
    // Level 1 picks 0.5 from the list set at the top, which gives 1 + 0.5.
    EXPECT_EQ(pl->_hp_mul_rate, 1.5f);
}

TEST_F(SetUpTest, StagesTellWhatABattleBrings) {
    BattleSetting& setting = Setting();
    const auto area = Make<QuestAreaData>(kThirdTower);
    // Changes to this object stay with it: further down, stage 13 is looked up by number again and
    // is an ordinary story stage.
    const Ptr<QuestStageData> stage = QuestDef::GetStageData(13);
    stage->SetAreaData(area);
    stage->m_Floor = 0;
    SetQuestStageData(setting, stage);
    EXPECT_TRUE(setting.m_IsTower && setting.m_IsScoreRanking && setting.m_IsDropNone && !setting.m_IsExpNone);
    EXPECT_TRUE(setting.m_IsInfinityTower);

    constexpr int kNestOfEvent = 3010103;  // of a big boss
    const auto event = Make<EntityEventQuest>();
    event->event_id = 301, event->ex_tower_kind = EX_TOWER_KIND::GUERRILLA;
    // The event has to be known to the data store before the stage is set, since the guerrilla
    // flag comes from it.
    Sys::DataStore()->m_EventQuest[301] = event;
    SetQuestStageData(setting, kNestOfEvent);
    EXPECT_TRUE(setting.m_IsBigBossStage && setting.m_IsGuerrillaStage && setting.m_IsExpNone);
    EXPECT_FALSE(setting.m_IsTower || setting.m_IsExTower || setting.m_IsUpgradeBonusNone);

    User().m_QuestUnlockData.SetAutoLock(1);
    // Only a clear "false" switches auto off. A value that cannot be read as a truth value leaves
    // it available.
    for (const auto& [value, available] : {std::pair("false", false), {"maybe", true}}) {
        Sys::DataStore()->m_RemoteParam["BattleAutoEnable"] = value;
        SetQuestStageData(setting, 13);
        EXPECT_EQ(setting.m_IsAvailableAuto, available) << value;
    }
    // The flags of the big boss stage set before are gone, as each call decides all of these anew.
    EXPECT_TRUE(setting.m_IsStory && !setting.m_IsTower && setting.m_IsChallengeMission);

    // Has to follow SetQuestStageData, because setting a stage clears the battle id, as the last
    // check shows.
    SetQuestBigBossContinue(setting, {.battle_id = "7", .hp = 500});
    EXPECT_TRUE(setting.m_IsBigBossContinue && setting.m_BigBossBattleIsRescue);
    SetQuestStageData(setting, 13);
    EXPECT_EQ(setting.m_BigBossBattleId, "");
}

}  // namespace
}  // namespace zel
