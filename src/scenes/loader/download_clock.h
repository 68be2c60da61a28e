// How long a download will still take, from what came in the last seconds.
#pragma once

#include <algorithm>
#include <cstdint>
#include <optional>
#include <string>

namespace zel {

class DownloadClock {
  public:
    DownloadClock(std::uint64_t missing, int files) : m_Missing(missing), m_Files(files) {}

    void Add(std::uint64_t bytes) {
        m_Missing -= std::min(bytes, m_Missing);
        m_Added += bytes;
    }
    // The seconds to show now; nothing before the first measure.
    std::optional<int> Move(float delta);

  private:
    std::uint64_t m_Missing, m_Added = 0, m_Measured = 0;
    int m_Files, m_Left = 0;
    float m_Window = 0;
};

// "予想時間：1分15秒"; empty for a time that nobody would believe.
std::string DownloadTimeText(int seconds);
// "5 MB", below one "1023 KB".
std::string SizeText(std::uint64_t bytes);

}  // namespace zel
