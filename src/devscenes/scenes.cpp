/*
 * Tries the common UI, purchases and server calls by hand, one scene for each. TestScene::Init
 * prepares the shared systems and makes sure a player record exists, and the header scene builds
 * on that. Purchases run through buy and server calls through ask. Both are coroutines that hold
 * m_IsBusy while they wait, so a second click does nothing, and both leave their outcome in m_Log.
 * Server answers aren't passed along: they are read from Sys::Net() once it is no longer busy.
 */
#include "devscenes/scenes.h"

#include "app/frame/service.h"
#include "data/defs/enums/achievement.h"
#include "data/defs/enums/connection.h"
#include "data/defs/enums/dialog.h"
#include "data/defs/enums/quest.h"
#include "data/player/achievement_def.h"
#include "data/player/data_store.h"
#include "data/player/user_game_data.h"
#include "engine/base/log.h"
#include "engine/record/fields.h"
#include "net/connection/sys_net.h"
#include "net/messages/developers.h"
#include "net/messages/request.h"
#include "net/records/account.h"
#include "screens/home/mail.h"
#include "screens/home/shop.h"
#include "screens/windows/achievements.h"
#include "screens/windows/settings.h"
#include "ui/common/about.h"
#include "ui/common/banners.h"
#include "ui/common/page.h"
#include "ui/common/rewards.h"
#include "ui/common/root.h"
#include "ui/common/web_dialogs.h"

