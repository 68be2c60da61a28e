// Whoever learns the game may give its window another shape meanwhile.
#include <gtest/gtest.h>

#include "engine/base/log.h"
#include "engine/draw/screen.h"
#include "engine/object/template.h"
#include "engine/object/world.h"
#include "engine/widget/finisher.h"
#include "engine/widget/touch.h"
#include "ui/common/bounds.h"
#include "ui/common/guide.h"

namespace zel {
namespace {

// A small hidden window with one button that hangs on its right edge, so each change of width
// moves the button and whatever points at it.
class GuideTest : public testing::Test {
  protected:
    void SetUp() override {
        InstallTemplateFinisher();
        ASSERT_TRUE(Screen::Open({.title = "test", .width = 160, .height = 90, .hidden = true}));
        const Ref<SceneObject> root = SceneObject::New("Root");
        root->SetScale(View::kWorldPerUnit);
        root->Add<SetCanvasBounds>();
        // The button lies 90 units left of the right anchor, which the test expects to be about 9
        // pixels from the edge.
        screen = Instantiate(ReadTemplate("test", R"({"Panel": {}, "children": [
            {"name": "Edges", "tag": "Anchors", "Anchors": {"m_AnchorL": "Left", "m_AnchorR": "Right"}, "children": [
                {"name": "Left"}, {"name": "Right", "children": [
                    {"name": "Button", "at": [-90, 300], "Widget": {"width": 120, "height": 80}, "TouchArea": {}}]}]}]})"),
                             root);
        button = screen->FindBelow("Button");
        Frames(2);
    }
    void TearDown() override {
        // The objects go before the window they are drawn in.
        World::Clear();
        Screen::Close();
        ForgetTemplates();
    }
    static void Frames(int count) {
        while (count--) World::Frame(1 / 60.f);
    }
    // In pixels of the window, the same measure that TouchCamera::Hit takes.
    static Vec2 MiddleOf(const SceneObject& object) { return View::ToPixel(object.WorldPosition()); }
    Ref<SceneObject> screen, button;
};

TEST_F(GuideTest, PointsAtTheButtonInEachShapeOfTheWindow) {
    const auto resize = [](int width) {
        Screen::Resize(width, 90);
        Frames(1);
    };
    // A button that is hidden meanwhile has its place when it comes back.
    button->Parent()->Parent()->SetActive(false);
    // The width changes while the anchors' object is switched off, so they can't follow at that
    // moment and have to catch up once they are shown.
    resize(200);
    button->Parent()->Parent()->SetActive(true);

    Guide& guide = Guide::Of(*screen->Get<Panel>());
    const SceneObject& mark = *guide.Host().FindChild("Mark");
    guide.AskFor(button);
    // Half a second, time for the mark to arrive. After each resize below it gets one frame to
    // follow.
    Frames(30);
    for (const int width : {200, 120, 144, 160}) {
        SCOPED_TRACE(width);
        resize(width);
        const Vec2 place = MiddleOf(*button);
        EXPECT_NEAR(place.x, width - 9, 1);
        EXPECT_NEAR((MiddleOf(mark) - place).Length(), 0, 0.1f);
        EXPECT_EQ(TouchCamera::Hit(place), button);
        // At ten units to a pixel the button is 12 pixels wide, so 10 pixels left of its middle is
        // outside it.
        EXPECT_NE(TouchCamera::Hit(place - Vec2{10, 0}), button) << "nothing else can be touched";
    }
    button->Get<TouchArea>()->SetEnabled(false);  // what doesn't answer isn't asked for any more
    Frames(2);
    // The guide is pointed at the button once more, so that it holds a target when the button is
    // destroyed.
    guide.SetDispTutorialAttention(button, false, false, true);
    button->Destroy();
    Frames(1);
    std::string log;
    // Gathers errors alone. The sink refers to the local string, so it is taken away again before
    // the string goes.
    SetLogSink([&](LogLevel level, std::string_view text) { log += level == LogLevel::Error ? text : ""; });
    // Moves the guide's target once more, now that there is none.
    resize(120);
    SetLogSink({});
    EXPECT_EQ(log, "") << "what was pointed at has gone";
}

}  // namespace
}  // namespace zel
