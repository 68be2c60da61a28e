/*
 * Checks how scene objects, their components, routines, templates and scenes behave from frame to
 * frame. Probe components write one mark per hook or routine step into a shared string, and the
 * tests compare that string with the order they expect. Some marks come at once from a call such
 * as SetActive, others only when the world runs a frame. The world is shared by the whole program,
 * so the fixture clears it before and after each test. The last tests need no world: one scans the
 * source tree for a mistake in coroutines, one checks the random source.
 */
#include <gtest/gtest.h>
#include <unistd.h>

#include <filesystem>
#include <fstream>
#include <sstream>

#include "engine/base/assets.h"
#include "engine/base/log.h"
#include "engine/object/clock.h"
#include "engine/object/random.h"
#include "engine/object/template.h"
#include "engine/object/world.h"
#include "engine/record/fields.h"

using namespace zel;

namespace {

// Hooks write C for create, + for enable, S for start, f for frame, - for disable and D for
// destroy. Routines add small letters, "~" and "!".
std::string g_Calls;

class Probe : public Component {
    COMPONENT(Probe, Component)
    std::string text;
    Ref<SceneObject> target;
    List<Ref<Probe>> others;
    int clicks = 0;
    void OnClick(int by) { clicks += by; }
    // target is empty unless a test or template sets it, and using an empty reference throws. That
    // makes this a handy failing call.
    void Fail() { target->SetActive(false); }
    // Its mark shows that the variables of a routine are destroyed even when the routine never
    // runs to its end.
    struct Local {
        ~Local() { g_Calls += "~"; }
    };
    // Switches off its own host while it is running, which ends it at the next wait, so "!" must
    // not appear.
    Routine HideHost() {
        const Local local;
        Host().SetActive(false);
        co_await NextFrame();
        g_Calls += "!";
    }
    Routine Follow(Routine other) {
        co_await other;
        g_Calls += text;
    }
    // Shows waiting for a frame, for another routine and, through Inner, for time. The marks run
    // from a to e in order.
    Routine Walk() {
        g_Calls += "a";
        co_await NextFrame();
        g_Calls += "b";
        co_await Inner();
        g_Calls += "e";
    }
    Routine Inner() {
        g_Calls += "c";
        co_await Seconds(0.05f);
        g_Calls += "d";
    }
    using Component::Rest, Component::Stir;

  protected:
    void OnCreate() override { g_Calls += "C"; }
    void OnStart() override { g_Calls += "S"; }
    void OnFrame() override { g_Calls += "f"; }
    void OnEnable() override { g_Calls += "+"; }
    void OnDisable() override { g_Calls += "-"; }
    void OnDestroy() override { g_Calls += "D"; }
};
// Names listed here can be set from a template, and OnClick can be called by name through Send.
FIELDS(Probe, text, target, others, clicks, OnClick)

class Quiet : public Probe {
    COMPONENT(Quiet, Probe)
  protected:
    void OnFrame() override { throw Error("on purpose"); }
};
FIELDS(Quiet)

class Stubborn : public Probe {
    COMPONENT(Stubborn, Probe)
  protected:
    // Tries to bring its host back in the middle of being destroyed.
    void OnDestroy() override { Host().SetActive(true); }
};
FIELDS(Stubborn)

class ObjectTest : public testing::Test {
  protected:
    ObjectTest() {
        // Clearing the world may still call hooks of objects left over, so the trace is emptied
        // after it.
        World::Clear();
        g_Calls.clear();
        SetLogSink([this](LogLevel, std::string_view text) { log += std::string(text) + "\n"; });
    }
    ~ObjectTest() override {
        // The sink refers to this fixture's log, so it has to go before the fixture does.
        SetLogSink(nullptr);
        World::Clear();
    }
    // Runs frames of 1/60 second and returns what they alone wrote. Marks from before the call are
    // thrown away, so a "-" written by SetEnabled(false) just before does not show.
    static std::string Frames(int count) {
        g_Calls.clear();
        while (count--) World::Frame(1 / 60.f);
        return g_Calls;
    }
    std::string log;
};

}  // namespace

