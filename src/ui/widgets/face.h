// The face of an agent, wherever there may be nobody: then its place is empty.
#pragma once

#include "engine/record/enum.h"

namespace zel {

NUMBER_ID(AGENT_ID);

class Sprite;

void ShowFace(Sprite& picture, AGENT_ID agent);

}  // namespace zel
