// The game's program: its options and its loop.
#include <charconv>
#include <chrono>
#include <csignal>
#include <cstdio>
#include <thread>

#include "devscenes/effect_sheets.h"
#include "devscenes/preview.h"
#include "engine/base/input.h"
#include "engine/base/log.h"
#include "engine/base/text.h"
#include "engine/device/device.h"
#include "engine/device/one_game.h"
#include "engine/draw/screen.h"
#include "engine/media/sound.h"
#include "engine/net/http.h"
#include "engine/object/clock.h"
#include "engine/object/world.h"
#include "engine/widget/finisher.h"
#include "engine/widget/view.h"
#include "net/connection/sys_net.h"

using namespace zel;

namespace {

// Filled by Read. Asking for a shot, a gallery or effects also sets hidden, and hidden alone
// decides in main whether pictures are taken or the game is played.
struct Options {
    std::string scene = "SceneLogo", shownTemplate, shot, gallery, effects;
    int width = 1280, height = 720;
    float seconds = 1;  // until a picture is taken
    bool hidden = false, watches = false, asksForHelp = false;
};

// The defaults told here repeat those in Options; change both together.
constexpr const char* kHelp =
    "zelvane [options]\n"
    "  --server URL      play on this game server, \"https://…/\" (default: the one of this machine); to share one,\n"
    "                    start build/release/server/zelvane-server --port 8620 behind a TLS proxy\n"
    "  --link URL        follow this link into the game: \"zelvane://open/browser?url=…\"\n"
    "  --scene NAME      start with this scene\n"
    "  --template NAME   show a window by its class, or a template, \"Prefab/UI/Dialog\", instead of a scene\n"
    "  --watch           … anew whenever a file of the assets changes\n"
    "  --gallery FOLDER  pictures of all windows and templates at three shapes of the screen; with --template,\n"
    "                    of those whose name contains it\n"
    "  --effects FOLDER  sheets of all effects, each in its strongest moment; with --template 601 only that one\n"
    "  --shot FILE.png   without a window: run for --after seconds, then save the picture\n"
    "  --after SECONDS   how long (default 1)\n"
    "  --size WxH        of the window (default 1280x720)\n"
    "F11 fills the screen.\n";

// False means that the options can't be understood, and main then prints the help as an error.
// Server and link are handed on while reading, the rest is only stored. Where an option is given
// twice, the later value counts.
bool Read(int count, char** arguments, Options& options) {
    for (int i = 1; i < count; ++i) {
        const std::string_view name = arguments[i];
        const std::string_view value = i + 1 < count ? arguments[i + 1] : "";
        // This and --help stand before the test for a value, since they take none and may be the
        // last argument.
        if (name == "--watch") {
            options.watches = true;
            continue;
        }
        // Ends the reading with success, so whatever follows --help isn't even looked at.
        if (name == "--help") return options.asksForHelp = true;
        if (value.empty()) return false;
        // From here on i is the value's index. The C functions below read arguments[i] and not the
        // view, because they need the terminating zero.
        ++i;
        if (name == "--server") {
            SysNet::UseServer(std::string(value) + (value.ends_with('/') ? "" : "/"));
        } else if (name == "--link") {
            Device::TakeLink(std::string(value));
        } else if (name == "--scene") {
            options.scene = value;
        } else if (name == "--template") {
            options.shownTemplate = value;
        } else if (name == "--shot") {
            options.shot = value;
            options.hidden = true;
        } else if (name == "--gallery") {
            options.gallery = value;
            options.hidden = true;
        } else if (name == "--effects") {
            options.effects = value;
            options.hidden = true;
        } else if (name == "--after") {
            // Text that is no number gives 0, and WriteShot then still runs one frame.
            options.seconds = std::strtof(arguments[i], nullptr);
        } else if (name == "--size") {
            if (std::sscanf(arguments[i], "%dx%d", &options.width, &options.height) != 2) return false;
        } else {
            return false;
        }
    }
    return true;
}

// Input moves on last, so that everything in the frame sees the same input. A minimised window
// isn't presented, just as the Draw handler in main adds nothing to it.
void RunFrame(float seconds) {
    World::Frame(seconds);
    if (!Screen::Minimised()) Screen::Present();
    Input::NextFrame();
}

bool WriteShot(const Options& options) {
    float time = 0;
    // Time advances by the nominal step and not by the clock on the wall, so a slow machine runs
    // as many frames as a fast one. The first frame comes before the test: with steps of 0.25 and
    // one second to run there are four, and with 0 seconds there is one.
    do RunFrame(Clock::Nominal());
    while ((time += Clock::Nominal()) < options.seconds);
    if (!options.shownTemplate.empty()) {
        ShowTroubles();
        // One more frame, so that the picture is taken of one that began after ShowTroubles.
        RunFrame(Clock::Nominal());
    }
    const bool is_written = WritePng(options.shot, Screen::Shot());
    if (!is_written) LogError("{} can't be written", options.shot);
    return is_written;
}

// Begins with what the options name. Galleries show one thing after the other by themselves.
void ShowFirst(const Options& options) {
    if (options.shownTemplate.empty())
        World::LoadScene(options.scene);
    else if (!ShowPreview(options.shownTemplate))
        LogError("there is no template {}", options.shownTemplate);
}

// False when a picture can't be written.
bool TakePictures(const Options& options) {
    // A shot goes before effects, and effects before a gallery, when several are asked for.
    if (!options.shot.empty()) return ShowFirst(options), WriteShot(options);
    std::fputs("this takes a while\n", stderr);
    // The template option has two other meanings here: the number of one effect, with 0 where it
    // is no number, and for the gallery a part of the names wanted.
    if (!options.effects.empty())
        return MakeEffectSheets(options.effects, ParseNumber(options.shownTemplate).value_or(0));
    const bool is_written = MakeGallery(options.gallery, options.shownTemplate);
    if (!is_written) LogError("{} can't be written", options.gallery);
    return is_written;
}

// Until the window is closed.
void Play(const Options& options) {
    ShowFirst(options);
    Device::TakeBackNotices();
    // A closed terminal is a closed window, unless nohup says otherwise.
    if (std::signal(SIGHUP, [](int) { std::raise(SIGTERM); }) == SIG_IGN) std::signal(SIGHUP, SIG_IGN);
    using Time = std::chrono::steady_clock;
    // last is when the latest frame began and gives the next one its length; next is when the loop
    // should wake, and gives the pace.
    Time::time_point last = Time::now(), next = last;
    bool paused = false;
    while (Screen::PumpEvents()) {
        // World and sound hear of a change only, not of each frame. The assignment within the call
        // keeps the new state for the next comparison.
        if (paused != Screen::Minimised()) {
            World::Pause(paused = Screen::Minimised());
            SuspendSound(paused);
        }
        if (options.watches) WatchPreview(options.shownTemplate);
        ListenToOtherStarts();
        const Time::time_point now = Time::now();
        RunFrame(std::chrono::duration<float>(now - std::exchange(last, now)).count());
        // Adding to the planned time rather than to the present one keeps small delays from
        // summing up. The second bound limits the catching up: at 60 frames a second, a frame of
        // 200 ms would leave the plan 183 ms behind, but next is set to 50 ms ago, so about three
        // frames follow without a pause instead of eleven.
        next = std::max(next + std::chrono::nanoseconds(1'000'000'000 / Clock::Rate()),
                        Time::now() - std::chrono::milliseconds(50));
        std::this_thread::sleep_until(next);
    }
    Device::LeaveNotices();
}

}  // namespace

int main(int count, char** arguments) {
#ifdef NDEBUG
    SetLeastLogged(LogLevel::Warning);
#endif
    Options options;
    if (!Read(count, arguments, options)) {
        std::fputs(kHelp, stderr);
        return 2;
    }
    if (options.asksForHelp) {
        std::fputs(kHelp, stdout);
        return 0;
    }
    // Pictures are taken beside a game that runs.
    if (!options.hidden && !BeginOnlyGame(Device::LaunchLink())) {
        std::fputs("The game is running already.\n", stderr);
        return 0;
    }
    // A hidden run goes through here too, since its pictures come from the same Screen.
    if (!Screen::Open({"THE ZELVANE", options.width, options.height, options.hidden})) {
        std::fputs(
            "There is no display to open a window on. A picture works without one:\n"
            "./run --shot picture.png --after 15\n",
            stderr);
        return 1;
    }
    if (!options.hidden) OpenSoundDevice();
    InstallTemplateFinisher();
    // Registered once, before the first scene is loaded; World::Frame in RunFrame then reaches it.
    // Begin has to come before View::Draw, which only adds to the screen's contents.
    World::On(World::Phase::Draw, [] {
        if (Screen::Minimised()) return;
        Screen::Begin();
        View::Draw();
    });
    bool is_done = true;
    if (options.hidden)
        is_done = TakePictures(options);
    else
        Play(options);
    // The order matters: quitting may still send something, so the network is waited for
    // afterwards, and the objects are cleared while sound and screen are still open. A hidden run
    // comes this way too, though it opened no sound device.
    World::Quit();
    WaitForNetwork(3);  // the last save is on its way
    World::Clear();
    CloseSoundDevice();
    Screen::Close();
    // Playing leaves is_done true, so 1 tells of pictures that failed or, above, of a missing
    // display.
    return is_done ? 0 : 1;
}
