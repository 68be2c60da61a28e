// Carousels: rows of pictures that show one at a time and cross-fade on their way to the next.
#pragma once

#include "engine/motion/tween.h"
#include "engine/widget/layout.h"
#include "engine/widget/scroll.h"
#include "engine/widget/sprite.h"
#include "ui/widgets/switchers.h"

namespace zel {

// Stops at both ends.
class UISlide : public Component {
    COMPONENT(UISlide, Component)
    Ref<SceneObject> m_Container;
    Ref<Grid> m_Grid;
    Ref<ScrollView> m_ScrollView;
    Ref<Panel> m_ScrollPanel;  // moves
    std::function<void(int)> m_OnScrollEnd;

    virtual void SlideStart();
    virtual void SlideStop();
    void NextSlide(bool is_drag) { go(1, is_drag); }
    void PrevSlide(bool is_drag) { go(-1, is_drag); }
    void ResetPosition(int index = 0);

    bool IsMove() const { return m_IsDrag || _tweener.IsActive(); }
    int CurrentIndex() const { return m_Index; }
    const List<Ref<Widget>>& ChildList() const { return m_Child; }

    // Of the scroll view, on whatever part of a slide they begin.
    void OnDragStart();
    void OnDrag();
    void OnDragEnd();

  protected:
    void OnCreate() override;
    // What stands beside the present slide, or null.
    virtual Ref<Widget> beside(int way) const;
    virtual void go(int way, bool is_drag);
    virtual void finish();
    void scrollTo(Ref<Widget> target, bool is_drag);
    void place(Vec3 position);
    void fade();
    void still();
    virtual void handOver(int way);  // a drag went past the middle; the rest goes by itself

    List<Ref<Widget>> m_Child;
    bool m_Active = false, m_IsDrag = false;
    int m_Index = 0, m_NextIndex = 0;
    float m_SlideWidth = 0;
    Tween _tweener;
};

// Goes on by itself, round and round: copies of the last and the first slide stand at the ends.
class UISlideBanner : public UISlide {
    COMPONENT(UISlideBanner, UISlide)
    bool m_AutoSlide = true, m_DragEnable = true;
    float m_Delay = 4;

    void SlideStart() override;
    void SlideStop() override;
    void ResetTimer() { m_Timer = m_Delay; }
    void Reset();
    void OnClickNext() { click(1); }
    void OnClickPrev() { click(-1); }

  protected:
    void OnFrame() override;
    Ref<Widget> beside(int way) const override;
    void go(int way, bool is_drag) override;
    void finish() override;
    void handOver(int way) override;

  private:
    void click(int way);
    Ref<Widget> m_DummyChild_Left, m_DummyChild_Right;
    float m_Timer = 0;
};

}  // namespace zel
