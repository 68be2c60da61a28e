/*
 * Answers every sprite request with null and logs the name that was asked for, so callers have to
 * cope with a missing sprite.
 */
#include "ui/widgets/helpers.h"

#include "app/frame/timer.h"
#include "app/services/sound.h"
#include "app/services/sound_player.h"
#include "data/defs/names/se_name.h"
#include "data/defs/params/interface.h"
#include "engine/base/log.h"
#include "engine/object/world.h"
#include "engine/record/fields.h"

namespace zel {

const SpriteData* UIAtlasDummy::GetSprite(std::string_view name) {
    LogError("ロードされていないAtlasへの参照が行われました[{}]", name);
    return nullptr;
}

}  // namespace zel
