// Files that came later than the program, by ReplaceAssets, and stand in place of its own.
#pragma once

#include <string_view>

namespace zel {

// Whether there is a newer file of that path, or with "/" at its end any in that folder.
bool IsReplaced(std::string_view path);

// Changes whenever newer files come. Whoever remembers what files held looks at them again then.
int NewerAssetsVersion();

}  // namespace zel
