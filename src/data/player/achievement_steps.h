// What each kind of achievement asks for, step by step, and what it gives. The master tables fill these.
#pragma once

#include "data/defs/tables/rewards.h"

namespace zel {

enum class ACV_TYPE : int;

struct QuestIncentiveData;

struct AcvTermsReward {
    int _acv_id = 0, _terms_val = 0;
    std::string _str_title, _str_desc;  // "{0}" stands for the target
    int _inc_kind = 0, _inc_data = 0, _inc_count = 0;

    std::string GetTitle() const { return GetTitle(_terms_val); }
    std::string GetTitle(int n) const;
    std::string GetDesc() const { return GetDesc(_terms_val); }
    std::string GetDesc(int n) const;  // 12,000
    QuestIncentiveData GetIncentive() const;
};

class AcvKindDataSet {
  public:
    AcvKindDataSet() = default;
    AcvKindDataSet(ACV_TYPE type, int kind) : _type(type), _kind(kind) {}

    // Rows come in the order of their steps; one that doesn't follow is told to the log and left out.
    void AddStep(const Acv_TblRow& row);
    void AddStep(const Collabo_Acv_tblRow& row);
    void AddStep(const Campaign_Acv_tblRow& row);
    void AddStep(const Beginner_Acv_tblRow& row);
    void AddStep(AcvTermsReward step) { _tr_sets.push_back(std::move(step)); }
    int MaxStep() const { return _tr_sets.Count(); }

    ACV_TYPE _type{};
    int _kind = 0;  // of the enumeration of its type, or an agent
    List<AcvTermsReward> _tr_sets;
    int _event_id = 0;
    std::string _mission_code;  // the table's sheet, where each sheet is a mission
};

// How a set is found among the others of its type: by the number of an event, or by a mission.
std::string AcvKey(const std::string& kind, std::string owner);

struct AcvPFTermsReward {
    std::string _str_pf_acv_id;
    int _terms_val = 0, _pf_value = 0;
};

class AcvPFKindDataSet {
  public:
    AcvPFKindDataSet() = default;
    AcvPFKindDataSet(ACV_TYPE type, int kind) : _type(type), _kind(kind) {}
    void AddStep(const Acv_TblRow& row);
    int MaxStep() const { return _tr_sets.Count(); }

    ACV_TYPE _type{};
    int _kind = 0;
    List<AcvPFTermsReward> _tr_sets;
};

namespace AchievementChecker {
// How many steps behind `now_step` a counter has reached.
int CalcStep(const AcvKindDataSet& data_set, int now_step, int val);
}  // namespace AchievementChecker

}  // namespace zel
