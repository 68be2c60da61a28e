/*
 * Settles a finished or skipped battle: pays gold and experience, records missions and first
 * clears, hands out items, raises the counters and books what the server granted. Both entry
 * points, SaveLastResultAndUnlockCheck and SaveLastResultQuestSkip, run these steps through Apply,
 * then refresh what depends on them and save the player's data. What the following page has to
 * show is gathered in a ToQuest along the way. The steps share the battle setting and the current
 * player, and later ones read what earlier ones wrote, so their order matters.
 * UpdateCurrentChallengeMission stands apart: it marks and announces missions without paying for
 * them.
 */
#include "battle/flow/rewards.h"

#include <numeric>

#include "app/outside/external.h"
#include "app/outside/social.h"
#include "app/util/random.h"
#include "battle/model/hub.h"
#include "battle/model/tutorial_checker.h"
#include "battle/records/battle_counts.h"
#include "battle/records/battle_rules.h"
#include "battle/records/battle_setting.h"
#include "battle/records/found_items.h"
#include "battle/records/player_param.h"
#include "battle/records/score_rank.h"
#include "data/actions/exchange.h"
#include "data/defs/enums/achievement.h"
#include "data/defs/enums/lesson.h"
#include "data/defs/enums/mode.h"
#include "data/defs/enums/quest.h"
#include "data/defs/enums/shop.h"
#include "data/defs/item_count.h"
#include "data/defs/log_parameter.h"
#include "data/defs/params/common.h"
#include "data/defs/reward.h"
#include "data/defs/tables/agents.h"
#include "data/player/agent_def.h"
#include "data/player/agents.h"
#include "data/player/arms_def.h"
#include "data/player/data_store.h"
#include "data/player/deals.h"
#include "data/player/event_def.h"
#include "data/player/novel_def.h"
#include "data/player/quest_data.h"
#include "data/player/quest_def.h"
#include "data/player/user_game_data.h"
#include "data/player/user_setting.h"
#include "engine/base/text.h"
#include "net/connection/sys_net.h"
#include "net/messages/daily.h"
#include "net/messages/rankings.h"
#include "net/records/account.h"
#include "ui/common/deal.h"
#include "ui/common/root.h"

