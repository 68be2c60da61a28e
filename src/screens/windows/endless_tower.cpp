/*
 * Shows three ranking pages of one tower, each with its own list of runs and its own flags.
 * OnChangePage draws at once what is there and starts fetch if the page wasn't asked for yet;
 * fetch waits for the server, take turns the answer into runs, and show draws them if the player
 * is still on that page. m_IsAsked guards against a second question, while m_IsKnown tells an
 * empty ranking from one that hasn't come.
 */
#include "screens/windows/endless_tower.h"

#include "data/defs/settings.h"
#include "data/player/data_store.h"
#include "data/player/user_setting.h"
#include "engine/record/fields.h"
#include "net/messages/rankings.h"
#include "net/records/account.h"
#include "net/records/people.h"
#include "net/records/scores.h"
#include "screens/windows/other_player.h"
#include "ui/common/ask.h"
#include "ui/common/preview.h"
#include "ui/common/root.h"
#include "ui/common/web_dialogs.h"

namespace zel {

FIELDS(EndlessTowerWindow, List_Ranks, Label_Cost, Button_Stream, Button_Share, OnChangePage, OnClickRank, OnClickGo,
       OnClickStream)
PREVIEW(EndlessTowerWindow, 5)

static constexpr const char* kTower = "tower_1";

void EndlessTowerWindow::OnOpen(int ap) {
    Label_Cost->text = fmt::format("AP {}", ap);
    Button_Stream->SetActive(!Settings::Get().STR_MIRATIVE_VIEW_LINK.empty());
    OnChangePage(Around);
}
void EndlessTowerWindow::OnChangePage(int page) {
    m_Page = static_cast<Page>(page);
    show();
    if (!m_IsAsked[page] && Sys::DataStore()->m_IsOnline) fetch(m_Page);
}

void EndlessTowerWindow::OnClickStream() { Sys::CmnUI()->CmnDialog()->Shared<CmnUIMirativDialog>()->Open(); }

// Own asks for places 1 to 100 of the player's runs, Top for 1 to 100 of everybody, and Around for
// -50 to 50, with the flag that makes these relative to the player.
Routine EndlessTowerWindow::fetch(Page page) {
    constexpr int kReach = 50, kTop = 100;
    const auto asked = std::make_shared<Asked>();
    asked->mayCancel = true;
    asked->sound = page == Own ? Reads<JsonResChunkGetPersonScoreRanking> : Reads<JsonResChunkGetScoreRanking>;
    const auto request = [page]() -> SysNet::Client {
        if (page == Own) return Sys::Net()->CreateGameRequest(JsonReqGetPersonScoreRanking(kTower, 1, kTop));
        const bool around = page == Around;
        return Sys::Net()->CreateGameRequest(
            JsonReqGetScoreRanking(kTower, around, around ? -kReach : 1, around ? kReach : kTop));
    };
    // Set before the wait, so leaving the page and coming back meanwhile doesn't ask again.
    m_IsAsked[page] = true;
    co_await Ask(*this, request, asked);
    if (!asked->answered) {
        // After a failure the flag of Own is cleared and the next visit asks anew; for the other
        // two pages it stays set as long as this window lives.
        m_IsAsked[page] = page != Own;  // the world is asked once
        co_return;
    }
    // take reads the answer out of Sys::Net(), so it follows the wait directly.
    take(page);
    if (page == m_Page) show();
}

void EndlessTowerWindow::take(Page page) {
    const SysDataStore& store = *Sys::DataStore();
    const int user = store.m_Customer ? store.m_Customer->user_id : 0;
    List<Run>& runs = m_Runs[page];
    const auto add = [&](const InfinityScoreData& data) {
        Run run{{data.rank, data.score, 0, data.user_id}, data.ranking_id};
        run.agent = data.agent_id;
        run.name = data.name;
        // On the player's own page no row is marked, since they are all the player's.
        run.own = page != Own && data.user_id == user;
        runs.push_back(run);
    };
    m_IsKnown[page] = true;
    if (page == Own) {
        if (const auto told = Sys::Net()->ParseJSON<JsonResChunkGetPersonScoreRanking>())
            for (const Ptr<InfinityScoreData>& data : told->getRanking) add(*data);
        return;
    }
    const auto told = Sys::Net()->ParseJSON<JsonResChunkGetScoreRanking>();
    if (!told) return;
    for (const Ptr<InfinityScoreData>& data : told->getRanking) add(*data);
    // Whoever isn't among them stands at the end.
    if (page != Around || runs.empty() || (told->getMyRank && told->getMyRank->rank > 0)) return;
    // Reached when the list has rows but the server gave the player no rank above 0. The rank 0
    // set here also makes OnClickRank ignore this row, and the user_id makes add mark it as own.
    InfinityScoreData own = told->getMyRank ? *told->getMyRank : InfinityScoreData();
    own.user_id = user;
    own.rank = 0;
    if (store.m_Customer) own.name = store.m_Customer->nickname;
    if (own.agent_id == AGENT_ID{}) own.agent_id = CurrentSettings().m_AgentID;
    add(own);
}

void EndlessTowerWindow::show() {
    const List<Run>& runs = m_Runs[m_Page];
    List_Ranks->Show(runs.Count(), [this](SceneObject& object, int i) {
        const auto row = object.Get<RankingRow>();
        row->Show(m_Runs[m_Page][i]);
        row->Label_Goods->text.clear();
    });
    if (!m_IsKnown[m_Page]) List_Ranks->empty->SetActive(false);  // perhaps there are some
    // On Own the first run stands for the player, elsewhere the marked one. Sharing needs a score
    // above 0.
    const auto own = m_Page == Own ? runs.begin() : std::ranges::find(runs, true, &Run::own);
    Button_Share->SetActive(own != runs.end() && own->score > 0);
    if (m_Page == Around && own != runs.end()) List_Ranks->ScrollTo(static_cast<int>(own - runs.begin()));
}

Routine EndlessTowerWindow::OnClickRank(int row) {
    // A copy, because the request is built from it inside a coroutine that waits.
    const Run run = m_Runs[m_Page][row];
    if (run.rank == 0) co_return;
    const bool own = m_Page == Own;
    const auto request = [run, own]() -> SysNet::Client {
        if (own) return Sys::Net()->CreateGameRequest(JsonReqGetPersonScoreAgentStatus(run.id));
        return Sys::Net()->CreateGameRequest(JsonReqGetScoreAgentStatus(kTower, run.user_id));
    };
    co_await ShowPlayer(*this, request);
}

}  // namespace zel
