// The battle's computer: it works out every step of a battle before anything is shown. Others write a request, call a
// step and read what came of it: from the panels' results, from the performer's record and from the lists here.
//
//   BattleComputer& computer = Computer();
//   computer.RequestFlush(traced);
//   computer.DoComputePl();
//   board.SetUpdateFlushFinalList(computer.m_FlushFinalList);
#pragma once

#include "battle/compute/damage.h"
#include "battle/model/board.h"
#include "battle/model/turn_manager.h"

namespace zel {

ENUM(REQ_FLUSH_OPTION, DEFAULT, MAX_NUM)

class BattleComputer : public BattleRules {
    COMPONENT(BattleComputer, BattleRules)

    Ptr<BattleSetting> m_BtlSetting;
    Ptr<PlayerParam> m_PlParam;  // the leading agent; the party is m_BtlSetting->m_MemberPlParams
    Ref<BattleIconManager> m_IconManager;
    Ref<EnemyManager> m_EmManager;
    Ref<BattleShow> m_Performer;
    BattlePerformParam& PfParam() const { return m_Performer->_PfParam; }

    void SetUp();           // for a new battle
    void SetUpContinue();   // for one that is taken up again
    void SetUpQuestSKip();  // for one that is only reckoned
    void SetPlayerParam(const Ptr<PlayerParam>& pl_param) override { m_PlParam = pl_param; }

    // ---- Flushes ----------------------------------------------------------------------------------------------------
    // Tag battles are computed by the same calls: everyone who can takes part.

    REQ_FLUSH_OPTION m_ReqFlushOption{};
    IconList m_ReqFlushComboList;                       // what the step works on
    Ptr<IconList> m_FlushFinalList = Make<IconList>();  // the panels that leave the board after it
    void RequestFlush(const IconList& req_list);        // begins a step
    void RequestFlushFinal(const IconList& list) { m_FlushFinalList = Make<IconList>(list); }

    void DoComputePl();          // the trace
    void DoComputeTraceAfter();  // what follows from it once it was shown
    void DoComputePursue();
    void DoComputeSkillPursue();
    void DoComputeReflection(const Ptr<PlayerParam>& agent);
    void DoComputeReflectionRoom();
    void DoComputeAutoTrace();  // requests the best trace that the board has found, or nothing

    // Enemies that wait for an answer: pursuits of the last trace, answers to the last attack (by member, in the order
    // in which they were provoked).
    List<BattlePursueParam> m_TargetByPursueList, m_TargetBySkillPursueList;
    List<std::pair<int, IconList>> m_TargetByReflectionList;
    IconList m_TargetByRoomList;
    IconList GetTargetByPursueIconList() const { return livingTargets(m_TargetByPursueList); }
    IconList GetTargetBySkillPursueIconList() const { return livingTargets(m_TargetBySkillPursueList); }
    void AddTargetByReflectionList(const PlayerParam& agent, const Ref<BattleIcon>& icon);
    void ResetReflection() { m_TargetByReflectionList.clear(), m_TargetByRoomList.clear(); }

    // Of the last flush.
    int m_FlushGunCnt = 0, m_FlushEnergyCnt = 0, m_FlushRepairCnt = 0, m_FlushHerbCnt = 0, m_FlushSerumCnt = 0,
        m_GetBreadCnt = 0, m_GetCakeCnt = 0;
    bool m_IsWastedShot = false;  // guns were traced without an enemy
    EnemyList m_HitEmList;        // in the order of the hits
    Ptr<Enemy> GetLastHitEnemy() const { return m_HitEmList.back(); }

    // ---- Damage and rewards -----------------------------------------------------------------------------------------

    float m_FinalBaseAtkRate = 1, m_FinalAddBaseAtkRate = 0, m_FinalArmsAtkRate = 1, m_FinalAddBigBossTypeAtkRate = 0;
    int calcFinalTotalPlAttack(const PlayerParam& agent, int atk, const BattleAttackOption& option, const Enemy& em,
                               BattleIconComputeResult& result) const;
    // What the enemy lets through; its shield takes a share.
    int calcDamageCut(const PlayerParam& agent, int dmg, Enemy& em, BattleIconComputeResult& result, bool is_skill,
                      bool is_normal, bool valid_tank);
    bool CheckDmgInvalid(const Enemy& boss, int flush_gun, bool is_skill) const;
    bool CheckDmgHalf(const Enemy& boss) const;
    float CalcDmgCut(const PlayerParam& agent, const Enemy& boss, bool is_skill, bool is_normal) const;
    int CalcDmgCutFixed(const PlayerParam& agent, const Enemy& boss, bool is_skill, bool is_normal) const;  // -1: none
    float CalcPanelBonusRate(BTL_ICON_KIND kind) const;
    float BaseAtkCalcMulRate() const override;
    float ArmsAtkCalcMulRate() const override;

