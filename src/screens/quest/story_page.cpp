/*
 * Shows one map of the day or night story at a time, tells about the stage chosen on it, and
 * answers with what the player wants next. Opening the page and turning to another map both go
 * through load, which exchanges the map if its number changes and refreshes the buttons; after
 * that a stage is selected. The map reports each selection through onSelect, and tellStage fills
 * the labels from it. The page only hands out wishes and leaves it to its caller to fulfil them.
 */
#include "screens/quest/story_page.h"

#include "app/services/effect.h"
#include "app/services/sound.h"
#include "app/services/sound_player.h"
#include "data/actions/quests.h"
#include "data/defs/difficulty_set.h"
#include "data/defs/enums/mode.h"
#include "data/defs/names/se_name.h"
#include "data/defs/names/sprites.h"
#include "data/player/data_store.h"
#include "data/player/quest_data.h"
#include "data/player/quest_progress.h"
#include "data/player/user_game_data.h"
#include "engine/object/template.h"
#include "engine/record/fields.h"
#include "net/connection/sys_net.h"
#include "net/messages/rankings.h"
#include "screens/quest/match.h"
#include "screens/quest/rescue_badge.h"
#include "ui/common/page.h"
#include "ui/common/preview.h"

namespace zel {

FIELDS(StoryPage, Root_Map, Root_Controls, Button_Home, Button_Tower, Button_Rescue, Button_Shadows, Button_Matches,
       Badge_Matches, Mark_Tower, Button_Hard, Button_Back, Button_Forward, Label_Stage, Label_StageName, Label_Cost,
       Label_Hard, Label_Lock, Label_Party, Sprite_Type, Sprite_Go, OnClickPrepare, OnClickHard, OnClickTower,
       OnClickRescue, OnClickShadows, OnClickMatches, OnClickBack, OnClickForward)

PREVIEW(StoryPage, false)

namespace {

std::string MapFile(int map) { return fmt::format("Prefab/UI/Quest/StoryMap{}", map); }

}  // namespace

void StoryPage::OnOpen(bool hard) {
    // Comes before ShowStage, which reads it to choose the story. The label names the other story,
    // the one the button leads to.
    m_IsHard = hard;
    Label_Hard->text = hard ? "昼のストーリーへ" : "深夜のストーリーへ";
    ShowStage(0);
}

bool StoryPage::HasMap(int map) const {
    // The number of the map's first area, which stands for the whole map. If a map held 4 areas,
    // map 3 would begin with area 9.
    const int first = (map - 1) * QuestDef::QUEST_MAP_AREA_CNT + 1;
    return map >= 1 && FindTemplate(MapFile(map)) &&
           QuestDef::GetAreaData(m_IsHard ? QUEST_KIND::HARD_STORY : QUEST_KIND::STORY, first);
}
bool StoryPage::isMapDone() const {
    // The first area of the next map; the loop runs over the areas just before it. With 4 areas to
    // a map, map 2 has next = 9 and checks 5 to 8. Numbers without an area don't hold the player
    // up.
    const int next = m_MapNo * QuestDef::QUEST_MAP_AREA_CNT + 1;
    UserQuestUnlockData& quests = CurrentPlayer().m_QuestUnlockData;
    for (int no = next - QuestDef::QUEST_MAP_AREA_CNT; no < next; ++no) {
        const Ptr<QuestAreaData> area =
            QuestDef::GetAreaData(m_IsHard ? QUEST_KIND::HARD_STORY : QUEST_KIND::STORY, no);
        if (area && !quests.GetUnlockParam(area->m_AreaId).IsAreaClear()) return false;
    }
    // In the night story, clearing everything isn't enough: the player's hard level must also
    // allow the next area.
    return !m_IsHard || QuestDef::IsAvailableHardStoryArea(next, quests.GetHardLevel());
}
void StoryPage::load(int map) {
    // Stores the new number and compares it with the old one. m_MapNo starts at 0, so the first
    // load of a real map always builds it.
    if (map != std::exchange(m_MapNo, map)) {
        if (m_Map) m_Map->Host().DestroyNow();
        m_Map = Instantiate(FindTemplate(MapFile(map)), Root_Map)->Get<StoryMap>();
        // Before this page's darkness, not that of one that is just leaving.
        m_Map->Get<Panel>()->depth += Root_Map->GetAbove<Panel>()->depth;
        m_Map->onSelect = Bound(this, [this] { tellStage(); });
        constexpr int kOverGround = 1;
        // The map goes on without lights if there is no effect. As a child of the map, the effect
        // is destroyed together with it.
        if (const Ref<EffectBase> lights = Sys::Effect()->CreateEffect(Effect(58), 0, 0)) {
            lights->m_IsNotAutoKill = true;
            lights->SetWidgetDepth(kOverGround, true);
            lights->Host().SetParent(&m_Map->Host());
            lights->Host().SetPosition({});
            lights->Host().SetScale(1);
        }
    }
    // Also done when the map stays the same; Show then selects the old stage again. A new map has
    // no selection yet, so the caller has to select one after load.
    Refresh();
}
// Needs a map, so load must have run once. It can then be called at any time to bring buttons and
// map up to date.
void StoryPage::Refresh() {
    const UserQuestUnlockData& quests = CurrentPlayer().m_QuestUnlockData;
    Button_Tower->SetActive(quests.IsUnlockExTower());
    Mark_Tower->SetActive(quests.GetTowerBadgeOnCnt() > 0);
    // Rescues bring a page of their own.
    Button_Rescue->SetActive(quests.IsUnlockExTower() && FindPage(MAIN_MENU_KIND::RESCUE));
    Button_Rescue->Get<RescueBadge>()->Check();
    Button_Shadows->SetActive(quests.IsUnlockExTower());
    Button_Matches->SetActive(quests.IsUnlockExTower());
    // The flag is set only when the button is there, so the question goes out once for a page, at
    // the first Refresh that shows the button.
    if (Button_Matches->ActiveSelf() && !std::exchange(m_HasCounted, true)) countMatches();
    Button_Hard->SetActive(quests.IsUnlockHard());
    m_Map->Show((m_MapNo - 1) * QuestDef::QUEST_MAP_AREA_CNT + 1, m_IsHard);
    Button_Back->SetActive(HasMap(m_MapNo - 1));
    // Going back needs only a map to go to; going forward needs this one to be done as well.
    Button_Forward->SetActive(HasMap(m_MapNo + 1) && isMapDone());
}

// Nobody waits for the number: without an answer there is none.
void StoryPage::countMatches() {
    if (!Sys::DataStore()->m_IsOnline) return;
    const SysNet::Client question = Sys::Net()->AsyncCreateGameRequest(JsonReqBaseGetMatchData());
    // Set before the request starts. An answer that can't be read, or one without match data,
    // counts as 0 and hides the badge.
    question->OnDone = Bound(this, [this](WWWClient& client) {
        const auto answer = SysNet::ParseJSON<JsonResChunkGetMatchData>(client);
        const int left = answer && answer->matchData ? MatchesLeft(*answer->matchData) : 0;
        Badge_Matches->SetActive(left > 0);
        Badge_Matches->GetBelow<Label>(true)->text = std::to_string(left);
    });
    question->Request();
}

void StoryPage::ShowStage(int stage_id) {
    UserQuestUnlockData& quests = CurrentPlayer().m_QuestUnlockData;
    const int current = m_IsHard ? quests.GetHardCurrentStageId() : quests.GetCurrentStageId();
    const Ptr<QuestStageData> wanted = QuestDef::GetStageData(stage_id);
    const QUEST_KIND kind = m_IsHard ? QUEST_KIND::HARD_STORY : QUEST_KIND::STORY;
    // A stage of the other story is treated like an unknown one: the page stays with its own story
    // and goes to the player's current stage.
    const Ptr<QuestStageData> stage =
        wanted && wanted->AreaData().m_QuestKind == kind ? wanted : QuestDef::GetStageData(current);
    // Select searches only the map that is there, so the right one has to be loaded first.
    load(static_cast<int>(QuestDef::GetQuestMap(stage->AreaData().m_AreaNo)));
    m_Map->Select(stage->m_StageId);
}
void StoryPage::turn(int by) {
    Sys::Sound()->PlaySE(SE_NAME::LAB_002_SELECT_SMALL);
    load(m_MapNo + by);
    // load has already set m_MapNo to the new map. Forward leads to the first stage of its first
    // area, back to the last stage of its last area. With 4 areas to a map, going forward to map 2
    // gives area 5, and going back to map 1 gives area 4.
    const Ptr<QuestAreaData> area =
        QuestDef::GetAreaData(m_IsHard ? QUEST_KIND::HARD_STORY : QUEST_KIND::STORY,
                              (by > 0 ? m_MapNo - 1 : m_MapNo) * QuestDef::QUEST_MAP_AREA_CNT + (by > 0 ? 1 : 0));
    m_Map->Select(by > 0 ? area->GetStageIds().front() : area->GetStageIds().back());
}
void StoryPage::ShowControls(bool shown) { Root_Controls->SetActive(shown); }

void StoryPage::tellStage() {
    // Called through onSelect, which the map calls only after a stage was found, so there is a
    // selection here.
    const StagePoint& point = *m_Map->Selected();
    const StageChoice choice{point.stage_id};
    const Ptr<QuestStageData> stage = choice.Stage();
    Label_Stage->text = fmt::format("{}-{}", stage->AreaData().m_AreaNo, stage->m_StageNo);
    Label_StageName->text = stage->m_StageName;
    // The index is the number of places. For 0 and 1 there is nothing to say; more than 4 would be
    // told as 4.
    const char* const parties[] = {"", "", "ふたりで出撃", "三人で出撃", "四人で出撃"};
    Label_Party->text = parties[std::clamp(PlacesOf(*stage), 0, 4)];
    // The party's words must be set by now: a helper is added to them, or gets words of its own if
    // the player goes alone.
    if (HasHelper(*stage)) Label_Party->text += Label_Party->text.empty() ? "助っ人と出撃" : "＋助っ人";
    const int cost = ApCost(choice);
    Label_Cost->text = cost > 0 ? fmt::format("AP {}", cost) : "AP 0  初回無料！";
    Sprite_Type->Set(TypeSprite(stage->QuestDiff().Em_Type));
    // A gray button can still be touched. OnClickPrepare checks again whether the stage is open.
    Sprite_Go->Set(point.is_open ? "button" : "button_gray");
    Label_Lock->Host().SetActive(!point.is_open);
}

void StoryPage::OnClickRescue() {
    Button_Rescue->Get<RescueBadge>()->Forget();
    Answer({StoryWish::Menu, 0, MAIN_MENU_KIND::RESCUE});
}

void StoryPage::OnClickPrepare() {
    const Ref<StagePoint> point = m_Map->Selected();
    Sys::Sound()->PlaySE(SE_NAME::LAB_003_SELECT_MAIN);
    // On a closed stage there is only the sound, and the page stays open.
    if (point && point->is_open) Answer({StoryWish::Prepare, point->stage_id});
}

}  // namespace zel
