/*
 * Merges, replaces, clears, compares and hashes messages by walking the field table of their
 * descriptor instead of naming members. WithType hands each field to a lambda under its C++ type,
 * and overload resolution picks the Merge, Equal or Hash that fits a plain value, a record, a list
 * or a map. Records inside records lead back into the Message methods, so whole trees are covered.
 * Assigning and overwriting fill a fresh message first and then swap its fields in. Unknown bytes
 * lie outside the field table, so they are dealt with separately.
 */
#include "engine/message/Message.h"
#include "engine/message/Access.h"
#include <algorithm>
#include <cstring>

namespace velmora {

using namespace wire;

// A deep copy: create() makes an empty record of the same runtime type, and merging into it clones
// nested records in turn. An absent record stays absent.
static AnyRecord Clone(const AnyRecord& record) {
    if (!record) return {};
    AnyRecord copy(record.Get()->Type().create());
    copy.Get()->MergeFrom(*record.Get());
    return copy;
}

// ---- merging

template <class T> static void Merge(T& to, const T& from) {
    // A value that is unset in the source leaves the target alone, so merging a message without a
    // version into one with version 71 keeps 71.
    if (IsSet(from)) to = from;
}
static void Merge(AnyRecord& to, const AnyRecord& from) {
    // When both exist the target record is changed in place, so its other holders see the result.
    // Otherwise a clone is taken, since sharing the handle would tie two messages together.
    if (to && from) to.Get()->MergeFrom(*from.Get());
    else if (from) to = Clone(from);
}
template <class T> static void Merge(Values<T>& to, const Values<T>& from) {
    to.reserve(to.size() + from.size());
    // The count is fixed beforehand, so a list merged into itself doubles and the loop still ends:
    // {1, 2} becomes {1, 2, 1, 2}.
    for (std::size_t i = 0, count = from.size(); i < count; ++i) to.push_back(from[i]);
}
static void Merge(AnyList& to, const AnyList& from) {
    auto& records = MessageAccess::Items(to);
    records.reserve(records.size() + from.size());
    for (std::size_t i = 0, count = from.size(); i < count; ++i) records.push_back(Clone(MessageAccess::Items(from)[i]));
}
template <class K, class V> static void Merge(Map<K, V>& to, const Map<K, V>& from) {
    // Merging a map into itself would change no value, yet it would replace its records by clones
    // and cut off whoever holds them.
    if (&to == &from) return;
    if (to.empty()) {
        to = from;
        // The assignment copied only the handles, so each record must still be cloned.
        if constexpr (std::is_same_v<V, AnyRecord>)
            for (auto& [key, record] : to) record = Clone(record);
        return;
    }
    // An entry is replaced whole, even a record: {1: 5} merged with {1: 6, 2: 7} gives {1: 6, 2:
    // 7}.
    for (auto& [key, value] : from) {
        if constexpr (std::is_same_v<V, AnyRecord>) to.Set(key, Clone(value));
        else to.Set(key, value);
    }
}

void Message::MergeFrom(const Message& other) {
    // Both messages must have the very same descriptor, because each field is read from both of
    // them as the same type.
    if (other.type != type) throw std::invalid_argument(std::string("cannot merge ") + other.type->name + " into " + type->name);
    for (const FieldDescriptor& field : type->fields)
        WithType(field, [&]<class T>(std::type_identity<T>) { Merge(field.In<T>(*this), field.In<T>(other)); });
    if (!other.unknown) return;
    if (unknown) unknown->append(*other.unknown);
    else unknown = new std::string(*other.unknown);
}

// Swaps instead of copying, so the other message ends up with the old fields and frees them when
// it dies. Both must be of one type. Unknown bytes are not touched.
void Message::TakeFields(Message& from) {
    for (const FieldDescriptor& field : type->fields)
        WithType(field, [&]<class T>(std::type_identity<T>) { std::swap(field.In<T>(*this), field.In<T>(from)); });
}

Message& Message::operator=(const Message& other) {
    if (&other == this) return *this;
    AnyRecord copy(type->create());   // first, since the other may be a part of this one
    copy.Get()->MergeFrom(other);
    TakeFields(*copy.Get());
    std::swap(unknown, copy.Get()->unknown);
    return *this;
}

/// Unknown fields that come with the other replace ours: beside them, the lists in them would double.
template <class Source> void Message::Overwrite(const Source& source) {
    AnyRecord fresh(type->create());
    // Bad bytes or a wrong type throw here, while this message is still untouched.
    fresh.Get()->MergeFrom(source);
    TakeFields(*fresh.Get());
    if (fresh.Get()->unknown) std::swap(unknown, fresh.Get()->unknown);
}
void Message::OverwriteFrom(std::string_view binary) { Overwrite(binary); }
void Message::OverwriteFrom(const Message& other) { Overwrite(other); }

// ---- clearing

void FieldDescriptor::Clear(Message& message) const {
    WithType(*this, [&]<class T>(std::type_identity<T>) { In<T>(message) = T(); });
}

void Message::Clear() {
    for (const FieldDescriptor& field : type->fields) field.Clear(*this);
}

// ---- comparing

template <class T> static bool Equal(const T& a, const T& b) {
    // Comparing bits makes a NaN equal to itself and keeps 0.0 apart from -0.0, in step with Hash,
    // which uses the same bits.
    if constexpr (std::is_floating_point_v<T>) return Bits(a) == Bits(b);
    else return a == b;
}
static bool Equal(const AnyRecord& a, const AnyRecord& b) { return a == b || (a && b && *a.Get() == *b.Get()); }
template <class T> static bool Equal(const Values<T>& a, const Values<T>& b) {
    return std::ranges::equal(a, b, [](const T& x, const T& y) { return Equal(x, y); });
}
static bool Equal(const AnyList& a, const AnyList& b) {
    return std::ranges::equal(MessageAccess::Items(a), MessageAccess::Items(b), [](auto& x, auto& y) { return Equal(x, y); });
}
template <class K, class V> static bool Equal(const Map<K, V>& a, const Map<K, V>& b) {
    // Keys are unique, so equal sizes and a match for each key of one map are enough, whatever the
    // order.
    return a.size() == b.size() && std::ranges::all_of(a, [&](auto& entry) {
               const V* other = b.Find(entry.first);
               return other && Equal(entry.second, *other);
           });
}

bool Message::operator==(const Message& other) const {
    if (&other == this) return true;
    if (other.type != type || !SameUnknown(unknown, other.unknown)) return false;
    return std::ranges::all_of(type->fields, [&](const FieldDescriptor& field) {
        return WithType(field, [&]<class T>(std::type_identity<T>) { return Equal(field.In<T>(*this), field.In<T>(other)); });
    });
}

// ---- hashing: the order of a map's entries does not count

template <class T> static std::size_t Hash(const T& value) {
    if constexpr (std::is_floating_point_v<T>) return Bits(value);
    else return std::hash<T>()(value);
}
static std::size_t Hash(const AnyRecord& record) { return record ? record.Get()->GetHashCode() : 0; }
template <class List> static std::size_t HashAll(const List& items) {
    std::size_t hash = 1;
    // Order counts: items that hash to 5 and 6 give (31 + 5) * 31 + 6 = 1122, the other way round
    // 1152.
    for (auto& item : items) hash = hash * 31 + Hash(item);
    return hash;
}
template <class T> static std::size_t Hash(const Values<T>& values) { return HashAll(values); }
static std::size_t Hash(const AnyList& list) { return HashAll(MessageAccess::Items(list)); }
template <class K, class V> static std::size_t Hash(const Map<K, V>& map) {
    std::size_t hash = 1;
    // A sum does not depend on order, which keeps the hash in line with Equal for maps.
    for (auto& [key, value] : map) hash += (Hash(key) * 31 + Hash(value)) * 0x9E3779B97F4A7C15u;
    return hash;
}

std::size_t Message::GetHashCode() const {
    std::size_t hash = 1;
    // Multiplying by the field number keeps equal values in two fields from cancelling out under
    // the exclusive or.
    for (const FieldDescriptor& field : type->fields)
        if (field.IsSet(*this))
            hash ^= field.number * WithType(field, [&]<class T>(std::type_identity<T>) { return Hash(field.In<T>(*this)); });
    // Only the presence of unknown bytes counts, since messages can be equal with these bytes in a
    // different order.
    return unknown ? ~hash : hash;
}

// ---- descriptors

bool FieldDescriptor::IsSet(const Message& message) const {
    return WithType(*this, [&]<class T>(std::type_identity<T>) { return wire::IsSet(In<T>(message)); });
}

// Gives null for a number without a name, so callers must be ready for that.
const char* EnumDescriptor::NameOf(std::int32_t number) const {
    auto found = std::ranges::find(values, number, &Value::number);
    return found == values.end() ? nullptr : found->name;
}

const EnumDescriptor::Value* EnumDescriptor::Find(std::string_view name) const {
    auto found = std::ranges::find(values, name, &Value::name);
    return found == values.end() ? nullptr : &*found;
}

std::vector<const FieldDescriptor*> MessageDescriptor::InDeclarationOrder() const {
    std::vector<const FieldDescriptor*> all(fields.size());
    // The declared positions must run from 0 to the size less one without repeats, or a null
    // pointer would remain in the result.
    for (const FieldDescriptor& field : fields) all[field.declared] = &field;
    return all;
}

}
