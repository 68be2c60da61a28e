// Boxes, indicators, news and stories, as all screens use them.
#include "../engine/media/avi.h"
#include "app/util/rules.h"
#include "data/defs/enums/dialog.h"
#include "data/defs/enums/lesson.h"
#include "data/defs/enums/quest.h"
#include "data/defs/params/interface.h"
#include "engine/base/assets.h"
#include "engine/base/log.h"
#include "engine/record/fields.h"
#include "engine/widget/sprite.h"
#include "hidden_window.h"
#include "net/records/account.h"
#include "screens/gacha/show.h"
#include "screens/team/page.h"
#include "ui/common/about.h"
#include "ui/common/banners.h"
#include "ui/common/guide.h"
#include "ui/common/help_picture.h"
#include "ui/common/rewards.h"
#include "ui/common/root.h"
#include "ui/common/story.h"
#include "ui/common/web_dialogs.h"
#include "walk.h"

namespace zel {
namespace {

// Checks boxes, wait indicators, notices, stories and films over a scene that does nothing by
// itself. SetUp starts that scene and keeps its dialog controller; the tests then open something,
// let frames go by and look at what is shown. The button "ConnectDialog" of the scene serves as a
// probe: Find with true finds it just while it can be touched, so it tells whether something
// covers the scene.
class CommonUI : public Walk {
  protected:
    void SetUp() override {
        Walk::SetUp();
        Start("SceneDialogTest");
        WaitFor("ConnectDialog");
        Pass(0.2f);  // the scene is there for good
        dialogs = Sys::CmnUI()->CmnDialog();
    }
    // Both callbacks hold the body by value, as a box may be answered long after Ask has returned.
    // They append to one string, which tells at once who answered, how, in what order and how
    // often.
    void Ask(const std::string& body) {
        dialogs->Open(
            DIALOG_BUTTON_TYPE::YES_NO, true, "", body, [this, body] { answers += body + " yes "; },
            [this, body] { answers += body + " no "; }, "はい", "いいえ");
    }

