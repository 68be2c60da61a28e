/*
 * Keeps the flag before telling each Pausable service, so one that asks back sees the new state.
 */
#include "app/frame/pause.h"

#include "engine/object/service.h"
#include "engine/record/fields.h"

namespace zel {

FIELDS(SysPause)

void SysPause::SetPause(bool flag) {
    m_IsPause = flag;
    for (Pausable* service : AllOffered<Pausable>()) service->SetPause(flag);
}

}  // namespace zel
