// Notices that slide across the top of the screen, and a word from the operators.
#pragma once

#include <deque>

#include "engine/widget/scroll.h"
#include "net/messages/home.h"
#include "ui/anim/move.h"
#include "ui/common/dialogs.h"

namespace zel {

class AnimControlBase;
struct EntityManageMessage;

// Notices wait while one of these lives: they would pass unseen behind a film, or lie on a newcomer's name.
class HeldNotices {
  public:
    HeldNotices() { ++s_Holders; }
    HeldNotices(const HeldNotices&) = delete;
    ~HeldNotices() { --s_Holders; }
    static bool IsAny() { return s_Holders > 0; }

  private:
    static inline int s_Holders = 0;
};

// Shows what was queued, one after another, while no fade runs and no other banner shows.
class NoticeBanner : public Component {
    COMPONENT(NoticeBanner, Component)
    struct StrTitleDesc {
        std::string title, desc;
        int count = 0;
    };
    float m_Delay = 0.5f, m_Interval = 0.3f;
    float m_BesideWindow = 0, m_BesideScreen = 0;  // from the left edge, where no title stands
    Ref<SceneObject> Root_Notification;
    Ref<AnimSlidePos> Anim_Show, Anim_Hide;
    Ref<AnimControlBase> Anim_Slide;
    Ref<Widget> Sprite_Board;
    Ref<Label> Label_AcvTitle, Label_AcvText;

    void Open(StrTitleDesc record, float delay = 0);
    void StartPerform(float delay = 0);
    void SetLock(bool flag) { m_IsLock = flag; }
    bool IsLock() const { return m_IsLock; }
    void SetSuspend(bool flag) { m_IsShowSuspend = flag; }  // the present one stays
    void Close();                                           // those that still wait come with the next one
    bool IsPerform() const { return m_Perform; }

  protected:
    void OnFrame() override;
    virtual void SetLabel(const StrTitleDesc& record);
    void OnDestroy() override { release(); }
    virtual void startSlide() { Anim_Slide->StartAnim(); }

  private:
    void release();
    static bool isHidden();
    static bool isCovered();
    std::optional<float> findRoom() const;  // nothing: it isn't known yet where
    void makeWay();
    void come(float x);
    void leave();
    static inline Ref<NoticeBanner> s_Showing;  // the one that has the screen
    std::deque<StrTitleDesc> m_Texts;
    StrTitleDesc m_Shown;
    enum class Step { Waits, Comes, Stays, Leaves } m_Step = Step::Waits;
    float m_Timer = 0, m_X = 0;
    Tween m_Way;
    bool m_Perform = false, m_IsLock = false, m_IsShowSuspend = false;
};

// The present notice, or the next one, stays while this lives.
class LastingNotice {
  public:
    explicit LastingNotice(Ref<NoticeBanner> banner) : m_Banner(banner) { banner->SetSuspend(true); }
    LastingNotice(const LastingNotice&) = delete;
    ~LastingNotice() {
        if (m_Banner) m_Banner->SetSuspend(false), m_Banner->SetLock(false);
    }

  private:
    Ref<NoticeBanner> m_Banner;
};

class CmnUIAcvNotification : public NoticeBanner {
    COMPONENT(CmnUIAcvNotification, NoticeBanner)
    Ref<AnimControlBase> Anim_Star;
    Ref<AnimRoller> Roll_Star;

    void Open(const std::string& text, float delay = 0, const std::string& title = "依頼");
    void Open(const List<std::string>& texts, float delay = 0, const std::string& title = "依頼");

  protected:
    void startSlide() override;
};

class CmnUIFriendCoinNotification : public NoticeBanner {
    COMPONENT(CmnUIFriendCoinNotification, NoticeBanner)
    Ref<Label> Label_AcvCount;
    void Apply(const JsonResChunkCheckFriendCoinStock& response);

  protected:
    void SetLabel(const StrTitleDesc& record) override;
};

class CmnUIManageMessageDialog : public CmnUIBaseDialog {
    COMPONENT(CmnUIManageMessageDialog, CmnUIBaseDialog)
    Ref<Label> Label_Detail_Date, Label_Detail_Title, Label_Detail_Body;
    Ref<ScrollView> ScrollView_Detail;

    using CmnUIBaseDialog::Open;
    void Open(const EntityManageMessage& message);
    void ApplyData(const EntityManageMessage& message);
    void Close() override { StartClose(); }
    void OnClickClose();
    void OnClickButtonContact();
};

}  // namespace zel
