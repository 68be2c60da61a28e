// Things that are used up, one by one, to make an agent or an arm stronger. Lists of them, the price, the choice for
// players in a hurry and the reasons why not are the same for all.
//
//   TrainAgent train(id);
//   train.Recommend(player);
//   if (train.Takes(player, soup)) train.items.push_back(soup);
//   const auto grown = Perform(train);
#pragma once

#include <span>

#include "data/actions/cost.h"
#include "engine/base/checked.h"

namespace zel {

class Feeding {
  public:
    static constexpr int kMost = 30;
    List<int> items;  // one entry for each, in the order in which they were chosen

    virtual List<int> Choices() const = 0;                        // all that can be used, what suits best first
    virtual bool Suits(int item) const = 0;                       // it does more than others would …
    virtual bool HasFavourites() const { return true; }           // … or nothing does
    virtual int GoldFor(int item) const = 0;                      // to use one
    virtual Refusal Ready(const UserGameData& player) const = 0;  // for any of them
    Cost Price() const;

    int Left(const UserGameData& player, int item) const;    // not yet chosen
    bool Takes(const UserGameData& player, int item) const;  // one more of these
    // Fills the list with what suits, the commonest first, or the rarest where the player wants it so
    // and it matters.
    void Recommend(const UserGameData& player);
    Refusal Check(const UserGameData& player) const;

  protected:
    ~Feeding() = default;
    // After those, would one more of these change anything?
    virtual bool Wants(const UserGameData& player, std::span<const int> fed, int item) const = 0;
};

}  // namespace zel
