// Battles that are won without being fought: the same rules reckon what they bring.
#include "battle/model/skip.h"

#include "app/frame/app.h"
#include "app/util/random.h"
#include "battle/agent/battle_setup.h"
#include "battle/boss/boss.h"
#include "battle/compute/computer.h"
#include "battle/flow/rewards.h"
#include "battle/model/enemy.h"
#include "battle/model/hub.h"
#include "battle/records/battle_setting.h"
#include "battle/records/compute_result.h"
#include "battle/records/enemy_param.h"
#include "data/defs/difficulty_set.h"
#include "data/defs/enemy_id.h"
#include "data/defs/enums/enemy.h"
#include "data/defs/enums/mode.h"
#include "data/player/quest_data.h"

namespace zel {

namespace {

// Sets up the battle as if it were to be fought, declares it won, and adds up what its enemies
// would give. No board or state is involved: the sums go straight into the shared BattleSetting,
// from which Save() later reports.
void Reckon(const BattleOrder& order) {
    BattleSetting& setting = Sys::Battle()->Setting();
    TakeOrder(setting, order);
    // The mark and the seed are set before SetUp(), so that it already finds them.
    setting.SetQuestSkip(true);
    setting.m_Seed = Sys::App()->Seed();
    SetUp(setting, false);
    BattleComputer& computer = Computer();
    computer.SetUpQuestSKip();
    setting.m_QuestResult = QUEST_RESULT::WIN;
    if (setting.m_IsBigBossStage) {  // nobody else is there, and it pays by the harm done to it
        // The whole of the boss's _hp counts as harm done.
        setting.AddBigBossDmgList(BossComputer().CreateBigBoss()->Param()._hp);
        return computer.CalcFinalScoreGold(true);
    }

    const QuestStageData& stage = setting.GetStageData();
    const QuestDifficultySet& diff = stage.QuestDiff();
    const bool is_tower = setting.m_QuestKind == QUEST_KIND::EX_TOWER;
    int gold = 0, exp = 0;
    // Adds one enemy's gold and exp to the sums. Null means that no enemy came and adds nothing.
    // The result is a new one each time, so no enemy is counted twice.
    const auto fell = [&](const Ptr<EnemyParam>& param) {
        if (!param) return;
        BattleIconComputeResult result;
        computer.EnemyGetResult(Enemy(param, true), result);
        gold += result._AddGold;
        exp += result._AddExp;
    };
    for (int round = 0; round < (is_tower ? stage.m_Floor : setting.m_KeyBravoNum); ++round) {
        for (int i = 0; i < setting.m_EnemyNum; ++i) fell(computer.CheckGetNormalEnemy(ENEMY_POP_TYPE::NORMAL));
        List<ENEMY_ID>& rest = setting.m_RestKeySpEmIDList;
        ENEMY_ID boss{};
        // With 3 entries and 5 floors, rounds 0 to 2 have their set boss, and rounds 3 and 4 draw
        // from the rest, as battles outside the tower do.
        if (is_tower && round < diff.KeySpEmSetList.Count()) {
            boss = diff.KeySpEmSetList[round];
        } else if (!rest.empty()) {
            boss = UniUtil::TakeRandom(rest);
        }
        if (boss == ENEMY_ID{}) continue;
        // With Boss_Lv 10 and levels that rise by floor, round 2 gives 10 + 3 * 2 = 16.
        const int level = diff.Boss_Lv + (setting.m_IsEmLevelFromFloor ? 3 * round : 0);
        fell(computer.CreateBossEmParam(boss, {}, level, ENEMY_SKIN::NORMAL, {}, setting.m_DiffLevel));
    }
    setting.AddExp(exp, 1);
    setting.AddGold(gold, 1);
    // Cleared before the final reckoning, so that it starts from no score.
    setting.m_Score = 0;
    computer.CalcFinalScoreGold(true);
}

// Reads the setting that Reckon() has filled, so Reckon() has to come first.
ToQuest Save(const Ptr<JsonResChunkBattleResult>& result) {
    return SaveLastResultQuestSkip(Sys::Battle()->Setting(), result);
}

constexpr SkipRules kRules{Reckon, Save};
// The assignment happens while the constant is initialised; `true` merely gives it a value. kRules
// lives as long as the program, so the pointer stays valid.
[[maybe_unused]] const bool kRegistered = (g_SkipRules = &kRules, true);

}  // namespace

}  // namespace zel
