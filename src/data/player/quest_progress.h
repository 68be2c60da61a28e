// How far the player has come on the quest map. Areas and stages themselves are in quest_data.h.
#pragma once

#include "engine/record/codec.h"

namespace zel {

enum class QUEST_KIND : int;

struct EntityEventQuest;
struct QuestAreaData;

// One area. The three modes of its stages are normal, EX and EX2, in that order of difficulty.
struct QuestUnlockParam {
    RECORD(QuestUnlockParam)
    int _area_id = 0;
    int _re_num = 0;  // the run of its event that this belongs to
    int _is_lock = 1, _is_able_unlock = 0;
    int _stage_progress = 0, _stage_progress_ex = 0, _stage_progress_ex2 = 0;  // stages cleared, in their order
    int _extreme = 0;                                                          // levels opened of a big boss
    int _sub_first_bits = 0;  // stages cleared when an event that was all cleared is played again

    void SetUnlock() { _is_lock = _is_able_unlock = 0; }
    void SetAbleUnlock() { _is_able_unlock = 1; }
    bool IsLock() const { return _is_lock > 0; }
    bool IsAbleUnlock() const { return _is_able_unlock >= 1 && IsLock(); }
    bool IsAreaClear() const;
    bool IsAreaClearEx() const;
    bool IsAreaClearEx2() const;
    bool IsStageClear(int stage_no, bool check_sub_first_bits) const;
};

// Which of a stage's three challenge missions are cleared, while some are not.
struct QuestChallengeMissionParam {
    RECORD(QuestChallengeMissionParam)
    int _id = 0, _flag = 0;
};

struct UserQuestUnlockData {
    RECORD(UserQuestUnlockData)
    static constexpr int DATA_VERSION = 5, kAreas = 72, kTowerLevels = 3;
    static constexpr int kHardAreas = 40000;  // hard area n has this number and n

    List<Ptr<QuestUnlockParam>> _areas, _bk_areas;  // those of other runs of their events are set aside
    // By mode: stages cleared, stages with all missions cleared, and missions of the others.
    List<int> _mission_clears;
    List<QuestChallengeMissionParam> _missions;
    List<int> _extra_clears, _extra_mission_clears;
    List<QuestChallengeMissionParam> _extra_missions;
    List<int> _extra2_clears, _extra2_mission_clears;
    List<QuestChallengeMissionParam> _extra2_missions;
    List<int> m_AllClearEventId;
    // Of one game day.
    List<int> m_DailyClearAreaId;
    int m_DailyBigBossSkipCount = 0;
    std::optional<std::string> m_DailyClearKey;
    // What the map shows as new.
    List<int> _badges = Zeros(kAreas), _tower_badges = Zeros(kTowerLevels);
    bool _ex_tower_badge = false;
    List<int> _hard_badges = Zeros(kAreas);
    // Levels of what opens with the story; 0 is closed.
    int _tower_unlock = 0, _ex_tower_unlock = 0, _camp_cat_frame2_unlock = 0, _hard_unlock = 0, _auto_unlock = 0,
        _team_unlock = 0;
    int _version = 0;

    void Init() { _version = DATA_VERSION; }
    void SizeCheck();
    void RenumCheck(const Dictionary<int, Ptr<EntityEventQuest>>& events);  // some may run again

    QuestUnlockParam& GetUnlockParam(int area_id);  // made when it is asked for first
    bool HasUnlockParam(int area_id) const;
    bool IsStageClear(int stage_id, bool check_sub_first_bits);
    bool IsPremiseAreaClear(const List<int>& area_ids);

    void SetExtraClear(int stage_id) { _extra_clears.push_back(stage_id); }
    void SetExtra2Clear(int stage_id) { _extra2_clears.push_back(stage_id); }
    bool IsExtraClear(int stage_id) const { return _extra_clears.Contains(stage_id); }
    bool IsExtra2Clear(int stage_id) const { return _extra2_clears.Contains(stage_id); }

