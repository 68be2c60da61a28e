/*
 * Shows the events as a column of banners beside a map of places, and the areas of one event once
 * it is chosen. m_Event tells the two lists apart: at 0 the rows are m_Events, otherwise they are
 * the m_Areas of that event. m_Words is filled along with either list, so one row number finds the
 * banner, its words and what it stands for. Moving through the column moves the walker or the map,
 * and a touch on the banner in focus opens the event's areas, answers with an area, or tells why
 * it can't be entered.
 */
#include "screens/quest/tower_page.h"

#include "app/services/sound.h"
#include "app/services/sound_player.h"
#include "app/util/numbers.h"
#include "data/actions/action.h"
#include "data/defs/difficulty_set.h"
#include "data/defs/enums/agent.h"
#include "data/defs/enums/quest.h"
#include "data/defs/names/se_name.h"
#include "data/defs/reward.h"
#include "data/defs/tables/agents.h"
#include "data/player/agent_info.h"
#include "data/player/agents.h"
#include "data/player/arms_def.h"
#include "data/player/data_store.h"
#include "data/player/definitions.h"
#include "data/player/event_areas.h"
#include "data/player/event_def.h"
#include "data/player/quest_def.h"
#include "data/player/server_files.h"
#include "data/player/user_game_data.h"
#include "engine/base/text.h"
#include "engine/record/fields.h"
#include "engine/widget/view.h"
#include "net/connection/sys_net.h"
#include "net/records/events.h"
#include "screens/quest/map.h"
#include "screens/quest/rescue_badge.h"
#include "ui/common/preview.h"
#include "ui/common/rewards.h"
#include "ui/common/tell.h"
#include "ui/widgets/focus_column.h"
#include "ui/widgets/places.h"
#include "ui/widgets/tiles.h"

