#include "data/actions/raids.h"

#include "data/defs/achievement_kind.h"
#include "data/defs/enemy_def.h"
#include "data/defs/enums/quest.h"
#include "data/player/data_store.h"
#include "data/player/event_def.h"
#include "data/player/quest_def.h"
#include "data/player/remote.h"
#include "data/player/user_game_data.h"
#include "data/player/user_setting.h"
#include "net/records/account.h"
#include "net/records/big_boss.h"
#include "net/records/events.h"

namespace zel {

static constexpr int kBeaten = 1;

Refusal TakeBossResult::Check(const UserGameData&) const {
    if (!result || !result->battle_data || result->is_viewed || result->battle_data->status == 0) return "";
    return {};
}

TakeBossResult::Taken TakeBossResult::Do(UserGameData& player) const {
    const EntityBigBossData& battle = *result->battle_data;
    Taken taken;
    if (battle.is_owner && battle.status == kBeaten) {
        clear(player, taken);
        openExtremes(player, taken);
    }
    // Tokens of sudden bosses are kept where their event spends them.
    int storage = battle.event_id;
    if (const auto sudden = QuestDef::GetEventQuestFirst(EX_TOWER_KIND::GUERRILLA); sudden && storage > 0)
        storage = sudden->event_id;
    constexpr int kTeamPoints = 5;  // are no thing
    for (const Ptr<EntityBigBossGetIncentive>& each : result->get_incentive)
        if (each->type != kTeamPoints)
            player.GiveIncentive({INCENTIVE_KIND{each->kind}, each->data, each->count, "大型ボス報酬", 0, 0},
                                 "大型ボス報酬", storage);
    if (battle.status == kBeaten && EnemyDef::IsBigBossGuerrilla(battle.enemy_id))
        player.m_AcvRecord.IncValue(ACV_KIND::TOTAL_GUERRILLA_KILL, 1);
    return taken;
}

// Unless the player's own battle saw it fall, which has brought all this already.
void TakeBossResult::clear(UserGameData& player, Taken& taken) const {
    const EntityBigBossData& battle = *result->battle_data;
    const Ptr<QuestStageData> stage = QuestDef::GetStageData(battle.stage_id);
    if (!stage || EventDef::IsGuerrillaEvent(stage->AreaData().m_EventId)) return;
    UserQuestUnlockData& quests = player.m_QuestUnlockData;
    QuestUnlockParam& progress = quests.GetUnlockParam(stage->m_AreaId);
    const bool is_harder = QuestDef::ValidExDifficulty(*stage), hard = battle.is_ex_mode, very_hard = battle.is_ex2_mode;
    const bool is_first = is_harder && very_hard ? !quests.IsExtra2Clear(stage->m_StageId)
                          : hard                 ? !quests.IsExtraClear(stage->m_StageId)
                                                 : stage->m_StageNo == progress._stage_progress + 1;
    if (!is_first) return;
    const QuestIncentiveData reward =
        QuestDef::GetFirstClearReward(*stage, hard, very_hard, *player.m_Inventory._arms);
    if (reward.m_Kind != INCENTIVE_KIND::NONE) {
        player.GiveIncentive(reward, very_hard ? "イベントステージ(VERYHARD)初回クリア報酬"
                                     : hard    ? "イベントステージ(HARD)初回クリア報酬"
                                               : "イベントステージ初回クリア報酬");
        taken.rewards.push_back(reward);
    }
    for (const Ptr<QuestAreaData>& behind : QuestDef::GetClearedStageUnlockAreaList(stage->m_StageId))
        quests.GetUnlockParam(behind->m_AreaId).SetUnlock();
    if (very_hard) {
        quests.SetExtra2Clear(stage->m_StageId);
        progress._stage_progress_ex2 += is_harder;
    } else if (hard) {
        quests.SetExtraClear(stage->m_StageId);
        progress._stage_progress_ex += is_harder;
    } else {
        ++progress._stage_progress;
    }
}

// Each extreme level opens when a certain one falls to its finder alone, at one go.
void TakeBossResult::openExtremes(UserGameData& player, Taken& taken) const {
    const EntityBigBossData& battle = *result->battle_data;
    const Ptr<QuestStageData> stage = QuestDef::GetStageData(battle.stage_id);
    if (!stage || stage->AreaData().m_AreaNo != 2 ||
        QuestDef::GetExTowerKind(stage->m_AreaId) != EX_TOWER_KIND::BIG_BOSS)
        return;
    const bool is_newer = stage->m_AreaId >= 100038;
    const int first = is_newer ? 31 : 41;
    const std::array goals = is_newer ? std::array{20, 25, 30} : std::array{20, 30, 40};
    QuestUnlockParam& progress = player.m_QuestUnlockData.GetUnlockParam(stage->m_AreaId);
    const int open = progress._extreme;
    if (!battle.is_rescue && battle.attack_count == 1 && !battle.is_skip && open < 3 &&
        progress._stage_progress >= first - 1 + open && stage->m_StageNo == goals[static_cast<std::size_t>(open)]) {
        ++progress._extreme;
        taken.messages.push_back(fmt::format("EXTREME{}が開放されました", open + 1));
    } else if (stage->m_StageNo == first + 2 && !taken.rewards.empty() && IsRemoteOn("BigBossOnlyCampEnable")) {
        taken.messages.push_back("陣営限定エリアが開放されました");
    }
}

}  // namespace zel
