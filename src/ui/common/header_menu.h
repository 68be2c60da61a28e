// The header of the home screens: what the player has, the buttons beneath, and what outlives a scene with it.
#pragma once

#include "engine/widget/touch.h"
#include "ui/common/dialog_controller.h"
#include "ui/common/resource_headers.h"

namespace zel {

// What of it is there. Who needs its place gives it back as it was.
struct HeaderParts {
    bool points = false, purse = false, more = false, item = false;  // more: the purse's ways to the shop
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
    std::string _WishForShop;  // the shelf that was asked for
    void OnClickShop();
    Routine OnClickGold() { return openShelf("gold shelf"); }
    Routine OnClickGem() { return openShelf("gem shelf"); }
    void OnClickApHeal() { heal("CmnUIApHealDialog"); }
    void OnClickBpHeal() { heal("CmnUIBpHealDialog"); }
    void OnClickStream();

    HeaderParts Parts() const;
    void Show(const HeaderParts& parts);

    // The row of buttons slides in from the right.
    void StartOpenUnder();
    void StartHideUnder();
    void SetEnableButtonCollider(bool flag);
    void SetAnimShopButton(bool animate, bool exclamation);
    void StartOpenSNS();
    void SetDispWeeklyRankingDiffDate();  // "あと3日"
    static std::string WeeklyRankingDiffText(DateTime now);
    bool IsActiveUnderMenu() const { return m_HasUnder; }  // no longer once it leaves

  private:
    static void click(bool& flag);
    Routine openShelf(std::string shelf);
    void heal(const char* dialog);
    void slide(Ref<SceneObject> root, Tween& tween, Vec3 from, Vec3 to, float duration, Ease ease, bool hides);
    bool m_HasUnder = false;
    Tween _tweener_under, _tweener_sns;
};

}  // namespace zel
