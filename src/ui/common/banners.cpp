#include "ui/common/banners.h"

#include "app/frame/scene.h"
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
    m_Step = Step::Waits;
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

// Behind these nobody would see it, or it would lie on a story's first words.
bool NoticeBanner::isHidden() {
    return HeldNotices::IsAny() || (Sys::CmnUI() && Sys::CmnUI()->IsNovelStart) ||
           (Sys::Scene() && Sys::Scene()->IsLoading());
}
// Once it lies there, it stays through a short wait. While nothing can be touched, something is still on its way.
bool NoticeBanner::isCovered() {
    const Ref<SysCmnUI> ui = Sys::CmnUI();
    return isHidden() ||
           (ui && (!ui->UseTouch() || ui->CmnLoadDialog()->IsOpen() || (ui->CmnFade() && ui->CmnFade()->IsFade())));
}

// Windows have their titles in the middle, whole screens in the corner, after their way back. Where the player's action
// points stand in the corner there is room beside them, unless the screen is narrow. Battles have their buttons there.
std::optional<float> NoticeBanner::findRoom() const {
    constexpr Vec3 kWayBack{48, 404, 0};
    constexpr float kWide = 1500;
    const Vec3 corner = Root_Notification->Parent()->ToWorld(kWayBack);
    const Ref<SceneObject> front = TouchCamera::Hit(View::ToPixel(corner));
    if (front && front->Name() == "Clear") return {};  // a window is still to come
    const bool has_points = front && front->GetAbove<UIUserAPHeader>();
    // The corner's button may be asleep; whatever else lies in front of a battle takes all touches.
    constexpr float kInBattle = 100;  // from the middle, where a battle stands: between its buttons
    if (Sys::Scene() && Sys::Scene()->IsInBattle() && (!front || front->Get<PressScale>()))
        return kInBattle - Root_Notification->Parent()->WorldPosition().x / View::kWorldPerUnit;
    const bool is_free = (front && front->Name() == "Back") || (has_points && View::Size().x > kWide);
    return is_free ? m_BesideScreen : m_BesideWindow;
}
// What opens meanwhile has a title, too.
void NoticeBanner::makeWay() {
    const float x = isCovered() ? m_X : findRoom().value_or(m_X);
    if (std::exchange(m_X, x) == x) return;
    Vec3 place = Root_Notification->Position();
    place.x = x;
    m_Way.Kill();
    m_Way = Tween::Position(Root_Notification, place, 0.15f).SetEase(Ease::OutQuad);
}

void NoticeBanner::come(float x) {
    s_Showing = this;
    m_Shown = std::move(m_Texts.front());
    m_Texts.pop_front();
    SetLabel(m_Shown);
    Sprite_Board->SetAlpha(1);
    Anim_Slide->Host().SetPosition({-1000, 0, 0});
    Anim_Show->_Pos_End.x = m_X = x;
    Anim_Show->StartAnim();
    m_Step = Step::Comes;
}
void NoticeBanner::leave() {
    std::exchange(m_Way, Tween()).Kill();
    Anim_Show->StopAnim();
    Anim_Hide->_Pos_Start = Root_Notification->Position();
    Anim_Hide->StartAnim();
    m_Step = Step::Leaves;
}

void NoticeBanner::OnFrame() {
    if (m_IsLock || !m_Perform) return;
    if ((m_Step == Step::Comes || m_Step == Step::Stays) && isHidden()) {  // it comes again
        m_Texts.push_front(std::move(m_Shown));
        return leave();
    }
    switch (m_Step) {
        case Step::Waits:
            if (isCovered()) {
                m_Timer = std::max(m_Timer, m_Delay);
            } else if (NimbrelUtil::CheckSubTime(m_Timer) && (!s_Showing || s_Showing.Get() == this)) {
                // Whoever comes first has the screen until its queue is through.
                if (const std::optional<float> room = findRoom()) come(*room);
            }
            break;
        case Step::Comes:
            if (!Anim_Show->IsAnimEnd) break;
            startSlide();
            m_Step = Step::Stays;
            break;
        case Step::Stays:
            makeWay();
            if (!Anim_Slide->IsAnimEnd) break;
            // Held back, it leaves once it is unlocked.
            if (std::exchange(m_IsShowSuspend, false)) {
                m_IsLock = true;
                break;
            }
            leave();
            break;
        case Step::Leaves:
            if (!Anim_Hide->IsAnimEnd) break;
            m_Step = Step::Waits;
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
