#include "engine/message/Access.h"
#include "engine/message/Writer.h"
#include <charconv>
#include <cmath>
#include <limits>

namespace velmora {

using namespace wire;

static constexpr int MaxDepth = 100;
static constexpr std::string_view Digits64 = "ABCDEFGHIJKLMNOPQRSTUVWXYZabcdefghijklmnopqrstuvwxyz0123456789+/";

static std::string ToBase64(std::string_view data) {
    std::string text;
    for (std::size_t i = 0; i < data.size(); i += 3) {
        std::uint32_t three = 0;
        for (std::size_t k = 0; k < 3; ++k) three = three << 8 | (i + k < data.size() ? std::uint8_t(data[i + k]) : 0);
        for (std::size_t k = 0; k < 4; ++k) text += i + k <= data.size() ? Digits64[three >> (18 - 6 * k) & 63] : '=';
    }
    return text;
}

static bool FromBase64(std::string_view text, std::string& data) {
    data.clear();
    while (text.ends_with('=')) text.remove_suffix(1);
    std::uint32_t bits = 0;
    int count = 0;
    for (char c : text) {
        std::size_t digit = Digits64.find(c == '-' ? '+' : c == '_' ? '/' : c);
        if (digit == Digits64.npos) return false;
        bits = bits << 6 | std::uint32_t(digit);
        count += 6;
        if (count >= 8) data += char(bits >> (count -= 8));
    }
    return true;
}

// ---- writing

namespace {

enum class Style {
    Standard,   // what is set, under lowerCamelCase names
    SnakeCase   // every field in the schema's order, enumerations and long numbers as plain numbers
};

class JsonWriter {
public:
    explicit JsonWriter(Style style) : style(style) {}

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
            if (std::isfinite(value)) Number(value);
            else Text(std::isnan(value) ? "NaN" : value > 0 ? "Infinity" : "-Infinity");
        } else if (const char* name =
                       style == Style::Standard && field.kind == FieldKind::Enum ? field.names->NameOf(std::int32_t(value)) : nullptr) {
            Text(name);
        } else if (sizeof(T) == 8 && style == Style::Standard) {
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
        out.append(text, std::to_chars(text, text + sizeof text, value).ptr);
    }
    void Text(std::string_view text) {
        if (!IsUtf8(text)) return Text(CleanUtf8(text));
        static constexpr char hex[] = "0123456789abcdef";
        out += '"';
        for (char c : text) {
            if (std::uint8_t(c) < 0x20) {
                out += "\\u00";
                out += hex[c >> 4];
                out += hex[c & 15];
                continue;
            }
            if (c == '"' || c == '\\') out += '\\';
            out += c;
        }
        out += '"';
    }
    void Close(char bracket) {
        if (out.back() == ',') out.back() = bracket;
        else out += bracket;
    }

    Style style;
};

// ---- reading: straight from the text into the message

class JsonReader {
public:
    JsonReader(std::string_view text, Style style) : at(text.data()), end(at + text.size()), style(style) {}

    void ReadAll(Message& message) {
        if (Peek() != '{') Fail();
        Read(message, 0);
        Peek();
        if (at != end) Fail();
    }

private:
    void Read(Message& message, int depth) {
        if (depth > MaxDepth) throw BadMessage("a message nested too deep");
        const MessageDescriptor& type = message.Type();
        std::size_t next = 0;   // fields mostly come in order
        Each('{', '}', [&] {
            std::string name = Text();
            Need(':');
            const FieldDescriptor* field = Find(type, name, next);
            if (!field && style == Style::Standard) throw BadMessage(std::string(type.name) + " has no \"" + name + '"');
            if (!field) return Skip(depth);
            if (Peek() == 'n') return Skip(depth);   // null leaves the field as it is
            WithType(*field, [&]<class T>(std::type_identity<T>) { ReadValue(*field, field->In<T>(message), depth); });
        });
    }

