/*
 * Lists the fields of the one record defined by the team messages.
 */
#include "net/messages/teams.h"

#include "engine/record/fields.h"
#include "net/records/account.h"

namespace zel {

FIELDS(JsonResChunkGetTeamRankIncentive, rank, incentives)

}  // namespace zel