namespace zel {

namespace {

// Item id under which the tickets granted by the server are put among the materials.
constexpr int kVoteTicket = 7500;

// Towers without an end pay by score alone.
bool IsPaid(const BattleSetting& setting) {
    // A lost battle never passes. BIG_BOSS quests are let in by a condition of their own in
    // UpdateClearIncentive, for drawn items and first clears.
    return setting.m_QuestResult == QUEST_RESULT::WIN &&
           (setting.m_IsStory || (setting.m_IsTower && !setting.m_IsInfinityTower));
}

void Report(const BattleSetting& setting, bool won, const std::string& missions) {
    // The "continue" value joins two bits: 1 if no gem continue is left, 2 if no item continue is
    // left. With both used up it is 3, with some of both left 0.
    List<LogParameter> log{
        {"stage_id", setting.m_QuestStageID},
        {"step", 2},
        {"result", won},
        {"continue", (setting.m_RestContinueUseGemCnt == 0 ? 1 : 0) + (setting.m_RestContinueUseItemCnt == 0 ? 2 : 0)},
        {"agent_id", static_cast<int>(setting.m_AgentID)},
        {"missions", missions}};
    if (won) log.push_back({"gold", setting.GetGold()});
    Sys::Net()->SendActivityLog("stage", log);
}
// Flags true, false, true become "1,0,1"; an empty set gives an empty text.
template <class Flags>
std::string FlagText(const Flags& flags) {
    std::string text;
    for (const bool flag : flags) text += text.empty() ? (flag ? "1" : "0") : (flag ? ",1" : ",0");
    return text;
}

// ---- Gold and experience --------------------------------------------------------------------------------------------

void PayGold(const BattleSetting& setting, int gold) {
    Sys::DataStore()->AddCapital(ACV_REWARD_KIND::GOLD, gold);
    const char* place = QuestDef::IsStory(setting.m_QuestKind)        ? "ノーマルステージバトルクリア"
                        : setting.m_QuestKind == QUEST_KIND::EX_TOWER ? "イベントステージバトルクリア"
                                                                      : "バトルクリア";
    EventCounter::Get().AnalyticsGetCapitalEvent(REQUIRE_CAP_TYPE::GOLD, place, gold);
}
// Runs before the rewards are drawn. Gold that DrawRewards adds to the setting later isn't in this
// sum, which is why it is paid there separately.
void UpdateGold(const BattleSetting& setting) {
    if (IsPaid(setting)) PayGold(setting, setting.GetGold());
}

void UpdateAgentExp(BattleSetting& setting) {
    if (!IsPaid(setting)) return;
    UserAgentUnlockData& agents = CurrentPlayer().m_AgentUnlockData;
    for (std::size_t i = 0; i < setting.m_SetPlParams.size(); ++i) {
        const PlayerParam& pl = *setting.m_SetPlParams[i];
        // This ends the whole loop, not just this turn of it: whoever stands behind a helper or a
        // sample in the list gets no experience either.
        if (pl._is_helper || pl._is_sample) return;
        AgentUnlockParam& agent = *agents.GetParam(pl._agent_id);
        // The level and experience from before the growth are kept in the started params; they
        // have to be copied before the agent is changed below.
        setting.m_PlStartedParams[i]->_agent_lv = agent._lv;
        setting.m_PlStartedParams[i]->_agent_exp = agent._exp;
        // Experience is a running total that a new level doesn't reduce. With 900 and 300 earned
        // it becomes 1200; if that is worth two levels, an agent of level 10 reaches 12 and keeps
        // the 1200.
        const int growth = agent.GetInfo()._exp_grow, exp = agent._exp + setting.m_Exp;
        const int level = agent._lv + AgentDef::GetLevelUpCalc(growth, agent._lv, exp, agent._grow);
        // At the highest level the total is pinned to the value from the table, so it can't grow
        // further with later battles.
        agent._exp = level == agent.GetMaxLevel() ? AgentDef::GetNextLevelExp(growth, level) : exp;
        agents.SetStatus(pl._agent_id, level, false);
        agents.UpdateInheritStatus(pl._agent_id, false);
    }
}

// ---- Missions, first clears and items -------------------------------------------------------------------------------

std::string UpdateMissions(const BattleSetting& setting, const QuestStageData& stage, ToQuest& next) {
    UserQuestUnlockData& quests = CurrentPlayer().m_QuestUnlockData;
    UserAcvRecord& record = CurrentPlayer().m_AcvRecord;
    const bool ex = setting.m_IsExMode, ex2 = setting.m_IsEx2Mode;
    // The empty text ends up in the activity log. A stage whose missions were all cleared before
    // stops here too, so its reward isn't given again.
    if (!setting.m_IsChallengeMission || !QuestDef::ValidChallengeMission(stage) ||
        quests.IsMasterClear(stage.m_StageId, ex, ex2))
        return "";
    // Starts from what earlier battles have achieved: missions may be cleared one by one over
    // several battles, and each is counted just the first time.
    UserQuestUnlockData::Missions flags = quests.GetChallengeClear(stage.m_StageId, ex, ex2);
    for (std::size_t i = 0; i < flags.size(); ++i)
        if (!flags[i] && IsClear(*stage.m_ChallengeMissionList[i], setting.m_ActualParam, true)) {
            flags[i] = true;
            record.IncValue(ACV_KIND::TOTAL_MISSION_CLEAR, 1);
        }
    // The reward for the full set hangs on what this call returns, so the flags must be complete
    // before it.
    if (quests.SetChallengeClear(stage.m_StageId, flags, ex, ex2)) {
        const QuestIncentiveData reward =
            CurrentPlayer().GiveIncentive(stage.GetMasterClearReward(ex, ex2), "ミッションコンプリート報酬");
        record.IncValue(ACV_KIND::TOTAL_MISSION_COMPLETE, 1);
        // Counted afresh from the quest data rather than raised by one, so it has to follow
        // SetChallengeClear.
        record.SetValue(ACV_KIND::TOTAL_MASTER_CLEAR, quests.GetMasterClearCount());
        next.mission_rewards.push_back(reward);
    }
    return FlagText(flags);
}

// Null is allowed, so the result of a lookup can be passed straight in. A story found is unlocked
// and queued for the next page, in the order of the calls.
void PlayNovel(const Novel_TblRow* novel, ToQuest& next) {
    if (!novel) return;
    CurrentPlayer().m_HistoryData.SetNovelUnlock(novel->_novel_id);
    next.stories.push_back(novel->_novel_id);
}

// The steps of a first clear, with what they share. It holds references and must not outlive the
// call that builds it. IsFirst has to be asked before Progress, which changes its answer, and
// ClearArea has to come after Progress, whose counters it reads.
struct Clear {
    const BattleSetting& setting;
    const QuestStageData& stage;
    const QuestAreaData& area;
    QuestUnlockParam& progress;
    ToQuest& next;
    bool again;  // of an event that was all cleared before
    // These initial values read the references above, so they have to stay declared below them.
    bool ex = setting.m_IsExMode, ex2 = setting.m_IsEx2Mode;
    bool harder = QuestDef::ValidExDifficulty(stage);
    // Taken when the object is built, before the clear is recorded, so that ClearArea can tell
    // whether the event's goods have moved on since.
    int goods = GoodsStepsOf(CurrentPlayer(), area.m_EventId);

