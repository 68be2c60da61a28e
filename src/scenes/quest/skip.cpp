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
#include "data/defs/item_count.h"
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
#include "ui/common/about.h"
#include "ui/common/ask.h"
#include "ui/common/gains.h"
#include "ui/common/save.h"

namespace zel {

// The ticket is spent. Gives whether the player wants the same again.
Reply<bool> SceneQuest::skip(SetOut out, BattleOrder order) {
    if (!g_SkipRules) co_return false;
    const UserGameData& player = *Sys::DataStore()->m_UserGameData;
    const AgentUnlockParam& leader = *player.m_AgentUnlockData.GetParam(out.party.Leader());
    SkipResult result{.out = out, .before = leader};
    co_await SaveAndWait(*this);  // what it costs, before the server counts what it brings
    g_SkipRules->reckon(order);
    BattleSetting& setting = Sys::Battle()->Setting();

    Ptr<JsonResChunkBattleResult> told;
    if (Sys::DataStore()->m_IsOnline) {
        const auto asked = std::make_shared<Asked>();
        asked->id = order.id;
        asked->sound = [&told] {
            const auto answer = Sys::Net()->ParseJSON<JsonResBattleResult>();
            if (!answer || !answer->battleResult || answer->battleResult->status != "OK") return false;
            told = answer->battleResult;
            return true;
        };
        const auto request = [&setting, &leader] {
            EntityAgent agent;
            agent.SetData(leader);
            const Ptr<Enemy>& boss = Sys::Battle()->m_EnemyManager->m_BigBoss;
            return Sys::Net()->CreateGameRequest(
                JsonReqBattleResult(setting, agent, setting.m_IsBigBossStage ? boss->_Param.get() : nullptr, true));
        };
        co_await Ask(*this, request, asked);
    }
    ToQuest next = g_SkipRules->save(told);
    co_await SaveAndWait(*this);
    if (next.appeared) m_To.appeared = next.appeared;  // after the last repetition it is met
    m_HasSkipped = true;

    if (setting.m_IsBigBossStage) {  // what it has brought stands in its own result
        if (told) co_await TellGains(*this, told);
        if (told) co_await TellVoteTickets(*this, told->incentive_vote_ticket);
        if (order.raid) co_await tellRaid(order.raid->battle_id);
        co_return false;
    }
    result.gold = setting.GetGold();
    result.exp = setting.m_Exp;
    result.score = setting.m_Score;
    result.score_bonus = setting.m_ScoreBonus;
    result.new_items = setting.m_New_Items;
    for (const List<ItemIdCount>* items : {&setting.m_Reward_Items, &setting.m_Drop_Items})
        for (const ItemIdCount& item : *items) {
            constexpr int kGold = 7777;
            const auto same = std::ranges::find(result.items, item.item_id, &ItemIdCount::item_id);
            if (item.item_id == kGold) continue;
            if (same == result.items.end())
                result.items.push_back(item);
            else
                same->count += item.count;
        }
    if (SysSound::IsMusicOn()) Sys::Sound()->PlayBGM(BGM_NAME::BGM_004, true);
    bool again = false;
    {
        const auto window = Open<SkipResultWindow>(result);
        co_await ShowNewItems(*this, result.new_items);
        co_await window->TellNews();
        if (told) co_await TellGains(*this, told);
        if (told) co_await TellVoteTickets(*this, told->incentive_vote_ticket);
        while ((again = co_await window) && CurrentPlayer().GetAp() < ApCost(out.choice)) {
            co_await Open<RefillWindow>(false, ApCost(out.choice));  // and back to the result
            window->ShowPoints();
        }
    }
    co_return again;
}

}  // namespace zel
