// What kills and panels earn, and how agents grow with them during the battle.
#include "app/util/random.h"
#include "battle/agent/terms.h"
#include "battle/compute/computer.h"
#include "battle/model/enemy.h"
#include "battle/records/battle_counts.h"
#include "battle/records/battle_setting.h"
#include "battle/records/compute_result.h"
#include "battle/records/enemy_param.h"
#include "battle/records/player_param.h"
#include "battle/records/step_results.h"
#include "data/defs/difficulty_set.h"
#include "data/defs/enemy_def.h"
#include "data/defs/enemy_id.h"
#include "data/defs/enums/agent.h"
#include "data/defs/enums/fighter.h"
#include "data/defs/enums/mode.h"
#include "data/defs/enums/turn.h"
#include "data/defs/item_count.h"
#include "data/defs/params/battle.h"
#include "data/defs/tables/agents.h"
#include "data/player/arms_def.h"
#include "data/player/quest_data.h"
#include "net/messages/battle.h"

namespace zel {

namespace {

std::size_t At(AGENT_TYPE type) { return static_cast<std::size_t>(type); }
}  // namespace

// Percentages of living agents add up on a base of 100: with rates of 10 and 5, 50 exp is taken at
// 115%, 57.5 before Up. MAX_NUM stands for no type and skips the bonus, which also keeps it from
// being used as an index.
int BattleComputer::addTotalExpWithBonusRate(int exp, AGENT_TYPE type) {
    int percent = 100;
    if (type < AGENT_TYPE::MAX_NUM)
        forLiving([&](const PlayerParam& pl) { percent += pl._get_exp_type_add_rate[At(type)]; });
    const int added = Up(static_cast<float>(exp) * static_cast<float>(percent) / 100);
    m_TotalAddExp += added;
    return added;
}

// Panels have no agent type, so their exp goes in without bonus. Their score has its own total,
// which setComputePlResult does not hand over with that of the kills.
void BattleComputer::addPanelReward(int exp, int score) {
    m_TotalAddPanelScore += score;
    addTotalExpWithBonusRate(exp, AGENT_TYPE::MAX_NUM);
}

// Hands the gathered totals to the setting and shows what it returns. The check for exp matters
// here too, since addPanelReward gathers without one. Nothing is reset, so a second call would
// hand the same totals over again.
void BattleComputer::setComputePlResult() {
    BattlePerformParam& shown = PfParam();
    BattleSetting& setting = *m_BtlSetting;
    shown._TotalAddExp = setting.AddExp(setting.m_IsExpNone ? 0 : m_TotalAddExp, 1);
    shown._TotalAddScore = setting.AddScore(static_cast<float>(m_TotalAddScore));
    shown._TotalAddGold = setting.AddGold(setting.m_IsGoldNone ? 0 : m_TotalAddGold, 1);
}

void BattleComputer::EnemyGetResult(const Enemy& em, BattleIconComputeResult& result) {
    BattleSetting& setting = *m_BtlSetting;
    BattleActualParam& actual = setting.m_ActualParam;
    const EnemyParam& param = em.Param();
    const ENEMY_ID id = param.GetEnemyId();

    result._AddExp = addTotalExpWithBonusRate(setting.m_IsExpNone ? 0 : param._exp, param._type);
    result._AddScore = param._is_big_boss ? 0 : param._score;
    setting.m_ScoreParam._enemy_score += result._AddScore;
    m_TotalAddScore += result._AddScore;
    // Summed as for exp, not multiplied: two agents with 20 each give 140%.
    int gold_percent = 100;
    forLiving([&](const PlayerParam& pl) { gold_percent += pl._get_gold_type_add_rate[At(param._type)]; });
    result._AddGold = Up(static_cast<float>(param._gold) * static_cast<float>(gold_percent) / 100);
    m_TotalAddGold += result._AddGold;

    // Must be raised before dropFrom, which compares it with the number of the promised kill.
    ++setting.m_KillEmNum;
    setting.m_EventEnemyKillNum += EnemyDef::IsEventEnemy(param._id);
    if (em.IsBoss() || param._is_big_boss) {
        ++setting.m_KillSpEmNum;
        ++setting.m_TypeKillSpEmNums[At(param._type)];
        actual._boss_kills.push_back(id);
        actual._max_boss_kill_turn = std::max(actual._max_boss_kill_turn, setting.m_TurnNum);
    } else {
        ++setting.m_TypeKillEmNums[At(param._type)];
        ++setting.m_KillEmNumPerKeySpEm;
        setting.m_KillBigBossEmNumPerKeySpEm += setting.m_IsBigBossStage;
    }
    // IsQuestClear counts this list, so the push is what brings the quest closer to its end.
    if (em.IsKeyBoss()) {
        setting.m_KillKeySpEmList.push_back(id);
        PfParam()._IsKeyBossWin = true;
    } else if (em.IsBoss() || EnemyDef::IsTank(id)) {  // those that come along are as hard to beat
        ++actual._another_boss_kill;
    }
    if (id == ENEMY_ID::SILENT || id == ENEMY_ID::PROSILENT)
        for (const Ptr<PlayerParam>& member : setting.m_MemberPlParams)
            if (member->_is_skill_disable_boss_effect) {
                member->SetSkillDisableFromSilent(false);
                PfParam()._IsHealSkillDisable = true;
            }
    dropFrom(em, result);
}

// A stage's limits of 0 are none.
void BattleComputer::dropFrom(const Enemy& em, BattleIconComputeResult& result) {
    BattleSetting& setting = *m_BtlSetting;
    const QuestStageData& stage = setting.GetStageData();
    const EnemyParam& param = em.Param();
    const auto open = [](int count, int limit) { return limit == 0 || count < limit; };
    // Only ordinary enemies are held to this limit; a boss may still drop when it is reached.
    if (!em.IsBoss() && !open(setting.m_NormalDropNum, stage.m_EnDropLimit)) return;
    const float rate = m_PlParam->CalcDropRate(param._drop_rate);
    // A new player's stage promises one.
    const bool sure = setting.m_KillEmNum == 8 && stage.m_StageOption.Contains(STAGE_OPTION::TUTORIAL_EN8_DROP_FIX);
    // The promise replaces the roll, not the rest: an empty list or a reached limit still ends
    // without a drop. The kill at hand is already counted, so it is the eighth itself.
    if (param._drop_item_ids.empty() || (!sure && !UniUtil::CheckRate(rate))) return;

    // Entries without a valid id or without a rate keep weight 0, but they stay in the list so
    // that the drawn index fits _drop_item_ids.
    List<float> weights(param._drop_item_ids.size(), 0.0f);
    for (std::size_t i = 0; i < weights.size(); ++i)
        if (param._drop_item_ids[i].item_id > 0 && i < param._drop_item_rates.size())
            weights[i] = param._drop_item_rates[i];
    const ItemIdCount& item = param._drop_item_ids[UniUtil::DevideRandom(weights)];
    if (item.item_id == kGoldItem) {
        // Checked after the draw: when gold is drawn past its limit, nothing drops, and no other
        // item is drawn instead.
        if (!open(setting.m_GoldDropNum, stage.m_GoldDropLimit)) return;
        float gold = static_cast<float>(item.count);
        // These rates multiply, unlike the percentages for a kill: 100 with rates 1.5 and 1.2
        // becomes 180.
        forLiving([&](const PlayerParam& pl) { gold *= pl._get_gold_mul_rate; });
        result._DropGold = Up(gold);
        setting.AddDropItem(ItemIdCount(kGoldItem), 0, false);
        // Relies on AddDropItem having put the new entry last; the amount is written into it
        // afterwards.
        setting.m_Drop_Items.back().count = result._DropGold;
        ++setting.m_GoldDropNum;
    } else if (const item_master_tblRow* info = ItemDef::GetItem(item.item_id)) {
        // One below the rarity, but not under 0: rarity 3 gives rank 2, rarities 1 and 0 both give
        // 0.
        result._DropRank = std::max(info->_rare - 1, 0);
        setting.AddDropItem(item, result._DropRank, false);
        // Bosses have their own count, so their items don't use up the limit of ordinary enemies.
        ++(em.IsBoss() ? setting.m_BossDropNum : setting.m_NormalDropNum);
    } else {
        return;
    }
    result._IsDrop = true;
}

// Turns the gathered values into final ones in place, so it may run once only: a second call would
// multiply the results again and lose the originals saved here.
void BattleComputer::CalcFinalScoreGold(bool is_skip) {
    BattleSetting& setting = *m_BtlSetting;
    const QuestDifficultySet& stage = Stage();
    const bool won = is_skip || IsQuestClear();
    setting.m_OrgResultScore = setting.m_Score;
    setting.m_OrgResultGold = setting.m_Gold;
    // The rate applies to what was gathered, not to the prize: 1000 at 1.5 with a prize of 500
    // gives 2000 when won and 1500 when lost.
    const auto total = [&](int gathered, int prize, bool none) {
        return none ? 0 : Up(stage.BtlResultScoreGoldMulRate * static_cast<float>(gathered)) + (won ? prize : 0);
    };
    setting.m_ScoreBonusTotal = ScoreBonusTotal(setting);
    // The score bonus covers the prize as well; gold gets none.
    setting.m_Score =
        Up(setting.m_ScoreBonusTotal * static_cast<float>(total(setting.m_Score, stage.BaseScore, false)));
    setting.m_Gold = total(setting.m_Gold, stage.BaseGold, setting.m_IsGoldNone || setting.m_IsScoreOnly);
    if (setting.m_IsBigBossStage) setting.m_BigBossAddMyScore = setting.m_Score;
}

// ---- Growth ---------------------------------------------------------------------------------------------------------

bool BattleComputer::isSkillUpDue() const {
    // While an ex skill waits to be used, a full gauge brings no further level.
    return !m_PlParam->_has_ex_skill && m_PlParam->_energy_num >= static_cast<float>(m_PlParam->_next_energy_num);
}

bool BattleComputer::IsQuestClear() const {
    // At least one kill is needed, even where the setting asks for 0.
    return m_BtlSetting->m_KillKeySpEmList.Count() >= std::max(m_BtlSetting->m_KeyBravoNum, 1);
}

// Starts a round of checks and must come before CheckChangeStatusAfter, which builds on the counts
// set here. Each living agent with a full repair gauge adds 1.
void BattleComputer::CheckChangeStatus() {
    m_AddUgCnt = 0;
    forLiving([&](const PlayerParam& pl) { m_AddUgCnt += pl._repair_num >= static_cast<float>(pl._next_repair_num); });
    m_AddSkillUpCnt = isSkillUpDue();
    m_AddSkillUpCntAfter = 0;
    if (IsQuestClear() && m_BtlSetting->m_QuestClearStatus == QUEST_CLEAR_STATUS::NOT_CLEAR)
        m_BtlSetting->m_QuestClearStatus = QUEST_CLEAR_STATUS::CLEAR_CONFIRM;
}

void BattleComputer::CheckChangeStatusAfter() {
    // Once for each computation: the caller asks again after it has shown the gain.
    m_AddSkillUpCntAfter = m_AddSkillUpCnt == 0 && !m_IsSkillGetAndUpCntStop && isSkillUpDue();
    // Makes the count nonzero, so that asking again yields 0.
    m_AddSkillUpCnt += m_AddSkillUpCntAfter;
}

// One UPGRADE for each agent that is due, then at most one SKILL_UP: two agents and a skill give
// three events.
List<LVUP_EVENT> BattleComputer::StatusUpEvents() const {
    List<LVUP_EVENT> events;
    events.assign(static_cast<std::size_t>(m_AddUgCnt), LVUP_EVENT::UPGRADE);
    if (!m_IsSkillGetAndUpCntStop && m_AddSkillUpCnt > 0) events.push_back(LVUP_EVENT::SKILL_UP);
    return events;
}

namespace {
// The next length of a gauge; the last one stays.
int NextGauge(const SO_IntTable& table, int level) { return table._val[std::min(level + 1, table._val.Count() - 1)]; }
}  // namespace

// The level rises first, as NextGauge looks one past it. Surplus is lost: 130 of 120 starts again
// at 0.
void BattleComputer::addUgLevel(PlayerParam& agent) {
    const BattleCmnParam& battle = *Params::Battle();
    ++agent._lv_upgrade;
    agent._repair_num = 0;
    agent._next_repair_num =
        NextGauge(m_BtlSetting->IsBattleModeTag() ? battle.UpgradeTagTbl : battle.UpgradeTbl, agent._lv_upgrade);
}

void BattleComputer::addSkillUpLevel() {
    const BattleCmnParam& battle = *Params::Battle();
    PlayerParam& pl = *m_PlParam;
    ++pl._lv_skillup;
    if (m_IsSkillGetAndUpCntStop) return;
    // Surplus carries over here: 130 of 120 leaves 10. Subtract before the next line replaces the
    // length that was just filled.
    pl._energy_num -= static_cast<float>(pl._next_energy_num);
    pl._next_energy_num =
        NextGauge(m_BtlSetting->IsBattleModeTag() ? battle.SkillUpTagTbl : battle.SkillUpTbl, pl._lv_skillup);
}

}  // namespace zel
