/*
 * Turns messages into the protobuf wire format and back, driven by the field tables of their
 * descriptors. Reading looks up each tag, lets WithType choose the Join for the member's type, and
 * keeps the raw bytes of whatever does not fit, so that they are written out again. Writing fills
 * its buffer from the end towards the front: contents come before their tag and length, and lists
 * run from last to first. A nested length is thus known by the time it is needed. Reading merges
 * into what the message already holds.
 */
#include "engine/message/Access.h"
#include "engine/message/Writer.h"
#include <algorithm>
#include <protozero/pbf_reader.hpp>
#include <protozero/varint.hpp>

namespace velmora {

using namespace wire;

using protozero::pbf_reader;
using protozero::pbf_wire_type;

static constexpr int MaxDepth = 100;
// A tag holds 29 bits of field number and 3 of wire type; 32 bits at 7 per byte take five bytes.
static constexpr int LongestTag = 5;

static pbf_wire_type WireType(FieldKind kind) {
    if (kind == FieldKind::Float) return pbf_wire_type::fixed32;
    if (kind == FieldKind::Double) return pbf_wire_type::fixed64;
    // Relies on the order of FieldKind: String, Bytes and Message must stay last. Float and Double
    // have been dealt with above.
    return kind >= FieldKind::String ? pbf_wire_type::length_delimited : pbf_wire_type::varint;
}

// ---- reading

static void Read(Message& message, pbf_reader in, int depth);

template <class T> static void ReadValue(pbf_reader& in, const FieldDescriptor& field, T& value, int depth) {
    if constexpr (std::is_same_v<T, bool>) value = in.get_uint64() != 0;
    else if constexpr (std::is_same_v<T, float>) value = in.get_float();
    else if constexpr (std::is_same_v<T, double>) value = in.get_double();
    else if constexpr (std::is_arithmetic_v<T>) value = T(in.get_uint64());
    else if constexpr (std::is_same_v<T, std::string>) {
        auto view = in.get_view();
        value.assign(view.data(), view.size());
    } else {
        // A record that occurs again is merged into the one already there, not put in its place.
        if (!value) value = AnyRecord(field.message->create());
        Read(*value.Get(), in.get_message(), depth + 1);
    }
}

template <class T> static void ReadPacked(pbf_reader& in, Values<T>& list) {
    auto view = in.get_view();
    const char* at = view.data();
    const char* end = at + view.size();
    while (at != end) {
        T value;
        if constexpr (std::is_floating_point_v<T>) {
            // The block must divide evenly: six bytes of floats give one value, and the two left
            // over throw.
            if (end - at < std::ptrdiff_t(sizeof value)) throw protozero::end_of_buffer_exception();
            // Copied, because the bytes in the input need not be aligned for T.
            std::memcpy(&value, at, sizeof value);
            at += sizeof value;
        } else {
            value = T(protozero::decode_varint(&at, end));
        }
        list.push_back(value);
    }
}

// Each Join takes one occurrence of a field; false when its wire type does not fit.

template <class T> static bool Join(pbf_reader& in, const FieldDescriptor& field, T& value, int depth) {
    if (in.wire_type() != WireType(field.kind)) return false;
    ReadValue(in, field, value, depth);
    return true;
}

// Numbers are accepted both one by one, each with its own tag, and packed into one block, even
// mixed within a message. For texts the first test already covers the length-delimited form.
template <class T> static bool Join(pbf_reader& in, const FieldDescriptor& field, Values<T>& list, int depth) {
    if (in.wire_type() == WireType(field.kind)) {
        ReadValue(in, field, list.emplace_back(), depth);
        return true;
    }
    if constexpr (std::is_arithmetic_v<T>) {
        if (in.wire_type() != pbf_wire_type::length_delimited) return false;
        ReadPacked(in, list);
        return true;
    }
    return false;
}

static bool Join(pbf_reader& in, const FieldDescriptor& field, AnyList& list, int depth) {
    if (in.wire_type() != pbf_wire_type::length_delimited) return false;
    ReadValue(in, field, MessageAccess::Items(list).emplace_back(), depth);
    return true;
}

template <class K, class V> static bool Join(pbf_reader& in, const FieldDescriptor& field, Map<K, V>& map, int depth) {
    if (in.wire_type() != pbf_wire_type::length_delimited) return false;
    K key{};
    V value{};
    // An entry is a small message with the key as field 1 and the value as field 2, in either
    // order. A part that is absent keeps its default, and other fields are dropped rather than
    // kept as unknown.
    for (pbf_reader entry = in.get_message(); entry.next();) {
        if (entry.tag() == 1 && entry.wire_type() == WireType(field.key)) ReadValue(entry, field, key, depth);
        else if (entry.tag() == 2 && entry.wire_type() == WireType(field.kind)) ReadValue(entry, field, value, depth);
        else entry.skip();
    }
    if constexpr (std::is_same_v<V, AnyRecord>)
        if (!value) value = AnyRecord(field.message->create());
    map.Set(std::move(key), std::move(value));
    return true;
}

static bool Join(pbf_reader& in, const FieldDescriptor& field, Message& message, int depth) {
    return WithType(field, [&]<class T>(std::type_identity<T>) { return Join(in, field, field.In<T>(message), depth); });
}

static void Read(Message& message, pbf_reader in, int depth) {
    if (depth > MaxDepth) throw BadMessage("a message nested too deep");
    auto fields = message.Type().fields;
    std::size_t next = 0;   // fields mostly come in order
    // `start` is taken before next() consumes the tag, so it marks where the whole field begins,
    // both for measuring the tag and for copying the field below.
    for (const char* start = in.data().data(); in.next(); start = in.data().data()) {
        if (in.data().data() - start > LongestTag) throw BadMessage("a message with a malformed tag");
        // The search needs the fields in ascending order. It runs only when the guess fails: after
        // field 1 of 1, 2 and 5, a tag 2 matches at once, while a tag 5 is searched for.
        if (next >= fields.size() || fields[next].number != in.tag())
            next = std::ranges::lower_bound(fields, in.tag(), {}, &FieldDescriptor::number) - fields.begin();
        if (next < fields.size() && fields[next].number == in.tag() && Join(in, fields[next], message, depth)) {
            // A list or map may go on with the same tag, so the guess stays on it.
            if (fields[next].shape == FieldShape::One) ++next;
            continue;
        }
        // Reached for unknown numbers and also for known ones whose wire type does not fit; tag
        // and value are kept together, byte for byte.
        in.skip();
        std::string*& unknown = MessageAccess::Unknown(message);
        if (!unknown) unknown = new std::string;
        unknown->append(start, in.data().data());
    }
}

void Message::MergeFrom(std::string_view binary) {
    try {
        // Fields read before a failure stay in the message; nothing is rolled back.
        Read(*this, pbf_reader(binary.data(), binary.size()), 0);
    } catch (const protozero::exception& problem) { throw BadMessage(std::string("not a ") + type->name + ": " + problem.what()); }
}

bool wire::SameUnknown(const std::string* a, const std::string* b) {
    if (!a || !b) return a == b;
    if (*a == *b) return true;
    auto byField = [](const std::string& raw) {
        std::vector<std::pair<std::uint64_t, std::string_view>> all;
        pbf_reader in(raw);
        for (const char* start = raw.data(); in.next(); start = in.data().data()) {
            std::uint64_t field = std::uint64_t(in.tag()) << 3 | std::uint64_t(in.wire_type());
            in.skip();
            all.emplace_back(field, std::string_view(start, in.data().data() - start));
        }
        // The address as second key keeps repeats of one field in their order. Fields 7 and 9 may
        // change places and still compare equal, but 7 with the values 1, 2 differs from 7 with 2,
        // 1.
        std::ranges::sort(all, {}, [](auto& one) { return std::pair(one.first, one.second.data()); });
        return all;
    };
    return byField(*a) == byField(*b);
}

// ---- writing

void MessageWriter::Grow(std::size_t count) {
    // What is written sits at the end of the buffer and moves to the end of the larger one,
    // leaving the free space in front. With 20000 bytes used and 100 wanted, the new size is 56384
    // and the old bytes start at 36384.
    std::size_t used = Size(), larger = std::max(used * 2, used + count) + 16384;
    char* bigger = new char[larger];
    char* start = bigger + larger - used;
    if (used) std::memcpy(start, at, used);
    delete[] buffer;
    buffer = bigger;
    at = start;
    end = bigger + larger;
}

/// One value with its tag, also when it is the default.
template <class T> static void WriteValue(MessageWriter& out, std::uint32_t number, FieldKind kind, const T& value) {
    if constexpr (std::is_same_v<T, AnyRecord>) {
        out.Part(number, value);
    } else if constexpr (std::is_same_v<T, std::string>) {
        kind == FieldKind::Bytes ? out.AnyBytes(number, value) : out.AnyText(number, value);
    } else if constexpr (std::is_floating_point_v<T>) {
        out.Raw({reinterpret_cast<const char*>(&value), sizeof value});
        out.Tag(number, std::uint32_t(WireType(kind)));
    } else {
        out.Need();
        // A negative int32 is sign-extended to 64 bits and takes ten bytes; reading cuts it back
        // to 32 bits, which gives the same number.
        out.Varint(std::uint64_t(value));
        out.Tag(number, 0);
    }
}

template <class T> static void WriteField(MessageWriter& out, const FieldDescriptor& field, const T& value) {
    if (IsSet(value)) WriteValue(out, field.number, field.kind, value);
}

template <class T> static void WriteField(MessageWriter& out, const FieldDescriptor& field, const Values<T>& list) {
    std::size_t before = out.Size();
    for (std::size_t i = list.size(); i-- > 0;) {
        if constexpr (std::is_same_v<T, std::string>) {
            WriteValue(out, field.number, field.kind, list[i]);
        } else if constexpr (std::is_floating_point_v<T>) {
            out.Raw({reinterpret_cast<const char*>(&list[i]), sizeof(T)});
        } else {
            out.Need();
            out.Varint(std::uint64_t(list[i]));
        }
    }
    // Numbers were written bare and get one tag and length for the whole block. Texts already
    // carry their own, and an empty list leaves no trace.
    if (!std::is_same_v<T, std::string> && !list.empty()) out.Close(field.number, before);
}

static void WriteField(MessageWriter& out, const FieldDescriptor& field, const AnyList& list) {
    for (std::size_t i = list.size(); i-- > 0;) out.Part(field.number, MessageAccess::Items(list)[i]);
}

template <class K, class V> static void WriteField(MessageWriter& out, const FieldDescriptor& field, const Map<K, V>& map) {
    for (std::size_t i = map.size(); i-- > 0;) {
        auto& [key, value] = map.begin()[i];
        std::size_t before = out.Size();
        // Value before key, so that the key comes first in the finished bytes. Both are written
        // even when they are defaults.
        WriteValue(out, 2, field.kind, value);
        WriteValue(out, 1, field.key, key);
        out.Close(field.number, before);
    }
}

void MessageWriter::Field(const Message& message, const FieldDescriptor& field) {
    WithType(field, [&]<class T>(std::type_identity<T>) { WriteField(*this, field, field.In<T>(message)); });
}

void MessageWriter::Write(const Message& message) {
    // Written first, and therefore found at the end of the message, behind the known fields.
    if (auto* unknown = MessageAccess::Unknown(message)) Raw(*unknown);
    message.Type().write(*this, message);
}

// The result points into the writer of this thread and holds only until the next Encode there, so
// callers must copy it or finish with it at once. CalculateSize does the full work of encoding
// just to learn the length.
static std::string_view Encode(const Message& message) {
    static thread_local MessageWriter out;   // keeps its memory for the next save
    out.Restart();
    out.Write(message);
    return out.Written();
}

std::string Message::ToBinary() const { return std::string(Encode(*this)); }
std::size_t Message::CalculateSize() const { return Encode(*this).size(); }

}
