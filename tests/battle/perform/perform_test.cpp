/*
 * Plays the shows of a battle on a visible board, frame by frame, and looks at what a player would
 * see and hear: numbers, words, sprites, sounds and how long it takes. The rules run first and
 * leave their results on the panels and in the performer's parameters; then a show is prepared,
 * started and run until the performer is no longer active. Many tests skip the rules and write
 * those results by hand after RequestFlush, to get exactly one situation. Several cases often
 * share one board, so leftovers have to fade or be destroyed between them.
 */
#include <gmock/gmock.h>

#include "../../accepted.h"
#include "../shown_board.h"
#include "app/services/effect_looks.h"
#include "app/services/input.h"
#include "app/services/sound_player.h"
#include "battle/agent/setup.h"
#include "battle/model/enemy.h"
#include "battle/model/lists.h"
#include "battle/perform/director.h"
#include "battle/perform/show.h"
#include "battle/records/step_results.h"
#include "data/defs/enemy_id.h"
#include "data/defs/enums/enemy.h"
#include "data/defs/enums/figure.h"
#include "data/defs/names/sound_names.h"
#include "data/player/agent_def.h"
#include "data/player/data_store.h"
#include "engine/base/named_lines.h"
#include "engine/object/clock.h"
#include "net/connection/sys_net.h"

