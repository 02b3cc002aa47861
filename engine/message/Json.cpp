/*
 * Writes messages as JSON text and reads them back, in two styles that differ in names, in which
 * fields appear and in how strict reading is. Both directions walk the descriptor's fields and let
 * WithType pick the overload of Value or ReadValue for the member's type, which calls itself again
 * for items and nested records. Reading first parses the whole text into a document and then
 * merges it into the message: lists grow, records are filled further, and a failure leaves the
 * fields read so far.
 */
#include "engine/record/Json.h"
#include "engine/file/Base64.h"
#include "engine/message/Access.h"
#include "engine/message/Writer.h"
#include <algorithm>
#include <charconv>
#include <cmath>
#include <limits>
#include <optional>

namespace velmora {

using namespace wire;

static constexpr int MaxJsonDepth = 100;
// ---- writing

namespace {

enum class Style {
    Standard,   // what is set, under lowerCamelCase names
    SnakeCase   // every field in the schema's order, enumerations and long numbers as plain numbers
};

class Writer {
public:
    explicit Writer(Style style) : style(style) {}

    void Write(const Message& message) {
        out += '{';
        if (style == Style::Standard) {
            for (const FieldDescriptor& field : message.Type().fields)
                if (field.IsSet(message)) WriteField(message, field, field.jsonName);
        } else {
            for (const FieldDescriptor* field : message.Type().InDeclarationOrder()) WriteField(message, *field, field->snakeName);
        }
        Close('}');
    }

    std::string out;

private:
    void WriteField(const Message& message, const FieldDescriptor& field, const char* name) {
        Text(name);
        out += ':';
        WithType(field, [&]<class T>(std::type_identity<T>) { Value(field, field.In<T>(message)); });
        out += ',';
    }

    template <class T> void Value(const FieldDescriptor& field, const T& value) {
        if constexpr (std::is_same_v<T, bool>) {
            out += value ? "true" : "false";
        } else if constexpr (std::is_floating_point_v<T>) {
            // JSON has no numbers for these, so they become texts in both styles; ReadNumber knows
            // the same three words.
            if (std::isfinite(value)) Number(value);
            else Text(std::isnan(value) ? "NaN" : value > 0 ? "Infinity" : "-Infinity");
        } else if (const char* name =
                       style == Style::Standard && field.kind == FieldKind::Enum ? field.names->NameOf(std::int32_t(value)) : nullptr) {
            // An enumeration value without a name gets no text here and goes on to be written as
            // its number.
            Text(name);
        } else if (sizeof(T) == 8 && style == Style::Standard) {
            // Many JSON readers keep numbers as doubles, which are exact only up to 2^53:
            // 9007199254740993 would turn into 9007199254740992. Only 64-bit integers get here, as
            // doubles were handled above.
            out += '"';
            Number(value);
            out += '"';
        } else {
            Number(value);
        }
    }
    void Value(const FieldDescriptor& field, const std::string& value) { Text(field.kind == FieldKind::Bytes ? ToBase64(value) : value); }
    void Value(const FieldDescriptor&, const AnyRecord& record) {
        if (record) Write(*record.Get());
        else out += "null";
    }
    template <class T> void Value(const FieldDescriptor& field, const Values<T>& list) { WriteAll(field, list); }
    void Value(const FieldDescriptor& field, const AnyList& list) { WriteAll(field, MessageAccess::Items(list)); }
    template <class List> void WriteAll(const FieldDescriptor& field, const List& list) {
        out += '[';
        for (auto& item : list) {
            Value(field, item);
            out += ',';
        }
        Close(']');
    }
    template <class K, class V> void Value(const FieldDescriptor& field, const Map<K, V>& map) {
        out += '{';
        for (auto& [key, value] : map) {
            if constexpr (std::is_same_v<K, std::string>) Text(key);
            else Text(std::to_string(key));
            out += ':';
            Value(field, value);
            out += ',';
        }
        Close('}');
    }