namespace zel {

FIELDS(TestScene)
FIELDS(SceneDialogTest, OnClickDialog, OnClickConnectDialog)
FIELDS(SceneCmnUITest, OnClickAcvNotify, OnClickInfo, OnClickMessage, OnClickGetItem, OnClickMail, OnClickAcv,
       OnClickFriend, OnClickRescue, OnClickGetGem, OnClickGetMulti, OnClickGetMulti24)
FIELDS(SceneIAPTest, m_Log, m_Gold, m_Gem, OnClickGoldBuy, OnClickGemBuy)
FIELDS(SceneConnectTest, m_Log, OnClickConnectTest, OnClickCreateUser, OnClickSendSave, OnClickLoadSave)

void TestScene::Init() {
    SystemInstance::I()->LoadSubSystem();
    Sys::CmnUI()->LoadCmnPerts();
    // SceneCmnUITest::Init dereferences this record, so it has to exist by the end of this call.
    // One that is already there stays as it is.
    if (!Sys::DataStore()->m_UserGameData) Sys::DataStore()->InitUserGameDataSetting();
}

void SceneDialogTest::OnClickDialog() {
    Sys::CmnUI()->CmnDialog()->Open(DIALOG_BUTTON_TYPE::OK_ONLY, true, "ダイアログテスト",
                                    "エントリーが完了しました！\n参加チームが確定するまで\nしばらくお待ちください");
}
void SceneDialogTest::OnClickConnectDialog() { Sys::CmnUI()->CmnLoadDialog()->OpenCD(true); }

// ---------------------------------------------------------------------------------------------------------------------

void SceneCmnUITest::Init() {
    // Has to come first: the player record dereferenced below may not exist before it.
    TestScene::Init();
    CmnHeaderMenu& header = *Sys::CmnUI()->CmnHeader();
    const UserGameData& player = *Sys::DataStore()->m_UserGameData;
    header._ApUI->StartOpen();
    header._ApUI->SetHealTime(player.m_Status.m_APHealEndTime, player.m_Status.m_OverAP, player.m_Status.GetMaxAp());
    header._BpUI->StartOpen();
    header._BpUI->SetHealTime(player.m_Status.m_BPHealEndTime, player.m_Status.m_OverBP, player.m_Status.GetMaxBp());
    header._CapitalUI->StartOpen();
    header._CapitalUI->SetCapital(player.m_GemData.GetAmount(), player.m_GoldData.GetAmount(), false);
    header._ItemCapitalUI->StartOpen();
    // Fixed sample amounts, unlike the gems and gold above, which are the player's own.
    header._ItemCapitalUI->SetCapital(7300, 25, false);
    header.StartOpenUnder();
    header.StartOpenSNS();
    header.SetDispWeeklyRankingDiffDate();
    header.SetAnimShopButton(true, true);
}
// Polls the header's click flags and clears them last, once each has been looked at, so that one
// click doesn't open its page again on the next call.
void SceneCmnUITest::Move() {
    CmnHeaderMenu& header = *Sys::CmnUI()->CmnHeader();
    if (header._IsClickSetting) showSettings();
    // Pages are found by menu kind alone: the ranking button asks for MAX_NUM, the shop button for
    // BANNER.
    if (header._IsClickRanking) showPage(MAIN_MENU_KIND::MAX_NUM);
    if (header._IsClickShop) showPage(MAIN_MENU_KIND::BANNER);
    header.ClearFlag();
}
Routine SceneCmnUITest::showSettings() {
    // Held across the wait, so that the header whose lower part was hidden is also the one that
    // gets it back.
    const Ref<CmnHeaderMenu> header = Sys::CmnUI()->CmnHeader();
    header->StartHideUnder();
    co_await Open<SettingsWindow>();
    header->StartOpenUnder();
}
void SceneCmnUITest::OnClickAcvNotify() {
    // One text for each of three achievement types, with the test phrase once, three times and
    // five times, so lines of different lengths show.
    Sys::CmnUI()->CmnDialog()->Shared<CmnUIAcvNotification>()->Open(
        {AchievementDef::GetTypeTextName(ACV_TYPE::IN_GAME) + "\n実績テスト",
         AchievementDef::GetTypeTextName(ACV_TYPE::DAILY) + "\n実績テスト実績テスト実績テスト",
         AchievementDef::GetTypeTextName(ACV_TYPE::WEEKLY) + "\n実績テスト実績テスト実績テスト実績テスト実績テスト"});
}
void SceneCmnUITest::OnClickInfo() { Sys::CmnUI()->CmnDialog()->Shared<CmnUIInfoDialog>()->Open(); }
void SceneCmnUITest::OnClickMessage() { Sys::CmnUI()->CmnDialog()->OpenMessage("メッセージ", true, true); }
Routine SceneCmnUITest::OnClickGetItem() {
    // Lives in the coroutine's frame, so it outlasts the wait even where only a reference to it is
    // passed on.
    const List<int> items{3001, 3002, 3003};
    co_await ShowNewItems(*this, items);
}
Routine SceneCmnUITest::OnClickMail() { co_await Open<MailWindow>(); }
Routine SceneCmnUITest::OnClickAcv() { co_await Open<AchievementsWindow>(ACV_TYPE::DAILY); }
Routine SceneCmnUITest::showPage(MAIN_MENU_KIND page) {
    const Ref<CmnHeaderMenu> header = Sys::CmnUI()->CmnHeader();
    header->StartHideUnder();
    // Where no page is found for the kind, nothing is awaited and the header's lower part comes
    // straight back.
    if (const zel::Page found = FindPage(page)) co_await found(*this, "");
    header->StartOpenUnder();
}
// The gems come first, then five of each item with ids counted up from 1001. With 8 the ids run
// from 1001 to 1008, which makes nine rewards; with 0 the loop doesn't run and the gems stand
// alone.
Routine SceneCmnUITest::showRewards(int items) {
    Rewards rewards{{{INCENTIVE_KIND::GEM, 0, 1000, "", 0, 0}}, "商品を購入しました"};
    for (int item = 1001; item <= 1000 + items; ++item)
        rewards.things.push_back({INCENTIVE_KIND::ITEM, item, 5, "", 0, 0});
    co_await Open<RewardWindow>(rewards);
}

// Both texts are taken by value because the coroutine keeps its parameters across waits; the
// caller's strings may have changed or gone by then.
Routine SceneIAPTest::buy(std::string goods, std::string begins) {
    const std::optional<Goods> found = FindGoods(goods);
    // The order matters: for unknown goods the exchange is never reached, so m_IsBusy stays as it
    // was. The other way round, one unknown name would leave the scene busy for good. The exchange
    // returns the old value, so a first click passes and sets the flag in one go.
    if (!found || std::exchange(m_IsBusy, true)) co_return;
    m_Log->text = begins;
    const Purchase purchase = co_await BuyGoods(*this, *found);
    // Whatever is neither Done nor Failed is shown as cancelled.
    m_Log->text = purchase == Purchase::Done ? "成功" : purchase == Purchase::Failed ? "失敗" : "キャンセル";
    m_IsBusy = false;
}

// ---------------------------------------------------------------------------------------------------------------------

Routine SceneConnectTest::ask(SysNet::Client client, std::function<std::string()> read) {
    // A click during a running request ends here, before it touches the log or the load dialog.
    // Its client has been created by then, but is never sent.
    if (std::exchange(m_IsBusy, true)) co_return;
    Sys::CmnUI()->CmnLoadDialog()->OpenCD(true);
    m_Log->text = "通信開始";
    client->Request();
    // The request's end is seen by polling the shared connection, and the outcome is then asked of
    // that same object. So read takes no argument, and is called only after a success.
    co_await Until([] { return !Sys::Net()->IsBusy(); });
    if (Sys::Net()->IsSuccess())
        m_Log->text = read();
    else
        m_Log->text = Sys::Net()->AppErrorCode() == APP_ERROR_CODE::NO_USER ? "ユーザーがありません" : "失敗";
    LogInfo("{}", m_Log->text);
    Sys::CmnUI()->CmnLoadDialog()->CloseCD();
    m_IsBusy = false;
}

// Shared by the calls whose answer is a plain table of texts. An answer that can't be parsed
// counts as a failure, although the request itself succeeded.
static std::string Status() {
    const auto answer = Sys::Net()->ParseJSON<Texts>();
    return answer ? answer->Get("status") : "失敗";
}

void SceneConnectTest::OnClickConnectTest() {
    ask(Sys::Net()->CreateGameRequest(JsonReqBaseTestGameGetUser()), [] {
        // The answer may parse and still hold no getUser, so both are checked before the id is
        // read.
        const auto answer = Sys::Net()->ParseJSON<JsonResChunkTestGameGetUser>();
        return answer && answer->getUser ? fmt::format("成功 {}", answer->getUser->user_id) : "失敗";
    });
}
void SceneConnectTest::OnClickCreateUser() { ask(Sys::Net()->CreateGameRequest(Texts(), "Games", "regist"), Status); }
void SceneConnectTest::OnClickSendSave() {
    const SysNet::Client client = Sys::Net()->CreateGameRequest("Games", "saveData");
    // The body has to be in place before ask, which sends the request right away.
    client->ByteData = Sys::DataStore()->ConvertFromUserGameData(true);
    ask(client, Status);
}
void SceneConnectTest::OnClickLoadSave() {
    ask(Sys::Net()->CreateGameRequest(Texts(), "Games", "loadSave"), [] {
        // The raw answer is the saved game. The data store decides whether it can be loaded; if
        // so, its length in bytes is shown, so 2048 bytes read "成功 2048バイト".
        const std::string& saved = Sys::Net()->WWWClientResult()->WWWText;
        return Sys::DataStore()->LoadUserGameData(saved) ? fmt::format("成功 {}バイト", saved.size()) : "失敗";
    });
}

}  // namespace zel
