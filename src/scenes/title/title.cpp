/*
 * Runs the title screen from its first picture to the jump into a battle or the home base. Init
 * starts the routine play, which waits for loading and the fade, does the setup unless the player
 * comes back from the home base, and then repeats the menu until a player record is loaded. The
 * tutorial status then decides between the first-play path and that of a returning player. The
 * steps share member flags and the title UI's click flags, which are polled, so their order
 * matters.
 */
#include "scenes/title/title.h"

#include "app/frame/service.h"
#include "app/outside/external.h"
#include "app/services/local_storage.h"
#include "app/services/sound.h"
#include "app/services/sound_player.h"
#include "app/util/objects.h"
#include "data/defs/enums/lesson.h"
#include "data/defs/enums/system.h"
#include "data/defs/params/common.h"
#include "data/defs/settings.h"
#include "data/player/battle_order.h"
#include "data/player/data_store.h"
#include "data/player/user_game_data.h"
#include "engine/base/assets.h"
#include "engine/base/log.h"
#include "engine/device/device.h"
#include "engine/record/fields.h"
#include "net/connection/sys_net.h"
#include "net/messages/daily.h"
#include "net/messages/purchases.h"
#include "net/records/account.h"
#include "scenes/first_view.h"
#include "scenes/loader/loader.h"
#include "scenes/title/deep_link.h"
#include "ui/common/ask.h"
#include "ui/common/root.h"

