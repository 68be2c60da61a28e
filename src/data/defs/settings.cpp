/*
 * Reads the settings from a JSON asset on first use and keeps them for the rest of the run.
 */
#include "data/defs/settings.h"

#include "engine/base/assets.h"
#include "engine/base/log.h"

namespace zel {

FIELDS(Settings, version, AesKey, AesIV, SecureSalt, password, salt, STORE_ID_IOS, STORE_ID_ANDROID, URL_STORE,
       URL_REVIEW, URL_TWITTER_OFFICIAL, URL_LINE_OFFICIAL, URL_OFFICIAL_SUPPORT, STR_MIRATIVE_APP_LINK,
       STR_MIRATIVE_VIEW_LINK, URL_SHARE, URL_SHARE_MENU, URL_OFFICIAL, URL_POST_LINE, URL_POST_TWITTER, URL_OFFER_WALL,
       URL_OFFER_WALL_2, ATTRIBUTION_DEV_KEY, ATTRIBUTION_APP_ID, AD_UNIT_NATIVE, AD_UNIT_REWARD)

const Settings& Settings::Get() {
    // Initialised once, even when several threads call at the same time.
    static const Settings settings = [] {
        Settings read;
        std::string failure;
        const auto text = ReadAsset("settings.json");
        // A failure is only logged. The caller still gets an object, in which a missing file
        // leaves the defaults, such as version "1.0.0".
        if (!text || !ReadJson(*text, read, Reading::Lenient, &failure))
            LogError("settings.json: {}", text ? failure : "missing");
        return read;
    }();
    return settings;
}

}  // namespace zel
