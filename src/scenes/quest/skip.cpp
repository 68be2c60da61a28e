// Stages that a ticket wins without a battle.
#include "battle/model/skip.h"
#include "app/services/sound.h"
#include "app/services/sound_player.h"
#include "battle/model/enemy.h"
#include "battle/model/enemy_manager.h"
#include "battle/model/hub.h"
#include "battle/records/battle_setting.h"
#include "battle/records/enemy_param.h"
#include "battle/records/player_param.h"
#include "data/actions/agents_order.h"
#include "data/defs/names/bgm_name.h"
#include "data/player/agents.h"
#include "data/player/data_store.h"
#include "data/player/user_game_data.h"
#include "net/connection/sys_net.h"
#include "net/messages/battle.h"
#include "net/records/big_boss.h"
#include "net/records/sent.h"
#include "scenes/quest/quest.h"
#include "screens/quest/refill.h"
#include "screens/quest/skip_result.h"
#include "ui/common/ask.h"
#include "ui/common/gains.h"
#include "ui/common/save.h"

namespace zel {

// The ticket is spent. Gives whether the player wants the same again.
Reply<bool> SceneQuest::skip(SetOut out, BattleOrder order) {
    // Without rules nothing is saved or reckoned, and false tells the caller not to go round
    // again.
    if (!g_SkipRules) co_return false;
    const UserGameData& player = *Sys::DataStore()->m_UserGameData;
    const Ptr<AgentUnlockParam> leader = ShownAgent(player, out.party.Leader());
    SkipResult result{.out = out, .before = *leader};
    co_await SaveAndWait(*this);  // what it costs, before the server counts what it brings
    g_SkipRules->reckon(order);
    BattleSetting& setting = Sys::Battle()->Setting();

    // Stays null when offline, so save() then works without a server answer and the messages below
    // that need one are left out.
    Ptr<JsonResChunkBattleResult> told;
    if (Sys::DataStore()->m_IsOnline) {
        const auto asked = std::make_shared<Asked>();
        asked->id = order.id;
        // The check also keeps the result: told is filled only when the status is "OK". It is
        // captured by reference, which holds because this coroutine waits for Ask before going on.
        asked->sound = [&told] {
            const auto answer = Sys::Net()->ParseJSON<JsonResBattleResult>();
            if (!answer || !answer->battleResult || answer->battleResult->status != "OK") return false;
            told = answer->battleResult;
            return true;
        };
        const auto request = [&setting, leader] {
            EntityAgent agent;
            agent.SetData(*leader);
            // Bound as a reference to the pointer, so a stage without a big boss only passes null
            // and never follows it.
            const Ptr<Enemy>& boss = Sys::Battle()->m_EnemyManager->m_BigBoss;
            return Sys::Net()->CreateGameRequest(
                JsonReqBattleResult(setting, agent, setting.m_IsBigBossStage ? boss->_Param.get() : nullptr, true));
        };
        co_await Ask(*this, request, asked);
    }
    // Comes after the answer, because save() takes what the server told. The second SaveAndWait
    // then covers what the skip brought, as the first covered its cost.
    ToQuest next = g_SkipRules->save(told);
    co_await SaveAndWait(*this);
    // Overwritten only when this round brought something, so an appearance from an earlier round
    // survives later rounds without one.
    if (next.appeared) m_To.appeared = next.appeared;  // after the last repetition it is met
    m_HasSkipped = true;

    // A big boss stage ends here with false, so it is never repeated from this method, and the
    // result window isn't opened.
    if (setting.m_IsBigBossStage) {  // what it has brought stands in its own result
        if (told) co_await TellGains(*this, told);
        if (told) co_await TellVoteTickets(*this, told->incentive_vote_ticket);
        if (order.raid) co_await tellRaid(order.raid->battle_id);
        co_return false;
    }
    result.gold = setting.GetGold();
    result.exp = leader->_is_sample ? 0 : setting.m_Exp;  // whoever is lent learns nothing
    result.score = setting.m_Score;
    result.score_bonus = setting.m_ScoreBonus;
    result.new_items = setting.m_New_Items;
    result.items = FoundItems(setting);
    if (SysSound::IsMusicOn()) Sys::Sound()->PlayBGM(BGM_NAME::BGM_004, true);
    bool again = false;
    {
        const auto window = Open<SkipResultWindow>(result);
        // Also ends when the window itself has gone, or the wait would never finish.
        co_await Until([&] { return !window || window->IsDone(); });
        if (told) co_await TellGains(*this, told);
        if (told) co_await TellVoteTickets(*this, told->incentive_vote_ticket);
        // Declining ends the loop at once, since AP is compared only after a yes. With 5 AP and a
        // cost of 10 the refill opens and the same window is awaited again; the loop ends when the
        // player declines or has at least 10. So again is true below only if the AP suffices.
        while ((again = co_await window) && CurrentPlayer().GetAp() < ApCost(out.choice))
            co_await Open<RefillWindow>(false, ApCost(out.choice));  // and back to the result
        if (again) co_await window->Spend();
    }
    co_return again;
}

}  // namespace zel
