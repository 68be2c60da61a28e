/*
 * Checks the sound engine by measuring the waves that it renders rather than by comparing stored
 * audio. An effect goes from its text through ReadLayers to RenderEffect, while a tune goes
 * through RenderTune together with the instruments in kBand. Pitch and Loudest turn a stretch of
 * the result into one number that a test can compare. Texts that can't be read must give an empty
 * result and a reason.
 */
#include <gtest/gtest.h>

#include "engine/media/tune.h"

using namespace zel;

// How often the wave rises through zero in a second, which for plain waves is their pitch.
static int Pitch(const Wave& wave, float from, float to) {
    // The time is cut to a whole frame before the channels are multiplied in. The index therefore
    // lands on the first channel's sample, even when the time falls between two frames.
    const auto frame = [&](float at) {
        return static_cast<std::size_t>(at * kSoundRate) * static_cast<std::size_t>(wave.channels);
    };
    int count = 0;
    // Each step is one frame, so neighbours of the same channel are compared. The bound leaves
    // room for the frame that is looked at ahead.
    for (std::size_t i = frame(from); i + frame(1.f / kSoundRate) < frame(to); i += frame(1.f / kSoundRate))
        count += wave.samples[i] < 0 && wave.samples[i + frame(1.f / kSoundRate)] >= 0;
    // In a quarter of a second 110 rises make 440. One rise more or less shifts the result by 4
    // there, so callers have to allow for at least that much.
    return static_cast<int>(static_cast<float>(count) / (to - from));
}

static int Loudest(const Wave& wave, float from, float to) {
    int loudest = 0;
    // The index leaves out the number of channels, so the times are true seconds only for a wave
    // of one channel.
    for (std::size_t i = static_cast<std::size_t>(from * kSoundRate); i < static_cast<std::size_t>(to * kSoundRate);
         ++i)
        loudest = std::max(loudest, std::abs(static_cast<int>(wave.samples[i])));
    return loudest;
}

static Wave Effect(std::string_view text) {
    std::string failure;
    const std::vector<Layer> layers = ReadLayers(text, failure);
    // A failure is noted but doesn't stop the test, so the line below still runs with whatever
    // layers came back.
    EXPECT_EQ(failure, "") << text;
    return RenderEffect(layers, 100);
}

TEST(Synth, PlaysThePitchThatIsWritten) {
    // The slide from 200 to 800 rises by equal ratios: 200 * 4^t averages about 239 in the first
    // quarter and 676 in the last, where a straight line would give 275 and 725. In the case with
    // two layers the 300 lasts the whole second, but from 0.5 on the 900 is five times as loud and
    // decides where the wave crosses zero.
    const struct {
        const char* text;
        int first, last;  // in the first and the last quarter of a second
    } kCases[] = {
        {"sine 440 1 0.5 sustain=1", 440, 440},
        {"saw a3 1 0.5 sustain=1", 220, 220},
        {"square eb4 1 0.5 sustain=1", 311, 311},
        {"triangle 5 1 0.5 sustain=1", 500, 500},  // five times the pitch that it is played at
        {"sine 200 1 0.5 sustain=1 arp=0,12 step=0.5", 200, 400},
        {"sine 200>800 1 0.5 sustain=1", 238, 673},
        {"sine 300 1 0.1 sustain=1 + sine 900 1 0.5 at=0.5 sustain=1", 300, 900},
    };
    for (const auto& [text, first, last] : kCases) {
        EXPECT_NEAR(Pitch(Effect(text), 0, 0.25f), first, 6) << text;
        EXPECT_NEAR(Pitch(Effect(text), 0.75f, 1), last, 6) << text;
    }
}

