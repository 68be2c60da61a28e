/*
 * Turns the text of a tune into stereo samples in two stages that meet in one Tune. A Reader goes
 * through the rows, filling maps of instruments and parts and an order of pointers to parts. A
 * Player then lays those parts end to end in frames, turns steps into notes against the chords,
 * and mixes the rendered notes into buffers that get an echo of the room and a common loudness.
 * Lines, order and cached notes point into the Tune, so it must outlive the Player. Rows depend on
 * earlier ones: instruments come before their lines, chords before the part is played.
 */
#include "engine/media/tune.h"

#include <fmt/format.h>

#include <array>
#include <cmath>
#include <map>

#include "engine/base/text.h"

namespace zel {

namespace {

struct Chord {
    std::vector<int> keys;  // upwards from g3
    int root = 0;

    // The root counts as well: C and C/G have the same keys, yet a held R must move from one to
    // the other.
    bool operator==(const Chord&) const = default;
};

struct Tone {
    char kind;  // 'k' a key, '1' a tone of the chord; others as written
    int value = 0;
};
struct Step {
    std::vector<Tone> tones;
    bool held = false;
};
template <class T>
using Bars = std::vector<std::vector<T>>;

using Instruments = std::map<std::string, std::vector<Layer>, std::less<>>;

struct Line {
    // Lines are told apart by this address. A new description under an old name is assigned in
    // place, so lines already read take on the new sound.
    const std::vector<Layer>* instrument = nullptr;
    Bars<Step> bars;
};
struct Part {
    Bars<Chord> chords;
    std::vector<Line> lines;
};

struct Tune {
    float tempo = 100, beats = 4, swing = 0.5f;
    Instruments instruments;
    std::map<std::string, Part, std::less<>> parts;
    std::vector<const Part*> order;
    // Left at npos, it is never below the size of the order, and the tune ends instead of going
    // round.
    std::size_t loopFrom = std::string::npos;  // in the order
};

// Moves a key by octaves into the twelve that begin at `lowest`. Adding 12 before the second
// remainder is for keys below it: 33 with lowest 55 gives -22, then -10, then 2, so 57.
int Wrap(int key, int lowest) { return lowest + ((key - lowest) % 12 + 12) % 12; }

// Splits "Am7/G" into root "A", kind "m7" and bass "G", and puts every key into the octave from
// 55. Sorting then makes inversions: Am7 becomes 55 57 60 64, so its first tone is g and not the
// root. Without a bass the root takes its place.
bool ReadChord(std::string_view text, Chord& chord) {
    static constexpr std::pair<std::string_view, std::array<int, 4>> kKinds[] = {
        {"", {0, 4, 7}},       {"m", {0, 3, 7}},        {"7", {0, 4, 7, 10}},   {"m7", {0, 3, 7, 10}},
        {"M7", {0, 4, 7, 11}}, {"sus4", {0, 5, 7}},     {"sus2", {0, 2, 7}},    {"dim", {0, 3, 6}},
        {"6", {0, 4, 7, 9}},   {"m7b5", {0, 3, 6, 10}}, {"add9", {0, 2, 4, 7}}, {"madd9", {0, 2, 3, 7}},
    };
    const auto read = [](std::string_view name) {
        if (name.empty()) return -1;
        // ReadKey wants a small letter and an octave: "F#" becomes "f#1". The octave doesn't
        // matter, since Wrap moves the key anyway.
        std::string note{static_cast<char>(name.front() + 32)};
        return ReadKey(note.append(name.substr(1)).append("1"));
    };
    std::string_view kind = text, bass;
    if (const std::size_t slash = text.find('/'); slash != text.npos)
        kind = text.substr(0, slash), bass = text.substr(slash + 1);
    const std::size_t name = kind.size() > 1 && (kind[1] == '#' || kind[1] == 'b') ? 2 : 1;
    const int root = read(kind.substr(0, name));
    chord.root = bass.empty() ? root : read(bass);
    // Has to come before the kind is cut out: for "/G" the kind is empty, and substr(1) of it
    // would throw.
    if (root < 0 || chord.root < 0) return false;
    for (const auto& [wanted, steps] : kKinds) {
        if (kind.substr(name) != wanted) continue;
        // Shorter chords are filled up with zeros, so a 0 after the first place ends the list.
        for (std::size_t i = 0; i < steps.size() && (i == 0 || steps[i]); ++i)
            chord.keys.push_back(Wrap(root + steps[i], 55));
        std::sort(chord.keys.begin(), chord.keys.end());
        return true;
    }
    return false;
}

// One step from the front of a bar.
bool TakeStep(std::string_view& text, Step& step) {
    // Takes tones for as long as a "+" joins them. The text must not be empty. On failure it still
    // begins with what couldn't be read, which ReadLine puts in its message.
    for (bool more = true; more;) {
        const char c = text.front();
        // A note ends with its first digit: in "f#5eb3" that is after three characters. Without a
        // digit the whole rest is tried, which is no key, and the single character decides.
        const std::size_t note = std::min(text.find_first_of("0123456789"), text.size() - 1) + 1;
        if (const int key = ReadKey(text.substr(0, note)); key >= 0) {
            step.tones.push_back({'k', key});
            text.remove_prefix(note);
        } else {
            if (c >= '1' && c <= '9')
                step.tones.push_back({'1', c - '1'});
            else if (std::string_view("RVO*Xxo").find(c) != std::string_view::npos)
                step.tones.push_back({c});
            else if (c == '-')
                step.held = true;
            else if (c != '.')
                return false;
            text.remove_prefix(1);
        }
        // A "+" at the very end of a bar is left in place, and the next call refuses it as a step.
        more = text.size() > 1 && text.front() == '+';
        if (more) text.remove_prefix(1);
    }
    return true;
}

// Reads one text after another into the same tune. What was read before stays, the current part
// included, so a second text can use or replace the instruments of the first.
class Reader {
  public:
    explicit Reader(Tune& tune) : m_Tune(tune) {}

