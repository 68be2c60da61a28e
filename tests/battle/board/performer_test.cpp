#include "battle/board/performer.h"

#include <gmock/gmock.h>

#include "../shown_board.h"
#include "data/defs/enums/panel.h"
#include "data/player/data_store.h"
#include "net/connection/sys_net.h"

namespace zel {
namespace {

using enum BTL_ICON_PERFORM_TYPE;

class PerformerTest : public ShownBoardTest {
  protected:
    PerformerTest() { Deal({"AERHAE", "AERHAE", "AERHAE", "AERHAE", "AERHAE", "AERHAE"}); }

    // A performer that writes down when it calls back: start, hit, pause and end.
    BattleIconPerformer& Perform(int col, BTL_ICON_PERFORM_TYPE type, float delay, float wait) {
        BattleIconPerformer& performer = *PictureOf(At(0, col)).m_IconPerformer;
        performer._PerformType = type;
        performer._Delay = delay;
        performer._WaitSetTime = wait;
        performer.RegistStartCallback([this](auto&) { log += 's'; });
        performer.RegistHitCallback([this](auto&) { log += 'h'; });
        performer.RegistPauseCallback([this](auto&) { log += 'p'; });
        performer.RegistActionEndCallback([this](auto&) { log += 'e'; });
        performer.StartPerform();
        return performer;
    }
    void Frames(int count) {
        for (; count > 0; --count) World::Frame(1.0f / 60), log += '.';
    }
    std::string log;
};

TEST_F(PerformerTest, EachPerformanceCallsBackInItsOrder) {
    const struct {
        BTL_ICON_PERFORM_TYPE type;
        const char* log;
        bool removes;
    } cases[] = {{FLUSH_IMMEDIATE, "s.eh.....", true},
                 {ONE_SHOT, "s.eh.....", false},
                 {WAIT_SET_TIME, "s.h..e...", false},
                 {WAIT_FLUSH_IMMEDIATE, "s.h..e...", true},
                 {TIMELINE, "s.h...e..", false}};
    for (int col = 0; const auto& [type, expected, removes] : cases) {
        log.clear();
        const Ref<BattleIcon> icon = &At(0, col);
        const BattleIconPerformer& performer = Perform(col++, type, 0.02f, 0.02f);
        Frames(6);
        EXPECT_EQ(log, expected) << EnumText(type);
        EXPECT_FALSE(performer.IsActive);
        EXPECT_EQ(icon->Host().Active(), !removes);
        EXPECT_EQ(icon->Host().Name() == "Removed_Icon", removes);
    }
}

TEST_F(PerformerTest, APanelFliesToItsTargetAndReturnsToThePool) {
    const Ref<SceneObject> gauge = SceneObject::New("Gauge");
    gauge->SetWorldPosition({900, 300, 0});
    const Ref<BattleIcon> icon = &At(0, 0);
    BattleIconPerformer& performer = *PictureOf(*icon).m_IconPerformer;
    performer._Trans_Target = gauge;
    performer._Duration = 0.2f;
    performer._SetScale = {0.5f, 0.5f, 1};
    Vec3 end, scale;
    performer.RegistActionEndCallback(
        [&](const Ref<BattleIcon>& panel) { end = panel->Host().WorldPosition(), scale = panel->Host().Scale(); });
    Perform(0, SPOIL_MOVE_TO_TARGET, 0, 0);
    EXPECT_EQ(PictureOf(*icon).m_State, PanelPicture::STATE::FLUSH);
    Frames(20);
    EXPECT_THAT(log, testing::StartsWith("sh"));
    EXPECT_THAT(log, testing::HasSubstr("e"));
    EXPECT_EQ(end, (Vec3{900, 300, 0}));
    EXPECT_EQ(scale.x, 0.5f);
    EXPECT_EQ(PictureOfBoard().m_BattleIconPool->Get(), Ref<SceneObject>(&icon->Host()));
}

TEST_F(PerformerTest, ADramaticMomentHoldsAllUntilTheyAreReleased) {
    Perform(0, FLUSH_PAUSE, 0, 0);
    Perform(1, WAIT_SET_TIME, 0, 0.1f);
    Frames(10);
    EXPECT_EQ(log, "sshh.p.........");
    PictureOfBoard().PausePerformIcon(false);
    Frames(8);
    EXPECT_EQ(std::count(log.begin(), log.end(), 'e'), 2);
}

TEST_F(PerformerTest, TimedCallsWaitForOneAnother) {
    BattleIconPerformer& performer = *PictureOf(At(0, 0)).m_IconPerformer;
    performer.RegistTimeCallback([this](auto&) { log += '1'; }, 0.03f, 0.1f);
    performer.RegistTimeCallback([this](auto&) { log += '2'; }, 0.03f, 0);
    Perform(0, TIMELINE, 0, 0);
    Frames(20);
    const std::size_t first = log.find('1'), second = log.find('2');
    ASSERT_NE(second, log.npos);
    EXPECT_GE(second - first, 7u);
    EXPECT_LT(second, log.find('e'));
}

}  // namespace
}  // namespace zel
