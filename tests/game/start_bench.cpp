// How long players wait for the first picture of the program. Saving it and ending take another 0.1 s here; a real
// window takes its own time.
#include <benchmark/benchmark.h>
#include <unistd.h>

#include <cstdlib>
#include <filesystem>

namespace zel {
namespace {

void FirstPicture(benchmark::State& state) {
    const std::string game = std::filesystem::read_symlink("/proc/self/exe").parent_path() / "src/zelvane";
    const std::string home = std::filesystem::temp_directory_path() / fmt::format("zelvane-start-{}", getpid());
    const std::string command = fmt::format(
        "XDG_DATA_HOME='{}' SDL_VIDEODRIVER=offscreen '{}' --scene SceneLogo --shot /dev/null --after 0.001 >/dev/null",
        home, game);
    for (auto _ : state)
        if (std::system(command.c_str()) != 0) state.SkipWithError("the game doesn't start");
    std::filesystem::remove_all(home);
    state.SetLabel("wanted 300 ms, and 100 to save the picture and end");
}
BENCHMARK(FirstPicture)->Iterations(10)->UseRealTime()->Unit(benchmark::kMillisecond);

}  // namespace
}  // namespace zel
