// Camp cats: evolution with a second one of the same, parting, and marks. Cats are meant by their numbers in the
// inventory.
#pragma once

#include "data/actions/cost.h"
#include "data/player/arms.h"

namespace zel {

struct CatGrowth {
    CampCatInventory before, after;
    Cost cost;
};

struct EvolveCat {
    int cat = 0;
    int copy = 0;  // goes its own way then
    static List<Ptr<CampCatInventory>> Copies(const UserGameData& player, const CampCatInventory& cat);

    CatGrowth Foresee(const UserGameData& player) const;
    Refusal Ready(const UserGameData& player) const;  // whatever it costs
    Refusal Check(const UserGameData& player) const;
    CatGrowth Do(UserGameData& player) const;
};

struct PartWithCats {
    static constexpr int kMost = 100;
    List<int> cats;

    struct Yield {
        int gold = 0;
        bool has_rare = false;  // ask before
    };
    Yield Foresee(const UserGameData& player) const;
    Refusal Check(const UserGameData& player) const;
    Yield Do(UserGameData& player) const;

    static Refusal CanPart(const CampCatInventory& cat);
    static List<int> Recommend(const UserGameData& player);
};

struct MarkCat {
    int cat = 0;
    std::optional<bool> locked, favorite;
    Refusal Check(const UserGameData& player) const;
    void Do(UserGameData& player) const;
};

}  // namespace zel
