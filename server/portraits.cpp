/*
 * Draws portraits as SVG by joining pieces of a text asset and filling in colours. The constructor
 * sorts the asset into groups of interchangeable parts and lists of colours; Draw then takes one
 * part of each group and replaces the names in braces. All choices come from hashed numbers, so
 * the same arguments give the same picture.
 */
#include "portraits.h"

#include "engine/base/assets.h"
#include "engine/base/text.h"

namespace zel {

Portraits::Portraits() {
    const std::string text = ReadAsset("server/people.txt").value_or("");
    std::string* part = nullptr;
    for (const std::string_view line : Split(text, '\n')) {
        // A line beginning with "<" continues the latest part; anything else with fewer than three
        // words is ignored.
        if (line.starts_with('#')) continue;
        if (line.starts_with('<')) {
            if (part) *part += line;
            continue;
        }
        const std::vector<std::string_view> words = Split(line, ' ');
        if (words.size() < 3) continue;
        const std::string name(words[1]);
        if (words[0] != "part") {
            m_Colours[name] = Colours(words.begin() + 2, words.end());
            continue;
        }
        // Parts share a group only while their name stays the same from one to the next, and the
        // groups are drawn in the order of the asset.
        if (m_Groups.empty() || m_Groups.back().name != name) m_Groups.push_back({name, {}});
        part = &m_Groups.back().parts.emplace_back();
    }
}

std::string Portraits::Draw(int agent, int person, AGENT_TYPE type, bool feast) const {
    // Scattered, but the same on every machine.
    const auto pick = [](int of, int salt, std::size_t count) {
        std::uint32_t mixed = static_cast<std::uint32_t>(of) * 2654435761u + static_cast<std::uint32_t>(salt) * 40503u;
        mixed ^= mixed >> 15;
        mixed *= 2246822519u;
        return (mixed >> 13) % std::max<std::size_t>(count, 1);
    };
    std::map<std::string, std::string, std::less<>> colours;
    const auto choose = [&](const std::string& from, const std::string& name, int of, std::size_t each) {
        const auto known = m_Colours.find(from);
        if (known == m_Colours.end()) return;
        // Colours come in sets of `each`: six with two to a set can start at 0, 2 or 4. The second
        // gets the name with a 2, the third is "trim".
        const std::size_t first = pick(of, static_cast<int>(name[0]), known->second.size() / each) * each;
        for (std::size_t i = 0; i < each; ++i)
            colours[i == 2 ? "trim" : i ? name + "2" : name] = "#" + known->second[first + i];
    };
    for (const char* name : {"skin", "hair", "eye"}) choose(name, name, person, 2);
    choose(EnumText(type), "coat", agent, 3);

    std::string svg = R"(<svg xmlns="http://www.w3.org/2000/svg" width="600" height="760" viewBox="0 0 600 760">)";
    int salt = 1;
    for (const Group& group : m_Groups) {
        const bool body = group.name == "body";
        // With four bodies the feast takes number 3, and other days choose among 0 to 2.
        const std::size_t choice =
            body && feast ? group.parts.size() - 1 : pick(person, ++salt, group.parts.size() - (body ? 1 : 0));
        std::string_view part = group.parts[choice];
        while (!part.empty()) {
            const std::size_t open = std::min(part.find('{'), part.size());
            svg += part.substr(0, open);
            part.remove_prefix(open);
            if (part.empty()) break;
            // A brace that is never closed swallows the rest of the part, so the loop still ends.
            // Unknown names leave nothing behind.
            const std::size_t close = std::min(part.find('}'), part.size() - 1);
            if (const auto colour = colours.find(part.substr(1, close - 1)); colour != colours.end())
                svg += colour->second;
            part.remove_prefix(close + 1);
        }
    }
    return svg + "</svg>";
}

}  // namespace zel
