/*
 * Listens for links that open the game and acts on one kind, which opens a web page. A link the
 * game was launched with takes the same path as one that arrives while it runs.
 */
#include "scenes/title/deep_link.h"

#include "engine/base/log.h"
#include "engine/base/text.h"
#include "engine/base/url.h"
#include "engine/device/device.h"
#include "engine/record/fields.h"

namespace zel {

FIELDS(ProcessDeepLinkMngr)

void ProcessDeepLinkMngr::Initialize() {
    Device::OnLink(Bound(this, [this](const std::string& link) { onDeepLinkActivated(link); }));
    if (const std::string link = Device::LaunchLink(); !link.empty()) onDeepLinkActivated(link);
}

// Only up to the second colon: an address in the query comes escaped.
void ProcessDeepLinkMngr::onDeepLinkActivated(const std::string& url) {
    deeplinkURL = url;
    LogInfo("DeepLinkURL:{}", url);
    std::string_view rest = url;
    const std::string_view scheme = TakeUntil(rest, ':');
    std::string_view query = TakeUntil(rest, ':');
    std::string path(TakeUntil(query, '?'));
    // Leaves one slash of two: "//open/browser?url=x" is split at the question mark, and its path
    // becomes "/open/browser", the form compared below.
    if (path.starts_with("//")) path.erase(0, 1);
    LogInfo("scheme:{}", scheme);
    LogInfo("path:{}", path);
    LogInfo("query:{}", query);
    if (path != "/open/browser") return;
    for (std::string_view pair : Split(query, '&')) {
        // Key and value are unescaped only after splitting, so an escaped "&" stays within its
        // value. The first "url" wins.
        if (UrlUnescape(TakeUntil(pair, '=')) != "url") continue;
        const std::string page = UrlUnescape(pair);
        LogInfo("query_param[url]:{}", page);
        Device::OpenPage(page);
        return;
    }
}

}  // namespace zel
