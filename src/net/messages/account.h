// The account: its names, its way to another device, and its links to other services.
#pragma once

#include "data/defs/enums.h"
#include "net/messages/request.h"

namespace zel {

std::string PlatformText(SOCIAL_PLATFORM platform);

struct JsonReqRegistNickname : JsonReqBase {
    explicit JsonReqRegistNickname(const std::string& nickname) {
        Add("RegistNickname", {"Customers/registerNickname", {{"nickname", nickname}}});
    }
};
struct JsonReqRegistOnlineId : JsonReqBase {
    JsonReqRegistOnlineId() { Add("registOnlineId", JsonReqChunk("Customers/registerOnlineId")); }
};
struct JsonReqRegistDeletePassword : JsonReqBase {
    JsonReqRegistDeletePassword() { Add("registDeletePassword", JsonReqChunk("Customers/registerDeletePassword")); }
};
struct JsonReqCreateAccessToken : JsonReqBase {
    JsonReqCreateAccessToken() { Add("createAccessToken", JsonReqChunk("Customers/createAccessToken")); }
};
struct JsonReqUserReset : JsonReqBase {
    JsonReqUserReset() { Add("userReset", JsonReqChunk("Customers/userReset")); }
};
// Moving an account: the old device makes a code for a password, the new one sends both.
struct JsonReqMigrationCreate : JsonReqBase {
    explicit JsonReqMigrationCreate(const std::string& password) {
        Add("MigrationCreateFin", {"Customers/migrationCreateFin", {{"password", password}}});
    }
};
struct JsonReqMigrationInput : JsonReqBase {
    JsonReqMigrationInput(const std::string& num, const std::string& password);
};
struct JsonReqSocialMigration : JsonReqBase {
    JsonReqSocialMigration(SOCIAL_PLATFORM platform, const std::string& type) {
        Add("socialMigration", {"Customers/socialMigration", {{"platform", PlatformText(platform)}, {"type", type}}});
    }
};
struct JsonReqSocialMigrationCheck : JsonReqBase {
    JsonReqSocialMigrationCheck() { Add("socialMigrationCheck", JsonReqChunk("Customers/socialMigrationCheck")); }
};
struct JsonReqSocialMigrationConnectCheck : JsonReqBase {
    explicit JsonReqSocialMigrationConnectCheck(const std::string& connect_id) {
        Add("socialMigrationConnectCheck", {"Customers/socialMigrationConnectCheck2", {{"connect_id", connect_id}}});
    }
};
struct JsonReqSocialMigrationRegister : JsonReqBase {
    explicit JsonReqSocialMigrationRegister(const std::string& connect_id) {
        Add("socialMigrationRegister", {"Customers/socialMigrationRegister", {{"connect_id", connect_id}}});
    }
};
struct JsonReqSocialMigrationRemove : JsonReqBase {
    explicit JsonReqSocialMigrationRemove(SOCIAL_PLATFORM platform) {
        Add("socialMigrationRemove", {"Customers/socialMigrationRemove", {{"platform", PlatformText(platform)}}});
    }
};

struct JsonResChunkRegistNicknameResult {
    RECORD(JsonResChunkRegistNicknameResult)
    std::string status, error_message;
};
struct JsonResChunkRegistNickname {
    RECORD(JsonResChunkRegistNickname)
    Ptr<JsonResChunkRegistNicknameResult> RegistNickname;
};
struct JsonResRegistOnlineId {
    RECORD(JsonResRegistOnlineId)
    std::string registOnlineId;
};
struct JsonResRegistDeletePassword {
    RECORD(JsonResRegistDeletePassword)
    std::string registDeletePassword;
};
struct JsonResCreateAccessToken {
    RECORD(JsonResCreateAccessToken)
    std::string createAccessToken;
};
struct JsonResUserReset {
    RECORD(JsonResUserReset)
    std::string userReset;
};
struct JsonResChunkMigrationCreate {
    RECORD(JsonResChunkMigrationCreate)
    std::string MigrationCreateFin;
};
struct JsonResChunkMigrationInput {
    RECORD(JsonResChunkMigrationInput)
    int MigrationInputFin = 0;
};
struct JsonResChunkSocialMigration {
    RECORD(JsonResChunkSocialMigration)
    std::string url, connect_id;
};
struct JsonResSocialMigration {
    RECORD(JsonResSocialMigration)
    Ptr<JsonResChunkSocialMigration> socialMigration;
};
struct JsonResChunkSocialMigrationCheck {
    RECORD(JsonResChunkSocialMigrationCheck)
    bool line = false, apple = false, google_play = false;
};
struct JsonResSocialMigrationCheck {
    RECORD(JsonResSocialMigrationCheck)
    Ptr<JsonResChunkSocialMigrationCheck> socialMigrationCheck;
};
struct JsonResChunkSocialMigrationConnectCheck {
    RECORD(JsonResChunkSocialMigrationConnectCheck)
    int status = 0, user_id = 0;
    std::string nickname;
};
struct JsonResSocialMigrationConnectCheck {
    RECORD(JsonResSocialMigrationConnectCheck)
    Ptr<JsonResChunkSocialMigrationConnectCheck> socialMigrationConnectCheck;
};
struct JsonResSocialMigrationRegister {
    RECORD(JsonResSocialMigrationRegister)
    int socialMigrationRegister = 0;
};
struct JsonResSocialMigrationRemove {
    RECORD(JsonResSocialMigrationRemove)
    std::string socialMigrationRemove;
};

}  // namespace zel
