/*
 * Keeps a player's quest progress: which areas are locked, openable or open, how far their stages
 * are cleared, which challenge missions are won, and what was done on the current game day.
 * GetUnlockParam makes area records on demand, so even a question about a stage can add one.
 * SizeCheck brings badge lists and older data up to date, and RenumCheck swaps area records when
 * an event is in another run. For the story, DoCheckAll marks areas as openable, and
 * SetNextUnlockAbleArea later opens the first of them and takes its badge away.
 */
#include "data/player/quest_progress.h"

#include <bit>
#include <numeric>

#include "app/frame/app.h"
#include "data/defs/enums/mode.h"
#include "data/defs/enums/system.h"
#include "data/defs/params/common.h"
#include "data/defs/params/quest_area.h"
#include "data/player/arms.h"
#include "data/player/data_store.h"
#include "data/player/quest_data.h"
#include "data/player/quest_def.h"
#include "data/player/user_game_data.h"
#include "engine/base/log.h"
#include "net/records/events.h"

namespace zel {

FIELDS(QuestUnlockParam, _area_id, _re_num, _is_lock, _is_able_unlock, _stage_progress, _stage_progress_ex,
       _stage_progress_ex2, _extreme, _sub_first_bits)
FIELDS(QuestChallengeMissionParam, _id, _flag)
FIELDS(UserQuestUnlockData, _areas, _bk_areas, _mission_clears, _missions, _extra_clears, _extra_mission_clears,
       _extra_missions, _extra2_clears, _extra2_mission_clears, _extra2_missions, m_AllClearEventId, m_DailyClearAreaId,
       m_DailyBigBossSkipCount, m_DailyClearKey, _badges, _tower_badges, _ex_tower_badge, _hard_badges, _tower_unlock,
       _ex_tower_unlock, _camp_cat_frame2_unlock, _hard_unlock, _auto_unlock, _team_unlock, _version)

namespace {

// Pointers to members rather than to lists, so that the const readers and SetChallengeClear can
// share one choice of mode.
struct ModeClears {
    List<int> UserQuestUnlockData::*all;
    List<QuestChallengeMissionParam> UserQuestUnlockData::*some;
};
ModeClears ClearsOf(bool is_extra, bool is_extra2) {
    using Data = UserQuestUnlockData;
    // EX2 is tested first, so it wins when both flags are set.
    if (is_extra2) return {&Data::_extra2_mission_clears, &Data::_extra2_missions};
    if (is_extra) return {&Data::_extra_mission_clears, &Data::_extra_missions};
    return {&Data::_mission_clears, &Data::_missions};
}

QUEST_KIND KindOf(bool is_hard) { return is_hard ? QUEST_KIND::HARD_STORY : QUEST_KIND::STORY; }
// Hard area 3 has the id 40003; a normal story area's id is its number.
int AreaId(int area_no, bool is_hard) { return area_no + (is_hard ? UserQuestUnlockData::kHardAreas : 0); }

std::string DayKey(DateTime time) {
    // The reset time is taken off before the date is split, so the day changes that many seconds
    // after midnight. With an offset of 14400, 03:59 still belongs to the day before.
    const auto day = time.AddSeconds(-Params::Cmn()->LoginBonusAddResetTime).Split();
    return fmt::format("{}_{}_{}", day.year, day.month, day.day);
}

}  // namespace

// ------------------------------------------------------------------------------------------------------------ one area

bool QuestUnlockParam::IsAreaClear() const {
    // The bits take precedence as soon as one is set, and their number counts, not their order:
    // 0b10110 means three stages cleared.
    const int cleared = _sub_first_bits > 0 ? std::popcount(static_cast<unsigned>(_sub_first_bits)) : _stage_progress;
    return cleared >= QuestDef::GetAreaStageCount(_area_id);
}
bool QuestUnlockParam::IsAreaClearEx() const { return _stage_progress_ex >= QuestDef::GetAreaStageCount(_area_id); }
bool QuestUnlockParam::IsAreaClearEx2() const { return _stage_progress_ex2 >= QuestDef::GetAreaStageCount(_area_id); }
bool QuestUnlockParam::IsStageClear(int stage_no, bool check_sub_first_bits) const {
    // Progress is a count of stages won in order, so 3 clears stages 1 to 3. Once there is any
    // progress the bits are not looked at, even if the caller asks for them.
    if (!check_sub_first_bits || _stage_progress > 0) return _stage_progress >= stage_no;
    // Bit n - 1 stands for stage n: a value of 5 means that stages 1 and 3 are cleared and 2 is
    // not. The range test comes first because a shift by a negative number or by 32 and more is
    // undefined.
    return stage_no >= 1 && stage_no <= 32 && (static_cast<unsigned>(_sub_first_bits) >> (stage_no - 1)) & 1U;
}

// ------------------------------------------------------------------------------------------------------------- upkeep

void UserQuestUnlockData::SizeCheck() {
    // Only lengthens, filling with zeros; a list that is long enough is left as it is. Other
    // methods write badges by area number or tower level without a test of their own, so the lists
    // must have their full length before that.
    const auto extend = [](const char* name, List<int>& badges, int count) {
        if (badges.Count() >= count) return;
        LogInfo("{} resize {} → {}", name, badges.Count(), count);
        badges.resize(static_cast<std::size_t>(count));
    };
    extend("_badges", _badges, kAreas);
    extend("_tower_badges", _tower_badges, kTowerLevels);
    extend("_hard_badges", _hard_badges, kAreas);
    if (_version >= DATA_VERSION) return;
    // Each step missed runs once and in order: a record of version 3 goes through 4 and 5. The
    // version is raised only afterwards, and a number without a step in dataUpgrade does nothing.
    for (int ver = _version + 1; ver <= DATA_VERSION; ++ver) dataUpgrade(ver);
    _version = DATA_VERSION;
}
void UserQuestUnlockData::dataUpgrade(int ver) {
    if (ver == 2) _extra_clears = {}, _extra_mission_clears = {}, _extra_missions = {};
    if (ver == 3) {
        constexpr int kStages = 5;
        // The list is rebuilt from the area records, so whatever it held before is dropped.
        m_AllClearEventId = {};
        for (const int event : {60, 61, 62, 63}) {
            // The area looked for is the event's id times 1000 plus 105, which is 60105 for event
            // 60. It counts when exactly five stages are cleared.
            const auto cleared = [area = event * 1000 + 105](const Ptr<QuestUnlockParam>& param) {
                return param->_area_id == area && param->_stage_progress == kStages;
            };
            // Both lists are searched, because the record may already have been set aside for
            // another run.
            if (std::ranges::any_of(_areas, cleared) || std::ranges::any_of(_bk_areas, cleared))
                m_AllClearEventId.push_back(event);
        }
    }
    if (ver == 5) _extra2_clears = {}, _extra2_mission_clears = {}, _extra2_missions = {};
}

void UserQuestUnlockData::RenumCheck(const Dictionary<int, Ptr<EntityEventQuest>>& events) {
    // Null when the area has no data or its event is not in the dictionary; both passes below then
    // leave the record where it is.
    const auto event_of = [&](const QuestUnlockParam& param) {
        const Ptr<QuestAreaData> area = QuestDef::GetAreaData(param._area_id);
        return area ? events.Get(area->m_EventId) : nullptr;
    };
    // Records of another run leave the active list, so GetUnlockParam starts a fresh one for the
    // present run while the old progress is kept. This pass must come before the one that brings
    // records back, or the stale record would still hold the area's place.
    std::erase_if(_areas, [&](const Ptr<QuestUnlockParam>& param) {
        const Ptr<EntityEventQuest> event = event_of(*param);
        const bool is_other = event && param->_re_num != event->event_re;
        if (is_other) _bk_areas.push_back(param);
        return is_other;
    });
    // After a wrong clock has shown another run, the true one goes on.
    std::erase_if(_bk_areas, [&](const Ptr<QuestUnlockParam>& param) {
        const Ptr<EntityEventQuest> event = event_of(*param);
        // HasUnlockParam keeps an area from getting two active records. It also sees those brought
        // back earlier in this same pass.
        const bool is_back = event && param->_re_num == event->event_re && !HasUnlockParam(param->_area_id);
        if (is_back) _areas.push_back(param);
        return is_back;
    });
    // Where harder ways have an order of their own, their stages are won as far as the run has come.
    const auto count = [&](List<int>& clears, int QuestUnlockParam::*progress) {
        // Old entries of these areas go first, which prevents duplicates and removes wins of a run
        // that was set aside. Stages without data, and those of other areas, stay.
        std::erase_if(clears, [](int stage_id) {
            const Ptr<QuestStageData> stage = QuestDef::GetStageData(stage_id);
            return stage && QuestDef::ValidExDifficulty(stage->AreaData());
        });
        // Reads the active records only, so it has to follow the two moves above. An area with a
        // progress of 3 puts its stages 1 to 3 in the list.
        for (const Ptr<QuestUnlockParam>& param : _areas) {
            const Ptr<QuestAreaData> area = QuestDef::GetAreaData(param->_area_id);
            if (!area || !QuestDef::ValidExDifficulty(*area)) continue;
            for (const Ptr<QuestStageData>& stage : area->StageList())
                if (stage->m_StageNo <= (*param).*progress) clears.push_back(stage->m_StageId);
        }
    };
    count(_extra_clears, &QuestUnlockParam::_stage_progress_ex);
    count(_extra2_clears, &QuestUnlockParam::_stage_progress_ex2);
}

// ------------------------------------------------------------------------------------------------------ areas, stages

QuestUnlockParam& UserQuestUnlockData::GetUnlockParam(int area_id) {
    // The reference is to the record itself, not to its place in the list, so it stays good when a
    // later call adds another area.
    for (const Ptr<QuestUnlockParam>& param : _areas)
        if (param->_area_id == area_id) return *param;
    const auto param = Make<QuestUnlockParam>();
    param->_area_id = area_id;
    // The new record is stamped with the event's present run; otherwise RenumCheck could take it
    // for one of another run and set it aside.
    if (const Ptr<QuestAreaData> area = QuestDef::GetAreaData(area_id))
        if (const Ptr<EntityEventQuest> event = Sys::DataStore()->m_EventQuest.Get(area->m_EventId))
            param->_re_num = event->event_re;
    // This can move the list's storage, so don't call GetUnlockParam while looping over _areas.
    _areas.push_back(param);
    return *param;
}
bool UserQuestUnlockData::HasUnlockParam(int area_id) const {
    return std::ranges::any_of(_areas, [&](const auto& param) { return param->_area_id == area_id; });
}
bool UserQuestUnlockData::IsStageClear(int stage_id, bool check_sub_first_bits) {
    return GetUnlockParam(QuestDef::GetStageAreaId(stage_id))
        .IsStageClear(QuestDef::GetStageStageNo(stage_id), check_sub_first_bits);
}
bool UserQuestUnlockData::IsPremiseAreaClear(const List<int>& area_ids) {
    // An empty list counts as cleared. The check stops at the first area that is not.
    return std::ranges::all_of(area_ids, [this](int id) { return GetUnlockParam(id).IsAreaClear(); });
}

UserQuestUnlockData::Missions UserQuestUnlockData::GetChallengeClear(int stage_id, bool is_extra,
                                                                     bool is_extra2) const {
    // The list of full clears is asked first, so a partial entry for the same stage cannot lower
    // the result.
    if (IsMasterClear(stage_id, is_extra, is_extra2)) return {true, true, true};
    for (const QuestChallengeMissionParam& stage : this->*ClearsOf(is_extra, is_extra2).some)
        if (stage._id == stage_id) return {(stage._flag & 1) != 0, (stage._flag & 2) != 0, (stage._flag & 4) != 0};
    return {};
}
bool UserQuestUnlockData::SetChallengeClear(int stage_id, const Missions& flags, bool is_extra, bool is_extra2) {
    const ModeClears clears = ClearsOf(is_extra, is_extra2);
    List<QuestChallengeMissionParam>& some = this->*clears.some;
    const auto stage = std::ranges::find(some, stage_id, &QuestChallengeMissionParam::_id);
    // One bit for each mission: {true, false, true} gives 5, and all three give 7. The value
    // replaces the stored one and is not merged with it, so a mission passed as false is lost from
    // a partial entry.
    const int flag = flags[0] | flags[1] << 1 | flags[2] << 2;
    if (flag == 7) {
        // The test keeps a stage from being listed twice, which would raise GetMasterClearCount.
        if (!IsMasterClear(stage_id, is_extra, is_extra2)) (this->*clears.all).push_back(stage_id);
        // The partial entry is no longer needed. The iterator is still valid, since the addition
        // above went to a different list.
        if (stage != some.end()) some.erase(stage);
        return true;
    }
    if (stage != some.end())
        stage->_flag = flag;
    else
        some.push_back({stage_id, flag});
    return false;
}
bool UserQuestUnlockData::IsMasterClear(int stage_id, bool is_extra, bool is_extra2) const {
    return (this->*ClearsOf(is_extra, is_extra2).all).Contains(stage_id);
}

// ---------------------------------------------------------------------------------------------------------- the story

int UserQuestUnlockData::Sum(const List<int>& badges) { return std::accumulate(badges.begin(), badges.end(), 0); }

int UserQuestUnlockData::currentArea(bool is_hard) {
    // Takes areas to be opened in order and stops at the first locked one: if area 5 is locked,
    // the answer is 4. If even area 1 is locked, the answer is still 1.
    for (int no = 1; no <= kAreas; ++no)
        if (GetUnlockParam(AreaId(no, is_hard)).IsLock()) return std::max(no - 1, 1);
    return kAreas;
}
int UserQuestUnlockData::currentStage(bool is_hard) {
    const int area_no = currentArea(is_hard);
    const List<int> stages = QuestDef::GetAreaData(KindOf(is_hard), area_no)->GetStageIds();
    // The number of stages cleared is also the index of the next one, as the list starts at 0:
    // after two clears it points to the third stage.
    const int next = GetUnlockParam(AreaId(area_no, is_hard))._stage_progress;
    return stages[std::min(next, stages.Count() - 1)];  // the last one of a cleared area
}
Ptr<QuestAreaData> UserQuestUnlockData::GetNextUnlockAbleArea(bool is_hard) {
    for (int no = 1; no <= kAreas; ++no) {
        // Hard level 2 reaches area 16 and level 3 area 24, while level 1 reaches none. Numbers
        // only rise in this loop, so no later area could pass either.
        if (is_hard && !QuestDef::IsAvailableHardStoryArea(no, _hard_unlock)) return nullptr;
        if (GetUnlockParam(AreaId(no, is_hard)).IsAbleUnlock()) return QuestDef::GetAreaData(KindOf(is_hard), no);
    }
    return nullptr;
}
void UserQuestUnlockData::SetNextUnlockAbleArea(bool is_hard) {
    const Ptr<QuestAreaData> area = GetNextUnlockAbleArea(is_hard);
    if (!area) return;
    // Clears both the lock and the openable mark, so the next call moves on to another area.
    GetUnlockParam(area->m_AreaId).SetUnlock();
    (is_hard ? _hard_badges : _badges)[area->m_AreaNo - 1] = 0;
}

void UserQuestUnlockData::SetTowerLevel(int level) {
    _tower_unlock = level;
    // The level must be from 1 to kTowerLevels, as it picks the badge.
    _tower_badges[level - 1] = 1;
}

// -------------------------------------------------------------------------------------------------------- the game day

void UserQuestUnlockData::CheckDailyClearKey() {
    const DateTime last = Sys::DataStore()->m_UserGameData->m_Status.m_LastLoginBonusTime;
    // Older records have the lists but no day.
    if (m_DailyClearKey == "" && last != DateTime()) m_DailyClearKey = DayKey(last);
    std::string today = DayKey(Sys::App()->GetExternalDateTime());
    // Keys are compared for equality only, so a clock set back to another day also empties the
    // daily data.
    if (m_DailyClearKey == today) return;
    m_DailyClearKey = std::move(today);
    m_DailyClearAreaId.clear();
    m_DailyBigBossSkipCount = 0;
}
const List<int>& UserQuestUnlockData::GetDailyClearList() {
    // The day is checked before the list is handed out. The caller gets a reference to the member
    // itself, which a later call on a new day empties.
    CheckDailyClearKey();
    return m_DailyClearAreaId;
}
void UserQuestUnlockData::AddDailyAreaCleared(int area_id) {
    CheckDailyClearKey();
    m_DailyClearAreaId.push_back(area_id);
}
int UserQuestUnlockData::GetDailyAreaCleared() {
    CheckDailyClearKey();
    return m_DailyBigBossSkipCount;
}

// ------------------------------------------------------------------------------------------------------- cleared areas

template <class Done>
int UserQuestUnlockData::countAreas(QUEST_KIND kind, int event_id, const Done& done) const {
    // Works on active records only: areas never asked for, and those set aside, are not counted.
    // Records whose area has no data are passed over.
    return static_cast<int>(std::ranges::count_if(_areas, [&](const Ptr<QuestUnlockParam>& param) {
        const Ptr<QuestAreaData> area = QuestDef::GetAreaData(param->_area_id);
        return area && area->m_QuestKind == kind && area->m_EventId == event_id && done(*param, *area);
    }));
}
int UserQuestUnlockData::GetCleardAreaCount(QUEST_KIND kind, int event_id) const {
    return countAreas(kind, event_id, [](const QuestUnlockParam& param, auto&) { return param.IsAreaClear(); });
}
int UserQuestUnlockData::countHarder(QUEST_KIND kind, int event_id, int QuestUnlockParam::*progress,
                                     const List<int>& clears) const {
    return countAreas(kind, event_id, [&](const QuestUnlockParam& param, const QuestAreaData& area) {
        // Areas with an order of their own for harder modes are judged by the progress count, the
        // rest stage by stage from the list of clears.
        if (QuestDef::ValidExDifficulty(area)) return param.*progress == area.StageList().Count();
        return std::ranges::all_of(area.StageList(), [&](const Ptr<QuestStageData>& stage) {
            // Stages without challenge missions don't hold the area back, so an area that has no
            // others counts as cleared.
            return !QuestDef::ValidChallengeMission(*stage) || clears.Contains(stage->m_StageId);
        });
    });
}
int UserQuestUnlockData::GetCleardHardAreaCount(QUEST_KIND kind, int event_id) const {
    return countHarder(kind, event_id, &QuestUnlockParam::_stage_progress_ex, _extra_clears);
}
int UserQuestUnlockData::GetCleardVeryHardAreaCount(QUEST_KIND kind, int event_id) const {
    return countHarder(kind, event_id, &QuestUnlockParam::_stage_progress_ex2, _extra2_clears);
}

// ---------------------------------------------------------------------------------------------------------------------

void QuestUnlockChecker::DoCheckAll(UserQuestUnlockData& quests) {
    const auto check = [&](bool is_hard) {
        for (int no = 1; no <= UserQuestUnlockData::kAreas; ++no) {
            const Ptr<QuestAreaData> area = QuestDef::GetAreaData(KindOf(is_hard), no);
            if (!area) continue;
            QuestUnlockParam& param = quests.GetUnlockParam(area->m_AreaId);
            // Areas already open or already marked are skipped, so a badge the player has cleared
            // does not come back at the next check.
            if (!param.IsLock() || param.IsAbleUnlock()) continue;
            if (no > 1) {
                // Needs the area before to be cleared, not just opened, so marking one area never
                // leads to the next in the same pass.
                if (!quests.GetUnlockParam(AreaId(no - 1, is_hard)).IsAreaClear()) continue;
                // Leaves only this pass of the lambda: the areas that follow have higher numbers
                // and would be out of reach as well.
                if (is_hard && !QuestDef::IsAvailableHardStoryArea(no, quests.GetHardLevel())) return;
            } else if (!is_hard) {
                // Hard area 1 does not come here and is marked below without an earlier area to
                // clear.
                continue;  // open from the start
            }
            param.SetAbleUnlock();
            (is_hard ? quests._hard_badges : quests._badges)[no - 1] = 1;
        }
    };
    check(false);
    // Runs second and only from hard level 1 on; until then no records of hard areas are made
    // here.
    if (quests.IsUnlockHard()) check(true);
}

}  // namespace zel
