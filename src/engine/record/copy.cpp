/*
 * Copies a record known only by its TypeInfo: base members first, then its own, each through the
 * codec operations kept with the member.
 */
#include "engine/record/copy.h"

namespace zel {

namespace {
const void* At(const void* record, std::size_t offset) { return static_cast<const std::byte*>(record) + offset; }
void* At(void* record, std::size_t offset) { return static_cast<std::byte*>(record) + offset; }
}  // namespace

void CopyMembers(CopyContext& context, const TypeInfo& type, void* to, const void* from) {
    // Offsets in the base's TypeInfo count from the base part, so both pointers move there first.
    if (type.base) CopyMembers(context, *type.base, At(to, type.baseOffset), At(from, type.baseOffset));
    for (const Member& member : type.members)
        if (member.ops && !member.unsaved) member.ops->copy(context, At(to, member.offset), At(from, member.offset));
}

}  // namespace zel
