// Errors and changed accounts lead back to the title. Nothing may pile up on the way.
#include "data/player/data_store.h"
#include "engine/motion/tween.h"
#include "walk.h"

namespace zel {
namespace {

using StartingOver = Walk;

// Counts the objects of the world and the tweens, restarts the game ten times and expects the same
// counts. CountBelow includes the object itself and goes down through its children, and
// CountObjects adds this up over the roots.
int CountBelow(const SceneObject& object) {
    int count = 1;
    for (const Ref<SceneObject>& child : object.Children()) count += CountBelow(*child);
    return count;
}
int CountObjects() {
    int count = 0;
    for (const Ref<SceneObject>& root : World::Roots()) count += CountBelow(*root);
    return count;
}

TEST_F(StartingOver, LeavesNothingBehind) {
    Start("SceneTitle");
    WaitFor("TOUCH TO START");
    const auto restart = [this] {
        // The reference turns false when its store is destroyed. Waiting for that keeps the text
        // of the old title from being taken for the new one.
        const Ref<SysDataStore> before = Sys::DataStore();
        Start("SceneRestart");
        ASSERT_TRUE(Wait([&] { return !before && Shows("TOUCH TO START"); }));
    };
    // One restart comes before the counting, so that the counts compared are both taken after a
    // restart.
    restart();
    const int objects = CountObjects(), tweens = Tween::Count();
    const Ref<SysScene> scenes = Sys::Scene();
    for (int i = 0; i < 10; ++i) restart();
    EXPECT_EQ(CountObjects(), objects);
    EXPECT_EQ(Tween::Count(), tweens);
    EXPECT_EQ(Sys::Scene(), scenes);
}

}  // namespace
}  // namespace zel
