// Which help pages a battle has called for, and which it has shown. A page is shown once to a player.
#pragma once

#include <functional>

#include "engine/base/checked.h"
#include "engine/record/type.h"

namespace zel {

enum class EXTRA_INFO : int;

struct BattleTutorialChecker {
    RECORD(BattleTutorialChecker)

    bool _isActive = false;              // there are pages that the player hasn't seen
    bool _isOccurExtraInfo = false;      // one waits
    List<bool> _isFlagInfo, _isEndInfo;  // by EXTRA_INFO: called for, and shown

    void InitFlags() { *this = {}; }
    void SetFlag(const std::vector<bool>& current_flag);        // the pages that the player has seen
    void CheckSizeFlag();                                       // newer versions have more pages than a saved battle
    void Check(const std::function<bool(EXTRA_INFO)>& is_due);  // calls for the pages that are due now

    bool IsFlagInfo(EXTRA_INFO info) const { return _isFlagInfo[static_cast<std::size_t>(info)]; }
    bool IsEndInfo(EXTRA_INFO info) const { return _isEndInfo[static_cast<std::size_t>(info)]; }
    void SetFlagInfo(EXTRA_INFO info) { _isFlagInfo[static_cast<std::size_t>(info)] = true; }
    void SetEndInfo(EXTRA_INFO info) { _isEndInfo[static_cast<std::size_t>(info)] = true; }
    bool IsTrg(EXTRA_INFO info) const { return IsFlagInfo(info) && !IsEndInfo(info); }
};

}  // namespace zel
