#include "app/services/effect_looks.h"

#include <unordered_map>

#include "data/defs/names/effect_names.h"
#include "engine/base/named_lines.h"
#include "engine/base/newer_assets.h"
#include "engine/draw/atlas.h"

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
        return (kind == "colour" || kind == "look") && list.emplace(Trim(name), Trim(text)).second;
    });
    ReadNamedLines(kEffects, [&](int line, std::string_view name, std::string_view text) {
        const std::string own{name};
        std::optional<int> number = ParseNumber(TakeWord(name));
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
};
std::string Json(Range range) {
    if (range.from == range.to) return fmt::format(R"({{"mode": "Constant", "a": {}}})", range.from);
    return fmt::format(R"({{"mode": "TwoConstants", "a": {}, "b": {}}})", range.from, range.to);
}

// What an effect changes about a look.
struct Use {
    std::vector<std::string_view> colours;  // white first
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
        if (failure.empty()) failure = fmt::format(why, std::forward<Values>(values)...);
    }
    float Number(std::string_view text);
    Range ReadRange(std::string_view text, std::string_view separator = "..");
    std::string_view Colour(const Use& use, char digit);
    std::string ReadLayer(std::string_view text, const Use& use);
    Use ReadUse(std::string_view text);
    std::string Read(int number, std::string_view text);
};

float EffectReader::Number(std::string_view text) {
    const std::optional<float> number = ParseNumber<float>(text);
    if (!number) Fail("\"{}\" is no number", text);
    return number.value_or(0);
}

Range EffectReader::ReadRange(std::string_view text, std::string_view separator) {
    const std::size_t middle = text.find(separator);
    const float from = Number(text.substr(0, middle));
    return {from, middle == text.npos ? from : Number(text.substr(middle + separator.size()))};
}

std::string_view EffectReader::Colour(const Use& use, char digit) {
    const auto index = static_cast<std::size_t>(digit - '0');
    if (index < use.colours.size()) return use.colours[index];
    Fail("there is no colour {}", digit);
    return "ffffff";
}

// The ParticleSystem of a layer.
std::string EffectReader::ReadLayer(std::string_view text, const Use& use) {
    const std::string_view picture = TakeWord(text);
    const float count = Number(TakeWord(text)) * use.count;
    static const Ptr<Atlas> pictures = Atlas::Find("Effect");
    const SpriteData* data = pictures ? pictures->GetSprite(picture) : nullptr;
    if (!data) Fail("there is no picture {}", picture);
    const Range size = ReadRange(TakeWord(text)) * use.size;
    const Range life = ReadRange(TakeWord(text)) * use.life;
    Range speed, turn, spin, grow{1, 0.2f}, box, way{90, 0}, to;
    float soft = 1, wide = 1, drag = 0, fall = 0, circle = 0, rim = 0, disc = 0, rate = 0, lasting = 0, at = 0,
          fade = 0;
    bool even = false, along = false, solid = false;
    std::string_view color = "1>2", form;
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
        if (key == "way") form = "Cone";
    }
    // Without a place to start from they fly to all sides.
    if (form.empty()) form = rim > 0 || disc > 0 || (speed.to != 0 && box.from == 0) ? "Circle" : "Box";
    float radius = std::max(rim, disc) * use.size;
    Range scale{1, 1};
    if (box.from != 0 || box.to != 0) {
        radius = 1;
        scale = box * use.size;
    }
    speed = speed * use.size;
    at = use.at + at * use.life;
    lasting = std::max(lasting * use.life, 0.02f);
    rate *= use.count;
    // Sizes are widths; a negative `wide` turns the picture to the other side.
    const float height =
        (data ? static_cast<float>(data->height) / static_cast<float>(data->width) : 1) / std::abs(wide);
    const int burst = rate > 0 ? static_cast<int>(count) : std::max(1, static_cast<int>(count + 0.5f));
    end = std::max(end, at + lasting + life.to);
    return fmt::format(
        R"("ParticleSystem": {{"atlas": "Effect", "sprite": "{}", "blend": "{}", "burst": {}, "rate": {}, )"
        R"("duration": {}, "delay": {}, "looping": {}, "most": 240, "size": {}, "sizePerAxis": {}, "sizeX": {}, )"
        R"("sizeY": {}, "lifetime": {}, "speed": {}, "drag": {}, "gravity": {}, "turn": {}, "spin": {}, "along": {}, )"
        R"("circle": {}, "startColor": "{}{:02x}", "endColor": "{}00", "fadeIn": {}, "startSize": {}, "endSize": {}, )"
        R"("shape": {{"enabled": true, "form": "{}", "position": [{}, {}, 0], "scale": [{}, {}, 1], "radius": {}, )"
        R"("length": {}, "angle": {}, "direction": {}, "hollow": {}, "even": {}}}}})",
        picture, solid ? "Normal" : "Additive", burst, rate, lasting, at, use.loop, Json(size), height != 1 || wide < 0,
        Json(size * (wide < 0 ? -1.f : 1.f)), Json(size * height), Json(life), Json(speed), drag, fall * use.size,
        Json(turn + use.turn), Json(spin), along, circle, Colour(use, color.front()), static_cast<int>(255 * soft),
        Colour(use, color.back()), fade, grow.from, grow.to, form, use.x + to.from * use.size, use.y + to.to * use.size,
        scale.from, scale.to, radius, form == "Cone" ? radius : 0, way.to, way.from, rim > 0 ? 1 : 0, even);
}

