// What holds for every screen, whatever it is: its buttons do something, its waits end, and it shows the same again.
// TELL=1 tells each step.
#include <regex>
#include <thread>

#include "app/services/fade.h"
#include "data/player/to_home.h"
#include "engine/widget/row_list.h"
#include "explorer.h"
#include "net/records/account.h"
#include "ui/common/tell.h"

namespace zel {
namespace {

// To press everything takes long for one: these share it. What nobody names is pressed by whoever comes to it.
struct Part {
    const char *name, *own;
};
constexpr Part kParts[] = {
    {"Quests",
     "/MenuRight/(Quest|Rescue|Tower)/|^(StoryPage|TowerPage|EventMap|PrepareWindow)/|"
     "^CmnUIRoot/(Battle|CmnHeaderMenu/Left)/"},
    {"Agents", "/MenuRight/(Agents|Arms|Gacha|Change)/|/Tiles/(FreeGacha|Tile_Exchange|Pass)/"},
    {"Others",
     "/MenuRight/(Friend|Team)/|/Tiles/(Mail|News|Story|Year|Title)/|"
     "^CmnUIRoot/(CmnHeaderMenu/Right/Under|Title)/"},
};

class Everywhere : public Explorer {
  protected:
    // As somebody who has come to the end of it all.
    void BeginRich() {
        GoHome();
        MakeRich();
    }
    void PressAll(const std::function<void()>& refill);
    void Frame() override {
        if (!m_IsImpatient) return Explorer::Frame();
        if (Sys::Net() && Sys::Net()->IsBusy()) std::this_thread::sleep_for(std::chrono::milliseconds(2));
        World::Frame(Clock::Nominal());
        Input::NextFrame();
        ++frames;
    }
    void Check(const Step& step) {
        if (std::getenv("TELL")) fmt::print("{} → {} ({})\n", step.button, step.effect, step.to), std::fflush(stdout);
        const std::string where = fmt::format("{} in {}", step.button, step.place);
        EXPECT_NE(step.effect, kEndless) << where;
        for (const std::string& error : m_Errors) ADD_FAILURE() << where << ": " << error;
    }
    void StartOver(const std::string& from) {
        m_Errors.clear();
        Sys::Scene()->ReqJumpAsync("SceneRestart", true);
        Touch("TOUCH TO START");
        EXPECT_EQ(Clock::Rate(), 60) << from;
        EXPECT_EQ(Sys::Fade()->m_Alpha, 0) << from;
        WaitForHome();
        for (const std::string& error : m_Errors) ADD_FAILURE() << from << ": " << error;
    }
    void CheckNewest(const Step& step);
    void Compare(const Step& step);

    // Of all badges below it; nothing where there are none.
    static std::optional<int> Badges(const SceneObject& object) {
        std::optional<int> sum;
        for (const Ref<Label>& label : object.GetAllBelow<Label>(true))
            if (label->Host().Parent()->Name().starts_with("Badge"))
                sum = sum.value_or(0) + (label->Host().Active() ? std::atoi(label->text.c_str()) : 0);
        return sum;
    }
    static int BadgeOn(const std::string& text) {
        const std::vector<Button> buttons = ButtonsNow();
        const auto button = std::ranges::find(buttons, text, &Button::text);
        if (button == buttons.end()) Stop(text + " can't be touched");
        return Badges(*TouchCamera::Hit(button->place)).value_or(-1);
    }
    static Vec2 WayOut() {
        const std::vector<Button> buttons = ButtonsNow();
        const auto out = std::ranges::find_if(buttons, IsWayOut);
        if (out == buttons.end()) Stop("nothing leads back");
        return out->place;
    }
    // By the page on top: as badges of its own, or else as rows.
    static int Listed() {
        const SceneObject* page = TouchCamera::Hit(WayOut()).Get();
        while (page->Parent() && page->Parent()->Name() != "Windows") page = page->Parent().Get();
        int rows = 0;
        for (const Ref<RowList>& list : page->GetAllBelow<RowList>()) rows += list->Count();
        return Badges(*page).value_or(rows);
    }

