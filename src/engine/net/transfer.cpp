/*
 * Runs HTTP transfers on one worker thread with a libcurl multi handle. Send queues a Transfer;
 * the worker takes it up in Begin, where its prepare may answer without the network, or wraps it
 * in an Exchange whose callbacks fill headers, body and progress. End lets judge see the outcome
 * and then sets is_done, so callers leave the plain fields alone until that flag is set. Abort
 * sets a flag and wakes the worker, which ends the exchange itself, so easy handles stay on one
 * thread.
 */
#include "engine/net/transfer.h"

#include <curl/curl.h>

#include <condition_variable>
#include <deque>
#include <mutex>
#include <thread>

#include "engine/base/log.h"
#include "engine/net/host.h"
#include "engine/net/plug.h"
#include "engine/net/write_later.h"

namespace zel {

// Looks like a plain 200 that has arrived in full: a size of 1000 gives 1000 received of 1000
// expected.
void Transfer::Succeed(std::uint64_t size) {
    result = HttpResult::Success;
    status = 200;
    received = expected = size;
}

// Status and body stay as they are. A second call replaces the first reason, which is why Finish
// checks for Underway before it judges.
void Transfer::Fail(HttpResult why, std::string text) {
    result = why;
    error = std::move(text);
}

namespace {

// One request in libcurl's hands.
class Exchange {
  public:
    explicit Exchange(std::shared_ptr<Transfer> transfer);
    Exchange(const Exchange&) = delete;
    // The easy handle goes first, since it refers to the header list and the form until it is
    // cleaned up.
    ~Exchange() {
        curl_easy_cleanup(m_Handle);
        curl_slist_free_all(m_Headers);
        curl_mime_free(m_Form);
    }

    CURL* Handle() const { return m_Handle; }
    const std::shared_ptr<Transfer>& GetTransfer() const { return m_Transfer; }
    void Finish(CURLcode code);

  private:
    void SetHeaders();
    void SetBody();
    static std::size_t OnHeader(char* data, std::size_t, std::size_t size, void* self);
    static std::size_t OnBody(char* data, std::size_t, std::size_t size, void* self);

