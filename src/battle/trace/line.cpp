/*
 * Draws the traced path as bars with marks and as lightning, and places the mark under the finger.
 * Both path effecters work as stacks: AddTarget appends a panel, DeleteLastLine takes back the
 * newest one, and ClearEffect repeats that until nothing is left. Bars are placed once, when their
 * panel is added, whereas lightning is rebuilt from its targets at intervals.
 */
#include "battle/trace/line.h"

#include "app/frame/timer.h"
#include "engine/object/random.h"
#include "engine/object/template.h"
#include "engine/record/fields.h"
#include "engine/widget/view.h"

namespace zel {

FIELDS(BattleUITraceLineSpriteEffecter, _Res_Line, _Res_PointEffect)
FIELDS(BattleUITraceLineEffecter, _Res_Line, _stepLength, _zigZagValue, _rendererUpdateInterval)
FIELDS(BattleUITraceFocus, _Anim_Scale, (_Beside, Optional), (_Shade, Optional))

void BattleUITraceLineSpriteEffecter::AddTarget(const Ref<BattleIcon>& icon) {
    const auto show = [&](const Ref<Sprite>& base, Vec3 place) {
        const Ref<Sprite> made = Instantiate(base, &Host());
        made->Host().SetPosition(place);
        made->color = _SetColor;
        made->Host().SetActive(true);
        return made;
    };
    const Vec3 to = Host().ToLocal(icon->Host().WorldPosition());
    Ref<Sprite> line;
    if (!_LineList.empty()) {
        const Vec3 from = _LineList.back().point->Host().Position();
        const Vec3 way = to - from;
        line = show(_Res_Line, (from + to) * 0.5f);
        // The bar sits halfway between the two marks, so its height is the whole distance: from
        // (0, 0) to (60, 80) it stands at (30, 40) and is 100 high.
        line->height = static_cast<int>(std::hypot(way.x, way.y));
        // Measured from upright, hence the swapped arguments: a way of (0, 100) gives 0 degrees,
        // (100, 0) gives -90.
        line->Host().SetRotation({0, 0, std::atan2(-way.x, way.y) * 180 / std::numbers::pi_v<float>});
    }
    _LineList.push_back({icon, show(_Res_PointEffect, to), line});
}

void BattleUITraceLineSpriteEffecter::DeleteLastLine() {
    if (_LineList.empty()) return;
    const Stretch& last = _LineList.back();
    last.point->Host().Destroy();
    if (last.line) last.line->Host().Destroy();
    _LineList.pop_back();
}
void BattleUITraceLineSpriteEffecter::ClearEffect() {
    while (!_LineList.empty()) DeleteLastLine();
    // White again for the next path, so a colour has to be set after clearing, not before.
    _SetColor = {1, 1, 1, 1};
}
void BattleUITraceLineSpriteEffecter::SetColor(Color color) {
    _SetColor = color;
    for (const Stretch& stretch : _LineList) {
        stretch.point->color = color;
        if (stretch.line) stretch.line->color = color;
    }
}

// ---------------------------------------------------------------------------------------------------------------------

void BattleUITraceLineEffecter::AddTarget(const Ref<SceneObject>& target) {
    _targetTransList.push_back(target);
    // Bolt i joins targets i and i + 1, so the first target brings no bolt. OnFrame indexes both
    // lists by this rule.
    if (_targetTransList.size() > 1) {
        _LineList.push_back(Instantiate(_Res_Line, &Host()));
        _LineList.back()->Host().SetActive(true);
    }
}
void BattleUITraceLineEffecter::DeleteLastLine() {
    // With one target left there is no bolt to destroy, but the target must still go, or the loop
    // in ClearEffect would not end.
    if (!_targetTransList.empty()) _targetTransList.pop_back();
    if (_LineList.empty()) return;
    _LineList.back()->Host().Destroy();
    _LineList.pop_back();
}
void BattleUITraceLineEffecter::ClearEffect() {
    while (!_targetTransList.empty()) DeleteLastLine();
}

void BattleUITraceLineEffecter::OnFrame() {
    if (!UniUtil::CheckSubTime(_timer)) return;
    _timer = _rendererUpdateInterval;
    for (std::size_t i = 0; i < _LineList.size(); ++i) {
        const Ref<SceneObject>&from = _targetTransList[i], &to = _targetTransList[i + 1];
        // A target may be gone by now; its bolt then keeps the points it had.
        if (!from || !to) continue;
        const Vec3 start = Host().ToLocal(from->WorldPosition()), way = Host().ToLocal(to->WorldPosition()) - start;
        const float length = std::max(std::hypot(way.x, way.y), 1.0f);
        // A length of 130 with steps of 26 gives 5 steps, thus 6 points. At least 2 steps leave a
        // point in the middle that can stray.
        const int steps = std::clamp(static_cast<int>(length / _stepLength), 2, 31);
        Polyline& bolt = *_LineList[i];
        bolt.points.clear();
        for (int step = 0; step <= steps; ++step) {
            const float at = static_cast<float>(step) / static_cast<float>(steps);
            // The ends stay on the panels so that neighbouring bolts meet. Dividing by the length
            // turns the offset into a share of the way, which the sideways vector below scales
            // back: for a way of (100, 0), 16 becomes 0.16 and moves the point by 16.
            const float aside =
                step == 0 || step == steps ? 0 : Random::Looks().Range(-_zigZagValue, _zigZagValue) / length;
            bolt.points.push_back({start.x + way.x * at - way.y * aside, start.y + way.y * at + way.x * aside});
        }
        // Taken afresh each time, so the random dimming doesn't add up.
        bolt.color = _SetColor;
        bolt.color.a *= Random::Looks().Range(0.5f, 1.0f);
    }
}

// ---------------------------------------------------------------------------------------------------------------------

void BattleUITraceFocus::SetDisp(bool flag) {
    Host().SetActive(flag);
    if (flag && _Anim_Scale) _Anim_Scale->StartAnim();
}
void BattleUITraceFocus::KeepClear(Vec2 before, int column, int columns, bool is_sky_above) {
    if (!_Beside) return;
    constexpr float kAside = 170, kInside = 60;
    // Columns 0 and 1 always tell it on the right. With 7 columns, 5 and 6 tell it on the left,
    // and 2 to 4 do so only if the panel before lies to the right.
    const bool is_left = column > 1 && (before.x > 0 || column > columns - 3);
    const float inside = column == 0 ? kInside : column == columns - 1 ? -kInside : 0;
    _Beside->SetPosition(before.y > 0 ? Vec3{is_left ? -kAside : kAside, -70, 0} : Vec3{inside, 46, 0});
    if (_Shade) _Shade->SetActive(!is_sky_above);  // it would be a cloud there
}
void BattleUITraceFocus::Follow(Vec2 pixel) {
    const std::optional<Vec3> place = View::ToWorld(pixel, Host().Layer());
    // Without a place for the pixel the mark stays where it was. Its own depth is kept in either
    // case.
    if (place) Host().SetWorldPosition({place->x, place->y, Host().WorldPosition().z});
}

}  // namespace zel
