/*
 * Drives tweens with World::Frame and checks the values they write and the order in which their
 * handlers are called. The handlers add letters to one text, heard, so both order and number can
 * be read from it. Much of this is about handles and handlers that outlive something: a tween that
 * has ended, an owner that was destroyed, or a handler that ends the tween calling it.
 */
#include <gmock/gmock.h>

#include "engine/base/log.h"
#include "engine/motion/tween.h"
#include "engine/object/world.h"

using namespace zel;

namespace {
struct TweenTest : testing::Test {
    ~TweenTest() override { World::Clear(); }
    Ref<SceneObject> object = SceneObject::New("object");
    float value = 0;
    std::string heard;
    // The tween reads and writes the fixture's value through this, while object is its owner.
    Tween Move(float end, float duration) {
        return Tween::To(
            object, [this] { return value; }, [this](float v) { value = v; }, end, duration);
    }
    static void Steps(int count) {
        while (count--) World::Frame(1 / 60.f);
    }
};
}  // namespace

TEST_F(TweenTest, MovesFromWhereTheValueStandsAndTellsItsEndOnce) {
    Tween tween = Move(10, 0.1f).Delay(0.05f).OnComplete([&] { heard += "c"; }).OnKill([&] { heard += "k"; });
    // Set after the tween was made but before its delay is over. It has to begin from 5, so
    // halfway to 10 is 7.5.
    value = 5;
    Steps(3);
    EXPECT_FLOAT_EQ(value, 5);
    Steps(3);
    EXPECT_NEAR(value, 7.5f, 0.01f);
    Steps(4);
    EXPECT_FLOAT_EQ(value, 10);
    EXPECT_EQ(heard, "ck");
    EXPECT_FALSE(tween.IsActive());
    // Ending it once more must neither move the value nor call a handler again.
    tween.Kill(true);
    EXPECT_EQ(heard, "ck");
}

TEST_F(TweenTest, ACompletionMayStartTheNextOnTheSameHandle) {
    Tween field;
    const auto start = [&](float end) {
        field.Kill();
        field = Move(end, 0.05f).OnKill([&] { field = nullptr; });
    };
    start(1);
    // Here the first tween's completion calls start, whose Kill runs the old OnKill and clears the
    // field before the new tween is stored. If OnKill ran a second time after the completion, it
    // would clear the new handle.
    field.OnComplete([&] { start(2); });
    Steps(4);
    EXPECT_TRUE(field.IsActive());
    Steps(4);
    EXPECT_FLOAT_EQ(value, 2);
    EXPECT_FALSE(field.IsActive());
}

TEST_F(TweenTest, LoopsYoyosAndKills) {
    Tween tween = Move(1, 0.1f).Loops(-1, LoopType::Yoyo).OnLoop([&] { heard += "l"; });
    // Nine steps are 0.15 seconds: once forth in 0.1 and half of the way back. Three more end the
    // second loop at 0.
    Steps(9);
    EXPECT_NEAR(value, 0.5f, 0.01f);
    Steps(3);
    EXPECT_NEAR(value, 0, 0.01f);
    EXPECT_EQ(heard, "ll");
    tween.Pause();
    Steps(3);
    EXPECT_NEAR(value, 0, 0.01f);
    // An endless tween can be completed too: the value jumps to its end, 1, wherever it stood.
    tween.Kill(true);
    EXPECT_FLOAT_EQ(value, 1);
}

TEST_F(TweenTest, EndsSilentlyWithItsObjectButNotWhileThatIsHidden) {
    Move(1, 0.2f).OnKill([&] { heard += "k"; });
    object->SetActive(false);
    // Six steps are half of the 0.2 seconds, so the value has passed 0.4 although the object is
    // hidden.
    Steps(6);
    EXPECT_GT(value, 0.4f);
    object->DestroyNow();
    Steps(2);
    EXPECT_EQ(heard, "");
    EXPECT_EQ(Tween::Count(), 0);
}

TEST_F(TweenTest, AGroupHoldsTogether) {
    float other = 0;
    const Tween members[] = {Move(1, 0.1f), Tween::To(
                                                object, [&] { return other; }, [&](float v) { other = v; }, 1.f, 0.2f)};
    Tween group = Tween::Together(object, members).OnComplete([&] { heard += "g"; });
    Steps(3);
    // Members of a group wait until the group itself is played.
    EXPECT_EQ(value, 0);
    group.Play();
    Steps(3);
    EXPECT_GT(other, 0);
    // A copy of the handle controls the same tween, and pausing one member holds up the others as
    // well.
    Tween(members[0]).Pause();
    const float held = other;
    Steps(5);
    EXPECT_EQ(other, held);
    group.Play();
    Steps(12);
    EXPECT_EQ(heard, "g");
}

