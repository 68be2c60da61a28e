/*
 * Shows and hides the parts of the header and turns taps on its buttons into flags, dialogs or an
 * opened shop. A flag is left to the present scene, which reads and clears it; a tap for a shelf
 * waits a moment for that and otherwise opens the shop itself. Both rows of buttons move through
 * one slide method, each with its own tween. A small component at the top borrows the header's
 * room while it is enabled and returns it when disabled.
 */
#include "ui/common/header_menu.h"

#include "app/frame/app.h"
#include "app/services/sound.h"
#include "app/services/sound_player.h"
#include "data/defs/names/se_name.h"
#include "engine/record/fields.h"
#include "ui/common/page.h"
#include "ui/common/root.h"
#include "ui/common/web_dialogs.h"

namespace zel {

FIELDS(CmnHeaderMenu, _CapitalUI, (_ItemCapitalUI, Optional), _ApUI, _BpUI, (_Panel_Header, Optional), _Root_UnderObj,
       (_Root_SNSObj, Optional), _HideOffset_right, _HideOffset_SNS, _UnderAppearEase, _SNSAppearEase,
       _UnderAppearEaseDuration, _SNSAppearEaseDuration, _Collider_UnderButtons, (_Label_RankingDiffTime, Optional),
       (_BtnShopObj, Optional), (_BtnShopObjAnim, Optional), (_BtnShopObjExclamation, Optional), OnClickSetting,
       OnClickWeeklyRanking, OnClickShop, OnClickGold, OnClickGem, OnClickApHeal, OnClickBpHeal, OnClickStream)

namespace {

// The way back of a whole screen stands where the action points are, and beside them those of a rescue; its own things
// where home has buttons below the header. All of them leave, and return after it.
class RoomForWayBack : public Component {
    COMPONENT(RoomForWayBack, Component)
    static Ref<CmnHeaderMenu> Header() {  // gone before a screen when the program ends
        return Sys::CmnUI() ? Sys::CmnUI()->CmnHeader() : nullptr;
    }
    // Notes what is there before hiding it, so that OnDisable brings back just what this component
    // took away. A part that was already closed stays closed afterwards.
    void OnEnable() override {
        const Ref<CmnHeaderMenu> header = Header();
        m_HidesPoints = header && header->_ApUI->Active();
        m_HidesBattlePoints = header && header->_BpUI->Host().ActiveSelf();
        m_HidesButtons = header && header->IsActiveUnderMenu();
        if (m_HidesPoints) header->_ApUI->StartHide();
        if (m_HidesBattlePoints) header->_BpUI->Host().SetActive(false);
        if (m_HidesButtons) header->StartHideUnder();
    }
    void OnDisable() override {
        const Ref<CmnHeaderMenu> header = Header();
        // Each flag is cleared whether or not the header still exists, so a second disable in a
        // row brings nothing back twice.
        if (std::exchange(m_HidesPoints, false) && header) header->_ApUI->StartOpen();
        if (std::exchange(m_HidesBattlePoints, false) && header)
            header->_BpUI->Host().SetActive(header->_BpUI->Active());  // the rescue may be over
        if (std::exchange(m_HidesButtons, false) && header) header->StartOpenUnder();
    }
    bool m_HidesPoints = false, m_HidesBattlePoints = false, m_HidesButtons = false;
};
FIELDS(RoomForWayBack)

}  // namespace

void CmnHeaderMenu::click(bool& flag) {
    flag = true;
    Sys::Sound()->PlaySE(SE_NAME::LAB_003_SELECT_MAIN);
}
// A tap also ends the animation and takes the exclamation mark away; the still button comes back.
void CmnHeaderMenu::OnClickShop() {
    SetAnimShopButton(false, false);
    click(_IsClickShop);
}
// Home takes it as a way from its menu; over other screens the shop opens at once.
Routine CmnHeaderMenu::openShelf(std::string shelf) {
    _WishForShop = shelf;
    click(_IsClickShop);
    // The scene has these 0.05 seconds to take the wish by clearing the flag. If the flag is still
    // up afterwards, it is cleared here, so that no scene answers the same tap later, and the
    // shelf opens from here.
    co_await Seconds(0.05f);
    if (std::exchange(_IsClickShop, false)) co_await ShowGoods(*this, shelf);
}
// The dialog is known by its name alone, so it is opened by a message. Without a template of that
// name there is just the sound.
void CmnHeaderMenu::heal(const char* dialog) {
    Sys::Sound()->PlaySE(SE_NAME::LAB_003_SELECT_MAIN);
    if (FindTemplate(std::string("Prefab/UI/Dialog/") + dialog))
        Sys::CmnUI()->CmnDialog()->Shared(dialog)->Send("Open");
}

HeaderParts CmnHeaderMenu::Parts() const {
    return {_ApUI->Active(), _CapitalUI->Active(), _CapitalUI->HasPlus(), _ItemCapitalUI && _ItemCapitalUI->Active()};
}
// Takes back what Parts returned. `more` counts just together with `purse`: points and more
// without purse opens the action points and hides both purses.
void CmnHeaderMenu::Show(const HeaderParts& parts) {
    parts.points ? _ApUI->StartOpen() : _ApUI->StartHide();
    parts.purse ? _CapitalUI->StartOpen(parts.more) : _CapitalUI->StartHide();
    if (_ItemCapitalUI) parts.item ? _ItemCapitalUI->StartOpen() : _ItemCapitalUI->StartHide();
}

void CmnHeaderMenu::OnClickStream() { Sys::CmnUI()->CmnDialog()->Shared<CmnUIMirativDialog>()->Open(); }

void CmnHeaderMenu::slide(Ref<SceneObject> root, Tween& tween, Vec3 from, Vec3 to, float duration, Ease ease,
                          bool hides) {
    // The former tween has to go first. It would go on pulling the row to its own goal, and one
    // that hides would switch the row off at its end, even if it had been opened again meanwhile.
    std::exchange(tween, Tween()).Kill();
    SetEnableButtonCollider(!hides);
    root->SetActive(true);
    root->SetPosition(from);
    tween = Tween::Position(root, to, duration);
    tween.SetEase(ease);
    if (hides) tween.OnComplete([root] { root->SetActive(false); });
}
void CmnHeaderMenu::StartOpenUnder() {
    m_HasUnder = true;
    SetDispWeeklyRankingDiffDate();
    slide(_Root_UnderObj, _tweener_under, {_HideOffset_right, 0, 0}, {}, _UnderAppearEaseDuration, _UnderAppearEase,
          false);
}
void CmnHeaderMenu::StartHideUnder() {
    // A second hide must not reach slide, which switches the root on and would bring the hidden
    // row back for the length of the movement.
    if (!std::exchange(m_HasUnder, false)) return;
    // Leaves from where it is now, so a row that is still coming in turns round without a jump.
    slide(_Root_UnderObj, _tweener_under, _Root_UnderObj->Position(), {_HideOffset_right, 0, 0},
          _UnderAppearEaseDuration, _UnderAppearEase, true);
}
void CmnHeaderMenu::StartOpenSNS() {
    slide(_Root_SNSObj, _tweener_sns, {0, _HideOffset_SNS, 0}, {}, _SNSAppearEaseDuration, _SNSAppearEase, false);
}

void CmnHeaderMenu::SetEnableButtonCollider(bool flag) {
    for (const Ref<TouchArea>& area : _Collider_UnderButtons) area->SetEnabled(flag);
}
// Where there is no animated button the still one remains, even if an animation was asked for, so
// the shop keeps a button.
void CmnHeaderMenu::SetAnimShopButton(bool animate, bool exclamation) {
    if (_BtnShopObj) _BtnShopObj->SetActive(!animate || !_BtnShopObjAnim);
    if (_BtnShopObjAnim) _BtnShopObjAnim->SetActive(animate);
    if (_BtnShopObjExclamation) _BtnShopObjExclamation->SetActive(exclamation);
}

void CmnHeaderMenu::SetDispWeeklyRankingDiffDate() {
    if (!_Label_RankingDiffTime) return;
    _Label_RankingDiffTime->text = WeeklyRankingDiffText(Sys::App()->GetExternalDateTime());
    // StartOpenUnder calls this too. Without cancelling, each opening would start one more chain
    // of repeated calls beside the one that is running.
    CancelLater(&CmnHeaderMenu::SetDispWeeklyRankingDiffDate);
    Later(60, &CmnHeaderMenu::SetDispWeeklyRankingDiffDate);
}
// Weeks end with Sunday; the largest unit says enough.
std::string CmnHeaderMenu::WeeklyRankingDiffText(DateTime now) {
    // Counts to the Monday after this week, with Sunday as 0: Sunday gives 1, Monday 7, Wednesday
    // 5. On Wednesday at 18:00 there are 4 days and 6 hours left, 367200 seconds, and the division
    // rounds down to "あと4日".
    const int daysToMonday = (7 - now.Weekday()) % 7 + 1;
    const auto left = static_cast<int>(now.Date().AddDays(daysToMonday).SecondsSince(now));
    for (const auto& [seconds, unit] : {std::pair(86400, "日"), std::pair(3600, "時間"), std::pair(60, "分")})
        if (left >= seconds) return fmt::format("あと{}{}", left / seconds, unit);
    // Reached in the last minute of the week, when not even the smallest unit of the loop fits.
    return fmt::format("あと{}秒", left);
}

}  // namespace zel
