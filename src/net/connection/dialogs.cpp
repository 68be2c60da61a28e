// What the player is told when a request has failed.
#include "app/frame/scene.h"
#include "app/services/fade.h"
#include "data/defs/enums/connection.h"
#include "data/defs/settings.h"
#include "engine/device/device.h"
#include "engine/object/service.h"
#include "net/connection/connection_dialogs.h"
#include "net/connection/sys_net.h"

namespace zel {

namespace {

// Also the label of the second button in the retry box when the caller gave no action for it.
constexpr const char* kBackToTitle = "タイトルに戻る";

void Restart() { Sys::Scene()->ReqJumpAsync("SceneRestart", true); }

// When nobody offers the dialogs, nothing opens and none of the box's actions runs.
void OpenBox(const ConnectionDialogs::Box& box) {
    Sys::Fade()->Clear();  // nothing may hide it
    if (auto* dialogs = Offered<ConnectionDialogs>()) dialogs->OpenBox(box);
}

}  // namespace

// A failed or timed-out connection has its own text, which wins over whatever the caller passed.
// Otherwise the caller's text counts, then the one kept from the request; the result is empty when
// both are.
std::string SysNet::troubleText(const std::string& error_text) const {
    constexpr const char* kAdvice = "\nしばらく経ってから再度アクセスするか\n電波の良いところでお試しください";
    if (m_Result == WWW_RESULT::FAIL) return std::string("サーバーに接続できませんでした") + kAdvice;
    if (m_Result == WWW_RESULT::TIMEOUT) return std::string("サーバーへの接続がタイムアウトしました") + kAdvice;
    return error_text.empty() ? m_ErrorText : error_text;
}

// The app's error code is looked at before a retry is offered: in the cases below, asking again
// isn't an option and call_yes is dropped. Only the remaining troubles get the box with two
// choices.
void SysNet::OpenRetryDialog(Action call_yes, Action call_no, const std::string& error_text) {
    // There is something to call in any case, so the second button needs no check, unlike
    // call_yes, which may be empty.
    const Action second = call_no ? call_no : Restart;
    SetBusy(true);
    switch (m_AppErrorCode) {
        case APP_ERROR_CODE::MAINTENANCE:
            return OpenMaintenanceDialog(error_text);
        case APP_ERROR_CODE::OLD_APP_VERSION:
            return OpenOldVersionDialog(error_text);
        case APP_ERROR_CODE::BAD_VALIDATION:
            return OpenErrorDialog(second, error_text);
        case APP_ERROR_CODE::BAD_CONDITION:
            // The same as above, but with an empty title in place of the default one.
            return OpenErrorDialog(second, error_text, "");
        case APP_ERROR_CODE::SESSION_ERROR:
            // Without a session there is nothing to go back to: the caller's own action and text
            // are passed over for a restart.
            return OpenErrorDialog(Restart, "セッションが切断されました\nゲームを再起動します", "接続エラー", "再起動");
        default:
            break;
    }
    const std::string body = troubleText(error_text);
    OpenBox({DIALOG_BUTTON_TYPE::YES_NO, "エラー", body.empty() ? "接続エラー" : body,
             [this, call_yes] {
                 // Busy ends before the action runs, because the action may send a request and set
                 // it again; the other way round would wipe that out.
                 SetBusy(false);
                 if (call_yes) call_yes();
             },
             [this, second] {
                 SetBusy(false);
                 second();
             },
             "リトライ", call_no ? "キャンセル" : kBackToTitle});
}

// Callers may come here without the retry dialog, so the two codes that have boxes of their own
// are sorted out here again.
void SysNet::OpenErrorDialog(Action call_close, const std::string& error_text, const std::string& title,
                             const std::string& button_text) {
    SetBusy(true);
    if (m_AppErrorCode == APP_ERROR_CODE::OLD_APP_VERSION) return OpenOldVersionDialog(error_text);
    if (m_AppErrorCode == APP_ERROR_CODE::MAINTENANCE) return OpenMaintenanceDialog(error_text);
    OpenBox({DIALOG_BUTTON_TYPE::OK_ONLY,
             title,
             troubleText(error_text),
             [this, call_close] {
                 SetBusy(false);
                 if (call_close) call_close();
             },
             {},
             button_text});
}

// The extra text goes on a line of its own below the fixed sentence, and either answer restarts.
void SysNet::OpenMaintenanceDialog(const std::string& error_text) {
    const std::string& more = error_text.empty() ? m_ErrorText : error_text;
    OpenBox({DIALOG_BUTTON_TYPE::OK_ONLY, "メンテナンス中",
             "現在メンテナンスを行なっております" + (more.empty() ? "" : "\n" + more), Restart, Restart, kBackToTitle,
             "終了"});
}

// The box opens itself again after the shop page has been opened, so the player can't play on by
// coming back. The text isn't shown; it is only handed on to the next box.
void SysNet::OpenOldVersionDialog(const std::string& error_text) {
    OpenBox({DIALOG_BUTTON_TYPE::OK_ONLY,
             "アプリが更新されました",
             "新しいバージョンに更新してください",
             [this, error_text] {
                 Device::OpenPage(Settings::Get().StorePage(ServerUrl));
                 OpenOldVersionDialog(error_text);
             },
             {},
             "GooglePlay"});
}

void SysNet::OpenOldResourceVersionDialog() {
    OpenBox(
        {DIALOG_BUTTON_TYPE::OK_ONLY, "更新", "データが更新されました\nタイトルに戻ります", Restart, {}, kBackToTitle});
}

// The last value is the depth: 0 puts this box at the usual place, while the others here keep the
// default above everything.
void SysNet::OpenChangeDateDialog() {
    OpenBox({DIALOG_BUTTON_TYPE::OK_ONLY, "日付変更の更新を行います",
             "日付が変わりました\nタイトルに戻ります\n※AM5:00に更新します", Restart, Restart, kBackToTitle, "終了", 0});
}

}  // namespace zel
