#include "engine/media/synth.h"

#include <fmt/format.h>

#include <algorithm>
#include <array>
#include <charconv>
#include <cmath>

namespace zel {

namespace {

constexpr float kTurn = 6.28318531f;

std::string_view Word(std::string_view& text) {
    while (!text.empty() && static_cast<unsigned char>(text.front()) <= ' ') text.remove_prefix(1);
    const std::size_t end = std::min(text.find_first_of(" \t\r\n"), text.size());
    const std::string_view word = text.substr(0, end);
    text.remove_prefix(end);
    return word;
}

std::string_view Piece(std::string_view& text, char separator) {
    const std::size_t end = std::min(text.find(separator), text.size());
    const std::string_view piece = text.substr(0, end);
    text.remove_prefix(std::min(end + 1, text.size()));
    return piece;
}

float Number(std::string_view text, float otherwise = 0) {
    float value = otherwise;
    std::from_chars(text.data(), text.data() + text.size(), value);
    return value;
}

// "a4" or "f#3" as a key of the piano, -1 when it is none. A4 is 69.
int Key(std::string_view text) {
    static constexpr int kSteps[] = {9, 11, 0, 2, 4, 5, 7};  // a to g
    if (text.empty() || text.front() < 'a' || text.front() > 'g') return -1;
    int key = kSteps[text.front() - 'a'];
    text.remove_prefix(1);
    if (text.starts_with('#')) ++key, text.remove_prefix(1);
    if (text.size() != 1 || text.front() < '0' || text.front() > '9') return -1;
    return key + 12 * (text.front() - '0' + 1);
}
float Hertz(float key) { return 440 * std::pow(2.f, (key - 69) / 12); }
float Pitch(std::string_view text) {
    const int key = Key(text);
    return key >= 0 ? Hertz(static_cast<float>(key)) : Number(text);
}

struct Noise {
    std::uint32_t state = 0x9E3779B9;
    float Next() {
        state ^= state << 13, state ^= state >> 17, state ^= state << 5;
        return static_cast<float>(static_cast<std::int32_t>(state)) / 2147483648.f;
    }
};

// One cycle from a phase of 0 to 1.
float Cycle(char wave, float phase) {
    switch (wave) {
        case 't':
            return 4 * std::abs(phase - 0.5f) - 1;
        case 'q':
            return phase < 0.5f ? 0.7f : -0.7f;
        case 'w':
            return 2 * phase - 1;
        default:
            return std::sin(phase * kTurn);
    }
}

Waves ToWaves(std::vector<float>& mix, int rate, float loudest) {
    float peak = 1e-6f;
    for (const float sample : mix) peak = std::max(peak, std::abs(sample));
    // Only what would clip is turned down: quiet sounds are meant to be quiet.
    const float gain = peak > loudest ? loudest / peak : 1;
    Waves waves{rate, std::vector<std::int16_t>(mix.size())};
    for (std::size_t i = 0; i < mix.size(); ++i) waves.samples[i] = static_cast<std::int16_t>(mix[i] * gain * 32767);
    return waves;
}

struct Layer {
    std::string_view wave;
    float from = 440, to = 440, seconds = 0.1f, volume = 0.5f, at = 0, attack = 0.003f, step = 0.06f;
    float fmRatio = 0, fmDepth = 0, vibratoRate = 0, vibratoDepth = 0, echo = 0, echoShare = 0, low = 0;
    std::vector<float> arp;
};

bool ReadLayer(std::string_view text, Layer& layer, std::string* failure) {
    const auto fail = [&](std::string_view what, std::string_view word) {
        if (failure) *failure = fmt::format("{} \"{}\"", what, word);
        return false;
    };
    layer.wave = Word(text);
    static constexpr std::string_view kWaves[] = {"sine", "triangle", "square", "saw", "noise", "bell", "pluck"};
    if (std::find(std::begin(kWaves), std::end(kWaves), layer.wave) == std::end(kWaves))
        return fail("no wave", layer.wave);
    std::string_view pitch = Word(text);
    layer.from = Pitch(Piece(pitch, '>'));
    layer.to = pitch.empty() ? layer.from : Pitch(pitch);
    layer.seconds = Number(Word(text));
    layer.volume = Number(Word(text));
    if (layer.from <= 0 || layer.to <= 0 || layer.seconds <= 0 || layer.seconds > 10)
        return fail("no pitch and length in", layer.wave);
    while (!text.empty()) {
        std::string_view option = Word(text);
        if (option.empty()) break;
        const std::string_view name = Piece(option, '=');
        const float first = Number(option);
        std::string_view rest = option;
        Piece(rest, ',');
        if (name == "at")
            layer.at = std::clamp(first, 0.f, 10.f);
        else if (name == "attack")
            layer.attack = first;
        else if (name == "step")
            layer.step = std::max(first, 0.01f);
        else if (name == "low")
            layer.low = first;
        else if (name == "fm")
            layer.fmRatio = first, layer.fmDepth = Number(rest);
        else if (name == "vibrato")
            layer.vibratoRate = first, layer.vibratoDepth = Number(rest);
        else if (name == "echo")
            layer.echo = std::clamp(first, 0.f, 2.f), layer.echoShare = std::clamp(Number(rest), 0.f, 0.8f);
        else if (name == "arp") {
            while (!option.empty()) layer.arp.push_back(Number(Piece(option, ',')));
        } else
            return fail("no option", name);
    }
    return true;
}

void AddLayer(std::vector<float>& mix, const Layer& layer, int rate) {
    const std::size_t start = static_cast<std::size_t>(layer.at * static_cast<float>(rate));
    const std::size_t length = static_cast<std::size_t>(layer.seconds * static_cast<float>(rate));
    const int echoes = layer.echoShare > 0 ? 4 : 0;
    const std::size_t echoStep = static_cast<std::size_t>(layer.echo * static_cast<float>(rate));
    if (mix.size() < start + length + echoStep * static_cast<std::size_t>(echoes))
        mix.resize(start + length + echoStep * static_cast<std::size_t>(echoes));
    const bool noise = layer.wave == "noise", bell = layer.wave == "bell", pluck = layer.wave == "pluck";
    const char wave = layer.wave == "triangle" ? 't' : layer.wave == "square" ? 'q' : layer.wave == "saw" ? 'w' : 's';
    Noise source;
    float phase = 0, second = 0, filtered = 0, held = 0;
    const float second1 = 1 / static_cast<float>(rate);
    for (std::size_t i = 0; i < length; ++i) {
        const float t = static_cast<float>(i) * second1, part = t / layer.seconds;
        float hertz = layer.from * std::pow(layer.to / layer.from, part);
        if (!layer.arp.empty()) {
            const std::size_t index = std::min(static_cast<std::size_t>(t / layer.step), layer.arp.size() - 1);
            hertz *= std::pow(2.f, layer.arp[index] / 12);
        }
        if (layer.vibratoDepth > 0) hertz *= 1 + layer.vibratoDepth * std::sin(t * layer.vibratoRate * kTurn);
        float sample;
        if (noise) {
            // A low-pass whose corner is the pitch gives the noise its colour.
            const float open = std::min(hertz * kTurn * second1, 1.f);
            held += (source.Next() - held) * open;
            sample = held * std::sqrt(1 / std::max(open, 0.02f)) * 0.6f;
        } else {
            second += hertz * (bell ? 2.76f : std::max(layer.fmRatio, 0.f)) * second1;
            const float bend =
                bell ? 0.32f * (1 - part) * std::sin(second * kTurn) : layer.fmDepth * std::sin(second * kTurn);
            phase += hertz * second1;
            phase -= std::floor(phase);
            float at = phase + bend;
            at -= std::floor(at);
            sample = Cycle(pluck ? 'w' : wave, at);
            if (pluck) {
                filtered +=
                    (sample - filtered) * std::clamp(hertz * 8 * (1 - part) * (1 - part) * kTurn * second1, 0.02f, 1.f);
                sample = filtered;
            }
        }
        if (layer.low > 0 && !pluck) {
            filtered += (sample - filtered) * std::min(layer.low * kTurn * second1, 1.f);
            sample = filtered;
        }
        const float fade = bell || pluck ? std::exp(-5 * part) * (1 - part) : (1 - part) * (1 - part * 0.4f);
        const float attack = std::min(t / std::max(layer.attack, 0.001f), 1.f);
        const float value = sample * fade * attack * layer.volume;
        float share = 1;
        for (int echo = 0; echo <= echoes; ++echo, share *= layer.echoShare)
            mix[start + i + echoStep * static_cast<std::size_t>(echo)] += value * share;
    }
}

}  // namespace

Waves RenderEffect(std::string_view text, std::string* failure) {
    constexpr int kRate = 32000;
    std::vector<float> mix;
    while (!text.empty()) {
        Layer layer;
        if (!ReadLayer(Piece(text, '+'), layer, failure)) return {};
        AddLayer(mix, layer, kRate);
    }
    return ToWaves(mix, kRate, 0.9f);
}

// ---------------------------------------------------------------------------------------------------------------------

namespace {

struct Chord {
    int root;  // 0 to 11 from c
    std::array<int, 4> steps;
};

bool ReadChord(std::string_view text, Chord& chord) {
    static constexpr int kSteps[] = {9, 11, 0, 2, 4, 5, 7};
    if (text.empty() || text.front() < 'A' || text.front() > 'G') return false;
    chord.root = kSteps[text.front() - 'A'];
    text.remove_prefix(1);
    if (text.starts_with('#')) chord.root++, text.remove_prefix(1);
    if (text.starts_with('b')) chord.root--, text.remove_prefix(1);
    chord.root = (chord.root + 12) % 12;
    if (text == "")
        chord.steps = {0, 4, 7, 12};
    else if (text == "m")
        chord.steps = {0, 3, 7, 12};
    else if (text == "7")
        chord.steps = {0, 4, 7, 10};
    else if (text == "m7")
        chord.steps = {0, 3, 7, 10};
    else if (text == "M7")
        chord.steps = {0, 4, 7, 11};
    else if (text == "sus4")
        chord.steps = {0, 5, 7, 12};
    else if (text == "dim")
        chord.steps = {0, 3, 6, 9};
    else
        return false;
    return true;
}

// Who plays what in a bar of sixteen steps: "x" a stroke, "o" a softer one.
struct Style {
    std::string_view name, kick, snare, hat, bass;
    std::string_view arp;  // which tone of the chord, "-" none
    float pad, arpVolume, leadVolume;
    char lead;
};
constexpr Style kStyles[] = {
    {"calm", "x.........o.....", "................", "................", "x.......o.......", "0-1-2-3-2-1-2-1-", 0.16f,
     0.17f, 0.24f, 's'},
    {"walk", "x.....x.x.......", "....o.......o...", "..o...o...o...o.", "x.....x...x.....", "0-2-1-2-3-2-1-2-", 0.11f,
     0.15f, 0.24f, 't'},
    {"march", "x...x...x...x...", "....x.......x.oo", "x.o.x.o.x.o.x.o.", "x...x...x...x...", "0-1-2-1-0-1-2-3-", 0.10f,
     0.12f, 0.24f, 'q'},
    {"battle", "x..x..x.x..x..x.", "....x.......x...", "xoxoxoxoxoxoxoxo", "x.xx.x.xx.xx.x.x", "0120123201201232",
     0.09f, 0.11f, 0.25f, 'w'},
    {"boss", "x.x...x.x.x...x.", "....x..o....x.xx", "x.xox.xox.xox.xo", "xxxxxxxxxxxxxxxx", "0-3-2-3-1-3-2-3-", 0.13f,
     0.10f, 0.27f, 'w'},
    {"bright", "x.....x...x.....", "....x.......x...", "x.x.x.x.x.x.x.x.", "x..x..x.x..x..x.", "0-2-3-2-1-2-3-2-",
     0.09f, 0.17f, 0.24f, 't'},
    {"dark", "x...............", "................", "........o.......", "x...............", "0---2---1---3---", 0.20f,
     0.12f, 0.20f, 's'},
    {"fanfare", "x...x...x.x.x...", "....x...x...x.xx", "x...x...x...x...", "x...x...x...x...", "0-1-2-3-0-1-2-3-",
     0.12f, 0.14f, 0.28f, 'w'},
};

struct Band {
    int rate;
    std::vector<float> mix;
    bool wraps;  // what rings on after the end belongs to the beginning: the tune is a loop

