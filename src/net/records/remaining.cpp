/*
 * Cuts a count of seconds into days, hours, minutes and seconds and words it after the given text.
 * The three functions differ only in what they write from one day up.
 */
#include "net/records/remaining.h"

#include <fmt/format.h>

namespace zel {

namespace {

struct Span {
    int days, hours, minutes, seconds;
    explicit Span(double total) {
        // Drops the fraction, so 0.5 still gives "0秒".
        const auto whole = static_cast<long long>(total);
        days = static_cast<int>(whole / 86400);
        hours = static_cast<int>(whole / 3600 % 24);
        minutes = static_cast<int>(whole / 60 % 60);
        seconds = static_cast<int>(whole % 60);
    }
    // Below a day.
    std::string Text() const {
        std::string text;
        // 12000 seconds give "3時間20分", 3600 give "1時間0分" and 45 give "45秒": seconds appear only
        // below an hour.
        if (hours) text += fmt::format("{}時間", hours);
        if (hours || minutes) text += fmt::format("{}分", minutes);
        if (!hours) text += fmt::format("{}秒", seconds);
        return text;
    }
};

}  // namespace

std::optional<std::string> RemainingHours(const std::string& str, double seconds) {
    if (seconds < 0) return {};
    const Span span(seconds);
    // 180000 seconds are 2 days and 2 hours, so 2 * 24 + 2 gives "50時間".
    return str + (span.days ? fmt::format("{}時間", span.days * 24 + span.hours) : span.Text());
}
std::optional<std::string> RemainingDays(const std::string& str, double seconds) {
    if (seconds < 0) return {};
    const Span span(seconds);
    return str + (span.days ? fmt::format("{}日", span.days) : span.Text());
}
std::optional<std::string> RemainingEvent(const std::string& str, double seconds) {
    if (seconds < 0) return {};
    const Span span(seconds);
    return str + (span.days ? fmt::format("{}日{}時間", span.days, span.hours) : span.Text());
}

}  // namespace zel
