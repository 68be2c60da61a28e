#pragma once

#include <string>

namespace zel {

// The program's heap in MB, for developers' read-outs.
class MemoryChecker {
  public:
    void Update();

    float Used = 0, Unused = 0, Total = 0;
    std::string UsedText, UnusedText, TotalText;
};

}  // namespace zel