TEST(Synth, ShapesTheSound) {
    // The tone lasts 0.05 seconds and its echo comes after half a second at half the level.
    // Between them must be near silence, which the first check below looks for.
    const Wave echo = Effect("sine 500 0.05 0.5 echo=0.5,0.5");
    EXPECT_LT(Loudest(echo, 0.2f, 0.45f), 10);
    EXPECT_NEAR(Loudest(echo, 0.5f, 0.6f), Loudest(echo, 0, 0.1f) / 2, 900);
    // Measured against the same tone without the filter, so the check doesn't hang on how loud a
    // volume of 0.5 comes out.
    EXPECT_LT(Loudest(Effect("sine 4000 0.3 0.5 low=400"), 0, 0.3f),
              Loudest(Effect("sine 4000 0.3 0.5"), 0, 0.3f) / 20);
    EXPECT_LT(Loudest(Effect("sine 100 0.3 0.5 high=2000"), 0, 0.3f), 500);
    // Two layers at a volume of 10 ask for far more than a sample can hold, and the peak still has
    // to stay within 32000.
    EXPECT_LE(Loudest(Effect("saw 100 0.3 10 + noise 900 0.3 10"), 0, 0.3f), 32000);
    const Wave end = Effect("saw 100 0.3 1 sustain=1");
    EXPECT_LT(std::abs(end.samples.back()), 200);  // no click
    // Noise has to come out the same at each rendering, sample for sample.
    EXPECT_EQ(Effect("noise 900 0.1 1").samples, Effect("noise 900 0.1 1").samples);
}

TEST(Synth, SaysWhatItCannotRead) {
    // The second text is a part of the message, which may stand anywhere in it.
    const std::pair<const char*, const char*> kCases[] = {
        {"", "is no wave"},
        {"violin 440 1 1", "\"violin\" is no wave"},
        {"sine", "pitch, seconds and volume"},
        {"sine h4 1 1", "pitch, seconds and volume"},
        {"sine 440 999 1", "pitch, seconds and volume"},
        {"sine 440 nan 1", "pitch, seconds and volume"},
        {"sine 440 1 1 + sine 440 1", "pitch, seconds and volume"},
        {"sine 440 1 1 wobble=3", "\"wobble=3\" is no option"},
        {"sine 440 1 1 echo=0.2,1", "\"echo=0.2,1\" is no option"},  // it would never end
        {"sine 440 1 1 low=300x", "is no option"},
        {"sine 440 1 1 arp=", "is no option"},
    };
    for (const auto& [text, reason] : kCases) {
        std::string failure;
        // One bad layer spoils the whole text: "sine 440 1 1 + sine 440 1" gives no layers, though
        // its first one can be read.
        EXPECT_TRUE(ReadLayers(text, failure).empty()) << text;
        EXPECT_NE(failure.find(reason), failure.npos) << text << ": " << failure;
    }
}

// ---------------------------------------------------------------------------------------------------------------------

static const std::string kBand = "tone = sine 1 0.5 0.5 sustain=1 release=0.01\ndrum = sine 300 0.4 0.5\n";

// At tempo 120 a beat is half a second, so the chords Am | G fill four seconds, and each half bar
// is one second with a pitch of its own. The tone keeps its level and fades within 0.01 seconds,
// so a note doesn't reach into the next window.
TEST(Tune, PlaysNotesChordsAndRepeats) {
    // A bar is two seconds.
    const struct {
        const char* line;
        // A line of one bar is repeated under both chords, and its numbers and letters follow the
        // chord of the moment. Even a held R moves along: "R - | - -" sounds 55 in the bar of Am
        // and 98 in the bar of G.
        std::array<int, 4> halves;  // pitch in each half bar, 0: silence
    } kCases[] = {
        {"tone a4 . | c5 -", {440, 0, 523, 523}}, {"tone a4 - . . c5 - - -", {440, 523, 440, 523}},  // one bar for two
        {"tone 1 2", {220, 261, 196, 246}},       // a3 c4 e4, then g3 b3 d4
        {"tone R O", {55, 110, 49 * 2, 98 * 2}},  // g lies above a, where a bass begins
        {"tone R - | - -", {55, 55, 98, 98}},     {"drum x . | . x", {300, 0, 0, 300}},
    };
    for (const auto& [line, halves] : kCases) {
        std::string failure;
        const Wave wave = RenderTune(kBand, fmt::format("tempo 120\npart a\nchords Am | G\n{}\nplay a", line), failure);
        ASSERT_EQ(failure, "") << line;
        // Two bars make four seconds, and three more follow the last bar.
        EXPECT_EQ(wave.length, (4 + 3) * kSoundRate) << line;
        // The window from 0.05 to 0.35 skips the fade of the note before and ends before the
        // drum's 0.4 seconds are over.
        for (std::size_t i = 0; i < halves.size(); ++i)
            EXPECT_NEAR(Pitch(wave, static_cast<float>(i) + 0.05f, static_cast<float>(i) + 0.35f), halves[i], 5)
                << line << ", half " << i;
    }
}