TEST_F(ObjectTest, HooksFollowTheSwitches) {
    const Ref<SceneObject> parent = SceneObject::New("parent");
    parent->SetActive(false);
    // Under a parent that is switched off no hook runs yet, not even OnCreate. Both C and + come
    // when the parent is switched on.
    const Ref<Probe> probe = SceneObject::New("child", parent)->Add<Probe>();
    EXPECT_EQ(g_Calls, "");
    parent->SetActive(true);
    EXPECT_EQ(g_Calls, "C+");
    // OnStart waits for the first frame and comes before OnFrame, once.
    EXPECT_EQ(Frames(2), "Sff");
    probe->SetEnabled(false);
    EXPECT_EQ(Frames(1), "");
    EXPECT_EQ(World::FindComponent<Probe>(), probe);
    probe->SetEnabled(true);
    EXPECT_EQ(Frames(1), "f");
    // Rest stops OnFrame while the component stays enabled, and Stir resumes it. Switching the
    // component off and on also ends the rest, as the steps below show.
    probe->Rest();
    EXPECT_EQ(Frames(2), "");
    probe->Stir();
    EXPECT_EQ(Frames(2), "ff");
    probe->Rest();
    probe->SetEnabled(false);
    probe->SetEnabled(true);
    EXPECT_EQ(Frames(1), "f");
    // Destroy takes effect in the next frame, which still calls OnFrame first. Until then
    // references stay valid; afterwards they test false, and using one throws.
    parent->Destroy();
    EXPECT_TRUE(probe);
    EXPECT_EQ(Frames(1), "f-D");
    EXPECT_FALSE(probe);
    EXPECT_FALSE(parent);
    EXPECT_THROW(probe->OnClick(1), Error);
}

TEST_F(ObjectTest, WhoeverComesInAFrameIsReadyBeforeItIsDrawn) {
    const Ref<Probe> first = SceneObject::New("first")->Add<Probe>();
    first->Later(0, [] { SceneObject::New("second")->Add<Probe>(); });
    // "second" is made by a delayed call after the OnFrame of "first". It is still created,
    // enabled and started within this frame, but its own OnFrame waits for the next.
    EXPECT_EQ(Frames(1), "SfC+S");
    EXPECT_EQ(Frames(1), "ff");
}

TEST_F(ObjectTest, AFailingCallCostsThatCallOnly) {
    SceneObject::New("bad")->Add<Quiet>();
    const Ref<Probe> good = SceneObject::New("good")->Add<Probe>();
    good->Later(0, &Probe::Fail);
    // Both start, then OnFrame of the one throws and the other still gets its own.
    EXPECT_EQ(Frames(1), "SSf");
    EXPECT_NE(log.find("Quiet on 'bad' failed in OnFrame: on purpose"), std::string::npos) << log;
    EXPECT_NE(log.find("Probe on 'good' failed in a delayed call: missing reference"), std::string::npos) << log;
}

TEST_F(ObjectTest, RoutinesWaitAndEndWithTheirObject) {
    const Ref<Probe> probe = SceneObject::New("probe")->Add<Probe>();
    // Disabling the component stops its OnFrame but not its routines. Switching off the host,
    // further down, does end them.
    probe->SetEnabled(false);
    g_Calls.clear();
    Routine walk = probe->Walk();
    // A routine runs at once up to its first wait, without a frame in between.
    EXPECT_EQ(g_Calls, "a");
    EXPECT_EQ(Frames(1), "bc");
    // Four frames are 0.067 seconds, enough for the 0.05 of Inner. Walk goes on in the same frame
    // in which Inner ends.
    EXPECT_EQ(Frames(4), "de");
    EXPECT_TRUE(walk.Done());
    walk = probe->Walk();
    probe->Host().SetActive(false);
    EXPECT_TRUE(walk.Done());
    EXPECT_EQ(Frames(5), "");
}

