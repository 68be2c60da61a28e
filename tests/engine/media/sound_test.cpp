/*
 * Checks the sound bank, which makes waves from descriptions, and the sources that play them. The
 * tests of the bank compare length, loudness and messages of the waves without any device. Those
 * of the sources move time on with World::Frame, or take the mixed sound with Listen, so nothing
 * has to be heard. Assets root, log sink and sound device are shared by the process, and a test
 * that changes one puts it back or closes it.
 */
#include <AL/al.h>
#include <gtest/gtest.h>

#include <cstdlib>
#include <filesystem>
#include <fstream>

#include "engine/base/assets.h"
#include "engine/base/log.h"
#include "engine/media/listen.h"
#include "engine/media/sound.h"
#include "engine/media/sound_bank.h"
#include "engine/object/world.h"

using namespace zel;

namespace {

// Collects what is logged while it lives, one line for each message. The sink keeps a pointer to
// this object, so it must stay where it is, and the destructor takes the sink away before the text
// is gone.
struct Log {
    Log() {
        SetLogSink([this](LogLevel, std::string_view line) { text += std::string(line) + "\n"; });
    }
    ~Log() { SetLogSink(nullptr); }
    std::string text;
};

// Works with int, since the amount of the lowest sample, -32768, doesn't fit into 16 bits. An
// empty wave gives 0.
int Loudest(const Wave& wave) {
    int loudest = 0;
    for (const std::int16_t sample : wave.samples) loudest = std::max(loudest, std::abs(static_cast<int>(sample)));
    return loudest;
}

// The energy of a sound in decibels. It is a sum, not a mean, so long sounds count for more: twice
// the amplitude adds about 6, twice the length about 3.
double Power(const std::string& name) {
    double sum = 0;
    for (const std::int16_t sample : SoundBank::Game().Sound(name).samples) sum += static_cast<double>(sample) * sample;
    return 10 * std::log10(sum);
}

}  // namespace

TEST(SoundBank, EveryDescriptionOfTheGameIsHeard) {
    // Must stand before the bank, which already reports bad lines while it is made.
    const Log log;
    const SoundBank bank;
    std::istringstream lines(ReadAsset("sounds/effects.txt").value());
    int count = 0;
    for (std::string line; std::getline(lines, line);) {
        if (line.empty() || line.front() == '#') continue;
        // A member for each family; several of them meet all its lines.
        std::string name = line.substr(0, line.find_first_of(", "));
        // Only the first name of a line is tried. In a family each star gives way to a digit from
        // 0 to 5, so "door_*" would be asked for as door_0, door_1 and so on.
        const bool family = name.find('*') != name.npos;
        for (int member = 0; member < (family ? 6 : 1); ++member) {
            std::string each = name;
            for (std::size_t at; (at = each.find('*')) != each.npos;) each.replace(at, 1, std::to_string(member));
            const Wave wave = bank.Sound(each);
            EXPECT_GT(Loudest(wave), 3000) << each;
            EXPECT_LT(std::abs(wave.samples.back()), 200) << each << " ends with a click";
            ++count;
        }
    }
    // Without this the test would also pass if the loop had found no lines.
    EXPECT_GT(count, 100);
    for (const std::string& file : ListAssets("sounds/music"))
        EXPECT_GT(bank.Music(std::filesystem::path(file).stem(), false).length, 20 * kSoundRate) << file;
    EXPECT_GT(bank.Music("bgm_150", false).length, 0);
    EXPECT_EQ(log.text, "");
}

// The moment that players wait for.
TEST(SoundBank, ThePlayersBlowIsTheStrongestOfTheTurn) {
    // The measure for all comparisons below, which are differences in decibels.
    const double blow = Power("pl_atk_pistol_normal");
    for (const char* other : {"em_atk_pistol_normal_01", "em_atk_pistol_normal_02", "em_atk_pistol_pierce_01"})
        EXPECT_GT(blow, Power(other)) << other;
    for (const char* gain : {"heartget", "repairget", "energyget"}) EXPECT_GT(Power(gain), blow - 6) << gain;
    // The line under the finger is heard over the music, and leaves room for what it does.
    for (const char* panel : {"trace_gun_01", "trace_energy_01", "trace_repair_01", "trace_herb_01"})
        EXPECT_NEAR(Power(panel), blow - 10, 3) << panel;
    // No gun is better than another by its sound.
    for (int gun = 0; gun < 40; ++gun) {
        const std::string name = fmt::format("battle_{}_attack", gun);
        EXPECT_NEAR(Power(name), blow, 2) << name;
        EXPECT_GT(Power(fmt::format("battle_{}_critical", gun)), blow) << gun;
    }
}

TEST(SoundBank, TheBetterThePrizeTheGreater) {
    // Each prize must be more than 1 dB above the one before, so the order of the names matters.
    double last = 0;
    for (const char* prize : {"2", "3", "l"}) {
        const double power = Power(fmt::format("animation_gacha_rarity_{}", prize));
        EXPECT_GT(power, last + 1) << prize;
        last = power;
    }
    EXPECT_GT(Power("animation_gacha_box_result"), last + 1);
}

