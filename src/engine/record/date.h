// Date-times of the calendar without a zone, in ticks of 100 ns since 0001-01-01, which is also the unset value.
#pragma once

#include <compare>
#include <cstdint>
#include <optional>
#include <string>
#include <string_view>

namespace zel {

struct DateTime {
    static constexpr std::int64_t kTicksPerSecond = 10'000'000;
    static constexpr std::int64_t kTicksPerDay = kTicksPerSecond * 86'400;

    std::int64_t ticks = 0;

    struct Parts {
        int year = 1, month = 1, day = 1, hour = 0, minute = 0, second = 0;
    };
    static DateTime From(const Parts& parts);
    static DateTime LocalNow();
    static DateTime UtcNow();

    // y/M/d, y-M-d and M/d/y, with or without H:mm or H:mm:ss behind a blank or "T".
    static std::optional<DateTime> Parse(std::string_view text);

    Parts Split() const;
    int Weekday() const;  // 0 is Sunday
    std::int64_t Unix() const;
    DateTime Date() const { return {ticks - ticks % kTicksPerDay}; }
    DateTime AddSeconds(double seconds) const;
    DateTime AddDays(double days) const { return AddSeconds(days * 86'400); }
    double SecondsSince(DateTime earlier) const {
        return static_cast<double>(ticks - earlier.ticks) / static_cast<double>(kTicksPerSecond);
    }

    // Patterns of yyyy, yy, MM, M, dd, d, HH, H, mm, m, ss, s; everything else stands for itself.
    std::string Text(std::string_view pattern) const;

    auto operator<=>(const DateTime&) const = default;
};

}  // namespace zel
