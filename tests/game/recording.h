// What a walk sounds and looks like: with WALK_SOUND=folder set, it leaves sound.wav there, a picture for each second,
// and in seconds.txt the levels, all that began to sound and every touch.
#pragma once

#include <filesystem>
#include <fstream>

#include "engine/base/input.h"
#include "engine/draw/screen.h"
#include "engine/draw/texture.h"
#include "engine/media/listen.h"
#include "engine/media/sound.h"
#include "engine/media/synth.h"
#include "engine/widget/touch.h"
#include "engine/widget/view.h"

namespace zel {

// Takes the game's sound frame by frame, keeps it in memory and sums it up second by second. Frame
// runs once before each frame: it notes a new touch and the sounds that began, adds a sixtieth of
// a second of samples, and on every sixtieth call writes a line of levels and a picture. The wave
// file is written by the destructor, because its header needs the final length.
class Recording {
  public:
    static std::unique_ptr<Recording> IfWanted() {
        const char* folder = std::getenv("WALK_SOUND");
        if (!folder) return nullptr;
        std::filesystem::create_directories(folder);
        return std::make_unique<Recording>(folder);
    }
    // The folder must exist by now, as std::ofstream creates none; IfWanted sees to that.
    explicit Recording(std::string folder) : m_Folder(std::move(folder)), m_List(m_Folder + "/seconds.txt") {
        if (!Screen::IsOpen()) Screen::Open({"Walk", 1280, 720, true});
        StartListening();
    }
    ~Recording() {
        std::ofstream file(m_Folder + "/sound.wav", std::ios::binary);
        const auto put = [&](std::uint32_t value, int bytes) {
            file.write(reinterpret_cast<const char*>(&value), bytes);
        };
        const auto bytes = static_cast<std::uint32_t>(m_Samples.size() * 2);
        // The first size is the data plus the 36 bytes of header still to come. Bytes per second
        // are the rate times 4: two channels of two bytes.
        file << "RIFF", put(36 + bytes, 4), file << "WAVEfmt ", put(16, 4), put(1, 2), put(2, 2), put(kSoundRate, 4),
            put(kSoundRate * 4, 4), put(4, 2), put(16, 2), file << "data", put(bytes, 4);
        file.write(reinterpret_cast<const char*>(m_Samples.data()), bytes);
        CloseSoundDevice();
    }
    // Before each frame.
    void Frame() {
        if (const std::vector<Touch>& touches = Input::Touches();
            !touches.empty() && touches[0].phase == Touch::Began) {
            const Ref<SceneObject> hit = TouchCamera::Hit(touches[0].position);
            note("<" + (hit ? hit->Name() : "nothing") + ">");
        }
        const Heard heard = Listen(1 / 60.0);
        m_Samples.insert(m_Samples.end(), heard.samples.begin(), heard.samples.end());
        for (const std::string& name : heard.begun) note(name);
        if (++m_Frames % 60 != 0) return;
        double sum = 0;
        int peak = 0;
        // A second is kSoundRate * 2 values because both channels lie interleaved; while fewer are
        // there, it starts at 0.
        const std::size_t from = m_Samples.size() - std::min<std::size_t>(m_Samples.size(), kSoundRate * 2);
        for (std::size_t i = from; i < m_Samples.size(); ++i) {
            sum += static_cast<double>(m_Samples[i]) * m_Samples[i];
            peak = std::max(peak, std::abs(m_Samples[i]));
        }
        // Levels under 1 count as 1, so silence reads about -90.3 dB instead of minus infinity,
        // and 32768 reads 0.
        const auto decibels = [](double level) { return 20 * std::log10(std::max(level, 1.0) / 32768); };
        const double mean = std::sqrt(sum / static_cast<double>(std::max<std::size_t>(m_Samples.size() - from, 1)));
        m_List << fmt::format("{:5} s {:6.1f} dB, peak {:6.1f} {}\n", m_Frames / 60, decibels(mean), decibels(peak),
                              std::exchange(m_Notes, ""));
        m_List.flush();
        Screen::Begin();
        View::Draw();
        Screen::Present();
        WritePng(fmt::format("{}/{:04}.png", m_Folder, m_Frames / 60), Screen::Shot());
    }

  private:
    // Frame 45 of a second reads .75, as 45 * 100 / 60 is 75.
    void note(const std::string& what) { m_Notes += fmt::format("  .{:02} {}", m_Frames % 60 * 100 / 60, what); }
    // m_Folder has to stay declared before m_List, whose path is built from it.
    std::string m_Folder, m_Notes;
    std::ofstream m_List;
    std::vector<std::int16_t> m_Samples;
    int m_Frames = 0;
};

}  // namespace zel
