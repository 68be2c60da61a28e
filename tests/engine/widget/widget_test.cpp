/*
 * Plays touches, keys and time to a small tree of widgets and checks what is heard, where things
 * come to lie and which pixels appear. WidgetTest sets up a root with a panel and a touch camera;
 * its helpers add widgets and send input in the root's units, one frame after the other. Listeners
 * write what reaches them into g_Heard, which the tests compare and empty between steps. Tests
 * that look at pixels or use the clipboard open a small hidden window first and close it at the
 * end. Waits of twenty frames keep the taps of one case from counting as the second taps of
 * another.
 */
#include <gtest/gtest.h>

#include "engine/base/log.h"
#include "engine/object/template.h"
#include "engine/object/world.h"
#include "engine/record/fields.h"
#include "engine/widget/collider.h"
#include "engine/widget/finisher.h"
#include "engine/widget/label.h"
#include "engine/widget/layout.h"
#include "engine/widget/scroll.h"
#include "engine/widget/sprite.h"
#include "engine/widget/touch.h"
#include "engine/widget/values.h"
#include "engine/widget/view.h"

using namespace zel;

namespace {

// Shared by all listeners, so it shows the order of calls across widgets but not who was called. A
// word ends with a blank, so that words can follow one another.
std::string g_Heard;

class Listener : public Component, public TouchListener {
    COMPONENT(Listener, Component)
    Ref<Label> Label_Title;
    List<Ref<Sprite>> Stars, Moons;
    void OnClickYes() { g_Heard += "yes "; }
    void OnClick() override { g_Heard += "click "; }
    void OnDoubleClick() override { g_Heard += "double "; }
    void OnPress(bool pressed) override { g_Heard += pressed ? "down " : "up "; }
    void OnDragStart() override { g_Heard += "drag "; }
    void OnDragOut() override { g_Heard += "out "; }
};
// The counts and the name of the method matter to the last test, where a template leaves these
// open and the finisher makes them.
FIELDS(Listener, Label_Title, (Stars, Count{2}), (Moons, Count{2}), OnClickYes)

class WidgetTest : public testing::Test {
  protected:
    WidgetTest() {
        World::Clear();
        g_Heard.clear();
        root = SceneObject::New("Root");
        // Positions and sizes below the root are thereby in units, and Pixel() multiplies by the
        // same factor to find the matching point on the screen.
        root->SetScale(View::kWorldPerUnit);
        root->Add<Panel>();
        root->Add<TouchCamera>();
        Frames(20);  // until nothing counts as a second tap of the test before
    }
    ~WidgetTest() override {
        // The state of the fingers is no part of the world and would outlive it, so a press that a
        // test has left open is taken back before the next one starts.
        Input::Cancel();
        Input::NextFrame();
        World::Clear();
    }
    // Without a parent the widget hangs at the root. Position and size are in units, with the
    // position at the widget's middle as long as its pivot isn't changed.
    template <class T = Sprite>
    Ref<T> Add(const char* name, Vec2 at, int width, int height, int depth = 0, Ref<SceneObject> parent = {}) {
        const Ref<T> widget = SceneObject::New(name, parent ? parent : root)->Add<T>();
        widget->Host().SetPosition({at.x, at.y, 0});
        widget->width = width;
        widget->height = height;
        widget->depth = depth;
        return widget;
    }
    // A sprite that takes touches and a Listener on the same object. What is returned is the
    // Listener; Host() leads to the other components.
    Ref<Listener> Touchable(const char* name, Vec2 at, int size, int depth = 0, Ref<SceneObject> parent = {}) {
        const Ref<Sprite> sprite = Add(name, at, size, size, depth, parent);
        sprite->Host().Add<TouchArea>();
        return sprite->Host().Add<Listener>();
    }
    static void Frames(int count) {
        while (count--) {
            // The world has to run before the input moves on, or it would miss what was pressed,
            // moved or released since the last frame.
            World::Frame(1 / 60.f);
            Input::NextFrame();
        }
    }
    static Vec2 Pixel(Vec2 units) {
        return View::ToPixel({units.x * View::kWorldPerUnit, units.y * View::kWorldPerUnit, 0});
    }
    static void Tap(Vec2 units) {
        // Press and release get a frame each, so a tap takes 2/60 of a second. Tests that need
        // both in one frame use Play().
        Input::Press(1, Pixel(units));
        Frames(1);
        Input::Release(1);
        Frames(1);
    }
    static void Swipe(Vec2 from, Vec2 to, int frames = 8) {
        Input::Press(1, Pixel(from));
        Frames(1);
        for (int i = 1; i <= frames; ++i) {
            // Equal steps that end exactly at the target: from -100 to 140 in two frames the
            // finger is at 20, then at 140. Fewer frames make a faster swipe.
            Input::Move(1, Pixel(Lerp(from, to, static_cast<float>(i) / static_cast<float>(frames))));
            Frames(1);
        }
        Input::Release(1);
        Frames(1);
    }
    // What a hand does in its own time, however long the frames are.
    struct Step {
        float time;
        char what;  // pressed, moved, released
        float x = 0;
    };
    // Replays the steps at their own times, whatever the length of a frame. Steps have to be in
    // order of time, and there must be at least one, as the last one's time decides when to stop.
    static void Play(const std::vector<Step>& steps, float frame) {
        float now = 0;
        for (auto step = steps.begin(); step != steps.end() || now < steps.back().time + 3 * frame;) {
            // Hands over what has happened before the end of this frame, then lets the world run
            // once. With frames of 1/3 second a press at 0 and a release at 0.05 arrive together;
            // with 1/60 they are frames apart.
            for (now += frame; step != steps.end() && step->time < now; ++step) {
                if (step->what == 'p') Input::Press(1, Pixel({step->x, 0}));
                if (step->what == 'm') Input::Move(1, Pixel({step->x, 0}));
                if (step->what == 'r') Input::Release(1);
            }
            World::Frame(frame);
            Input::NextFrame();
        }
    }
    Ref<SceneObject> root;
};

// Sixty, eight and three frames a second. Input has to mean the same in all of them, apart from
// what a frame is too long to tell apart.
constexpr float kFrames[] = {1 / 60.f, 1 / 8.f, 1 / 3.f};

}  // namespace

