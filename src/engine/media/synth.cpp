/*
 * Reads one-line descriptions of sounds and computes their samples. ReadLayers splits a text at
 * "+" and reads a wave, pitch, seconds, volume and options for each layer; Render then adds a
 * layer to a shared mix, which RenderEffect finally turns into samples. Within Render the signal
 * runs from the oscillator through the filter and the loudness curve to the echoes. The ranges
 * checked while reading are what keep the later divisions and logarithms defined, so a layer built
 * by hand must respect them too.
 */
#include "engine/media/synth.h"

#include <fmt/format.h>

#include <array>
#include <cmath>
#include <numbers>

#include "engine/base/text.h"

namespace zel {

namespace {

constexpr float kRate = kSoundRate;
constexpr float kPi = std::numbers::pi_v<float>;

template <class T>
struct Named {
    std::string_view name;
    T value;
};
constexpr Named<Shape> kShapes[] = {{"sine", Shape::Sine},
                                    {"triangle", Shape::Triangle},
                                    {"square", Shape::Square},
                                    {"saw", Shape::Saw},
                                    {"noise", Shape::Noise}};
constexpr Named<Filter> kFilters[] = {{"low", Filter::Low}, {"band", Filter::Band}, {"high", Filter::High}};

// Where second is set, the option needs two numbers, as in "fm=2,1.5"; otherwise a second number
// is an error.
struct Option {
    std::string_view name;
    float Layer::*value;
    float low, high;
    float Layer::*second = nullptr;
    float secondLow = 0, secondHigh = 0;
};
// Some limits guard the arithmetic: Loudness divides by release and Render by step, so neither may
// be 0, and an echo share near 1 would give a huge number of echoes.
constexpr Option kOptions[] = {
    {"at", &Layer::at, 0, 10},
    {"attack", &Layer::attack, 0, 10},
    {"sustain", &Layer::sustain, 0, 1},
    {"release", &Layer::release, 0.001f, 5},
    {"step", &Layer::step, 0.005f, 5},
    {"pan", &Layer::pan, -1, 1},
    {"room", &Layer::room, 0, 1},
    {"fm", &Layer::fmRatio, 0, 20, &Layer::fmDepth, 0, 5},
    {"vibrato", &Layer::vibratoRate, 0, 100, &Layer::vibratoDepth, 0, 24},
    {"echo", &Layer::echo, 0.005f, 2, &Layer::echoShare, 0, 0.9f},
};

bool ReadPitch(std::string_view text, float& hertz) {
    // Keys are tried first: "a4" gives 440. Plain numbers below 20 are later taken by Render as
    // multiples of the base pitch.
    const int key = ReadKey(text);
    if (key >= 0) hertz = HertzOfKey(static_cast<float>(key));
    return key >= 0 || ReadNumber(text, hertz, 0.01f, 16000);
}

bool ReadGlide(std::string_view text, Glide& glide) {
    if (!ReadPitch(TakeUntil(text, '>'), glide.from)) return false;
    glide.to = glide.from;
    return text.empty() || ReadPitch(text, glide.to);
}

bool ReadOption(std::string_view name, std::string_view value, Layer& layer) {
    if (name == "arp") {
        // A bad number leaves the layer half filled, which does no harm, as ReadLayers then drops
        // the whole list.
        while (!value.empty())
            if (!ReadNumber(TakeUntil(value, ','), layer.arp.emplace_back(), -48, 48)) return false;
        return !layer.arp.empty();
    }
    for (const auto& [filter, kind] : kFilters)
        if (filter == name) {
            layer.filter = kind;
            return ReadGlide(TakeUntil(value, ','), layer.corner) &&
                   (value.empty() || ReadNumber(value, layer.sharpness, 0.3f, 30));
        }
    for (const Option& option : kOptions)
        if (option.name == name)
            return ReadNumber(TakeUntil(value, ','), layer.*option.value, option.low, option.high) &&
                   (option.second ? ReadNumber(value, layer.*option.second, option.secondLow, option.secondHigh)
                                  : value.empty());
    return false;
}

bool ReadLayer(std::string_view text, Layer& layer, std::string& failure) {
    const std::string_view wave = TakeWord(text);
    const auto* shape =
        std::find_if(std::begin(kShapes), std::end(kShapes), [&](const auto& each) { return each.name == wave; });
    if (shape == std::end(kShapes)) {
        failure = fmt::format("\"{}\" is no wave", wave);
        return false;
    }
    layer.shape = shape->value;
    // Seconds must stay above 0, since Loudness and Render divide by them.
    if (!ReadGlide(TakeWord(text), layer.pitch) || !ReadNumber(TakeWord(text), layer.seconds, 0.001f, 10) ||
        !ReadNumber(TakeWord(text), layer.volume, 0, 10)) {
        failure = fmt::format("pitch, seconds and volume expected after \"{}\"", wave);
        return false;
    }
    for (std::string_view word = TakeWord(text); !word.empty(); word = TakeWord(text)) {
        // TakeUntil eats into value, while word stays whole for the message.
        std::string_view value = word;
        const std::string_view name = TakeUntil(value, '=');
        if (ReadOption(name, value, layer)) continue;
        failure = fmt::format("\"{}\" is no option", word);
        return false;
    }
    return true;
}

// What lies behind the point, for numbers from 0 up. (The standard floor is a call on plain x86-64.)
float Fraction(float value) { return value - static_cast<float>(static_cast<int>(value)); }

// A sine of a phase from 0 up, where 1 is a full turn: two parabolas, rounded off. No ear tells the difference.
float Sine(float phase) {
    // At phase 0.125, x is 0.375 and y 0.75, which gives 0.708 where the true sine has 0.707.
    const float x = 0.5f - Fraction(phase);
    const float y = x * (8 - 16 * std::abs(x));
    return y * (0.775f + 0.225f * std::abs(y));
}

// A saw whose jump is rounded off, so that it holds no tones above half the rate.
float Saw(float phase, float step) {
    const auto near = [step](float distance) {
        const float part = 1 - distance / step;
        return 0.5f * (part + std::abs(part));  // 0 from a step on
    };
    phase = Fraction(phase);
    // Within one step of the jump the squares pull both sides to 0: at phase 0 the sum is -1 + 1.
    // The step must be above 0, and below 0.5 so that the two zones don't meet.
    const float after = near(phase), before = near(1 - phase);
    return 2 * phase - 1 + after * after - before * before;
}

template <Shape shape>
float Cycle(float phase, float step) {
    switch (shape) {
        case Shape::Triangle:
            return 1 - 4 * std::abs(Fraction(phase) - 0.5f);
        case Shape::Square:
            // Two saws half a turn apart cancel their slopes and leave two flat levels, with both
            // jumps already rounded.
            return 0.6f * (Saw(phase, step) - Saw(phase + 0.5f, step));
        case Shape::Saw:
            return 0.7f * Saw(phase, step);
        default:
            return Sine(phase);
    }
}

struct Oscillator {
    float phase = 0, bend = 0;
    // Must not be 0, or the shifts in FillNoise would give 0 for ever. The fixed start makes a
    // layer's noise the same at each rendering.
    std::uint32_t noise = 0x9E3779B9;

