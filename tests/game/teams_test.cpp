// Teams by touches: founding, speaking, leading and leaving, with others at work at the same time.
#include "../../server/teams.h"
#include "data/player/agent_def.h"
#include "data/player/agents.h"
#include "data/player/data_store.h"
#include "data/player/quest_data.h"
#include "data/player/user_game_data.h"
#include "net/messages/teams.h"
#include "net/records/account.h"
#include "net/records/sent.h"
#include "walk.h"

namespace zel {
namespace {

// Plays a team's life by touches on one side, while a second player, ミカ, acts through requests of
// her own. SetUp unlocks teams, pays in gems and stores her account on the server. As sends a
// message in another device's name, and Own and Number read the server's records directly. Found
// and Enter lead from home to the page of a team, where most of the steps begin. Several tests
// change the server's records behind the open game and load home again to bring the change in.
class Teams : public Walk {
  protected:
    void SetUp() override {
        Walk::SetUp();
        GoHome();
        CurrentPlayer().m_QuestUnlockData._team_unlock = 1;
        CurrentPlayer().AddGem(1500, false);
        // Home is loaded a second time because the unlock was written while it was already open.
        // The pause lets the jump begin, or the wait could be content with the page being left.
        Sys::Scene()->ReqJumpAsync("SceneLabo", true);
        Pass(2);
        WaitForHome();
        server.Between([&] {
            Account account = server.Players().Create("ミカ");
            // The bracketed part belongs to the name. The lists are searched for the whole of it,
            // so one that swallowed it as markup would fail the wait.
            account.nickname = "[FF0000]ミカ";
            account.agent = Make<EntityAgent>();
            account.agent->id = AGENT_ID{3};
            server.Players().Store(account);
        });
    }
    // What somebody else does at the same time.
    void As(const char* device, const JsonReqBase& message) {
        // An ordinary request of the game, with its login header replaced, so the server takes it
        // for the other device. Success and failure both end the wait, and the caller isn't told
        // which it was.
        const SysNet::Client client = Sys::Net()->AsyncCreateGameRequest(message);
        client->Headers.Set("login-udid", device);
        bool is_over = false;
        client->OnDone = client->OnFail = [&](WWWClient&) { is_over = true; };
        client->Request();
        Wait([&] { return is_over; });
    }
    // Looks the team up by name at each call, so it is found whoever leads it by then. The result
    // is null when there is no such team; the callers that follow the pointer have founded it
    // before.
    Ptr<const Team> Own() {
        return server.Between([&] {
            for (const auto& team : server.Players().ReadAll<Team>("team"))
                if (team->data.team_name == "灯の隊") return team;
            return Ptr<const Team>();
        });
    }
    int Number(const char* device) {
        return server.Between([&] { return server.Players().FindByDevice(device)->user_id; });
    }
    // The caption chosen decides how others get in: with 自動 they enter at once, with 手動 they send
    // a request that the leader answers.
    void Found(const char* approval) {
        Touch("大部隊");
        Touch("大部隊を結成する");
        Touch("15文字まで");
        Type("灯の隊");
        Touch(approval);
        Touch("結成する");
        Touch("決定");
        WaitFor("灯の隊を結成しました！");
        Enter();
    }
    // In a month's last week the page begins with a word about that.
    void Enter() {
        Touch("OK");
        WaitFor("大部隊詳細");
        Pass(1);
        if (Shows("参加日数が少ないため")) Touch("OK");
    }
};

TEST_F(Teams, AFounderSpeaksAndLeaves) {
    const int gems = CurrentPlayer().m_GemData.GetAmount();
    Found("自動");
    EXPECT_EQ(CurrentPlayer().m_GemData.GetAmount(), gems - 1000);
    Touch("チャット");
    Touch("メッセージを入力 (100文字まで)");
    Type("だれかいる？");
    Touch("送信");
    WaitFor("だれかいる？");
    // ミカ has to be a member first, because the chat message itself names no team.
    As("ミカ", JsonReqEntryTeam(Own()->data.team_id));
    As("ミカ", JsonReqAddTeamChat("[00FF00]はーい"));
    // Nothing is touched in between, so the open chat has to fetch the message by itself.
    WaitFor("[00FF00]はーい");  // as it was written
    Touch("レベル特典");
    Touch("解放済効果一覧");
    WaitFor("解放済みの効果はありません");
    Touch("Close");
    Pass(1);
    Touch("Close");
    Pass(1);
    Touch("交換所");
    WaitFor("大部隊の証交換所");
    Pass(1);
    EXPECT_FALSE(Find("送信", true)) << "the chat stays below";
    Touch("Back");
    Pass(1);

    // The drawer is as it was left.
    Touch("Back");
    WaitForHome();
    Touch("大部隊");
    WaitFor("[00FF00]はーい");
    CurrentPlayer().m_AgentUnlockData.GetParam(AGENT_ID{3})->SetUnlock();
    Touch("話す人");
    Pass(1);
    Tap(*Find(AgentDef::GetName(AGENT_ID{3}), false) + Vec2{0, 80});  // the face above it
    Pass(1);
    WaitFor("だれかいる？");  // all of it again, with another face
    EXPECT_EQ(Sys::DataStore()->m_Customer->chat_agent, 3);
    Touch("大部隊詳細");
    Touch("脱退する");
    WaitFor("司令官権限は所属メンバーに自動的に委任されます");
    // Without a count the break spoils one answer, so the retry gets through. With -1, as further
    // below, it lasts until Mend.
    server.Break({"optoutTeam", [](WebResponse& response) { response.body = R"({"optoutTeam":"NG"})"; }});
    Touch("脱退する");
    Touch("リトライ");
    WaitFor("大部隊を脱退しました");
    Touch("OK");
    WaitForHome();
    // Read from the server: the lead has passed to the one member who is left.
    EXPECT_EQ(Own()->data.owner_id, Number("ミカ"));
    Touch("大部隊");
    WaitFor("大部隊脱退後は一時的に");
    Touch("OK");
    WaitForHome();
}

TEST_F(Teams, ALeaderAnswersRequestsThatMayBeGone) {
    Found("手動");
    const std::string id = Own()->data.team_id;
    Touch("大部隊詳細");
    WaitFor("加入申請一覧");
    As("ミカ", JsonReqRequestTeam(id));  // the last one, and so the one whose buttons are found
    Touch("加入申請一覧");
    WaitFor("[FF0000]ミカ");
    // Withdrawn while the leader's list still shows it, so the approval meets a request that is
    // gone.
    As("ミカ", JsonReqRequestCancelTeam(id));
    Touch("承認");
    WaitFor("加入申請は取り消されました");
    Touch("OK");
    As("ミカ", JsonReqRequestTeam(id));
    Pass(1);
    // The list is closed and opened again to bring in the second request.
    Touch("Close");
    Pass(1);
    Touch("加入申請一覧");
    WaitFor("[FF0000]ミカ");
    Touch("承認");
    WaitFor("申請を承認しました");
    Touch("OK");
    Pass(1);
    Touch("Close");
    Pass(1);
    Touch("メンバー");
    WaitFor("[FF0000]ミカ");
    Touch("管理");
    Touch("除名");
    WaitFor("ミカを除名します。");
    Touch("除名する");
    WaitFor("ミカを除名しました");
    EXPECT_EQ(Own()->members.Count(), 1);
    Touch("OK");
    Pass(1);
    Touch("Close");
    Pass(1);
    Touch("脱退する");
    // Alone by now, the founder is warned differently than in the test above: there the lead is
    // passed on, here the team ends.
    WaitFor("ほかにメンバーがいないため、大部隊はなくなります");
}

TEST_F(Teams, WhoLooksForATeamJoinsOne) {
    Touch("大部隊");
    Touch("大部隊を探す");
    WaitFor("灯守りの会");
    // Both ways in are tried: a request, which can be taken back, and 加入する further below, which
    // takes effect at once.
    Touch("加入申請");
    WaitFor("加入申請を送りました");
    Touch("OK");
    Touch("申請取消");
    WaitFor("申請をキャンセルしました");
    Touch("OK");
    Touch("条件検索");
    Touch("検索");
    Pass(1);
    Touch("灯守りの会");
    WaitFor("だれでも歓迎！ おやつの時間は三時です。");
    Touch("メンバー");
    WaitFor("ユズ");
    Touch("ユズ");
    WaitFor("部隊を見る");
    // Two windows lie over the team's page, the one of ユズ and the list of members. Each round
    // closes the upper one.
    for (int i = 0; i < 2; ++i) {
        Pass(1);
        Touch("Close");
    }
    Pass(1);
    Touch("加入する");
    WaitFor("灯守りの会に加入しました！");
    Enter();
    Touch("大部隊ランキング");
    WaitFor("夜明け前線");
    Touch("夜明け前線");
    WaitFor("毎晩しっかり潜ります。申請のときは、ひとことどうぞ。");
}

TEST_F(Teams, WhoIsThrownOutHearsOfItAndMayLookForAnother) {
    // Founding takes two requests: one creates the team, and the next lets its owner in.
    As("ミカ", JsonReqCreateTeam("灯の隊", "", true, 0, 1));
    As("ミカ", JsonReqEntryOwnerTeam());
    Touch("大部隊");
    Touch("大部隊を探す");
    Touch("灯の隊");
    Pass(1);
    Touch("加入する");
    WaitFor("灯の隊に加入しました！");
    Enter();
    Touch("チャット");
    Touch("メッセージを入力 (100文字まで)");
    Type("よろしく！");
    // Sent when the message is typed but not yet sent, so the open chat learns of the dismissal
    // only from the answer to its own request.
    As("ミカ", JsonReqUnfrockTeam(Number(Sys::Net()->GetDeviceUDID().c_str())));
    Touch("送信");
    WaitFor("大部隊に所属していません");
    Touch("OK");
    Touch("大部隊を探す");
    WaitFor("加入する");
}

TEST_F(Teams, AMonthsEndIsShownOnce) {
    Found("自動");
    Touch("Back");
    WaitForHome();
    const int me = Number(Sys::Net()->GetDeviceUDID().c_str());
    server.Between([&] {
        Database& players = server.Players();
        Account account = *players.FindByNumber(me);
        account.team_joined = DateTime();
        players.Store(account);
        // Changed as a copy and stored again, so the record that was read stays as it is.
        Team team = DeepCopy(*players.ReadAll<Team>("team").back());
        team.points = {{me, 5'000'000}};
        players.Store("team", team.data.team_id, ToJson(team));
        // A day before the start of a month lies in the month before, however long that is: from
        // May 1 it leads to April 30, and so to April. The server then takes that month for the
        // running one and has it to close.
        const DateTime last = Month(TeamMonth(Now()).AddDays(-1));
        players.Store("team_months", "now", fmt::format(R"({{"now":{}}})", ToJson(last)));
    });
    Sys::Scene()->ReqJumpAsync("SceneLabo", true);
    Pass(2);
    WaitForHome();
    Touch("大部隊");
    WaitFor("先月の大部隊ランキング");
    Touch("確認");
    WaitFor("大部隊詳細");
    Touch("Back");
    WaitForHome();
    Touch("大部隊");
    WaitFor("大部隊詳細");
    EXPECT_FALSE(Shows("先月の大部隊ランキング"));
}

// A next pass brings what isn't ticked, and nothing else.
TEST_F(Teams, ListsOfMarksTickWhatAPassHasPaidAlsoAfterItHasEnded) {
    Found("自動");
    const auto ticks = [this](const char* list) {
        Touch(list);
        WaitFor("現在のスコア");
        Pass(1);
        const auto is_tick = [](const View::Entry& entry) { return entry.widget && entry.widget->Name() == "Got"; };
        const auto count = std::ranges::count_if(View::Entries(), is_tick);
        Touch("Close");
        Pass(1);
        return count;
    };
    // One mark gives two ticks while the pass runs, its own and that of the pass. After 30 days
    // the pass is over, but what it paid stays ticked: still 2. A second mark without a pass adds
    // only its own: 3. With a new pass the missing one follows: 4.
    const struct {
        int marks, days;  // reached so far, and since the last pass began
        int ticks;
    } steps[] = {{1, 0, 2}, {1, 30, 2}, {2, 30, 3}, {2, 0, 4}};
    for (const auto& each : steps) {
        Touch("Back");
        WaitForHome();
        server.Between([&] {
            Account account = *server.Players().FindByDevice(Sys::Net()->GetDeviceUDID());
            const DateTime month = TeamMonth(Now());
            // Raises or lowers the month's score to the wanted value by adding the difference. The
            // first score goes from 40,000 at one mark to 160,000 at two, so the third round adds
            // 120,000.
            const auto reach = [&](TermScore& score, int mark) { score.Add(month, mark - score.Of(month)); };
            reach(account.monthly, 40'000 * each.marks * each.marks);
            reach(account.team, 5'000 * each.marks * each.marks);
            account.pass_start = GameDay(Now()).AddDays(-each.days);
            server.Players().Store(account);
        });
        Sys::Scene()->ReqJumpAsync("SceneLabo", true);
        Pass(2);
        WaitForHome();
        Touch("大部隊");
        WaitFor("大部隊詳細");
        EXPECT_EQ(ticks("Button_Marks"), each.ticks);
        Touch("大部隊ランキング");
        Touch("イベント");
        EXPECT_EQ(ticks("報酬一覧"), each.ticks);
        Touch("Back");
        WaitFor("大部隊詳細");
    }
}

TEST_F(Teams, WhoPaidForATeamComesIntoIt) {
    // Takes away all but 900 gems, too few for the price of 1000. With the 600 added later there
    // are 1500, and 500 are left at the end, which shows that the price was paid once.
    CurrentPlayer().SubGem(CurrentPlayer().m_GemData.GetAmount() - 900, false);
    // The team is created and paid for, but letting its owner in fails until Mend. The player is
    // caught between the two steps.
    server.Break({"entryOwnerTeam", [](WebResponse& answer) { answer.status = 500; }, -1});
    Touch("大部隊");
    Touch("大部隊を結成する");
    Touch("15文字まで");
    Type("灯の隊");
    Touch("結成する");
    Touch("ショップへ");
    WaitFor("ジェム");
    CurrentPlayer().AddGem(600, false);
    Pass(1);
    // Either button may be the way out of the shop here, so the one that can be found is taken.
    Touch(Find("Close", true) ? "Close" : "Back");
    Touch("決定");  // the same question, which can be answered now
    WaitFor("リトライ");
    EXPECT_FALSE(Find("キャンセル", true));  // or the price could be spent a second time

    server.Mend();
    Restart();
    Touch("TOUCH TO START");
    WaitForHome();
    Touch("大部隊");
    WaitFor("大部隊詳細");
    WaitFor("灯の隊");
    EXPECT_EQ(CurrentPlayer().m_GemData.GetAmount(), 500);
}

}  // namespace
}  // namespace zel
