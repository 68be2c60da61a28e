/*
 * Builds the pictures of agents as SVG text and hands them out as sprites. DrawAgent gives the
 * full figure, from a file drawn by hand or through PutTogether, and DrawFace, CutDrawing and the
 * atlas crop and frame it. They all work on plain text: marks such as "<!-- head -->" tell them
 * where to cut, so drawings and code must agree on them. The parts are read once, and the atlas
 * keeps each sprite it has drawn.
 */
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
        Part(std::string name, std::string drawing) : name(std::move(name)), drawing(std::move(drawing)) {}
    };
    struct Group {
        std::string name;
        std::vector<Part> parts;
    };
    std::vector<Group> groups;
    std::map<std::string, Colours> colours;  // by what they colour, and coats by type
    std::map<int, std::vector<std::string>> persons;
    std::map<std::string, Vec2, std::less<>> builds;        // how wide and high below the neck
    std::map<std::string, std::string, std::less<>> moods;  // "eyes sad", "mouth sad"

    // Lines beginning with "<" are SVG and join the drawing opened last. Other lines are a kind, a
    // name and at least one value; shorter ones are skipped, and an unknown kind is taken as a
    // list of colours.
    Parts() {
        const std::string text = ReadAsset("art/Agents/people.txt").value_or("");
        // Points into `groups` or `moods`. Adding a part can move the strings of earlier ones, but
        // the same statement sets the pointer anew, so it never outlives a move.
        std::string* drawing = nullptr;  // the one that the next lines belong to
        for (const std::string_view line : Split(text, '\n')) {
            if (line.starts_with('#')) continue;
            if (line.starts_with('<')) {
                if (drawing) *drawing += line;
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
                // Parts of one group must stand together in the file, or the group is begun a
                // second time and drawn twice. The order of groups is the order of painting, later
                // ones on top.
                if (groups.empty() || groups.back().name != name) groups.push_back({name, {}});
                drawing = &groups.back().parts.emplace_back(words[0], "").drawing;
            } else if (kind == "mood") {
                drawing = &moods[name + " " + words[0]];
            } else {
                colours[name] = words;
            }
        }
    }
};

const Parts& AllParts() {
    static const Parts all;
    return all;
}

// Fills in what stands in braces.
void Colour(std::string& svg, std::string_view part, const std::map<std::string, std::string, std::less<>>& colours) {
    // With hair as "#b6552a", fill="{hair}" becomes fill="#b6552a". A name without a colour leaves
    // nothing in its place, and a drawing can't hold a brace for any other use.
    while (!part.empty()) {
        svg += TakeUntil(part, '{');
        if (part.empty()) break;
        if (const auto colour = colours.find(TakeUntil(part, '}')); colour != colours.end()) svg += colour->second;
    }
}

// Scattered, but the same on every machine.
std::size_t Pick(int of, int salt, std::size_t count) {
    // Unsigned numbers wrap on overflow by rule, which makes the result the same everywhere. The
    // salt lets one person get unrelated picks for hair, eyes and so on. Changing a constant would
    // give people other looks. A count of 0 yields 0.
    std::uint32_t mixed = static_cast<std::uint32_t>(of) * 2654435761u + static_cast<std::uint32_t>(salt) * 40503u;
    mixed ^= mixed >> 15;
    mixed *= 2246822519u;
    return (mixed >> 13) % std::max<std::size_t>(count, 1);
}

constexpr std::string_view kHeadBegins = "<!-- head -->", kShort = "<!-- short -->";

std::string Between(std::string_view text, std::string_view begin, std::string_view end) {
    // The result includes `begin` but not `end`. Without `begin` it is empty; without `end` it
    // runs to the end of the text. An empty `begin` matches at the start.
    const std::size_t from = text.find(begin);
    if (from == text.npos) return "";
    return std::string(text.substr(from, std::min(text.find(end, from), text.size()) - from));
}

