// The first visit of a day: what the server told of it is counted, and new orders are given out.
#pragma once

#include "data/actions/action.h"

namespace zel {

struct JsonResChunkCheckLogin;

struct TakeLogin {
    const JsonResChunkCheckLogin& answer;
    Refusal Check(const UserGameData&) const { return {}; }
    bool Do(UserGameData& player) const;  // whether there are new orders of the day
};

inline constexpr int kVoteTicket = 7500;

}  // namespace zel
