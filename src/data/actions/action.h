// What players do to what they own: train, sell, equip, draw, set out. Buttons, tests and automatic play go through the
// same door, so that a rule stands once and a window foretells what will happen.
//
//   struct SellArms {
//       List<int> arms;
//       Refusal Check(const UserGameData& player) const;   // may I, and if not, why?
//       int Do(UserGameData& player) const;                // the gold that it brought
//   };
//
//   const auto sold = Perform(SellArms{chosen});
//   if (!sold) co_await Tell(sold.refused.Why());
#pragma once

#include <optional>
#include <string>

namespace zel {

struct UserGameData;

// Why something can't be done. False where it can; the words are for the player, and empty where a grey button tells
// enough.
class Refusal {
  public:
    Refusal() = default;
    Refusal(std::string why) : m_Why(std::move(why)) {}
    Refusal(const char* why) : m_Why(why) {}

    explicit operator bool() const { return m_Why.has_value(); }
    std::string Why() const { return m_Why.value_or(""); }

  private:
    std::optional<std::string> m_Why;
};

template <class Result>
struct Outcome {
    Refusal refused;
    std::optional<Result> result;  // there unless it was refused

    explicit operator bool() const { return !refused; }
    const Result& operator*() const { return *result; }
    const Result* operator->() const { return &*result; }
};
struct Done {};

UserGameData& CurrentPlayer();
void SaveCurrentPlayer();

// Checks, does it to the player's record, and has that saved once.
template <class Action>
auto Perform(const Action& action) {
    using Given = decltype(action.Do(CurrentPlayer()));
    Outcome<std::conditional_t<std::is_void_v<Given>, Done, Given>> outcome;
    UserGameData& player = CurrentPlayer();
    if ((outcome.refused = action.Check(player))) return outcome;
    if constexpr (std::is_void_v<Given>) {
        action.Do(player);
        outcome.result.emplace();
    } else {
        outcome.result.emplace(action.Do(player));
    }
    SaveCurrentPlayer();
    return outcome;
}

}  // namespace zel
