// A boss that several players fight, each in a battle of their own: what goes to the server, and what comes back.
//
//   raid.Report(setting);                                    // what the player has dealt; nobody waits for it
//   raid.AskForNews(setting);                                // … nor for this
//   if (const auto news = raid.TakeNews(setting)) …          // at a later turn
//   Routine waits = raid.FetchNews(*this, setting);          // before anything goes on
//   const auto raid = co_await HearOfRaid(*this, setting);   // how it stands once the player's damage is counted
#pragma once

#include "battle/records/battle_setting.h"
#include "engine/object/routine.h"
#include "net/messages/battle.h"

namespace zel {

class WWWClient;
struct EntityBigBossData;

class RaidExchange {
  public:
    using News = Ptr<JsonResChunkBigBossGetNewBattleLog>;

    void Report(const BattleSetting& setting);
    void AskForNews(BattleSetting& setting);
    Routine FetchNews(Component& owner, const BattleSetting& setting) {
        return fetch(owner, JsonReqBattleBigBossGetNewBattleLog(setting), m_News);
    }
    News TakeNews(const BattleSetting& setting);  // of this raid, once

  private:
    using Client = std::shared_ptr<WWWClient>;
    static void drop(Client& client);
    static Routine fetch(Component& owner, JsonReqBattleBigBossGetNewBattleLog question, std::shared_ptr<News> news);

    Client m_Report, m_Question;
    std::shared_ptr<News> m_News = std::make_shared<News>();
};

// Null: there is none any more, or not for this player.
Reply<Ptr<EntityBigBossData>> HearOfRaid(Component& owner, const BattleSetting& setting);

}  // namespace zel