    bool Read(std::string_view text, std::string& failure) {
        for (int line = 1; !text.empty(); ++line) {
            const std::string_view row = Trim(TakeUntil(text, '\n'));
            if (row.empty() || row.front() == '#' || ReadRow(row)) continue;
            failure = fmt::format("line {}: {}", line, m_Failure);
            return false;
        }
        return true;
    }

  private:
    bool Fail(std::string failure) {
        m_Failure = std::move(failure);
        return false;
    }

    // Whoever returns false has set m_Failure first. The "=" is looked for before the words, so
    // any name can become an instrument, even "tempo".
    bool ReadRow(std::string_view row) {
        const std::string_view name = TakeWord(row);
        row = Trim(row);
        if (row.starts_with('=')) {
            std::vector<Layer> layers = ReadLayers(row.substr(1), m_Failure);
            if (layers.empty()) return false;
            m_Tune.instruments.insert_or_assign(std::string(name), std::move(layers));
            return true;
        }
        if (name == "tempo") return ReadNumber(row, m_Tune.tempo, 20, 300) || Fail("a tempo from 20 to 300 expected");
        if (name == "beats") return ReadNumber(row, m_Tune.beats, 1, 12) || Fail("1 to 12 beats expected");
        if (name == "swing")
            return ReadNumber(row, m_Tune.swing, 0.3f, 0.8f) || Fail("a swing from 0.3 to 0.8 expected");
        if (name == "part") {
            // Naming a part again goes on with it, and further rows add bars. Elements of a
            // std::map don't move, so this pointer and those in the order stay valid as parts are
            // added.
            m_Part = &m_Tune.parts[std::string(row)];
            return true;
        }
        if (name == "play") return ReadOrder(row);
        if (!m_Part) return Fail(fmt::format("\"{}\" stands before the first part", name));
        if (name == "chords") return ReadChords(row);
        const auto instrument = m_Tune.instruments.find(name);
        if (instrument == m_Tune.instruments.end()) return Fail(fmt::format("there is no instrument \"{}\"", name));
        return ReadLine(instrument->second, row);
    }

    bool ReadOrder(std::string_view row) {
        for (std::string_view word = TakeWord(row); !word.empty(); word = TakeWord(row)) {
            if (word == "|") {
                // The next part to be added is where the loop starts: "intro | verse bridge" gives
                // 1. With nothing after the "|" this equals the size at the end, which is refused
                // below.
                m_Tune.loopFrom = m_Tune.order.size();
                continue;
            }
            const auto part = m_Tune.parts.find(word);
            // Parts without chords have no length. Refusing them here is also what lets the
            // filling loop in Play come to an end.
            if (part == m_Tune.parts.end() || part->second.chords.empty())
                return Fail(fmt::format("there is no part \"{}\" with chords", word));
            m_Tune.order.push_back(&part->second);
        }
        const bool nothing = m_Tune.order.empty() || m_Tune.loopFrom == m_Tune.order.size();
        return !nothing || Fail("nothing to play");
    }

