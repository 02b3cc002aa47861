/*
 * Parses a JSON text once into a flat row of nodes and answers lookups by walking along that row.
 * The library's parser reports each value to Builder, which appends a node whose texts are views
 * into the source or into the unescaped strings. A Json is just a pointer into the row, so it must
 * not outlive its document. Append goes the other way and writes a node with its contents as
 * compact text.
 */
#include "engine/record/Json.h"
#include <algorithm>
#include <boost/json/basic_parser_impl.hpp>
#include <charconv>
#include <deque>
#include <memory>
#include <stdexcept>
#include <vector>

namespace velmora {

namespace json = boost::json;

// The nodes hold views into both other members, so neither may change while nodes are in use. The
// deque leaves its strings in place as it grows; a vector would move them, and views of short
// strings would dangle.
struct JsonDocument::Content {
    std::string source;
    std::vector<Json::Node> nodes;
    std::deque<std::string> unescaped;
};

namespace {

/// Lays the values out one after the other, as the library's parser meets them. Texts stay where they stand in the source.
class Builder {
public:
    using error_code = json::error_code;
    using string_view = json::string_view;
    // -1 becomes the largest size_t, so these limits never stop a text.
    static constexpr std::size_t max_object_size = -1, max_array_size = -1, max_key_size = -1, max_string_size = -1;

    Builder(const std::string& source, std::vector<Json::Node>& nodes, std::deque<std::string>& unescaped)
        : source(source), nodes(nodes), unescaped(unescaped) {}

    bool on_document_begin(error_code&) { return true; }
    bool on_document_end(error_code&) { return true; }
    bool on_object_begin(error_code&) { return Open(Json::Record); }
    bool on_object_end(std::size_t, error_code&) { return Close(); }
    bool on_array_begin(error_code&) { return Open(Json::List); }
    bool on_array_end(std::size_t, error_code&) { return Close(); }

    bool on_key_part(string_view part, std::size_t, error_code&) { return AddPart(part); }
    // The key waits here until Add gives it to the value that follows.
    bool on_key(string_view rest, std::size_t, error_code&) {
        key = TakeText(rest);
        return true;
    }
    bool on_string_part(string_view part, std::size_t, error_code&) { return AddPart(part); }
    bool on_string(string_view rest, std::size_t, error_code&) {
        Add(Json::Text).text = TakeText(rest);
        return true;
    }

    // Parts can be ignored because the constructor hands over the source in one piece, so the
    // closing call has the full number.
    bool on_number_part(string_view, error_code&) { return true; }
    bool on_int64(std::int64_t number, string_view text, error_code&) {
        Json::Node& node = Add(Json::Whole);
        node.whole = number;
        node.text = {text.data(), text.size()};
        return true;
    }
    // Comes for whole numbers too large for int64, such as 9223372036854775808. They stay as text
    // under Real, so a Whole node's `whole` is exact.
    bool on_uint64(std::uint64_t, string_view text, error_code&) { return AddReal(text); }
    bool on_double(double, string_view text, error_code&) { return AddReal(text); }   // its last digit is wrong at times

    bool on_bool(bool value, error_code&) {
        Add(Json::Bool).whole = value;
        return true;
    }
    bool on_null(error_code&) {
        Add(Json::Null);
        return true;
    }
    bool on_comment_part(string_view, error_code&) { return true; }
    bool on_comment(string_view, error_code&) { return true; }

private:
    // The reference holds only until the next Add, which may move the row. Taking the key empties
    // it, so items of a list get none; JsonReader::Path relies on that.
    Json::Node& Add(Json::Kind kind) {
        Json::Node& node = nodes.emplace_back();
        node.key = std::exchange(key, {});
        node.kind = kind;
        return node;
    }
    bool AddReal(string_view text) {
        Add(Json::Real).text = {text.data(), text.size()};
        return true;
    }
    // Remembers an index and not a pointer, as the row may move before Close. It is taken before
    // Add, when the size is still the new node's index.
    bool Open(Json::Kind kind) {
        open.push_back(nodes.size());
        Add(kind);
        return true;
    }
    bool Close() {
        // In {"a": [1, 2]} the list opens at index 1 and closes with 4 nodes in the row: span 3.
        nodes[open.back()].span = std::uint32_t(nodes.size() - open.back());
        open.pop_back();
        return true;
    }
    bool AddPart(string_view part) {
        parts.append(part.data(), part.size());
        return true;
    }
    // A text that came in one piece from the source is returned as a view of it. One that was
    // split, or that lies in the parser's own buffer, is joined and kept in `unescaped`. The
    // exchange empties `parts` for the next text.
    std::string_view TakeText(string_view rest) {
        bool isInSource = rest.data() >= source.data() && rest.data() + rest.size() <= source.data() + source.size();
        if (parts.empty() && (isInSource || rest.empty())) return {rest.data(), rest.size()};
        AddPart(rest);
        return unescaped.emplace_back(std::exchange(parts, {}));
    }