Use EffectReader::ReadUse(std::string_view text) {
    Use use;
    const auto colour = all.colours.find(std::string(TakeWord(text)));
    if (colour == all.colours.end())
        Fail("a colour is missing or unknown");
    else
        use.colours = Split(colour->second, ' ');
    use.colours.insert(use.colours.begin(), "ffffff");
    while (!(text = Trim(text)).empty()) {
        std::string_view value = TakeWord(text);
        if (value == "loop") {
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

std::string EffectReader::Read(int number, std::string_view text) {
    std::vector<std::string> layers;
    bool loops = false;
    while (!(text = Trim(text)).empty()) {
        std::string_view part = TakeUntil(text, '+');
        const auto look = all.looks.find(std::string(TakeWord(part)));
        if (look == all.looks.end()) {
            Fail("a look is missing or unknown");
            break;
        }
        const Use use = ReadUse(part);
        loops |= use.loop;
        for (std::string_view rest = look->second; !rest.empty();)
            layers.push_back(ReadLayer(TakeUntil(rest, '+'), use));
    }
    if (layers.empty()) return {};
    // The object itself stays free for a panel, which must come before the particles that belong to it.
    std::string json = fmt::format(R"({{"name": "Effect{:02}", "EffectBase": {{"m_AutoKillTimer": {}, )"
                                   R"("m_IsNotAutoKill": {}, "m_RootParticleSystem": "Layer0"}}, "children": [)",
                                   number, end + 0.05f, loops);
    for (std::size_t i = 0; i < layers.size(); ++i)
        json += fmt::format(R"({}{{"name": "Layer{}", {}}})", i > 0 ? ", " : "", i, layers[i]);
    return json + "]}";
}

}  // namespace

std::string EffectTemplate(int number) {
    if (const std::string newer = fmt::format("Effect/Effect{:02}.txt", number); IsReplaced(newer)) {
        EffectReader reader{Get()};
        std::string text = reader.Read(number, ReadAsset(newer).value_or(""));
        if (reader.failure.empty()) return text;
        LogError("{}: {}", newer, reader.failure);
    }
    const auto line = Get().effects.find(number);
    if (line == Get().effects.end()) return {};
    EffectReader reader{Get()};
    std::string text = reader.Read(number, line->second.text);
    if (reader.failure.empty()) return text;
    LogError("{}, line {}, {}: {}", kEffects, line->second.line, number, reader.failure);
    return {};
}

int EffectOf(int number, const std::string& user) {
    const auto own = Get().own.find(fmt::format("{} {}", number, user));
    return own == Get().own.end() ? number : own->second;
}

const std::string& EffectPurpose(int number) {
    static const std::string none;
    const auto line = Get().effects.find(number);
    return line == Get().effects.end() ? none : line->second.purpose;
}

void ForgetEffectLooks() { Known().reset(); }

}  // namespace zel
