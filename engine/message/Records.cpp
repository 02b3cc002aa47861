/*
 * Holds the parts of records, lists and maps that need not be in the header. Records are counted
 * by their holders: handles raise and lower a number inside the message, and the last one to go
 * destroys it through its descriptor. Maps keep entries in a vector in order of insertion and,
 * once they grow beyond a few, add a hash table of places in that vector, which has to be brought
 * up to date whenever an entry is added or removed.
 */
#include "engine/message/Records.h"
#include "engine/message/Descriptor.h"
#include <algorithm>
#include <stdexcept>

namespace velmora {

AnyRecord::AnyRecord(Message& shared) : record(&shared) {
    // A count of 0 means that no handle owns the message, for example one on the stack. Releasing
    // a handle to it would destroy what was never made for sharing.
    if (shared.owners == 0) throw std::logic_error("a message that nobody shares yet cannot join: make it with New");
    ++shared.owners;
}

void AnyRecord::Release(Message* record) {
    // Destroying goes through the descriptor because the destructor of Message is neither public
    // nor virtual. The count is a plain integer, so threads that share a record need a lock of
    // their own.
    if (--record->owners == 0) record->type->destroy(record);
}

void AnyRecord::ThrowAbsent() { throw std::logic_error("this part of the message is absent"); }

void ListRange::Search(std::size_t size, std::size_t start, std::size_t count) {
    if (start > size) throw std::out_of_range("startIndex is out of range!");
    // Subtracting cannot wrap, since start was found to be within size, while start + count could
    // overflow.
    if (count > size - start) throw std::out_of_range("count is out of range!");
}

void ListRange::Removal(std::size_t size, int index, int count) {
    if (index < 0) throw std::out_of_range("Index must be greater or equals 0!");
    if (count > std::int64_t(size) - index) throw std::out_of_range("Index or count is out of range!");
}

void AnyList::Insert(std::size_t index, AnyRecord record) {
    // Keeps empty handles out of the list, because at() follows them without a check.
    record.Need();
    if (index > items.size()) throw std::out_of_range("the list is shorter than that");
    items.insert(items.begin() + index, std::move(record));
}

int AnyList::IndexOf(const Message& record) const {
    auto found = std::ranges::find(items, &record, &AnyRecord::Get);
    return found == items.end() ? -1 : int(found - items.begin());
}

bool AnyList::Remove(const Message& record) {
    int index = IndexOf(record);
    // If the list was the last holder, this destroys the record, and the caller's reference is no
    // longer valid.
    if (index >= 0) items.erase(items.begin() + index);
    return index >= 0;
}

static constexpr std::size_t Small = 12;   // up to here a plain search is faster than an index

template <class K> static std::size_t SlotOf(const K& key, std::size_t slots) {
    // The number of slots must be a power of two for the mask to work. The shift brings well-mixed
    // higher bits down to where the mask takes them.
    return (std::hash<K>()(key) * 0x9E3779B97F4A7C15u >> 20) & (slots - 1);
}

template <class K, class V> Map<K, V>::Map() = default;
template <class K, class V> Map<K, V>::Map(const Map&) = default;
template <class K, class V> Map<K, V>::Map(Map&&) noexcept = default;
template <class K, class V> Map<K, V>& Map<K, V>::operator=(const Map&) = default;
template <class K, class V> Map<K, V>& Map<K, V>::operator=(Map&&) noexcept = default;
template <class K, class V> Map<K, V>::~Map() = default;

template <class K, class V> void Map<K, V>::clear() {
    entries.clear();
    slots.clear();
}

template <class K, class V> int Map<K, V>::IndexOf(const K& key) const {
    if (slots.empty()) {
        for (std::size_t i = 0; i < entries.size(); ++i)
            if (entries[i].first == key) return int(i);
        return -1;
    }
    // Walks on from the key's own slot until an empty one. This ends because Append keeps at least
    // half of the slots empty.
    for (std::size_t at = SlotOf(key, slots.size()); slots[at]; at = (at + 1) & (slots.size() - 1))
        if (entries[slots[at] - 1].first == key) return int(slots[at] - 1);
    return -1;
}

template <class K, class V> const V* Map<K, V>::Find(const K& key) const {
    int index = IndexOf(key);
    return index < 0 ? nullptr : &entries[index].second;
}

template <class K, class V> V* Map<K, V>::Find(const K& key) { return const_cast<V*>(std::as_const(*this).Find(key)); }

template <class K, class V> const V& Map<K, V>::At(const K& key) const {
    if (const V* found = Find(key)) return *found;
    throw std::out_of_range("the map has no such key");
}

template <class K, class V> V& Map<K, V>::At(const K& key) { return const_cast<V&>(std::as_const(*this).At(key)); }

// The reference lasts only until an entry is added or removed, since either can move the entries.
template <class K, class V> V& Map<K, V>::operator[](const K& key) {
    V* found = Find(key);
    return found ? *found : Append(key, V());
}

template <class K, class V> void Map<K, V>::Add(const K& key, V value) {
    if (Find(key)) throw std::invalid_argument("the map has this key already");
    Append(key, std::move(value));
}

template <class K, class V> void Map<K, V>::Set(K key, V value) {
    // A present key keeps its place in the order, and only its value changes.
    if (V* found = Find(key)) *found = std::move(value);
    else Append(std::move(key), std::move(value));
}

template <class K, class V> bool Map<K, V>::Remove(const K& key) {
    int index = IndexOf(key);
    if (index < 0) return false;
    entries.erase(entries.begin() + index);
    // Erasing moves all later entries down by one, so the places stored in the slots must be
    // worked out again.
    Index();
    return true;
}

template <class K, class V> V& Map<K, V>::Append(K key, V value) {
    if (entries.empty()) entries.reserve(4);
    entries.emplace_back(std::move(key), std::move(value));
    // With no slots this is always true, and Index returns at once for small maps. The 13th entry
    // gives 64 slots, which last up to 32 entries. The 33rd needs at least 132 and gets 256.
    if (entries.size() * 2 > slots.size()) {
        Index();
    } else {
        std::size_t at = SlotOf(entries.back().first, slots.size());
        while (slots[at]) at = (at + 1) & (slots.size() - 1);
        // The new entry is the last one, so the size is its place counted from 1. A 0 marks a free
        // slot.
        slots[at] = std::uint32_t(entries.size());
    }
    return entries.back().second;
}

/// Each slot holds the place of an entry, counted from 1.
template <class K, class V> void Map<K, V>::Index() {
    slots.clear();
    if (entries.size() <= Small) return;
    std::size_t size = 64;
    while (size < entries.size() * 4) size *= 2;
    slots.resize(size);
    for (std::size_t i = 0; i < entries.size(); ++i) {
        std::size_t at = SlotOf(entries[i].first, size);
        while (slots[at]) at = (at + 1) & (size - 1);
        slots[at] = std::uint32_t(i + 1);
    }
}

// The header declares these maps as extern templates, so a new kind of key or value must be added
// to MESSAGE_MAPS or it will not link.
#define DEFINE(K, V) template class Map<K, V>;
MESSAGE_MAPS(DEFINE)

}