namespace zel {

FIELDS(EventBanner, Picture_Large, Picture_Small, Icon, Mark, Key_Large, Key_Small, Shadows_Large, Shadows_Small,
       Label_Name, Label_SmallName, Label_Words, Label_Time, Label_Mark, Label_Keys, Label_SmallKeys, Label_SmallMark)
FIELDS(TowerPage, Map, Walker, Button_Home, Button_Back, Button_Adventures, Button_Shadows, Root_Event, Root_Keys,
       Label_None, Tab_Kind, Column, Wheel_Large, Wheel_Small, Picture_Event, Label_Event, Label_EventWords, Label_Keys,
       Label_Shadows, Keys, OnClickBanner, OnChangeTab, OnClickBack, OnClickStory, OnClickAdventures, OnClickShadows)
PREVIEW(TowerPage, 0)

namespace {

constexpr int kTabs = 4, kDailyEvent = 5100;
constexpr float kFar = 1, kNear = 1.9f, kGlide = 0.5f;
constexpr Vec2 kFree{-290, 10}, kBelowKeys{-290, -130};  // the middle of what the banners leave free

bool IsTraining(int event_id) { return event_id >= 5000 && event_id <= 5002; }
// An event is there not only while it runs but also while it is being prepared and while its
// results are shown.
bool IsThere(const EntityEventQuest& event) { return event.IsValidDate() || event.IsStandby() || event.IsResult(); }

// No file gives no path, and Load takes an empty path for "no picture". EventPath is never asked
// for a file without a name.
std::string PicturePath(const EntityEventQuest& event, const std::string& file) {
    return file.empty() ? "" : EventPath(event.event_id, file);
}

// Pictures stay as long as the page, which shows them again and again.
std::map<std::string, Ptr<Texture>> s_Pictures;
std::map<const Picture*, std::string> s_Shown;  // a late answer never covers the next event's picture

// Whoever has no picture shows the plate behind it.
void Load(const Ref<Picture>& picture, const std::string& path) {
    // Holds its own Ref to the picture, because it is called again when a download arrives, long
    // after Load has returned.
    const auto show = [picture](const Ptr<Texture>& texture) {
        picture->texture = texture;
        picture->Host().SetActive(texture != nullptr);
    };
    // Noted before the request, and compared when the answer comes. If a banner changes from one
    // event to another while the first picture is still on its way, that picture is stored in
    // s_Pictures but not shown.
    s_Shown[&*picture] = path;
    // The same picture may have shown a strip cut out by ShowPlace. This brings back the whole of
    // it.
    picture->uv = {0, 0, 1, 1};
    const auto known = s_Pictures.find(path);
    // A known picture appears at once; otherwise the old one is hidden while the new one is
    // fetched.
    show(known == s_Pictures.end() ? nullptr : known->second);
    // A failed download isn't stored, so the next Load of that path asks again. A path that is
    // known never goes to the net.
    if (path.empty() || known != s_Pictures.end() || !Sys::Net()) return;
    Sys::Net()->GetTextureAsync(path, Bound(&*picture, [path, show, shown = &*picture](const Ptr<Texture>& texture) {
                                    if (texture) s_Pictures[path] = texture;
                                    if (s_Shown[shown] == path) show(texture);
                                }));
}

// An item of 0 or less means that no key is needed, and the sprite is hidden.
void ShowKey(const Ref<Sprite>& sprite, int item) {
    sprite->Host().SetActive(item > 0);
    if (item > 0) NimbrelDef::SetIncentiveSprite(*sprite, INCENTIVE_KIND::ITEM, item);
}

// A strip of it, as wide as the banner.
void ShowPlace(const Ref<Picture>& picture, const std::string& place) {
    // Takes the picture out of any download still under way: the path of a download is never
    // empty, so its late answer no longer fits and can't cover the place.
    s_Shown[&*picture].clear();
    picture->texture = PictureOfPlace(place);
    picture->Host().SetActive(picture->texture != nullptr);
    if (!picture->texture) return;
    constexpr float kWide = 0.55f, kMiddle = 0.6f;
    // The height of the strip as a share of the texture, chosen so that nothing is stretched. For
    // a picture of 400 by 100 and a texture of 1000 by 500 it is 0.55 * 100 / 400 * 1000 / 500 =
    // 0.275. That cuts out 550 by 137.5, again four to one.
    const float tall = kWide * picture->height / picture->width * static_cast<float>(picture->texture->Width()) /
                       static_cast<float>(picture->texture->Height());
    picture->uv = {0.5f - kWide / 2, kMiddle - tall / 2, kWide, tall};
}

}  // namespace

void ShowBanner(const Ref<Picture>& picture, EntityEventQuest& event) {
    Load(picture, PicturePath(event, event.BigBanner()));
}

// ---- Banners --------------------------------------------------------------------------------------------------------

void EventBanner::Show(const BannerWords& words) {
    // Indexed by the mark, so the order must be that of the marks in BannerWords.
    static constexpr const char* kMarks[] = {"", "NEW", "CLEAR", "結果発表中"};
    // Areas bring a place, whose picture is cut to a strip; events bring paths, which may have to
    // be downloaded first.
    if (words.place.empty()) {
        Load(Picture_Large, words.large);
        Load(Picture_Small, words.small);
    } else {
        ShowPlace(Picture_Large, words.place);
        ShowPlace(Picture_Small, words.place);
    }
    Label_Name->text = Label_SmallName->text = words.name;
    // While results are shown, their mark stands alone, without description or time.
    Label_Words->text = words.mark == BannerWords::Result ? "" : words.words;
    Label_Time->text = words.mark == BannerWords::Result ? "" : words.time;
    Label_Mark->text = kMarks[words.mark];
    Label_SmallMark->text =
        words.mark == BannerWords::Result ? "結果\n発表中" : kMarks[words.mark];  // beside the picture
    Mark->Host().SetActive(words.mark != BannerWords::None);
    Shadows_Large->SetActive(words.has_shadows);
    Shadows_Small->SetActive(words.has_shadows);
    Icon->Host().SetActive(!words.icon.empty());
    if (!words.icon.empty()) Icon->Set(words.icon);
    ShowKey(Key_Large, words.key);
    ShowKey(Key_Small, words.key);
    Label_Keys->text = Label_SmallKeys->text = words.keys;
    // Dark goes before Result. Over a place the picture is dimmed once more, so a dark banner
    // shows it at 0.45 * 0.75, about 0.34, while its plate stays at 0.45.
    const float light = words.is_dark ? 0.45f : words.mark == BannerWords::Result ? 0.6f : 1;
    Get<Sprite>()->Set(words.is_hard ? "row_on" : "row");
    const float shown = words.place.empty() ? light : light * 0.75f;  // the words lie on it
    for (const Ref<Picture>& picture : {Picture_Large, Picture_Small})
        picture->color = words.tint * Color{shown, shown, shown, 1};
    Get<Sprite>()->color = {light, light, light, 1};
}

BannerWords TowerPage::wordsOf(EntityEventQuest& event) const {
    const int id = event.event_id;
    // The short text steps in where there is no description.
    BannerWords words{.name = event.title, .words = event.desc_text.empty() ? event.sub_text : event.desc_text};
    words.large = PicturePath(event, event.IsStandby() ? event.banner_standby : event.BigBanner());
    words.small = PicturePath(event, event.SmallBanner());
    // The daily event tells how many of its towers are left instead of a time: with 10 towers and
    // 3 cleared, 7/10. The lower limit of 0 holds if more are listed as cleared than there are.
    if (id == kDailyEvent) {
        const int all = QuestDef::GetExTowerDataList(id).Count();
        const int done = CurrentPlayer().m_QuestUnlockData.GetDailyClearList().Count();
        words.time = fmt::format("{}/{}", std::max(all - done, 0), all);
    } else if (constexpr double kLong = 357 * 86400.; !event.IsStandby() && event.GetDiffTime() < kLong) {
        // Reached only by events that have begun and end in less than 357 days. A longer one gets
        // no time at all.
        words.time = "終了まで" + event.GetDiffTimeLabel("あと").value_or("");
    }
    words.has_shadows =
        EventDef::IsDispGuerrillaIcon(event) && QuestDef::GetEventQuestFirst(EX_TOWER_KIND::GUERRILLA) != nullptr;
    const AGENT_ID agent = EventDef::GetEventPromiseAgent(event);
    // The first reason that applies wins: towers not yet unlocked, then still in preparation, then
    // an agent who is missing. Only without such a reason do results or the marks for new and
    // cleared count. A filled why makes OnClickBanner tell it instead of opening the event.
    if (!CurrentPlayer().m_QuestUnlockData.IsUnlockExTower()) {
        words.why = EventDef::WhyNoTowers();
        words.is_dark = true;
    } else if (event.IsStandby()) {
        words.why = "開催準備中です";
        words.words.clear();
    } else if (agent != AGENT_ID{} && CurrentPlayer().m_AgentUnlockData.GetParam(agent)->IsLock()) {
        words.why = EventDef::GetEventPromiseMessage(event);
    } else if (event.IsResult()) {
        words.mark = BannerWords::Result;
    } else {
        const EventState state = EventDef::GetState(id);
        words.mark = state == EventState::New       ? BannerWords::New
                     : state == EventState::Cleared ? BannerWords::Clear
                                                    : BannerWords::None;
    }
    // The banner has room for the first line only; the touch tells all of it. Without a line
    // break, find returns npos and substr takes the whole text.
    if (!words.why.empty()) words.time = words.why.substr(0, words.why.find('\n'));
    return words;
}

BannerWords TowerPage::wordsOf(const QuestAreaData& area) const {
    const Ptr<EntityEventQuest> event = QuestDef::GetEventQuest(area.m_EventId);
    // The picture of the night is used where there is none of the day.
    BannerWords words{.name = area.m_AreaName,
                      .words = area.m_Desc1,
                      .icon = area.m_IconSpriteName,
                      .place = area.m_DayBgName.empty() ? area.m_NightBgName : area.m_DayBgName};
    if (!area.m_Desc2.empty()) words.words += "\n" + area.m_Desc2;
    words.is_hard = area.m_IsHard;
    if (event && event->ex_tower_kind == EX_TOWER_KIND::EXP)  // a tower for each type
        words.tint = Lerp(Color(), AgentDef::GetAgentTypeColor(area.GetStageData(1)->QuestDiff().Em_Type), 0.5f);
    const bool is_open = EventDef::IsAreaOpen(area);
    // New means open, but still locked in the player's own data. Clear needs the area done and
    // also each boss of its sub-events beaten. Areas of the kind TOWER, and closed ones, get no
    // mark here.
    if (area.m_QuestKind != QUEST_KIND::TOWER && is_open) {
        if (CurrentPlayer().m_QuestUnlockData.GetUnlockParam(area.m_AreaId).IsLock())
            words.mark = BannerWords::New;
        else if (EventDef::IsAreaDone(area) && std::ranges::all_of(EventDef::GetSubEventStages(area), [](int boss) {
                     return CurrentPlayer().m_QuestUnlockData.IsStageClear(boss, false);
                 }))
            words.mark = BannerWords::Clear;
    }
    // The branches exclude each other, and the key comes first. A closed area that a key can open
    // is neither dark nor given a why, so a touch on it is still answered and the key can be
    // offered. Once it is open, a key of 0 hides the picture of it.
    if (event && event->open_key >= 1) {
        words.mark = BannerWords::None;
        words.key = is_open ? 0 : event->open_key;
        words.keys = is_open ? "開放中!" : "1";
    } else if (IsTraining(area.m_EventId)) {
        // The first stage stands for the area: its key and its cost are shown as the least one
        // needs. Without a first stage both stay empty.
        const Ptr<QuestStageData> first = area.GetStageData(1);
        words.mark = BannerWords::None;
        words.key = first ? first->m_OpenKey : 0;
        words.keys = first ? fmt::format("{}〜", first->m_KeyCost) : "";
    } else if (!is_open) {
        // The why set here blocks the banner: a touch only tells it. The daily event is asked
        // about first, so its own reason goes before the one for weekly towers.
        const bool of_today = area.m_EventId == kDailyEvent;
        words.why = of_today                        ? "本日はこれ以上挑戦できません"
                    : QuestDef::IsWeeklyTower(area) ? "現在開催されていません"
                                                    : "このエリアはまだ開放されていません";
        words.is_dark = true;
        words.time = words.why;
    }
    return words;
}

// ---- The page -------------------------------------------------------------------------------------------------------

void TowerPage::OnOpen(int event_id) {
    // The tabs stand in the order of EX_TOWER_TAB, as the selected index is turned into that type
    // and back.
    Tab_Kind->SetTabs({"開催中", "強化", "復刻", "挑戦"});
    // The wheels turn against each other as the column moves, the large one at 0.275 of the small
    // one's pace.
    Column->OnMove = Bound(this, [this](float way) {
        Wheel_Large->Host().SetRotation({0, 0, Wheel_Large->Host().Rotation().z + way * 0.275f});
        Wheel_Small->Host().SetRotation({0, 0, Wheel_Small->Host().Rotation().z - way});
    });
    // In the list of events each row has its own place, so the walker goes there. Areas all belong
    // to the place of their event, and the map only turns to it once more.
    Column->OnFocus = Bound(this, [this](int row) {
        Sys::Sound()->PlaySE(SE_NAME::QUEST_STEP);
        if (m_Event == 0)
            walkTo(m_Events[row]->event_id, kGlide);
        else
            approach(m_Event);
    });
    showPlaces();
    const Ptr<EntityEventQuest> event = QuestDef::GetEventQuest(event_id);
    // A tab beyond the last one is shown under the last: 5 would become 3.
    if (event) Tab_Kind->SetSelect(std::min(static_cast<int>(event->ex_tower_tab), kTabs - 1));
    // Goes straight to the event's areas if it has some listed. Otherwise the list of events
    // opens, with this event in focus if it is there.
    if (event && !EventDef::GetListedAreas(event_id).empty())
        ShowAreas(event_id, 0);
    else
        ShowEvents(event_id);
}

List<Ptr<EntityEventQuest>> TowerPage::eventsOf(EX_TOWER_TAB tab) const {
    List<Ptr<EntityEventQuest>> events;
    // Sub-events are left out, as are running ones whose state is Gone. Events in preparation or
    // with results are taken without asking for their state.
    for (const auto& [id, event] : Sys::DataStore()->m_EventQuest)
        if (IsThere(*event) && event->ex_tower_tab == tab && !event->sub_event_flg &&
            (!event->IsValidDate() || EventDef::GetState(id) != EventState::Gone))
            events.push_back(event);
    // Stable, so events with the same sort number keep the order they have in the data store.
    std::ranges::stable_sort(events, {}, [](const auto& event) { return event->GetSortNum(); });
    return events;
}

void TowerPage::showTabs() {
    bool any = false;
    for (int tab = 0; tab < kTabs; ++tab) {
        // A tab without events can't be chosen, and the whole row of tabs goes if none has any.
        const bool has_events = !eventsOf(EX_TOWER_TAB{tab}).empty();
        Tab_Kind->GetTabButton(tab)->SetDisable(!has_events);
        any |= has_events;
    }
    Tab_Kind->Host().SetActive(any);
}

void TowerPage::ShowEvents(EX_TOWER_TAB tab) {
    // Only a wish: if this tab has no events, ShowEvents goes on to another.
    Tab_Kind->SetSelect(static_cast<int>(tab));
    ShowEvents();
}
void TowerPage::ShowEvents(int focus) {
    using enum EX_TOWER_TAB;
    // Set first, because OnFocus and OnFrame tell by it which list is shown.
    m_Event = 0;
    showTabs();
    m_Events = eventsOf(EX_TOWER_TAB{Tab_Kind->SelectedIdx});
    // If the chosen tab is empty, the first of these with events takes its place, and the tab on
    // the screen follows. If all are empty, the list stays empty and Label_None appears.
    for (const EX_TOWER_TAB other : {NORMAL, CHALLENGE, STRENGTHEN, EVENT_RE})
        if (m_Events.empty()) {
            m_Events = eventsOf(other);
            if (!m_Events.empty()) Tab_Kind->SetSelect(static_cast<int>(other));
        }
    // Must be complete before Column->Show: the column has its banners filled row by row from
    // m_Words.
    m_Words.clear();
    for (const Ptr<EntityEventQuest>& event : m_Events) m_Words.push_back(wordsOf(*event));
    const auto first = std::ranges::find(m_Events, focus, [](const auto& event) { return event->event_id; });
    // An event that isn't in this list puts the focus on the first row.
    const int row = first == m_Events.end() ? 0 : static_cast<int>(first - m_Events.begin());
    Column->Show(m_Words.Count(), row,
                 [this](SceneObject& banner, int i) { banner.Get<EventBanner>()->Show(m_Words[i]); });
    Label_None->SetActive(m_Events.empty());
    Root_Event->SetActive(false);
    Button_Back->SetActive(false);
    Button_Home->SetActive(true);
    Button_Adventures->SetActive(CurrentPlayer().m_QuestUnlockData.IsUnlockExTower() &&
                                 !QuestDef::GetEventQuestAll(EX_TOWER_KIND::BOND).empty());
    showShadows();
    Button_Shadows->Get<RescueBadge>()->Check();
    Walker->SetActive(!m_Events.empty());
    // Put there at once; the walker only glides when the focus moves.
    if (!m_Events.empty()) walkTo(m_Events[row]->event_id, 0);
    const bool is_narrow = View::Size().x < 1400;  // the banners would lie on the last places
    Map->Show(Map->Host(), {is_narrow ? -98.f : 0, 0}, is_narrow ? 0.78f : kFar, kGlide);
}

// Sudden shadows come and go by the hour.
void TowerPage::showShadows() {
    const Ptr<EntityEventQuest> sudden = QuestDef::GetEventQuestFirst(EX_TOWER_KIND::GUERRILLA);
    Button_Shadows->SetActive(sudden && CurrentPlayer().m_QuestUnlockData.IsUnlockExTower());
    constexpr double kLong = 357 * 86400.;
    // Without a sudden event the time counts as kLong, which leaves the label empty. One that is
    // just over shows a rest of 0, not a negative one.
    const double left = sudden ? std::max(sudden->GetDiffTime(), 0.) : kLong;
    Label_Shadows->text = left < kLong ? "あと" + NimbrelUtil::GetRemainTimeText(static_cast<int>(left)) : "";
}
void TowerPage::OnFrame() {
    // Done each frame for the time that is left. Not in the list of areas: ShowAreas hides the
    // button, and this would bring it back.
    if (m_Event == 0) showShadows();
}

void TowerPage::ShowAreas(int event_id, int focus) {
    const Ptr<EntityEventQuest> event = QuestDef::GetEventQuest(event_id);
    Button_Shadows->SetActive(false);
    m_Event = event_id;
    m_Areas = EventDef::GetListedAreas(event_id);
    m_Words.clear();
    for (const Ptr<QuestAreaData>& area : m_Areas) m_Words.push_back(wordsOf(*area));
    int row = -1;
    // Looks for the area asked for or, with a focus of 0, for the first one that is open and not
    // done yet. The loop ends at the first hit.
    for (int i = 0; i < m_Areas.Count() && row < 0; ++i) {
        const QuestAreaData& area = *m_Areas[i];
        if (focus > 0 ? area.m_AreaId == focus : EventDef::IsAreaOpen(area) && !EventDef::IsAreaDone(area)) row = i;
    }
    const bool from_first = event->ex_tower_kind == EX_TOWER_KIND::EXP || event_id == kDailyEvent;
    // Nothing fits, for instance because all is done: the EXP towers and the daily event start at
    // the top, others at their newest end, so 5 areas give row 4. An empty list would leave -1, so
    // callers check that the event has areas.
    if (row < 0) row = from_first ? 0 : m_Areas.Count() - 1;
    Column->Show(m_Areas.Count(), row,
                 [this](SceneObject& banner, int i) { banner.Get<EventBanner>()->Show(m_Words[i]); });
    Label_None->SetActive(false);
    Root_Event->SetActive(true);
    showTabs();
    Button_Back->SetActive(true);
    Button_Home->SetActive(false);
    Button_Adventures->SetActive(false);
    Label_Event->text = event->title;
    Label_EventWords->text = event->sub_text;
    Load(Picture_Event, PicturePath(*event, event->logo_file));
    // Before approach, which looks at whether the keys are shown and then puts the place lower, at
    // -130 instead of 10.
    showKeys(*event);
    walkTo(event_id, 0);
    approach(event_id);
}

void TowerPage::Refresh() {
    // Read before the lists are built anew. What is in focus is then passed on by its id, not its
    // row, so it stays in focus even if rows were added or have gone.
    const int row = Column->Focus();
    if (m_Event == 0) return ShowEvents(m_Events.empty() ? 0 : m_Events[row]->event_id);
    const int area = m_Areas[row]->m_AreaId;
    // An event that has ended or lost its areas meanwhile leads back to the list of events.
    if (EventDef::GetListedAreas(m_Event).empty() || !IsThere(*QuestDef::GetEventQuest(m_Event)))
        ShowEvents(m_Event);
    else
        ShowAreas(m_Event, area);
}

// What opens the event's areas, and how many of them the player has.
void TowerPage::showKeys(const EntityEventQuest& event) {
    List<int> items;
    // A single open_key goes before the list in open_keys, which is read only without one. Parts
    // of the list that aren't numbers are skipped.
    if (event.open_key >= 1) items.push_back(event.open_key);
    for (const std::string_view id : Split(event.open_keys, ','))
        if (const std::optional<int> item = ParseNumber(id); item && event.open_key < 1) items.push_back(*item);
    Root_Keys->SetActive(!items.empty());
    if (items.empty()) return;
    const item_master_tblRow* key = ItemDef::GetItem(items[0]);
    // A single key is called by its own name. For a list, the first item decides what the whole
    // row is called.
    Label_Keys->text = event.open_key >= 1 ? (key ? key->_name : "")
                       : items[0] == 7213  ? "羅針盤 所持数"
                       : items[0] == 7208  ? "古代の遺物 所持数"
                                           : "石板の欠片 所持数";
    // The number of icons is fixed: those without an item are hidden, and items beyond the last
    // icon aren't shown.
    for (int i = 0; i < Keys.Count(); ++i) {
        const Ref<ItemIcon> icon = Keys[i];
        icon->Host().SetActive(i < items.Count());
        if (i >= items.Count()) continue;
        const int item = items[i];
        ShowReward(*icon, {INCENTIVE_KIND::ITEM, item, 1, "", 0, 0});
        // Written after ShowReward, so that the number seen is what the player holds.
        icon->Number->text = std::to_string(CurrentPlayer().m_Inventory._material->GetAmount(item));
    }
}

void TowerPage::OnDestroy() {
    // Both maps are static and would outlive the page: one would keep the textures in memory, the
    // other the addresses of pictures that are gone.
    s_Pictures.clear();
    s_Shown.clear();
}

// ---- The map --------------------------------------------------------------------------------------------------------

Ref<SceneObject> TowerPage::placeOf(int event_id) const {
    const int place = static_cast<int>(EventDef::GetEventTowerPoisition(event_id));
    // A place that the map doesn't have is replaced by Place0, so the map must have at least that
    // one.
    const Ref<SceneObject> found = Map->Host().FindChild(fmt::format("Place{}", place));
    return found ? found : Map->Host().FindChild("Place0");
}
// Where nothing is on, the tower sleeps in the dark.
void TowerPage::showPlaces() {
    const auto light = [](SceneObject& place, bool is_lit) {
        place.Get<Sprite>()->color = is_lit ? Color{1, 1, 1, 1} : Color{0.3f, 0.36f, 0.42f, 1};
        for (const Ref<SceneObject>& lights : place.Children()) lights->SetActive(is_lit);
    };
    // All places go dark first and those with an event are lit afterwards; the other way round,
    // the light would be put out again. Several events may share a place.
    for (int i = 0; i < static_cast<int>(EX_TOWER_POSITION::MAX_NUM); ++i)
        if (const Ref<SceneObject> place = Map->Host().FindChild(fmt::format("Place{}", i))) light(*place, false);
    for (const auto& [id, event] : Sys::DataStore()->m_EventQuest)
        if (IsThere(*event)) light(*placeOf(id), true);
}
void TowerPage::walkTo(int event_id, float seconds) {
    constexpr float kFeet = -76;
    // The earlier walk is ended before the position is read or set; otherwise it would go on
    // pulling the walker to the old place.
    std::exchange(m_Walk, Tween()).Kill();
    const Vec3 from = Walker->Position(), place = placeOf(event_id)->Position();
    // The walker stands 76 below the middle of the place: for a place at a height of 100, at 24.
    const Vec3 to{place.x, place.y + kFeet, 0};
    // Mirrored when the way leads to the left, so that it looks where it goes.
    Walker->GetBelow<Sprite>()->flip = to.x < from.x;
    if (seconds <= 0) return Walker->SetPosition(to);
    m_Walk = Tween::Position(Walker, to, seconds);
    m_Walk.SetEase(Ease::OutCubic);
}
void TowerPage::approach(int event_id) {
    Map->Show(*placeOf(event_id), Root_Keys->ActiveSelf() ? kBelowKeys : kFree, kNear, kGlide);
}

// ---- Touches --------------------------------------------------------------------------------------------------------

void TowerPage::OnClickBanner(int row) {
    Sys::Sound()->PlaySE(SE_NAME::LAB_002_SELECT_SMALL);
    // The first touch only brings a banner into focus. What follows is for the one that is already
    // there.
    if (row != Column->Focus()) return Column->GoTo(row);
    const auto at = static_cast<std::size_t>(row);
    // Comes before the dates are checked, so an event in preparation gives its reason and isn't
    // told to be over.
    if (!m_Words[at].why.empty()) return (void)Tell(m_Words[at].why);
    const EntityEventQuest& event = *(m_Event == 0 ? m_Events[at] : QuestDef::GetEventQuest(m_Event));
    // The words were made when the list was built, and the event may have ended since. The dates
    // are therefore asked again now, for the event of a chosen area too.
    if (!event.IsValidDate() && !event.IsResult()) {
        Tell("イベントは終了しました");
        return ShowEvents();
    }
    // In the list of areas a touch ends in an answer. In the list of events it goes one step
    // deeper, and an event without areas does nothing.
    if (m_Event > 0) return Answer({TowerWish::Area, m_Areas[at]->m_AreaId});
    const List<Ptr<QuestAreaData>> areas = EventDef::GetListedAreas(event.event_id);
    if (event.ex_tower_kind == EX_TOWER_KIND::INFINITY && !areas.empty())
        return Answer({TowerWish::Area, areas[0]->m_AreaId});  // there is nothing to choose
    if (!areas.empty()) ShowAreas(event.event_id, 0);
}
void TowerPage::OnClickShadows() {
    Button_Shadows->Get<RescueBadge>()->Forget();
    Answer({TowerWish::Shadows});
}
// The index isn't needed, as ShowEvents asks the tabs themselves which one is selected.
void TowerPage::OnChangeTab(int) { ShowEvents(); }
void TowerPage::OnClickBack() {
    Sys::Sound()->PlaySE(SE_NAME::LAB_006_RETURN);
    // Passed by value, so the event left behind still gets the focus although ShowEvents sets
    // m_Event to 0 at once.
    ShowEvents(m_Event);
}

}  // namespace zel