// Uses a folder with broken descriptions of its own. The root has to be set before the bank is
// made, as the bank reads the list of effects then.
TEST(SoundBank, FallsBackAndTellsWhere) {
    const std::string root = AssetsRoot();
    const std::filesystem::path folder = std::filesystem::temp_directory_path() / fmt::format("sounds{}", getpid());
    std::filesystem::create_directories(folder / "sounds/music");
    std::ofstream(folder / "sounds/effects.txt") << "# effects\n"
                                                    "gate_open, door_open = sine 440 0.2 0.5\n"
                                                    "door_close = sine 440 0.2\n"
                                                    "no description\n"
                                                    "door_* = sine 1 0.3 0.5\n"
                                                    "bad_* = violin\n";
    std::ofstream(folder / "sounds/music.txt") << "bgm_1 = gone\n* = short\n";
    std::ofstream(folder / "sounds/music/short.txt") << "part a\nchords H\n";
    SetAssetsRoot(folder);
    Log log;
    const SoundBank bank;
    EXPECT_EQ(std::exchange(log.text, ""), "sounds/effects.txt, line 4: a name, \"=\" and a description expected\n");
    // The waves are 0.02 seconds longer than described: 0.2 gives 0.22. door_close has a bad line
    // of its own and falls back to "door_*", hence 0.32. Where nothing usable is left there is a
    // sound of 0.14, and a name that no line meets isn't reported.
    const struct {
        const char* name;
        float seconds;
        const char* log;
    } kCases[] = {
        {"door_open", 0.22f, ""},
        {"door_bell", 0.32f, ""},
        {"door_close", 0.32f, "effects.txt, line 3, door_close: pitch, seconds"},
        {"bad_thing", 0.14f, "effects.txt, line 6, bad_*: \"violin\""},
        {"nobody", 0.14f, ""},
    };
    for (const auto& [name, seconds, line] : kCases) {
        const Wave wave = bank.Sound(name);
        EXPECT_NEAR(static_cast<float>(wave.length) / kSoundRate, seconds, 0.002f) << name;
        // Asking twice must give the same samples, so nothing in a sound may be left to chance.
        EXPECT_EQ(wave.samples, bank.Sound(name).samples) << name;
        EXPECT_NE(log.text.find(line), log.text.npos) << log.text;
        EXPECT_EQ(log.text.empty(), *line == 0) << log.text;
        log.text.clear();
    }
    // Both names meet the same line, but the sounds differ with the name.
    EXPECT_NE(bank.Sound("door_bell").samples, bank.Sound("door_knock").samples);
    EXPECT_EQ(bank.Music("bgm_1", true).length, 0);
    EXPECT_EQ(bank.Music("bgm_2", true).length, 0);
    // bgm_1 has a line that names a file which isn't there, while bgm_2 gets to short.txt through
    // the star. In both cases the tune is empty and the message names the tune that was asked for.
    EXPECT_EQ(log.text,
              "sounds/music/gone.txt, for bgm_1: no such file\n"
              "sounds/music/short.txt, for bgm_2: line 2: \"H\" is no chord\n");
    SetAssetsRoot(root);
    std::filesystem::remove_all(folder);
}

// ---------------------------------------------------------------------------------------------------------------------

// Everything must go the same way with a device and without.
class Playing : public testing::TestWithParam<bool> {
  protected:
    // The null driver of OpenAL Soft takes sound without playing it. It has to be chosen before a
    // device is opened, which happens only if the parameter is true.
    void SetUp() override {
        setenv("ALSOFT_DRIVERS", "null", true);
        ASSERT_TRUE(!GetParam() || OpenSoundDevice());
    }
    void TearDown() override {
        // Without a device there is no context that could be asked for errors, and with one it
        // must be asked before closing.
        if (!GetParam()) return;
        EXPECT_EQ(alGetError(), AL_NO_ERROR);
        CloseSoundDevice();
    }
};
INSTANTIATE_TEST_SUITE_P(Sound, Playing, testing::Bool(),
                         [](const auto& info) { return info.param ? "WithADevice" : "InSilence"; });

TEST(Listening, HearsWhatPlaysAndWhatBegan) {
    setenv("ALSOFT_DRIVERS", "null", true);  // the library looks once
    ASSERT_TRUE(StartListening());
    {
        // The block ends the source before the device is closed.
        SoundSource source;
        source.clip = SoundClip::Find("popup");
        source.Play();
        const Heard heard = Listen(0.05);
        EXPECT_EQ(heard.begun, std::vector<std::string>{"popup"});
        // 0.05 seconds give a tenth of the rate, twice as many samples as the time alone needs:
        // there are two channels.
        EXPECT_EQ(heard.samples.size(), static_cast<std::size_t>(kSoundRate) / 10);
        EXPECT_GT(std::ranges::max(heard.samples), 500);
        source.Stop();
        Listen(0.1);  // it fades for a moment
        EXPECT_LT(std::ranges::max(Listen(0.05).samples), 10);
    }
    CloseSoundDevice();
}