    // Keeps the request alive while libcurl reads its body, which is handed over by pointer and
    // not copied.
    std::shared_ptr<Transfer> m_Transfer;
    CURL* m_Handle = curl_easy_init();
    curl_slist* m_Headers = nullptr;
    curl_mime* m_Form = nullptr;
    // libcurl writes here as long as the handle lives, so an Exchange must stay at one address.
    char m_Error[CURL_ERROR_SIZE] = "";
};

Exchange::Exchange(std::shared_ptr<Transfer> transfer) : m_Transfer(std::move(transfer)) {
    const HttpRequest& request = m_Transfer->request;
    curl_easy_setopt(m_Handle, CURLOPT_URL, request.url.c_str());
    curl_easy_setopt(m_Handle, CURLOPT_PATH_AS_IS, 1L);  // the server judges what was asked for
    // A URL of another scheme, such as file:, fails instead of being opened.
    curl_easy_setopt(m_Handle, CURLOPT_PROTOCOLS_STR, "http,https");
    // The game's own server must be found behind any proxy.
    if (IsThisMachine(HostOf(request.url))) curl_easy_setopt(m_Handle, CURLOPT_PROXY, "");
    // Otherwise a proxy's own answer to CONNECT would reach OnHeader like one from the server.
    curl_easy_setopt(m_Handle, CURLOPT_SUPPRESS_CONNECT_HEADERS, 1L);
    // libcurl must not use signals for its timeouts in a program with several threads.
    curl_easy_setopt(m_Handle, CURLOPT_NOSIGNAL, 1L);
    curl_easy_setopt(m_Handle, CURLOPT_QUICK_EXIT, 1L);  // an abort does not wait for the name server
    curl_easy_setopt(m_Handle, CURLOPT_BUFFERSIZE, 256L << 10);
    // Seconds become milliseconds, 2.5 gives 2500, and cover the whole transfer; 0 means no limit.
    curl_easy_setopt(m_Handle, CURLOPT_TIMEOUT_MS, std::lround(request.timeout * 1000));
    curl_easy_setopt(m_Handle, CURLOPT_ERRORBUFFER, m_Error);
    curl_easy_setopt(m_Handle, CURLOPT_HEADERFUNCTION, OnHeader);
    curl_easy_setopt(m_Handle, CURLOPT_HEADERDATA, this);
    curl_easy_setopt(m_Handle, CURLOPT_WRITEFUNCTION, OnBody);
    curl_easy_setopt(m_Handle, CURLOPT_WRITEDATA, this);
    // Run finds its way back from libcurl's message to this object through it.
    curl_easy_setopt(m_Handle, CURLOPT_PRIVATE, this);
    // The body comes first: it may put a Content-Type on the list that SetHeaders completes and
    // hands over.
    SetBody();
    SetHeaders();
}

// A form wins over a raw body; with neither, the request stays a GET.
void Exchange::SetBody() {
    const HttpRequest& request = m_Transfer->request;
    if (!request.form.empty()) {
        m_Form = curl_mime_init(m_Handle);
        for (const HttpFormPart& from : request.form) {
            curl_mimepart* part = curl_mime_addpart(m_Form);
            curl_mime_name(part, from.name.c_str());
            curl_mime_data(part, from.bytes.data(), from.bytes.size());
            if (!from.file_name.empty()) curl_mime_filename(part, from.file_name.c_str());
            if (!from.mime_type.empty()) curl_mime_type(part, from.mime_type.c_str());
        }
        curl_easy_setopt(m_Handle, CURLOPT_MIMEPOST, m_Form);
    } else if (!request.body.empty()) {
        // This makes it a POST, and CUSTOMREQUEST below changes the method's name to PUT. The size
        // is given because the body may contain zero bytes.
        curl_easy_setopt(m_Handle, CURLOPT_POSTFIELDS, request.body.data());
        curl_easy_setopt(m_Handle, CURLOPT_POSTFIELDSIZE_LARGE, static_cast<curl_off_t>(request.body.size()));
        curl_easy_setopt(m_Handle, CURLOPT_CUSTOMREQUEST, "PUT");
        // Without a type of its own, libcurl would call the body a URL-encoded form.
        if (!request.headers.Find("Content-Type"))
            m_Headers = curl_slist_append(m_Headers, "Content-Type: application/octet-stream");
    }
}

void Exchange::SetHeaders() {
    m_Headers = curl_slist_append(m_Headers, "Expect:");  // no round trip before a long body
    for (const auto& [name, value] : m_Transfer->request.headers) {
        // A line break would begin a header, or a request, of someone else's making.
        if ((name + value).find_first_of(std::string_view("\r\n\0", 3)) != std::string::npos) {
            LogWarning("a request header with a line break is left out");
            continue;
        }
        // libcurl sends a header without a value if it ends in a semicolon; "X-Mark:" would remove
        // the header instead.
        m_Headers = curl_slist_append(m_Headers, (value.empty() ? name + ';' : name + ": " + value).c_str());
    }
    curl_easy_setopt(m_Handle, CURLOPT_HTTPHEADER, m_Headers);
}

// Gets one whole line per call: a status line starts a new set of headers, an empty line ends it.
// Returning anything but size would end the transfer.
std::size_t Exchange::OnHeader(char* data, std::size_t, std::size_t size, void* self) {
    Exchange& exchange = *static_cast<Exchange*>(self);
    Transfer& transfer = *exchange.m_Transfer;
    const std::string_view line(data, size);
    if (line.starts_with("HTTP/")) {
        transfer.headers.clear();  // of an answer that only announced this one
    } else if (line == "\r\n" || line == "\n") {
        long status = 0;
        curl_off_t length = 0;
        curl_easy_getinfo(exchange.m_Handle, CURLINFO_RESPONSE_CODE, &status);
        curl_easy_getinfo(exchange.m_Handle, CURLINFO_CONTENT_LENGTH_DOWNLOAD_T, &length);
        // An interim answer, such as 100; the real one follows, so the body's start must survive.
        if (status < 200) return size;
        // Only 206 goes on from the bytes already held. With 300 held and 700 to come, received is
        // 300 and expected 1000; any other status sends its own body from the beginning, so the
        // old start is dropped.
        if (status != 206) transfer.body.clear();
        transfer.received = transfer.body.size();
        // The length is -1 if the server doesn't tell it; expected then keeps its value.
        if (length > 0) transfer.expected = transfer.body.size() + static_cast<std::uint64_t>(length);
    } else if (const std::size_t colon = line.find(':'); colon != line.npos) {
        // "ETag: abc" gives begin 6 and end 9. For "X-A: " with nothing behind it, begin is 5 and
        // end 4, and the max below makes that an empty value instead of a negative length.
        const std::size_t begin = std::min(line.find_first_not_of(" \t", colon + 1), size);
        const std::size_t end = line.find_last_not_of(" \t\r\n") + 1;
        transfer.headers.emplace_back(line.substr(0, colon), line.substr(begin, std::max(begin, end) - begin));
    }
    return size;
}

std::size_t Exchange::OnBody(char* data, std::size_t, std::size_t size, void* self) {
    Transfer& transfer = *static_cast<Exchange*>(self)->m_Transfer;
    // Subtracting avoids a sum that could overflow, and the first test keeps the difference from
    // wrapping. With a limit of 1000 and 900 held, 100 more bytes fit and 101 don't. The start of
    // a continued download counts too.
    if (size > transfer.request.limit || transfer.body.size() > transfer.request.limit - size) {
        transfer.Fail(HttpResult::DataError, fmt::format("more than {} bytes", transfer.request.limit));
        // A short count makes libcurl stop with a write error; Finish then keeps the reason set
        // above.
        return 0;
    }
    transfer.body.append(data, size);
    transfer.received = transfer.body.size();
    return size;
}

void Exchange::Finish(CURLcode code) {
    long status = 0;
    curl_easy_getinfo(m_Handle, CURLINFO_RESPONSE_CODE, &status);
    m_Transfer->status = static_cast<int>(status);
    // OnBody or Drop has already given a better reason than libcurl's code.
    if (m_Transfer->result != HttpResult::Underway) return;
    // A 404 arrives here with CURLE_OK and its body in place, so the status is judged separately.
    // The error buffer says more than the code's general text, but may be empty.
    if (code != CURLE_OK)
        m_Transfer->Fail(HttpResult::ConnectionError, *m_Error ? m_Error : curl_easy_strerror(code));
    else if (status >= 400)
        m_Transfer->Fail(HttpResult::HttpError, fmt::format("HTTP status {}", status));
    else
        m_Transfer->result = HttpResult::Success;
}

// The thread that all transfers share. It also reads and stores packs, so that the game's frames don't wait for the
// disk.
class Worker {
  public:
    Worker() : m_Thread([this] { Run(); }) {}
    ~Worker() {
        // The flag comes before the wake-up so that the loop sees it, and the join before the
        // cleanup, since Run uses the multi handle to its end.
        m_IsStopping = true;
        curl_multi_wakeup(m_Multi);
        m_Thread.join();
        curl_multi_cleanup(m_Multi);
    }

