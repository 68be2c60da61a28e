// What the header tells of points that refill.
#include <gtest/gtest.h>

#include "app/frame/app.h"
#include "engine/object/template.h"
#include "engine/object/world.h"
#include "engine/widget/label.h"
#include "ui/common/resource_headers.h"

namespace zel {
namespace {

// The header reads the time from SysApp, so that has to exist first.
TEST(Header, PointsComeBackOneByOne) {
    SceneObject::New("App")->Add<SysApp>();
    const Ref<SceneObject> header = Instantiate(ReadTemplate("test", R"({"UIUserAPHeader": {}, "children": [
        {"name": "Label_Value", "Label": {}}, {"name": "Label_Time", "Label": {}}, {"name": "Label_Full", "Label": {}}]})"));
    const auto points = header->Get<UIUserAPHeader>();
    // A point takes 1200 seconds. Of 2400.5 the whole 2400 count: two points are missing, which
    // gives 98, the next comes in 20:00 and the last in 40:00. Half seconds keep the moment
    // between setting and reading from changing a figure. Points over the limit are added, in
    // yellow, once the rest is full: 100 + 3 = 103, but 99 with 1199.5 seconds left.
    const struct {
        double seconds;  // until they are full
        int over;
        const char *value, *time, *full;
        bool yellow;
    } kCases[] = {
        {-5, 3, "103", "MAX", "--:--", true},       {-5, 0, "100", "MAX", "--:--", false},
        {2400.5, 0, "98", "20:00", "40:00", false}, {1199.5, 3, "99", "19:59", "19:59", false},
        {1.5, 0, "99", "0:01", "0:01", false},
    };
    for (const auto& each : kCases) {
        points->SetHealTime(Sys::App()->GetExternalDateTime().AddSeconds(each.seconds), each.over, 100);
        EXPECT_EQ(points->Label_Value->text, each.value);
        EXPECT_EQ(points->Label_Time->text, each.time) << each.seconds;
        EXPECT_EQ(points->Label_Full->text, each.full) << each.seconds;
        EXPECT_EQ(points->Label_Value->color == Color::Hex(0xffff00), each.yellow);
    }
    // The last one comes while it is shown.
    for (int i = 0; i < 120; ++i) World::Frame(1 / 60.f);
    EXPECT_EQ(points->Label_Time->text, "MAX");
    World::Clear();
}

}  // namespace
}  // namespace zel
