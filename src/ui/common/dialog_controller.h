// The one place through which the game tells the player something: boxes and messages queue up and show one by one.
//
//   Sys::CmnUI()->CmnDialog()->Open(DIALOG_BUTTON_TYPE::YES_NO, true, "確認", "出発しますか？", [this] { Go(); });
#pragma once

#include "data/defs/enums/dialog.h"
#include "engine/object/template.h"
#include "engine/widget/sprite.h"
#include "engine/widget/touch.h"
#include "ui/common/dialogs.h"

namespace zel {

enum class SE_NAME : int;

// What waits in a queue: opens when it is first, and tells when it may go.
class QueuedDialog : public Component {
    COMPONENT(QueuedDialog, Component)
    using Action = std::function<void()>;
    Ref<Panel> m_Panel;
    Ref<SceneObject> m_RootObj, m_EventMaskObj;
    Ref<Widget> m_Tex_SubFade_Black;
    Ref<Label> m_Label_Body;
    Vec3 m_CloseScale{0.8f, 0.8f, 1};
    float m_DestroyWaitTime = 0.1f;  // between the press and the closing
    float m_AppearDuration = 0.2f, m_CloseDuration = 0.15f;
    Ease m_AppearEase = Ease::OutBack, m_CloseEase = Ease::InQuad;

    virtual void StartOpen();
    virtual void StartClose();
    virtual void OpenSetting() {}
    virtual void SetSubFade(bool flag);
    void SetEventMask(bool flag);
    void setCloseWait();
    bool IsOpend() const { return m_IsOpened; }
    bool IsPreClosed() const { return m_IsPreClosed; }  // closed, and ready to be destroyed

    bool IsUseSubFade = false, OutlivesScene = false;
    Action EndCallback, DestroyCallback;  // when it begins to close, and when its dimming goes

  protected:
    void OnCreate() override;
    void OnFrame() override;
    void OnDestroy() override { EndCallback = DestroyCallback = nullptr; }

    bool m_IsPreClosed = false;

  private:
    int m_Rno = 0;
    bool m_IsOpened = false;
    float m_Timer = 0;
};

class CmnUIDialog : public QueuedDialog {
    COMPONENT(CmnUIDialog, QueuedDialog)
    Ref<Label> m_Label_Title;
    Ref<Sprite> m_Sprite_Title;
    Ref<SceneObject> m_ButtonsObj;
    Ref<Sprite> m_Sprite_ButtonYes, m_Sprite_ButtonNo, m_Sprite_ButtonOK;
    Ref<Label> m_Label_ButtonYes, m_Label_ButtonNo, m_Label_ButtonOK;

    DIALOG_BUTTON_TYPE ButtonType{};
    DIALOG_BUTTON_RESULT ButtonResult = DIALOG_BUTTON_RESULT::NONE;
    Action BtnCallback_Yes, BtnCallback_No;
    struct Sounds {
        SE_NAME yes, no;
    };
    std::optional<Sounds> OwnSounds;  // which stand alone; the usual ones come with that of the closing

    void StartOpen() override;
    void StartClose() override;
    void OnClickButtonOK() { answer(DIALOG_BUTTON_RESULT::YES); }
    void OnClickButtonYes() { answer(DIALOG_BUTTON_RESULT::YES); }
    void OnClickButtonNo() { answer(DIALOG_BUTTON_RESULT::NO); }

  private:
    void answer(DIALOG_BUTTON_RESULT result);
};

// Without buttons: a tap closes it.
class CmnUIMessage : public QueuedDialog {
    COMPONENT(CmnUIMessage, QueuedDialog)
    void StartClose() override;
};

class CmnDialogController : public Component {
    COMPONENT(CmnDialogController, Component)
    using Action = std::function<void()>;
    Ref<CmnUIDialog> m_Dialog;    // copied for each box
    Ref<CmnUIMessage> m_Message;  // … and each message

    // An empty title leaves none; empty captions stay as the template has them. It may be changed until it opens.
    Ref<CmnUIDialog> Open(DIALOG_BUTTON_TYPE buttonType, bool useSubFade, const std::string& title,
                          const std::string& body, Action yesCallback = {}, Action noCallback = {},
                          const std::string& yesText = "", const std::string& noText = "");
    // A box of another make.
    template <class T>
    Ref<T> Open(Ref<T> dialog, bool useSubFade, Ref<SceneObject> parent = {}) {
        const Ref<T> copy = Instantiate(dialog, parent ? parent : Ref<SceneObject>(&Host()));
        copy->IsUseSubFade = useSubFade;
        copy->OpenSetting();
        m_Boxes.queue.push_back(copy);
        return copy;
    }
    Ref<CmnUIMessage> OpenMessage(const std::string& body, bool useSubFade, bool callSound = false);
    void OnClickCloseDialog();

    void Execute();
    void ClearAllDialog();  // no callback runs; pop-ups that belong to their scene close, too

    bool IsOpen() const { return m_Boxes.open || m_Messages.open; }  // also between two of them

    // The shared dialog of that class, from the template "Prefab/UI/Dialog/" and its name when it is first needed.
    template <class T>
    Ref<T> Shared() {
        return Shared(T::StaticType().name)->template Get<T>();
    }
    Ref<SceneObject> Shared(const std::string& name);
    Ref<SceneObject> Load(const std::string& path);

  private:
    struct Line {
        std::vector<Ref<QueuedDialog>> queue;
        Ref<QueuedDialog> shown;
        bool open = false;  // until its last one is gone
    };
    void proceed(Line& line);
    void onCloseCallBack();

    Line m_Boxes, m_Messages;
};

}  // namespace zel