namespace zel {
namespace {

// The board it deals has a single enemy, at (1, 1), and columns that otherwise hold one kind of
// panel each; many tests rely on both.
class PerformTest : public ShownBoardTest {
  protected:
    PerformTest() {
        m_Services->Add<SysInput>(), m_Services->Add<SysEffect>();
        Battle().m_UIController->m_Performer =
            Instantiate(FindTemplate("Prefab/Battle/Performer"))->Get<BattlePerformer>();
        Battle().SetUpUI();
        Battle().SetUp();
        Computer().SetUp();
        // The agent is chosen before SetPlayerParam, which fills in the parameters of the party.
        Leader()._agent_id = AGENT_ID{1};
        Battle().SetPlayerParam();
        Deal({"AERHAE", "AXRHAE", "AERHAE", "AERHAE", "AERHAE", "AERHAE"});
    }
    static BattlePerformer& Performer() { return static_cast<BattlePerformer&>(*Battle().m_Performer); }
    static IconList Column(int col) {
        IconList list;
        for (int row = 0; row < 6; ++row) list.push_back(&At(row, col));
        return list;
    }
    // Does the board's share between the rules and the show: it takes the flushed panels, then
    // decides which new ones come and where they fall. An empty list is handed over too, but calls
    // for no new panels.
    static void Flush(const Ptr<IconList>& list) {
        Board().SetUpdateFlushFinalList(list);
        if (list->empty()) return;
        Board().DecideSupplyKind();
        Board().CheckAffectSupplyList();
        Board().CheckEmulateSupplyAndTrace();
    }
    // Seconds until the act ends; 20 when it doesn't.
    static float Play() {
        // The limit of 1200 frames makes 20 seconds, so a show that hangs fails the caller's upper
        // bound rather than blocking the run.
        Performer().StartActor();
        int frames = 0;
        while (Performer().IsActive() && frames < 1200) World::Frame(1.0f / 60), ++frames;
        return static_cast<float>(frames) / 60;
    }
    // Gathers the different texts of the visible numbers over the whole show. As a set it doesn't
    // tell how often a number appeared: two blows of 45 leave one "45".
    static std::set<std::string> PlayForNumbers() {
        Performer().StartActor();
        std::set<std::string> numbers;
        for (int frame = 0; frame < 1200 && Performer().IsActive(); ++frame) {
            World::Frame(1.0f / 60);
            for (const Ref<BattleUIParameterNum>& each : Performer().Host().GetAllBelow<BattleUIParameterNum>())
                if (each->Host().Active()) numbers.insert(each->_Label_Num->text);
        }
        for (int frame = 0; frame < 120; ++frame) World::Frame(1.0f / 60);  // the numbers go
        return numbers;
    }
    // What a show must leave behind: no gap in the rows, and each panel at rest, visible and known
    // to the grid under its own row and column. The count comes on top because the loop can't
    // notice a panel that is absent from the list.
    static void ExpectFullAndStill() {
        EXPECT_THAT(Rows(), testing::Not(testing::HasSubstr("-")));
        for (const Ref<BattleIcon>& icon : Board().GetIconList()) {
            EXPECT_EQ(PictureOf(*icon).m_State, PanelPicture::STATE::STOP);
            EXPECT_TRUE(icon->Host().Active());
            EXPECT_EQ(Battle().m_GridMap->GetIcon(icon->m_Row, icon->m_Col), icon);
        }
        EXPECT_EQ(Board().GetIconList().Count(), 36);
    }
};

TEST_F(PerformTest, ATraceLeavesTheBoardFullAndStill) {
    // The first four columns are of four different kinds, so each kind of trace is played once.
    for (int col = 0; col < 4; ++col) {
        IconList traced = Column(col);
        if (col == 1) traced.erase(traced.begin() + 1);  // the enemy among the energy
        Computer().RequestFlush(traced);
        Computer().DoComputePl();
        // The rules decide what is really flushed, so their final list goes to the board, not the
        // traced column.
        Flush(Computer().m_FlushFinalList);
        Performer().PrepareActorPlTrace();
        EXPECT_LT(Play(), 2.5f) << col;
        ExpectFullAndStill();
    }
}

TEST_F(PerformTest, ArmourThatAPanelHasBrokenIsToldOnce) {
    // Ample life lets the leader survive, while a durability of 1 breaks with the first damage.
    // The two KONEN panels are there to deal it.
    Leader()._hp = Leader()._hp_max = 1'000'000;
    Leader()._durability = 1, Leader()._durability_max = 100;
    for (const int row : {1, 3}) At(row, 0).ApplyStatus(BTL_ICON_STATUS::KONEN, true);
    Computer().RequestFlush(Column(0));
    Computer().DoComputePl();
    ASSERT_TRUE(Leader().IsArmorBreak());
    Flush(Computer().m_FlushFinalList);
    Performer().PrepareActorPlTrace();
    Performer().StartActor();
    // Labels are told apart by address: one that stays for many frames counts once, but a second
    // one with the same text would count as another.
    std::set<const BattleUISimpleLabel*> told;
    while (Performer().IsActive()) {
        World::Frame(1.0f / 60);
        for (const Ref<BattleUISimpleLabel>& each : Performer().Host().GetAllBelow<BattleUISimpleLabel>())
            if (each->_Label->text == "ARMOR BREAK") told.insert(each.Get());
    }
    EXPECT_EQ(told.size(), 1u);
    ExpectFullAndStill();
}

TEST_F(PerformTest, AThiefGainsFromWhatItTook) {
    // A thief beside column 0 gains attack from its panels, and beside column 2 it gains life. The
    // board is dealt anew each time, so the second thief doesn't carry the gain of the first.
    for (const int col : {0, 2}) {
        Deal({"AERHAE", "AXRHAE", "AERHAE", "AERHAE", "AERHAE", "AERHAE"});
        const Ptr<Enemy> thief = At(1, 1).m_Enemy;
        thief->Param()._id = ENEMY_ID::SNATCH;
        // With 1 of 1000 left, any healing shows.
        thief->Param()._hp_max = 1000, thief->Param()._hp = 1;
        Battle().m_EnemyManager->m_BossList = {thief};
        Computer().RequestFlush(Column(col));
        Computer().DoComputePl();
        Flush(Computer().m_FlushFinalList);
        Performer().PrepareActorPlTrace();
        const float seconds = Play();
        // The lower bound makes sure that something was played at all.
        EXPECT_GT(seconds, 0.5f) << col;
        EXPECT_LT(seconds, 2.5f) << col;
        EXPECT_EQ(thief->IsAtkup(), col == 0);
        EXPECT_EQ(thief->Param()._hp > 1, col == 2);
        ExpectFullAndStill();
    }
}

TEST_F(PerformTest, EnemiesFallAndBossesFallLast) {
    Deal({"AERHAE", "AXRHAE", "AXRHAE", "AERHAE", "AERHAE", "AERHAE"});
    At(1, 1).m_Enemy->Param()._id = ENEMY_ID::KING;
    Battle().m_EnemyManager->m_BossList = {At(1, 1).m_Enemy};
    // Both enemies die in the same step, but only the one in the boss list is to fall in the part
    // that follows.
    const Ref<BattleIcon> boss = &At(1, 1), other = &At(2, 1);
    const Ptr<IconList> gone = Make<IconList>(IconList{boss, other});
    Computer().RequestFlush(*gone);
    for (const Ref<BattleIcon>& icon : *gone) {
        icon->m_Enemy->SetDeath();
        icon->m_ComputeResult->Clear();
        icon->m_ComputeResult->_EmDmg = 10;
    }
    boss->m_ComputeResult->_IsDrop = true;
    Flush(gone);
    Performer().PrepareActorPlPursue();
    Performer().StartActor();
    bool other_fell = false;
    // This runs until the bosses' part begins. The other enemy has to vanish before that, so its
    // state is watched in each frame.
    while (!Performer().IsSubActive() && Performer().IsActive()) {
        World::Frame(1.0f / 60);
        other_fell |= !other->Host().ActiveSelf();
    }
    EXPECT_TRUE(other_fell);
    EXPECT_TRUE(Performer().IsSubActive());  // and the board waits for the king
    EXPECT_TRUE(boss->Host().Active());
    while (Performer().IsSubActive()) World::Frame(1.0f / 60);
    // The chest is looked for one frame after the king's fall. New objects are added behind the
    // others, so it is the performer's last child.
    World::Frame(1.0f / 60);
    const Ref<SceneObject> chest = Performer().Host().Child(Performer().Host().ChildCount() - 1);
    EXPECT_EQ(chest->Name(), "Chest");
    EXPECT_TRUE(chest->Active());
    while (Performer().IsActive()) World::Frame(1.0f / 60);
    ExpectFullAndStill();
}

// Whoever takes a blow but not what comes with it. Mere shots keep that to themselves.
TEST_F(PerformTest, SkillsTellOnceWhoResistsThem) {
    const Ref<BattleIcon> enemy = &At(1, 1);
    const struct {
        ShowId show;
        IconList cursed;
        int told;
    } cases[] = {{SKILL_ID::GRAY_SMOG, {}, 1},
                 {SKILL_ID::S_CARTRIDGE_C, {enemy}, 1},
                 {BTL_PFM_CLASS::TRACE_FLUSH_ATTACK, {}, 0}};
    for (const auto& [show, cursed, told] : cases) {
        Computer().RequestFlush({enemy});
        enemy->m_ComputeResult->Clear();
        enemy->m_ComputeResult->_EmDmg = 10;
        enemy->m_ComputeResult->_IsPlAtkEffectInvalided = true;
        Performer()._PfParam._TempSkillApplyList = cursed;
        Performer().PrepareActor(show);
        Performer().StartActor();
        std::set<const Sprite*> words;
        for (int frame = 0; frame < 1200 && Performer().IsActive(); ++frame) {
            World::Frame(1.0f / 60);
            // The words hang beside the panel, not below it, so the search starts from its parent.
            for (const Ref<Sprite>& each : enemy->Host().Parent()->GetAllBelow<Sprite>())
                if (each->sprite == "effect_invalid") words.insert(each.Get());
        }
        EXPECT_EQ(words.size(), told) << show.Name();
        for (int frame = 0; frame < 120; ++frame) World::Frame(1.0f / 60);  // the words go
    }
}

// Tanks are immune to whatever takes a share from others.
TEST_F(PerformTest, SkillsThatTakeNothingShowAZero) {
    At(1, 1).m_Enemy->Param()._id = ENEMY_ID::TANK;
    for (const SKILL_ID skill : {SKILL_ID::KYOKUSEKIHAKU, SKILL_ID::SULFURIC_GAS}) {
        Computer().RequestFlush({});
        // Here the rules compute the result themselves, so the zero comes from the tank's immunity
        // and not from a result written by hand.
        Computer().InvokePlSkill(Battle().Setting().m_MemberPlParams[0], skill);
        Computer().DoComputePlSkill(0);
        Performer().PrepareActorPlSkill();
        EXPECT_THAT(PlayForNumbers(), testing::ElementsAre("0")) << EnumText(skill);
    }
}

TEST_F(PerformTest, WhoeverAStepStrikesWithoutHarmIsToldSo) {
    // The same empty result is told differently: the first two steps show a zero for a panel
    // struck without harm, the others show nothing.
    const std::pair<BTL_PFM_CLASS, std::set<std::string>> cases[] = {{BTL_PFM_CLASS::MAP_OVERRUN, {"0"}},
                                                                     {BTL_PFM_CLASS::RASENHEKI_EFFECT, {"0"}},
                                                                     {BTL_PFM_CLASS::MAP_PRISON, {}},
                                                                     {BTL_PFM_CLASS::TRACE_FLUSH_ATTACK, {}}};
    for (const auto& [step, numbers] : cases) {
        Computer().RequestFlush({&At(1, 1)});
        At(1, 1).m_ComputeResult->Clear();
        Performer().PrepareActor(step);
        EXPECT_EQ(PlayForNumbers(), numbers) << EnumText(step);
    }
}

TEST_F(PerformTest, BlowsThatDoNothingSaySo) {
    const struct {
        SKILL_ID skill;
        // A pointer to a member lets each case raise one flag of an otherwise cleared result.
        bool BattleIconComputeResult::*why;
        std::set<std::string> told;
    } cases[] = {{SKILL_ID::GRAY_SMOG, &BattleIconComputeResult::_IsPlAtkMiss, {"MISS"}},
                 {SKILL_ID::GRAY_SMOG, &BattleIconComputeResult::_IsPlAtkDamageInvalided, {"0"}},
                 {SKILL_ID::SENJUTSUKAN_C, &BattleIconComputeResult::_IsPlAtkMiss, {}}};  // it passes over them
    for (const auto& [skill, why, expected] : cases) {
        Computer().RequestFlush({&At(1, 1)});
        At(1, 1).m_ComputeResult->Clear();
        (*At(1, 1).m_ComputeResult).*why = true;
        Performer().PrepareActor(skill);
        Performer().StartActor();
        std::set<std::string> told;
        for (int frame = 0; frame < 1200 && Performer().IsActive(); ++frame) {
            World::Frame(1.0f / 60);
            // Any visible text counts, not just the expected kind, so a show that told both "MISS"
            // and "0" would fail.
            for (const Ref<Label>& each : Performer().Host().GetAllBelow<Label>())
                if (each->Host().Active() && !each->text.empty()) told.insert(each->text);
        }
        EXPECT_EQ(told, expected) << EnumText(skill);
        for (int frame = 0; frame < 120; ++frame) World::Frame(1.0f / 60);  // the words go
    }
}

TEST_F(PerformTest, WhatASkillHasJustLaidShinesOnADimBoard) {
    At(2, 2).MapInfo().m_Status = BTL_MAP_STATUS::RED_TRAP;
    At(3, 3).MapInfo().m_Status = BTL_MAP_STATUS::SPEAR;
    // The whole board is dimmed; the show has to lift only the trap of its own kind out of it.
    Board().SetAllIconNeutral(true);
    Performer().PrepareActor(SKILL_ID::RED_TRAP);
    Performer().StartActor();
    World::Frame(1.0f / 60);
    // Full red means undimmed. The spear at (3, 3) was there as well, but this skill didn't lay
    // it.
    EXPECT_EQ(PictureOfBoard().MarksOf(2, 2)[0]->color.r, 1);
    EXPECT_LT(PictureOfBoard().MarksOf(3, 3)[0]->color.r, 1);
    while (Performer().IsActive()) World::Frame(1.0f / 60);
}

// They go on while the board is still, and whatever moves their panel ends it.
TEST_F(PerformTest, StruckPanelsTrembleInTheirPlaces) {
    const std::pair<const char*, std::function<void()>> cases[] = {
        {"nothing else", [] {}},
        {"a shuffle", [] { Board().ShuffleAllWithBlockCheck(), PictureOfBoard().Rearrange(); }},
        {"a fall", [] { Board().IconLiftAndDrop(); }}};
    for (const auto& [what, happens] : cases) {
        // Looked up anew each time, since the shuffle of an earlier case may have moved it.
        const Ref<BattleIcon> enemy = Board().GetIconList(BTL_ICON_KIND::ENEMY)[0];
        // Row and column are read at each call, so after a shuffle the enemy is measured against
        // its new cell and not the one it left.
        const auto is_off = [&] {
            const Vec3 at = enemy->Host().Position();
            const Vec2 cell = PictureOfBoard().PlaceOf(enemy->m_Row, enemy->m_Col);
            return at.x != cell.x || at.y != cell.y;
        };
        Computer().RequestFlush({enemy});
        enemy->m_ComputeResult->Clear();
        enemy->m_ComputeResult->_EmDmg = 10;
        Performer().PrepareActor(SKILL_ID::MISSILE);
        Performer().StartActor();
        int trembled = 0;
        for (int frame = 0; frame < 300; ++frame) {
            World::Frame(1.0f / 60);
            // The count passes 8 only once, so the disturbance comes a single time, in the midst
            // of the trembling.
            if (is_off() && ++trembled == 8) happens();
        }
        // Undisturbed it has to go on for more than 15 frames. In the other cases more than 7
        // proves that the eighth was reached and the disturbance took place. Comparing the
        // pointers is enough, as both come from the same array.
        EXPECT_GT(trembled, what == cases[0].first ? 15 : 7) << what;
        // After 300 frames, five seconds, it must stand exactly on its cell again.
        EXPECT_FALSE(is_off()) << what;
    }
}

// Only the heat of a secret weapon tells blow by blow what it takes.
TEST_F(PerformTest, ANumberTellsAllThatTheBlowsOfASkillTook) {
    const std::pair<SKILL_ID, std::set<std::string>> cases[] = {
        {SKILL_ID::DUST_DEVIL, {"90"}}, {SKILL_ID::HASAIDAN, {"90"}}, {SKILL_ID::WASTE_HEAT_Z, {"45"}}};
    for (const auto& [skill, numbers] : cases) {
        Computer().RequestFlush({&At(1, 1)});
        At(1, 1).m_ComputeResult->Clear();
        At(1, 1).m_ComputeResult->_EmDmg = 90;
        At(1, 1).m_ComputeResult->_PlAtkMultiHit = 2;
        Performer().PrepareActor(skill);
        EXPECT_EQ(PlayForNumbers(), numbers) << EnumText(skill);
    }
}

// Most steps have no performance of their own.
TEST_F(PerformTest, EveryStepIsShownAndLetsTheBattleGoOn) {
    const auto numbers = [] {
        int count = 0;
        for (const Ref<BattleUIParameterNum>& each : Performer().Host().GetAllBelow<BattleUIParameterNum>())
            count += each->Host().Active();
        return count;
    };
    BattlePerformParam& step = Performer()._PfParam;
    // Seven panels go at once, the six of column 3 and the dead enemy, so the step has to refill
    // the board besides telling its damage.
    const Ptr<IconList> gone = Make<IconList>(Column(3));
    gone->push_back(&At(1, 1));
    At(1, 1).m_Enemy->SetDeath();
    At(1, 1).m_ComputeResult->_EmDmg = 99;
    Computer().RequestFlush({});
    Flush(gone);
    step._PlMiasmaDmg = {TargetDmg(0)};
    step._PlMiasmaDmg[0].hp_dmg = 12;
    Performer().PrepareActor(BTL_PFM_CLASS::MAP_MIASMA);
    Performer().StartActor();
    int most = 0;
    for (int frame = 0; frame < 1200 && Performer().IsActive(); ++frame) {
        World::Frame(1.0f / 60);
        // The numbers come and go during the show, so the highest count is kept; at the end there
        // might be none.
        most = std::max(most, numbers());
    }
    EXPECT_FALSE(Performer().IsActive());
    EXPECT_GE(most, 1);
    EXPECT_THAT(step._PlMiasmaDmg, testing::IsEmpty());  // the next step doesn't show it again
    ExpectFullAndStill();
    for (int frame = 0; frame < 90; ++frame) World::Frame(1.0f / 60);
    for (const Ref<BattleUIParameterNum>& each : Performer().Host().GetAllBelow<BattleUIParameterNum>())
        EXPECT_FALSE(each->Host().Active());
}

// The rules are ahead of what is seen, but never the pictures.
TEST_F(PerformTest, NoSkillIsSeenBeforeItsShow) {
    // A fingerprint of the picture: each visible sprite with its place. A multiset is used so that
    // a second copy on the same spot would be noticed too.
    const auto board = [] {
        std::multiset<std::string> look;
        for (const Ref<Sprite>& sprite : PictureOfBoard().Host().GetAllBelow<Sprite>())
            if (const Vec3 at = sprite->Host().WorldPosition(); sprite->Host().Active() && sprite->Enabled())
                look.insert(fmt::format("{} {} {}", sprite->sprite, at.x, at.y));
        return look;
    };
    // The initial values go in first and the agent's sample status on top of them; the other way
    // round they would overwrite it.
    Init(Leader(), Params::Battle()->PlInitialParam);
    SetAgentParam(Leader(), *AgentDef::GetSampleStatus(AGENT_ID{1}), false);
    Leader()._hp = Leader()._hp_max = 1000;
    BattleSetting& setting = Battle().Setting();
    setting.m_TypeKillEmNums = setting.m_TypeKillSpEmNums = {0, 0, 0, 0, 0};
    for (int id = 1; id < static_cast<int>(SKILL_ID::MAX_NUM); ++id) {
        // Each skill gets a fresh board with something to work on: enemies, a halved panel, a
        // burning one and a trap.
        Deal({"AERHAE", "AXRHAX", "AERHAE", "AERXAE", "AERHAE", "AERHAE"});
        At(0, 0).m_Effect = BTL_ICON_EFFECT::HALF;
        At(0, 2).ApplyStatus(BTL_ICON_STATUS::FLAME, true);
        At(2, 2).MapInfo().m_Status = BTL_MAP_STATUS::SPEAR;
        // The trap has to be on display before the picture is taken, or its appearance later would
        // count as a change.
        Battle().m_GridMap->ApplyTrapIcon();
        const auto before = board();
        Computer().InvokePlSkill(setting.m_MemberPlParams[0], SKILL_ID{id});
        Computer().DoComputePlSkill(0);
        // No frame passes between the two pictures, so any difference was made by the rules
        // themselves and would be seen too early.
        EXPECT_EQ(board(), before) << EnumText(SKILL_ID{id});
    }
}

TEST_F(PerformTest, PanelsChangeWhenTheirEffectDoesIt) {
    const auto face = [](const BattleIcon& icon) { return PictureOf(icon).Sprite()->sprite; };
    // The times are in seconds from the start of the show until the spoilt panel changes its
    // sprite, give or take a tenth.
    for (const auto& [skill, cured_after] :
         {std::pair(SKILL_ID::CURE, 0.0f), std::pair(SKILL_ID::BREAKUP, 1.0f), std::pair(SKILL_ID::BLUE_BLAZE, 1.2f)}) {
        Deal({"AERHAE", "AXRHAE", "AERHAE", "AERHAE", "AERHAE", "AERHAE"});
        BattleIcon& spoilt = At(0, 0);
        spoilt.m_Effect = BTL_ICON_EFFECT::HALF;
        spoilt.UpdateSprite();
        const std::string before = face(spoilt);
        Computer().InvokePlSkill(Battle().Setting().m_MemberPlParams[0], skill);
        Computer().DoComputePlSkill(0);
        // The rule is already carried out while the picture still shows the old state; the effect
        // closes that gap.
        EXPECT_FALSE(spoilt.IsHalfPanel());
        EXPECT_EQ(face(spoilt), before) << EnumText(skill);
        Performer().PrepareActorPlSkill();
        Performer().StartActor();
        int frames = 0;
        for (; face(spoilt) == before && frames < 300; ++frames) World::Frame(1.0f / 60);
        EXPECT_NEAR(static_cast<float>(frames) / 60, cured_after, 0.1f) << EnumText(skill);
        while (Performer().IsActive()) World::Frame(1.0f / 60);
        for (const Ref<BattleIcon>& icon : Board().GetIconList()) {
            if (icon->IsEnemy()) continue;
            const std::string shown = face(*icon);
            // Drawing a panel afresh from its state mustn't change it, or the show has forgotten
            // to bring that panel up to date. Enemies are left out.
            icon->UpdateSprite();
            EXPECT_EQ(face(*icon), shown) << EnumText(skill);
        }
    }
}

// A shield's part is told with the rest, and rapid guns tell all of it in two halves.
TEST_F(PerformTest, EachSlugHasANumberOfItsOwn) {
    // The hits are 20 with 5 on the shield, and 0 with 30. Told whole they are 25 and 30; in
    // halves 13 and 12, and 15 twice, which the set keeps once.
    const std::pair<bool, std::set<std::string>> cases[] = {{false, {"25", "30"}}, {true, {"13", "12", "15"}}};
    for (const auto& [is_rapid, numbers] : cases) {
        BattleIcon& enemy = At(1, 1);
        Computer().RequestFlush({&enemy});
        enemy.m_ComputeResult->Clear();
        for (const auto& [dmg, shield] : {std::pair(20, 5), std::pair(0, 30)}) {
            const Ptr<BattleIconComputeResult> hit = Make<BattleIconComputeResult>();
            hit->_EmDmg = dmg, hit->_EmDurabilityDmg = shield;
            hit->_IsPlAtkRapid = is_rapid;
            // The sum goes into the panel's result and each hit into the list. The sum alone, 55,
            // couldn't give a number for each slug.
            enemy.m_ComputeResult->Add(*hit);
            enemy.m_AllComputeResults.push_back(hit);
        }
        Performer().PrepareActor(BTL_PFM_CLASS::SLUG_HELTER_ATTACK);
        EXPECT_EQ(PlayForNumbers(), numbers);
    }
}

TEST_F(PerformTest, OnlyWhatAnAgentHasUsedIsAnnounced) {
    // No enemy on the board, so the skill has no effect to show and the announcement is all that
    // can appear.
    Deal({"AERHAE", "AERHAE", "AERHAE", "AERHAE", "AERHAE", "AERHAE"});
    for (const bool follows : {false, true}) {
        Computer().InvokePlSkill(Battle().Setting().m_MemberPlParams[0], SKILL_ID::POWERBREAK);  // finds nobody
        // Set after invoking and before computing. A skill that follows up on another isn't
        // announced, though it is otherwise played in the same way.
        Computer().m_IsFollowUp = follows;
        Computer().DoComputePlSkill(0);
        Performer().PrepareActorPlSkill();
        Performer().StartActor();
        World::Frame(1.0f / 60);
        int words = 0;
        for (const Ref<BattleUISimpleLabel>& each : Performer().Host().GetAllBelow<BattleUISimpleLabel>())
            words += each->Host().Active();
        EXPECT_EQ(words, follows ? 0 : 1);
        for (int frame = 0; frame < 120; ++frame) World::Frame(1.0f / 60);  // they go
    }
}

TEST_F(PerformTest, ShieldedBossesActLikeTheirTwins) {
    // Preparing is enough: the acts exist as children before anything is started, and one of them
    // must be the flame show of the unshielded boss.
    Performer().PrepareActorBossExt1(ENEMY_ID::PROFLAME);
    const auto acts = Performer().Host().GetAllBelow<BattlePerformAct_Show>();
    EXPECT_TRUE(std::ranges::any_of(
        acts, [](const auto& act) { return act->_PfmClass == ShowId(BTL_PFM_CLASS::BOSS_EXT1_FLAME); }));
}

// Every show is played twice: with nothing to tell, and with much. How long each lasts by itself stands in a table, so
// that none grows longer unnoticed; blows, falls and new panels take their time besides.
TEST_F(PerformTest, ShowsLastAsLongAsTheyShouldAndLeaveTheBoardInOrder) {
    constexpr int kRate = 10;  // waits count nominal frames: so there are fewer of them
    // The rate is shared by the whole program, so it is put back to 60 after the loop. At 10 each
    // frame lasts a tenth of a second, and the frame count can serve as the key of the table.
    Clock::SetRate(kRate);
    BattlePerformParam& step = Performer()._PfParam;
    std::set<std::string> classes;
    std::map<int, std::string> lengths;  // the names by tenths of a second
    for (const ShowId value : ShowId::All())
        for (const bool busy : {false, true}) {
            // The row is used in the next line, so the test can't go on without it.
            ASSERT_TRUE(ShowRow::Find(value)) << value.Name();
            const bool row = ShowRow::Find(value)->plan;
            // Shows without a plan are played only quietly, and only once for each act class.
            // Asking for busy first keeps the set from being touched in the second pass.
            if (!row && (busy || !classes.insert(ShowRow::ActOf(value).name).second)) continue;
            Computer().RequestFlush({});
            if (busy) {
                // The previous busy show has replaced a dead enemy, so the board is dealt again
                // only when the two enemies are no longer in place.
                if (Row(1) != "AXRXAE") Deal({"AERHAE", "AXRXAE", "AERHAE", "AERHAE", "AERHAE", "AERHAE"});
                const IconList enemies{&At(1, 1), &At(1, 3)};
                Computer().RequestFlush(enemies);
                for (const Ref<BattleIcon>& icon : enemies) {
                    icon->m_ComputeResult->Clear();
                    icon->m_AllComputeResults.clear();
                    icon->m_ComputeResult->_EmDmg = 10;
                }
                // One enemy dies and is replaced while the other survives to be cursed and
                // poisoned, so falling panels and lasting effects are both covered.
                enemies[0]->m_Enemy->SetDeath();
                Flush(Make<IconList>(IconList{enemies[0]}));
                step._TempSkillApplyList = {enemies[1]};
                step._EmAffectedStatus = {{enemies[1], ENEMY_CONDITION::POISON}};
                step._PlHealList = {TargetHeal(0)};
                step._PlHealList[0].hp_heal = 12;
                Board().m_ReplacedIconList = Make<IconList>(IconList{&At(4, 4), &At(5, 5)});
            }
            Performer().PrepareActor(value);
            Performer().StartActor();
            // The limit is 40 seconds. A show that reaches it fails the comparison below unless
            // its own rests are nearly that long.
            int frames = 0;
            while (Performer().IsActive() && frames < 40 * kRate) World::Frame(1.0f / kRate), ++frames;
            const float seconds = static_cast<float>(frames) / kRate;
            // What a planned show waits by itself is taken from its act; three seconds are allowed
            // on top. Without such an act only the three seconds remain.
            float rests = 0;
            for (const Ref<BattlePerformAct_Show>& act : Performer().Host().GetAllBelow<BattlePerformAct_Show>())
                if (act->_PfmClass == value) rests = act->RestsOf();
            EXPECT_LT(seconds, rests + 3) << value.Name() << busy;
            // Only quiet runs are recorded, as their length doesn't depend on blows or falls. With
            // 23 frames a show stands under "2.3 s:".
            if (row && !busy) lengths[frames] += " " + value.Name();
            // A show with a plan has to use up the list of replaced panels, or the next one would
            // find it.
            EXPECT_TRUE(Board().m_ReplacedIconList->empty() || !row) << value.Name();
            EXPECT_THAT(Rows(), testing::Not(testing::HasSubstr("-"))) << value.Name();
        }
    Clock::SetRate(60);
    std::string table;
    for (const auto& [frames, names] : lengths)
        table += fmt::format("{}.{} s:{}\n", frames / kRate, frames % kRate, names);
    ExpectAccepted("tests/battle/perform/lengths.txt", table);
}

// A look for somebody who doesn't exist would never be seen.
TEST_F(PerformTest, LooksOfTheirOwnBelongToShows) {
    int count = 0;
    ReadNamedLines("Effect/effects.txt", [&](int, std::string_view name, std::string_view) {
        // Takes the number off the front of the name; what remains is the user. A line without one
        // describes a look for everybody and is passed over.
        const std::string_view number = TakeWord(name);
        const std::string user{Trim(name)};
        if (user.empty()) return true;
        ++count;
        EXPECT_TRUE(ShowId::Find(user) || EnumFrom<AGENT_TEX_PARTS>(user)) << user;
        // If the same number came back, the line would have no effect for its user.
        EXPECT_NE(EffectOf(ParseNumber(number).value(), user), ParseNumber(number).value()) << user;
        return true;
    });
    // Guards against a list that wasn't read, for which the checks inside would never run.
    EXPECT_GT(count, 50);
    // A show without a look of its own for this effect gets the common number back.
    EXPECT_EQ(EffectOf(86, "SKILL_SHUFFLE"), 86);
}

TEST_F(PerformTest, OnlyShotsSoundLikeShots) {
    using enum SE_NAME;
    // The sounds are registered under their own names, so the objects they create can be
    // recognised by them.
    for (const SE_NAME se : {BATTLE_POISON_DMG, EM_ATK_FLAME, EM_ATK_PISTOL_PIERCE_01})
        Sys::Sound()->SetSEName(SENameDef::Tbl[se], SENameDef::Tbl[se], "", SOUND_LOAD::DEFAULT);
    // Takes the list as a pointer to a member because the sound depends on which list the damage
    // is in, not on the damage. Old sounds are destroyed first, so the names returned belong to
    // this call alone.
    const auto heard = [](List<TargetDmg> BattlePerformParam::*list) {
        for (const Ref<SceneObject>& sound : World::Find("SERoot")->Children()) sound->DestroyNow();
        TargetDmg dmg(0);
        dmg.hp_dmg = 10;
        Performer()._PfParam.*list = {dmg};
        Performer().CreatePlStatusDmgLabel(list);
        EXPECT_TRUE((Performer()._PfParam.*list).empty()) << "a later show would tell it again";
        std::string names;
        for (const Ref<SceneObject>& sound : World::Find("SERoot")->Children()) names += sound->Name() + " ";
        return names;
    };
    // The comparison is with the entire string, so a second sound would fail it too.
    EXPECT_EQ(heard(&BattlePerformParam::_PlPoisonDmg), "battle_poison_dmg ");
    EXPECT_EQ(heard(&BattlePerformParam::_PlBurnDmg), "em_atk_flame ");
    EXPECT_EQ(heard(&BattlePerformParam::_PlConfuseDmg), "em_atk_pistol_pierce_01 ");
}

// An agent who seeks panels in vain is heard all the same.
TEST_F(PerformTest, ShowsSoundThoughTheyFindNoPanels) {
    using enum SE_NAME;
    for (const SE_NAME se : {SKILL_LIMITBREAK_INVOKE, SKILL_REPLACE_INVOKE})
        Sys::Sound()->SetSEName(SENameDef::Tbl[se], SENameDef::Tbl[se], "", SOUND_LOAD::DEFAULT);
    // Apart from one enemy the board has only E and R panels, so skills in search of the other
    // kinds find none.
    Deal({"EEREEE", "RXREER", "EEREEE", "EERERE", "EEREEE", "EEREEE"});
    const std::pair<SKILL_ID, SE_NAME> cases[] = {{SKILL_ID::EX_7, SKILL_LIMITBREAK_INVOKE},
                                                  {SKILL_ID::EX_46, SKILL_REPLACE_INVOKE},
                                                  {SKILL_ID::LIMIT_BREAK, SKILL_LIMITBREAK_INVOKE},
                                                  {SKILL_ID::KOKURINJU_C, SKILL_LIMITBREAK_INVOKE}};
    for (const auto& [skill, se] : cases) {
        Computer().RequestFlush({});
        Performer().PrepareActor(skill);
        Performer().StartActor();
        std::set<std::string> heard;
        for (int frame = 0; frame < 1200 && Performer().IsActive(); ++frame) {
            World::Frame(1.0f / 60);
            // Collected in each frame, since a sound may be over and gone before its show ends.
            for (const Ref<SceneObject>& sound : World::Find("SERoot")->Children()) heard.insert(sound->Name());
        }
        EXPECT_TRUE(heard.contains(SENameDef::Tbl[se])) << EnumText(skill);
        // Three of the cases share a sound; one left over from an earlier case would let a silent
        // show pass.
        for (const Ref<SceneObject>& sound : World::Find("SERoot")->Children()) sound->DestroyNow();
    }
}

TEST_F(PerformTest, NumbersLeaveTheirNeighboursRoom) {
    Deal({"AERHAE", "AXXHAE", "AERHAE", "AERHAE", "AERHAE", "AERHAE"});
    // Lengths are compared in world units, because the numbers and the board may be scaled
    // differently.
    const auto across = [](const SceneObject& at, float units) {
        return at.ToWorld({units, 0, 0}).x - at.WorldPosition().x;
    };
    const float panel = across(PictureOfBoard().Host(), PictureOfBoard().m_IconWidth);
    struct Case {
        int dmg;
        float size;
        int hits;  // many stand in pairs
    };
    for (const auto& [dmg, size, hits] :
         {Case{123, 1, 1}, Case{123456, 1, 1}, Case{12345, 1.2f, 1}, Case{432100, 1, 6}}) {
        // Both neighbours are struck, with equal numbers. If each stays narrower than a panel and
        // is centred on its own, the two can't touch.
        Computer().RequestFlush({&At(1, 1), &At(1, 2)});
        for (const int col : {1, 2}) {
            At(1, col).m_ComputeResult->Clear();
            At(1, col).m_ComputeResult->_EmDmg = dmg;
            At(1, col).m_ComputeResult->_EmDmgSize = size;
            At(1, col).m_ComputeResult->_PlAtkMultiHit = hits;
        }
        Performer().PrepareActor(BTL_PFM_CLASS::MAP_OVERRUN);
        Performer().StartActor();
        float widest = 0;
        for (int frame = 0; frame < 1200 && Performer().IsActive(); ++frame) {
            World::Frame(1.0f / 60);
            for (const Ref<BattleUIParameterNum>& each : Performer().Host().GetAllBelow<BattleUIParameterNum>())
                if (each->Host().Active()) {
                    // A number may stand beside the middle of its panel, so the distance counts on
                    // both sides: 30 aside and 40 wide gives 100, the span from -50 to 50 that
                    // holds it.
                    const float aside = std::abs(each->_Root_Nums->Position().x);
                    widest = std::max(widest,
                                      across(each->Host(), 2 * aside + static_cast<float>(each->_Label_Num->Width())));
                }
        }
        // The lower bound keeps the numbers from being shrunk until they can't be read.
        EXPECT_GT(widest, panel / 2) << dmg;
        EXPECT_LT(widest, panel) << dmg;
        for (int frame = 0; frame < 120; ++frame) World::Frame(1.0f / 60);  // the numbers go
    }
}

TEST_F(PerformTest, EnemiesAttackTheParty) {
    Deal({"AERHAE", "AXRXAX", "AERHAE", "AERHAE", "AERHAE", "AERHAE"});
    BattlePerformParam& step = Performer()._PfParam;
    for (const Ptr<Enemy>& em : Battle().m_EnemyManager->m_EmList) step._EmNmlAtkActList.push_back(em);
    // The last of the three enemies is moved from those who hit to those who miss, so the show has
    // to handle both lists. It is copied before it is taken off.
    step._EmPierceMissList = {step._EmNmlAtkActList.back()};
    step._EmNmlAtkActList.pop_back();
    step._TotalPlDmgByEmNmlAtk = 120;
    step._PlShukiList = {TargetHeal(0)};
    Performer().PrepareActor(BTL_PFM_CLASS::ENEMY_ATTACK);
    const float seconds = Play();
    EXPECT_TRUE(step._PlShukiList.empty()) << "a later show would tell it again";
    EXPECT_GT(seconds, 0.7f);
    EXPECT_LT(seconds, 4);
    for (const Ptr<Enemy>& em : Battle().m_EnemyManager->m_EmList)
        EXPECT_EQ(PictureOf(*em->_Icon).Sprite()->Alpha(), 1);
    ExpectFullAndStill();
}

// In a tag battle enemies also strike at whoever is out of sight.
TEST_F(PerformTest, BlowsAtWhoeverIsOutOfSightMiss) {
    // The second round, without the flag, shows that the word comes from the miss and not from
    // each attack.
    for (const bool hidden : {true, false}) {
        At(1, 1).m_ComputeResult->Clear();
        At(1, 1).m_ComputeResult->_IsPlAtkMiss = hidden;
        // The attacker is listed in both rounds; whether its blow misses is read from the result
        // on its own panel.
        Performer()._PfParam._EmNmlAtkActList = {At(1, 1).m_Enemy};
        Performer().PrepareActor(BTL_PFM_CLASS::ENEMY_ATTACK);
        Performer().StartActor();
        bool told = false;
        for (int frame = 0; frame < 1200 && Performer().IsActive(); ++frame) {
            World::Frame(1.0f / 60);
            for (const Ref<BattleUISimpleLabel>& each : Performer().Host().GetAllBelow<BattleUISimpleLabel>())
                told |= each->Host().Active() && each->_Label->text == "MISS";
        }
        EXPECT_EQ(told, hidden);
        for (int frame = 0; frame < 120; ++frame) World::Frame(1.0f / 60);  // the word goes
    }
}

}  // namespace
}  // namespace zel
