/*
 * Turns short lines of text into effect templates. The two text files are read once into maps:
 * colours and looks by name, effects by number. For a wanted number, a reader splits the line into
 * looks, reads what the effect changes about each, and builds one child with a particle system for
 * every layer. Problems are gathered in the reader, and the caller logs the first and gives back
 * null. The maps stay until they are forgotten, and the next question reads them afresh.
 */
#include "app/services/effect_looks.h"

#include <charconv>
#include <unordered_map>

#include "app/services/effect.h"
#include "engine/base/named_lines.h"
#include "engine/base/newer_assets.h"
#include "engine/object/template.h"

namespace zel {

namespace {

constexpr const char *kLooks = "Effect/looks.txt", *kEffects = "Effect/effects.txt";

struct Line {
    std::string text, purpose;
    int line = 0;
};

struct Looks {
    std::unordered_map<std::string, std::string> colours, looks;
    std::unordered_map<int, Line> effects;
    std::unordered_map<std::string, int> own;  // by the number and the user; they have numbers above all others
};

Looks ReadLooks() {
    Looks all;
    ReadNamedLines(kLooks, [&](int, std::string_view name, std::string_view text) {
        const std::string_view kind = TakeWord(name);
        auto& list = kind == "colour" ? all.colours : all.looks;
        // The name goes into a map only if its first word is a known kind. A name that is there
        // already keeps its first text, and the line is answered with false.
        return (kind == "colour" || kind == "look") && list.emplace(Trim(name), Trim(text)).second;
    });
    ReadNamedLines(kEffects, [&](int line, std::string_view name, std::string_view text) {
        const std::string own{name};
        std::optional<int> number = ParseNumber(TakeWord(name));
        // A name behind the number makes this a user's own look, which gets a number of its own:
        // the first such line MAX_NUM + 1, the second MAX_NUM + 2. These follow the order of the
        // lines, so after a new reading an old one may mean another look. The whole "86
        // SKILL_RED_SHOT" stays the key for EffectOf.
        if (!Trim(name).empty() && number) {
            number = static_cast<int>(EFFECT_NO::MAX_NUM) + static_cast<int>(all.own.size()) + 1;
            if (!all.own.emplace(own, *number).second) return false;
        }
        const std::string_view look = Trim(TakeUntil(text, '#'));
        return number && all.effects.emplace(*number, Line{std::string(look), std::string(Trim(text)), line}).second;
    });
    return all;
}

std::optional<Looks>& Known() {
    static std::optional<Looks> known;
    return known;
}
const Looks& Get() {
    if (!Known()) Known() = ReadLooks();
    return *Known();
}

// ---------------------------------------------------------------------------------------------------------------------

struct Range {
    float from = 0, to = 0;
    Range operator*(float factor) const { return {from * factor, to * factor}; }
    Range operator+(float more) const { return {from + more, to + more}; }
    // Equal ends become one fixed value, different ends a span to choose from.
    operator ParticleValue() const { return from == to ? ParticleValue(from) : ParticleValue(from, to); }
};

// What an effect changes about a look.
struct Use {
    std::vector<Color> colours{Color{}};  // white first
    float size = 1, count = 1, life = 1, at = 0, turn = 0, x = 0, y = 0;
    bool loop = false;
};

// Reads one effect. What is wrong first stands in `failure`.
struct EffectReader {
    const Looks& all;
    std::string failure{};
    float end = 0;  // when the last particle has gone

