/*
 * Keeps what a player owns: arms and accessories in one list, camp cats in another, with the
 * unlock levels beside them. An item holds its id, level, experience and evolution step, while its
 * kind, limits, price and skills are looked up from tables by _item_id on each call; only the
 * status is cached. Arms and accessories enter through ArmsInventoryList::AddItem, which numbers
 * them and records their id in _books, and ChangeItem records the new id when an item turns into
 * another. The filtered getters hand out the same shared items, so a change made through them
 * changes the inventory.
 */
#include "data/player/arms.h"

#include <set>

#include "data/defs/enemy_id.h"
#include "data/defs/enums/agent.h"
#include "data/defs/enums/arms.h"
#include "data/defs/enums/quest.h"
#include "data/defs/enums/system.h"
#include "data/defs/nimbrel_def.h"
#include "data/defs/params/agent_status.h"
#include "data/defs/params/quest.h"
#include "data/defs/tables/agents.h"
#include "data/defs/tables/quests.h"
#include "data/player/arms_def.h"
#include "data/player/arms_skill.h"
#include "data/player/data_store.h"
#include "data/player/enemy_book.h"
#include "data/player/quest_data.h"

namespace zel {

namespace {

// Keeps the order of the source list and dereferences each pointer, so the lists must not hold
// null.
template <class Item, class Wanted>
List<Ptr<Item>> Only(const List<Ptr<Item>>& items, const Wanted& wanted) {
    List<Ptr<Item>> found;
    for (const Ptr<Item>& item : items)
        if (wanted(*item)) found.push_back(item);
    return found;
}

}  // namespace

// The cached status and its two keys aren't listed here; GetStatus builds them again when they are
// missing.
FIELDS(ArmsInventory, _lv, _exp, _grow, _protection, _favorite, _equiped_agent, _match_rank)
FIELDS(ArmsInventoryList, (_max_count, Named("MaxCount"), Property),
       (_list, Named("Count"), Property, &Length<Ptr<ArmsInventory>>), (_is_new, Named("IsNew"), Property), _list,
       _max_count, _seq, _is_new, _books)
FIELDS(CampCatInventory, _item_id, _grow, _protection, _favorite, _idx, _created)
FIELDS(CampCatInventoryList, (_list, Named("Count"), Property, &Length<Ptr<CampCatInventory>>),
       (_is_new, Named("IsNew"), Property), _list, _seq, _is_new)
FIELDS(UserArmsUnlockData, _arms_lock, _ooparts_lock, _ooparts_lv, _ooparts_exp, _ooparts_stock, _artifact_lock,
       _artifact_lv, _artifact_exp, _artifact_stock, _camp_training_lv, _camp_training_exp, _camp_training_stock)
FIELDS(UserArmsEquipData, _equipped_idxs)
FIELDS(EnemyBookData, _enemy_id, _enemy_type, _enemy_rank)

// ---------------------------------------------------------------------------------------------------------------- arms

const item_master_tblRow& ArmsInventory::Info() const {
    // An id without a table row gets this default row, so the getters below can read _type and
    // _rare without a null check.
    static const item_master_tblRow kUnknown;
    const item_master_tblRow* item = ItemDef::GetItem(_item_id);
    return item ? *item : kUnknown;
}

void ArmsInventory::SetStatus(int level) {
    _lv = level;
    // Other levels leave the experience alone, so AddItem can set it before calling this.
    if (level == 1) _exp = 0;
}
void ArmsInventory::ChangeItemId(int item_id) {
    _item_id = item_id;
    SetStatus(1);
}
void ArmsInventory::GrowInc(int grow) {
    // The lookup needs the step from before the increase, and the limit on the next line is then
    // that of the new item. It is done once, however large `grow` is: from step 3 with 2 more and
    // a limit of 4, the result is 4.
    if (const int next = ArmsDef::GetArmsEvolutionChangeItemId(_item_id, _grow); next > 0) _item_id = next;
    _grow = std::min(_grow + grow, GetGrowMax());
}

int ArmsInventory::SellPrice() const {
    // The price of arms depends on rarity and experience, that of everything else on rarity alone.
    return GetArmsType() == ARMS_TYPE::ARMS ? ArmsDef::GetSellPrice(Info()._rare, _exp)
                                            : ArmsDef::GetSellAccPrice(Info()._rare);
}
const AgentBaseParam& ArmsInventory::GetStatus() const {
    // Id and level are all that the status is computed from, so a change of either, such as level
    // 1 to 2, rebuilds it. The returned reference belongs to the cache and shouldn't be kept
    // across such a change.
    if (!m_Status || m_StatusItem != _item_id || m_StatusLv != _lv) {
        m_Status = Make<AgentBaseParam>(ArmsDef::GetArmsLevelStatus(GetArmsKind(), _item_id, _lv));
        m_StatusItem = _item_id;
        m_StatusLv = _lv;
    }
    return *m_Status;
}
List<ArmsSkillParam> ArmsInventory::GetSkill() const {
    if (GetArmsType() == ARMS_TYPE::ARMS) return ArmsDef::GetArmsPassiveSkill(GetArmsKind(), _item_id, _lv);
    List<ArmsSkillParam> skills = ArmsDef::GetAccPassiveSkill(_item_id);
    // Callers get at least two entries for an accessory: one skill is followed by a default entry,
    // while three stay three.
    if (skills.size() < 2) skills.resize(2);
    return skills;
}

// ------------------------------------------------------------------------------------------------------ the list of it

List<Ptr<ArmsInventory>> ArmsInventoryList::GetItems(ARMS_TYPE type) const {
    return Only(_list, [&](const ArmsInventory& item) {
        const ARMS_KIND kind = item.GetArmsKind();
        // MAX_NUM is no real kind and is left out of both groups. Kinds up to TANK count as arms;
        // for a kind above it the first comparison is false, so it is kept only when `type` isn't
        // ARMS.
        return kind != ARMS_KIND::MAX_NUM && (kind <= ARMS_KIND::TANK) == (type == ARMS_TYPE::ARMS);
    });
}
List<Ptr<ArmsInventory>> ArmsInventoryList::GetFavoriteItems(ARMS_TYPE type) const {
    return Only(GetItems(type), [](const ArmsInventory& item) { return item._favorite; });
}
List<Ptr<ArmsInventory>> ArmsInventoryList::GetItems(ARMS_KIND kind) const {
    return Only(_list, [&](const ArmsInventory& item) { return item.GetArmsKind() == kind; });
}
List<Ptr<ArmsInventory>> ArmsInventoryList::GetItems(ARMS_KIND kind, AGENT_TYPE agent_type) const {
    return Only(GetItems(kind), [&](const ArmsInventory& item) { return item.GetAgentType() == agent_type; });
}
int ArmsInventoryList::GetMaxLevel(ARMS_KIND kind) const {
    // Stays 0 when there is no item of this kind.
    int most = 0;
    for (const Ptr<ArmsInventory>& item : GetItems(kind)) most = std::max(most, item->_lv);
    return most;
}

bool ArmsInventoryList::AddItem(int id, int level, bool max_check) {
    const auto item = Make<ArmsInventory>(id);
    // Above level 1 the item needs experience that fits its level; at level 1, SetStatus clears
    // it. An unknown id keeps the experience it was made with.
    if (const item_master_tblRow* info = level > 1 ? ItemDef::GetItem(id) : nullptr)
        item->_exp = ArmsDef::GetNextLevelExp(info->_type, info->_rare, level);
    item->SetStatus(level);
    return AddItem(item, max_check);
}
bool ArmsInventoryList::AddItem(Ptr<ArmsInventory> item, bool max_check) {
    // Set before the refusals, so it also tells whether a refused item would have been new; the
    // book itself stays unchanged then.
    _is_new = !_books.Contains(item->_item_id);
    if ((max_check && !CheckOver(1)) || item->_item_id < 1) return false;
    // Numbers are used up only by accepted items. The increment comes first, so from a _seq of 0
    // the first item gets 1, and 0 stays free to mean an empty equipment slot.
    item->_idx = ++_seq;
    item->_created = InventoryTime();
    // The id must be read before the pointer is moved into the list.
    enterBook(item->_item_id);
    _list.push_back(std::move(item));
    return true;
}
// The item keeps its _idx, so slots that refer to it still find it, but it starts again at level 1
// without experience.
void ArmsInventoryList::ChangeItem(const Ptr<ArmsInventory>& item, int item_id) {
    item->ChangeItemId(item_id);
    enterBook(item_id);
}
void ArmsInventoryList::enterBook(int item_id) {
    // An id is added only if it isn't there yet, so getting the same item twice leaves one entry
    // and clears _is_new the second time.
    _is_new = !_books.Contains(item_id);
    if (_is_new) _books.push_back(item_id);
}

List<Ptr<CampCatInventory>> CampCatInventoryList::GetItems(AGENT_CAMP camp) const {
    return Only(_list, [&](const CampCatInventory& cat) { return cat.GetCamp() == camp; });
}
List<Ptr<CampCatInventory>> CampCatInventoryList::GetFavoriteItems() const {
    return Only(_list, [](const CampCatInventory& cat) { return cat._favorite; });
}

// ------------------------------------------------------------------------------------------------------------- unlocks

void UserArmsUnlockData::SizeCheck() {
    // Only empty lists are filled with their starting values; one that already has entries is left
    // as it is, whatever its length.
    for (List<int>* list :
         {&_ooparts_lv, &_ooparts_exp, &_ooparts_stock, &_artifact_lv, &_artifact_exp, &_artifact_stock})
        if (list->empty()) *list = Types();
    for (List<int>* list : {&_camp_training_lv, &_camp_training_exp, &_camp_training_stock})
        if (list->empty()) *list = Camps();
}

// Builds the text telling the player which stage opens this level of a feature, or nothing if no
// stage does. Area 2 and stage 5 give "2-5" in the text.
std::optional<std::string> GetSystemLockCondition(SYSTEM_LOCK_KIND kind, int level) {
    const SysDataStore& store = *Sys::DataStore();
    for (const QuestSystemLockParam& lock : Params::Quest()->SystemLockTbl) {
        if (lock._kind != kind || lock._level != level || lock._terms_ptn != QUEST_UNLOCK_TERMS_PTN::QUEST_STAGE)
            continue;
        const Quest_DiffSet_MainRow* stage = store.m_QuestDiffMainMaster.Find(lock._terms_stage_id);
        const Ptr<QuestAreaData> area = stage ? store.m_QuestAreaMaster.Get(stage->_area_id) : nullptr;
        // The first matching row decides: if its stage or area can't be found, later rows aren't
        // tried.
        if (!area) return {};
        return fmt::format("ステージ{}-{}をクリアすることで開放されます。", area->m_AreaNo, stage->_stage_no);
    }
    return {};
}

ARMS_TYPE ArmsInventory::GetArmsType() const { return ArmsDef::GetArmsTypeNameType(Info()._type); }
ARMS_KIND ArmsInventory::GetArmsKind() const { return ArmsDef::GetArmsTypeNameKind(Info()._type); }
AGENT_TYPE ArmsInventory::GetAgentType() const { return ArmsDef::GetArmsTypeNameAgentType(Info()._type); }
int ArmsInventory::GetArmsTypeSp() const { return ArmsDef::GetArmsTypeSp(Info()._type); }
int ArmsInventory::GetMaxLevel() const { return ArmsDef::GetMaxLevel(Info()._rare, _grow); }
// Judged against the agent recorded as wearing the item, so the answer can change when
// _equiped_agent does.
bool ArmsInventory::IsMatched() const { return ArmsDef::IsArmsMatchAgent(GetArmsKind(), _item_id, _equiped_agent); }

int ArmsInventory::GetGrowMax() const { return ArmsDef::GetMaxEvolution(Info()._rare, Info()._type); }
List<ArmsSkillParam> CampCatInventory::GetSkill() const { return CampCatDef::GetSkills(_item_id, _grow); }
int CampCatInventory::SellPrice() const { return ArmsDef::GetSellPrice(GetRare(), _grow); }
const item_master_tblRow* CampCatInventory::GetInfo() const { return ItemDef::GetItem(_item_id); }
AGENT_CAMP CampCatInventory::GetCamp() const { return CampCatDef::GetCamp(_item_id); }
int CampCatInventory::GetGrowMax() const { return CampCatDef::GetMaxEvolution(GetRare()); }
// Unlike Info() of arms, GetInfo() can be null here; rarity 0 then goes into the price and the
// evolution limit.
int CampCatInventory::GetRare() const { return GetInfo() ? GetInfo()->_rare : 0; }

ArmsInventoryList::ArmsInventoryList() { _max_count = NimbrelDef::MAX_INVENTORY_COUNT; }

}  // namespace zel
