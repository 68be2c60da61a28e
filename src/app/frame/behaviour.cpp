/*
 * Lets both frame steps through or holds them back by Moves, which asks anew each time; without a
 * pause service they run.
 */
#include "app/frame/behaviour.h"

#include "app/frame/pause.h"
#include "engine/record/fields.h"

namespace zel {

FIELDS(AppBehaviour, m_IsNotPause)

bool AppBehaviour::Moves() const { return m_IsNotPause || !Sys::Pause() || !Sys::Pause()->IsPause(); }

void AppBehaviour::OnFrame() {
    if (Moves()) moveUpdate();
}
void AppBehaviour::OnLateFrame() {
    if (Moves()) moveLateUpdate();
}

}  // namespace zel
