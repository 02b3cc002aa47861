#pragma once
#include <initializer_list>
#include <utility>
#include <vector>

namespace velmora {

/// A small map that keeps its entries in the order in which they came.
/// `for (auto& [name, amount] : rewards)`
template <class K, class V> class OrderedMap {
public:
    struct Entry {
        K key;
        V value;
        bool operator==(const Entry&) const = default;
    };

    OrderedMap() = default;
    OrderedMap(std::initializer_list<Entry> list) {
        for (const Entry& entry : list) (*this)[entry.key] = entry.value;
    }

    /// The value of the key; nullptr when there is none.
    template <class Key> V* Find(const Key& key) {
        for (Entry& entry : entries)
            if (entry.key == key) return &entry.value;
        return nullptr;
    }
    template <class Key> const V* Find(const Key& key) const { return const_cast<OrderedMap*>(this)->Find(key); }
    template <class Key> bool Has(const Key& key) const { return Find(key); }
    template <class Key> V Get(const Key& key, V otherwise = V()) const {
        const V* found = Find(key);
        return found ? *found : std::move(otherwise);
    }

    /// The value of the key; a new one at the end when there is none.
    V& operator[](const K& key) {
        if (V* found = Find(key)) return *found;
        return entries.emplace_back(Entry{key, V()}).value;
    }
    template <class Key> bool Remove(const Key& key) {
        for (auto entry = entries.begin(); entry != entries.end(); ++entry)
            if (entry->key == key) return entries.erase(entry), true;
        return false;
    }
    void Clear() { entries.clear(); }

    int Count() const { return int(entries.size()); }
    bool IsEmpty() const { return entries.empty(); }
    auto begin() { return entries.begin(); }
    auto end() { return entries.end(); }
    auto begin() const { return entries.begin(); }
    auto end() const { return entries.end(); }
    bool operator==(const OrderedMap&) const = default;

private:
    std::vector<Entry> entries;
};

}
