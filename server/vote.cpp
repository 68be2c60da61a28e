// How a vote went: drawn when the game asks for it, from the votes that were given.
#include "actions.h"
#include "data/defs/tables/agents.h"
#include "data/player/portraits.h"
#include "engine/base/text.h"
#include "net/records/account.h"
#include "net/records/campaigns.h"
#include "net/records/people.h"
#include "ranking.h"

namespace zel {

namespace {

constexpr std::string_view kFolder = "texture/campaign/pop_vote/", kFile = "result-";

struct Candidate {
    int agent = 0, votes = 0;
};

// Residents vote as well: for those whom they take along.
List<Candidate> CountVotes(GameServer& server, const std::string& run) {
    constexpr int kTickets = 30;
    const int day = ParseNumber(run).value_or(0);  // whoever is loved today may be forgotten at the next vote
    List<Candidate> people;
    for (const Ptr<ExchangeShelf>& shelf : server.content.exchanges)
        if (shelf->code == "pop_vote")
            for (const auto& each : shelf->goods) people.push_back({each->goods_id, 0});
    for (const Account& account : server.Players().Everyone())
        for (Candidate& person : people) {
            person.votes += account.exchanged.Get(fmt::format("pop_vote:0:{}:{}", run, person.agent));
            if (!account.is_resident) continue;
            for (int place = 0; place < account.helpers.Count(); ++place)
                if (account.helpers[place]->id == AGENT_ID{person.agent})
                    person.votes += static_cast<int>(kTickets / (place + 1) * (0.7 + 0.6 * LuckOf(person.agent, day))) +
                                    account.user_id % 7;
        }
    std::ranges::stable_sort(people, std::greater(), &Candidate::votes);
    return people;
}

// Drawings have no letters of their own.
std::string Digits(int number, float x, float y, float scale, std::string_view colour) {
    constexpr const char* kLines[] = {
        "M5 0C1 0 0 4 0 8S1 16 5 16S10 12 10 8S9 0 5 0Z",
        "M2 3L6 0V16",
        "M0 4C0 -1 10 -1 10 4C10 8 0 11 0 16H10",
        "M0 2C3 -1 10 -1 10 4S5 8 4 8C5 8 10 8 10 12S3 18 0 14",
        "M7 16V0L0 11H10",
        "M9 0H1V7C4 5 10 5 10 11S3 18 0 14",
        "M9 1C2 -2 0 6 0 11S2 16 5 16S10 14 10 11S8 7 5 7S0 9 0 11",
        "M0 0H10L4 16",
        "M5 8C2 8 1 6 1 4S2 0 5 0S9 2 9 4S8 8 5 8C2 8 0 9 0 12S2 16 5 16S10 15 10 12S8 8 5 8Z",
        "M10 5C10 2 8 0 5 0S0 2 0 5S2 9 5 9S10 8 10 5C10 11 8 17 1 15"};
    constexpr float kStep = 15, kWidth = 10;
    const std::string digits = std::to_string(number);
    const float width = kStep * static_cast<float>(digits.size() - 1) + kWidth;
    std::string drawn = fmt::format(
        R"svg(<g transform="translate({} {}) scale({})" fill="none" stroke="{}" stroke-width="3" stroke-linecap="round" stroke-linejoin="round">)svg",
        x - width * scale / 2, y, scale, colour);
    for (std::size_t i = 0; i < digits.size(); ++i)
        drawn += fmt::format(R"svg(<path transform="translate({} 0)" d="{}"/>)svg", kStep * static_cast<float>(i),
                             kLines[digits[i] - '0']);
    return drawn + "</g>";
}

std::string Face(int agent, float x, float y, float size) {
    static const auto kAgents = LoadTable<agent_master_tbl>("Data/Agent/agent_master_tbl");
    const auto row = std::ranges::find(kAgents->param, agent, &agent_master_tblRow::_id);
    if (row == kAgents->param.end()) return "";
    const std::string face = DrawFace(&*row);
    const std::size_t begin = face.find('>') + 1;
    return fmt::format(R"svg(<g transform="translate({} {}) scale({}) translate(-300 -222)">{}</g>)svg", x, y,
                       size / 340, face.substr(begin, face.rfind("</svg>") - begin));
}

std::string Draw(const List<Candidate>& people) {
    struct Place {
        float x, top, size;
        const char* colour;
    };
    constexpr Place kPodium[] = {{550, 230, 190, "#ffd45e"}, {250, 280, 160, "#d8e0f0"}, {850, 310, 160, "#e8a878"}};
    constexpr std::size_t kShown = 9;
    std::string drawn =
        R"svg(<svg xmlns="http://www.w3.org/2000/svg" width="1100" height="640"><defs><linearGradient id="f" x1="0%" y1="0%" x2="0%" y2="100%"><stop offset="0" stop-color="#4a1450"/><stop offset="1" stop-color="#c8588c"/></linearGradient></defs><rect width="1100" height="640" fill="url(#f)"/><path d="M550 230L250 -20H400ZM550 230L700 -20H850Z" fill="#fff" opacity="0.1"/>)svg";
    for (std::size_t i = 0; i < std::min(people.size(), kShown); ++i) {
        if (i < std::size(kPodium)) {
            const Place& place = kPodium[i];
            drawn += fmt::format(R"svg(<path d="M{} {}h240V440h-240Z" fill="{}"/>)svg", place.x - 120, place.top,
                                 place.colour);
            drawn += Digits(static_cast<int>(i) + 1, place.x, place.top + 18, 3, "#6b3a5a");
            drawn +=
                fmt::format(R"svg(<path d="M{} {}h124v40h-124Z" fill="#6b3a5a"/>)svg", place.x - 62, place.top + 78);
            drawn += Digits(people[i].votes, place.x, place.top + 84, 1.8f, "#ffffff");
            drawn += Face(people[i].agent, place.x, place.top - place.size / 2 - 8, place.size);
        } else {
            const float x = 550 + 170 * (static_cast<float>(i) - 5.5f);
            drawn += Face(people[i].agent, x, 520, 110);
            drawn += Digits(people[i].votes, x, 590, 1.6f, "#ffffff");
        }
    }
    return drawn + "</svg>";
}

}  // namespace

std::string VoteResultFile(const EntityCampaign& vote) {
    return vote.end_date < Now() ? fmt::format("{}{}.svg", kFile, vote.start_date.Text("yyMMdd")) : "";
}
std::optional<std::string> DrawVoteResult(GameServer& server, std::string_view path) {
    if (!path.starts_with(kFolder)) return std::nullopt;
    for (const auto& campaign : server.content.campaigns.campaigns)
        if (campaign->code == "pop_vote" && path.substr(kFolder.size()) == VoteResultFile(*campaign))
            return Draw(CountVotes(server, campaign->start_date.Text("yyMMdd")));
    return std::nullopt;
}

}  // namespace zel
