#pragma once
#include <cstdint>
#include <string>
#include <utility>
#include <vector>

namespace velmora {

class Message;

/// Holds a record, whatever its type. The record lives as long as someone holds it.
class AnyRecord {
public:
    AnyRecord() = default;
    explicit AnyRecord(Message* fresh);    // takes over one made with new
    explicit AnyRecord(Message& shared);   // one that someone holds already
    AnyRecord(const AnyRecord& other);
    AnyRecord(AnyRecord&& other) noexcept : record(std::exchange(other.record, nullptr)) {}
    AnyRecord& operator=(AnyRecord other) noexcept {
        std::swap(record, other.record);
        return *this;
    }
    ~AnyRecord() {
        if (record) Release(record);
    }

    explicit operator bool() const { return record; }
    bool operator==(const AnyRecord& other) const { return record == other.record; }
    Message* Get() const { return record; }
    Message& Need() const {
        if (!record) ThrowAbsent();
        return *record;
    }

private:
    static void Release(Message* record);
    [[noreturn]] static void ThrowAbsent();
    Message* record = nullptr;
};

/// A part of a message, or a record that several owners share. Copying it copies the reference.
template <class T> class Shared : public AnyRecord {
public:
    Shared() = default;
    Shared(std::nullptr_t) {}
    Shared(T& record) : AnyRecord(record) {}
    template <class... From> static Shared New(const From&... from) { return Shared(AnyRecord(new T(from...))); }

    T* operator->() const { return static_cast<T*>(&Need()); }
    T& operator*() const { return static_cast<T&>(Need()); }
    T& OrNew() {
        if (!*this) *this = New();
        return **this;
    }

private:
    explicit Shared(AnyRecord record) : AnyRecord(std::move(record)) {}
};

template <class T> Shared<T> New() { return Shared<T>::New(); }

/// The ranges that the operations of every list check.
struct ListRange {
    static void Search(std::size_t size, std::size_t start, std::size_t count);
    static void Removal(std::size_t size, int index, int count);
};

/// Searching and removing, for lists of values and of records.
template <class Self> class ListOperations {
public:
    /// The index of the first element that matches, or -1.
    template <class Match> int FindIndex(Match match) const { return FindIndex(0, Me().size(), match); }
    template <class Match> int FindIndex(std::size_t start, Match match) const { return FindIndex(start, Me().size() - start, match); }
    template <class Match> int FindIndex(std::size_t start, std::size_t count, Match match) const {
        ListRange::Search(Me().size(), start, count);
        for (std::size_t i = start; i < start + count; ++i)
            if (match(Me()[i])) return int(i);
        return -1;
    }

    /// Keeps the order of the others and tells how many went.
    template <class Match> int RemoveAll(Match match) {
        return int(std::erase_if(Me().Items(), [&](auto& item) { return match(Self::Element(item)); }));
    }
    void RemoveRange(int index, int count) {
        ListRange::Removal(Me().size(), index, count);
        if (count > 0) Me().Items().erase(Me().Items().begin() + index, Me().Items().begin() + index + count);
    }
    void RemoveAt(int index) {
        Me().at(index);
        RemoveRange(index, 1);
    }

private:
    Self& Me() { return static_cast<Self&>(*this); }
    const Self& Me() const { return static_cast<const Self&>(*this); }
};

/// A list of numbers, texts or enumeration values.
template <class T> class Values : public std::vector<T>, public ListOperations<Values<T>> {
public:
    using std::vector<T>::vector;
    void Add(T value) { this->push_back(std::move(value)); }
    int IndexOf(const T& value) const {
        return this->FindIndex([&](const T& other) { return other == value; });
    }
    bool Contains(const T& value) const { return IndexOf(value) >= 0; }
    bool Remove(const T& value) {
        int index = IndexOf(value);
        if (index >= 0) this->RemoveAt(index);
        return index >= 0;
    }
    /// The first element that matches, else an empty one.
    template <class Match> T Find(Match match) const {
        int index = this->FindIndex(match);
        return index < 0 ? T() : (*this)[index];
    }

private:
    friend ListOperations<Values>;
    std::vector<T>& Items() { return *this; }
    static const T& Element(const T& item) { return item; }
};

class AnyList {
public:
    AnyList() = default;
    AnyList(const AnyList&) = default;   // the same records, to walk while the list changes
    AnyList(AnyList&&) = default;
    AnyList& operator=(AnyList&&) = default;

