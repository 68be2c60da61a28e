#include "content.h"

#include "engine/base/assets.h"
#include "engine/base/log.h"

namespace zel {

FIELDS(ServerContent, lowest_version, maintenance, asset_version, restart_check_key, check_server, login_incentives,
       events, campaigns, next_mainte, next_version, params, help, news, messages, pages, forbidden_names)

ServerContent ServerContent::Read() {
    ServerContent content;
    std::string failure = "missing";
    const auto text = ReadAsset("server/content.json");
    if (!text || !ReadJson(*text, content, Reading::Lenient, &failure)) LogError("server/content.json: {}", failure);
    return content;
}

}  // namespace zel
