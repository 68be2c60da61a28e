/*
 * Names the fields of the account records for the codec and puts gifts into a player's mail box.
 * Reward builds a gift from its parts and hands a copy to Post, which numbers it, dates it and
 * appends it to the mail. Both change only the Account they are called on; storing it is left to
 * the caller.
 */
#include "account.h"

#include "data/defs/enums/quest.h"
#include "engine/net/hash.h"
#include "net/records/account.h"
#include "net/records/campaigns.h"
#include "net/records/events.h"
#include "net/records/people.h"
#include "net/records/sent.h"

namespace zel {

// Account's list leaves out user_id, which is the number of its row and not part of the record's
// own text.
FIELDS(TermScore, begin, other_begin, score, other_score)
FIELDS(TowerScore, ranking_id, ranking_key, score, floor, turn, agent)
FIELDS(EventProgress, run, point, acc_point, step, step_point, told_step, is_paid)
FIELDS(AdvertCount, last, of_day, number)
FIELDS(SheetProgress, last, step, days)
FIELDS(TeamResult, rank, gifts)
FIELDS(CoinNews, get_amount, friend_count, friend_amount, team_count, team_amount, count)
FIELDS(Account, login_sheets, comeback_start, comeback_step, gifts_posted, gems_taken, messages_told, udid, is_resident,
       nickname, online_id, created, is_tutorial_fin, tutorial_end, migration_code, migration_password, is_migrated,
       delete_password, last_login, last_seen, login_days, login_step, login_period, notification_token, agent, helpers,
       chat_agent, level, friends, new_friends, requests, refused, gifts, gift_asked, gift_taken, calls, calls_day,
       visited, goods, friend_coins, earned_coins, coins_for_home, coins_for_exchange, max_pack_start, max_pack_end,
       max_pack_agent, vote_day, vote_stages, exchange_shown, exchange_step, exchange_half, given_goods, team_id,
       team_joined, team_left, team_asked, team_told, team_chat_read, team_result, weekly, monthly, team, month_pass,
       team_pass, towers, events, other_runs, battles, boss_skips, last_battle, last_result, match_point, match_battles,
       match_changes, match_day, match_opponents, match_met, match_beaten, match_battle, match_running, mail, old_mail,
       mail_number, gachas, gacha_counts, gacha_points, pass_start, pass_paid, pass_told, bought, exchanged,
       daily_gachas, payments, adverts, serials, letters, invited, invited_told, invited_by, lottery_address,
       is_lottery_drawn)

void Account::Post(EntityIncentive gift) {
    // Never the number of another gift, also when this file comes back from an older copy.
    gift._id = fmt::format("{}-{}", ++mail_number, NewUuid());
    gift.to_inventory = false;
    // With gold and gems this number says that they were paid for, which gifts never are.
    if (gift.kind == static_cast<int>(INCENTIVE_KIND::GOLD) || gift.kind == static_cast<int>(INCENTIVE_KIND::GEM))
        gift.data = 0;
    // One reading of the clock serves both, so a new gift has equal times, whatever the caller had
    // put there.
    gift.created = gift.modified = DateTime::LocalNow();
    mail.push_back(Make<EntityIncentive>(std::move(gift)));
}

// Post takes its gift by value, so the number, the times and the cleared data go to the mailed
// copy alone. The record returned keeps what was asked for: gold with data 5 is mailed with data 0
// but returned with 5, and without a number.
Ptr<EntityIncentive> Account::Reward(const std::string& title, int kind, int data, int count) {
    const auto gift = Make<EntityIncentive>();
    gift->title = title;
    gift->kind = kind;
    gift->data = data;
    gift->count = count;
    Post(*gift);
    return gift;
}

}  // namespace zel
