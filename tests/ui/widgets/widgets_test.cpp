/*
 * Widgets are driven here without a window: each test makes one from a line of template or adds it
 * to an empty object, calls it as a finger or a screen would, lets the world run for a while and
 * looks at what it shows or reports. Time passes only through World::Frame, in steps of 0.02
 * seconds, so the expected figures follow from counting frames. All objects live in one world,
 * which the fixture supplies with sound before a test and empties after it.
 */
#include <gmock/gmock.h>

#include "app/services/sound.h"
#include "engine/object/template.h"
#include "engine/object/world.h"
#include "ui/anim/move.h"
#include "ui/widgets/buttons.h"
#include "ui/widgets/counters.h"
#include "ui/widgets/fitting.h"
#include "ui/widgets/movie.h"
#include "ui/widgets/name_checker.h"
#include "ui/widgets/paginator.h"
#include "ui/widgets/slides.h"

namespace zel {
namespace {

using testing::ElementsAre;

class WidgetTest : public testing::Test {
  protected:
    WidgetTest() { SceneObject::New("Sound")->Add<SysSound>(); }
    ~WidgetTest() override { World::Clear(); }

    static void Run(float seconds) {
        // Rounds up to whole frames: 0.05 seconds take three, starting at 0, 0.02 and 0.04.
        for (float time = 0; time < seconds; time += 0.02f) World::Frame(0.02f);
    }
    // The object of a template in one line.
    static Ref<SceneObject> Make(const char* json) { return Instantiate(ReadTemplate("test", json)); }
};

TEST_F(WidgetTest, CountersAddUpToWhereTheyAreGoing) {
    const auto counter = Make(R"({"children":[{"name":"N","Label":{}}],"CmnUICounterLabel":{"_Label_Value":"N"}})")
                             ->Get<CmnUICounterLabel>();
    counter->SetValue(100);
    int ends = 0;
    counter->_Callback_End = [&] { ++ends; };
    counter->StartAddCount(50);
    Run(0.2f);
    // The second 50 is added to the goal of 150, not to the figure shown at that moment, while the
    // counting goes on from what is shown. Hence a start above 100 and an end at 200.
    counter->StartAddCount(50);
    EXPECT_GT(counter->_StartValue, 100);
    Run(1);
    EXPECT_EQ(counter->_Label_Value->text, "200");
    // The first count was overtaken by the second and reports no end of its own.
    EXPECT_EQ(ends, 1);
    counter->_NotMinus = true;
    counter->StartCount(10, -5);
    // Setting a value breaks off the count that has just begun, so its end isn't reported either;
    // with _NotMinus the -3 is shown as 0.
    counter->SetValue(-3, true);
    Run(1);
    EXPECT_EQ(counter->_Label_Value->text, "0");
    EXPECT_EQ(ends, 1);
}

TEST_F(WidgetTest, PagesAreCutFromEitherEnd) {
    const auto pages = SceneObject::New()->Add<CmnUIPaginator>();
    const auto numbers = std::make_shared<List<int>>();
    for (int i = 0; i < 25; ++i) numbers->push_back(i);
    std::vector<int> told;
    pages->SetCallback([&](int page) { told.push_back(page); });
    // 25 numbers in tens make three pages. The callback is already set, yet Setup doesn't call it:
    // the list below holds the two calls of SetPage alone.
    pages->Setup<int>(numbers, 10);
    // Pages count from 1, and a number outside is brought to the nearest page: 9 becomes 3 and -2
    // becomes 1. The callback gets the page that came of it.
    EXPECT_EQ(pages->SetPage(9), 3);
    EXPECT_THAT(pages->GetList<int>(), ElementsAre(20, 21, 22, 23, 24));
    // The same third page counted from the end: 24 to 15, 14 to 5, then the five that are left.
    EXPECT_THAT(pages->GetList<int>(false), ElementsAre(4, 3, 2, 1, 0));
    EXPECT_TRUE(pages->GetList<int>(true, [](int i) { return i < 5; }).empty());
    EXPECT_EQ(pages->SetPage(-2), 1);
    EXPECT_THAT(told, ElementsAre(3, 1));
}

TEST_F(WidgetTest, AWindowIsNoTallerThanItsRows) {
    const auto window = Make(R"({"Panel":{},"Widget":{"width":400,"height":600},"children":[
        {"name":"Above","at":[0,280]},{"name":"Below","at":[0,-260]},
        {"template":"Prefab/UI/Parts/List","name":"List","fits":true,"width":300,"height":408,"gap":0,"children":[
            {"name":"Row","Widget":{"width":200,"height":92}}]}]})");
    const Ref<RowList> list = window->GetBelow<RowList>(true);
    // Gives the height of the window and the places of what lies above and below the list, after
    // some frames in which the new number of rows takes effect.
    const auto shape = [&](int rows) {
        list->Show(rows, [](SceneObject&, int) {});
        Run(0.1f);
        return std::array{static_cast<float>(window->Get<Widget>()->height), window->FindBelow("Above")->Position().y,
                          window->FindBelow("Below")->Position().y};
    };
    EXPECT_EQ(shape(20), (std::array{600.f, 280.f, -260.f}));
    // The window loses 200 of its height, and both neighbours move in by half of that: 280 - 100 =
    // 180 and -260 + 100 = -160.
    EXPECT_EQ(shape(2), (std::array{400.f, 180.f, -160.f}));
    EXPECT_EQ(shape(0), (std::array{350.f, 155.f, -135.f}));  // there is room to say why
    // Back to the first figures exactly, so shrinking is reckoned from the original shape and
    // doesn't add up.
    EXPECT_EQ(shape(20), (std::array{600.f, 280.f, -260.f}));
}

