// Sounds and tunes made from short texts.
//
// An effect is one or more layers joined by "+":
//     wave from[>to] seconds volume [option=value …]
//   wave     sine, triangle, square, saw, noise, bell, pluck
//   from, to pitches: 440 or a4; noise takes them as its brightness
//   options  at=seconds (start)  attack=seconds  arp=0,4,7 (half tones, one after another)  step=seconds fm=ratio,depth
//            vibrato=hertz,depth  echo=seconds,share  low=hertz (filter)
//
// A tune gives its tempo, its chords and what plays them:
//     tempo 96
//     style calm                      calm, walk, march, battle, boss, bright, dark, fanfare
//     chords Am F C G                 one a bar
//     melody e5 - g5 a5 | …           eighths: a note, "-" held, "." silent; bars between "|"
#pragma once

#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

namespace zel {

struct Waves {
    int rate = 44100;
    std::vector<std::int16_t> samples;  // one channel
};

// Empty, with the reason in `failure`, when the text is no description.
Waves RenderEffect(std::string_view text, std::string* failure = nullptr);
Waves RenderTune(std::string_view text, std::string* failure = nullptr);

}  // namespace zel
