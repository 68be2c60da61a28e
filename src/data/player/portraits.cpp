#include "data/player/portraits.h"

#include "data/defs/enums/agent.h"
#include "data/defs/tables/agents.h"
#include "engine/base/assets.h"
#include "engine/base/math.h"
#include "engine/base/text.h"
#include "engine/draw/atlas.h"

namespace zel {

namespace {

using Colours = std::vector<std::string>;

// What art/Agents/people.txt holds.
struct Parts {
    struct Part {
        std::string name, drawing;
    };
    struct Group {
        std::string name;
        std::vector<Part> parts;
    };
    std::vector<Group> groups;
    std::map<std::string, Colours> colours;  // by what they colour, and coats by type
    std::map<int, std::vector<std::string>> persons;
    std::map<std::string, Vec2, std::less<>> builds;  // how wide and high below the neck

    Parts() {
        const std::string text = ReadAsset("art/Agents/people.txt").value_or("");
        for (const std::string_view line : Split(text, '\n')) {
            if (line.starts_with('#')) continue;
            if (line.starts_with('<')) {
                if (!groups.empty()) groups.back().parts.back().drawing += line;
                continue;
            }
            std::vector<std::string> words;
            for (const std::string_view word : Split(line, ' '))
                if (!word.empty()) words.emplace_back(word);
            if (words.size() < 3) continue;
            const std::string kind = words[0], name = words[1];
            words.erase(words.begin(), words.begin() + 2);
            if (kind == "person") {
                persons[ParseNumber(name).value_or(0)] = words;
            } else if (kind == "build") {
                builds[name] = {std::strtof(words[0].c_str(), nullptr), std::strtof(words[1].c_str(), nullptr)};
            } else if (kind == "part") {
                if (groups.empty() || groups.back().name != name) groups.push_back({name, {}});
                groups.back().parts.push_back({words[0], ""});
            } else {
                colours[name] = words;
            }
        }
    }
};

// Scattered, but the same on every machine.
std::size_t Pick(int of, int salt, std::size_t count) {
    std::uint32_t mixed = static_cast<std::uint32_t>(of) * 2654435761u + static_cast<std::uint32_t>(salt) * 40503u;
    mixed ^= mixed >> 15;
    mixed *= 2246822519u;
    return (mixed >> 13) % std::max<std::size_t>(count, 1);
}

constexpr std::string_view kHeadBegins = "<!-- head -->", kShort = "<!-- short -->";

std::string Between(std::string_view text, std::string_view begin, std::string_view end) {
    const std::size_t from = text.find(begin);
    if (from == text.npos) return "";
    return std::string(text.substr(from, std::min(text.find(end, from), text.size()) - from));
}

// A person keeps their face whatever they wear. `own` is their drawing, where they have one.
std::string PutTogether(int agent, int person, AGENT_TYPE type, const std::string& own) {
    static const Parts all;
    const auto known = all.persons.find(person);
    const std::vector<std::string> worn = known == all.persons.end() ? std::vector<std::string>() : known->second;
    const auto wears = [&](const std::string& name) { return std::find(worn.begin(), worn.end(), name) != worn.end(); };

    std::map<std::string, std::string, std::less<>> colours;
    const auto choose = [&](const std::string& from, const std::string& name, int of, std::size_t each) {
        const auto list = all.colours.find(from);
        if (list == all.colours.end()) return;
        std::size_t first = Pick(of, static_cast<int>(name[0]), list->second.size() / each);
        for (const std::string& word : worn)
            if (word.starts_with(name + ":"))
                first = static_cast<std::size_t>(ParseNumber(word.substr(name.size() + 1)).value_or(0));
        for (std::size_t i = 0; i < each && first * each + i < list->second.size(); ++i)
            colours[i == 2 ? "trim" : i ? name + "2" : name] = "#" + list->second[first * each + i];
    };
    for (const char* name : {"skin", "hair", "eye"}) choose(name, name, person, 2);
    choose(EnumText(type), "coat", agent, 3);

    std::string svg = R"(<svg xmlns="http://www.w3.org/2000/svg" width="600" height="900" viewBox="0 0 600 900">)";
    const auto build =
        std::find_if(all.builds.begin(), all.builds.end(), [&](const auto& b) { return wears(b.first); });
    const bool has_build = build != all.builds.end();
    if (has_build && build->second.y < 1) svg += kShort;
    if (const std::string shades = Between(own, "<defs>", "</defs>"); !shades.empty()) svg += shades + "</defs>";
    svg += Between(own, "<!-- back -->", "<!-- body -->");

    int salt = 1;
    for (const Parts::Group& group : all.groups) {
        ++salt;
        if (group.name == "legs" && has_build) {
            constexpr Vec2 kNeck{300, 360};
            const Vec2 size = build->second;
            svg += fmt::format(R"svg(<g transform="translate({} {}) scale({} {})">)svg", kNeck.x * (1 - size.x),
                               kNeck.y * (1 - size.y), size.x, size.y);
        }
        if (group.name == "head") {
            if (has_build) svg += "</g>";
            if (!own.empty()) return svg + Between(own, kHeadBegins, "</svg>") + "</svg>";
        }
        if (group.name == "back" && !own.empty()) continue;
        std::vector<const Parts::Part*> fitting;
        for (const Parts::Part& part : group.parts)
            if (group.name != "body" || part.name.starts_with("feast") == (agent != person)) fitting.push_back(&part);
        const auto chosen = std::find_if(fitting.begin(), fitting.end(), [&](const auto* p) { return wears(p->name); });
        std::string_view part =
            (chosen != fitting.end() ? *chosen : fitting[Pick(person, salt, fitting.size())])->drawing;
        while (!part.empty()) {
            svg += TakeUntil(part, '{');
            if (part.empty()) break;
            if (const auto colour = colours.find(TakeUntil(part, '}')); colour != colours.end()) svg += colour->second;
        }
    }
    return svg + "</svg>";
}

class Faces : public Atlas {
  public:
    Faces() { m_Name = "Faces"; }

