/*
 * Shows that the player has to wait: fading indicators, a dark shade behind them and a mask that
 * holds touches back. The controller keeps one active loading dialog and a queue of connecting
 * dialogs, which Execute moves on step by step. When one appears or lets go, settle works out
 * shade and mask again from what is still active. Indicator counts holders, so that the loading
 * dialog closes with the last of them.
 */
#include "ui/common/loading.h"

#include "app/frame/timer.h"
#include "app/util/random.h"
#include "data/defs/params/interface.h"
#include "engine/motion/fade.h"
#include "engine/object/clock.h"
#include "engine/record/fields.h"
#include "net/connection/sys_net.h"
#include "ui/common/root.h"

namespace zel {

FIELDS(CmnUILoadingDialog, m_Panel, (m_TexObj, Optional), (m_Obj_Over, Optional), m_AppearDuration, m_AppearDelay,
       m_AppearEase, m_CloseDuration, m_CloseEase)
FIELDS(CmnUIConnectingDialog)
FIELDS(CmnLoadingDialogController, (m_ConnectDialog, Optional), m_LoadingDialog, (m_SceneLoadingDialog, Optional),
       m_Tex_SubFade_Black, m_EventMaskObj)

void CmnUILoadingDialog::fade(float alpha, float duration, float delay, Ease ease) {
    std::exchange(m_Tweener, Tween()).Kill();
    m_Tweener = FadeTo(m_Panel, alpha, duration);
    m_Tweener.SetEase(ease).Delay(delay);
}

void CmnUILoadingDialog::StartOpen() {
    m_IsOpened = true;
    Host().SetActive(true);
    if (m_Obj_Over) m_Obj_Over->SetActive(false);
    m_Panel->alpha = 0;
    const auto& params = Params::UICmn();
    if (m_TexObj && Sys::Net() && params && !params->SceneLoadingTextures.empty())
        Sys::Net()->GetAssetBundleTexture_Loading(UniUtil::GetRandom(params->SceneLoadingTextures),
                                                  Bound(this, [this](const Ptr<Texture>& texture) {
                                                      if (!texture) return;
                                                      m_TexObj->texture = texture;
                                                      if (m_Obj_Over) m_Obj_Over->SetActive(true);
                                                  }));
    fade(1, m_AppearDuration, m_AppearDelay, m_AppearEase);
}

void CmnUILoadingDialog::StartClose() {
    // m_Rno goes from 0 (not closing) to 1 (fading out) to 2 (has let go), so a second StartClose
    // changes nothing.
    if (m_Rno != 0) return;
    m_Rno = 1;
    // The dialog lets go of the screen before it is fully gone: with a fade of 0.2 s, after 0.12
    // s.
    m_Timer = m_CloseDuration * 0.6f;
    fade(0, m_CloseDuration, 0, m_CloseEase);
    m_Tweener.OnComplete([this] {
        m_IsClosed = true;
        // Does nothing if OnFrame was first; otherwise the callback has to run before closed()
        // destroys the host.
        release();
        closed();
    });
}

void CmnUILoadingDialog::closed() { Host().Destroy(); }

void CmnUILoadingDialog::release() {
    if (m_Rno != 1) return;
    m_Rno = 2;
    if (const auto call = std::exchange(DestroyCallback, nullptr)) call();
}
void CmnUILoadingDialog::OnFrame() {
    if (m_Rno == 1 && NimbrelUtil::CheckSubTime(m_Timer)) release();
}

// ---------------------------------------------------------------------------------------------------------------------

Ref<CmnUILoadingDialog> CmnLoadingDialogController::open(Ref<CmnUILoadingDialog> original, bool useSubFade) {
    if (m_ActiveLoadingDialog || !original) return {};
    const Ref<CmnUILoadingDialog> dialog = Instantiate(original, &Host());
    m_ActiveLoadingDialog = dialog;
    dialog->IsUseSubFade = useSubFade;
    dialog->DestroyCallback = Bound(this, [this] {
        // The slot is emptied first, since open refuses while it is taken.
        m_ActiveLoadingDialog = nullptr;
        if (m_Holders > 0)
            OpenLD(true);  // somebody began to wait while it was closing
        else
            settle();
    });
    // settle comes first: for a new wait it resets m_Since, which waited() reads below. A delay of
    // 0.5 s after 0.2 s of waiting becomes 0.3 s.
    settle();
    if (m_Tex_SubFade_Black->Alpha() > 0)
        dialog->m_AppearDelay /= 2;  // a screen that is dark already needs it sooner
    else
        dialog->m_AppearDelay = std::max(dialog->m_AppearDelay - waited(), 0.f);
    dialog->StartOpen();
    return dialog;
}
void CmnLoadingDialogController::CloseLD() {
    if (!m_ActiveLoadingDialog || m_IsSceneOnItsWay) return;
    m_ActiveLoadingDialog->StartClose();
    // What hasn't become dark by now stays light.
    if (!m_ActiveConnectDialog && m_Tex_SubFade_Black->Alpha() <= 0) SetSubFade(false, 0);
}

Ref<CmnUILoadingDialog> CmnLoadingDialogController::OpenSceneLD(bool useSubFade) {
    if (std::exchange(m_IsSceneOnItsWay, true)) return {};
    if (const Ref<CmnUILoadingDialog> other = std::exchange(m_ActiveLoadingDialog, nullptr)) {
        // The old dialog still fades out by itself, but its callback would empty the slot that the
        // scene's dialog is about to take.
        other->DestroyCallback = nullptr;
        other->StartClose();
    }
    return open(m_SceneLoadingDialog, useSubFade);
}
void CmnLoadingDialogController::CloseSceneLD() {
    // The flag has to fall before CloseLD, which returns while it is set.
    if (std::exchange(m_IsSceneOnItsWay, false)) CloseLD();
}

Ref<CmnUIConnectingDialog> CmnLoadingDialogController::OpenCD(bool useSubFade) {
    const Ref<CmnUIConnectingDialog> dialog = Instantiate(m_ConnectDialog, &Host());
    dialog->IsUseSubFade = useSubFade;
    m_ConnectDialogList.push_back(dialog);
    return dialog;
}
void CmnLoadingDialogController::CloseCD() {
    const auto wanted = std::ranges::find_if(m_ConnectDialogList, [](const auto& each) { return !each->IsClosing(); });
    if (wanted == m_ConnectDialogList.end()) return;
    // One on show stays in the list until its fade is over and Execute removes it; one that never
    // opened can go right away.
    if ((*wanted)->IsOpened()) return (*wanted)->StartClose();
    (*wanted)->Host().Destroy();
    m_ConnectDialogList.erase(wanted);
}

// Each call takes one step at most, and for the head of the list alone: open it, or remove it when
// it has closed. The next one opens on a later call.
void CmnLoadingDialogController::Execute() {
    if (m_ConnectDialogList.empty()) return;
    const Ref<CmnUIConnectingDialog> head = m_ConnectDialogList.front();
    if (!head->IsOpened()) {
        m_ActiveConnectDialog = head;
        head->StartOpen();
    } else if (head->IsClosed()) {
        m_ConnectDialogList.erase(m_ConnectDialogList.begin());
        m_ActiveConnectDialog = nullptr;
        head->Host().Destroy();
    } else {
        return;
    }
    settle();
}

void CmnLoadingDialogController::settle() {
    const bool dims = (m_ActiveLoadingDialog && m_ActiveLoadingDialog->IsUseSubFade) ||
                      (m_ActiveConnectDialog && m_ActiveConnectDialog->IsUseSubFade);
    // Most answers are there before it would be dark. A picture stands in the dark at once.
    const bool has_picture = m_ActiveLoadingDialog && m_ActiveLoadingDialog->m_TexObj;
    // Only a wait that starts with the mask off sets the time anew, so waits in a row count as
    // one. This must stay ahead of SetEventMask, which changes what it tests.
    if (!m_EventMaskObj->ActiveSelf()) m_Since = Clock::Real();
    SetSubFade(dims, has_picture ? 0 : std::max(0.6f - waited(), 0.f));
    SetEventMask(IsOpen());
}
float CmnLoadingDialogController::waited() const { return static_cast<float>(Clock::Real() - m_Since); }

void CmnLoadingDialogController::SetSubFade(bool flag, float delay) {
    const Ref<Widget> shade = m_Tex_SubFade_Black;
    if (!flag && !shade->Host().ActiveSelf()) return;
    if (flag && !shade->Host().ActiveSelf()) shade->SetAlpha(0);
    shade->Host().SetActive(true);
    std::exchange(m_Tweener, Tween()).Kill();
    m_Tweener = FadeTo(shade, flag ? 0.85f : 0.f, 0.1f);
    // The delay is for a shade that is still fully light; one that is partly dark goes on
    // darkening at once.
    if (flag && shade->Alpha() <= 0) m_Tweener.Delay(delay);
    if (!flag) m_Tweener.OnComplete([shade] { shade->Host().SetActive(false); });
}

Indicator::Indicator(bool shown) {
    if (!shown) return;
    m_Shown = Sys::CmnUI()->CmnLoadDialog();
    // With two indicators alive the count goes 2, 1, 0, and only the last to go closes the dialog.
    // OpenLD does nothing for the second.
    ++m_Shown->m_Holders;
    m_Shown->OpenLD(true);
}
Indicator::~Indicator() {
    if (m_Shown && --m_Shown->m_Holders == 0) m_Shown->CloseLD();
}

}  // namespace zel
