// The title's way to the account of this device.
#include "net/records/account.h"
#include "app/frame/app.h"
#include "app/frame/timer.h"
#include "app/outside/external.h"
#include "app/outside/social.h"
#include "app/services/local_storage.h"
#include "app/services/sound.h"
#include "app/services/sound_player.h"
#include "app/util/cipher.h"
#include "app/util/objects.h"
#include "data/defs/enums/connection.h"
#include "data/defs/enums/dialog.h"
#include "data/defs/enums/lesson.h"
#include "data/defs/enums/system.h"
#include "data/defs/log_parameter.h"
#include "data/defs/names/sound_names.h"
#include "data/defs/nimbrel_def.h"
#include "data/player/data_store.h"
#include "data/player/user_game_data.h"
#include "data/player/user_setting.h"
#include "engine/base/log.h"
#include "engine/base/text.h"
#include "engine/device/device.h"
#include "engine/net/hash.h"
#include "engine/net/preferences.h"
#include "engine/object/clock.h"
#include "engine/record/json.h"
#include "net/connection/sys_net.h"
#include "net/messages/account.h"
#include "net/messages/request.h"
#include "scenes/title/title.h"
#include "ui/common/ask.h"
#include "ui/common/root.h"
#include "ui/common/tell.h"
#include "ui/common/web_dialogs.h"