TEST_F(WidgetTest, TheTopmostWidgetGetsTheTouch) {
    // low reaches from -50 to 50 and high from -30 to 70, so both lie under 0 and only low under
    // -40.
    Touchable("low", {0, 0}, 100, 1);
    const Ref<Listener> high = Touchable("high", {20, 0}, 100, 2);
    EXPECT_EQ(TouchCamera::Hit(Pixel({0, 0}))->Name(), "high");
    EXPECT_EQ(TouchCamera::Hit(Pixel({-40, 0}))->Name(), "low");
    EXPECT_FALSE(TouchCamera::Hit(Pixel({0, 200})));
    const Ref<SceneObject> box = SceneObject::New("box", root);
    box->Add<Panel>()->depth = 5;
    // The panel's depth of 5 goes before the widget's own -100: whatever is in the box lies above
    // what hangs at the root.
    Touchable("front", {0, 0}, 10, -100, box);
    EXPECT_EQ(TouchCamera::Hit(Pixel({0, 0}))->Name(), "front");
    // Scaled to nothing, the box has no area to be hit, although its objects are still active.
    box->SetScale(0);
    EXPECT_EQ(TouchCamera::Hit(Pixel({0, 0}))->Name(), "high") << "nothing is there yet";
    high->Host().Get<TouchArea>()->SetEnabled(false);
    EXPECT_EQ(TouchCamera::Hit(Pixel({20, 0}))->Name(), "low");
}

TEST_F(WidgetTest, OnePressOneClick) {
    const Ref<Listener> button = Touchable("button", {0, 0}, 100);
    Tap({0, 0});
    EXPECT_EQ(std::exchange(g_Heard, ""), "down up click ");
    Tap({0, 0});
    // The second tap comes soon enough to be a double one, and is a click as well.
    EXPECT_EQ(std::exchange(g_Heard, ""), "down up click double ");
    Swipe({0, 0}, {200, 0});
    // The finger ends 150 beyond the edge, so the button hears that it was left and gets its
    // release, but no click.
    EXPECT_EQ(std::exchange(g_Heard, ""), "down drag out up ");
    Input::Press(1, Pixel({0, 0}));
    Frames(1);
    // Switched off between press and release: the button is still told of the release, so it
    // doesn't stay pressed, but it doesn't click.
    button->Host().Get<TouchArea>()->SetEnabled(false);
    Input::Release(1);
    Frames(1);
    EXPECT_EQ(std::exchange(g_Heard, ""), "down up ");
    button->Host().Get<TouchArea>()->SetEnabled(true);
    // The button either moves away from under the finger or stays, and a new widget comes to lie
    // there in both cases. If the button itself has moved, the click still belongs to it; if it
    // stays and is covered, the click is lost.
    for (const bool moves : {true, false}) {
        Input::Press(1, Pixel({0, 0}));
        Frames(1);
        // At 110 it reaches from 60 to 160, clear of the finger at 0.
        if (moves) button->Host().SetPosition({0, 110, 0});
        const Ref<Listener> other = Touchable("other", {0, 0}, 100, 1);
        Input::Move(1, Pixel({3, 0}));  // the finger trembles
        Frames(1);
        Input::Release(1);
        Frames(1);
        EXPECT_EQ(std::exchange(g_Heard, ""), moves ? "down up click " : "down up ") << "something lies over it now";
        button->Host().SetPosition({});
        other->Host().Destroy();
        Frames(1);
    }
    // Nor does it when the button has given way under a finger at its edge.
    button->Host().Add<PressScale>();
    // Pressed, the button shrinks until 49 is outside it, which the check of Hit() makes sure of.
    // A widget of 90 ends at 45 and leaves the finger free, so the click counts; one of 200 covers
    // the finger, so it doesn't.
    for (const int size : {90, 200}) {
        Frames(20);
        Input::Press(1, Pixel({49, 0}));
        Frames(5);
        EXPECT_FALSE(TouchCamera::Hit(Pixel({49, 0})));
        const Ref<Listener> other = Touchable("other", {0, 0}, size, 1);
        Input::Move(1, Pixel({53, 0}));  // over that edge
        Input::Release(1);
        Frames(1);
        EXPECT_EQ(std::exchange(g_Heard, ""), size < 98 ? "down up click " : "down up ") << size;
        other->Host().Destroy();
    }
    Tap({300, 300});
    EXPECT_EQ(g_Heard, "");
}

