// The first minutes, as players live them.
#include "data/defs/achievement_kind.h"
#include "data/player/data_store.h"
#include "data/player/user_game_data.h"
#include "engine/base/text.h"
#include "net/records/account.h"
#include "walk.h"

namespace zel {
namespace {

// Goes through a player's first minutes by touching the texts on the screen: terms, name,
// download, first battle and home, and then moving an account or starting over. Register stops
// right after the name is sent, so a test can go on with a refusal, with a linked account or with
// ToHome, which puts the linking off. Restart keeps what the player folder holds, and changing
// that folder before it plays the part of a second device.
class FirstStart : public Walk {
  protected:
    void Register(const std::string& name, const std::string& scene = "SceneTitle") {
        Start(scene);
        Touch("TOUCH TO START");
        Touch("同意する");
        Touch("10文字まで");
        Type(name);
        Touch("決定");
    }
    // While the packs come there is a film, and then the story begins.
    void Download() {
        Touch("ダウンロード");
        Touch("SKIP");
        // Without this wait the next Touch("SKIP") could still hit the film's button instead of
        // the story's. If it fails, ASSERT_TRUE leaves only this helper, and the calling test goes
        // on.
        ASSERT_TRUE(Wait([&] { return !Shows("SKIP"); }));
    }
    void ToHome() {
        Touch("あとで");
        Download();
        Touch("SKIP");
        LeaveFirstBattle();
        WaitForHome();
    }
    // At the title: deletes who played here, and passes the lessons over.
    void BeginAnewAs(const std::string& name) {
        Touch("メニュー");
        Touch("ユーザー削除");
        Touch("削除する");
        Touch("ユーザーデータを削除しました");
        Touch("TOUCH TO START");
        Touch("同意する");
        Touch("10文字まで");
        Type(name);
        Touch("決定");
        Touch("あとで");
        Touch("スキップする");
        WaitForHome();
        WaitFor(name);
    }
};

TEST_F(FirstStart, ANewPlayerReachesHomeAndIsKnownTheNextTime) {
    Register("ソラ", "SceneLogo");
    ToHome();
    WaitFor("ソラ");
    Touch("タイトル");
    WaitFor("UserID:1");
    Touch("TOUCH TO START");
    WaitForHome();

    Restart();
    Touch("TOUCH TO START");
    WaitForHome();
    WaitFor("ソラ");
}

TEST_F(FirstStart, TheTermsCanBeReadFirst) {
    Start("SceneTitle");
    Touch("TOUCH TO START");
    Touch("利用規約を読む");
    WaitFor("どなたでも自由に");
    Touch("Close");
    Touch("同意しない");
    WaitFor("利用規約への同意が必要です");
    Touch("もどる");
    Touch("同意する");
    WaitFor("ニックネーム");
}

TEST_F(FirstStart, ANameMustBeAllowed) {
    Register("ソラ!?");
    WaitFor("使用出来るのは記号を除く英数字または全角文字です");
    Touch("ソラ");
    // Four, for the four characters of "ソラ!?", because typing adds to what stands in the field.
    for (int i = 0; i < 4; ++i) Press(Key::Backspace);
    Type("運営");
    Touch("決定");
    WaitFor("使用出来ない言葉が含まれています");
    Touch("運営");
    Type("部");
    // "運営" and the added "部" make three characters to take away.
    for (int i = 0; i < 3; ++i) Press(Key::Backspace);
    Type("リク");
    Touch("決定");
    ToHome();
    WaitFor("リク");
}

TEST_F(FirstStart, TheNameAtTheGameServicesIsOffered) {
    // Space, line break, hyphen and dot drop out, and the rest is cut at ten characters, which
    // gives "sorathelan".
    Device::Out().userName = [] { return "so ra\n-the.lantern keeper"; };
    Start("SceneTitle");
    Touch("TOUCH TO START");
    Touch("同意する");
    Touch("sorathelan");
    Touch("決定");
    Touch("あとで");
    EXPECT_EQ(Sys::DataStore()->m_Customer->nickname, "sorathelan");
}

// The service that knows which advert brought the player may take its time, but not for ever.
TEST_F(FirstStart, ASilentServiceKeepsNobodyOut) {
    // Never calls the answer it is handed, so the game has to go on by a time limit of its own,
    // which lies beyond the 50 seconds passed below.
    Device::Out().conversion = [](const std::string&, const std::string&, const Device::ConversionAnswer&) {};
    Start("SceneTitle");
    Touch("TOUCH TO START");
    Pass(50);
    EXPECT_FALSE(Shows("同意する"));
    WaitFor("同意する");
    Pass(15);
    EXPECT_NE(m_Log.find("activity register_error_native"), std::string::npos);
}

TEST_F(FirstStart, AnAccountMovesByCode) {
    Register("ソラ");
    Touch("作る");
    Touch("引き継ぎコードを作る");
    Touch("パスワード");
    Type("lantern");
    Touch("作成する");
    WaitFor("大切に保管");
    const std::string code = TextOf("Code");
    Touch("Close");
    Touch("Close");
    Download();
    Touch("SKIP");
    LeaveFirstBattle();
    WaitForHome();

    // Has to come before Restart, so that the game starts with a folder that knows no player yet.
    SetPlayerFolder(m_Path + "/other");
    Restart();
    Touch("データ引き継ぎ");
    Touch("引き継ぎコードを入力");
    Touch("引き継ぎコード");
    Type(code);
    Touch("パスワード");
    Type("candle");
    Touch("引き継ぐ");
    WaitFor("コードかパスワードが違います");
    Touch("Close");
    // The field shows the six letters of "candle" as dots, and six backspaces clear them before
    // the right password is typed.
    Touch("●●●●●●");
    for (int i = 0; i < 6; ++i) Press(Key::Backspace);
    Type("lantern");
    Touch("引き継ぐ");
    WaitFor("おかえりなさい");
    Touch("Close");
    // The packs are needed again in the new folder, but neither the story nor the first battle
    // comes: a restored player goes straight home.
    Touch("ダウンロード");
    WaitForHome();
    WaitFor("ソラ");
}

TEST_F(FirstStart, AnAccountMovesByAnOutsideService) {
    Register("ソラ");
    Touch("作る");
    Touch("GooglePlay");
    Touch("連携する");
    WaitFor("データ連携が完了しました");
    EXPECT_EQ(Sys::DataStore()->m_UserGameData->m_AcvRecord.GetValue(ACV_KIND::SOCIAL_LOGIN), 1);
    Touch("閉じる");
    Download();
    Touch("SKIP");
    LeaveFirstBattle();
    WaitFor("ソラ");

    // The same person at another device.
    const std::string person = *ConfigFolder().Read("account");
    // The account was read while the first folder was in use. The new device has another one,
    // which is refused as not linked until the old one is written over it.
    SetPlayerFolder(m_Path + "/other");
    Restart();
    Touch("データ引き継ぎ");
    Touch("GooglePlay");
    WaitFor("データ連携が行われていないアカウントです");
    Touch("Close");
    ConfigFolder().Write("account", person);
    Touch("GooglePlay");
    Touch("ダウンロード");
    WaitFor("ソラ");
}

TEST_F(FirstStart, WhoeverBeginsAnewMaySkipTheTutorial) {
    Register("ソラ");
    ToHome();
    Restart();
    BeginAnewAs("リク");
    EXPECT_TRUE(Sys::DataStore()->m_UserGameData->m_AgentUnlockData.GetParam(AGENT_ID{1})->IsEquipedItem(3101));
}

// Two players on one device, one after the other, without a new start: neither takes anything over from the other.
TEST_F(FirstStart, WhoeverHasACodeComesBackAfterADeletion) {
    Register("ソラ");
    ToHome();
    Touch("設定");
    Touch("データ引き継ぎ");
    Touch("引き継ぎコードを作る");
    Touch("作成する");
    WaitFor("パスワードを入力してください");
    Touch("確認");
    Touch("パスワード");
    Type("lantern");
    Touch("作成する");
    WaitFor("大切に保管");
    // The code is typed in lower case below, so the case of its letters must not matter.
    const std::string code = Lower(TextOf("Code"));
    Touch("Close");
    Touch("Close");
    Touch("Close");
    WaitForHome();
    const std::string device = Sys::Net()->GetDeviceUDID();
    // Each round deletes "ソラ", plays as somebody else and fetches "ソラ" back, so the same code and
    // password have to work twice.
    for (const char* other : {"リク", "マリ"}) {
        Touch("タイトル");
        BeginAnewAs(other);
        Touch("タイトル");
        Touch("データ引き継ぎ");
        Touch("引き継ぎへ進む");  // who stands here now has no code
        Touch("引き継ぎコードを入力");
        Touch("引き継ぎコード");
        Type(code);
        Touch("パスワード");
        Type("lantern");
        Touch("引き継ぐ");
        WaitFor("おかえりなさい");
        Touch("Close");
        WaitForHome();
        WaitFor("ソラ");
    }
    EXPECT_EQ(Sys::Net()->GetDeviceUDID(), device) << "other servers know their players by it";
}

TEST_F(FirstStart, TroubleWithTheServerIsToldAndPasses) {
    server.Break({"checkServer", [](WebResponse& answer) { answer.status = 500; }});
    Start("SceneTitle");
    WaitFor("サーバーに接続できませんでした");
    // Changed before the retry, so that the next check meets the maintenance instead of the error.
    server.content.maintenance = "朝まで";
    Touch("リトライ");
    WaitFor("メンテナンス");
    WaitFor("朝まで");
    server.content.maintenance = "";
    server.content.lowest_version = "9.0.0";
    Touch("タイトルに戻る");
    WaitFor("新しいバージョンに更新してください");
    Touch("GooglePlay");
    ASSERT_EQ(opened.size(), 1u);
    // Fetches the address that the game wanted opened, which must lead to a page that exists.
    HttpCall page({.url = opened[0]});
    ASSERT_TRUE(WaitForNetwork(10));
    EXPECT_EQ(page.Status(), 200);
    WaitFor("新しいバージョンに更新してください");
}

TEST_F(FirstStart, ADownloadThatWasCutOffGoesOn) {
    server.Break({"param/params", [](WebResponse& answer) { answer.status = 500; }, 7});
    Register("ソラ");
    Touch("あとで");
    Download();
    WaitFor("ダウンロードに失敗しました");
    Touch("リトライ");
    // Download has already skipped the film, so the SKIP that comes after the retry is the
    // story's.
    Touch("SKIP");
    LeaveFirstBattle();
    WaitFor("ソラ");
}

}  // namespace
}  // namespace zel
