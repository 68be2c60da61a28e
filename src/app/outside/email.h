#pragma once

#include <string_view>

namespace zel::RegexUtilities {

// Can somebody be answered there? Judged by its form, in one pass.
bool IsValidEmail(std::string_view text);

}  // namespace zel::RegexUtilities
