// The battle's computer: it works out every step of a battle before anything is shown. Others write a request, call a
// step and read what came of it: from the panels' results, from the performer's record and from the lists here.
//
//   BattleComputer& computer = Computer();
//   computer.RequestFlush(traced);
//   computer.DoComputePl();
//   if (!computer.m_FlushFinalList->empty()) board.SetUpdateFlushFinalList(computer.m_FlushFinalList);
#pragma once

#include "battle/agent/battle_setup.h"
#include "battle/compute/damage.h"
#include "battle/compute/treads.h"
#include "battle/model/director.h"
#include "battle/model/rules.h"
#include "battle/records/step_results.h"

namespace zel {

enum class AGENT_TYPE : int;
enum class BTL_ICON_KIND : int;
enum class BTL_PL_STATUS : int;
enum class BTL_SKILL_ABLE : int;
enum class ENEMY_ID : int;
enum class ENEMY_POP_TYPE : int;
enum class ENEMY_SKIN : int;
enum class LVUP_EVENT : int;
enum class SKILL_ID : int;
enum class STAGE_TRAP : int;

class BattleIconManager;
class Enemy;
class EnemyManager;
struct BattleAttackOption;
struct BattleIconComputeResult;
struct BattlePursueParam;
struct BattleSetting;
struct EnemyParam;

ENUM(REQ_FLUSH_OPTION, DEFAULT, BOSS_COUNTDOWN_END = 8)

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
    void SetQuestStageData(const Ptr<QuestStageData>& stage) override;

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

    // With what living agents add. Great shadows may jam all repairs.
    float EnergyOfPanel() const;
    float RepairRate() const;

    Treads m_Treads;  // the ground and the panels that answer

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
    bool m_IsWastedShot = false;  // guns that nobody felt
    bool m_heal_poison = false;   // herbs have cured poison
    EnemyList m_HitEmList;        // in the order of the hits

    // An agent who strikes, and how hard.
    struct Blow {
        Ptr<PlayerParam> pl;
        TraceAttackRates rates;
        float kill_rate = 0;  // of whoever survives it, besides what the agent's traces have
    };
    // Who has shot with the last trace, and at whom. The great shadow is struck later, with the shells in it; what
    // shots cost or bring is settled once for both.
    List<Blow> m_ShotsAtEnemies, m_ShotsAtBigBoss;
    bool HasShot() const { return !m_ShotsAtEnemies.empty() || !m_ShotsAtBigBoss.empty(); }
    bool HasShot(const PlayerParam& pl) const;

    // ---- Damage and rewards -----------------------------------------------------------------------------------------

    // With what the next blows multiply the agents' own attack and their guns.
    float m_FinalBaseAtkRate = 1, m_FinalAddBaseAtkRate = 0, m_FinalArmsAtkRate = 1;
    int calcFinalTotalPlAttack(const PlayerParam& agent, int atk, const BattleAttackOption& option, const Enemy& em,
                               BattleIconComputeResult& result) const;
    // What the enemy lets through; its shield takes a share.
    int calcDamageCut(const PlayerParam& agent, int dmg, Enemy& em, BattleIconComputeResult& result, bool is_skill,
                      bool is_normal, bool valid_tank) const;
    bool CheckDmgInvalid(const Enemy& boss, int flush_gun, bool is_skill) const;
    bool CheckDmgHalf(const Enemy& boss) const;
    float CalcDmgCut(const PlayerParam& agent, const Enemy& boss, bool is_skill, bool is_normal) const;
    int CalcDmgCutFixed(const PlayerParam& agent, const Enemy& boss, bool is_skill, bool is_normal) const;  // -1: none
    float BaseAtkCalcMulRate() const override;
    float ArmsAtkCalcMulRate() const override;

    int m_TotalAddPanelScore = 0, m_TotalAddExp = 0, m_TotalAddScore = 0, m_TotalAddGold = 0;
    void EnemyGetResult(const Enemy& em, BattleIconComputeResult& result);  // books a kill
    void setComputePlResult();                                              // and the step's totals
    void CalcFinalScoreGold(bool is_skip);

    // ---- Growth during the battle -----------------------------------------------------------------------------------

    int m_AddUgCnt = 0, m_AddSkillUpCnt = 0, m_AddSkillUpCntAfter = 0;
    bool m_IsSkillGetAndUpCntStop = false;
    void CheckChangeStatus();       // counts what is due, and sees whether the quest is won
    void CheckChangeStatusAfter();  // once more, after what followed
    List<LVUP_EVENT> StatusUpEvents() const override;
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
    IconList m_TargetByContinuousDmgList;  // enemies whom statuses hurt at the end of the turn
    bool m_IsTargetByContinuousBigBossDmg = false;
    bool m_IsAgentChangeTurnEnd = false;
    bool m_IsTurnEnding = false;  // what is set now is counted down in a moment