// The second tap comes before anybody can have read what the first one has brought.
TEST_F(WidgetTest, AQuickSecondTapMeansWhatWasThereBefore) {
    const struct {
        const char* what;
        // Whether the click opens a box over the button, and which of the two has mayHurry set.
        bool brings_box, button_may_hurry, box_may_hurry;
        // Frames of waiting after each tap, on top of the two that the tap takes.
        int frames;
        // How far from the first tap the second and third are.
        float beside;
        const char* heard;
    } cases[] = {
        {"the same button", false, false, false, 2, 0, "button button button "},
        {"a box that the first has opened", true, false, false, 2, 0, "button "},
        {"… by a trembling finger", true, false, false, 2, 10, "button "},
        {"… elsewhere", true, false, false, 2, 30, "button box box "},
        {"… after a look", true, false, false, 20, 0, "button box box "},
        {"its way back", true, false, true, 2, 0, "button "},
        {"one way back after the other", true, true, true, 2, 0, "button box box "},
    };
    for (const auto& [what, brings_box, button_may_hurry, box_may_hurry, frames, beside, heard] : cases) {
        const auto add = [&](const char* name, int depth, bool may_hurry, std::function<void()> click) {
            const Ref<Sprite> sprite = Add(name, {0, 0}, 100, 100, depth);
            // The last two cases show that both sides need it: with the box alone the quick taps
            // are lost, with button and box they get through.
            sprite->Host().Add<TouchArea>()->mayHurry = may_hurry;
            sprite->Host().Add<EventTrigger>()->onClick.Add(Handler(std::move(click)));
            return Ref<SceneObject>(&sprite->Host());
        };
        // The box lies at the same place but one higher, so once it is active it gets the taps
        // that were meant for the button.
        const Ref<SceneObject> box = add("box", 2, box_may_hurry, [] { g_Heard += "box "; });
        const Ref<SceneObject> button = add("button", 1, button_may_hurry, [&] {
            g_Heard += "button ";
            box->SetActive(brings_box);
        });
        box->SetActive(false);
        // Three taps, so that a tap that was dropped can't open the way for the next quick one. At
        // 10 units beside they still count as the same place, at 30 they don't.
        for (int tap = 0; tap < 3; ++tap) {
            Tap({tap ? beside : 0, 0});
            Frames(frames);
        }
        EXPECT_EQ(std::exchange(g_Heard, ""), heard) << what;
        for (const Ref<SceneObject>& each : {box, button}) each->Destroy();
        Frames(20);
    }
}

TEST_F(WidgetTest, WhatHasNoUseForAClickLeavesItToItsRow) {
    // The icon reaches from -150 to -50 and the plate from 50 to 150, both within the row and
    // above it.
    const Ref<Listener> row = Touchable("row", {0, 0}, 400);
    const Ref<Sprite> icon = Add("icon", {-100, 0}, 100, 100, 1, &row->Host()),
                      plate = Add("plate", {100, 0}, 100, 100, 1, &row->Host());
    for (const Ref<Sprite>& each : {icon, plate}) each->Host().Add<TouchArea>();
    // It has no handler yet, so the click goes on to the row. The plate has no trigger at all, so
    // its clicks end there.
    const Ref<EventTrigger> trigger = icon->Host().Add<EventTrigger>();
    Tap({100, 0});  // which only covers the row
    EXPECT_EQ(g_Heard, "");
    Tap({-100, 0});
    // The row hears the click alone; press and release stayed with the icon.
    EXPECT_EQ(std::exchange(g_Heard, ""), "click ");
    // A row that is switched off doesn't get the click by way of its icon either.
    row->Host().Get<TouchArea>()->SetEnabled(false);
    Tap({-100, 0});
    EXPECT_EQ(g_Heard, "");
    row->Host().Get<TouchArea>()->SetEnabled(true);
    // With a handler the icon has a use of its own for the click, and the row hears nothing.
    trigger->onClick.Add(Handler([] { g_Heard += "icon "; }));
    Frames(20);
    Tap({-100, 0});
    EXPECT_EQ(g_Heard, "icon ");
}

TEST_F(WidgetTest, CollidersAreHitByLayerAndDepth) {
    const auto add = [&](const char* name, Vec2 at, float radius) {
        const Ref<CircleCollider> made = SceneObject::New(name, root)->Add<CircleCollider>();
        made->Host().SetPosition({at.x, at.y, 0});
        made->Host().SetLayer(SceneLayer::BattleIcon);
        made->radius = radius;
        return made;
    };
    const auto hit = [](Vec2 at) {
        const Ref<CircleCollider> found = CircleCollider::Hit(View::ToWorld(Pixel(at)), SceneLayer::BattleIcon);
        return found ? found->Name() : "";
    };
    // The circles overlap from 35 to 65, and there the nearer centre wins: 45 is 45 from left and
    // 55 from right, at 55 it is the other way round.
    const Ref<CircleCollider> left = add("left", {0, 0}, 65);
    add("right", {100, 0}, 65);
    EXPECT_EQ(hit({45, 0}), "left");
    EXPECT_EQ(hit({55, 0}), "right");
    EXPECT_EQ(hit({0, 70}), "");
    left->Host().SetActive(false);
    // 55 from right and so within its 65, now that nothing nearer is active. 0 is 100 away and
    // hits nothing.
    EXPECT_EQ(hit({45, 0}), "right");
    EXPECT_EQ(hit({0, 0}), "");
    EXPECT_FALSE(CircleCollider::Hit(View::ToWorld(Pixel({100, 0})), SceneLayer::UI));
}

