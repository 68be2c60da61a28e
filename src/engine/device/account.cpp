/*
 * Reads the kept identifier, or makes and keeps one at first use. One that couldn't be written
 * isn't handed out, since the next run would come up with another.
 */
#include "engine/device/account.h"

#include "engine/net/files.h"
#include "engine/net/hash.h"

namespace zel::Device {

std::string Account() {
    constexpr const char* kFile = "account";
    if (std::optional<std::string> known = ConfigFolder().Read(kFile); known && !known->empty()) return *known;
    const std::string fresh = NewUuid();
    return ConfigFolder().Write(kFile, fresh) ? fresh : "";
}

}  // namespace zel::Device