namespace zel {

NUMBER_ID(AGENT_ID);

FIELDS(SceneTitle)

void SceneTitle::Init() {
    m_TitleUI = NimbrelUtil::GetUIController<TitleUIController>();
    // Read and cleared in one go, so a return from the home base counts once. On a return the data
    // already in memory are kept instead of being loaded again.
    const bool returning = std::exchange(Sys::DataStore()->m_IsReqBackTitleFromLabo, false);
    if (!returning) Sys::DataStore()->LoadOrCreateSaveUserGameData();
    m_TitleUI->SetBlackSubFade(true, false);
    m_TitleUI->_Panel_Bg_1st->Host().SetActive(true);
    m_TitleUI->_Panel_Body->Host().SetActive(true);
    m_TitleUI->_Sprite_Button_TouchToStart->Host().SetActive(false);
    if (m_TitleUI->_Tex_Bg_1st) m_TitleUI->_Tex_Bg_1st->texture = FirstViewBackground();
    LoadFirstViewSounds();
    // Not awaited, since Init is no routine. play itself waits until loading is done and the fade
    // has ended.
    play(returning);
}

bool SceneTitle::Load() {
    PlayTitleMusic();
    m_TitleUI->StartSubFade(1, 0, 0.3f, Ease::Linear);
    m_TitleUI->SetVersion(Settings::Get().version);
    return true;
}
bool SceneTitle::Unload() {
    // Fades from the present alpha, so a fade still under way doesn't jump.
    m_TitleUI->StartSubFade(m_TitleUI->m_Tex_SubFade->Alpha(), 1, 0.3f, Ease::Linear);
    return true;
}
void SceneTitle::Final() { Sys::CmnUI()->UnloadBundleAtlas(GAME_SCENE_TYPE::TITLE); }

Routine SceneTitle::play(bool returning) {
    co_await Until([this] { return m_IsLoaded && m_TitleUI->IsSubFadeEnd(); });
    // A returning player's record counts as loaded, so the loop below runs once and skips
    // procNetworkUserGameData.
    m_IsPlayerLoaded = returning;
    if (const Ptr<EntityCustomer> customer = Sys::DataStore()->m_Customer; returning && customer)
        m_TitleUI->SetUserId(m_UserId = customer->user_id);
    if (!returning) {
        co_await procInitSetup();
        co_await procIdentity();
        co_await procCheckServer();
    }
    m_TitleUI->StartBlinkTTS();
    // Without a loaded record the player is back at the menu. The touch flag must be cleared on
    // each round, because OnClickTTS ignores a touch while it is set.
    do {
        co_await procTitleMenu();
        if (!m_IsPlayerLoaded) co_await procNetworkUserGameData();
        m_TitleUI->_IsClickTTS = false;
    } while (!m_IsPlayerLoaded);

    if (Sys::DataStore()->m_UserGameData->m_TutorialData.IsFirstPlay()) co_await procFirstPlay();
    // Whoever skips the tutorial goes on like everybody else.
    if (m_CoreState == CORE_STATE::ON_MOVE) co_await procReturningPlayer();
}

Routine SceneTitle::procInitSetup() {
    // The waits between the setup steps spread the work over several frames.
    SystemInstance::I()->LoadSubSystem();
    co_await NextFrame();
    Sys::CmnUI()->LoadCmnPerts();
    co_await NextFrame();
    Sys::External()->Startup();
    co_await NextFrame();
    // The answer comes through a callback, so the store is fetched again there and tested in case
    // it is gone.
    Device::AskAdvertisingId([](const Device::AdvertisingId& answer) {
        LogInfo("advertisingId={} enabled={} error={}", answer.id, answer.enabled, answer.error);
        if (const Ref<SysDataStore> store = Sys::DataStore()) store->m_Afid = answer.id;
    });
    if (!ProcessDeepLinkMngr::WFI()) SceneObject::New("DeepLinkObject")->Add<ProcessDeepLinkMngr>();
}

// Sends without waiting for an answer, and does nothing offline. The tutorial status is read at
// the moment of the call, so it matters whether a caller reports before or after SetStatus.
void SceneTitle::reportProgress(int progress, bool is_end, bool is_skip) {
    if (!Sys::DataStore()->m_IsOnline) return;
    Sys::Net()
        ->AsyncCreateGameRequest(JsonReqTutorialProgress(Sys::DataStore()->m_UserGameData->m_TutorialData._status,
                                                         Params::Cmn()->TutorialVersion, is_end, is_skip, progress,
                                                         is_skip))
        ->Request();
}

Routine SceneTitle::procFirstPlay() {
    m_TitleUI->_Dim->SetActive(true);
    m_TitleUI->_EULADialog->Open();
    reportProgress(1);
    m_TitleUI->StartEraseTTS();
    m_TitleUI->_Root_Button->SetActive(false);
    // The dialog clears this flag when it opens, so an earlier agreement can't end the wait.
    co_await Until([this] { return m_TitleUI->_EULADialog->_IsClickAgree; });
    m_TitleUI->_EULADialog->Close();
    reportProgress(2);

    const Ptr<EntityCustomer> customer = Sys::DataStore()->m_Customer;
    // A nickname that is just the user id counts as not chosen yet: user 1234 named "1234" is
    // asked, and so is one with an empty name.
    if (customer && (customer->nickname.empty() || customer->nickname == std::to_string(customer->user_id))) {
        co_await procRegistNickname();
        co_await procRegisterSocialLogin();
    }
    if (Sys::Net()->IsResetFlag()) {
        co_await offerTutorialSkip();
        // Leaves before the novel and the battle; play then continues with procReturningPlayer if
        // the scene is still in ON_MOVE.
        if (m_IsTutorialSkipped) co_return m_TitleUI->_Dim->SetActive(false);
    }
    co_await getHelp();
    reportProgress(3);
    co_await procDownloadAssetBundle();

    m_TitleUI->_Dim->SetActive(false);
    m_TitleUI->HidePanelBg_1st();
    m_TitleUI->StartEraseTitleLogo();
    reportProgress(4);
    Sys::Sound()->StopBGM();
    Sys::CmnUI()->NovelPlay("1", "*opening", "opening");
    // Called before the wait for the novel, so that loading can use the reading time.
    Sys::Scene()->LoadAhead("SceneBattle");
    UserGameData& player = *Sys::DataStore()->m_UserGameData;
    player.m_HistoryData.SetNovelUnlock(10000);
    m_TitleUI->_Panel_Bg_1st->Host().SetActive(false);
    m_TitleUI->_Panel_Body->Host().SetActive(false);
    co_await Until([] { return Sys::CmnUI()->IsNovelEnd; });
    // The end of the opening is reported under the old status. Only then is BATTLE_START set and
    // saved, and the last report carries it.
    reportProgress(0, true);
    player.m_TutorialData.SetStatus(TUTORIAL_STATUS::BATTLE_START);
    Sys::DataStore()->SaveUserGameData(false);
    reportProgress(0);
    constexpr int kFirstStage = 10001;
    Sys::Scene()->Jump("SceneBattle", BattleOrder{{AGENT_ID{1}}, kFirstStage, false});
}

Routine SceneTitle::offerTutorialSkip() {
    m_IsTutorialSkipped = co_await Confirm("チュートリアルスキップ確認", "チュートリアルをスキップしますか？",
                                           "スキップする", "スキップしない");
    if (!m_IsTutorialSkipped) co_return;
    // procDownloadAssetBundle hands this flag to DownloadPacks, so it has to change before the
    // packs are fetched.
    m_IsNewgame = false;
    UserGameData& player = *Sys::DataStore()->m_UserGameData;
    // Status and gun are both changed before the single save, so they are stored together, and the
    // report after it carries END.
    player.m_TutorialData.SetStatus(TUTORIAL_STATUS::END);
    player.ObtainFirstGun();
    Sys::DataStore()->SaveUserGameData(false);
    reportProgress(0, true, true);
}

Routine SceneTitle::procReturningPlayer() {
    if (Sys::DataStore()->m_UserGameData->m_TutorialData.IsEnd()) Sys::External()->PushStart();
    m_TitleUI->HidePanelBg_1st();
    m_TitleUI->StartEraseTitleLogo();
    m_TitleUI->StartEraseTTS();
    m_TitleUI->_Root_Button->SetActive(false);
    // HidePanelBg_1st resets this flag before it starts the fade, so the wait is for this fade and
    // not for an earlier one.
    co_await Until([this] { return m_TitleUI->_IsChangeBgEnd; });
    co_await getHelp();
    co_await sendReceipts();
    co_await procDownloadAssetBundle();
    if (Sys::Sound()->IsPlayingBGM()) Sys::Sound()->StopBGMFadeOut(1.75f);
    Sys::Scene()->ReqJumpAsync("SceneLabo", true);
}

Routine SceneTitle::getHelp() {
    const auto asked = std::make_shared<Asked>();
    // Tells Ask whether the answer can be parsed. The code after the wait uses the parsed value
    // without a test, so it relies on Ask coming back only with a sound answer.
    asked->sound = [] { return Sys::Net()->ParseJSON<JsonResGetHelp>().has_value(); };
    co_await Ask(
        *this, [] { return Sys::Net()->CreateGameRequest(JsonReqGetHelp()); }, asked);
    const std::optional<JsonResGetHelp> answer = Sys::Net()->ParseJSON<JsonResGetHelp>();
    // Keyed by keyword: a later entry replaces an earlier one, and fetching again adds no
    // duplicates.
    for (const Ptr<EntityHelp>& help : answer->getHelp) Sys::DataStore()->m_HelpMaster[help->keyword] = help;
}

// Purchases that the server may not know of yet.
Routine SceneTitle::sendReceipts() {
    const std::vector<std::string> names = Sys::LS()->GetFiles("receipts");
    if (names.empty()) co_return;
    const auto asked = std::make_shared<Asked>();
    asked->sound = [] { return Sys::Net()->ParseJSON<JsonResReceiptStoreCheck>().has_value(); };
    co_await Ask(
        *this, [&] { return Sys::Net()->CreateGameRequest(JsonReqReceiptStoreCheck(names)); }, asked);
    const List<std::string> wanted = Sys::Net()->ParseJSON<JsonResReceiptStoreCheck>()->storeCheck;
    std::vector<std::string> receipts;
    for (const std::string& name : names) {
        const std::string file = "receipts/" + name;
        // With files a, b and c, and only b wanted, a and c are deleted and b is read for sending.
        // A wanted file that can't be read is left where it is.
        if (std::find(wanted.begin(), wanted.end(), name) == wanted.end())
            Sys::LS()->DeleteFile(file);
        else if (std::optional<std::string> receipt = Sys::LS()->ReadFile(file))
            receipts.push_back(*std::move(receipt));
    }
    // Nobody waits for the result. The files sent stay on the device until a later check no longer
    // asks for them.
    if (!receipts.empty()) Sys::Net()->AsyncCreateGameRequest(JsonReqReceiptStore(receipts))->Request();
}

Routine SceneTitle::procDownloadAssetBundle() {
    if (Sys::DataStore()->m_IsAssetBundleLoaded) co_return;
    co_await DownloadPacks(*this, m_IsNewgame);
}

}  // namespace zel
