/*
 * Passes each line to the sink if one is set, or else to standard error from the least level up,
 * with one lock over both settings and the output.
 */
#include "engine/base/log.h"

#include <cstdio>
#include <mutex>

namespace zel {

namespace {
std::mutex g_Lock;
std::function<void(LogLevel, std::string_view)> g_Sink;
LogLevel g_Least = LogLevel::Info;
}  // namespace

void SetLeastLogged(LogLevel level) {
    std::lock_guard lock(g_Lock);
    g_Least = level;
}

void SetLogSink(std::function<void(LogLevel, std::string_view)> sink) {
    std::lock_guard lock(g_Lock);
    g_Sink = std::move(sink);
}

void WriteLog(LogLevel level, std::string_view text) {
    std::lock_guard lock(g_Lock);
    // Runs with the lock held, so a sink must not log or change the log's settings itself.
    if (g_Sink) return g_Sink(level, text);
    if (level < g_Least) return;
    // Indexed by LogLevel, so it has to follow the order of that enum.
    static constexpr const char* kNames[] = {"", "warning: ", "error: "};
    fmt::print(stderr, "{}{}\n", kNames[static_cast<int>(level)], text);
}

}  // namespace zel
