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

// A path is answered when it starts with kFolder and its rest equals what VoteResultFile builds
// from kFile and the start date.
constexpr std::string_view kFolder = "texture/campaign/pop_vote/", kFile = "result-";

struct Candidate {
    int agent = 0, votes = 0;
};

// Residents vote as well: for those whom they take along.
List<Candidate> CountVotes(GameServer& server, const std::string& run) {
    // Halved, cut to thirds and so on by place in whole numbers: 30 for the first helper, 15 for
    // the second, 10 for the third, 7 for the fourth.
    constexpr int kTickets = 30;
    // The run is the vote's start as yyMMdd, so this number is the same each time one vote is
    // drawn. A run that is no number counts as day 0.
    const int day = ParseNumber(run).value_or(0);  // whoever is loved today may be forgotten at the next vote
    List<Candidate> people;
    for (const Ptr<ExchangeShelf>& shelf : server.content.exchanges)
        if (shelf->code == "pop_vote")
            for (const auto& each : shelf->goods) people.push_back({each->goods_id, 0});
    for (const Account& account : server.Players().Everyone())
        for (Candidate& person : people) {
            // What this account gave in this vote; the run in the key keeps other votes out.
            // Residents pass here too, before their helpers are counted.
            person.votes += account.exchanged.Get(fmt::format("pop_vote:0:{}:{}", run, person.agent));
            if (!account.is_resident) continue;
            // A helper in second place with a luck of 0 brings 15 * 0.7 = 10.5, cut to 10; user 12
            // adds 12 % 7 = 5, so 15 votes in all.
            for (int place = 0; place < account.helpers.Count(); ++place)
                if (account.helpers[place]->id == AGENT_ID{person.agent})
                    person.votes += static_cast<int>(kTickets / (place + 1) * (0.7 + 0.6 * LuckOf(person.agent, day))) +
                                    account.user_id % 7;
        }
    // Most votes first. Being stable, it leaves equals in the order of the shelf, so a tie doesn't
    // change places between two drawings.
    std::ranges::stable_sort(people, std::greater(), &Candidate::votes);
    return people;
}

// Drawings have no letters of their own.
std::string Digits(int number, float x, float y, float scale, std::string_view colour) {
    // The index is the digit itself, so the order must stay. Each is drawn about 10 wide and 16
    // high, with y as its top.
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
    // The last digit takes its own width, not a whole step: three digits are 15 * 2 + 10 = 40
    // wide. Half of that, scaled, goes to the left of x, which is thus the middle.
    const float width = kStep * static_cast<float>(digits.size() - 1) + kWidth;
    std::string drawn = fmt::format(
        R"svg(<g transform="translate({} {}) scale({})" fill="none" stroke="{}" stroke-width="3" stroke-linecap="round" stroke-linejoin="round">)svg",
        x - width * scale / 2, y, scale, colour);
    // Each character serves as an index into kLines, so the number must be 0 or more.
    for (std::size_t i = 0; i < digits.size(); ++i)
        drawn += fmt::format(R"svg(<path transform="translate({} 0)" d="{}"/>)svg", kStep * static_cast<float>(i),
                             kLines[digits[i] - '0']);
    return drawn + "</g>";
}

// Here x and y are the middle of the face, unlike in Digits. The table is loaded at the first call
// and kept; an agent without a row gives an empty text, and the place is drawn without a face.
std::string Face(int agent, float x, float y, float size) {
    static const auto kAgents = LoadTable<agent_master_tbl>("Data/Agent/agent_master_tbl");
    const auto row = std::ranges::find(kAgents->param, agent, &agent_master_tblRow::_id);
    if (row == kAgents->param.end()) return "";
    const std::string face = DrawFace(&*row);
    // Takes what lies inside the drawing's outer svg element, so that it can stand in a group of
    // this one. That element's opening tag must come first in the text.
    const std::size_t begin = face.find('>') + 1;
    // Read from the right: the drawing's point 300, 222 goes to the origin, is scaled, then lands
    // on x, y. 340 of its units become size, so 104 means a scale of about 0.31.
    return fmt::format(R"svg(<g transform="translate({} {}) scale({}) translate(-300 -222)">{}</g>)svg", x, y,
                       size / 340, face.substr(begin, face.rfind("</svg>") - begin));
}

// The background in Draw has the same 446 written into its paths; change them together.
constexpr float kFloor = 446;  // on which the podium stands

