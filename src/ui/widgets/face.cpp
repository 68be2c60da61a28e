/*
 * Shows the face sprite of an agent, or hides the picture for ids of zero and below.
 */
#include "ui/widgets/face.h"

#include "data/defs/names/sprites.h"
#include "engine/widget/sprite.h"

namespace zel {

void ShowFace(Sprite& picture, AGENT_ID agent) {
    const bool is_anybody = static_cast<int>(agent) > 0;
    picture.Host().SetActive(is_anybody);
    if (is_anybody) picture.Set(FaceSprite(agent));
}

}  // namespace zel
