// One request on its way through the worker thread that does all transfers. Only this folder's files use it.
#pragma once

#include <atomic>
#include <functional>
#include <memory>
#include <string>

#include "engine/net/http.h"

namespace zel {

class Pack;

struct Transfer {
    HttpRequest request;

    // Both run on the worker. The first may answer without the network (true); the last sees every outcome before the
    // caller does, and may change it.
    std::function<bool(Transfer&)> prepare;
    std::function<void(Transfer&)> judge;

    // Belong to the worker until the transfer is done, and don't change afterwards. What the body holds before the
    // exchange is the start of a download that goes on.
    HttpResult result = HttpResult::Underway;
    int status = 0;
    std::string error, body;
    HttpHeaders headers;
    std::shared_ptr<const Pack> pack;

    std::atomic<std::uint64_t> received = 0, expected = 0;
    std::atomic<bool> is_done = false, is_aborted = false;

    void Succeed(std::uint64_t size);
    void Fail(HttpResult why, std::string text);
};

void Send(std::shared_ptr<Transfer> transfer);
void Abort(Transfer& transfer);

}  // namespace zel
