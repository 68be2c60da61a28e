// What is asked of the server about teams. Others are at work there, too: a team may be gone, its last place taken, a
// request withdrawn. Then the server says why, the player reads it, and whatever was shown has to be loaded anew.
//
//   const auto answer = co_await Act<JsonResOptoutTeam>(*this, JsonReqOptoutTeam());     // nothing: it wasn't done
#pragma once

#include "data/defs/enums/connection.h"
#include "ui/common/ask.h"
#include "ui/common/tell.h"

namespace zel {

template <class Answer, class Command>
Reply<std::optional<Answer>> Act(Component& owner, Command command) {
    const auto answer = std::make_shared<std::optional<Answer>>();
    const auto asked = std::make_shared<Asked>();
    asked->mayCancel = true;
    asked->accepted = {APP_ERROR_CODE::BAD_CONDITION};
    asked->sound = [answer] {
        *answer = Sys::Net()->ParseJSON<Answer>();
        return answer->has_value();
    };
    const auto request = [&command] { return Sys::Net()->CreateGameRequest(command); };
    co_await Ask(owner, request, asked);
    if (asked->error != APP_ERROR_CODE{}) {
        const std::string why = Sys::Net()->ErrorText();
        answer->reset();
        co_await Tell(why);
    }
    co_return asked->answered ? *answer : std::nullopt;
}

// The own team as it stands now, into the data store. False when the server can't be asked.
Reply<bool> LookAfterTeam(Component& owner);

}  // namespace zel
