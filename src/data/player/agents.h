// The agents: who belongs to the player, how strong they are and what they wear.
#pragma once

#include "data/defs/params/agent_status.h"

namespace zel {

enum class AGENT_CAMP : int;
enum class AGENT_TYPE : int;
enum class ARMS_KIND : int;
enum class SKILL_ID : int;
NUMBER_ID(AGENT_ID);

struct AgentSkillParam;
struct ArmsInventory;
struct ArmsInventoryList;
struct ArmsSkillParam;
struct EntityOnlineAgentStatus;
struct agent_master_tblRow;

// Three slots for each kind of arms and three for accessories. They hold the _idx of items; 0 is empty.
struct AgentEquip {
    RECORD(AgentEquip)
    MADE_APART(AgentEquip)
    AgentEquip();
    int _ShinsoRitsudoLevel = 0;  // what the worn skills add to all arms, by the number of those that suit
    List<int> _arms_gun = Slots(), _arms_armor = Slots(), _arms_tank = Slots(), _acc = Slots();
    List<ArmsSkillParam> _skill;
    int _match_count = 0;

    // Where the items are when they aren't the player's.
    std::shared_ptr<const ArmsInventoryList> m_Others;

    const List<int>& GetArmsEquiped(ARMS_KIND kind) const;  // no slots for accessories
    // The item in a slot, or null. Every kind of accessory stands for all of them.
    Ptr<ArmsInventory> GetItem(ARMS_KIND kind, int idx) const;
    List<int> GetArmsEquipedItemId(ARMS_KIND kind) const;  // by slot, 0 where it is empty
    List<int> GetArmsInventoryIds() const;                 // without accessories
    List<int> GetEquipdAllItem() const;                    // the numbers of what is worn
    bool IsEquipedItem(int item_id) const { return GetEquipdAllItem().Contains(item_id); }

    void SetArmsEquip(ARMS_KIND kind, int frame_idx, ArmsInventory& item, AGENT_ID agent_id, int match_rank);
    void SetArmsEquipRemove(ARMS_KIND kind, ArmsInventory& item);
    void SetAccEquip(int frame_idx, ArmsInventory& item, AGENT_ID agent_id);

    AgentBaseParam GetArmsStatus(ARMS_KIND kind, int idx) const;  // stronger on whom they suit
    AgentBaseParam GetAccStatus(int idx) const;
    AgentBaseParam GetGunStatusParam() const;
    AgentBaseParam GetArmorStatusParam() const;
    AgentBaseParam GetTankStatusParam() const;
    AgentBaseParam GetAccStatusParam() const;
    AgentBaseParam GetStatusParam() const;

    List<ArmsSkillParam> GetPassiveSkill(AGENT_ID agent_id) const;
    int CheckArmsMatchCount() const;                   // arms that suit their wearer
    void UpdateShinsoRitsudoLevel(AGENT_ID agent_id);  // after every change

    // Calls `use` for the slots of guns, armour, tanks and accessories.
    template <class Use>
    void ForEachSlots(const Use& use) {
        for (List<int>* slots : {&_arms_gun, &_arms_armor, &_arms_tank, &_acc}) use(*slots);
    }

  private:
    static List<int> Slots() { return {0, 0, 0}; }
    List<int>& slotsOf(ARMS_KIND kind);
    const List<int>& slotsOf(ARMS_KIND kind) const { return const_cast<AgentEquip*>(this)->slotsOf(kind); }
    List<Ptr<ArmsInventory>> itemsOf(ARMS_KIND kind) const;
    AgentBaseParam statusOf(ARMS_KIND kind) const;
};

// One agent, owned or not.
struct AgentUnlockParam {
    RECORD(AgentUnlockParam)
    Ptr<EntityOnlineAgentStatus> _online_status;  // of an agent of somebody else
    AGENT_ID _agent_id{};
    int _lv = 0, _exp = 0, _grow = 0, _aptitude = 0, _friendship = 0, _friendship_lv = 0;
    int _add_hp = 0, _add_attack = 0, _add_durability = 0;  // by screws
    int _is_lock = 1;                                       // 0: owned; -1: owned in a special way
    int _is_able_unlock = 0;
    List<int> _is_personal_arms_unlocked{0, 0, 0, 0, 0, 0};  // by ARMS_KIND
    AgentBaseParam _base_status;
    std::optional<AgentBaseParam> _inherit_status = AgentBaseParam();  // learnt from the same person in other clothes
    AgentEquip _equip;
    List<SKILL_ID> _skill, _skill_sets{SKILL_ID{}, SKILL_ID{}, SKILL_ID{}}, _sp_skill_unlocks;
    bool _is_sample = false;  // lent to try
    int _sort = 0;            // the player's own order
    DateTime _created;

