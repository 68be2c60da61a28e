/*
 * Checks the frame that shows an agent in battle: life and barrier, state icons, auras, passing
 * words, repair percentage and the tint of the picture. The tests change the leader's record and
 * then call the frame, which either reads the record anew or keeps a passing value of its own
 * until a Restore call brings it back to the record. Where something moves or fades, World::Frame
 * has to be run before the result can be read. The fixture fills in the record before the frame
 * first applies it.
 */
#include <gmock/gmock.h>

#include "../shown_board.h"
#include "app/services/effect.h"
#include "battle/records/battle_setting.h"
#include "battle/records/player_param.h"
#include "battle/trace/pop_ups.h"
#include "battle/ui/status.h"
#include "battle/ui/status_words.h"
#include "data/defs/enums/fighter.h"
#include "data/defs/enums/figure.h"
#include "data/defs/names/agent_states.h"
#include "data/defs/skill_def.h"
#include "data/defs/skill_id.h"
#include "data/player/data_store.h"
#include "net/connection/sys_net.h"
#include "ui/widgets/figure.h"

namespace zel {
namespace {

using Icon = BTL_PL_STATUS_ICON;
using testing::ElementsAre;
using testing::IsEmpty;

class AgentFrameTest : public ShownBoardTest {
  protected:
    // The effect service is there before the frame, and the frame is given the record before
    // InitialApplyImmediate, which draws the starting values from it. Later changes to the record
    // show after a further call on the frame.
    AgentFrameTest() {
        SceneObject::New("Effects")->Add<SysEffect>();
        Leader()._agent_id = AGENT_ID{1};
        Leader()._hp = 640;
        Leader()._durability = 80, Leader()._durability_max = 100;
        Leader()._next_repair_num = 10;
        m_Frame = Instantiate(FindTemplate("Prefab/Battle/Agent"))->Get<BattleUIStatusPlayer>();
        m_Frame->SetPlayerParam(Battle().Setting().m_PlParam);
        m_Frame->InitialApplyImmediate(false, false);
    }
    std::string Hp() const { return m_Frame->m_Gauge_HP->_Label->text; }
    float Filled(const Ref<CmnUICounterSprite>& bar) const { return bar->_Sprite->fill; }
    // The number that the icon shows, or 0.
    int NumberOn(std::size_t place) const {
        // Labels are gathered through all grids one after another, so a place counts on from one
        // row to the next. A hidden label counts as 0, and a place beyond the last icon throws
        // instead of passing unnoticed.
        std::vector<Ref<Label>> shown;
        for (const Ref<Grid>& grid : m_Frame->Host().GetAllBelow<Grid>())
            for (const Ref<SceneObject>& icon : grid->GetChildList()) shown.push_back(icon->GetBelow<Label>(true));
        return shown.at(place)->Host().ActiveSelf() ? std::stoi(shown[place]->text) : 0;
    }
    Ref<BattleUIStatusPlayer> m_Frame;
};

TEST_F(AgentFrameTest, BlowsAreShownOneByOneAndPutRightAtTheEnd) {
    EXPECT_EQ(Hp(), "640 / 1000");
    // The blows lower the number in the frame alone; the record stays at 640. That is why 5000
    // stops at 0 and why Restore_HPAnim can bring back 640.
    m_Frame->SubTempHP(40, true);
    EXPECT_EQ(Hp(), "600 / 1000");
    m_Frame->SubTempHP(5000, true);
    EXPECT_EQ(Hp(), "0 / 1000");
    m_Frame->SetTempBarrier(25, true);
    EXPECT_EQ(Hp(), "0 / 1000 (25)");
    m_Frame->SetTempBarrier(0, true);
    m_Frame->Restore_HPAnim();
    EXPECT_EQ(Hp(), "640 / 1000");

    // What lies above the maximum has a bar of its own.
    Leader()._d_hp_max = 500;
    // Of 1250, the first 1000 fill the main bar. The other 250 are measured against 1000 again,
    // not against the 500 of extra maximum, which makes 0.25.
    m_Frame->SetTempHP(1250, true);
    EXPECT_FLOAT_EQ(Filled(m_Frame->m_Gauge_HP->_Bar), 1);
    EXPECT_FLOAT_EQ(Filled(m_Frame->m_Gauge_HP->_Bar_Over), 0.25f);
}

TEST_F(AgentFrameTest, StatesStandInTheOrderInWhichTheyCame) {
    EXPECT_THAT(m_Frame->DispStatusIcons(), IsEmpty());
    PlayerParam& pl = Leader();
    BattleSetting& setting = Battle().Setting();
    // The turn in which a state is first seen decides its place, so the protection of turn 1 stays
    // ahead of what turn 2 brings.
    setting.m_TurnNum = 1;
    pl._is_protection = 2;
    m_Frame->ApplyAbnormalStIcon();
    setting.m_TurnNum = 2;
    // These three are found by the same call, so the order of the assignments doesn't matter. They
    // come out as poison, paralysis, aurora.
    pl._is_electric = 3, pl._is_aurora_level = 2, pl._is_poison = 4;
    m_Frame->ApplyAbnormalStIcon();
    EXPECT_THAT(m_Frame->DispStatusIcons(),
                ElementsAre(Icon::INVINCIBLE, Icon::POISON, Icon::PARALYZE, Icon::AURORA_LEVEL));
    EXPECT_EQ(NumberOn(0), 2);
    EXPECT_EQ(NumberOn(1), 0);  // lasts until it is cured
    EXPECT_EQ(NumberOn(2), 3);
    EXPECT_EQ(NumberOn(3), 2);

    // One that comes again stands behind the others.
    pl._is_protection = 0;
    // Applying it at 0 takes the icon away, and with it the old place. When it returns in turn 3
    // it is the newest.
    m_Frame->Apply(Icon::INVINCIBLE);
    setting.m_TurnNum = 3;
    pl._is_protection = 1;
    m_Frame->Apply(Icon::INVINCIBLE);
    EXPECT_EQ(m_Frame->DispStatusIcons().back(), Icon::INVINCIBLE);
    // The state itself still has a turn left; the setting just hides the number on its icon.
    setting.m_IsHiddenStatusTurn = true;
    m_Frame->Apply(Icon::INVINCIBLE);
    EXPECT_EQ(NumberOn(3), 0);

    // Beside others there is little room: what is new stands first.
    m_Frame->SetSmall(0.45f);
    EXPECT_EQ(m_Frame->DispStatusIcons().front(), Icon::INVINCIBLE);

    // Some need armour to hold.
    pl._is_boot_search = 2;
    m_Frame->Apply(Icon::BOOTSEARCH);
    EXPECT_TRUE(m_Frame->IsDispStatusIcon(Icon::BOOTSEARCH));
    // The state keeps its value of 2, yet the icon goes as soon as the armour is at 0.
    pl._durability = 0;
    m_Frame->Apply(Icon::BOOTSEARCH);
    EXPECT_FALSE(m_Frame->IsDispStatusIcon(Icon::BOOTSEARCH));
}

TEST_F(AgentFrameTest, AurasBelongToTheAgentAndTheirStates) {
    using enum AGENT_TEX_PARTS;
    const Ref<AgentFigure> figure = m_Frame->Host().GetBelow<AgentFigure>();
    // Parts are listed by their number in the enum, so the expected lists follow that order and
    // not the one in which the auras were lit.
    const auto shown = [&] {
        std::vector<AGENT_TEX_PARTS> parts;
        for (int part = 0; part < EnumCount<AGENT_TEX_PARTS>(); ++part)
            if (figure->HasPart(AGENT_TEX_PARTS{part})) parts.push_back(AGENT_TEX_PARTS{part});
        return parts;
    };
    PlayerParam& pl = Leader();
    // Puts another agent in the same frame. The rest of the record stays, so armour broken by an
    // earlier step is still broken for the next agent.
    const auto enters = [&](int agent) {
        pl._agent_id = AGENT_ID{agent};
        m_Frame->InitialApplyImmediate(false, false);
        return shown();
    };
    EXPECT_THAT(shown(), IsEmpty());
    EXPECT_THAT(enters(186), ElementsAre(REN_AURA, REN_AURA_1));
    // With broken armour the second aura is exchanged for another, while the common one stays.
    pl._durability = 0;
    m_Frame->ApplyArmorBreak();
    EXPECT_THAT(shown(), ElementsAre(REN_AURA, REN_AURA_2));
    EXPECT_THAT(enters(95), ElementsAre(ICE_AURA));

    // A summon goes with the armour that it is.
    pl._is_typhos_level = pl._is_summon_typhos = 1;
    m_Frame->Apply(Icon::TYPHOS_LEVEL);
    EXPECT_THAT(shown(), ElementsAre(ICE_AURA));
    pl._durability = 50;
    m_Frame->Apply(Icon::TYPHOS_LEVEL);
    EXPECT_THAT(shown(), ElementsAre(ICE_AURA, TYPHOS_AURA));

    // Costumes show on those who have no aura of their own.
    pl._is_typhos_level = 0;
    pl._equip_stand_effect = AGENT_EQUIP_STAND_EFFECT::HALLOWEEN_A;
    EXPECT_THAT(enters(95), ElementsAre(ICE_AURA));
    EXPECT_THAT(enters(99), ElementsAre(HALLOWEEN_A));

    // The light goes out with whoever falls, and comes back with them.
    for (const int hp : {0, 500}) {
        // The agent with the costume is still in the frame. At 0 life no part may be left, and at
        // 500 the aura has to be lit again without a new entry.
        pl._hp = hp;
        m_Frame->Restore_HPAnim();
        EXPECT_EQ(shown().empty(), hp == 0);
    }

    for (int part = 0; part < EnumCount<AGENT_TEX_PARTS>(); ++part) figure->SetPart(AGENT_TEX_PARTS{part}, true);
    EXPECT_EQ(std::ssize(shown()), EnumCount<AGENT_TEX_PARTS>());  // all have an effect
}

TEST_F(AgentFrameTest, WordsWaitForEachOther) {
    // Both are asked for at once, but the second may not start until the first has ended.
    const Ref<BattleUISimpleTexture> first = m_Frame->CreateAppearSprite(BTL_PL_STATUS_APPEAR_SPRITE::POISON);
    const Ref<BattleUISimpleTexture> second = m_Frame->CreateAppearSprite(BTL_PL_STATUS_APPEAR_SPRITE::CONFUSE, 2);
    World::Frame(1 / 60.f);
    EXPECT_TRUE(first->IsAction());
    EXPECT_FALSE(second->IsAction());
    for (int frame = 0; frame < 60; ++frame) World::Frame(1 / 60.f);
    // A finished word destroys itself, and the reference to it then reads as empty. So the test
    // looks at the reference first and doesn't touch the object.
    EXPECT_TRUE(!first && second->IsAction());
    for (int frame = 0; frame < 90; ++frame) World::Frame(1 / 60.f);
    EXPECT_FALSE(first || second);  // gone by themselves
}

TEST_F(AgentFrameTest, WordsCountTurnsOrLevels) {
    using enum BTL_PL_STATUS_APPEAR_SPRITE;
    // The same argument is read as turns for one state and as a level for the other.
    EXPECT_THAT(m_Frame->CreateAppearSprite(INVISIBLE, 3)->_Label->text, testing::EndsWith(" 3ターン"));
    EXPECT_THAT(m_Frame->CreateAppearSprite(AURORA_LEVEL, 3)->_Label->text, testing::EndsWith(" Lv3"));
}

TEST_F(AgentFrameTest, WhatBrokenArmourNeedsIsTheAgentsOwn) {
    // Lets the given time pass in frames before reading, because the percentage takes a while to
    // reach its new value.
    const auto after = [&](float seconds) {
        for (; seconds > 0; seconds -= 1 / 60.f) World::Frame(1 / 60.f);
        return m_Frame->Host().FindBelow("Percent")->Get<Label>()->text;
    };
    Leader()._durability = 0;
    // The leader needs 10 for a repair, so 8 make 80%.
    m_Frame->AddTempRepairNum(8);
    EXPECT_EQ(after(1), "80%");
    m_Frame->InitialApplyImmediate(false, false);  // another takes the place, with nothing yet
    // The 8 of the one before must not be carried over: 2.5 of 10 is 25%, where a leftover would
    // have given more than 100%.
    m_Frame->AddTempRepairNum(2.5f);
    EXPECT_EQ(after(1), "25%");

    // Panels that take something away find no more than there is.
    m_Frame->AddTempRepairNum(-4);
    m_Frame->Restore_RepairNum();
    EXPECT_EQ(after(1), "0%");
}

TEST_F(AgentFrameTest, NobodyLiesDownBeforeTheLastBlow) {
    // The record is at 0 from the start, but blows are still being shown. The agent counts as
    // fallen when the shown life reaches 0, not when the record does.
    Leader()._hp = 0;
    for (const int left : {40, 0}) {
        m_Frame->SetTempHPAnim(left, true);
        EXPECT_EQ(m_Frame->Host().FindBelow("Dead")->ActiveSelf(), left == 0);
    }
}

TEST_F(AgentFrameTest, DangerAndHungerColourThePictureUntilBothAreOver) {
    const AgentFigure& picture = *m_Frame->Host().GetBelow<AgentFigure>();
    const auto is_white = [&] { return picture.color.r == 1 && picture.color.g == 1 && picture.color.b == 1; };
    m_Frame->SetAgentDyingAnim(true);
    // The tint changes over time, so a third of a second has to pass before the picture is surely
    // off white.
    for (int i = 0; i < 20; ++i) World::Frame(1.0f / 60);
    m_Frame->SetAgentHungryAnim(false);  // as after each move
    EXPECT_FALSE(is_white());
    m_Frame->SetAgentHungryAnim(true);
    for (int i = 0; i < 20; ++i) World::Frame(1.0f / 60);
    // Danger and hunger colour the same picture. Ending one must not wash out the other, so white
    // comes back after both are off.
    m_Frame->SetAgentHungryAnim(false);
    EXPECT_FALSE(is_white());
    m_Frame->SetAgentDyingAnim(false);
    EXPECT_TRUE(is_white());
}

TEST_F(AgentFrameTest, StatesWithoutANameAreCalledAsTheirSkills) {
    const std::string own = SkillDef::GetSkillName(SKILL_ID::GEKKAHENSEI_A);
    // Without this check the next one could pass with two missing names being equal.
    EXPECT_NE(own, kNameless);
    EXPECT_EQ(WordsOf(Icon::GEKKAHENSEI_A).name, own);
}

}  // namespace
}  // namespace zel
