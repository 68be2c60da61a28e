/*
 * Rounds numbers and turns amounts and remaining seconds into short display texts. The time texts
 * share ShortText() for spans up to a day, and NumMinText() gets its decimal from OneDecimal(),
 * which works in whole numbers throughout.
 */
#include "app/util/numbers.h"

#include <fmt/format.h>

#include <bit>
#include <cmath>

#include "engine/widget/label.h"

namespace zel {

namespace UniUtil {

// With 1.005 and precision 2 the product is held as 100.49999999999999; fifteen digits make it
// 100.5, which rounds to 101 and gives 1.01.
float um_calc_setup(double num, int precision) {
    const double scale = std::pow(10.0, precision);
    // Fifteen digits drop what binary fractions add; halves then go away from zero.
    return static_cast<float>(std::round(std::stod(fmt::format("{:.15g}", num * scale))) / scale);
}
int um_ceil(float num, int precision) {
    return static_cast<int>(std::ceil(um_calc_setup(static_cast<double>(num), precision)));
}

// A negative part counts as 0, but a part above the whole is not capped: 3 of 2 gives 1.5.
float Share(int part, int whole) {
    return whole > 0 ? static_cast<float>(std::max(part, 0)) / static_cast<float>(whole) : 0;
}

std::string Get3ketaFormatStr(std::int64_t val) {
    std::string text = std::to_string(val);
    // Goes from right to left, so that inserted commas don't shift the places still to come. A
    // minus sign moves the limit to 1: -123456 becomes -123,456, not -,123,456.
    for (int at = static_cast<int>(text.size()) - 3; at > (val < 0 ? 1 : 0); at -= 3)
        text.insert(static_cast<std::size_t>(at), ",");
    return text;
}
std::string TimesText(float rate) {
    std::string text = fmt::format("x{:.2f}", rate);
    // Drops one zero at most: 1.5 gives x1.5, and 2 gives x2.0.
    if (text.ends_with('0')) text.pop_back();
    return text;
}

}  // namespace UniUtil

namespace NimbrelUtil {

namespace {

constexpr int kMinute = 60, kHour = 60 * kMinute, kDay = 24 * kHour;

int Up(int time, int unit) { return (time + unit - 1) / unit; }

// Below a day: minutes are taken up to the next whole one.
std::string ShortText(int time) {
    if (time > kHour) {
        // Minutes taken up to 60 carry into the hours: 7150 seconds are 1 hour and 3550 seconds,
        // thus 60 minutes, and read as 2時間.
        const int minutes = Up(time % kHour, kMinute), hours = time / kHour + minutes / 60;
        return minutes % 60 ? fmt::format("{}時間{}分", hours, minutes) : fmt::format("{}時間", hours);
    }
    if (time > kMinute) return fmt::format("{}分{}秒", time / kMinute, time % kMinute);
    return fmt::format("{}秒", std::max(time, 0));
}

// At most one decimal, the nearest one, and no ".0".
std::string OneDecimal(std::int64_t num, std::int64_t unit) {
    // Counts tenths of the unit and takes halves up: 11,550 in units of 10,000 is 11 tenths with
    // 550 left, so 12, shown as 1.2. 19,960 gives 20 tenths and reads 2.
    const std::int64_t tenths = num / (unit / 10) + (num % (unit / 10) * 2 >= unit / 10);
    return tenths % 10 ? fmt::format("{}.{}", tenths / 10, tenths % 10) : std::to_string(tenths / 10);
}

}  // namespace

std::string GetRemainTimeText(int time) {
    // Beyond 30 days a begun day counts as whole, so one second more reads 31日. Below that, begun
    // hours are dropped.
    if (time > 30 * kDay) return fmt::format("{}日", Up(time, kDay));
    if (time <= kDay) return ShortText(time);
    const int hours = time % kDay / kHour;
    return hours ? fmt::format("{}日{}時間", time / kDay, hours) : fmt::format("{}日", time / kDay);
}
std::string GetRemainTimeText2(int time) {
    return time > kDay ? fmt::format("{}時間", Up(time, kHour)) : ShortText(time);
}
std::string GetRemainTimeHourText(int time) {
    // Hours don't wrap at a day: 90000 gives 25:00:00.
    return fmt::format("{:02}:{:02}:{:02}", time / kHour, time % kHour / kMinute, time % kMinute);
}

std::string NumMinText(std::int64_t num) {
    if (num > 100'000'000) return OneDecimal(num, 100'000'000) + "億";
    if (num < 11'000) return std::to_string(num);
    return OneDecimal(num, 10'000) + "万";
}

void GoodResizeText(Label& label, int num, int default_size) {
    // Tenths, so that the size is cut from an exact product.
    const int tenths = num > 99'999'999 ? 6 : num > 9'999'999 ? 7 : num > 999'999 ? 8 : num >= 100'000 ? 9 : 10;
    // Multiplied before the division: size 24 with 1,234,567 is 24 * 8 / 10, which gives 19.
    label.fontSize = default_size * tenths / 10;
    label.text = UniUtil::Get3ketaFormatStr(num);
}

}  // namespace NimbrelUtil

}  // namespace zel
