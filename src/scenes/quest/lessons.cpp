// What the map teaches new players.
#include "data/defs/enums/agent.h"
#include "data/defs/enums/lesson.h"
#include "data/defs/enums/mode.h"
#include "data/defs/params/common.h"
#include "data/player/data_store.h"
#include "data/player/remote.h"
#include "data/player/user_game_data.h"
#include "net/connection/sys_net.h"
#include "net/messages/daily.h"
#include "scenes/quest/quest.h"
#include "screens/quest/prepare.h"
#include "screens/quest/story_page.h"
#include "ui/common/banners.h"
#include "ui/common/guide.h"
#include "ui/common/help_dialog.h"
#include "ui/common/page.h"
#include "ui/common/root.h"
#include "ui/widgets/tiles.h"

namespace zel {

namespace {

constexpr int kColourStage = 6;  // the first against which Ann is the wrong one
constexpr Vec2 kAbove{0, 336}, kBelow{0, -200};

// Gives a reference into the player's own record, so changes made through it are kept by
// SaveUserGameData.
UserTutorialData& Lessons() { return Sys::DataStore()->m_UserGameData->m_TutorialData; }

// Tells the server where the player stands in a lesson. Offline the report is dropped and not kept
// for later.
void Report(TUTORIAL_STATUS lesson, bool is_end, int progress) {
    if (!Sys::DataStore()->m_IsOnline) return;
    const int version = Params::Cmn()->TutorialVersion;
    // Nobody waits for the answer, so a slow or failed report doesn't hold up the lesson.
    Sys::Net()
        ->AsyncCreateGameRequest(JsonReqTutorialProgress(lesson, version, is_end, false, progress, false))
        ->Request();
}
// Closes one lesson and makes the next one current. The save comes last, so that it includes the
// new status and whatever the caller has changed just before.
void Finish(TUTORIAL_STATUS lesson, TUTORIAL_STATUS next) {
    Report(lesson, true, 0);
    Lessons().SetStatus(next);
    Sys::DataStore()->SaveUserGameData(false);
}

// The first stage from there on that brings an agent, or null.
Ref<StagePoint> NextMeeting(const StoryMap& map, int from) {
    // Looks at QUEST_STAGE_MAX numbers beginning with the given one; if that were 20, a start at
    // 21 would cover 21 to 40. Numbers without a point on the map are passed over.
    for (int stage = from; stage < from + QuestDef::QUEST_STAGE_MAX; ++stage)
        if (const Ref<StagePoint> point = map.Find(stage); point && point->agent != AGENT_ID{}) return point;
    return nullptr;
}

}  // namespace

// What a kind of battle asks of the party, when the player meets it for the first time.
Routine SceneQuest::showFirstTime(StageChoice choice) {
    const BATTLE_MODE mode = choice.Stage()->m_BattleMode;
    // The order is the order of precedence. A TAG_MTM battle can fit several rows, and each call
    // shows only the first page not yet seen, leaving the others for later calls.
    const struct {
        bool met;
        FIRST_INFO info;
        const char* page;
    } kinds[] = {
        {mode == BATTLE_MODE::BUDDY, FIRST_INFO::FIRST_BUDDY_EDIT, "buddy_select"},
        {QuestDef::IsTagBattle(mode), FIRST_INFO::FIRST_TAG_EDIT, "team_select"},
        {mode == BATTLE_MODE::TAG_MTM, FIRST_INFO::FIRST_TAG_MTM_EDIT, "tag_mtm_select"},
        {IsRemoteOn("CampBuffEnable") && QuestDef::IsTagBattle(mode), FIRST_INFO::FIRST_CAMP_BUFF, "camp_buff"}};
    for (const auto& kind : kinds)
        if (kind.met && Lessons().CheckAndSetFirstInfo(kind.info)) {
            const List<std::string> pages{kind.page};
            co_await ShowHelp(*this, pages);
            Sys::DataStore()->SaveUserGameData(false);
            co_return;
        }
}

// ---- The first quest, and the way home ------------------------------------------------------------------------------

Routine SceneQuest::learn(StoryPage& page) {
    Guide& guide = Guide::Of(page);
    const StoryMap& map = page.Map();
    // Only two statuses have something to teach on this map. With any other the routine ends
    // without a word.
    if (Lessons()._status == TUTORIAL_STATUS::FIRST_QUEST) {
        Report(TUTORIAL_STATUS::FIRST_QUEST, false, 1);
        const Ref<StagePoint> first = map.Find(1), meeting = NextMeeting(map, 1);
        co_await guide.Say(1800, 1806, kAbove);
        guide.SetDispTutorialAttention(&first->Host(), false, true, true);
        co_await guide.Say(1807, kAbove);
        // The map may have no stage that brings an agent; then the words come without a mark on a
        // balloon.
        if (meeting) guide.SetDispTutorialAttention(meeting->Balloon, false, true, true);
        co_await guide.Say(1808, 1809, kAbove);
        guide.RemoveTutorialAttention();
        co_await guide.Say(1810, 1811, kAbove);
        // Awaited, because 1812 belongs after the stage has been picked. The last request of each
        // lesson isn't awaited, since nothing follows it here.
        co_await guide.AskFor(&first->Host());
        co_await guide.Say(1812, kAbove);
        guide.AskFor(&page.Sprite_Go->Host());  // which leads to the party
    } else if (Lessons()._status == TUTORIAL_STATUS::FIRST_ACHIEVEMENT) {
        const Ref<CmnUIAcvNotification> banner = Sys::CmnUI()->CmnDialog()->Shared<CmnUIAcvNotification>();
        Sys::Scene()->LoadAhead("SceneLabo");
        {
            // Tied to this block: the notice stops lasting at the closing brace, before the guide
            // goes on to the way home.
            const LastingNotice lasts(banner);
            // The guide is about to point at the banner's text, so one is opened here if none is
            // showing.
            if (!banner->IsPerform()) banner->Open("ミッションコンプリート 1", 0, "依頼");
            co_await guide.Say(2000);
            guide.SetDispTutorialAttention(&banner->Label_AcvText->Host(), false, true, true);
            co_await guide.Say(2001);
            guide.RemoveTutorialAttention();
        }
        co_await guide.Say(2002);
        guide.AskFor(page.Button_Home);
    }
}

// Takes up the first quest where learn left it, now in the window for the party, and ends by
// asking for the button that sets out.
Routine SceneQuest::learnToSetOut(PrepareWindow& window) {
    constexpr Vec2 kAside{-50, 220}, kUnder{-50, -330};
    // The battle scene begins to load while the guide still talks, since the lesson ends with
    // setting out.
    Sys::Scene()->LoadAhead("SceneBattle");
    Guide& guide = Guide::Of(window);
    co_await guide.Say(1813, 1815, kAside);
    guide.SetDispPeeping(window.Root_Missions, 3.9f, 1.5f);
    co_await guide.Say(1816, kUnder);
    guide.SetDispTutorialAttention(&window.Item_Master->Host(), false, true, true);
    co_await guide.Say(1817, kUnder);
    guide.RemoveTutorialAttention();
    co_await guide.Say(1818, 1820, kUnder);
    const List<std::string> pages{"story_jem"};
    co_await ShowHelp(*this, pages);
    co_await guide.Say(1821, kAside);
    guide.SetDispTutorialAttention(&window.Label_Cost->Host(), false, true, true);
    co_await guide.Say(1822, 1823, kAside);
    guide.SetDispTutorialAttention(&window.Label_Free->Host(), false, true, true);
    co_await guide.Say(1824, kAside);
    guide.RemoveTutorialAttention();
    guide.AskFor(&window.Button_Go->Host());
}
void SceneQuest::endFirstQuest() {
    // Called with any other status this does nothing, so a player who is further on isn't set back
    // to BATTLE_START2.
    if (Lessons()._status != TUTORIAL_STATUS::FIRST_QUEST) return;
    Finish(TUTORIAL_STATUS::FIRST_QUEST, TUTORIAL_STATUS::BATTLE_START2);
    // Finish has reported the end of the old lesson; this reports the start of the new one, so the
    // order of the two matters.
    Report(TUTORIAL_STATUS::BATTLE_START2, false, 0);
}

// ---- Later ----------------------------------------------------------------------------------------------------------

Routine SceneQuest::learnOfColours(PrepareWindow& window) {
    UserTutorialData& lessons = Lessons();
    // Comes only after the opening lessons have ended, only once, and only for stage 6; with stage
    // 5 or 7 the window opens without it.
    if (!lessons.IsEnd() || lessons._clear_agent_type || window.Choice().stage_id != kColourStage) co_return;
    Report(TUTORIAL_STATUS::AGENT_TYPE, false, 0);
    window.Lead(AGENT_ID{1});  // who says so herself
    Guide& guide = Guide::Of(window);
    co_await guide.Say(2100, 2101);
    const List<std::string> pages{"relative_merits_of_type1", "relative_merits_of_type2"};
    co_await ShowHelp(*this, pages);
    co_await guide.Say(2102, 2104);
    // Awaited, so that the mark on the first member and the words about it come only after the
    // recommended party has been asked for.
    co_await guide.AskFor(&window.Button_Recommend->Host());
    constexpr Vec2 kRight{150, 0};
    co_await guide.Say(2105, kRight);
    guide.SetDispTutorialAttention(&window.Members[0]->Host(), false, true, true);
    co_await guide.Say(2106, kRight);
    guide.RemoveTutorialAttention();
    co_await guide.Say(2107, kRight);
    // Set at the very end, so a lesson broken off comes again next time, and before Finish, whose
    // save then includes it.
    lessons._clear_agent_type = true;
    Finish(TUTORIAL_STATUS::AGENT_TYPE, TUTORIAL_STATUS::END);
}

Routine SceneQuest::learnOfNewcomers(StoryPage& page, AGENT_ID newcomer) {
    // Agent 2 belongs to area 1 and agent 3 to area 2. Any other newcomer gives 0 and is passed
    // over without words.
    const int area = newcomer == AGENT_ID{2} ? 1 : newcomer == AGENT_ID{3} ? 2 : 0;
    if (area == 0) co_return;
    Guide& guide = Guide::Of(page);
    // ShowStage moves the selection about during the lesson, so the player's own stage is
    // remembered here and shown again at the end.
    const int before = page.Map().Selected()->stage_id;
    const int comment = area == 1 ? 5200 : 5300, last = QuestDef::QUEST_STAGE_MAX * area;
    co_await guide.Say(comment, kBelow);
    // The start is the first stage of the area, so the search covers just that area: with 20
    // stages to an area, area 2 has 40 as its last, and 21 to 40 are looked at.
    if (const Ref<StagePoint> next = NextMeeting(page.Map(), last - QuestDef::QUEST_STAGE_MAX + 1)) {
        page.ShowStage(next->stage_id);
        guide.SetDispPeeping(next->Balloon, 0.8f, 0.8f);
    }
    co_await guide.Say(comment + 1, kBelow);
    guide.RemoveTutorialAttention();
    // The present on the last stage is explained with the first area only; the second has other
    // words.
    if (area == 1) {
        page.ShowStage(last);
        guide.SetDispPeeping(page.Map().Find(last)->Present, 0.8f, 0.8f);
        co_await guide.Say(5202, kBelow);
        guide.RemoveTutorialAttention();
        co_await guide.Say(5203, 5204, kBelow);
    } else {
        co_await guide.Say(5302, 5306, kBelow);
    }
    page.ShowStage(before);
}

// Makes the file's own Report available to the rest of SceneQuest for this one lesson, whose start
// and end are reported at different times.
void SceneQuest::reportTowers(bool is_end) { Report(TUTORIAL_STATUS::FIRST_TOWER, is_end, 0); }

// The rest is told there, and until then the way is shown anew.
Routine SceneQuest::learnOfTowers(StoryPage& page) {
    if (!CurrentPlayer().m_QuestUnlockData.IsUnlockExTower() || Lessons().IsFirstInfo(FIRST_INFO::FIRST_TOWER))
        co_return;
    // MAX_NUM and STORY both leave the player on this map; any other page would take the player
    // away from what is being taught.
    const bool stays = m_To.page == QUEST_MODE::MAX_NUM || m_To.page == QUEST_MODE::STORY;
    if (!stays || !m_To.raid.empty() || m_To.appeared || m_To.match) co_return;  // on the way elsewhere: another time
    Guide& guide = Guide::Of(page);
    reportTowers(false);
    co_await guide.Say(1700, 1703);
    // Set before the button is asked for, so that the tap on it already finds the mark.
    m_IsLedToTowers = true;
    guide.AskFor(page.Button_Tower);
}

}  // namespace zel
