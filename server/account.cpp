#include "account.h"

#include "data/defs/enums/quest.h"
#include "net/records/account.h"
#include "net/records/people.h"
#include "net/records/sent.h"

namespace zel {

FIELDS(TermScore, begin, score)
FIELDS(TowerScore, ranking_id, ranking_key, score, floor, turn, agent)
FIELDS(EventProgress, point, acc_point, step, step_point)
FIELDS(AdvertCount, last, of_day, number)
FIELDS(SheetProgress, last, step, days)
FIELDS(Account, login_sheets, comeback_start, comeback_step, gifts_posted, gems_taken, messages_told, udid, is_resident,
       nickname, online_id, created, is_tutorial_fin, tutorial_end, migration_code, migration_password, is_migrated,
       delete_password, last_login, last_seen, login_days, login_step, login_period, notification_token, agent, helpers, chat_agent,
       friends, new_friends, requests, gifts, gift_asked, gift_taken, goods, friend_coins, earned_coins, given_goods,
       team_id, team_left, weekly, monthly, team, towers, events, battles, last_battle, last_result, match_point,
       match_battles, match_changes, match_day, match_beaten, mail, old_mail, mail_number, gachas, gacha_counts,
       gacha_points, old_points, pass_start, bought, exchanged, daily_gachas, payments, adverts, serials, letters,
       invited, invited_told, invited_by, lottery_address, last_mail, last_gacha)

void Account::Post(EntityIncentive gift) {
    gift._id = std::to_string(++mail_number);
    gift.to_inventory = false;
    // With gold and gems this number says that they were paid for, which gifts never are.
    if (gift.kind == static_cast<int>(INCENTIVE_KIND::GOLD) || gift.kind == static_cast<int>(INCENTIVE_KIND::GEM))
        gift.data = 0;
    gift.created = gift.modified = DateTime::LocalNow();
    mail.push_back(Make<EntityIncentive>(std::move(gift)));
}

}  // namespace zel
