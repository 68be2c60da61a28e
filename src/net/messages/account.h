// The account: its names, its way to another device, and its links to other services.
#pragma once

#include "data/defs/enums/system.h"
#include "net/messages/command.h"
#include "net/messages/request.h"

namespace zel {

// Requests that change the account itself, and the shapes of their answers. Most requests are rows
// of Command: building one puts a single chunk with its action and arguments into the request.
// Each answer is an ANSWER whose member bears the chunk's key, and the compiler doesn't check the
// two spellings against each other. EntityAgent is only declared here, so code that builds
// JsonReqUpdateAgentStatus must include its full record.
struct EntityAgent;

// Has Put but no Write, so it fits rows of Command, whose data are texts, and not RecordCommand.
struct PlatformArg {
    using Type = SOCIAL_PLATFORM;
    // MAX_NUM and whatever lies above it count as no platform: the key still goes out, with an
    // empty text.
    static void Put(Texts& texts, SOCIAL_PLATFORM platform) {
        texts.Add("platform", platform < SOCIAL_PLATFORM::MAX_NUM ? EnumText(platform) : "");
    }
};

using JsonReqRegistNickname = Command<"RegistNickname", "Customers/registerNickname", Arg<"nickname">>;
using JsonReqRegistOnlineId = Command<"registOnlineId", "Customers/registerOnlineId">;
using JsonReqRegistDeletePassword = Command<"registDeletePassword", "Customers/registerDeletePassword">;
using JsonReqCreateAccessToken = Command<"createAccessToken", "Customers/createAccessToken">;
using JsonReqUserReset = Command<"userReset", "Customers/userReset">;
using JsonReqUpdateAgentStatus = SendRecord<"updateAgentStatus", "Customers/updateAgentStatus", EntityAgent>;
// Moving an account: the old device makes a code for a password, the new one sends both.
using JsonReqMigrationCreate = Command<"MigrationCreateFin", "Customers/migrationCreateFin", Arg<"password">>;
struct JsonReqMigrationInput : JsonReqBase {
    // Both arguments are strings, so the compiler won't notice if they are swapped: the number
    // comes first, then the password.
    JsonReqMigrationInput(const std::string& num, const std::string& password);
};
using JsonReqSocialMigration = Command<"socialMigration", "Customers/socialMigration", PlatformArg, Arg<"type">>;
using JsonReqSocialMigrationCheck = Command<"socialMigrationCheck", "Customers/socialMigrationCheck">;
using JsonReqSocialMigrationConnectCheck =
    Command<"socialMigrationConnectCheck", "Customers/socialMigrationConnectCheck2", Arg<"connect_id">>;
using JsonReqSocialMigrationRegister =
    Command<"socialMigrationRegister", "Customers/socialMigrationRegister", Arg<"connect_id">>;
using JsonReqSocialMigrationRemove = Command<"socialMigrationRemove", "Customers/socialMigrationRemove", PlatformArg>;

struct JsonResChunkRegistNicknameResult {
    RECORD(JsonResChunkRegistNicknameResult)
    std::string status, error_message;
};
// connect_id is a text, as the requests for the connect check and for registering take it under
// the same key.
struct JsonResChunkSocialMigration {
    RECORD(JsonResChunkSocialMigration)
    std::string url, connect_id;
};
struct JsonResChunkSocialMigrationCheck {
    RECORD(JsonResChunkSocialMigrationCheck)
    bool line = false, apple = false, google_play = false;
};
struct JsonResChunkSocialMigrationConnectCheck {
    RECORD(JsonResChunkSocialMigrationConnectCheck)
    int status = 0, user_id = 0;
    std::string nickname;
};
// The last argument must match the request's chunk key to the letter: RegistNickname has a
// capital, registOnlineId has none, and MigrationCreateFin differs from the name of its struct.
ANSWER(JsonResChunkRegistNickname, Ptr<JsonResChunkRegistNicknameResult>, RegistNickname)
ANSWER(JsonResRegistOnlineId, std::string, registOnlineId)
ANSWER(JsonResRegistDeletePassword, std::string, registDeletePassword)
ANSWER(JsonResCreateAccessToken, std::string, createAccessToken)
ANSWER(JsonResUserReset, std::string, userReset)
ANSWER(JsonResChunkUpdateAgentStatus, std::string, updateAgentStatus)
ANSWER(JsonResChunkMigrationCreate, std::string, MigrationCreateFin)
ANSWER(JsonResChunkMigrationInput, int, MigrationInputFin)
ANSWER(JsonResSocialMigration, Ptr<JsonResChunkSocialMigration>, socialMigration)
ANSWER(JsonResSocialMigrationCheck, Ptr<JsonResChunkSocialMigrationCheck>, socialMigrationCheck)
ANSWER(JsonResSocialMigrationConnectCheck, Ptr<JsonResChunkSocialMigrationConnectCheck>, socialMigrationConnectCheck)
ANSWER(JsonResSocialMigrationRegister, int, socialMigrationRegister)
ANSWER(JsonResSocialMigrationRemove, std::string, socialMigrationRemove)

}  // namespace zel
