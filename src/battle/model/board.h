// The board: it deals the panels, takes flushed ones off, refills from above and lets them fall.
#pragma once

#include <deque>
#include <future>

#include "battle/model/auto_trace.h"
#include "battle/model/grid_map.h"
#include "battle/model/lists.h"
#include "engine/object/component.h"

namespace zel {

enum class BTL_ICON_EFFECT : int;
enum class BTL_ICON_GUN_TYPE : int;
enum class BTL_ICON_KIND : int;
enum class BTL_ICON_STATUS : int;
enum class ENEMY_CONDITION : int;
enum class ENEMY_POP_TYPE : int;

class BattleRules;
class EnemyManager;
struct BattleSetting;
struct PlayerParam;
struct Quest_Stage_BigBossRow;

class BattleIconManager : public Component {
    COMPONENT(BattleIconManager, Component)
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

    // A flush, in this order: record it, decide what comes instead, take the old panels off, and let the new ones come.
    // All lie in their cells at once; whoever looks at them calls Execute until that is seen.
    void SetUpdateFlushFinalList(const Ptr<IconList>& list, bool isListSetOnly = false);
    void DecideSupplyKind();
    void CheckAffectSupplyList();       // some new attack panels bring enemies
    bool CheckEmulateSupplyAndTrace();  // false: nothing could be traced afterwards
    bool CheckEmulateTrace();
    void FlushFinal();
    void SupplyFinal();
    void Execute();
    bool IsAllStop() const;
    void SupplyInitAll();
    void Delete(int row, int col);
    BTL_ICON_KIND GetAttackOrEnemy();
    void SetFixSupplyKindList(const Ptr<List<BTL_ICON_KIND>>& kind_list);
    void RemoveFixSupplyKindList();
    void IconLiftAndDrop();

    // Looking for panels: row by row from the top, or in the order in which the kind's have come.
    //   GetIconList(&BattleIcon::IsTrapStatus)
    using Filter = std::function<bool(const BattleIcon&)>;
    IconList GetIconList() const;
    IconList GetIconList(const Filter& filter) const;
    const IconList& GetIconList(BTL_ICON_KIND kind) const { return m_KindIconLists.at(static_cast<std::size_t>(kind)); }
    IconList GetIconList(BTL_ICON_KIND kind, const Filter& filter) const;
    IconList GetQuickIconList(BTL_ICON_KIND kind) const { return GetIconList(kind, &BattleIcon::IsQuickValid); }
    IconList GetReplaceIconList(BTL_ICON_KIND kind) const { return GetIconList(kind, &BattleIcon::IsReplaceValid); }
    IconList GetReplaceIconListWithoutGold(BTL_ICON_KIND kind) const;  // nor any other that is worth something
    IconList GetRandomIconListWithoutReplaceInvalid() const;
    IconList GetIconListWithoutBoss() const;             // … nor other enemies that stay where they are
    IconList GetRandomIconListWithoutBoss(int get_num);  // takes what hinders off them
    IconList GetBombIconList() const { return GetIconList(&BattleIcon::IsBombPanel); }
    IconList GetTrapIconList() const { return GetIconList(&BattleIcon::IsTrapStatus); }
    IconList GetAbnormalIconList() const { return GetIconList(&BattleIcon::IsAbnormalStatus); }
    IconList GetEffectIconList(BTL_ICON_EFFECT effect) const;
    IconList GetStatusIconList(BTL_ICON_STATUS status) const;
    IconList GetAbleChangeStatusIconList(BTL_ICON_STATUS status) const;  // that may take it

    // The panels of enemies.
    IconList GetEnemyIconListWithoutReplaceInvalid() const;
    IconList GetEnemyIconListTargetStatus(ENEMY_CONDITION condition) const;
    IconList GetEnemyIconListTargetDeath() const;

    int GetIconNum(BTL_ICON_KIND kind) const { return GetIconList(kind).Count(); }
    int GetIconNum(const Filter& filter) const { return GetIconList(filter).Count(); }
    int GetIconNumWithoutEnemy() const;
    int GetReplaceValidIconNum(BTL_ICON_KIND kind) const { return GetReplaceIconListWithoutGold(kind).Count(); }
    int GetStatusIconNum(BTL_ICON_STATUS status) const { return GetStatusIconList(status).Count(); }
    int GetEffectIconCount(BTL_ICON_EFFECT effect) const { return GetEffectIconList(effect).Count(); }
    int GetShellIconNum() const { return GetIconNum(&BattleIcon::IsShellPanel); }
    int GetGoldShellIconNum() const { return GetIconNum(&BattleIcon::IsGoldShellPanel); }
    bool HasExcludeRainbowShellIcon() const;
    int GetGoldIconNum() const { return GetIconNum(&BattleIcon::IsGoldPanel); }
    int GetHalfIconNum() const { return GetIconNum(&BattleIcon::IsHalfPanel); }
    int GetPeatIconNum() const { return GetIconNum(&BattleIcon::IsPeatPanel); }
    int GetUselessIconNum() const { return GetIconNum(&BattleIcon::IsUselessPanel); }
    int GetReverseIconNum() const { return GetIconNum(&BattleIcon::IsReversePanel); }
    int GetAbnormalStatusIconNum() const { return GetIconNum(&BattleIcon::IsAbnormalStatus); }
    int GetBombIconNum() const { return GetIconNum(&BattleIcon::IsBombPanel); }

