/*
 * Converts between calendar parts, text and a count of ticks since 0001-01-01. From and Split are
 * the two directions of that arithmetic, both counting days from kFirstDay; Parse ends in From,
 * and Text starts from Split. UtcNow reads the system clock and adds g_ClockAhead, and LocalNow
 * builds on UtcNow, so both move with that shared offset.
 */
#include "engine/record/date.h"

#include <fmt/format.h>

#include <chrono>
#include <ctime>

#include "engine/record/test_clock.h"

namespace zel {

using namespace std::chrono;

namespace {
constexpr sys_days kFirstDay = sys_days(year(1) / 1 / 1);

// Takes digits off the front; -1 when there are none or too many.
int TakeNumber(std::string_view& text, int most = 4) {
    int value = 0, digits = 0;
    while (!text.empty() && text.front() >= '0' && text.front() <= '9') {
        // With most at 2, "123" fails at its third digit, after two are already gone from the
        // text, so a caller has to give up on -1.
        if (++digits > most) return -1;
        value = value * 10 + (text.front() - '0');
        text.remove_prefix(1);
    }
    return digits ? value : -1;
}
bool Take(std::string_view& text, char c) {
    if (text.empty() || text.front() != c) return false;
    text.remove_prefix(1);
    return true;
}
}  // namespace

// Does not check the parts; Parse does so before it calls this. 0001-01-02 00:00:01 is one day and
// one second, 86,401 seconds or 864,010,000,000 ticks.
DateTime DateTime::From(const Parts& p) {
    const sys_days day = year(p.year) / p.month / p.day;
    return {((day - kFirstDay).count() * 86'400LL + p.hour * 3600 + p.minute * 60 + p.second) * kTicksPerSecond};
}

double g_ClockAhead = 0;

DateTime DateTime::UtcNow() {
    // The system clock counts from 1970, so the ticks of that day are added; 100 ns make one tick.
    const DateTime now{From({1970, 1, 1}).ticks +
                       duration_cast<nanoseconds>(system_clock::now().time_since_epoch()).count() / 100};
    return g_ClockAhead == 0 ? now : now.AddSeconds(g_ClockAhead);
}

DateTime DateTime::LocalNow() {
    const std::time_t now = std::time(nullptr);
    std::tm local{};
    localtime_r(&now, &local);
    // tm_gmtoff is the number of seconds by which local time is ahead of UTC, negative to the
    // west.
    return UtcNow().AddSeconds(static_cast<double>(local.tm_gmtoff));
}

std::optional<DateTime> DateTime::Parse(std::string_view text) {
    while (!text.empty() && text.front() == ' ') text.remove_prefix(1);
    while (!text.empty() && text.back() == ' ') text.remove_suffix(1);
    Parts p;
    const int first = TakeNumber(text);
    const char separator = text.empty() ? 0 : text.front();
    if (first < 0 || (separator != '/' && separator != '-')) return std::nullopt;
    text.remove_prefix(1);
    const int second = TakeNumber(text, 2);
    if (second < 0 || !Take(text, separator)) return std::nullopt;
    const int third = TakeNumber(text);
    if (third < 0) return std::nullopt;
    // A number above 31 can be neither month nor day, so it is the year: "2024-3-5" and "3/5/2024"
    // give the same parts.
    if (first > 31)
        p = {first, second, third};
    else
        p = {third, first, second};
    if (!text.empty()) {
        if (!Take(text, ' ') && !Take(text, 'T')) return std::nullopt;
        p.hour = TakeNumber(text, 2);
        if (p.hour < 0 || !Take(text, ':')) return std::nullopt;
        p.minute = TakeNumber(text, 2);
        // Without a second colon the seconds stay 0. A colon with no digits behind it gives -1,
        // which the range check below refuses.
        if (Take(text, ':')) p.second = TakeNumber(text, 2);
        if (!text.empty()) return std::nullopt;
    }
    const year_month_day date = year(p.year) / p.month / p.day;
    // date.ok() knows the lengths of months and leap years, so "2023-02-29" is refused here.
    if (p.year < 1 || !date.ok() || p.hour > 23 || p.minute < 0 || p.minute > 59 || p.second < 0 || p.second > 59)
        return std::nullopt;
    return From(p);
}

DateTime::Parts DateTime::Split() const {
    // Fractions of a second are dropped. A rest of 3661 becomes 1 hour, 61 % 60 = 1 minute and 1
    // second.
    const std::int64_t seconds = ticks / kTicksPerSecond;
    const year_month_day date(kFirstDay + days(seconds / 86'400));
    const int rest = static_cast<int>(seconds % 86'400);
    return {int(date.year()), int(unsigned(date.month())), int(unsigned(date.day())), rest / 3600, rest / 60 % 60,
            rest % 60};
}

int DateTime::Weekday() const { return static_cast<int>((ticks / kTicksPerDay + 1) % 7); }  // 0001-01-01 was a Monday

std::int64_t DateTime::Unix() const { return (ticks - From({1970, 1, 1}).ticks) / kTicksPerSecond; }

DateTime DateTime::AddSeconds(double seconds) const {
    return {ticks + static_cast<std::int64_t>(seconds * static_cast<double>(kTicksPerSecond))};
}

std::string DateTime::Text(std::string_view pattern) const {
    const Parts p = Split();
    std::string out;
    while (!pattern.empty()) {
        const char letter = pattern.front();
        // The last run reaches to the end, where the search gives npos; the minimum turns that
        // into the length left.
        const std::size_t run = std::min(pattern.find_first_not_of(letter), pattern.size());
        const int* value = letter == 'y'   ? &p.year
                           : letter == 'M' ? &p.month
                           : letter == 'd' ? &p.day
                           : letter == 'H' ? &p.hour
                           : letter == 'm' ? &p.minute
                           : letter == 's' ? &p.second
                                           : nullptr;
        // The run is the least width: "MM" makes 3 into "03", while "M" still writes 12 in full.
        // "yy" takes 2024 % 100 = 24.
        if (value)
            out += fmt::format("{:0{}}", letter == 'y' && run == 2 ? *value % 100 : *value, run);
        else
            out.append(run, letter);
        pattern.remove_prefix(run);
    }
    return out;
}

}  // namespace zel
