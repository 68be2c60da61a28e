/*
 * Turns a name into a wave by finding a text for it and having that text rendered. The constructor
 * reads both lists once, and afterwards they are only read. Sound tries a newer file, then the
 * entry of that exact name, then a family with "*", and ends with a plain tone; Music settles on
 * one file and gives a wave of no length if that fails. Whatever a text leaves open is drawn from
 * a hash of the name, so no state is kept between calls.
 */
#include "engine/media/sound_bank.h"

#include "engine/base/named_lines.h"
#include "engine/base/newer_assets.h"
#include "engine/media/tune.h"

namespace zel {

namespace {

constexpr const char* kEffects = "sounds/effects.txt";

// "*" stands for any text.
bool Fits(std::string_view pattern, std::string_view name) {
    // An empty name fails starts_with, so substr(1) is never reached with nothing to cut. A star
    // first stands for nothing, then swallows one letter and tries again: "a*c" fits "abc" once
    // the star has taken the "b".
    if (pattern.empty()) return name.empty();
    if (pattern.front() != '*') return name.starts_with(pattern.front()) && Fits(pattern.substr(1), name.substr(1));
    return Fits(pattern.substr(1), name) || (!name.empty() && Fits(pattern, name.substr(1)));
}

std::uint32_t Hash(std::string_view name) {
    const auto hash = static_cast<std::uint32_t>(TextHash(name));
    // Folds the upper bits into the lower ones, since callers take small remainders.
    return hash ^ hash >> 15;
}

// A few syllables that say nothing, in the voice of whoever speaks: "agent_stand_1_118" is agent 118's.
std::vector<Layer> Speak(const std::string& name) {
    const std::size_t number = name.rfind('_') + 1;
    // Other names are cut at their first digit, so "guard_12" and "guard_15" share the voice of
    // "guard_".
    const std::string speaker = name.starts_with("agent_") && number < name.size()
                                    ? name.substr(number)
                                    : name.substr(0, name.find_first_of("0123456789"));
    static constexpr std::pair<float, float> kVowels[] = {
        {800, 1250}, {520, 1900}, {330, 2300}, {500, 900}, {380, 1100}};
    const float pitch = HertzOfKey(static_cast<float>(54 + Hash(speaker) % 13));
    const float pace = 0.085f + 0.004f * static_cast<float>(Hash(speaker) / 16 % 10);
    std::uint32_t phrase = Hash(name);
    std::vector<Layer> layers;
    float at = 0;
    // Three to five syllables. The choices below use the upper bits of phrase, because the low
    // bits of such a sequence repeat after few steps.
    for (std::uint32_t left = 3 + phrase % 3; left > 0; --left, phrase = phrase * 1664525 + 1013904223) {
        const auto [first, second] = kVowels[(phrase >> 16) % std::size(kVowels)];
        Layer layer;
        layer.shape = Shape::Saw;
        // The voice rises and falls by a few half tones, and comes down at the end.
        layer.pitch.from = pitch * std::exp2(static_cast<float>(phrase >> 20 & 3) / 12);
        layer.pitch.to = layer.pitch.from * (left == 1 ? 0.8f : phrase >> 24 & 1 ? 1.12f : 0.95f);
        layer.seconds = pace * (left == 1 ? 1.6f : 1);
        layer.at = at;
        layer.attack = 0.018f;
        layer.sustain = 0.5f;
        layer.release = 0.05f;
        layer.filter = Filter::Band;
        for (const auto& [corner, volume] : {std::pair(first, 1.2f), std::pair(second, 1.f)}) {
            layer.corner = {corner * 0.9f, corner};
            layer.sharpness = 5;
            layer.volume = volume;
            layers.push_back(layer);
        }
        // The next syllable starts 0.02 s after this one's release begins, and so overlaps its
        // 0.05 s tail by 0.03 s.
        at += layer.seconds + 0.02f;
    }
    return layers;
}

}  // namespace

SoundBank::SoundBank() : m_Effects(Read(kEffects)), m_Tunes(Read("sounds/music.txt")) {}

const SoundBank& SoundBank::Game() {
    static const SoundBank bank;
    return bank;
}

// Lines "name = text", or "one, another = text".
std::vector<SoundBank::Entry> SoundBank::Read(const char* file) {
    std::vector<Entry> entries;
    ReadNamedLines(file, [&](int line, std::string_view name, std::string_view text) {
        while (!name.empty()) entries.push_back({std::string(Trim(TakeUntil(name, ','))), std::string(text), line});
        return true;
    });
    return entries;
}

// The entry of the name itself, or one of the first family that it belongs to.
const SoundBank::Entry* SoundBank::Find(const std::vector<Entry>& entries, const std::string& name, bool families) {
    std::vector<const Entry*> fitting;
    for (const Entry& entry : entries) {
        const bool family = entry.name.find('*') != std::string::npos;
        if (!family && !families && entry.name == name) return &entry;
        // The first pattern that fits settles the family; after that only entries with the very
        // same pattern join, as variants to choose from.
        if (family && families && (fitting.empty() ? Fits(entry.name, name) : entry.name == fitting[0]->name))
            fitting.push_back(&entry);
    }
    // Dividing by 64 keeps this choice apart from the key that Sound takes from the same hash.
    // Without it, a family of two would tie each variant to three of the six keys.
    return fitting.empty() ? nullptr : fitting[Hash(name) / 64 % fitting.size()];
}

Wave SoundBank::Sound(const std::string& name) const {
    // Members of a family differ in pitch, by steps that sound well together.
    static constexpr int kKeys[] = {57, 60, 62, 64, 67, 69};
    const float pitch = HertzOfKey(static_cast<float>(kKeys[Hash(name) % std::size(kKeys)]));
    std::string failure;
    const auto layersOf = [&](std::string_view text) {
        return text == "speech" ? Speak(name) : ReadLayers(text, failure);
    };
    if (const std::string newer = fmt::format("sounds/effects/{}.txt", name); IsReplaced(newer)) {
        const std::vector<Layer> layers = layersOf(Trim(ReadAsset(newer).value_or("")));
        if (!layers.empty()) return RenderEffect(layers, pitch);
        LogError("{}: {}", newer, failure);
    }
    // An entry that can't be read is logged and the search goes on, from the exact name to the
    // family, then to the tone below.
    for (const bool families : {false, true}) {
        const Entry* entry = Find(m_Effects, name, families);
        if (!entry) continue;
        const std::vector<Layer> layers = layersOf(entry->text);
        if (!layers.empty()) return RenderEffect(layers, pitch);
        LogError("{}, line {}, {}: {}", kEffects, entry->line, entry->name, failure);
    }
    return RenderEffect(ReadLayers("triangle 2 0.12 0.3", failure), pitch);
}

Wave SoundBank::Music(const std::string& name, bool heard) const {
    const Entry* entry = Find(m_Tunes, name, false);
    if (!entry) entry = Find(m_Tunes, name, true);
    std::string file = fmt::format("sounds/music/{}.txt", name);
    // The entry's text names the tune to borrow, but a newer file under the name itself wins.
    if (entry && !IsReplaced(file)) file = fmt::format("sounds/music/{}.txt", entry->text);
    std::string failure = "no such file";
    Wave wave;
    if (const std::optional<std::string> text = ReadAsset(file))
        wave = RenderTune(ReadAsset("sounds/band.txt").value_or(""), *text, failure, heard);
    if (!wave.length) LogError("{}, for {}: {}", file, name, failure);
    return wave;
}

}  // namespace zel
