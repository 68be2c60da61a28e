// Sounds made from short texts: one or more layers, joined by "+".
//
//     wave pitch seconds volume [option=value …]
//
//   wave      sine, triangle, square, saw, noise
//   pitch     hertz or a note, "440", "a4", "f#5"; "880>220" glides. A number below 20, which nobody could hear, is a
//             multiple of the pitch that the sound is played at: "1" the note itself, "0.5" an octave below.
//             For noise it is the place of its colour.
//   seconds   how long it takes to die away, and to glide
//
//   at=0.1              begins later
//   attack=0.01         rises so long
//   sustain=0.5         stays at this part of its volume for as long as a note is held
//   release=0.1         dies away so long once it is let go
//   low=900>300,4       lets through what is lower, gliding; the second number sharpens the edge. So do high= and band=
//   fm=3.5,0.4          bends the wave by a sine of 3.5 times its pitch, most at its loudest: bells, brass
//   vibrato=5,0.2       5 times a second, by 0.2 half tones
//   arp=0,4,7           half tones, one after another …
//   step=0.06           … each so long
//   echo=0.2,0.4        comes back after 0.2 seconds with 0.4 of its volume, and again
//   pan=-0.5            from -1, left, to 1 (music only)
//   room=0.3            how much of it fills the room (music only)
#pragma once

#include <cmath>
#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

namespace zel {

constexpr int kSoundRate = 32000;

// Samples, ready to be played.
struct Wave {
    std::vector<std::int16_t> samples;  // left and right in turn when there are two channels
    int channels = 1;
    // In frames. A loop goes from loopStart to the end.
    int length = 0, loopStart = 0;
};

struct Glide {
    float from = 0, to = 0;
    float At(float part) const;
};

enum class Shape { Sine, Triangle, Square, Saw, Noise };
enum class Filter { None, Low, Band, High };

struct Layer {
    Shape shape = Shape::Sine;
    Glide pitch;
    float seconds = 0, volume = 0;
    float at = 0, attack = 0.002f, sustain = 0, release = 0.02f;
    Filter filter = Filter::None;
    Glide corner;
    float sharpness = 0.7f;
    float fmRatio = 0, fmDepth = 0, vibratoRate = 0, vibratoDepth = 0;
    std::vector<float> arp;
    float step = 0.06f, echo = 0, echoShare = 0, pan = 0, room = 0;
};

// False when the text is no number from low to high, and nothing else.
bool ReadNumber(std::string_view text, float& value, float low, float high);

// Empty, with the reason in `failure`, when the text is no description.
std::vector<Layer> ReadLayers(std::string_view text, std::string& failure);

// The key of a note, "a4" is 69; -1 when the text is none.
int ReadKey(std::string_view text);
float HertzOfKey(float key);

// Adds the layer, played at this pitch and held so long, to the end of which `mix` grows.
void Render(const Layer& layer, float hertz, float held, std::vector<float>& mix);

// Presses what is too loud together, softly, instead of cutting it off.
inline std::int16_t ToSample(float value) {
    return static_cast<std::int16_t>(32000 * value / std::sqrt(1 + value * value));
}

// An effect: all layers, each held for as long as it says.
Wave RenderEffect(const std::vector<Layer>& layers, float hertz);

}  // namespace zel
