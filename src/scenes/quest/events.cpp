// The towers and all that is on beside the story. What is special about a kind of event happens on its map, before the
// player chooses a stage: a course, which stands in the table below. Another kind joins with a row there, and perhaps
// one for its panel in screens/quest/event_map.cpp.
#include "net/messages/events.h"
#include "app/services/sound.h"
#include "app/services/sound_player.h"
#include "data/actions/refining.h"
#include "data/actions/rewards.h"
#include "data/actions/training.h"
#include "data/defs/enums/lesson.h"
#include "data/defs/enums/mode.h"
#include "data/defs/enums/quest.h"
#include "data/defs/names/bgm_name.h"
#include "data/defs/names/se_name.h"
#include "data/defs/params/quest.h"
#include "data/player/data_store.h"
#include "data/player/event_areas.h"
#include "data/player/event_def.h"
#include "data/player/novel_def.h"
#include "data/player/quest_data.h"
#include "data/player/to_home.h"
#include "data/player/user_game_data.h"
#include "data/player/user_setting.h"
#include "engine/record/fields.h"
#include "net/records/account.h"
#include "net/records/big_boss.h"
#include "net/records/campaigns.h"
#include "net/records/events.h"
#include "net/records/scores.h"
#include "scenes/quest/quest.h"
#include "screens/quest/adventures.h"
#include "screens/quest/boss_panel.h"
#include "screens/quest/event_map.h"
#include "screens/quest/event_panels.h"
#include "screens/quest/floors.h"
#include "screens/quest/tower_page.h"
#include "ui/common/ask.h"
#include "ui/common/deal.h"
#include "ui/common/guide.h"
#include "ui/common/help_dialog.h"
#include "ui/common/page.h"
#include "ui/common/rewards.h"
#include "ui/common/root.h"
#include "ui/common/tell.h"