// Headphones come and go.
TEST(Listening, WhatPlaysWithoutAnEndGoesOnWithAnotherDevice) {
    setenv("ALSOFT_DRIVERS", "null", true);
    SoundSource wind, paused;
    wind.clip = paused.clip = SoundClip::Find("popup");
    for (SoundSource* source : {&wind, &paused}) source->SetLoops(true);
    const auto loudness = [] { return std::ranges::max(Listen(1).samples); };
    // Each round begins with the wind playing, the other source paused and no device. The end of
    // the loop restores just that, so the second and third device meet the same state as the
    // first.
    wind.Play();  // before there is any
    paused.Play();
    paused.Pause();
    for (int device = 0; device < 3; ++device) {
        SCOPED_TRACE(device);
        ASSERT_TRUE(StartListening());
        EXPECT_GT(loudness(), 500);
        wind.Pause();
        Listen(0.1);
        // The wind pauses and the other source is still paused, so a new device must not have
        // started it.
        EXPECT_LT(loudness(), 10);
        paused.Play();
        EXPECT_GT(loudness(), 500);
        paused.Pause();
        wind.Play();
        EXPECT_EQ(alGetError(), AL_NO_ERROR);
        CloseSoundDevice();
    }
}

TEST_P(Playing, FollowsTheClock) {
    SoundSource source;
    source.Play();
    EXPECT_FALSE(source.IsPlaying());  // no clip
    source.clip = SoundClip::Find("Lab_008_DECISION");
    EXPECT_EQ(source.clip, SoundClip::Find("lab_008_decision"));
    const float length = source.clip->Length();
    // The steps below go up to 0.2 seconds, so a shorter clip would be over too early and make the
    // results worthless.
    ASSERT_GT(length, 0.3f);

    source.Play();
    EXPECT_TRUE(source.IsPlaying());
    World::Frame(0.1f);
    source.Pause();
    World::Frame(1);
    EXPECT_TRUE(source.IsPaused());
    EXPECT_FALSE(source.IsPlaying());
    source.Play();
    // The second spent in the pause isn't counted; only the 0.1 from before is.
    EXPECT_NEAR(source.Position(), 0.1f, 0.001f);
    source.SetPitch(2);
    World::Frame(0.05f);
    // At pitch 2 a frame of 0.05 moves the position by 0.1, from 0.1 to 0.2.
    EXPECT_NEAR(source.Position(), 0.2f, 0.001f);
    source.SetPitch(9);
    EXPECT_EQ(source.Pitch(), 2);

    // While sound is suspended, time stands still for sources, and even a frame of 60 seconds
    // moves nothing. A sound that plays once isn't begun at all, while one that loops is, as it
    // would still be wanted afterwards.
    SuspendSound(true);
    SoundSource late, wind;
    late.clip = wind.clip = source.clip;
    wind.SetLoops(true);
    for (SoundSource* each : {&late, &wind}) each->Play();
    EXPECT_FALSE(late.IsPlaying()) << "would be heard with all others that have waited";
    EXPECT_TRUE(wind.IsPlaying());
    World::Frame(60);
    EXPECT_TRUE(source.IsPlaying());
    SuspendSound(false);
    EXPECT_NEAR(source.Position(), 0.2f, 0.001f);
    World::Frame(length);
    EXPECT_FALSE(source.IsPlaying());

    source.SetLoops(true);
    source.SetPitch(1);
    source.Play();
    World::Frame(length * 2.5f);
    EXPECT_TRUE(source.IsPlaying());
    // Two and a half lengths leave half a length after two whole rounds.
    EXPECT_NEAR(source.Position(), length / 2, 0.001f);
    source.Stop();
    EXPECT_FALSE(source.IsPlaying());
    source.SetPosition(0.2f);
    source.Play();
    EXPECT_NEAR(source.Position(), 0.2f, 0.001f);
    // Another clip starts from the beginning, although the source was at 0.2 in the old one.
    source.clip = SoundClip::Find("lab_004_cancel");  // while the other still sounds
    source.Play();
    EXPECT_EQ(source.Position(), 0);
}

TEST_P(Playing, TunesArriveInALaterFrame) {
    int arrived = 0;
    Ptr<SoundClip> first;
    // The tune is asked for twice before it is there, and both requests must get their call. The
    // calls write to the variables above, so these have to live until both have come.
    for (int i = 0; i < 2; ++i)
        SoundClip::FindMusicLater("bgm_005", [&](const Ptr<SoundClip>& clip) {
            first = clip;
            ++arrived;
        });
    EXPECT_EQ(arrived, 0);
    // Calls arrive inside World::Frame, so frames have to go on while the tune is made. After 3000
    // waits of 10 ms, about 30 seconds, the loop gives up instead of hanging.
    for (int i = 0; i < 3000 && arrived < 2; ++i) {
        usleep(10'000);
        World::Frame(0.01f);
    }
    EXPECT_EQ(arrived, 2);
    ASSERT_TRUE(first);
    EXPECT_TRUE(first->IsLoaded());
    // Both ways lead to one shared clip, whatever the case of the name.
    EXPECT_EQ(first, SoundClip::FindMusic("BGM_005"));
    EXPECT_FALSE(SoundClip::FindMusic(""));
}
