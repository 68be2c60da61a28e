/*
 * Fades a widget's colour or a whole panel with tweens owned by what they fade, so they end when
 * it goes.
 */
#include "engine/motion/fade.h"

#include "engine/widget/widget.h"

namespace zel {

Tween FadeTo(Ref<Widget> widget, float alpha, float seconds) {
    return Tween::To(
        widget, [widget] { return widget->color.a; }, [widget](float now) { widget->color.a = now; }, alpha, seconds);
}
Tween FadeTo(Ref<Panel> panel, float alpha, float seconds) {
    return Tween::To(
        panel, [panel] { return panel->alpha; }, [panel](float now) { panel->alpha = now; }, alpha, seconds);
}
Tween Fade(Ref<Widget> widget, float from, float to, float seconds) {
    widget->Host().SetActive(true);
    // Set at once, since the tween reads its start only when it begins to move.
    widget->color.a = from;
    return FadeTo(widget, to, seconds);
}

}  // namespace zel