    Ref<CmnDialogController> dialogs;
    std::string answers;
};

// Shows nothing but a picture, so how long it takes to come depends on that picture alone. It
// stands at the depth of whole screens, like the pages that are opened above it.
class PicturePage : public Window<> {
    COMPONENT(PicturePage, Window<>)
    PicturePage() { depth = Depth(Level::screen); }
    void OnOpen(const Ptr<Texture>& picture) { SceneObject::New("It", &Host())->Add<Picture>()->texture = picture; }
};
FIELDS(PicturePage)

TEST_F(CommonUI, BoxesComeOneByOneAndAnswerOnce) {
    Ask("first");
    Ask("second");
    WaitFor("first");
    EXPECT_FALSE(Shows("second"));
    EXPECT_FALSE(Find("ConnectDialog", true)) << "nothing behind a box can be touched";
    Touch("はい");
    bool stayed = true;
    // The comma expression notes on each look whether a box is open and then answers whether the
    // second is shown. One look without a box makes stayed false for good, even if the next box
    // comes right after.
    EXPECT_TRUE(Wait([&] { return (stayed = stayed && dialogs->IsOpen(), Shows("second")); }));
    EXPECT_TRUE(stayed) << "between two boxes, too";
    Touch("いいえ");
    ASSERT_TRUE(Wait([&] { return !dialogs->IsOpen(); }));
    EXPECT_EQ(answers, "first yes second no ");
    EXPECT_TRUE(Wait([] { return Find("ConnectDialog", true).has_value(); }));
}

TEST_F(CommonUI, ClearedBoxesAnswerNobody) {
    Ask("first");
    Ask("second");
    WaitFor("first");
    dialogs->ClearAllDialog();
    // A second goes by before the checks, so that a queued box or a late answer would have time to
    // turn up.
    Pass(1);
    EXPECT_FALSE(Shows("first") || Shows("second"));
    EXPECT_EQ(answers, "");
}

TEST_F(CommonUI, OneIndicatorIsHeldAtATime) {
    const Ref<CmnLoadingDialogController> loading = Sys::CmnUI()->CmnLoadDialog();
    // OpenLD returns whether the caller has got the indicator: true for the first, false while it
    // is held. A refused call adds no hold, so the single CloseLD below is enough.
    EXPECT_TRUE(loading->OpenLD(true));
    EXPECT_FALSE(loading->OpenLD(true));
    Pass(0.5f);
    EXPECT_FALSE(Find("ConnectDialog", true));
    loading->CloseLD();
    EXPECT_TRUE(Wait([] { return Find("ConnectDialog", true).has_value(); }, 2));
}

TEST_F(CommonUI, NoTouchGetsThroughBetweenTwoWaits) {
    const Ref<CmnLoadingDialogController> loading = Sys::CmnUI()->CmnLoadDialog();
    // The indicator closes when it is destroyed. It sits in an optional so that reset() can end it
    // in the middle of the test.
    auto first = std::make_optional<Indicator>();
    Pass(0.5f);
    first.reset();
    Pass(0.05f);
    auto second = std::make_optional<Indicator>();  // while the first one fades
    bool covered = true;
    // This remembers: once the cover was missing on any look, it stays false. A gap during the
    // first wait therefore also fails the second.
    const auto is_covered = [&] { return covered = covered && loading->IsOpen(); };
    // Being open isn't enough, since a cover that fades out is open too. Above half its alpha the
    // screen is dark again.
    const auto is_dark = [&] { return loading->m_Tex_SubFade_Black->Alpha() > 0.5f; };
    EXPECT_TRUE(Wait([&] { return is_covered() && is_dark(); }, 0.4f)) << "both are one wait to players";
    // This wait is meant to run out. It watches a full second for a gap and would return true at
    // the first one.
    EXPECT_FALSE(Wait([&] { return !is_covered(); }, 1)) << "a button could be touched";
    second.reset();
    EXPECT_TRUE(Wait([&] { return !loading->IsOpen(); }, 2));
}

TEST_F(CommonUI, TheWayToASceneStaysUntilThatIsReady) {
    const Ref<CmnLoadingDialogController> loading = Sys::CmnUI()->CmnLoadDialog();
    { const Indicator save; }  // still closes
    // The plain indicator before it is still fading, and yet the one for a scene must be granted.
    EXPECT_TRUE(loading->OpenSceneLD(true));
    {
        // A plain wait begins and ends while the scene is loading. Its end mustn't take the cover
        // away, as that belongs to the scene until CloseSceneLD.
        const Indicator other;
        Pass(0.5f);
    }
    Pass(0.5f);
    EXPECT_TRUE(loading->IsOpen());
    EXPECT_FALSE(Find("ConnectDialog", true));
    loading->CloseSceneLD();
    EXPECT_TRUE(Wait([] { return Find("ConnectDialog", true).has_value(); }, 2));
}

TEST_F(CommonUI, ALessonLocksNoBoxIn) {
    const auto window = Open<RewardWindow>(Rewards{{}, "ごほうび"});
    if (!Wait([] { return Find("OK", true).has_value(); })) Stop("the window doesn't come");
    // Find gives a place and Hit the object there, so the guide is handed the very button that a
    // touch would reach. From then on the rest of the screen is fenced off.
    Guide::Of(*window.operator->()).AskFor(TouchCamera::Hit(*Find("OK", true)));
    // The pixel at zero is away from the button, so what is hit there belongs to the fence as long
    // as the lesson holds.
    const auto is_fenced = [] { return TouchCamera::Hit({})->Parent()->Name() == "Fence"; };
    ASSERT_TRUE(Wait(is_fenced, 2));
    Ask("came over it");
    Touch("はい");
    EXPECT_EQ(answers, "came over it yes ");
    // Once the box is answered, the lesson must hold the player as before.
    EXPECT_TRUE(Wait(is_fenced, 2));
}

// Its pictures are painted beside the game, and it isn't seen before.
TEST_F(CommonUI, NobodyPressesAWindowThatIsStillToCome) {
    // Made just where no screen is open yet. It is declared before the window and so outlives it,
    // as locals are destroyed in reverse order.
    std::optional<HiddenWindow> screen;
    if (!Screen::IsOpen()) screen.emplace(1600, 900);
    const auto window = Open<RewardWindow>(Rewards{{}, "ごほうび"});
    // Something lies over the view before the window can be touched, so no press goes through to
    // the scene meanwhile.
    EXPECT_EQ(TouchCamera::Hit(View::ToPixel({}))->Name(), "Clear");
    EXPECT_FALSE(Find("OK", true));
    EXPECT_TRUE(Wait([] {
        // The game's time passes as fast as frames are run, while painting takes real time.
        // Without the sleep the wait could be over before the picture is done.
        std::this_thread::sleep_for(std::chrono::milliseconds(1));
        return Find("OK", true).has_value();
    }));
}

TEST_F(CommonUI, OpenWindowsFollowTheShapeOfTheScreen) {
    const auto wide = Open<GachaResult>(GachaShown());
    if (!Wait([] { return Find("OK", true).has_value(); })) Stop("it doesn't open");
    // 1200 by 900 is 4:3 and 1600 by 900 is 16:9. The same window goes through both, without being
    // opened anew.
    for (const int width : {1200, 1600}) {  // at first while it is still coming
        Screen::Close();
        const HiddenWindow screen(width, 900);
        Pass(0.3f);
        // Corner 0 is on the left, so the window mustn't stick out there.
        EXPECT_GE(View::ToPixel(wide->Host().Get<Sprite>()->WorldCorners()[0]).x, 0);
        // Two truths are compared: the scale has to be 1 at a width of 1600 and has to differ from
        // 1 at 1200.
        EXPECT_EQ(wide->Host().Scale().x == 1, width == 1600);
    }
}

// The answer may come before anybody saw the wait.
TEST_F(CommonUI, AWaitEndsHoweverShortItWas) {
    const Ref<CmnLoadingDialogController> loading = Sys::CmnUI()->CmnLoadDialog();
    // Each turn closes the wait at another moment of its opening. Turn 0 runs Execute by hand and
    // no frame, turn 1 closes at once, turn 2 after one frame and turn 19 after 18.
    for (int frames = 0; frames < 20; ++frames) {
        SCOPED_TRACE(frames);
        loading->OpenCD(true);
        if (frames == 0) loading->Execute();
        for (int i = 1; i < frames; ++i) Frame();
        loading->CloseCD();
        Frame();
        ASSERT_TRUE(Wait([&] { return !loading->IsOpen(); }, 2));
    }
}

TEST_F(CommonUI, NewsWaitForOneAnother) {
    dialogs->Shared<CmnUIAcvNotification>()->Open("三戦勝利");
    Pass(0.2f);
    JsonResChunkCheckFriendCoinStock coins;
    coins.get_amount = 30;
    coins.count = 4;
    // The first notice has had 0.2 seconds and isn't over, so this one, though of another kind,
    // has to queue behind it.
    dialogs->Shared<CmnUIFriendCoinNotification>()->Apply(coins);
    WaitFor("三戦勝利");
    EXPECT_FALSE(Shows("4人に助っ人に選ばれました"));
    WaitFor("4人に助っ人に選ばれました");
    EXPECT_FALSE(Shows("三戦勝利"));
}

// Windows have it in the middle, whole screens in the corner.
TEST_F(CommonUI, NewsLeaveTheTitleFree) {
    const auto window = Open<RewardWindow>(Rewards{{}, "ごほうび"});
    const Ref<CmnUIAcvNotification> news = dialogs->Shared<CmnUIAcvNotification>();
    // Tells whether the notice lies over the title, by their left and right edges alone. A notice
    // that is already under way is used as it is, which the last case needs; otherwise a new one
    // is opened and gets half a second to settle.
    const auto covers = [&](const std::string& title) {
        if (!news->IsPerform()) news->Open("三戦勝利");
        WaitFor("三戦勝利");
        Pass(0.5f);
        const auto board = news->Sprite_Board->WorldCorners();
        bool free = false, seen = false;
        for (const View::Entry& entry : View::Entries()) {
            const auto* label = dynamic_cast<const Label*>(entry.widget);
            if (!label || label->text != title) continue;
            const auto place = label->WorldCorners();
            // A quarter of the label's width may be covered at either end. For a label from 100 to
            // 300 that is 50, so the title is free if the board begins right of 250 or ends left
            // of 150.
            const float room = (place[2].x - place[0].x) / 4;  // the words leave some
            seen = true;
            free = place[2].x - room < board[0].x || board[2].x < place[0].x + room;
        }
        // A title that was never found would leave free at false and look covered, so this tells
        // the two apart.
        EXPECT_TRUE(seen) << title;
        return !free;
    };
    EXPECT_FALSE(covers("ごほうび"));
    // Without this covers() would find the notice still performing and wouldn't open one for the
    // new heading.
    news->Close();
    Instantiate(ReadTemplate("screen", R"({"head": "交換所"})"), &window->Host());
    EXPECT_FALSE(covers("交換所"));
    const auto above = Open<RewardWindow>(Rewards{{}, "おまけ"});  // while the notice lies there
    EXPECT_FALSE(covers("おまけ"));
}

TEST_F(CommonUI, APageThatAWindowOpensLeavesTheHeaderFree) {
    Sys::CmnUI()->CmnHeader()->Show({.purse = true, .more = true});
    // Gives a condition that can be handed to Wait. The second pair of brackets, as in
    // has("OK")(), asks it at once.
    const auto has = [](const char* what) { return [what] { return Find(what, true).has_value(); }; };
    const auto window = Open<RewardWindow>(Rewards{{}, "ごほうび"});
    EXPECT_TRUE(Wait(has("OK")));
    EXPECT_FALSE(has("Plus")());
    {
        // The page closes at the end of its block, and the window below has to come back by
        // itself.
        const auto page = Open<TeamFirstWindow>();
        EXPECT_TRUE(Wait(has("Plus"), 2));
        EXPECT_FALSE(has("OK")()) << "the window is below";
    }
    EXPECT_TRUE(Wait(has("OK"), 2));
    EXPECT_FALSE(has("Plus")());
    // Two at once, of which the lower one takes longer.
    const std::string file = m_Path + "/large.png";
    WritePng(file, Pixels(1200, 1200, 0xff336699));
    // The picture goes on being read beside the game, and IsReady tells when that is done. Its
    // 1200 by 1200 pixels keep the lower page waiting while the upper one is already there.
    const Ptr<Texture> picture = Texture::Read("large", *ReadFile(file));
    {
        const auto lower = Open<PicturePage>(picture);
        {
            const auto upper = Open<TeamFirstWindow>();
            EXPECT_TRUE(Wait(has("Plus"), 2));
            while (!picture->IsReady()) std::this_thread::sleep_for(std::chrono::milliseconds(1));
            // The lower page now gets ready underneath. Its coming mustn't spoil what the upper
            // one has done to the header.
            Pass(0.2f);
        }
        // The upper page is gone but the lower one is a screen as well, so the header stays free
        // until that closes too.
        EXPECT_TRUE(Wait(has("Plus"), 2));
    }
    EXPECT_TRUE(Wait(has("OK"), 2));
    EXPECT_FALSE(has("Plus")());
}

TEST_F(CommonUI, PointsOfARescueLeaveThePlaceOfTheWayBack) {
    const Ref<UIUserBPHeader> points = Sys::CmnUI()->CmnHeader()->_BpUI;
    points->StartOpen();
    // The turn in which the rescue ends has to be the second, since the points stay hidden after
    // it.
    for (const bool is_over : {false, true}) {
        {
            const auto page = Open<TeamFirstWindow>();
            EXPECT_FALSE(points->Host().Active());
            // The points are hidden by the page already when they are told to go. When the page
            // closes, that must not bring them back.
            if (is_over) points->StartHide();  // the rescue, after a jump
        }
        Pass(0.5f);
        EXPECT_EQ(points->Host().Active(), !is_over);
    }
}

TEST_F(CommonUI, NewsComeAgainAfterAStory) {
    const Ref<CmnUIAcvNotification> news = dialogs->Shared<CmnUIAcvNotification>();
    // Corner 2 is on the right. While its x isn't above 0, the whole board is left of the screen,
    // though it still exists.
    const auto is_seen = [&] { return View::ToPixel(news->Sprite_Board->WorldCorners()[2]).x > 0; };
    news->Open("三戦勝利");
    EXPECT_TRUE(Wait(is_seen, 5));
    Sys::CmnUI()->NovelPlay("1", "*opening", "opening");
    WaitFor("SKIP");
    Pass(1);
    EXPECT_FALSE(is_seen());
    Touch("SKIP");
    // Nobody opens the notice again: the one that the story drove out returns.
    EXPECT_TRUE(Wait(is_seen, 5));
}

// What the server and the menus explain has a picture, and whatever is on it has been drawn.
TEST_F(CommonUI, EveryPageOfHelpHasAPicture) {
    std::string complaints;
    // Drawing reports what it can't draw as an error in the log, not to its caller. The sink
    // refers to a local string and so has to be taken out again before the test ends.
    SetLogSink([&](LogLevel level, std::string_view text) {
        if (level == LogLevel::Error) complaints += std::string(text) + "\n";
    });
    // A name with a dot is a file and has to be among the assets, unless it has a "{" in it, which
    // passes without a look. A name without a dot is drawn and decoded, and has to give pixels.
    const auto check = [&](const std::string& page, const std::string& picture) {
        if (picture.find('.') != picture.npos)
            EXPECT_TRUE(HasAsset("server/texture/help/" + picture) || picture.find('{') != picture.npos) << page;
        else
            EXPECT_TRUE(!picture.empty() && !DecodePicture(DrawThings(picture)).argb.empty()) << page;
    };
    for (const Ptr<EntityHelp>& page : ServerContent::Read().help) check(page->keyword, page->image_url);
    for (const MENU_HELP_KIND kind : {MENU_HELP_KIND::AGENT, MENU_HELP_KIND::ARMS, MENU_HELP_KIND::QUEST})
        for (const UIHelpPageParam& page : *NimbrelUtil::GetHelpPageParam(kind)) check(page._heading, page._picture);
    SetLogSink({});
    EXPECT_EQ(complaints, "");
}

TEST_F(CommonUI, WhoReadsAboutANewThingIsntToldOfItAgain) {
    constexpr int kPiece = 7300;
    // Opening the window about the piece is what makes it known. ShowNewItems is asked about the
    // same piece while that window is still up.
    ShowAbout(*dialogs, {INCENTIVE_KIND::ITEM, kPiece, 1, "", 0, 0});
    Pass(0.5f);
    const Routine told = ShowNewItems(*dialogs, {kPiece});
    Pass(0.5f);
    // The routine waits for the open window instead of ending or putting another on top.
    EXPECT_FALSE(told.Done());
    Touch("OK");
    Pass(1);
    EXPECT_TRUE(told.Done());
    EXPECT_FALSE(World::FindComponent<AboutWindow>());
}

TEST_F(CommonUI, HeldNewsLeaveWhenTheyMay) {
    const Ref<CmnUIAcvNotification> news = dialogs->Shared<CmnUIAcvNotification>();
    // Suspended, the notice comes in and then stays locked instead of leaving. IsLock turns true
    // when it has got that far.
    news->SetSuspend(true);
    news->Open("三戦勝利");
    ASSERT_TRUE(Wait([&] { return news->IsLock(); }, 10));
    Pass(3);
    EXPECT_TRUE(Shows("三戦勝利"));
    news->SetLock(false);
    EXPECT_TRUE(Wait([&] { return !news->IsPerform(); }, 3));

    news->Open("閉じられる");
    WaitFor("閉じられる");
    // The next notice is opened in the same frame as the last one is closed. The closing mustn't
    // swallow it.
    news->Close();
    news->Open("次の一報");
    EXPECT_TRUE(Wait([&] { return Shows("次の一報"); }, 10));
}

TEST_F(CommonUI, StoriesAreReadOrSkipped) {
    int ended = 0;
    Sys::CmnUI()->NovelPlay("1", "*opening", "opening", [&] { ++ended; });
    WaitFor("SKIP");
    // The layout holds the whole line from the start, and letters not yet told have an alpha of 0.
    // What is left are the places of those that can be seen.
    const auto seen = [] {
        std::vector<Vec2> letters;
        for (const auto& glyph : World::FindComponent<NovelUIController>()->m_Text->Layout().glyphs)
            if (glyph.color.a > 0) letters.push_back(glyph.at);
        return letters;
    };
    for (int tap = 0; tap < 10 && !Shows("声"); ++tap) Tap({800, 500});
    // This has to catch the line half told, at exactly 32 letters, so it looks again with each
    // frame.
    ASSERT_TRUE(Wait([&] { return seen().size() == 32; }));
    const std::vector<Vec2> some = seen();
    Tap({800, 500});
    std::vector<Vec2> all = seen();
    EXPECT_GT(all.size(), some.size()) << "a touch shows the rest of the line at once";
    // Cut to the letters seen before, both lists have the same length, and any difference is a
    // letter that moved when the rest appeared.
    all.resize(some.size());
    EXPECT_EQ(all, some) << "what one is reading leaps to the next line";
    Touch("SKIP");
    EXPECT_TRUE(Wait([&] { return ended == 1; }));
    EXPECT_TRUE(Wait([&] { return Shows("ConnectDialog"); }));

    // Whoever starts a story waits for its callback, so that has to come even where the label
    // isn't found.
    Sys::CmnUI()->NovelPlay("1", "*nowhere", "opening", [&] { ++ended; });
    EXPECT_TRUE(Wait([&] { return ended == 2; })) << "a story that isn't there is over at once";
}

TEST_F(CommonUI, FilmsAtAnAddressPlayAndThoseThatCannotSaySo) {
    // Lets the server answer with these bytes for the film and plays it from there. The flag is
    // shared with the callback, which runs long after this function has returned.
    const auto play = [&](const std::string& bytes) {
        server.Break({"film.avi", [bytes](WebResponse& answer) { answer.status = 200, answer.body = bytes; }});
        const auto over = std::make_shared<bool>(false);
        Sys::CmnUI()->MoviePlay(server.Url() + "res/texture/film.avi", [over] { *over = true; });
        return over;
    };
    // Four red frames, then four green ones.
    auto over = play(MakeAvi({0xff0000, 0xff0000, 0xff0000, 0xff0000, 0x00ff00, 0x00ff00, 0x00ff00, 0x00ff00}));
    std::vector<std::uint32_t> seen;
    ASSERT_TRUE(Wait([&] {
        std::this_thread::sleep_for(std::chrono::milliseconds(1));  // the film is opened beside the game
        const Ref<VideoPlayer> player = Sys::CmnUI()->UIRoot()->GetBelow<VideoPlayer>(true);
        // The type needs its namespace here, because inside a test Picture is a function of the
        // fixture.
        const Ref<zel::Picture> picture = player ? player->Host().GetBelow<zel::Picture>(true) : Ref<zel::Picture>();
        if (picture && picture->texture) {
            // The mask drops the alpha, so the first pixel can be compared with the colours given
            // above.
            const std::uint32_t colour = picture->texture->Data().argb.at(0) & 0xffffff;
            // A film frame stays for several looks, so just the changes are noted: the eight
            // frames come out as two entries.
            if (seen.empty() || seen.back() != colour) seen.push_back(colour);
        }
        return *over;
    }));
    EXPECT_EQ(seen, (std::vector<std::uint32_t>{0xff0000, 0x00ff00}));
    EXPECT_FALSE(dialogs->IsOpen());
    // These bytes aren't a film. The player is told so, and the callback still runs, so that
    // nobody waits for ever.
    over = play("no film");
    WaitFor("動画再生に失敗しました");
    EXPECT_TRUE(Wait([&] { return *over; }));
}

TEST_F(CommonUI, APageClosesItself) {
    const Ref<CmnUIWebViewDialog> page = dialogs->Shared<CmnUIWebViewDialog>();
    page->Open(server.Url() + "WebViews/signIn?connect_id=none");
    WaitFor("ログインできませんでした");
    page->m_UnityWebView->onFromJs("Close");
    EXPECT_TRUE(page->Host().ActiveSelf());
    Touch("ゲームに戻る");
    EXPECT_FALSE(page->Host().ActiveSelf());
}

}  // namespace
}  // namespace zel
