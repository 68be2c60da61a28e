// Pictures that explain: things of the game side by side, as players will see them.
//
//   "gun_icon gun_icon+rock_01 gun_icon ~"       panels, a rock on the second; a hand, ~, traces those before it
//   "Items:sand > Items:gun Faces:charactor_1"   other things are told with their atlas; > leads on, < back
//   "Home:tower ! > Home:door"                   a finger, !, touches the one before it
#pragma once

#include <string>
#include <string_view>

namespace zel {

// An SVG. What nobody has drawn is left out, and logged.
std::string DrawThings(std::string_view things);

}  // namespace zel