    void Add(std::shared_ptr<Transfer> transfer) {
        std::lock_guard lock(m_Lock);
        m_Arrivals.push_back(std::move(transfer));
        // Counted under the same lock as the queue, so WaitUntilIdle can't see zero while a
        // transfer waits here.
        ++m_Open;
        curl_multi_wakeup(m_Multi);
    }
    void Wake() { curl_multi_wakeup(m_Multi); }

    // True once End has run for whatever was added, queued transfers included; false if the time
    // ran out first.
    bool WaitUntilIdle(float seconds) {
        std::unique_lock lock(m_Lock);
        return m_Idle.wait_for(lock, std::chrono::duration<float>(seconds), [&] { return m_Open == 0; });
    }

  private:
    void Run();
    std::shared_ptr<Transfer> NextArrival();
    void Begin(std::shared_ptr<Transfer> transfer);
    void End(Transfer& transfer);

    // Ends the exchanges that were aborted, or all of them.
    void Drop(bool all);

    // The global setup must precede any other use of libcurl, hence the first member.
    CURLM* m_Multi = (curl_global_init(CURL_GLOBAL_DEFAULT), curl_multi_init());
    // By pointer, since libcurl holds each object's address while the vector grows and shrinks.
    std::vector<std::unique_ptr<Exchange>> m_Exchanges;
    std::atomic<bool> m_IsStopping = false;

    std::mutex m_Lock;
    std::condition_variable m_Idle;
    std::deque<std::shared_ptr<Transfer>> m_Arrivals;
    int m_Open = 0;

