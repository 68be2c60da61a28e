// The board: it deals the panels, takes flushed ones off, refills from above and lets them fall.
#pragma once

#include <atomic>

#include "battle/model/grid_map.h"
#include "battle/model/hub.h"

namespace zel {

class BattleIconManager : public Component {
    COMPONENT(BattleIconManager, Component)
    static constexpr const char* STR_RES_ICON = "Prefab/Battle/Sprite_Battle_Icon";
    static constexpr int LEAD_ICON_NEED_NUM = 11;

    Ptr<BattleSetting> m_BtlSetting;
    Ref<BattleGridMap> m_GridMap;
    Ref<EnemyManager> m_EmManager;
    Ref<BattleRules> m_Computer;
    Ptr<PlayerParam> m_PlParam;  // the leading agent

    std::array<IconList, BattleGridMap::kSize> m_ColIconLists;  // of each column, from the bottom up
    std::array<IconList, 5> m_KindIconLists;                    // by BTL_ICON_KIND

    BTL_ICON_KIND m_LeadKind{}, m_LeadKindOld{};                        // what refills favour
    List<int> m_IconNums{0, 0, 0, 0, 0}, m_IconNumsOld{0, 0, 0, 0, 0};  // by BTL_ICON_KIND, now and before the flush
    IconList m_SupplyFinalList;                                         // what the last refill brought
    Ptr<IconList> m_FlushFinalList = Make<IconList>();  // the panels of the current flush; shared with the computer
    Ptr<IconList> m_ReplacedIconList = Make<IconList>(), m_TargettedIconList = Make<IconList>();
    IconList m_IconLockTrace;  // the only trace that a scripted battle accepts

    // Of the current turn: whether an enemy came, and chances that are forced.
    bool m_IsEnDrop = false, m_EnLottery = false, m_ShellLottery = false;
    int m_EnRate = 0, m_shellNum = 0;

    void SetUp();
    void SetPlayerParam(const Ptr<PlayerParam>& pl_param) { m_PlParam = pl_param; }

    // Dealing.
    void GenerateInStart();
    void GenerateInContinue();
    void DecideInitialKindDistribution();
    Ref<BattleIcon> Create(int row, int col, BTL_ICON_KIND kind);
    void UpdateVirtualMapByRefMap();
    void IconRefresh();
    bool IsCheckLeadChange();
    bool IsLeadKind(BTL_ICON_KIND kind) const;

    // A flush, in this order: record it, decide what comes instead, let it come, take the old panels off, and call
    // Execute until everything stands.
    void SetUpdateFlushFinalList(const Ptr<IconList>& list, bool isListSetOnly = false);
    void DecideSupplyKind();
    void CheckAffectSupplyList();       // some new attack panels bring enemies
    bool CheckEmulateSupplyAndTrace();  // false: nothing could be traced afterwards
    bool CheckEmulateTrace();
    void SupplyFinal();
    void FlushFinal();
    void Execute();
    bool IsAllStop();
    void SupplyInitAll();
    void Delete(int row, int col);
    BTL_ICON_KIND GetAttackOrEnemy();
    BTL_ICON_KIND GetSupplyKind();
    void SetFixSupplyKindList(const Ptr<List<BTL_ICON_KIND>>& kind_list);
    void RemoveFixSupplyKindList();
    void IconLiftAndDrop();
    void IconKillSpring();

    // Looking for panels.
    const IconList& GetIconList(BTL_ICON_KIND kind) const { return m_KindIconLists.at(static_cast<std::size_t>(kind)); }
    IconList GetIconList() const;
    IconList GetIconList(const std::function<bool(const BattleIcon&)>& filter) const;
    int GetIconNum(BTL_ICON_KIND kind) const { return GetIconList(kind).Count(); }
    int GetShellIconNum() const;

    // Grey ones are out of play.
    void SetIconListNeutral(bool flag, const IconList& list);
    void SetIconListNeutral(bool flag, const EnemyList& list);
    void SetAllIconNeutral(bool flag, const IconList* exclude_list = nullptr);
    IconList GetNeutralIconList(bool flag) const;
    void SetSelecting(BTL_ICON_KIND sel_kind, bool isSelect);

    void SetPerformIcon(const Ref<BattleIconPerformer>& performer);
    void RemovePerformIcon(const Ref<BattleIconPerformer>& performer);
    void PausePerformIcon(bool flag);
    void SubStatusRequireTurn();

    // The search for a trace, on worker threads. Each result is null where there is none.
    std::atomic<bool> m_IsAutoTraceSearching = false;
    int m_TraceCheckEnemyCount = 0;
    std::optional<IconList> m_TraceCheckAttackList, m_TraceCheckEnergyList, m_TraceCheckRepairList,
        m_TraceCheckHerbList;
    void CheckAutoTraceSim(int target_kind);
    void AsyncExecAutoTraceSim();
    void CleanAutoTrace();

  protected:
    void OnLateFrame() override;

  private:
    using KindMap = std::array<std::array<int, BattleGridMap::kSize>, BattleGridMap::kSize>;  // normalised; -1: none

    void clearBoard();
    Ref<BattleIcon> takeFromPool(std::string_view name, BTL_ICON_KIND kind, Vec2 place);
    Ref<BattleIcon> supply(int col, BTL_ICON_KIND kind, int step);
    void listColumns();
    void setSupplyKind();
    void fallOn();
    bool supplyEmulate();
    bool isTraceable() const;
    int deadMembers() const;  // of a tag battle
    IconList& kindList(BTL_ICON_KIND kind) { return m_KindIconLists.at(static_cast<std::size_t>(kind)); }
    int& count(BTL_ICON_KIND kind) { return m_IconNums[static_cast<std::size_t>(kind)]; }

    bool m_IsFall = false;
    int m_StopCounter = 1000;  // frames in a row without a moving panel
    BTL_ICON_KIND m_ReqFlushIconNmlKind{};
    int m_FlushNum = 0, m_LeadSupplyNumOld = -1;
    std::array<int, BattleGridMap::kSize> m_SupplyNums{};  // of each column: so many go and come
    List<int> m_RestNums{0, 0, 0, 0};                      // after the flush, enemies among the attack panels

    // A bag of kinds that refills draw from, or a fixed order of them.
    Ptr<List<BTL_ICON_KIND>> m_SupplyKindList = Make<List<BTL_ICON_KIND>>();
    bool m_IsFixedSupplyKind = false;
    std::size_t m_FixedSupplyKindListSeq = 0;
    std::array<List<BTL_ICON_KIND>, BattleGridMap::kSize> m_ColSupplyKindList;  // of each column, from the lowest up

    KindMap m_KindMap{}, m_TempKindMap{};  // the board, and one that is only planned
    List<Ref<BattleIconPerformer>> m_PerformIconList;
};

}  // namespace zel
