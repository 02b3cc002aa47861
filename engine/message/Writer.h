#pragma once
#include "engine/message/Descriptor.h"
#include <bit>
#include <cstring>

namespace velmora {

/// Whether the text may stand in a message as it is. Else `clean` is the text to write, with U+FFFD where it is damaged.
bool IsUtf8(std::string_view text);
std::string CleanUtf8(std::string_view text);

/// Writes a message from its end to its start, so that every length is known when it is due.
class MessageWriter {
public:
    ~MessageWriter() { delete[] buffer; }
    std::string_view Written() const { return {at, Size()}; }
    std::size_t Size() const { return end - at; }
    void Restart() { at = end; }

    void Write(const Message& message);
    void Field(const Message& message, const FieldDescriptor& field);

    void Number(std::uint32_t number, std::uint64_t value) {
        if (!value) return;
        Need();
        Varint(value);
        Tag(number, 0);
    }
    void Text(std::uint32_t number, const std::string& text) {
        if (!text.empty()) AnyText(number, text);
    }
    void Bytes(std::uint32_t number, const std::string& bytes) {
        if (!bytes.empty()) AnyBytes(number, bytes);
    }
    void Part(std::uint32_t number, const AnyRecord& part) {
        if (!part) return;
        std::size_t before = Size();
        Write(*part.Get());
        Close(number, before);
    }

    void AnyText(std::uint32_t number, std::string_view text) {
        if (IsUtf8(text)) AnyBytes(number, text);
        else AnyBytes(number, CleanUtf8(text));
    }
    void AnyBytes(std::uint32_t number, std::string_view bytes) {
        Raw(bytes);
        Varint(bytes.size());
        Tag(number, 2);
    }
    void Raw(std::string_view bytes) {
        Need(bytes.size());
        at -= bytes.size();
        if (!bytes.empty()) std::memcpy(at, bytes.data(), bytes.size());
    }
    void Varint(std::uint64_t value) {
        if (value < 128) *--at = char(value);
        else LongVarint(value);
    }
    void Tag(std::uint32_t number, std::uint32_t wireType) { Varint(number << 3 | wireType); }
    /// The length and tag of what was written since.
    void Close(std::uint32_t number, std::size_t before) {
        Need();
        Varint(Size() - before);
        Tag(number, 2);
    }
    /// Room for so many bytes and for the two or three short numbers that go before them.
    void Need(std::size_t count = 0) {
        if (std::size_t(at - buffer) < count + 40) Grow(count + 40);
    }

private:
    void Grow(std::size_t count);
    void LongVarint(std::uint64_t value) {
        char* to = at -= (std::bit_width(value) + 6) / 7;
        for (; value >= 128; value >>= 7) *to++ = char(value | 128);
        *to = char(value);
    }

    char* buffer = nullptr;
    char* at = nullptr;
    char* end = nullptr;
};

}