    std::size_t size() const { return items.size(); }
    bool empty() const { return items.empty(); }
    void clear() { items.clear(); }
    Message& at(std::size_t index) const { return *items.at(index).Get(); }
    void Insert(std::size_t index, AnyRecord record);
    int IndexOf(const Message& record) const;   // this very record, not an equal one
    bool Contains(const Message& record) const { return IndexOf(record) >= 0; }
    bool Remove(const Message& record);

protected:
    friend struct MessageAccess;
    std::vector<AnyRecord> items;
};

/// Goes through records by their index: the list may change meanwhile.
template <class Records, class Item> struct RecordWalk {
    using value_type = std::remove_cvref_t<Item>;
    using difference_type = std::ptrdiff_t;
    const Records* records = nullptr;
    std::size_t index = 0;

    Item operator*() const { return (*records)[index]; }
    RecordWalk& operator++() {
        ++index;
        return *this;
    }
    RecordWalk operator++(int) { return {records, index++}; }
    bool operator==(std::nullptr_t) const { return index >= records->size(); }
};

/// A list of records, which may be held elsewhere too, leave and come back.
template <class T> class List : public AnyList, public ListOperations<List<T>> {
public:
    T& operator[](std::size_t index) const { return static_cast<T&>(at(index)); }
    T& Add() { return Add(New<T>()); }
    T& Add(Shared<T> record) {
        T& added = *record;
        Insert(size(), std::move(record));
        return added;
    }
    void Set(std::size_t index, Shared<T> record) {
        at(index);
        record.Need();
        items[index] = std::move(record);
    }
    /// The first record that matches, else nothing.
    template <class Match> Shared<T> Find(Match match) const {
        int index = this->FindIndex(match);
        return index < 0 ? Shared<T>() : Shared<T>((*this)[index]);
    }
    RecordWalk<List, T&> begin() const { return {this}; }
    std::nullptr_t end() const { return nullptr; }

private:
    friend ListOperations<List>;
    std::vector<AnyRecord>& Items() { return items; }
    static T& Element(const AnyRecord& item) { return static_cast<T&>(item.Need()); }
};

/// A dictionary that keeps the order of insertion.
template <class K, class V> class Map {
public:
    using Entry = std::pair<K, V>;
    Map();
    Map(const Map&);
    Map(Map&&) noexcept;
    Map& operator=(const Map&);
    Map& operator=(Map&&) noexcept;
    ~Map();

    std::size_t size() const { return entries.size(); }
    bool empty() const { return entries.empty(); }
    void clear();
    const V* Find(const K& key) const;
    V* Find(const K& key);
    bool Contains(const K& key) const { return Find(key); }
    const V& At(const K& key) const;   // throws when there is none
    V& At(const K& key);
    V& operator[](const K& key);
    void Add(const K& key, V value);   // throws when there is one
    void Set(K key, V value);
    bool Remove(const K& key);
    auto begin() const { return entries.begin(); }
    auto end() const { return entries.end(); }
    auto begin() { return entries.begin(); }
    auto end() { return entries.end(); }

private:
    int IndexOf(const K& key) const;
    V& Append(K key, V value);
    void Index();
    std::vector<Entry> entries;
    std::vector<std::uint32_t> slots;
};

/// The same for records.
template <class K, class T> class RecordMap {
public:
    RecordMap() = default;
    RecordMap(const RecordMap&) = default;
    RecordMap(RecordMap&&) = default;
    RecordMap& operator=(RecordMap&&) = default;

    std::size_t size() const { return map.size(); }
    bool empty() const { return map.empty(); }
    void clear() { map.clear(); }
    T* Find(const K& key) const {
        auto* found = map.Find(key);
        return found ? static_cast<T*>(found->Get()) : nullptr;
    }
    bool Contains(const K& key) const { return map.Find(key); }
    T& At(const K& key) const { return static_cast<T&>(map.At(key).Need()); }
    T& OrNew(const K& key) {
        if (T* found = Find(key)) return *found;
        return Add(key, New<T>());
    }
    T& Add(const K& key, Shared<T> record) {
        T& added = *record;
        map.Add(key, std::move(record));
        return added;
    }
    void Set(const K& key, Shared<T> record) {
        record.Need();
        map.Set(key, std::move(record));
    }
    bool Remove(const K& key) { return map.Remove(key); }
    RecordWalk<RecordMap, std::pair<const K&, T&>> begin() const { return {this}; }
    std::nullptr_t end() const { return nullptr; }

private:
    friend RecordWalk<RecordMap, std::pair<const K&, T&>>;
    std::pair<const K&, T&> operator[](std::size_t index) const {
        auto& entry = map.begin()[index];
        return {entry.first, static_cast<T&>(entry.second.Need())};
    }

    Map<K, AnyRecord> map;
};

/// Every kind of map that a message may have.
#define MESSAGE_MAPS(X) MESSAGE_MAPS_OF(std::int32_t, X) MESSAGE_MAPS_OF(std::string, X)
#define MESSAGE_MAPS_OF(K, X) \
    X(K, bool) X(K, std::int32_t) X(K, std::int64_t) X(K, std::uint64_t) X(K, float) X(K, double) X(K, std::string) X(K, AnyRecord)
#define DECLARE(K, V) extern template class Map<K, V>;
MESSAGE_MAPS(DECLARE)
#undef DECLARE

}
