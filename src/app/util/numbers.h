// Number rules, and the texts that numbers and remaining times become.
#pragma once

#include <cstdint>
#include <string>

#include "app/frame/timer.h"

namespace zel {

class Label;

namespace UniUtil {

// The nearest whole number after scaling by a power of ten: a product that should be 29 but is held as
// 28.999999999999996 counts as 29.
float um_calc_setup(double num, int precision = 0);
int um_ceil(float num, int precision = 0);

// What a gauge shows; nothing has no share.
float Share(int part, int whole);

std::string Get3ketaFormatStr(std::int64_t val);  // 1,234,567
std::string TimesText(float rate);                // x1.25, x2.0

}  // namespace UniUtil

namespace NimbrelUtil {

// Of seconds: "3日4時間", "1時間20分", "1分5秒", "5秒".
std::string GetRemainTimeText(int time);
std::string GetRemainTimeText2(int time);  // without days
std::string GetRemainTimeHourText(int time);

std::string NumMinText(std::int64_t num);  // "1.5億", "1.1万", "10999"
// Smaller letters for longer numbers.
void GoodResizeText(Label& label, int num, int default_size);

}  // namespace NimbrelUtil

}  // namespace zel
