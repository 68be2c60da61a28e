// What windows do with an answer. From each window that costs or gives something, every way out is taken: in time,
// late (after more touches than one while the server thinks), and refused by it; adverts are also skipped, or torn.
// A line tells what was told on the way, where one is then, what the server was asked and what has changed in the
// player's record; "also late" means that the same comes of it then. ./test --accept renews the tables.
#include <condition_variable>
#include <regex>

#include "../../server/actions.h"
#include "../../server/teams.h"
#include "../accepted.h"
#include "../changed_fields.h"
#include "battle/records/player_param.h"
#include "data/actions/quests_features.h"
#include "data/defs/achievement_kind.h"
#include "data/player/battle_order.h"
#include "data/player/quest_data.h"
#include "data/player/quest_def.h"
#include "data/player/to_home.h"
#include "data/player/to_quest.h"
#include "data/player/user_setting.h"
#include "engine/media/film.h"
#include "engine/object/random.h"
#include "engine/record/test_clock.h"
#include "explorer.h"
#include "net/records/account.h"
#include "net/records/campaigns.h"
#include "net/records/people.h"
#include "ui/common/window.h"
#include "ui/widgets/movie.h"

namespace zel {
namespace {

// A test names ways to windows, and TakeEachWay does the rest: Begin puts game and server back to
// the first state and prepares it, Go walks the way, Take touches one way out, Follow reads what
// comes, and the lines gather in m_Table for ExpectAccepted. Meanwhile the server reports each
// request to Hear, which notes it and may hold it back or refuse it. What Hear shares with the
// test is guarded by m_Lock. Since lines are compared as text, whatever differs from run to run
// must be masked or seeded.
class Answers : public Explorer {
  protected:
    // How a window is reached from home, by what is touched; "=" comes before what is typed, "!" before what happens at
    // the server meanwhile.
    using Way = std::vector<std::string>;
    using Prepare = std::function<void()>;
    // Also serves as the order to Hear: Refused and ThenRefused pick which requests are turned
    // down, and with the other values none is. Late closes the server instead, until Insist has
    // done its touching.
    enum class How { InTime, Late, Refused, ThenRefused, Skipped, Torn };  // the latter two are for adverts

    void SetUp() override {
        // A Wednesday morning in the middle of a month.
        g_ClockAhead += DateTime::From({2027, 2, 17, 10, 0, 0}).SecondsSince(DateTime::LocalNow());
        // Comes after the clock is moved, so that what the base class sets up already sees the
        // chosen date.
        Explorer::SetUp();
        // Whatever the test reads or changes at the server goes through Between; the same holds
        // for Change and Restore.
        server.Between([this] {
            server.onAction = [this](std::string_view path, const std::string& data) { Hear(path, data); };
            server.content.calendar.turns = {{211}, {2001}};
            // Five days back from the date set above, so the first turn begins on 12 February and
            // today lies within the schedule for each run alike.
            server.content.calendar.first = DateTime::LocalNow().AddDays(-5);
        });
        CastAlike();
        GoHome();
        Clock::SetRate(20);  // nobody looks on
        // Set before Save, and Save comes before the copies below, so that the record here and the
        // one at the server both carry it and agree whenever Restore brings them back.
        User().m_TutorialData._clear_agent_type = true;
        Save();
        server.Between([&] {
            Database& players = server.Players();
            for (const Account& account : players.Everyone()) m_Players.push_back(account);
            // Teams are kept as text, like the record and the settings, so later edits of the live
            // objects can't reach the copies.
            for (const auto& team : players.ReadAll<Team>("team"))
                m_Teams.emplace_back(team->data.team_id, ToJson(*team));
            m_Saved = players.LoadSave(*players.FindByDevice(Sys::Net()->GetDeviceUDID()));
        });
        m_Player = ToJson(User());
        m_Settings = ToJson(CurrentSettings());
    }
    // The hook holds this, so it goes before the base class takes anything down. The frame rate is
    // put back because it outlives the test.
    void TearDown() override {
        server.Between([this] { server.onAction = nullptr; });
        Explorer::TearDown();
        Clock::SetRate(60);
    }
    // Asked anew at each use: Restore hands the store another record, so a reference shouldn't be
    // kept across Begin.
    static UserGameData& User() { return CurrentPlayer(); }

    // Chance decides the same each time, whatever has asked it before.
    void CastAlike() {
        // Three sources are seeded: the server's dice, the game's own and the one for looks. Take
        // does this right before each tap, so that the same way out taken in time and late draws
        // the same, and the two outcomes can be recognized as equal.
        server.Between([] { Dice().seed(1); });
        Random::Seed(1);
        Random::Looks().Seed(1);
    }

    // ---- One window after the other ---------------------------------------------------------------------------------

