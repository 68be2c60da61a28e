#include "ui/common/banners.h"

#include "app/frame/timer.h"
#include "app/services/sound.h"
#include "app/services/sound_player.h"
#include "app/util/objects.h"
#include "data/defs/names/se_name.h"
#include "engine/record/fields.h"
#include "engine/widget/touch.h"
#include "engine/widget/view.h"
#include "net/records/account.h"
#include "ui/common/root.h"
#include "ui/common/web_dialogs.h"

namespace zel {

FIELDS(NoticeBanner, m_Delay, m_Interval, m_BesideWindow, m_BesideScreen, Root_Notification, Anim_Show, Anim_Hide,
       Anim_Slide, Sprite_Board, Label_AcvTitle, Label_AcvText)
FIELDS(CmnUIAcvNotification, (Anim_Star, Optional), (Roll_Star, Optional))
FIELDS(CmnUIFriendCoinNotification, Label_AcvCount)
FIELDS(CmnUIManageMessageDialog, Label_Detail_Date, Label_Detail_Title, Label_Detail_Body, ScrollView_Detail,
       OnClickClose, OnClickButtonContact)

void NoticeBanner::Open(StrTitleDesc record, float delay) {
    m_Texts.push_back(std::move(record));
    StartPerform(delay);
}
void NoticeBanner::StartPerform(float delay) {
    if (m_IsLock || m_Perform || m_Texts.empty()) return;
    m_Perform = true;
    m_Rno = 1;
    m_Timer = delay > 0 ? delay : m_Delay;
    Host().SetActive(true);
}
void NoticeBanner::Close() {
    m_Perform = false;
    release();
    Host().SetActive(false);
}
void NoticeBanner::release() {
    if (s_Showing.Get() == this) s_Showing = nullptr;
}

void NoticeBanner::SetLabel(const StrTitleDesc& record) {
    Label_AcvTitle->text = record.title;
    Label_AcvText->text = record.desc;
}

// Windows have their titles in the middle, whole screens in the corner, after their way back. Home has none, but what
// the player owns lies in both corners: there is room between them, unless the screen is narrow.
bool NoticeBanner::makeWay() {
    constexpr Vec3 kWayBack{48, 404, 0};
    constexpr float kWide = 1500;
    const Vec3 corner = Root_Notification->Parent()->ToWorld(kWayBack);
    const Ref<SceneObject> front = TouchCamera::Hit(View::ToPixel(corner));
    const std::string name = front ? front->Name() : "";
    if (name == "Clear") return false;  // a window is still to come
    const bool is_home = name == "Icon" && front->Parent()->Name() == "AP";
    Anim_Show->_Pos_End.x = Anim_Hide->_Pos_Start.x =
        name == "Back" || (is_home && View::Size().x > kWide) ? m_BesideScreen : m_BesideWindow;
    return true;
}

void NoticeBanner::OnFrame() {
    if (m_IsLock || !m_Perform) return;
    const auto fades = [] { return Sys::CmnUI() && Sys::CmnUI()->CmnFade() && Sys::CmnUI()->CmnFade()->IsFade(); };
    switch (m_Rno) {
        case 1:
            if (!NimbrelUtil::CheckSubTime(m_Timer) || fades() || HeldNotices::IsAny()) break;
            // Whoever comes first has the screen until its queue is through.
            if ((s_Showing && s_Showing.Get() != this) || !makeWay()) break;
            s_Showing = this;
            SetLabel(m_Texts.front());
            m_Texts.pop_front();
            Sprite_Board->SetAlpha(1);
            Anim_Slide->Host().SetPosition({-1000, 0, 0});
            Anim_Show->StartAnim();
            m_Rno = 3;
            break;
        case 3:
            if (!Anim_Show->IsAnimEnd) break;
            startSlide();
            m_Rno = 4;
            break;
        case 4:
            if (!Anim_Slide->IsAnimEnd) break;
            // Held back, it leaves once it is unlocked.
            if (std::exchange(m_IsShowSuspend, false)) {
                m_IsLock = true;
                break;
            }
            Anim_Hide->StartAnim();
            m_Rno = 5;
            break;
        case 5:
            if (!Anim_Hide->IsAnimEnd) break;
            m_Rno = 1;
            m_Timer = m_Interval;
            if (!m_Texts.empty()) break;
            Close();
            break;
    }
}

void CmnUIAcvNotification::Open(const std::string& text, float delay, const std::string& title) {
    NoticeBanner::Open({title, text}, delay);
}
void CmnUIAcvNotification::Open(const List<std::string>& texts, float delay, const std::string& title) {
    for (const std::string& text : texts) Open(text, delay, title);
}
void CmnUIAcvNotification::startSlide() {
    if (Anim_Star) Anim_Star->StartAnim();
    if (Roll_Star) Roll_Star->StartAnim();
    NoticeBanner::startSlide();
}

void CmnUIFriendCoinNotification::Apply(const JsonResChunkCheckFriendCoinStock& response) {
    if (response.get_amount < 1) return;
    Open({"友情コイン獲得！", fmt::format("{}人に助っ人に選ばれました", response.count), response.get_amount});
}
void CmnUIFriendCoinNotification::SetLabel(const StrTitleDesc& record) {
    NoticeBanner::SetLabel(record);
    Label_AcvCount->text = std::to_string(record.count);
}

void CmnUIManageMessageDialog::Open(const EntityManageMessage& message) {
    StartOpen();
    ApplyData(message);
    Sys::Sound()->PlaySE(SE_NAME::POPUP);
}
void CmnUIManageMessageDialog::ApplyData(const EntityManageMessage& message) {
    Label_Detail_Date->text = message.start_date.Text("M/d HH:mm");
    Label_Detail_Title->text = message.title;
    Label_Detail_Body->text = message.detail;
    NimbrelUtil::ResetScrollView(*ScrollView_Detail);
}
void CmnUIManageMessageDialog::OnClickClose() {
    Close();
    Sys::Sound()->PlaySE(SE_NAME::LAB_002_SELECT_SMALL);
}
void CmnUIManageMessageDialog::OnClickButtonContact() {
    Sys::CmnUI()->CmnDialog()->Shared<CmnUIWebViewDialog>()->OpenContact(0);
}

}  // namespace zel
