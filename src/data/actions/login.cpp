/*
 * Books the answer of a login into the player's record: bonus and vote tickets first, then the
 * daily and weekly orders, and the unlock steps last.
 */
#include "data/actions/login.h"

#include "data/player/data_store.h"
#include "data/player/user_game_data.h"
#include "net/messages/daily.h"

namespace zel {

bool TakeLogin::Do(UserGameData& player) const {
    player.ApplyLoginBonus(answer.period_num);
    if (answer.incentive_vote_ticket > 0)
        player.m_Inventory._material->AddItem(kVoteTicket, answer.incentive_vote_ticket);
    SysDataStore& store = *Sys::DataStore();
    const bool is_new_day = store.NewOrderAcvDailyData();
    store.NewOrderAcvWeeklyData();
    // The weekly result is ignored, so a login counts once per set of daily orders.
    if (is_new_day) player.m_AcvRecord.IncLoginBonus(1);
    store.UpdateAcvRecordUnlockStepLists();
    return is_new_day;
}

}  // namespace zel
