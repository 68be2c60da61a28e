// What the player has achieved: counters, the steps that they reached, and the rewards taken.
#pragma once

#include "data/defs/achievement_kind.h"
#include "data/defs/enums/achievement.h"
#include "engine/record/codec.h"

namespace zel {

enum class PLATFORM : int;
NUMBER_ID(AGENT_ID);

struct BattleScoreDate;
struct QuestAreaData;
struct UserGameData;
struct UserQuestUnlockData;

// One set of achievements. Kinds that it doesn't have read as 0, and writing them does nothing.
struct UserAcvRecordUnlockData {
    RECORD(UserAcvRecordUnlockData)
    // A member of the set's own enumeration.
    struct Kind {
        int value;
        Kind(int number) : value(number) {}
        template <class E>
        requires std::is_enum_v<E> Kind(E member) : value(static_cast<int>(member)) {}
    };

    std::string _key;
    ACV_TYPE _type{};
    // One entry for each kind: which, its counter, steps with their reward taken, and steps reached.
    List<int> _orders, _values, _unlocked_steps, _unlock_step_list;
    int _use_event_id = 0;  // whose tables a daily or weekly set follows

    UserAcvRecordUnlockData() = default;
    UserAcvRecordUnlockData(std::string key, ACV_TYPE type, Kind count = 0, int event_id = 0);

    void AddOrder(Kind kind);
    bool IsOrder(Kind kind) const { return GetIndex(kind) >= 0; }
    List<int> GetOrders() const { return _orders; }
    int GetIndex(Kind kind) const;  // -1 when it isn't here

    int GetValue(Kind kind) const { return at(_values, kind); }
    bool SetValue(Kind kind, int value);  // only upwards; false when nothing changed
    bool IncValue(Kind kind, int amount);
    int GetUnlockStep(Kind kind) const { return at(_unlock_step_list, kind); }
    int GetUnlockedStep(Kind kind) const { return at(_unlocked_steps, kind); }
    void SetUnlockStepList(Kind kind, int step);
    void SetUnlockStepList(Kind kind, const List<int>& steps);
    void SetUnlockedStepList(Kind kind, int count);
    void AddUnlockedStep(Kind kind, int step_count);  // takes the next reward, of so many

    List<int> GetUnlockStepList(Kind kind) const;  // steps whose reward waits
    int GetUnlockStepCnt(Kind kind) const { return std::max(GetUnlockStep(kind) - GetUnlockedStep(kind), 0); }
    int GetUnlockStepMax(Kind kind) const { return std::max(GetUnlockStep(kind), GetUnlockedStep(kind)); }
    int GetUnlockStepNum() const;  // kinds that have some
    int GetUnlockedNum() const;    // rewards taken

    const std::string& GetKey() const { return _key; }
    ACV_TYPE GetAcvType() const { return _type; }
    void SizeCheck(int count);  // of a set that has every kind from 0

  private:
    int at(const List<int>& list, Kind kind) const;
};

struct UserAcvRecord {
    RECORD(UserAcvRecord)
    MADE_APART(UserAcvRecord)
    UserAcvRecord();
    static constexpr int DATA_VERSION = 10, BEGINNER_VERSION = 2;
    using Set = Ptr<UserAcvRecordUnlockData>;
    using Sets = List<Set>;

    bool m_Changed = false;  // since the home scene last looked
    int _get_max_btl_score = 0, _get_max_btl_survival = 0, _get_max_btl_gold = 0, _get_agent_num = 0,
        _total_story_area_clear = 0, _total_hard_story_area_clear = 0, _total_quest_clear = 0, _best_weekly_score = 0,
        _total_daily_mission_complete = 0, _total_login_bonus = 0, _rescue_btl_count = 0, _version = 0;
    Set _ingame_unlock_data = Make<UserAcvRecordUnlockData>("ingame", ACV_TYPE::IN_GAME, ACV_KIND::MAX_NUM);
    Set _daily_unlock_data = Make<UserAcvRecordUnlockData>("init", ACV_TYPE::DAILY);
    Set _weekly_unlock_data = Make<UserAcvRecordUnlockData>("init", ACV_TYPE::WEEKLY);
    Set _agent_unlock_data = NewAgentSet();
    Set _platform_unlock_data = Make<UserAcvRecordUnlockData>("platform", ACV_TYPE::PLATFORM, ACV_PF_KIND::MAX_NUM);
    Sets _event_unlock_datas, _collabo_unlock_datas, _campaign_unlock_datas, _beginner_unlock_datas;
    List<BattleScoreDate> _untreated_score_list;  // that the server doesn't have yet
    int beginner_stage = 1, beginner_version = BEGINNER_VERSION;

    void Init() { _version = DATA_VERSION; }
    void SizeCheck(const UserGameData& player);

