/*
 * Shows the places in one event on two pages, and the rewards that go with them. Show sets the
 * event and opens the first page; OnChangePage draws what m_Rows holds and fetches a page that has
 * no value there yet. An answer to fetch fills both the rows of its page and m_Rewards, which
 * OnClickRewards opens. EventRankingWindow adds a title and an end date around an EventRanks.
 */
#include "screens/windows/event_ranking.h"

#include "app/frame/app.h"
#include "app/services/sound.h"
#include "app/services/sound_player.h"
#include "data/defs/enums/quest.h"
#include "data/defs/names/se_name.h"
#include "data/player/data_store.h"
#include "data/player/quest_def.h"
#include "data/player/user_setting.h"
#include "engine/record/fields.h"
#include "net/messages/rankings.h"
#include "net/records/account.h"
#include "net/records/events.h"
#include "net/records/scores.h"
#include "screens/windows/other_player.h"
#include "ui/common/ask.h"
#include "ui/common/preview.h"

namespace zel {

FIELDS(EventRanks, top, Tab_Page, List_Ranks, Label_Left, OnChangePage, OnClickRank, OnClickRewards)
FIELDS(EventRankingWindow, Ranks, Label_Title, Label_End)
PREVIEW(EventRankingWindow, 301)

void EventRanks::Show(int event_id) {
    m_Event = event_id;
    // top sets both this name and the last place that fetch asks for: 100 gives 1位-100位.
    Tab_Page->SetTabs({"自分の順位", fmt::format("1位-{}位", top)});
    // Called by hand so that the time left is there before the next frame.
    OnFrame();
    OnChangePage(Around);
}

// Works out the time anew each frame, so the text changes by itself when the event ends while the
// page is open.
void EventRanks::OnFrame() {
    const Ptr<EntityEventQuest> event = m_Event > 0 ? QuestDef::GetEventQuest(m_Event) : nullptr;
    if (!event) return;
    Label_Left->text = event->IsValidDate() ? RankingWindow::LeftText(event->GetDiffTime()) : "イベントは終了しました";
}

void EventRanks::OnChangePage(int page) {
    m_Page = page;
    show();
    if (!m_Rows[page] && Sys::DataStore()->m_IsOnline) fetch(page);
}

Routine EventRanks::fetch(int page) {
    constexpr int kReach = 50;
    // With the flag set the range is relative to the player, -50 to 50; without it, it runs from
    // place 1 to top.
    const JsonReqGetEventRanking question(m_Event, page == Around, page == Around ? -kReach : 1,
                                          page == Around ? kReach : top);
    const auto answer = co_await Hear<JsonResChunkGetEventRanking>(*this, question);
    // m_Rows[page] stays without a value here, so the next visit to the page asks again.
    if (!answer) co_return;
    const SysDataStore& store = *Sys::DataStore();
    const int user = store.m_Customer ? store.m_Customer->user_id : 0;
    const auto rowOf = [user](const WeeklyScoreData& data) {
        Ranked row{data.rank, data.score, data.good_count, data.user_id};
        row.agent = data.agent_id;
        row.name = data.name;
        row.own = data.user_id == user;
        return row;
    };
    List<Ranked> rows;
    for (const Ptr<WeeklyScoreData>& data : answer->getRanking) rows.push_back(rowOf(*data));
    // Whoever isn't among them stands at the end.
    if (page == Around && std::ranges::find(rows, true, &Ranked::own) == rows.end()) {
        // Without getMyRank the row starts empty with user_id 0, so own is set by hand, and name
        // and agent come from what the game knows of the player.
        Ranked own = answer->getMyRank ? rowOf(*answer->getMyRank) : Ranked();
        own.own = true;
        if (store.m_Customer) own.name = store.m_Customer->nickname;
        if (own.agent == AGENT_ID{}) own.agent = CurrentSettings().m_AgentID;
        rows.push_back(own);
    }
    // Built from the start with each answer; otherwise the second page would add the same lines
    // again.
    m_Rewards = {"ランキング報酬", "イベント終了後、順位に応じて届きます", {}, false};
    for (const Ptr<JsonResDataGetRankIncentive>& place : answer->getRankIncentive) {
        ScoreRewards::Line line{place->range_name, {}};
        for (const Ptr<IncentiveParam>& thing : place->incentives)
            line.things.push_back({static_cast<INCENTIVE_KIND>(thing->kind), thing->data, thing->count, "", 1, 0});
        m_Rewards.lines.push_back(line);
    }
    m_Rows[page] = rows;
    if (page == m_Page) show();
}

void EventRanks::show() {
    // The callback holds its own copy of the rows, so a later answer can't change them under the
    // list. A page not yet known counts as empty.
    const List<Ranked> rows = m_Rows[m_Page].value_or(List<Ranked>());
    List_Ranks->Show(rows.Count(), [rows](SceneObject& object, int i) { object.Get<RankingRow>()->Show(rows[i]); });
    const auto own = std::ranges::find(rows, true, &Ranked::own);
    if (m_Page == Around && own != rows.end()) List_Ranks->ScrollTo(static_cast<int>(own - rows.begin()));
}

Routine EventRanks::OnClickRank(int row) {
    // A row can be clicked only where show listed one, so m_Rows[m_Page] has a value.
    const Ranked chosen = (*m_Rows[m_Page])[row];
    if (chosen.own || chosen.user_id == 0) co_return;
    Sys::Sound()->PlaySE(SE_NAME::LAB_002_SELECT_SMALL);
    co_await ShowPlayer(*this, chosen.user_id);
}
Routine EventRanks::OnClickRewards() {
    Sys::Sound()->PlaySE(SE_NAME::LAB_002_SELECT_SMALL);
    // A copy, since an answer to fetch may fill m_Rewards anew while the window is open.
    const ScoreRewards rewards = m_Rewards;
    co_await Open<ScoreRewardWindow>(rewards);
}

void EventRankingWindow::OnOpen(int event_id) {
    // For an unknown event the two labels stay as they are.
    if (const Ptr<EntityEventQuest> event = QuestDef::GetEventQuest(event_id)) {
        Label_Title->text = event->title;
        Label_End->text = "〜" + event->end_date.AddSeconds(1).Text("M月d日 H:mm");
    }
    Ranks->Show(event_id);
}

}  // namespace zel
