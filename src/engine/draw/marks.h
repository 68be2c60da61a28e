// Colour marks in the words of other people, which only colour what the game itself says: see font.h.
//
//   Tell(WithoutMarks(member.name) + "を除名しました")
#pragma once

#include <string>
#include <string_view>

namespace zel {

std::string WithoutMarks(std::string_view text);

}  // namespace zel
