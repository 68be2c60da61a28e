// Finds the way through all screens by itself: presses every button that can be got at, and remembers where each leads.
#pragma once

#include <deque>
#include <map>
#include <set>

#include "data/actions/quests_features.h"
#include "data/defs/enums/lesson.h"
#include "data/defs/enums/quest.h"
#include "data/defs/tables/agents.h"
#include "data/player/agent_def.h"
#include "data/player/agents.h"
#include "data/player/arms.h"
#include "data/player/arms_def.h"
#include "data/player/data_store.h"
#include "data/player/to_quest.h"
#include "data/player/user_game_data.h"
#include "engine/widget/sprite.h"
#include "player.h"
#include "ui/common/dialog_controller.h"
#include "ui/common/loading.h"
#include "ui/common/root.h"
#include "ui/widgets/tabs.h"
#include "ui/widgets/tiles.h"

namespace zel {

// Walks through the running game like a player who remembers the way. What is on the screen is
// read as a list of buttons, and the panels that can be touched give the place its name. Explore
// presses what is still fresh, judges the effect by comparing the screen before and after, and
// notes which press leads to which place. Towards searches these notes for the shortest known way
// to places with something left, or to home. The screen has to be settled before it is read, so
// Settle stands between the presses. Reopen, VisitAll and MakeRich use the same reading for
// shorter errands.
class Explorer : public Player {
  protected:
    // The place is where the button was when it was looked at, so a list of buttons is stale after
    // the next frame that moves something. The id leaves the place out: a button that has moved is
    // still the same, and rows with equal text count as one.
    struct Button {
        std::string way, text;  // by the names of what it lies in
        Vec2 place;
        std::string Id() const { return way + " " + text; }
    };
    using Sight = std::vector<std::uint64_t>;  // a number for each thing that is to be seen, sorted

    void SetUp() override {
        Player::SetUp();
        SetLogSink([this](LogLevel level, std::string_view line) {
            (m_Log += line) += '\n';
            if (level == LogLevel::Error) m_Errors.emplace_back(line);
        });
    }
    void TearDown() override {
        // Lines from the teardown still go into the log, but no longer count as errors.
        SetLogSink([this](LogLevel, std::string_view line) { (m_Log += line) += '\n'; });
        Player::TearDown();
    }

    // ---- What there is ----------------------------------------------------------------------------------------------

