/*
 * Reports the player's raid damage to the server and fetches what has happened in the raid
 * meanwhile. Report and AskForNews send in the background and replace their own unfinished
 * predecessor, while fetch and HearOfRaid are awaited. Both ways of asking for news fill one
 * shared box, which TakeNews empties. Damage entries stay in the battle setting and are marked as
 * added once an answer confirms them.
 */
#include "battle/flow/raid.h"

#include "battle/model/hub.h"
#include "battle/records/player_param.h"
#include "data/defs/enums/connection.h"
#include "net/messages/big_boss.h"
#include "net/records/big_boss.h"
#include "ui/common/ask.h"

namespace zel {

namespace {
// What has come on top since it was sent goes out again.
template <class Answer>
void Confirm(const List<EntityBigBossAddDmg>& sent, const std::optional<Answer>& answer) {
    // Without a readable answer no entry is marked, so all of them stay as they were.
    if (!answer) return;
    for (EntityBigBossAddDmg& entry : Sys::Battle()->Setting().m_BigBossAddMyDmgList)
        entry.is_added |= answer->updateAddDmg.Contains(entry.ticks) &&
                          std::ranges::any_of(sent, [&](const EntityBigBossAddDmg& told) {
                              // The amount has to match as well as the moment: an entry sent with
                              // 300 that has grown to 450 by the time of the answer stays
                              // unconfirmed.
                              return told.ticks == entry.ticks && told.dmg == entry.dmg;
                          });
}
}  // namespace

// A request that is still on its way is of no use any more.
void RaidExchange::drop(Client& client) {
    if (!client) return;
    // The handlers go first, so that disposing of the request can't run one of them.
    client->OnDone = client->OnFail = client->OnDisposed = nullptr;
    client->Dispose();
    client.reset();
}

// What isn't confirmed goes out again with the next report; the server knows each by its moment.
void RaidExchange::Report(const BattleSetting& setting) {
    drop(m_Report);
    m_Report = Sys::Net()->AsyncCreateGameRequest(JsonReqBattleBigBossAddDmg(setting));
    m_Report->OnDone = [sent = setting.m_BigBossAddMyDmgList](WWWClient& client) {
        Confirm(sent, SysNet::ParseJSON<JsonResBattleBigBossAddDmg>(client));
    };
    m_Report->Request();
}

void RaidExchange::AskForNews(BattleSetting& setting) {
    setting.m_BigBossBattleUpdateTurn = setting.m_TurnNum;  // once a turn
    drop(m_Question);
    m_Question = Sys::Net()->AsyncCreateGameRequest(JsonReqBattleBigBossGetNewBattleLog(setting));
    // The handler holds the box itself and not this object, so a late answer still has a valid
    // place to write to.
    m_Question->OnDone = [news = m_News](WWWClient& client) {
        if (const auto answer = SysNet::ParseJSON<JsonResBattleBigBossGetNewBattleLog>(client))
            *news = answer->updateBigBossNewLog;
    };
    m_Question->Request();
}

Routine RaidExchange::fetch(Component& owner, JsonReqBattleBigBossGetNewBattleLog question,
                            std::shared_ptr<News> news) {
    const auto asked = std::make_shared<Asked>();
    // The check also stores what it reads. An answer without a log empties the box and fails the
    // check.
    asked->sound = [news] {
        const auto answer = Sys::Net()->ParseJSON<JsonResBattleBigBossGetNewBattleLog>();
        if (answer) *news = answer->updateBigBossNewLog;
        return *news != nullptr;
    };
    const auto request = [&question] { return Sys::Net()->CreateGameRequest(question); };
    co_await Ask(owner, request, asked);
}

RaidExchange::News RaidExchange::TakeNews(const BattleSetting& setting) {
    // The box is emptied even if the news turn out to belong to another raid; those are dropped
    // and the caller gets null.
    const News news = std::exchange(*m_News, nullptr);
    return news && news->battle_id == setting.m_BigBossBattleId ? news : nullptr;
}

Reply<Ptr<EntityBigBossData>> HearOfRaid(Component& owner, const BattleSetting& setting) {
    const List<EntityBigBossAddDmg> sent = setting.m_BigBossAddMyDmgList;
    JsonReqBattleBigBossAddDmg message(setting);
    // The chunks of the second question travel in the first message, so one response carries both
    // answers, and both are parsed from it below.
    for (const auto& [key, chunk] : JsonReqGetBigBossBattleFromId(setting.m_BigBossBattleId, 0, false).chunks)
        message.chunks.Add(key, chunk);
    const auto asked = std::make_shared<Asked>();
    asked->accepted = {APP_ERROR_CODE::BAD_CONDITION};  // it is long forgotten
    asked->sound = Reads<JsonResGetBigBossBattleFromId>;
    const auto request = [&message] { return Sys::Net()->CreateGameRequest(message); };
    co_await Ask(owner, request, asked);
    if (asked->error != APP_ERROR_CODE{}) co_return nullptr;
    Confirm(sent, Sys::Net()->ParseJSON<JsonResBattleBigBossAddDmg>());
    const auto answer = Sys::Net()->ParseJSON<JsonResGetBigBossBattleFromId>();
    co_return answer->getBigBossBattle ? answer->getBigBossBattle->battle_data : nullptr;
}

}  // namespace zel
