// The debug log. Nothing in it reaches the player; secrets never go in.
#pragma once

#include <fmt/format.h>

#include <functional>
#include <string>
#include <string_view>

namespace zel {

enum class LogLevel { Info, Warning, Error };

void WriteLog(LogLevel level, std::string_view text);

// Sees every line from now on, in place of the standard error stream. An empty one restores that. Any thread may log.
void SetLogSink(std::function<void(LogLevel, std::string_view)> sink);
// For programs whose terminal players read: what matters less stays out of that stream. A sink sees it all the same.
void SetLeastLogged(LogLevel level);

template <class... Args>
void LogInfo(fmt::format_string<Args...> format, Args&&... args) {
    WriteLog(LogLevel::Info, fmt::format(format, std::forward<Args>(args)...));
}
template <class... Args>
void LogWarning(fmt::format_string<Args...> format, Args&&... args) {
    WriteLog(LogLevel::Warning, fmt::format(format, std::forward<Args>(args)...));
}
template <class... Args>
void LogError(fmt::format_string<Args...> format, Args&&... args) {
    WriteLog(LogLevel::Error, fmt::format(format, std::forward<Args>(args)...));
}

}  // namespace zel