    bool IsFirst() const {
        const UserQuestUnlockData& quests = CurrentPlayer().m_QuestUnlockData;
        if (harder && ex2) return !quests.IsExtra2Clear(stage.m_StageId);
        if (ex) return !quests.IsExtraClear(stage.m_StageId);
        if (!harder && again) return !progress.IsStageClear(stage.m_StageNo, true);
        // Just the stage that is next in order counts: with a progress of 4 that is stage 5, while
        // a replay of stage 3 is no first clear.
        return stage.m_StageNo == progress._stage_progress + 1;
    }

    void OpenNext() const {
        UserSettingData& settings = CurrentSettings();
        // Stage ids within an area follow one another, so the next one is this id plus one. The
        // remembered last stage is reset to 0.
        if (setting.m_IsStory && stage.m_StageNo < QuestDef::QUEST_STAGE_MAX) {
            next.opened_stage = stage.m_StageId + 1;
            settings.SetQuestLastStage(0, false, false);
        } else if ((setting.m_IsExTower || setting.m_IsBigBossStage) && stage.m_StageNo < area.GetStageCount()) {
            // Event towers and raids remember the following stage instead, in the difficulty just
            // played.
            settings.SetQuestLastStage(stage.m_StageId + 1, ex, ex2);
        } else {
            // Reached at the last stage of an area, and by quests of the other kinds: areas that
            // wait for this stage are unlocked. An empty list does nothing.
            for (const Ptr<QuestAreaData>& behind : QuestDef::GetClearedStageUnlockAreaList(stage.m_StageId))
                CurrentPlayer().m_QuestUnlockData.GetUnlockParam(behind->m_AreaId).SetUnlock();
        }
    }

    void Reward() const {
        const QuestIncentiveData reward =
            QuestDef::GetFirstClearReward(stage, ex, ex2, *CurrentPlayer().m_Inventory._arms);
        if (reward.m_Kind == INCENTIVE_KIND::NONE) return;
        const char* place = QuestDef::IsStory(area.m_QuestKind)        ? "ノーマルステージ初回クリア報酬"
                            : area.m_QuestKind != QUEST_KIND::EX_TOWER ? "初回クリア報酬"
                            : ex2 ? "イベントステージ(VERYHARD)初回クリア報酬"
                            : ex  ? "イベントステージ(HARD)初回クリア報酬"
                                  : "イベントステージ初回クリア報酬";
        // What GiveIncentive returns is listed, not what was asked for, since it also tells
        // whether the reward went to the mail box.
        next.rewards.push_back(CurrentPlayer().GiveIncentive(reward, place));
    }

    void Progress() const {
        UserQuestUnlockData& quests = CurrentPlayer().m_QuestUnlockData;
        if (ex2) {
            quests.SetExtra2Clear(stage.m_StageId);
            // The flag is added as 0 or 1: a stage without difficulties of its own is marked as
            // cleared but doesn't move the separate progress.
            progress._stage_progress_ex2 += harder;
        } else if (ex) {
            quests.SetExtraClear(stage.m_StageId);
            progress._stage_progress_ex += harder;
        } else if (again) {
            // One bit for each stage, counted from 1: stage 3 sets 1 << 2, which is 4. The normal
            // progress stays untouched.
            progress._sub_first_bits |= 1 << (stage.m_StageNo - 1);
        } else {
            // IsFirst has let through the next stage in order alone, so afterwards the progress
            // equals this stage's number.
            ++progress._stage_progress;
        }
    }

    // That opens once the area is cleared.
    std::string HarderWay() const {
        // Gives the name of the difficulty to announce, or an empty text if there is none. A
        // fortress announces neither its hard nor its very hard way.
        const bool is_fortress = QuestDef::GetExTowerKind(area.m_AreaId) == EX_TOWER_KIND::FORTRESS;
        if (ex || ex2) return !ex2 && QuestDef::ValidVeryHard(stage) && !is_fortress ? "VERYHARD" : "";
        if (QuestDef::ValidHard(stage)) return is_fortress ? "" : "HARD";
        // An area without a hard way of its own can still open others. For story areas that is
        // announced once the player has a hard level above 0.
        const bool is_open =
            !QuestDef::IsStory(area.m_QuestKind) || CurrentPlayer().m_QuestUnlockData.GetHardLevel() > 0;
        return is_open && !QuestDef::GetClearedUnlockAreaList(area.m_AreaId).empty() ? "HARD" : "";
    }

