// What great shadows do to a party and its board, and how it strikes back.
#include <gmock/gmock.h>

#include "../compute/fight.h"
#include "battle/boss/boss.h"
#include "battle/model/enemy.h"
#include "battle/model/lists.h"
#include "battle/model/panel.h"
#include "battle/records/compute_result.h"
#include "battle/records/enemy_param.h"
#include "battle/records/step_results.h"
#include "battle/skill/skills.h"
#include "data/defs/big_boss_skill.h"
#include "data/defs/enemy_id.h"
#include "data/defs/enums/fighter.h"
#include "data/defs/skill_id.h"
#include "data/player/arms_skill.h"
#include "net/connection/sys_net.h"

using namespace testing;

namespace zel {

// Sets a party of three against a great shadow above the board and checks its skills, the ills and
// spoiled panels they bring, and the party's blows in return. Come builds a fresh board and
// shadow, and UsesSkill writes a skill into that shadow and has it computed at once. Results are
// read from computer.PfParam(), from the board and from the members themselves. Since Come
// replaces the shadow, anything set on it has to be set afterwards.
class ShadowsTest : public FightTest {
  protected:
    ShadowsTest() {
        Begin(5, {Agent(1, 20), Agent(2, 20), Agent(3, 20)});
        // Enough health that nobody falls to the skills tried here, for the fallen would drop out
        // of the counts.
        for (const Ptr<PlayerParam>& pl : Party()) pl->_hp = pl->_hp_max = 1'000'000;
        setting.m_IsBigBossStage = true;
        Come();
    }
    void Come() {
        Meet({"AAEERR", "HHAAEE", "RRHHAX", "XEERRH", "HAAEER", "RRHHAA"});
        // A copy of an ordinary enemy's values serves as the base for the shadow, so the board has
        // to be met first and must hold at least one enemy.
        EnemyParam param = Battle().m_EnemyManager->m_EmList[0]->Param();
        param._id = ENEMY_ID::ROC;
        param._hp = param._hp_max = 1'000'000'000;
        param._big_boss_skill_p4 = 100'000;  // nobody withstands its ills
        Battle().m_EnemyManager->CreateBigBoss(param, true);
    }
    List<Ptr<PlayerParam>>& Party() { return setting.m_MemberPlParams; }
    Enemy& Shadow() { return *Battle().m_EnemyManager->m_BigBoss; }
    void UsesSkill(BIG_BOSS_SKILL_ID skill) {
        Shadow().Param()._big_boss_skill_id = skill;
        BossComputer().DocomputBigBossSkill();
    }
    int Panels(const BattleIconManager::Filter& which) { return Board().GetIconList(which).Count(); }
};

TEST_F(ShadowsTest, EachSkillBringsItsOwnIlls) {
    using enum BIG_BOSS_SKILL_ID;
    using enum BTL_PL_STATUS;
    using Ills = std::set<BTL_PL_STATUS>;
    const struct {
        BIG_BOSS_SKILL_ID skill;
        // A skill either brings exactly one ill drawn from one_of or all the ills in all together.
        // Each row fills just one of the two, and an empty one_of selects the second reading.
        Ills one_of, all = {};
    } cases[] = {{DUFFBULK_FORT, {BURN}},
                 {VULTURE_1, {BIND}},
                 {ARM_GATLING, {ATK_DOWN}},
                 {VENOMIDUS, {DEAD_POISON}},
                 {DCEASED, {DEAD_POISON, ZOMBIE}},
                 {GOLD_THROW, {CONFUSE, DARKNESS}},
                 {GRIM_REAPER, {ELECTRIC, SLEEP, DEAD_POISON, DEF_DOWN, ATK_DOWN}},
                 {BURURU_BURURU, {}, {ATK_DOWN, DEF_DOWN}},
                 {GELNAGCHORAN, {}, {ATK_DOWN, DEF_DOWN}}};
    const PlayerParam fresh = *Party()[0];
    for (const auto& [skill, one_of, all] : cases) {
        Ills seen;
        // Repeated because the ill is drawn by chance. Were five ills equally likely, a given one
        // would be missed in all 40 tries about once in 7500.
        for (int time = 0; time < 40; ++time) {
            for (int i = 0; i < 3; ++i) {
                *Party()[i] = fresh;
                // The copy comes from member 0 and carries that frame, so each member must get its
                // own back, or all three would pass for the first.
                Party()[i]->_frame = i;
            }
            Come();
            UsesSkill(skill);
            Ills brought;
            for (const TargetBadStatus& each : computer.PfParam()._PlAffectedStatus) brought.insert(each.pl_status);
            if (one_of.empty())
                EXPECT_EQ(brought, all) << EnumText(skill);
            else
                EXPECT_EQ(brought.size(), 1u) << EnumText(skill);
            // Each member has one entry for each ill: with ATK_DOWN and DEF_DOWN together that
            // makes 3 * 2 = 6.
            EXPECT_EQ(computer.PfParam()._PlAffectedStatus.size(), 3 * brought.size()) << EnumText(skill);
            seen.insert(brought.begin(), brought.end());
        }
        // Compares whole sets, so an ill that never came fails just as one that should not have
        // come.
        EXPECT_EQ(seen, one_of.empty() ? all : one_of) << EnumText(skill);
    }
}

TEST_F(ShadowsTest, WhatTheySpoilLosesWhatLayOnIt) {
    // Every panel carries both a trap and doping, so whichever ones the skill picks had something
    // to lose.
    for (const Ref<BattleIcon>& icon : Board().GetIconList()) {
        icon->ApplyStatus(BTL_ICON_STATUS::FLAME, false);
        icon->SetDoping(true, BTL_ICON_DOPING::SHELL);
    }
    UsesSkill(BIG_BOSS_SKILL_ID::SQUEEZE);
    const auto is_half = [](const BattleIcon& icon) { return icon.IsHalfPanel(); };
    // Stops here if no panel was halved, since the loop below would then check nothing.
    ASSERT_GT(Panels(is_half), 0);
    for (const Ref<BattleIcon>& icon : Board().GetIconList(is_half))
        EXPECT_FALSE(icon->IsTrapStatus() || icon->m_IsDoping);
    UsesSkill(BIG_BOSS_SKILL_ID::ROLLING_SAVAT);
    for (const Ref<BattleIcon>& came : *Board().m_ReplacedIconList) EXPECT_FALSE(came->IsTrapStatus());

    // A new board, because the flames laid above would otherwise still be on it.
    Come();
    UsesSkill(BIG_BOSS_SKILL_ID::DCEASED);
    // The same skill lays leeches and spoils panels, and spoiling clears what lies on a panel.
    // Four of each remain only if the two never share one.
    const int leeches = Panels([](const BattleIcon& icon) { return icon.m_Status == BTL_ICON_STATUS::REECHE; });
    EXPECT_EQ(leeches, 4) << "they would be gone at once";
    EXPECT_EQ(Panels([](const BattleIcon& icon) { return icon.IsUselessPanel(); }), 4);
}

TEST_F(ShadowsTest, WhoeverCanStrikesForPanelsThatStrikeByThemselves) {
    // The first member has fallen and the second is held by electricity, so the strike has to pass
    // to the third, the only one able to act.
    Party()[0]->_hp = Party()[0]->_d_hp = 0;
    Party()[1]->_is_electric = 3;
    At(1, 0).m_Effect = BTL_ICON_EFFECT::PUSHUCKET_HEART;
    Trace({{1, 0}, {1, 1}, {2, 2}});
    ASSERT_EQ(computer.m_TargetBySkillPursueList.size(), 1u);
    EXPECT_EQ(computer.m_TargetBySkillPursueList[0].PlParam, Party()[2]);
    ASSERT_TRUE(BossComputer().CheckBigBossPlPursue());
    BossComputer().DoComputeBigBossPlPursue();
    const List<Ptr<BattleIconComputeResult>>& shots = computer.PfParam()._PlBigBossComputeResults;
    ASSERT_EQ(shots.size(), 1u);
    EXPECT_EQ(shots[0]->_TargetPlNum, 2);
    // Now nobody is left who can act, and the check must refuse even though a pursuit was possible
    // a moment ago.
    Party()[2]->_is_sleep = 3;
    EXPECT_FALSE(BossComputer().CheckBigBossPlPursue());
}

// What agents can do to enemies on the board, they can do to the shadow above it.
TEST_F(ShadowsTest, ShellsCountLikeGunsThatMeetAnEnemy) {
    using P = PlayerParam;
    const auto follows = [](const P&) { return BossComputer().HasBigBossPursuit(); };
    const struct {
        const char* what;
        // What before prepares is done to member 1, who shoots; comes then tells whether the
        // effect took place. It must be true with loaded panels and false with plain ones.
        std::function<void(P&)> before;
        std::function<bool(const P&)> comes;
    } cases[] = {
        {"a magazine is used", [](P&) {}, [](const P& m) { return m._is_use_magazine; }},
        {"a feather comes", [](P& m) { m._is_passive_enrei_tsugeki = true; },
         [](const P& m) { return m._is_hiyoku == 1; }},
        {"who shoots is seen", [](P& m) { m._is_invisible = 3; }, [](const P& m) { return m._is_invisible == 0; }},
        {"blood heals", [](P& m) { m._hp = 1, m._is_absorbution = 2; }, [](const P& m) { return m._hp > 1; }},
        {"blows give energy", [&](P& m) { m._is_ougeki = 2, setting.m_PlParam->_energy_num = 0; },
         [&](const P&) { return setting.m_PlParam->_energy_num > 0; }},
        {"more shots follow", [](P& m) { m._is_tsuigeki = 2, m._tsuigeki_atk_dmg_rate = 0.5f; }, follows},
        {"a mark is struck again", [&](P& m) { Shadow().SetFocus(1, m._frame, 3); }, follows},
        {"who is confused strikes somebody", [](P& m) { m._is_confuse = 3; },
         [&](const P&) { return std::ranges::any_of(Party(), [](const auto& m) { return m->_hp < m->_hp_max; }); }},
        {"it was no waste", [](P&) {}, [&](const P&) { return !computer.m_IsWastedShot; }},
    };
    const PlayerParam fresh = *Party()[1];
    for (const auto& [what, before, comes] : cases)
        for (const bool is_loaded : {false, true}) {
            for (const Ptr<P>& pl : Party()) pl->_hp = pl->_hp_max;
            // Assigns the fresh values to the member and binds m to that same member, not to a
            // copy, so before and comes work on the real one.
            P& m = *Party()[1] = fresh;
            Come();
            // Has to follow Come, because one case marks the shadow itself and a new shadow would
            // not carry the mark.
            before(m);
            for (const int col : {0, 1})
                At(0, col).m_GunType = is_loaded ? BTL_ICON_GUN_TYPE::QUAD_1234 : BTL_ICON_GUN_TYPE::NORMAL;
            Trace({{0, 0}, {0, 1}, {1, 2}});
            computer.DoComputeTraceAfter();
            // When there is no blow to compute, the pursuit check is still called, for its effect
            // and not for its answer.
            BossComputer().CheckBigBossPlAttack() ? BossComputer().DoComputeBigBossPl()
                                                  : void(BossComputer().CheckBigBossPlPursue());
            EXPECT_EQ(comes(m), is_loaded) << what;
        }

    // But nobody pays for others.
    *Party()[1] = fresh;
    // The mate sleeps through a trace that ends on an enemy. The leader uses a magazine, and the
    // mate must keep his.
    Party()[1]->_is_sleep = 3;
    Party()[0]->_is_use_magazine = false;
    Come();
    Trace({{0, 0}, {0, 1}, {2, 5}});
    EXPECT_TRUE(Party()[0]->_is_use_magazine);
    EXPECT_FALSE(Party()[1]->_is_use_magazine);
}

TEST_F(ShadowsTest, AShieldTakesItsShareOfEveryonesBlow) {
    Shadow().Param()._durability = Shadow().Param()._durability_max = 1'000'000'000;
    SkillComputer().InvokePlSkill(Party()[0], SKILL_ID::NIMBREL_BURST);
    SkillComputer().DoComputePlSkill(0);
    const BattleIconComputeResult& told = computer.PfParam()._BigBossResult;
    EXPECT_GT(told._EmDurabilityDmg, 0);
    // The durability told for the show adds up to what the shield really lost, over the blows of
    // all three members.
    EXPECT_EQ(told._EmDurabilityDmg, 1'000'000'000 - Shadow().Param()._durability);
}

}  // namespace zel
