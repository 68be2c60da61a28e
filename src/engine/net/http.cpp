#include "engine/net/http.h"

#include <ifaddrs.h>
#include <net/if.h>
#include <strings.h>

#include "engine/net/files.h"
#include "engine/net/transfer.h"

namespace zel {

static bool IsSameName(std::string_view a, std::string_view b) {
    return a.size() == b.size() && strncasecmp(a.data(), b.data(), a.size()) == 0;
}

const std::string* HttpHeaders::Find(std::string_view name) const {
    for (const auto& [each, value] : *this)
        if (IsSameName(each, name)) return &value;
    return nullptr;
}

// Replaces the first match in its place and keeps the name as it was spelled; a new name goes to
// the end.
void HttpHeaders::Set(std::string_view name, std::string value) {
    for (auto& [each, held] : *this)
        if (IsSameName(each, name)) return void(held = std::move(value));
    emplace_back(name, std::move(value));
}

const char* NameOf(HttpResult result) {
    static constexpr const char* kNames[] = {"Underway",  "Success",   "ConnectionError",
                                             "HttpError", "DataError", "Aborted"};
    // The names stand in the order of the enum: a result added there needs its name at the same
    // place.
    return kNames[static_cast<int>(result)];
}

namespace {

// Pictures that were stored come back as addresses of files; no other file is anyone's business.
std::function<bool(Transfer&)> ReadLocalFile(std::string_view path) {
    // The slash belongs to the comparison, or a folder "data" would also take in "data2". Folder
    // and name are copied into the step, which runs after this function has returned.
    for (Folder folder : {DataFolder(), CacheFolder()})
        if (path.starts_with(folder.Path() + '/'))
            return [folder, name = std::string(path.substr(folder.Path().size() + 1))](Transfer& transfer) {
                if (std::optional<std::string> bytes = folder.Read(name)) {
                    transfer.Succeed(bytes->size());
                    transfer.body = std::move(*bytes);
                } else {
                    transfer.Fail(HttpResult::ConnectionError, "no such file");
                }
                return true;
            };
    return [](Transfer& transfer) {
        transfer.Fail(HttpResult::ConnectionError, "not a file of the game");
        return true;
    };
}

std::shared_ptr<Transfer> MakeTransfer(HttpRequest request) {
    auto transfer = std::make_shared<Transfer>();
    transfer->request = std::move(request);
    constexpr std::string_view kLocal = "file://";
    if (const std::string_view url = transfer->request.url; url.starts_with(kLocal))
        transfer->prepare = ReadLocalFile(url.substr(kLocal.size()));
    return transfer;
}

}  // namespace

HttpCall::HttpCall(HttpRequest request) : HttpCall(MakeTransfer(std::move(request))) {}
HttpCall::HttpCall(std::shared_ptr<Transfer> transfer) : m_Transfer(std::move(transfer)) { Send(m_Transfer); }
HttpCall::HttpCall(HttpCall&&) noexcept = default;

HttpCall::~HttpCall() {
    // A call that was moved from holds no transfer, and IsDone would follow the null pointer.
    if (m_Transfer && !IsDone()) zel::Abort(*m_Transfer);
}

void HttpCall::Abort() {
    if (IsDone()) return;
    // The worker may still need a moment for the old transfer, whose outcome nobody awaits any more.
    auto ended = std::make_shared<Transfer>();
    ended->received = m_Transfer->received.load();
    ended->expected = m_Transfer->expected.load();
    ended->Fail(HttpResult::Aborted, "aborted");
    ended->is_done = true;
    // The replacement is complete before it takes the old one's place, so the caller finds the
    // call done at once. The old transfer stays alive through zel::Abort, held by the temporary
    // pointer.
    zel::Abort(*std::exchange(m_Transfer, std::move(ended)));
}

bool HttpCall::IsDone() const { return m_Transfer->is_done; }

const Transfer& HttpCall::Answer() const {
    static const Transfer kUnderway;
    return IsDone() ? *m_Transfer : kUnderway;
}

HttpResult HttpCall::Result() const { return Answer().result; }
int HttpCall::Status() const { return Answer().status; }
const std::string& HttpCall::Error() const { return Answer().error; }
const HttpHeaders& HttpCall::Headers() const { return Answer().headers; }
const std::string& HttpCall::Body() const { return Answer().body; }
std::uint64_t HttpCall::ReceivedBytes() const { return m_Transfer->received; }

float HttpCall::Progress() const {
    const std::uint64_t expected = m_Transfer->expected;
    // 50 of 200 bytes give 0.25; an answer longer than announced stays at 1.
    return expected ? std::min(1.f, static_cast<float>(m_Transfer->received) / static_cast<float>(expected)) : 0.f;
}

Reachability NetworkReachability() {
    ifaddrs* list = nullptr;
    if (getifaddrs(&list) != 0) return Reachability::None;
    Reachability best = Reachability::None;
    for (const ifaddrs* each = list; each; each = each->ifa_next) {
        const int family = each->ifa_addr ? each->ifa_addr->sa_family : AF_UNSPEC;
        if ((family != AF_INET && family != AF_INET6) || !(each->ifa_flags & IFF_RUNNING) ||
            each->ifa_flags & IFF_LOOPBACK)
            continue;
        const std::string_view name = each->ifa_name;
        const bool is_modem = name.starts_with("ww") || name.starts_with("ppp");
        // Relies on the order None, Carrier, Local: with both a modem and a cable running the
        // answer is Local, whichever is listed first.
        best = std::max(best, is_modem ? Reachability::Carrier : Reachability::Local);
    }
    freeifaddrs(list);
    return best;
}

}  // namespace zel
