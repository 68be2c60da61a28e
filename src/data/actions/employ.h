// Agents who come for wages. They ask for gold once their condition is met, or for gems at any time; some want to know
// a friend among those who are there already.
//
//   const EmployAgent employ{agent};
//   label = employ.Price(player);
//   const auto employed = Perform(employ);
#pragma once

#include "data/actions/cost.h"
#include "engine/base/checked.h"
#include "engine/record/enum.h"

namespace zel {

NUMBER_ID(AGENT_ID);

struct EmployAgent {
    AGENT_ID agent{};
    bool with_gems = false;

    int Price(const UserGameData& player) const;      // 0: it can't be had this way
    Refusal Ready(const UserGameData& player) const;  // whatever it costs
    Refusal Check(const UserGameData& player) const;
    void Do(UserGameData& player) const;

    // All whom one may hope for, those who are there last.
    static List<AGENT_ID> Choices(const UserGameData& player);
    // "ランタンの丘 1-5クリア", and how far the player has come: "現在 【ランタンの丘 1-3】".
    static std::string Condition(AGENT_ID agent);
    static std::string Progress(const UserGameData& player, AGENT_ID agent);
};

}  // namespace zel