    const SpriteData* GetSprite(std::string_view name) override {
        if (const auto known = m_Drawn.find(name); known != m_Drawn.end()) return &known->second;
        const std::size_t digits = std::min(name.find_first_of("0123456789"), name.size());
        const agent_master_tblRow* agent = Find(ParseNumber(name.substr(digits)).value_or(0));
        if (!agent && name != "charactor_None") return nullptr;
        SpriteData& sprite = m_Drawn[std::string(name)];
        sprite.name = name;
        const bool stands = name.starts_with("agent_stand_");
        sprite.width = stands ? kStandWidth : kSize;
        sprite.height = stands ? kStandHeight : kSize;
        sprite.path = Draw(agent, name.substr(0, digits));
        return &sprite;
    }

  private:
    static constexpr int kSize = 160, kStandWidth = 540, kStandHeight = 810;
    static constexpr std::string_view kHead = "130 52 340 340";

    const agent_master_tblRow* Find(int id) {
        if (!m_Agents) m_Agents = LoadTable<agent_master_tbl>("Data/Agent/agent_master_tbl");
        if (m_Agents)
            for (const agent_master_tblRow& agent : m_Agents->param)
                if (agent._id == id) return &agent;
        return nullptr;
    }

    static std::string Draw(const agent_master_tblRow* agent, std::string_view kind) {
        static constexpr std::string_view kColours[] = {"#f0866c", "#ecc050", "#6aa6ec", "#a884e0", "#8a94ac"};
        const std::string_view colour = kColours[agent ? std::clamp(agent->_type, 0, 4) : 4];
        const std::string drawing = agent ? DrawAgent(*agent) : "<svg></svg>";
        if (kind == "agent_img_") return CutDrawing(drawing, kHead, kSize, kSize);
        if (kind == "agent_stand_")  // short people stand on the ground, too
            return CutDrawing(drawing, drawing.find(kShort) == drawing.npos ? "0 0 600 900" : "0 -90 600 900",
                              kStandWidth, kStandHeight);

        std::string face = CutDrawing("<svg>", kHead, kSize, kSize);
        std::string_view inside = std::string_view(drawing).substr(drawing.find('>') + 1);
        if (kind == "agent_")
            return face + fmt::format(R"(<rect x="130" y="52" width="340" height="340" fill="{}"/>)", colour) +
                   std::string(inside);
        // Only the head fits into a circle.
        face +=
            fmt::format(R"(<circle cx="300" cy="222" r="163" fill="{}" stroke="#fff2cc" stroke-width="11"/>)", colour);
        inside.remove_prefix(std::min(inside.find(kHeadBegins), inside.size()));
        if (inside.empty())
            return face +
                   R"(<path d="M300 130a52 52 0 1 0 .1 0ZM200 340Q210 252 300 252T400 340Z" fill="#d8deea"/></svg>)";
        return face + R"svg(<g transform="translate(60 40) scale(.8)">)svg" +
               std::string(inside.substr(0, inside.rfind("</svg>"))) + "</g></svg>";
    }

    Ptr<const agent_master_tbl> m_Agents;
    std::map<std::string, SpriteData, std::less<>> m_Drawn;  // what was seen so far
};

const bool kFacesKnown = (Atlas::Add(std::make_shared<Faces>()), true);

}  // namespace

std::string DrawAgent(const agent_master_tblRow& agent) {
    const auto own = [](int id) { return ReadAsset(fmt::format("art/Agents/agent_{:02}.svg", id)).value_or(""); };
    if (std::string drawn = own(agent._id); !drawn.empty()) return drawn;
    return PutTogether(agent._id, agent._sameness, static_cast<AGENT_TYPE>(agent._type), own(agent._sameness));
}

std::string CutDrawing(std::string_view drawing, std::string_view part, int width, int height) {
    return fmt::format(R"(<svg xmlns="http://www.w3.org/2000/svg" width="{}" height="{}" viewBox="{}">{})", width,
                       height, part, drawing.substr(drawing.find('>') + 1));
}

}  // namespace zel