TEST_F(WidgetTest, LinesFollowTheirPoints) {
    ASSERT_TRUE(Screen::Open({.title = "test", .width = 160, .height = 90, .hidden = true}));
    const Ref<Polyline> line = Add<Polyline>("line", {}, 10, 10);
    line->style.startWidth = line->style.endWidth = 200;
    const auto middle = [] {
        Screen::Begin();
        View::Draw();
        Screen::Present();
        // The pixel in the middle of the window of 160 by 90, cut down to its lowest byte, the
        // blue.
        return Screen::Shot().Row(45)[80] & 255;
    };
    EXPECT_EQ(middle(), 0u);
    line->points = {{-300, 0}, {300, 0}};
    EXPECT_EQ(middle(), 255u);
    // A line without length, and away from the middle too, has to leave no trace of the one
    // before.
    line->points[0] = line->points[1] = {300, 300};
    EXPECT_EQ(middle(), 0u);
    Screen::Close();
}

TEST_F(WidgetTest, CamerasShowTheirLayersInTheirPartOfTheWindow) {
    ASSERT_TRUE(Screen::Open({.title = "test", .width = 160, .height = 90, .hidden = true}));
    // So large that it fills whatever a camera sees, which leaves layer and part of the window to
    // decide.
    const Ref<Shade> film = Add<Shade>("film", {}, 3000, 3000);
    film->Host().Add<TouchArea>();
    film->Host().SetLayer(SceneLayer::Canvas);
    const Ref<Camera> camera = SceneObject::New("camera", root)->Add<Camera>();
    const auto seen = [](int x) {  // as the screen and the finger see it
        Screen::Begin();
        View::Draw();
        Screen::Present();
        // Without the alpha, so that an opaque black background doesn't pass for something drawn.
        const bool drawn = Screen::Shot().Row(45)[x] & 0xffffff;
        EXPECT_EQ(drawn, !!TouchCamera::Hit({static_cast<float>(x), 45}));
        return drawn;
    };
    EXPECT_FALSE(seen(80));
    camera->layers = {SceneLayer::Canvas};
    // From 40 to 120 across, so 80 is inside and 30 and 130 are on either side.
    camera->pixelRect = {40, 0, 80, 90};
    EXPECT_TRUE(seen(80));
    EXPECT_FALSE(seen(30));
    EXPECT_FALSE(seen(130));
    EXPECT_EQ(camera->ToWorld({80, 45}), Vec3());
    camera->Host().SetPosition({2000, 0, 0});
    // The middle of its view is now at 2000, and the film ends at 1500.
    EXPECT_FALSE(seen(80));
    EXPECT_EQ(camera->ToPixel(camera->Host().WorldPosition()), (Vec2{80, 45}));
    // An empty rectangle stands for the whole window.
    camera->pixelRect = {};
    camera->orthographicSize *= 4;  // from further away
    // From this far the film's edge is in view again. It lies to the left of the camera, so it
    // shows at 50 and not at 130.
    EXPECT_TRUE(seen(50));
    EXPECT_FALSE(seen(130));
    camera->SetEnabled(false);
    EXPECT_FALSE(seen(50));
    Screen::Close();
}

TEST_F(WidgetTest, GridsPlaceActiveChildrenInOrder) {
    const Ref<SceneObject> list = SceneObject::New("list", root);
    const Ref<Grid> grid = list->Add<Grid>();
    grid->cellWidth = 100;
    grid->cellHeight = 50;
    grid->maxPerLine = 2;
    // Names are compared as text, so 10 comes before 2, and the underscore goes before the digits.
    grid->sorting = Grid::Sorting::ByName;
    for (const char* name : {"2", "hidden", "10", "_first", "9_Dummy"}) SceneObject::New(name, list);
    list->FindChild("hidden")->SetActive(false);
    // Switched off, the grid still places its children when asked to directly.
    grid->SetEnabled(false);
    grid->Reposition();
    EXPECT_EQ(list->FindChild("_first")->Position(), Vec3());
    EXPECT_EQ(list->FindChild("10")->Position(), (Vec3{100, 0, 0}));
    // The third of four active children in lines of two, so it begins the second line, 50 lower.
    // The hidden one takes no cell.
    EXPECT_EQ(list->FindChild("2")->Position(), (Vec3{0, -50, 0}));
    EXPECT_EQ(list->FindChild("9_Dummy")->Position(), (Vec3{100, -50, 0}));
}

