/*
 * Runs the map of one event area: it draws the area's stages as a winding road or a tower of
 * floors, shows the chosen stage's details, and answers its caller with what the player wants
 * next. Opening loads the area, its event and its settings, then everything goes through Select,
 * which settles on a stage, redraws by way of Refresh and scrolls to it. Clicks on a stage change
 * the selection and redraw without scrolling. The chosen way and the selected stage are shared by
 * nearly all methods, and what is open or cleared is asked afresh at each redraw. A small second
 * window lists the event's stories and replays them.
 */
#include "screens/quest/event_map.h"

#include "app/frame/app.h"
#include "app/services/sound.h"
#include "app/services/sound_player.h"
#include "data/actions/quests.h"
#include "data/defs/difficulty_set.h"
#include "data/defs/enums/campaign.h"
#include "data/defs/enums/quest.h"
#include "data/defs/names/se_name.h"
#include "data/defs/names/sprites.h"
#include "data/defs/params/interface.h"
#include "data/defs/reward.h"
#include "data/defs/tables/texts.h"
#include "data/player/agent_def.h"
#include "data/player/data_store.h"
#include "data/player/definitions.h"
#include "data/player/event_areas.h"
#include "data/player/novel_def.h"
#include "data/player/quest_def.h"
#include "data/player/server_files.h"
#include "data/player/user_game_data.h"
#include "data/player/user_setting.h"
#include "engine/object/template.h"
#include "engine/record/fields.h"
#include "engine/widget/view.h"
#include "net/connection/sys_net.h"
#include "net/records/campaigns.h"
#include "net/records/events.h"
#include "screens/quest/boss_panel.h"
#include "screens/quest/raid_facts.h"
#include "screens/quest/rescue.h"
#include "screens/quest/rescue_badge.h"
#include "screens/windows/event_ranking.h"
#include "ui/common/page.h"
#include "ui/common/pictures.h"
#include "ui/common/preview.h"
#include "ui/common/rewards.h"
#include "ui/common/root.h"
#include "ui/common/tell.h"
#include "ui/widgets/figure.h"
#include "ui/widgets/places.h"
#include "ui/widgets/switchers.h"
#include "ui/widgets/tiles.h"

