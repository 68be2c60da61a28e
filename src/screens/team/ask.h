// What is asked of the server about teams. Others are at work there, too: a team may be gone, its last place taken, a
// request withdrawn. Then the server says why, the player reads it, and whatever was shown has to be loaded anew.
//
//   const auto answer = co_await Act<JsonResCreateTeam>(*this, JsonReqCreateTeam(…));    // nothing: it wasn't done
//   const bool is_out = co_await Act(*this, JsonReqOptoutTeam(), &JsonResOptoutTeam::optoutTeam);
#pragma once

#include "data/defs/enums/connection.h"
#include "ui/common/ask.h"
#include "ui/common/tell.h"

namespace zel {

template <class Answer, class Command>
Reply<std::optional<Answer>> Act(Component& owner, Command command,
                                 std::function<bool(const Answer&)> is_done = nullptr) {
    const auto asked = std::make_shared<Asked>();
    asked->accepted = {APP_ERROR_CODE::BAD_CONDITION};
    const std::optional<Answer> answer = co_await Hear<Answer>(owner, command, asked, is_done);
    if (asked->error != APP_ERROR_CODE{}) co_await Tell(asked->why);
    co_return answer;
}
// Only "OK" means that it was done; after any other word the player may try again.
template <class Answer, class Command>
Reply<bool> Act(Component& owner, Command command, std::string Answer::*word) {
    const std::function<bool(const Answer&)> is_done = [word](const Answer& answer) { return answer.*word == "OK"; };
    const std::optional<Answer> answer = co_await Act<Answer>(owner, command, is_done);
    co_return answer.has_value();
}

// The own team as it stands now, into the data store. False when the server can't be asked.
Reply<bool> LookAfterTeam(Component& owner);

}  // namespace zel