TEST_F(WidgetTest, TouchesMeanTheSameOnSlowMachines) {
    Touchable("button", {}, 100);
    // In order: a move after the release doesn't spoil the click, a finger that leaves loses it,
    // and a press that began beside the button doesn't become its touch by moving in. At three
    // frames a second each case falls into a single frame.
    const std::pair<std::vector<Step>, const char*> cases[] = {
        {{{0, 'p'}, {0.05f, 'r'}, {0.06f, 'm', 200}}, "down up click "},  // the mouse goes on to something else
        {{{0, 'p'}, {0.02f, 'm', 80}, {0.04f, 'm', 200}, {0.05f, 'r'}}, "down drag out up "},
        {{{0, 'p', 200}, {0.02f, 'm', 80}, {0.04f, 'm'}, {0.05f, 'r'}}, ""},
    };
    // Several in one frame may be heard beside each other, but none of them later than it was meant.
    std::vector<Step> hurried;
    // Forty steps make twenty presses with a release each, hence the twenty clicks. A slow frame
    // holds several of them.
    for (float time = 0; hurried.size() < 40; time += 0.16f)
        hurried.push_back({time, 'p'}), hurried.push_back({time + 0.07f, 'r'});
    // In the other two, one of two touches is dragged off the button, so one click remains: the
    // second in the first of them, the first in the other.
    const std::pair<std::vector<Step>, int> several[] = {
        {hurried, 20},
        {{{0, 'p'}, {0.1f, 'm', 200}, {0.13f, 'r'}, {0.14f, 'p'}, {0.2f, 'r'}}, 1},
        {{{0, 'p'}, {0.1f, 'r'}, {0.11f, 'p'}, {0.12f, 'm', 80}, {0.13f, 'm', 200}, {0.2f, 'r'}}, 1},
    };
    for (const float frame : kFrames)
        for (const auto& [steps, heard] : cases) {
            Play(steps, frame);
            Frames(20);
            EXPECT_EQ(std::exchange(g_Heard, ""), heard) << frame;
        }
    for (const float frame : kFrames)
        for (const auto& [steps, clicks] : several) {
            Play(steps, frame);
            int count = 0;
            // Counts the clicks only, as their order among the presses and releases depends on the
            // frame.
            for (std::size_t at = 0; (at = g_Heard.find("click", at)) != std::string::npos; ++at) ++count;
            EXPECT_EQ(count, clicks) << frame;
            g_Heard.clear();
            Frames(20);
            // Nothing may come later, out of a queue that wasn't emptied in time.
            EXPECT_EQ(g_Heard, "") << frame;
        }
}

TEST_F(WidgetTest, NothingIsAnsweredBeforeItWasSeen) {
    // The click puts a box of 200 over the button, which then gets the touches at the same place.
    Touchable("button", {}, 100)->Host().Add<EventTrigger>()->onClick.Add(Handler([&] {
        Touchable("box", {}, 200, 1);
    }));
    for (const float frame : kFrames) {
        Play({{0, 'p'}, {0.05f, 'r'}, {0.2f, 'p'}, {0.25f, 'r'}}, frame);
        // With short frames the second press reaches the box, but too soon after the box came for
        // a click. At 1/3 second both taps arrive in one frame, before there is a box, and one of
        // them clicks.
        EXPECT_EQ(std::exchange(g_Heard, ""), frame < 0.3f ? "down up click down up " : "down down up click up ");
        Frames(20);
        // By now the box has been there long enough, and an ordinary tap on it counts.
        Tap({});
        EXPECT_EQ(std::exchange(g_Heard, ""), "down up click ") << frame;
        // Gone at once, so that the next length of frame starts with the bare button again.
        root->FindChild("box")->DestroyNow();
        Frames(20);
    }
}

TEST_F(WidgetTest, ScrollingFollowsTheFingerAndComesBack) {
    const Ref<SceneObject> box = SceneObject::New("box", root);
    const Ref<Panel> panel = box->Add<Panel>();
    panel->depth = 1;
    panel->clips = true;
    panel->clipSize = {200, 300};
    const Ref<ScrollView> view = box->Add<ScrollView>();
    const Ref<SceneObject> list = SceneObject::New("list", box);
    for (int i = 0; i < 20; ++i)
        Touchable("row", {0, -100.f * static_cast<float>(i)}, 100, 0, list)->Host().Add<DragScroll>();
    view->ResetPosition();
    // The clipping window reaches up to 150 and the first row to 50, so the box goes up by 100.
    EXPECT_FLOAT_EQ(box->Position().y, 100);  // the first row's edge at the window's
    // The offset moves against the box, which keeps the window in place while the rows pass behind
    // it.
    EXPECT_FLOAT_EQ(panel->clipOffset.y, -100);
    Swipe({0, -100}, {0, 100}, 20);
    // The row moves along under the finger, so it isn't left; and as it was dragged, it doesn't
    // click.
    EXPECT_EQ(std::exchange(g_Heard, ""), "down drag up ");
    // From 100 the finger's 200 would lead to 300; a little may be lost before the drag is
    // recognised.
    EXPECT_GT(box->Position().y, 280);
    Frames(120);
    const float far = box->Position().y;
    EXPECT_GT(far, 300);  // it glided on
    Swipe({0, -100}, {0, 140}, 2);
    Frames(300);
    Swipe({0, -140}, {0, 140}, 2);
    Frames(300);
    // The last row ends at -1950 and the window at -150, which makes 1800. However hard the swipes
    // were, the box has to settle there.
    EXPECT_NEAR(box->Position().y, 1800, 1);  // the last row's edge
    EXPECT_NEAR(panel->clipOffset.y, -box->Position().y, 0.01f);
}