    template <class F>
    void Play(float at, float seconds, const F& sample) {
        const std::size_t start = static_cast<std::size_t>(at * static_cast<float>(rate));
        const std::size_t length = static_cast<std::size_t>(seconds * static_cast<float>(rate));
        std::size_t place = start % mix.size();
        for (std::size_t i = 0; i < length; ++i) {
            mix[place] += sample(static_cast<float>(i) / static_cast<float>(rate));
            if (++place == mix.size()) {
                if (!wraps) return;
                place = 0;
            }
        }
    }

    void Note(float at, float seconds, float key, float volume, char wave, float brightness, float release = 0.08f) {
        const float step = Hertz(key) / static_cast<float>(rate), open = std::min(brightness * step * kTurn, 1.f);
        float phase = 0, low = 0;
        Play(at, seconds + release, [&, seconds](float t) {
            phase += step * (1 + (t > 0.25f ? 0.004f * std::sin(t * 33) : 0));
            phase -= std::floor(phase);
            low += (Cycle(wave, phase) - low) * open;
            const float end = t > seconds ? std::max(1 - (t - seconds) / release, 0.f) : 1;
            return low * volume * std::min(t / 0.012f, 1.f) * end * (0.55f + 0.45f * std::exp(-t * 3));
        });
    }
    void Pluck(float at, float key, float volume) {
        const float step = Hertz(key) / static_cast<float>(rate);
        float phase = 0, low = 0;
        Play(at, 0.5f, [&](float t) {
            phase += step;
            phase -= std::floor(phase);
            low += (Cycle('t', phase) + 0.3f * Cycle('q', phase) - low) * std::min(step * 20 * std::exp(-t * 5), 1.f);
            return low * volume * std::exp(-t * 7) * std::min(t / 0.003f, 1.f) * (1 - t * 2);
        });
    }
    void Pad(float at, float seconds, float key, float volume) {
        const float step = Hertz(key) / static_cast<float>(rate);
        float a = 0, b = 0.37f, low = 0;
        Play(at, seconds + 0.3f, [&, seconds](float t) {
            a += step * 1.003f, b += step * 0.997f;
            a -= std::floor(a), b -= std::floor(b);
            low += (a + b - 1 - low) * std::min(step * 9, 1.f);
            return low * volume * std::min(t / 0.25f, 1.f) * std::min(std::max((seconds + 0.3f - t) / 0.3f, 0.f), 1.f);
        });
    }
    void Kick(float at, float volume) {
        float phase = 0;
        Play(at, 0.22f, [&](float t) {
            phase += (48 + 130 * std::exp(-t * 32)) / static_cast<float>(rate);
            return std::sin(phase * kTurn) * volume * std::exp(-t * 14) * (1 - t / 0.22f);
        });
    }
    void Hit(float at, float volume, float decay, float body) {
        Noise noise;
        float last = 0;
        Play(at, 0.2f, [&](float t) {
            const float now = noise.Next(), high = now - last;
            last = now;
            return (high * 0.5f + std::sin(t * 190 * kTurn) * body) * volume * std::exp(-t * decay) * (1 - t / 0.2f);
        });
    }
};

}  // namespace

Waves RenderTune(std::string_view text, std::string* failure) {
    const auto fail = [&](std::string_view what, std::string_view word) {
        if (failure) *failure = fmt::format("{} \"{}\"", what, word);
        return Waves();
    };
    float tempo = 100;
    const Style* style = &kStyles[0];
    std::vector<Chord> chords;
    std::vector<int> melody;  // eighths; -1 silent, -2 held
    bool once = false;
    while (!text.empty()) {
        std::string_view line = Piece(text, '\n');
        line = line.substr(0, line.find("//"));
        const std::string_view name = Word(line);
        if (name.empty()) continue;
        if (name == "tempo") {
            tempo = std::clamp(Number(Word(line), 100), 40.f, 240.f);
        } else if (name == "style") {
            const std::string_view wanted = Word(line);
            const auto it =
                std::find_if(std::begin(kStyles), std::end(kStyles), [&](const Style& s) { return s.name == wanted; });
            if (it == std::end(kStyles)) return fail("no style", wanted);
            style = it;
        } else if (name == "once") {
            once = true;
        } else if (name == "chords") {
            for (std::string_view word = Word(line); !word.empty(); word = Word(line))
                if (Chord chord; ReadChord(word, chord))
                    chords.push_back(chord);
                else
                    return fail("no chord", word);
        } else if (name == "melody") {
            for (std::string_view word = Word(line); !word.empty(); word = Word(line)) {
                if (word == "|") continue;
                const int note = word == "." ? -1 : word == "-" ? -2 : Key(word);
                if (note == -1 && word != ".") return fail("no note", word);
                melody.push_back(note);
            }
        } else {
            return fail("a tune has no", name);
        }
    }
    if (chords.empty()) return fail("a tune needs", "chords");
    constexpr int kRate = 22050;
    const float step = 60 / tempo / 4;  // a sixteenth
    const std::size_t bars = std::max(chords.size(), (melody.size() + 7) / 8);
    Band band{kRate,
              std::vector<float>(
                  static_cast<std::size_t>((static_cast<float>(bars) * 16 * step + (once ? 1.5f : 0)) * kRate)),
              !once};
    for (std::size_t bar = 0; bar < bars; ++bar) {
        const Chord& chord = chords[bar % chords.size()];
        const float start = static_cast<float>(bar) * 16 * step;
        for (int tone = 0; tone < 3; ++tone)
            band.Pad(start, 16 * step,
                     static_cast<float>(48 + chord.root + chord.steps[static_cast<std::size_t>(tone)]), style->pad);
        for (std::size_t i = 0; i < 16; ++i) {
            const float at = start + static_cast<float>(i) * step;
            const auto stroke = [i](std::string_view row) { return row[i] == 'x' ? 1.f : row[i] == 'o' ? 0.5f : 0.f; };
            if (const float v = stroke(style->kick)) band.Kick(at, 0.55f * v);
            if (const float v = stroke(style->snare)) band.Hit(at, 0.34f * v, 22, 0.35f);
            if (const float v = stroke(style->hat)) band.Hit(at, 0.11f * v, 60, 0);
            if (const float v = stroke(style->bass))
                band.Note(at, step * 1.7f, static_cast<float>(36 + chord.root - (chord.root > 7 ? 12 : 0)), 0.42f * v,
                          't', 14);
            if (style->arp[i] != '-')
                band.Pluck(
                    at,
                    static_cast<float>(60 + chord.root + chord.steps[static_cast<std::size_t>(style->arp[i] - '0')]),
                    style->arpVolume);
        }
    }
    for (std::size_t i = 0; i < melody.size(); ++i) {
        if (melody[i] < 0) continue;
        std::size_t end = i + 1;
        while (end < melody.size() && melody[end] == -2) ++end;
        const float at = static_cast<float>(i) * 2 * step, seconds = static_cast<float>(end - i) * 2 * step;
        band.Note(at, seconds * 0.92f, static_cast<float>(melody[i]), style->leadVolume, style->lead, 9);
        band.Note(at + 3 * step, seconds * 0.92f, static_cast<float>(melody[i]), style->leadVolume * 0.28f, style->lead,
                  6);  // its echo
    }
    return ToWaves(band.mix, kRate, 0.85f);
}

}  // namespace zel
