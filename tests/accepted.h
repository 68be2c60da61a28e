// Tables of what the rules do, kept as text beside the tests. Whoever changes a rule sees in the difference what
// changed with it, and accepts that with `./test --accept`.
#pragma once

#include <gtest/gtest.h>

#include <cstdlib>
#include <fstream>
#include <sstream>
#include <string_view>
#include <unordered_set>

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
    // Those that went and those that came, however far one new line has moved all others.
    const auto without = [](const std::vector<std::string>& some, const std::vector<std::string>& others) {
        std::unordered_multiset<std::string_view> left(others.begin(), others.end());
        std::vector<std::string_view> rest;
        for (const std::string& line : some)
            if (const auto same = left.find(line); same != left.end())
                left.erase(same);
            else
                rest.push_back(line);
        return rest;
    };
    const std::vector<std::string_view> went = without(old, fresh), came = without(fresh, old);
    // Of a long line the place where it leaves the one on the other side that is most like it.
    const auto part = [](std::string_view line, const std::vector<std::string_view>& others) {
        constexpr std::size_t kShown = 400, kBefore = 100;
        std::size_t same = 0;
        for (const std::string_view other : others)
            same = std::max<std::size_t>(same, std::ranges::mismatch(line, other).in1 - line.begin());
        if (line.size() <= kShown || same <= kBefore) return std::string(line.substr(0, kShown));
        return "… " + std::string(line.substr(same - kBefore, kShown));
    };
    std::string differences;
    const auto tell = [&](const char* what, const auto& lines, const auto& others) {
        for (std::size_t i = 0; i < std::min<std::size_t>(lines.size(), 12); ++i)
            differences += what + part(lines[i], others) + "\n";
        if (lines.size() > 12) differences += what + ("… " + std::to_string(lines.size() - 12)) + " more\n";
    };
    tell("  was: ", went, came);
    tell("  now: ", came, went);
    EXPECT_TRUE(old == fresh) << path << " tells something else now:\n"
                              << (differences.empty() ? "  the same lines in another order\n" : differences)
                              << "If that is meant, renew it with ./test --accept";
}

}  // namespace zel