namespace zel {

FIELDS(EventMap, Place, Picture_Chara, Picture_Gacha, Figure, Says, Label_Event, Label_Area, Label_Words, Label_Time,
       Label_Stage, Label_Party, Label_Cost, Label_Keys, Label_Lock, Label_Way, Label_Gacha, Label_Go, Sprite_Type,
       Sprite_Go, Sprite_Key, Item_First, List_Road, List_Floors, Root_Panel, Root_Road, Root_Floors, Mark_First,
       Button_Way, Button_Stories, Button_Pages, Button_Gacha, Button_Exchange, Button_Ranking, Button_Rescue,
       Button_Area, (OnClickPoint, Optional), OnClickFloor, OnClickWay, OnClickGo, OnClickStories, OnClickPages,
       OnClickRanking, OnClickMissions, OnClickGacha, OnClickExchange, OnClickRescue, (OnClickEnd, Optional),
       (OnClickElsewhere, Optional), OnClickArea)
FIELDS(EventStoriesWindow, List_Stories, OnClickStory)
PREVIEW(EventMap, *QuestDef::GetExTowerAreaData(5, 1), 0)
PREVIEW(EventStoriesWindow, List<int>{10000, 10001}, false)

namespace {

// What is special about each kind of event. All else, the common map does by itself.
struct MapKind {
    // Compared with the event's own kind. A kind that is not in the table gets no panel and a
    // road.
    EX_TOWER_KIND kind;
    const char* panel = nullptr;  // what stands beside the stages
    bool has_floors = false;      // one above the other, instead of a road
};
constexpr MapKind kKinds[] = {{EX_TOWER_KIND::POINT, "PointsPanel"},
                              {EX_TOWER_KIND::FORTRESS, "PointsPanel"},
                              {EX_TOWER_KIND::BIG_BOSS, "BossPanel"},
                              {EX_TOWER_KIND::GUERRILLA, "SurprisePanel"},
                              {EX_TOWER_KIND::REFINE, "RanksPanel", true}};
constexpr const char* kTrainingPanel = "TrainingPanel";  // of events that train what all share

// The training flags are looked at before the table, so an event that trains something shared gets
// the training panel even if its kind has a row of its own. Such an event is then drawn as a road
// too, because has_floors stays false in what is returned here.
MapKind KindOf(const EntityEventQuest& event) {
    const QuestCharaEventParam* param = EventDef::GetCharaEventParam(event.event_id);
    if (param &&
        (param->_is_ooparts_strengthen || param->_is_artifact_strengthen || param->_is_camp_training_strengthen))
        return {event.ex_tower_kind, kTrainingPanel};
    for (const MapKind& kind : kKinds)
        if (kind.kind == event.ex_tower_kind) return kind;
    return {event.ex_tower_kind};
}

// "影のカラス Lv45_…" is the stage of a boss of that level.
std::string LevelOf(const QuestStageData& stage) {
    // The level is what stands between the first two separators. In "A Lv45_x" they are at 1 and
    // 6, so four characters from 2 on give "Lv45". Without a second separator the length becomes
    // huge and substr stops at the end of the name; without any, the whole name is returned.
    const std::string& name = stage.m_StageName;
    const std::size_t first = name.find_first_of(" _");
    if (first == name.npos) return name;
    return name.substr(first + 1, name.find_first_of(" _", first + 1) - first - 1);
}

}  // namespace

// The order matters: the stages and the way must be known before marksOf is asked, and the panel
// must be in place before the figure and the stage are shown, since both depend on whether the
// window is narrow.
void EventMap::OnOpen(const QuestAreaData& area, int stage_id) {
    m_Width = View::Size().x;
    m_Area = QuestDef::GetAreaData(area.m_AreaId);
    // May be null for an area without an event, which is why later uses of m_Event test it first.
    m_Event = QuestDef::GetEventQuest(area.m_EventId);
    m_Setting = EventDef::GetSetting(area.m_EventId);
    m_Newcomers = Newcomers(EventDef::GetExTowerKind(area.m_EventId) == EX_TOWER_KIND::BOND);
    m_Stages = m_Area->GetStageIds();
    // These stages can belong to another area. showRoad tells them apart by their area id, and
    // they count as the last ones when Select looks for a stage.
    for (const int boss : EventDef::GetSubEventStages(*m_Area)) m_Stages.push_back(boss);
    if (QuestDef::ValidExDifficulty(*m_Area)) m_Way = CurrentSettings().GetAreaDifficulty(m_Area->m_AreaId);
    // In a new run the harder ways are closed again.
    const auto is_open = [this](int id) { return marksOf(id).is_open; };
    // Only the way shown now falls back to NORMAL; the saved setting stays as it was until the
    // player changes the way.
    if (std::ranges::none_of(m_Stages, is_open)) m_Way = EX_QUEST_DIFFICULTY::NORMAL;
    const MapKind kind = m_Event ? KindOf(*m_Event) : MapKind{};
    m_HasFloors = kind.has_floors;
    Root_Road->SetActive(!m_HasFloors);
    Root_Floors->SetActive(m_HasFloors);
    if (kind.panel) {
        const Ref<SceneObject> panel =
            Instantiate(FindTemplate(fmt::format("Prefab/UI/Quest/{}", kind.panel)), Root_Panel);
        // Its lists come into this window, in front of what stands there.
        for (const Ref<::zel::Panel>& list : panel->GetAllBelow<::zel::Panel>(true))
            list->depth += Root_Panel->GetAbove<::zel::Panel>()->depth + 1;
        panel->SetActive(true);
        // Comes before ShowFigure and Select, because both read m_IsNarrow, which is set here.
        fitBoss();
    }

    Label_Event->text = m_Event ? m_Event->title : "";
    Label_Area->text = m_Area->m_AreaName;
    Label_Words->text = m_Area->m_Desc1 + (m_Area->m_Desc2.empty() ? "" : "\n" + m_Area->m_Desc2);
    if (m_Event && EventDef::IsGuerrillaEvent(area.m_EventId))
        Label_Words->text = m_Event->sub_text;  // no other page has it
    Button_Pages->SetActive(m_Event && !m_Event->desc_image_list.empty());
    Button_Stories->SetActive(!NovelDef::GetGroupList(fmt::format("event{}", m_Setting.story_event)).empty() ||
                              !m_Setting.old_stories.empty());
    // Stays hidden until ShowRank is told that there is a rank.
    Button_Ranking->SetActive(false);
    // Point events begin with the words of their first step, whatever the area; elsewhere the
    // area's number picks the words.
    ShowFigure(m_Event && m_Event->ex_tower_kind == EX_TOWER_KIND::POINT ? 1 : m_Area->m_AreaNo);
    findGacha();
    Select(stage_id);
}

// A narrow window leaves the boss only the room between the host and the panel, and none for what the host says. It
// stays small when there is more again.
void EventMap::fitBoss() {
    constexpr float kRoomy = 1560;
    const Ref<BossView> boss = Root_Panel->GetBelow<BossView>(true);
    // Once set, this is never cleared, so a window that grows again keeps the small layout.
    // Without a boss view it cannot become set at all.
    m_IsNarrow |= boss && View::Size().x < kRoomy;
    if (!m_IsNarrow) return;
    Says->Host().SetActive(false);
    // The position follows the width only up to kRoomy: at 1400 x is 746 - 1400 = -654, and from
    // 1560 on it stays at -814.
    boss->Host().SetPosition({746 - std::min(View::Size().x, kRoomy), -46, 0});
    boss->Squeeze();
}

void EventMap::OnFrame() {
    const float width = View::Size().x;
    // The exchange stores the new width and yields the old one, so the layout is redone once per
    // change and not in each frame. Before OnOpen there is no area, and nothing may be drawn yet.
    if (!m_Area || std::exchange(m_Width, width) == width) return;
    fitBoss();
    Select(m_Selected);
}

// ---- The stages -----------------------------------------------------------------------------------------------------

StageMarks EventMap::marksOf(int stage_id) const { return MarksOf(*QuestDef::GetStageData(stage_id), m_Way); }

// An id that is not on this map, such as the 0 from OnClickWay, means that the map chooses: the
// first stage not yet cleared on the current way, or the last one if all are. With stages 11, 12
// and 13 and only 11 cleared, that is 12. There must be at least one stage.
void EventMap::Select(int stage_id) {
    if (!m_Stages.Contains(stage_id)) {
        const auto next = std::ranges::find_if(m_Stages, [this](int id) { return !marksOf(id).is_cleared; });
        stage_id = next == m_Stages.end() ? m_Stages.back() : *next;
    }
    m_Selected = stage_id;
    // The lists get their rows in here, so scrolling has to wait until after it.
    Refresh();
    const int at = static_cast<int>(std::ranges::find(m_Stages, m_Selected) - m_Stages.begin());
    if (m_HasFloors)
        List_Floors->ScrollTo(m_Stages.Count() - 1 - at);
    else
        List_Road->ScrollTo(at);
}

void EventMap::Refresh() {
    showRoad();
    showStage();
    showBackground();
    const bool has_ways = QuestDef::ValidExDifficulty(*m_Area);
    static constexpr const char* kWays[] = {"NORMAL", "HARD", "VERY HARD"};
    Button_Way->SetActive(has_ways);
    // The way is used as an index, so the order of these names has to follow the values of
    // EX_QUEST_DIFFICULTY.
    Label_Way->text = kWays[static_cast<int>(m_Way)];
    Button_Exchange->SetActive(exchange() != nullptr);
    Button_Rescue->SetActive(FindPage(MAIN_MENU_KIND::RESCUE));
    Button_Rescue->Get<RescueBadge>()->Check();
    // 0 means that there is no area to go on to, and then the button is hidden.
    m_Next = nextArea();
    Button_Area->SetActive(m_Next > 0);
    // One second is added so that a date ending at 14:59:59 reads as 15:00.
    const std::string when = m_Event && m_Event->IsResult()
                                 ? "結果発表 : 〜" + m_Event->result_date.AddSeconds(1).Text("M/d H:mm")
                                 : "イベントは終了しました";
    constexpr double kLong = 357 * 86400.;
    // No time is shown without an event, or when at least 357 days are left. While the event is
    // valid the remaining time is shown, and afterwards the text chosen above.
    Label_Time->text = !m_Event || m_Event->GetDiffTime() >= kLong ? ""
                       : m_Event->IsValidDate() ? "終了まで" + m_Event->GetDiffTimeLabel("あと").value_or("")
                                                : when;
}

void EventMap::showRoad() {
    if (m_HasFloors) {
        const auto fill = [this](SceneObject& row, int i) {
            const int id = m_Stages[m_Stages.Count() - 1 - i];  // the first at the foot
            const Ptr<QuestStageData> stage = QuestDef::GetStageData(id);
            const StageMarks marks = marksOf(id);
            row.Get<Sprite>()->Set(id == m_Selected ? "row_on" : "row");
            row.FindBelow("Number")->Get<Label>()->text = fmt::format("{}階", stage->m_StageNo);
            row.FindBelow("Clear")->SetActive(marks.is_cleared);
            row.FindBelow("Lock")->SetActive(!marks.is_open);
            const Ref<ItemIcon> gift = row.GetBelow<ItemIcon>(true);
            // Both flags are false because the floors show the reward of the normal way.
            const QuestIncentiveData reward =
                QuestDef::GetFirstClearReward(*stage, false, false, *CurrentPlayer().m_Inventory._arms);
            gift->Host().SetActive(!marks.is_cleared && reward.m_Kind != INCENTIVE_KIND::NONE);
            if (gift->Host().ActiveSelf()) ShowReward(*gift, reward);
        };
        // With the same number of rows the list is only refreshed. The fill function reads the
        // members through this, so it still sees the current selection and marks.
        if (List_Floors->Count() == m_Stages.Count()) return List_Floors->Refresh();
        return List_Floors->Show(m_Stages.Count(), Bound(this, fill));
    }
    // As wide as the view, and in its middle when there is room; it begins beside the host.
    constexpr float kStep = 158, kHost = 330;
    const float width = View::GameSize().x;
    List_Road->Get<::zel::Panel>()->clipSize.x = width;
    // At a width of 1600, five stages take 790 and leave a margin of 405. Eight take 1264 and
    // would leave 168, so the margin is held at 330 to keep the road clear of the host.
    List_Road->margin.x = std::max((width - kStep * static_cast<float>(m_Stages.Count())) / 2, kHost);
    if (List_Road->Count() == m_Stages.Count()) return List_Road->Refresh();
    const QuestBigBossEventParam* boss = EventDef::GetBigBossEventParam(m_Area->m_EventId);
    const auto fill = [this, boss](SceneObject& row, int i) {
        // A wave that depends on the index alone: 0 for the first stage, about 24.6 for the
        // second, about -15.9 for the third. So each row can work out the height of its neighbour,
        // which the stones need.
        const auto height = [](int place) { return 26 * std::sin(static_cast<float>(place) * 1.9f); };
        const int id = m_Stages[i];
        const Ref<StagePoint> point = row.GetBelow<StagePoint>(true);
        point->Show(*QuestDef::GetStageData(id), marksOf(id), m_Newcomers.Get(id));
        row.FindBelow("Kin")->Get<Label>()->text = boss ? KinText(boss->_big_boss_type) : "";
        row.FindBelow("Kin")->SetPosition({0, height(i) - 64, 0});
        if (boss) {
            point->Label_Number->text = LevelOf(*QuestDef::GetStageData(id));
            point->Complete->SetPosition({48, 14, 0});  // its usual place is the kin's
        }
        // Comes after the boss's level has been written, so that "BOSS" replaces it.
        if (QuestDef::GetStageAreaId(id) != m_Area->m_AreaId) {  // a big boss behind them, which another event counts
            point->Label_Number->text = "BOSS";
            point->Boss->SetActive(true);
        }
        point->Select(id == m_Selected);
        point->Host().SetPosition({0, height(i), 0});
        // Three stones lead on to the next one.
        const bool is_last = i + 1 == m_Stages.Count(), is_lit = !is_last && marksOf(m_Stages[i + 1]).is_open;
        for (int k = 0; k < 3; ++k) {
            const Ref<SceneObject> stone = row.FindChild(fmt::format("Stone{}", k));
            // The shares are 0.36, 0.5 and 0.64 of the step, which puts the stones at about 57, 79
            // and 101 across. Their heights lie on the straight line between the two stages.
            const float share = 0.36f + 0.14f * static_cast<float>(k);
            stone->SetActive(!is_last);
            stone->SetPosition({kStep * share, height(i) + (height(i + 1) - height(i)) * share, 0});
            stone->Get<Sprite>()->color = is_lit ? Color{1, 0.93f, 0.7f, 1} : Color{0.42f, 0.46f, 0.6f, 1};
        }
    };
    List_Road->Show(m_Stages.Count(), Bound(this, fill));
}

void EventMap::showStage() {
    // The very hard way sets both flags, the hard way only the first. The same choice is built in
    // OnClickGo, so the cost and reward shown are for what will be played.
    const StageChoice choice{m_Selected, m_Way != EX_QUEST_DIFFICULTY::NORMAL, m_Way == EX_QUEST_DIFFICULTY::VERY_HARD};
    const Ptr<QuestStageData> stage = choice.Stage();
    if (const Ref<BossView> boss = Panel<BossView>()) boss->Expect(NewBoss(choice)->lv);
    const StageMarks marks = marksOf(m_Selected);
    // Its view tells which shadow it is, unless that has no room.
    Label_Stage->text = Panel<BossView>() && !m_IsNarrow ? LevelOf(*stage) : stage->m_StageName;
    // Stage names may contain line breaks, but here they stand on one line.
    std::ranges::replace(Label_Stage->text, '\n', ' ');
    static constexpr const char* kParties[] = {"", "", "ふたりで出撃", "三人で出撃", "四人で出撃"};
    // One place or none leaves the text empty, and more than four read as four, which keeps the
    // index inside the array.
    Label_Party->text = kParties[std::clamp(PlacesOf(*stage), 0, 4)];
    if (HasHelper(*stage)) Label_Party->text += Label_Party->text.empty() ? "助っ人と出撃" : "＋助っ人";
    const int cost = ApCost(choice);
    Label_Cost->text = IsFreeFirstTime(choice) ? "AP 0  初回無料！" : fmt::format("AP {}", cost);
    const ItemIdCount key = EntryItem(*stage);
    Sprite_Key->Host().SetActive(key.count > 0);
    Label_Keys->text = key.count > 0 ? fmt::format("×{}", key.count) : "";
    if (key.count > 0) NimbrelDef::SetIncentiveSprite(*Sprite_Key, INCENTIVE_KIND::ITEM, key.item_id);
    Sprite_Type->Set(TypeSprite(stage->QuestDiff().Em_Type));
    const QuestIncentiveData first =
        QuestDef::GetFirstClearReward(*stage, choice.is_ex, choice.is_ex2, *CurrentPlayer().m_Inventory._arms);
    Item_First->Host().SetActive(first.m_Kind != INCENTIVE_KIND::NONE);
    if (first.m_Kind != INCENTIVE_KIND::NONE) ShowReward(*Item_First, first);
    Mark_First->SetActive(marks.is_cleared);
    // An empty reason means that the stage can be played. The button turns gray otherwise but can
    // still be pressed, and OnClickGo then tells the terms.
    Sprite_Go->Set(marks.why.empty() ? "button" : "button_gray");
    Label_Go->text = m_HasFloors ? "挑戦" : "出撃準備";
    // OnClickGo reads this label later to learn whether the stage looked open when it was drawn,
    // so it must hold the reason and nothing else.
    Label_Lock->text = marks.why;
    std::erase(Label_Lock->text, '\n');
}

void EventMap::OnClickPoint(Ref<SceneObject> point) {
    Sys::Sound()->PlaySE(SE_NAME::LAB_002_SELECT_SMALL);
    m_Selected = point->GetAbove<StagePoint>()->stage_id;
    // Refresh and not Select, so the list stays where the player has scrolled it.
    Refresh();
}
void EventMap::OnClickFloor(int row) {
    Sys::Sound()->PlaySE(SE_NAME::LAB_002_SELECT_SMALL);
    // Undoes the reversed order of the floors: with five stages, row 0 is the one at index 4.
    m_Selected = m_Stages[m_Stages.Count() - 1 - row];
    Refresh();
}
void EventMap::OnClickWay() {
    using enum EX_QUEST_DIFFICULTY;
    const QuestBaseEventParam* event = EventDef::GetBaseEventParam(m_Area->m_EventId);
    Sys::Sound()->PlaySE(SE_NAME::LAB_002_SELECT_SMALL);
    EX_QUEST_DIFFICULTY next = m_Way == NORMAL ? HARD : m_Way == HARD ? VERY_HARD : NORMAL;
    // A way that the event does not have leads back to NORMAL. With only the hard way, clicks go
    // NORMAL, HARD, NORMAL; without the hard way, NORMAL stays, even if there is a very hard one.
    if (next == VERY_HARD && !event->_is_progress_to_very_hard) next = NORMAL;
    if (next == HARD && !event->_is_progress_to_hard) next = NORMAL;
    // Nothing to change, so nothing is saved or drawn again.
    if (next == m_Way) return;
    m_Way = next;
    CurrentSettings().SetAreaDifficulty(m_Area->m_AreaId, next);
    SaveCurrentSettings();
    // What is cleared differs by way, so the stage is chosen anew for the new one.
    Select(0);
}
Routine EventMap::OnClickGo() {
    // What the player saw is compared with marks taken now, since a stage can close while the map
    // stands open.
    const bool looked_open = Label_Lock->text.empty();
    const StageMarks marks = marksOf(m_Selected);
    Sys::Sound()->PlaySE(SE_NAME::LAB_003_SELECT_MAIN);
    if (!marks.why.empty() && looked_open) {  // it has closed since the map was drawn
        co_await Tell("このステージはプレイできません");
        co_return Back();
    }
    // It was already shown as closed: the player stays on the map and is told the terms, if there
    // are any.
    if (!marks.why.empty()) {
        if (!marks.terms.empty()) Tell(marks.terms);
        co_return;
    }
    const StageChoice choice{m_Selected, m_Way != EX_QUEST_DIFFICULTY::NORMAL, m_Way == EX_QUEST_DIFFICULTY::VERY_HARD};
    // The map starts nothing itself; it hands stage and way to whoever opened it.
    Answer({.kind = MapWish::Prepare, .choice = choice});
}

void EventMap::OnClickRescue() {
    Button_Rescue->Get<RescueBadge>()->Forget();
    Answer({.kind = MapWish::Rescue});
}
// To the event of the day, as far as the player has come there, or else to those that have come back.
void EventMap::OnClickElsewhere() {
    for (const auto& [id, event] : Sys::DataStore()->m_EventQuest) {
        // Passes over events that are out of date, part of another event, under another tab, about
        // a single character, or without an icon to show now.
        if (!event->IsValidDate() || event->sub_event_flg || event->ex_tower_tab != EX_TOWER_TAB::NORMAL ||
            event->ex_tower_kind == EX_TOWER_KIND::CHARA || !EventDef::IsDispGuerrillaIcon(*event))
            continue;
        // Begins with the first open area, even if it is locked, and moves on to each later open
        // one that the player has unlocked. With areas 1 to 3 open and 1 and 2 unlocked it ends at
        // 2; with none unlocked it stays at 1.
        int last = 0;
        for (const Ptr<QuestAreaData>& area : EventDef::GetListedAreas(id)) {
            if (!EventDef::IsAreaOpen(*area)) continue;
            const bool is_known = !CurrentPlayer().m_QuestUnlockData.GetUnlockParam(area->m_AreaId).IsLock();
            if (last == 0 || is_known) last = area->m_AreaId;
        }
        // The first event with an open area wins; one without any is passed over and the search
        // goes on.
        if (last > 0) return Answer({.kind = MapWish::Area, .area_id = last});
    }
    Answer({.kind = MapWish::Returned});
}

// Gives the area that follows this one in the event's list, or 0 if this one is not done, is not
// listed, is the last, or the next is not open yet.
int EventMap::nextArea() const {
    if (!EventDef::IsAreaDone(*m_Area)) return 0;
    const List<Ptr<QuestAreaData>> areas = EventDef::GetListedAreas(m_Area->m_EventId);
    const auto here = std::ranges::find(areas, m_Area->m_AreaId, [](const auto& area) { return area->m_AreaId; });
    if (here == areas.end() || here + 1 == areas.end() || !EventDef::IsAreaOpen(**(here + 1))) return 0;
    return (*(here + 1))->m_AreaId;
}

// ---- What is seen and read there ------------------------------------------------------------------------------------

void EventMap::showBackground() {
    using enum EX_TOWER_KIND;
    const EX_TOWER_KIND kind = EventDef::GetExTowerKind(m_Area->m_EventId);
    const bool is_one_place = kind == POINT || kind == BIG_BOSS || kind == REFINE || kind == FORTRESS;
    const std::string stage = QuestDef::GetStageBg(m_Selected);
    // In order of rank, where an empty name passes the turn to the next. An event that stays in
    // one place thus puts its own background before the area's, while for others the area's comes
    // first and the event's only fills in.
    const std::string choices[] = {m_Setting.is_stage_background ? stage : "", is_one_place ? m_Setting.background : "",
                                   m_Area->m_DayBgName, m_Setting.background, stage};
    const auto first = std::ranges::find_if(choices, [](const std::string& name) { return !name.empty(); });
    Place->texture = PictureOfPlace(first == std::end(choices) ? "" : *first);
}

void EventMap::ShowFigure(int number) {
    const int event = m_Area->m_EventId;
    const QuestBaseEventParam* rules = EventDef::GetBaseEventParam(event);
    // An event without rules of its own has a host too; a tower never does, whatever its rules
    // say.
    const bool has_host = !m_HasFloors && (!rules || rules->_is_disp_agent_face);
    Figure->Host().SetActive(has_host);
    if (has_host) Figure->Show(EventDef::GetHost(event));
    // The key joins event and number, so event 120 at step 2 looks for "ev120_2". It is looked up
    // first, and without such a line the bubble is hidden and no key is set.
    const std::string words = fmt::format("ev{}_{}", event, number);
    const auto& lines = Params::UICmn()->Serif_Tbl;
    const bool speaks =
        lines && std::ranges::find(lines->param, words, &serif_tblRow::_serif_key) != lines->param.end();
    Says->Host().SetActive(speaks && has_host && !m_IsNarrow);
    if (speaks) Says->SetSerifKey(words);
    // Hidden at once, so that the picture of an earlier step does not remain while the new one
    // loads or if it fails to.
    Picture_Chara->Host().SetActive(false);
    // Where points are collected, each step but the first has a picture of its own.
    if (number < 2 || !m_Event || m_Event->ex_tower_kind != EX_TOWER_KIND::POINT) return;
    Sys::Net()->GetTextureAsync(EventPath(event, fmt::format("chara/{}.png", number)),
                                Bound(this, [this](const Ptr<Texture>& texture) {
                                    // Without a picture the host simply stays; only once one has
                                    // come does it take the host's place.
                                    if (!texture) return;
                                    Picture_Chara->texture = texture;
                                    Picture_Chara->Host().SetActive(true);
                                    Figure->Host().SetActive(false);
                                }));
}

void EventMap::ShowRank(const std::string& text, bool is_ranked) {
    Button_Ranking->SetActive(is_ranked);
    // An empty text leaves the words that are already on the button.
    if (!text.empty()) Button_Ranking->GetBelow<Label>()->text = text;
}

void EventMap::findGacha() {
    m_Gacha = nullptr;
    // The first valid campaign that matches both kind and number is kept. A setting with the
    // default kind names no campaign, so nothing is found and the button is hidden.
    for (const auto& [code, campaign] : Sys::DataStore()->m_Campaign)
        if (!m_Gacha && m_Setting.campaign_kind != CAMPAIGN_KIND{} && campaign->IsValidDate() &&
            campaign->kind == m_Setting.campaign_kind && campaign->num == m_Setting.campaign_num)
            m_Gacha = campaign;
    Button_Gacha->SetActive(m_Gacha != nullptr);
    if (!m_Gacha) return;
    const EX_TOWER_KIND kind = EventDef::GetExTowerKind(m_Area->m_EventId);
    // These two kinds name the effect on their points; for all others it is damage that goes up.
    const bool is_for_points = kind == EX_TOWER_KIND::POINT || kind == EX_TOWER_KIND::FORTRESS;
    Label_Gacha->text = AgentDef::GetName(m_Setting.agent) + "で\n" +
                        (is_for_points ? EventDef::GetPickupEffectText(m_Area->m_EventId, kind) : "ダメージ") + "UP";
    Sys::Net()->GetTexture(Picture_Gacha, CampaignPath(*m_Gacha, m_Gacha->banner_file));
}

// Where its points are spent. Events with two halves may have one for each.
Ptr<EntityCampaign> EventMap::exchange() const {
    // Only from the second area on does an event with halves add a number: area 2 looks for
    // "event_exchange2", area 1 for "event_exchange".
    const QuestBaseEventParam* event = EventDef::GetBaseEventParam(m_Area->m_EventId);
    const std::string number =
        event && event->_is_half_session && m_Area->m_AreaNo > 1 ? std::to_string(m_Area->m_AreaNo) : "";
    Ptr<EntityCampaign> any;
    for (const auto& [key, campaign] : Sys::DataStore()->m_Campaign) {
        if ((campaign->kind != CAMPAIGN_KIND::EVENT_POINT_EXCHANGE &&
             campaign->kind != CAMPAIGN_KIND::GUERRILLA_EXCHANGE) ||
            campaign->num != m_Area->m_EventId || !campaign->IsValidDate())
            continue;
        // An exact code ends the search. Otherwise the first valid exchange of this event is
        // returned, or null if there is none, which hides the button.
        if (campaign->code == "event_exchange" + number || campaign->code == "special_event" + number) return campaign;
        if (!any) any = campaign;
    }
    return any;
}

// With quiet set no click is heard, for callers other than the button. An event without pages
// opens nothing.
Routine EventMap::ShowPages(bool quiet) {
    const List<std::string> paths = m_Event ? PagesOf(*m_Event) : List<std::string>();
    if (!quiet) Sys::Sound()->PlaySE(SE_NAME::LAB_002_SELECT_SMALL);
    if (!paths.empty()) co_await Open<PicturesWindow>(paths);
}
Routine EventMap::OnClickPages() { co_await ShowPages(false); }

Routine EventMap::OnClickRanking() {
    Sys::Sound()->PlaySE(SE_NAME::LAB_002_SELECT_SMALL);
    const int event = m_Area->m_EventId;
    co_await Open<EventRankingWindow>(event);
}

Routine EventMap::OnClickStories() {
    Sys::Sound()->PlaySE(SE_NAME::LAB_002_SELECT_SMALL);
    const bool is_ancient = m_Event && m_Event->ex_tower_kind == EX_TOWER_KIND::ANCIENT;
    List<int> stories;
    // Ancient events list only the stories already unlocked. Others list all of them, and the
    // window shows the closed ones dimmed.
    for (const Novel_TblRow* story : NovelDef::GetGroupList(fmt::format("event{}", m_Setting.story_event)))
        if (!is_ancient || CurrentPlayer().m_HistoryData.IsNovelUnlock(story->_novel_id))
            stories.push_back(story->_novel_id);
    bool are_old = false;
    if (!m_Setting.old_stories.empty()) {
        // The first answer stands for the current stories, the second for the old ones, which
        // replace the list and are all open regardless of the player's history.
        const bool now = co_await Confirm("ストーリー", "どちらを読みますか？", "今回", "これまで");
        if (!now) stories = m_Setting.old_stories;
        are_old = !now;
    }
    co_await Open<EventStoriesWindow>(stories, are_old);
}

// ---- Stories --------------------------------------------------------------------------------------------------------

void EventStoriesWindow::OnOpen(const List<int>& stories, bool are_all_open) {
    // Has to be set before the list is shown, because its rows ask isOpen.
    m_AreAllOpen = are_all_open;
    // Ids without a novel are dropped here, so the rows can read the title without testing for
    // one.
    for (const int id : stories)
        if (NovelDef::GetNovel(id)) m_Stories.push_back(id);
    List_Stories->Show(m_Stories.Count(), Bound(this, [this](SceneObject& row, int i) {
                           const int id = m_Stories[i];
                           const bool known = isOpen(id);
                           const Ref<Label> title = row.FindBelow("Title")->Get<Label>();
                           title->text = NovelDef::GetNovel(id)->_title;
                           title->color.a = known ? 1 : 0.5f;
                           row.FindBelow("Closed")->SetActive(!known);
                           row.FindBelow("Play")->SetActive(known);
                       }));
}
bool EventStoriesWindow::isOpen(int story) const {
    return m_AreAllOpen || CurrentPlayer().m_HistoryData.IsNovelUnlock(story);
}
Routine EventStoriesWindow::OnClickStory(int row) {
    const int id = m_Stories[row];
    if (!isOpen(id)) co_return;
    // Lives until this routine ends, which is after the wait below, so it covers the whole story
    // and not just its start.
    const HushedMusic hushed(0.4f);
    Sys::Sound()->PlaySE(SE_NAME::LAB_002_SELECT_SMALL);
    Sys::CmnUI()->NovelPlay(id, "event_replay");
    // The story plays on its own after NovelPlay, so its end is noticed by asking for this flag.
    const auto read = [] { return Sys::CmnUI()->IsNovelEnd; };
    co_await Until(read);
}

}  // namespace zel