    bool ReadChords(std::string_view row) {
        // Runs at least once, so an empty row fails as a bar without a chord instead of adding
        // nothing.
        do {
            std::string_view bar = TakeUntil(row, '|');
            std::vector<Chord>& chords = m_Part->chords.emplace_back();
            for (std::string_view word = TakeWord(bar); !word.empty(); word = TakeWord(bar))
                if (!ReadChord(word, chords.emplace_back())) return Fail(fmt::format("\"{}\" is no chord", word));
            if (chords.empty()) return Fail("a bar without a chord");
        } while (!row.empty());
        return true;
    }

    bool ReadLine(const std::vector<Layer>& instrument, std::string_view row) {
        // A second line of the same instrument goes on where the first ended.
        auto line = std::find_if(m_Part->lines.begin(), m_Part->lines.end(),
                                 [&](const Line& each) { return each.instrument == &instrument; });
        if (line == m_Part->lines.end()) line = m_Part->lines.insert(line, {&instrument, {}});
        do {
            const std::string_view written = Trim(TakeUntil(row, '|'));
            std::string bar(written);
            std::erase(bar, ' ');
            std::vector<Step>& steps = line->bars.emplace_back();
            for (std::string_view rest = bar; !rest.empty();)
                if (!TakeStep(rest, steps.emplace_back())) return Fail(fmt::format("\"{}\" is no step", rest));
            // Anything else is a slip of the pen, and would limp.
            if (steps.empty() || 96 % steps.size())
                return Fail(fmt::format("a bar can't have {} steps: \"{}\"", steps.size(), written));
        } while (!row.empty());
        return true;
    }

    Tune& m_Tune;
    Part* m_Part = nullptr;
    std::string m_Failure;
};

// ---------------------------------------------------------------------------------------------------------------------

// What a hall gives back: four delays that feed each other.
void AddRoom(const std::vector<float>& send, std::vector<float>& left, std::vector<float>& right) {
    // At 32000 frames a second these are delays of 37 to 66 milliseconds. They are primes, so the
    // echoes of the four lines seldom fall together.
    constexpr std::array<std::size_t, 4> kLengths{1187, 1433, 1777, 2111};
    constexpr float kShare = 0.41f, kDamp = 0.35f;  // kShare below 0.5 makes it die away
    std::array<std::vector<float>, 4> lines;
    std::array<std::size_t, 4> at{};
    std::array<float, 4> soft{};
    for (std::size_t k = 0; k < 4; ++k) lines[k].resize(kLengths[k]);
    for (std::size_t i = 0; i < send.size(); ++i) {
        std::array<float, 4> out;
        for (std::size_t k = 0; k < 4; ++k) {
            // Goes 0.65 of the way to the new value in each frame, which smooths the sound on
            // every round, so high tones fade sooner than low ones.
            soft[k] += (lines[k][at[k]] - soft[k]) * (1 - kDamp);
            out[k] = soft[k];
        }
        const float a = out[0] + out[1], b = out[0] - out[1], c = out[2] + out[3], d = out[2] - out[3];
        // Each line gets the sum of all four outputs with its own pattern of signs. That doubles
        // their overall size, so with a share of 0.41 each round keeps at most 0.82 of it; at 0.5
        // it would ring on without end.
        const std::array<float, 4> back{a + c, b + d, a - c, b - d};
        for (std::size_t k = 0; k < 4; ++k) {
            // The old value was read above, before this one replaces it, so what is written here
            // comes out one full length later.
            lines[k][at[k]] = send[i] + back[k] * kShare;
            if (++at[k] == kLengths[k]) at[k] = 0;
        }
        left[i] += out[0] + out[2];
        right[i] += out[1] + out[3];
    }
}

// R, V and O stand on the bass note, put between 33 and 44. Numbers beyond the chord go on an
// octave higher: "5" has the value 4, which with three keys is the second key plus 12. '*' and
// strokes are dealt with in PlayLine.
int KeyOf(Tone tone, const Chord& chord) {
    const int root = Wrap(chord.root, 33), count = static_cast<int>(chord.keys.size());
    switch (tone.kind) {
        case 'R':
            return root;
        case 'V':
            return root + 7;
        case 'O':
            return root + 12;
        case '1':
            return chord.keys[static_cast<std::size_t>(tone.value % count)] + 12 * (tone.value / count);
        default:
            return tone.value;
    }
}

bool FollowsChord(const Step& step) {
    return std::any_of(step.tones.begin(), step.tones.end(),
                       [](Tone tone) { return std::string_view("1*RVO").find(tone.kind) != std::string_view::npos; });
}

// How strong the stroke of a drum is; 0 for what is none.
float StrokeOf(char kind) { return kind == 'X' ? 1.3f : kind == 'x' ? 1 : kind == 'o' ? 0.5f : 0; }

// Serves for one tune and one call of Play, because the notes are added to the buffers.
class Player {
  public:
    explicit Player(const Tune& tune)
        : m_Tune(tune), m_Bar(static_cast<int>(60 / tune.tempo * tune.beats * kSoundRate)) {}

