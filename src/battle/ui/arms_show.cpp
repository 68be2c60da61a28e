/*
 * Shows newly worn equipment before a battle and counts the agent's values up to those it fights
 * with. StartPerform decides whether there is anything to see, gathers nine slots, sets the
 * counters to the agent's own values and starts the routine play. That one opens the places, turns
 * them over and sends them off; each landing calls arrive, which sets the counter of its kind
 * going. The routine's state also tells whether the show is active, so a second start is ignored.
 */
#include "battle/ui/arms_show.h"

#include <map>

#include "app/services/effect.h"
#include "app/services/sound.h"
#include "app/services/sound_player.h"
#include "battle/records/player_param.h"
#include "data/defs/enums/arms.h"
#include "data/defs/enums/quest.h"
#include "data/defs/names/se_name.h"
#include "data/defs/params/agent_status.h"
#include "data/defs/reward.h"
#include "data/player/agents.h"
#include "data/player/arms.h"
#include "data/player/user_game_data.h"
#include "engine/record/fields.h"
#include "ui/common/rewards.h"
#include "ui/widgets/tiles.h"

namespace zel {

FIELDS(BattleUIArmsShow, (Items, zel::Count{9}), (Gains, zel::Count{9}), (Counters, zel::Count{3}), OnClickSkip)

namespace {

// The order is shared by the places, the counters, GainOf and the arrays of values: place 4
// belongs to kind 4 / 3 = 1, armour, and is its second slot.
constexpr ARMS_KIND kKinds[] = {ARMS_KIND::GUN, ARMS_KIND::ARMOR, ARMS_KIND::TANK};
constexpr int kSlots = 3;

int GainOf(const ArmsInventory& thing, int kind) {
    const AgentBaseParam& status = thing.GetStatus();
    return kind == 0 ? status._attack : kind == 1 ? status._durability : status._hp;
}

// What agents wore when they last set out, as long as the program runs. Nobody is shown what they have seen.
bool IsSomethingNew(AGENT_ID agent, const List<int>& worn) {
    static std::map<AGENT_ID, List<int>> before;
    // The first sight of an agent just stores the list and counts as nothing new. Later the new
    // list replaces the old one in the same step as the comparison, so each change is reported
    // once. Order matters: two guns that swap slots are a change.
    const auto [known, is_first] = before.try_emplace(agent, worn);
    return !is_first && std::exchange(known->second, worn) != worn;
}

}  // namespace

void BattleUIArmsShow::StartPerform(const PlayerParam& pl) {
    if (IsActive()) return;
    const Ptr<AgentUnlockParam> agent = CurrentPlayer().m_AgentUnlockData.GetParam(pl._agent_id);
    if (pl._is_helper || pl._is_sample || !agent || agent->IsLock()) return;
    List<Ptr<ArmsInventory>> worn;
    List<int> numbers;
    for (const ARMS_KIND kind : kKinds) {
        const List<int>& slots = agent->_equip.GetArmsEquiped(kind);
        for (std::size_t i = 0; i < kSlots; ++i) {
            // Missing slots become 0, so the list has nine entries every time and is compared
            // place by place.
            const int number = i < slots.size() ? slots[i] : 0;
            numbers.push_back(number);
            worn.push_back(number > 0 ? CurrentPlayer().m_Inventory._arms->GetItem(number) : nullptr);
        }
    }
    // The memory is asked first, so that it also learns of an agent who took everything off.
    // Otherwise putting the same things on again would pass for nothing new.
    if (!IsSomethingNew(pl._agent_id, numbers) ||
        std::ranges::none_of(worn, [](const auto& thing) { return thing != nullptr; }))
        return;

    const AgentBaseParam own = agent->GetStatus() + agent->GetInheritStatus();
    const int begin[] = {own._attack, own._durability, own._hp};
    const int final[] = {pl.GetSummaryAtk(), pl._durability_max, pl._hp_max};
    // The counters begin at the agent's own values; the final ones are kept because arrive needs
    // them long after this call has returned.
    for (std::size_t i = 0; i < Counters.size(); ++i) Counters[i]->SetValue(begin[i], true), m_Final[i] = final[i];
    Host().SetActive(true);
    m_Run = play(worn);
}

// The list is taken by value, since the routine goes on after StartPerform has returned and its
// local list is gone.
Routine BattleUIArmsShow::play(List<Ptr<ArmsInventory>> worn) {
    const auto sound = [](SE_NAME se) { Sys::Sound()->PlaySE(se); };
    // Remembered once, before the first flight moves them; every later run starts by putting them
    // back there.
    if (m_Places.empty())
        for (const Ref<ItemIcon>& item : Items) m_Places.push_back(item->Host().Position());
    for (int i = 0; i < Items.Count(); ++i) {
        SceneObject& place = Items[i]->Host();
        static constexpr const char* kEmpty[] = {"attack_icon_equip_gun", "attack_icon_equip_armor",
                                                 "attack_icon_equip_tank"};
        place.SetPosition(m_Places[i]);
        place.SetScale(0);
        Items[i]->Show(kEmpty[i / kSlots], 1);
        Gains[i]->Host().SetActive(false);
        Tween::Scale(&place, {1, 1, 1}, 0.3f).SetEase(Ease::OutBack);
    }
    sound(SE_NAME::BATTLE_REWARD_ARMS);
    co_await Seconds(0.6f);

    // They turn over, kind by kind.
    for (int i = 0; i < worn.Count(); ++i) {
        // The pause comes before the check for an empty slot, so the rhythm is the same however
        // many are filled: 0.32 seconds before places 3 and 6, 0.07 before the others.
        if (i > 0) co_await Seconds(i % kSlots == 0 ? 0.32f : 0.07f);
        if (!worn[i]) continue;
        const ArmsInventory& thing = *worn[i];
        ShowReward(*Items[i], {INCENTIVE_KIND::ITEM, thing._item_id, 1, "", 0, 0});
        SceneObject& place = Items[i]->Host();
        // Growing from no width looks like a card that turns.
        place.SetScale({0, 1, 1});
        Tween::Scale(&place, {1, 1, 1}, 0.1f);
        Gains[i]->text = fmt::format("+{}", GainOf(thing, i / kSlots));
        Gains[i]->Host().SetActive(true);
        sound(SE_NAME::LAB_007_EQUIP_HIRE);
    }
    co_await Seconds(0.1f);

    sound(SE_NAME::LAB_005_CLOSE);
    for (int i = 0; i < worn.Count(); ++i) {
        SceneObject& place = Items[i]->Host();
        if (!worn[i]) {
            Tween::Scale(&place, {0, 0, 1}, 0.2f).SetEase(Ease::InSine);
            continue;
        }
        Gains[i]->Host().SetActive(false);
        // Place 4 leaves after 0.4 + 0.4 + 0.2 = 1 second. The last, place 8, leaves after 1.6 and
        // lands at 1.8, which leaves its counter 0.6 of the 2.4 seconds below.
        const float delay = 0.4f + 0.1f * static_cast<float>(i) + 0.2f * static_cast<float>(i / kSlots);
        Tween::WorldPosition(&place, Counters[i / kSlots]->Host().WorldPosition(), 0.2f)
            .SetEase(i % 2 ? Ease::InBack : Ease::InSine)
            .Delay(delay)
            .EndWith(this)
            .OnComplete([this, i] { arrive(i); });
        Tween::Scale(&place, {0, 0, 1}, 0.2f).SetEase(Ease::InSine).Delay(delay);
    }
    co_await Seconds(2.4f);
    Host().SetActive(false);
}

void BattleUIArmsShow::arrive(int place) {
    CmnUICounterLabel& counter = *Counters[place / kSlots];
    // The first thing of a kind to land starts the count to the full value; those that land while
    // it runs add nothing. Flights that outlast a skip are turned away as well.
    if (!IsActive() || counter._IsActive) return;
    const Vec3 at = counter.Host().WorldPosition();
    Sys::Effect()->CreateEffect(EFFECT_NO{30}, at.x, at.y, 1);
    Sys::Sound()->PlaySE(SE_NAME::SKILL_LIMITBREAK_INVOKE);
    counter.StartToValue(m_Final[place / kSlots]);
}

// Stops the routine but not the flights that have begun; arrive deals with those.
void BattleUIArmsShow::end() {
    m_Run.Stop();
    Host().SetActive(false);
}

}  // namespace zel
