/*
 * Limits players' names to ten UTF-16 units; some characters take two.
 */
#include "app/util/words.h"
#include "engine/widget/values.h"
#include "game_server.h"

namespace zel {

bool IsValidName(const std::string& name) { return IsWord(name) && Utf16Length(name) <= 10; }

}  // namespace zel
