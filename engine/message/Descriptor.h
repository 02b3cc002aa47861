#pragma once
#include "engine/message/Message.h"
#include <span>

namespace velmora {

enum class FieldKind : std::uint8_t { Bool, Int32, Enum, Int64, UInt64, Float, Double, String, Bytes, Message };
enum class FieldShape : std::uint8_t { One, List, Map };

/// An enumeration with the names that the schema gives its values.
struct EnumDescriptor {
    struct Value {
        std::int32_t number;
        const char* name;
    };
    const char* name;
    std::span<const Value> values;

    const char* NameOf(std::int32_t number) const;   // null for a number that only a newer game knows
    const Value* Find(std::string_view name) const;
};

/// LEAGUE_GOLD for League::Gold; an empty text for a number without a name.
template <class E> std::string_view SchemaName(E value) {
    const char* name = DescriptorOf(value).NameOf(std::int32_t(value));
    return name ? name : "";
}

struct FieldDescriptor {
    std::uint32_t number;
    std::uint16_t offset;
    std::uint16_t declared;   // place in the schema's own order
    FieldShape shape;
    FieldKind kind;
    FieldKind key;   // of a map
    const char* name;
    const char* jsonName;
    const char* snakeName;
    const char* accessor;
    const MessageDescriptor* message = nullptr;
    const EnumDescriptor* names = nullptr;

    bool IsSet(const Message& message) const;
    void Clear(Message& message) const;

    /// The member itself. T is its type; for enumerations int32_t, for records AnyRecord or AnyList.
    template <class T> T& In(Message& message) const { return *reinterpret_cast<T*>(reinterpret_cast<char*>(&message) + offset); }
    template <class T> const T& In(const Message& message) const {
        return *reinterpret_cast<const T*>(reinterpret_cast<const char*>(&message) + offset);
    }
};

/// What a message class says of itself: the one table behind every operation.
struct MessageDescriptor {
    const char* name;                          // Outer.Inner for a nested one
    std::span<const FieldDescriptor> fields;   // by ascending number
    Message* (*create)();
    void (*destroy)(Message*);
    void (*write)(class MessageWriter&, const Message&);

    std::vector<const FieldDescriptor*> InDeclarationOrder() const;
};

struct FileDescriptor {
    const char* name;
    const char* package;
    std::span<const FileDescriptor* const> imports;
    std::span<const MessageDescriptor* const> messages;   // in the file's order, nested ones after their outer one
    std::span<const EnumDescriptor* const> enums;
};

extern const std::span<const FileDescriptor* const> SchemaFiles;

}
