// What shows the way of the finger over the board.
#pragma once

#include "battle/model/panel.h"
#include "engine/object/template.h"
#include "ui/anim/move.h"

namespace zel {

// The traced path: a bar from panel to panel, and a mark on each.
class BattleUITraceLineSpriteEffecter : public Component {
    COMPONENT(BattleUITraceLineSpriteEffecter, Component)
    Ref<Sprite> _Res_Line;  // upright, as long as a cell
    Ref<SceneObject> _Res_PointEffect;

    void AddTarget(const Ref<BattleIcon>& icon);  // the next panel, with the stretch that leads there
    void DeleteLastLine();
    void ClearEffect();
    void SetColor(Color color);
    int LineCount() const { return _LineList.Count(); }

  private:
    struct Stretch {
        Ref<Sprite> line;  // null for the first panel
        Ref<SceneObject> point;
    };
    List<Ref<BattleIcon>> _targetTransList;
    List<Stretch> _LineList;
    Color _SetColor{1, 1, 1, 1};
};

// Lightning along the same path, for lines that reach the limit.
class BattleUITraceLineEffecter : public Component {
    COMPONENT(BattleUITraceLineEffecter, Component)
    Ref<Polyline> _Res_Line;  // what bolts look like
    float _stepLength = 26, _zigZagValue = 22;
    float _rendererUpdateInterval = 0.04f;  // between two bolts

    void AddTarget(const Ref<SceneObject>& target) { _targetTransList.push_back(target); }
    void DeleteLastLine();
    void ClearEffect();
    void SetColor(Color color) { _SetColor = color; }

  protected:
    void OnFrame() override;

  private:
    void strike(Polyline& bolt, Vec2 from, Vec2 to) const;
    List<Ref<SceneObject>> _targetTransList;
    List<Ref<Polyline>> _LineList;
    Color _SetColor{0.5f, 0.75f, 1, 1};
    float _timer = 0;
};

// The mark under the finger.
class BattleUITraceFocus : public Component {
    COMPONENT(BattleUITraceFocus, Component)
    Ref<AnimLocalScale> _Anim_Scale;

    void SetDisp(bool flag);
};

}  // namespace zel
