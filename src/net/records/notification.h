#pragma once

#include "engine/record/codec.h"

namespace zel {

// Which notices a player wants.
struct NotificationParam {
    RECORD(NotificationParam)
    bool noticeFlg = true, noticeNight = false, noticeFriendAp = true, noticeRescueRequest = true,
         noticeFriendRequest = true, noticeHeal = true, noticeRegularEvent = true, noticeEvent = true;
};

}  // namespace zel