// A person keeps their face whatever they wear. `own` is their drawing, where they have one.
std::string PutTogether(int agent, int person, AGENT_TYPE type, const std::string& own) {
    const Parts& all = AllParts();
    const auto known = all.persons.find(person);
    // The words for this person in people.txt: names of parts and builds, and fixed colours such
    // as "hair:2". Someone not listed has none, and Pick decides everything.
    const std::vector<std::string> worn = known == all.persons.end() ? std::vector<std::string>() : known->second;
    const auto wears = [&](const std::string& name) { return std::find(worn.begin(), worn.end(), name) != worn.end(); };

    std::map<std::string, std::string, std::less<>> colours;
    // A list of colours is read in sets of `each`: with 2, set 1 is entries 2 and 3. They become
    // `name` and `name2`, and a third is "trim". A word like "hair:1" among the worn overrides the
    // pick.
    const auto choose = [&](const std::string& from, const std::string& name, int of, std::size_t each) {
        const auto list = all.colours.find(from);
        if (list == all.colours.end()) return;
        std::size_t first = Pick(of, static_cast<int>(name[0]), list->second.size() / each);
        for (const std::string& word : worn)
            if (word.starts_with(name + ":"))
                first = static_cast<std::size_t>(ParseNumber(word.substr(name.size() + 1)).value_or(0));
        // A set beyond the end of the list gives no colours, and their braces are then filled with
        // nothing.
        for (std::size_t i = 0; i < each && first * each + i < list->second.size(); ++i)
            colours[i == 2 ? "trim" : i ? name + "2" : name] = "#" + list->second[first * each + i];
    };
    // Skin, hair and eyes go by the person, the coat by the agent and its type, so one person in
    // two outfits keeps the face but can change the coat.
    for (const char* name : {"skin", "hair", "eye"}) choose(name, name, person, 2);
    choose(EnumText(type), "coat", agent, 3);

    std::string svg = R"(<svg xmlns="http://www.w3.org/2000/svg" width="600" height="900" viewBox="0 0 600 900">)";
    const auto build =
        std::find_if(all.builds.begin(), all.builds.end(), [&](const auto& b) { return wears(b.first); });
    const bool has_build = build != all.builds.end();
    // Faces::Draw looks for this mark to lower short people in the full-length picture.
    if (has_build && build->second.y < 1) svg += kShort;
    // The head copied from `own` further down may refer to these shades, so they have to come
    // along. Between leaves out the closing tag, hence it is added.
    if (const std::string shades = Between(own, "<defs>", "</defs>"); !shades.empty()) svg += shades + "</defs>";
    svg += Between(own, "<!-- back -->", "<!-- body -->");

    int salt = 1;
    for (const Parts::Group& group : all.groups) {
        // Counted before any group is skipped, so leaving out "back" doesn't change the picks for
        // the groups after it.
        ++salt;
        if (group.name == "legs" && has_build) {
            constexpr Vec2 kNeck{300, 360};
            const Vec2 size = build->second;
            // Scales everything from the legs up to the head while the neck stays at 300, 360.
            // With a size of .9 by .8 the shift is 30 and 72, and 30 + .9 * 300 = 300, 72 + .8 *
            // 360 = 360.
            svg += fmt::format(R"svg(<g transform="translate({} {}) scale({} {})">)svg", kNeck.x * (1 - size.x),
                               kNeck.y * (1 - size.y), size.x, size.y);
        }
        if (group.name == "head") {
            // Ends the scaling, so the head keeps its full size. This needs "legs" to come before
            // "head" in people.txt.
            if (has_build) svg += "</g>";
            // A head drawn by hand replaces the remaining groups, and the picture ends with it.
            if (!own.empty()) return svg + Between(own, kHeadBegins, "</svg>") + "</svg>";
        }
        if (group.name == "back" && !own.empty()) continue;
        std::vector<const Parts::Part*> fitting;
        // Bodies named "feast…" are for agents who are another outfit of a person, the other
        // bodies for the person's own: agent 12 of person 3 gets a feast body. people.txt must
        // have both sorts, as a part is always taken from `fitting`.
        for (const Parts::Part& part : group.parts)
            if (group.name != "body" || part.name.starts_with("feast") == (agent != person)) fitting.push_back(&part);
        const auto chosen = std::find_if(fitting.begin(), fitting.end(), [&](const auto* p) { return wears(p->name); });
        const Parts::Part& part = chosen != fitting.end() ? **chosen : *fitting[Pick(person, salt, fitting.size())];
        const bool changes = group.name == "eyes" || group.name == "mouth";  // with their mood
        // Leaves the marks that InMood looks for, with the colours it needs, as the finished
        // drawing no longer shows which colour was which.
        if (changes) svg += fmt::format("<!-- {} {} {} -->", group.name, colours["eye"], colours["hair2"]);
        Colour(svg, part.drawing, colours);
        if (changes) svg += fmt::format("<!-- /{} -->", group.name);
    }
    return svg + "</svg>";
}

