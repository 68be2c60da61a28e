// Skills on small boards, and every great skill of every agent on one.
#include <gmock/gmock.h>

#include "../compute/fight.h"
#include "battle/model/cell.h"
#include "battle/model/enemy.h"
#include "battle/model/lists.h"
#include "battle/model/panel.h"
#include "battle/records/compute_result.h"
#include "battle/records/enemy_param.h"
#include "battle/records/player_param.h"
#include "battle/skill/effect.h"
#include "battle/skill/row.h"
#include "data/defs/enemy_id.h"
#include "data/defs/enums/fighter.h"
#include "data/defs/enums/panel.h"
#include "data/defs/nimbrel_def.h"
#include "data/defs/params/battle.h"
#include "data/defs/tables/agents.h"
#include "data/player/agent_skills.h"
#include "data/player/arms_skill.h"
#include "engine/record/codec.h"
#include "net/connection/sys_net.h"

using namespace testing;

namespace zel {

// Uses skills on small boards and checks their conditions, their effects and who in the party they
// reach. Use first invokes a skill for a member and then computes it, and the tests read the
// outcome from the board, the enemies, the members and computer's result lists. Tables of cases
// and loops over all skill and agent numbers cover the many skills, while later tests begin anew
// with a larger party. Battle state carries over between uses unless a test meets a new board or
// restores a saved copy.
class SkillTest : public FightTest {
  protected:
    SkillTest() {
        Begin(5, {Agent(1, 20)});
        Meet(kBoard);
    }
    // Has two enemies, the X marks at (2, 5) and (3, 0), and tests index Enemies() on that basis.
    // A changed board must keep both.
    static constexpr std::array<std::string_view, 6> kBoard = {"AAEERR", "HHAAEE", "RRHHAX",
                                                               "XEERRH", "HAAEER", "RRHHAA"};

