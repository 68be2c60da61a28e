#include "net/messages/friends.h"

namespace zel {

FIELDS(JsonResChunkRandomFriendRequest, requested_ids, request_count, request_max, count, is_max)

}  // namespace zel