    // Each sample from the first phase, none from the one before: the compiler makes several at once.
    template <Shape shape>
    void Fill(float* out, int count, float step, float bendStep, float depth) {
        if (depth > 0)
            for (int i = 0; i < count; ++i) {
                const float at = static_cast<float>(i);
                // The 8 keeps it above 0, however deep it bends.
                out[i] = Cycle<shape>(8 + phase + at * step + depth * Sine(bend + at * bendStep), step);
            }
        else
            for (int i = 0; i < count; ++i) out[i] = Cycle<shape>(phase + static_cast<float>(i) * step, step);
        // Only the plain advance is carried over, without the bend, so bending never makes the
        // pitch drift. Keeping the fraction saves precision in long sounds and joins the steps
        // without a click.
        phase = Fraction(phase + static_cast<float>(count) * step);
        bend = Fraction(bend + static_cast<float>(count) * bendStep);
    }
    void FillNoise(float* out, int count, float volume) {
        for (int i = 0; i < count; ++i) {
            noise ^= noise << 13, noise ^= noise >> 17, noise ^= noise << 5;
            out[i] = volume * static_cast<float>(static_cast<std::int32_t>(noise)) / 2147483648.f;
        }
    }
};

// A state-variable filter, stable however fast its corner moves.
struct FilterState {
    // The filter's memory, carried from one Run to the next; each signal needs a state of its own.
    float a = 0, b = 0;

