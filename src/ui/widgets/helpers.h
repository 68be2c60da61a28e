// Small components that templates put on objects for one job each.
#pragma once

#include "engine/motion/clip.h"
#include "engine/object/routine.h"
#include "engine/widget/label.h"
#include "engine/widget/scroll.h"
#include "engine/widget/sprite.h"
#include "engine/widget/view.h"

namespace zel {

// One of several buttons: the chosen one shows its "on" look.
class ButtonGroupSet : public Component {
    COMPONENT(ButtonGroupSet, Component)
    std::string _ParamName;  // for its owner
    List<Ref<SceneObject>> _Ons, _Offs;
    std::function<void(ButtonGroupSet&)> _Callback;

    void OnClickOff(Ref<SceneObject> obj);
    void SetIndex(int i);
    int GetIndex() const;
    void SetCallback(std::function<void(ButtonGroupSet&)> func) { _Callback = std::move(func); }

  protected:
    void OnDestroy() override { _Callback = nullptr; }

  private:
    void SetOn(int i);
    void SetOff(int i);
};

// Does one thing after a while, and is gone.
class DelayInvoke : public Component {
    COMPONENT(DelayInvoke, Component)
    float _Delay = 0;
    std::function<void()> Act;

    void Request(std::function<void()> act);
    void Request();

  protected:
    void OnLateFrame() override;

  private:
    int _Rno = 0;
    float _Timer = 0;
};

// The label gets the game's own face: "Bold" or "Regular".
class AutoSetFont : public Component {
    COMPONENT(AutoSetFont, Component)

  protected:
    void OnCreate() override;
};

// Over all panels or under them, with its children.
class RenderQueueProperty : public Component {
    COMPONENT(RenderQueueProperty, Component)
    int rQueue = 4000;

    void SetQuque(int queue);

  protected:
    void OnStart() override { SetQuque(rQueue); }
};

// Which entry of a list was touched.
class TriggerIndex : public Component {
    COMPONENT(TriggerIndex, Component)
    int Index = 0;
};

class UIColorLoop : public Component {
    COMPONENT(UIColorLoop, Component)
    Ref<Widget> m_Target;
    float m_NextTime = 1;
    List<Color> m_Colors;

  protected:
    void OnCreate() override;
    void OnFrame() override;

  private:
    void NextColor();
    int m_Seq = 0;
    float m_Timer = 0;
    Color m_Before, m_After;
};

// Makes a scroll view's bar a thing to touch, above the list.
class UIDragSlider : public Component {
    COMPONENT(UIDragSlider, Component)

  protected:
    void OnCreate() override;
};

// What is behind it is out of focus while it is shown.
class UIBlurLinker : public Component {
    COMPONENT(UIBlurLinker, Component)

  protected:
    void OnEnable() override;
    void OnDisable() override;
};

// For a panel whose widgets don't move: drawing it takes less time.
class UIPanelStatic : public Component {
    COMPONENT(UIPanelStatic, Component)
    void Refresh();  // after something has moved in it

  protected:
    void OnEnable() override { mark(true); }
    void OnDisable() override { mark(false); }

  private:
    void mark(bool still);
    Routine refresh();
};

// Tells developers whether a widget can be seen: each time that IsCheck is set.
class UIPanelOnViewActivity : public Component {
    COMPONENT(UIPanelOnViewActivity, Component)
    bool IsCheck = false;
    Ref<Widget> m_Landmark_Widget;  // unset: the one on this object

  protected:
    void OnCreate() override;
    void OnFrame() override;
};

// Stands for an atlas that isn't loaded.
class UIAtlasDummy : public Atlas {
  public:
    UIAtlasDummy() { m_Name = "AtlasDummy"; }
    const SpriteData* GetSprite(std::string_view name) override;
};

// A figure of many sprites, moved by clips, that takes part in its panel like any widget: colour and alpha are the
// figure's.
class UISkeletonRenderer : public Widget {
    COMPONENT(UISkeletonRenderer, Widget)
    Ref<ClipPlayer> skeletonAnimation;  // unset: the one on this object
    bool animationChanged = false;      // set after its parts have changed, so that the new ones are coloured, too

  protected:
    void OnCreate() override;
    void OnLateFrame() override;

  private:
    struct Part {
        Ref<Widget> widget;
        Color own;
    };
    std::vector<Part> m_Parts;
    Color m_Tint{1, 1, 1, 1};
};

}  // namespace zel