    int m_TotalAddPanelScore = 0, m_TotalAddExp = 0, m_TotalAddScore = 0, m_TotalAddGold = 0;
    void EnemyGetResult(Enemy& em, BattleIconComputeResult& result);  // books a kill
    void setComputePlResult();                                        // and the step's totals
    void CalcFinalScoreGold(bool is_skip);

    // ---- Growth during the battle -----------------------------------------------------------------------------------

    int m_AddUgCnt = 0, m_AddSkillUpCnt = 0, m_AddSkillUpCntAfter = 0;
    bool m_IsSkillGetAndUpCntStop = false;
    void CheckChangeStatus();       // counts what is due, and sees whether the quest is won
    void CheckChangeStatusAfter();  // once more, after what followed
    List<LVUP_EVENT> StatusUpEvents() const override;
    bool IsUpgradeCntStop() const { return false; }
    void addUgLevel(PlayerParam& agent);
    void addSkillUpLevel();

    // ---- Turns ------------------------------------------------------------------------------------------------------

    bool IsPlayerDie() const;     // nobody on the field lives
    bool IsPlayerTurnOK() const;  // somebody can act
    bool IsQuestClear() const;
    void CheckStatusActual();  // counts the leading agent's troubles
    void DoComputePlTurnSkipped();
    void DoComputePlTurnEnd();
    void DoComputeEmTurnEnd();
    void DoComputePlContinue();
    bool CheckDivineBressing();  // these tell whether anything came of it
    bool CheckShieldBreakRegenerate();
    bool CheckShieldFukugen();
    bool CheckRepairShieldRegenerate();
    IconList m_TargetByContinuousDmgList;  // enemies whom statuses hurt at the end of the turn
    bool m_IsTargetByContinuousBigBossDmg = false;
    bool m_IsAgentChangeTurnEnd = false;

    // ---- Enemies ----------------------------------------------------------------------------------------------------

    List<EnemyParam> m_EnemyParam;  // from which ordinary enemies are made
    bool m_MimicAppear = false;     // one a battle
    void initEnemy(bool is_initial);
    void initMakeEmSetTable();
    void initMakeSpEmSetTable();
    void CheckAndSetEnemy(const IconList& panels, ENEMY_POP_TYPE pop_type);
    void CheckSupplyIconAffects(const IconList& list);  // some new panels are special
    Ptr<EnemyParam> CheckGetNormalEnemy(ENEMY_POP_TYPE pop_type) override;
    Ptr<EnemyParam> CreateBossEmParam(ENEMY_ID boss, ENEMY_ID sub_id, int lv, ENEMY_SKIN skin, ENEMY_ID status_id,
                                      int diff_lv) override;
    bool CheckApperKeySpEm() const;
    void CheckRestoreKeySpEm();  // key bosses on the board may come again
    void CheckEnemyState();      // forms that follow the turn

    void DoComputeEmAtk();  // everyone whose attack is due
    bool IsAbleActBossExt1(const Ptr<Enemy>& boss);
    void DoComputeBossExt1(const Ptr<Enemy>& boss);
    void DoComputeBossExt2();  // those whose countdown has ended
    bool IsAbleEmAutoHeal() const;
    void DoComputeEmAutoHeal();
    Ptr<Enemy> m_ComputeBossExt1;  // whose extra action it is
    bool m_IsAbleComputeBossExt1 = false, m_IsBossExt1ComputeCorrect = false;

    // ---- Skills -----------------------------------------------------------------------------------------------------

    SKILL_ID m_InvokedPlSkillID{};
    int m_InvokeSkillTargetFrame = 0;
    bool m_IsSkillAfterTurnSkip = false;  // the skill costs the next turn
    BTL_SKILL_ABLE IsAbleInvokeSkill(const Ptr<PlayerParam>& agent, int skill_idx) override;
    BTL_SKILL_ABLE IsAbleInvokeExSkill() override;
    SKILL_ID InvokePlSkill(int skill_idx, int sub_idx);
    SKILL_ID InvokePlSkill(const Ptr<PlayerParam>& agent, SKILL_ID id);
    SKILL_ID InvokePlExSkill();
    void DoComputePlSkill(int frame);

  private:
    static IconList livingTargets(const List<BattlePursueParam>& list);
};

// Of the running battle.
inline BattleComputer& Computer() { return static_cast<BattleComputer&>(*Sys::Battle()->m_Computer); }

}  // namespace zel