    template <class T> void Number(T value) {
        char text[40];
        // Gives the shortest digits that read back as the same value, whatever the locale: the
        // float 0.1f becomes 0.1. No number type used here needs all 40 characters.
        out.append(text, std::to_chars(text, text + sizeof text, value).ptr);
    }
    void Text(std::string_view text) {
        if (IsUtf8(text)) AppendJsonText(out, text);
        else AppendJsonText(out, CleanUtf8(text));
    }
    // Each item leaves a comma behind it, and the last one is overwritten by the bracket. With no
    // items the text ends in the opening bracket, so the closing one is added. A text that itself
    // ends in a comma can't be mistaken for this, since its quote follows.
    void Close(char bracket) {
        if (out.back() == ',') out.back() = bracket;
        else out += bracket;
    }

    Style style;
};

// ---- reading

class Reader {
public:
    explicit Reader(Style style) : style(style) {}

    void Read(Message& message, Json record, int depth = 0) const {
        if (depth > MaxJsonDepth) throw BadMessage("a message nested too deep");
        const MessageDescriptor& type = message.Type();
        std::size_t next = 0;   // fields mostly come in order
        for (Json value : record) {
            const FieldDescriptor* field = Find(type, value.GetKey(), next);
            // The standard style refuses a name it does not know, even with null as its value; the
            // other style skips it. A null for a known field leaves the member as it was.
            if (!field && style == Style::Standard)
                throw BadMessage(std::string(type.name) + " has no \"" + std::string(value.GetKey()) + '"');
            if (!field || value.GetKind() == Json::Null) continue;
            WithType(*field, [&]<class T>(std::type_identity<T>) { ReadValue(*field, value, field->In<T>(message), depth); });
        }
    }

private:
    const FieldDescriptor* Find(const MessageDescriptor& type, std::string_view name, std::size_t& next) const {
        // Goes round the fields once, beginning behind the last match, so names in the table's
        // order need one comparison each. With four fields and next at 2, the name of field 0 is
        // found after trying 2, 3 and 0, and the following search begins at 1. A type without
        // fields never reaches the modulo.
        for (std::size_t tried = 0; tried < type.fields.size(); ++tried) {
            const FieldDescriptor& field = type.fields[next++ % type.fields.size()];
            if (style == Style::SnakeCase ? name == field.snakeName : name == field.jsonName || name == field.name) return &field;
        }
        return nullptr;
    }

    template <class T> void ReadValue(const FieldDescriptor& field, Json json, T& value, int) const {
        if (json.IsList() || json.IsRecord()) Refuse(field);
        // A text may be the name of an enumeration value or a number in quotes, so "12" is as good
        // as 12. A name that is not found fails as a number and is refused.
        auto* named = json.IsText() && field.kind == FieldKind::Enum ? field.names->Find(json.GetText()) : nullptr;
        if (named) value = T(named->number);
        else if (!ReadNumber(json.IsText() ? std::string(json.GetText()) : json.ToText(), value)) Refuse(field);
    }
    void ReadValue(const FieldDescriptor& field, Json json, bool& value, int) const {
        if (json.GetKind() != Json::Bool) Refuse(field);
        value = json.GetBool();
    }
    void ReadValue(const FieldDescriptor& field, Json json, std::string& value, int) const {
        if (!json.IsText()) Refuse(field);
        value = json.GetText();
        if (field.kind == FieldKind::Bytes && !ReadBytes(value)) Refuse(field);
    }
    void ReadValue(const FieldDescriptor& field, Json json, AnyRecord& record, int depth) const {
        if (!json.IsRecord()) Refuse(field);
        // A record that is already set is filled further; only a missing one is created.
        if (!record) record = AnyRecord(field.message->create());
        Read(*record.Get(), json, depth + 1);
    }
    template <class T> void ReadValue(const FieldDescriptor& field, Json json, Values<T>& list, int depth) const {
        if (!json.IsList()) Refuse(field);
        for (Json item : json) ReadValue(field, item, list.emplace_back(), depth);
    }
    void ReadValue(const FieldDescriptor& field, Json json, AnyList& list, int depth) const {
        if (!json.IsList()) Refuse(field);
        for (Json item : json) {
            // Filled before it is inserted, so a record that is refused leaves nothing in the
            // list. The lists of plain values above add the item first.
            AnyRecord record;
            ReadValue(field, item, record, depth);
            list.Insert(list.size(), std::move(record));
        }
    }
    template <class K, class V> void ReadValue(const FieldDescriptor& field, Json json, Map<K, V>& map, int depth) const {
        if (!json.IsRecord()) Refuse(field);
        for (Json item : json) {
            K key{};
            V value{};
            if constexpr (std::is_same_v<K, std::string>) key = item.GetKey();
            else if (!ReadNumber(item.GetKey(), key)) Refuse(field);
            ReadValue(field, item, value, depth);
            map.Set(std::move(key), std::move(value));
        }
    }