TEST_F(ObjectTest, RoutinesThatEndEarlyLeaveNothingBehind) {
    const Ref<Probe> probe = SceneObject::New("probe")->Add<Probe>();
    g_Calls.clear();
    const Routine hidden = probe->HideHost();
    EXPECT_TRUE(hidden.Done());
    // The routine counts as done at once, but its variables are destroyed only in the next frame,
    // since its own code was still running when it was ended.
    EXPECT_EQ(Frames(1), "~");

    // Several may wait for one; those whose component has gone meanwhile don't go on.
    const Ref<Probe> hiddenOne = SceneObject::New("hidden")->Add<Probe>();
    probe->text = "1";
    hiddenOne->text = "2";
    // HideHost left this host switched off. The component is then disabled so that no "f" gets
    // into the trace.
    probe->Host().SetActive(true);
    probe->SetEnabled(false);
    hiddenOne->Host().SetActive(false);
    const Routine inner = probe->Inner();
    probe->Follow(inner);
    probe->Follow(inner);
    hiddenOne->Follow(inner);
    hiddenOne->Host().DestroyNow();
    // Six frames are 0.1 seconds. Both waiters on the probe write their "1", and the destroyed one
    // writes no "2".
    EXPECT_EQ(Frames(6), "d11");
}

TEST_F(ObjectTest, TheDestroyedStayOut) {
    const Ref<Stubborn> stubborn = SceneObject::New("stubborn")->Add<Stubborn>();
    Frames(1);
    const Ref<SceneObject> object = &stubborn->Host();
    object->DestroyNow();
    // What comes too late for them goes nowhere, and so does not stand about in the scene.
    EXPECT_FALSE(SceneObject::New("late", object));
    EXPECT_FALSE(Instantiate(ReadTemplate("late", "{}"), object));
    Frames(1);
    // No "f" appears, so switching the host on in OnDestroy did not bring the component back.
    EXPECT_EQ(Frames(1), "");
}

TEST_F(ObjectTest, DelayedCallsReachHiddenObjectsAndStopWithTheClock) {
    const Ref<SceneObject> object = SceneObject::New("probe");
    const Ref<Probe> probe = object->Add<Probe>();
    probe->SetEnabled(false);
    int calls = 0;
    probe->Later(0.1f, [&] { ++calls; });
    object->SetActive(false);
    // With a scale of 0 a whole second of frames brings the call no nearer. The 10 frames after it
    // make 0.167 seconds, past the delay of 0.1.
    Clock::SetScale(0);
    Frames(60);
    EXPECT_EQ(calls, 0);
    Clock::SetScale(1);
    Frames(10);
    EXPECT_EQ(calls, 1);
    probe->Later(0.1f, &Probe::Fail);
    // A delayed member function is found again by its pointer, so nothing has to be kept to cancel
    // it.
    probe->CancelLater(&Probe::Fail);
    EXPECT_FALSE(probe->Waits());
}

TEST_F(ObjectTest, PlacementsFollowParents) {
    const Ref<SceneObject> parent = SceneObject::New("parent"), child = SceneObject::New("child", parent);
    parent->SetPosition({10, 0, 0});
    parent->SetRotation({0, 0, 90});
    parent->SetScale(2);
    child->SetPosition({1, 0, 0});
    // The child's (1, 0, 0) is scaled to (2, 0, 0), turned by 90 degrees to (0, 2, 0) and moved to
    // (10, 2, 0).
    EXPECT_NEAR(child->WorldPosition().x, 10, 1e-5);
    EXPECT_NEAR(child->WorldPosition().y, 2, 1e-5);
    // With true the object keeps its place in the world, so the parent's turn and scale go over
    // into its own values.
    child->SetParent(nullptr, true);
    EXPECT_NEAR(child->Position().y, 2, 1e-5);
    EXPECT_NEAR(child->Rotation().z, 90, 1e-4);
    EXPECT_NEAR(child->Scale().x, 2, 1e-5);
    // An object cannot be its own parent; the attempt is logged.
    parent->SetParent(parent);
    EXPECT_NE(log, "");

    const Ref<SceneObject> mirrored = SceneObject::New("mirrored");
    mirrored->SetScale({-2, 2, 1});
    // The negative x scale must survive the move below a turned and scaled parent: the world
    // directions of x and y stay -2 and 2.
    mirrored->SetParent(parent, true);
    EXPECT_NEAR(mirrored->ToWorld({1, 0, 0}).x, -2, 1e-5);
    EXPECT_NEAR(mirrored->ToWorld({0, 1, 0}).y, 2, 1e-5);
}

