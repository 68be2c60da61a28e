// For the program's first scene.
#pragma once

namespace zel::Params {

// LoadAtStart will need them in a moment: they are read meanwhile.
void BeginLoadAtStart();
// The program ends before: nothing is read any more when this returns.
void DropLoadAtStart();

}  // namespace zel::Params