    template <class... Values>
    void Fail(fmt::format_string<Values...> why, Values&&... values) {
        // Only the first failure is kept, because reading goes on after it and later ones may
        // merely follow from it.
        if (failure.empty()) failure = fmt::format(why, std::forward<Values>(values)...);
    }
    float Number(std::string_view text);
    Range ReadRange(std::string_view text, std::string_view separator = "..");
    Color Colour(const Use& use, char digit);
    void ReadLayer(std::string_view text, const Use& use, ParticleSystem& layer);
    Use ReadUse(std::string_view text);
    Ref<SceneObject> Read(int number, std::string_view text);
};

float EffectReader::Number(std::string_view text) {
    const std::optional<float> number = ParseNumber<float>(text);
    if (!number) Fail("\"{}\" is no number", text);
    // Zero lets the reading go on; the failure already noted makes the caller drop the result.
    return number.value_or(0);
}

Range EffectReader::ReadRange(std::string_view text, std::string_view separator) {
    const std::size_t middle = text.find(separator);
    const float from = Number(text.substr(0, middle));
    // "30..60" gives 30 and 60, while a lone "12" gives 12 for both ends. This holds for pairs
    // too: "box=300" is 300 by 300.
    return {from, middle == text.npos ? from : Number(text.substr(middle + separator.size()))};
}

Color EffectReader::Colour(const Use& use, char digit) {
    // A character below '0' wraps round to a huge index, so the one comparison catches it as well.
    const auto index = static_cast<std::size_t>(digit - '0');
    if (index < use.colours.size()) return use.colours[index];
    Fail("there is no colour {}", digit);
    return {};
}

void EffectReader::ReadLayer(std::string_view text, const Use& use, ParticleSystem& layer) {
    const std::string_view picture = TakeWord(text);
    const float count = Number(TakeWord(text)) * use.count;
    // Looked up once for the whole run: ForgetEffectLooks renews the texts but not this.
    static const Ptr<Atlas> pictures = Atlas::Find("Effect");
    const SpriteData* data = pictures ? pictures->GetSprite(picture) : nullptr;
    if (!data) Fail("there is no picture {}", picture);
    const Range size = ReadRange(TakeWord(text)) * use.size;
    const Range life = ReadRange(TakeWord(text)) * use.life;
    Range speed, turn, spin, grow{1, 0.2f}, box, way{90, 0}, to;
    float soft = 1, wide = 1, drag = 0, fall = 0, circle = 0, rim = 0, disc = 0, rate = 0, lasting = 0, at = 0,
          fade = 0;
    bool even = false, along = false, solid = false, flies = false;
    std::string_view color = "1>2";
    // A new word for a layer needs only a variable and an entry in the table of its type. The
    // lambda below finds it by the first element, whether the entry is a pair or a tuple.
    const std::pair<std::string_view, bool*> flags[] = {{"even", &even}, {"along", &along}, {"solid", &solid}};
    const std::pair<std::string_view, float*> numbers[] = {
        {"soft", &soft}, {"wide", &wide}, {"drag", &drag},   {"fall", &fall}, {"circle", &circle}, {"rim", &rim},
        {"disc", &disc}, {"rate", &rate}, {"for", &lasting}, {"at", &at},     {"fade", &fade}};
    const std::tuple<std::string_view, Range*, const char*> ranges[] = {
        {"speed", &speed, ".."}, {"turn", &turn, ".."}, {"spin", &spin, ".."}, {"grow", &grow, ">"},
        {"box", &box, ","},      {"way", &way, ","},    {"to", &to, ","}};
    while (!(text = Trim(text)).empty()) {
        std::string_view value = TakeWord(text);
        const std::string_view key = TakeUntil(value, '=');
        const auto named = [&](const auto& each) { return std::get<0>(each) == key; };
        if (const auto flag = std::ranges::find_if(flags, named); flag != std::end(flags)) {
            *flag->second = true;
        } else if (const auto number = std::ranges::find_if(numbers, named); number != std::end(numbers)) {
            *number->second = Number(value);
        } else if (const auto range = std::ranges::find_if(ranges, named); range != std::end(ranges)) {
            *std::get<1>(*range) = ReadRange(value, std::get<2>(*range));
        } else if (key == "color" && value.size() == 3) {
            color = value;
        } else {
            Fail("\"{}\" is no part of a layer", key);
        }
        // Has to be noted apart, since `way` has a default and its value can't tell whether the
        // layer named it.
        flies |= key == "way";
    }
    // Without a way or a place to start from they fly to all sides.
    const bool round = rim > 0 || disc > 0 || (speed.to != 0 && box.from == 0);
    const auto form = flies   ? ParticleSystem::Form::Cone
                      : round ? ParticleSystem::Form::Circle
                              : ParticleSystem::Form::Box;
    float radius = std::max(rim, disc) * use.size;
    Range scale{1, 1};
    if (box.from != 0 || box.to != 0) {
        // The size of a box goes into the scale, so the radius is 1 and doesn't enlarge it again.
        radius = 1;
        scale = box * use.size;
    }
    // Lengths grow with the effect's size and times with its life, so a changed look keeps its
    // proportions. With x2, a speed of 200..500 becomes 400..1000.
    speed = speed * use.size;
    // The effect's own delay is not stretched: at=0.2 in the layer, with long=1.5 and at=0.1 in
    // the effect, starts at 0.1 + 0.3 = 0.4 seconds.
    at = use.at + at * use.life;
    lasting = std::max(lasting * use.life, 0.02f);
    rate *= use.count;
    // Sizes are widths; a negative `wide` turns the picture to the other side.
    const float height =
        (data ? static_cast<float>(data->height) / static_cast<float>(data->width) : 1) / std::abs(wide);
    layer.atlas = pictures, layer.sprite = picture;
    layer.blend = solid ? Blend::Normal : Blend::Additive;
    // Without a rate the burst is all there is, so it is rounded and at least 1: 5 with n0.5 gives
    // 2.5 and so 3, and 1 with n0.2 still gives 1. With a rate it may be 0, for particles follow
    // anyway.
    layer.burst = rate > 0 ? static_cast<int>(count) : std::max(1, static_cast<int>(count + 0.5f));
    layer.rate = rate, layer.duration = lasting, layer.delay = at, layer.looping = use.loop, layer.most = 240;
    layer.size = size, layer.lifetime = life, layer.speed = speed;
    // A square picture that isn't mirrored needs only the one size. One of 64 by 128 with wide=-1
    // gets minus the size across and twice the size in height.
    layer.sizePerAxis = height != 1 || wide < 0;
    layer.sizeX = size * (wide < 0 ? -1.f : 1.f), layer.sizeY = size * height;
    layer.drag = drag, layer.gravity = fall * use.size;
    layer.turn = turn + use.turn, layer.spin = spin, layer.along = along, layer.circle = circle;
    layer.startColor = Colour(use, color.front()).WithAlpha(soft);
    layer.endColor = Colour(use, color.back()).WithAlpha(0);
    layer.fadeIn = fade, layer.startSize = grow.from, layer.endSize = grow.to;
    ParticleSystem::Shape& shape = layer.shape;
    shape.form = form;
    shape.position = {use.x + to.from * use.size, use.y + to.to * use.size};
    shape.scale = {scale.from, scale.to, 1};
    shape.radius = radius, shape.length = form == ParticleSystem::Form::Cone ? radius : 0;
    shape.angle = way.to, shape.direction = way.from;
    shape.hollow = rim > 0 ? 1 : 0, shape.even = even;
    // The last particle can be born when the layer stops and then live its longest. A layer with a
    // life of 0.3..0.6 and no times of its own ends at 0 + 0.02 + 0.6 = 0.62 seconds; the latest
    // layer counts.
    end = std::max(end, at + lasting + life.to);
}

Use EffectReader::ReadUse(std::string_view text) {
    Use use;
    const auto colour = all.colours.find(std::string(TakeWord(text)));
    if (colour == all.colours.end())
        Fail("a colour is missing or unknown");
    else
        for (const std::string_view each : Split(colour->second, ' ')) {
            std::uint32_t rgb = 0;
            std::from_chars(each.data(), each.data() + each.size(), rgb, 16);
            // White is already at index 0, so the first colour of the line gets 1, as the digits
            // in `color` expect.
            use.colours.push_back(Color::Hex(rgb));
        }
    while (!(text = Trim(text)).empty()) {
        std::string_view value = TakeWord(text);
        if (value == "loop") {
            // This word and the letters x and n are tested before any key, so a new key must not
            // begin with x or n.
            use.loop = true;
        } else if (value.front() == 'x') {
            use.size = Number(value.substr(1));
        } else if (value.front() == 'n') {
            use.count = Number(value.substr(1));
        } else {
            const std::string_view key = TakeUntil(value, '=');
            if (key == "at")
                use.at = Number(value);
            else if (key == "long")
                use.life = Number(value);
            else if (key == "turn")
                use.turn = Number(value);
            else if (key == "to")
                use.x = ReadRange(value, ",").from, use.y = ReadRange(value, ",").to;
            else
                Fail("\"{}\" is no change of a look", key);
        }
    }
    return use;
}

Ref<SceneObject> EffectReader::Read(int number, std::string_view text) {
    // The layers only point into the effect's text and the known looks, so both must outlive this
    // call.
    std::vector<std::pair<std::string_view, Use>> layers;
    bool loops = false;
    while (!(text = Trim(text)).empty()) {
        std::string_view part = TakeUntil(text, '+');
        const auto look = all.looks.find(std::string(TakeWord(part)));
        if (look == all.looks.end()) {
            Fail("a look is missing or unknown");
            break;
        }
        const Use use = ReadUse(part);
        // One look that loops is enough to keep the whole effect from ending by itself.
        loops |= use.loop;
        // A look may have several layers, and all of them get the same changes.
        for (std::string_view rest = look->second; !rest.empty();) layers.emplace_back(TakeUntil(rest, '+'), use);
    }
    // Wrong looks and changes are caught before any object is made. Errors inside a layer show
    // only later, when its particle system is filled, so the caller must check `failure` even if
    // it gets an object.
    if (layers.empty() || !failure.empty()) return {};
    // The object itself stays free for a panel, which must come before the particles that belong to it.
    std::string json = R"({"EffectBase": {"m_RootParticleSystem": "Layer0"}, "children": [)";
    for (std::size_t i = 0; i < layers.size(); ++i)
        json += fmt::format(R"({}{{"name": "Layer{}", "ParticleSystem": {{}}}})", i > 0 ? ", " : "", i);
    // The order of the children is the order of the layers, which the loop below relies on. Layer0
    // is named as root because the object has no particles of its own for GetMainParticle to find.
    const Ref<SceneObject> effect = ReadTemplate(fmt::format("Effect{:02}", number), json + "]}");
    for (std::size_t i = 0; i < layers.size(); ++i)
        ReadLayer(layers[i].first, layers[i].second, *effect->Child(i)->Get<ParticleSystem>());
    const Ref<EffectBase> base = effect->Get<EffectBase>();
    // The small addition lets the last particle vanish before the object goes: an end of 0.62
    // gives a timer of 0.67.
    base->m_AutoKillTimer = end + 0.05f, base->m_IsNotAutoKill = loops;
    return effect;
}

}  // namespace

Ref<SceneObject> EffectTemplate(int number) {
    // A file of its own comes before the line in the list; number 7 looks for "Effect07.txt". If
    // that file is wrong, the log tells and the line is used instead.
    if (const std::string newer = fmt::format("Effect/Effect{:02}.txt", number); IsReplaced(newer)) {
        EffectReader reader{Get()};
        const Ref<SceneObject> effect = reader.Read(number, ReadAsset(newer).value_or(""));
        if (reader.failure.empty()) return effect;
        LogError("{}: {}", newer, reader.failure);
    }
    const auto line = Get().effects.find(number);
    if (line == Get().effects.end()) return {};
    // A fresh reader, so that neither the failure nor the end time of the file is carried over.
    EffectReader reader{Get()};
    const Ref<SceneObject> effect = reader.Read(number, line->second.text);
    if (reader.failure.empty()) return effect;
    LogError("{}, line {}, {}: {}", kEffects, line->second.line, number, reader.failure);
    return {};
}

int EffectOf(int number, const std::string& user) {
    // The key must match the line's name letter for letter, with one space between number and
    // user.
    const auto own = Get().own.find(fmt::format("{} {}", number, user));
    return own == Get().own.end() ? number : own->second;
}

const std::string& EffectPurpose(int number) {
    // Static because a reference to it is returned.
    static const std::string none;
    const auto line = Get().effects.find(number);
    return line == Get().effects.end() ? none : line->second.purpose;
}

// References from EffectPurpose end here, for they point into the maps. Templates that SysEffect
// has already loaded keep their old look until they are loaded again.
void ForgetEffectLooks() { Known().reset(); }

}  // namespace zel