    static std::string OneLine(std::string text) {
        std::ranges::replace(text, '\n', '/');
        return text;
    }
    // Names from the page down to the object, without the "Windows" above them: a Close button in
    // Shop gives "Shop/Close/". PageOf and the tests for endings rely on the slash after each
    // name.
    static std::string WayTo(const SceneObject& object) {
        std::string way;
        for (const SceneObject* at = &object; at && at->Name() != "Windows"; at = at->Parent().Get())
            way = at->Name() + "/" + way;
        return way;
    }
    static bool IsButton(const SceneObject& object) {
        const Ref<EventTrigger> trigger = object.Get<EventTrigger>();
        const bool is_picture = object.Get<ItemIcon>() != nullptr;  // unless it leads somewhere
        // A PressScale makes a button, except on an item's picture. That one, like anything else,
        // counts when a click on it has a listener.
        return (object.Get<PressScale>() && !is_picture) || (trigger && !trigger->onClick.Empty());
    }
    static std::vector<Button> ButtonsNow() {
        std::vector<Button> buttons;
        for (const View::Entry& entry : View::Entries()) {
            const SceneObject& object = entry.widget->Host();
            const Ref<TouchArea> area = entry.widget->Get<TouchArea>();
            if (!area || !area->Enabled() || entry.alpha < 0.5f || !IsButton(object)) continue;
            const auto corners = entry.widget->WorldCorners();
            const Vec2 centre = View::ToPixel((corners[0] + corners[2]) * 0.5f);
            // What lies under another window is also among the entries. Only a button that is
            // itself hit at its centre can be pressed there.
            if (TouchCamera::Hit(centre) != &object) continue;
            std::string text;
            // The first label that isn't empty names the button; one with pictures alone keeps an
            // empty text.
            for (const Ref<Label>& label : object.GetAllBelow<Label>())
                if (text.empty()) text = OneLine(label->text);
            buttons.push_back({WayTo(object), text, centre});
        }
        return buttons;
    }
    // The screens that can be touched now, and what a box asks.
    static std::string Place() {
        // A set, so the same panels give the same name in whatever order they are drawn, and
        // however many buttons each has.
        std::set<std::string> panels;
        std::string asked;
        const bool is_asked = Sys::CmnUI() && Sys::CmnUI()->CmnDialog() && Sys::CmnUI()->CmnDialog()->IsOpen();
        for (const View::Entry& entry : View::Entries()) {
            if (!entry.panel) continue;
            const std::string& panel = entry.panel->Host().Name();
            if (const Ref<TouchArea> area = entry.widget->Get<TouchArea>(); area && area->Enabled())
                panels.insert(panel);
            // The words of an open box become part of the place, so two questions in the same
            // dialog are two places, each with its own buttons to press.
            if (const auto* label = dynamic_cast<const Label*>(entry.widget); is_asked && label && panel == "Dialog")
                asked += " | " + OneLine(label->text);
        }
        const Ref<SceneBase> scene = Sys::Scene() ? Sys::Scene()->GetCurrent() : nullptr;
        return fmt::format("{}: {}{}", scene ? scene->Host().Name() : "", fmt::join(panels, " "), asked);
    }
    // Where a thing is and how it looks; 0 when it isn't to be seen.
    static std::uint64_t Mark(const View::Entry& entry) {
        const std::string& name = entry.widget->Name();
        if (entry.alpha < 0.05f || name.starts_with("Layer")) return 0;  // effects
        // Rounded coarsely, so that a slight flicker isn't taken for a change: colours and alpha
        // to ninths, positions to steps of nine pixels. An x of 100 or 103 gives 11, while 105
        // gives 12.
        const auto in_steps = [](float value) { return std::lround(value * 9); };
        const Color& color = entry.widget->color;
        const Vec2 at = View::ToPixel(entry.widget->Host().WorldPosition());
        std::string_view what;
        if (const auto* label = dynamic_cast<const Label*>(entry.widget))
            what = label->text;
        else if (const auto* sprite = dynamic_cast<const Sprite*>(entry.widget))
            what = sprite->sprite;
        const std::hash<std::string_view> hash;
        // The lowest bit is set because 0 is kept for what isn't to be seen.
        return Mix(hash(name), hash(what), in_steps(color.r), in_steps(color.g), in_steps(color.b),
                   in_steps(entry.alpha), std::lround(at.x / 9), std::lround(at.y / 9)) |
               1;
    }
    static Sight Look() {
        Sight sight;
        for (const View::Entry& entry : View::Entries())
            if (const std::uint64_t mark = Mark(entry)) sight.push_back(mark);
        // The set differences and the binary search in Press need this order.
        std::ranges::sort(sight);
        return sight;
    }

    // ---- Pressing ---------------------------------------------------------------------------------------------------

    static bool Waits() {
        // While the scene or the dialogs aren't there yet, the game counts as waiting.
        if (!Sys::Scene() || Sys::Scene()->IsLoading() || !Sys::CmnUI() || !Sys::CmnUI()->CmnDialog()) return true;
        // An open box waits for the player, so this comes before the question whether the net is
        // busy. Otherwise a box shown during a request would never be answered.
        if (Sys::CmnUI()->CmnDialog()->IsOpen()) return false;
        return Sys::Net()->IsBusy() || Sys::CmnUI()->CmnLoadDialog()->IsOpen();
    }
    // False: something is waited for that doesn't come.
    bool Settle() {
        // Quiet has to last 0.4 seconds without a break, as one request often follows another: a
        // single waiting frame after 0.3 seconds starts the count again. After 30 seconds in all
        // it gives up.
        float quiet = 0;
        for (float left = 30; quiet < 0.4f && left > 0; left -= Clock::Nominal()) {
            Frame();
            quiet = Waits() ? 0 : quiet + Clock::Nominal();
        }
        return quiet >= 0.4f;
    }

