// What the board and the agents ask of the computer, which is built above them.
#pragma once

#include "battle/model/lists.h"
#include "data/defs/enums/fighter.h"
#include "data/defs/enums/stage.h"
#include "engine/object/component.h"

namespace zel {

enum class ENEMY_ID : int;
enum class ENEMY_POP_TYPE : int;
enum class ENEMY_SKIN : int;

struct BattleTrapData;
struct EnemyParam;
struct PlayerParam;
struct QuestDifficultySet;
struct QuestStageData;

// The battle's computer, as far as others read it.
class BattleRules : public Component {
    COMPONENT(BattleRules, Component)

    int m_EmAppearRate = 0, m_MedicAppearRate = 0;  // chances in percent
    float m_EnergyAddNum = 0, m_RepairAddNum = 0;   // what a panel adds to the gauges
    List<BattleTrapData> m_StageTraps;
    List<STAGE_SP_ENV> m_StageSpEnvList;
    STAGE_TERRAIN m_StageTerrain{};
    int m_TerrainStep = 0;
    SP_ATTR m_StageSpAttr{};
    EnemyList m_EmNmlAtkList, m_EmPierceAtkList, m_EmNmlBossAtkList;  // who attacks, and how

    bool IsStageSpEnv1() const { return m_StageSpEnvList.Contains(STAGE_SP_ENV::SP_1); }
    bool IsStageSpEnv2() const { return m_StageSpEnvList.Contains(STAGE_SP_ENV::SP_2); }

    List<EnemyParam> m_EnemyParam;  // from which ordinary enemies are made

    virtual const QuestDifficultySet& Stage() const;                   // that is fought on
    virtual void SetQuestStageData(const Ptr<QuestStageData>& stage);  // of the coming battle

    // With what every attack of this battle is multiplied first.
    virtual float BaseAtkCalcMulRate() const { return 1; }
    virtual float ArmsAtkCalcMulRate() const { return 1; }

    // The record of the next ordinary enemy, and of a boss.
    virtual Ptr<EnemyParam> CheckGetNormalEnemy(ENEMY_POP_TYPE pop_type);
    virtual Ptr<EnemyParam> CreateBossEmParam(ENEMY_ID boss, ENEMY_ID sub_id, int lv, ENEMY_SKIN skin,
                                              ENEMY_ID status_id, int diff_lv) {
        return nullptr;
    }

    virtual void SetPlayerParam(const Ptr<PlayerParam>& pl_param) {}
    virtual List<LVUP_EVENT> StatusUpEvents() const { return {}; }  // that the last computation has brought
    virtual BTL_SKILL_ABLE IsAbleInvokeSkill(const Ptr<PlayerParam>& agent, int skill_idx) {
        return BTL_SKILL_ABLE::NO_ACTION;
    }
    virtual BTL_SKILL_ABLE IsAbleInvokeExSkill() { return BTL_SKILL_ABLE::GAUGE_SHORTAGE; }
};

}  // namespace zel
