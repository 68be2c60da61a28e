/*
 * Shows an agent's face with a sound, and answers when the shop is clicked.
 */
#include "screens/home/max_pack.h"

#include "app/services/sound.h"
#include "app/services/sound_player.h"
#include "data/defs/names/se_name.h"
#include "engine/record/fields.h"
#include "ui/common/preview.h"

namespace zel {

FIELDS(MaxPackWindow, Face, OnClickShop)
PREVIEW(MaxPackWindow, 7)

void MaxPackWindow::OnOpen(int agent) {
    // Numbers below 1 get the first face; 7 gives "agent_img_07".
    Face->Set(Atlas::Find("Faces"), fmt::format("agent_img_{:02}", std::max(agent, 1)));
    Sys::Sound()->PlaySE(SE_NAME::POPUP);
}

}  // namespace zel
