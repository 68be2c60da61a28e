/*
 * Builds the difficulty of a stage from its table row and, if given, its row of bosses. Numbers of
 * matching name and type are copied first, through byte offsets that NumbersOfStages works out
 * once. The constructor then sets what needs another type, a default or some decoding; these steps
 * come after the copy because some of them read or replace copied values. The bosses come last,
 * with an early return if there is no row and another if its first key boss is "none".
 */
#include "data/defs/difficulty_set.h"

#include <cctype>
#include <cstring>

#include "data/defs/battle_def.h"
#include "data/defs/enemy_def.h"
#include "data/defs/enemy_id.h"
#include "data/defs/enums/agent.h"
#include "data/defs/enums/stage.h"
#include "data/defs/tables/quests.h"
#include "engine/record/fields.h"

namespace zel {

FIELDS(BattleTrapData, StageTrap, TrapType, TrapObjectCount, TrapSuccessRate, TurnNum)
FIELDS(QuestDifficultySet, BtlResultScoreGoldMulRate, AbleContinue, Em_Type, Em_Row_Lv, Ex_Em_Row_Lv,
       Em_Row_Appear_Rate, Em_Mid_Lv, Ex_Em_Mid_Lv, Em_Mid_Appear_Rate, Em_High_Lv, Ex_Em_High_Lv, Em_High_Appear_Rate,
       Em_High_Type, Medic_lv, Ex_Medic_lv, Medic_Appear_Rate, RareEnemy_Appear_Rate, Mimic_lv, Ex_Mimic_lv,
       Mimic_Appear_Rate, Protecter_Appear_Rate, Ninja_Appear_Rate, Immunity_Appear_Rate, Stolen_Appear_Rate,
       Rim_Appear_Rate, Dem_Appear_Rate, Sem_Appear_Rate, Rat_Appear_Rate, Plant_Appear_Rate, Suphic_Appear_Rate,
       Raphic_Appear_Rate, Dephic_Appear_Rate, Propeller_Appear_Rate, GunTypeBarrie_Mul_Rate, Diff_Lv, Ex_Diff_Lv,
       Very_Diff_Lv, IncompatibleBaseAtkCalcMulRate, IncompatibleArmsAtkCalcMulRate, StageTerrain, TerrainStep,
       StageSpEnvList, SpAttrRate, StageTraps, Half_Panel_Apper_Rate, Useless_Panel_Apper_Rate, Peat_Panel_Apper_Rate,
       Atpoison_Panel_Apper_Rate, Repair_Bomb_Apper_Rate, Shuffle_Turn_Num, Enemy_Call_Turn_Num, Enemy_Call_Change_Num,
       Tank_Pop_Type, Tank_Enemy_Count, Tank_Active_Turn, Tank_Call_Count, Tank_Call_Turn, Ex_Tank_Pop_Type,
       Ex_Tank_Enemy_Count, Ex_Tank_Active_Turn, Ex_Tank_Call_Count, Ex_Tank_Call_Turn, ZeroStomachPlSubHP,
       GetBreadByHerbRate, GetBreadByHerbCBRate, ValidBonusSkill, AtkPanelApperRate, EnemyAppearRate, Boss_Lv,
       Ex_Boss_Lv, Boss_Shield_Ratio, BossScreamerChangePanelNum, BossFlameStatusRequireTurn, BossFlameChangePanelNum,
       BossFreezeStatusRequireTurn, BossFreezeChangePanelNum, BossAcidStatusRequireTurn, BossAcidPanelSetFixDmg,
       BossAcidChangePanelNum, BossAtomChangePanelNum, BossLoverChangePanelNum, BossSludgeStatusRequireTurn,
       BossSludgeChangePanelNum, BossPoisonEffSuccessRate, BossPoisonSetDmg, BossElectricEffSuccessRate,
       BossConfuseEffSuccessRate, BossDarknessEffSuccessRate, BossDullEffSuccessRate, BossSilentEffSuccessRate,
       BossCountdown, Main_Boss_Lv, Ex_Main_Boss_Lv, Very_Main_Boss_Lv, Very_Add_EmLv, Sub_Boss_Count, Enemy_StatusKey,
       BigBoss_StatusKey, Ex_Enemy_StatusKey, Ex_BigBoss_StatusKey, IsAllBoss, KeySpEmSetList, ExKeySpEmSetList,
       AnoSpEmSetList, ParasiteEm, ExParasiteEm, VeryParasiteEm, TTBossTrapList, EnDropLimitType, BaseScore, BaseGold)

namespace {

// Fields and columns of one name, whatever their case and underscores.
struct Pair {
    // Byte offsets from the start of the row and of the QuestDifficultySet.
    std::uint32_t column, field;
};
// Worked out on the first call and kept, since it depends on the two record types and not on a
// stage. "_Em_row_lv" and "Em_Row_Lv" both become "emrowlv" and so make a pair.
const std::vector<Pair>& NumbersOfStages() {
    static const std::vector<Pair> pairs = [] {
        const auto plain = [](std::string_view name) {
            std::string letters;
            for (const char c : name)
                if (c != '_') letters += static_cast<char>(std::tolower(static_cast<unsigned char>(c)));
            return letters;
        };
        std::unordered_map<std::string, const TypeInfo::Key*> columns;
        for (const TypeInfo::Key& key : Quest_DiffSet_MainRow::StaticType().keys) columns[plain(key.name)] = &key;
        std::vector<Pair> found;
        for (const TypeInfo::Key& key : QuestDifficultySet::StaticType().keys) {
            const auto it = columns.find(plain(key.name));
            const bool number = key.ops == &OpsOf<int>() || key.ops == &OpsOf<float>();
            // Both sides must be int or both float, as the bytes are copied without conversion. A
            // field whose column is missing or of another type is left out silently and keeps its
            // initial value unless the constructor sets it.
            if (number && it != columns.end() && it->second->ops == key.ops)
                found.push_back({it->second->offset, key.offset});
        }
        return found;
    }();
    return pairs;
}

// The rows have no column for the last value, so it starts at 0.
BattleTrapData Trap(int trap, int type, int count, int rate) {
    return {static_cast<STAGE_TRAP>(trap), type, count, rate, 0};
}
std::string Key(const std::string& text) { return text == "none" ? "" : text; }
// A text that names no enemy becomes NONE without any report.
ENEMY_ID Enemy(const std::string& text) { return EnumFrom<ENEMY_ID>(text, true).value_or(ENEMY_ID::NONE); }
// NONE is left out and the rest closes up, so the list can be shorter than the texts given, or
// empty.
List<ENEMY_ID> Enemies(std::initializer_list<const std::string*> texts) {
    List<ENEMY_ID> enemies;
    for (const std::string* text : texts)
        if (const ENEMY_ID enemy = Enemy(*text); enemy != ENEMY_ID::NONE) enemies.push_back(enemy);
    return enemies;
}

}  // namespace

QuestDifficultySet::QuestDifficultySet(const Quest_DiffSet_MainRow& stage, const Boss_Set_TblRow* bosses) {
    // The copy below takes sizeof(int) bytes for floats too, which holds only if both are of one
    // size.
    static_assert(sizeof(int) == sizeof(float));
    for (const Pair& pair : NumbersOfStages())
        std::memcpy(reinterpret_cast<std::byte*>(this) + pair.field,
                    reinterpret_cast<const std::byte*>(&stage) + pair.column, sizeof(int));
    // From here on the values replace or complete what was copied. Zero and negative numbers both
    // mean no.
    AbleContinue = stage._Able_Continue > 0;
    Em_Type = static_cast<AGENT_TYPE>(stage._Em_type);
    // Silence has the rate of darkness, so this must follow the copy that may fill the latter.
    BossSilentEffSuccessRate = BossDarknessEffSuccessRate;
    // Numbers below 10 are a terrain without steps: 7 gives terrain 7, step 0. From 10 on the last
    // digit is the step, so 40 gives terrain 4, step 0, and 112 gives terrain 11, step 2.
    const bool steps = stage._Stage_Terrain >= 10;  // 23: the second terrain, third step
    StageTerrain = static_cast<STAGE_TERRAIN>(steps ? stage._Stage_Terrain / 10 : stage._Stage_Terrain);
    TerrainStep = steps ? stage._Stage_Terrain % 10 : 0;
    StageSpEnvList = BattleDef::GetStageSpEnvList(stage._Stage_Sp_Env);
    // A rate of exactly 0 counts as not given, so a table can't turn it off by writing 0.
    if (SpAttrRate == 0) SpAttrRate = 0.2f;
    // Both places are filled even if a trap is NONE, unlike TTBossTrapList below, which leaves
    // such traps out.
    StageTraps = {
        Trap(stage._Stage_Trap, stage._Trap_Type, stage._Trap_Object_Count, stage._Trap_Success_Rate),
        Trap(stage._Stage_Trap_2, stage._Trap_Type_2, stage._Trap_Object_Count_2, stage._Trap_Success_Rate_2)};

    // Without a row of bosses the list of key enemies still gets one entry, NORMAL, and the other
    // boss fields keep their initial values.
    if (!bosses) {
        KeySpEmSetList = {ENEMY_ID::NORMAL};
        return;
    }
    const Boss_Set_TblRow& set = *bosses;
    ParasiteEm = Enemy(set.parasite);
    ExParasiteEm = Enemy(set.ex_parasite);
    VeryParasiteEm = Enemy(set.very_parasite);
    Enemy_StatusKey = Key(set.enemy_status_key);
    BigBoss_StatusKey = Key(set.bigboss_status_key);
    Ex_Enemy_StatusKey = Key(set.ex_enemy_status_key);
    Ex_BigBoss_StatusKey = Key(set.ex_bigboss_status_key);
    // Only the exact text "none" in the first place means all bosses; the other three key bosses
    // are not looked at then. The parasites and status keys are set before this, so they apply in
    // both cases.
    IsAllBoss = set.keyboss1 == "none";
    if (IsAllBoss) {
        for (int id = 0; id < static_cast<int>(ENEMY_ID::MAX_NUM); ++id)
            if (EnemyDef::IsInfinityTowerBoss(ENEMY_ID{id})) KeySpEmSetList.push_back(ENEMY_ID{id});
        // The Ex and Ano lists and the traps of the bosses are not filled in this case.
        return;
    }
    KeySpEmSetList = Enemies({&set.keyboss1, &set.keyboss2, &set.keyboss3, &set.keyboss4});
    ExKeySpEmSetList = Enemies({&set.ex_keyboss1, &set.ex_keyboss2, &set.ex_keyboss3, &set.ex_keyboss4});
    AnoSpEmSetList = Enemies({&set.anotherboss1, &set.anotherboss2, &set.anotherboss3, &set.anotherboss4});
    const BattleTrapData traps[] = {
        Trap(set._TT_Stage_Trap_1, set._TT_Trap_Type_1, set._TT_Trap_Object_Count_1, set._TT_Trap_Success_Rate_1),
        Trap(set._TT_Stage_Trap_2, set._TT_Trap_Type_2, set._TT_Trap_Object_Count_2, set._TT_Trap_Success_Rate_2),
        Trap(set._TT_Stage_Trap_3, set._TT_Trap_Type_3, set._TT_Trap_Object_Count_3, set._TT_Trap_Success_Rate_3),
        Trap(set._TT_Stage_Trap_4, set._TT_Trap_Type_4, set._TT_Trap_Object_Count_4, set._TT_Trap_Success_Rate_4)};
    // The list was made from four texts, so it has four entries at most and i stays within traps.
    // Traps beyond the number of key bosses are ignored.
    for (std::size_t i = 0; i < KeySpEmSetList.size(); ++i)
        if (traps[i].StageTrap != STAGE_TRAP::NONE) TTBossTrapList.push_back(traps[i]);
}

}  // namespace zel
