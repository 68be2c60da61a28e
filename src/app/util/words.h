// What players type. Names are words: letters of any script, digits, marks and connecting signs like "_".
#pragma once

#include <string>
#include <string_view>

namespace zel {

bool IsWord(std::string_view text);  // something that can be seen, and nothing else in it
std::string OnlyWords(std::string_view text);
bool ShowsNothing(std::string_view text);  // empty, or blanks of any kind

// Codes have capitals and digits only. Who types one needn't care for that, nor for blanks and wide letters.
std::string TypedCode(std::string_view text);

}  // namespace zel
