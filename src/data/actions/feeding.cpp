/*
 * Keeps the list of things to be used up: prices it, fills it by itself and checks it. Recommend
 * grows the list through Takes, and Check later goes over the finished list with the same Wants.
 * What suits, costs and is needed comes from the derived class, and the player is only read.
 */
#include "data/actions/feeding.h"

#include "data/player/user_game_data.h"
#include "data/player/user_setting.h"

namespace zel {

Cost Feeding::Price() const {
    Cost cost;
    for (const int item : items) {
        cost.Add(item);
        cost.gold += GoldFor(item);
    }
    return cost;
}

int Feeding::Left(const UserGameData& player, int item) const {
    return player.m_Inventory._material->GetAmount(item) - static_cast<int>(std::ranges::count(items, item));
}
bool Feeding::Takes(const UserGameData& player, int item) const {
    return items.Count() < kMost && Left(player, item) > 0 && !Ready(player) && Wants(player, items, item);
}

void Feeding::Recommend(const UserGameData& player) {
    items.clear();
    List<int> choices = Choices();
    std::erase_if(choices, [this](int item) { return !Suits(item); });
    if (HasFavourites() && CurrentSettings().GetEtcSetting().strengthenItemRecommendHighPriority)
        std::ranges::reverse(choices);
    // Takes sees the list grow, so a choice repeats until stock, room or need runs out.
    for (const int item : choices)
        while (Takes(player, item)) items.push_back(item);
}

Refusal Feeding::Check(const UserGameData& player) const {
    if (const Refusal why = Ready(player)) return why;
    if (items.empty()) return "素材が選ばれていません";
    if (items.Count() > kMost) return fmt::format("素材は一度に{}個までです", kMost);
    const List<int> choices = Choices();
    for (std::size_t i = 0; i < items.size(); ++i) {
        if (!choices.Contains(items[i])) return "この素材は使えません";
        // The third thing is judged after the first two alone.
        if (!Wants(player, std::span(items).first(i), items[i])) return "素材が多すぎます";
    }
    return Price().Check(player);
}

}  // namespace zel