    // ---- Enemies ----------------------------------------------------------------------------------------------------

    bool m_MimicAppear = false;  // one a battle
    void initEnemy(bool is_initial);
    void initMakeEmSetTable();
    void initMakeSpEmSetTable();
    void CheckAndSetEnemy(const IconList& panels, ENEMY_POP_TYPE pop_type);
    void CheckSupplyIconAffects(const IconList& list);  // some new panels are special
    Ptr<EnemyParam> CheckGetNormalEnemy(ENEMY_POP_TYPE pop_type) override;
    Ptr<EnemyParam> CreateBossEmParam(ENEMY_ID boss, ENEMY_ID sub_id, int lv, ENEMY_SKIN skin, ENEMY_ID status_id,
                                      int diff_lv) override;
    bool CheckApperKeySpEm() const;
    void CheckEnemyState();  // forms that follow the turn

    void DoComputeEmAtk();     // everyone whose attack is due, on the leading agent
    void DoComputeEmAtkTag();  // … on the party
    bool IsAbleActBossExt1(const Ptr<Enemy>& boss);
    void DoComputeBossExt1(const Ptr<Enemy>& boss);
    void DoComputeBossExt2();                // those whose countdown has ended
    void DoComputeParasiteTransformEnemy();  // what fell lives on without its host
    bool IsAbleEmAutoHeal() const;
    void DoComputeEmAutoHeal();
    Ptr<Enemy> m_ComputeBossExt1;  // whose extra action it is
    bool m_IsAbleComputeBossExt1 = false, m_IsBossExt1ComputeCorrect = false;

    // ---- The stage --------------------------------------------------------------------------------------------------

    bool HasTrap(STAGE_TRAP trap) const;
    void SetFloorTrap();
    void LayTraps();                           // when a battle begins, once its board lies
    void HearTraps();                          // of a battle that goes on
    void RenewTraps();                         // when a turn ends
    void SupplyTraps(const IconList& panels);  // some of the refill
    bool IsShuffleDue() const;
    bool IsEnemyCallDue() const;
    void CallEnemies();
    void SetTerrain();  // what it does to the agents of a new battle

    // ---- Skills -----------------------------------------------------------------------------------------------------

    SKILL_ID m_InvokedPlSkillID{};
    bool m_IsFollowUp = false;                                     // of a great skill
    int m_InvokeSkillTargetFrame = -1;                             // whom the player has chosen
    std::array<int, 3> m_ChosenLevels{3, 3, 3};                    // and which levels
    static std::array<int, 3> LevelsOf(const PlayerParam& agent);  // as they are, of skills that let them choose
    bool m_IsSkillAfterTurnSkip = false;                           // the skill costs the next turn
    bool m_IsPlSkillBlockCheckFailed = false;                      // its change would have left a board without a trace
    BTL_SKILL_ABLE IsAbleInvokeSkill(const Ptr<PlayerParam>& agent, int skill_idx) override;
    BTL_SKILL_ABLE IsAbleInvokeSkill(const Ptr<PlayerParam>& agent, SKILL_ID skill_id) const;  // of a sub skill
    BTL_SKILL_ABLE IsAbleInvokeExSkill() override;
    SKILL_ID InvokePlSkill(int skill_idx, int sub_skill_idx);
    void InvokePlSkill(const Ptr<PlayerParam>& agent, SKILL_ID id);
    SKILL_ID InvokePlExSkill();
    SKILL_ID InvokePlExSkillSubEffect();  // NONE: it has none
    void DoComputePlSkill(int frame);

  protected:
    // What each skill does is told above this folder, in battle/skill.
    virtual bool isAbleInvokeSkill(const PlayerParam& pl, SKILL_ID id) const { return true; }
    virtual bool isAbleInvokeSkill2(const PlayerParam& pl, SKILL_ID id) const { return true; }
    virtual void changeBoard(PlayerParam& user, SKILL_ID id) {}  // at once
    virtual void ExecPlSkill(const Ptr<PlayerParam>& agent, SKILL_ID id) {}
    BTL_SKILL_ABLE ableOf(const PlayerParam& pl, SKILL_ID id) const;
    SKILL_ID currentExSkill() const;

    bool isDue(int every) const;  // the turn that ends
    void layTanks();
    static IconList livingTargets(const List<BattlePursueParam>& list);
    void bind();
    int livingMembers() const;
    const List<Ptr<PlayerParam>>& members() const;
    static bool isAlive(const PlayerParam& member);
    template <class Do>
    void forLiving(const Do& act) const {
        for (const Ptr<PlayerParam>& member : members())
            if (isAlive(*member)) act(*member);
    }

