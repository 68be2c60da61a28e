// What the thickest shows cost the processor in each frame, until their picture is handed to the GPU. SHOW_NAMES=SKILL_
// lists what all others cost whose names hold that.
#include "data/defs/skill_id.h"
#include "devscenes/battle/shows.h"

#include <benchmark/benchmark.h>

#include <ctime>
#include <filesystem>

#include "data/defs/params.h"
#include "engine/draw/screen.h"
#include "engine/net/files.h"
#include "engine/object/clock.h"
#include "engine/object/world.h"
#include "engine/widget/finisher.h"
#include "engine/widget/view.h"

namespace zel {
namespace {

// Opens everything a show needs, once, and takes it down again: a player folder of its own, a
// hidden window, the parameters and the scene. Whoever holds a Stage can play one show after
// another on it.
class Stage {
  public:
    Stage() {
        SetPlayerFolder(m_Folder);
        Screen::Open({.title = "shows", .width = 1280, .height = 720, .hidden = true});
        InstallTemplateFinisher();
        Params::LoadAtStart();
        World::LoadScene("SceneShows");
        // The scene is looked up again after each frame, as it can only be used once it exists and
        // says that it is ready. No limit ends this loop.
        while (!(scene && scene->IsReady())) {
            World::Frame(Clock::Nominal());
            if (const Ref<SceneObject> found = World::Find("SceneShows")) scene = found->Get<SceneShows>();
        }
        scene->m_HasCutins = false;
        // One picture is drawn and presented before any show is timed, so what only a first
        // picture costs stays out of the figures.
        Screen::Begin();
        View::Draw();
        Screen::Present();
    }
    ~Stage() {
        World::Clear();
        Screen::Close();
        std::filesystem::remove_all(m_Folder);
    }

    // Milliseconds of its frames, the longest last.
    std::vector<double> Play(ShowId show) {
        std::vector<double> frames;
        scene->Play(show);
        while (scene->IsPlaying()) {
            const double start = Used();
            World::Frame(Clock::Nominal());
            Screen::Begin();
            View::Draw();
            frames.push_back(Used() - start);
            // Present comes after the time is taken, so handing over the finished picture is not
            // counted.
            Screen::Present();
        }
        std::ranges::sort(frames);
        return frames;
    }

  private:
    // Processor time of this thread alone: sleeping and the work of other threads do not count. 2
    // s and 500,000 ns give 2000.5 ms.
    static double Used() {
        timespec time;
        clock_gettime(CLOCK_THREAD_CPUTIME_ID, &time);
        return static_cast<double>(time.tv_sec) * 1e3 + static_cast<double>(time.tv_nsec) / 1e6;
    }
    // The process id keeps runs at the same time out of each other's folders.
    const std::string m_Folder = fmt::format("{}/shows-{}", std::filesystem::temp_directory_path().string(), getpid());
    Ref<SceneShows> scene;
};

void ThickestShows(benchmark::State& state) {
    Stage stage;
    if (const char* part = std::getenv("SHOW_NAMES"))
        for (const ShowId show : ShowId::All()) {
            const std::string name = show.Name();
            if (name.find(part) == name.npos) continue;
            const std::vector<double> frames = stage.Play(show);
            // A show without frames has no middle or last entry to read.
            if (!frames.empty())
                fmt::print("{:.2f} ms, nine of ten below {:.2f}, longest {:.2f}: {}\n", frames[frames.size() / 2],
                           frames[frames.size() * 9 / 10], frames.back(), name);
        }
    double most = 0;
    for (auto _ : state) {
        double sum = 0;
        std::size_t count = 0;
        for (const ShowId show : {ShowId(BTL_PFM_CLASS::TRACE_FLUSH_ATTACK), ShowId(SKILL_ID::QUICK_ENERGY)}) {
            const std::vector<double> frames = stage.Play(show);
            for (const double each : frames) sum += each;
            count += frames.size();
            // The frames are sorted, so of 100 the entry 90 is taken, and the worse of both shows
            // is kept.
            most = std::max(most, frames[frames.size() * 9 / 10]);
        }
        // Manual time is given in seconds, so the mean in milliseconds over all frames of both
        // shows is divided by 1000.
        state.SetIterationTime(sum / 1e3 / static_cast<double>(count));
    }
    state.counters["nine of ten below, ms"] = most;
}
BENCHMARK(ThickestShows)->UseManualTime()->Unit(benchmark::kMillisecond)->Iterations(3);

}  // namespace
}  // namespace zel
