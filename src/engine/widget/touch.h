// Touches on widgets. An object is touchable when it is active and has an enabled TouchArea and a widget; the topmost
// one under the finger gets the touch, and all its components hear of it. A drag also goes to the nearest thing at or
// above it that takes drags: so lists scroll, whatever button of a row the finger happened to start on. A click on what
// has no use for it, such as an icon, goes to the row on which that stands. The second of two quick taps counts only
// for what the first one met: nobody has seen yet what that has brought there.
#pragma once

#include "engine/base/input.h"
#include "engine/widget/handler.h"

namespace zel {

class Widget;

// Implemented by components that want to know what happens to their object.
class TouchListener {
  public:
    virtual void OnClick() {}  // pressed and released here, without a scroll or a long press in between
    virtual void OnDoubleClick() {}
    virtual void OnPress(bool) {}  // false always follows true, wherever the finger went
    virtual void OnDragStart() {}
    virtual void OnDrag(Vec2) {}  // in UI units
    virtual void OnDragEnd() {}
    virtual void OnDragOver() {}  // the finger comes back onto the pressed object
    virtual void OnDragOut() {}   // … or leaves it
    virtual void OnWheel(float) {}
    // Asked when a drag begins, or a wheel turns, from the touched object upwards: is it yours? Then its drags come
    // here, and the press gives no click. `way` says where the finger went; it is zero when nobody wanted that way.
    virtual bool TakesDrag(Vec2 way) const { return false; }

  protected:
    ~TouchListener() = default;
};

class TouchArea : public Component {
    COMPONENT(TouchArea, Component)
    Vec2 center, size;
    bool followWidget = true;  // as large as the widget, whatever size says
    bool mayHurry = false;     // one of several that are tapped in a row: ways back, what one leafs through

    Rect Bounds() const;
    Ref<Widget> GetWidget() const;
};

// Handlers for what happens to an object, from a template or from code.
class EventTrigger : public Component, public TouchListener {
    COMPONENT(EventTrigger, Component)
    HandlerList onClick, onPress, onRelease, onDragStart, onDragEnd;

    void OnClick() override { onClick.Run(Host()); }
    void OnPress(bool pressed) override { (pressed ? onPress : onRelease).Run(Host()); }
    void OnDragStart() override { onDragStart.Run(Host()); }
    void OnDragEnd() override { onDragEnd.Run(Host()); }
    bool TakesDrag(Vec2) const override { return !onDragStart.Empty() || !onDragEnd.Empty(); }
    bool IsIdle() const { return onClick.Empty() && onPress.Empty() && onRelease.Empty(); }
};

// Gives a little under the finger.
class PressScale : public Component, public TouchListener {
    COMPONENT(PressScale, Component)
    Ref<SceneObject> target;  // unset: its own object
    float pressed = 0.95f, duration = 0.03f;

    float Now() const { return m_Now; }
    void OnPress(bool down) override;

  protected:
    void OnCreate() override;
    void OnFrame() override;
    void OnDisable() override;

  private:
    Vec3 m_Rest{1, 1, 1};
    float m_Now = 1, m_Goal = 1;
};

// Turns touches into calls of the widgets. One exists; its switches turn off all input of the kit.
class TouchCamera : public Component {
    COMPONENT(TouchCamera, Component)
    bool useTouch = true, useMouse = true, useKeyboard = true, allowMultiTouch = true;

    // The topmost touchable object at a point of the window.
    static Ref<SceneObject> Hit(Vec2 pixel);
    // What would get a touch there in place of an object that is shown, or of its parts; null while nothing lies over
    // it, or where it no longer is.
    static Ref<SceneObject> CoverOf(const SceneObject& object, Vec2 pixel);
    // Takes back the click that the present press would give; the long press has had its effect.
    static void CancelClick(const SceneObject& object);
    // Where the finger is of which a listener hears.
    static Vec2 Place() { return s_Place; }
    // The object that typed text goes to.
    static Ref<SceneObject> Focus() { return s_Focus; }
    static void SetFocus(Ref<SceneObject> object) { s_Focus = object; }

  protected:
    void OnFrame() override;
    void OnDisable() override;

  private:
    struct Finger {
        int press;
        Ref<SceneObject> object;
        Vec2 start;
        Ref<SceneObject> taker;  // of the drags, when it isn't the object itself
        bool dragging = false, over = true, clicks = true;
    };
    static std::vector<Finger>::iterator Find(int press);
    void Begin(const Touch& touch);
    static bool IsUnseen(const Finger& finger);
    void Follow(const Touch& touch);
    void Move(Finger& finger, const Touch& touch);
    void End(Finger finger, bool canceled);
    static Ref<SceneObject> TakerOf(const Ref<SceneObject>& object, Vec2 way);
    static Ref<SceneObject> ClickedBy(const Finger& finger);
    template <class Call>
    static void Tell(const Ref<SceneObject>& object, const char* what, const Call& call);

    static inline std::vector<Finger> s_Fingers;
    static inline Vec2 s_Place;
    static inline Ref<SceneObject> s_Focus;
};

}  // namespace zel
