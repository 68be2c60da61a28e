// Pop-ups that a screen keeps and shows itself. Messages to the player go through the queue in dialog_controller.h.
#pragma once

#include "engine/motion/tween.h"
#include "engine/widget/label.h"

namespace zel {

class CmnUIBaseDialog : public Component {
    COMPONENT(CmnUIBaseDialog, Component)
    bool IsActive = false;           // until it is closed for good
    bool m_ClosesWithScene = false;  // it must not stay open on the way to another one
    Vec3 m_CloseScale{0.6f, 0.6f, 1};
    float m_AppearDuration = 0.2f, m_CloseDuration = 0.1f;
    Ease m_AppearEase = Ease::OutBack, m_CloseEase = Ease::InOutBack;

    virtual void Open();
    virtual void Close();  // with a sound
    virtual void SilentClose();
    // With an animation.
    virtual void StartOpen();
    virtual void StartClose();

  private:
    Tween m_Tweener;
};

// Its owner looks each frame which button was clicked, and closes it.
class CmnUIYesNoDialog : public CmnUIBaseDialog {
    COMPONENT(CmnUIYesNoDialog, CmnUIBaseDialog)
    Ref<Label> Label_Title, Label_Desc;
    bool IsClickYes = false, IsClickNo = false;

    void Open() override;
    void OnClickYes();
    void OnClickNo();
};

}  // namespace zel
