// Gachas: what a draw costs, what it brings, and the promises that it keeps.
//
//   GachaDraw draw{.box = box, .campaign = campaign};
//   if (const auto drawn = Perform(draw)) …                     // paid, received and about to be saved; now show it
#pragma once

#include <functional>
#include <optional>
#include <vector>

#include "data/actions/action.h"
#include "data/defs/reward.h"
#include "engine/base/checked.h"
#include "engine/record/enum.h"

namespace zel {

enum class GACHA_FIX_TYPE : int;
NUMBER_ID(AGENT_ID);

struct EntityCampaign;
struct GachaBoxParam;
struct Stock;

inline constexpr const char* kNoTickets = "チケットが足りません";
inline constexpr int kGoldPiece = 7300;  // what is left of points and of a full box

// What decides a draw besides chance. Kept with the player.
struct GachaHistory {
    int& since_rare;   // R in a row
    int& since_agent;  // draws without a new agent; kFinished: the promise of the first one is kept
    static constexpr int kFinished = 99;
};

// Draws one item after the other out of a box. Nothing changes but the history.
class GachaLottery {
  public:
    struct Terms {
        int count = 1;           // uses of the box
        GACHA_FIX_TYPE fix{};    // what the ticket guarantees
        int ticket_id = 0;       // 0: paid with gems, or free
        AGENT_ID select_char{};  // whom the player chose
        int stock = 0;           // draws of a campaign since its prize
    };
    // `is_locked` tells whether the player still lacks an agent.
    GachaLottery(const GachaBoxParam& box, const EntityCampaign* campaign, Terms terms,
                 std::function<bool(AGENT_ID)> is_locked, bool promises_agent);

    int Lots() const { return m_Lots; }
    std::optional<int> Stock() const { return m_HasStock ? std::optional(m_Stock) : std::nullopt; }
    const List<int>& Prizes() const { return m_Prizes; }
    int Next(GachaHistory history);  // an item; Lots() times

    // What each row of the box is drawn with, in percent: what the table of rates shows.
    struct Rate {
        int item_id = 0;
        float percent = 0;
        bool is_pickup = false;
        std::string group;  // "SSR", "CAMP_CAT", …
    };
    static std::vector<Rate> Rates(const GachaBoxParam& box);

  private:
    struct Wish;  // what this item must be
    int Draw(const Wish& wish, int tries);
    bool OpensNewAgent(int item_id) const;

    const GachaBoxParam& m_Box;
    Terms m_Terms;
    std::function<bool(AGENT_ID)> m_IsLocked;
    bool m_PromisesAgent;
    int m_Lots, m_Lot = 0, m_Stock = 0, m_SureAt = 0, m_BaseRate = 0;
    std::vector<std::pair<int, int>> m_StockSteps;  // from which draw on the prize comes nearer, and how fast
    bool m_HasStock = false, m_HasAgents = false, m_EndsWithAgent = false, m_PickupPending = false,
         m_PickupUsed = false;
    List<int> m_Ids, m_Weights, m_StockIds, m_StockWeights, m_Pickups, m_Prizes;
    List<GACHA_FIX_TYPE> m_Fixes;
};

struct GachaDrawn {
    List<int> items;  // shuffled: the last one needn't be the best
    List<int> fresh;  // of these, the first of their kind
    List<int> prizes;
    List<int> personal;     // arms that are the first of their kind for the agent whose own they are
    List<AGENT_ID> agents;  // who came along
    List<QuestIncentiveData> incentives;
    int use_gem = 0, before_gem = 0, before_ticket = 0, before_stock = 0;
    std::optional<int> after_stock;  // nothing where no prize comes nearer
    int gold_pieces = 0;
};

// What chance has decided, before anybody has it.
struct GachaLots {
    List<int> items, prizes;
    int since_rare = 0, since_agent = 0;  // what the next draw goes by
    std::optional<int> stock;             // the same, where a prize comes nearer
};

// One purchase. Where one may draw again until one likes what came, the lots come first, and only those that the player
// keeps are paid for:
//
//   auto lots = draw.Cast(player);
//   co_await Show(draw.Foretell(player, lots)); …              // nothing has changed yet
//   draw.kept = lots;
//   const auto drawn = Perform(draw);
struct GachaDraw {
    enum class Kind { Gem, Ticket, Daily, Free, Advert, Reward };  // the last two: for having seen an advert
    static constexpr int kDailyPrice = 100;

    const GachaBoxParam* box = nullptr;
    Ptr<EntityCampaign> campaign;
    Kind kind = Kind::Gem;
    int ticket_id = 0, tickets = 1;
    AGENT_ID select_char{};
    bool is_pay = false;  // only gems that were paid for count
    int units = 1;        // of a free draw
    int most = 0;         // so often the box may be drawn; 0: as often as one likes
    std::optional<GachaLots> kept;

    int Price() const;                           // in gems
    bool TakesPaid() const;                      // of them, only those that were paid for
    int Held(const UserGameData& player) const;  // of what it costs
    int Uses() const;                            // of the box
    int ItemCount() const;                       // that will come, and need room
    Refusal Check(const UserGameData& player) const;
    GachaDrawn Do(UserGameData& player) const;

    GachaLots Cast(const UserGameData& player) const;
    GachaDrawn Foretell(const UserGameData& player, const GachaLots& lots) const;

  private:
    GachaDrawn Take(UserGameData& player, const GachaLots& lots) const;
};

// The box of the first lesson: always the new player's first weapon, and free.
struct FirstGachaDraw {
    Refusal Check(const UserGameData& player) const;
    GachaDrawn Do(UserGameData& player) const;
};

// What the points of a campaign bring, once the server has taken them.
struct ExchangeGachaPoints {
    Ptr<EntityCampaign> campaign;
    int item = 0;
    Refusal Check(const UserGameData& player) const;
    GachaDrawn Do(UserGameData& player) const;
};

// Tickets for cats, bought with gems when there aren't enough.
struct BuyCatTickets {
    static constexpr int kTicket = 7014, kPrice = 150;
    int count = 0;
    Refusal Check(const UserGameData& player) const;
    void Do(UserGameData& player) const;
};

// Points of fairs that are over become gold pieces; how many came.
struct ChangeOldGachaPoints {
    Refusal Check(const UserGameData& player) const;
    int Do(UserGameData& player) const;
};

GACHA_FIX_TYPE TicketFixType(int ticket_id);
int TicketsOf(const UserGameData& player, int ticket_id);  // also those of a running event, in its own storage

}  // namespace zel