    const FieldDescriptor* Find(const MessageDescriptor& type, std::string_view name, std::size_t& next) const {
        for (std::size_t tried = 0; tried < type.fields.size(); ++tried) {
            const FieldDescriptor& field = type.fields[next++ % type.fields.size()];
            if (style == Style::SnakeCase ? name == field.snakeName : name == field.jsonName || name == field.name) return &field;
        }
        return nullptr;
    }

    template <class T> void ReadValue(const FieldDescriptor& field, T& value, int) {
        bool quoted = Peek() == '"';
        std::string text = quoted ? Text() : Word();
        if constexpr (std::is_same_v<T, bool>) {
            if (quoted || (text != "true" && text != "false")) Refuse(field);
            value = text == "true";
        } else if (auto* named = quoted && field.kind == FieldKind::Enum ? field.names->Find(text) : nullptr) {
            value = T(named->number);
        } else if (!ReadNumber(text, value)) {
            Refuse(field);
        }
    }
    void ReadValue(const FieldDescriptor& field, std::string& value, int) {
        if (Peek() != '"') Refuse(field);
        std::string text = Text();
        if (field.kind == FieldKind::String) value = std::move(text);
        else if (!FromBase64(text, value)) Refuse(field);
    }
    void ReadValue(const FieldDescriptor& field, AnyRecord& record, int depth) {
        if (Peek() != '{') Refuse(field);
        if (!record) record = AnyRecord(field.message->create());
        Read(*record.Get(), depth + 1);
    }
    template <class T> void ReadValue(const FieldDescriptor& field, Values<T>& list, int depth) { ReadItems(field, list, depth); }
    void ReadValue(const FieldDescriptor& field, AnyList& list, int depth) { ReadItems(field, MessageAccess::Items(list), depth); }
    template <class Items> void ReadItems(const FieldDescriptor& field, Items& items, int depth) {
        if (Peek() != '[') Refuse(field);
        Each('[', ']', [&] {
            typename Items::value_type item{};
            ReadValue(field, item, depth);
            items.push_back(std::move(item));
        });
    }
    template <class K, class V> void ReadValue(const FieldDescriptor& field, Map<K, V>& map, int depth) {
        if (Peek() != '{') Refuse(field);
        Each('{', '}', [&] {
            std::string text = Text();
            K key{};
            if constexpr (std::is_same_v<K, std::string>) key = std::move(text);
            else if (!ReadNumber(text, key)) Refuse(field);
            Need(':');
            V value{};
            ReadValue(field, value, depth);
            map.Set(std::move(key), std::move(value));
        });
    }

    static bool IsNumber(std::string_view text) {
        auto take = [&](std::string_view any) {
            if (text.empty() || any.find(text[0]) == any.npos) return false;
            text.remove_prefix(1);
            return true;
        };
        auto digits = [&] {
            if (!take("0123456789")) return false;
            while (take("0123456789")) {}
            return true;
        };
        take("-");
        if (!take("0") && !digits()) return false;
        if (take(".") && !digits()) return false;
        if (take("eE")) {
            take("+-");
            if (!digits()) return false;
        }
        return text.empty();
    }

    template <class T> static bool ReadNumber(std::string_view text, T& value) {
        if constexpr (std::is_floating_point_v<T>) {
            constexpr T infinity = std::numeric_limits<T>::infinity();
            if (text == "NaN") return value = std::numeric_limits<T>::quiet_NaN(), true;
            if (text == "Infinity") return value = infinity, true;
            if (text == "-Infinity") return value = -infinity, true;
        }
        const char* last = text.data() + text.size();
        if (!IsNumber(text)) return false;
        if (auto [stop, error] = std::from_chars(text.data(), last, value); stop == last) return error == std::errc();
        if constexpr (std::is_integral_v<T>) {   // 1e3 and 7.0 are whole numbers too
            double real = 0;
            std::from_chars(text.data(), last, real);
            if (std::trunc(real) != real || std::abs(real) > 9007199254740992.0 || !std::in_range<T>(std::int64_t(real))) return false;
            value = T(real);
            return true;
        }
        return false;
    }

