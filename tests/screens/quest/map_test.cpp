// Where a map stands once the window has another shape.
#include "screens/quest/map.h"

#include <gtest/gtest.h>

#include "engine/draw/screen.h"
#include "engine/object/world.h"
#include "engine/widget/view.h"

namespace zel {
namespace {

// Checks the horizontal place of a QuestMap while the window goes from 160 by 90 to 120 by 90 and
// back. The map has a wide ground and a stage far to the left; each case calls Show on that stage,
// touches the map or leaves it alone, and compares places. An untouched map shifts by 200 to
// follow the stage, a touched one stays.
TEST(QuestMap, KeepsWhatItHasShownInViewUntilThePlayerMovesIt) {
    ASSERT_TRUE(Screen::Open({.title = "test", .width = 160, .height = 90, .hidden = true}));
    const Ref<SceneObject> root = SceneObject::New("Root");
    root->SetScale(View::kWorldPerUnit);
    const Ref<QuestMap> map = SceneObject::New("Map", root)->Add<QuestMap>();
    const Ref<Widget> ground = map->Host().Add<Widget>();
    ground->width = 3400;
    ground->height = 2000;
    const Ref<SceneObject> stage = SceneObject::New("Stage", &map->Host());
    stage->SetPosition({-1300, 0, 0});
    // The frame has to run between the resize and the reading, so that the map can react to the
    // new shape first.
    const auto look = [&](int width) {
        Screen::Resize(width, 90);
        World::Frame(1 / 60.f);
        return map->Host().Position().x;
    };
    const struct {
        const char* what;
        std::function<void()> touch;
        bool follows;
    } cases[] = {
        {"nobody touches it", [] {}, true},
        {"the wheel turns", [&] { map->OnWheel(1); }, false},
        {"a finger drags it",
         [&] {
             map->OnDragStart();
             map->OnDrag({-200, 0});
             for (int i = 0; i < 30; ++i) map->OnDrag({});  // and rests
             map->OnDragEnd();
         },
         false},
    };
    for (const auto& [what, touch, follows] : cases) {
        SCOPED_TRACE(what);
        look(160);
        // The cases share one map, so each begins at full width with a new Show.
        map->Show(*stage, {}, 1);
        touch();
        const float place = look(160), narrow = look(120);
        EXPECT_NEAR(narrow - place, follows ? 200 : 0, 1);  // as far as the map's edge permits
        EXPECT_NEAR(look(160), place, 1);
    }
    World::Clear();
    Screen::Close();
}

}  // namespace
}  // namespace zel
