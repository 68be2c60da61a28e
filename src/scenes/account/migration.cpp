/*
 * Runs two windows: one has the server issue a code for a password, the other sends a code and
 * password and takes the account over. In both, a click starts procSend, which sends one request
 * through Ask and goes on only if it was answered. The outcome then shows in a dialog on top of
 * the window. IsActive tells whoever opened a window when it is done.
 */
#include "scenes/account/migration.h"

#include "app/services/local_storage.h"
#include "app/services/sound.h"
#include "app/services/sound_player.h"
#include "data/defs/enums/connection.h"
#include "data/defs/enums/dialog.h"
#include "data/defs/names/se_name.h"
#include "data/player/user_setting.h"
#include "engine/device/device.h"
#include "engine/record/fields.h"
#include "net/connection/sys_net.h"
#include "net/messages/account.h"
#include "ui/common/ask.h"
#include "ui/common/root.h"

namespace zel {

FIELDS(MigrationUIWindow, _Root_Migration, _Obj_Result_Dialog, _Label_Code, _Input_Password, OnClickFin,
       OnClickResultClose, OnClickButtonCopy, OnClickClose)
FIELDS(MigrationInputUIWindow, _Root_Migration, _Obj_Result_Dialog, _Obj_Error_Dialog, _Input_Serial, _Input_Password,
       OnClickSend, OnClickResultClose, OnClickErrorClose, OnClickClose)

static void Sound(SE_NAME name) { Sys::Sound()->PlaySE(name); }

void MigrationUIWindow::show(bool shown) {
    IsActive = shown;
    _Root_Migration->SetActive(shown);
    // Hidden on opening as well as on closing, so a code from an earlier round is not shown again.
    _Obj_Result_Dialog->SetActive(false);
}
Routine MigrationUIWindow::procSend() {
    Sound(SE_NAME::LAB_002_SELECT_SMALL);
    const auto asked = std::make_shared<Asked>();
    asked->failsAtOnce = true;
    // The answer must read as this chunk to count as answered, which is why the parse below is
    // used without a test.
    asked->sound = Reads<JsonResChunkMigrationCreate>;
    co_await Ask(
        *this, [this] { return Sys::Net()->CreateGameRequest(JsonReqMigrationCreate(_Input_Password->value)); }, asked);
    // The window stays open behind the message, so the player can try again with the same
    // password.
    if (!asked->answered) {
        std::string why = Sys::Net()->ErrorText();
        if (why.empty()) why = "コードを発行できませんでした";
        Sys::CmnUI()->CmnDialog()->Open(DIALOG_BUTTON_TYPE::OK_ONLY, true, "エラー", why, {}, {}, "確認");
        co_return;
    }
    _Label_Code->text = Sys::Net()->ParseJSON<JsonResChunkMigrationCreate>()->MigrationCreateFin;
    _Obj_Result_Dialog->SetActive(true);
}
void MigrationUIWindow::OnClickResultClose() {
    Close();
    Sound(SE_NAME::LAB_005_CLOSE);
}
void MigrationUIWindow::OnClickClose() { OnClickResultClose(); }
void MigrationUIWindow::OnClickButtonCopy() {
    Device::Copy(_Label_Code->text);
    Sys::CmnUI()->CmnDialog()->OpenMessage("クリップボードにコピーしました", true, true);
    Sound(SE_NAME::LAB_002_SELECT_SMALL);
}

void MigrationInputUIWindow::Open() {
    IsActive = true;
    // Cleared here and not in Close(), so the opener can still read it after the window has gone.
    IsChangedUser = false;
    _Obj_Result_Dialog->SetActive(false);
    _Obj_Error_Dialog->SetActive(false);
    _Root_Migration->SetActive(true);
}
void MigrationInputUIWindow::Close() {
    IsActive = false;
    // Only the password is emptied; the serial stays in its field for the next opening.
    _Input_Password->SetValue("");
    for (const Ref<SceneObject>& each : {_Root_Migration, _Obj_Result_Dialog, _Obj_Error_Dialog})
        each->SetActive(false);
}
Routine MigrationInputUIWindow::procSend() {
    Sound(SE_NAME::LAB_002_SELECT_SMALL);
    const auto asked = std::make_shared<Asked>();
    asked->mayCancel = true;
    // This error counts as an answer too, so a refused code or password reaches the error dialog
    // below. The chunk may then be absent, hence the test of answer before its value.
    asked->accepted = {APP_ERROR_CODE::BAD_CONDITION};
    asked->sound = Reads<JsonResChunkMigrationInput>;
    co_await Ask(
        *this,
        [this] {
            return Sys::Net()->CreateGameRequest(JsonReqMigrationInput(_Input_Serial->value, _Input_Password->value));
        },
        asked);
    if (!asked->answered) co_return;
    const auto answer = Sys::Net()->ParseJSON<JsonResChunkMigrationInput>();
    if (asked->error != APP_ERROR_CODE::NONE || !answer || answer->MigrationInputFin != 1) {
        _Obj_Error_Dialog->SetActive(true);
        co_return;
    }
    IsChangedUser = true;
    Sys::LS()->DeleteFile("btl_save.dat");  // at once: the next start would offer the other player's battle
    // Must be followed by the save, or the next start would read the former player's settings
    // again.
    CurrentSettings().Reset();
    SaveCurrentSettings();
    _Obj_Result_Dialog->SetActive(true);
}
void MigrationInputUIWindow::OnClickResultClose() { OnClickClose(); }
// Hides only the error, leaving the window and both inputs as they are for a correction.
void MigrationInputUIWindow::OnClickErrorClose() {
    _Obj_Error_Dialog->SetActive(false);
    Sound(SE_NAME::LAB_005_CLOSE);
}
void MigrationInputUIWindow::OnClickClose() {
    Close();
    Sound(SE_NAME::LAB_005_CLOSE);
}

}  // namespace zel