    void Skip(int depth) {
        if (depth > MaxDepth) throw BadMessage("JSON nested too deep");
        char first = Peek();
        if (first == '"') return void(Text());
        if (first == '[') return Each('[', ']', [&] { Skip(depth + 1); });
        if (first == '{')
            return Each('{', '}', [&] {
                Text();
                Need(':');
                Skip(depth + 1);
            });
        std::string word = Word();
        if (word != "null" && word != "true" && word != "false" && !IsNumber(word)) Fail();
    }

    // the text itself

    [[noreturn]] void Fail() const { throw BadJson("not JSON near \"" + std::string(at, std::min(end, at + 20)) + '"'); }
    [[noreturn]] static void Refuse(const FieldDescriptor& field) {
        throw BadMessage(std::string("the value of \"") + field.jsonName + "\" does not fit");
    }
    char Peek() {
        while (at < end && (*at == ' ' || *at == '\t' || *at == '\r' || *at == '\n')) ++at;
        return at < end ? *at : 0;
    }
    bool Take(char c) {
        if (Peek() != c || at == end) return false;
        ++at;
        return true;
    }
    void Need(char c) {
        if (!Take(c)) Fail();
    }
    template <class Item> void Each(char open, char close, Item item) {
        Need(open);
        if (Take(close)) return;
        do item();
        while (Take(','));
        Need(close);
    }
    /// A number, true, false or null.
    std::string Word() {
        const char* from = at;
        while (at < end && (std::isalnum(std::uint8_t(*at)) || *at == '+' || *at == '-' || *at == '.')) ++at;
        if (from == at) Fail();
        return std::string(from, at);
    }
    std::string Text() {
        Need('"');
        std::string text;
        for (;;) {
            const char* from = at;
            while (at < end && *at != '"' && *at != '\\' && std::uint8_t(*at) >= 0x20) ++at;
            text.append(from, at);
            if (at == end || std::uint8_t(*at) < 0x20) Fail();
            if (*at++ == '"') return text;
            Escape(text);
        }
    }
    void Escape(std::string& text) {
        static constexpr std::string_view letters = "\"\\/bfnrt", meanings = "\"\\/\b\f\n\r\t";
        char letter = at < end ? *at++ : 0;
        if (std::size_t place = letters.find(letter); place != letters.npos) return void(text += meanings[place]);
        if (letter != 'u') Fail();
        std::uint32_t code = Hex();
        if (code >> 10 == 0x36 && end - at >= 6 && at[0] == '\\' && at[1] == 'u') {
            const char* second = at;
            at += 2;
            std::uint32_t low = Hex();
            if (low >> 10 == 0x37) code = 0x10000 + ((code & 0x3FF) << 10 | (low & 0x3FF));
            else at = second;
        }
        Append(text, code >> 11 == 0x1B ? 0xFFFD : code);
    }
    std::uint32_t Hex() {
        std::uint32_t code = 0;
        if (end - at < 4 || std::from_chars(at, at + 4, code, 16).ptr != at + 4) Fail();
        at += 4;
        return code;
    }
    static void Append(std::string& text, std::uint32_t code) {
        int more = code < 0x80 ? 0 : code < 0x800 ? 1 : code < 0x10000 ? 2 : 3;
        static constexpr std::uint8_t first[] = {0, 0xC0, 0xE0, 0xF0};
        text += char(first[more] | code >> (6 * more));
        while (more-- > 0) text += char(0x80 | (code >> (6 * more) & 0x3F));
    }

    const char* at;
    const char* end;
    Style style;
};

}

static std::string Write(const Message& message, Style style) {
    JsonWriter writer(style);
    writer.Write(message);
    return std::move(writer.out);
}

std::string Message::ToJson() const { return Write(*this, Style::Standard); }
std::string Message::ToSnakeCaseJson() const { return Write(*this, Style::SnakeCase); }
void Message::MergeFromJson(std::string_view text) { JsonReader(text, Style::Standard).ReadAll(*this); }
void Message::MergeFromSnakeCaseJson(std::string_view text) { JsonReader(text, Style::SnakeCase).ReadAll(*this); }

}
