/*
 * Names the fields of the account answers and builds the request that hands in a migration code
 * with its password.
 */
#include "net/messages/account.h"

#include "app/util/objects.h"
#include "engine/record/fields.h"
#include "net/messages/request.h"

namespace zel {

FIELDS(JsonResChunkRegistNicknameResult, status, error_message)
FIELDS(JsonResChunkSocialMigration, url, connect_id)
FIELDS(JsonResChunkSocialMigrationCheck, line, apple, google_play)
FIELDS(JsonResChunkSocialMigrationConnectCheck, status, user_id, nickname)

JsonReqMigrationInput::JsonReqMigrationInput(const std::string& num, const std::string& password) {
    Texts texts{{"code", num}, {"password", password}};
    // The system's own details travel in the same set of texts as the two inputs.
    for (const auto& [key, value] : UniUtil::GetSysInfo()) texts.Add(key, value);
    Add("MigrationInputFin", {"Customers/migrationInputFin", texts});
}

}  // namespace zel