TEST_F(ObjectTest, TemplatesLinkTheirPartsAndCopiesTheirOwn) {
    const Ref<SceneObject> made = ReadTemplate("test", R"({
        "name": "Window", "at": [1, 2],
        "Probe": {"text": "hello", "target": "Title", "others": ["Body", "Body/Title"]},
        "children": [{"name": "Body", "Probe": {}, "children": [{"name": "Title", "active": false, "Probe": {"target": "Window"}}]}],
        "Nothing": {}
    })");
    ASSERT_TRUE(made);
    // An unknown component costs an entry in the log with its line, but the rest of the template
    // is still made.
    EXPECT_NE(log.find("test, line 5: there is no component Nothing"), std::string::npos) << log;
    EXPECT_EQ(g_Calls, "");
    const Ref<SceneObject> copy = Instantiate(made);
    // Reading the template ran no hooks; the copy does. Two pairs come from Window and Body, while
    // Title is inactive and its Probe stays silent.
    EXPECT_EQ(g_Calls, "C+C+");
    const Ref<Probe> probe = copy->Get<Probe>();
    EXPECT_EQ(probe->text, "hello");
    // References inside the copy lead to the copy's own parts and not back into the template.
    EXPECT_EQ(probe->target, copy->FindChild("Body/Title"));
    EXPECT_EQ(probe->others[1]->target, copy);
    EXPECT_TRUE(copy->Send("OnClick", {3}));
    EXPECT_EQ(probe->clicks, 3);
    // Instantiating a component gives the matching component of the copy, with its current values.
    EXPECT_EQ(Instantiate(probe)->clicks, 3);
    EXPECT_FALSE(ReadTemplate("broken", R"({"name": )"));
    made->SetAsLastSibling();
    EXPECT_EQ(made->SiblingIndex(), 0);
}

TEST_F(ObjectTest, ScenesComeAndGo) {
    const std::string before = AssetsRoot();
    // The process number keeps runs at the same time out of each other's folder.
    const auto folder = std::filesystem::temp_directory_path() / ("zelvane_scenes_" + std::to_string(getpid()));
    std::filesystem::create_directories(folder / "scenes");
    std::ofstream(folder / "scenes/One.json") << R"([{"name": "Screen", "tag": "Root"}, {"name": "One", "Probe": {}}])";
    std::ofstream(folder / "scenes/Two.json") << R"({"name": "Two"})";
    SetAssetsRoot(folder.string());

    // The change of scene waits for the next frame. Objects made until then belong to the old
    // scene, so "left" goes with it and "kept" stays because of Keep.
    World::LoadScene("One");
    SceneObject::New("kept")->Keep();
    SceneObject::New("left");
    EXPECT_EQ(Frames(1), "C+");
    EXPECT_EQ(World::ActiveScene(), "One");
    EXPECT_TRUE(World::FindTagged("Root"));
    EXPECT_FALSE(World::Find("left"));
    World::AddScene("Two");
    Frames(1);
    EXPECT_TRUE(World::Find("/Two"));
    EXPECT_EQ(World::ActiveScene(), "One");
    World::RemoveScene("Two");
    // There is no such scene, so the load fails and One stays.
    World::LoadScene("None");
    Frames(1);
    EXPECT_FALSE(World::Find("Two"));
    EXPECT_TRUE(World::Find("One"));

    const Ptr<SceneLoad> load = World::LoadSceneBehind("Two"), lost = World::LoadSceneBehind("None");
    Frames(3);
    // A load in the background stops at 0.9 until mayActivate is set. One goes on running
    // meanwhile and gets a last OnFrame before it is destroyed.
    EXPECT_FLOAT_EQ(load->progress, 0.9f);
    EXPECT_TRUE(lost->failed);
    EXPECT_TRUE(World::Find("One"));
    load->mayActivate = true;
    EXPECT_EQ(Frames(1), "f-D");
    EXPECT_EQ(World::ActiveScene(), "Two");
    EXPECT_TRUE(World::Find("kept"));

    SetAssetsRoot(before);
    std::filesystem::remove_all(folder);
}