    void ClearArea() const {
        const bool cleared = harder && ex2  ? progress.IsAreaClearEx2()
                             : harder && ex ? progress.IsAreaClearEx()
                             : again        ? !progress.IsStageClear(stage.m_StageNo, true)
                                            : progress.IsAreaClear();
        if (!cleared) return;
        const std::string way = HarderWay();
        // Without a harder way the text starts out empty, but new goods alone can still make a
        // message of it.
        const std::string news =
            WithNewGoods(way.empty() ? "" : way + "エリアが開放されました", CurrentPlayer(), area.m_EventId, goods);
        if (!news.empty()) next.messages.push_back(news);
        // The stories, the mark for the whole event and the end of the story belong to the normal
        // difficulty.
        if (ex || ex2) return;
        PlayNovel(NovelDef::GetNovel(NOVEL_KIND::AREA_CLEAR, area.m_AreaId), next);
        if (area.m_QuestKind == QUEST_KIND::EX_TOWER) {
            // The count already includes this area. For event 2001 with three areas cleared, the
            // group "event2001" is searched for step 3.
            const int count = CurrentPlayer().m_QuestUnlockData.GetCleardAreaCount(area.m_QuestKind, area.m_EventId);
            PlayNovel(
                NovelDef::GetGroupNovel(fmt::format("event{}", area.m_EventId), NOVEL_KIND::AREA_CLEAR_STEP, count),
                next);
            const List<Ptr<QuestAreaData>> areas = QuestDef::GetExTowerDataList(area.m_EventId);
            List<int>& all_clear = CurrentPlayer().m_QuestUnlockData.m_AllClearEventId;
            // Clearing the last area in the list marks the whole event, and once only.
            // UpdateClearIncentive has read this list already, so the mark takes effect from the
            // next battle on.
            if (!areas.empty() && areas.back()->m_AreaId == area.m_AreaId && !all_clear.Contains(area.m_EventId))
                all_clear.push_back(area.m_EventId);
        }
        // The story has ended if no story area carries the next number.
        next.is_story_end =
            area.m_QuestKind == QUEST_KIND::STORY && !QuestDef::GetAreaData(QUEST_KIND::STORY, area.m_AreaNo + 1);
    }

