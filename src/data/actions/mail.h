// The mail box: presents that wait on the server until the player takes them.
//
//   const auto taken = Perform(TakeMail{{mail}});
//   if (!taken) co_await Tell(taken.refused.Why());
#pragma once

#include "data/actions/action.h"
#include "data/actions/rewards.h"
#include "engine/base/checked.h"
#include "engine/record/date.h"

namespace zel {

enum class MAILBOX_TAB_KIND : int;

bool IsMailOf(MAILBOX_TAB_KIND tab, const EntityIncentive& mail);
// "残り3日": after thirty days they are gone.
std::string MailTimeLeft(DateTime created, DateTime now);

// Those of a tab for which there is room. Arms are taken in their order, up to the first that doesn't fit.
List<Ptr<EntityIncentive>> FittingMail(const UserGameData& player, MAILBOX_TAB_KIND tab,
                                       const List<Ptr<EntityIncentive>>& mails);

// Agents bring arms of their own, so that others may find no room any more. These stay in the box.
struct MailTaken : Received {
    List<Ptr<EntityIncentive>> mails;
};
struct TakeMail {
    List<Ptr<EntityIncentive>> mails;
    Refusal Check(const UserGameData& player) const;
    MailTaken Do(UserGameData& player) const;
};

}  // namespace zel
