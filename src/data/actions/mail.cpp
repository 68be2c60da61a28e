/*
 * Sorts the presents of the mail box into tabs, tells how long each is kept, and moves the chosen
 * ones into the player's record. Screens narrow a tab down with FittingMail, TakeMail::Check tests
 * the whole choice against the room for arms, and TakeMail::Do hands out each reward and remembers
 * its id.
 */
#include "data/actions/mail.h"

#include "app/util/sum.h"
#include "data/defs/enums/menu.h"
#include "data/defs/enums/quest.h"
#include "data/defs/reward.h"
#include "data/player/data_store.h"
#include "data/player/deals.h"
#include "data/player/user_game_data.h"
#include "net/records/account.h"

namespace zel {

bool IsMailOf(MAILBOX_TAB_KIND tab, const EntityIncentive& mail) {
    const QuestIncentiveData reward = RewardOf(mail);
    switch (tab) {
        case MAILBOX_TAB_KIND::GEM:
            return reward.m_Kind == INCENTIVE_KIND::GEM;
        case MAILBOX_TAB_KIND::GOLD:
            return reward.m_Kind == INCENTIVE_KIND::GOLD;
        case MAILBOX_TAB_KIND::ARMS:
            return IsArmsReward(reward);
        case MAILBOX_TAB_KIND::OTHERS:
            return reward.m_Kind == INCENTIVE_KIND::ITEM && !IsArmsReward(reward);
        default:
            return true;
    }
}

std::string MailTimeLeft(DateTime created, DateTime now) {
    constexpr int kKept = 30 * 24 * 3600;
    // Clamping keeps a creation date ahead of the clock at the full thirty days, and one long past
    // at 0.
    const int left = kKept - static_cast<int>(std::clamp(now.SecondsSince(created), 0.0, double{kKept}));
    if (left < 1) return "";  // it stays all the same
    if (left <= 60) return fmt::format("残り{}秒", left);
    if (left <= 3600) return fmt::format("残り{}分", left / 60);
    if (left <= 86400) return fmt::format("残り{}時間", left / 3600);
    // Units are rounded down: 90000 seconds read as 1 day, while exactly 86400 still read as 24
    // hours.
    return fmt::format("残り{}日", left / 86400);
}

List<Ptr<EntityIncentive>> FittingMail(const UserGameData& player, MAILBOX_TAB_KIND tab,
                                       const List<Ptr<EntityIncentive>>& mails) {
    List<Ptr<EntityIncentive>> fitting;
    int arms = 0;
    for (const Ptr<EntityIncentive>& mail : mails) {
        if (!IsMailOf(tab, *mail)) continue;
        // The count is added even when the mail is then skipped, so a smaller one behind it can't
        // slip in.
        if (IsArmsReward(RewardOf(*mail)) && !player.m_Inventory._arms->CheckOver(arms = Sum(arms, mail->count)))
            continue;
        fitting.push_back(mail);
    }
    return fitting;
}

Refusal TakeMail::Check(const UserGameData& player) const {
    int arms = 0;
    for (const Ptr<EntityIncentive>& mail : mails)
        if (IsArmsReward(RewardOf(*mail))) arms = Sum(arms, mail->count);
    if (mails.empty()) return "受け取れるプレゼントがありません";
    return arms > 0 && !player.m_Inventory._arms->CheckOver(arms) ? Refusal(kNoRoom) : Refusal();
}

MailTaken TakeMail::Do(UserGameData& player) const {
    MailTaken received;
    constexpr int kRemembered = 300;
    List<std::string>& taken = player.m_HistoryData.m_Deals->gifts;
    for (const Ptr<EntityIncentive>& mail : mails) {
        const QuestIncentiveData reward = RewardOf(*mail);
        // Arms that weren't received enter neither list, so they aren't marked as taken. For other
        // rewards the result makes no difference.
        if (!Receive(player, reward, "メールボックス", received) && IsArmsReward(reward)) continue;
        received.mails.push_back(mail);
        taken.push_back(mail->_id);
    }
    // The oldest ids go first: of 305 the first 5 are erased, while 300 or fewer all stay.
    taken.erase(taken.begin(), taken.end() - std::min(taken.Count(), kRemembered));
    player.m_MailBoxData._distribute_count =
        std::max(player.m_MailBoxData._distribute_count - received.mails.Count(), 0);
    player.UpdateUnlockedArmsNum();
    Sys::DataStore()->UpdateAcvRecordUnlockStepLists();
    return received;
}

}  // namespace zel
