#pragma once

#include <string_view>

#include "engine/record/enum.h"

namespace zel {

// The members of an enumeration that tables may name; nothing for all others.
const EnumNames* MemberNames(std::string_view enumeration);

}  // namespace zel
