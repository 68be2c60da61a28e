/*
 * Turns table rows into lists of steps and finds how far a counter has come along them. Each row
 * has to pass Follows first, so the row of step n lies at _tr_sets[n - 1]; StepOf then brings the
 * differing row types to one form. CalcStep relies on that order when it walks the list.
 */
#include "data/player/achievement_steps.h"

#include "app/util/numbers.h"
#include "data/defs/enums/achievement.h"
#include "data/defs/enums/quest.h"
#include "data/defs/reward.h"
#include "engine/base/log.h"

namespace zel {

namespace {

std::string Fill(std::string text, const std::string& number) {
    for (std::size_t at = 0; (at = text.find("{0}", at)) != text.npos; at += number.size()) text.replace(at, 3, number);
    return text;
}

template <class Row>
bool Follows(const Row& row, int steps, const char* table, ACV_TYPE type, int kind) {
    // A gap shuts out what follows: after steps 1 and 2, row 4 is refused, and so is row 5, since
    // 3 is still awaited.
    if (row._step == steps + 1) return true;
    LogError("Load {}[{}] kind[{}] Invalid Step {}", table, EnumText(type), kind,
             Fill(row._str_title, std::to_string(row._step)));
    return false;
}

template <class Row>
AcvTermsReward StepOf(const Row& row, int id) {
    AcvTermsReward step{id, row._value, row._str_title, row._str_desc};
    // Row types without reward columns keep zeros there.
    if constexpr (requires { row._inc_kind; }) {
        step._inc_kind = row._inc_kind;
        step._inc_data = row._inc_data;
        step._inc_count = row._inc_count;
    }
    return step;
}

}  // namespace

std::string AcvTermsReward::GetTitle(int n) const { return Fill(_str_title, std::to_string(n)); }
std::string AcvTermsReward::GetDesc(int n) const { return Fill(_str_desc, UniUtil::Get3ketaFormatStr(n)); }
QuestIncentiveData AcvTermsReward::GetIncentive() const {
    return {static_cast<INCENTIVE_KIND>(_inc_kind), _inc_data, _inc_count, "", 0, 0};
}

// Only the letters a to z change; other bytes stay as they are. Kind "K" and owner "abc_1" give
// "K_ABC_1".
std::string AcvKey(const std::string& kind, std::string owner) {
    for (char& c : owner)
        if (c >= 'a' && c <= 'z') c = static_cast<char>(c - 'a' + 'A');
    return kind + "_" + owner;
}

void AcvKindDataSet::AddStep(const Acv_TblRow& row) {
    if (Follows(row, MaxStep(), "Acv", _type, _kind)) AddStep(StepOf(row, 0));
}
void AcvKindDataSet::AddStep(const Collabo_Acv_tblRow& row) {
    if (Follows(row, MaxStep(), "CollaboAcv", _type, _kind)) AddStep(StepOf(row, row._id));
}
void AcvKindDataSet::AddStep(const Campaign_Acv_tblRow& row) {
    if (Follows(row, MaxStep(), "CampaignAcv", _type, _kind)) AddStep(StepOf(row, row._id));
}
void AcvKindDataSet::AddStep(const Beginner_Acv_tblRow& row) {
    if (Follows(row, MaxStep(), "BeginnerAcv", _type, _kind)) AddStep(StepOf(row, row._id));
}
void AcvPFKindDataSet::AddStep(const Acv_TblRow& row) {
    if (Follows(row, MaxStep(), "Acv", _type, _kind))
        _tr_sets.push_back({row._str_pf_acv_id, row._value, row._pf_point});
}

// Stops at the first target not met. With targets 10, 20 and 50, now_step 1 and val 50 it gives 2.
// now_step must not be negative, as it is the first index read; at or past the end the result is
// 0.
int AchievementChecker::CalcStep(const AcvKindDataSet& data_set, int now_step, int val) {
    int step = now_step;
    while (step < data_set.MaxStep() && val >= data_set._tr_sets[step]._terms_val) ++step;
    return step - now_step;
}

}  // namespace zel
