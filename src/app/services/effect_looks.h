// How each effect looks, told in short texts that anybody can change while the game runs (ForgetEffectLooks).
//
// assets/Effect/looks.txt has the colours and the looks, made of layers of particles joined by "+":
//
//     colour fire = ffe9a0 ff8020 a01408                     from the lightest to the deepest
//     look burst = glow 1 200 0.25 grow=0.6>1.4 + ray 12 30..60 0.3..0.6 speed=200..500 along
//
//   picture count size seconds    of assets/art/Effect; how many at once, how wide, how long each lives
//   color=1>3      from which of the colours to which; 0 is white. Without it 1>2
//   soft=0.5       how much of the colour there is at the start
//   grow=0.5>2     shares of the size at both ends of a life
//   wide=3         so many times lower than the picture is; -1 is its mirror image
//   speed=100..300 drag=3 fall=400       how fast at first, how soon they tire, how they are drawn down
//   way=90,20      they fly that way, and so far to both sides of it; otherwise to all sides
//   rim=60         they begin on a circle of that size; disc=60 inside it; box=300,20 in a box
//   even           at equal distances; along: turned the way they fly; solid: covers what lies below instead of shining
//   turn=0..90 spin=100 circle=90        how they are turned, turn, and go around the middle, in degrees (a second)
//   to=0,40        beside the middle
//   rate=40 for=0.5        so many a second, for so long, instead of all at once
//   at=0.2 fade=0.3        begins later; appears during that share of a life
//
// assets/Effect/effects.txt has the effects by their numbers. Each takes looks, each with its colour:
//
//     612 = slash fire x1.5 + feathers ice n2 at=0.1   # what it is for
//
//   x1.5 n2 long=1.5      larger, more of them, living longer; at=, to= and turn= as above, added to what the look says
//   loop                  goes on until somebody ends it
//
// Many skills share an effect. One that deserves better has a line of its own, with its name behind the number:
//
//     86 SKILL_RED_SHOT = bullet fire x2
//
// A newer one may come as a file of its own, "Effect612.txt", with what stands behind the "=".
#pragma once

#include <string>

#include "engine/object/scene_object.h"

namespace zel {

// A new template of that effect; null when no line tells of it, or when the line is wrong, which the log tells. Quickly
// made, for the first blow of its kind may not hold up the battle.
Ref<SceneObject> EffectTemplate(int number);

// The number under which that user's own look of the effect is found; the same number when it has none.
int EffectOf(int number, const std::string& user);

// What the effect is for, in a few words; empty when nobody has said.
const std::string& EffectPurpose(int number);

// The texts are read again when they are next needed.
void ForgetEffectLooks();

}  // namespace zel