    // The faces of new panels (SupplyFinal): each walks through them and changes some. Rates are percents for gold, the
    // next four and shells, and fractions for all others.
    void CheckAndSetGoldPanel(const IconList& list, const List<float>& kind_apper_rate);  // by BTL_ICON_KIND
    void CheckAndSetHalfPanel(const IconList& list, float apper_rate);
    void CheckAndSetUselessPanel(const IconList& list, float apper_rate);
    void CheckAndSetPeatPanel(const IconList& list, float apper_rate);
    void CheckAndSetAtpoisonPanel(const IconList& list, float apper_rate);
    // The last list has a rate for each BTL_ICON_GUN_TYPE.
    void CheckAndSetTypeGunPanel(const IconList& list, const Quest_Stage_BigBossRow& stage_param,
                                 float shell_add_apper_rate, const List<float>& gun_type_add_apper_rate);
    void CheckAndSetSwordPanel(const IconList& list, float appear_rate);
    void CheckAndSetOriginalPanel(const IconList& list, float appear_rate, BTL_ICON_EFFECT icon_effect);
    void CheckAndSetHighPanel(const IconList& list, float appear_rate, BTL_ICON_KIND icon_kind);
    void CheckAndSetXmasPanel(const IconList& list, float appear_rate);
    void CheckAndSetHalloweenPanel(const IconList& list, float appear_rate);
    void CheckAndSetDaisyHeartPanel(const IconList& list, float appear_rate);
    void CheckAndSetEquipShellSPanel(const IconList& list, float appear_rate);
    void CheckAndSetEquipShellHPanel(const IconList& list, float appear_rate);
    void CheckAndSetEquipShellParalyzePanel(const IconList& list, float appear_rate);
    void CheckAndSetEquipShellSleepPanel(const IconList& list, float appear_rate);
    void CheckAndSetSerumHeartPanel(const IconList& list, float appear_rate);

    // Changes by skills, enemies and traps. Those with a check leave a board that can be traced, or answer false and
    // leave it as it is. What was changed stands in m_ReplacedIconList or m_TargettedIconList.
    //
    // All panels of a kind, or of any with MAX_NUM; or a random number of them, unless `apply_min` is -1.
    bool ReplaceIconListWithBlockCheck(BTL_ICON_KIND target_kind, BTL_ICON_KIND set_kind, bool isNotSpEm,
                                       int apply_min = -1, int apply_max = -1, BTL_ICON_EFFECT to_effect = {},
                                       BTL_ICON_GUN_TYPE to_gun_type = {}, bool isNotOrgPanel = false);
    bool ShuffleAllWithBlockCheck();
    bool ReplaceRandomToRandomWithBlockCheck(int replace_num);
    bool SetRandomStatusWithBlockCheck(const IconList& const_target_icon_list, BTL_ICON_STATUS status, int require_turn,
                                       int dmg, int set_num, bool isUpdateUI);
    // These answer whether any panel could take the status.
    bool SetRandomStatus(BTL_ICON_STATUS status, int require_turn, int dmg, float set_num, bool isUpdateUI);
    bool SetAdjascentStatus(const Ref<BattleIcon>& base_icon, BTL_ICON_STATUS status, int require_turn, int dmg);
    void SetRefreshStatusIconList(const IconList& const_target_icon_list);
    // Null where the panel can't be changed.
    Ref<BattleIcon> ReplaceIconToKind(const Ref<BattleIcon>& icon, BTL_ICON_KIND icon_kind,
                                      BTL_ICON_EFFECT icon_effect);
    Ref<BattleIcon> ReplaceIconToShell(const Ref<BattleIcon>& icon, BTL_ICON_GUN_TYPE gun_type);
    Ref<BattleIcon> ReplaceIconToEnemy(const Ref<BattleIcon>& icon, ENEMY_POP_TYPE pop_type);
    Ref<BattleIcon> ReplaceRandomToEnemy(BTL_ICON_KIND dst_kind, ENEMY_POP_TYPE pop_type);
    void ReplaceEffect(const Ref<BattleIcon>& icon, BTL_ICON_EFFECT effect);  // it stays of its kind
    void SetParent(const Ref<BattleIcon>& icon, BTL_ICON_KIND kind);
    void ReplaceIcon(const Ref<BattleIcon>& icon1, const Ref<BattleIcon>& icon2);

