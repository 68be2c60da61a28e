#include "content.h"

#include "engine/base/assets.h"
#include "engine/base/log.h"

namespace zel {

FIELDS(ServerContent, lowest_version, maintenance, asset_version, restart_check_key, check_server, login_incentives,
       events, event_marks, exchanges, gacha_point_price, serials, campaigns, next_mainte, next_version, params, help,
       news, messages, pages, forbidden_names)

ServerContent ServerContent::Read() {
    ServerContent content;
    std::string failure = "missing";
    const auto read = [&](const char* file, auto& value) {
        const auto text = ReadAsset(file);
        if (!text || !ReadJson(*text, value, Reading::Lenient, &failure)) LogError("{}: {}", file, failure);
    };
    read("server/content.json", content);
    read("server/residents.json", content.residents);
    read("server/help.json", content.help);
    return content;
}

}  // namespace zel
