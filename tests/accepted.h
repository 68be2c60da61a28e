// Tables of what the rules do, kept as text beside the tests. Whoever changes a rule sees in the difference what
// changed with it, and accepts that with `./test --accept`.
#pragma once

#include <gtest/gtest.h>

#include <cstdlib>
#include <fstream>
#include <sstream>

namespace zel {

inline std::vector<std::string> LinesOf(const std::string& text) {
    std::vector<std::string> lines;
    std::istringstream stream(text);
    for (std::string line; std::getline(stream, line);) lines.push_back(line);
    return lines;
}

// Compares with that file, or renews it.
inline void ExpectAccepted(const std::string& path, const std::string& now) {
    if (std::getenv("ACCEPT")) {
        std::ofstream(path) << now;
        return;
    }
    std::stringstream before;
    before << std::ifstream(path).rdbuf();
    const std::vector<std::string> old = LinesOf(before.str()), fresh = LinesOf(now);
    int shown = 0, changed = 0;
    std::string differences;
    for (std::size_t i = 0; i < std::max(old.size(), fresh.size()); ++i) {
        const std::string was = i < old.size() ? old[i] : "", is = i < fresh.size() ? fresh[i] : "";
        if (was == is) continue;
        ++changed;
        if (++shown <= 12) differences += "  was: " + was.substr(0, 400) + "\n  now: " + is.substr(0, 400) + "\n";
    }
    EXPECT_EQ(changed, 0) << path << " tells something else now:\n"
                          << differences << "If that is meant, renew it with ./test --accept";
}

}  // namespace zel