namespace zel {

NUMBER_ID(AGENT_ID);

static constexpr const char* kBattleSave = "btl_save.dat";
// Compared with the status that ConnectSocial leaves in its connection. Where nothing was found,
// procSocialMigration uses 0, which matches neither.
static constexpr int kRestored = 200, kNotLinked = 201;  // what becomes of a move
static constexpr float REGISTER_WAIT_TIMEOUT = 60;

// Without its id the device would begin a new player, and lose the old one. Where nothing can be written, no server of
// our own runs, and what is bought or fought would be lost.
Routine SceneTitle::procIdentity() {
    // Asked again after each message, so the player can put the folder right without restarting
    // the game.
    while (!DataFolder().IsWritable())
        co_await Tell("エラー",
                      fmt::format("プレイヤー情報を保存できません\n次のフォルダーに書き込めるようにしてください\n{}",
                                  DataFolder().Path()));
    while (Sys::Net()->GetDeviceUDID().empty()) {
        co_await Tell("エラー", Sys::Net()->IdentityTrouble);
        // Comes before the next try, and the loop lets nobody past while the id is empty.
        ForgetPreferences();
    }
}

Routine SceneTitle::procCheckServer() {
    const auto asked = std::make_shared<Asked>();
    // Accepts whatever parses as a table of texts. The value() after Ask depends on this check
    // having passed.
    asked->sound = [] { return Sys::Net()->ParseJSON<Texts>().has_value(); };
    co_await Ask(
        *this,
        [] {
            Texts device{{"version", Settings::Get().version}, {"platform", NimbrelDef::GetPlatform()}};
            // Runs after version and platform are set, so a system entry with the same key would
            // replace them. The other requests here add platform after the system entries, and
            // there platform wins.
            for (const auto& [key, value] : UniUtil::GetSysInfo()) device[key] = value;
            return Sys::Net()->CreateGameRequest(device, "Games", "checkServer");
        },
        asked);
    applyServerCheck(Sys::Net()->ParseJSON<Texts>().value());
}

// What the server doesn't mention stays as it is.
void SceneTitle::applyServerCheck(const Texts& answer) {
    // Find tells a missing key from an empty value. Where Get is used instead, for the tips and
    // the start voice, an empty value counts as not mentioned.
    SysDataStore& store = *Sys::DataStore();
    if (const std::string* version = answer.Find("notice_next_version")) {
        Sys::CmnUI()->CmnDialog()->Open(
            DIALOG_BUTTON_TYPE::OK_ONLY, true, "バージョン更新通知",
            fmt::format("アプリバージョン\"{}\"が配信中です\nストアにて最新バージョンをご確認ください", *version), {},
            {}, "確認");
    }
    // An id that isn't a number becomes 0, which procSocialMigration takes as having no player to
    // warn.
    if (const std::string* id = answer.Find("user_id")) m_TitleUI->SetUserId(m_UserId = ParseNumber(*id).value_or(0));
    if (const std::string* host = answer.Find("image_host")) Sys::Net()->ResourceUrl = *host;
    if (const std::string* version = answer.Find("asset_bundle_version")) store.m_BundleVersion = *version;
    if (answer.Contains("bundle_cache_clean")) NimbrelUtil::BundleCacheClean();
    // The cache is cleared only when a known mark changes. With nothing stored and "5" sent, "5"
    // is just noted; with "5" stored and "6" sent, the cache is cleared and "6" noted; with "5" on
    // both sides nothing happens. The mark is flushed at once so that the next start can compare
    // with it.
    if (const std::string* mark = answer.Find("bundle_cache")) {
        Preferences& preferences = GamePreferences();
        const std::string known = preferences.GetText("bundle_cache");
        if (!known.empty() && known != *mark) NimbrelUtil::BundleCacheClean();
        if (known != *mark) {
            preferences.SetText("bundle_cache", *mark);
            preferences.Flush();
        }
    }
    // A list that isn't empty replaces the former one as a whole, and pieces that aren't numbers
    // are dropped: "12,x,40" leaves 12 and 40.
    if (const std::string ids = answer.Get("tips_agents"); !ids.empty()) {
        store.m_TipsAgentList.clear();
        for (const std::string_view id : Split(ids, ','))
            if (const std::optional<int> number = ParseNumber(id)) store.m_TipsAgentList.push_back(AGENT_ID{*number});
    }
    if (const std::string name = answer.Get("play_se"); !name.empty())
        Sys::Sound()->OverrideVoiceResource(VoiceNameDef::Tbl[VOICE_NAME::TOUCHTOSTART_VOICE],
                                            SoundClip::Find("TitleSE/" + name));
    // These three are only ever switched on here. Any value but "true" leaves them as they were.
    if (answer.Get("is_mainte") == "true") Sys::App()->SetMainteMode(true);
    if (answer.Get("is_newloader") == "true") store.m_IsNewAssetBundleLoad = true;
    if (answer.Get("is_newdownloader") == "true") store.m_IsNewAssetBundleDownload = true;
    if (const std::string* url = answer.Find("pc_banner_url")) {
        m_PcBannerUrl = *url;
        // An empty address hides the button, while a missing key leaves it alone. The button
        // itself may be absent.
        if (m_TitleUI->_Button_PcBanner) m_TitleUI->_Button_PcBanner->SetActive(!url->empty());
    }
}

Routine SceneTitle::procTitleMenu() {
    // Reads and clears a flag in one step, so a click is handled once. One branch runs per round;
    // a second click made meanwhile keeps its flag until a later round.
    const auto clicked = [](bool& flag) { return std::exchange(flag, false); };
    while (!m_TitleUI->_IsClickTTS) {
        if (clicked(m_TitleUI->_IsClickSocialMigration)) {
            co_await procSocialMigration();
        } else if (clicked(m_TitleUI->_IsClickContact)) {
            Sys::CmnUI()->CmnDialog()->Shared<CmnUIWebViewDialog>()->OpenContact(m_UserId);
        } else if (clicked(m_TitleUI->_IsClickUserReset)) {
            co_await procUserReset();
        } else if (clicked(m_TitleUI->_IsClickPcBanner)) {
            Device::OpenPage(m_PcBannerUrl);
        }
        co_await NextFrame();
    }
}

// By a code, or by signing in to a service that the account is linked with.
Routine SceneTitle::procSocialMigration() {
    if (m_UserId > 0) {
        const bool goes = co_await Confirm("データ引き継ぎ",
                                           "引き継ぎコードかデータ連携がないと、\n今のプレイヤーには戻れません\n\n"
                                           "どちらもホームの「設定」＞\n「データ引き継ぎ」で用意できます",
                                           "引き継ぎへ進む", "もどる");
        if (!goes) co_return;
    }
    const Ref<TitleUISocialMigrationDialog> dialog = m_TitleUI->SocialMigrationDialog;
    dialog->Open();
    // Looks once a frame for a choice. The code is looked at first, and a service is taken only
    // when the code wasn't chosen; MAX_NUM stands for no choice.
    while (dialog->IsActive) {
        bool moved = false;
        if (std::exchange(dialog->IsClickMigrationCodeInput, false)) {
            const Ref<MigrationInputUIWindow> input = m_TitleUI->m_MigrationInputUI;
            input->Open();
            co_await Until([&] { return !input->IsActive; });
            // Read only after the input window has closed, when its outcome is settled.
            moved = input->IsChangedUser;
        } else if (const SOCIAL_PLATFORM platform = dialog->TakeChoice(); platform != SOCIAL_PLATFORM::MAX_NUM) {
            const auto connection = std::make_shared<SocialConnection>(SocialConnection{platform, "restore"});
            co_await ConnectSocial(*this, dialog->Adapter, connection);
            // A connection that found nothing gives 0 and so ends in the last message: the
            // reported trouble if there is any, otherwise the note that the move was stopped.
            const int status = connection->found ? connection->found->status : 0;
            moved = status == kRestored;
            if (status == kNotLinked)
                m_TitleUI->OpenMessageDialog("データ連携が行われていないアカウントです");
            else if (!moved)
                m_TitleUI->OpenMessageDialog(connection->trouble.empty() ? "データ移行を中止しました"
                                                                         : connection->trouble);
        }
        if (moved) {
            forgetPlayer();
            // This also ends the loop in procTitleMenu, so the player needn't tap the title again.
            m_TitleUI->_IsClickTTS = true;  // straight on with the new account
            dialog->Close();
        }
        co_await NextFrame();
    }
}

Routine SceneTitle::procUserReset() {
    const bool agreed = co_await Confirm(
        "ユーザー削除確認", "データ連携していないユーザーデータは\n戻すことができません\n削除を行ってよろしいですか？",
        "削除する", "キャンセル");
    if (!agreed) co_return;

    // Parses the reply anew at each call, so it has to be used while the reset's reply is still
    // the current one. An unreadable reply gives an empty text, which the check below refuses.
    const auto result = [] {
        const auto answer = Sys::Net()->ParseJSON<JsonResUserReset>();
        return answer ? answer->userReset : "";
    };
    const auto asked = std::make_shared<Asked>();
    asked->mayCancel = true;
    // "nouser" is a valid answer too: Ask is satisfied, but nothing on the device is reset.
    asked->sound = [result] { return result() == "success" || result() == "nouser"; };
    co_await Ask(
        *this, [] { return Sys::Net()->CreateGameRequest(JsonReqUserReset()); }, asked);
    // The player gave up waiting, so the device keeps its player.
    if (!asked->answered) co_return;
    const bool existed = result() == "success";
    if (existed) resetDevice();
    Sys::CmnUI()->CmnDialog()->OpenMessage(existed ? "ユーザーデータを削除しました" : "ユーザーデータが存在しません",
                                           true);
}

void SceneTitle::resetDevice() {
    SysDataStore& store = *Sys::DataStore();
    store.SetOnline(false, nullptr);
    forgetPlayer();
    Sys::Net()->SetResetFlag();
    // With the id at 0, procSocialMigration no longer warns about losing the present player.
    m_TitleUI->SetUserId(m_UserId = 0);
}

// Nothing of whoever played here before is left for the next one.
void SceneTitle::forgetPlayer() {
    // The file has to go before LoadOrCreateSaveUserSettingData, which could otherwise bring the
    // old settings back.
    Sys::LS()->DeleteFile(SysDataStore::FNAME_USER_SETTING_DATA);
    Sys::LS()->DeleteFile(kBattleSave);
    Sys::DataStore()->LoadOrCreateSaveUserSettingData();
    Sys::DataStore()->ForgetPlayer();
    m_IsPlayerLoaded = false;
}

// Leaves the player unloaded when they would rather go back to the menu, or have to.
Routine SceneTitle::procNetworkUserGameData() {
    // One round is enough for a known account. A new device goes round twice: the first answer is
    // NO_USER, procRegistUser registers it, and the second round fetches the user just made.
    // NO_USER is listed as accepted so that it comes back here as an answer to act on.
    for (;;) {
        const auto asked = std::make_shared<Asked>();
        asked->mayCancel = true;
        asked->accepted = {APP_ERROR_CODE::NO_USER};
        asked->sound = [] {
            const auto answer = Sys::Net()->ParseJSON<JsonResGetUser>();
            return answer && answer->getUser;
        };
        co_await Ask(
            *this,
            [] {
                Texts device = UniUtil::GetSysInfo();
                device["platform"] = NimbrelDef::GetPlatform();
                device["afid"] = Sys::DataStore()->m_Afid;
                return Sys::Net()->CreateGameRequest(JsonReqBaseGetUser(device));
            },
            asked);
        if (!asked->answered) co_return;
        if (asked->error == APP_ERROR_CODE::NONE) break;
        // Only a device that the server should know is asked before it begins anew; a fresh one is
        // registered without a question. procRegistUser clears this mark, so the later check of
        // the saved data takes the new account for one without a save.
        if (Sys::DataStore()->IsKnownToServer()) {
            const std::string what =
                asked->why + "\n\n引き継ぎの用意がないまま新しく始めると\n元のデータには戻れなくなります";
            const bool begins_anew =
                co_await Confirm("プレイヤーデータが見つかりません", what, "新しく始める", "もどる");
            if (!begins_anew) co_return;  // "データ引き継ぎ" brings it back
        }
        // Set before the next round, and loadSavedData can only add to it, so a registration stays
        // a new game whatever is loaded.
        m_IsNewgame = true;
        co_await procRegistUser();
    }
    SysDataStore& store = *Sys::DataStore();
    // Has to be read before "loadSave" is requested, since both replies are fetched from the same
    // Sys::Net().
    const auto user = Sys::Net()->ParseJSON<JsonResGetUser>();
    store.SetOnline(true, user->getUser);
    store.m_ResourceVersion = user->getResourceVersion;
    store.m_RestartCheckKey = user->getRestartCheckKey;
    store.UpdateLoginTime();
    m_TitleUI->SetUserId(m_UserId = user->getUser->user_id);

    const double start = Clock::Real();
    const auto asked = std::make_shared<Asked>();
    asked->sound = [] {
        const std::string& saved = Sys::Net()->WWWClientResult()->WWWText;
        // An empty save passes only for a player the server doesn't know. For a known one it
        // counts as a failed answer, so that an empty reply isn't mistaken for a new account.
        if (saved.empty()) return !Sys::DataStore()->IsKnownToServer();  // whoever has saved before has something there
        // Only tests that the text can be decrypted. Whether this game can load its content is
        // found out by loadSavedData, which has its own message.
        return NimbrelUtil::Decrypt(saved).has_value();
    };
    co_await Ask(
        *this, [] { return Sys::Net()->CreateGameRequest("Games", "loadSave"); }, asked);
    if (!loadSavedData()) {
        store.SetOnline(false, nullptr);  // nothing may take its place there
        co_await Tell("エラー",
                      "セーブデータを読み込めません\n新しいバージョンのゲームで\n保存された可能性があります\n\n"
                      "ゲームを最新にしてからお試しください\nデータはそのまま残っています");
        co_return;
    }
    LogInfo("セーブデータ読み込み完了 elaps:{:.0f}", (Clock::Real() - start) * 1000);
    m_IsPlayerLoaded = true;
    // Isn't awaited: loading is finished already, and the callback notes the outcome in the data
    // store whenever it comes.
    if (CurrentSettings().m_SocialLogin)
        Sys::Social()->ProcessAuthentication([](bool signedIn) { Sys::DataStore()->SetSocialOnline(signedIn); });
}

// A new account has no saved data yet: the record of this device becomes its first.
bool SceneTitle::loadSavedData() {
    SysDataStore& store = *Sys::DataStore();
    const std::string& saved = Sys::Net()->WWWClientResult()->WWWText;
    if (saved.empty()) return true;
    // On failure it returns before any of the adjustments below, and the caller goes offline.
    if (!store.LoadUserGameData(saved)) return false;
    UserGameData& player = *store.m_UserGameData;
    // Set before IsFirstPlay is asked below, so that the question is put to the tutorial data as
    // it will stand.
    if (m_IsTutorialSkipped) player.m_TutorialData.SetStatus(TUTORIAL_STATUS::END);
    player.SettingCheck(CurrentSettings());
    player.m_MailBoxData.CheckExpired();
    m_IsNewgame |= player.m_TutorialData.IsFirstPlay();
    // The gem count is taken from the gem data only when CheckPayAvailable gives more than 0;
    // otherwise the loaded count stays.
    if (player.m_GemData.CheckPayAvailable(true) > 0) player.m_Status.m_Gem = player.m_GemData.GetAmount();
    return true;
}

// Which advert brought the player: the server wants to know, but nobody waits for it for ever.
Routine SceneTitle::waitForAttribution(std::string& conversion) {
    const Ref<AttributionTracker> tracker = Sys::External()->GetAttributionTracker();
    // Without a tracker the text stays empty, and the registration sends it so.
    if (!tracker) co_return;
    const auto answered = [&] { return tracker->isConversionSuccess || tracker->isConversionFailure; };
    {
        // Lives as long as this block, so the indicator is shown only during the wait. The wait
        // ends with an answer of either kind or when the time in left has run out.
        const Indicator indicator;
        float left = REGISTER_WAIT_TIMEOUT;
        co_await Until([&] { return answered() || UniUtil::CheckSubTime(left); });
    }
    // Logs are read by many, and the device's own id opens its account.
    if (!answered())
        Sys::Net()->SendActivityLog("register_error_native", {{"viewer_id", Hex(Md5(Sys::Net()->GetDeviceUDID()))},
                                                              {"error", "conversion data timed out"}});
    // A success hands on the tracker's own data. Otherwise the same field carries a small JSON
    // text: a reported failure gives its error, and silence for the whole 60 seconds gives "error"
    // as "true" and "error_message" as "Timeout". Registration goes on in each of these cases.
    conversion =
        tracker->isConversionSuccess
            ? tracker->conversionData
            : ToJson(Texts{{"error", "true"},
                           {"error_message", tracker->isConversionFailure ? tracker->conversionError : "Timeout"}});
}

Routine SceneTitle::procRegistUser() {
    std::string conversion;
    co_await waitForAttribution(conversion);
    const auto asked = std::make_shared<Asked>();
    asked->sound = [] {
        const auto answer = Sys::Net()->ParseJSON<Texts>();
        return answer && answer->Get("status") == "OK";
    };
    co_await Ask(
        *this,
        [&] {
            Texts device = UniUtil::GetSysInfo();
            device["platform"] = NimbrelDef::GetPlatform();
            device["conversion"] = conversion;
            return Sys::Net()->CreateGameRequest(device, "Games", "register");
        },
        asked);
    SysDataStore& store = *Sys::DataStore();
    store.SetUnknownToServer();  // the device's player of before was
    UserHistoryData& history = store.m_UserGameData->m_HistoryData;
    // Both get the same moment, and before the save below, so that the new player's first record
    // contains them.
    history.m_LastCheckNews = history.m_LastCheckPv = Sys::App()->GetExternalDateTime();
    store.SetOnline(true, nullptr);
    store.SaveUserGameData(false);
    // A battle left by the former player mustn't be carried into the new account; forgetPlayer
    // removes the same file.
    Sys::LS()->DeleteFile(kBattleSave);
    Sys::External()->AnalyticsLogEvent("tutorial_begin");
    reportProgress(0);
}

Routine SceneTitle::procRegistNickname() {
    const Ref<InputField> input = m_TitleUI->_Input_Nickname;
    // The device's user name is only a suggestion, and it passes through CheckText before it is
    // put in the field.
    if (Sys::Social()->IsOnline()) input->SetValue(UIInputNameChecker::CheckText(Device::UserName()));
    for (;;) {
        m_TitleUI->_Obj_Nickname_Dialog->SetActive(true);
        co_await Until([this] {
            const Ref<UIInputNameChecker> checker = m_TitleUI->_Checker_NickName;
            // The click is cleared before the name is checked, so a refused name needs a new
            // click. Without a click the checks don't run at all.
            return std::exchange(m_TitleUI->_IsCLickNicknameSend, false) && checker->CheckEmpty() &&
                   checker->CheckValid();
        });
        m_TitleUI->_Obj_Nickname_Dialog->SetActive(false);
        const auto asked = std::make_shared<Asked>();
        asked->mayCancel = true;
        asked->sound = [] {
            const auto answer = Sys::Net()->ParseJSON<JsonResChunkRegistNickname>();
            // The status isn't looked at here: a name the server refuses is still a proper answer
            // and is handled below, not as a failed request.
            return answer && answer->RegistNickname;
        };
        co_await Ask(
            *this, [input] { return Sys::Net()->CreateGameRequest(JsonReqRegistNickname(input->value)); }, asked);
        // Giving up the request shows the dialog again. A refusal does so too, but first puts the
        // server's message in the label; only "OK" leaves the loop.
        if (!asked->answered) continue;
        const auto answer = Sys::Net()->ParseJSON<JsonResChunkRegistNickname>();
        if (answer->RegistNickname->status == "OK") break;
        m_TitleUI->_Label_Nickname_Error->text = answer->RegistNickname->error_message;
    }
    Sys::DataStore()->m_Customer->nickname = input->value;
}

Routine SceneTitle::procRegisterSocialLogin() {
    const Ref<CmnUIYesNoDialog> offer = m_TitleUI->RegisterSocialLoginConfirmDialog;
    offer->Open();
    co_await Until([&] { return offer->IsClickYes || offer->IsClickNo; });
    // Read before the dialog is closed, so that the choice doesn't depend on what closing does to
    // the flags.
    const bool accepted = offer->IsClickYes;
    offer->SilentClose();
    if (!accepted) co_return;
    const Ref<SocialLoginManager> window = m_TitleUI->OpenSocialLoginManager();
    // The window counts as active as long as its code window is, so this waits until the player
    // has finished there.
    co_await Until([&] { return !window->IsActive(); });
    m_TitleUI->CloseSocialLoginManager();
}

}  // namespace zel
