// What a player owns besides currency and agents: entries in lists that number them for good.
#pragma once

#include "engine/record/json.h"

namespace zel {

enum class INCENTIVE_KIND : int;
NUMBER_ID(AGENT_ID);

struct AgentBaseParam;
struct EntityIncentive;
struct QuestIncentiveData;
struct item_master_tblRow;

struct ItemInventoryBase {
    RECORD(ItemInventoryBase)
    int _item_id = 0;
    int _amount = 0;    // of stacked items
    int _idx = 0;       // unique in its list, and never used again
    DateTime _created;  // when it came, or last changed its amount

    ItemInventoryBase() = default;
    explicit ItemInventoryBase(int item_id) : _item_id(item_id) {}
    const item_master_tblRow& GetInfo() const;
};

DateTime InventoryTime();  // the server's

// One entry for each thing, up to a number of them.
template <class Entry>
struct ItemInventoryList {
    List<Ptr<Entry>> _list;
    int _max_count = 9999, _seq = 0;

    Ptr<Entry> GetItem(int idx) const {
        for (const Ptr<Entry>& entry : _list)
            if (entry->_idx == idx) return entry;
        return nullptr;
    }
    List<Ptr<Entry>> GetItems() const { return _list; }
    List<Ptr<Entry>> GetItems(int item_id) const {
        List<Ptr<Entry>> found;
        for (const Ptr<Entry>& entry : _list)
            if (entry->_item_id == item_id) found.push_back(entry);
        return found;
    }
    // False, and nothing changes, when the list is full or the item is none.
    bool AddItem(Ptr<Entry> entry) {
        if (_list.Count() >= _max_count || entry->_item_id < 1) return false;
        entry->_idx = ++_seq;
        entry->_created = InventoryTime();
        _list.push_back(std::move(entry));
        return true;
    }
    bool AddItem(int id) { return AddItem(Make<Entry>(id)); }
    bool RemoveItem(int idx) {
        return std::erase_if(_list, [idx](const Ptr<Entry>& entry) { return entry->_idx == idx; }) > 0;
    }
    bool RemoveItem(const Ptr<Entry>& entry) {
        _list.Remove(entry);
        return true;
    }
};

using ItemInventorySerialList = ItemInventoryList<ItemInventoryBase>;

struct AccInventory : ItemInventoryBase {
    RECORD(AccInventory, ItemInventoryBase)
    Ptr<AgentBaseParam> _arms_status;
    AGENT_ID _equiped_agent{};
    using ItemInventoryBase::ItemInventoryBase;
};

// One entry for each kind of item; the amount counts.
struct ItemInventoryUniqueList {
    RECORD(ItemInventoryUniqueList)
    List<Ptr<ItemInventoryBase>> _list;
    int _seq = 0;
    bool _is_new = false;  // the last add brought something new
    std::string _serial;   // which storage it is

    Ptr<ItemInventoryBase> GetItem(int item_id) const;
    List<Ptr<ItemInventoryBase>> GetItems() const { return _list; }
    int GetAmount(int item_id) const;
    bool AddItem(int id, int amount);
    bool RemoveItem(int id, int amount);  // false, and nothing is taken, when there isn't enough
};

// Materials. Those of an event lie in a storage of its own, by the event's number.
struct MaterialInventoryList : ItemInventoryUniqueList {
    RECORD(MaterialInventoryList, ItemInventoryUniqueList)
    List<Ptr<ItemInventoryUniqueList>> _storages;

    using ItemInventoryUniqueList::AddItem;
    using ItemInventoryUniqueList::GetAmount;
    using ItemInventoryUniqueList::GetItem;
    using ItemInventoryUniqueList::RemoveItem;
    Ptr<ItemInventoryBase> GetItem(int item_id, int storage_id) { return of(item_id, storage_id).GetItem(item_id); }
    int GetAmount(int item_id, int storage_id) { return of(item_id, storage_id).GetAmount(item_id); }
    bool AddItem(int id, int amount, int storage_id) { return of(id, storage_id).AddItem(id, amount); }
    bool RemoveItem(int id, int amount, int storage_id) { return of(id, storage_id).RemoveItem(id, amount); }
    Ptr<ItemInventoryUniqueList> GetStorage(int storage_type, int storage_id);

  private:
    ItemInventoryUniqueList& of(int item_id, int storage_id);
};

// A reward that waits in the mail box.
struct MailIncentive {
    RECORD(MailIncentive)
    int _idx = 0;
    INCENTIVE_KIND _kind{};
    int _data = 0, _count = 0, _item_lv = 0, _item_grow = 0;
    DateTime _created, _modified;  // earned, and put here
    std::string _title;            // where it comes from
    bool _infinite = false;        // never expires

    MailIncentive() = default;
    MailIncentive(std::string title, INCENTIVE_KIND kind, int data, int count, int item_lv, int item_grow)
        : _kind(kind), _data(data), _count(count), _item_lv(item_lv), _item_grow(item_grow), _title(std::move(title)) {}
};

// The oldest reward makes room when it is full.
struct MailIncentiveList {
    RECORD(MailIncentiveList)
    List<Ptr<MailIncentive>> _list;
    int _max_count = 999, _seq = 0;

    int Count() const { return _list.Count(); }
    Ptr<MailIncentive> AddItem(std::string title, INCENTIVE_KIND kind, int data, int count, int item_lv, int item_grow);
    Ptr<MailIncentive> AddItem(const QuestIncentiveData& incentive);
    Ptr<MailIncentive> AddItem(const EntityIncentive& incentive);  // as old as the server tells
    void AddItem(Ptr<MailIncentive> item, bool new_item);
    bool RemoveItem(int idx);
};

// Saved lists tell their length, too.
template <class T>
void Length(Member& member) {
    static constexpr ValueOps ops{
        ValueKind::Plain,
        [](JsonWriter& out, const void* list) { out.Integer(static_cast<const List<T>*>(list)->Count()); },
        [](JsonReader& in, void*) { return in.Skip(); },
        [](CopyContext&, void*, const void*) {},
        nullptr};
    member.ops = &ops;
}

}  // namespace zel