TEST_F(WidgetTest, ASliderStaysWhereTheFingerHasLeftIt) {
    const char* const text = R"({"name": "Slider", "Sprite": {"width": 200, "height": 50}, "TouchArea": {},
        "Slider": {"bar": "Bar"}, "children": [
            {"name": "Bar", "at": [-100, 0], "Sprite": {"width": 200, "height": 20, "pivot": [0, 0.5]}}]})";
    const Ref<Slider> slider = Instantiate(ReadTemplate("slider", text), root)->Get<Slider>();
    for (const float frame : kFrames) {
        // The bar reaches from -100 to 100, so a finger at 50 means (50 + 100) / 200 = 0.75. The
        // move to -100 comes after the release and mustn't count, even if both arrive in the same
        // frame.
        Play({{0, 'p', -50}, {0.05f, 'm'}, {0.1f, 'm', 50}, {0.12f, 'r'}, {0.13f, 'm', -100}}, frame);
        EXPECT_NEAR(slider->value, 0.75f, 0.01f) << frame;
    }
}

TEST_F(WidgetTest, ScrollingSeesRowsThatHaveMoved) {
    const Ref<SceneObject> box = SceneObject::New("box", root);
    box->Add<Panel>()->clips = true;
    const Ref<ScrollView> view = box->Add<ScrollView>();
    Touchable("first", {}, 100, 0, box)->Host().Add<DragScroll>();
    const Ref<Listener> last = Touchable("last", {}, 100, 0, box);
    view->ResetPosition();
    // Moved after ResetPosition(), with no word to the view. If it still took both rows to be at
    // 0, it would pull the box back after the swipe.
    last->Host().SetPosition({0, -900, 0});
    Swipe({0, 150}, {0, 350}, 4);
    Frames(200);
    // More than the 200 the finger has moved, so it also glided on.
    EXPECT_GT(box->Position().y, 300);
}

TEST_F(WidgetTest, ADragEndsWithItsRow) {
    const Ref<SceneObject> box = SceneObject::New("box", root);
    box->Add<Panel>()->clips = true;
    const Ref<ScrollView> view = box->Add<ScrollView>();
    const Ref<Listener> row = Touchable("row", {}, 100, 0, box);
    row->Host().Add<DragScroll>();
    Input::Press(1, Pixel({}));
    Frames(1);
    Input::Move(1, Pixel({0, 50}));
    Frames(1);
    EXPECT_TRUE(view->IsDragging());
    // The finger is still down, but there is no row left to get its release, so the drag has to
    // end by itself.
    row->Host().Destroy();
    Frames(1);
    EXPECT_FALSE(view->IsDragging());
}

TEST_F(WidgetTest, EveryColourOfALabelCounts) {
    const Ref<Label> label = Add<Label>("label", {}, 100, 40);
    label->effectColor = {1, 0, 0, 1};
    const std::uint64_t red = label->Fingerprint();
    label->effectColor = {0, 0, 1, 1};
    // The same four numbers in another order: a fingerprint that only added them up would miss the
    // change.
    EXPECT_NE(label->Fingerprint(), red);
}

TEST_F(WidgetTest, PicturesInATextTakeOnlyItsAlpha) {
    ASSERT_TRUE(Screen::Open({.title = "test", .width = 160, .height = 90, .hidden = true}));
    const Ref<Label> label = Add<Label>("label", {}, 900, 400);
    label->fontSize = 300;
    const auto seen = [&](const char* text, Color color) {
        label->text = text;
        label->color = color;
        Screen::Begin();
        View::Draw();
        return Screen::Shot().argb;
    };
    const Color dark{0.1f, 0.1f, 0.2f, 1};
    // The emoji brings its own colours. These two pictures, full and at half alpha, are what the
    // later ones are measured by.
    const auto face = seen("\U0001F600", {}), faint = seen("\U0001F600", Color().WithAlpha(0.5f));
    EXPECT_NE(face, faint);
    // Letters do take the label's colour, otherwise the comparisons below would prove nothing.
    EXPECT_NE(seen("A", {}), seen("A", dark));
    EXPECT_EQ(seen("\U0001F600", dark), face);
    EXPECT_EQ(seen("[101020]\U0001F600", {}), face);
    EXPECT_EQ(seen("\U0001F600", dark.WithAlpha(0.5f)), faint);
    // Of a colour given within the text, too, only the last pair of digits, the alpha, reaches the
    // picture.
    EXPECT_EQ(seen("[10102080]\U0001F600", {}), seen("[FFFFFF80]\U0001F600", {}));
    Screen::Close();
}

TEST_F(WidgetTest, AlphaOfParentsAndPanelsCounts) {
    ASSERT_TRUE(Screen::Open({.title = "test", .width = 160, .height = 90, .hidden = true}));
    const Ref<Sprite> row = Add("row", {}, 10, 10);
    const Ref<SceneObject> box = SceneObject::New("box", &row->Host());
    const Ref<Panel> panel = box->Add<Panel>();
    const Ref<Sprite> icon = Add("icon", {}, 10, 10, 0, box);
    row->SetAlpha(0.5f);
    icon->SetAlpha(0.5f);
    for (const float alpha : {0.5f, 1.f}) {  // while it fades in
        panel->alpha = alpha;
        Screen::Begin();
        View::Draw();
        const auto drawn = std::ranges::find(View::Entries(), icon.Get(), &View::Entry::widget);
        ASSERT_NE(drawn, View::Entries().end());
        // The icon's 0.5 times the row's 0.5 makes the quarter, and the panel's alpha comes on
        // top: 0.125, then 0.25.
        EXPECT_FLOAT_EQ(drawn->alpha, alpha / 4);
    }
    Screen::Close();
}

