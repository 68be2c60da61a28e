// Places the active children of its object one after the other, and again whenever they come, go or change their size.
#pragma once

#include "engine/object/scene_object.h"
#include "engine/record/enum.h"

namespace zel {

// A child is as large as its own widget, or as all that is in it when it has none.
class Flow : public Component {
    COMPONENT(Flow, Component)
    NESTED_ENUM(Way, Right, Down)
    NESTED_ENUM(Align, Start, Middle, End)

    Way way = Way::Right;
    float gap = 0, lineGap = 0;
    int perLine = 0;  // 0: all in one; otherwise a grid, whose cells are as large as the largest child
    Align along = Align::Middle, across = Align::Middle;  // where the whole lies about the object's own place

    void Reposition();

  protected:
    void OnStart() override { Reposition(); }
    void OnLateFrame() override;

  private:
    struct Place {
        SceneObject* child;
        Rect bounds;  // about its own place
    };
    std::vector<Place> Measure() const;
    std::vector<Place> m_Places;
    std::uint32_t m_Tree = 0;
};

}  // namespace zel
