/*
 * Starts a save and holds the calling routine until the data store reports it complete. Every ten
 * seconds without success the player is asked to retry, and the save is sent again.
 */
#include "ui/common/save.h"

#include "data/player/data_store.h"
#include "engine/object/clock.h"
#include "net/connection/sys_net.h"
#include "ui/common/root.h"
#include "ui/common/window.h"

namespace zel {

Routine SaveAndWait(Component& owner) {
    Sys::DataStore()->SaveUserGameData(true);
    co_await WaitUntilSaved(owner);
}

Routine WaitUntilSaved(Component& owner) {
    constexpr float kLimit = 10;
    SysDataStore& store = *Sys::DataStore();
    // Offline there is no server to wait for.
    if (!store.m_IsOnline) co_return;
    const Staying staying(&owner);
    while (true) {
        {
            // The inner scope ends the indicator before the retry box opens.
            const Indicator indicator;
            float left = kLimit;
            const auto done = [&] { return Sys::DataStore()->IsSaveCompleted() || (left -= Clock::Delta()) < 0; };
            co_await Until(done);
        }
        if (store.IsSaveCompleted()) co_return;
        // Shared, so the flag outlives this routine if the box does.
        const auto again = std::make_shared<bool>(false);
        Sys::Net()->OpenRetryDialog([again] { *again = true; });
        const auto asked = [again] { return *again; };
        co_await Until(asked);
        store.SaveUserGameData(true);
    }
}

}  // namespace zel
