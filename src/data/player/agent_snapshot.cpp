// What the server is told of an agent.
#include "data/defs/enums/arms.h"
#include "data/player/agents.h"
#include "data/player/arms.h"
#include "net/records/sent.h"

namespace zel {

// Flattens the agent and its twelve slots into plain fields. A slot holds a place in the
// inventory, which would mean little elsewhere, so the item's own number is written instead.
void EntityAgent::SetData(const AgentUnlockParam& param) {
    id = param._agent_id;
    lv = param._lv;
    grow = param._grow;
    aptitude = param._aptitude;
    friendship_lv = param._friendship_lv;
    add_hp = param._add_hp;
    add_attack = param._add_attack;
    add_durability = param._add_durability;
    // The total is worked out at this moment; later changes to the agent don't reach the record.
    power = param.GetTotalPower();

    // Writes zeros for an empty slot, so a record that is filled again keeps nothing of an earlier
    // item. Level and growth are pointers because some callers have no field for them.
    const auto tell = [&](ARMS_KIND kind, int slot, int& item_id, int& match_rank, int* level = nullptr,
                          int* growth = nullptr) {
        // The slot number indexes the list directly, so the lists must have their three entries;
        // UserAgentUnlockData::SizeCheck sees to that for saved agents.
        const Ptr<ArmsInventory> item = param._equip.GetItem(kind, slot);
        item_id = item ? item->_item_id : 0;
        match_rank = item ? item->_match_rank : 0;
        if (level) *level = item ? item->_lv : 0;
        if (growth) *growth = item ? item->_grow : 0;
    };
    tell(ARMS_KIND::GUN, 0, gun0_id, gun0_match_rank, &gun0_lv, &gun0_grow);
    tell(ARMS_KIND::GUN, 1, gun1_id, gun1_match_rank, &gun1_lv, &gun1_grow);
    tell(ARMS_KIND::GUN, 2, gun2_id, gun2_match_rank, &gun2_lv, &gun2_grow);
    tell(ARMS_KIND::ARMOR, 0, armor0_id, armor0_match_rank, &armor0_lv, &armor0_grow);
    tell(ARMS_KIND::ARMOR, 1, armor1_id, armor1_match_rank, &armor1_lv, &armor1_grow);
    tell(ARMS_KIND::ARMOR, 2, armor2_id, armor2_match_rank, &armor2_lv, &armor2_grow);
    tell(ARMS_KIND::TANK, 0, tank0_id, tank0_match_rank, &tank0_lv, &tank0_grow);
    tell(ARMS_KIND::TANK, 1, tank1_id, tank1_match_rank, &tank1_lv, &tank1_grow);
    tell(ARMS_KIND::TANK, 2, tank2_id, tank2_match_rank, &tank2_lv, &tank2_grow);
    // Accessories are told by number and match rank alone.
    tell(ARMS_KIND::RING, 0, acc0_id, acc0_match_rank);
    tell(ARMS_KIND::RING, 1, acc1_id, acc1_match_rank);
    tell(ARMS_KIND::RING, 2, acc2_id, acc2_match_rank);
}

}  // namespace zel
