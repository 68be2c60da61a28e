/*
 * Plays single panel performances and checks when their callbacks come and what is left of the
 * panel. The fixture writes callbacks and frames into one string, so that a single comparison
 * covers both order and timing. Settings on the performer must be made before Perform, which
 * starts it at once.
 */
#include "battle/board/performer.h"

#include <gmock/gmock.h>

#include "../shown_board.h"
#include "data/player/data_store.h"
#include "net/connection/sys_net.h"

namespace zel {
namespace {

using enum BTL_ICON_PERFORM_TYPE;

class PerformerTest : public ShownBoardTest {
  protected:
    PerformerTest() { Deal({"AERHAE", "AERHAE", "AERHAE", "AERHAE", "AERHAE", "AERHAE"}); }

    // A performer that writes down when it calls back: at the hit and at the end.
    BattleIconPerformer& Perform(int col, BTL_ICON_PERFORM_TYPE type, float delay) {
        BattleIconPerformer& performer = *PictureOf(At(0, col)).m_IconPerformer;
        performer._PerformType = type;
        performer._Delay = delay;
        performer.RegistHitCallback([this](auto&) { log += 'h'; });
        performer.RegistActionEndCallback([this](auto&) { log += 'e'; });
        performer.StartPerform();
        return performer;
    }
    void Frames(int count) {
        // The dot follows its frame, so letters before the second dot, for instance, came no later
        // than during the second frame.
        for (; count > 0; --count) World::Frame(1.0f / 60), log += '.';
    }
    std::string log;
};

TEST_F(PerformerTest, APanelVanishesWhenItIsItsTurn) {
    const Ref<BattleIcon> icon = &At(0, 0);
    const BattleIconPerformer& performer = Perform(0, FLUSH_IMMEDIATE, 0.02f);
    Frames(6);
    // The delay of 0.02 seconds is not over after one frame (0.017) but is after two (0.033), so
    // both callbacks stand between the first and second dots, the end before the hit.
    EXPECT_EQ(log, ".eh.....");
    EXPECT_FALSE(performer.IsActive);
    EXPECT_FALSE(icon->Host().Active());
    EXPECT_EQ(icon->Host().Name(), "Removed_Icon");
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
    // Place and scale are noted at the moment of the callback, because the panel goes back to the
    // pool afterwards.
    performer.RegistActionEndCallback(
        [&](const Ref<BattleIcon>& panel) { end = panel->Host().WorldPosition(), scale = panel->Host().Scale(); });
    Perform(0, SPOIL_MOVE_TO_TARGET, 0);
    EXPECT_EQ(PictureOf(*icon).m_State, PanelPicture::STATE::FLUSH);
    // 20 frames are 0.33 seconds, enough for the flight of 0.2.
    Frames(20);
    EXPECT_THAT(log, testing::StartsWith("h"));
    EXPECT_THAT(log, testing::HasSubstr("e"));
    EXPECT_EQ(end, (Vec3{900, 300, 0}));
    EXPECT_EQ(scale.x, 0.5f);
    // Get hands out the very object that flew, which shows that it was returned.
    EXPECT_EQ(PictureOfBoard().m_BattleIconPool->Get(), Ref<SceneObject>(&icon->Host()));
}

}  // namespace
}  // namespace zel