    // What a press changes on the screen or outside; "" when that is nothing.
    std::string Press(const Button& button) {
        std::set<std::uint64_t> moving;  // by itself
        Sight before = Look();
        // Looks at the screen until three looks in a row are the same. A still page is done after
        // 0.3 seconds, a restless one after twelve looks. The first six merely replace the picture
        // to compare with; from the seventh on it stays fixed, and whatever differs is noted as
        // moving by itself.
        for (int i = 0, calm = 0; i < 12 && calm < 3; ++i) {
            Pass(0.1f);
            const Sight now = Look();
            calm = now == before ? calm + 1 : 0;
            if (i < 6) {
                before = now;  // what the last press has set off comes to its end
                continue;
            }
            std::ranges::set_symmetric_difference(before, now, std::inserter(moving, moving.end()));
        }
        const std::string place = Place();
        // Place and number of outside pages are taken before the tap, since they may change at
        // once.
        const std::size_t pages = opened.size();
        Tap(button.place);
        if (WhileWaiting) WhileWaiting(button);
        // The first sign ends the watch. Outside pages, waits and new places are asked for before
        // the pictures, because they would change those as well.
        for (float left = 1.5f; left > 0; left -= Clock::Nominal()) {
            Frame();
            if (opened.size() > pages) return "a page outside";
            if (Waits()) return "a wait";
            if (Place() != place) return "a place";
            Sight changed;
            std::ranges::set_symmetric_difference(before, Look(), std::back_inserter(changed));
            // Without this, an animation that was running anyway would pass for the effect of the
            // press.
            std::erase_if(changed, [&](std::uint64_t mark) { return moving.contains(mark); });
            if (changed.empty()) continue;
            // Names something that is there now and wasn't before. When the changed marks belong
            // only to things that have vanished, no entry matches, and the line below answers.
            for (const View::Entry& entry : View::Entries())
                if (std::ranges::binary_search(changed, Mark(entry))) return WayTo(entry.widget->Host());
            return "something is gone";
        }
        return "";
    }

    // ---- The way through it all -------------------------------------------------------------------------------------

    struct Step {
        // The effect is what Press answers, or kEndless. The button is empty when the endless wait
        // was met before anything was pressed.
        std::string place, button, effect, to;
    };
    static constexpr const char* kEndless = "a wait without an end";
    // Whatever ends the player, or the test.
    static bool IsTabu(const Button& button) {
        return button.text == "退会" || button.text == "削除する" || button.text == "TOUCH TO START";
    }

    // The first name of the way; a way without a slash is returned whole.
    static std::string PageOf(const std::string& way) { return way.substr(0, way.find('/')); }
    static bool IsWayOut(const Button& button) {
        return button.way.ends_with("/Close/") || button.way.ends_with("/Back/");
    }
    // Explore keeps these for last, because they may close a page that still has unpressed
    // buttons.
    static bool LeadsBack(const Button& button) {
        static const std::set<std::string> kWords{"OK",     "閉じる", "キャンセル", "やめる",
                                                  "いいえ", "もどる", "SKIP",       "次へ"};
        return IsWayOut(button) || kWords.contains(button.text);
    }
    // Pages don't keep it when they are left.
    static bool Arranges(const Button& button) {
        return button.way.ends_with("/Button_Order/") || button.way.ends_with("/Button_Filter/");
    }
    // From the map, or out of a battle.
    static bool LeadsHome(const Button& button) {
        static const std::set<std::string> kWords{"ホーム", "メニュー", "リタイア", "はい"};
        return kWords.contains(button.text);
    }

