// Tests pull the plug: after so many files and requests nothing leaves the program any more, as if it had ended there.
#pragma once

#include <atomic>
#include <string_view>

namespace zel {

struct Plug {
    static inline std::atomic<int> left = -1;  // below 0: it stays in
    static bool IsPulled() { return left == 0; }
    // Each file and each request asks. False: it must not go out. The settings are no step of anything.
    static bool Takes(std::string_view what) {
        if (left < 0) return true;
        if (left == 0) return false;
        if (what != "user_setting.dat") --left;
        return true;
    }
};

}  // namespace zel
