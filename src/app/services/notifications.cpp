/*
 * Schedules notices on the device and records their ids in a JSON file, so that a later run can
 * still cancel them by key. Instance reads that file into a fresh copy, and each change writes the
 * whole record back. A copy should therefore be used at once: one kept from earlier would
 * overwrite what another has saved since.
 */
#include "app/services/notifications.h"

#include "app/frame/app.h"
#include "app/services/local_storage.h"
#include "data/defs/nimbrel_def.h"
#include "engine/base/log.h"
#include "engine/device/device.h"
#include "engine/net/hash.h"
#include "engine/record/json.h"

namespace zel {

using Information = LocalNotificationGroup::Information;
FIELDS(LocalNotificationGroup::Information, id, oaDate)
FIELDS(LocalNotificationGroup, key, informations)
FIELDS(PushNotificationCenter, reservedLocalNotifications, PushNotificationRegisterId)

// "8F-03-…": the digest of the record's name.
static std::string FileName() {
    std::string name;
    // A SHA-1 has 20 bytes, which makes 59 characters with the hyphens. Without the cast, a byte
    // above 7F could be printed as a negative number.
    for (const char byte : Sha1("PushNotificationCenter"))
        name += fmt::format("{}{:02X}", name.empty() ? "" : "-", static_cast<unsigned char>(byte));
    return name;
}

static double OaDate(DateTime time) {
    static const DateTime kStart = DateTime::From({1899, 12, 30});
    // Noon on 1899-12-31 gives 1.5.
    return static_cast<double>(time.ticks - kStart.ticks) / static_cast<double>(DateTime::kTicksPerDay);
}

PushNotificationCenter PushNotificationCenter::Instance() {
    PushNotificationCenter center;
    const std::optional<std::string> file = Sys::LS()->ReadFile(FileName());
    std::string failure;
    if (!file || file->empty() || ReadJson(*file, center, Reading::Strict, &failure)) return center;
    // Without their keys nobody could take back what is scheduled.
    LogError("the reserved notices can't be read and start anew; {}.broken keeps them: {}", FileName(), failure);
    Sys::LS()->WriteFile(FileName() + ".broken", *file);
    // Drops whatever was read before the failure. The copy is written first because CancelAll
    // saves an empty record under the usual name.
    center = {};
    center.CancelAll();
    return center;
}
void PushNotificationCenter::Save() const { Sys::LS()->WriteFile(FileName(), ToJson(*this)); }

void PushNotificationCenter::Registrate(const std::string& key, const std::string& body, DateTime time, int repeatCount,
                                        double repeatSeconds) {
    int next = 1;
    LocalNotificationGroup* group = nullptr;
    for (LocalNotificationGroup& each : reservedLocalNotifications) {
        if (!group && each.key == key) group = &each;
        // Ids are unique across all groups, so the loop runs on after the key is found.
        for (const Information& information : each.informations) next = std::max(next, information.id + 1);
    }
    if (!group) {
        group = &reservedLocalNotifications.emplace_back();
        group->key = key;
    }
    const DateTime now = Sys::App()->GetExternalDateTime();
    for (int i = 0; i < repeatCount; ++i) {
        const DateTime at = time.AddSeconds(i * repeatSeconds);
        // A time that the group already has keeps its first notice, body included. With
        // repeatSeconds at 0, a repeat count above 1 still gives a single notice.
        const bool known =
            std::any_of(group->informations.begin(), group->informations.end(),
                        [&](const Information& information) { return information.oaDate == OaDate(at); });
        if (known || at < now) continue;
        Information& information = group->informations.emplace_back();
        // Skipped repeats leave gaps: with 7 as the highest id and the second of three skipped,
        // the new ids are 8 and 10.
        information.id = next + i;
        information.oaDate = OaDate(at);
        // The player's clock may be that of another country.
        Device::Schedule({information.id, NimbrelDef::APP_NAME, body,
                          DateTime::LocalNow().AddSeconds(std::floor(at.SecondsSince(now)))});
    }
    Save();
}

void PushNotificationCenter::Cancel(const std::string& key) {
    const auto wanted = [&](const LocalNotificationGroup& group) { return group.key == key; };
    // The device comes first, since the ids are lost once the group is erased.
    for (const LocalNotificationGroup& group : reservedLocalNotifications)
        if (wanted(group))
            for (const Information& information : group.informations) Device::CancelNotice(information.id);
    if (std::erase_if(reservedLocalNotifications, wanted)) Save();
}

void PushNotificationCenter::CancelAll() {
    Device::CancelAllNotices();
    reservedLocalNotifications.clear();
    Save();
}

}  // namespace zel
