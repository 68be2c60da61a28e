// The header of the home screens: what the player has, and the buttons beneath.
#pragma once

#include "engine/record/date.h"
#include "engine/widget/touch.h"
#include "ui/common/dialog_controller.h"
#include "ui/widgets/counters.h"

namespace zel {

// Slides down into the screen and up out of it.
class HeaderPart : public Component {
    COMPONENT(HeaderPart, Component)
    float m_HideOffset = 160, m_Duration = 0.25f;

    void StartOpen() { slide(true); }
    void StartHide() { slide(false); }
    bool Active() const { return Host().ActiveSelf(); }

  protected:
    void OnCreate() override { m_Home = Host().Position(); }

  private:
    void slide(bool in);
    Vec3 m_Home;
    Tween m_Tweener;
};

class UIUserCapitalHeader : public HeaderPart {
    COMPONENT(UIUserCapitalHeader, HeaderPart)
    Ref<CmnUICounterLabel> m_Counter_Gem, m_Counter_Gold;
    Ref<Label> m_Label_Gem, m_Label_Gold;

    void SetCapital(int gem, int gold, bool animate);

  protected:
    void OnCreate() override;
};

class UIUserItemCapitalHeader : public HeaderPart {
    COMPONENT(UIUserItemCapitalHeader, HeaderPart)
};

// Points that refill, with the time to the next one.
class UIUserAPHeader : public HeaderPart {
    COMPONENT(UIUserAPHeader, HeaderPart)
    Ref<Label> m_Label_Points, m_Label_Time;
    Ref<Sprite> m_Sprite_Bar;

    void SetHealTime(DateTime healEndTime, int over, int max);

  protected:
    void OnFrame() override;

  private:
    DateTime m_HealEndTime;
    int m_Over = 0, m_Max = 0;
};
class UIUserBPHeader : public UIUserAPHeader {
    COMPONENT(UIUserBPHeader, UIUserAPHeader)
};

// Its buttons set flags, which the present scene looks at and clears.
class CmnHeaderMenu : public Component {
    COMPONENT(CmnHeaderMenu, Component)
    Ref<UIUserCapitalHeader> _CapitalUI;
    Ref<UIUserItemCapitalHeader> _ItemCapitalUI;
    Ref<UIUserAPHeader> _ApUI;
    Ref<UIUserBPHeader> _BpUI;
    Ref<Panel> _Panel_Header;
    Ref<SceneObject> _Root_UnderObj, _Root_SNSObj;
    float _HideOffset_right = 1200, _HideOffset_SNS = -200;
    Ease _UnderAppearEase = Ease::OutQuad, _SNSAppearEase = Ease::OutQuad;
    float _UnderAppearEaseDuration = 0.3f, _SNSAppearEaseDuration = 0.3f;
    List<Ref<TouchArea>> _Collider_UnderButtons;
    Ref<Label> _Label_RankingDiffTime;
    Ref<SceneObject> _BtnShopObj, _BtnShopObjAnim, _BtnShopObjExclamation;
    bool _IsClickSetting = false, _IsClickRanking = false, _IsClickShop = false;

    void ClearFlag() { _IsClickSetting = _IsClickRanking = _IsClickShop = false; }
    void OnClickSetting() { click(_IsClickSetting); }
    void OnClickWeeklyRanking() { click(_IsClickRanking); }
    void OnClickShop();
    void OnClickApHeal() { heal("CmnUIApHealDialog"); }
    void OnClickBpHeal() { heal("CmnUIBpHealDialog"); }

    // The row of buttons slides in from the right.
    void StartOpenUnder();
    void StartHideUnder();
    void HideUnder() { _Root_UnderObj->SetActive(false); }
    void SetEnableButtonCollider(bool flag);
    void SetButtonAlphaAll(float alpha);
    void SetAnimShopButton(bool animate, bool exclamation);
    void StartOpenSNS();
    void StartHideSNS();
    void SetDispWeeklyRankingDiffDate();  // "あと3日"
    static std::string WeeklyRankingDiffText(DateTime now);
    bool IsActiveAnimUnderMenu() const { return _tweener_under.IsActive(); }
    bool IsActiveUnderMenu() const { return _Root_UnderObj->ActiveSelf(); }

  private:
    static void click(bool& flag);
    void heal(const char* dialog);
    void slide(Ref<SceneObject> root, Tween& tween, Vec3 from, Vec3 to, float duration, Ease ease, bool hides);
    Tween _tweener_under, _tweener_sns;
};

}  // namespace zel