    void MarkAsChanged() { m_Changed = true; }
    bool Changed() const { return m_Changed; }

    // In the game's own set and in those of collaborations, campaigns and beginners at once.
    bool SetValue(ACV_KIND kind, int value);
    bool IncValue(ACV_KIND kind, int amount);
    int GetValue(ACV_KIND kind) const { return _ingame_unlock_data->GetValue(kind); }

    bool IncValueDaily(ACV_DAY_KIND kind, int amount) { return add({_daily_unlock_data}, kind, amount); }
    int GetValueDaily(ACV_DAY_KIND kind) const { return _daily_unlock_data->GetValue(kind); }
    bool IncValueWeekly(ACV_WEEK_KIND kind, int amount) { return add({_weekly_unlock_data}, kind, amount); }
    bool IncValueEvent(int event, ACV_EV_KIND kind, int amount) { return add({eventSet(event)}, kind, amount); }
    bool SetValueAgent(AGENT_ID id, int value) { return raise({_agent_unlock_data}, id, value); }
    int GetValueAgent(AGENT_ID id) const { return _agent_unlock_data->GetValue(id); }
    bool SetValuePlatform(ACV_PF_KIND kind, int value) { return raise({_platform_unlock_data}, kind, value); }
    bool IncValuePlatform(ACV_PF_KIND kind, int amount) { return add({_platform_unlock_data}, kind, amount); }
    int GetValuePlatform(ACV_PF_KIND kind) const { return _platform_unlock_data->GetValue(kind); }
    bool SetValueCollabo(ACV_KIND kind, int value) { return raise(_collabo_unlock_datas, kind, value); }
    int GetValueCollabo(const std::string& key, ACV_KIND kind) const { return valueOf(GetCollaboData(key), kind); }
    bool SetValueBeginner(ACV_KIND kind, int value) { return raise({GetBeginnerData()}, kind, value); }

    int GetMaxBtlScore() const { return _get_max_btl_score; }
    void SetMaxBtlScore(int score);
    int GetAgentNum() const { return _get_agent_num; }
    void SetAgentNum(int count);
    void IncTotalQuestClear(int amount);
    void IncDailyMissionComplete(int amount);
    void IncLoginBonus(int amount);
    // After an area was cleared, and after every battle won in one.
    void SetAreaClear(const UserQuestUnlockData& quests, const QuestAreaData& area);
    void SetStageClear(const QuestAreaData& area);

    const Set& GetIngameData() const { return _ingame_unlock_data; }
    const Set& GetDailyData() const { return _daily_unlock_data; }
    const Set& GetWeeklyData() const { return _weekly_unlock_data; }
    const Set& GetAgentData() const { return _agent_unlock_data; }
    Set GetEventData(const std::string& key) const { return find(_event_unlock_datas, key); }
    Set GetCollaboData(const std::string& key) const { return find(_collabo_unlock_datas, key); }
    Set GetCampaignData(const std::string& key) const { return find(_campaign_unlock_datas, key); }
    Set GetBeginnerData() const { return find(_beginner_unlock_datas, GetBeginnerDataKey()); }
    List<std::string> GetEventDataKeys() const { return keys(_event_unlock_datas); }
    List<std::string> GetCampaignDataKeys() const { return keys(_campaign_unlock_datas); }
    static std::string GetEventKey(int event_id);  // "event_12", or "event_12_2" when it runs again
    std::string GetBeginnerDataKey() const;
    // The event of such a key, unless another run of it has begun.
    static std::optional<int> EventOf(const std::string& key);
    static int AnyEventOf(const std::string& key);    // whichever run it was
    static bool HasRunAgain(const std::string& key);  // a clock that is set back ends no run
    // Whether the campaign "code_3" runs now.
    static bool IsCampaignOn(const std::string& key);

    int GetAllUnlockStepNum() const;    // what badges show
    int GetIngameUnlockedNum() const {  // achievements done
        return _ingame_unlock_data->GetUnlockedNum() + _agent_unlock_data->GetUnlockedNum();
    }

  private:
    static Set NewAgentSet();
    static Set find(const Sets& sets, const std::string& key);
    static List<std::string> keys(const Sets& sets);
    static int valueOf(const Set& set, UserAcvRecordUnlockData::Kind kind) { return set ? set->GetValue(kind) : 0; }
    Set eventSet(int event_id) const { return GetEventData(GetEventKey(event_id)); }
    Sets shared() const;
    // These tell whether something changed.
    bool raise(const Sets& sets, UserAcvRecordUnlockData::Kind kind, int value);
    bool add(const Sets& sets, UserAcvRecordUnlockData::Kind kind, int amount);
    void dataUpgrade(int ver, const UserGameData& player);
};

}  // namespace zel
