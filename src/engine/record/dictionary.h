// A dictionary that keeps the order of first insertion, which saved texts and request hashes depend on.
#pragma once

#include <initializer_list>
#include <unordered_map>
#include <vector>

#include "engine/base/checked.h"

namespace zel {

// The entries lie in a vector in the order of insertion, and m_Index maps keys to positions in it.
// The index is either empty or covers all entries, so whatever shifts positions must clear it.
// Pointers and references that Find, At, Add and [] give point into the vector; a later insertion
// or removal can make them dangle.
template <class K, class V>
class Dictionary {
  public:
    using Entry = std::pair<K, V>;

    Dictionary() = default;
    // Goes through Add, so a key listed twice throws.
    Dictionary(std::initializer_list<Entry> entries) {
        for (const Entry& entry : entries) Add(entry.first, entry.second);
    }

    V* Find(const K& key) {
        const int i = IndexOf(key);
        return i < 0 ? nullptr : &m_Entries[static_cast<std::size_t>(i)].second;
    }
    // The cast shares one implementation; the entries are not changed by it.
    const V* Find(const K& key) const { return const_cast<Dictionary*>(this)->Find(key); }
    bool Contains(const K& key) const { return IndexOf(key) >= 0; }
    // Returns a copy, which stays good when the dictionary changes later.
    V Get(const K& key, V otherwise = V()) const {
        const V* value = Find(key);
        return value ? *value : otherwise;
    }

    // A missing key is an error here; [] makes it.
    V& At(const K& key) {
        V* value = Find(key);
        if (!value) ThrowMissing("key in a dictionary");
        return *value;
    }
    const V& At(const K& key) const { return const_cast<Dictionary*>(this)->At(key); }
    V& operator[](const K& key) {
        if (V* value = Find(key)) return *value;
        return Append(key, V());
    }
    // A key added twice is an error.
    V& Add(const K& key, V value) {
        if (Contains(key)) throw Error("the dictionary has this key already");
        return Append(key, std::move(value));
    }
    bool Remove(const K& key) {
        const int i = IndexOf(key);
        if (i < 0) return false;
        m_Entries.erase(m_Entries.begin() + i);
        // Erasing moves the later entries down by one, so their indexed positions would be wrong.
        // The next look-up builds the index anew if the dictionary is still long.
        m_Index.clear();
        return true;
    }
    void Clear() {
        m_Entries.clear();
        m_Index.clear();
    }

    int Count() const { return static_cast<int>(m_Entries.size()); }
    bool Empty() const { return m_Entries.empty(); }
    auto begin() { return m_Entries.begin(); }
    auto end() { return m_Entries.end(); }
    auto begin() const { return m_Entries.begin(); }
    auto end() const { return m_Entries.end(); }
    // Order counts: the same pairs inserted in another order compare unequal.
    bool operator==(const Dictionary& other) const { return m_Entries == other.m_Entries; }

  private:
    static constexpr std::size_t kScan = 8;  // up to here a scan beats a hash table

    // The caller must have made sure that the key is absent, since nothing here looks for it.
    V& Append(const K& key, V value) {
        m_Entries.emplace_back(key, std::move(value));
        // An empty index stays empty, because one entry alone would make IndexOf take it for
        // complete.
        if (!m_Index.empty()) m_Index.emplace(key, static_cast<int>(m_Entries.size()) - 1);
        return m_Entries.back().second;
    }
    int IndexOf(const K& key) const {
        if (m_Entries.size() <= kScan) {
            for (std::size_t i = 0; i < m_Entries.size(); ++i)
                if (m_Entries[i].first == key) return static_cast<int>(i);
            return -1;
        }
        // The ninth entry is the first to need this. Even a const look-up may thus write m_Index,
        // so threads that share a dictionary need a lock for reading too.
        if (m_Index.empty())
            for (std::size_t i = 0; i < m_Entries.size(); ++i) m_Index.emplace(m_Entries[i].first, static_cast<int>(i));
        const auto it = m_Index.find(key);
        return it == m_Index.end() ? -1 : it->second;
    }

    std::vector<Entry> m_Entries;
    mutable std::unordered_map<K, int> m_Index;  // made at the first look-up of a long dictionary
};

}  // namespace zel