    void Save() {
        // The call starts the saving and the wait sees it through. Without that, the way could
        // begin while the server still has the record without the preparations.
        Sys::DataStore()->SaveUserGameData(true);
        if (!Wait([] { return Sys::DataStore()->IsSaveCompleted(); })) Stop("nothing is saved");
    }
    // Empty while a scene is loading or when there is none, so a comparison with a scene's name
    // fails then.
    static std::string PlaceName() {
        const Ref<SceneBase> scene = Sys::Scene() && !Sys::Scene()->IsLoading() ? Sys::Scene()->GetCurrent() : nullptr;
        return scene ? scene->Host().Name() : "";
    }
    // Past all that is told, until the player can choose what to do: home, or where a skipped battle was to be ended.
    void Rest() {
        // Either button means that the player has the choice: the first at home, the second where
        // a battle is got ready.
        const auto is_free = [] { return Find("クエスト", true) || Find("出撃準備", true); };
        // Being free must last 0.6 seconds without a break, since a story or window may still open
        // a moment after home is there. One frame without it starts the count again.
        float quiet = 0;
        // After 90 seconds of game time it returns all the same, without an error.
        for (float left = 90; left > 0 && quiet < 0.6f; left -= Clock::Nominal()) {
            Pass(Clock::Nominal());
            quiet = is_free() ? quiet + Clock::Nominal() : 0;
            if (quiet > 0) continue;
            // One touch a frame, by the first word of the list that is found; then it looks anew,
            // as the touch may have changed everything.
            for (const char* way : {"OK", "閉じる", "あとで", "Close", "SKIP", "次へ"})
                if (Find(way, true)) {
                    Touch(way);
                    break;
                }
        }
    }
    // Everything as it was at first …
    void Restore() {
        // All teams are removed before the first ones are stored, so that a team founded on the
        // way is gone too. Accounts are written over.
        server.Between([&] {
            Database& players = server.Players();
            for (const Account& account : m_Players) players.Store(account);
            for (const auto& team : players.ReadAll<Team>("team")) players.Remove("team", team->data.team_id);
            for (const auto& [id, team] : m_Teams) players.Store("team", id, team);
            players.StoreSave(*players.FindByDevice(Sys::Net()->GetDeviceUDID()), m_Saved);
        });
        SysDataStore& store = *Sys::DataStore();
        store.SetUserGameData(*FromJson<UserGameData>(m_Player));
        store.CreateOldUserGameData();
        CurrentSettings() = *FromJson<UserSettingData>(m_Settings);
        // Kept by the store and not in the player's record, so bringing back the record wouldn't
        // clear it.
        store.m_DailyAdLimitedPickupGacha.clear();
        store.m_IsSetHomeReload = true;
    }
    // … with what this window needs.
    void Begin(const Prepare& prepare) {
        // A way may have ended in a battle. The record is put back first, then the battle is left
        // and dropped, and Rest gets past what home tells after it.
        if (PlaceName() == "SceneBattle") {
            Restore();
            Sys::Scene()->Jump("SceneLabo", ToHome());
            Pass(0.5f);
            Sys::Battle()->DropOpenBattle();
            Rest();
        }
        // A way out may also have led to the title, where one has to log in again before anything
        // else can be done.
        if (PlaceName() == "SceneTitle") {
            Touch("TOUCH TO START");
            Rest();
        }
        // Needed even after the branches above, since the touches of Rest can change the record
        // again.
        Restore();
        // The order matters: prepare changes the restored record, Save brings this to the server,
        // and then the place is entered, so that it is built from the prepared state.
        if (prepare) prepare();
        Save();
        if (m_Start) return m_Start();
        Sys::Scene()->Jump("SceneLabo", ToHome());
        Pass(0.5f);
        WaitForHome();
    }
    // Takes every way out of the window at the end of the way, the first time with the answer in
    // time. What that shows decides which other tries are worth making. An empty way stands for
    // the starting place itself.
    void TakeEachWay(const Way& way, const Prepare& prepare = {}) {
        std::string name = m_StartName;
        for (const std::string& step : way) name += (name.empty() ? "" : " > ") + step;
        Begin(prepare);
        if (!Go(way)) {
            m_Table += name + " isn't reached\n";
            return;
        }
        // A set, so buttons of one name count once and the table is ordered by name and not by
        // place on the screen.
        std::set<std::string> outs;
        std::vector<Way> questions;
        // Where one stands before any touch; an outcome that reads just the same is left out of
        // the table below.
        const std::string here = Where();
        for (const Button& button : WaysOut()) outs.insert(NameOf(button));
        for (const std::string& out : outs) {
            std::vector<Outcome> outcomes;
            // The list grows while it is worked off. A way out that asks the server twice gets
            // four tries: in time, late, refused, then refused. One that asks nothing and shows no
            // film gets the first alone.
            std::deque<std::pair<How, std::string>> tries{{How::InTime, ""}};
            for (; !tries.empty(); tries.pop_front()) {
                const auto [how, when] = tries.front();
                // The try in time needs no new start: the window was reached before the loop, or
                // at the end of the round before.
                if (how != How::InTime) Begin(prepare), Go(way);
                Outcome now = Take(out, how);
                now.when = when;
                if (how == How::InTime && now.asked > 0)
                    tries.insert(tries.end(), {{How::Late, "late"}, {How::Refused, "refused"}});
                // With a single request there is no later one to refuse.
                if (how == How::InTime && now.asked > 1) tries.emplace_back(How::ThenRefused, "then refused");
                if (how == How::InTime && now.has_film)
                    tries.insert(tries.end(), {{How::Skipped, "skipped"}, {How::Torn, "torn"}});
                // Equal outcomes share a line. If late and refused both end like the one in time,
                // its label grows from nothing to "also late" and then "also late or refused". If
                // torn ends like refused, but not like in time, that line is labelled "refused or
                // torn".
                const auto same = std::ranges::find(outcomes, now.what, &Outcome::what);
                if (same == outcomes.end())
                    outcomes.push_back(now);
                else
                    same->when += (same->when.empty() ? "also " : " or ") + when;
            }
            // An outcome equal to the place before means that the touch did nothing. As requests
            // and changes are part of the text, a touch that stays here but asks something is
            // still told.
            for (const Outcome& each : outcomes)
                if (each.what != here)
                    m_Table +=
                        fmt::format("{} > {}{}: {}\n", name, out, each.when.empty() ? "" : ", " + each.when, each.what);
            // The first outcome is the one in time. If it ended in a question, that is examined as
            // a window of its own, with this button added to the way. From a question no further
            // one is followed, so this goes one step deep and must end.
            if (outcomes[0].is_question && !IsAskedAt(here)) {
                questions.push_back(way);
                questions.back().push_back(out);
            }
            // Back to the window for the next way out, whatever the last try left behind.
            Begin(prepare), Go(way);
        }
        // Done after the loop, as each call walks off on its own way and starts from Begin itself.
        for (const Way& question : questions) TakeEachWay(question, prepare);
        m_Table += '\n';
    }

  private:
    // The message Follow gives to a film to tear it. Take knows it by this text and leaves it out
    // of the errors, as it was ordered.
    static constexpr const char* kTorn = "the film is torn";
    // "what" is the text that is compared, "when" the label of the tries that led to it. "asked"
    // counts the noted requests, without those that Hear passes over.
    struct Outcome {
        std::string when, what;
        std::size_t asked = 0;
        bool has_film = false, is_question = false;
    };
    // Recognized by the bracket that Words puts around its text; Where adds such words when a
    // dialog is open.
    static bool IsAskedAt(const std::string& place) { return place.find("「") != std::string::npos; }

    // ---- The way there, and out of it ------------------------------------------------------------------------------

