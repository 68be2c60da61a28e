// Widgets and panels that come into sight or go, beginning with what is seen of them now.
//
//   panel->alpha = 0;
//   FadeTo(panel, 1, 0.25f).OnComplete([this] { Opened(); });
#pragma once

#include "engine/motion/tween.h"

namespace zel {

class Panel;
class Widget;

Tween FadeTo(Ref<Widget> widget, float alpha, float seconds);
Tween FadeTo(Ref<Panel> panel, float alpha, float seconds);
Tween Fade(Ref<Widget> widget, float from, float to, float seconds);  // which shows it, if it was hidden

}  // namespace zel
