/*
 * Holds two separate queues, one for boxes and one for messages, which Execute moves on with each
 * call. The first in a queue is opened, and once it reports that it has closed it is destroyed and
 * the next one follows. In between, a dialog runs its own closing in OnFrame, started by
 * setCloseWait after a button press or a tap. As the queues don't wait for each other, a box and a
 * message can be on screen together.
 */
#include "ui/common/dialog_controller.h"

#include "app/frame/timer.h"
#include "app/services/sound.h"
#include "app/services/sound_player.h"
#include "app/util/objects.h"
#include "data/defs/enums/dialog.h"
#include "data/defs/names/se_name.h"
#include "engine/base/log.h"
#include "engine/motion/fade.h"
#include "engine/record/fields.h"

namespace zel {

FIELDS(QueuedDialog, m_Panel, m_RootObj, (m_EventMaskObj, Optional), (m_Tex_SubFade_Black, Optional), m_Label_Body,
       m_CloseScale, m_DestroyWaitTime, m_AppearDuration, m_AppearEase, m_CloseDuration, m_CloseEase)
FIELDS(CmnUIDialog, m_Label_Title, (m_Sprite_Title, Optional), m_ButtonsObj, m_Sprite_ButtonYes, m_Sprite_ButtonNo,
       m_Sprite_ButtonOK, m_Label_ButtonYes, m_Label_ButtonNo, m_Label_ButtonOK, OnClickButtonOK, OnClickButtonYes,
       OnClickButtonNo)
FIELDS(CmnUIMessage)
FIELDS(CmnDialogController, m_Dialog, m_Message, OnClickCloseDialog)

void QueuedDialog::OnCreate() { m_RootObj->SetScale(0); }

// proceed opens a dialog only while IsOpend is false, so an override has to call this one or it
// would be opened again with each Execute.
void QueuedDialog::StartOpen() {
    m_IsOpened = true;
    Host().SetActive(true);
    Tween::Scale(m_RootObj, {1, 1, 1}, m_AppearDuration).SetEase(m_AppearEase);
}

void QueuedDialog::StartClose() {
    m_Label_Body->Host().SetActive(false);
    // The end of this tween, not the steps in OnFrame, lets proceed destroy the dialog.
    Tween::Scale(m_RootObj, m_CloseScale, m_CloseDuration).SetEase(m_CloseEase).OnComplete(Bound(this, [this] {
        m_IsPreClosed = true;
    }));
    FadeTo(m_Panel, 0, m_CloseDuration).SetEase(m_CloseEase);
}

void QueuedDialog::SetSubFade(bool flag) {
    if (!IsUseSubFade || !m_Tex_SubFade_Black) return;
    const Ref<Widget> shade = m_Tex_SubFade_Black;
    shade->Host().SetActive(flag);
    if (!flag) return;
    // The shade's own alpha is the target: one set to 0.6 starts at 0 and fades to 0.6. Calling
    // this again during the fade would take the alpha reached so far as the full one.
    const float full = std::exchange(shade->color.a, 0.f);
    FadeTo(shade, full, 0.15f);
}
void QueuedDialog::SetEventMask(bool flag) {
    if (m_EventMaskObj) m_EventMaskObj->SetActive(flag);
}

void QueuedDialog::setCloseWait() {
    // m_Rno is 0 until the closing is asked for, 1 during the pause after it, 2 while shrinking
    // and 3 at the end. Later calls are ignored, so further taps don't restart the pause.
    if (m_Rno != 0) return;
    m_Rno = 1;
    m_Timer = m_DestroyWaitTime;
    // Cleared before it runs, so it can't run twice.
    if (const Action end = std::exchange(EndCallback, nullptr)) end();
}

void QueuedDialog::OnFrame() {
    if (m_Rno == 1 && NimbrelUtil::CheckSubTime(m_Timer)) {
        m_Rno = 2;
        // The dimming goes before the box has quite shrunk: with the default 0.15 for closing,
        // after 0.09.
        m_Timer = m_CloseDuration * 0.6f;
        StartClose();
    } else if (m_Rno == 2 && NimbrelUtil::CheckSubTime(m_Timer)) {
        m_Rno = 3;
        SetSubFade(false);
        if (const Action destroyed = std::exchange(DestroyCallback, nullptr)) destroyed();
    }
}

// ---------------------------------------------------------------------------------------------------------------------

void CmnUIDialog::StartOpen() {
    // Every type other than YES_NO gets the single OK button.
    const bool question = ButtonType == DIALOG_BUTTON_TYPE::YES_NO;
    m_Sprite_ButtonYes->Host().SetActive(question);
    m_Sprite_ButtonNo->Host().SetActive(question);
    m_Sprite_ButtonOK->Host().SetActive(!question);
    QueuedDialog::StartOpen();
}
void CmnUIDialog::StartClose() {
    // Title and buttons vanish at once, as the body does in the base class, so that only the empty
    // frame shrinks.
    if (m_Sprite_Title) m_Sprite_Title->Host().SetActive(false);
    m_ButtonsObj->SetActive(false);
    QueuedDialog::StartClose();
}

void CmnUIDialog::answer(DIALOG_BUTTON_RESULT result) {
    // One press, one answer.
    if (ButtonResult != DIALOG_BUTTON_RESULT::NONE) return;
    // Set before anything else runs, since this is what turns away a second press. OK answers YES
    // and thus runs BtnCallback_Yes.
    ButtonResult = result;
    for (const Ref<TouchArea>& area : m_ButtonsObj->GetAllBelow<TouchArea>(true)) area->SetEnabled(false);
    const bool yes = result == DIALOG_BUTTON_RESULT::YES;
    // EndCallback runs within this call, so the closing sound starts just before that of the
    // answer, unless the box has OwnSounds.
    setCloseWait();
    const Sounds sounds = OwnSounds.value_or(Sounds{SE_NAME::LAB_002_SELECT_SMALL, SE_NAME::LAB_004_CANCEL});
    Sys::Sound()->PlaySE(yes ? sounds.yes : sounds.no);
    // Last: it may clear all dialogs, this one included.
    if (const Action call = yes ? BtnCallback_Yes : BtnCallback_No) call();
}

// No tween here: the message is hidden and ready to be destroyed at once.
void CmnUIMessage::StartClose() {
    m_Label_Body->Host().SetActive(false);
    m_RootObj->SetScale(m_CloseScale);
    m_Panel->alpha = 0;
    m_IsPreClosed = true;
}

// ---------------------------------------------------------------------------------------------------------------------

Ref<CmnUIDialog> CmnDialogController::Open(DIALOG_BUTTON_TYPE buttonType, bool useSubFade, const std::string& title,
                                           const std::string& body, Action yesCallback, Action noCallback,
                                           const std::string& yesText, const std::string& noText) {
    // The box is only queued here and opens in a later Execute, which leaves the caller time to
    // change it.
    const Ref<CmnUIDialog> box = Open(m_Dialog, useSubFade);
    box->ButtonType = buttonType;
    box->m_Label_Title->text = title;
    if (title.empty())
        (box->m_Sprite_Title ? box->m_Sprite_Title->Host() : box->m_Label_Title->Host()).SetActive(false);
    box->m_Label_Body->text = body;
    box->BtnCallback_Yes = std::move(yesCallback);
    box->BtnCallback_No = std::move(noCallback);
    // The caption goes to both buttons, as only one of the two will be shown.
    if (!yesText.empty()) box->m_Label_ButtonYes->text = box->m_Label_ButtonOK->text = yesText;
    if (!noText.empty()) box->m_Label_ButtonNo->text = noText;
    // OwnSounds is looked at when the box closes, so it may still be set after Open has returned.
    box->EndCallback = Bound(this, [this, box] {
        if (!box->OwnSounds) onCloseCallBack();
    });
    return box;
}

Ref<CmnUIMessage> CmnDialogController::OpenMessage(const std::string& body, bool useSubFade, bool callSound) {
    const Ref<CmnUIMessage> message = Instantiate(m_Message, &Host());
    message->IsUseSubFade = useSubFade;
    message->m_Label_Body->text = body;
    message->EndCallback = Bound(this, [this] { onCloseCallBack(); });
    m_Messages.queue.push_back(message);
    // Heard when the message is queued, even if others are still to be shown before it.
    if (callSound) Sys::Sound()->PlaySE(SE_NAME::LAB_009_INFORMATION);
    return message;
}

void CmnDialogController::onCloseCallBack() { Sys::Sound()->PlaySE(SE_NAME::LAB_005_CLOSE); }

void CmnDialogController::OnClickCloseDialog() {
    if (m_Messages.shown) m_Messages.shown->setCloseWait();
}

void CmnDialogController::Execute() {
    proceed(m_Boxes);
    proceed(m_Messages);
}

void CmnDialogController::proceed(Line& line) {
    // Dialogs destroyed elsewhere leave empty references, which must go before the first entry is
    // used.
    std::erase_if(line.queue, [](const Ref<QueuedDialog>& dialog) { return !dialog; });
    // Only an empty queue resets open, so IsOpen stays true from one dialog to the next.
    if (line.queue.empty()) {
        line.shown = nullptr;
        line.open = false;
        return;
    }
    const Ref<QueuedDialog> head = line.queue.front();
    if (!head->IsOpend()) {
        line.shown = head;
        line.open = true;
        head->SetSubFade(true);
        head->SetEventMask(true);
        head->StartOpen();
        return;
    }
    // Still being read, or still closing.
    if (!head->IsPreClosed()) return;
    line.queue.erase(line.queue.begin());
    head->Host().Destroy();
    return proceed(line);  // the next one at once: the screen can't be touched in between
}

void CmnDialogController::ClearAllDialog() {
    for (Line* line : {&m_Boxes, &m_Messages}) {
        // Dialogs are destroyed without setCloseWait or answer, so their callbacks don't run.
        // Those with OutlivesScene stay in their order.
        std::erase_if(line->queue, [](const Ref<QueuedDialog>& dialog) {
            if (dialog && dialog->OutlivesScene) return false;
            if (dialog) dialog->Host().Destroy();
            return true;
        });
        // If a shown box goes and an unopened one stays, the line counts as closed until the next
        // Execute opens that one.
        if (line->queue.empty() || !line->queue.front()->IsOpend()) line->shown = nullptr, line->open = false;
    }
    // Pop-ups are only hidden, without a sound, so that Shared can hand them out again.
    for (const Ref<CmnUIBaseDialog>& popUp : Host().GetAllBelow<CmnUIBaseDialog>(true))
        if (popUp->m_ClosesWithScene && popUp->IsActive) popUp->SilentClose();
}

Ref<SceneObject> CmnDialogController::Shared(const std::string& name) {
    // The name is the key: SetName below gives it to the new copy, so the next request finds that
    // one instead of loading another.
    for (const Ref<SceneObject>& known : Host().Children())
        if (known->Name() == name) return known;
    const Ref<SceneObject> dialog = Load("Prefab/UI/Dialog/" + name);
    dialog->SetName(name);
    return dialog;
}

// Makes a new copy with each call and throws if the template doesn't exist.
Ref<SceneObject> CmnDialogController::Load(const std::string& path) {
    const Ref<SceneObject> dialog = FindTemplate(path);
    if (!dialog) throw Error("there is no dialog " + path);
    const Ref<SceneObject> copy = Instantiate(dialog, &Host());
    NimbrelUtil::ResetTrans(*copy);
    return copy;
}

}  // namespace zel