namespace zel {

namespace {

// An event counts as on while its results are shown, even after its play has ended.
bool IsOn(const EntityEventQuest& event) { return event.IsValidDate() || event.IsResult(); }
void Play(BGM_NAME music) {
    // Does nothing if this track is already playing, so it can be called on every return to a map
    // without starting the music afresh.
    if (SysSound::IsMusicOn() && Sys::Sound()->CurrentBGM() != music) Sys::Sound()->PlayBGM(music, true);
}

BGM_NAME MapMusicOf(int event_id) {
    const bool is_old = EventDef::GetExTowerKind(event_id) == EX_TOWER_KIND::ANCIENT;  // whose battles have their own
    return is_old ? BGM_NAME::BGM_097 : EventDef::GetSetting(event_id).music;
}
// Whoever faces one of the strangers hears them.
BGM_NAME MusicOf(const QuestAreaData& area, int stage_id) {
    const EX_TOWER_KIND kind = EventDef::GetExTowerKind(area.m_EventId);
    const bool has_bosses = kind == EX_TOWER_KIND::BIG_BOSS || kind == EX_TOWER_KIND::GUERRILLA;
    const Ptr<QuestStageData> stage = has_bosses ? QuestDef::GetStageData(stage_id) : nullptr;
    // The number comes from the stage's own area, not from the map's: bosses of a sub event stand
    // on the map of another event. Without a stage it stays 0, which leads to the music of the
    // event's setting.
    const int number = stage ? stage->AreaData().m_AreaNo : 0;
    return number == 2 || number == 3 ? Params::Quest()->AgentRapturePopBgm
                                      : EventDef::GetSetting(area.m_EventId).music;
}

// The missions of an event begin when the player first sees it announced.
void BeginMissions() {
    SysDataStore& store = *Sys::DataStore();
    const UserAcvRecord& record = CurrentPlayer().m_AcvRecord;
    for (const auto& [id, event] : store.m_EventQuest) {
        // An event that already has a record is passed over, so coming back to the towers doesn't
        // begin its missions again. Events in preparation are included.
        if ((!IsOn(*event) && !event->IsStandby()) || record.GetEventData(UserAcvRecord::GetEventKey(id))) continue;
        const QuestCharaEventParam* param = EventDef::GetCharaEventParam(id);
        if (EventDef::IsAllOpen(id)) continue;  // whoever has won it all has had them all
        // Has to come before the new order, which starts the event's missions.
        if (param && param->_restart_acv_transfer) store.TransferOrderAcvEventDataLast(id);
        store.NewOrderAcvEventData(id);
    }
}

// Pages of the help that come with the first visit to an area.
struct FirstVisit {
    // The area is its number within the event, not its id; explain compares it with m_AreaNo.
    int event, area;
    FIRST_INFO info;
    const char* page;
};
constexpr FirstVisit kFirstVisits[] = {{5, 1, FIRST_INFO::FIRST_EXP_TOWER_1, "strengthen_tower_red"},
                                       {5, 2, FIRST_INFO::FIRST_EXP_TOWER_2, "strengthen_tower_yellow"},
                                       {5, 3, FIRST_INFO::FIRST_EXP_TOWER_3, "strengthen_tower_blue"},
                                       {5, 4, FIRST_INFO::FIRST_EXP_TOWER_4, "strengthen_tower_purple"},
                                       {6, 1, FIRST_INFO::FIRST_WEXP_TOWER_1, "weapon_strengthen_tower_red"},
                                       {6, 2, FIRST_INFO::FIRST_WEXP_TOWER_2, "weapon_strengthen_tower_yellow"},
                                       {6, 3, FIRST_INFO::FIRST_WEXP_TOWER_3, "weapon_strengthen_tower_blue"},
                                       {6, 4, FIRST_INFO::FIRST_WEXP_TOWER_4, "weapon_strengthen_tower_purple"},
                                       {7, 1, FIRST_INFO::FIRST_GOLD_TOWER, "gold_tower"}};

bool IsOpened(const QuestAreaData& area) {
    return !CurrentPlayer().m_QuestUnlockData.GetUnlockParam(area.m_AreaId).IsLock();
}
// The pages that explain an event come with its first area; all adventures share theirs.
bool IsFirstArea(const QuestAreaData& area) {
    const EX_TOWER_KIND kind = EventDef::GetExTowerKind(area.m_EventId);
    // These areas have no fixed first one. Explain runs after an area has been unlocked, so a
    // count of 1 means that this is the first; with a second one open the count is 2 and the pages
    // stay away.
    if (kind == EX_TOWER_KIND::ANCIENT)
        return std::ranges::count_if(EventDef::GetAreas(area.m_EventId),
                                     [](const auto& each) { return IsOpened(*each); }) == 1;
    if (kind == EX_TOWER_KIND::BOND)
        for (const Ptr<EntityEventQuest>& other : QuestDef::GetEventQuestAll(kind)) {
            // If the first area of any other adventure is open, the player has had the shared
            // pages there.
            const Ptr<QuestAreaData> first = QuestDef::GetExTowerAreaData(other->event_id, 1);
            if (first && other->event_id != area.m_EventId && IsOpened(*first)) return false;
        }
    return area.m_AreaNo == 1;
}

// Turns a gift from the server into a reward; the given title is used only if the gift brings
// none.
QuestIncentiveData RewardOf(const EntityIncentive& gift, const char* title) {
    return {INCENTIVE_KIND{gift.kind},
            gift.data,
            gift.count,
            gift.title.empty() ? title : gift.title,
            gift.item_lv,
            gift.item_grow};
}

// What a mark brings to the bag comes once, whenever the answer does.
struct MarkPrizes : Received {
    // Kept beside the prizes, because the reward window also tells how far the next mark is.
    JsonResChunkUpdateEventData told;
};
struct MarkReached {
    RECORD(MarkReached)
    using Answer = JsonResUpdateEventData;
    int event = 0;
    bool Accepts(const Answer& answer) const {
        return answer.updateEventData && answer.updateEventData->status == "OK";
    }
    // Sorts the gifts by where they go. Those for the inventory are given to the player here, the
    // others are just marked as mailed. Agents get a list of their own, as their arrival is shown
    // separately from the reward windows.
    MarkPrizes Take(UserGameData& player, const Answer& answer) const {
        MarkPrizes prizes{{}, *answer.updateEventData};
        for (const Ptr<EntityIncentive>& gift : prizes.told.event_mark_incentives) {
            QuestIncentiveData reward = RewardOf(*gift, "イベント到達報酬");
            // Tokens of hunts are spent where those of sudden bosses are: 0 finds that place.
            const int storage = EventDef::IsBigBossEvent(event) ? 0 : event;
            if (gift->to_inventory)
                reward = player.GiveIncentive(reward, "イベント到達報酬", storage);
            else
                reward.m_IsMailed = true;
            if (reward.m_Kind == INCENTIVE_KIND::AGENT)
                prizes.agents.push_back(AGENT_ID{reward.m_Data});
            else
                prizes.rewards.push_back(reward);
        }
        return prizes;
    }
};
FIELDS(MarkReached, event)
DEAL(MarkReached)

// Stories and agents of marks that were reached belong to the player, whatever happened on the way.
void SettleMarks(const EventDef::Setting& setting, const EventMarks& marks, int step) {
    // Makes good what the replay of the gauge may have left out, for instance when a story or a
    // window was broken off. Running it again changes nothing, since whatever is already unlocked
    // is passed over, and it saves only after a change.
    UserGameData& player = CurrentPlayer();
    bool changed = false;
    // The step counts the marks reached, and the shorter of step and list is the bound: step 3
    // with two stories looks at places 0 and 1. A story id of 0 stands for a mark without one.
    for (int i = 0; i < std::min(step, setting.step_stories.Count()); ++i)
        if (const int story = setting.step_stories[i]; story > 0 && !player.m_HistoryData.IsNovelUnlock(story)) {
            player.m_HistoryData.SetNovelUnlock(story);
            changed = true;
        }
    // Takes the first entries as the reached ones, so the marks must stand in the order of their
    // steps.
    for (int i = 0; i < std::min(step, marks.Count()); ++i) {
        const event_mark_incentive_tblRow& mark = marks[i];
        // Agents that don't go straight to the inventory are left alone here.
        if (INCENTIVE_KIND{mark._kind} != INCENTIVE_KIND::AGENT || mark._to_inventory < 1) continue;
        const AGENT_ID agent{mark._data};
        if (!player.m_AgentUnlockData.GetParam(agent)->IsLock()) continue;
        player.ObtainAgent(agent);
        changed = true;
    }
    if (changed) Sys::DataStore()->SaveUserGameData(false);
}

// The kind of event decides first, then its icon, then whether the mark is the last, and the
// number of the step comes at the end. So step 2 of two sounds like the last one, not like the
// second.
SE_NAME SoundOfStep(int event_id, int step, bool is_last) {
    if (EventDef::GetExTowerKind(event_id) == EX_TOWER_KIND::FORTRESS) return SE_NAME::ANIMATION_SUPPRESSION_LV;
    if (EventDef::GetExTowerKind(event_id) == EX_TOWER_KIND::BIG_BOSS) return SE_NAME::ANIMATION_RESEARCH_LV;
    const QuestPointEventParam* event = EventDef::GetPointEventParam(event_id);
    if (event && event->_point_icon_name == "progress_pt") return SE_NAME::ANIMATION_RESEARCH_LV;
    if (is_last) return SE_NAME::EV_SUC_04;
    return step <= 1 ? SE_NAME::EV_SUC_01 : step == 2 ? SE_NAME::EV_SUC_02 : SE_NAME::EV_SUC_03;
}

// A next mark of 0 means that everything is taken, and a negative one gives no text. Otherwise the
// difference is told: next mark 500 with 320 points gives 180 to go.
std::string NextMarkText(const JsonResChunkUpdateEventData& told) {
    if (told.event_next_mark == 0) return "全ての到達報酬を受け取りました";
    return told.event_next_mark < 0 ? ""
                                    : fmt::format("次報酬まで あと{}", told.event_next_mark - told.event_current_point);
}

}  // namespace

// Finds the special part of an event's map as a pointer to a member of the scene. Kinds without a
// row give null, so a caller has to test it before calling.
SceneQuest::Course SceneQuest::courseOf(int event_id) {
    static constexpr std::pair<EX_TOWER_KIND, Course> kCourses[] = {
        {EX_TOWER_KIND::CHARA, &SceneQuest::train},
        {EX_TOWER_KIND::POINT, &SceneQuest::countPoints},
        {EX_TOWER_KIND::FORTRESS, &SceneQuest::countPoints},
        {EX_TOWER_KIND::BIG_BOSS, &SceneQuest::hunt},
        {EX_TOWER_KIND::GUERRILLA, &SceneQuest::countShadows},
        {EX_TOWER_KIND::REFINE, &SceneQuest::refine}};
    for (const auto& [kind, course] : kCourses)
        if (kind == EventDef::GetExTowerKind(event_id)) return course;
    return nullptr;
}

// ---- From the towers to a map, and back -----------------------------------------------------------------------------

MapPlace SceneQuest::placeOf(int stage_id) {
    // Tells which map a stage is found on. An unknown stage, or one outside the towers, gives an
    // empty place.
    const Ptr<QuestAreaData> area = QuestDef::GetAreaData(QuestDef::GetStageAreaId(stage_id));
    if (!area || !QuestDef::IsTower(area->m_QuestKind)) return {};
    // The bosses of a sub event stand on the map of another.
    const Ptr<EntityEventQuest> event = QuestDef::GetEventQuest(area->m_EventId);
    // The base event gives the map, and the stage this area depends on gives the place on it. The
    // stage id remains that of the boss, so that the map still opens for it.
    if (event && event->sub_event_flg && area->m_PromiseStage > 0)
        return {event->base_event_id, QuestDef::GetStageAreaId(area->m_PromiseStage), stage_id};
    return {area->m_EventId, area->m_AreaId, stage_id};
}

// Leads the player straight to the wanted map, if there is one, and then serves the page of towers
// until it is closed or the story is chosen. The page is opened before the visit, so it is there
// to come back to.
Routine SceneQuest::towers(MapPlace to) {
    const Ptr<EntityEventQuest> event = QuestDef::GetEventQuest(to.event_id);
    const Ptr<QuestAreaData> area = QuestDef::GetAreaData(to.area_id);
    const bool is_endless = area && area->m_QuestKind == QUEST_KIND::TOWER;
    // The endless tower has no event dates and can't be over. For the rest, an event that is no
    // longer known counts as over, just like one past its dates.
    const bool is_over = to.event_id > 0 && !is_endless && (!event || !IsOn(*event));
    Play(BGM_NAME::BGM_097);
    CurrentPlayer().m_QuestUnlockData.SetClearTowerBadgeAll();
    BeginMissions();
    // These two have no banner: their buttons lead to a map at once.
    const bool is_adventure = event && event->ex_tower_kind == EX_TOWER_KIND::BOND;
    const bool is_sudden = EventDef::IsGuerrillaEvent(to.event_id);
    if (is_adventure && to.area_id == 0) to = adventureOf(to.event_id);
    const auto towers = Open<TowerPage>(is_over || is_adventure || is_sudden ? 0 : to.event_id);
    // The flag is set on a map when the player asks for returned events. It is taken back while
    // being read, so the tab is turned once and later returns just refresh the page.
    const auto look_again = [&] {
        if (std::exchange(m_SeeksReturned, false)) return towers->ShowEvents(EX_TOWER_TAB::EVENT_RE);
        towers->Refresh();
    };
    if (is_sudden && !is_over && to.area_id == 0) to = co_await shadowsPlace(to.event_id);
    if (is_over) {
        m_To.raid.clear();  // its map is closed, and it belongs on no other
        co_await tellNews();
        co_await Tell(event && event->IsStandby() ? "開催準備中です" : "イベントは終了しました");
    } else if (to.area_id > 0) {
        co_await visit(to);
        // The map was reached without the list of adventures, so the list is shown on the way
        // back.
        if (is_adventure) co_await adventures(to.event_id);
        look_again();
    } else {
        co_await tellNews();
    }
    showHeader(false);
    co_await learnAtTowers(*towers.operator->());
    while (const std::optional<TowerWish> wish = co_await towers) {
        // Goes back to the caller, while closing the page leaves the scene altogether.
        if (wish->kind == TowerWish::Story) co_return playMusic();
        co_await checkServer();
        MapPlace place{.area_id = wish->area_id};
        if (wish->kind == TowerWish::Adventures) {
            co_await adventures(0);
            towers->Refresh();
            continue;
        }
        if (wish->kind == TowerWish::Shadows) {
            const Ptr<EntityEventQuest> sudden = QuestDef::GetEventQuestFirst(EX_TOWER_KIND::GUERRILLA);
            if (!sudden) continue;
            // The place may come back without an area; visit then does nothing, and the page is
            // refreshed.
            place = co_await shadowsPlace(sudden->event_id);
        }
        co_await visit(place);
        Play(BGM_NAME::BGM_097);
        look_again();
    }
    co_await leave("SceneLabo");
}

// The list of them comes back after each one's map, where one had chosen it.
Routine SceneQuest::adventures(int event_id) {
    while (const std::optional<int> chosen = co_await Open<AdventuresWindow>(event_id)) {
        // Remembered for the next turn, which opens the list with the adventure just visited.
        event_id = *chosen;
        co_await visit(adventureOf(event_id));
        Play(BGM_NAME::BGM_097);
    }
}

// Where an agent's adventure goes on.
MapPlace SceneQuest::adventureOf(int event_id) {
    MapPlace place{event_id};
    // Walks the areas in order and stops at the first one still to be done. With area 1 done and 2
    // open, it gives 2; with both done and 3 still closed, it gives 2 as well. If none is open the
    // area stays 0, and visit returns at once.
    for (const Ptr<QuestAreaData>& area : QuestDef::GetExTowerDataList(event_id)) {
        if (!EventDef::IsAreaOpen(*area)) break;
        place.area_id = area->m_AreaId;
        if (!EventDef::IsAreaDone(*area)) break;
    }
    return place;
}

// Each turn of the outer loop is one map. Choosing another area ends the inner loop and opens the
// map of that area; closing the map, or a false answer from a course or a wish, ends the visit.
Routine SceneQuest::visit(MapPlace to) {
    while (to.area_id > 0) {
        const Ptr<QuestAreaData> area = QuestDef::GetAreaData(to.area_id);
        if (area->m_QuestKind == QUEST_KIND::TOWER) {
            // The endless tower has a page of its own instead of an event map.
            co_await tellNews();
            co_await tower();
            co_return;
        }
        // Comes before the map is opened, so that the map is drawn with the area already unlocked.
        const bool is_new = co_await enter(area);
        // With a raid waiting, the music of its stage is played from the start; once the raid has
        // been met, the map's own takes over.
        Play(m_To.raid.empty() ? MapMusicOf(area->m_EventId) : MusicOf(*area, to.stage_id));
        const auto map = Open<EventMap>(*area, to.stage_id);
        showHeader(false);
        if (is_new) co_await explain(area, *map.operator->());
        co_await tellNews();
        showHeader(false);
        // Taken out of the wish while being read, so the raid is met once and not again on the
        // next map of this loop.
        if (const std::string raid = std::exchange(m_To.raid, ""); !raid.empty()) {
            co_await standby(raid);  // whoever still stands is met again
            Play(MapMusicOf(area->m_EventId));
            map->Select(CurrentSettings().m_QuestLastStageId);
        }
        // Brings the special part of the event up to date before the player can choose anything.
        // If it can't be done, the map is left.
        if (const Course course = courseOf(area->m_EventId)) {
            const bool stays = co_await (this->*course)(*map.operator->());
            if (!stays) co_return;
        }
        if (m_To.appeared) {
            co_await meet();
            co_await lookAgain(*map.operator->());
            map->Refresh();
        }
        // Takes the same way as a choice made on the map, so the two can't differ in what follows
        // the battle.
        if (to.sets_out) {
            const MapWish wish{.kind = MapWish::Prepare, .choice = {to.stage_id}};
            const bool stays = co_await follow(wish, *map.operator->());
            if (!stays) co_return;
        }
        // Empties the wish as a whole. With the old area left in it, the loop below would be
        // skipped and the same map opened again; with sets_out left in it, the next map would set
        // out at once.
        to = {};
        while (to.area_id == 0) {
            const std::optional<MapWish> wish = co_await map;
            if (!wish) co_return;
            if (wish->kind == MapWish::Area) {
                to.area_id = wish->area_id;
                continue;
            }
            const bool stays = co_await follow(*wish, *map.operator->());
            if (!stays) co_return;
        }
    }
}

// Carries out one wish from the map. True means that the map stays, after a refresh; false sends
// the player back to the towers. The two jumps to the home scene wait for ever, as nothing here
// may go on after them.
Reply<bool> SceneQuest::follow(MapWish wish, EventMap& map) {
    const int event = map.Area().m_EventId;
    switch (wish.kind) {
        case MapWish::Prepare: {
            const bool has_boss = QuestDef::IsBigBossStage(*wish.choice.Stage());
            Play(MusicOf(map.Area(), wish.choice.stage_id));
            if (has_boss)
                co_await face(wish.choice, map);
            else
                co_await prepare(wish.choice);
            Play(MapMusicOf(event));
            // Read and cleared together, so a skip counts for this wish alone. If skipping has
            // closed the stage, the map is left; otherwise the course runs again, since points or
            // bosses may have changed.
            const bool has_skipped = std::exchange(m_HasSkipped, false);
            if (has_skipped && !isOpen(wish.choice)) co_return false;
            if (has_skipped || has_boss) co_await lookAgain(map);
            break;
        }
        case MapWish::Returned:
            // Read by towers once the visit has ended, which then turns to the tab of returned
            // events.
            m_SeeksReturned = true;
            co_return false;
        case MapWish::Missions:
            // Saved first, as the jump leaves this scene.
            Sys::DataStore()->SaveUserGameData(false);
            Sys::Scene()->Jump("SceneLabo", ToHome{MAIN_MENU_KIND::MISSION, "campaign"});
            co_await Until([] { return false; });
            break;
        case MapWish::Gacha:
            Sys::DataStore()->SaveUserGameData(false);
            // Code and number are joined by a colon, so 12 and 3 arrive as "12:3".
            Sys::Scene()->Jump("SceneLabo", ToHome{MAIN_MENU_KIND::SHOP,
                                                   fmt::format("{}:{}", wish.campaign->code, wish.campaign->num)});
            co_await Until([] { return false; });
            break;
        case MapWish::Exchange:
            if (!wish.campaign) {  // it has closed since the map was drawn
                co_await Tell("交換期間が終了しています");
                co_await lookAgain(map);
                break;
            }
            co_await ShowExchange(*this, wish.campaign->code, event, map.Area().m_IsHalf);
            showHeader(false);
            // Which panel a map has depends on its event, so both are tested. Whichever exists
            // shows what is left after the exchange.
            if (const Ref<PointsPanel> points = map.Panel<PointsPanel>()) points->ShowHeld(event);
            if (const Ref<SurprisePanel> shadows = map.Panel<SurprisePanel>()) shadows->ShowTokens();
            break;
        case MapWish::EndHunt:
            co_await endHunt(map);
            break;
        case MapWish::Rescue:
            co_await FindPage(MAIN_MENU_KIND::RESCUE)(*this, "");
            showHeader(false);
            co_await lookAgain(map);
            break;
        default:
            break;
    }
    map.Refresh();
    co_return true;
}

// Bosses and points, as the player and others have left them meanwhile.
Routine SceneQuest::lookAgain(EventMap& map) {
    // The answer isn't used, so a failed question to the server doesn't close the map here, as it
    // would in visit.
    if (const Course course = courseOf(map.Area().m_EventId)) co_await (this->*course)(map);
}

// The stories of an event and of its area come first. True when the area has just opened.
Reply<bool> SceneQuest::enter(Ptr<QuestAreaData> area) {
    const EventDef::Setting setting = EventDef::GetSetting(area->m_EventId);
    UserHistoryData& history = CurrentPlayer().m_HistoryData;
    const Novel_TblRow* opening = NovelDef::GetNovel(NOVEL_KIND::EVENT_OPEN, setting.story_event);
    // Played once: the unlock is noted before the story begins and saved after it.
    if (opening && !history.IsNovelUnlock(opening->_novel_id)) {
        history.SetNovelUnlock(opening->_novel_id);
        co_await playStory(opening->_novel_id);
        Sys::DataStore()->SaveUserGameData(false);
    }
    const Novel_TblRow* story = NovelDef::GetNovel(NOVEL_KIND::AREA_UNLOCK, area->m_AreaId);
    const bool opens = EventDef::CanUnlock(*area);
    // If the area is already open, its story is only noted as unlocked and not played.
    if (story && (opens || IsOpened(*area))) history.SetNovelUnlock(story->_novel_id);
    if (!opens) co_return false;
    if (story) co_await playStory(story->_novel_id);  // in each run of the event
    // Set after the story. If the player breaks off during it, the area is still locked, and the
    // next visit plays the story again and then unlocks.
    CurrentPlayer().m_QuestUnlockData.GetUnlockParam(area->m_AreaId).SetUnlock();
    Sys::DataStore()->SaveUserGameData(false);
    co_return true;
}

Routine SceneQuest::explain(Ptr<QuestAreaData> area, EventMap& map) {
    // Tested before the first visit is noted. The other way round, the pages would count as seen
    // without having been shown.
    if (!CurrentPlayer().m_TutorialData.IsEnd()) co_return;
    for (const FirstVisit& visit : kFirstVisits)
        if (visit.event == area->m_EventId && visit.area == area->m_AreaNo) {
            const List<std::string> pages{visit.page};
            if (CurrentPlayer().m_TutorialData.CheckAndSetFirstInfo(visit.info)) co_await ShowHelp(*this, pages);
            // Leaves even if the page was seen before, so areas in the table don't get the general
            // pages of the event as well.
            co_return;
        }
    if (IsFirstArea(*area)) co_await map.ShowPages();
}

// ---- Points, and what they reach ------------------------------------------------------------------------------------

Reply<bool> SceneQuest::countPoints(EventMap& map) {
    // Replays what has happened since the last visit: step_point is how far the gauge has been
    // shown, point is what the player has earned. The gauge runs from mark to mark, and the server
    // hears of every stop, so a replay that is broken off goes on from the last stop it has heard
    // of.
    const int event = map.Area().m_EventId;
    const EventDef::Setting setting = EventDef::GetSetting(event);
    const JsonReqGetPointEventData question(event, setting.is_ranked);
    const auto is_whole = Has(&JsonResGetPointEventData::getEventData);
    const auto answer = co_await Hear<JsonResGetPointEventData>(*this, question, false, is_whole);
    if (!answer) co_return false;
    EntityEventData data = *answer->getEventData;
    EventMarks marks;
    // Entries without a kind are dropped, as the count of marks decides which is the last.
    for (const auto& mark : answer->getMarkIncentive)
        if (mark->_kind > 0) marks.push_back(*mark);
    const int rank = answer->getMyRank ? answer->getMyRank->rank : 0;
    // During the results the rank is labelled as final, before that as current. A rank of 0 is
    // shown as unranked.
    const bool is_over = !QuestDef::GetEventQuest(event)->IsValidDate();
    map.ShowRank(fmt::format("ランキングへ\n{}順位 {}", is_over ? "最終" : "現在",
                             rank > 0 ? fmt::format("{}位", rank) : "ランク外"),
                 setting.is_ranked);
    const Ref<PointsPanel> panel = map.Panel<PointsPanel>();
    panel->Show(event, data, marks);
    // Steps count from 0 in the data but from 1 on the screen.
    map.ShowFigure(data.step + 1);

    // With the gauge at 100, 350 points and marks at 200 and 500, the first turn stops at 200 and
    // raises the step. The second stops at 350, short of its mark, and the loop ends because the
    // gauge has caught up. Having no further mark ends it too.
    while (const event_mark_incentive_tblRow* next =
               data.step_point < data.point ? EventDef::GetNextMarkIncentive(marks, data.step_point) : nullptr) {
        const int goal = next->_point;
        co_await panel->Count(data.step_point, data.point);
        data.step_point = std::min(data.point, goal);
        const bool reached = data.step_point == goal;
        if (reached) {
            ++data.step;
            co_await Open<StepShow>(fmt::format("STEP {}", data.step + 1), "イベント到達報酬",
                                    SoundOfStep(event, data.step, data.step == marks.Count()));
        }
        panel->Show(event, data, marks);
        if (reached) map.ShowFigure(data.step + 1);
        const bool told = co_await reachMark(event, data, reached);
        // True, so the map stays open. The remaining marks are left, and SettleMarks isn't
        // reached.
        if (!told) co_return true;  // it is counted again at the next visit
        // Puts the event's music back after whatever the mark has shown.
        Play(setting.music);
    }
    // Comes after the replay, so that the marks shown just now are already unlocked and only
    // missed ones are left to settle.
    SettleMarks(setting, marks, data.step);
    co_return true;
}

// The server hears how far the gauge has come, and gives what belongs to the mark.
Reply<bool> SceneQuest::reachMark(int event, EntityEventData data, bool is_mark) {
    Dictionary<std::string, int> post{{"step_point", data.step_point}};
    // The step is sent along only for a mark. A gauge that stops between two marks reports just
    // its position, and no prizes are taken from that answer.
    if (is_mark) post.Add("step", data.step);
    const JsonReqUpdateEventData report(event, post);
    if (!is_mark) {
        const auto answer = co_await Hear<JsonResUpdateEventData>(*this, report);
        co_return answer && answer->updateEventData && answer->updateEventData->status == "OK";
    }
    const MarkReached reached{event};
    // Accepts decides whether the answer counts, and Take hands the gifts over. Without prizes the
    // caller stops the replay.
    const std::optional<MarkPrizes> prizes = co_await Deal(*this, report, reached);
    if (!prizes) co_return false;
    // Agents come first; every other reward then gets a window of its own, with the same text
    // about the next mark.
    co_await ShowArrivals(*this, prizes->agents);
    const std::string text = "イベント到達報酬\n" + NextMarkText(prizes->told);
    for (const QuestIncentiveData& reward : prizes->rewards) {
        const Rewards rewards{{reward}, text, false, SE_NAME::POPUP};
        co_await Open<RewardWindow>(rewards);
    }
    const List<int> stories = EventDef::GetSetting(event).step_stories;
    // The step was raised before this call, so it is at least 1, and step 1 reads place 0. An
    // event may have fewer stories than marks; the bound gives 0 for the rest, which plays
    // nothing.
    const int story = data.step <= stories.Count() ? stories[data.step - 1] : 0;
    if (story > 0 && NovelDef::GetNovel(story)) {
        CurrentPlayer().m_HistoryData.SetNovelUnlock(story);
        co_await playStory(story);
    }
    Sys::DataStore()->SaveUserGameData(true);
    showHeader(true);
    co_return true;
}

// ---- What all agents learn together ---------------------------------------------------------------------------------

Reply<bool> SceneQuest::train(EventMap& map) {
    const std::optional<Training> training = TrainingOf(map.Area().m_EventId);
    // An event without training has nothing to pour, and its map stays open.
    if (!training) co_return true;
    const Ref<TrainingPanel> panel = map.Panel<TrainingPanel>();
    // Areas count from 1, the places of the panel from 0, so area 1 shows place 0.
    panel->Show(*training, map.Area().m_AreaNo - 1);  // areas stand for types, or for camps
    // Pours one portion after another until Perform refuses. The panel is drawn afresh within each
    // turn, so the next portion starts from the new levels.
    while (const auto poured = Perform(PourExperience{*training})) {
        co_await panel->Pour(*poured);
        // However many rise in one portion, the first of them stands for all, and the show comes
        // once.
        const auto first = std::ranges::find_if(*poured, &PourExperience::Poured::is_next_level);
        if (first != poured->end()) {
            Sys::DataStore()->UpdateAcvRecordUnlockStepLists();
            const int camp = *training == Training::Camps ? first->before.side : 0;  // whose emblem it bears
            co_await Open<StepShow>("LEVEL UP", "", SE_NAME::ANIMATION_RESEARCH_LV, camp);
        }
        panel->Show(*training, map.Area().m_AreaNo - 1);
        // After the panel has been drawn with the new levels, so that it fits what the windows
        // announce.
        for (const PourExperience::Poured& each : *poured)
            if (each.learned) co_await Open<LearnedWindow>(*training, each);
    }
    co_return true;
}

// ---- Floor by floor -------------------------------------------------------------------------------------------------

Reply<bool> SceneQuest::refine(EventMap& map) {
    const int event = map.Area().m_EventId;
    const int area = map.Area().m_AreaId;
    // Runs again after a floor has been chosen, so that what follows rests on the server's answer
    // and not on a guess made here.
    while (true) {
        const JsonReqGetRefineEventData question(event);
        const auto is_whole = Has(&JsonResGetRefineEventData::getEventData);
        const auto answer = co_await Hear<JsonResGetRefineEventData>(*this, question, false, is_whole);
        if (!answer) co_return false;
        const EntityEventData data = *answer->getEventData;
        if (answer->checkResult) co_await tellRaid(answer->checkResult->battle_id);
        const bool is_on = QuestDef::GetEventQuest(event)->IsValidDate();  // else there are only results to see
        // Step 0 during the event means that the player hasn't chosen a floor to begin at. Closing
        // the window leaves the map. Once only results are left, the question is skipped.
        if (data.step == 0 && is_on) {
            const std::optional<int> floor = co_await Open<BeginAtWindow>(data.step_point);
            if (!floor) co_return false;
            // The answer itself isn't looked at. If the choice has failed, the next turn still
            // finds step 0 and asks again.
            co_await Hear<JsonResRefineReturnFloor>(*this, JsonReqRefineReturnFloor(event, *floor));
            continue;  // and see what it has made of that
        }
        // Perform may refuse or find nothing to make up for; the window is opened only if there
        // are rewards to show.
        if (const auto rewards = Perform(CatchUpFloors{area, data.point}); rewards && !rewards->empty()) {
            const Rewards told{*rewards, "初回クリア報酬の補填"};
            showHeader(true);
            co_await Open<RewardWindow>(told);
        }
        map.Select(0);
        map.Panel<RanksPanel>()->Ranks->Show(event);
        co_return true;
    }
}

// ---- The first visit ------------------------------------------------------------------------------------------------

Routine SceneQuest::learnAtTowers(TowerPage& towers) {
    // Cleared before any return, so that being led counts for this arrival alone, even if nothing
    // is explained now.
    const bool led = std::exchange(m_IsLedToTowers, false);
    // Has to stand before the next test, which also notes the visit: during the tutorial the pages
    // would otherwise be used up unseen.
    if (!CurrentPlayer().m_TutorialData.IsEnd()) co_return;
    if (!CurrentPlayer().m_TutorialData.CheckAndSetFirstInfo(FIRST_INFO::FIRST_TOWER)) co_return;
    if (led) co_await Guide::Of(towers).Say(1704, 1709);
    const List<std::string> pages{"event", "daily_event"};
    co_await ShowHelp(*this, pages);
    // Reported after the guide and the pages, and only for a player who was led here.
    if (led) reportTowers(true);
    Sys::DataStore()->SaveUserGameData(false);
}

}  // namespace zel
