// The traps of a stage that others have a say in.
#pragma once

namespace zel {

// A tower's next floor has a trap of its own, in place of the last one's.
void ChangeFloorTrap();

// So many of those that would come with new panels don't, until destroyed ones return.
void HoldBackTraps(int num);

}  // namespace zel