    /// Base64, also as it stands in an address and without its end.
    static bool ReadBytes(std::string& text) {
        std::ranges::replace(text, '-', '+');
        std::ranges::replace(text, '_', '/');
        // Rounds the length up to a multiple of four with the padding that was left out: "-_8" has
        // become "+/8" and now becomes "+/8=". A length that already fits stays the same.
        text.resize((text.size() + 3) / 4 * 4, '=');
        auto bytes = FromBase64(text);
        if (bytes) text = std::move(*bytes);
        return bytes.has_value();
    }

    template <class T> static bool ReadNumber(std::string_view text, T& value) {
        const char* last = text.data() + text.size();
        auto [stop, error] = std::from_chars(text.data(), last, value);
        if constexpr (std::is_floating_point_v<T>) {
            constexpr T infinity = std::numeric_limits<T>::infinity();
            if (text == "NaN") value = std::numeric_limits<T>::quiet_NaN();
            else if (text == "Infinity") value = infinity;
            else if (text == "-Infinity") value = -infinity;
            else return stop == last && error == std::errc() && std::isfinite(value);
            return true;
        } else {
            // All characters were used, so the result is final: 3000000000 for an int32 is out of
            // range and gets no second try as a double. An empty text ends here too, as an error.
            if (stop == last) return error == std::errc();
            double real = 0.5;   // 1e3 and 7.0 are whole numbers too
            // "1e3" stops at the e and comes here to give 1000; 1.5 is no whole number. NaN
            // differs from itself and fails as well.
            if (!ReadNumber(text, real) || std::trunc(real) != real) return false;
            // The size is tested first because converting a double too large for int64 is
            // undefined; this also stops infinity. Above 2^53 a double may no longer be the number
            // that was written.
            if (std::abs(real) > 0x1p53 || !std::in_range<T>(std::int64_t(real))) return false;
            value = T(real);
            return true;
        }
    }

    [[noreturn]] static void Refuse(const FieldDescriptor& field) {
        throw BadMessage(std::string("the value of \"") + field.jsonName + "\" does not fit");
    }

    Style style;
};

}

static void Read(Message& message, std::string_view text, Style style) {
    // Declared outside the try so that it lives while the Reader uses it, and so that only errors
    // of parsing become BadJson; a BadMessage from the Reader passes unchanged.
    std::optional<JsonDocument> document;
    try {
        document.emplace(IsUtf8(text) ? std::string(text) : CleanUtf8(text));
    } catch (const std::runtime_error& problem) { throw BadJson(problem.what()); }
    if (!document->Root().IsRecord()) throw BadJson("the JSON of a message begins with {");
    Reader(style).Read(message, document->Root());
}

static std::string Write(const Message& message, Style style) {
    Writer writer(style);
    writer.Write(message);
    // A member is not moved on return by itself; without std::move the whole text would be copied.
    return std::move(writer.out);
}

std::string Message::ToJson() const { return Write(*this, Style::Standard); }
std::string Message::ToSnakeCaseJson() const { return Write(*this, Style::SnakeCase); }
void Message::MergeFromJson(std::string_view text) { Read(*this, text, Style::Standard); }
void Message::MergeFromSnakeCaseJson(std::string_view text) { Read(*this, text, Style::SnakeCase); }

}