// A quiet frame only writes over what has moved.
TEST_F(WidgetTest, WhateverChangesIsSeenAsIfAllWereDrawnAnew) {
    ASSERT_TRUE(Screen::Open({.title = "test", .width = 320, .height = 180, .hidden = true}));
    const Ref<SceneObject> box = SceneObject::New("box", root);
    const Ref<Panel> panel = box->Add<Panel>();
    panel->clips = true;
    // They overlap from -150 to 100 and high is half transparent, so a change to low also has to
    // renew what lies over it.
    const Ref<Shade> low = Add<Shade>("low", {-100, 0}, 400, 300, 1, box),
                     high = Add<Shade>("high", {0, 0}, 300, 400, 2);
    low->color = {1, 0, 0, 1};
    high->color = {0, 0, 1, 0.5f};
    const Ref<Label> label = Add<Label>("label", {0, 60}, 600, 100, 3);
    label->text = "いち";
    label->fontSize = 80;
    const Ref<Sprite> sprite = Add("sprite", {200, -100}, 200, 200, 4);
    sprite->Set("nobody has drawn this");
    const auto seen = [] {
        Screen::Begin();
        View::Draw();
        return Screen::Shot().argb;
    };
    const Ref<Camera> camera = SceneObject::New("camera")->Add<Camera>();
    // Shows nothing until high is put into this layer further down.
    camera->layers = {SceneLayer::BattleIcon};
    camera->pixelRect = {0, 0, 60, 60};
    camera->orthographicSize /= 20;  // so near that things reach beyond its part of the window
    std::vector<std::uint32_t> last = seen();
    // Applied one after the other, each to what the ones before have left, so their order matters:
    // "shown" undoes "hidden", for instance.
    const std::pair<const char*, std::function<void()>> changes[] = {
        {"place",
         [&] {
             low->Host().SetPosition({-150, 20, 0});
         }},
        {"colour",
         [&] {
             high->color = {0, 1, 0, 0.5f};
         }},
        {"text of the same length", [&] { label->text = "にい"; }},
        {"longer text", [&] { label->text = "さんばん"; }},
        {"another sprite", [&] { sprite->Set("nor this one"); }},
        {"part of a sprite", [&] { sprite->style = Sprite::Style::Filled, sprite->fill = 0.5f; }},
        {"depth", [&] { high->depth = 9; }},
        {"depth of a panel", [&] { panel->depth = -7; }},
        {"clipping", [&] { panel->clipOffset.x = -100; }},
        {"alpha of a panel", [&] { panel->alpha = 0.3f; }},
        {"hidden", [&] { high->SetAlpha(0); }},
        {"shown", [&] { high->SetAlpha(1); }},
        {"layer that another camera shows", [&] { high->Host().SetLayer(SceneLayer::BattleIcon); }},
        {"gone", [&] { label->Host().SetActive(false); }},
        {"place behind others",
         [&] {
             low->Host().SetPosition({0, 0, 0});
         }},
    };
    for (const auto& [what, change] : changes) {
        change();
        const std::vector<std::uint32_t> now = seen();
        EXPECT_TRUE(now != last) << what << " isn't seen";
        // A tree that has changed makes the next picture be drawn from scratch. It has to equal
        // the one that was only written over; a difference means that something stale was left or
        // too little renewed.
        SceneObject::New("makes the tree another one")->DestroyNow();
        last = seen();
        EXPECT_TRUE(now == last) << what;
    }
    Screen::Close();
}

TEST_F(WidgetTest, TypingTextKeepsItsLimitAndTellsOnce) {
    const Ref<InputField> field = Touchable("field", {}, 200)->Host().Add<InputField>();
    field->label = Add<Label>("text", {}, 200, 40);
    // Counted so that the emoji takes two: あ, 😀 and b fill the four, and the handler's "!" finds
    // no room.
    field->characterLimit = 4;
    int changes = 0;
    field->onChange.Add(Handler([&] {
        // SetValue() here mustn't call the handler again, or it would go round in circles; the
        // count of 1 below checks it.
        ++changes;
        field->SetValue(field->value + "!");  // a handler that writes again
    }));
    Tap({0, 0});
    Input::Type("あ😀b");
    Frames(1);
    EXPECT_EQ(field->value, "あ😀b");
    EXPECT_EQ(changes, 1);
    Input::SetKey(Key::Left, true);
    Frames(1);
    Input::SetKey(Key::Backspace, true);
    Frames(1);
    // The caret went back before b, so the emoji was deleted as one. That made room, and the
    // handler's "!" now fits.
    EXPECT_EQ(field->value, "あb!");
    Input::SetKey(Key::Enter, true);
    Frames(1);
    EXPECT_FALSE(field->IsSelected());
}

