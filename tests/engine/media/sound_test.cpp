#include <gtest/gtest.h>

#include "engine/base/assets.h"
#include "engine/base/log.h"
#include "engine/media/sound.h"
#include "engine/media/synth.h"
#include "engine/object/world.h"

using namespace zel;

static int Loudest(const Waves& waves, std::size_t from, std::size_t to) {
    int loudest = 0;
    for (std::size_t i = from; i < to; ++i) loudest = std::max(loudest, std::abs(static_cast<int>(waves.samples[i])));
    return loudest;
}

TEST(Synth, RefusesWhatItCannotPlay) {
    for (const char* text : {"violin 440 1 1", "sine", "sine 440 0 1", "sine 440 1 1 wobble=3", "sine 440 999 1"}) {
        std::string failure;
        EXPECT_TRUE(RenderEffect(text, &failure).samples.empty()) << text;
        EXPECT_NE(failure, "") << text;
    }
    for (const char* text : {"", "chords H", "chords C\nmelody z9", "style polka", "pitch 3"})
        EXPECT_TRUE(RenderTune(text).samples.empty()) << text;
}

TEST(Synth, TunesOfTheGameAreHeardAndLoopWithoutAClick) {
    for (const std::string& path : ListAssets("sounds/music")) {
        std::string failure;
        const Waves waves = RenderTune(*ReadAsset(path), &failure);
        ASSERT_EQ(failure, "") << path;
        const std::size_t size = waves.samples.size();
        EXPECT_GT(size, 10u * static_cast<unsigned>(waves.rate)) << path;
        for (std::size_t second = 0; second + 2 < size / static_cast<unsigned>(waves.rate); ++second)
            EXPECT_GT(Loudest(waves, second * 22050, (second + 1) * 22050), 1000) << path << " is silent in second " << second;
        EXPECT_LT(std::abs(waves.samples[0] - waves.samples[size - 1]), 5000) << path;
    }
}

TEST(Sound, EveryNameGivesSomethingToHear) {
    std::string log;
    SetLogSink([&](LogLevel, std::string_view text) { log += text; });
    for (const char* name : {"lab_001_select_big", "LAB_005_Close", "battle_boss_venomidus", "quistelvoice01", "no name at all"}) {
        const Ptr<SoundClip> clip = SoundClip::Find(name);
        ASSERT_TRUE(clip) << name;
        EXPECT_GT(clip->Length(), 0.03f) << name;
    }
    EXPECT_TRUE(SoundClip::FindMusic("bgm_150"));
    SetLogSink(nullptr);
    EXPECT_EQ(log, "");
    EXPECT_FALSE(SoundClip::Find(""));
}

TEST(Sound, RunsOnASilentClock) {
    SoundSource source;
    source.clip = SoundClip::Find("lab_004_cancel");  // 0.13 s
    source.Play();
    EXPECT_TRUE(source.IsPlaying());
    World::Frame(0.05f);
    source.Pause();
    World::Frame(1);
    EXPECT_FALSE(source.IsPlaying());
    source.Play();
    EXPECT_NEAR(source.Position(), 0.05f, 0.001f);
    World::Frame(0.1f);
    EXPECT_FALSE(source.IsPlaying());
    source.SetLoops(true);
    source.Play();
    World::Frame(1);
    EXPECT_TRUE(source.IsPlaying());
    source.Stop();
    EXPECT_FALSE(source.IsPlaying());
}