    bool Go(const Way& way) {
        // A step that can't be taken ends the way: the reason goes to the log and the caller gets
        // false, so one window out of reach doesn't end the whole test.
        try {
            for (const std::string& step : way)
                if (step[0] == '=')
                    Type(step.substr(1));
                else if (step[0] == '!')
                    Settle(), m_Meanwhile();
                else
                    Touch(step);
            return Settle();
        } catch (const std::runtime_error& trouble) {
            m_Log += trouble.what();
            return false;
        }
    }
    // The text on the button if it is short, else the last part of its path. The limit counts
    // bytes, so some 13 Japanese characters fit. "Shop/Row/" gives "Row"; with a single part rfind
    // finds no slash, and adding 1 makes that 0, which keeps the whole name.
    static std::string NameOf(const Button& button) {
        if (!button.text.empty() && button.text.size() < 40 && !button.text.starts_with("×")) return button.text;
        const std::string way = button.way.substr(0, button.way.size() - 1);
        return way.substr(way.rfind('/') + 1);
    }
    // The frames of open windows, from the lowest up.
    static std::vector<Ref<SceneObject>> Windows() {
        // Stays empty when the root or its "Windows" isn't there yet. Callers take the last one as
        // the topmost, so frames of equal depth keep the order in which they hang there.
        std::vector<Ref<SceneObject>> windows;
        const Ref<SceneObject> root = World::FindTagged("CmnUIRoot"),
                               ground = root ? root->FindChild("Windows") : nullptr;
        if (!ground) return windows;
        for (const Ref<SceneObject>& frame : ground->Children())
            if (frame->Active() && frame->GetBelow<WindowBase>()) windows.push_back(frame);
        std::ranges::stable_sort(windows, {}, [](const auto& frame) { return frame->template Get<Panel>()->depth; });
        return windows;
    }
    // The common dialog isn't among Windows, so whoever asks for the top window must ask this
    // first.
    static bool IsAsked() { return Sys::CmnUI()->CmnDialog()->IsOpen(); }
    // What lies behind isn't a way out; a tap beside the window may be one.
    static std::vector<Button> WaysOut() {
        std::vector<Button> buttons = ButtonsNow();
        const std::vector<Ref<SceneObject>> windows = Windows();
        // With a dialog open, or without any window, the prefix is empty and lets every button
        // pass that ButtonsNow gives.
        const bool is_in_window = !windows.empty() && !IsAsked();
        const std::string top = is_in_window ? windows.back()->Name() + "/" : "";
        static const std::set<std::string> kNoWays{"Balloon", "Behind", "Tap"};
        std::map<std::string, int> alike;
        std::erase_if(buttons, [&](const Button& button) {
            // The number at the end is cut off, so "List/Row0/" and "List/Row1/" are the same row,
            // and of a list the first entry alone is tried. This goes for numbered tabs as well.
            const std::string row = std::regex_replace(button.way, std::regex("\\d+/$"), "");
            // Buttons just called "Button" are told apart by their text too, so two with different
            // words both stay. The counting stands last in the condition, so a button dropped for
            // another reason doesn't use up the place of its like.
            const bool has_name = !button.way.ends_with("/Button/");
            return IsTabu(button) || kNoWays.contains(NameOf(button)) || !button.way.starts_with(top) ||
                   ++alike[has_name ? row : row + button.text] > 1;
        });
        // A point at the edge of the screen. If a touch there meets the "Behind" of the topmost
        // window, tapping beside the window is offered as a way out named "beside it".
        constexpr Vec2 kCorner{5, 895};
        const Ref<SceneObject> met = is_in_window ? TouchCamera::Hit(kCorner) : nullptr;
        if (met && met == windows.back()->FindChild("Behind")) buttons.push_back({top, "beside it", kCorner});
        return buttons;
    }

    // ---- What comes of it -------------------------------------------------------------------------------------------