    // Until all is pressed that can be come to, or the walk is through. `refill` comes before each press.
    void Explore(const std::function<void()>& refill, const std::function<void(const Step&)>& tell) {
        constexpr int kMost = 3000;
        constexpr int kPatience = 40;       // presses that lead to nothing new
        constexpr std::size_t kAlike = 14;  // rows of a list
        std::set<std::string> pressed;
        std::map<std::string, std::set<std::string>> texts;
        std::string last;
        int stuck = 0, rounds = 0, aimless = 0;
        for (int i = 0; i < kMost; ++i) {
            refill();
            if (!Settle()) tell({last, "", kEndless, Place()});
            if (IsThrough && IsThrough()) return;
            Wait([] { return !ButtonsNow().empty(); }, 10);  // a window may still be coming
            const std::string place = Place();
            const std::vector<Button> buttons = ButtonsNow();
            const Button* next = nullptr;
            bool leaves = true;
            // Counted anew at each visit, as the place may offer other buttons by now. What is
            // passed over below isn't counted, so Towards won't come back for it.
            m_Fresh[place] = 0;
            for (const Button& button : buttons) {
                // Rows of a list share their way and differ in text. Once 14 different texts have
                // been pressed on one way, the remaining rows are passed over, or a long list
                // would use up the walk.
                if (IsTabu(button) || (IsForeign && IsForeign(button)) || pressed.contains(button.Id()) ||
                    texts[button.way].size() >= kAlike)
                    continue;
                ++m_Fresh[place];
                const bool is_last = LeadsBack(button) || Arranges(button);
                // The first ordinary button wins, and one that leaves or arranges serves until
                // such a one is found. With Close, List, Sort the choice goes from Close to List
                // and stays there.
                if (!next || (leaves && !is_last)) next = &button, leaves = is_last;
            }
            const bool is_home = Find("クエスト", true).has_value();
            if (is_home) m_Homes.insert(place);
            if (!next) next = Towards([this](const std::string& to) { return m_Fresh[to] > 0; }, place, buttons);
            // Counts the turns without a fresh button here or a known way to one.
            aimless = next ? 0 : aimless + 1;
            if (!next && is_home) {
                // Home's buttons are forgotten and pressed again four times; the fifth time that
                // nothing is left, the walk is over. The pressed buttons of other places stay
                // remembered.
                if (++rounds > 4) return;
                for (const Button& button : buttons) pressed.erase(button.Id());  // something may be left behind them
                continue;
            }
            if (!next) next = Towards([this](const std::string& to) { return m_Homes.contains(to); }, place, buttons);
            // At the third turn in a row without leaving a place, the usual ways back are given
            // up, and the search below takes over.
            stuck = place == last ? stuck + 1 : 0;
            last = place;
            const bool is_title = !next && Find("TOUCH TO START", true);  // which leads on by a new beginning only
            for (const auto& leads : {LeadsHome, LeadsBack})
                for (const Button& button : buttons)
                    if (!next && stuck < 3 && leads(button)) next = &button;
            // Begins at another button each turn, so that a place isn't tried with the same one
            // over and over: with 5 buttons and i = 12 the order is 2, 3, 4, 0, 1.
            for (std::size_t other = 0; !next && other < buttons.size(); ++other)
                if (const Button& button = buttons[(i + other) % buttons.size()]; !IsTabu(button)) next = &button;
            const bool is_stuck = !is_title && (!next || aimless > kPatience);
            if (is_stuck) ADD_FAILURE() << "nothing leads back from " << place;
            // From the title a new beginning is the normal way on. Elsewhere it is noted as a
            // failure first, and the walk goes on from home.
            if (is_title || is_stuck) {
                ComeHome();
                last = "";
                aimless = 0;
                continue;
            }
            pressed.insert(next->Id());
            m_Last[place] = *next;
            texts[next->way].insert(next->text);
            // What is gathered when `tell` is called therefore belongs to this press.
            m_Errors.clear();
            std::string effect = Press(*next);
            // The place has changed although the press did nothing, so the button was covered
            // before it could be hit. It is left as unpressed and gets another turn.
            if (effect.empty() && Place() != place) {
                pressed.erase(next->Id());  // something has come over it
                continue;
            }
            if (effect.empty()) effect = Press(*next);  // something else was still coming or going
            const Step step{place, next->Id(), effect, ""};
            if (!Settle()) tell({place, step.button, kEndless, Place()});
            const std::string to = Place();
            // Only presses that lead to another place are ways. One that no longer does is struck
            // out, or Towards would keep sending the walk through it.
            if (step.effect.empty() || to == place)
                m_Ways[place].erase(step.button);
            else
                m_Ways[place][step.button] = to;
            tell({place, step.button, step.effect, to});
        }
        ADD_FAILURE() << "the walk comes to no end";
    }

