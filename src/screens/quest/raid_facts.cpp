/*
 * Turns the record of a big boss battle into the short texts, sprite names and gauge values that
 * screens show. The functions keep no state: they look up the stage and the enemy's rows by the
 * record's ids and format what they find. PageLevelText builds on LevelText, and KindOf on
 * KinText. A stage or row that isn't found leads to a plainer result.
 */
#include "screens/quest/raid_facts.h"

#include "app/util/numbers.h"
#include "data/defs/enemy_def.h"
#include "data/defs/enemy_id.h"
#include "data/defs/enums/enemy.h"
#include "data/defs/enums/quest.h"
#include "data/defs/names/sprites.h"
#include "data/player/quest_data.h"
#include "data/player/quest_def.h"
#include "engine/draw/marks.h"
#include "net/records/big_boss.h"

namespace zel {

std::string LevelText(const EntityBigBossData& battle) {
    const Ptr<QuestStageData> stage = QuestDef::GetStageData(battle.stage_id);
    // A name in the stage's title wins over the level and gets the last digit of the stage number:
    // EXTREME and stage 23 give "EXTREME3".
    if (stage)
        for (const char* name : {"EXTREME", "EXTRA"})
            if (stage->m_StageName.find(name) != std::string::npos)
                return fmt::format("{}{}", name, stage->m_StageNo % 10);
    const bool is_hard = EnemyDef::IsBigBossHardClassX(battle.enemy_id, battle.lv);
    if (stage && QuestDef::GetExTowerKind(stage->m_AreaId) == EX_TOWER_KIND::FORTRESS && is_hard && battle.is_ex_mode)
        return battle.is_ex2_mode ? "EXTRA" : "EXTREME";
    return fmt::format("Lv{}", battle.lv);
}
std::string PageLevelText(const EntityBigBossData& battle) {
    const Ptr<QuestStageData> stage = QuestDef::GetStageData(battle.stage_id);
    const std::string text = LevelText(battle);
    const bool is_great = EnemyDef::IsBigBossClassX(battle.enemy_id, battle.lv) ||
                          EnemyDef::IsBigBossHardClassX(battle.enemy_id, battle.lv);
    const bool has_name = stage && stage->AreaData().m_QuestKind == QUEST_KIND::BIG_BOSS && is_great;
    // Names that LevelText has found stay; just a plain "Lv" text becomes EXTREME.
    return has_name && text.starts_with("Lv") ? "EXTREME" : text;
}
std::string OwnerText(const EntityBigBossData& battle) {
    if (!battle.is_owner) return WithoutMarks(battle.owner_name) + "からの救援依頼";
    const bool is_unknown = EnemyDef::IsBigBossAgentRapture(battle.enemy_id);
    return "自分で発見した" + (is_unknown ? "UNKNOWN" : EnemyDef::GetName(battle.enemy_id, ENEMY_SKIN::NORMAL));
}
std::string CountText(const EntityBigBossData& battle) {
    return fmt::format("{}/{}", battle.entry_count, battle.rescue_disable ? 1 : 30);
}

BossKind KindOf(const EntityBigBossData& battle) {
    const auto row =
        EnemyDef::GetBigBossEnemyStatus(battle.enemy_id, battle.lv, battle.bigboss_status_key, battle.bigboss_notype);
    const Ptr<QuestStageData> stage = QuestDef::GetStageData(battle.stage_id);
    // Without the row or the stage neither colour nor kin can be worked out, so the sprite is
    // type_4 and the kin stays empty.
    if (!row || !stage) return {"type_4", ""};
    const int type = static_cast<int>(EnemyDef::GetBigBossAgentType(battle.enemy_id, *row, *stage));
    return {TypeSprite(AGENT_TYPE{std::clamp(type, 0, 4)}), KinText(row->_type)};
}
std::string KinText(int type) {
    constexpr int kKins = 10;  // those beyond belong to several
    return type > kKins ? "特異種族" : EnemyDef::GetBigBossTypeName(BIG_BOSS_TYPE{type});
}

float MoodOf(const EntityBigBossData& battle) {
    const auto row = EnemyDef::GetBigBossEnemyParam(battle.enemy_id, battle.lv, battle.bigboss_status_key);
    const BIG_BOSS_STATE mood{battle.state};
    // The share of hp_max that fills the gauge, from another column while it is angry. With a
    // limit of 0.25 and hp_max 100000, a state_num of 5000 is 5000 of 25000, or 0.2.
    const float limit = !row ? 0 : (mood == BIG_BOSS_STATE::ANGRY ? row->_down_gage : row->_up_gage) / 100;
    const float filled =
        std::min(UniUtil::Share(battle.state_num, static_cast<int>(limit * static_cast<float>(battle.hp_max))), 1.0f);
    // Anger runs out as state_num grows, so the same 0.2 shows as 0.8 while ANGRY.
    return mood == BIG_BOSS_STATE::BREAK ? 0 : mood == BIG_BOSS_STATE::ANGRY ? 1 - filled : filled;
}
std::string MoodText(const EntityBigBossData& battle) {
    const BIG_BOSS_STATE mood{battle.state};
    const char* const name = mood == BIG_BOSS_STATE::ANGRY   ? "怒り"
                             : mood == BIG_BOSS_STATE::BREAK ? "ブレイク"
                                                             : "平常";
    return fmt::format("{}　技まで{}ターン", name, battle.rest_skill_turn);
}

}  // namespace zel
