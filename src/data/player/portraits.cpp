#include "data/player/portraits.h"

#include "data/defs/enums/agent.h"
#include "data/defs/tables/agents.h"
#include "engine/base/assets.h"
#include "engine/base/text.h"
#include "engine/draw/atlas.h"

namespace zel {

namespace {

using Colours = std::vector<std::string>;

struct Parts {
    struct Group {
        std::string name;
        std::vector<std::string> parts;  // the last body is the one for the lantern feast
    };
    std::vector<Group> groups;
    std::map<std::string, Colours> colours;  // by what they colour, and coats by type

    Parts() {
        const std::string text = ReadAsset("art/Agents/people.txt").value_or("");
        std::string* part = nullptr;
        for (const std::string_view line : Split(text, '\n')) {
            if (line.starts_with('#')) continue;
            if (line.starts_with('<')) {
                if (part) *part += line;
                continue;
            }
            const std::vector<std::string_view> words = Split(line, ' ');
            if (words.size() < 3) continue;
            const std::string name(words[1]);
            if (words[0] != "part") {
                colours[name] = Colours(words.begin() + 2, words.end());
                continue;
            }
            if (groups.empty() || groups.back().name != name) groups.push_back({name, {}});
            part = &groups.back().parts.emplace_back();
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

// A person keeps their face whatever they wear.
std::string PutTogether(int agent, int person, AGENT_TYPE type) {
    static const Parts all;
    std::map<std::string, std::string, std::less<>> colours;
    const auto choose = [&](const std::string& from, const std::string& name, int of, std::size_t each) {
        const auto known = all.colours.find(from);
        if (known == all.colours.end()) return;
        const std::size_t first = Pick(of, static_cast<int>(name[0]), known->second.size() / each) * each;
        for (std::size_t i = 0; i < each; ++i)
            colours[i == 2 ? "trim" : i ? name + "2" : name] = "#" + known->second[first + i];
    };
    for (const char* name : {"skin", "hair", "eye"}) choose(name, name, person, 2);
    choose(EnumText(type), "coat", agent, 3);

    std::string svg = R"(<svg xmlns="http://www.w3.org/2000/svg" width="600" height="900" viewBox="0 0 600 900">)";
    int salt = 1;
    for (const Parts::Group& group : all.groups) {
        const bool body = group.name == "body";
        // Other clothes take the last body, and leave the rest as it is.
        std::size_t choice = Pick(person, ++salt, group.parts.size() - (body ? 1 : 0));
        if (body && agent != person) choice = group.parts.size() - 1;
        std::string_view part = group.parts[choice];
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
        if (kind == "agent_stand_") return CutDrawing(drawing, "0 0 600 900", kStandWidth, kStandHeight);

        std::string face = CutDrawing("<svg>", kHead, kSize, kSize);
        std::string_view inside = std::string_view(drawing).substr(drawing.find('>') + 1);
        if (kind == "agent_")
            return face + fmt::format(R"(<rect x="130" y="52" width="340" height="340" fill="{}"/>)", colour) +
                   std::string(inside);
        // Only the head fits into a circle.
        face +=
            fmt::format(R"(<circle cx="300" cy="222" r="163" fill="{}" stroke="#fff2cc" stroke-width="11"/>)", colour);
        inside.remove_prefix(std::min(inside.find("<!-- head -->"), inside.size()));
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
    if (auto drawn = ReadAsset(fmt::format("art/Agents/agent_{:02}.svg", agent._id))) return *std::move(drawn);
    return PutTogether(agent._id, agent._sameness, static_cast<AGENT_TYPE>(agent._type));
}

std::string CutDrawing(std::string_view drawing, std::string_view part, int width, int height) {
    return fmt::format(R"(<svg xmlns="http://www.w3.org/2000/svg" width="{}" height="{}" viewBox="{}">{})", width,
                       height, part, drawing.substr(drawing.find('>') + 1));
}

}  // namespace zel
