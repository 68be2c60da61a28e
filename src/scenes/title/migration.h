// Taking an account to another device. Outside sign-in services have no place on a desktop; a code with a password does
// the same.
#pragma once

#include "engine/widget/values.h"
#include "ui/common/dialogs.h"
#include "ui/common/screen.h"

namespace zel {

class TitleUISocialMigrationDialog : public CmnUIBaseDialog {
    COMPONENT(TitleUISocialMigrationDialog, CmnUIBaseDialog)
    bool IsClickMigrationCodeInput = false;

    void Open() override;
    void OnClickButtonMigrationCodeInput();
    void OnClickClose() { Close(); }
};

// Gives a code for the password that the player chooses.
class MigrationUIWindow : public UIController {
    COMPONENT(MigrationUIWindow, UIController)
    Ref<SceneObject> _Root_Migration, _Obj_Result_Dialog;
    Ref<Label> _Label_Code;
    Ref<InputField> _Input_Password;
    bool IsActive = false;

    void Open() { show(true); }
    void Close() { show(false); }
    void OnClickFin() { procSend(); }
    void OnClickResultClose();
    virtual void OnClickButtonCopy();
    void OnClickClose();

  private:
    void show(bool shown);
    Routine procSend();
};

// Takes an account over with its code and password.
class MigrationInputUIWindow : public UIController {
    COMPONENT(MigrationInputUIWindow, UIController)
    Ref<SceneObject> _Root_Migration, _Obj_Result_Dialog, _Obj_Error_Dialog;
    Ref<InputField> _Input_Serial, _Input_Password;
    bool IsActive = false, IsChangedUser = false;

    void Open();
    void Close();
    void OnClickSend() { procSend(); }
    void OnClickResultClose();
    void OnClickErrorClose();
    void OnClickClose();

  private:
    Routine procSend();
};

// The window that links an account; here it leads to the code.
class SocialLoginManager : public Component {
    COMPONENT(SocialLoginManager, Component)
    Ref<MigrationUIWindow> m_MigrationUI;
    void Open();
    bool IsActive() const { return m_MigrationUI->IsActive; }
};

}  // namespace zel