    Wave Play(bool heard) {
        // A tune that goes round plays on past its end for as long as anything rings, and its loop starts as much
        // later: there, what sounded before the first note is gone, and the seam can't be heard.
        constexpr int kRing = 3 * kSoundRate;
        // Each part is planned with the frame at which it starts. If the loop begins at 80000 and
        // the order ends at 240000, loopStart is 176000 and the length 336000: still 160000 frames
        // a round, only 96000 later.
        const bool loops = m_Tune.loopFrom < m_Tune.order.size();
        Wave wave;
        wave.channels = 2;
        std::vector<std::pair<const Part*, int>> plan;
        for (std::size_t i = 0; i < m_Tune.order.size(); ++i) {
            if (i == m_Tune.loopFrom) wave.loopStart = wave.length + kRing;
            plan.emplace_back(m_Tune.order[i], wave.length);
            wave.length += Length(*m_Tune.order[i]);
        }
        int end = wave.length;
        wave.length += kRing;
        // Fills the added seconds with the loop from its start, as often as needed, so that the
        // end of the samples leads into loopStart.
        for (std::size_t i = m_Tune.loopFrom; loops && end < wave.length; ++i) {
            if (i == m_Tune.order.size()) i = m_Tune.loopFrom;
            plan.emplace_back(m_Tune.order[i], end);
            end += Length(*m_Tune.order[i]);
        }
        if (!heard) return wave;

        for (std::vector<float>* each : {&m_Left, &m_Right, &m_Room})
            each->resize(static_cast<std::size_t>(wave.length));
        for (const auto& [part, start] : plan)
            for (const Line& line : part->lines) PlayLine(*part, line, start);
        // Comes after all lines, since it needs the whole of what they sent to the room.
        AddRoom(m_Room, m_Left, m_Right);

        // All tunes are equally loud.
        double power = 0;
        for (std::size_t i = 0; i < m_Left.size(); ++i)
            power += static_cast<double>(m_Left[i] * m_Left[i] + m_Right[i] * m_Right[i]);
        // Brings the root mean square of both channels to 0.15. The tiny addend keeps a silent
        // tune from dividing by zero.
        const float gain =
            0.15f / std::sqrt(static_cast<float>(power / static_cast<double>(2 * m_Left.size())) + 1e-9f);
        wave.samples.resize(m_Left.size() * 2);
        for (std::size_t i = 0; i < m_Left.size(); ++i) {
            wave.samples[2 * i] = ToSample(m_Left[i] * gain);
            wave.samples[2 * i + 1] = ToSample(m_Right[i] * gain);
        }
        return wave;
    }

  private:
    int Length(const Part& part) const { return static_cast<int>(part.chords.size()) * m_Bar; }

    // The frame of a place in a part, in bars.
    int FrameAt(float place) const {
        // The small addend lets a beat of 2.9999, a rounding error, count as 3; the rest is then
        // kept from going below 0.
        const float beat = place * m_Tune.beats, whole = std::floor(beat + 0.001f), rest = std::max(beat - whole, 0.f);
        const float s = m_Tune.swing;
        // Stretches the first half of a beat to `s` and squeezes the second into what remains.
        // With swing 0.6 in 4 beats, place 0.125 is beat 0.5, moves to 0.6, and in a bar of 80000
        // frames lands at 12000 instead of 10000.
        const float swung = rest < 0.5f ? rest * 2 * s : s + (rest - 0.5f) * 2 * (1 - s);
        return static_cast<int>(std::lround((whole + swung) / m_Tune.beats * static_cast<float>(m_Bar)));
    }