    void Run(Filter kind, float corner, float sharpness, float* data, int count) {
        // The corner stays below half the rate, where the tangent would run off to infinity.
        const float g = std::tan(kPi * std::clamp(corner, 15.f, kRate * 0.45f) / kRate), k = 1 / sharpness;
        const float a1 = 1 / (1 + g * (g + k)), a2 = g * a1, a3 = g * a2;
        // The band output is scaled by k, so that its peak at the corner is 1 whatever the
        // sharpness.
        const float low = kind == Filter::Low, band = kind == Filter::Band ? k : 0, high = kind == Filter::High;
        for (int i = 0; i < count; ++i) {
            const float in = data[i], rest = in - b;
            const float v1 = a1 * a + a2 * rest, v2 = b + a2 * a + a3 * rest;
            a = 2 * v1 - a;
            b = 2 * v2 - b;
            data[i] = low * v2 + band * v1 + high * (in - k * v1 - v2);
        }
    }
};

float Loudness(const Layer& layer, float t, float held) {
    const float rise = t < layer.attack ? t / layer.attack : 1;
    // Falls from 1 towards sustain once the attack is over. After another layer.seconds about 2%
    // of the way is left: with a sustain of 0.5 that is 0.509.
    const float fall =
        layer.sustain + (1 - layer.sustain) * std::exp(-4 * std::max(t - layer.attack, 0.f) / layer.seconds);
    // The release starts at held, which the caller may choose apart from layer.seconds. It reaches
    // 0 at held + release, where Render stops.
    const float end = t > held ? std::max(1 - (t - held) / layer.release, 0.f) : 1;
    return rise * fall * end * end;
}

}  // namespace

// Moves by equal ratios, as the ear hears pitch: halfway from 440 to 880 lies 622. Past the end,
// as in the release, it stays at the last value.
float Glide::At(float part) const { return from == to ? from : from * std::pow(to / from, std::min(part, 1.f)); }

bool ReadNumber(std::string_view text, float& value, float low, float high) {
    const std::optional<float> read = ParseNumber<float>(text);
    // Written as a negated "inside" so that NaN is refused as well. On failure value is left
    // alone.
    if (!read || !(*read >= low && *read <= high)) return false;
    value = *read;
    return true;
}

int ReadKey(std::string_view text) {
    static constexpr int kSteps[] = {9, 11, 0, 2, 4, 5, 7};  // a to g
    if (text.size() < 2 || text.front() < 'a' || text.front() > 'g') return -1;
    const char octave = text.back();
    const std::string_view sign = text.substr(1, text.size() - 2);
    if (octave < '0' || octave > '8' || (sign != "" && sign != "#" && sign != "b")) return -1;
    // "a4" gives 9 + 12 * 5 = 69 and "bb4" gives 11 - 1 + 60 = 70. The lowest, "cb0", is 11, so -1
    // can't be mistaken for a key.
    return kSteps[text.front() - 'a'] + (sign == "#") - (sign == "b") + 12 * (octave - '0' + 1);
}

float HertzOfKey(float key) { return 440 * std::exp2((key - 69) / 12); }

std::vector<Layer> ReadLayers(std::string_view text, std::string& failure) {
    std::vector<Layer> layers;
    // Runs at least once, so that an empty text fails with a message. One bad layer empties the
    // result, which is how callers see the failure.
    do {
        if (!ReadLayer(TakeUntil(text, '+'), layers.emplace_back(), failure)) return {};
    } while (!text.empty());
    return layers;
}

void Render(const Layer& layer, float hertz, float held, std::vector<float>& mix) {
    // Everything but the wave itself moves in steps of a millisecond.
    constexpr int kStep = kSoundRate / 1000;
    const std::size_t start = static_cast<std::size_t>(layer.at * kRate);
    // Cut to whole steps, because the loop below writes a full step each time and must end within
    // the mix.
    const std::size_t length = static_cast<std::size_t>((held + layer.release) * kRate) / kStep * kStep;
    const std::size_t echo = static_cast<std::size_t>(layer.echo * kRate);
    // Counts the echoes until their share has sunk to about 0.03: a share of 0.5 gives 5, the last
    // at 0.031.
    const int echoes = layer.echoShare > 0 ? static_cast<int>(std::log(0.03f) / std::log(layer.echoShare)) : 0;
    mix.resize(std::max(mix.size(), start + length + echo * static_cast<std::size_t>(echoes)));

    // Below 20 a value is a multiple of the base pitch, from there on it is in hertz: with a base
    // of 220, 2 means 440, and 800 stays 800.
    const auto place = [&](float value) { return value < 20 ? value * hertz : value; };
    const Glide pitch{place(layer.pitch.from), place(layer.pitch.to)};
    const Glide corner{place(layer.corner.from), place(layer.corner.to)};
    Oscillator oscillator;
    FilterState colour, filter;
    std::array<float, kStep> data;
    float* const out = data.data();
    float loud = Loudness(layer, 0, held);
    for (std::size_t done = 0; done < length; done += kStep) {
        const float t = static_cast<float>(done) / kRate, part = t / layer.seconds;
        float now = pitch.At(part);
        if (!layer.arp.empty())
            now *= std::exp2(layer.arp[std::min(static_cast<std::size_t>(t / layer.step), layer.arp.size() - 1)] / 12);
        if (layer.vibratoDepth > 0) now *= std::exp2(layer.vibratoDepth * Sine(t * layer.vibratoRate) / 12);
        const float next = Loudness(layer, t + 0.001f, held);

        // The cap keeps the tone below half the rate, as Saw needs. The bend follows the loudness,
        // so the sound grows plainer as it fades.
        const float step = std::min(now / kRate, 0.45f), bendStep = step * layer.fmRatio, bend = layer.fmDepth * loud;
        switch (layer.shape) {
            case Shape::Sine:
                oscillator.Fill<Shape::Sine>(out, kStep, step, bendStep, bend);
                break;
            case Shape::Triangle:
                oscillator.Fill<Shape::Triangle>(out, kStep, step, bendStep, bend);
                break;
            case Shape::Square:
                oscillator.Fill<Shape::Square>(out, kStep, step, bendStep, bend);
                break;
            case Shape::Saw:
                oscillator.Fill<Shape::Saw>(out, kStep, step, bendStep, bend);
                break;
            case Shape::Noise:
                // As loud as before, however little of it the colour leaves.
                oscillator.FillNoise(out, kStep, std::sqrt(kRate / (3 * std::clamp(now, 100.f, kRate / 3))));
                colour.Run(Filter::Low, now, 1, out, kStep);
                break;
        }
        if (layer.filter != Filter::None) filter.Run(layer.filter, corner.At(part), layer.sharpness, out, kStep);

        // Loudness runs in a straight line to its value at the end of the step; a jump between
        // steps would be heard as a buzz.
        const float slope = (next - loud) / kStep;
        for (int i = 0; i < kStep; ++i) out[i] *= layer.volume * (loud + slope * static_cast<float>(i));
        loud = next;
        float share = 1;
        // Round 0 is the sound itself, at full share. The resize above already made room for the
        // last echo.
        for (int e = 0; e <= echoes; ++e, share *= layer.echoShare) {
            float* to = &mix[start + done + echo * static_cast<std::size_t>(e)];
            for (int i = 0; i < kStep; ++i) to[i] += out[i] * share;
        }
    }
}

Wave RenderEffect(const std::vector<Layer>& layers, float hertz) {
    std::vector<float> mix;
    // The layers add up in one mix, which grows to fit the longest, so their order doesn't matter.
    for (const Layer& layer : layers) Render(layer, hertz, layer.seconds, mix);
    Wave wave;
    wave.length = static_cast<int>(mix.size());
    wave.samples.resize(mix.size());
    std::transform(mix.begin(), mix.end(), wave.samples.begin(), ToSample);
    return wave;
}

}  // namespace zel
