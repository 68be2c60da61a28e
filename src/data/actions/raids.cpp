/*
 * Settles a finished big boss battle. Check admits a result that is over and not yet viewed; Do
 * then books stage progress for the finder of a beaten boss, and tokens, event points and kills
 * for finder and helpers alike. The private steps share one Taken, which gathers what the caller
 * gets back; clear sets its is_first and openExtremes reads it, so their order counts.
 */
#include "data/actions/raids.h"

#include "data/actions/exchange.h"
#include "data/defs/achievement_kind.h"
#include "data/defs/enemy_def.h"
#include "data/defs/enums/quest.h"
#include "data/player/data_store.h"
#include "data/player/event_def.h"
#include "data/player/novel_def.h"
#include "data/player/quest_def.h"
#include "data/player/remote.h"
#include "data/player/stage_marks.h"
#include "data/player/user_game_data.h"
#include "data/player/user_setting.h"
#include "net/records/account.h"
#include "net/records/big_boss.h"
#include "net/records/events.h"

namespace zel {

Refusal TakeBossResult::Check(const UserGameData&) const {
    // An empty text still refuses, just without words for the player; {} consents. Do reads both
    // pointers untested and relies on this check.
    if (!result || !result->battle_data || result->is_viewed || result->battle_data->IsOpen()) return "";
    return {};
}

TakeBossResult::Taken TakeBossResult::Do(UserGameData& player) const {
    const EntityBigBossData& battle = *result->battle_data;
    Taken taken;
    // clearBefore doesn't merely ask: it may raise the old run's progress and pay for it, so it
    // may run only for the finder of a beaten boss.
    if (battle.is_owner && battle.IsBeaten() && !clearBefore(player, taken)) {
        clear(player, taken);
        openExtremes(player, taken);
    }
    // Tokens of sudden bosses are kept where their event spends them.
    int storage = battle.event_id;
    if (const auto sudden = QuestDef::GetEventQuestFirst(EX_TOWER_KIND::GUERRILLA); sudden && storage > 0)
        storage = sudden->event_id;
    const auto give = [&](const auto& each) {
        return !player
                    .GiveIncentive({INCENTIVE_KIND{each->kind}, each->data, each->count, "大型ボス報酬", 0, 0},
                                   "大型ボス報酬", storage)
                    .m_IsMailed;
    };
    constexpr int kTeamPoints = 5;  // are no thing
    for (const Ptr<EntityBigBossGetIncentive>& each : result->get_incentive)
        if (each->type != kTeamPoints) give(each);
    if (const auto& points = result->event_point) {
        const int event = points->event_point_id > 0 ? points->event_point_id : battle.event_id;
        // The total replaces the stored one instead of adding to it, and 0 leaves the old one
        // standing. With event_point_id 0 and a battle of event 12, it goes under 12.
        if (points->event_current_point > 0) Sys::DataStore()->m_EventPoint[event] = points->event_current_point;
        // Afterwards the flag tells what happened: it is cleared when the prize was mailed after
        // all.
        for (const Ptr<EntityIncentive>& prize : points->event_mark_incentives)
            if (prize->to_inventory) prize->to_inventory = give(prize);  // others wait in the mail box
    }
    if (battle.IsBeaten() && EnemyDef::IsBigBossGuerrilla(battle.enemy_id))
        player.m_AcvRecord.IncValue(ACV_KIND::TOTAL_GUERRILLA_KILL, 1);
    Sys::DataStore()->UpdateAcvRecordUnlockStepLists();
    Sys::DataStore()->UpdateAgentUnlock();
    Sys::DataStore()->UpdateQuestUnlock();
    return taken;
}

// One that was found before its event began anew belongs to the run before: its reward is due, and nothing opens.
// False: it belongs to this run.
bool TakeBossResult::clearBefore(UserGameData& player, Taken& taken) const {
    constexpr double kDuration = 3600;
    const EntityBigBossData& battle = *result->battle_data;
    const Ptr<QuestStageData> stage = QuestDef::GetStageData(battle.stage_id);
    const Ptr<EntityEventQuest> event = stage ? QuestDef::GetEventQuest(stage->AreaData().m_EventId) : nullptr;
    // A battle counts as an hour long, so its end less 3600 seconds is when it was found. For a
    // run starting at 12:00, an end at 12:40 means 11:40, the run before; an end at 13:00 still
    // falls into this run.
    if (!event || battle.end_date.AddSeconds(-kDuration) >= event->start_date) return false;
    List<Ptr<QuestUnlockParam>>& old = player.m_QuestUnlockData._bk_areas;
    const auto last = std::find_if(old.rbegin(), old.rend(), [&](const auto& area) {
        return area->_area_id == stage->m_AreaId && area->_re_num < event->event_re;
    });
    // True even when nothing is paid, since the battle mustn't count for the present run. With an
    // old progress of 3 only stage 4 in normal mode pays, and raising it to 4 keeps that stage
    // from paying again.
    if (last == old.rend() || battle.is_ex_mode || stage->m_StageNo != (*last)->_stage_progress + 1) return true;
    ++(*last)->_stage_progress;
    reward(player, *stage, taken);
    return true;
}

// Whether this is a first clear is for clearBefore and clear to find out before they call; nothing
// here tests it.
void TakeBossResult::reward(UserGameData& player, const QuestStageData& stage, Taken& taken) const {
    const bool hard = result->battle_data->is_ex_mode, very_hard = result->battle_data->is_ex2_mode;
    const QuestIncentiveData reward = QuestDef::GetFirstClearReward(stage, hard, very_hard, *player.m_Inventory._arms);
    if (reward.m_Kind == INCENTIVE_KIND::NONE) return;
    taken.rewards.push_back(player.GiveIncentive(reward, very_hard ? "イベントステージ(VERYHARD)初回クリア報酬"
                                                         : hard ? "イベントステージ(HARD)初回クリア報酬"
                                                                : "イベントステージ初回クリア報酬"));
}

// Unless the player's own battle saw it fall, which has brought all this already.
void TakeBossResult::clear(UserGameData& player, Taken& taken) const {
    const EntityBigBossData& battle = *result->battle_data;
    const Ptr<QuestStageData> stage = QuestDef::GetStageData(battle.stage_id);
    if (!stage || EventDef::IsGuerrillaEvent(stage->AreaData().m_EventId)) return;
    UserQuestUnlockData& quests = player.m_QuestUnlockData;
    QuestUnlockParam& progress = quests.GetUnlockParam(stage->m_AreaId);
    const bool is_harder = QuestDef::ValidExDifficulty(*stage), hard = battle.is_ex_mode,
               very_hard = battle.is_ex2_mode;
    // Extra modes mark each stage, the normal mode only counts. At a progress of 3, stage 4 is
    // first; once it stands at 4, the same stage no longer matches.
    const bool is_first = is_harder && very_hard ? !quests.IsExtra2Clear(stage->m_StageId)
                          : hard                 ? !quests.IsExtraClear(stage->m_StageId)
                                                 : stage->m_StageNo == progress._stage_progress + 1;
    if (!is_first) return;
    // Read before the reward and progress change anything, because clearArea passes it to
    // WithNewGoods as the earlier state.
    const int goods = GoodsStepsOf(player, stage->AreaData().m_EventId);
    reward(player, *stage, taken);
    const List<Ptr<QuestAreaData>> behind = QuestDef::GetClearedStageUnlockAreaList(stage->m_StageId);
    for (const Ptr<QuestAreaData>& each : behind) quests.GetUnlockParam(each->m_AreaId).SetUnlock();
    if (!behind.empty()) CurrentSettings().SetQuestLastStage(behind[0]->GetStageIds().front(), false, false);
    if (very_hard) {
        quests.SetExtra2Clear(stage->m_StageId);
        progress._stage_progress_ex2 += is_harder;
    } else if (hard) {
        quests.SetExtraClear(stage->m_StageId);
        progress._stage_progress_ex += is_harder;
    } else {
        ++progress._stage_progress;
    }
    taken.is_first = true;
    const auto tell = [&](const Novel_TblRow* story) {
        if (!story) return;
        player.m_HistoryData.SetNovelUnlock(story->_novel_id);
        taken.stories.push_back(story->_novel_id);
    };
    if (!hard) tell(NovelDef::GetNovel(NOVEL_KIND::STAGE_CLEAR, stage->m_StageId));
    // Asked after the counts above have moved; before that, an area's last stage wouldn't complete
    // it.
    const bool is_area_clear = !is_harder  ? progress.IsAreaClear()
                               : very_hard ? progress.IsAreaClearEx2()
                               : hard      ? progress.IsAreaClearEx()
                                           : progress.IsAreaClear();
    if (is_area_clear) {
        clearArea(player, *stage, goods, taken);
        if (!hard) tell(NovelDef::GetNovel(NOVEL_KIND::AREA_CLEAR, stage->m_AreaId));
        if (!hard && stage->AreaData().m_QuestKind == QUEST_KIND::EX_TOWER) {
            const int event = stage->AreaData().m_EventId;
            tell(NovelDef::GetGroupNovel(fmt::format("event{}", event), NOVEL_KIND::AREA_CLEAR_STEP,
                                         quests.GetCleardAreaCount(QUEST_KIND::EX_TOWER, event)));
        }
    } else if (CurrentSettings().m_QuestLastStageId == stage->m_StageId) {
        // The next stage is taken to have the next id. If a newly unlocked area claimed the
        // setting above, it no longer names this stage and stays put.
        ++CurrentSettings().m_QuestLastStageId;
    }
    player.m_AcvRecord.SetAreaClear(quests, stage->AreaData());
}

// Harder ways that open with it, and the event's end.
void TakeBossResult::clearArea(UserGameData& player, const QuestStageData& stage, int goods, Taken& taken) const {
    const EntityBigBossData& battle = *result->battle_data;
    const QuestAreaData& area = stage.AreaData();
    const Ptr<EntityEventQuest> event = QuestDef::GetEventQuest(area.m_EventId);
    const EX_TOWER_KIND kind = QuestDef::GetExTowerKind(area.m_AreaId);
    const bool is_hunt = kind == EX_TOWER_KIND::BIG_BOSS && event && event->ex_tower_tab == EX_TOWER_TAB::NORMAL;
    const bool is_fortress = kind == EX_TOWER_KIND::FORTRESS;
    std::string way;
    // Normal leads to HARD, HARD to VERYHARD, and VERYHARD to nothing. A fortress announces HARD
    // only when clearing it unlocks another area; with no way at all, new goods can still make
    // news.
    if (battle.is_ex_mode)
        way = !battle.is_ex2_mode && QuestDef::ValidVeryHard(stage) && !is_fortress ? "VERYHARD" : "";
    else if ((is_hunt && area.m_AreaNo == 1) || (QuestDef::ValidHard(stage) && !is_fortress) ||
             !QuestDef::GetClearedUnlockAreaList(area.m_AreaId).empty())
        way = "HARD";
    const std::string news =
        WithNewGoods(way.empty() ? "" : way + "エリアが解放されました", player, area.m_EventId, goods);
    if (!news.empty()) taken.messages.push_back(news);
    if (battle.is_ex_mode) return;
    const List<Ptr<QuestAreaData>> areas = QuestDef::GetExTowerDataList(area.m_EventId);
    List<int>& done = player.m_QuestUnlockData.m_AllClearEventId;
    // Extra modes have returned above, so only a normal clear of the last area in the list ends
    // the event, and it is noted once.
    if (!areas.empty() && areas.back()->m_AreaId == area.m_AreaId && !done.Contains(area.m_EventId))
        done.push_back(area.m_EventId);
}

// Each extreme level opens when a certain one falls to its finder alone, at one go. Those of sudden bosses follow them.
void TakeBossResult::openExtremes(UserGameData& player, Taken& taken) const {
    const EntityBigBossData& battle = *result->battle_data;
    const Ptr<QuestStageData> stage = QuestDef::GetStageData(battle.stage_id);
    if (!stage || stage->AreaData().m_AreaNo != 2 ||
        QuestDef::GetExTowerKind(stage->m_AreaId) != EX_TOWER_KIND::BIG_BOSS)
        return;
    const auto [first, goals] = ExtremeLevelsOf(stage->m_AreaId);
    QuestUnlockParam& progress = player.m_QuestUnlockData.GetUnlockParam(stage->m_AreaId);
    const int open = progress._extreme;
    // open counts the levels already there and is the index into goals too, hence open < 3 before
    // goals is read. With first at 10 and open at 1, progress must be 10 or more and the stage
    // goals[1]; _extreme becomes 2 and the message names EXTREME2.
    if (!battle.is_rescue && battle.attack_count == 1 && !battle.is_skip && open < 3 &&
        progress._stage_progress >= first - 1 + open && stage->m_StageNo == goals[static_cast<std::size_t>(open)]) {
        ++progress._extreme;
        taken.messages.push_back(fmt::format("ポーラリオ討伐戦EXTREME{}が\n解放されました", open + 1));
    } else if (taken.is_first && stage->m_StageNo == first + 2 && IsRemoteOn("BigBossOnlyCampEnable")) {
        taken.messages.push_back("ポーラリオ討伐戦陣営戦が\n解放されました");
    }
    // Independent of the branches above, so one battle can announce both. With first at 10, a
    // first clear of stage 11 gives step 2.
    if (const int step = stage->m_StageNo - first + 1; taken.is_first && step >= 1 && step <= 3)
        taken.messages.push_back(fmt::format("ポーラリオ亜種戦EXTREME{}が\n解放されました", step));
}

}  // namespace zel