    bool restoreArmour(bool (PlayerParam::*is_able)() const, bool PlayerParam::*used,
                       BattlePerformParam::TagFlags BattlePerformParam::*shown);
    void beginTotals();
    Ptr<PlayerParam> targetPlParamFlushIcon(BTL_ICON_KIND kind) const;
    Ptr<PlayerParam> firstAble() const;
    Ptr<Enemy> snatcher() const;
    void snatch(Enemy& boss, BTL_ICON_KIND kind);
    void procComputeBlueSpoil();
    void takePanels(BTL_ICON_KIND kind, float rate, bool by_skill);
    void flushRequested(float rate);
    void flushSupply(const Ref<BattleIcon>& icon, float rate, bool by_skill, bool is_last);
    void treadStatus(BattleIcon& icon);
    void checkGetBread(BattleIcon& icon, bool is_last);
    void rewardLimitCombo(BTL_ICON_KIND kind);
    void leaveComboShell();
    void addPanelReward(int exp, int score);
    int addTotalExpWithBonusRate(int exp, AGENT_TYPE type);

    void takePresents(const BattleIcon& icon);
    void chargeAgents(BTL_ICON_KIND kind, bool by_trace);
    void procComputeOneCharge(PlayerParam& pl, int num);  // its skills rest less
    void recoveryDieTarget();
    void rise(PlayerParam& pl);  // after it fell; whoever raises it gives it health

    static Blow blowOf(const BattlePursueParam& pursuit);
    void flushAttack();
    bool misses(const PlayerParam& pl, const Enemy& em) const;
    void strike(const Ref<BattleIcon>& icon, const List<Blow>& blows, const BattleAttackOption& option, bool is_skill);
    void attackOnce(const Blow& blow, const Ref<BattleIcon>& icon, const BattleAttackOption& option, bool is_skill,
                    int count, int number);
    void encourageBy(PlayerParam& killer);
    void feedOn(PlayerParam& pl, int dealt);
    void absorb(PlayerParam& pl, int hp);  // and tells it with the blow
    void pursue(List<BattlePursueParam>& list);
    void answer(const Ptr<PlayerParam>& agent);
    void dropFrom(const Enemy& em, BattleIconComputeResult& result);
    bool isSkillUpDue() const;

    // Harm to agents. What barriers and armour don't take is given back; `hurt` goes past them.
    static void mark(BattlePerformParam::TagFlags& flags, const PlayerParam& pl);
    int calcPlayerDmgWithBarrierTag(PlayerParam& pl, BattleIconComputeResult& result, int dmg);
    int calcPlayerDmgWithDURTag(PlayerParam& pl, BattleIconComputeResult& result, int dmg);
    void loseHP(PlayerParam& pl, int dmg);   // with its last stand
    bool loseDUR(PlayerParam& pl, int dmg);  // true when the armour breaks
    TargetDmg hurt(PlayerParam& pl, int dmg);
    TargetDmg hurtThroughArmour(PlayerParam& pl, int dmg, bool armour = true);  // and through barriers
    void autoRecover();
    void regenerate();
    void continuousDamage(const Ptr<Enemy>& enemy);

    float CheckEnemyAtkUp(const Enemy& boss) const;
    float colourRate(const EnemyParam& em, const PlayerParam& pl) const;  // with which it hits harder or less hard
    int enemyAttack(const Enemy& em, PlayerParam& pl, bool pierce, int targets) const;
    bool enemyMisses(const Enemy& em, const PlayerParam& pl) const;
    struct Onslaught;
    void attackLeader(Onslaught& all, const Ptr<Enemy>& enemy, bool pierce);
    void afterAttack(const Ptr<Enemy>& em, PlayerParam& pl);
    Ptr<PlayerParam> targetPlParamEmAttack() const;

    Ptr<EnemyParam> nextKeyBoss();
    Ptr<EnemyParam> rareEnemy();

    // One bad status on one agent, for so many turns; a rate below 0 is the stage's.
    // `anew`: also whoever has it.
    void afflict(PlayerParam& pl, BTL_PL_STATUS ill, int rate, int turn, bool boss_exec, bool anew = false);
    // Attack and defence go down together. Their new rates are the usual ones when they are 0.
    void weaken(PlayerParam& pl, int rate, int turn, bool boss_exec, float atk_rate = 0, float def_rate = 0);
    void summon(int tries, ENEMY_POP_TYPE pop_type);
    int autoHealOf(const Enemy& em) const;

    bool m_FixedArmsWeak = false;
    List<std::pair<int, int>> m_ReflectedDmg;  // by member, to be taken after the trace
};

// Of the running battle.
BattleComputer& Computer();

}  // namespace zel
