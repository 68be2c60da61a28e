/*
 * Stacks items by item number, sorts materials into storages and queues rewards in the mail box.
 * Each way of adding mail ends in the overload that takes a pointer, which makes room, numbers the
 * entry and dates it. Stacks and mail draw their numbers from a counter that is saved with the
 * list and only rises. Materials find their storage through the item's row in m_ItemMaster, so
 * that table must be loaded before a storage number is used.
 */
#include "data/player/inventory.h"

#include "app/frame/app.h"
#include "app/util/sum.h"
#include "data/defs/enums/quest.h"
#include "data/defs/params/agent_status.h"
#include "data/defs/reward.h"
#include "data/defs/tables/agents.h"
#include "data/player/data_store.h"
#include "net/records/account.h"

namespace zel {

FIELDS(ItemInventoryBase, _item_id, _amount, _idx, _created)
FIELDS(AccInventory, _arms_status, _equiped_agent)
FIELDS(ItemInventoryUniqueList, (_is_new, Named("IsNew"), Property), _list, _seq, _is_new, _serial)
FIELDS(MaterialInventoryList, _storages)
FIELDS(MailIncentive, _idx, _kind, _data, _count, _item_lv, _item_grow, _created, _modified, _title, _infinite)
FIELDS(MailIncentiveList, (_max_count, Named("MaxCount"), Property),
       (_list, Named("Count"), Property, &Length<Ptr<MailIncentive>>), _list, _max_count, _seq)

DateTime InventoryTime() { return Sys::App()->GetExternalDateTime(); }

const item_master_tblRow& ItemInventoryBase::GetInfo() const { return Sys::DataStore()->m_ItemMaster.At(_item_id); }

Ptr<ItemInventoryBase> ItemInventoryUniqueList::GetItem(int item_id) const {
    for (const Ptr<ItemInventoryBase>& entry : _list)
        if (entry->_item_id == item_id) return entry;
    return nullptr;
}
int ItemInventoryUniqueList::GetAmount(int item_id) const {
    const Ptr<ItemInventoryBase> entry = GetItem(item_id);
    return entry ? entry->_amount : 0;
}

bool ItemInventoryUniqueList::AddItem(int id, int amount) {
    Ptr<ItemInventoryBase> entry = GetItem(id);
    // An item that was used up isn't new when it comes again, since RemoveItem leaves its entry
    // behind with an amount of 0.
    _is_new = !entry;
    if (_is_new) {
        entry = Make<ItemInventoryBase>(id);
        entry->_idx = ++_seq;
        _list.push_back(entry);
    }
    entry->_amount = Sum(entry->_amount, amount);
    entry->_created = InventoryTime();
    return true;
}
bool ItemInventoryUniqueList::RemoveItem(int id, int amount) {
    const Ptr<ItemInventoryBase> entry = GetItem(id);
    // With 3 in stock, taking 3 leaves an entry of 0, while taking 4 changes neither the amount
    // nor the date.
    if (!entry || entry->_amount < amount) return false;
    entry->_amount -= amount;
    entry->_created = InventoryTime();
    return true;
}

Ptr<ItemInventoryUniqueList> MaterialInventoryList::GetStorage(int storage_type, int storage_id) {
    constexpr int kEvent = 1;
    // Event 12 gets "event_12". The other types share one serial, whatever storage_id says.
    const std::string serial = storage_type == kEvent ? fmt::format("event_{}", storage_id) : "";
    for (const Ptr<ItemInventoryUniqueList>& storage : _storages)
        if (storage->_serial == serial) return storage;
    // Made when first asked for, even if only an amount is wanted, so callers needn't check for
    // null.
    const auto storage = Make<ItemInventoryUniqueList>();
    storage->_serial = serial;
    _storages.push_back(storage);
    return storage;
}
ItemInventoryUniqueList& MaterialInventoryList::of(int item_id, int storage_id) {
    const int type = static_cast<int>(Sys::DataStore()->m_ItemMaster.At(item_id)._storage);
    // Items of storage type 0 lie in this list itself, and their storage_id is ignored.
    return type == 0 ? *this : *GetStorage(type, storage_id);
}

Ptr<MailIncentive> MailIncentiveList::AddItem(std::string title, INCENTIVE_KIND kind, int data, int count, int item_lv,
                                              int item_grow) {
    const auto item = Make<MailIncentive>(std::move(title), kind, data, count, item_lv, item_grow);
    AddItem(item, true);
    return item;
}
Ptr<MailIncentive> MailIncentiveList::AddItem(const QuestIncentiveData& incentive) {
    return AddItem(incentive.m_Title, incentive.m_Kind, incentive.m_Data, incentive.m_Count, incentive.m_ItemLv,
                   incentive.m_ItemGrow);
}
Ptr<MailIncentive> MailIncentiveList::AddItem(const EntityIncentive& incentive) {
    const Ptr<MailIncentive> item = AddItem(incentive.title, static_cast<INCENTIVE_KIND>(incentive.kind),
                                            incentive.data, incentive.count, incentive.item_lv, incentive.item_grow);
    // AddItem has just set both dates to now. Only the first is put back to the server's, so
    // _modified still tells when the reward came here.
    item->_created = incentive.created;
    return item;
}
void MailIncentiveList::AddItem(Ptr<MailIncentive> item, bool new_item) {
    // Entries are appended, so the front one has waited longest. With a limit of 999 the 1000th
    // reward pushes out one and the count stays at 999.
    if (Count() >= _max_count) _list.erase(_list.begin());
    // An entry that isn't new keeps the number and dates it brings, and the counter stands still.
    if (new_item) {
        item->_idx = ++_seq;
        item->_created = item->_modified = InventoryTime();
    }
    _list.push_back(std::move(item));
}
bool MailIncentiveList::RemoveItem(int idx) {
    return std::erase_if(_list, [idx](const Ptr<MailIncentive>& item) { return item->_idx == idx; }) > 0;
}

}  // namespace zel
