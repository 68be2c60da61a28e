// Requests that run beside the game: send one, ask each frame whether it is done, read the answer.
#pragma once

#include <cstddef>
#include <cstdint>
#include <memory>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

namespace zel {

// In the order and letter case of sending; looked up in any case.
class HttpHeaders : public std::vector<std::pair<std::string, std::string>> {
  public:
    using vector::vector;
    const std::string* Find(std::string_view name) const;
    void Set(std::string_view name, std::string value);
};

struct HttpFormPart {
    std::string name, bytes, file_name, mime_type;
};

// With a form it is a POST, else with a body a PUT, else a GET.
struct HttpRequest {
    std::string url;  // http, https; or file, for what lies in the player's own folders
    HttpHeaders headers;
    std::string body;
    std::vector<HttpFormPart> form;
    std::size_t limit = 256u << 20;  // longer answers are refused
    float timeout = 0;               // seconds for the whole exchange; 0 leaves the watching to the caller
};

enum class HttpResult { Underway, Success, ConnectionError, HttpError, DataError, Aborted };
const char* NameOf(HttpResult result);

struct Transfer;

// One exchange. It starts when made and is aborted when destroyed. Everything but the progress is empty until it is
// done.
class HttpCall {
  public:
    explicit HttpCall(HttpRequest request);
    HttpCall(HttpCall&&) noexcept;
    ~HttpCall();

    bool IsDone() const;
    HttpResult Result() const;
    int Status() const;                // 0 when no answer came
    const std::string& Error() const;  // empty only after a success; a status from 400 on is an error
    const HttpHeaders& Headers() const;
    const std::string& Body() const;

    float Progress() const;  // 0 to 1; 0 while the length is unknown
    std::uint64_t ReceivedBytes() const;

    // Done at once, with an error.
    void Abort();

  protected:
    explicit HttpCall(std::shared_ptr<Transfer> transfer);
    const Transfer& Answer() const;  // an empty one until done

  private:
    std::shared_ptr<Transfer> m_Transfer;
};

// Waits until nothing is underway any more: for tests, whose clock runs ahead of the network. False when time runs out.
bool WaitForNetwork(float seconds);

enum class Reachability { None, Carrier, Local };
Reachability NetworkReachability();

}  // namespace zel
