// A tower's next floor has a trap of its own, in place of the last one's.
#pragma once

namespace zel {

void ChangeFloorTrap();

}  // namespace zel
