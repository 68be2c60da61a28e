// For the program's first scene.
#pragma once

namespace zel::Params {

// LoadAtStart will need them in a moment: they are read meanwhile.
void BeginLoadAtStart();

}  // namespace zel::Params
