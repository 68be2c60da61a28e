// What shows the way of the finger over the board.
#pragma once

#include "battle/model/panel.h"
#include "engine/widget/sprite.h"
#include "ui/anim/move.h"

namespace zel {

// The traced path: a bar from panel to panel, and a mark on each.
class BattleUITraceLineSpriteEffecter : public Component {
    COMPONENT(BattleUITraceLineSpriteEffecter, Component)
    Ref<Sprite> _Res_Line;  // upright
    Ref<Sprite> _Res_PointEffect;

    void AddTarget(const Ref<BattleIcon>& icon);
    void DeleteLastLine();
    void ClearEffect();
    void SetColor(Color color);

  private:
    struct Stretch {
        Ref<BattleIcon> icon;
        Ref<Sprite> point, line;  // the line leads here, and is null for the first panel
    };
    List<Stretch> _LineList;
    Color _SetColor{1, 1, 1, 1};
};

// Lightning along the same path. It strikes while its object is active.
class BattleUITraceLineEffecter : public Component {
    COMPONENT(BattleUITraceLineEffecter, Component)
    Ref<Polyline> _Res_Line;
    float _stepLength = 26, _zigZagValue = 16;
    float _rendererUpdateInterval = 0.05f;

    void AddTarget(const Ref<SceneObject>& target);
    void DeleteLastLine();
    void ClearEffect();
    void SetColor(Color color) { _SetColor = color; }

  protected:
    void OnFrame() override;

  private:
    List<Ref<SceneObject>> _targetTransList;
    List<Ref<Polyline>> _LineList;  // one fewer
    Color _SetColor{0.5f, 0.75f, 1, 1};
    float _timer = 0;
};

// The mark under the finger.
class BattleUITraceFocus : public Component {
    COMPONENT(BattleUITraceFocus, Component)
    Ref<AnimLocalScale> _Anim_Scale;
    Ref<SceneObject> _Beside;  // what is told at the finger
    Ref<SceneObject> _Shade;   // behind it

    void SetDisp(bool flag);
    void Follow(Vec2 pixel);
    // Nothing is told on top of the panel before, which lies there from here, nor on the agents beside the first
    // column, nor beside the last of so many columns.
    void KeepClear(Vec2 before, int column, int columns, bool is_sky_above);
};

}  // namespace zel