    // The page on top is closed and opened again, on the same tabs; false where something else comes first.
    bool Reopen(const std::string& page) {
        std::map<std::string, int> chosen;
        // Remembered by way and not by reference, since the page may be built anew when it opens.
        for (const Ref<UITab>& tab : TabsOf(page)) chosen[WayTo(tab->Host())] = tab->SelectedIdx;
        const auto press = [this](const std::function<bool(const Button&)>& is_it) {
            const std::vector<Button> buttons = ButtonsNow();
            const auto button = std::ranges::find_if(buttons, is_it);
            if (button == buttons.end()) return false;
            Tap(button->place);
            return Settle();
        };
        const auto closes = [&](const Button& button) { return IsWayOut(button) && PageOf(button.way) == page; };
        if (!press(closes)) return false;
        // The press that Explore last made at the place now uncovered, which should be the one
        // that opened the page. Explore must have been there before; otherwise this is an empty
        // button.
        const Button opener = m_Last[Place()];  // it may tell something else by now
        const auto opens = [&](const Button& button) {
            // Compared by way and position, because rows of a list share their way and the text
            // may have changed. Two pixels allow for rounding.
            return button.way == opener.way && (button.place - opener.place).Length() < 2;
        };
        if (!press(opens)) return false;
        for (const Ref<UITab>& tab : TabsOf(page))
            if (const int index = chosen[WayTo(tab->Host())]; index != tab->SelectedIdx) {
                tab->OnClickTab(&tab->GetTabButton(index)->Host());
                Settle();
            }
        return std::ranges::any_of(ButtonsNow(), closes);
    }
    static std::vector<Ref<UITab>> TabsOf(const std::string& page) {
        std::vector<Ref<UITab>> tabs;
        // Goes up from each visible widget to the tabs around it. Many widgets share the same
        // tabs, hence the search for duplicates, and the slash after the page keeps "Shop" from
        // matching "ShopList/".
        for (const View::Entry& entry : View::Entries())
            if (const Ref<UITab> tab = entry.widget->Host().GetAbove<UITab>();
                tab && WayTo(tab->Host()).starts_with(page + "/") && std::ranges::find(tabs, tab) == tabs.end())
                tabs.push_back(tab);
        return tabs;
    }

    // From home to each of its pages, and there to each tab.
    void VisitAll(const std::function<void(const std::string&)>& visit) {
        const auto press = [this](const std::string& id) {
            Settle();
            // Looked up anew by id, as the list the caller goes through was made before other
            // pages were opened. A button that is gone is skipped.
            const std::vector<Button> buttons = ButtonsNow();
            const auto button = std::ranges::find(buttons, id, &Button::Id);
            if (button == buttons.end()) return false;
            Tap(button->place);
            Settle();
            Pass(1);  // until it has come in
            return true;
        };
        Settle();
        visit("home");
        for (const Button& page : ButtonsNow()) {
            const bool leads_away = page.text == "クエスト" || page.text == "タイトル" || page.text == "タワー";
            if (IsTabu(page) || leads_away || page.way.find("Banners") != std::string::npos || !press(page.Id()))
                continue;
            visit(page.Id());
            for (const Button& tab : ButtonsNow())
                if (tab.way.find("/Tab") != std::string::npos && press(tab.Id())) visit(page.Id() + " > " + tab.Id());
            // Up to twelve presses on whatever leads back, until the quest button shows that home
            // is reached. If that isn't enough, the game is started again.
            for (int i = 0; i < 12 && !Find("クエスト", true); ++i) {
                const std::vector<Button> buttons = ButtonsNow();
                const auto way = std::ranges::find_if(buttons, LeadsBack);
                if (way != buttons.end()) Tap(way->place);
                Settle();
            }
            if (!Find("クエスト", true)) ComeHome();
        }
    }
    // The words and pictures of a screen.
    static std::set<std::string> Read() {
        std::set<std::string> seen;
        for (const View::Entry& entry : View::Entries()) {
            const auto* label = dynamic_cast<const Label*>(entry.widget);
            const auto* sprite = dynamic_cast<const Sprite*>(entry.widget);
            if (entry.alpha < 0.3f || (!label && !sprite) || entry.widget->Name().starts_with("Layer")) continue;
            seen.insert(WayTo(entry.widget->Host()) + " " + (label ? OneLine(label->text) : sprite->sprite));
        }
        return seen;
    }
    void ComeHome() {
        if (Sys::Battle() && Sys::Battle()->HasOpenBattle()) Sys::Battle()->DropOpenBattle();
        // Answers that a test has broken are mended before the restart, since the way home needs
        // the server.
        server.Mend();
        Restart();
        Touch("TOUCH TO START");
        WaitForHome();
    }

