#include "ui/common/header_menu.h"

#include "app/frame/app.h"
#include "app/services/sound.h"
#include "app/util/numbers.h"
#include "engine/record/fields.h"
#include "ui/common/root.h"

namespace zel {

FIELDS(HeaderPart, m_HideOffset, m_Duration)
FIELDS(UIUserCapitalHeader, m_Counter_Gem, m_Counter_Gold, m_Label_Gem, m_Label_Gold)
FIELDS(UIUserItemCapitalHeader)
FIELDS(UIUserAPHeader, m_Label_Points, m_Label_Time, (m_Sprite_Bar, Optional))
FIELDS(UIUserBPHeader)
FIELDS(CmnHeaderMenu, _CapitalUI, (_ItemCapitalUI, Optional), _ApUI, _BpUI, (_Panel_Header, Optional), _Root_UnderObj,
       (_Root_SNSObj, Optional), _HideOffset_right, _HideOffset_SNS, _UnderAppearEase, _SNSAppearEase,
       _UnderAppearEaseDuration, _SNSAppearEaseDuration, _Collider_UnderButtons, (_Label_RankingDiffTime, Optional),
       (_BtnShopObj, Optional), (_BtnShopObjAnim, Optional), (_BtnShopObjExclamation, Optional), OnClickSetting,
       OnClickWeeklyRanking, OnClickShop, OnClickApHeal, OnClickBpHeal)

void HeaderPart::slide(bool in) {
    std::exchange(m_Tweener, Tween()).Kill();
    const bool appears = in && !Active();
    Host().SetActive(true);  // from now on it knows its home
    const Vec3 away = m_Home + Vec3{0, m_HideOffset, 0};
    if (appears) Host().SetPosition(away);
    m_Tweener = Tween::Position(&Host(), in ? m_Home : away, m_Duration);
    m_Tweener.SetEase(Ease::OutQuad);
    if (!in) m_Tweener.OnComplete([this] { Host().SetActive(false); });
}

void UIUserCapitalHeader::OnCreate() {
    HeaderPart::OnCreate();
    for (const auto& [counter, label] :
         {std::pair(m_Counter_Gem, m_Label_Gem), std::pair(m_Counter_Gold, m_Label_Gold)})
        counter->_Callback_Update = [counter = counter, label = label] {
            label->text = UniUtil::Get3ketaFormatStr(counter->_DispValue);
        };
}
void UIUserCapitalHeader::SetCapital(int gem, int gold, bool animate) {
    for (const auto& [counter, amount] : {std::pair(m_Counter_Gem, gem), std::pair(m_Counter_Gold, gold)}) {
        if (animate) {
            counter->StartToValue(amount);
        } else {
            counter->SetValue(amount, true);
            counter->_Callback_Update();
        }
    }
}

void UIUserAPHeader::SetHealTime(DateTime healEndTime, int over, int max) {
    m_HealEndTime = healEndTime;
    m_Over = over;
    m_Max = max;
    OnFrame();
}
void UIUserAPHeader::OnFrame() {
    constexpr int kSecondsPerPoint = 1200;
    const int left = static_cast<int>(std::max(m_HealEndTime.SecondsSince(Sys::App()->GetExternalDateTime()), 0.0));
    const int points = m_Over > 0 ? m_Max + m_Over : m_Max - (left + kSecondsPerPoint - 1) / kSecondsPerPoint;
    m_Label_Points->text = UniUtil::GetValueOfMaxStr(points, m_Max);
    m_Label_Time->text = left > 0 ? NimbrelUtil::GetRemainTimeMinuteText(left % kSecondsPerPoint) : "";
    if (m_Sprite_Bar && m_Max > 0)
        m_Sprite_Bar->fill = std::min(static_cast<float>(points) / static_cast<float>(m_Max), 1.f);
}

// ---------------------------------------------------------------------------------------------------------------------

void CmnHeaderMenu::click(bool& flag) {
    flag = true;
    Sys::Sound()->PlaySE(SE_NAME::LAB_003_SELECT_MAIN);
}
void CmnHeaderMenu::OnClickShop() {
    SetAnimShopButton(false, false);
    click(_IsClickShop);
}
void CmnHeaderMenu::heal(const char* dialog) {
    Sys::Sound()->PlaySE(SE_NAME::LAB_003_SELECT_MAIN);
    if (FindTemplate(std::string("Prefab/UI/Dialog/") + dialog))
        Sys::CmnUI()->CmnDialog()->Shared(dialog)->Send("Open");
}

void CmnHeaderMenu::slide(Ref<SceneObject> root, Tween& tween, Vec3 from, Vec3 to, float duration, Ease ease,
                          bool hides) {
    std::exchange(tween, Tween()).Kill();
    SetEnableButtonCollider(!hides);
    root->SetActive(true);
    root->SetPosition(from);
    tween = Tween::Position(root, to, duration);
    tween.SetEase(ease);
    if (hides) tween.OnComplete([root] { root->SetActive(false); });
}
void CmnHeaderMenu::StartOpenUnder() {
    slide(_Root_UnderObj, _tweener_under, {_HideOffset_right, 0, 0}, {}, _UnderAppearEaseDuration, _UnderAppearEase,
          false);
}
void CmnHeaderMenu::StartHideUnder() {
    slide(_Root_UnderObj, _tweener_under, {}, {_HideOffset_right, 0, 0}, _UnderAppearEaseDuration, _UnderAppearEase,
          true);
}
void CmnHeaderMenu::StartOpenSNS() {
    slide(_Root_SNSObj, _tweener_sns, {0, _HideOffset_SNS, 0}, {}, _SNSAppearEaseDuration, _SNSAppearEase, false);
}
void CmnHeaderMenu::StartHideSNS() {
    slide(_Root_SNSObj, _tweener_sns, {}, {0, _HideOffset_SNS, 0}, _SNSAppearEaseDuration, _SNSAppearEase, true);
}

void CmnHeaderMenu::SetEnableButtonCollider(bool flag) {
    for (const Ref<TouchArea>& area : _Collider_UnderButtons) area->SetEnabled(flag);
}
void CmnHeaderMenu::SetButtonAlphaAll(float alpha) {
    for (const Ref<TouchArea>& area : _Collider_UnderButtons)
        if (const Ref<Sprite> sprite = area->Get<Sprite>()) sprite->SetAlpha(alpha);
}
void CmnHeaderMenu::SetAnimShopButton(bool animate, bool exclamation) {
    if (_BtnShopObj) _BtnShopObj->SetActive(!animate || !_BtnShopObjAnim);
    if (_BtnShopObjAnim) _BtnShopObjAnim->SetActive(animate);
    if (_BtnShopObjExclamation) _BtnShopObjExclamation->SetActive(exclamation);
}

void CmnHeaderMenu::SetDispWeeklyRankingDiffDate() {
    _Label_RankingDiffTime->text = WeeklyRankingDiffText(Sys::App()->GetExternalDateTime());
}
// Weeks end with Sunday; the largest unit says enough.
std::string CmnHeaderMenu::WeeklyRankingDiffText(DateTime now) {
    const int daysToMonday = (7 - now.Weekday()) % 7 + 1;
    const auto left = static_cast<int>(now.Date().AddDays(daysToMonday).SecondsSince(now));
    for (const auto& [seconds, unit] : {std::pair(86400, "日"), std::pair(3600, "時間"), std::pair(60, "分")})
        if (left >= seconds) return fmt::format("あと{}{}", left / seconds, unit);
    return fmt::format("あと{}秒", left);
}

}  // namespace zel
