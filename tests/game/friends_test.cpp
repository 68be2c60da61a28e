// Friends, from the home base: they are found, asked for points, and want some themselves.
#include "data/defs/enums/lesson.h"
#include "data/player/data_store.h"
#include "data/player/user_game_data.h"
#include "net/records/account.h"
#include "ui/common/root.h"
#include "walk.h"

namespace zel {
namespace {

// Plays the friends' pages by touch and compares what they tell with what the server holds. The
// fixture starts each test at home and reaches the server's accounts through server.Between, so a
// test can change a record while the page stands open and then see how the page takes it. The walk
// goes by the words on the buttons, so each touch relies on the page that the step before has left
// open. SlowLine replaces the frame loop, so that game time runs on while answers are still under
// way.
class Friends : public Walk {
  protected:
    void SetUp() override {
        Walk::SetUp();
        GoHome();
    }
    static UserGameData& User() { return *Sys::DataStore()->m_UserGameData; }
    // The account is a copy, so the change counts only once Store has put it back. Player 1 has to
    // exist, as the result of the search isn't checked.
    void Change(const std::function<void(Account&)>& way) {
        server.Between([&] {
            Account account = *server.Players().FindByNumber(1);
            way(account);
            server.Players().Store(account);
        });
    }
    std::string CodeOf(int player) {
        return server.Between([&] { return server.Players().FindByNumber(player)->online_id; });
    }
};

TEST_F(Friends, AreFoundAskedAndAnswered) {
    User().m_TutorialData._first_info_status[static_cast<std::size_t>(FIRST_INFO::FIRST_FRIEND)] = false;
    // With nothing left, the 2 AP expected further down are the friends' gifts alone.
    User().SubAp(User().GetAp());
    Touch("フレンド");
    Touch("Confirm");  // what it is about
    Touch("？");       // and once more
    Touch("Confirm");

    // Somebody asked for friendship while the player was away.
    Touch("フレンド申請");
    Touch("Face");  // the agent to borrow from there
    WaitFor("親密度");
    Touch("Back");
    Touch("承認する");
    WaitFor("フレンドになりました");
    Touch("OK");
    WaitFor("申請はありません");
    Touch("送った申請");
    Touch("Close");

    Touch("フレンドを探す");
    Touch("申請する");
    WaitFor("フレンド申請を送りました");
    Touch("OK");
    Touch("コードで探す");
    // Three ways to fail, each with its own answer: no code, a code that nobody has, and the
    // player's own.
    for (const auto& [code, answer] : {std::pair<std::string, std::string>{"", "コードを入力してください"},
                                       {"NOBODY", "ユーザーは見つかりませんでした"},
                                       {CodeOf(1), "自分にはフレンド申請を送れません"}}) {
        if (!code.empty()) Touch("Input_Code");
        // Clears what the round before has typed: NOBODY needs six of these, and twelve leave room
        // for longer codes.
        for (int i = 0; i < 12; ++i) Press(Key::Backspace);
        Type(code);
        Touch("検索する");
        WaitFor(answer);
        Touch("OK");
    }
    Touch("Close");
    Touch("ランダム申請");
    Touch("申請する");
    WaitFor("件のフレンド申請を送りました");
    Touch("OK");
    Touch("Close");

    Touch("フレンドリスト");
    Touch("依頼する");
    WaitFor("AP・BPを依頼しました");
    Touch("OK");
    Touch("AP 受取");
    WaitFor("APを受け取りました");
    Touch("OK");
    EXPECT_EQ(User().GetAp(), 2);
    Touch("まとめて依頼");
    WaitFor("人にAP・BPを依頼しました");
    Touch("OK");
    Touch("解除");
    Touch("解除する");
    WaitFor("フレンドを解除しました");
    Touch("OK");
    Touch("Close");

    // The next day friends want something, too.
    Change([](Account& account) { account.visited = account.visited.AddDays(-1); });
    Touch("フレンド申請");
    Touch("Close");
    Touch("AP・BPの依頼");
    Touch("まとめて送る");
    WaitFor("人にAP・BPを送りました");
    Touch("OK");
    WaitFor("依頼は届いていません");
    Touch("Close");
    Touch("Back");
    WaitForHome();
}

TEST_F(Friends, WhatIsOverIsToldAndTheListComesAnew) {
    // Makes one other player ask exactly those in whom: {1} asks this player, {} takes it back.
    // The second call finds the account by its device and creates no second one.
    const auto ask = [&](const List<int>& whom) {
        server.Between([&] {
            Account other = server.Players().FindByDevice("other").value_or(Account());
            if (!other.user_id) other = server.Players().Create("other");
            // The name looks like a colour mark, and the test waits for it with its brackets.
            other.nickname = "[FF0000]赤";
            other.requests = whom;
            server.Players().Store(other);
        });
    };
    server.Between([&] {
        for (Account account : server.Players().Everyone()) {
            account.requests.clear();  // nobody else asks today
            server.Players().Store(account);
        }
    });
    ask({1});
    Touch("フレンド");
    Touch("フレンド申請");
    WaitFor("[FF0000]赤");
    // The request goes while the page still shows it, so the touch that follows accepts something
    // that is no longer there.
    ask({});
    Touch("承認する");
    WaitFor("申請は取り消されました");
    Touch("OK");
    WaitFor("申請はありません");
}

// Answers take their time while the game goes on.
class SlowLine : public Friends {
  protected:
    void Frame() override {
        if (!m_IsSlow) return Friends::Frame();
        // Two real milliseconds per frame, whose game time is the nominal step. The inherited
        // Frame isn't called here, so input and the frame count have to be moved on as well.
        std::this_thread::sleep_for(std::chrono::milliseconds(2));
        World::Frame(Clock::Nominal());
        Input::NextFrame();
        ++frames;
    }
    void SlowDown() {
        m_IsSlow = true;
        server.Break({"", [](WebResponse& answer) { answer.delay = 0.4f; }, -1});
    }
    bool m_IsSlow = false;
};

// Two questions are under way at once, the page's own and that for the face. If their answers were
// mixed up, 親密度 or the later pages wouldn't come.
TEST_F(SlowLine, WhoeverAsksMeanwhileGetsTheirOwnAnswer) {
    Touch("フレンド");
    SlowDown();
    Touch("フレンドを探す");
    Touch("Face");  // while the page still asks how many friends there may be
    WaitFor("親密度");
    Touch("Back");
    Touch("申請する");
    WaitFor("フレンド申請を送りました");
    Touch("OK");
    Touch("ランダム申請");
    WaitFor("最大で10件");
}

}  // namespace
}  // namespace zel
