// The server goes away while a window is open: each button that asks it says so, loses nothing, doubles nothing, and
// works once the server is back. What its operators plan is told before.
#include "data/actions/notes.h"
#include "data/defs/enums/achievement.h"
#include "data/defs/enums/quest.h"
#include "data/player/data_store.h"
#include "data/player/user_game_data.h"
#include "engine/record/fields.h"
#include "net/records/account.h"
#include "ui/common/root.h"
#include "walk.h"

namespace zel {
namespace {

// Walks a table of windows once for every kind of fault. For each row the test supplies fresh
// gifts, opens the window, spoils the server, touches the button and looks for the trouble text;
// then it brings the server back, waits for the sign and compares gold and mails with what the row
// promises. Supply has to come before the counting, and the server may fail only once the window
// is open. The last two tests leave the server working and change what it announces instead.
struct Question {
    std::vector<std::string> way;  // what is touched from home on; "=…" is typed
    std::string button;            // asks the server
    std::string sign;              // that it has answered
    int gold = 0, mails = 0;       // what the button brings
    std::string trouble = "リトライ";
    bool (*works)() = nullptr;  // where no sign tells it
};

// The numbers follow from Supply: collecting the mailbox brings its one gift, so gold goes up by
// 100 and mails down by 1. A row with works empties what it checks, so that an earlier answer
// can't pass for a new one.
const Question kQuestions[] = {
    {{}, "受信箱", "差し入れ"},
    {{"受信箱"}, "まとめて受け取る", "プレゼントはありません", 100, -1},
    {{"受信箱"}, "お便り", "ご意見をお聞かせください"},
    {{}, "お知らせ", "キャンプの灯祭り", 0, 0, "ページを表示できませんでした"},
    {{"設定", "シリアルコード", "Input_Code", "=GIFT"}, "送信する", "受信箱をご確認ください", 0, 1},
    {{"設定"}, "ヘルプ", "ストーリーには八つの土地", 0, 0, "ページを表示できませんでした"},
    {{"設定"}, "利用規約", "お願い", 0, 0, "ページを表示できませんでした"},
    {{"設定", "設定", "退会"}, "パスワードを発行する", "手続きのページへ"},
    {{"設定"}, "データ引き継ぎ", "LINE"},
    {{"Plate", "交代する"},
     "Lv1",
     "キャンペーンコード",
     0,
     0,
     "リトライ",
     [] { return std::exchange(Sys::DataStore()->m_Customer->agent, nullptr) != nullptr; }},
    {{"依頼"}, "まとめて受け取る", "依頼達成報酬を"},
    {{"設定"}, "ログインボーナス", "1日目"},
    {{"設定", "ご意見・ご報告", "メールアドレス", "=a@b.jp", "要望", "詳細に記載", "=灯をもう少し明るく", "送信する"},
     "送信する",
     "送信しました"},
    {{}, "記念", "レジェンドガチャ"},
    {{"記念"}, "お友だち招待", "コードを入力"},
    {{}, "ランキング", "ランク外"},
    {{"ガチャ", "灯祭りガチャ"}, "履歴", "まだ引いていません"},
    {{"アルバム"}, "目覚めの火", "SKIP"},
    {{"依頼", "動画"}, "動画を見る", "動画視聴報酬", 0, 1},
};

constexpr const char* kBackToTitle = "タイトルに戻る";

// The last one is the page of a network that wants to be signed in to.
enum class Fault { Gone, Unheard, Broken, Late, Foreign };

class ServerAway : public Walk, public testing::WithParamInterface<Fault> {
  protected:
    // What each question needs, anew for each time.
    void Supply() {
        EntityIncentive gift;
        gift.title = "差し入れ";
        gift.kind = static_cast<int>(INCENTIVE_KIND::GOLD);
        gift.data = gift.count = 100;
        // A new code for each question, as the same one may have been used up. The way types
        // "GIFT" and adds m_Codes, so the third question enters GIFT3.
        const std::string code = fmt::format("GIFT{}", ++m_Codes);
        server.Between([&] {
            server.content.serials[code] = Make<EntityIncentive>(gift);
            Account account = *server.Players().FindByDevice(Sys::Net()->GetDeviceUDID());
            // The mailbox is emptied before the gift is posted, so it holds exactly one mail
            // whatever earlier questions left behind.
            account.mail.clear();
            account.Post(gift);
            account.adverts.Clear();
            server.Players().Store(account);
        });
        Sys::DataStore()->m_Reward = {};
        CurrentPlayer().m_AcvRecord.IncValueDaily(ACV_DAY_KIND::TOTAL_QUEST_CLEAR, 3);
        DropNote("delete_password");
    }
    // Asks the server's own records rather than the game's copy, so a gift lost or doubled on the
    // way is noticed.
    int Mails() {
        return server.Between([&] { return server.Players().FindByDevice(Sys::Net()->GetDeviceUDID())->mail.Count(); });
    }

