/*
 * Answers questions about a battle from its records and changes none of them: whether a mission is
 * earned, how strongly an agent's type tells in its damage, and whether serum panels can appear.
 * Missions that rest on a single counter are looked up in a table, and those that need more have a
 * case of their own. The comparison with what a mission asks is mostly left to the mission's own
 * IsClear.
 */
#include "battle/records/battle_rules.h"

#include "battle/records/battle_counts.h"
#include "battle/records/battle_setting.h"
#include "battle/records/compute_result.h"
#include "data/defs/battle_def.h"
#include "data/defs/difficulty_set.h"
#include "data/defs/enemy_def.h"
#include "data/defs/enemy_id.h"
#include "data/defs/enums/agent.h"
#include "data/defs/enums/quest.h"
#include "data/defs/enums/stage.h"
#include "data/defs/params/battle.h"
#include "data/defs/reward.h"

namespace zel {

bool IsClear(const ChallengeMissionDataSet& mission, const BattleActualParam& actual, bool is_quest_clear) {
    using KIND = CHALLENGE_MISSION_KIND;
    using A = BattleActualParam;
    // Ties a kind of mission to the one counter it is judged by. A counter may serve several
    // kinds: _skill_use_count stands for SKILL_COUNT, which can be earned without victory, and for
    // NO_SKILL, which cannot.
    static constexpr struct {
        KIND kind;
        int A::*counter;
        // True when the quest must be cleared as well; until then the mission is not earned,
        // whatever its counter says.
        bool win;
    } kCounters[] = {{KIND::TURN_CLEAR, &A::_clear_turn, true},
                     {KIND::ANOTHER_KILL, &A::_another_boss_kill, false},
                     {KIND::BOSS_KILL_TURN, &A::_max_boss_kill_turn, true},
                     {KIND::SKILL_COUNT, &A::_skill_use_count, false},
                     {KIND::NO_BOSS_DAMAGE, &A::_boss_damage_count, true},
                     {KIND::NO_CONTINUE, &A::_continue_count, true},
                     {KIND::NO_ARMOR_BREAK, &A::_armorbreak_count, true},
                     {KIND::NO_HUNGRY, &A::_hungry_count, true},
                     {KIND::NO_SKILL, &A::_skill_use_count, true},
                     {KIND::ONCE_HUNGRY, &A::_hungry_count, false},
                     {KIND::ONCE_PIERCE, &A::_pierce_count, false},
                     {KIND::ONCE_DANGER, &A::_danger_count, false},
                     {KIND::ONCE_POISON, &A::_poison_count, false},
                     {KIND::ONCE_ELECTRIC, &A::_electric_count, false},
                     {KIND::ONCE_DARKNESS, &A::_darkness_count, false},
                     {KIND::ONCE_CONFUSE, &A::_confuse_count, false},
                     {KIND::ONCE_ACID_DAMAGE, &A::_acid_damage_count, false},
                     {KIND::ONCE_FLAME_DAMAGE, &A::_flame_damage_count, false},
                     {KIND::CONTINUE_COUNT, &A::_continue_count, true},
                     {KIND::FLUSH_COMBO_ATTACK, &A::_flush_combo_attack, false},
                     {KIND::FLUSH_COMBO_ENERGY, &A::_flush_combo_energy, false},
                     {KIND::FLUSH_COMBO_REPAIR, &A::_flush_combo_repair, false},
                     {KIND::FLUSH_COMBO_HERB, &A::_flush_combo_herb, false},
                     {KIND::EX_SKILL, &A::_use_ex_skill_count, false}};
    switch (mission._kind) {
        // Needs no victory: the kill counts even if the quest is lost afterwards.
        case KIND::TARGET_BOSS_KILL:
            // Whoever takes another shape on the way is still the same.
            return mission.IsClear(actual._boss_kills) ||
                   actual._boss_kills.Contains(EnemyDef::GetTransformAfter(ENEMY_ID{mission.GetCondition()}));
        case KIND::FIRST_CLEAR:
            return is_quest_clear;
        case KIND::TYPE_AGENT:
            return is_quest_clear && mission.IsClear(actual._agent_type);
        // Both types are MAX_NUM until somebody sets them, so they have to be recorded before this
        // is asked.
        case KIND::NO_ADV_TYPE_AGENT:
            return is_quest_clear && !BattleDef::CheckAdvantageType(actual._agent_type, actual._stage_agent_type);
        // The six counts are judged as one sum: one turn in darkness and two poisoned make 3.
        // Piercing, acid and flame damage are not among them.
        case KIND::NO_ABNORMAL_STATUS:
            return is_quest_clear &&
                   mission.IsClear(actual._darkness_count + actual._electric_count + actual._poison_count +
                                   actual._confuse_count + actual._atk_down_count + actual._dull_count);
        default:
            // A new kind that rests on one counter needs only a row in the table. A kind with
            // neither a case nor a row ends at the false below and can't be earned.
            for (const auto& each : kCounters)
                if (each.kind == mission._kind)
                    return (is_quest_clear || !each.win) && mission.IsClear(actual.*each.counter);
            return false;
    }
}

namespace BattleDef {

float GetWeakDmgRate(AGENT_TYPE from_type, AGENT_TYPE to_type, const BattleIconComputeResult* compute_result) {
    // Without a result nothing counts as an explosion, and the types alone decide.
    const bool explosion = compute_result && (compute_result->_IsFreesiaBomb || compute_result->_IsExplosive ||
                                              compute_result->_IsCheerlyExplosive || compute_result->_IsSteelShell);
    const bool typed = from_type != AGENT_TYPE::NONE && to_type != AGENT_TYPE::NONE;
    // An explosion between two real types gets the same factor whichever they are: a
    // TypeNormalWeakDmgMulRate of 0.5 makes 1.5. If either type is NONE, even an explosion goes by
    // the overload with two arguments.
    return explosion && typed ? 1 + Params::Battle()->TypeNormalWeakDmgMulRate : GetWeakDmgRate(from_type, to_type);
}

bool CheckSerumPanel(const BattleSetting& btl_setting, const List<BattleTrapData>& stage_traps) {
    const ENEMY_ID boss = btl_setting.m_BigBossEnemyId;
    // The boss id counts only on a big boss stage; elsewhere it is ignored, and the traps below
    // decide.
    if (btl_setting.m_IsBigBossStage &&
        (EnemyDef::IsBigBossSoloRapture(boss) || EnemyDef::IsBigBossNeoRapture(boss) || boss == ENEMY_ID::GRIM_REAPER ||
         boss == ENEMY_ID::GRIM_REAPER_A || boss == ENEMY_ID::MARIRIEL || boss == ENEMY_ID::MARIRIEL_A))
        return true;
    // Also reached on a big boss stage whose boss is not named above. One fitting trap is enough,
    // and an empty list gives false.
    return std::ranges::any_of(stage_traps, [](const BattleTrapData& trap) {
        return trap.StageTrap == STAGE_TRAP::ATELIER || trap.StageTrap == STAGE_TRAP::MIASMA;
    });
}

}  // namespace BattleDef
}  // namespace zel
