#pragma once
#include "engine/message/Records.h"
#include <stdexcept>
#include <string_view>

namespace velmora {

struct MessageDescriptor;
struct EnumDescriptor;
struct FileDescriptor;

/// Bytes or JSON that do not hold a message of the type asked for.
class BadMessage : public std::runtime_error {
    using std::runtime_error::runtime_error;
};

/// Text that is no JSON object at all.
class BadJson : public std::runtime_error {
    using std::runtime_error::runtime_error;
};

/// A record of the saved state or of the server's protocol. Copying one copies everything in it, with fields that only a newer game knows.
class Message {
public:
    const MessageDescriptor& Type() const { return *type; }

    std::string ToBinary() const;
    std::size_t CalculateSize() const;
    std::string ToJson() const;
    std::string ToSnakeCaseJson() const;   // every field, enumerations as numbers: what the tournament server takes

    /// What is read joins what is there: lists grow, entries of maps replace, parts merge.
    void MergeFrom(std::string_view binary);
    void MergeFrom(const Message& other);
    void MergeFromJson(std::string_view text);
    void MergeFromSnakeCaseJson(std::string_view text);

    void Clear();                                  // fields that only a newer game knows stay
    void OverwriteFrom(std::string_view binary);   // leaves all as it was when the data is bad
    void OverwriteFrom(const Message& other);

    bool operator==(const Message& other) const;
    std::size_t GetHashCode() const;

protected:
    explicit Message(const MessageDescriptor& type) : type(&type) {}
    Message(const Message& other) : type(other.type) {}
    Message& operator=(const Message& other);
    ~Message() { delete unknown; }

private:
    friend class AnyRecord;
    friend struct MessageAccess;
    void TakeFields(Message& from);
    template <class Source> void Overwrite(const Source& source);

    const MessageDescriptor* type;
    std::string* unknown = nullptr;   // as it came, tags included
    std::uint32_t owners = 0;
};

inline AnyRecord::AnyRecord(Message* fresh) : record(fresh) { ++fresh->owners; }
inline AnyRecord::AnyRecord(const AnyRecord& other) : record(other.record) {
    if (record) ++record->owners;
}

template <class T> Shared<T> Parse(std::string_view binary) {
    auto message = New<T>();
    message->MergeFrom(binary);
    return message;
}
template <class T> Shared<T> ParseJson(std::string_view text) {
    auto message = New<T>();
    message->MergeFromJson(text);
    return message;
}

}
