// How arms grow and go: strengthening with polish, evolution by a second copy or by items, and taking them apart. Items
// are meant by their numbers in the inventory.
#pragma once

#include "data/actions/feeding.h"
#include "data/player/arms.h"

namespace zel {

struct ArmsGrowth {
    ArmsInventory before, after;
    Cost cost;
    int exp = 0;            // of a strengthening
    bool is_great = false;  // luck has added to it

    List<std::string> Effects() const;  // new ones: "発動効果1【…】を習得しました"
};

class StrengthenArms final : public Feeding {
  public:
    explicit StrengthenArms(const ArmsInventory& arms)
        : item(arms._idx), m_Type(arms.GetAgentType()), m_Series(arms.GetArmsTypeSp()) {}
    int item;

    List<int> Choices() const override;
    bool Suits(int material) const override;
    int GoldFor(int material) const override;
    Refusal Ready(const UserGameData& player) const override;
    ArmsGrowth Foresee(const UserGameData& player) const { return Grow(player, 1); }
    ArmsGrowth Do(UserGameData& player) const;

  protected:
    bool Wants(const UserGameData& player, std::span<const int> fed, int material) const override;

  private:
    int ExpOf(std::span<const int> fed) const;
    ArmsGrowth Grow(const UserGameData& player, float luck) const;
    AGENT_TYPE m_Type;
    int m_Series;
};

struct EvolveArms {
    int item = 0;
    int copy = 0;  // another one of the same, which is used up; 0: with items

    // Which of the two ways is open to it.
    static bool TakesCopies(const ArmsInventory& item);
    static bool TakesItems(const ArmsInventory& item);
    static List<Ptr<ArmsInventory>> Copies(const UserGameData& player, const ArmsInventory& item);
    // The next step takes nothing that one would miss.
    static bool IsAtHand(const UserGameData& player, const ArmsInventory& item);

    ArmsGrowth Foresee(const UserGameData& player) const;
    Refusal Ready(const UserGameData& player) const;  // whatever it costs
    Refusal Check(const UserGameData& player) const;
    ArmsGrowth Do(UserGameData& player) const;
};

// Taking apart leaves gold and moulds of the four types, with which others evolve.
struct SellArms {
    static constexpr int kMost = 100;
    List<int> items;

    struct Yield {
        int gold = 0;
        std::array<int, 4> moulds{};                     // by AGENT_TYPE
        List<int> fresh;                                 // of these, what the player never had before
        bool has_rare = false, has_accessories = false;  // ask before
    };
    Yield Foresee(const UserGameData& player) const;
    Refusal Check(const UserGameData& player) const;
    Yield Do(UserGameData& player) const;

    static Refusal CanSell(const ArmsInventory& item);
    // The plainest of them that nobody wears or likes, as the settings describe them.
    static List<int> Recommend(const List<Ptr<ArmsInventory>>& from);
};

// Locked ones can't be sold or used up, and neither can favourites be sold.
struct MarkArms {
    int item = 0;
    std::optional<bool> locked, favorite;
    Refusal Check(const UserGameData& player) const;
    void Do(UserGameData& player) const;
};

}  // namespace zel
