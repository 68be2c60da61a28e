// What the operators decide: campaigns, events, news, gifts. Kept in assets/server/content.json and in the files
// below assets/server/content, one for each subject: all of them are joined, also what they list under the same key.
#pragma once

#include "account.h"
#include "data/defs/tables/rewards.h"
#include "net/messages/events.h"
#include "net/messages/home.h"

namespace zel {

struct EntityExchangeGoods;
struct EntityGemIncentive;
struct EntityHelp;
struct EntityIncentive;
struct EntityManageMessage;
struct EntityNews;
struct EntityNextMainte;
struct EntityNextVersion;
struct EntityPassIncentive;
struct IapParam;

// A sheet of gifts that belongs to a campaign, one for each day that a player comes.
struct LoginCampaignSheet {
    RECORD(LoginCampaignSheet)
    std::string code;
    int num = 0;
    List<Ptr<EntityIncentive>> incentives;
};

// A team of residents, the first of whom leads it.
struct ResidentTeam {
    RECORD(ResidentTeam)
    std::string name, message;
    int policy_type = 0, approval_type = 0, exp = 0;
    List<std::string> members;  // by their names
};

// Events that take turns, and sales and votes that run along with one.
struct EventCalendar {
    RECORD(EventCalendar)
    DateTime first;                          // the beginning of the first week
    DateTime renewed;                        // on which longer runs begin: older ones had a week, and other numbers
    List<List<int>> turns;                   // each in its order; events that stand in none are always on
    Dictionary<int, DateTime> joined;        // when an event came into its turn, which it opens anew
    Dictionary<int, int> weeks;              // that a run lasts, by its event; one, where nothing is said
    Dictionary<std::string, int> campaigns;  // the event, by the campaign's code
    Dictionary<std::string, int> days;       // of each month, on which a campaign runs, by its code
};

struct EventPlace {
    RECORD(EventPlace)
    int last = 0;  // down to which place
    List<Ptr<EntityIncentive>> prizes;
};
struct EventRules {
    RECORD(EventRules)
    int points = 0;  // or experience, that the first stage brings
    int rival = 0;   // what the strongest resident reaches in a week
    int chance = 0;  // percent: a shadow of this event comes after a battle that was won in another
    List<EventPlace> places;
    Ptr<EntityIncentive> instead;  // of an agent among its marks, for whoever has that one
};

// Goods of an exchange, or of all under that code (0). Some wait until the player has come so far in the event.
struct ExchangeShelf {
    RECORD(ExchangeShelf)
    std::string code;
    int num = 0, step = 0, half = 0;  // half: 1 or 2 of an event, 0 both
    List<Ptr<EntityExchangeGoods>> goods;
    List<int> agents;  // whose own arms are there
};

struct ServerContent {
    RECORD(ServerContent)
    std::string lowest_version = "1.0.0";  // older games must be updated
    std::string maintenance;               // a notice; while it is set, nobody plays
    std::string asset_version = "1000", restart_check_key = "1";
    Dictionary<std::string, std::string> check_server;  // more for the start of the game
    List<Ptr<EntityIncentive>> login_incentives;        // one a day, over and over
    List<Ptr<LoginCampaignSheet>> login_campaigns;
    List<Ptr<EntityIncentive>> comeback_incentives;  // for whoever was away so many days
    int comeback_days = 14;
    Ptr<EntityPassIncentive> trial_pass;      // for everybody, from the first day on; pass_step: for how many days
    List<Ptr<EntityIncentive>> gifts;         // to everybody, each once; its _id tells which
    List<Ptr<EntityGemIncentive>> gem_gifts;  // the same, straight into the purse
    JsonResChunkGetEventQuest events;
    EventCalendar calendar;
    Dictionary<int, EventRules> event_rules;
    int match_status = 1;  // of matches: 1 they are on, 0 they aren't, 2 points are counted, 3 maintenance
    Dictionary<int, List<Ptr<event_mark_incentive_tblRow>>> event_marks;  // what points of an event bring
    List<Ptr<ExchangeShelf>> exchanges;
    int gacha_point_price = 200;                        // of an item that is picked up
    List<int> daily_gachas, comeback_gachas;            // boxes that count anew each day, and with each return
    Dictionary<std::string, std::string> gacha_stocks;  // fairs that come nearer to a prize, and where they count that
    double max_pack_hours = 72;                         // on sale for whoever has a new agent of a fair
    Ptr<JsonReqChunkCheckYearCamp> anniversary;         // what its board shows
    Dictionary<std::string, Ptr<EntityIncentive>> serials;  // codes, and what each brings once
    JsonResChunkGetCampaign campaigns;
    Ptr<EntityNextMainte> next_mainte;
    Ptr<EntityNextVersion> next_version;
    Dictionary<std::string, std::string> params;  // remote ones
    List<Ptr<EntityHelp>> help;
    List<Ptr<EntityNews>> news;
    List<Ptr<EntityManageMessage>> messages;
    Dictionary<std::string, std::string> pages;  // of the web views, in HTML
    List<std::string> forbidden_names;
    List<Ptr<ResidentTeam>> teams;
    Dictionary<std::string, int> team_points;  // that residents bring to their team in a month
    List<Ptr<Account>> residents;              // assets/server/residents.json
    Ptr<IapParam> shop;                        // assets/Param/IapParam.json: what may be bought

    static ServerContent Read();
};
std::string Joined(std::string_view first, std::string_view second);

}  // namespace zel