    void Hear(std::string_view path, const std::string& data) {
        // Runs when the server gets a request, and throws to refuse it. The wait holds the answer
        // back while the test is touching on; it comes before the filter below, so requests that
        // aren't noted are held as well.
        std::unique_lock lock(m_Lock);
        m_Opened.wait(lock, [this] { return !m_IsClosed; });
        // Requests passed over here are neither noted nor counted nor refused. Of those under
        // "games/", the ones beginning with getAcv are still heard.
        static const std::regex kByItself(
            "games/(?!getAcv)|customers/(registerOnlineId|.*AgentStatus)|friends/checkFriend|teams/getTeamChat|"
            "checkRescueStatus",
            std::regex::icase);
        if (std::regex_search(std::string(path), kByItself)) return;
        // Noted before it may be refused, so that the table shows refused requests too.
        m_Asked.push_back(std::string(path) + Terms(data));
        // One of them is refused, however often it comes.
        const bool is_first = m_Asked.front().starts_with(path);
        // The first noted request of a touch names the path. Of requests a, b, a, Refused turns
        // down both a, and ThenRefused turns down b. Trying again doesn't help, which is why
        // Follow answers the offer of a retry with cancel.
        if (m_Refused == (is_first ? How::Refused : How::ThenRefused))
            throw Rejection{"BADCONDITION", "いまはできません"};
    }
    // What isn't nothing, without what no two runs share.
    static std::string Terms(const std::string& data) {
        // Each pattern must fit the whole value. The first fits "0" and the empty text, the second
        // long runs of capitals and digits, dates, and ids with hex groups at the end. A plain
        // number of eight or more digits is hidden as well.
        static const std::regex kNothing("0|"), kChance(R"([0-9A-Z]{8,}|\d\d/\d\d/\d{4}.*|.*[0-9a-f]{4}-[0-9a-f]{12})");
        Texts texts;
        std::string terms;
        // Of a list the first element alone is told: "ids[0]" stays, "ids[1]" doesn't. A long
        // value shows as "…", so one still sees that it was sent.
        if (!data.empty() && ReadJson(data, texts))
            for (const auto& [name, value] : texts)
                if (!std::regex_match(value, kNothing) && (!name.ends_with("]") || name.ends_with("[0]")))
                    terms += fmt::format(
                        " {}={}", name,
                        value.size() > 250 || name == "check_key" || std::regex_match(value, kChance) ? "…" : value);
        return terms;
    }
    // What came of it, and whether the server had a part in it.
    Outcome Take(const std::string& out, How how) {
        // Looked up anew by name, since after a new start the buttons of the earlier round no
        // longer exist.
        const std::vector<Button> buttons = WaysOut();
        const auto button = std::ranges::find(buttons, out, NameOf);
        if (button == buttons.end()) return {.what = "is gone"};
        // Taken as text before the touch, because the live record changes under it.
        const std::string before = ToJson(User()), settings = ToJson(CurrentSettings());
        {
            // Set before the tap and in one go, so that the server's thread can't meet a
            // half-changed order and no request slips by unheard.
            const std::lock_guard lock(m_Lock);
            m_Asked.clear();
            m_Refused = how;
            m_IsClosed = how == How::Late;
        }
        m_Errors.clear();
        Pass(0.3f);
        // Directly before the tap, after the frames that may themselves have used up chance.
        CastAlike();
        Tap(button->place);
        if (how == How::Late) Insist(*button);
        Outcome outcome;
        std::string& line = outcome.what;
        line = Follow(how, outcome.has_film);
        outcome.is_question = IsAsked();
        {
            // Refusing ends here, or the saving and the way of the next Begin would be turned down
            // too.
            const std::lock_guard lock(m_Lock);
            m_Refused = How::InTime;
            outcome.asked = m_Asked.size();
            if (outcome.asked > 0) line += fmt::format("; asks {}", fmt::join(m_Asked, ", "));
        }
        // The record would be compared with none, and everything would look changed.
        const bool is_at_title = Find("TOUCH TO START", false).has_value();  // there is no player then
        if (const std::string changes = is_at_title ? "" : Changes(before, ToJson(User())); !changes.empty())
            line += "; changes " + changes;
        CompareFields(settings, ToJson(CurrentSettings()), "", [&](const std::string& name, auto was, auto is) {
            line += fmt::format("; sets {} {}→{}", name, was, is);
        });
        // Other errors go into the line, so a new one shows up as a difference in the table.
        for (const std::string& error : m_Errors)
            if (error != kTorn) line += "; error: " + error;
        return outcome;
    }
    // More touches than one, and then away from it, before any answer comes.
    void Insist(const Button& button) {
        // The server is closed during these 40 frames. The same place is touched again at the
        // 13th, and at the 25th something that leads back, if there is such a button.
        m_IsImpatient = true;
        for (int i = 0; i < 40; ++i) {
            Frame();
            if (i == 12) Tap(button.place);
            if (i != 24) continue;
            const std::vector<Button> buttons = ButtonsNow();
            const auto back = std::ranges::find_if(buttons, LeadsBack);
            if (back != buttons.end()) Tap(back->place);
        }
        m_IsImpatient = false;
        {
            // Opened under the lock and announced afterwards; without both, the server's thread
            // could go on waiting in Hear.
            const std::lock_guard lock(m_Lock);
            m_IsClosed = false;
        }
        m_Opened.notify_all();
    }
    // While impatient, only world and input move on, and nothing else that the base class does in
    // a frame. The frames are still counted.
    void Frame() override {
        if (!m_IsImpatient) return Explorer::Frame();
        World::Frame(Clock::Nominal());
        Input::NextFrame();
        ++frames;
    }
    // Reads what is told until something is to be decided, and says what that was and where one is then.
    std::string Follow(How how, bool& has_film) {
        std::string told;
        // At most 30 steps, so that windows which keep opening each other can't hold the test
        // forever; then it tells the place reached so far.
        for (int i = 0; i < 30; ++i) {
            // Looked for before anything else, as a film must be ended, skipped or torn before
            // buttons count. The reference turns empty when the film is gone, and the wait relies
            // on that.
            if (const Ref<MovieManager> film = World::FindComponent<MovieManager>()) {
                has_film = true;
                if (how == How::Torn) film->m_Player->errorReceived(kTorn);
                if (how == How::Skipped) Touch("SKIP");
                told += "a film → ";
                if (!Wait([&] { return !film; })) return told + "without an end";
                continue;
            }
            if (!Settle()) return told + "waits without an end";
            // A film may have begun while the game came to rest, so the round starts over to treat
            // it as one.
            if (World::FindComponent<MovieManager>()) continue;
            const char* next = nullptr;
            // The order is the rank: the first word found wins, so the offer of a retry goes
            // before an OK.
            for (const char* each : {"リトライ", "SKIP", "次へ", "OK", "NextPage", "Confirm", "タップで閉じる"})
                if (!next && Find(each, true, true)) next = each;
            // Some shows have no button to go on. They get a second by themselves, then a tap,
            // unless a film has begun by then.
            if (!next && IsShow()) {
                Pass(1);
                if (!World::FindComponent<MovieManager>()) Tap(View::ToPixel({0, 0}));
                continue;
            }
            if (!next) break;
            // Accepting the retry would bring the same refusal again and again.
            if (next == std::string("リトライ")) next = "キャンセル";
            if (!Find(next, true)) break;
            // SKIP outside of a show belongs to a story, whose words would only swell the table.
            const bool is_story = next == std::string("SKIP") && !IsShow();
            const bool is_help = Sys::CmnUI()->CmnDialog()->Shared<CmnUIHelpDialog>()->IsActive();
            const std::string page = (is_story ? "a story" : is_help ? "help" : Words()) + " → ";
            // Several pages of help in a row are told once: after the first "help → " the text
            // already ends so.
            if (!is_help || !told.ends_with(page)) told += page;
            Touch(next);
        }
        return told + Where();
    }
    // It goes on by itself, or by a tap anywhere; the lucky box does once its film is to come.
    static bool IsShow() {
        static const std::set<std::string> kShows{"ArrivalWindow", "GachaShow", "DepartureShow", "LuckyBoxWindow"};
        const std::vector<Ref<SceneObject>> windows = Windows();
        // While the lucky box offers "見ない" it is a choice and no show, so Follow stops there and
        // the ways out are tried. Once Label_Count is there, it counts as a show again.
        return !IsAsked() && !windows.empty() && kShows.contains(windows.back()->Name()) &&
               (!Find("見ない", true) || Find("Label_Count", false));
    }
    static std::string Words() {
        // Gathers the visible labels of the dialog or, without one, of the topmost window. Labels
        // that are nearly faded out don't count.
        const std::vector<Ref<SceneObject>> windows = Windows();
        std::string words;
        for (const View::Entry& entry : View::Entries()) {
            const auto* label = dynamic_cast<const Label*>(entry.widget);
            if (!label || entry.alpha < 0.4f || label->text.empty()) continue;
            const std::string way = WayTo(label->Host());
            const bool is_in_it = IsAsked() ? entry.panel && (entry.panel->Host().Name() == "Dialog" ||
                                                              entry.panel->Host().Name() == "Message")
                                            : !windows.empty() && way.starts_with(windows.back()->Name() + "/");
            if (is_in_it) words += (words.empty() ? "" : " ") + OneLine(label->text);
        }
        // Remaining times differ between runs: "12:30" and "3日" both become "…".
        static const std::regex kTimes(R"(\d+:\d\d(:\d\d)?|\d+(日|時間|分|秒))");
        words = std::regex_replace(words, kTimes, "…");
        // A dialog's words stand alone, as Where names the windows below it; otherwise the
        // window's name goes in front.
        return (IsAsked() || windows.empty() ? "" : windows.back()->Name() + " ") + "「" + words + "」";
    }
    static std::string Where() {
        // Home isn't named as a scene, and its menu is named when no other window is open, so that
        // the place isn't an empty text there.
        std::vector<std::string> names;
        const Ref<SceneBase> scene = Sys::Scene()->GetCurrent();
        if (scene && scene->Host().Name() != "SceneLabo") names.push_back(scene->Host().Name());
        for (const Ref<SceneObject>& window : Windows())
            if (window->Name() != "HomeMenu" || Windows().size() == 1) names.push_back(window->Name());
        if (IsInBattle())  // has questions of its own
            for (const Button& button : ButtonsNow())
                if (const std::size_t at = button.way.find("Dialogs/"); at != std::string::npos) {
                    // From "Dialogs/" up to the button's own name: "UI/Dialogs/Retire/Yes/" gives
                    // "Dialogs/Retire". One button is enough to know the dialog.
                    names.push_back(button.way.substr(at, button.way.rfind('/', button.way.size() - 2) - at));
                    break;
                }
        std::string place = fmt::format("{}", fmt::join(names, " > "));
        return IsAsked() ? place + " " + Words() : place;
    }
    // To the nearest, as the clocks of game and server may differ by a moment.
    static int Points(int over, int most, DateTime full) {
        // No time set means that nothing is missing. Otherwise the points are worked out from the
        // time until all are back: with 20 at most, none over and 2.02 healing times to go, 2 are
        // missing and 18 are there. A time already past counts as nothing missing.
        if (full == DateTime()) return over + most;
        const double missing = full.SecondsSince(DateTime::LocalNow()) / QuestDef::AP_HEAL_TIME;
        return over + most - std::max(static_cast<int>(std::lround(missing)), 0);
    }
    // What the player would notice.
    static std::string Changes(const std::string& before, const std::string& now) {
        // Both are read back from text, so neither is the live record, which goes on changing.
        const UserGameData old = *FromJson<UserGameData>(before), fresh = *FromJson<UserGameData>(now);
        std::vector<std::string> changes;
        // Told with its sign, and not at all if nothing changed.
        const auto count = [&](const std::string& what, int was, int is) {
            if (was != is) changes.push_back(fmt::format("{} {:+}", what, is - was));
        };
        count("gold", old.m_GoldData.GetAmount(), fresh.m_GoldData.GetAmount());
        count("gems", old.m_GemData.GetAmount(), fresh.m_GemData.GetAmount());
        const auto ap = [](const UserStatusData& of) { return Points(of.m_OverAP, of.GetMaxAp(), of.m_APHealEndTime); };
        const auto bp = [](const UserStatusData& of) { return Points(of.m_OverBP, of.GetMaxBp(), of.m_BPHealEndTime); };
        count("AP", ap(old.m_Status), ap(fresh.m_Status));
        count("BP", bp(old.m_Status), bp(fresh.m_Status));
        // Amounts before and after by item. An entry that one side lacks starts at 0, so new
        // things and used-up ones are both counted.
        std::map<int, std::pair<int, int>> things;
        for (const auto& [data, at] : {std::pair(&old, 0), std::pair(&fresh, 1)}) {
            const UserInventoryData& bag = data->m_Inventory;
            const auto add = [&](int item, int amount) {
                (at == 0 ? things[item].first : things[item].second) += amount;
            };
            // Materials come with an amount; every weapon and cat is an entry of its own and
            // counts as one.
            for (const auto& each : bag._material->_list) add(each->_item_id, each->_amount);
            for (const auto& each : bag._arms->_list) add(each->_item_id, 1);
            for (const auto& each : bag._camp_cat->_list) add(each->_item_id, 1);
        }
        for (const auto& [item, amounts] : things) {
            // Without a row in the item table the number stands for the name.
            const item_master_tblRow* info = ItemDef::GetItem(item);
            count(info ? info->_name : std::to_string(item), amounts.first, amounts.second);
        }
        for (std::size_t i = 1; i < old.m_AgentUnlockData._agents.size(); ++i) {  // nobody has the number 0
            // The two lists are compared place by place, so the later one must have at least as
            // many agents, in the same order.
            const AgentUnlockParam &was = *old.m_AgentUnlockData._agents[i], &is = *fresh.m_AgentUnlockData._agents[i];
            const std::string name = AgentDef::GetName(is._agent_id);
            // For one who has just joined that is enough; level, stars and arms would be told as
            // changes otherwise.
            if (was._is_lock != is._is_lock) {
                changes.push_back(name + " joins");
                continue;
            }
            count(name + "'s level", was._lv, is._lv);
            count(name + "'s stars", was._grow, is._grow);
            count(name + "'s aptitude", was._aptitude, is._aptitude);
            if (ToJson(was._equip) != ToJson(is._equip)) changes.push_back(name + "'s arms");
        }
        // Values of a battle follow from the others, and counters have tests of their own.
        static const std::regex kElsewhere("m_(Status|GemData|GoldData|AcvRecord|AgentUnlockData)"),
            kFollows(
                "_(attack|hp|durability|critical.*|evasion|damage_cut|dmg_bonus|food_supply|.._bonus|max_.*)|Changed|"
                "Is.*|"
                "Get.*|Count|_created|_idx|_list|gifts|_last_.*|_amount|_item_id|_books|_seq|_is_new|m_Last.*");
        for (const std::string& section : UserGameData::Sections()) {
            // These sections are told above in words or left out on purpose; the others are
            // compared field by field.
            if (std::regex_match(section, kElsewhere)) continue;
            const auto tell = [&](const std::string& name, std::string_view was, std::string_view is) {
                if (std::regex_match(name, kFollows)) return;
                // Short values are shown, as in "_stage_progress 3→4"; of long ones the name must
                // do.
                const bool is_short = was.size() < 12 && is.size() < 12;
                changes.push_back(is_short ? fmt::format("{} {}→{}", name, was, is) : name);
            };
            CompareFields(old.GetJsonData(section), fresh.GetJsonData(section), "", tell);
        }
        // The same field may change alike in several entries of a list, and that is told once.
        // Sorting is needed for that, since unique compares neighbours, and it keeps the line in
        // one order.
        std::ranges::sort(changes);
        changes.erase(std::unique(changes.begin(), changes.end()), changes.end());
        return fmt::format("{}", fmt::join(changes, ", "));
    }

