// The guns, armour, tanks, accessories and camp cats that a player owns. Each is one entry of its list, with levels of
// its own; others name it by its _idx.
#pragma once

#include "data/player/inventory.h"

namespace zel {

enum class AGENT_CAMP : int;
enum class AGENT_TYPE : int;
enum class ARMS_KIND : int;
enum class ARMS_TYPE : int;
enum class SYSTEM_LOCK_KIND : int;
NUMBER_ID(AGENT_ID);

struct AgentBaseParam;
struct ArmsSkillParam;
struct item_master_tblRow;

struct ArmsInventory : ItemInventoryBase {
    RECORD(ArmsInventory, ItemInventoryBase)
    int _lv = 1, _exp = 0, _grow = 0;
    bool _protection = false, _favorite = false;
    AGENT_ID _equiped_agent{};  // who wears it
    int _match_rank = 0;

    using ItemInventoryBase::ItemInventoryBase;

    // An item that the tables no longer know is of no kind.
    ARMS_TYPE GetArmsType() const;
    ARMS_KIND GetArmsKind() const;
    AGENT_TYPE GetAgentType() const;
    int GetArmsTypeSp() const;

    int GetMaxLevel() const;
    bool IsMaxLevel() const { return _lv >= GetMaxLevel(); }
    int GetGrowMax() const;
    bool IsGrowMax() const { return _grow == GetGrowMax(); }
    bool IsMaxGrow() const { return _grow >= GetGrowMax(); }
    bool IsEquipped() const { return _equiped_agent != AGENT_ID{}; }
    bool IsLocked() const { return _protection; }
    bool IsFavorite() const { return _favorite; }
    // Whether it suits its wearer.
    bool IsMatched() const;

    void SetStatus(int level);
    void ChangeItemId(int item_id);
    void GrowInc(int grow);  // some become another item

    int SellPrice() const;
    const AgentBaseParam& GetStatus() const;
    List<ArmsSkillParam> GetSkill() const;  // two at least; the second may be none

  private:
    const item_master_tblRow& Info() const;

    // Lists sort by the status.
    mutable Ptr<const AgentBaseParam> m_Status;
    mutable int m_StatusItem = 0, m_StatusLv = 0;
};

struct ArmsInventoryList : ItemInventoryList<ArmsInventory> {
    RECORD(ArmsInventoryList)
    bool _is_new = false;  // the last one added was the first of its kind
    List<int> _books;      // everything ever owned

    ArmsInventoryList();
    int Count() const { return _list.Count(); }
    bool CheckOver(int num) const { return _max_count >= Count() + num; }  // there is room for so many

    using ItemInventoryList::GetItems;
    List<Ptr<ArmsInventory>> GetItems(ARMS_TYPE type) const;
    List<Ptr<ArmsInventory>> GetFavoriteItems(ARMS_TYPE type) const;
    List<Ptr<ArmsInventory>> GetItems(ARMS_KIND kind) const;
    List<Ptr<ArmsInventory>> GetItems(ARMS_KIND kind, AGENT_TYPE agent_type) const;
    int GetCount(int item_id) const { return GetItems(item_id).Count(); }
    // Null when there is none.
    Ptr<ArmsInventory> GetFirst() const { return _list.empty() ? nullptr : _list.front(); }
    Ptr<ArmsInventory> GetLast() const { return _list.empty() ? nullptr : _list.back(); }
    int GetMaxLevel(ARMS_KIND kind) const;

    // False when it is no item, or, with `max_check`, when the list is full.
    bool AddItem(int id, int level, bool max_check);
    bool AddItem(Ptr<ArmsInventory> item, bool max_check);
    void ChangeItem(const Ptr<ArmsInventory>& item, int item_id);
    void ChangeItem(int idx, int item_id) { ChangeItem(GetItem(idx), item_id); }

  private:
    void enterBook(int item_id);
};

// Two of them go with a team.
struct CampCatInventory {
    RECORD(CampCatInventory)
    int _item_id = 0, _grow = 0;
    bool _protection = false, _favorite = false;
    int _idx = 0;
    DateTime _created;

