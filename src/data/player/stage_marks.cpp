/*
 * Works out what a map shows of one stage on one difficulty. MarksOf reads the player's progress,
 * asks IsHarderWayClosed and WhyBossWaits for what holds the stage back, and combines the answers
 * into flags and texts. Stages of a sub-event with a promised stage take a short way of their own
 * and return early. For the last levels of a big boss, ExtremeLevelsOf gives the numbers that both
 * the check and its explanation rest on.
 */
#include "data/player/stage_marks.h"

#include "data/defs/difficulty_set.h"
#include "data/defs/enums/mode.h"
#include "data/defs/enums/quest.h"
#include "data/defs/params/quest.h"
#include "data/player/event_areas.h"
#include "data/player/quest_data.h"
#include "data/player/quest_def.h"
#include "data/player/remote.h"
#include "data/player/user_game_data.h"
#include "data/player/user_setting.h"
#include "net/records/events.h"

namespace zel {

using enum EX_QUEST_DIFFICULTY;

// On a harder way the last area of a fortress waits for those before it, as it does on the first.
static bool IsHarderWayClosed(const QuestAreaData& area, const QuestUnlockParam& progress,
                              EX_QUEST_DIFFICULTY difficulty) {
    if (difficulty == NORMAL) return false;
    // Outside a fortress, HARD opens once the area is cleared on the first way, and the way above
    // it once the area is cleared on HARD.
    if (QuestDef::GetExTowerKind(area.m_AreaId) != EX_TOWER_KIND::FORTRESS)
        return !(difficulty == HARD ? progress.IsAreaClear() : progress.IsAreaClearEx());
    // Area 5 looks at areas 1 to 4 and area 10 at 6 to 9; the others never wait here.
    if (area.m_AreaNo != 5 && area.m_AreaNo != 10) return false;
    for (int no = area.m_AreaNo - 4; no < area.m_AreaNo; ++no) {
        const Ptr<QuestAreaData> other = QuestDef::GetExTowerAreaData(area.m_EventId, no);
        // An area that can't be found counts as not cleared, so the way stays closed.
        if (!other) return true;
        const QuestUnlockParam& there = CurrentPlayer().m_QuestUnlockData.GetUnlockParam(other->m_AreaId);
        // A clear on either harder way is enough, whichever of them is asked for.
        if (!there.IsAreaClearEx() && !there.IsAreaClearEx2()) return true;
    }
    return false;
}

ExtremeLevels ExtremeLevelsOf(int area_id) {
    // The goals belong to the stages from first on, in order: below area 100038, stage 41 goes
    // with stage 20, 42 with 30 and 43 with 40.
    return area_id < 100038 ? ExtremeLevels{41, {20, 30, 40}} : ExtremeLevels{31, {20, 25, 30}};
}
static std::string ExtremeTerms(const QuestStageData& stage) {
    const QuestAreaData& area = stage.AreaData();
    const auto [first, goals] = ExtremeLevelsOf(area.m_AreaId);
    const int step = stage.m_StageNo - first;
    // Also keeps the index into the three goals in range, as at() would throw otherwise.
    if (step < 0 || step > 2) return "";
    const auto level = [&](int number) {
        const Ptr<QuestStageData> other = area.GetStageData(number);
        return other ? other->QuestDiff().Main_Boss_Lv : 0;
    };
    // In area 100038, stage 32 is step 1: the text names EXTREME1 and the boss level of stage 25.
    // Stage 31 is step 0 and names the boss level of stage 30 instead, the stage just before the
    // first extreme one.
    return fmt::format("{}クリア後、\nLv{}のポーラリオを救援なし＆\n1回のバトル(30ターン以内)で討伐成功",
                       step == 0 ? fmt::format("Lv{}", level(first - 1)) : fmt::format("EXTREME{}", step),
                       level(goals.at(static_cast<std::size_t>(step))));
}

// They wait for those who have shown that they need no help.
static std::string WhyBossWaits(const QuestStageData& stage, const QuestUnlockParam& progress) {
    const QuestAreaData& area = stage.AreaData();
    if (QuestDef::GetExTowerKind(area.m_AreaId) != EX_TOWER_KIND::BIG_BOSS) return "";
    if (QuestDef::IsBigBossExtremeStage(stage)) {
        // With first at 31, stage 31 needs _extreme to be at least 1, and stage 33 at least 3.
        return progress._extreme <= stage.m_StageNo - ExtremeLevelsOf(area.m_AreaId).first
                   ? "解放条件を\n満たして\nいません"
                   : "";
    }
    // Only the third area hangs on the remote switch; other ordinary big boss stages don't wait.
    return area.m_AreaNo == 3 && !IsRemoteOn("BigBossOnlyCampEnable") ? "現在プレイ\n出来ません" : "";
}

StageMarks MarksOf(const QuestStageData& stage, EX_QUEST_DIFFICULTY difficulty) {
    UserQuestUnlockData& quests = CurrentPlayer().m_QuestUnlockData;
    const QuestAreaData& area = stage.AreaData();
    const QuestUnlockParam progress = quests.GetUnlockParam(area.m_AreaId);
    const bool has_ways = QuestDef::ValidExDifficulty(area);
    const bool all_open = area.m_EventId > 0 && EventDef::IsAllOpen(area.m_EventId);
    // An area without difficulties goes by its normal progress, whatever difficulty was passed.
    const int won = !has_ways || difficulty == NORMAL ? progress._stage_progress
                    : difficulty == HARD              ? progress._stage_progress_ex
                                                      : progress._stage_progress_ex2;
    // An event that is all open lifts the area's lock and the harder way's condition, but not what
    // WhyBossWaits finds.
    const bool closed = !all_open && (progress.IsLock() || (has_ways && IsHarderWayClosed(area, progress, difficulty)));

    StageMarks marks;
    const std::string waits = WhyBossWaits(stage, progress);
    const bool is_extreme = QuestDef::IsBigBossExtremeStage(stage);
    if (!waits.empty()) marks.terms = is_extreme ? ExtremeTerms(stage) : "現在プレイできません";
    const bool is_sudden = QuestDef::GetExTowerKind(area.m_AreaId) == EX_TOWER_KIND::GUERRILLA;  // it chooses itself
    const Ptr<EntityEventQuest> event = area.m_EventId > 0 ? QuestDef::GetEventQuest(area.m_EventId) : nullptr;
    if (event && event->sub_event_flg && area.m_PromiseStage > 0) {  // once, and behind a stage of the event itself
        marks.is_open = quests.IsStageClear(area.m_PromiseStage, true);
        marks.is_cleared = quests.IsStageClear(stage.m_StageId, false);
        marks.is_next = marks.is_open && !marks.is_cleared;
        // The first reason that fits is shown. An event that has ended shows in this text alone,
        // as is_open doesn't look at the date.
        marks.why = !event->IsValidDate() ? "イベントは\n終了しました"
                    : marks.is_cleared    ? "クリア済み"
                    : marks.is_open       ? ""
                                          : "未到達の\nステージです";
        return marks;
    }
    // With 4 stages won, stages up to 5 are open. Extreme stages skip that count, because
    // WhyBossWaits has checked their own condition, and a guerrilla stage skips every check.
    marks.is_open = is_sudden || (waits.empty() && !closed && (all_open || is_extreme || won >= stage.m_StageNo - 1));
    marks.is_cleared = !has_ways || difficulty == NORMAL ? quests.IsStageClear(stage.m_StageId, all_open)
                       : difficulty == HARD              ? quests.IsExtraClear(stage.m_StageId)
                                                         : quests.IsExtra2Clear(stage.m_StageId);
    // With 4 won, only stage 5 can be next; stages won before are open but not next.
    marks.is_next = marks.is_open && !is_sudden && !marks.is_cleared && won + 1 == stage.m_StageNo;
    // Without a way of its own, the harder kind shows once it was won.
    const bool ex = has_ways ? difficulty != NORMAL : quests.IsExtraClear(stage.m_StageId);
    marks.has_missions = marks.is_cleared && QuestDef::ValidChallengeMission(stage);
    // An area without difficulties whose stage has an extra clear reports HARD, so that its
    // missions are read from there.
    marks.way = !ex ? NORMAL : has_ways ? difficulty : HARD;
    if (marks.has_missions) marks.missions = quests.GetChallengeClear(stage.m_StageId, ex, marks.way == VERY_HARD);

    // The order decides which text wins: the event's end, then a waiting boss, then progress, then
    // stages that are played once. ValidStage comes last, so it is asked only for open stages.
    if (event && !event->IsValidDate())
        marks.why = "イベントは\n終了しました";
    else if (!waits.empty())
        marks.why = waits;
    else if (!marks.is_open)
        marks.why = "未到達の\nステージです";
    else if (marks.is_cleared && Params::Quest()->PlayOnceStageIds.Contains(stage.m_StageId))
        marks.why = "クリア済み";
    else if (area.m_QuestKind == QUEST_KIND::EX_TOWER &&
             !QuestDef::ValidStage(stage.m_StageId, has_ways && difficulty != NORMAL,
                                   has_ways && difficulty == VERY_HARD, false))
        marks.why = quests.IsDailyAreaCleared(area.m_AreaId) ? "本日はこれ以上挑戦できません"
                                                             : "このステージはプレイできません";
    return marks;
}

}  // namespace zel
