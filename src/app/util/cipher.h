// The cipher of request bodies, saved records and small local files, with the keys that the game and its server share.
#pragma once

#include "data/defs/settings.h"
#include "engine/net/cipher.h"

namespace zel::NimbrelUtil {

inline std::string Encrypt(std::string_view plain_text) { return EncipherText(plain_text, Settings::Get().AesKey); }
// Nothing when the text was never enciphered, or is damaged.
inline std::optional<std::string> Decrypt(std::string_view crypt_text) {
    return DecipherText(crypt_text, Settings::Get().AesKey);
}

// Downloaded packs with what is remembered of them, and pictures from the web.
void BundleCacheClean();
void WWWCacheClean();
inline void CacheClean() {
    BundleCacheClean();
    WWWCacheClean();
}

}  // namespace zel::NimbrelUtil