    // After every change of level, aptitude or screws. With `init` the agent begins as its table says.
    void SetStatus(int level, bool init);
    void SetUnlock();
    void SetAbleUnlock() { _is_able_unlock = 1; }
    void SetInheritStatus(const AgentBaseParam& status) { _inherit_status = status; }
    // Makes it an agent of somebody else, who wears what is told there.
    void SetOnlineAgentStatus(Ptr<EntityOnlineAgentStatus> helper);

    bool IsLock() const { return _is_lock > 0; }
    bool IsDBootUnlock() const { return _is_lock == -1; }
    const agent_master_tblRow& GetInfo() const;
    int GetMaxLevel() const;
    bool IsMaxLevel() const { return _lv == GetMaxLevel(); }
    int GetMaxGrow() const;
    bool IsGrowMax() const { return _grow == GetMaxGrow(); }
    int GetMaxApitude() const;
    bool IsAptitudeMax() const { return _aptitude == GetMaxApitude(); }
    bool IsAvailableAptitudeMax() const;
    int GetScrewMaxParam() const;
    bool IsMaxScrew() const;
    int GetMatchAgentRank() const;
    int GetIneheritAgentNum() const;

    AgentBaseParam GetStatus() const { return _base_status; }
    AgentBaseParam GetInheritStatus() const { return _inherit_status.value_or(AgentBaseParam()); }
    AgentBaseParam GetEquipStatus() const { return _equip.GetStatusParam(); }
    int GetTotalPower() const { return (GetStatus() + GetInheritStatus() + GetEquipStatus()).GetTotal(); }
    AgentSkillParam GetSkill() const;
    std::string GetEquipArmsSerial() const;  // stands for what it wears
    bool IsEquipedItem(int item_id) const { return _equip.IsEquipedItem(item_id); }
};

struct UserAgentUnlockData {
    RECORD(UserAgentUnlockData)
    static constexpr int DATA_VERSION = 4;
    static const int kAgents;
    List<Ptr<AgentUnlockParam>> _agents;  // by AGENT_ID
    int _badge = 0;
    List<int> _unlock_new_badges = Flags(), _able_unlock_new_badges = Flags();
    bool _is_notice_los_up = false;
    AGENT_ID _los_up_agent_id{1};
    bool _is_notice_lv_up = false;
    AGENT_ID _lv_up_agent_id{1};
    int _employ_lock = 0, _strengthen_lock = 0, _evolution_lock = 0, _version = 0;

    UserAgentUnlockData() { extend(); }
    void Init();  // of a new game
    void SizeCheck();
    void DataCheck(const ArmsInventoryList& arms_inventory);  // nobody wears what isn't there

    const Ptr<AgentUnlockParam>& GetParam(AGENT_ID id) const { return _agents[At(id)]; }
    int GetLv(AGENT_ID id) const { return GetParam(id)->_lv; }
    void SetUnlock(AGENT_ID id);
    void SetAbleUnlock(AGENT_ID id);
    void SetStatus(AGENT_ID id, int level, bool init) { GetParam(id)->SetStatus(level, init); }
    // Up to the most that there is.
    void GrowInc(AGENT_ID id, int grow);

    int GetUnlockNewBadgeOnCnt() const;
    void SetClearUnlockNewBadgeAll() { _unlock_new_badges = Flags(); }

    int GetUnlockNum() const;
    bool HasAgentType(AGENT_TYPE type) const;
    int GetTotalAptitude() const;
    int GetStepupCostTypeUnlockCnt() const;

    void SetUnlockLevel(int level) { _employ_lock = level; }
    int GetEvolutionLockLevel() const { return _evolution_lock; }
    void SetEvolutionUnlockLevel(int level) { _evolution_lock = level; }

    // Moves an agent by so many places in the player's own order.
    void SetAgentMySortMove(AGENT_ID id, int inc);

    // The best for a place in a team: those required first, then those of the type that has the advantage, then the
    // strongest. `valid_sample` counts agents that a gacha lends now. None is 0.
    AGENT_ID GetRecommendAgent(AGENT_TYPE adv_type, const List<AGENT_CAMP>& camps, bool valid_sample,
                               const List<AGENT_ID>& ignore_ids, const List<AGENT_ID>& require_ids) const;
    // The camp whose `num` strongest agents are the strongest together.
    AGENT_CAMP GetRecommendCamp(int num, const List<AGENT_CAMP>& fix_camp) const;

    // The same person in other clothes shares its friendship, and teaches what it knows.
    void GetSamenessSetStatus(AGENT_ID agent_id, AgentUnlockParam& unlock_param) const;
    void UpdateInheritStatus(AGENT_ID agent_id, bool is_self);  // its own, or that of the others
    AgentBaseParam GetAgentInheritStatus(AGENT_ID agent_id, int inherit_num) const;

  private:
    static std::size_t At(AGENT_ID id) { return static_cast<std::size_t>(id); }
    static List<int> Flags();
    void extend();
    void dataUpgrade(int ver);
    List<Ptr<AgentUnlockParam>> owned() const;
};

}  // namespace zel