    void PlayLine(const Part& part, const Line& line, int start) {
        struct Note {
            const Step* step;
            const Chord* chord;
            float from, to;
        };
        std::vector<Note> notes;
        for (std::size_t bar = 0; bar < part.chords.size(); ++bar) {
            const std::vector<Chord>& chords = part.chords[bar];
            const std::vector<Step>& steps = line.bars[bar % line.bars.size()];
            // The finer of the two divisions sets the grid. One step "*" over the chords "F C"
            // gives two places, both with that step but each with its own chord.
            const std::size_t count = std::max(steps.size(), chords.size());
            for (std::size_t i = 0; i < count; ++i) {
                const Step* step = &steps[i * steps.size() / count];
                const Chord* chord = &chords[i * chords.size() / count];
                const float size = 1 / static_cast<float>(count);
                const float from = static_cast<float>(bar) + static_cast<float>(i) * size;
                // Only a note that reaches up to this place can be held on; after silence a "-"
                // stays silent.
                const bool sounding = !notes.empty() && notes.back().to > from - 0.001f;
                // The same step seen again within a bar goes on sounding. At i = 0 it is struck
                // anew, so a line that starts again in the next bar is heard again.
                if (sounding && (step->held || (i > 0 && step == notes.back().step))) {
                    // A held chord moves along when the next one comes.
                    if (*notes.back().chord == *chord || !FollowsChord(*notes.back().step)) {
                        notes.back().to = from + size;
                        continue;
                    }
                    // Strikes the held step again with the new chord. A "-" has no tones of its
                    // own, so it borrows those of the note before.
                    step = notes.back().step;
                }
                if (!step->tones.empty()) notes.push_back({step, chord, from, from + size});
            }
        }
        for (const Note& note : notes) {
            const int from = FrameAt(note.from), held = FrameAt(note.to) - from;
            const float beat = note.from * m_Tune.beats;
            // Notes on a beat are a little louder than those between.
            const float force = std::abs(beat - std::round(beat)) < 0.01f ? 1 : 0.85f;
            const int tones = static_cast<int>(note.chord->keys.size());
            for (const Tone& tone : note.step->tones)
                if (tone.kind == '*')
                    for (int i = 0; i < tones; ++i)
                        PlayKey(*line.instrument, KeyOf({'1', i}, *note.chord), start + from, held, force);
                else if (const float stroke = StrokeOf(tone.kind); stroke > 0)
                    PlayKey(*line.instrument, 57, start + from, 0, force * stroke);
                else
                    PlayKey(*line.instrument, KeyOf(tone, *note.chord), start + from, held, force);
        }
    }

    // Held for 0 frames, it sounds for as long as its layers say.
    void PlayKey(const std::vector<Layer>& instrument, int key, int start, int held, float force) {
        for (const Layer& layer : instrument) {
            // Tunes repeat themselves: each note is made once. Its length may differ by a frame from place to place.
            std::vector<float>& note = m_Notes[{&layer, key, (held + 16) / 32}];
            if (note.empty())
                Render(layer, HertzOfKey(static_cast<float>(key)),
                       held ? static_cast<float>(held) / kSoundRate : layer.seconds, note);
            const std::size_t begin = static_cast<std::size_t>(start);
            if (begin >= m_Left.size()) continue;
            // What rings past the end of the buffers is cut off here.
            const std::size_t count = std::min(note.size(), m_Left.size() - begin);
            // The side turned away gets quieter, the other stays as it is: pan -0.5 gives left 1
            // and right 0.5. The room gets its share whatever the pan.
            Mix(note, count, force * std::min(1 - layer.pan, 1.f), &m_Left[begin]);
            Mix(note, count, force * std::min(1 + layer.pan, 1.f), &m_Right[begin]);
            if (layer.room > 0) Mix(note, count, force * layer.room, &m_Room[begin]);
        }
    }
    static void Mix(const std::vector<float>& note, std::size_t count, float volume, float* out) {
        for (std::size_t i = 0; i < count; ++i) out[i] += note[i] * volume;
    }

    const Tune& m_Tune;
    const int m_Bar;  // frames
    std::vector<float> m_Left, m_Right, m_Room;
    std::map<std::tuple<const Layer*, int, int>, std::vector<float>> m_Notes;
};

}  // namespace

Wave RenderTune(std::string_view band, std::string_view text, std::string& failure, bool heard) {
    Tune tune;
    Reader reader(tune);
    // The band is read first, so that the tune's own instruments replace those of the same name.
    if (!reader.Read(band, failure) || !reader.Read(text, failure)) return {};
    if (tune.order.empty()) return failure = "nothing is played", Wave();
    return Player(tune).Play(heard);
}

}  // namespace zel