    CampCatInventory() = default;
    explicit CampCatInventory(int item_id) : _item_id(item_id) {}

    const item_master_tblRow* GetInfo() const;
    int GetRare() const;
    AGENT_CAMP GetCamp() const;
    int GetGrowMax() const;
    bool IsGrowMax() const { return _grow == GetGrowMax(); }
    bool IsMaxGrow() const { return _grow >= GetGrowMax(); }
    void GrowInc(int grow) { _grow = std::min(_grow + grow, GetGrowMax()); }
    bool IsLocked() const { return _protection; }
    bool IsFavorited() const { return _favorite; }
    int SellPrice() const;
    List<ArmsSkillParam> GetSkill() const;
};

struct CampCatInventoryList : ItemInventoryList<CampCatInventory> {
    RECORD(CampCatInventoryList)
    bool _is_new = false;

    CampCatInventoryList() { _max_count = std::numeric_limits<int>::max(); }
    using ItemInventoryList::GetItems;
    List<Ptr<CampCatInventory>> GetItems(AGENT_CAMP camp) const;
    List<Ptr<CampCatInventory>> GetFavoriteItems() const;
    int GetCount() const { return _list.Count(); }
    int GetCount(int item_id) const { return GetItems(item_id).Count(); }
};

// ---------------------------------------------------------------------------------------------------------------------

// What is open at the armoury, and what the agents of a type or camp train together: levels, and experience earned but
// not yet put to use.
struct UserArmsUnlockData {
    RECORD(UserArmsUnlockData)
    int _arms_lock = 1, _ooparts_lock = 0;
    List<int> _ooparts_lv = Types(), _ooparts_exp = Types(), _ooparts_stock = Types();
    int _artifact_lock = 0;
    List<int> _artifact_lv = Types(), _artifact_exp = Types(), _artifact_stock = Types();
    List<int> _camp_training_lv = Camps(), _camp_training_exp = Camps(), _camp_training_stock = Camps();

    void SizeCheck();

    void SetUnlockLevel(int level) { _arms_lock = level; }
    int GetOopartsLockLevel() const { return _ooparts_lock; }
    void SetUnlockOoparts(int level) { _ooparts_lock = level; }
    bool IsUnlockOoparts() const { return _ooparts_lock > 0; }
    int GetArtifactLockLevel() const { return _artifact_lock; }
    void SetUnlockArtifact(int level) { _artifact_lock = level; }
    bool IsUnlockArtifact() const { return _artifact_lock > 0; }
    bool IsUnlockCampTraining() const { return true; }

    int GetOopartsLevel(AGENT_TYPE type) const { return Of(_ooparts_lv, type); }
    int GetArtifactLevel(AGENT_TYPE type) const { return Of(_artifact_lv, type); }
    int GetCampTrainingLevel(AGENT_CAMP camp) const { return Of(_camp_training_lv, camp); }

  private:
    static List<int> Types() { return List<int>(std::vector<int>(4)); }
    static List<int> Camps() { return List<int>(std::vector<int>(13)); }
    static int At(const List<int>& list, int i) { return i < list.Count() ? list[static_cast<std::size_t>(i)] : 0; }
    static int Of(const List<int>& list, AGENT_TYPE type) { return At(list, static_cast<int>(type)); }
    static int Of(const List<int>& list, AGENT_CAMP camp) { return At(list, static_cast<int>(camp) - 1); }
};

struct UserArmsEquipData {
    RECORD(UserArmsEquipData)
    static constexpr int kNone = -1;
    List<int> _equipped_idxs{0, 0, 0, kNone, kNone, kNone};  // by ARMS_KIND
};

// "ステージ1-4をクリアすることで開放されます。", when it opens with a stage.
std::optional<std::string> GetSystemLockCondition(SYSTEM_LOCK_KIND kind, int level);

}  // namespace zel
