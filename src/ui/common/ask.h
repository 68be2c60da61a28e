// Asks the game server something that the player waits for: the indicator shows, troubles are told, and retries asked
// for.
//
//   const auto asked = std::make_shared<Asked>();
//   co_await Ask(*this, [] { return Sys::Net()->CreateGameRequest(JsonReqGetHelp()); }, asked);
//   if (!asked->answered) co_return;
//
// One command that needs nothing but its answer takes a line; it is empty when the player gave up waiting:
//
//   const auto friends = co_await Hear<JsonResGetFriendList>(*this, JsonReqGetFriendList(true));
//
// Where all depends on one part of it, that is the answer:
//
//   const auto sheet = co_await Hear(*this, JsonReqLoginList(), &JsonResLoginList::listLogin);
//
// Where that is a word about how it went, only "OK" is a success; after any other the player may try again:
//
//   const bool is_sent = co_await Hear(*this, JsonReqAddFriendRequest(id), &JsonResAddFriendRequest::addFriendRequest);
#pragma once

#include "net/connection/sys_net.h"
#include "ui/common/tell.h"

namespace zel {

enum class APP_ERROR_CODE : int;

struct Asked {
    // Given before.
    bool mayCancel = false;                // else the way back is the title
    bool quiet = false;                    // the screen itself shows that something goes on
    bool failsAtOnce = false;              // without a word, and without another try
    std::string trouble;                   // what is told then, in place of the usual words
    std::vector<APP_ERROR_CODE> accepted;  // errors that are answers, too
    std::function<bool()> sound;           // is the answer one? Otherwise it counts as a failure
    std::string id;                        // of the request, on every try; else an answer that won't do gets a new one
    // Known afterwards.
    bool answered = false;
    APP_ERROR_CODE error{};  // of those accepted
    std::string why;         // what the server says about it
};

Routine AskServer(Component& owner, std::function<SysNet::Client()> request, std::shared_ptr<Asked> asked);
template <AwaitSafe F>
Routine Ask(Component& owner, F&& request, std::shared_ptr<Asked> asked) {
    return AskServer(owner, std::forward<F>(request), std::move(asked));
}

// For `sound`: somebody else's page in place of the answer doesn't read as one.
template <class Answer>
bool Reads() {
    return Sys::Net()->ParseJSON<Answer>().has_value();
}

template <class Answer, class Command>
Reply<std::optional<Answer>> Hear(Component& owner, Command command, std::shared_ptr<Asked> asked,
                                  std::function<bool(const Answer&)> is_whole = nullptr) {
    const auto answer = std::make_shared<std::optional<Answer>>();
    asked->mayCancel = true;
    asked->sound = [answer, is_whole] {
        *answer = Sys::Net()->ParseJSON<Answer>();
        return *answer && (!is_whole || is_whole(**answer));
    };
    const auto request = [&command] { return Sys::Net()->CreateGameRequest(command); };
    co_await Ask(owner, request, asked);
    co_return asked->answered && asked->error == APP_ERROR_CODE{} ? *answer : std::nullopt;
}
template <class Answer, class Command>
Reply<std::optional<Answer>> Hear(Component& owner, Command command, bool quiet = false,
                                  std::function<bool(const Answer&)> is_whole = nullptr) {
    const auto asked = std::make_shared<Asked>();
    asked->quiet = quiet;
    return Hear<Answer>(owner, std::move(command), asked, std::move(is_whole));
}
// For answers that are nothing without this part.
template <class Answer, class Part>
std::function<bool(const Answer&)> Has(Ptr<Part> Answer::*part) {
    return [part](const Answer& answer) { return answer.*part != nullptr; };
}
template <class Answer, class Part, class Command>
Reply<Ptr<Part>> Hear(Component& owner, Command command, Ptr<Part> Answer::*part) {
    const std::function<bool(const Answer&)> is_whole = Has(part);
    const std::optional<Answer> answer = co_await Hear<Answer>(owner, command, false, is_whole);
    co_return answer ? (*answer).*part : nullptr;
}
template <class Answer, class Command>
Reply<bool> Hear(Component& owner, Command command, std::string Answer::*word) {
    const std::function<bool(const Answer&)> is_done = [word](const Answer& answer) { return answer.*word == "OK"; };
    const std::optional<Answer> answer = co_await Hear<Answer>(owner, command, false, is_done);
    co_return answer.has_value();
}

// Maintenance that is near, or a new version, is told before anything begins; its box leads out where it must.
Routine HearNotices(Component& owner);

}  // namespace zel
