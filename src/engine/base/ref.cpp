/*
 * Holds the table of slots through which references find their objects. A new Object takes a slot
 * and a fresh id, and a reference reads its target only while that slot still carries the same id,
 * so a slot can be used again without old references reaching the newcomer.
 */
#include "engine/base/ref.h"

#include <memory_resource>

namespace zel {

namespace {
std::vector<detail::Slot> g_Storage{{nullptr, 0}};
std::vector<std::uint32_t> g_Free;
std::uint32_t g_LastId = 0;

constexpr std::size_t kCacheLine = 64;

std::pmr::memory_resource& Memory() {
#ifdef ZELVANE_SANITIZE
    return *std::pmr::new_delete_resource();  // which tells when one is used after its end
#else
    static auto* const pool = new std::pmr::unsynchronized_pool_resource;  // outlives all static objects
    return *pool;
#endif
}
// Rounds up: 1 to 64 bytes give 64, 65 give 128. Allocating and freeing must arrive at the same
// size.
std::size_t WholeLines(std::size_t bytes) { return (bytes + kCacheLine - 1) / kCacheLine * kCacheLine; }
}  // namespace

detail::Slot* detail::g_Slots = g_Storage.data();

Object::Object() : m_Id(++g_LastId) {
    if (g_Free.empty()) {
        m_Slot = static_cast<std::uint32_t>(g_Storage.size());
        g_Storage.push_back({this, m_Id});
        // Growing may move the table, and references read through this pointer.
        detail::g_Slots = g_Storage.data();
    } else {
        m_Slot = g_Free.back();
        g_Free.pop_back();
        g_Storage[m_Slot] = {this, m_Id};
    }
}

Object::~Object() { Vanish(); }

void* Object::operator new(std::size_t bytes) { return Memory().allocate(WholeLines(bytes), kCacheLine); }
void Object::operator delete(void* memory, std::size_t bytes) {
    Memory().deallocate(memory, WholeLines(bytes), kCacheLine);
}

void Object::Vanish() {
    // The destructor comes here again after an earlier Vanish. By then the slot may belong to
    // another object, which must keep it.
    if (g_Storage[m_Slot].id != m_Id) return;
    g_Storage[m_Slot] = {nullptr, 0};
    g_Free.push_back(m_Slot);
}

}  // namespace zel
