// What the player has, along the top of the screens: points that refill, gems and gold, or one item. Their owners slide
// them in and out, and tell them the amounts.
#pragma once

#include "engine/motion/tween.h"
#include "engine/record/date.h"
#include "ui/widgets/counters.h"

namespace zel {

class StarRow;

// Slides down into the screen and up out of it.
class HeaderPart : public Component {
    COMPONENT(HeaderPart, Component)
    float m_HideOffset = 160, m_Duration = 0.25f;
    Ease m_Ease = Ease::OutQuad;
    List<Ref<SceneObject>> Plus;  // the buttons that lead to more

    void StartOpen(bool disp_plus = true);
    void StartHide();
    void SetDispPlus(bool flag);
    bool HasPlus() const { return !Plus.empty() && Plus.front()->ActiveSelf(); }
    bool Active() const { return m_Active; }  // from the opening to the hiding

  protected:
    void OnCreate() override { m_Home = Host().Position(); }

  private:
    void slide(Vec3 goal, bool hides);
    Vec3 m_Home;
    Tween m_Tweener;
    bool m_Active = false;
};

class UIUserCapitalHeader : public HeaderPart {
    COMPONENT(UIUserCapitalHeader, HeaderPart)
    Ref<CmnUICounterLabel> m_Counter_Gem, m_Counter_Gold;

    void SetCapital(int gem, int gold, bool animate);

  protected:
    void OnCreate() override;

  private:
    int m_Gem = 0, m_Gold = 0;
};

// Beside the gems and the gold; the story's key stands alone.
class UIUserItemCapitalHeader : public HeaderPart {
    COMPONENT(UIUserItemCapitalHeader, HeaderPart)
    Ref<CmnUICounterLabel> m_Counter_Item;
    Ref<Sprite> m_Sprite_Item;
    Ref<SceneObject> m_ItemObj;
    float m_AloneX = 560;

    void SetCapital(int item_id, int amount, bool animate);

  protected:
    void OnCreate() override;

  private:
    int m_Amount = 0;
};

// Of the number of action or battle points, there and wherever else it stands.
std::uint32_t ColourOfPoints(int points, int most, bool is_action);

// Points of which one comes back every twenty minutes. A tap on the time shows that to the last one instead, a tap on
// the picture both.
class UIUserPoints : public HeaderPart {
    COMPONENT(UIUserPoints, HeaderPart)
    static constexpr int kSecondsPerPoint = 1200;
    Ref<Label> Label_Value, Label_Max, Label_Time, Label_Next, Label_Full;
    Ref<Sprite> Sprite_Bar;
    Ref<StarRow> Stars;
    Ref<SceneObject> Window;
    int HealEffect = 10, UseEffect = 11;  // at the number, while the header is open

    void SetHealTime(DateTime heal_end_time, int over, int max);  // when they are full again
    void SetPoints(int points, bool animate);
    void OnClickTime() { m_AllTime = !m_AllTime; }
    void OnClickIcon();

  protected:
    void OnFrame() override;
    virtual bool isAction() const { return false; }  // or of battles

  private:
    void refresh(bool animate);

    DateTime m_HealEndTime;
    int m_Over = 0, m_Max = 0, m_Points = 0;
    bool m_AllTime = false, m_Full = false;
};

class UIUserAPHeader : public UIUserPoints {
    COMPONENT(UIUserAPHeader, UIUserPoints)

  protected:
    bool isAction() const override { return true; }
};
class UIUserBPHeader : public UIUserPoints {
    COMPONENT(UIUserBPHeader, UIUserPoints)
};
// Part of a screen: no time, no way to more.
class UIUserBPMini : public UIUserPoints {
    COMPONENT(UIUserBPMini, UIUserPoints)
};

}  // namespace zel
