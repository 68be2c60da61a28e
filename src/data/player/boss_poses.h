// A big boss in each of its poses: idle, angry, weak, attack, skill, damage and down.
//
//   const Ptr<Atlas> poses = PosesOf(em._id, em._lv);   // null for those who have no large picture
//   if (poses) picture->Set(poses, "attack");
//
// All come from its one drawing in art/Bosses. What moves there tells so itself:
//
//   data-attack="rotate(24 250 260)"          it is turned like this while the boss strikes
//   display="none" data-in="skill angry"      it is seen in these poses only
//   data-out="damage"                         … or not in this one
#pragma once

#include "engine/draw/atlas.h"

namespace zel {

enum class ENEMY_ID : int;

Ptr<Atlas> PosesOf(ENEMY_ID boss, int lv);
constexpr float kPoseRoom = 1.3f;  // raised arms need more than the drawing at rest

std::string InPose(std::string drawing, std::string_view pose);

}  // namespace zel
