// Animations that move, size and turn objects.
#pragma once

#include "engine/widget/widget.h"
#include "ui/anim/control.h"

namespace zel {

class AnimSlidePos : public AnimTimed {
    COMPONENT(AnimSlidePos, AnimTimed)
    Ref<SceneObject> _Trans_Own;
    bool _IsUseStartPos = false;  // otherwise from wherever it is
    Vec3 _Pos_Start, _Pos_End;

    void StartAnim() override;
};

// From an offset back to the origin.
class AnimSlideOfs : public AnimTimed {
    COMPONENT(AnimSlideOfs, AnimTimed)
    Ref<SceneObject> _Trans_Own;
    float _Ofs_X = 0, _Ofs_Y = 0;

    void StartAnim() override;
};

// The same with a curve of its own for each axis, so that the way is bent.
class AnimCurveOfs : public AnimControlBase {
    COMPONENT(AnimCurveOfs, AnimControlBase)
    Ref<SceneObject> _Trans_Own;
    float _Ofs_X = 0, _Ofs_Y = 0;
    int _EaseTypeX = 1, _EaseTypeY = 25;
    Ease _EaseX = Ease::Unset, _EaseY = Ease::Unset;
    float _EaseDuration = 0, _EaseDelay = 0;
    int _SetUIDepth = 0;  // of its widget while it moves
    bool _IsPlayOnAwake = false;
    float _PosX = 0, _PosY = 0;

    void StartAnim() override;
    void StopAnim() override;

  protected:
    void OnCreate() override;
    void OnFrame() override;

  private:
    void lowerDepth();
    bool _IsPerform = false;
    Tween _tweenerX, _tweenerY;
    int _Depth = 0;
};

// From another object to a place beside it.
class AnimSlideTransToOfs : public AnimTimed {
    COMPONENT(AnimSlideTransToOfs, AnimTimed)
    Ref<SceneObject> _Trans_Own, _Trans_Src;
    float _Ofs_X = 0, _Ofs_Y = 0;

    void StartAnim() override;
};

class AnimLocalScale : public AnimTimed {
    COMPONENT(AnimLocalScale, AnimTimed)
    Vec3 _Scale_Start{1, 1, 1}, _Scale_End{1, 1, 1};

    void StartAnim() override { scale(_Scale_Start, _Scale_End); }
    void ReverseAnim() { scale(_Scale_End, _Scale_Start); }

  private:
    void scale(Vec3 from, Vec3 to);
};

class AnimUIScale : public AnimTimed {
    COMPONENT(AnimUIScale, AnimTimed)
    Ref<SceneObject> _Trans_Own;
    Vec3 _Scale_Start{1, 1, 1}, _Scale_End{1, 1, 1};
    bool _IsUseStartScale = false;

    void StartAnim() override;
};

// Turns by plain numbers: from 0 to 360 is once around.
class AnimRoller : public AnimTimed {
    COMPONENT(AnimRoller, AnimTimed)
    Ref<SceneObject> _Trans_Own;
    bool _IsUseStartRoll = false;
    Vec3 _Roll_Start, _Roll_End;

    void StartAnim() override;
};

// Shakes an object about its resting place, ever slower.
class ShakeActor : public Component {
    COMPONENT(ShakeActor, Component)
    NESTED_ENUM(TYPE, XY, X, Y, MAX_NUM)
    Ref<SceneObject> m_Target;
    TYPE m_Type = TYPE::XY;
    float m_WidthX = 0, m_WidthY = 0;        // turns back beyond these
    float m_SpdX = 0, m_SpdY = 0;            // a frame, at 60 frames a second
    float m_DurationX = 0, m_DurationY = 0;  // until it stands still
    int m_EaseTypeX = 0, m_EaseTypeY = 0;
    Ease m_EaseX = Ease::Unset, m_EaseY = Ease::Unset;
    bool m_IsClampX = false, m_IsClampY = false;

    void StartShake();  // ignored while one runs
    void StopShake();   // at once, and back in its place
    void DelayStart(float time) { Later(time, &ShakeActor::StartShake); }

  protected:
    void OnCreate() override;
    void OnFrame() override;

  private:
    struct Axis {
        int way = 0;  // 0 still, 1 towards minus, 2 towards plus
        float offset = 0, speed = 0;
        bool shakes = false;
        Tween tween;
    };
    void start(Axis& axis, float speed, float duration, Ease ease);
    static void step(Axis& axis, float width, bool clamps);

    Axis m_X, m_Y;
    Vec3 m_Pos;
};

}  // namespace zel