    std::thread m_Thread;  // last, since it uses all the others
};

void Worker::Run() {
    while (!m_IsStopping) {
        // One at a time: packs from the cache must not hold up what comes from the network.
        std::shared_ptr<Transfer> next = NextArrival();
        // After an arrival the poll returns at once, as more may be queued; otherwise it sleeps up
        // to a second unless a socket or a wake-up ends it.
        const int patience = next ? 0 : 1000;
        Drop(false);  // first, since the next one may go on where an aborted one stopped
        if (next) Begin(std::move(next));

        int count = 0;
        curl_multi_perform(m_Multi, &count);
        while (const CURLMsg* message = curl_multi_info_read(m_Multi, &count)) {
            char* self = nullptr;
            curl_easy_getinfo(message->easy_handle, CURLINFO_PRIVATE, &self);
            auto* exchange = reinterpret_cast<Exchange*>(self);
            // The message is gone once its handle is removed, so its result is read before that.
            exchange->Finish(message->data.result);
            End(*exchange->GetTransfer());
            // The handle must leave the multi handle before the Exchange's destructor cleans it
            // up.
            curl_multi_remove_handle(m_Multi, exchange->Handle());
            std::erase_if(m_Exchanges, [&](const auto& each) { return each.get() == exchange; });
        }
        curl_multi_poll(m_Multi, nullptr, 0, patience, nullptr);
    }
    // Running transfers end as aborted here, queued ones in Begin, which sees m_IsStopping; so
    // their judges still run and is_done is set.
    Drop(true);
    while (std::shared_ptr<Transfer> next = NextArrival()) Begin(std::move(next));
}

// Null if nothing waits. The lock covers the queue alone, so Add isn't held up by a transfer's
// disk work.
std::shared_ptr<Transfer> Worker::NextArrival() {
    std::lock_guard lock(m_Lock);
    if (m_Arrivals.empty()) return nullptr;
    std::shared_ptr<Transfer> next = std::move(m_Arrivals.front());
    m_Arrivals.pop_front();
    return next;
}

void Worker::Begin(std::shared_ptr<Transfer> transfer) {
    if (transfer->is_aborted || m_IsStopping) {
        transfer->Fail(HttpResult::Aborted, "aborted");
        return End(*transfer);
    }
    // What the game has noted before it asks outlives a crash in the middle.
    FinishWrites();
    // Runs before the Exchange is built, so changes to the request still go out. If it returns
    // true it must have set the result, since Finish is skipped.
    if (transfer->prepare && transfer->prepare(*transfer)) return End(*transfer);
    m_Exchanges.push_back(std::make_unique<Exchange>(std::move(transfer)));
    curl_multi_add_handle(m_Multi, m_Exchanges.back()->Handle());
}

// The order matters: judge may still change the outcome, is_done hands it to the caller, and the
// count drops last, so that whoever waits for idle finds the flag set.
void Worker::End(Transfer& transfer) {
    if (transfer.judge) transfer.judge(transfer);
    transfer.is_done = true;
    std::lock_guard lock(m_Lock);
    if (--m_Open == 0) m_Idle.notify_all();
}

void Worker::Drop(bool all) {
    std::erase_if(m_Exchanges, [&](const auto& exchange) {
        Transfer& transfer = *exchange->GetTransfer();
        if (!all && !transfer.is_aborted) return false;
        // Set before Finish, which then adds just the status and leaves the reason alone.
        transfer.Fail(HttpResult::Aborted, "aborted");
        exchange->Finish(CURLE_ABORTED_BY_CALLBACK);
        End(transfer);
        curl_multi_remove_handle(m_Multi, exchange->Handle());
        return true;
    });
}

// The thread starts at the first use and is joined when the program's statics are destroyed.
Worker& TheWorker() {
    static Worker worker;
    return worker;
}

}  // namespace

// Nothing is queued unless Plug::Takes returns true for the URL.
void Send(std::shared_ptr<Transfer> transfer) {
    if (Plug::Takes(transfer->request.url)) TheWorker().Add(std::move(transfer));
}

// Returns at once; the worker ends the transfer later. One that is already done keeps its result.
void Abort(Transfer& transfer) {
    transfer.is_aborted = true;
    TheWorker().Wake();
}

bool WaitForNetwork(float seconds) { return TheWorker().WaitUntilIdle(seconds); }

}  // namespace zel
