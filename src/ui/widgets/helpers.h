// Small components that templates put on objects for one job each.
#pragma once

#include "engine/motion/clip.h"
#include "engine/object/routine.h"
#include "engine/widget/label.h"
#include "engine/widget/scroll.h"
#include "engine/widget/sprite.h"
#include "engine/widget/view.h"

namespace zel {

// Stands for an atlas that isn't loaded.
class UIAtlasDummy : public Atlas {
  public:
    UIAtlasDummy() { m_Name = "AtlasDummy"; }
    const SpriteData* GetSprite(std::string_view name) override;
};

}  // namespace zel