    void TakeAway() {
        // Each fault spoils the answer in its own way. Late merely delays it by 0.4 s, so the
        // right answer still arrives; Foreign leaves the status alone and swaps the type and body
        // for a web page.
        const auto spoil = [](WebResponse& answer) {
            if (GetParam() == Fault::Unheard) answer.silent = true;
            if (GetParam() == Fault::Broken) answer.status = 500;
            if (GetParam() == Fault::Late) answer.delay = 0.4f;
            if (GetParam() == Fault::Foreign) {
                answer.headers = {{"Content-Type", "text/html"}};
                answer.body = "<html><body>Welcome to the harbour hotel</body></html>";
            }
        };
        // Gone changes the address the game calls, so that no request reaches the test server; the
        // other faults are made by the server itself.
        if (GetParam() == Fault::Gone)
            Sys::Net()->ServerUrl = "http://127.0.0.1:1/";
        else
            server.Break({"", spoil, -1});
    }
    // Undoes both ways of failing, whichever was used, so the test can call it again when the
    // server is back already.
    void BringBack() {
        Sys::Net()->ServerUrl = server.Url();
        server.Mend();
    }
    // A save that was on its way to nowhere may ask once more.
    void Insist(const std::string& sign) {
        // Up to five rounds, each ending as soon as the sign or the retry button is there. The
        // last WaitFor is what demands the sign.
        for (int i = 0; i < 5 && !Shows(sign); ++i) {
            Wait([&] { return Shows(sign) || Find("リトライ", true); }, 30);
            if (Find("リトライ", true)) Touch("リトライ");
        }
        WaitFor(sign);
    }

    // Back home, as players get there.
    void Leave() {
        // One touch a round, since a touch may change which buttons exist. Forty rounds with 0.3 s
        // between them give at least 12 s to reach home, known by its quest button.
        for (int i = 0; i < 40 && !Find("クエスト", true); ++i) {
            for (const char* way : {"OK", "キャンセル", "閉じる", "SKIP", "Close", "Back"})
                if (Find(way, true)) {
                    Touch(way);
                    break;
                }
            Pass(0.3f);
        }
        WaitForHome();
    }

    int m_Codes = 0;
};

TEST_P(ServerAway, EveryWindowSaysSoAndGoesOnLater) {
    GoHome();
    for (const Question& question : kQuestions) {
        if (GetParam() == Fault::Foreign && question.trouble != "リトライ") continue;  // a page is a page
        const std::string name = fmt::format("{} > {}", fmt::join(question.way, " > "), question.button);
        SCOPED_TRACE(name);
        LogInfo("{}", name);
        Supply();
        const auto gold = [] { return CurrentPlayer().m_Status.m_Gold; };
        // Taken after Supply, so that its own mail is not counted as something the button brought.
        const int had = gold(), mails = Mails();
        const auto ask = [&] {
            // Steps that begin with = are typed without it and with the current number added; the
            // others are touched.
            for (const std::string& step : question.way)
                step[0] == '=' ? Type(fmt::format("{}{}", step.substr(1), m_Codes)) : Touch(step);
            Pass(1);
        };
        ask();
        // Only now, because the way to the window may need the server itself.
        TakeAway();
        Touch(question.button);
        // A late answer is no trouble to the player: no message is awaited, and the sign must
        // simply come.
        if (GetParam() != Fault::Late) {
            WaitFor(question.trouble);
            Pass(1);                       // seen before it can be touched
            if (Find("リトライ", true)) {  // as often as the player likes
                // The server is still away, so the message has to go and come back.
                Touch("リトライ");
                EXPECT_TRUE(Wait([&] { return !Shows("リトライ"); }, 3));
                WaitFor("リトライ");
                Pass(1);
            }
            // With a way back to the title, the same request is repeated by the retry button.
            // Otherwise the window is left and the whole way is walked again with the server back.
            if (Find(kBackToTitle, true)) {  // the only other way
                BringBack();
                Touch("リトライ");
            } else {
                Leave();
                BringBack();
                ask();
                Touch(question.button);
            }
        }
        Insist(question.sign);
        // Late has kept its delay until here; for the other faults this changes nothing.
        BringBack();
        Leave();
        EXPECT_TRUE(!question.works || question.works());
        // The button may have asked three times or more by now, yet the gift must count once: 100
        // gold, not 200.
        EXPECT_EQ(gold() - had, question.gold);
        EXPECT_EQ(Mails() - mails, question.mails);
    }
}
INSTANTIATE_TEST_SUITE_P(Faults, ServerAway,
                         testing::Values(Fault::Gone, Fault::Unheard, Fault::Broken, Fault::Late, Fault::Foreign));

class Operators : public Walk {};

TEST_F(Operators, WhatTheyPlanIsToldAtHome) {
    GoHome();
    // Home looks at the server's news again when it is told to reload, so the flag is set before
    // leaving it for the mailbox and coming back.
    const auto comeBack = [&] {
        Sys::DataStore()->m_IsSetHomeReload = true;
        Touch("受信箱");
        Touch("Close");
    };
    const DateTime now = DateTime::LocalNow();
    // The dates are set through a second handle to the object the server already holds. The
    // maintenance starts in 30 minutes and lasts 90.
    const auto mainte = server.content.next_mainte = Make<EntityNextMainte>();
    mainte->start_date = now.AddSeconds(1800);
    mainte->end_date = now.AddSeconds(7200);
    comeBack();
    WaitFor("まもなくメンテナンスを行います");
    Touch("確認");
    WaitForHome();
    comeBack();
    WaitForHome();  // once is enough
    const auto version = server.content.next_version = Make<EntityNextVersion>();
    version->version = "99.0.0";
    // A start one minute ago means the new version is already in force.
    version->start_date = now.AddSeconds(-60);
    comeBack();
    WaitFor("アプリが更新されました");
}

TEST_F(Operators, NewDataComesByWayOfTheTitle) {
    GoHome();
    // The second round needs another version: it shows that the game took over the first one and
    // still notices the next.
    for (const char* version : {"1001", "1002"}) {
        server.Between([&] { server.content.asset_version = version; });
        Sys::DataStore()->m_IsSetHomeReload = true;
        Touch("受信箱");
        Touch("Close");
        WaitFor("データが更新されました");
        Touch("タイトルに戻る");
        Touch("TOUCH TO START");
        WaitForHome();
    }
}

}  // namespace
}  // namespace zel
