/*
 * Reckons the seconds left from the bytes of the last window, and puts times and sizes into words.
 * Between measures Move only counts down; it measures anew after ten seconds, or after five while
 * there is no measure with any bytes in it.
 */
#include "scenes/loader/download_clock.h"

#include <fmt/format.h>

#include <cmath>

namespace zel {

static constexpr float kWindow = 10, kFirstWindow = 5;
static constexpr float kPerFile = 0.1f;

std::optional<int> DownloadClock::Move(float delta) {
    m_Window += delta;
    if (m_Window < kWindow) {
        if (m_Measured) return m_Left - static_cast<int>(m_Window);
        if (m_Window < kFirstWindow) return {};
    }
    const auto speed = static_cast<std::uint64_t>(std::ceil(static_cast<float>(m_Added) / m_Window));
    // With 10,000,000 bytes missing and 5,000,000 come in 10 seconds, this gives 20; 15 files add
    // 1.5, rounded up to 2, so 22 are shown.
    const std::uint64_t seconds = m_Missing / std::max<std::uint64_t>(speed, 1);
    m_Left = static_cast<int>(std::min<std::uint64_t>(seconds, 1'000'000)) +
             static_cast<int>(std::ceil(static_cast<float>(m_Files) * kPerFile));
    m_Measured = std::exchange(m_Added, 0);
    m_Window = 0;
    return m_Left;
}

std::string DownloadTimeText(int seconds) {
    if (seconds < 0 || seconds > 24 * 3600) return "";
    std::string text = "予想時間：";
    if (seconds >= 3600) text += fmt::format("{}時間", seconds / 3600);
    if (seconds >= 60) text += fmt::format("{}分", seconds / 60 % 60);
    return text + fmt::format("{}秒", seconds % 60);
}

std::string SizeText(std::uint64_t bytes) {
    return bytes >> 20 ? fmt::format("{} MB", bytes >> 20) : fmt::format("{} KB", bytes >> 10);
}

}  // namespace zel
