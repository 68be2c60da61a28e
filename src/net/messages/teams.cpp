#include "net/messages/teams.h"

namespace zel {

FIELDS(JsonResChunkGetTeamRankIncentive, rank, incentives)

}  // namespace zel
