// What a battle knows of its stage: its enemies, bosses and panels, its ground and its traps.
#pragma once

#include "engine/record/codec.h"

namespace zel {

enum class AGENT_TYPE : int;
enum class BTL_PL_STATUS : int;
enum class ENEMY_ID : int;
enum class STAGE_SP_ENV : int;
enum class STAGE_TERRAIN : int;
enum class STAGE_TRAP : int;

struct Boss_Set_TblRow;
struct Quest_DiffSet_MainRow;

struct BattleTrapData {
    RECORD(BattleTrapData)
    STAGE_TRAP StageTrap{};
    int TrapType = 0;  // its variant; grass gives this bad status
    int TrapObjectCount = 0, TrapSuccessRate = 0, TurnNum = 0;

    BTL_PL_STATUS TrapGrassBadStatus() const { return static_cast<BTL_PL_STATUS>(TrapType); }
};

// Made from the tables of a stage, or written out in the battle's parameters for battles without one. Numbers are
// called like the columns that they come from.
struct QuestDifficultySet {
    RECORD(QuestDifficultySet)
    float BtlResultScoreGoldMulRate = 1;
    bool AbleContinue = false;
    AGENT_TYPE Em_Type{};

    // Enemies: levels and rates in percent, "Ex" and "Very" for the harder modes.
    int Em_Row_Lv = 0, Ex_Em_Row_Lv = 0, Em_Row_Appear_Rate = 0, Em_Mid_Lv = 0, Ex_Em_Mid_Lv = 0,
        Em_Mid_Appear_Rate = 0, Em_High_Lv = 0, Ex_Em_High_Lv = 0, Em_High_Appear_Rate = 0, Em_High_Type = 0,
        Medic_lv = 0, Ex_Medic_lv = 0, Medic_Appear_Rate = 0;
    float RareEnemy_Appear_Rate = 0;
    int Mimic_lv = 0, Ex_Mimic_lv = 0, Mimic_Appear_Rate = 0, Protecter_Appear_Rate = 0, Ninja_Appear_Rate = 0,
        Immunity_Appear_Rate = 0, Stolen_Appear_Rate = 0, Rim_Appear_Rate = 0, Dem_Appear_Rate = 0, Sem_Appear_Rate = 0,
        Rat_Appear_Rate = 0, Plant_Appear_Rate = 0, Suphic_Appear_Rate = 0, Raphic_Appear_Rate = 0,
        Dephic_Appear_Rate = 0, Propeller_Appear_Rate = 0, GunTypeBarrie_Mul_Rate = 0, Diff_Lv = 0, Ex_Diff_Lv = 0,
        Very_Diff_Lv = 0;
    float IncompatibleBaseAtkCalcMulRate = 0, IncompatibleArmsAtkCalcMulRate = 0;

    // The ground.
    STAGE_TERRAIN StageTerrain{};
    int TerrainStep = 0;
    List<STAGE_SP_ENV> StageSpEnvList;
    float SpAttrRate = 0.2f;
    List<BattleTrapData> StageTraps;

    // Panels, turns and tanks.
    int Half_Panel_Apper_Rate = 0, Useless_Panel_Apper_Rate = 0, Peat_Panel_Apper_Rate = 0,
        Atpoison_Panel_Apper_Rate = 0, Repair_Bomb_Apper_Rate = 0, Shuffle_Turn_Num = 0, Enemy_Call_Turn_Num = 0,
        Enemy_Call_Change_Num = 0, Tank_Pop_Type = 0, Tank_Enemy_Count = 0, Tank_Active_Turn = 0, Tank_Call_Count = 0,
        Tank_Call_Turn = 0, Ex_Tank_Pop_Type = 0, Ex_Tank_Enemy_Count = 0, Ex_Tank_Active_Turn = 0,
        Ex_Tank_Call_Count = 0, Ex_Tank_Call_Turn = 0, ZeroStomachPlSubHP = 0, GetBreadByHerbRate = 0,
        GetBreadByHerbCBRate = 0;
    bool ValidBonusSkill = false;
    int AtkPanelApperRate = 0, EnemyAppearRate = 0;

    // Bosses.
    int Boss_Lv = 0, Ex_Boss_Lv = 0, Boss_Shield_Ratio = 0, BossScreamerChangePanelNum = 0,
        BossFlameStatusRequireTurn = 0, BossFlameChangePanelNum = 0, BossFreezeStatusRequireTurn = 0,
        BossFreezeChangePanelNum = 0, BossAcidStatusRequireTurn = 0, BossAcidPanelSetFixDmg = 0,
        BossAcidChangePanelNum = 0, BossAtomChangePanelNum = 0, BossLoverChangePanelNum = 0,
        BossSludgeStatusRequireTurn = 0, BossSludgeChangePanelNum = 0, BossPoisonEffSuccessRate = 0,
        BossPoisonSetDmg = 0, BossElectricEffSuccessRate = 0, BossConfuseEffSuccessRate = 0,
        BossDarknessEffSuccessRate = 0, BossDullEffSuccessRate = 0, BossSilentEffSuccessRate = 0, BossCountdown = 0,
        Main_Boss_Lv = 0, Ex_Main_Boss_Lv = 0, Very_Main_Boss_Lv = 0, Very_Add_EmLv = 0, Sub_Boss_Count = 0;
    // Which tables the enemies' values come from; empty for the usual ones.
    std::string Enemy_StatusKey, BigBoss_StatusKey, Ex_Enemy_StatusKey, Ex_BigBoss_StatusKey;
    bool IsAllBoss = false;  // any of the endless tower's
    List<ENEMY_ID> KeySpEmSetList, ExKeySpEmSetList, AnoSpEmSetList;
    ENEMY_ID ParasiteEm{}, ExParasiteEm{}, VeryParasiteEm{};
    List<BattleTrapData> TTBossTrapList;  // of each key boss

    int EnDropLimitType = 0, BaseScore = 0, BaseGold = 0;

    QuestDifficultySet() = default;
    QuestDifficultySet(const Quest_DiffSet_MainRow& stage, const Boss_Set_TblRow* bosses);

    int TankActiveTurn(bool is_ex_mode) const {
        return is_ex_mode && Ex_Tank_Enemy_Count > 0 ? Ex_Tank_Active_Turn : Tank_Active_Turn;
    }
};

}  // namespace zel