TEST(Tune, GoesRoundWithoutASeam) {
    std::string failure;
    // The long release, the room and the echo make notes ring on past their bar, so a loop that
    // was simply cut at the bar line would be heard to jump. The bar in the play line marks where
    // the repeated part begins.
    const std::string text =
        "tempo 97\nhall = saw 1 2 0.3 release=0.9 room=1 echo=0.21,0.5\npart start\nchords C\nhall c5 e5 g5 c6\n"
        "part a\nchords Am F\nhall a4 b4 c5 d5 e5 f5 g5 a5\nplay start | a a";
    const Wave wave = RenderTune(kBand, text, failure);
    ASSERT_EQ(failure, "");
    // Am F without a bar between them share one bar, so "a a" is two bars. A bar is cut to whole
    // frames before it is doubled.
    EXPECT_EQ(wave.length - wave.loopStart, 2 * static_cast<int>(60 / 97.f * 4 * kSoundRate));
    // What leads to the end is what led to the loop's beginning.
    for (int i = 1; i <= 2000; ++i)
        ASSERT_NEAR(wave.samples[static_cast<std::size_t>(2 * (wave.length - i))],
                    wave.samples[static_cast<std::size_t>(2 * (wave.loopStart - i))], 3);
    // With false as the last argument no samples are made, but the length and the loop's beginning
    // must be the same as in the full rendering.
    const Wave unheard = RenderTune(kBand, text, failure, false);
    EXPECT_EQ(unheard.length, wave.length);
    EXPECT_EQ(unheard.loopStart, wave.loopStart);
    EXPECT_TRUE(unheard.samples.empty());
}

TEST(Tune, SaysWhatItCannotRead) {
    // Lines are counted in the tune's own text, without those of kBand, and empty lines and
    // remarks count too. A "?" is joined with the step behind it, so "? c5" is reported as "?c5".
    const std::pair<const char*, const char*> kCases[] = {
        {"", "nothing is played"},
        {"tempo fast", "line 1: a tempo"},
        {"\n# c\nhorn = violin 1 1 1", "line 3: \"violin\" is no wave"},
        {"tone a4", "line 1: \"tone\" stands before the first part"},
        {"part a\nchords H", "line 2: \"H\" is no chord"},
        {"part a\nchords Cx", "line 2: \"Cx\" is no chord"},
        {"part a\nchords C | | D", "line 2: a bar without a chord"},
        {"part a\nchords C\nviola a4", "line 3: there is no instrument \"viola\""},
        {"part a\nchords C\ntone a4 ? c5", "line 3: \"?c5\" is no step"},
        {"part a\nchords C\ntone a4 a4 a4 a4 a4", "line 3: a bar can't have 5 steps"},
        {"part a\nchords C\ntone", "line 3: a bar can't have 0 steps"},
        {"part a\nplay a", "line 2: there is no part \"a\" with chords"},
        {"part a\nchords C\nplay a |", "line 3: nothing to play"},
    };
    for (const auto& [text, reason] : kCases) {
        std::string failure;
        EXPECT_EQ(RenderTune(kBand, text, failure).length, 0) << text;
        EXPECT_TRUE(failure.starts_with(reason)) << text << ": " << failure;
    }
}