    void RemoveNotification() const {
        using N = TUTORIAL_PUSH_NOTIFICATION;
        // A waiting notification is removed when the stage it points to is cleared: NEXT_1_8 goes
        // with stage 8 of area 1. Any other pairing leaves it alone.
        static constexpr std::pair<N, int> kStages[] = {
            {N::NEXT_1_5, 5}, {N::NEXT_1_6, 6}, {N::NEXT_1_8, 8}, {N::NEXT_1_10, 10}};
        for (const auto& [notification, stage_no] : kStages)
            if (Sys::DataStore()->m_TutorialPushNotification == notification && area.m_AreaNo == 1 &&
                stage.m_StageNo == stage_no)
                return Sys::DataStore()->RemoveTutorialPushNotification();
    }
};

void DrawRewards(BattleSetting& setting, const QuestStageData& stage) {
    // An index is drawn into this list below, so it must not be empty.
    if (stage.m_ResultRewardItemIds.empty()) return;
    // Each rate is a chance of its own: three of them give three items at most, and the same item
    // may come up more than once.
    for (const int rate : stage.m_ResultRewardFrameRates)
        if (UniUtil::CheckRate(rate)) {
            // The index is drawn by the weights and used on the item ids, so both lists have to be
            // in the same order.
            const int drawn = UniUtil::DevideRandom(stage.m_ResultRewardItemRates);
            const ItemIdCount& item = stage.m_ResultRewardItemIds[drawn];
            if (item.item_id == kGoldItem) {  // told with the rest, which is paid already
                setting.m_Gold += item.count;
                PayGold(setting, item.count);
            } else if (const item_master_tblRow* info = ItemDef::GetItem(item.item_id)) {
                // Rarity counts from 1 in the item table and is passed on from 0. An id that the
                // table doesn't know is skipped.
                setting.AddRewardItem(item, info->_rare - 1, true);
            }
        }
}

void Deliver(BattleSetting& setting, const List<ItemIdCount>& items, const std::string& mail, const std::string& place,
             int event_id) {
    UserInventoryData& bag = CurrentPlayer().m_Inventory;
    for (const ItemIdCount& item : items) {
        // Gold was paid when it was earned or drawn; giving it here would pay it twice.
        if (item.item_id == kGoldItem) continue;
        // The marks are cleared before each item, so that one found set afterwards can come from
        // this item alone, whichever bag it went to.
        bag._arms->_is_new = bag._camp_cat->_is_new = bag._material->_is_new = false;
        CurrentPlayer().GiveIncentive({INCENTIVE_KIND::ITEM, item.item_id, item.count, mail, 0, 0}, place, event_id);
        const bool is_new = bag._arms->_is_new || bag._camp_cat->_is_new || bag._material->_is_new;
        if (is_new && !setting.m_New_Items.Contains(item.item_id)) setting.m_New_Items.push_back(item.item_id);
    }
}

void UpdateClearIncentive(BattleSetting& setting, ToQuest& next) {
    // A lost battle ends here: what enemies dropped isn't delivered either.
    if (setting.m_QuestResult != QUEST_RESULT::WIN) return;
    const QuestStageData& stage = setting.GetStageData();
    const QuestAreaData& area = stage.AreaData();
    UserQuestUnlockData& quests = CurrentPlayer().m_QuestUnlockData;
    // Stands outside the condition below, so missions also count in towers without an end, which
    // pay neither gold nor first clears.
    const std::string missions = UpdateMissions(setting, stage, next);

    if (IsPaid(setting) || setting.m_QuestKind == QUEST_KIND::BIG_BOSS) {
        DrawRewards(setting, stage);
        const QuestCharaEventParam* event =
            setting.m_IsExTower ? EventDef::GetCharaEventParam(setting.m_QuestEventID) : nullptr;
        // Holds for events that let their clear history start over, once the player has been
        // through all of them. It is read before ClearArea can add this event to the list.
        const bool again =
            event && event->_restart_clear_history && quests.m_AllClearEventId.Contains(setting.m_QuestEventID);
        const Clear clear{setting, stage, area, quests.GetUnlockParam(area.m_AreaId), next, again};
        if (clear.IsFirst()) {
            clear.OpenNext();
            clear.Reward();
            clear.Progress();
            // Comes before ClearArea, so the story of the stage plays ahead of the one for the
            // area.
            if (!clear.ex && !clear.ex2) PlayNovel(NovelDef::GetNovel(NOVEL_KIND::STAGE_CLEAR, stage.m_StageId), next);
            clear.ClearArea();
            clear.RemoveNotification();
        }
    }
    // DrawRewards has filled this list above, so the delivery has to follow it.
    Deliver(setting, setting.m_Reward_Items, "ステージクリアで取得", "ステージクリア", setting.m_QuestEventID);
    Deliver(setting, setting.m_Drop_Items, "バトルで敵から取得", "バトルドロップ", 0);
    if (setting.m_QuestEventID == 5100) quests.AddDailyAreaCleared(area.m_AreaId);
    EventCounter::Get().AnalyticsLogEvent(
        "select_content",
        {{"content_type", fmt::format("{}_{}", Lower(EnumText(setting.m_QuestKind)), setting.m_QuestStageID)},
         {"item_id", AgentDef::GetName(setting.m_AgentID) + "[WIN]"},
         {"value", "1"}});
    // Wins are logged here, with the missions as they stand over all battles; a lost battle is
    // logged by SaveLastResultAndUnlockCheck.
    Report(setting, true, missions);
}

// ---- Counters -------------------------------------------------------------------------------------------------------

void UpdateUserAcvRecord(const BattleSetting& setting) {
    UserAcvRecord& record = CurrentPlayer().m_AcvRecord;
    using K = ACV_KIND;
    using D = ACV_DAY_KIND;
    using W = ACV_WEEK_KIND;
    // The best score is only ever replaced by a higher one, and just in score mode in a tower
    // without an end.
    if (setting.m_IsScoreMode && setting.m_IsInfinityTower && setting.m_Score > record.GetMaxBtlScore())
        record.SetMaxBtlScore(setting.m_Score);
    if (setting.m_QuestResult == QUEST_RESULT::WIN) {
        // UpdateClearIncentive has run before, so the quest data passed on here already includes
        // this clear.
        const QuestAreaData& area = setting.m_QuestStageData->AreaData();
        record.SetAreaClear(CurrentPlayer().m_QuestUnlockData, area);
        record.SetStageClear(area);
        record.IncTotalQuestClear(1);
    }
    const BattleActualParam& actual = setting.m_ActualParam;
    // From here on the counters rise after a lost battle too.
    record.IncValue(K::TOTAL_KILL_BRAVO, setting.m_KillEmNum);
    record.IncValue(K::TOTAL_USE_SKILL, actual._use_skill_count);
    record.IncValueDaily(D::TOTAL_USE_SKILL, actual._use_skill_count);
    record.IncValue(K::LIMIT_COMBO, actual._limit_combo);
    record.IncValue(K::TOTAL_GOLD_SHELL_PANEL, actual._gold_shell_panel);
    record.IncValue(K::TOTAL_KILL_EVENT_ENEMY, setting.m_EventEnemyKillNum);

    // The counters of one agent type: enemies defeated, bosses defeated and agents used, over the
    // day, the week or for good.
    struct OfType {
        D kill;
        K boss;
        W boss_of_week;
        K used;
        D used_today;
        W used_this_week;
    };
    // The rows must keep the order attack, defence, technical, special: the row number is compared
    // with the agent's type and also picks the entry in the kill lists.
    static constexpr OfType kTypes[] = {
        {D::TOTAL_KILL_BRAVO_ATTACK, K::TOTAL_KILL_SP_BRAVO_ATTACK, W::TOTAL_KILL_SP_BRAVO_ATTACK,
         K::TOTAL_USE_AGENT_ATTACK, D::TOTAL_USE_AGENT_ATTACK, W::TOTAL_USE_AGENT_ATTACK},
        {D::TOTAL_KILL_BRAVO_DEFENCE, K::TOTAL_KILL_SP_BRAVO_DEFENCE, W::TOTAL_KILL_SP_BRAVO_DEFENCE,
         K::TOTAL_USE_AGENT_DEFENCE, D::TOTAL_USE_AGENT_DEFENCE, W::TOTAL_USE_AGENT_DEFENCE},
        {D::TOTAL_KILL_BRAVO_TECHNICAL, K::TOTAL_KILL_SP_BRAVO_TECHNICAL, W::TOTAL_KILL_SP_BRAVO_TECHNICAL,
         K::TOTAL_USE_AGENT_TECHNICAL, D::TOTAL_USE_AGENT_TECHNICAL, W::TOTAL_USE_AGENT_TECHNICAL},
        {D::TOTAL_KILL_BRAVO_SPECIAL, K::TOTAL_KILL_SP_BRAVO_SPECIAL, W::TOTAL_KILL_SP_BRAVO_SPECIAL,
         K::TOTAL_USE_AGENT_SPECIAL, D::TOTAL_USE_AGENT_SPECIAL, W::TOTAL_USE_AGENT_SPECIAL}};
    for (std::size_t type = 0; type < std::size(kTypes); ++type) {
        const OfType& of = kTypes[type];
        record.IncValueDaily(of.kill, setting.m_TypeKillEmNums[type]);
        record.IncValue(of.boss, setting.m_TypeKillSpEmNums[type]);
        record.IncValueWeekly(of.boss_of_week, setting.m_TypeKillSpEmNums[type]);
        // 1 if at least one agent of this type took part, otherwise 0; two attackers in a team
        // still count as one use.
        const int used = std::ranges::any_of(
            setting.m_AgentIDs, [&](AGENT_ID id) { return static_cast<std::size_t>(AgentDef::GetType(id)) == type; });
        record.IncValue(of.used, used);
        record.IncValueDaily(of.used_today, used);
        record.IncValueWeekly(of.used_this_week, used);
    }
    // The fifth entry, for colorless bosses, has no row in the table and is counted separately.
    record.IncValue(K::TOTAL_KILL_SP_BRAVO_COLORLESS, setting.m_TypeKillSpEmNums[4]);
    // The sum takes in the colorless ones: 1, 0, 2, 0 and 1 make 4. The same number goes to the
    // daily counter and to all four weekly ones.
    const int bosses = std::reduce(setting.m_TypeKillSpEmNums.begin(), setting.m_TypeKillSpEmNums.end());
    record.IncValueDaily(D::TOTAL_KILL_SP_BRAVO, bosses);
    for (const W kind :
         {W::TOTAL_KILL_SP_BRAVO_1, W::TOTAL_KILL_SP_BRAVO_2, W::TOTAL_KILL_SP_BRAVO_3, W::TOTAL_KILL_SP_BRAVO_4})
        record.IncValueWeekly(kind, bosses);

    static constexpr std::pair<int, K> kRefining[] = {{2001, K::REFINE_ATTACK_FLOOR},
                                                      {2002, K::REFINE_DEFENCE_FLOOR},
                                                      {2003, K::REFINE_TECHNICAL_FLOOR},
                                                      {2004, K::REFINE_SPECIAL_FLOOR}};
    // The stage's number is set as the value, not added to it.
    for (const auto& [event, kind] : kRefining)
        if (setting.m_QuestEventID == event) record.SetValue(kind, setting.m_QuestStageData->m_StageNo);
    if (!setting.m_LeaderBoardId.empty()) Sys::Social()->PostScoreLeaderboard(setting.m_LeaderBoardId, setting.m_Score);
}

// ---- The server's part ----------------------------------------------------------------------------------------------

void UpdateServerResult(const BattleSetting& setting, const JsonResChunkBattleResult& result) {
    // The mark is rewritten to say where the reward really went: one meant for the inventory that
    // ended up in the mail box turns to false, and the result then tells it that way.
    for (const auto* list : {&result.incentives, &result.incentives_monthly, &result.event_mark_incentives})
        for (const Ptr<EntityIncentive>& reward : *list)
            if (reward->to_inventory)  // or else to the mail box, as is told afterwards
                reward->to_inventory = !CurrentPlayer()
                                            .GiveIncentive({INCENTIVE_KIND{reward->kind}, reward->data, reward->count,
                                                            reward->title, reward->item_lv, reward->item_grow},
                                                           "クエストクリア", setting.m_QuestEventID)
                                            .m_IsMailed;
    if (result.incentive_vote_ticket > 0)
        CurrentPlayer().m_Inventory._material->AddItem(kVoteTicket, result.incentive_vote_ticket,
                                                       setting.m_QuestEventID);

    // Amounts are matched to the stock by position, so their order in the calls below matters and
    // the stock needs at least as many entries. Negative amounts count as 0.
    const auto add = [](List<int>& stock, std::initializer_list<int> amounts) {
        std::size_t i = 0;
        for (const int amount : amounts) stock[i++] += std::max(amount, 0);
    };
    const JsonResChunkBattleResult& r = result;
    UserArmsUnlockData& arms = CurrentPlayer().m_ArmsUnlockData;
    add(arms._ooparts_stock,
        {r.ooparts_attack_exp, r.ooparts_defense_exp, r.ooparts_technical_exp, r.ooparts_special_exp});
    add(arms._artifact_stock,
        {r.artifact_attack_exp, r.artifact_defense_exp, r.artifact_technical_exp, r.artifact_special_exp});
    add(arms._camp_training_stock,
        {r.camp_training_1_exp, r.camp_training_2_exp, r.camp_training_3_exp, r.camp_training_4_exp,
         r.camp_training_5_exp, r.camp_training_6_exp, r.camp_training_7_exp, r.camp_training_8_exp,
         r.camp_training_9_exp, r.camp_training_10_exp, r.camp_training_11_exp, r.camp_training_12_exp});
}

// The second battle is the last of the lessons that are fought.
void EndTutorialBattle() {
    UserTutorialData& lessons = CurrentPlayer().m_TutorialData;
    // Reads the status at the moment of the call, so the two reports below send different ones.
    // Nothing is sent offline, and nobody waits for the answer.
    const auto report = [&](bool is_end) {
        if (!Sys::DataStore()->m_IsOnline) return;
        const int version = Params::Cmn()->TutorialVersion;
        Sys::Net()
            ->AsyncCreateGameRequest(JsonReqTutorialProgress(lessons._status, version, is_end, false, 0, false))
            ->Request();
    };
    // The old status is reported as ended before it is replaced; then the new one is reported as
    // begun.
    report(true);
    lessons.SetStatus(TUTORIAL_STATUS::FIRST_ACHIEVEMENT);
    report(false);
}

// Tells how the answer to a match report is judged and what is taken from it. An answer without
// its battleEnd part isn't accepted, and Take would give an empty record for it.
struct MatchReport {
    RECORD(MatchReport)
    using Answer = JsonResChunkMatchBattleEnd;
    bool Accepts(const Answer& answer) const { return answer.battleEnd != nullptr; }
    JsonResMatchBattleEnd Take(UserGameData&, const Answer& answer) const {
        return answer.battleEnd ? *answer.battleEnd : JsonResMatchBattleEnd();
    }
};
FIELDS(MatchReport)
DEAL(MatchReport)

void Apply(BattleSetting& setting, const Ptr<JsonResChunkBattleResult>& result, ToQuest& next) {
    // Gold comes before the drawing of rewards, and the counters after the clears they read.
    // Without a result from the server its part is left out and the rest still counts.
    UpdateGold(setting);
    UpdateAgentExp(setting);
    UpdateClearIncentive(setting, next);
    UpdateUserAcvRecord(setting);
    if (result) UpdateServerResult(setting, *result);
}

}  // namespace

void UpdateCurrentChallengeMission(BattleSetting& setting) {
    const QuestStageData& stage = setting.GetStageData();
    if (!setting.m_IsChallengeMission || setting.m_ChallengeMissionComplete || !QuestDef::ValidChallengeMission(stage))
        return;
    for (std::size_t i = 0; i < setting.m_ChallengeMissionCurrent.size(); ++i) {
        const ChallengeMissionDataSet& mission = *stage.m_ChallengeMissionList[i];
        // A mission that is already marked is passed over, so each is announced once in a battle.
        // Nothing is paid or recorded for the player here; UpdateMissions does that at the end.
        if (setting.m_ChallengeMissionCurrent[i] || !IsClear(mission, setting.m_ActualParam, false)) continue;
        setting.m_ChallengeMissionCurrent[i] = true;
        Sys::CmnUI()->OpenAchievement(mission.GetDescription(), "ステージミッション");
    }
}

ToQuest SaveLastResultAndUnlockCheck(BattleSetting& setting, const Ptr<JsonResChunkBattleResult>& result) {
    SysDataStore& store = *Sys::DataStore();
    ToQuest next{.is_from_battle = true};
    // Has to be set before Apply, since the missions are judged by these params.
    setting.m_ActualParam._clear_turn = setting.m_TurnNum;
    const std::string missions = FlagText(setting.m_ChallengeMissionClears);
    Apply(setting, result, next);
    const BattleTutorialChecker& pages = *Sys::Battle()->m_TutorialChecker;
    // The position of a page is also its EXTRA_INFO value, so both have to keep the same order.
    for (std::size_t i = 0; i < pages._isEndInfo.size(); ++i)
        if (pages._isEndInfo[i]) CurrentPlayer().m_TutorialData.SetExtraInfo(static_cast<EXTRA_INFO>(i));

    // These look at levels, clears and items, so they follow Apply.
    store.UpdateAgentUnlock();
    store.UpdateQuestUnlock();
    CurrentPlayer().UpdateUnlockedArmsNum();
    CurrentPlayer().UpdateEnemyBookData(setting.m_ActualParam._enemy_book_tmp);
    store.UpdateAcvRecordUnlockStepLists();
    // Has to come before the match below, which reads its score from here.
    if (setting.m_IsScoreRanking)
        Sys::Battle()->m_CurrentQuestScoreData = Make<QuestScoreData>(CreateScoreRankData(setting));
    if (setting.m_IsTutorialFreePlay) EndTutorialBattle();
    // A reference, so that setting it to null below clears the order in the player's own data.
    Ptr<BattleOrder>& order = CurrentPlayer().m_HistoryData.m_Deals->battle;
    if (order && order->match) {
        const int score = Sys::Battle()->m_CurrentQuestScoreData->score;
        // The request is built from the order while it still exists. A match needs the score data
        // to be there, as it is read without a check.
        next.match = {order->match, score, Owe(JsonReqBaseMatchBattleEnd(*order->match, score), MatchReport())};
    }
    order = nullptr;  // in the save that brings what it earned
    // Everything above that changes the player's data has to stay ahead of this save, the lesson
    // status and the match report included.
    store.SaveUserGameData(true);

    const QuestStageData& stage = setting.GetStageData();
    Sys::External()->AttributionBattleEvent(
        {setting.m_QuestKind, setting.m_QuestEventID, stage.AreaData().m_AreaNo, stage.m_StageNo, stage.m_StageId},
        setting.m_QuestResult, setting.m_IsFirstClear);
    // Wins were logged within Apply already, so this keeps to one log entry per battle.
    if (setting.m_QuestResult != QUEST_RESULT::WIN) Report(setting, false, missions);
    next.is_ex = setting.m_IsExMode;
    next.is_ex2 = setting.m_IsEx2Mode;
    if (setting.m_IsBigBossStage) {
        next.page = setting.m_IsBigBossRescue ? QUEST_MODE::BIG_BOSS_RESCUE : QUEST_MODE::BIG_BOSS;
        next.stage_id = stage.m_StageId;
        next.raid = setting.m_BigBossBattleId;
        // Both have to hold: the mark on the raid alone isn't enough outside a guerrilla stage.
        next.is_agent_rapture = setting.m_BigBossBattleIsAgentRapture && setting.m_IsGuerrillaStage;
        if (setting.m_QuestResult == QUEST_RESULT::WIN)  // no result tells of it
            for (const FoundItem& item : FoundItems(setting))
                next.found.push_back({INCENTIVE_KIND::ITEM, item.item, item.count, "", 0, 0});
    }
    if (result) next.appeared = result->guerrilla_battle;
    Sys::Battle()->IsBattleEnd = true;
    return next;
}

// The shorter way for a battle that wasn't fought: no tutorial pages, enemy book, score or match
// to settle. Payment, clears and counters are the same, and here too the order is cleared before
// the save, so both are written together.
ToQuest SaveLastResultQuestSkip(BattleSetting& setting, const Ptr<JsonResChunkBattleResult>& result) {
    ToQuest next;
    Apply(setting, result, next);
    CurrentPlayer().UpdateUnlockedArmsNum();
    Sys::DataStore()->UpdateAcvRecordUnlockStepLists();
    CurrentPlayer().m_HistoryData.m_Deals->battle = nullptr;
    Sys::DataStore()->SaveUserGameData(true);
    if (result) next.appeared = result->guerrilla_battle;
    return next;
}

}  // namespace zel
