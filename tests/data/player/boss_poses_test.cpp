/*
 * Checks that InPose turns one drawing with pose attributes into the drawing for a named pose, and
 * that PosesOf gives each listed boss an atlas of seven different drawings.
 */
#include "data/player/boss_poses.h"

#include <set>

#include <gtest/gtest.h>
#include "data/defs/enemy_id.h"

namespace zel {
namespace {

TEST(BossPoses, TheDrawingTellsWhatMoves) {
    const std::string drawing =
        R"svg(<g data-attack="rotate(9)" data-out="down"><path display="none" data-in="attack skill" d="M0"/></g>)svg";
    // The word "attack" stands in the path's data-in list, so its display="none" goes and the
    // group's data-attack value becomes its transform.
    EXPECT_EQ(InPose(drawing, "attack"), R"svg(<g transform="rotate(9)" ><path  d="M0"/></g>)svg");
    EXPECT_EQ(InPose(drawing, "down"),
              R"svg(<g data-attack="rotate(9)" display="none"><path display="none" d="M0"/></g>)svg");
}

TEST(BossPoses, EveryKindHasItsOwn) {
    using enum ENEMY_ID;
    for (const ENEMY_ID boss : {KARASU, GOLIATH, JIZ, PLANT_TYPE_A, ELWIZARD, SERCHER, GHOST}) {
        const Ptr<Atlas> poses = PosesOf(boss, 1);
        ASSERT_TRUE(poses) << static_cast<int>(boss);
        std::set<std::string> drawings;
        for (const SpriteData& pose : poses->Sprites()) {
            EXPECT_TRUE(poses->GetSprite(pose.name)) << pose.name;
            drawings.insert(DrawingOf(pose));
        }
        // The set swallows equal drawings, so two poses that look alike would bring the count
        // below seven.
        EXPECT_EQ(drawings.size(), 7) << static_cast<int>(boss);
    }
    EXPECT_FALSE(PosesOf(ENEMY_ID{1}, 1));  // small enough for the board
}

}  // namespace
}  // namespace zel