TEST_F(WidgetTest, ALongPressFiresAtItsPaceAndTellsWhenItEnds) {
    const auto press = SceneObject::New()->Add<CmnUIEventLongPress>();
    int calls = 0, outs = 0;
    press->_CallBacks.Add(Handler([&] { ++calls; }));
    press->_OutCallBacks.Add(Handler([&] { ++outs; }));
    press->_PressInterval = 0.05f;
    press->_EventLoop = true;
    World::Frame(0.02f);
    press->OnPress(true);
    // Nine frames are 0.18 seconds. The interval of 0.05 is first passed in the third frame, at
    // 0.06.
    for (int i = 0; i < 9; ++i) World::Frame(0.02f);
    EXPECT_EQ(calls, 3);  // every third frame
    press->OnPress(false);
    press->_EventLoop = false;
    press->OnPress(true);
    // The finger leaves before the interval is over: no call, but the end is told, as it was for
    // the release above. That makes two.
    press->OnDragOut();
    Run(0.2f);
    EXPECT_EQ(calls, 3);
    EXPECT_EQ(outs, 2);
}

TEST_F(WidgetTest, ABannerGoesRoundAndADragEndsOnASlide) {
    const Ref<SceneObject> root = Make(R"({"children":[
        {"name":"View","Panel":{"clips":true,"clipSize":[100,50]},"ScrollView":{"direction":"Horizontal"},"children":[
            {"name":"Grid","Grid":{"cellWidth":100},"children":[
                {"name":"1","Shade":{}},{"name":"2","Shade":{}},{"name":"3","Shade":{}}]}]}],
        "UISlideBanner":{"m_ScrollView":"View","m_Grid":"Grid","m_Delay":1}})");
    const auto banner = root->Get<UISlideBanner>();
    std::vector<int> ends;
    banner->m_OnScrollEnd = [&](int index) { ends.push_back(index); };
    World::Frame(0.02f);
    banner->SlideStart();
    banner->ResetPosition();
    // Each round is one second of waiting and a short slide. Three fit into 4.4 seconds, and the
    // third leads from the last slide back to the first.
    Run(4.4f);
    EXPECT_THAT(ends, ElementsAre(1, 2, 0));
    // From 0 back to 2, round the end. If the second click counted as well, it would end at 1.
    banner->OnClickPrev();
    banner->OnClickPrev();  // not while it moves
    Run(0.4f);
    EXPECT_EQ(banner->CurrentIndex(), 2);

    banner->OnDragStart();
    // Slides are 100 wide, so -170 is nearest to -200, the place of slide 2; -140 further down is
    // nearest to -100, slide 1.
    banner->m_ScrollPanel->Host().SetPosition({-170, 0, 0});
    banner->OnDrag();
    banner->OnDragEnd();
    Run(0.4f);
    EXPECT_EQ(banner->CurrentIndex(), 2);
    banner->OnDragStart();
    banner->m_ScrollPanel->Host().SetPosition({-140, 0, 0});
    // No OnDragEnd follows: the banner settles on a slide even while the finger stays.
    banner->OnDrag();
    Run(0.4f);
    EXPECT_EQ(banner->CurrentIndex(), 1);

    // A finger that stays after the slide has gone on throws nothing.
    banner->ResetPosition();
    // Without this the banner might go on by itself and hide what the drag did.
    banner->m_AutoSlide = false;
    banner->m_ScrollView->BeginDrag();
    // 80 of 100 is nearest to slide 1. It settles there during the wait, and letting go afterwards
    // must leave it at exactly -100.
    banner->m_ScrollView->Drag({-80, 0});
    Run(0.4f);
    banner->m_ScrollView->EndDrag();
    Run(0.4f);
    EXPECT_EQ(banner->m_ScrollPanel->Host().Position(), (Vec3{-100, 0, 0}));
}

