/*
 * Keeps two lists of flags indexed by page. Check raises the first for pages that are due, and a
 * page waits as long as its flag is up there and down in the second. While _isActive is false,
 * Check changes nothing.
 */
#include "battle/model/tutorial_checker.h"

#include "data/defs/enums/lesson.h"
#include "engine/record/fields.h"

namespace zel {

FIELDS(BattleTutorialChecker, _isActive, _isOccurExtraInfo, _isFlagInfo, _isEndInfo)

namespace {
constexpr auto kPages = static_cast<std::size_t>(EXTRA_INFO::MAX_NUM);
}

void BattleTutorialChecker::SetFlag(const std::vector<bool>& current_flag) {
    _isFlagInfo.assign(current_flag.begin(), current_flag.end());
    _isFlagInfo.resize(kPages);
    // Pages seen before count as called for and as shown, so IsTrg is false for them.
    _isEndInfo = _isFlagInfo;
    _isActive = _isFlagInfo.Contains(false);
}

void BattleTutorialChecker::CheckSizeFlag() {
    for (List<bool>* flags : {&_isFlagInfo, &_isEndInfo})
        if (flags->size() < kPages) flags->resize(kPages);
}

void BattleTutorialChecker::Check(const std::function<bool(EXTRA_INFO)>& is_due) {
    if (!_isActive) return;
    _isOccurExtraInfo = false;
    for (std::size_t i = 0; i < _isFlagInfo.size(); ++i) {
        const auto info = static_cast<EXTRA_INFO>(i);
        if (!IsFlagInfo(info) && is_due(info)) SetFlagInfo(info);
        _isOccurExtraInfo |= IsTrg(info);
    }
}

}  // namespace zel
