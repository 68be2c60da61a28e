// Pictures of all effects, so that one sees at a glance which are dull, cut off or too bright.
#pragma once

#include <string>

namespace zel {

// Each effect stands over a panel in its strongest moment, as large as it fits into its place. False when the sheets
// can't be written.
bool MakeEffectSheets(const std::string& folder, int first = 0);  // or only the sheet that begins with that effect

}  // namespace zel