TEST_F(WidgetTest, AnimationsStartAgainAsIfForTheFirstTime) {
    const Ref<SceneObject> object = Make(
        R"({"name":"A","AnimRoller":{"_Trans_Own":"A","_Roll_End":[0,0,360],"_EaseDuration":0.2,"_Ease":"Linear"}})");
    const auto roller = object->Get<AnimRoller>();
    int ends = 0;
    for (int round = 0; round < 2; ++round) {
        roller->StartAnim();
        Run(0.1f);
        // Begins again from the start. The 0.1 and 0.14 seconds together exceed the 0.2 of the
        // turn, so if the first start still counted, it would be over at the checks below.
        roller->StartAnim();  // while it plays
        roller->EndCallback = [&] { ++ends; };
        Run(0.14f);
        EXPECT_GT(object->Rotation().z, 0);
        EXPECT_LT(object->Rotation().z, 360);
        EXPECT_EQ(ends, round);
        // Now 0.34 seconds since the restart: the end is told, once a round. The second round
        // starts from an object that has already been turned.
        Run(0.2f);
        EXPECT_EQ(ends, round + 1);
    }
}

TEST_F(WidgetTest, SwitchersShowOne) {
    const auto switcher =
        Make(R"({"children":[{"name":"A"},{"name":"B"},{"name":"C"}],"UIObjectSwitcher":{"m_Objects":["A","B","C"]}})")
            ->Get<UIObjectSwitcher>();
    const auto shown = [&] {
        std::string names;
        for (const auto& object : switcher->m_Objects)
            if (object->ActiveSelf()) names += object->Name();
        return names;
    };
    switcher->SetDisp(1);
    EXPECT_EQ(shown(), "B");
    // An index that no object has hides them all.
    switcher->SetDisp(5);
    EXPECT_EQ(shown(), "");
}

TEST_F(WidgetTest, NamesAreCheckedWhileTheyAreTyped) {
    const auto checker = Make(R"({"InputField":{"label":"T"},"UIInputNameChecker":{"Label_Error":"E"},"children":[
            {"name":"T","Label":{}},{"name":"E","Label":{}}]})")
                             ->Get<UIInputNameChecker>();
    const struct {
        const char* name;
        bool valid;
    } cases[] = {{"Ann_7", true}, {"ひらがな漢字", true}, {"two words", false}, {"wow!", false},
                 {"★", false},    {"line\nbreak", true},  {"😀", false}};
    for (const auto& each : cases) {
        checker->Input_Text->SetValue(each.name);
        // The checker looks at the field during a frame, so the text has to be set before it.
        World::Frame(0.02f);
        EXPECT_EQ(checker->CheckValid(), each.valid) << each.name;
        // The error is shown exactly when the name isn't valid.
        EXPECT_EQ(checker->Label_Error->text.empty(), each.valid) << each.name;
    }
    // Takes out what isn't allowed, here the space and the exclamation mark, and keeps the rest in
    // order.
    EXPECT_EQ(UIInputNameChecker::CheckText("アン 7番!"), "アン7番");
}

TEST_F(WidgetTest, AFilmThatNobodyDrewEndsWithAnError) {
    const auto movie = Make(R"({"MovieManager":{"m_Player":"P","m_Root_Render":"R","m_SkipButton":"S"},"children":[
        {"name":"P","VideoPlayer":{}},{"name":"R"},{"name":"S"}]})")
                           ->Get<MovieManager>();
    movie->SetMovieUrl("none.mp4");
    movie->Prepare();
    // There is no such film, so it doesn't start. It still has to count as ended, or whoever waits
    // for the end would wait for good; IsError tells the difference.
    EXPECT_FALSE(movie->Play());
    Run(0.1f);
    EXPECT_TRUE(movie->IsEnd());
    EXPECT_TRUE(movie->IsError());
}

}  // namespace
}  // namespace zel
