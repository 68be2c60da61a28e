// Many pieces of work at once, on as many threads as the machine runs side by side.
#pragma once

#include <functional>

namespace zel {

// Calls work(0) to work(count - 1) on this thread and on helpers that are free, and returns when all are done. The
// pieces may do the same in turn.
void SideBySide(int count, const std::function<void(int)>& work);

}  // namespace zel
