#include "engine/net/host.h"

#include <curl/curl.h>

#include "engine/base/text.h"

namespace zel {

// Read by whoever goes there: before the host there may be a user who looks like one.
std::string HostOf(const std::string& url) {
    CURLU* const parts = curl_url();
    char* host = nullptr;
    if (curl_url_set(parts, CURLUPART_URL, url.c_str(), CURLU_GUESS_SCHEME) == CURLUE_OK)
        curl_url_get(parts, CURLUPART_HOST, &host, 0);
    const std::string name = host ? Lower(host) : "";
    curl_free(host);
    curl_url_cleanup(parts);
    return name;
}

bool IsThisMachine(const std::string& host) { return host == "127.0.0.1" || host == "localhost" || host == "[::1]"; }

}  // namespace zel
