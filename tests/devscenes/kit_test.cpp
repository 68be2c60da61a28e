// Windows, their parts and lists, used by a finger.
#include <gtest/gtest.h>

#include "../onlooker.h"
#include "devscenes/kit.h"
#include "engine/base/log.h"
#include "engine/object/template.h"
#include "engine/record/fields.h"
#include "engine/widget/finisher.h"

namespace zel {

// Asks windows and routines for answers and writes down in its story what came back, so a test can
// read the order of events from one string.
class KitPlayer : public Component {
    COMPONENT(KitPlayer, Component)
    std::string story;

    // An empty answer means that the window was closed without a choice.
    Routine Choose() {
        const std::optional<int> row = co_await Open<KitWindow>(1000);
        story += row ? fmt::format("chose {} ", *row) : "went back ";
    }
    // The window is opened once and awaited again for each choice, so it has to stay open after an
    // answer. Only an empty answer ends the loop.
    Routine ChooseAgainAndAgain() {
        const auto list = Open<KitWindow>(20);
        while (const std::optional<int> row = co_await list) story += fmt::format("{} ", *row);
        story += "done ";
    }
    // Waits a frame before it answers or throws, so both reach the outer routine after it was
    // suspended.
    Reply<int> Number(bool fails) {
        co_await NextFrame();
        if (fails) throw std::runtime_error("on purpose");
        co_return 7;
    }
    // What the second call throws leaves this routine as well, so its last line is not reached.
    Routine Count() {
        story += fmt::format("{} ", co_await Number(false));
        co_await Number(true);
        story += "went on ";
    }
};
FIELDS(KitPlayer)

namespace {

class KitTest : public testing::Test, protected Onlooker {
  protected:
    KitTest() {
        // Only warnings and worse are kept, so a test can demand an empty log. The sink holds this
        // fixture, which is why the destructor has to take it away.
        SetLogSink([this](LogLevel level, std::string_view line) {
            if (level != LogLevel::Info) log += std::string(line) + "\n";
        });
        InstallTemplateFinisher();
        World::Clear();
        const Ref<SceneObject> root = SceneObject::New("Root");
        root->SetScale(View::kWorldPerUnit);
        root->Add<Panel>();
        root->Add<TouchCamera>();
        player = SceneObject::New("Player")->Add<KitPlayer>();
    }
    ~KitTest() override {
        // A finger still down is lifted and the input moved on, so no press reaches the next test.
        Input::Cancel();
        Input::NextFrame();
        World::Clear();
        SetLogSink(nullptr);
    }
    // The way is gone in ten equal steps with a frame's time after each, so the list sees a
    // movement and not a leap. It ends exactly at from + way.
    void Drag(Vec2 from, Vec2 way) {
        Input::Press(1, from);
        Pass(0.02f);
        for (int i = 1; i <= 10; ++i) {
            Input::Move(1, from + way * (static_cast<float>(i) / 10));
            Pass(0.02f);
        }
        Input::Release(1);
        Pass(0.02f);
    }
    void Choose(const std::string& words) {
        Touch(words);
        // Gives windows the time to open or close before the test looks at them.
        Pass(0.4f);
    }

    Ref<KitPlayer> player;
    std::string log;
};

TEST_F(KitTest, AWindowAnswers) {
    player->Choose();
    Pass(0.4f);
    Choose("品物 2");
    EXPECT_EQ(player->story, "chose 2 ");
    EXPECT_FALSE(World::FindComponent<KitWindow>());  // closed

    player->Choose();
    Pass(0.4f);
    World::FindComponent<KitWindow>()->OnClickClose();
    Pass(0.4f);
    EXPECT_EQ(player->story, "chose 2 went back ");

    // With whoever asked, the window goes.
    player->Choose();
    Pass(0.4f);
    // The asker is switched off while it waits: its window has to close, and nothing more may be
    // added to the story.
    player->Host().SetActive(false);
    Pass(0.4f);
    EXPECT_FALSE(World::FindComponent<KitWindow>());
    EXPECT_EQ(player->story, "chose 2 went back ");
    EXPECT_EQ(log, "");
}

TEST_F(KitTest, WindowsStandOnEachOtherAndCanBeAskedAgain) {
    player->ChooseAgainAndAgain();
    Pass(0.4f);
    Choose("品物 1");
    Choose("品物 3");
    EXPECT_EQ(player->story, "1 3 ");
    Choose("個数");
    ASSERT_TRUE(World::FindComponent<KitNumberWindow>());
    Choose("決定");
    EXPECT_FALSE(World::FindComponent<KitNumberWindow>());
    // The text has to begin with these words, so the choice made before the number window is still
    // displayed.
    EXPECT_EQ(World::FindComponent<KitWindow>()->Label_Chosen->text.find("品物"), 0u);
    World::FindComponent<KitWindow>()->OnClickClose();
    Pass(0.4f);
    EXPECT_EQ(player->story, "1 3 done ");
    EXPECT_EQ(log, "");
}

TEST_F(KitTest, ALongListScrollsFromItsButtonsAndKeepsItsPlace) {
    player->Choose();
    Pass(0.4f);
    const Ref<RowList> list = World::FindComponent<KitWindow>()->List_Things;
    // The list has hundreds of things, yet only the few rows near its window exist as objects.
    // RowAt therefore finds nothing for a row that is far out of sight.
    EXPECT_LT(list->Host().ChildCount(), 10);
    EXPECT_TRUE(list->RowAt(0));
    // The drag begins on a button, which must give it up to the list. The two seconds after it let
    // the list come to rest.
    Drag(*Find("個数", true), {0, 300});
    Pass(2);
    EXPECT_FALSE(list->RowAt(0));
    EXPECT_FALSE(World::FindComponent<KitNumberWindow>());  // that was no click

    // By its bar, too.
    const Ref<ScrollBar> bar = list->View()->verticalBar;
    // The thumb is pulled the opposite way to the content above, and both lead further down the
    // list.
    Drag(View::ToPixel(bar->thumb->Host().WorldPosition()), {0, -100});
    EXPECT_GT(bar->value, 0.15f);
    EXPECT_FALSE(list->RowAt(5));

    list->ScrollTo(500);
    Pass(0.1f);
    ASSERT_TRUE(list->RowAt(500));
    const Vec3 place = list->RowAt(500)->WorldPosition();
    // A new number of rows must not move those in view, so the row is looked up again and has to
    // stand where it stood.
    list->Refresh(999);
    Pass(0.1f);
    EXPECT_EQ(list->RowAt(500)->WorldPosition(), place);
    Choose("品物 500");
    EXPECT_EQ(player->story, "chose 500 ");
    EXPECT_EQ(log, "");
}

TEST_F(KitTest, WhatAnInnerRoutineThrowsEndsTheOuterOne) {
    player->Count();
    Pass(0.2f);
    EXPECT_EQ(player->story, "7 ");
    // The message has to appear in the log, but nothing about the inner routine, as the outer one
    // already tells of it.
    EXPECT_NE(log.find("failed in a routine: on purpose"), std::string::npos);
    EXPECT_EQ(log.find("inner"), std::string::npos);  // told once
}

}  // namespace
}  // namespace zel
