#pragma once
#include "engine/message/Descriptor.h"
#include <bit>
#include <type_traits>

namespace velmora {

/// The runtime's own door to a message.
struct MessageAccess {
    static std::string*& Unknown(Message& message) { return message.unknown; }
    static const std::string* Unknown(const Message& message) { return message.unknown; }
    static std::vector<AnyRecord>& Items(AnyList& list) { return list.items; }
    static const std::vector<AnyRecord>& Items(const AnyList& list) { return list.items; }
};

// Whatever has a common name stays out of the game's way.
namespace wire {

/// Whether the same fields hold the same values, whatever the order of the fields.
bool SameUnknown(const std::string* a, const std::string* b);

/// Calls `work` with the type of one value of the field.
template <class Work> decltype(auto) WithValueType(FieldKind kind, Work work) {
    switch (kind) {
        case FieldKind::Bool: return work(std::type_identity<bool>());
        case FieldKind::Int32:
        case FieldKind::Enum: return work(std::type_identity<std::int32_t>());
        case FieldKind::Int64: return work(std::type_identity<std::int64_t>());
        case FieldKind::UInt64: return work(std::type_identity<std::uint64_t>());
        case FieldKind::Float: return work(std::type_identity<float>());
        case FieldKind::Double: return work(std::type_identity<double>());
        case FieldKind::String:
        case FieldKind::Bytes: return work(std::type_identity<std::string>());
        case FieldKind::Message: break;
    }
    return work(std::type_identity<AnyRecord>());
}

/// Lists of truth values do not occur: std::vector<bool> has no elements to point at.
template <class T>
using ListOf =
    std::conditional_t<std::is_same_v<T, AnyRecord>, AnyList, Values<std::conditional_t<std::is_same_v<T, bool>, std::uint8_t, T>>>;

/// Calls `work` with the type of the member: a value, a list or a map.
template <class Work> decltype(auto) WithType(const FieldDescriptor& field, Work work) {
    return WithValueType(field.kind, [&]<class T>(std::type_identity<T> one) {
        if (field.shape == FieldShape::One) return work(one);
        if (field.shape == FieldShape::List) return work(std::type_identity<ListOf<T>>());
        if (field.key == FieldKind::String) return work(std::type_identity<Map<std::string, T>>());
        return work(std::type_identity<Map<std::int32_t, T>>());
    });
}

/// Real numbers count by their bits: -0.0 is no default, and NaN equals itself.
template <class T> auto Bits(const T& value) {
    if constexpr (std::is_same_v<T, float>) return std::bit_cast<std::uint32_t>(value);
    else return std::bit_cast<std::uint64_t>(value);
}

template <class T> bool IsSet(const T& value) {
    if constexpr (std::is_floating_point_v<T>) return Bits(value);
    else if constexpr (std::is_arithmetic_v<T>) return value;
    else if constexpr (std::is_same_v<T, AnyRecord>) return bool(value);
    else return !value.empty();
}

}

}
