/*
 * Links the game's data to a LINE, Apple or Google Play account and undoes such links. While the
 * manager is open, run() asks the server what is linked, and choose() shows it and hands the
 * chosen platform to link() or unlink(). For link(), ConnectSocial signs in through the adapter
 * and leaves the outcome in a shared SocialConnection: found if the server's check was answered,
 * otherwise perhaps a trouble to tell. Clicks only set marks, which the waiting routines look at
 * and clear.
 */
#include "scenes/account/social.h"

#include "app/outside/external.h"
#include "app/services/sound.h"
#include "app/services/sound_player.h"
#include "data/defs/enums/dialog.h"
#include "data/defs/enums/system.h"
#include "data/defs/names/se_name.h"
#include "data/player/data_store.h"
#include "data/player/user_game_data.h"
#include "engine/base/text.h"
#include "engine/device/account.h"
#include "engine/device/device.h"
#include "engine/record/fields.h"
#include "net/connection/sys_net.h"
#include "ui/common/ask.h"
#include "ui/common/root.h"
#include "ui/common/web_dialogs.h"

namespace zel {

// Grid_Login is the one field marked Optional, so Open() tests it before use; the others are used
// untested.
FIELDS(SocialLoginAdapter)
FIELDS(SocialConnectDialog, Obj_LineLogin, Obj_AppleLogin, Obj_GooglePlayLogin, (Grid_Login, Optional), Adapter,
       OnClickButtonMigrationLine, OnClickButtonMigrationApple, OnClickButtonMigrationGooglePlay,
       OnClickButtonMigrationCodeInput, OnClickClose)
FIELDS(TitleUISocialMigrationDialog)
FIELDS(SocialLoginUIConnectDialog, Obj_Line_Registed, Obj_Apple_Registed, Obj_GooglePlay_Registed)
FIELDS(SocialLoginManager, ConnectDialog, Obj_YesNoDialog, DeleteDataConfirmDialog, LabelDeleteConfirm_UserId,
       LabelDeleteConfirm_UserName, CodeInputMigrationDialog)

namespace {

// Texts and callback name of one platform. The callback is read only for platforms other than
// LINE, which goes through a web page instead.
struct Service {
    const char *description, *removal, *callback;
};
const Service& ServiceOf(SOCIAL_PLATFORM platform) {
    static constexpr Service kServices[] = {
        {"LINE連携を行うと、この端末で\n『THE ZELVANE』のゲームデータを端末に復旧する事ができます\n\n"
         "LINEアカウントに連携できるデータは1つだけです\n\n"
         "※既にデータ連携をしている端末がある場合は、\n以前の端末でのデータ連携は解除されます",
         "LINEアカウントとのデータ連携を解除します\nよろしいですか？", ""},
        {"AppleID連携を行うと、AppleID連携を行なった端末同士で\n『THE "
         "ZELVANE』のゲームデータを端末に復旧する事ができます\n\n"
         "AppleIDアカウントに連携できるデータは1つだけです\n他プラットフォームとのゲームデータの連携はできません\n\n"
         "※既にデータ連携をしている端末がある場合は、\n以前の端末でのデータ連携は解除されます",
         "AppleIDとのデータ連携を解除します\nよろしいですか？", "authCallbackApple"},
        {"GooglePlay連携を行うと、この端末で\n『THE ZELVANE』のゲームデータを端末に復旧する事ができます\n\n"
         "GooglePlayアカウントに連携できるデータは1つだけです\n他プラットフォームとのゲームデータの連携はできません\n\n"
         "※既にデータ連携をしている端末がある場合は、\n以前の端末でのデータ連携は解除されます",
         "GooglePlayとのデータ連携を解除します\nよろしいですか？", "authCallbackGooglePlay"},
    };
    // The platform's value is the index, so the rows have to keep the order of SOCIAL_PLATFORM.
    // MAX_NUM means no choice and must not come here.
    return kServices[static_cast<std::size_t>(platform)];
}

constexpr const char *kGivenUp = "データ連携を中止しました", *kNobody = "ユーザー情報を取得できませんでした";
// Numbers in the server's answers: the first is the status of a connection check, the second the
// reply to a registration.
constexpr int kConnected = 1, kRegistered = 100;

void Say(const std::string& text) { Sys::CmnUI()->CmnDialog()->OpenMessage(text, true); }

}  // namespace

// ---------------------------------------------------------------------------------------------------------------------

void SocialLoginAdapter::Init() {
    // ConnectSocial waits until a success flag or ConnectErrorText is set, so leftovers of an
    // earlier attempt would end its wait at once with the old outcome.
    IsAppleConnectSuccess = IsAppleConnectError = false;
    IsGooglePlayConnectSuccess = IsGooglePlayConnectError = false;
    ConnectErrorText.clear();
    IsValidLine = IsValidGooglePlay = true;
    // SocialConnectDialog::Open() shows its buttons by these three flags, so the one for Apple
    // stays hidden.
    IsValidApple = false;
}

void SocialLoginAdapter::ConnectLineLogin(const JsonResChunkSocialMigration& result) {
    // The server may be known by other addresses elsewhere: its own pages begin with the one that this game uses.
    const bool is_own = result.url.find("://") == result.url.npos;
    Sys::CmnUI()->CmnDialog()->Shared<CmnUIWebViewDialog>()->Open((is_own ? Sys::Net()->ServerUrl : "") + result.url);
}
// There is no such service here. Whoever comes this way counts as the one who uses this computer.
static std::string Account() { return Sys::Net()->ForServer(Device::Account()); }
void SocialLoginAdapter::ConnectAppleLogin() { OnAppleLogin({Account(), "desktop", ""}); }
void SocialLoginAdapter::OnAppleLogin(const AppleUser& user) {
    // The error text alone decides between success and failure; the user's data is kept only on
    // success.
    IsAppleConnectSuccess = user.error.empty();
    IsAppleConnectError = !IsAppleConnectSuccess;
    if (IsAppleConnectSuccess) {
        AppleConnectUserInfo = user;
        return;
    }
    // The report gets the error itself, the player only a general sentence. Setting that sentence
    // also ends the wait in ConnectSocial.
    Sys::External()->CrashReportException("SignInWithApple : " + user.error);
    ConnectErrorText = kNobody;
}
void SocialLoginAdapter::ConnectGooglePlayLogin() { OnGooglePlayLogin(Device::SignIn() ? Account() : ""); }
void SocialLoginAdapter::OnGooglePlayLogin(const std::string& userId) {
    // An empty id means that the sign-in failed. One of the two flags is set in either case, and
    // the error text only on failure.
    AuthUserId = userId;
    (userId.empty() ? IsGooglePlayConnectError : IsGooglePlayConnectSuccess) = true;
    if (userId.empty()) ConnectErrorText = kNobody;
}

void SocialConnectDialog::Open() {
    StartOpen();
    // Has to come before the buttons are set, since it also gives the IsValid flags their values.
    Adapter->Init();
    m_Choice = SOCIAL_PLATFORM::MAX_NUM;
    IsClickMigrationCodeInput = false;
    Obj_LineLogin->SetActive(Adapter->IsValidLine);
    Obj_AppleLogin->SetActive(Adapter->IsValidApple);
    Obj_GooglePlayLogin->SetActive(Adapter->IsValidGooglePlay);
    // Comes after the buttons are shown or hidden, so that the layout follows those that are left.
    if (Grid_Login) Grid_Login->Reposition();
}
void SocialConnectDialog::choose(SOCIAL_PLATFORM platform) {
    // Only notes the choice; the manager's choose() picks it up in its own loop and acts on it.
    m_Choice = platform;
    Sys::Sound()->PlaySE(SE_NAME::LAB_002_SELECT_SMALL);
}
void SocialConnectDialog::OnClickButtonMigrationCodeInput() {
    IsClickMigrationCodeInput = true;
    Sys::Sound()->PlaySE(SE_NAME::LAB_002_SELECT_SMALL);
}
void SocialLoginUIConnectDialog::Show(const JsonResChunkSocialMigrationCheck& check) {
    Open();
    Obj_Line_Registed->SetActive(check.line);
    Obj_Apple_Registed->SetActive(check.apple);
    Obj_GooglePlay_Registed->SetActive(check.google_play);
}

// ---------------------------------------------------------------------------------------------------------------------

Routine ConnectSocial(Component& owner, Ref<SocialLoginAdapter> adapter, std::shared_ptr<SocialConnection> connection) {
    // Makes the settings for each of the up to three requests below, which differ only in the test
    // that an answer has to pass.
    const auto ask = [&](std::function<bool()> sound) {
        const auto asked = std::make_shared<Asked>();
        asked->mayCancel = true;
        asked->failsAtOnce = !connection->tellsTrouble;
        asked->sound = std::move(sound);
        return asked;
    };
    // Demands a url as well, so the code after the wait can take the chunk without testing it
    // again.
    const auto opened = ask([] {
        const auto answer = Sys::Net()->ParseJSON<JsonResSocialMigration>();
        return answer && answer->socialMigration && !answer->socialMigration->url.empty();
    });
    co_await Ask(
        owner,
        [&] { return Sys::Net()->CreateGameRequest(JsonReqSocialMigration(connection->platform, connection->type)); },
        opened);
    if (!opened->answered) co_return;
    const Ptr<JsonResChunkSocialMigration> way = Sys::Net()->ParseJSON<JsonResSocialMigration>()->socialMigration;
    // This id ties the steps together: the callback, the check and later the registration in
    // link() all send it.
    connection->connect_id = way->connect_id;

    adapter->Init();
    if (connection->platform == SOCIAL_PLATFORM::LINE) {
        adapter->ConnectLineLogin(*way);
        const Ref<SceneObject> page = &Sys::CmnUI()->CmnDialog()->Shared<CmnUIWebViewDialog>()->Host();
        // A closed page says nothing about success, since the player may have left it early. The
        // check at the end asks the server what came of it.
        co_await Until([&] { return !page->ActiveSelf(); });
    } else {
        const bool apple = connection->platform == SOCIAL_PLATFORM::APPLE;
        apple ? adapter->ConnectAppleLogin() : adapter->ConnectGooglePlayLogin();
        // A reference, so that the wait sees the flag change; a copy would keep the value of this
        // moment.
        const bool& success = apple ? adapter->IsAppleConnectSuccess : adapter->IsGooglePlayConnectSuccess;
        co_await Until([&] { return success || !adapter->ConnectErrorText.empty(); });
        // Taken before the return, so that link() can tell the reason. After a success it is
        // empty, as Init() cleared it.
        connection->trouble = adapter->ConnectErrorText;
        if (!success) co_return;
        // The callback answers with the bare text OK, not with JSON like the other two requests.
        const auto called = ask([] { return Sys::Net()->WWWClientResult()->WWWText == "OK"; });
        const auto callback = [&] {
            const SocialLoginAdapter::AppleUser& user = adapter->AppleConnectUserInfo;
            // The type ends the path and the ids follow as the query. Escaping keeps a "&" or "="
            // inside an id from splitting it. Only Apple adds an id_token; for Google Play the
            // last place stays empty.
            return Sys::Net()->CreateRequest(
                fmt::format("{}/{}?viewer_id={}&connect_id={}&user_id={}{}",
                            Sys::Net()->createGamePubURL("Callbacks", ServiceOf(connection->platform).callback),
                            connection->type, UrlEscape(Sys::Net()->GetDeviceUDID()), UrlEscape(connection->connect_id),
                            UrlEscape(apple ? user.userId : adapter->AuthUserId),
                            apple ? "&id_token=" + UrlEscape(user.idToken) : ""));
        };
        co_await Ask(owner, callback, called);
        if (!called->answered) {
            connection->trouble = Sys::Net()->ErrorText();
            // Makes sure that this way out leaves a reason, even when the connection has no error
            // text.
            if (connection->trouble.empty()) connection->trouble = kGivenUp;
            co_return;
        }
    }

    const auto checked = ask([] {
        const auto answer = Sys::Net()->ParseJSON<JsonResSocialMigrationConnectCheck>();
        return answer && answer->socialMigrationConnectCheck;
    });
    co_await Ask(
        owner,
        [&] { return Sys::Net()->CreateGameRequest(JsonReqSocialMigrationConnectCheck(connection->connect_id)); },
        checked);
    // Without an answer found stays unset, and that is how link() recognises a failure at any step
    // here.
    if (checked->answered)
        connection->found = *Sys::Net()->ParseJSON<JsonResSocialMigrationConnectCheck>()->socialMigrationConnectCheck;
}

// ---------------------------------------------------------------------------------------------------------------------

void SocialLoginManager::Open() {
    // Set before run(), whose loop tests it first and would otherwise end without a round.
    _Active = true;
    Host().SetActive(true);
    run();
}
void SocialLoginManager::Close() {
    _Active = false;
    Host().SetActive(false);
}

// Each round begins with how things stand now.
Routine SocialLoginManager::run() {
    while (_Active) {
        // Sets neither mayCancel nor failsAtOnce, and the code below takes the value without
        // looking at answered. Allowing either would call for a test there.
        const auto asked = std::make_shared<Asked>();
        asked->sound = [] {
            const auto answer = Sys::Net()->ParseJSON<JsonResSocialMigrationCheck>();
            return answer && answer->socialMigrationCheck;
        };
        co_await Ask(
            *this, [] { return Sys::Net()->CreateGameRequest(JsonReqSocialMigrationCheck()); }, asked);
        Res_SocialMigrationCheck = *Sys::Net()->ParseJSON<JsonResSocialMigrationCheck>().value().socialMigrationCheck;
        const JsonResChunkSocialMigrationCheck& linked = Res_SocialMigrationCheck;
        const bool known = Sys::DataStore()->m_UserGameData->m_HistoryData.m_SocialConnected;
        // The server knows of a link that this player's own data has not noted yet. recordLink()
        // sets the note, so later rounds pass by.
        if (!known && (linked.line || linked.apple || linked.google_play)) recordLink();
        co_await choose();
    }
}

void SocialLoginManager::recordLink() {
    UserGameData& player = *Sys::DataStore()->m_UserGameData;
    player.m_HistoryData.m_SocialConnected = true;
    player.m_AcvRecord.SetValue(ACV_KIND::SOCIAL_LOGIN, 1);
    // During the tutorial only the achievement's value is set and the unlock lists are left alone.
    if (player.m_TutorialData.IsEnd()) Sys::DataStore()->UpdateAcvRecordUnlockStepLists();
    // Last, so that the save takes in the mark, the achievement and the lists together.
    Sys::DataStore()->SaveUserGameData(true);
}

// One round of the dialog. After a link or unlink it returns, and run() begins anew with fresh
// data if the manager is still open. If the dialog is closed without a choice, the loop ends and
// Close() stops run() too.
Routine SocialLoginManager::choose() {
    ConnectDialog->Show(Res_SocialMigrationCheck);
    while (ConnectDialog->IsActive) {
        // Reads the click and clears it in one step, so one click opens the code window once.
        if (std::exchange(ConnectDialog->IsClickMigrationCodeInput, false)) {
            CodeInputMigrationDialog->Open();
            co_await Until([&] { return !CodeInputMigrationDialog->IsActive; });
        }
        const SOCIAL_PLATFORM platform = ConnectDialog->TakeChoice();
        if (platform != SOCIAL_PLATFORM::MAX_NUM) {
            // Put away while link() or unlink() shows dialogs of its own; the next round shows it
            // again.
            ConnectDialog->SilentClose();
            const JsonResChunkSocialMigrationCheck& linked = Res_SocialMigrationCheck;
            const bool isLinked = platform == SOCIAL_PLATFORM::LINE    ? linked.line
                                  : platform == SOCIAL_PLATFORM::APPLE ? linked.apple
                                                                       : linked.google_play;
            if (isLinked)
                co_await unlink(platform);
            else
                co_await link(platform);
            co_return;
        }
        // Gives the frame back; without it this loop would never let a click arrive.
        co_await NextFrame();
    }
    Close();
}

Routine SocialLoginManager::link(SOCIAL_PLATFORM platform) {
    Obj_YesNoDialog->Label_Title->text = "データ連携";
    Obj_YesNoDialog->Label_Desc->text = ServiceOf(platform).description;
    Obj_YesNoDialog->Open();
    co_await Until([&] { return Obj_YesNoDialog->IsClickYes || Obj_YesNoDialog->IsClickNo; });
    // Read before the dialog is closed, so the answer doesn't depend on what closing does to the
    // marks.
    const bool wanted = Obj_YesNoDialog->IsClickYes;
    Obj_YesNoDialog->SilentClose();
    if (!wanted) co_return;

    const auto connection = std::make_shared<SocialConnection>(SocialConnection{platform, "pre_register", true});
    co_await ConnectSocial(*this, ConnectDialog->Adapter, connection);
    if (!connection->found) {
        // No trouble is noted when, for example, the first request went unanswered; then the
        // player just hears that the linking was stopped.
        Say(connection->trouble.empty() ? kGivenUp : connection->trouble);
        co_return;
    }
    if (connection->found->status != kConnected) {
        Say("データ連携でエラーが発生しました");
        co_return;
    }
    // Another game's data is linked there already: twice asked is not too often.
    if (connection->found->user_id != 0) {
        LabelDeleteConfirm_UserId->text = std::to_string(connection->found->user_id);
        LabelDeleteConfirm_UserName->text = connection->found->nickname;
        DeleteDataConfirmDialog->Open();
        // Overwriting takes two agreements. Yes leads to a second question, and refusing that
        // returns to the first dialog, which is still open; No there leaves without linking.
        for (bool agreed = false; !agreed;) {
            co_await Until([&] { return DeleteDataConfirmDialog->IsClickYes || DeleteDataConfirmDialog->IsClickNo; });
            if (std::exchange(DeleteDataConfirmDialog->IsClickNo, false)) {
                DeleteDataConfirmDialog->SilentClose();
                co_return;
            }
            // Cleared before the second question: if that is refused, the wait above would
            // otherwise end at once and ask again without a click.
            DeleteDataConfirmDialog->IsClickYes = false;
            agreed = co_await Confirm("データ連携上書き確認",
                                      "連携済みのデータは上書きされ\n復元できなくなります\n本当によろしいですか？",
                                      "データ連携する", "キャンセル");
        }
        DeleteDataConfirmDialog->SilentClose();
    }

    // Up to here the link is only prepared. This request makes it final, and recordLink() runs
    // only after the server has confirmed it.
    const auto asked = std::make_shared<Asked>();
    asked->mayCancel = true;
    asked->sound = [] {
        const auto answer = Sys::Net()->ParseJSON<JsonResSocialMigrationRegister>();
        return answer && answer->socialMigrationRegister == kRegistered;
    };
    co_await Ask(
        *this, [&] { return Sys::Net()->CreateGameRequest(JsonReqSocialMigrationRegister(connection->connect_id)); },
        asked);
    if (!asked->answered) {
        Say(kGivenUp);
        co_return;
    }
    recordLink();
    // Shared with the dialog's callback, so the flag outlives this routine if the callback should
    // run later.
    const auto read = std::make_shared<bool>(false);
    Sys::CmnUI()->CmnDialog()->Open(
        DIALOG_BUTTON_TYPE::OK_ONLY, true, "連携完了", "データ連携が完了しました", [read] { *read = true; }, {},
        "閉じる");
    co_await Until([&] { return *read; });
    // Clears _Active, so after a finished link run() ends instead of showing the platforms again.
    Close();
}

Routine SocialLoginManager::unlink(SOCIAL_PLATFORM platform) {
    // A refusal returns to run(), which asks the server again and shows the dialog anew.
    if (!co_await Confirm("データ連携解除確認", ServiceOf(platform).removal, "解除", "キャンセル")) co_return;
    const auto asked = std::make_shared<Asked>();
    asked->mayCancel = true;
    asked->sound = [] {
        const auto answer = Sys::Net()->ParseJSON<JsonResSocialMigrationRemove>();
        return answer && answer->socialMigrationRemove == "OK";
    };
    co_await Ask(
        *this, [&] { return Sys::Net()->CreateGameRequest(JsonReqSocialMigrationRemove(platform)); }, asked);
    // The manager stays open either way, so the next round shows what the server now has as
    // linked.
    Say(asked->answered ? "データ連携を解除しました" : kGivenUp);
}

}  // namespace zel
