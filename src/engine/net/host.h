// To whom an address leads.
#pragma once

#include <string>

namespace zel {

// In small letters; empty when it leads nowhere.
std::string HostOf(const std::string& url);
bool IsThisMachine(const std::string& host);

}  // namespace zel