// Other eyes and another mouth, where the drawing marks them: <!-- eyes #4aa06a #b6552a --> … <!-- /eyes -->, with the
// colours of eyes and brows.
std::string InMood(std::string drawing, std::string_view mood) {
    if (mood.empty()) return drawing;
    // Kept across both groups, so a mouth whose mark names no colours still gets those of the
    // eyes.
    std::map<std::string, std::string, std::less<>> colours;
    for (const char* group : {"eyes", "mouth"}) {
        const auto other = AllParts().moods.find(fmt::format("{} {}", group, mood));
        const std::string begin = fmt::format("<!-- {}", group), end = fmt::format("<!-- /{} -->", group);
        // Handles each marked place in turn and stops at one that isn't closed. Without a drawing
        // for this mood the group stays as it is.
        for (std::size_t at = 0; other != AllParts().moods.end() && (at = drawing.find(begin, at)) != drawing.npos;) {
            std::size_t from = drawing.find("-->", at), to = drawing.find(end, at);
            if (from == drawing.npos || to == drawing.npos) break;
            // What stands between the name and "-->", so " #4aa06a #b6552a " gives eye and hair2.
            // It points into `drawing`, so the colours must be copied out before the replacement
            // below.
            std::string_view mark = std::string_view(drawing).substr(at + begin.size(), from - at - begin.size());
            for (const char* name : {"eye", "hair2"})
                if (const std::string_view colour = TakeWord(mark); !colour.empty()) colours[name] = colour;
            std::string drawn;
            Colour(drawn, other->second, colours);
            from += 3;
            drawing.replace(from, to - from, drawn);
            // Goes on behind the new text, so that what was just put in is not searched again.
            at = from + drawn.size();
        }
    }
    return drawing;
}

constexpr int kSize = 160;
// A square with its middle at 300, 222, as 130 + 170 = 300 and 52 + 170 = 222. Rings, lights and
// the grey figure are all placed around that point.
constexpr std::string_view kHead = "130 52 340 340";

// Without an agent, or with a type above 4, it is the last colour; a negative type gives the
// first.
std::string_view ColourOf(const agent_master_tblRow* agent) {
    static constexpr std::string_view kColours[] = {"#f0866c", "#ecc050", "#6aa6ec", "#a884e0", "#8a94ac"};
    return kColours[agent ? std::clamp(agent->_type, 0, 4) : 4];
}

// Whoever is dressed for the lantern feast has lights round their face: these, along each side.
bool IsDressedUp(const agent_master_tblRow& agent) { return agent._sameness > 0 && agent._sameness != agent._id; }
constexpr std::string_view kCord = "#7a3c28";
// Each light sits at y 64, 158 above the middle, and is then turned round it. Twelve sides with
// one light make a ring with steps of 30 degrees. Four sides with -156, -78, 0 and 78 make a
// square of 16; 156 is left out because the next side's -156 falls on that corner.
std::string Lights(int sides, std::initializer_list<int> along) {
    std::string lights;
    for (int side = 0; side < sides; ++side)
        for (const int x : along)
            lights +=
                fmt::format(R"svg(<circle cx="{}" cy="64" r="12" fill="#ffe88a" transform="rotate({} 300 222)"/>)svg",
                            300 + x, 360 * side / sides);
    return lights;
}

class Faces : public Atlas {
  public:
    Faces() { m_Name = "Faces"; }

    const SpriteData* GetSprite(std::string_view name) override {
        // The pointers handed out stay valid as more sprites are added, since a std::map doesn't
        // move its entries.
        if (const auto known = m_Drawn.find(name); known != m_Drawn.end()) return &known->second;
        const std::size_t digits = std::min(name.find_first_of("0123456789"), name.size());
        // For "agent_stand_07_sad" the kind is "agent_stand_" and this begins as "07_sad"; taking
        // the number off below leaves "sad". A name without digits is all kind, with 0 as its id.
        std::string_view mood = name.substr(digits);
        const agent_master_tblRow* agent = Find(ParseNumber(TakeUntil(mood, '_')).value_or(0));
        // Among other players are such as have newer games, and agents of those.
        if (!agent && name != "charactor_None" && !name.starts_with("agent_charactor_")) return nullptr;
        // Refused before an entry is made in m_Drawn, so unknown moods are never kept. Every mood
        // therefore needs its eyes in people.txt, even if only the mouth differs.
        if (!mood.empty() && !AllParts().moods.contains("eyes " + std::string(mood))) return nullptr;
        SpriteData& sprite = m_Drawn[std::string(name)];
        sprite.name = name;
        const bool stands = name.starts_with("agent_stand_");
        sprite.width = stands ? kStandWidth : kSize;
        sprite.height = stands ? kStandHeight : kSize;
        sprite.path = Draw(agent, name.substr(0, digits), mood);
        return &sprite;
    }

  private:
    static constexpr int kStandWidth = 540, kStandHeight = 810;

    const agent_master_tblRow* Find(int id) {
        // Loaded when the first sprite is asked for, not when the atlas is registered at startup.
        // If loading fails, the next call tries again.
        if (!m_Agents) m_Agents = LoadTable<agent_master_tbl>("Data/Agent/agent_master_tbl");
        if (m_Agents)
            for (const agent_master_tblRow& agent : m_Agents->param)
                if (agent._id == id) return &agent;
        return nullptr;
    }

