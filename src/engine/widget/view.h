// Shows the widgets of the scene in the window.
//
// The view is 900 UI units high, or more where the window is narrower than 4:3. The world's middle is the window's, and
// a UI root has the scale kWorldPerUnit, so that the view is about one world unit wide.
#pragma once

#include <optional>
#include <vector>

#include "engine/widget/widget.h"

namespace zel {

class View {
  public:
    static constexpr float kHeight = 900, kNarrowest = 1200;
    static constexpr float kWorldPerUnit = 1 / 1600.f;

    // Pixels of the window count from its lower left corner.
    static Vec3 ToWorld(Vec2 pixel);
    static Vec2 ToPixel(Vec3 world);
    static float UnitsPerPixel();
    // What the window shows, in UI units, and what of it is the game's: the rest is for the bands around that.
    static Vec2 Size();
    static Vec2 GameSize();
    // The place of an object of that layer under a pixel, through the camera that shows it; nothing where it doesn't.
    static std::optional<Vec3> ToWorld(Vec2 pixel, SceneLayer layer);

    struct Entry {
        Widget* widget;
        Panel* panel;
        int parent;  // the entry whose alpha this one shares, or -1
        int order;   // in the tree
        int panelOrder;
        SceneLayer layer;
        std::uint32_t slot;  // of the object
        float alpha;         // as it was last drawn
    };
    // What of the world is seen through the camera of that layer.
    static Rect Sight(SceneLayer layer);
    // All active widgets from the back to the front.
    static const std::vector<Entry>& Entries();

    // Draws the frame. Does nothing to the screen's contents but add to them.
    static void Draw();

  private:
    static void FillChanged();
    static void Move(const Entry& entry);
    // False when that takes other triangles than before, not merely other corners.
    static bool Fill(const Entry& entry);
    static void List();
};

// Shows the widgets of its layers in its part of the window, from where its object stands. Panels alone say what lies
// on top. A layer that no active camera shows is seen by the whole window, as if a camera stood in the world's middle.
class Camera : public Component {
    COMPONENT(Camera, Component)
    std::vector<SceneLayer> layers;
    Rect pixelRect;  // from the window's lower left corner; without a size it is the whole window
    float orthographicSize = View::kHeight * View::kWorldPerUnit / 2;  // half the height of what it sees

    Vec3 ToWorld(Vec2 pixel) const;
    Vec2 ToPixel(Vec3 world) const;
};

// While enabled, everything below that panel depth is out of focus. Of several, the latest counts.
class BlurEffect : public Component {
    COMPONENT(BlurEffect, Component)
    int belowDepth = 0;
    float strength = 0.75f;

    static Ref<BlurEffect> Active() { return s_Enabled.empty() ? nullptr : s_Enabled.back(); }  // or null

  protected:
    void OnEnable() override { s_Enabled.push_back(this); }
    void OnDisable() override { std::erase(s_Enabled, Ref<BlurEffect>(this)); }

  private:
    static inline std::vector<Ref<BlurEffect>> s_Enabled;
};

}  // namespace zel
