#include "app/frame/pause.h"

#include "engine/record/fields.h"

namespace zel {

FIELDS(SysPause)

void SysPause::SetPause(bool flag) {
    m_IsPause = flag;
    for (Object* service : {Sys::Tween().GetObject(), Sys::Effect().GetObject(), Sys::Sound().GetObject()})
        if (auto* pausable = dynamic_cast<Pausable*>(service)) pausable->SetPause(flag);
}

}  // namespace zel