    static std::string Draw(const agent_master_tblRow* agent, std::string_view kind, std::string_view mood) {
        const std::string drawing = agent ? InMood(DrawAgent(*agent), mood) : "";
        if (kind == "agent_img_") return CutDrawing(drawing, "80 8 440 440", kSize, kSize);  // with plaits and hats
        if (kind == "agent_stand_")  // short people stand on the ground, too
            return CutDrawing(drawing, drawing.find(kShort) == drawing.npos ? "0 0 600 900" : "0 -90 600 900",
                              kStandWidth, kStandHeight);
        // Everything that isn't a tile ends here, "charactor_" with the head alone.
        if (kind != "agent_") return DrawFace(agent, kind == "agent_charactor_");
        // CutDrawing of a bare "<svg>" gives just an opening tag with the right size and view. The
        // drawing follows without its own opening tag and brings the closing one.
        std::string tile =
            CutDrawing("<svg>", kHead, kSize, kSize) +
            fmt::format(R"(<rect x="130" y="52" width="340" height="340" rx="40" fill="{}"/>)", ColourOf(agent)) +
            drawing.substr(drawing.find('>') + 1);
        if (!agent || !IsDressedUp(*agent)) return tile;
        const std::string cord =
            fmt::format(R"(<path d="M142 64H458V380H142Z" fill="none" stroke="{}" stroke-width="11"/>)", kCord);
        // Put in before the last closing tag, so cord and lights lie over the figure.
        return tile.insert(tile.rfind("</svg>"), cord + Lights(4, {-156, -78, 0, 78}));
    }

    Ptr<const agent_master_tbl> m_Agents;
    std::map<std::string, SpriteData, std::less<>> m_Drawn;  // what was seen so far
};

// Exists for its side effect: the atlas is registered while the program's globals are set up.
const bool kFacesKnown = (Atlas::Add(std::make_shared<Faces>()), true);

}  // namespace

std::string DrawAgent(const agent_master_tblRow& agent) {
    const auto own = [](int id) { return ReadAsset(fmt::format("art/Agents/agent_{:02}.svg", id)).value_or(""); };
    // Agent 12 of person 3 is first looked for as agent_12.svg. If that is missing or empty, the
    // figure is put together, with agent_03.svg, if there is one, giving the face.
    if (std::string drawn = own(agent._id); !drawn.empty()) return drawn;
    return PutTogether(agent._id, agent._sameness, static_cast<AGENT_TYPE>(agent._type), own(agent._sameness));
}

std::string DrawFace(const agent_master_tblRow* agent, bool with_shoulders) {
    const std::string drawing = agent ? DrawAgent(*agent) : "", head = Between(drawing, kHeadBegins, "</svg>");
    // Shrinks the figure to fit the ring without moving it sideways: 60 + .8 * 300 = 300.
    constexpr std::string_view kFigure = R"svg(<g transform="translate(60 40) scale(.8)">)svg";
    const bool is_dressed_up = agent && IsDressedUp(*agent);
    // At 158 the ring runs through the middle of the lights, which lie that far from its centre.
    const int ring = is_dressed_up ? 158 : 163;
    const std::string ground = CutDrawing("<svg>", kHead, kSize, kSize) +
                               fmt::format(R"(<circle cx="300" cy="222" r="{}" fill="{}"/>)", ring, ColourOf(agent));
    const std::string rim =
        fmt::format(R"(<circle cx="300" cy="222" r="{}" fill="none" stroke="{}" stroke-width="11"/>)", ring,
                    is_dressed_up ? kCord : "#fff2cc") +
        (is_dressed_up ? Lights(12, {0}) : "");
    // Holds for a missing agent and also for a drawing without the head mark; both get the plain
    // figure.
    if (head.empty())
        return ground + rim +
               R"(<path d="M300 130a52 52 0 1 0 .1 0ZM200 340Q210 252 300 252T400 340Z" fill="#d8deea"/></svg>)";
    // With shoulders the rim is painted last and covers the figure's edge; without them the head
    // comes after the rim and may reach over it.
    if (with_shoulders)
        return fmt::format("{}{}{}</g><!-- round .47 -->{}</svg>", ground, kFigure,
                           Between(drawing.substr(drawing.find('>') + 1), "", "</svg>"), rim);
    return fmt::format("{}{}{}{}</g></svg>", ground, rim, kFigure, head);
}

std::string CutDrawing(std::string_view drawing, std::string_view part, int width, int height) {
    // Everything up to the first ">" is replaced, so `drawing` has to begin with its svg tag. The
    // old size and view go with it.
    return fmt::format(R"(<svg xmlns="http://www.w3.org/2000/svg" width="{}" height="{}" viewBox="{}">{})", width,
                       height, part, drawing.substr(drawing.find('>') + 1));
}

}  // namespace zel
