#include "account.h"

namespace zel {

FIELDS(Account, udid, nickname, online_id, created, is_tutorial_fin, tutorial_end, migration_code, migration_password,
       is_migrated, delete_password, last_login, login_step, login_period, agent, notification_token)

}  // namespace zel
