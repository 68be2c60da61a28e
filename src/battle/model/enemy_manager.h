// The enemies of a battle: those on the board, and the big boss beside it.
#pragma once

#include "battle/model/lists.h"
#include "engine/object/component.h"

namespace zel {

enum class ENEMY_CONDITION : int;
enum class ENEMY_ID : int;
enum class ENEMY_TYPE : int;

class Enemy;
struct EnemyParam;

class EnemyManager : public Component {
    COMPONENT(EnemyManager, Component)

    EnemyList m_EmList;    // on the board, in the order of their appearance
    EnemyList m_BossList;  // the bosses of them
    Ptr<Enemy> m_BigBoss;
    // Who acts in this turn of the enemies: ordinary attacks, first and second extra actions, and those of the last
    // whose countdown has ended.
    EnemyList m_DoAtkNmlList, m_DoBossExt1List, m_DoBossExt2List, m_InvokeBossExt2List;
    int m_BossCountdownMin = 999;

    void SetUp() { ClearAll(); }
    void ClearAll();
    Ptr<Enemy> Create(const EnemyParam& param, bool is_init);
    Ptr<Enemy> Create();
    void Delete(const Ptr<Enemy>& em);
    Ptr<Enemy> CreateBigBoss(const EnemyParam& param, bool is_init);

    void AddTurnAll();
    void SubRestTurnAll();
    void SubBigBossCntDown();
    void RestoreEmAtkTurnAll();
    void RestoreEmSkillTurnAll();
    void MakeAtkEnemyList();
    void SubBossExt2CntDownAll();
    void SubStatusAbnormal();
    void SubStatusAbnormal(Enemy& em);
    void UpdateEmParamAll();
    void CheckEmSleepHealAll();

    bool IsExistBigBoss() const;
    bool IsExistEnemy() const { return !m_EmList.empty(); }
    bool IsExistEnemy(ENEMY_ID enemy_id, ENEMY_ID enemy_id_2 = {}) const;
    bool IsExistKeyBoss() const;
    bool IsExistKeyBoss(ENEMY_ID boss_id, ENEMY_ID boss_id_2 = {}) const;
    bool IsExistBoss(ENEMY_ID id, ENEMY_ID id_2 = {}) const { return GetBoss(id, id_2) != nullptr; }
    Ptr<Enemy> GetBoss(ENEMY_ID id, ENEMY_ID id_2 = {}) const;
    bool IsExistCountdownKeyBoss() const;
    bool IsExistCountdownBigBoss() const;
    bool IsExistRareEnemy() const;
    bool IsExistStatusEnemy(ENEMY_CONDITION condition) const;
    bool IsExistDeathParasiteEnemy() const { return !GetDeathParasiteEnemyList().empty(); }
    EnemyList GetDeathParasiteEnemyList() const;
    int GetEmNumWithoutBoss() const { return m_EmList.Count() - m_BossList.Count(); }
    EnemyList GetEmListWithoutBoss() const;
    EnemyList GetEmListWithType(ENEMY_TYPE type) const;
    EnemyList CreateEmListWithoutOwn(const Ptr<Enemy>& em) const;
};

}  // namespace zel
