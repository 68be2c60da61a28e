// What counts as a word in names: letters of any script, digits, marks and connecting signs like "_".
#pragma once

#include <string>
#include <string_view>

namespace zel {

bool IsWord(std::string_view text);  // not empty, and nothing else in it
std::string OnlyWords(std::string_view text);

}  // namespace zel
