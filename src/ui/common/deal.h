// What the player's record and the server must agree on is done once, whatever happens to the program or to the line in
// between. It stands in the record until both know how it ended, and goes on by itself after the next start.
//
// The server takes something first, and the goods follow its answer. Mostly they are known before:
//
//   Trade trade{.place = "交換所"};
//   trade.things = {reward};                                  // to get;  .gold, .gems, .items: to pay
//   const auto got = co_await Deal(*this, JsonReqExchange(…), trade);
//   if (!got) co_return;                                      // it didn't come about, and the player knows why
//
// Otherwise a record tells what becomes of the answer, which may come only after the next start:
//
//   struct Planted {                                          // in the .cpp
//       RECORD(Planted)
//       using Answer = JsonResPlant;
//       int pot = 0;
//       bool Accepts(const Answer& answer) const { return answer.plant != nullptr; }
//       Received Take(UserGameData& player, const Answer& answer) const;
//       bool HasPrice() const;                                // if Take also pays from the player's record
//       static constexpr bool kCanBeWithdrawn = true;         // if who gives up waiting may choose something else
//   };
//   FIELDS(Planted, pot)
//   DEAL(Planted)
//
// Or the player has the goods already, and the server must hear of it:
//
//   Perform(TakeMail{mails});
//   Owe(JsonReqUpdateIncentiveStatus(ids, true));             // before the save that keeps the goods
//   co_await SettleDeals(*this);                              // saves, then tells whatever hasn't been heard
#pragma once

#include <any>

#include "data/actions/rewards.h"
#include "data/defs/item_count.h"
#include "engine/object/routine.h"
#include "engine/record/json.h"

namespace zel {

class JsonReqBase;

// Sends what is open, the oldest first, and gives what that brings. False: something is still open.
Reply<bool> SettleDeals(Component& owner,
                        bool quiet = false);  // quiet: without a word where the server can't be reached

Routine TellLateGoods(Component& owner);  // that came quietly

// For the answer to a message whose actions say "OK", or give a record.
bool IsGranted(const std::string& answer);

struct Trade {
    RECORD(Trade)
    int gold = 0, gems = 0;
    List<ItemIdCount> items;
    List<QuestIncentiveData> things;
    std::string place;

    bool HasPrice() const { return gold > 0 || gems > 0 || !items.empty(); }
    Received Take(UserGameData& player, const std::string& answer) const;
};

// ---------------------------------------------------------------------------------------------------------------------

struct DealGain {
    std::any given;  // what Take gave back …
    Received goods;  // … and what the player sees of it
};
struct DealKind {
    bool (*accepts)(const std::string& terms, const std::string& answer);
    DealGain (*take)(const std::string& terms, const std::string& answer);
    bool (*has_price)(const std::string& terms);
    bool can_be_withdrawn;
};
bool AddDealKind(const std::string& name, DealKind kind);

template <class Terms>
struct AnswerOf {
    using Type = std::string;  // as it came
};
template <class Terms>
requires requires { typename Terms::Answer; }
struct AnswerOf<Terms> {
    using Type = typename Terms::Answer;
};

UserGameData& CurrentPlayer();

template <class Answer>
std::optional<Answer> ReadAnswer(const std::string& text) {
    if constexpr (std::is_same_v<Answer, std::string>)
        return IsGranted(text) ? std::optional(text) : std::nullopt;
    else
        return FromJson<Answer>(text);
}
template <class Terms>
DealKind KindOf() {
    using Answer = typename AnswerOf<Terms>::Type;
    constexpr bool can_be_withdrawn = requires { Terms::kCanBeWithdrawn; };
    return {[](const std::string& terms, const std::string& text) {
                const std::optional<Answer> answer = ReadAnswer<Answer>(text);
                if constexpr (requires(const Terms& t) { t.Accepts(*answer); })
                    return answer && FromJson<Terms>(terms).value_or(Terms()).Accepts(*answer);
                else
                    return answer.has_value();
            },
            [](const std::string& terms, const std::string& text) {
                const Terms known = FromJson<Terms>(terms).value_or(Terms());
                const auto given = known.Take(CurrentPlayer(), ReadAnswer<Answer>(text).value_or(Answer()));
                DealGain gain{given, {}};
                if constexpr (std::is_convertible_v<decltype(given), const Received&>) gain.goods = given;
                return gain;
            },
            [](const std::string& terms) {
                if constexpr (requires(const Terms& t) { t.HasPrice(); })
                    return FromJson<Terms>(terms).value_or(Terms()).HasPrice();
                else
                    return false;
            },
            can_be_withdrawn};
}
// The name of the terms stands in players' records until the deal is settled: whoever renames one loses what is open.
#define DEAL(Terms) \
    [[maybe_unused]] static const bool kDeal##Terms = ::zel::AddDealKind(#Terms, ::zel::KindOf<Terms>());

struct DealRun {
    std::string id;  // whose outcome is wanted
    std::any got;
    bool quiet = false, was_sent = false, was_withdrawn = false, is_settled = false;
};
std::string OpenADeal(const JsonReqBase& message, const std::string& kind, const std::string& terms);
Routine RunDeals(Component& owner, std::shared_ptr<DealRun> run);
Routine RunDeal(Component& owner, const JsonReqBase& message, std::string kind, std::string terms,
                std::shared_ptr<DealRun> run);

template <class Terms>
std::string Owe(const JsonReqBase& message, const Terms& terms) {
    return OpenADeal(message, Terms::StaticType().name, ToJson(terms));
}
inline std::string Owe(const JsonReqBase& message) { return Owe(message, Trade()); }

// Of those that are settled now, what one of them brought.
template <class Given>
Reply<std::optional<Given>> SettleDeal(Component& owner, std::string id) {
    const auto run = std::make_shared<DealRun>();
    run->id = std::move(id);
    co_await RunDeals(owner, run);
    const Given* given = std::any_cast<Given>(&run->got);
    co_return given ? std::optional<Given>(*given) : std::nullopt;
}

template <class Message, class Terms>
auto Deal(Component& owner, Message message, Terms terms)
    -> Reply<std::optional<decltype(terms.Take(CurrentPlayer(), {}))>> {
    using Given = decltype(terms.Take(CurrentPlayer(), {}));
    const auto run = std::make_shared<DealRun>();
    const std::string kind = Terms::StaticType().name, text = ToJson(terms);
    co_await RunDeal(owner, message, kind, text, run);
    const Given* given = std::any_cast<Given>(&run->got);
    co_return given ? std::optional<Given>(*given) : std::nullopt;
}

}  // namespace zel
