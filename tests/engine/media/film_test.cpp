/*
 * Plays a film through a VideoPlayer on simulated time. The callbacks write words into one string,
 * and running some frames returns and empties it, so each step shows just its own events.
 */
#include <gtest/gtest.h>
#include <unistd.h>

#include <filesystem>
#include <fstream>

#include "engine/base/assets.h"
#include "engine/media/film.h"
#include "engine/object/world.h"

using namespace zel;

TEST(VideoPlayer, TellsWhenAFilmIsReadyAndOver) {
    const std::string before = AssetsRoot();
    // The process number keeps runs at the same time out of each other's folder.
    const auto folder = std::filesystem::temp_directory_path() / ("zelvane_film_" + std::to_string(getpid()));
    std::filesystem::create_directories(folder / "Film");
    // Whether a film begins again is up to its player, whatever the clip says.
    std::ofstream(folder / "Film/dawn.json")
        << R"({"ClipPlayer": {"clips": [{"name": "all", "length": 0.5, "loop": true}]}})";
    SetAssetsRoot(folder.string());

    std::string heard;
    const Ref<VideoPlayer> player = SceneObject::New("screen")->Add<VideoPlayer>();
    player->prepareCompleted = [&] { heard += "ready "; };
    player->loopPointReached = [&] { heard += "over "; };
    player->errorReceived = [&](const std::string&) { heard += "error "; };
    const auto run = [&](int frames) {
        while (frames--) World::Frame(0.125f);
        return std::exchange(heard, {});
    };
    // Only the name "dawn" is left of the address: the film is found as Film/dawn.json under the
    // assets root.
    player->source = "https://example.invalid/films/dawn.mp4";
    player->Prepare();
    EXPECT_EQ(heard, "") << "never inside the call";
    EXPECT_EQ(run(2), "ready ");
    player->Play();
    EXPECT_EQ(run(2), "");
    player->Pause();
    EXPECT_EQ(run(9), "");
    // Two frames of 0.125 were played; the nine paused ones don't count. Two more reach the length
    // of 0.5.
    EXPECT_DOUBLE_EQ(player->Time(), 0.25);
    player->Play();
    EXPECT_EQ(run(9), "over ");
    player->isLooping = true;
    player->Play();
    // Nine frames are longer than the film, yet starting over isn't reported.
    EXPECT_EQ(run(9), "");
    EXPECT_TRUE(player->IsPlaying());

    player->ReleaseTexture();
    EXPECT_FALSE(player->IsPrepared());
    player->source = "dusk";
    player->Prepare();
    EXPECT_EQ(run(2), "error ");

    World::Clear();
    SetAssetsRoot(before);
    std::filesystem::remove_all(folder);
}