    std::string m_StartName;  // where the ways begin, unless that is home
    // Empty means home. Begin calls it after the saving, so it finds the record prepared.
    std::function<void()> m_Start;
    std::vector<std::pair<std::string, std::string>> m_Teams;
    std::string m_Player, m_Settings, m_Saved;  // the record and settings here, and the record at the server
    std::mutex m_Lock;                          // of what the server's thread looks at
    // Tells the waiting server that m_IsClosed has become false.
    std::condition_variable m_Opened;
    std::vector<std::string> m_Asked;
    // Between the touches it stands at InTime, with which nothing is refused.
    How m_Refused = How::InTime;
    // The first belongs under m_Lock; the second is used by the frames of the test alone.
    bool m_IsClosed = false, m_IsImpatient = false;

  protected:
    // Grows over all ways of one test and is compared at its end.
    std::string m_Table;
    // Must be set before a way with "!" is taken: calling it empty throws std::bad_function_call,
    // which isn't a runtime_error and so isn't caught in Go.
    std::function<void()> m_Meanwhile;
    std::vector<Account> m_Players;  // as they were at first
    // Holds for all following ways of the test, until it is called again. The name begins their
    // lines in the table.
    void StartAt(const std::string& name, const std::function<void()>& go) {
        m_StartName = name;
        m_Start = [this, go] { go(), Settle(); };
    }