TEST_F(TweenTest, ItsHandlersMayEndIt) {
    // Captures that live on the heap, so that the sanitizers see a handler thrown away too early.
    const std::string mark(40, 'x');
    Tween tween;
    // Ends the tween from within its own handler and then reads the captured mark, which must
    // still exist by then.
    const auto ends = [&, mark] {
        tween.Kill();
        heard += mark[0];
    };
    const auto run = [&](int steps) {
        Steps(steps);
        EXPECT_FALSE(tween.IsActive());
        // Hands over what was heard and empties it for the next case.
        return std::exchange(heard, {});
    };
    tween = Tween::To(
        object, [] { return 0.f; }, [ends](float) { ends(); }, 1.f, 1);
    tween.OnKill([&] { heard += "k"; }).OnUpdate([&] { heard += "u"; });
    // Kill calls OnKill at once, so "k" comes before "x". No update follows, because the setter
    // has already ended the tween.
    EXPECT_EQ(run(3), "kx");
    tween = Move(1, 0).OnUpdate(ends).OnComplete([&] { heard += "c"; });
    EXPECT_EQ(run(3), "x");
    tween = Move(1, 0).OnLoop(ends).OnComplete([&] { heard += "c"; });
    EXPECT_EQ(run(3), "x");
    // Replaces itself while it runs. The old handler still finishes, and the OnKill set here is
    // the one called afterwards.
    tween = Move(1, 0).OnComplete([&, mark] {
        tween.OnComplete(nullptr).OnKill([&] { heard += "new"; });
        heard += mark[0];
    });
    EXPECT_EQ(run(3), "xnew");
}

TEST_F(TweenTest, NobodyHearsOfATweenWhoseOwnerIsGone) {
    const Ref<SceneObject> other = SceneObject::New("other");
    Tween owned = Move(1, 1).OnKill([&] { heard += "k"; });
    // It moves the other object but is tied to this one, and so must end with it.
    Tween tied = Tween::Position(other, {9, 0, 0}, 1).EndWith(object).OnKill([&] { heard += "k"; });
    Tween waiting = Tween::Position(other, {0, 9, 0}, 1);
    Tween::Together(object, {&waiting, 1});
    Steps(2);
    const float x = other->Position().x;
    EXPECT_GT(x, 0);
    // Afterwards the other object must stand still, neither carried on by these tweens nor moved
    // to their ends by Kill(true).
    object->DestroyNow();
    for (Tween tween : {owned, tied}) {
        EXPECT_FALSE(tween.IsActive());
        tween.Kill(true);
    }
    Steps(2);
    EXPECT_EQ(other->Position(), (Vec3{x, 0, 0}));
    EXPECT_EQ(heard, "");
    EXPECT_FALSE(waiting.IsActive()) << "a group takes its members along";
}

TEST_F(TweenTest, AFailingHandlerCostsItsOwnCallOnly) {
    std::string log;
    SetLogSink([&](LogLevel, std::string_view line) { log += line; });
    // The handler throws at each update. The error goes to the log, and the tween still runs on to
    // its completion.
    Move(1, 0.02f).OnUpdate([] { throw Error("no such widget"); }).OnComplete([&] { heard += "c"; });
    Steps(3);
    // The sink refers to the local text and has to be taken away before that is gone.
    SetLogSink({});
    EXPECT_EQ(heard, "c");
    EXPECT_THAT(log, testing::HasSubstr("no such widget"));
}

TEST(Ease, AllBeginAtZeroAndEndAtOne) {
    // Goes through the table of names, so an ease added there is checked as well.
    for (const EnumNames::Entry& entry : NamesOf(Ease()).Entries()) {
        const Ease ease = static_cast<Ease>(entry.value);
        EXPECT_NEAR(Eased(ease, 0), 0, 1e-3) << entry.name;
        EXPECT_NEAR(Eased(ease, 1), 1, 1e-3) << entry.name;
    }
    // Fixes the number itself: an ease put in before this one would shift it.
    EXPECT_EQ(static_cast<int>(Ease::InBack), 26);
    EXPECT_NEAR(Eased(Ease::OutQuad, 0.5f), 0.75f, 1e-5);
    EXPECT_GT(Eased(Ease::OutBack, 0.7f), 1);
    // At 0.5 the curve is in its second bounce: 7.5625 * (0.5 - 1.5 / 2.75)^2 + 0.75 = 0.765625.
    EXPECT_NEAR(Eased(Ease::OutBounce, 0.5f), 0.765625f, 1e-3);
}