    BTL_SKILL_ABLE Able(SKILL_ID id) { return computer.IsAbleInvokeSkill(setting.m_PlParam, id); }
    // Invoking has to come before computing. The frame names the member in both calls, and they
    // must agree.
    void Use(SKILL_ID id, int frame = 0) {
        computer.InvokePlSkill(setting.m_MemberPlParams[frame], id);
        computer.DoComputePlSkill(frame);
    }
    int Count(BTL_ICON_KIND kind) { return Board().GetIconNum(kind); }
    EnemyList Enemies() { return Battle().m_EnemyManager->m_EmList; }
    int Health() {
        int hp = 0;
        for (const Ptr<Enemy>& em : Enemies()) hp += em->Param()._hp;
        return hp;
    }
};

TEST_F(SkillTest, EverySkillHasARow) { EXPECT_THAT(CheckSkillRows(), IsEmpty()); }

TEST_F(SkillTest, SkillsNeedSomethingToWorkOn) {
    // A board of one letter only, without enemies: skills that need a target or another kind of
    // panel must refuse here, though several of them were allowed on kBoard.
    const std::array<std::string_view, 6> guns = {"AAAAAA", "AAAAAA", "AAAAAA", "AAAAAA", "AAAAAA", "AAAAAA"};
    using enum SKILL_ID;
    for (const SKILL_ID id : {MISSILE, PARALYZE_GUS, GUN_REPLACE, QUICK_REPAIR, QUICK_ENERGY, PROTECTION, EX_1, EX_197})
        EXPECT_EQ(Able(id), BTL_SKILL_ABLE::INVOKE_OK) << EnumText(id);
    Meet(guns);
    for (const SKILL_ID id : {MISSILE, PARALYZE_GUS, HEART_REPLACE, QUICK_REPAIR, TOXIC_GAS, EX_1, NIMBREL_BURST})
        EXPECT_EQ(Able(id), BTL_SKILL_ABLE::CONDITION_NG) << EnumText(id);
    for (const SKILL_ID id : {GUN_REPLACE, SHUFFLE, THUNDER_BOLT, DOPING, GREAT_WALL})
        EXPECT_EQ(Able(id), BTL_SKILL_ABLE::INVOKE_OK) << EnumText(id);
    // SHUFFLE was allowed a moment ago on this same board, so the new answer comes from the stun
    // alone.
    Leader()._is_stun = 1;
    EXPECT_EQ(Able(SHUFFLE), BTL_SKILL_ABLE::NO_ACTION);
}

TEST_F(SkillTest, ASlotRestsAfterItsUse) {
    PlayerParam& pl = Leader();
    pl._skills = {static_cast<int>(SKILL_ID::MISSILE), 0, 0};
    pl._skill_require_turns = {9, 0, 0}, pl._skill_rest_turns = pl._skill_lock_turns = {0, 0, 0};
    // A plain number names a slot, where Able passes a SKILL_ID. Slot 0 holds MISSILE and the
    // other two are empty.
    EXPECT_EQ(computer.IsAbleInvokeSkill(setting.m_PlParam, 0), BTL_SKILL_ABLE::INVOKE_OK);
    EXPECT_EQ(computer.InvokePlSkill(0, 0), SKILL_ID::MISSILE);
    // The rest is taken from _skill_require_turns when the slot is used, so the slot goes from 0
    // to 9.
    EXPECT_EQ(pl._skill_rest_turns[0], 9);
    EXPECT_EQ(computer.IsAbleInvokeSkill(setting.m_PlParam, 0), BTL_SKILL_ABLE::REST_TURN);
    // The slot still has 9 turns of rest, so this also shows that a lock is reported ahead of a
    // rest.
    pl._skill_lock_turns[0] = 1;
    EXPECT_EQ(computer.IsAbleInvokeSkill(setting.m_PlParam, 0), BTL_SKILL_ABLE::LOCK_TURN);
}

TEST_F(SkillTest, SkillsDoWhatTheirListsSay) {
    const BattleCmnParam& battle = *Params::Battle();
    PlayerParam& pl = Leader();
    struct Case {
        SKILL_ID id;
        std::function<void()> before, after;
    };
    // Shared by the cases: a before notes a count here and the after of the same case compares
    // with it.
    int was = 0;
    using enum SKILL_ID;
    // The two TOXIC_GAS cases fix how halving rounds: 7 becomes 3, while 1 stays 1 and does not
    // drop to 0.
    const Case cases[] = {
        {MISSILE, [&] { was = Health(); }, [&] { EXPECT_LT(Health(), was); }},
        {EX_1, {}, [&] { EXPECT_GT(At(2, 5).m_ComputeResult->_EmDmg, 3 * pl._attack_params[0]._attack); }},
        {PARALYZE_GUS, {}, [&] { EXPECT_TRUE(Enemies()[0]->IsParalyze() && Enemies()[1]->IsParalyze()); }},
        {TOXIC_GAS, [&] { Enemies()[0]->Param()._hp = 7; }, [&] { EXPECT_EQ(Enemies()[0]->Param()._hp, 3); }},
        {TOXIC_GAS, [&] { Enemies()[0]->Param()._hp = 1; }, [&] { EXPECT_EQ(Enemies()[0]->Param()._hp, 1); }},
        {GUN_REPLACE, [&] { was = Count(BTL_ICON_KIND::HERB); },
         [&] { EXPECT_EQ(Count(BTL_ICON_KIND::HERB) - was, Board().m_ReplacedIconList->Count()); }},
        {SHELL_SUPPLY_B,
         {},
         [&] {
             for (const Ref<BattleIcon>& icon : *Board().m_ReplacedIconList)
                 EXPECT_EQ(icon->m_Kind, BTL_ICON_KIND::ATTACK);
             EXPECT_GE(Board().GetGoldIconNum(), battle.ShellSupplyBGoldApplyNum_Min);
         }},
        {GOLD_HEART, {}, [&] { EXPECT_EQ(Board().GetGoldIconNum(), Count(BTL_ICON_KIND::HERB)); }},
        {QUICK_REPAIR, [&] { was = Count(BTL_ICON_KIND::REPAIR); },
         [&] { EXPECT_EQ(computer.m_FlushFinalList->Count(), was); }},
        {QUICK_ENERGY, [&] { was = Count(BTL_ICON_KIND::ENERGY), pl._energy_num = 0, pl._is_kajin_level = 5; },
         [&] {
             // The flower level is set to 5 but is missing from the product, so any bonus from it
             // would break the equality.
             EXPECT_FLOAT_EQ(pl._energy_num, static_cast<float>(was) * battle.QuickGetRate * computer.EnergyOfPanel())
                 << "flowers help traces alone";
             // Put back by hand, because the leader is not restored between cases.
             pl._is_kajin_level = 0;
         }},
        {THUNDER_BOLT, {}, [&] { EXPECT_EQ(computer.m_FlushFinalList->Count(), battle.ThunderboltFlushPanelNum); }},
        {QUICK_HEART, [&] { pl._hp = 1; }, [&] { EXPECT_GT(pl._hp, 1); }},
        {SHUFFLE, {}, [&] { EXPECT_FALSE(computer.m_IsPlSkillBlockCheckFailed); }},
        {SWEEPING, {}, [&] { EXPECT_EQ(computer.m_FlushFinalList->Count(), 36); }},
        {SWEEPING, [&] { Enemies()[0]->Param()._id = ENEMY_ID::TANK; },
         [&] {
             // The board has 36 panels, enemies included. All go except the one under the TANK.
             EXPECT_EQ(computer.m_FlushFinalList->Count(), 35) << "a battle without its boss could never be won";
             EXPECT_FALSE(computer.m_FlushFinalList->Contains(Enemies()[0]->_Icon));
         }},
        {PROTECTION, {}, [&] { EXPECT_EQ(pl._is_protection, 1); }},
        {GREAT_WALL, {}, [&] { EXPECT_EQ(pl._is_wall, battle.WallAvailableTurnNum); }},
        {RESTORE, [&] { pl._durability = 0, pl._is_armor_break = 1; },
         [&] {
             EXPECT_EQ(pl._durability, pl.CalcDURRate(static_cast<float>(battle.RestoreRecoverDURRate)));
             EXPECT_EQ(pl._is_armor_break, 0);
         }},
        {REVIVE, [&] { pl._hp = 1; }, [&] { EXPECT_TRUE(pl.IsFullHP()); }},
        {SEIRAN, [&] { pl._blue_flame_level = 3; }, [&] { EXPECT_EQ(pl._blue_flame_level, 3); }},
        {KYUJI_SHA, [&] { pl._is_kyuji_level = 3, pl._is_catalyst = 2; },
         [&] {
             EXPECT_THAT((std::array{pl._is_kyuji_level, pl._is_catalyst}), ElementsAre(4, 1));
         }},
        {EX_130, [&] { pl._is_onigiri = 4, pl._onigiri_max = 3; }, [&] { EXPECT_EQ(pl._is_onigiri, 4); }},
        {SLUG_KELTER, [&] { pl._is_slug = 5, pl._is_slug_atk = 4; },
         [&] {
             // The attack side starts at 4 and is renewed to the full 5 of _is_slug, while the
             // other side stays at 0.
             EXPECT_THAT((std::array{pl._is_slug_atk, pl._is_slug_def}), ElementsAre(5, 0));
         }},
        {BIG_SHIELD, [&] { pl._is_pumpkin_shield = 1; },
         [&] {
             // The new shield takes the place of the old one and brings its own durability, so the
             // two never stand together.
             EXPECT_THAT((std::array{pl._is_big_shield, pl._is_pumpkin_shield}), ElementsAre(1, 0));
             EXPECT_EQ(pl._happou_barrier, battle.BigShieldBaseDur);
         }},
        {RED_TRAP,
         {},
         [&] {
             int traps = 0;
             for (const auto& row : Battle().m_GridMap->m_MapInfos)
                 traps += static_cast<int>(std::ranges::count(row, BTL_MAP_STATUS::RED_TRAP, &BattleMapInfo::m_Status));
             EXPECT_EQ(traps, battle.RedTrapSetNum);
         }},
        {KAIJUU_SHOKU, [&] { Enemies()[0]->Param()._enemy_type = ENEMY_TYPE::STOLEN; },  // whom nothing changes
         [&] {
             // The first pass checks the use already made by the main loop, and each later pass
             // checks the use made in the step before it. The list must hold both enemies each
             // time, even though one of them can't be changed.
             for (int i = 0; i < 20; ++i, Use(KAIJUU_SHOKU))  // by chance
                 EXPECT_EQ(computer.PfParam()._TempSkillApplyList.size(), 2u) << "it is seen on both";
         }},
        {ASTRAL_BLAZE, [&] { pl._is_astral_eye = 2; },
         [&] {
             EXPECT_EQ(pl._is_astral_eye, 1);
             EXPECT_TRUE(std::ranges::all_of(Enemies(), [](const Ptr<Enemy>& em) {
                 return em->IsEnten() || em->IsHyoga() || em->IsKyofu() || em->IsRaigo();
             }));
         }},
        {HEAL_HEART, [&] { pl._hp = 1; }, [&] { EXPECT_EQ(computer.PfParam()._TotalAddHp, pl._hp - 1); }},
        {BURN_DOWN, [&] { At(0, 0).ApplyStatus(BTL_ICON_STATUS::ROCK, false); },
         [&] { EXPECT_FALSE(At(0, 0).IsTrapStatus()); }},
        {AWAKE, [&] { pl._hp = 100, pl._d_hp = 30; },
         [&] {
             // Both stores count: 100 + 30 = 130 falls to 1, which is told as a loss of 129.
             EXPECT_EQ(pl.GetSumHP(), 1);
             EXPECT_EQ(computer.PfParam()._PlOwnDmg[0].hp_dmg, 129);
         }},
    };
    for (const Case& each : cases) {
        SCOPED_TRACE(EnumText(each.id));
        // Only the board is renewed here. The leader keeps what earlier cases did to him, so a
        // case has to set the values it relies on in its before.
        Meet(kBoard);
        if (each.before) each.before();
        Use(each.id);
        each.after();
    }
}

TEST_F(SkillTest, HeartsThatItGathersKeepPoisonAwayUntilTheTurnEnds) {
    const Ptr<Enemy> boss = Enemies()[0];
    boss->Param()._id = ENEMY_ID::POISON;
    // Poisoning goes by chance, so it is tried up to 50 times. The loop ends at once if the leader
    // is poisoned already, and the answer is then true.
    const auto poisons = [&] {
        for (int i = 0; i < 50 && !Leader().IsPoison(); ++i) computer.DoComputeBossExt1(boss);
        return Leader().IsPoison();
    };
    ASSERT_TRUE(poisons());
    Use(SKILL_ID::QUICK_HEART);
    Trace({{0, 0}, {0, 1}, {1, 2}});
    // The leader was poisoned before the hearts were gathered, so a false here needs two things:
    // that poison was cured, and 50 new tries failed. The trace in between shows that the guard
    // lasts beyond it.
    EXPECT_FALSE(poisons());
    computer.DoComputePlTurnEnd();
    EXPECT_TRUE(poisons());
}

// Lists by level and draws among panels must hold on any board, for any agent.
TEST_F(SkillTest, NoSkillBreaksABattle) {
    const PlayerParam fresh = Leader();
    for (int id = 1; id < static_cast<int>(SKILL_ID::MAX_NUM); ++id) {
        SCOPED_TRACE(EnumText(SKILL_ID{id}));
        // True for 1, 61, 121 and so on. In between, each skill works on the board that the ones
        // before it have changed, which gives far more varied boards than kBoard alone.
        if (id % 60 == 1) Meet(kBoard);
        // The leader is restored each time, so a failure belongs to the skill in the trace and not
        // to a state piled up by others.
        Leader() = fresh;
        EXPECT_NO_THROW(Use(SKILL_ID{id}));
        EXPECT_EQ(Board().GetIconList().Count(), 36);
        // No skill may cost its own user the last point of health.
        EXPECT_FALSE(Leader().IsDie());
    }
}

TEST_F(SkillTest, EveryAgentHasAGreatSkill) {
    PlayerParam& pl = Leader();
    pl._is_muskrat = 3;
    pl._has_ex_skill = true;
    const PlayerParam fresh = pl;
    const EnemyParam enemy = Enemies()[0]->Param();
    for (int id = 1; id <= NimbrelDef::MAX_AVAILABLE_AGENT_NUM; ++id) {
        pl = fresh;
        pl._agent_id = AGENT_ID{id};
        Enemies()[0]->Param() = enemy;
        Enemies()[0]->Param()._hp = 1'000'000'000;
        // Doping has to be cleared, because the last check accepts doped panels as proof that this
        // agent's skill did something.
        for (const Ref<BattleIcon>& icon : Board().GetIconList()) icon->SetDoping(false, {});

        const SKILL_ID skill = AgentDef::GetExSkill(pl._agent_id);
        SCOPED_TRACE(EnumText(skill));
        EXPECT_EQ(computer.IsAbleInvokeExSkill(), BTL_SKILL_ABLE::INVOKE_OK);
        EXPECT_EQ(computer.InvokePlExSkill(), skill);
        // Invoking alone empties the gauge, before anything is computed, and that is why the next
        // question is answered with GAUGE_SHORTAGE.
        EXPECT_EQ(pl._energy_num, 0);
        EXPECT_EQ(computer.IsAbleInvokeExSkill(), BTL_SKILL_ABLE::GAUGE_SHORTAGE);
        const auto state = [&] { return ToJson(pl) + ToJson(Enemies()[0]->Param()); };
        // Taken after invoking, so that the energy paid doesn't pass for an effect of the skill.
        const std::string before = state();
        computer.DoComputePlSkill(0);
        // A skill that works on the board alone leaves both records as they were, so doped panels
        // count as well.
        EXPECT_TRUE(before != state() ||
                    Board().GetIconNum([](const BattleIcon& icon) { return icon.m_IsDoping; }) > 0);
    }
}

TEST_F(SkillTest, ThePartyStrikesTogether) {
    Begin(5, {Agent(1, 20), Agent(2, 20), Agent(3, 20)});
    Meet(kBoard);
    // Refills every enemy first, so that each call gives the damage of that one burst to the first
    // enemy.
    const auto burst = [&] {
        for (const Ptr<Enemy>& em : Enemies()) em->Param()._hp = em->Param()._hp_max = 1'000'000'000;
        Use(SKILL_ID::NIMBREL_BURST);
        return 1'000'000'000 - Enemies()[0]->Param()._hp;
    };
    const int all = burst();
    setting.m_MemberPlParams[1]->_hp = 0;
    // The third member's raised skill goes into the second burst, which must still fall short of
    // the first because the second member is down.
    setting.m_MemberPlParams[2]->_is_once_ex_skill_up = 1;
    EXPECT_GT(all, burst());
    EXPECT_EQ(setting.m_MemberPlParams[2]->_is_once_ex_skill_up, 0);
    Use(SKILL_ID::ENCOURAGE);
    EXPECT_GT(setting.m_MemberPlParams[2]->_is_encourage, 0);
    // The fallen member gets nothing from a skill meant for the whole party.
    EXPECT_EQ(setting.m_MemberPlParams[1]->_is_encourage, 0);
    Leader()._energy_num = 0;
    // The third member uses the skill, yet the energy is read from the leader.
    Use(SKILL_ID::SANGE_T, 2);
    EXPECT_GT(Leader()._energy_num, 0) << "there is one gauge for all";
}

// Most who raise the fallen of a camp only heal them; one wakes somebody as if new.
TEST_F(SkillTest, TheFallenStandUpAsTheyWere) {
    const struct {
        SKILL_ID id;
        AGENT_CAMP camp;
        int brave, poison;  // afterwards
    } cases[] = {{SKILL_ID::GUIDE_MEDIUM_C, AGENT_CAMP::DEVELO, 3, 0},
                 {SKILL_ID::TORITSU_C, AGENT_CAMP::DUFFBULK, 3, 0},
                 {SKILL_ID::MEIMYAKU_C, AGENT_CAMP::WELLINGTON, 3, 2},
                 {SKILL_ID::GEKKAHENSEI_C, AGENT_CAMP::EBONY, 0, 0}};
    for (const auto& [id, camp, brave, poison] : cases) {
        SCOPED_TRACE(EnumText(id));
        // Looks for the first agent after number 1 who belongs to the camp. It ends only because
        // each camp listed has one.
        int mate = 2;
        while (!AgentDef::CheckCamp(AGENT_ID{mate}, camp)) ++mate;
        Begin(5, {Agent(1, 20), Agent(mate, 20)});
        Meet(kBoard);
        PlayerParam& fallen = *setting.m_MemberPlParams[1];
        // Bravery and poison serve as witnesses: a plain revival leaves bravery at 3, while the
        // one that makes somebody new clears both.
        fallen._hp = fallen._d_hp = 0, fallen._is_brave = 3, fallen._is_poison = 2;
        // The skill reads its target from here, so it has to be set before Use.
        computer.m_InvokeSkillTargetFrame = 1;
        Use(id);
        EXPECT_FALSE(fallen.IsDie());
        EXPECT_EQ(fallen._is_brave, brave);
        EXPECT_EQ(fallen._is_poison, poison);
    }
}

TEST_F(SkillTest, WhoseArmourBreaksStrikesBackAlone) {
    Begin(5, {Agent(1, 20), Agent(2, 20), Agent(3, 20)});
    Meet(kBoard);
    const auto& party = setting.m_MemberPlParams;
    const auto break_armour = [&] {
        // Members 0 and 2 get 7 and 9 as their fixed damage and member 1 gets none, so the hits
        // show who struck.
        for (const int i : {0, 2})
            party[i]->_is_occured_break_counter = true, party[i]->_armor_break_fix_dmg_counter = 7 + i;
    };
    const auto strike = [&] {
        std::vector<int> hits;
        const auto at = std::ranges::find(kEnemiesDone, std::string_view("SHIELD_BREAK_COUNT"), &TurnEffect::name);
        const auto row = static_cast<std::size_t>(at - kEnemiesDone.begin());
        // Repeats the row for as long as NextEffect answers with the same index. Each run is the
        // blow of one member, which gives 7 and then 9.
        for (std::size_t i = row; i == row;) {
            const bool seen = !at->run(SkillComputer(), at->name).empty();
            if (seen) hits.push_back(At(2, 5).m_ComputeResult->_EmDmg);
            i = NextEffect(kEnemiesDone, i, seen);
        }
        return hits;
    };
    // Far more than 7 + 9, so the enemies survive the first blow and are there for the second.
    for (const Ptr<Enemy>& em : Enemies()) em->Param()._hp = em->Param()._hp_max = 1000;
    break_armour();
    EXPECT_THAT(strike(), ElementsAre(7, 9));
    // The same kind of board without any X, so there is no enemy to strike.
    Meet({"AAEERR", "HHAAEE", "RRHHAA", "EEERRH", "HAAEER", "RRHHAA"});
    // Set again, since the blows above have used the counters up. Even with no target they must be
    // cleared, or they would go off in a later turn.
    break_armour();
    EXPECT_THAT(strike(), IsEmpty());
    EXPECT_FALSE(party[2]->_is_occured_break_counter) << "nobody to strike";
}

TEST_F(SkillTest, SlugsSpareTheFallen) {
    Begin(5, {Agent(1, 20), Agent(2, 20)});
    Meet(kBoard);
    for (const Ptr<PlayerParam>& pl : setting.m_MemberPlParams) pl->_is_slug_def = 3;
    // The first slug kills this enemy, so the second member's must pass it over: one result here
    // against two on the other enemy.
    Enemies()[0]->Param()._hp = 1;
    Enemies()[1]->Param()._hp = 1'000'000;
    const TurnEffect& slugs =
        *std::ranges::find(kEnemiesDone, std::string_view("SLUG_HELTER_ATTACK"),
                           [](const TurnEffect& effect) { return std::string_view(effect.name); });
    slugs.run(SkillComputer(), slugs.name);
    EXPECT_EQ(Enemies()[0]->_Icon->m_AllComputeResults.size(), 1u);
    EXPECT_EQ(Enemies()[1]->_Icon->m_AllComputeResults.size(), 2u);
    // Two results are kept, but m_ComputeResult holds their sum, equal to all the health lost.
    EXPECT_EQ(Enemies()[1]->_Icon->m_ComputeResult->_EmDmg, 1'000'000 - Enemies()[1]->Param()._hp);
}

}  // namespace zel
