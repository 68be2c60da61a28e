// One of several objects at a time, and rows that are built when they come into view.
#pragma once

#include "engine/object/template.h"
#include "engine/widget/widget.h"

namespace zel {

class Label;

class UIObjectSwitcher : public Component {
    COMPONENT(UIObjectSwitcher, Component)
    List<Ref<SceneObject>> m_Objects;
    int Idx = 0;  // the one shown last

    void SetDisp(int num);  // behind the end: none
    void SetDisp(bool flag) { SetDisp(flag ? 1 : 0); }
    Ref<SceneObject> GetObject(int num) const { return m_Objects[static_cast<std::size_t>(num)]; }
    int Count() const { return m_Objects.Count(); }
};

// Goes through them by itself.
class UIObjectAutoSwitcher : public UIObjectSwitcher {
    COMPONENT(UIObjectAutoSwitcher, UIObjectSwitcher)
    float _WaitTime = 2;
    bool IsActive = false, IsPause = false;

    void StartPerform();
    void Reset();
    void NextObject();

  protected:
    void OnFrame() override;

  private:
    float _timer = 0;
};

// What a character says, one line at a time; a tap brings another.
class UISerifSwitcher : public Component {
    COMPONENT(UISerifSwitcher, Component)
    std::string m_SerifKey;
    Ref<Label> m_Words;  // unset: those of a balloon of its own, "Prefab/UI/UISerif"

    void SetSerifKey(const std::string& key);
    void OnClickChangeMessage() { say(); }

  protected:
    void OnCreate() override;

  private:
    void say();
    int m_Index = 0;
};

}  // namespace zel
