/*
 * Lists the fields of the answers to the bulk and random friend requests.
 */
#include "net/messages/friends.h"

#include "engine/record/fields.h"

namespace zel {

FIELDS(JsonResChunkBulkFriendRequest, requested_ids, request_count, request_max, is_max)
FIELDS(JsonResChunkRandomFriendRequest, requested_ids, request_count, request_max, count, is_max)

}  // namespace zel