    using Missions = std::array<bool, 3>;
    Missions GetChallengeClear(int stage_id, bool is_extra, bool is_extra2) const;
    bool SetChallengeClear(int stage_id, const Missions& flags, bool is_extra, bool is_extra2);  // true: all of them
    bool IsMasterClear(int stage_id, bool is_extra, bool is_extra2) const;
    int GetMasterClearCount() const {
        return _mission_clears.Count() + _extra_mission_clears.Count() + _extra2_mission_clears.Count();
    }

    int GetBadgeOnCnt(bool is_hard) const { return Sum(is_hard ? _hard_badges : _badges); }
    bool IsUnlockNewArea(bool is_hard) const { return GetBadgeOnCnt(is_hard) > 0; }
    void SetClearBadgeAll(bool is_hard) { (is_hard ? _hard_badges : _badges) = Zeros(kAreas); }
    int GetTowerBadgeOnCnt() const { return Sum(_tower_badges); }
    void SetClearTowerBadgeAll() { _tower_badges = Zeros(kTowerLevels); }

    // The last area of the story that is open, and the stage to play there.
    int GetCurrentArea() { return currentArea(false); }
    int GetCurrentStageId() { return currentStage(false); }
    int GetHardCurrentStageId() { return currentStage(true); }
    // The first area that the player may open, or null.
    Ptr<QuestAreaData> GetNextUnlockAbleArea(bool is_hard);
    void SetNextUnlockAbleArea(bool is_hard);

    void SetTowerLevel(int level);
    int GetTowerLevel() const { return _tower_unlock; }
    void SetExTowerLevel(int level) { _ex_tower_unlock = level, _ex_tower_badge = true; }
    int GetExTowerLevel() const { return _ex_tower_unlock; }
    bool IsUnlockExTower() const { return _ex_tower_unlock > 0; }
    void SetHardLevel(int level) { _hard_unlock = level; }
    int GetHardLevel() const { return _hard_unlock; }
    bool IsUnlockHard() const { return _hard_unlock > 0; }
    void SetAutoLock(int level) { _auto_unlock = level; }
    int GetAutoLockLevel() const { return _auto_unlock; }
    bool IsUnlockAuto() const { return _auto_unlock > 0; }
    void SetTeamLock(int level) { _team_unlock = level; }
    int GetTeamLockLevel() const { return _team_unlock; }
    bool IsUnlockTeam() const { return _team_unlock > 0; }
    bool IsUnlockCampCatFrame2() const { return _camp_cat_frame2_unlock > 0; }

    // Forgets what belongs to another game day; those below do that first.
    void CheckDailyClearKey();
    const List<int>& GetDailyClearList();
    bool IsDailyAreaCleared(int area_id) { return GetDailyClearList().Contains(area_id); }
    void AddDailyAreaCleared(int area_id);
    int GetDailyAreaCleared();  // big bosses skipped
    void IncrementDailyBigBossSkipCount() { ++m_DailyBigBossSkipCount; }

    int GetCleardAreaCount(QUEST_KIND kind, int event_id) const;
    int GetCleardHardAreaCount(QUEST_KIND kind, int event_id) const;
    int GetCleardVeryHardAreaCount(QUEST_KIND kind, int event_id) const;

  private:
    static List<int> Zeros(int count) { return List<int>(std::vector<int>(static_cast<std::size_t>(count))); }
    static int Sum(const List<int>& badges);
    void dataUpgrade(int ver);
    int currentArea(bool is_hard);
    int currentStage(bool is_hard);
    template <class Done>
    int countAreas(QUEST_KIND kind, int event_id, const Done& done) const;
    int countHarder(QUEST_KIND kind, int event_id, int QuestUnlockParam::*progress, const List<int>& clears) const;
};

// Lets the player open the areas behind those that are cleared.
namespace QuestUnlockChecker {
void DoCheckAll(UserQuestUnlockData& quests);
}  // namespace QuestUnlockChecker

}  // namespace zel