    const std::string& source;
    std::vector<Json::Node>& nodes;
    std::deque<std::string>& unescaped;
    std::vector<std::size_t> open;
    std::string_view key;
    std::string parts;
};

void Append(std::string& out, const Json::Node& node) {
    switch (node.kind) {
        case Json::Nothing:
        case Json::Null: out += "null"; return;
        case Json::Bool: out += node.whole ? "true" : "false"; return;
        case Json::Whole:
        case Json::Real: out += node.text; return;
        case Json::Text: AppendJsonText(out, node.text); return;
        case Json::List:
        case Json::Record: break;
    }
    out += node.kind == Json::List ? '[' : '{';
    // Adding the span steps over all that an item contains; the recursion writes those nodes. An
    // empty list has span 1, so the loop ends at once.
    for (const Json::Node *item = &node + 1, *end = &node + node.span; item != end; item += item->span) {
        if (item != &node + 1) out += ',';
        if (node.kind == Json::Record) AppendJsonText(out, item->key), out += ':';
        Append(out, *item);
    }
    out += node.kind == Json::List ? ']' : '}';
}

}

// Set up at compile time, so a Json made while other statics are constructed can already point
// here. Its span of 1 makes a loop over it empty.
constinit const Json::Node Json::nothing;

// Gives 0 for what is no number.
double Json::GetNumber() const {
    double number = 0;
    if (node->kind == Whole || node->kind == Real) std::from_chars(node->text.data(), node->text.data() + node->text.size(), number);
    return number;
}

std::string Json::ToText() const {
    std::string text;
    Append(text, *node);
    return text;
}

// Searches field by field and returns the first of equal names. As a missing field yields Nothing,
// lookups can be chained without checks in between.
Json Json::operator[](std::string_view key) const {
    if (node->kind == Record)
        for (Json field : *this)
            if (field.GetKey() == key) return field;
    return Json();
}

JsonDocument::JsonDocument(std::string text) {
    // The unique_ptr frees the content if parsing throws, since the destructor does not run for a
    // half-made document. The text moves in before parsing because the nodes will point into it.
    auto made = std::make_unique<Content>();
    made->source = std::move(text);
    // Only a guess to save regrowth: 160 characters reserve 11 nodes.
    made->nodes.reserve(made->source.size() / 16 + 1);

    json::parse_options options;
    options.allow_comments = options.allow_trailing_commas = true;
    options.max_depth = 200;
    json::basic_parser<Builder> parser(options, made->source, made->nodes, made->unescaped);
    json::error_code error;
    const std::string& source = made->source;
    // `false` says that no more text follows, so an unfinished value is an error. Parsing stops
    // after the first complete value; what is left over is refused below.
    std::size_t read = parser.write_some(false, source.data(), source.size(), error);
    if (!error && read < source.size()) error = json::error::extra_data;
    if (error) {
        auto line = 1 + std::count(source.begin(), source.begin() + std::min(read, source.size()), '\n');
        throw std::runtime_error("the JSON is wrong in line " + std::to_string(line) + ": " + error.message());
    }
    content = made.release();
}

JsonDocument::~JsonDocument() { delete content; }
Json JsonDocument::Root() const { return Json(content->nodes.data()); }

void AppendJsonText(std::string& out, std::string_view text) {
    out += '"';
    for (char sign : text) {
        constexpr std::string_view plain = "\"\\\b\f\n\r\t", letters = "\"\\bfnrt";
        if (std::size_t known = plain.find(sign); known != plain.npos) (out += '\\') += letters[known];
        else if (static_cast<unsigned char>(sign) >= 0x20) out += sign;
        else ((out += "\\u00") += sign < 0x10 ? '0' : '1') += "0123456789abcdef"[sign & 15];
    }
    out += '"';
}

}
