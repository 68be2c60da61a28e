// The wordings of "… left" under offers and events. Nothing once the time is over.
#pragma once

#include <optional>
#include <string>

namespace zel {

std::optional<std::string> RemainingHours(const std::string& str, double seconds);  // "あと50時間", "あと3時間20分"
std::optional<std::string> RemainingDays(const std::string& str, double seconds);  // "あと2日", "あと3時間20分"
std::optional<std::string> RemainingEvent(const std::string& str, double seconds);  // "あと2日5時間"

}  // namespace zel