    // ---- What some windows need -------------------------------------------------------------------------------------

    void Change(const std::function<void(Account&)>& change) {
        // Changes the account at the server and not the record in the game. Reading, changing and
        // storing happen in one Between. The change is already inside it and can use
        // server.Players() directly.
        server.Between([&] {
            Account account = *server.Players().FindByDevice(Sys::Net()->GetDeviceUDID());
            change(account);
            server.Players().Store(account);
        });
    }
    void GoToStage(int stage, const std::string& sign) {
        Sys::Scene()->Jump("SceneQuest", ToQuest{.page = QUEST_MODE::SELECT_AGENT, .stage_id = stage});
        PressUntil(sign);
    }
    // One agent goes, and returning means that the first turn is there. If no battle comes, the
    // test stops here and not at some later touch.
    void Fight(Ptr<EntityOnlineAgentStatus> helper = nullptr, int stage = 1) {
        Sys::Scene()->Jump("SceneBattle", BattleOrder{.agents = {AGENT_ID{1}}, .stage_id = stage, .helper = helper});
        if (!Wait([] { return IsInBattle(); })) Stop("no battle");
        WaitForTurn();
    }
    // A copy of the first resident's first helper, marked with its owner's id and name. Being a
    // copy, it leaves m_Players as it is, which Restore still needs.
    Ptr<EntityOnlineAgentStatus> Borrow() {
        for (const Account& account : m_Players) {
            if (!account.is_resident) continue;
            const auto agent = Make<EntityOnlineAgentStatus>(*account.helpers[0]);
            agent->user_id = account.user_id;
            agent->nickname = account.nickname;
            return agent;
        }
        return nullptr;
    }
};

TEST_F(Answers, Gachas) {
    const auto rich = [] { User().AddGem(6000, false); };
    TakeEachWay({"ガチャ", "灯祭りガチャ"}, rich);
    TakeEachWay({"ガチャ"}, rich);
    TakeEachWay({"ガチャ", "灯祭りガチャ", "pt交換", "交換"}, [this] {
        // Points are counted at the server and in the store of the game, so both get the same 250;
        // otherwise window and server would disagree about what can be exchanged.
        Change([](Account& account) { account.gacha_points["fair_lantern_1"] = 250; });
        Sys::DataStore()->m_GachaPoint["fair_lantern_1"] = Make<EntityGachaPoint>();
        Sys::DataStore()->m_GachaPoint["fair_lantern_1"]->point = 250;
    });
    // Without the added gems, unlike the ways above.
    TakeEachWay({"ガチャ", "灯祭りガチャ", "10回ガチャ"});
    ExpectAccepted("tests/game/answers_gachas.txt", m_Table);
}
TEST_F(Answers, Gifts) {
    const auto two_agents = [this] {
        // The mail is emptied first, so that exactly these two agents lie in it, and taking them
        // brings more than one arrival in a row.
        Change([](Account& account) {
            account.mail.clear();
            for (const int agent : {7, 12}) {
                EntityIncentive one;
                one.title = "ふたり";
                one.kind = static_cast<int>(INCENTIVE_KIND::AGENT);
                one.data = agent;
                one.count = 1;
                account.Post(one);
            }
        });
    };
    TakeEachWay({"受信箱"});
    TakeEachWay({"受信箱"}, two_agents);
    const auto busy = [] { User().m_AcvRecord.IncValue(ACV_KIND::TOTAL_STRENGTHEN_AGENT, 5); };
    TakeEachWay({"依頼", "Tab0"}, busy);
    TakeEachWay({"初心者"}, busy);
    TakeEachWay({"期間依頼"});
    TakeEachWay({"動画報酬"});
    TakeEachWay({"Shop"});
    TakeEachWay({"Shop", "ジェム", "¥ 320"});
    TakeEachWay({"設定", "シリアルコード"});
    TakeEachWay({"アルバム"});
    TakeEachWay({"設定", "設定", "通知", "フレンド申請"});
    ExpectAccepted("tests/game/answers_gifts.txt", m_Table);
}
TEST_F(Answers, Agents) {
    const auto ready = [] {
        UserInventoryData& bag = User().m_Inventory;
        for (const int gun : {3201, 3001, 3001, 3001}) bag._arms->AddItem(gun, 1, true);
        for (const int item : {1005, 1033}) bag._material->AddItem(item, 20);
        User().AddGold(100'000, false);
        User().m_AgentUnlockData.SetEvolutionUnlockLevel(1);
    };
    TakeEachWay({"エージェント"}, [] {
        for (const int agent : {2, 3}) User().ObtainAgent(AGENT_ID{agent});
    });
    TakeEachWay({"エージェント", "育成", "おすすめ", "強化する"}, ready);
    // The same step without any gold: ready gives some, so all of it must be taken away after
    // that.
    TakeEachWay({"エージェント", "育成", "おすすめ", "強化する"},
                [=] { ready(), User().SubGold(User().m_GoldData.GetAmount(), false); });
    TakeEachWay({"エージェント", "育成", "進化", "進化する"}, ready);
    TakeEachWay({"エージェント", "装備"}, ready);
    TakeEachWay({"エージェント", "装備", "Place0"}, ready);
    TakeEachWay({"エージェント", "助っ人", "Slot0"}, ready);
    TakeEachWay({"エージェント", "仲間をさがす"}, ready);
    ExpectAccepted("tests/game/answers_agents.txt", m_Table);
}
TEST_F(Answers, Arms) {
    const auto ready = [] {
        // Two of each gun and two cats, because evolving uses up another of the same kind, and the
        // ways below choose one as "Row".
        UserInventoryData& bag = User().m_Inventory;
        for (const int gun : {3201, 3201, 3001, 3001}) bag._arms->AddItem(gun, 1, true);
        for (int i = 0; i < 2; ++i) bag._camp_cat->AddItem(4011);
        bag._material->AddItem(1017, 40);
        bag._material->AddItem(1167, 4);
        User().AddGold(100'000, false);
    };
    TakeEachWay({"武具", "Label_Part", "おすすめ", "Label_Do"}, ready);
    TakeEachWay({"武具", "拡張"}, ready);
    TakeEachWay({"武具", "Button_Order"}, ready);
    TakeEachWay({"武具", "Row"}, ready);
    TakeEachWay({"武具", "Label_Grow", "Row", "おすすめ", "強化する"}, ready);
    TakeEachWay({"武具", "Mark_Ready", "強化・進化", "同じ武具で進化", "Row", "進化する"}, ready);
    TakeEachWay({"武具", "ネコ", "Row", "進化", "Row", "進化する"}, ready);
    ExpectAccepted("tests/game/answers_arms.txt", m_Table);
}
TEST_F(Answers, Friends) {
    const auto friends = [this] {
        // Friends, gifts and the last visit belong to the account at the server, while the spent
        // AP belong to the record here. The visit is moved back a day, so that today's is a new
        // one.
        Change([](Account& account) {
            account.friends = {2, 3};
            account.gifts = {2};
            account.visited = account.visited.AddDays(-1);
        });
        User().SubAp(User().GetAp());
    };
    TakeEachWay({"フレンド"});
    TakeEachWay({"フレンド", "フレンド申請"});
    TakeEachWay({"フレンド", "フレンドを探す"});
    TakeEachWay({"フレンド", "フレンドを探す", "コードで探す"});
    TakeEachWay({"フレンド", "フレンドリスト"}, friends);
    TakeEachWay({"フレンド", "フレンドリスト", "解除"}, friends);
    TakeEachWay({"フレンド", "AP・BPの依頼"}, friends);
    ExpectAccepted("tests/game/answers_friends.txt", m_Table);
}
TEST_F(Answers, Teams) {
    const auto open = [] {
        User().m_QuestUnlockData._team_unlock = 1;
        User().AddGem(1500, false);
    };
    const auto joined = [=, this] {
        // Copied before the change, so that the team that was read stays untouched until the new
        // one is stored. Team and account must name each other, hence both are changed.
        open();
        Change([this](Account& account) {
            Team team = DeepCopy(*server.Players().ReadAll<Team>("team").front());
            team.members.push_back(account.user_id);
            account.team_id = team.data.team_id;
            server.Players().Store("team", team.data.team_id, ToJson(team));
        });
    };
    TakeEachWay({"大部隊", "大部隊を探す"}, open);
    TakeEachWay({"大部隊", "大部隊を探す", "灯守りの会"}, open);
    TakeEachWay({"大部隊", "大部隊を結成する", "15文字まで", "=灯の隊", "結成する"}, open);
    TakeEachWay({"大部隊"}, joined);
    TakeEachWay({"大部隊", "報酬一覧"}, joined);
    TakeEachWay({"大部隊", "大部隊詳細"}, joined);
    TakeEachWay({"大部隊", "大部隊詳細", "メンバー", "ユズ"}, joined);
    // Undoes both sides of joined while the game still shows the player as a member, so that the
    // next touch meets a server that knows better.
    m_Meanwhile = [this] {
        Change([this](Account& account) {
            Team team = DeepCopy(*server.Players().ReadAll<Team>("team").front());
            team.members.Remove(account.user_id);
            account.team_id.clear();
            server.Players().Store("team", team.data.team_id, ToJson(team));
        });
    };
    // The window is already open when the player is thrown out, and then each way out of it is
    // taken.
    TakeEachWay({"大部隊", "!thrown out"}, joined);
    TakeEachWay({"大部隊", "大部隊詳細", "!thrown out"}, joined);
    ExpectAccepted("tests/game/answers_teams.txt", m_Table);
}
TEST_F(Answers, OwnTeams) {
    const auto leads = [this] {
        User().m_QuestUnlockData._team_unlock = 1;
        Change([this](Account& account) {
            Team team = DeepCopy(*server.Players().ReadAll<Team>("team").front());
            team.members.push_back(account.user_id);
            team.data.owner_id = account.user_id;
            team.points[account.user_id] = 1'000'000;  // on top of the others
            // At most one request is added, as the list is no longer empty after the first. It
            // comes from a resident without a team, and not at all if the team already has
            // requests.
            for (const Account& other : m_Players)
                if (other.is_resident && other.team_id.empty() && team.requests.empty())
                    team.requests.push_back(other.user_id);
            account.team_id = team.data.team_id;
            server.Players().Store("team", team.data.team_id, ToJson(team));
        });
    };
    TakeEachWay({"大部隊", "大部隊詳細"}, leads);
    TakeEachWay({"大部隊", "大部隊詳細", "設定"}, leads);
    TakeEachWay({"大部隊", "大部隊詳細", "加入申請一覧"}, leads);
    TakeEachWay({"大部隊", "大部隊詳細", "メンバー", "管理"}, leads);
    ExpectAccepted("tests/game/answers_own_teams.txt", m_Table);
}
TEST_F(Answers, Exchanges) {
    // These coins are counted in the account, so they are given at the server. The pieces for the
    // other exchange lie in the bag and come to the server with the saving.
    const auto coins = [this] { Change([](Account& account) { account.friend_coins = 200; }); };
    TakeEachWay({"交換所", "友情コイン交換所", "交換"}, coins);
    TakeEachWay({"交換所", "金のかけら交換所", "交換"}, [] { User().m_Inventory._material->AddItem(7300, 35); });
    TakeEachWay({"交換所"}, coins);
    ExpectAccepted("tests/game/answers_exchanges.txt", m_Table);
}
TEST_F(Answers, Quests) {
    const auto way = [] {
        QuestUnlockParam& way = User().m_QuestUnlockData.GetUnlockParam(1);
        // The first area is open and well advanced, its first stage has all three challenges done,
        // and there are tickets to skip it. All features are opened beforehand, so that no opening
        // comes between the touches.
        way.SetUnlock();
        way._stage_progress = 10;
        User().m_QuestUnlockData.SetChallengeClear(1, {true, true, true}, false, false);
        User().m_Inventory._material->AddItem(QuestDef::SKIP_TICKET, 3);
        while (const auto feature = NextFeature()) Perform(OpenFeature{*feature});
        std::ranges::fill(User().m_AgentUnlockData._able_unlock_new_badges, 0);
    };
    // The AP go last, after everything way does, so that the battle is started with none.
    const auto tired = [=] { way(), User().SubAp(User().GetAp()); };
    StartAt("1-2", [this] { GoToStage(2, "バトル開始"); });
    TakeEachWay({}, way);
    TakeEachWay({"Boss1"}, way);
    TakeEachWay({"バトル開始"}, tired);
    // Stage 1 is the one whose challenges way marks as done, so the skipping is tried there.
    StartAt("1-1", [this] { GoToStage(1, "バトル開始"); });
    TakeEachWay({"スキップ"}, way);
    ExpectAccepted("tests/game/answers_quests.txt", m_Table);
}
TEST_F(Answers, Matches) {
    const auto way = [] {
        User().m_QuestUnlockData.GetUnlockParam(1)._stage_progress = 10;
        while (const auto feature = NextFeature()) Perform(OpenFeature{*feature});
        std::ranges::fill(User().m_AgentUnlockData._able_unlock_new_badges, 0);
    };
    const auto tired = [=] { way(), User().SubAp(User().GetAp()); };
    // Starts at the map and not at home, pressing on until matches can be chosen.
    StartAt("the map", [this] {
        Sys::Scene()->Jump("SceneQuest", ToQuest());
        PressUntil("マッチング");
    });
    TakeEachWay({"マッチング"}, way);
    TakeEachWay({"マッチング", "ミオ", "挑戦する"}, way);
    TakeEachWay({"マッチング", "ミオ", "挑戦する", "バトル開始"}, tired);
    ExpectAccepted("tests/game/answers_matches.txt", m_Table);
}
TEST_F(Answers, Battles) {
    StartAt("a battle", [this] { Fight(); });
    TakeEachWay({"メニュー"});
    TakeEachWay({"メニュー", "リタイア"});
    StartAt("who falls", [this] {
        // All fallen at once: with every agent's hp at 0, the turn is sent to the check of its
        // result, and the battle finds by itself that it is lost and asks whether to go on.
        Fight();
        for (const Ptr<PlayerParam>& agent : Setting().m_SetPlParams) agent->_hp = 0;
        Turn().SetState(BTL_TURN_STATE::RESULT_CHECK);
        WaitFor("続ける");
    });
    TakeEachWay({});
    TakeEachWay({"続ける"});
    ExpectAccepted("tests/game/answers_battles.txt", m_Table);
}
TEST_F(Answers, Ends) {
    StartAt("after a battle with a helper", [this] {
        // With a borrowed helper, the end of the battle holds a question that a battle fought
        // alone doesn't bring up here.
        Fight(Borrow());
        Win();
        PressUntil("やめておく");
    });
    TakeEachWay({});
    StartAt("after a battle", [this] {
        Fight(nullptr, 37);
        // Set before the win, so that a box comes, and back to 0 once it is offered, so that the
        // battles after it aren't touched by it.
        SetLuckyBoxes(100);
        Win();
        PressUntil("見ない");
        SetLuckyBoxes(0);
    });
    TakeEachWay({});
    StartAt("after the tower", [this] {
        Fight(nullptr, QuestDef::GetAreaData(QUEST_KIND::TOWER, 1)->GetStageIds().front());
        // Score and turns are fixed before the win, so that the result tells the same numbers in
        // each run.
        Setting().m_Score = 700;
        Setting().m_TurnNum = 5;
        Win();
        // Waits without pressing, so that the result itself is the window whose ways out are
        // taken.
        if (!Wait([] { return Find("Button_Next", true).has_value(); })) Stop("no result comes");
    });
    TakeEachWay({});
    ExpectAccepted("tests/game/answers_ends.txt", m_Table);
}

}  // namespace
}  // namespace zel
