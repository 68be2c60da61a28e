#include "net/messages/account.h"

#include "app/util/objects.h"

namespace zel {

FIELDS(JsonResChunkRegistNicknameResult, status, error_message)
FIELDS(JsonResChunkRegistNickname, RegistNickname)
FIELDS(JsonResRegistOnlineId, registOnlineId)
FIELDS(JsonResRegistDeletePassword, registDeletePassword)
FIELDS(JsonResCreateAccessToken, createAccessToken)
FIELDS(JsonResUserReset, userReset)
FIELDS(JsonResChunkMigrationCreate, MigrationCreateFin)
FIELDS(JsonResChunkMigrationInput, MigrationInputFin)
FIELDS(JsonResChunkSocialMigration, url, connect_id)
FIELDS(JsonResSocialMigration, socialMigration)
FIELDS(JsonResChunkSocialMigrationCheck, line, apple, google_play)
FIELDS(JsonResSocialMigrationCheck, socialMigrationCheck)
FIELDS(JsonResChunkSocialMigrationConnectCheck, status, user_id, nickname)
FIELDS(JsonResSocialMigrationConnectCheck, socialMigrationConnectCheck)
FIELDS(JsonResSocialMigrationRegister, socialMigrationRegister)
FIELDS(JsonResSocialMigrationRemove, socialMigrationRemove)

std::string PlatformText(SOCIAL_PLATFORM platform) {
    return platform < SOCIAL_PLATFORM::MAX_NUM ? std::string(EnumText(platform)) : "";
}

JsonReqMigrationInput::JsonReqMigrationInput(const std::string& num, const std::string& password) {
    Texts texts{{"code", num}, {"password", password}};
    for (const auto& [key, value] : UniUtil::GetSysInfo()) texts.Add(key, value);
    Add("MigrationInputFin", {"Customers/migrationInputFin", texts});
}

}  // namespace zel
