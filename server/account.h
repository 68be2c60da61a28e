#pragma once

#include "net/records/campaigns.h"
#include "net/records/people.h"

namespace zel {

// What the server knows of a player besides the saved game.
struct Account {
    RECORD(Account)
    int user_id = 0;   // the number of its row
    std::string udid;  // the device that plays it
    std::string nickname, online_id, created;
    bool is_tutorial_fin = false;
    DateTime tutorial_end;

    std::string migration_code, migration_password;  // the latter enciphered for good
    bool is_migrated = false;                        // by that code, which is good for one move
    std::string delete_password;

    DateTime last_login;
    int login_step = 0, login_period = 0;  // of the bonus: days of the present sheet, days in a row
    Ptr<EntityAgent> agent;
    std::string notification_token;
};

}  // namespace zel
