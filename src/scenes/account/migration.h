// Taking an account to another device by a code with a password.
#pragma once

#include "engine/widget/values.h"
#include "ui/common/screen.h"

namespace zel {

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

}  // namespace zel