// What stands between an opening bracket and the one that closes it.
std::string_view Enclosed(std::string_view text, std::size_t open) {
    const char opens = text[open], closes = opens == '(' ? ')' : '}';
    std::size_t end = open;
    // Counts nested pairs of the same kind, so for "if (a(b)) c" with open at 3 the depth goes 1,
    // 2, 1, 0 and the result is "a(b)". If the bracket is never closed, the rest of the text is
    // returned.
    for (int depth = 0; end < text.size(); ++end) {
        depth += text[end] == opens ? 1 : text[end] == closes ? -1 : 0;
        if (depth == 0) break;
    }
    return text.substr(open + 1, end - open - 1);
}

// A routine that waits in a condition and names nothing (routine.h tells why that is lost).
bool IsLost(std::string_view body) {
    // A single "const " or "auto" anywhere passes the whole body, so this is a rough search and
    // not a parser.
    if (body.find("const ") != body.npos || body.find("auto") != body.npos) return false;
    // Each word ends with its bracket, which is why at + word.size() - 1 is the place to open.
    for (const std::string_view word : {"if (", "while ("})
        for (std::size_t at = 0; (at = body.find(word, at)) != body.npos; ++at)
            if (Enclosed(body, at + word.size() - 1).find("co_await") != std::string_view::npos) return true;
    return false;
}

TEST(Routines, NoneWaitsInAConditionWithoutAVariable) {
    EXPECT_TRUE(IsLost("if (!co_await Confirm(why)) co_return; Part(row);"));
    EXPECT_FALSE(IsLost("if (const bool yes = co_await Confirm(why); !yes) co_return;"));
    int routines = 0;
    // The path is relative, so the test has to run in the folder that holds src.
    for (const auto& file : std::filesystem::recursive_directory_iterator("src")) {
        if (file.path().extension() != ".cpp" && file.path().extension() != ".h") continue;
        std::stringstream read;
        read << std::ifstream(file.path()).rdbuf();
        const std::string text = read.str();
        for (std::size_t at = 0; (at = text.find("Routine ", at)) != text.npos; ++at) {
            const std::size_t open = text.find('(', at), end = text.find_first_of(";{", at);
            // Skips what is not a definition: a ";" first means a declaration or a variable, and a
            // "{" before any "(" means something like a class body.
            if (open > end || end == text.npos || text[end] == ';') continue;
            const std::string_view body = Enclosed(text, end);
            if (body.find("co_await") == body.npos) continue;
            ++routines;
            EXPECT_FALSE(IsLost(body)) << file.path() << ": " << text.substr(at, open - at);
        }
    }
    // Guards against a scan that finds nothing and so passes without having checked anything.
    EXPECT_GT(routines, 100);
}

TEST(Random, SameSeedSameRunAndEmptyRangesCount) {
    RandomSource a(5), b(5);
    EXPECT_EQ(a.Range(3, 3), 3);
    // The empty range above gave 3 but still used up one number. Drawing one here puts both
    // sources level again, and the upper bound stays excluded: Range(-2, 2) gives -2 to 1.
    b.Next();
    for (int i = 0; i < 1000; ++i) {
        const int value = a.Range(-2, 2);
        EXPECT_EQ(value, b.Range(-2, 2));
        EXPECT_TRUE(value >= -2 && value < 2);
    }
}
