#include "ui/common/ask.h"

#include "data/defs/enums/connection.h"
#include "data/player/data_store.h"
#include "engine/net/hash.h"
#include "engine/object/clock.h"
#include "net/connection/sys_net.h"
#include "ui/common/root.h"
#include "ui/common/window.h"

namespace zel {

static constexpr double kPatience = 7;  // seconds: two calls, with the client's pause between them

namespace {

// One question after the other: nobody else asks before the answer is read, or the asker is gone.
class Turn {
  public:
    explicit Turn(const Ref<SysNet>& net) : m_Net(net) { m_Net->TakeTurn(); }
    Turn(const Turn&) = delete;
    ~Turn() {
        if (m_Net) m_Net->EndTurn();
    }

  private:
    Ref<SysNet> m_Net;
};

}  // namespace

Routine AskServer(Component& owner, std::function<SysNet::Client()> request, std::shared_ptr<Asked> asked) {
    const Ref<SysNet> net = Sys::Net();
    const Staying staying(asked->quiet ? nullptr : &owner);
    std::string id = asked->id.empty() ? NewUuid() : asked->id;
    for (;;) {
        {
            const Indicator indicator(!asked->quiet);
            const double start = Clock::Now();
            co_await Until([&] { return net->IsFree(); });
            const Turn turn(net);
            const SysNet::Client client = request();
            client->Headers.Set(SysNet::kRequestId, id);
            client->Request();
            // Whoever waits would rather be asked than look on while an absent server is called again and again.
            co_await Until([&] {
                if (!client->Error().empty() && Clock::Now() - start > kPatience) client->Dispose();
                return !net->IsBusy() && net->Result() != WWW_RESULT::BUSY;
            });
        }
        if (net->IsSuccess() && (!asked->sound || asked->sound())) {
            asked->answered = true;
            co_return;
        }
        // That answer won't do, unless it was a stranger's on the way, such as a network's page to sign in.
        if (net->IsSuccess() && asked->id.empty() && net->WWWClientResult()->ResponseHeaders.Find("SERVER_TIME"))
            id = NewUuid();
        const APP_ERROR_CODE code = net->AppErrorCode();
        if (std::find(asked->accepted.begin(), asked->accepted.end(), code) != asked->accepted.end()) {
            asked->error = code;
            asked->why = net->ErrorText();
            asked->answered = true;
            co_return;
        }
        if (asked->failsAtOnce) co_return;
        enum Choice { None, Retry, Cancel };
        const auto choice = std::make_shared<Choice>(None);
        std::function<void()> cancel;
        if (asked->mayCancel) cancel = [choice] { *choice = Cancel; };
        net->OpenRetryDialog([choice] { *choice = Retry; }, cancel, asked->trouble);
        co_await Until([&] { return *choice != None; });
        if (*choice == Cancel) co_return;
    }
}

Routine HearNotices(Component&) {
    const auto is_told = std::make_shared<bool>(false);
    if (!Sys::DataStore()->CheckServerManage([is_told] { *is_told = true; })) co_return;
    const auto told = [is_told] { return *is_told; };
    co_await Until(told);
}

}  // namespace zel
