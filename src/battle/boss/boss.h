// The computer's part for the big boss, which stands above the board: who calls it, how it takes what the agents do to
// it, and what it does to them. Only shells reach it from the board, each through the agents of its colours.
//
//   BattleBossComputer& computer = BossComputer();
//   if (computer.CheckBigBossPlAttack()) computer.DoComputeBigBossPl();     // the line held shells
//   computer.DocomputBigBossSkill();                                        // its rows are in skills.cpp
//
// What comes of it for the boss itself stands in the performer's record: _BigBossResult, and _BigBossHits for the
// agents that it has struck.
#pragma once

#include "battle/compute/computer.h"
#include "battle/model/enemy_manager.h"
#include "engine/object/component.h"

namespace zel {

enum class BTL_MAP_STATUS : int;
enum class ENEMY_ID : int;
enum class ENEMY_SKIN : int;

class Enemy;
struct BattleAttackOption;
struct BattleIconComputeResult;
struct BossSkillWords;
struct EnemyParam;
struct EntityBigBossBattleLog;
struct PlayerParam;

class BattleBossComputer : public BattleComputer {
    COMPONENT(BattleBossComputer, BattleComputer)

    // ---- Coming and going -------------------------------------------------------------------------------------------

    std::pair<ENEMY_ID, int> NextBigBoss() const;  // … of the stage, and its level
    // It comes. A raid is taken up as others have left it.
    Ptr<Enemy> CreateBigBoss();
    void RestoreBigBoss(const EnemyParam& saved);  // of a battle that is taken up again
    void DoComputeBigBossEnd();                    // its countdown is over: it leaves, and nobody may continue
    Ptr<EnemyParam> CreateBossEmParam(ENEMY_ID boss, ENEMY_ID sub_id, int lv, ENEMY_SKIN skin, ENEMY_ID status_id,
                                      int diff_lv) override;

    // ---- What changes with its wounds -------------------------------------------------------------------------------

    // These tell whether there is something to show.
    bool CheckBigBossStateChange();  // calm, angry, broken, and calm again
    void CheckGuards();
    bool CheckBigBossSpStateChange();  // the special states, by the hit points that are left
    bool CheckBigBossBarrierChange();  // at the start: the first of its barriers
    bool CheckBigBossShieldCharge();   // … and its shield

    // ---- The agents strike ------------------------------------------------------------------------------------------

    bool CheckBigBossPlAttack() const { return !m_ShotsAtBigBoss.empty(); }
    bool CheckBigBossPlPursue();  // the line has no shells, but panels that strike by themselves
    void DoComputeBigBossPl();
    bool HasBigBossPursuit() const { return !m_TargetBySkillBigBossPursueList.empty(); }
    void DoComputeBigBossPlPursue();
    bool HasBigBossReflection() const { return !m_TargetByBigBossReflectionList.empty(); }
    void DoComputeBigBossPlReflection();
    bool m_IsBigBossCounter = false;  // it answers the last blow
    void DoComputeBigBossEnemyReflect();

    // What reaches it, by whatever way. Tells what is left of the damage.
    int HurtBigBoss(int dmg, BattleIconComputeResult& result);
    // No agent deals more than this in one blow.
    int CapBigBossDamage(const PlayerParam& pl, int dmg, const Enemy& boss) const;
    void BurstBigBoss();  // all agents together

    // ---- It strikes -------------------------------------------------------------------------------------------------

    void DoComputeEmAtkBigBoss();
    void DoComputeEmAtkSubBigBoss();  // what its attack leaves
    void DocomputBigBossSkill();
    void DocomputBigBossSkillSecond();
    void DoComputeBigBossContinuousDmg();  // statuses hurt it when a turn ends

    // Its orders to the enemies on the board, when a turn ends.
    void DoComputeEnemySupportAttack(float hp_rate);
    void DoComputeEnemyOrderSupport();
    void DoComputeEnemyOrderBackup();
    void DoComputeUselessReplace();  // … and what it keeps doing to the board
    void DoComputeElectricFloorReplace();

    // ---- Raids: others fight the same boss --------------------------------------------------------------------------

    bool IsRaid() const;
    bool IsBigBossStartContinue() { return std::exchange(m_IsRaidResumed, false); }
    bool IsBigBossTimeout() const;
    bool IsBigBossCheckAttack();  // there is damage to report; it counts as reported then
    bool IsBigBossHalfwayUpdate() const;
    void DoComputerBigBossRescue(const List<EntityBigBossBattleLog>& logs);  // what others have done

  protected:
    friend struct BossSkillWords;

    Enemy& boss() const { return *m_EmManager->m_BigBoss; }
    void shoot(const List<Blow>& shots, const BattleAttackOption& option);
    // Harm to one agent; each makes an entry of _BigBossHits.
    template <class Harm>
    void hit(PlayerParam& pl, const Harm& harm);
    void procComputeBigBossSkillDamage(PlayerParam& pl, float atk_rate, int living);
    void procComputeBigBossFixHpRateDamage(PlayerParam& pl, float hp_rate);
    // Wherever nothing lies yet. The panels on them go to `over`.
    bool LayCells(BTL_MAP_STATUS status, int num, int turn, const Ptr<IconList>& over = {});
    void Grow(bool attack);  // or its defence, step by step
    void beginBossSkill();

    List<Blow> m_TargetBySkillBigBossPursueList, m_TargetByBigBossReflectionList;
    bool m_IsRaidResumed = false;
};

// Of the running battle.
inline BattleBossComputer& BossComputer() { return static_cast<BattleBossComputer&>(Computer()); }

}  // namespace zel
