#pragma once
#include <cstdint>
#include <string>
#include <string_view>

namespace velmora {

/// Looks at a value of a JsonDocument, for data whose shape no record can say: trees, scenes, templates.
/// What is missing is Nothing, and so is all that is asked of it.
class Json {
public:
    enum Kind : std::uint8_t { Nothing, Null, Bool, Whole, Real, Text, List, Record };

    /// All values lie in one row, each before what it contains: {"a": [1, 2]} is Record (span 4), List (3), 1, 2.
    struct Node {
        std::string_view key;    // its name in the record around it
        std::string_view text;   // of a text, and a number as it was written
        std::int64_t whole = 0;
        std::uint32_t span = 1;   // so many nodes further stands the next item
        Kind kind = Nothing;
    };

    Json() = default;
    explicit Json(const Node* node) : node(node) {}

    Kind GetKind() const { return node->kind; }
    explicit operator bool() const { return node->kind != Nothing; }
    bool IsText() const { return node->kind == Text; }
    bool IsList() const { return node->kind == List; }
    bool IsRecord() const { return node->kind == Record; }

    std::string_view GetKey() const { return node->key; }
    std::string_view GetText() const { return node->kind == Text ? node->text : std::string_view(); }
    bool GetBool() const { return node->kind == Bool && node->whole; }
    double GetNumber() const;
    std::string ToText() const;   // compact

    Json operator[](std::string_view key) const;

    /// Goes through the items of a list or the fields of a record.
    class Iterator {
    public:
        explicit Iterator(const Node* node) : node(node) {}
        Json operator*() const { return Json(node); }
        void operator++() { node += node->span; }
        bool operator==(const Iterator&) const = default;

    private:
        const Node* node;
    };
    Iterator begin() const { return Iterator(node + 1); }
    Iterator end() const { return Iterator(node + node->span); }

private:
    friend class JsonReader;
    static const Node nothing;
    const Node* node = &nothing;
};

/// A parsed text. Comments and a comma after the last item are allowed. Throws with the line of a mistake.
class JsonDocument {
public:
    explicit JsonDocument(std::string text);
    JsonDocument(const JsonDocument&) = delete;
    ~JsonDocument();
    Json Root() const;

private:
    struct Content;
    Content* content;
};

void AppendJsonText(std::string& out, std::string_view text);   // in quotes, escaped

}