    // Grey ones are out of play.
    void SetIconListNeutral(bool flag, const IconList& list);
    void SetIconListNeutral(bool flag, const EnemyList& list);
    void SetAllIconNeutral(bool flag, const IconList* exclude_list = nullptr);
    IconList GetNeutralIconList(bool flag) const;
    void SubStatusRequireTurn();

    // The search for the best trace of each kind, on worker threads. Results are null where there is none.
    bool m_IsAutoTraceSearching = false;
    int m_TraceCheckEnemyCount = 0;  // on the trace of attack panels
    std::optional<IconList> m_TraceCheckAttackList, m_TraceCheckEnergyList, m_TraceCheckRepairList,
        m_TraceCheckHerbList;
    void CheckAutoTraceSim(int target_kind);  // searches that kind at once; with -1 it only takes the board down
    void AsyncExecAutoTraceSim();
    void FindTraces();      // of all kinds, at once
    void CleanAutoTrace();  // drops results, also those to come

    void ClearList();  // the battle is over

  protected:
    void OnLateFrame() override;

  private:
    // Normalised kinds, or what else a cell holds.
    enum { kFree = -1, kBlocked = -2 };  // nothing; a panel that can't be traced
    using KindMap = std::array<std::array<int, BattleGridMap::kSize>, BattleGridMap::kSize>;

    void clearBoard();
    Ref<BattleIcon> newPanel(BTL_ICON_KIND kind, int row, int col, int above);
    void release(const Ref<BattleIcon>& icon);
    Ref<BattleIcon> supply(int col, BTL_ICON_KIND kind, int step);
    void settle();
    void listColumns();
    void updateRestNums();
    void setSupplyKind();
    bool supplyEmulate();
    static bool isTraceable(const KindMap& map);
    int deadMembers() const;  // of a tag battle
    IconList& kindList(BTL_ICON_KIND kind) { return m_KindIconLists.at(static_cast<std::size_t>(kind)); }
    int& count(BTL_ICON_KIND kind) { return m_IconNums[static_cast<std::size_t>(kind)]; }

    IconList listed(const Filter& filter) const;  // kind by kind
    static IconList panelsOf(const EnemyList& enemies);

    void beginPlan();  // of a change, on m_TempKindMap
    void plan(const BattleIcon& icon, int kind);
    void place(const Ref<BattleIcon>& icon, int row, int col);
    void changeKind(const Ref<BattleIcon>& icon, BTL_ICON_KIND from);  // brings the lists in line
    static void takeOff(BattleIcon& icon);
    void subSteelShell(const BattleIcon& icon);
    void setStatus(const Ref<BattleIcon>& icon, BTL_ICON_STATUS status, int require_turn, int dmg, bool isUpdateUI);
    void bringEnemy(const Ref<BattleIcon>& icon, ENEMY_POP_TYPE pop_type);

    void collectTraces();
    int traceSeed(int kind) const;
    void takeTrace(int kind, const AutoTrace& found);
    void takeAnyTrace();  // when the search has found nothing

    std::unique_ptr<BattleGridMap> m_Map;
    std::deque<BattleIcon> m_Panels;  // all that there are
    // Those off the board. They wait long before they are used again: a step may still refer to what it took off.
    std::deque<Ref<BattleIcon>> m_Spare;
    BTL_ICON_KIND m_ReqFlushIconNmlKind{};
    int m_FlushNum = 0, m_LeadSupplyNumOld = -1;
    std::array<int, BattleGridMap::kSize> m_SupplyNums{};  // of each column: so many go and come
    List<int> m_RestNums{0, 0, 0, 0};                      // now or after the flush, enemies among the attack panels

    // A bag of kinds that refills draw from, or a fixed order of them.
    Ptr<List<BTL_ICON_KIND>> m_SupplyKindList = Make<List<BTL_ICON_KIND>>();
    bool m_IsFixedSupplyKind = false;
    std::size_t m_FixedSupplyKindListSeq = 0;
    std::array<List<BTL_ICON_KIND>, BattleGridMap::kSize> m_ColSupplyKindList;  // of each column, from the lowest up

    KindMap m_KindMap{}, m_TempKindMap{};  // the board, and one that is only planned

    AutoTraceMap m_TraceMap;
    std::array<std::future<AutoTrace>, 4> m_TraceSearches;
};

}  // namespace zel