// A step with its upper side, on which the winner stands; its right side lies in the shade.
std::string Step(int place, const Candidate& winner) {
    struct Look {
        float x, top, size;
        const char *light, *dark;
    };
    // By place: the first in the middle, the second to its left, the third to its right. The place
    // must be 1 to 3, as kSteps in Draw sees to.
    constexpr Look kLooks[] = {{550, 212, 172, "#ffe27a", "#e8a03c"},
                               {270, 262, 146, "#eef2fc", "#a8b4d4"},
                               {830, 292, 146, "#f4bc90", "#b8704c"}};
    const auto& [x, top, size, light, dark] = kLooks[place - 1];
    // The front, a shaded strip 32 wide at its right, then the upper side twice: white first, the
    // light colour half over it, which makes it paler than the front.
    std::string drawn = fmt::format(
        R"svg(<path d="M{0} {1}H{2}V{3}H{0}Z" fill="{4}"/><path d="M{5} {1}H{2}V{3}H{5}Z" fill="{6}"/><path d="M{0} {1}L{7} {8}H{9}L{2} {1}Z" fill="#ffffff"/><path d="M{0} {1}L{7} {8}H{9}L{2} {1}Z" fill="{4}" fill-opacity=".6"/>)svg",
        x - 124, top, x + 124, kFloor, light, x + 92, dark, x - 104, top - 20, x + 104);
    drawn += Face(winner.agent, x, top - size / 2 - 6, size);
    drawn += fmt::format(R"svg(<circle cx="{}" cy="{}" r="33" fill="{}"/>)svg", x, top + 44, dark);
    drawn += Digits(place, x, top + 24, 2.5f, "#ffffff");
    // Six digits still fit in: (15 * 5 + 10) * 1.6 = 136 of 150.
    drawn +=
        fmt::format(R"svg(<rect x="{}" y="{}" width="150" height="42" rx="21" fill="#4a1c50"/>)svg", x - 75, top + 94);
    return drawn + Digits(winner.votes, x, top + 102, 1.6f, "#ffffff");
}
// Those who follow stand in a row below.
std::string Follower(int place, const Candidate& who) {
    // 6.5 is the middle of places 4 to 9, so they stand from 125 to 975 around 550. Another kSteps
    // or kShown needs another middle.
    const float x = 550 + 170 * (static_cast<float>(place) - 6.5f);
    std::string drawn = Face(who.agent, x, 526, 104);
    drawn += fmt::format(R"svg(<circle cx="{}" cy="486" r="18" fill="#ffd070"/>)svg", x - 44);
    drawn += Digits(place, x - 44, 477, 1.1f, "#4a1c50");
    return drawn + Digits(who.votes, x, 594, 1.6f, "#ffffff");
}

std::string Draw(const List<Candidate>& people) {
    constexpr int kSteps = 3, kShown = 9;
    std::string drawn =
        R"svg(<svg xmlns="http://www.w3.org/2000/svg" width="1100" height="640"><defs><linearGradient id="f" x1="0%" y1="0%" x2="0%" y2="100%"><stop offset="0" stop-color="#2a1450"/><stop offset="1" stop-color="#b8508c"/></linearGradient><linearGradient id="b" x1="0%" y1="0%" x2="0%" y2="100%"><stop offset="0" stop-color="#ffe9b0" stop-opacity=".4"/><stop offset="1" stop-color="#ffe9b0" stop-opacity="0"/></linearGradient></defs><rect width="1100" height="640" fill="url(#f)"/><path d="M100 0H180L420 446H120ZM1000 0H920L680 446H980ZM510 0H590L720 446H380Z" fill="url(#b)"/><path d="M0 446H1100V640H0Z" fill="#3a1448"/><path d="M0 446H1100V454H0Z" fill="#ffd070"/>)svg";
    // With fewer candidates the remaining places stay empty; with none at all there is just the
    // background.
    for (int place = 1; place <= std::min(people.Count(), kShown); ++place)
        drawn += place <= kSteps ? Step(place, people[place - 1]) : Follower(place, people[place - 1]);
    return drawn + "</svg>";
}

}  // namespace

// Empty until the vote's end has passed.
std::string VoteResultFile(const EntityCampaign& vote) {
    return vote.end_date < Now() ? fmt::format("{}{}.svg", kFile, vote.start_date.Text("yyMMdd")) : "";
}
std::optional<std::string> DrawVoteResult(GameServer& server, std::string_view path) {
    if (!path.starts_with(kFolder)) return std::nullopt;
    // The start date does two things here: it names the file and, as the run, picks the votes.
    // Nothing is stored, so each call counts anew.
    for (const auto& campaign : server.content.campaigns.campaigns)
        if (campaign->code == "pop_vote" && path.substr(kFolder.size()) == VoteResultFile(*campaign))
            return Draw(CountVotes(server, campaign->start_date.Text("yyMMdd")));
    return std::nullopt;
}

}  // namespace zel
