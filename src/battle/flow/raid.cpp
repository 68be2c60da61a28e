#include "battle/flow/raid.h"

#include "battle/model/hub.h"
#include "battle/records/player_param.h"
#include "ui/common/ask.h"

namespace zel {

// A request that is still on its way is of no use any more.
void RaidExchange::drop(Client& client) {
    if (!client) return;
    client->OnDone = client->OnFail = client->OnDisposed = nullptr;
    client->Dispose();
    client.reset();
}

// What isn't confirmed goes out again with the next report; the server knows each by its moment.
void RaidExchange::Report(const BattleSetting& setting) {
    drop(m_Report);
    m_Report = Sys::Net()->AsyncCreateGameRequest(JsonReqBattleBigBossAddDmg(setting));
    m_Report->OnDone = [](WWWClient& client) {
        const auto answer = SysNet::ParseJSON<JsonResBattleBigBossAddDmg>(client);
        if (!answer) return;
        for (EntityBigBossAddDmg& entry : Sys::Battle()->Setting().m_BigBossAddMyDmgList)
            entry.is_added |= answer->updateAddDmg.Contains(entry.ticks);
    };
    m_Report->Request();
}

void RaidExchange::AskForNews(BattleSetting& setting) {
    setting.m_BigBossBattleUpdateTurn = setting.m_TurnNum;  // once a turn
    drop(m_Question);
    m_Question = Sys::Net()->AsyncCreateGameRequest(JsonReqBattleBigBossGetNewBattleLog(setting));
    m_Question->OnDone = [news = m_News](WWWClient& client) {
        if (const auto answer = SysNet::ParseJSON<JsonResBattleBigBossGetNewBattleLog>(client))
            *news = answer->updateBigBossNewLog;
    };
    m_Question->Request();
}

Routine RaidExchange::fetch(Component& owner, JsonReqBattleBigBossGetNewBattleLog question,
                            std::shared_ptr<News> news) {
    const auto asked = std::make_shared<Asked>();
    asked->sound = [news] {
        const auto answer = Sys::Net()->ParseJSON<JsonResBattleBigBossGetNewBattleLog>();
        if (answer) *news = answer->updateBigBossNewLog;
        return *news != nullptr;
    };
    const auto request = [&question] { return Sys::Net()->CreateGameRequest(question); };
    co_await Ask(owner, request, asked);
}

RaidExchange::News RaidExchange::TakeNews(const BattleSetting& setting) {
    const News news = std::exchange(*m_News, nullptr);
    return news && news->battle_id == setting.m_BigBossBattleId ? news : nullptr;
}

}  // namespace zel