TEST_F(WidgetTest, AccentsOfTheirOwnJoinTheirLetter) {
    const Ref<InputField> field = Touchable("field", {}, 200)->Host().Add<InputField>();
    field->label = Add<Label>("text", {}, 200, 40);
    field->characterLimit = 3;
    Tap({0, 0});
    // e and its accent become one character, か and its mark likewise. With two of three taken, a
    // fits and b doesn't.
    for (const char* typed : {"e", "\u0301", "\u304B\u3099", "ab"}) {
        Input::Type(typed);
        Frames(1);
    }
    EXPECT_EQ(field->value, "\u00E9\u304Ca");
    // The label changes its colour to show that something was refused.
    EXPECT_NE(field->label->color, field->textColor) << "what didn't fit went without a sign";
    Input::Type("c");
    Frames(1);
    Input::SetKey(Key::Backspace, true);
    Frames(1);
    // The c was refused as well, so it is the a that gets deleted.
    EXPECT_EQ(field->value, "\u00E9\u304C");
}

TEST_F(WidgetTest, FullFieldsKeepWhatStandsThere) {
    const Ref<InputField> field = Touchable("field", {}, 200)->Host().Add<InputField>();
    field->label = Add<Label>("text", {}, 200, 40);
    field->characterLimit = 5;
    field->SetValue("abcd");
    Tap({0, 0});
    field->caret = 2;
    Input::Type("XYZ");
    Frames(1);
    // There was room for one, so X goes in at the caret and YZ are dropped, rather than the cd
    // behind it.
    EXPECT_EQ(field->value, "abXcd");
    EXPECT_EQ(field->caret, 3);
    field->cutsEnd = true;
    Input::Type("Y");
    Frames(1);
    // With cutsEnd the typed letter goes in even when the field is full, and the last one, d,
    // falls off.
    EXPECT_EQ(field->value, "abXYc");
    field->cutsEnd = false;
    field->value = "longer than allowed, as a template may bring it";
    field->caret = 1;
    Input::Type(std::string(100'000, 'Z'));  // at once, however much it is
    Frames(1);
    // Set directly, the value got past the limit. What stands behind the caret has first claim to
    // the five places, so neither the l before it nor a single Z remains.
    EXPECT_EQ(field->value, "onger");
}

TEST_F(WidgetTest, FieldsTakeWhatWasCopied) {
    ASSERT_TRUE(Screen::Open({.title = "test", .width = 160, .height = 90, .hidden = true}));
    const Ref<InputField> field = Touchable("field", {}, 200)->Host().Add<InputField>();
    field->label = Add<Label>("text", {}, 200, 40);
    const auto press = [](Key key) {
        Input::SetKey(key, true);
        Frames(1);
    };
    Screen::SetClipboard(" AB\nCD \n");
    Tap({0, 0});
    press(Key::Paste);
    // Line breaks and the blanks at both ends are taken out on pasting.
    EXPECT_EQ(field->value, "ABCD");
    press(Key::SelectAll);
    press(Key::Cut);
    EXPECT_EQ(field->value, "");
    EXPECT_EQ(Screen::Clipboard(), "ABCD");
    field->password = true;
    Input::Type("secret");
    press(Key::SelectAll);
    press(Key::Copy);
    // The clipboard still holds what was cut before, as a password isn't copied.
    EXPECT_EQ(Screen::Clipboard(), "ABCD") << "a password got out";
    Screen::Close();
}

TEST_F(WidgetTest, TouchingElsewhereEndsTheTyping) {
    ASSERT_TRUE(Screen::Open({.title = "test", .width = 160, .height = 90, .hidden = true}));
    const Ref<InputField> field = Touchable("field", {}, 200)->Host().Add<InputField>();
    field->label = Add<Label>("text", {}, 200, 40);
    Tap({0, 0});
    Frames(1);
    // Text that an input method is still composing, and which isn't part of the value yet.
    Input::Compose("か");
    Tap({300, 300});
    EXPECT_FALSE(field->IsSelected());
    EXPECT_EQ(Input::Composing(), "");
    // Ending the typing takes over the composed text instead of dropping it, and clears it in
    // Input.
    EXPECT_EQ(field->value, "か") << "it stood there";
    Screen::Close();
}

TEST_F(WidgetTest, WhatATemplateLeavesOpenIsMade) {
    // Has to be in place before Instantiate(). It is taken out again afterwards, so that later
    // templates are made without it.
    InstallTemplateFinisher();
    const Ref<SceneObject> screen = Instantiate(
        ReadTemplate("Screen", R"({"Listener": {"Moons": ["Moon"]}, "children": [{"name": "Moon", "Sprite": {}}]})"),
        root);
    SetTemplateFinisher(nullptr);
    // Made by the finisher, with the part of the member's name behind the underscore as its text.
    EXPECT_EQ(screen->Get<Listener>()->Label_Title->text, "Title");
    EXPECT_EQ(screen->Get<Listener>()->Stars.Count(), 2);
    // The template names one moon itself, and it stays at one in spite of the count of 2; Stars
    // were left open and are filled up.
    EXPECT_EQ(screen->Get<Listener>()->Moons.Count(), 1);
    // A button named after the method, which a tap on it then calls.
    const Ref<SceneObject> button = screen->FindBelow("OnClickYes");
    ASSERT_TRUE(button);
    // Back from the world to units, as Tap() multiplies by the factor again.
    const Vec3 at = button->WorldPosition() * (1 / View::kWorldPerUnit);
    Tap(at.XY());
    EXPECT_EQ(g_Heard, "yes ");
}
