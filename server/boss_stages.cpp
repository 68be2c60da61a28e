/*
 * Builds the list of stages where a big boss waits and works out how strong the boss is on one of
 * them. The list is read from the game's tables at first use and then kept. Reading goes in a
 * fixed order, as each step needs the one before: the boss sets decide which stages exist, the
 * quest rows add area and levels, the area leads to the event, and the event's rules say whether
 * others may help. StrengthOf then joins a stage with the enemy tables for the chosen difficulty.
 */
#include "boss_stages.h"

#include <cmath>

#include "data/defs/enemy_def.h"
#include "data/defs/enemy_id.h"
#include "data/defs/params/event.h"
#include "data/defs/tables/enemies.h"
#include "data/defs/tables/quests.h"
#include "engine/base/assets.h"

namespace zel {

namespace {

constexpr int kTogetherArea = 30202;  // great shadows that players hurt together at any time

template <class Table, class Take>
void ForEachRowOf(const std::string& name, const Take& take) {
    // Parts that don't exist are passed over. Where two parts have the same stage, the later one
    // in this order overwrites the earlier.
    for (const char* part : {"", "_ExTower", "_BigBoss", "_Refine"})
        if (const auto table = LoadTable<Table>("Data/Quest/" + name + part))
            for (const auto& sheet : table->sheets)
                for (const auto& row : sheet.list) take(row);
}

// Takes the rules of the first entry for the stage's event and tells whether there was one.
// Without one the stage keeps its defaults: no help, one battle.
template <class Param>
bool Apply(const List<Param>& params, BossStage& stage) {
    for (const Param& param : params) {
        if (param._event_id != stage.event_id) continue;
        stage.is_shared = !param._rescue_disable;
        stage.is_once = param._once_battle;
        stage.has_no_colour = param._is_bigboss_notype;
        return true;
    }
    return false;
}

struct HpRates {
    RECORD(HpRates)
    List<float> DiffLevelBigBossHpMulRate;
};
FIELDS(HpRates, DiffLevelBigBossHpMulRate)

template <class Record>
Record ReadParams(const char* file) {
    // Without the file the record keeps its defaults, so there are simply no event rules or rates.
    Record params;
    if (const auto text = ReadAsset(file)) ReadJson(*text, params, Reading::Lenient);
    return params;
}

std::map<int, BossStage> ReadStages() {
    std::map<int, BossStage> stages;
    ForEachRowOf<Boss_Set_Tbl>("Boss_Set_Tbl", [&](const Boss_Set_TblRow& row) {
        const auto boss = EnumFrom<ENEMY_ID>(row.keyboss1, true);
        // This must come before stages[...] below, which would create a stage even for a row
        // without a big boss.
        if (!boss || !EnemyDef::IsBigBoss(*boss)) return;
        BossStage& stage = stages[row.stage_id];
        stage.stage_id = row.stage_id;
        stage.boss = *boss;
        stage.hard_boss = EnumFrom<ENEMY_ID>(row.ex_keyboss1, true).value_or(*boss);
        stage.key = row.bigboss_status_key;
        stage.hard_key = row.ex_bigboss_status_key.empty() ? stage.key : row.ex_bigboss_status_key;
    });
    ForEachRowOf<Quest_DiffSet_Main>("Quest_DiffSet_Main_Tbl", [&](const Quest_DiffSet_MainRow& row) {
        const auto known = stages.find(row._stage_id);
        if (known == stages.end()) return;
        BossStage& stage = known->second;
        stage.area_id = row._area_id;
        stage.stage_no = row._stage_no;
        stage.lv = row._Main_Boss_lv;
        // A missing level falls back to the next easier one: 40, 60 and 0 become 40, 60 and 60.
        stage.hard_lv = row._Ex_Main_Boss_lv > 0 ? row._Ex_Main_Boss_lv : stage.lv;
        stage.very_hard_lv = row._Very_Main_Boss_lv > 0 ? row._Very_Main_Boss_lv : stage.hard_lv;
        stage.diff = row._Diff_lv, stage.hard_diff = row._Ex_Diff_lv, stage.very_hard_diff = row._Very_Diff_lv;
    });
    const auto events = ReadParams<EventCmnParam>("Param/EventCmnParam.json");
    const auto areas = LoadTable<Area_Set_Tbl>("Data/Quest/Area_Set_Tbl");
    for (auto& [id, stage] : stages) {
        for (const auto& sheet : areas->sheets)
            for (const Area_Set_TblRow& row : sheet.list)
                if (row.area_id == stage.area_id)
                    stage.event_id = row.event_quest_id, stage.area_no = row.area_no, stage.promise = row.promise_stage;
        stage.is_tower = Apply(events.BigBossEventParams, stage);
        if (!stage.is_tower) Apply(events.GuerrillaEventParams, stage);
        // This comes after the event's rules so that it overrides them.
        if (stage.area_id == kTogetherArea) stage.is_shared = true, stage.is_once = false;
    }
    return stages;
}

}  // namespace

const std::map<int, BossStage>& BossStages() {
    static const std::map<int, BossStage> kStages = ReadStages();
    return kStages;
}

BossStrength StrengthOf(const BossStage& stage, bool is_hard, bool is_very_hard) {
    static const List<float> kRates = ReadParams<HpRates>("Param/BattleCmnParam.json").DiffLevelBigBossHpMulRate;
    // Very hard has a level and rate of its own but shares boss and key with hard.
    const bool harder = is_hard || is_very_hard;
    BossStrength strength{.boss = harder ? stage.hard_boss : stage.boss, .key = harder ? stage.hard_key : stage.key};
    strength.lv = is_very_hard ? stage.very_hard_lv : is_hard ? stage.hard_lv : stage.lv;
    const int diff = is_very_hard ? stage.very_hard_diff : is_hard ? stage.hard_diff : stage.diff;

    const auto row = EnemyDef::GetBigBossEnemyParam(strength.boss, strength.lv, strength.key);
    // Without a row the level is known, but hp, turns and score stay 0.
    if (!row) return strength;
    const float rate = diff >= 0 && diff < kRates.Count() ? kRates[diff] : 1;
    // Rounded up: 1001 at a rate of 1.5 gives 1502. A difficulty outside the list has the rate 1.
    strength.hp = static_cast<int>(std::ceil(static_cast<float>(row->_hp) * rate));
    strength.skill_turn = row->_skill_turn;
    strength.stun_turn = row->_stun_turn;
    strength.score = row->_score;
    return strength;
}

}  // namespace zel
