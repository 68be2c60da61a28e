/*
 * Shows and hides pop-ups in two ways: Open, SilentClose and Close switch them directly, with a
 * short fade on opening, while StartOpen and StartClose scale them with a tween. Both ways share
 * m_Tweener and IsActive, and each first kills the tween that may still run.
 */
#include "ui/common/dialogs.h"

#include "app/services/sound.h"
#include "app/services/sound_player.h"
#include "data/defs/names/se_name.h"
#include "engine/motion/fade.h"
#include "engine/record/fields.h"

namespace zel {

FIELDS(CmnUIBaseDialog, m_ClosesWithScene, m_CloseScale, m_AppearDuration, m_AppearEase, m_CloseDuration, m_CloseEase)
FIELDS(CmnUIYesNoDialog, Label_Title, Label_Desc, OnClickYes, OnClickNo)

void CmnUIBaseDialog::Open() {
    IsActive = true;
    // A closing tween left running would hide the pop-up again when it completes.
    std::exchange(m_Tweener, Tween()).Kill();
    Host().SetScale(1);
    Host().SetActive(true);
    const Ref<Panel> panel = Get<Panel>();
    if (!panel) return;
    panel->alpha = 0;
    FadeTo(panel, 1, 0.12f);
}
void CmnUIBaseDialog::SilentClose() {
    IsActive = false;
    std::exchange(m_Tweener, Tween()).Kill();
    Host().SetActive(false);
}
void CmnUIBaseDialog::Close() {
    SilentClose();
    Sys::Sound()->PlaySE(SE_NAME::LAB_005_CLOSE);
}

void CmnUIBaseDialog::StartOpen() {
    IsActive = true;
    Host().SetActive(true);
    Host().SetScale(0.1f);
    std::exchange(m_Tweener, Tween()).Kill();
    m_Tweener = Tween::Scale(&Host(), {1, 1, 1}, m_AppearDuration);
    m_Tweener.SetEase(m_AppearEase);
}
void CmnUIBaseDialog::StartClose() {
    std::exchange(m_Tweener, Tween()).Kill();
    m_Tweener = Tween::Scale(&Host(), m_CloseScale, m_CloseDuration);
    // IsActive stays true until the shrinking is over.
    m_Tweener.SetEase(m_CloseEase).OnComplete(Bound(this, [this] {
        Host().SetActive(false);
        IsActive = false;
    }));
}

void CmnUIYesNoDialog::Open() {
    StartOpen();
    // Clicks only set these flags and don't close the dialog, so each opening must clear the last
    // answer.
    IsClickYes = IsClickNo = false;
}
void CmnUIYesNoDialog::OnClickYes() {
    IsClickYes = true;
    Sys::Sound()->PlaySE(SE_NAME::LAB_002_SELECT_SMALL);
}
void CmnUIYesNoDialog::OnClickNo() {
    IsClickNo = true;
    Sys::Sound()->PlaySE(SE_NAME::LAB_004_CANCEL);
}

}  // namespace zel