    bool m_IsImpatient = false;
    std::string m_Saved;                         // when the record was last
    std::map<std::string, std::string> m_Older;  // pages that were open when it changed, and what was pressed then
    std::set<std::string> m_Compared;
    int m_Reopened = 0;
};

// What a press has opened lies on top, where it can be touched.
void Everywhere::CheckNewest(const Step& step) {
    const Ref<SceneObject> root = World::FindTagged("CmnUIRoot"), ground = root ? root->FindChild("Windows") : nullptr;
    if (!ground || ground->Children().empty() || step.to.find(" | ") != std::string::npos) return;
    const SceneObject& newest = *ground->Children().back();
    const std::vector<Button> buttons = ButtonsNow();
    const auto is_in = [&](const Button& button) { return PageOf(button.way) == newest.Name(); };
    const auto out = std::ranges::find_if(buttons, IsWayOut);
    if (out == buttons.end() || PageOf(out->way) == "CmnUIRoot") return;  // a box lies above them all
    EXPECT_TRUE(std::ranges::any_of(buttons, is_in)) << step.button << " opens " << newest.Name() << " out of reach";
}

// Whatever changed the player's record, each page that was open then reads as if it were opened now.
void Everywhere::Compare(const Step& step) {
    // What is new is so once, some things are said by chance, and others go on fighting and winning points.
    static const std::regex kChanges(
        "Says|Balloon|Figure|Face|Tiles/\\w+/Icon|Banners|Root_Mark|News|\\d:\\d\\d|\\d(分|秒)|"
        "EmployWindow.*Board|StrangersWindow|AdventuresWindow|Rescue.*Row|Raid|BossPage.*(Hp|Count)|"
        "List_Ranks");
    static const std::regex kChosen("Button_(Order|Filter)|Root_Part|Label_Stage");
    constexpr const char* kHome = "HomeMenu";
    const auto read = [](const std::string& page) {
        std::set<std::string> seen;
        for (const std::string& what : Read())
            if (what.starts_with(page + "/") && !std::regex_search(what, kChanges)) seen.insert(what);
        return seen;
    };
    if (const std::string& now = CurrentPlayer().m_Modified; std::exchange(m_Saved, now) != now)
        for (const View::Entry& entry : View::Entries()) m_Older[PageOf(WayTo(entry.widget->Host()))] = step.button;
    const std::vector<Button> buttons = ButtonsNow();
    const auto out = std::ranges::find_if(buttons, IsWayOut);
    const bool is_home = Find("クエスト", true).has_value();
    if (out == buttons.end() && !is_home) return;
    const std::string page = is_home ? kHome : PageOf(out->way);
    const auto older = m_Older.find(page);
    if (older == m_Older.end() || page == "CmnUIRoot") return;
    const std::string pressed = older->second, way = pressed.substr(0, pressed.find("/ "));
    m_Older.erase(older);
    if (!m_Compared.insert(page + " " + (is_home ? PageOf(way) : way)).second) return;
    const std::set<std::string> before = read(page);
    if (is_home) {
        Sys::Scene()->Jump("SceneLabo", ToHome());
        Pass(1);
        WaitForHome();
    } else if (!Reopen(page)) {
        return;
    }
    ++m_Reopened;
    m_Saved = CurrentPlayer().m_Modified;
    std::vector<std::string> changed;
    std::ranges::set_symmetric_difference(before, read(page), std::back_inserter(changed));
    for (std::string& each : changed) {
        if (std::regex_search(each, kChosen)) return;  // it was arranged otherwise, which isn't kept
        each = (before.contains(each) ? "until then: " : "anew: ") + each;
    }
    EXPECT_TRUE(changed.empty()) << "after " << pressed << "\n" << fmt::format("{}", fmt::join(changed, "\n"));
}

class EverywhereInParts : public Everywhere, public testing::WithParamInterface<Part> {
  protected:
    void SetUp() override {
        Everywhere::SetUp();
        IsForeign = [owners = std::map<std::string, std::string>()](const Button& button) mutable {
            const auto [owner, is_new] = owners.try_emplace(button.way);
            if (is_new)
                for (const Part& part : kParts)
                    if (owner->second.empty() && std::regex_search(button.way, std::regex(part.own)))
                        owner->second = part.name;
            return !owner->second.empty() && owner->second != GetParam().name;
        };
    }
};
INSTANTIATE_TEST_SUITE_P(, EverywhereInParts, testing::ValuesIn(kParts),
                         [](const auto& part) { return std::string(part.param.name); });

void Everywhere::PressAll(const std::function<void()>& refill) {
    // What is chosen already stays as it is, and some things only speak.
    static const std::regex kMayRest("/(Row|Tab\\d|Point|Tile|Says|Drum|Skills|Web|Tabs|Tap|Skip|Board|Label_Time)/");
    Explore(refill, [&](const Step& step) {
        Check(step);
        // In a battle it may be somebody else's turn, after one was left some places say that they are closed, and a
        // stage may lie too far ahead.
        const bool is_closed = step.place.starts_with("SceneBattle") || Shows("中断中は") ||
                               (step.button.ends_with("出撃準備") && Shows("未到達の"));
        if (step.effect.empty() && !is_closed && !std::regex_search(step.button, kMayRest))
            ADD_FAILURE() << step.button << " in " << step.place << " does nothing";
        CheckNewest(step);
        Compare(step);
    });
}

TEST_F(Everywhere, ButtonsDoSomethingForBeginners) {
    GoHome();
    PressAll([] {});
}
TEST_P(EverywhereInParts, ButtonsDoSomethingForWhoeverHasALot) {
    BeginRich();
    PressAll([] {
        if (!Find("クエスト", true)) return;  // pages know what they have seen
        CurrentPlayer().AddGem(100'000, false);
        CurrentPlayer().AddGold(10'000'000, false);
        CurrentPlayer().AddAp(200, false);
    });
    EXPECT_GT(m_Reopened, 10);
}

// Also when a part of that is done.
TEST_F(Everywhere, BadgesCountWhatTheirWindowsList) {
    GoHome();
    WinFirstArea(2, 5);
    server.Between([this] {
        Account me = *server.Players().FindByNumber(1);
        me.mail.clear();
        for (const int gold : {10, 20, 30}) {
            EntityIncentive gift;
            gift.kind = static_cast<int>(INCENTIVE_KIND::GOLD);
            gift.count = gold;
            me.Post(gift);
        }
        int i = 0;
        for (Account other : server.Players().Everyone()) {
            if (other.user_id == me.user_id) continue;
            const bool is_friend = i >= 3 && i < 5;
            other.requests = i < 3 ? List<int>{me.user_id} : List<int>();
            other.gift_asked = is_friend ? List<int>{me.user_id} : List<int>();
            if (is_friend) other.friends = {me.user_id}, me.friends.push_back(other.user_id);
            ++i;
            server.Players().Store(other);
        }
        server.Players().Store(me);
    });
    Sys::Scene()->Jump("SceneLabo", ToHome());
    Pass(1);
    WaitForHome();
    const struct {
        const char *page, *button;
        std::vector<const char*> deed;
    } badges[] = {{"", "受信箱", {"受け取る", "OK"}},
                  {"", "依頼", {"Tab0", "まとめて受け取る", "OK"}},
                  {"", "フレンド", {"フレンド申請", "承認する", "OK", "Close"}},
                  {"フレンド", "フレンド申請", {"承認する", "OK"}},
                  {"フレンド", "AP・BPの依頼", {"AP・BPを送る", "OK"}}};
    for (const auto& [page, button, deed] : badges) {
        SCOPED_TRACE(button);
        if (*page) Touch(page);
        Settle();
        const int count = BadgeOn(button);
        EXPECT_GT(count, 1);
        Touch(button);
        Settle();
        EXPECT_EQ(Listed(), count);
        for (const char* each : deed) Touch(each);
        Settle();
        const int left = Listed();
        EXPECT_LT(left, count);
        Tap(WayOut());
        *page ? void(Settle()) : WaitForHome();
        EXPECT_EQ(BadgeOn(button), left);
        if (*page) Tap(WayOut());
        WaitForHome();
    }
}

// Whatever is pressed after a battle, it leads back to the map.
TEST_F(Everywhere, BattlesLeadBackToTheMap) {
    GoHome();
    WinStages(40, 8, 20);
    CurrentPlayer().AddAp(20, false);
    IsThrough = [] { return !Sys::Scene()->IsInBattle(); };
    for (const auto& [stage, agents] : {std::pair(39, 1), {40, 4}}) {
        SCOPED_TRACE(agents);
        WinWithHelper(stage);
        EXPECT_EQ(Setting().m_SetPlParams.Count(), agents + 1);
        PressAll([] {});
    }
}

// Somebody who touches the button again, and every way out, while the server is still thinking.
TEST_F(Everywhere, WaitsEndWhateverIsTouchedMeanwhile) {
    BeginRich();
    const auto slow_down = [this] {
        server.Mend();
        server.Break({"", [](WebResponse& answer) { answer.delay = 0.04f; }, -1});
    };
    WhileWaiting = [&](const Button& pressed) {
        m_IsImpatient = true;
        for (int i = 0; i < 90 && (i < 6 || Waits()); ++i) {
            Frame();
            if (i % 6 == 3) Tap(pressed.place);
            if (i % 6 != 5) continue;
            const std::vector<Button> buttons = ButtonsNow();
            const auto out = std::ranges::find_if(buttons, LeadsBack);
            if (out != buttons.end()) Tap(out->place);
        }
        m_IsImpatient = false;
    };
    Explore(slow_down, [&](const Step& step) { Check(step); });
}

// Each answer is lost at first. Whoever then gives up, tries again or begins anew finds the game as it should be.
TEST_F(Everywhere, LostAnswersLeadOn) {
    BeginRich();
    int troubles = 0;
    std::set<std::string> known;
    const auto lose = [this] { server.Break({"", [](WebResponse& answer) { answer.silent = true; }, -1}); };
    WhileWaiting = [&](const Button& pressed) {
        const bool is_new = known.insert(pressed.Id()).second;
        const auto asks = [] { return Find("リトライ", true).has_value(); };
        Pass(0.4f);  // a box that was answered is gone
        Wait([&] { return !Waits() || (frames % 10 == 0 && asks()); }, 20);
        if (!asks()) return server.Mend();
        Pass(0.5f);
        const bool may_cancel = !Find("タイトルに戻る", true);
        server.Mend();
        if (may_cancel)
            Touch(Find("閉じる", true) ? "閉じる" : "キャンセル");
        else
            Touch(++troubles % 4 == 0 ? "タイトルに戻る" : "リトライ");
        Settle();
        if (may_cancel && is_new && TouchCamera::Hit(pressed.place)) Tap(pressed.place);
    };
    Explore(lose, [&](const Step& step) { Check(step); });
    server.Mend();
}

// Later, and after a new start. What is new is so once, and clocks go on; some things are said or shown by chance.
TEST_F(Everywhere, ScreensShowTheSameAgain) {
    static const std::regex kChanges(
        "Balloon|Says|AcvNotification|Figure|Face|Tiles/\\w+/Icon|List_Battles|"
        "\\d(日|時間)|[秒分]|\\d:\\d\\d|(大部隊|ランキング).*Score|ランキング.*List_Ranks");
    BeginRich();
    const auto read = [&] {
        std::set<std::string> seen;
        VisitAll([&](const std::string& way) {
            for (const std::string& what : Read())
                if (!std::regex_search(way + what, kChanges)) seen.insert(way + ": " + what);
        });
        return seen;
    };
    read();
    const std::set<std::string> before = read();
    for (const bool is_new_start : {false, true}) {
        if (is_new_start) ComeHome();
        std::vector<std::string> changed;
        std::ranges::set_symmetric_difference(before, read(), std::back_inserter(changed));
        EXPECT_TRUE(changed.empty()) << (is_new_start ? "after a new start\n" : "later\n")
                                     << fmt::format("{}", fmt::join(changed, "\n"));
    }
}

// Whatever is open, the title can be asked for: by a lost server, a new day or new data.
TEST_F(Everywhere, TheTitleIsOneStepAway) {
    BeginRich();
    VisitAll([&](const std::string& way) { StartOver(way); });
}
TEST_F(Everywhere, TheTitleIsOneStepAwayFromWhatPlays) {
    const auto play_story = [] { Sys::CmnUI()->NovelPlay("1", "*opening", "opening"); };
    const auto play_film = [] { Sys::CmnUI()->MoviePlay("Film/Opening", {}); };
    const struct {
        const char* what;
        std::function<void()> begin;
        float later;  // seconds
    } cases[] = {
        {"a story that begins", play_story, 0.2f},
        {"a story", play_story, 2},
        {"a film that begins", play_film, 0.5f},
        {"a film", play_film, 3},
        {"a film that ends",
         [&] {
             play_film();
             Touch("SKIP");
         },
         0.6f},
        {"an advert",
         [&] {
             Touch("動画報酬");
             Touch("動画を見る");
         },
         3},
        {"accounts",
         [&] {
             Touch("設定");
             Touch("データ引き継ぎ");
             WaitFor("引き継ぎコードを作る");
         },
         0.5f},
    };
    GoHome();
    for (const auto& [what, begin, later] : cases) {
        begin();
        Pass(later);
        StartOver(what);
    }
}
// Whatever a background save is told while one scene gives way to the next.
TEST_F(Everywhere, TroublesAreStillToldInTheNextScene) {
    GoHome();
    Touch("クエスト");
    ASSERT_TRUE(Wait([] { return Sys::Scene()->IsLoading(); }));
    bool is_told = false;
    Sys::Net()->OpenErrorDialog([&] { is_told = true; }, "保存できませんでした");
    Tell("もう来ない話");  // the last scene's own
    ASSERT_TRUE(Wait([] { return !Sys::Scene()->IsLoading(); }));
    Pass(1);
    Touch("閉じる");
    Pass(1);
    EXPECT_TRUE(is_told);
    EXPECT_FALSE(Shows("もう来ない話"));
}

}  // namespace
}  // namespace zel