    // Somebody else's agent comes along, and what the battle has brought is being told.
    void WinWithHelper(int stage) {
        Sys::Scene()->Jump("SceneQuest", ToQuest{.page = QUEST_MODE::SELECT_AGENT, .stage_id = stage});
        PressUntil("おすすめ編成");
        for (const char* button : {"おすすめ編成", "助っ人選択へ", "Row", "出発する"}) Touch(button);
        Win();
        // Ends with the result on the screen and its button not yet pressed, so the caller can
        // look at it.
        if (!Wait([] { return Find("Button_Next", true).has_value(); })) Stop("no result comes");
    }

    // All that one can come to: both stories, everybody, and some of everything.
    void MakeRich() {
        UserGameData& user = CurrentPlayer();
        for (const int story : {0, 40000})
            for (int area = 1; area <= 8; ++area) {
                QuestUnlockParam& way = user.m_QuestUnlockData.GetUnlockParam(story + area);
                way.SetUnlock();
                way._stage_progress = 10;
            }
        user.m_QuestUnlockData.SetChallengeClear(1, {true, true, true}, false, false);
        user.m_QuestUnlockData._team_unlock = 1;
        // Ids without a name belong to nobody and are passed over.
        for (int id = 2; id <= 60; ++id)
            if (!AgentDef::GetName(AGENT_ID{id}).empty()) user.ObtainAgent(AGENT_ID{id}, id < 30 ? 20 : 1);
        for (int id = 1; id < 8000; ++id) {
            if (!ItemDef::GetItem(id)) continue;
            if (ItemDef::IsArms(id))
                user.m_Inventory._arms->AddItem(id, 1, false);
            else if (ItemDef::IsCampCat(id))
                user.m_Inventory._camp_cat->AddItem(id), user.m_Inventory._camp_cat->AddItem(id);
            else
                user.m_Inventory._material->AddItem(id, 40);
        }
        while (const auto feature = NextFeature()) Perform(OpenFeature{*feature});
        // The gifts above may leave marks for new things; they are cleared before saving.
        std::ranges::fill(user.m_AgentUnlockData._able_unlock_new_badges, 0);
        Sys::DataStore()->SaveUserGameData(true);
        // The new start reads what was saved, so the save has to be complete before the game is
        // closed.
        Wait([] { return Sys::DataStore()->IsSaveCompleted(); });
        ComeHome();
    }

    std::function<void(const Button&)> WhileWaiting;  // after each press
    std::function<bool(const Button&)> IsForeign;     // others press it; or null
    std::function<bool()> IsThrough;                  // the walk ends here already; or null
    std::vector<std::string> m_Errors;                // since the last press
    std::map<std::string, int> m_Fresh;               // buttons that weren't pressed yet, by place
    // From a place, by the id of a button, to the place where it led last.
    std::map<std::string, std::map<std::string, std::string>> m_Ways;

  private:
    // By what has led on before.
    const Button* Towards(const std::function<bool(const std::string&)>& is_goal, const std::string& place,
                          const std::vector<Button>& buttons) {
        // A search in widening circles, so the nearest goal is found first. Each place inherits
        // the press that begins its way: if A leads from here to a list and B from there to a
        // detail, both are noted with A. The starting place is entered at the outset and so is
        // never a goal itself.
        std::map<std::string, std::string> first{{place, ""}};  // press on the way there
        std::deque<std::string> line{place};
        while (!line.empty()) {
            const std::string at = line.front();
            line.pop_front();
            for (const auto& [button, to] : m_Ways[at]) {
                if (!first.emplace(to, at == place ? button : first[at]).second) continue;
                line.push_back(to);
                if (!is_goal(to)) continue;
                const auto found = std::ranges::find(buttons, first[to], &Button::Id);
                if (found != buttons.end()) return &*found;
                // The noted way is dropped and the search begins anew. It comes to an end, because
                // each repetition has one way less.
                m_Ways[place].erase(first[to]);  // it isn't there any more
                return Towards(is_goal, place, buttons);
            }
        }
        return nullptr;
    }

    // Several, because the name of a place contains the panels that happen to be open beside the
    // quest button.
    std::set<std::string> m_Homes;
    std::map<std::string, Button> m_Last;  // the last press, by place
};

}  // namespace zel
