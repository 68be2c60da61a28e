/*
 * Keeps the program's clocks, above all the server's time, which is held as an offset:
 * m_ExternalTime is the moment at which the real-time clock stood at zero, and the time now is
 * that plus m_RealTimeSinceStartup. Each frame renews the second part, a server's answer replaces
 * the first, and sleep of the machine pushes it forward.
 */
#include "app/frame/app.h"

#include <ctime>

#include "data/defs/params.h"
#include "engine/base/log.h"
#include "engine/draw/screen.h"
#include "engine/object/clock.h"
#include "engine/object/random.h"
#include "engine/record/fields.h"

namespace zel {

FIELDS(SysApp)

static double SleptSinceBoot() {
    // The boot clock counts sleep and the monotonic one doesn't, so their difference is all the
    // sleep since boot.
    const auto read = [](clockid_t clock) {
        timespec time{};
        clock_gettime(clock, &time);
        return static_cast<double>(time.tv_sec) + static_cast<double>(time.tv_nsec) * 1e-9;
    };
    return read(CLOCK_BOOTTIME) - read(CLOCK_MONOTONIC);
}

void SysApp::Initialize() {
    SetFps(60);
    Random::Seed(Seed());
    m_RealTimeSinceStartup = static_cast<float>(Clock::Real());
    m_ExternalTime = DateTime::LocalNow().AddSeconds(-static_cast<double>(m_RealTimeSinceStartup));
    // What the machine slept before the program began is in LocalNow already and must not be added
    // again.
    m_Slept = SleptSinceBoot();
    LoadCmnParam();
    SetSleepTime(420);
}

void SysApp::LoadCmnParam() { Params::LoadAtStart(); }

// How long is the desktop's business.
void SysApp::SetSleepTime(int seconds) {
    m_SleepTime = std::max(seconds, 0);
    Screen::KeepAwake(m_SleepTime == 0);
}

// The game's own clock stands still while the machine sleeps, the server's goes on.
void SysApp::AddSleep(double slept) {
    constexpr double kLeast = 0.5;  // less is what lies between two looks at two clocks
    if (slept - m_Slept < kLeast) return;
    // From 100 to 160 seconds slept adds 60 and keeps 160. A difference that is too small leaves
    // m_Slept alone, so it isn't lost but counts with the next.
    m_ExternalTime = m_ExternalTime.AddSeconds(slept - std::exchange(m_Slept, slept));
}

void SysApp::SetFps(int fps) { Clock::SetRate(fps); }

void SysApp::OnFrame() {
    AddSleep(SleptSinceBoot());
    m_RealTimeSinceStartup = static_cast<float>(Clock::Real());
}

void SysApp::SetExternalDateTime(const std::string& date_time_str) {
    if (date_time_str.empty()) return;
    const std::optional<DateTime> time = DateTime::Parse(date_time_str);
    if (!time) return LogWarning("the server's time is no date: {}", date_time_str);
    m_ExternalTime = time->AddSeconds(-static_cast<double>(m_RealTimeSinceStartup));
}

int SysApp::Seed() { return m_Seed = Clock::Ticks(); }

void SysApp::CheckTimeStart() { m_CheckTime = static_cast<float>(Clock::Real()); }
std::string SysApp::GetCheckTime() const {
    return fmt::format("{:.5f}", static_cast<float>(Clock::Real()) - m_CheckTime);
}
// Turns the field from a starting time into a duration, so GetCheckTime belongs before this call.
void SysApp::CheckTimeEnd(const std::string&) { m_CheckTime = static_cast<float>(Clock::Real()) - m_CheckTime; }

}  // namespace zel
