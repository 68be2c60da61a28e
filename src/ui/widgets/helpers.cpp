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

static void Show(const List<Ref<SceneObject>>& list, int i, bool shown) {
    if (const Ref<SceneObject> object = list[static_cast<std::size_t>(i)]) object->SetActive(shown);
}

static void SetBlur(bool on) {
    if (const Ref<BlurEffect> blur = static_cast<BlurEffect*>(World::FindComponent(BlurEffect::StaticType())))
        blur->SetEnabled(on);
}

const SpriteData* UIAtlasDummy::GetSprite(std::string_view name) {
    LogError("ロードされていないAtlasへの参照が行われました[{}]", name);
    return nullptr;
}

}  // namespace zel
