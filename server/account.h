#pragma once

#include "app/util/sum.h"
#include "engine/record/codec.h"

namespace zel {

struct EntityAgent;
struct EntityGachaHistory;
struct EntityIncentive;
struct EntityMatchUser;
struct EntityOnlineAgentStatus;
struct EntityPassIncentive;
struct EntityPayment;

// Points of a week or a month. They begin anew with the next; a clock that goes to and fro finds those of both.
struct TermScore {
    RECORD(TermScore)
    DateTime begin, other_begin;
    int score = 0, other_score = 0;  // the latter of the last other term
    // Points of a later term were won while a clock was ahead. They count, or they would be lost, and marks pay twice.
    int Of(DateTime term) const { return term == other_begin ? other_score : begin >= term ? score : 0; }
    void Add(DateTime term, int points) {
        const int sum = Sum(Of(term), points);
        if (begin != term) other_begin = begin, other_score = score;
        begin = term;
        score = sum;
    }
};

struct TowerScore {
    RECORD(TowerScore)
    std::string ranking_id, ranking_key;
    int score = 0, floor = 0, turn = 0;
    Ptr<EntityAgent> agent;
};

struct EventProgress {
    RECORD(EventProgress)
    int run = 0;
    int point = 0, acc_point = 0;  // what is left to spend, and all that were earned
    int step = 0, step_point = 0;  // marks that were celebrated, and the points up to which they were
    int told_step = 0;             // where the last question for prizes began
    bool is_paid = false;          // for its place
};

// Adverts that were seen: the last one, how many on its day, and how many ever.
struct AdvertCount {
    RECORD(AdvertCount)
    DateTime last;
    int of_day = 0, number = 0;
};

// How far a player is on the sheet of a login campaign.
struct SheetProgress {
    RECORD(SheetProgress)
    DateTime last;
    int step = 0;
    List<DateTime> days;  // of its stamps
};

// How a month of the teams' ranking ended for a member, until that one has seen it.
struct TeamResult {
    RECORD(TeamResult)
    int rank = 0;
    List<Ptr<EntityIncentive>> gifts;
};

// Coins that lent agents have earned, and by whom they were called. Not yet told.
struct CoinNews {
    RECORD(CoinNews)
    int get_amount = 0, friend_count = 0, friend_amount = 0, team_count = 0, team_amount = 0, count = 0;
};

// What the server knows of a player besides the saved game.
struct Account {
    RECORD(Account)
    int user_id = 0;           // the number of its row
    std::string udid;          // the device that plays it
    bool is_resident = false;  // played by the server, which answers every request at once
    std::string nickname, online_id, created;
    bool is_tutorial_fin = false;
    DateTime tutorial_end;

    std::string migration_code, migration_password;  // the latter enciphered for good
    bool is_migrated = false;  // by that code, which is good for one move, and again once the device is left
    std::string delete_password;

    DateTime last_login, last_seen;
    List<DateTime> login_days;             // that brought their gifts: a clock that goes to and fro brings no day twice
    int login_step = 0, login_period = 0;  // of the bonus: days of the present sheet, and all days
    Dictionary<std::string, SheetProgress> login_sheets;  // of campaigns, by "code:number"
    DateTime comeback_start;
    int comeback_step = 0;                       // of the bonus for whoever was away
    List<std::string> gifts_posted, gems_taken;  // gifts to everybody that this player has
    List<std::string> messages_told;             // by their ids
    std::string notification_token;

    // Agents: the leader, those that others may borrow, and the one that speaks in the team's chat.
    Ptr<EntityAgent> agent;
    List<Ptr<EntityOnlineAgentStatus>> helpers;
    int chat_agent = 0;
    int level = 1;  // of the strongest that has led a battle

    // Other players by their numbers.
    List<int> friends, new_friends, requests;  // the latter still wait for an answer
    List<int> refused;                         // those who are always there and don't ask for friendship again
    List<int> gifts, gift_asked;               // whose gifts wait, and who was asked for one
    Dictionary<int, DateTime> gift_taken;
    Dictionary<int, int> calls;                         // whose agents came along on the last day, and how often
    DateTime calls_day, visited;                        // the latter by those who are always there and want something
    int goods = 0, friend_coins = 0, earned_coins = 0;  // the latter from before there were news of them
    CoinNews coins_for_home, coins_for_exchange;
    List<std::string> given_goods;
    std::string team_id;
    DateTime team_joined, team_left, team_asked;
    bool team_told = false;  // that the month's rewards come too soon for the player
    int team_chat_read = 0;  // the number of the last line
    Ptr<TeamResult> team_result;

    TermScore weekly, monthly, team;
    TermScore month_pass, team_pass;  // up to which score and points of this month a pass has paid its marks
    List<Ptr<TowerScore>> towers;
    Dictionary<int, EventProgress> events, other_runs;  // in the run that the clock shows, and in the last other one
    TermScore boss_skips;                               // of a day
    List<std::string> battles;                          // of the last ones, their stages and seeds
    std::string last_battle, last_result;               // a print of the last battle, and what it was answered
    int match_point = 0, match_battles = 0, match_changes = 0;  // the latter two are left on that day
    DateTime match_day;
    List<Ptr<EntityMatchUser>> match_opponents;
    List<std::string> match_met, match_beaten;  // on that day
    std::string match_battle;                   // the number of the last one that was fought …
    Ptr<EntityMatchUser> match_running;         // … and against whom, until its result is there

    List<Ptr<EntityIncentive>> mail, old_mail;
    int mail_number = 0;
    List<Ptr<EntityGachaHistory>> gachas;
    Dictionary<int, int> gacha_counts;
    Dictionary<std::string, int> gacha_points, bought, exchanged;
    DateTime max_pack_start, max_pack_end;  // when the shop makes a new agent strong at once
    int max_pack_agent = 0;
    DateTime vote_day;           // when a stage was last won towards tickets for a vote
    int vote_stages = 0;         // on that day
    std::string exchange_shown;  // the last list of goods: whose, how far in its event, and of which half
    int exchange_step = 0;
    bool exchange_half = false;
    DateTime pass_start, pass_paid;      // of the pass: its first day, and the last one that has brought its gift
    Ptr<EntityPassIncentive> pass_told;  // what came of it with the last login; null: nothing
    Dictionary<std::string, DateTime> daily_gachas;        // "ad7:261224": of campaign 7, for an advert, on that day
    Dictionary<std::string, Ptr<EntityPayment>> payments;  // that have begun
    Dictionary<std::string, AdvertCount> adverts;          // "gacha" or ""
    List<std::string> serials;                             // codes that were used
    List<std::string> letters;                             // to the operators, the last ones
    int invited = 0, invited_told = 0;  // who came with the player's code, and of how many they have heard
    std::string invited_by, lottery_address;
    bool is_lottery_drawn = false;

    // The mail box keeps it until the player takes it.
    void Post(EntityIncentive gift);
    // The same for what the player has just earned, with what is to be told of it at once.
    Ptr<EntityIncentive> Reward(const std::string& title, int kind, int data, int count);
};

}  // namespace zel
