// How agents grow: by training, evolution, aptitude and screws. Each of these foresees what it will do by the same
// computation that then does it; only luck may add to a training.
//
//   const EvolveAgent evolve{id};
//   const AgentGrowth seen = evolve.Foresee(player);      // seen.after.GetMaxLevel(), seen.cost …
//   const auto grown = Perform(evolve);
#pragma once

#include "data/actions/feeding.h"
#include "data/player/agents.h"
#include "engine/base/checked.h"

namespace zel {

NUMBER_ID(AGENT_ID);

struct AgentGrowth {
    AgentUnlockParam before, after;
    Cost cost;
    int exp = 0;            // of a training
    bool is_great = false;  // luck has added to it

    // What it can do from now on, beside what its level has opened.
    List<std::string> News() const;
};

class TrainAgent final : public Feeding {
  public:
    explicit TrainAgent(AGENT_ID id) : agent(id) {}
    AGENT_ID agent;

    List<int> Choices() const override;
    bool Suits(int item) const override;
    int GoldFor(int item) const override;
    Refusal Ready(const UserGameData& player) const override;
    AgentGrowth Foresee(const UserGameData& player) const { return Grow(player, 1); }
    AgentGrowth Do(UserGameData& player) const;

  protected:
    bool Wants(const UserGameData& player, std::span<const int> fed, int item) const override;

  private:
    int ExpOf(std::span<const int> fed) const;
    AgentGrowth Grow(const UserGameData& player, float luck) const;
};

// Lasting points of attack, shield and HP, up to a most of each.
class TurnScrews final : public Feeding {
  public:
    explicit TurnScrews(AGENT_ID id) : agent(id) {}
    AGENT_ID agent;

    List<int> Choices() const override;
    bool Suits(int) const override { return true; }
    bool HasFavourites() const override { return false; }
    int GoldFor(int item) const override;
    Refusal Ready(const UserGameData& player) const override;
    AgentGrowth Foresee(const UserGameData& player) const;
    AgentGrowth Do(UserGameData& player) const;

  protected:
    bool Wants(const UserGameData& player, std::span<const int> fed, int item) const override;
};

// Raises the highest level; the first time it opens the agent's episode.
struct EvolveAgent {
    AGENT_ID agent{};
    bool is_gift = false;  // of the lesson: it costs nothing, and comes before the feature opens
    AgentGrowth Foresee(const UserGameData& player) const;
    Refusal Ready(const UserGameData& player) const;  // whatever it costs
    Refusal Check(const UserGameData& player) const;
    AgentGrowth Do(UserGameData& player) const;
};

struct RaiseAptitude {
    AGENT_ID agent{};
    AgentGrowth Foresee(const UserGameData& player) const;
    Refusal Ready(const UserGameData& player) const;
    Refusal Check(const UserGameData& player) const;
    AgentGrowth Do(UserGameData& player) const;
};

// Where an agent stands in the player's own order.
struct MoveAgent {
    AGENT_ID agent{};
    int by = 0;
    Refusal Check(const UserGameData&) const { return {}; }
    void Do(UserGameData& player) const;
};

bool HasEpisode(AGENT_ID agent);
bool IsEpisodeOpen(const AgentUnlockParam& agent);

}  // namespace zel
