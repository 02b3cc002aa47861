/*
 * Fills records by walking a document's nodes with a stack of places, whose top is the value being
 * read. Enter, EnterItem and EnterKey push a part of the current value, the Scalar methods read
 * the top, and Leave pops it. Each place remembers where its next field or item stands, so reading
 * in document order needs no search. Refuse throws with the path that the stack spells out.
 */
#include "engine/record/JsonReader.h"
#include <algorithm>
#include <charconv>
#include <cmath>
#include <stdexcept>

namespace velmora {

static std::size_t CountItems(const Json::Node* first, const Json::Node* end) {
    std::size_t count = 0;
    for (; first != end; first += first->span) ++count;
    return count;
}

template <class T> static bool ReadAll(std::string_view text, T& number) {
    auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), number);
    return error == std::errc() && end == text.data() + text.size();
}

// Searches from behind the field found last to the end, then from the start up to there, so any
// order works. `record` must not be used after the inner Enter, whose push may move the places.
bool JsonReader::Enter(std::string_view name) {
    Place& record = places.back();
    const Json::Node *first = record.value + 1, *end = record.value + record.value->span, *begin = record.next;
    auto find = [&](const Json::Node* field, const Json::Node* last) {
        while (field != last && field->key != name) field += field->span;
        if (field == last) return false;
        record.next = field + field->span;   // fields mostly come in their order
        if (unknown == UnknownFields::Refused) record.known.push_back(field);
        Enter(field);
        return true;
    };
    return find(begin, end) || find(first, begin);
}

void JsonReader::BeginRecord() {
    if (!Now().IsRecord() && !IsNull()) Refuse("a record");
}

// Compares nodes and not names, so a field that was never entered is refused even if its name
// equals a known one.
void JsonReader::EndRecord() {
    if (unknown == UnknownFields::Ignored) return;
    for (Json field : Now())
        if (std::ranges::find(places.back().known, field.node) == places.back().known.end())
            throw std::runtime_error(Path() + " has no field \"" + std::string(field.GetKey()) + "\"");
}

void JsonReader::Check(void* record, void (*check)(void*)) {
    try {
        check(record);
    } catch (const std::exception& error) { throw std::runtime_error(Path() + ": " + error.what()); }
}

// null counts as an empty list.
std::size_t JsonReader::BeginList(std::size_t) {
    if (!Now().IsList() && !IsNull()) Refuse("a list");
    const Json::Node* list = places.back().value;
    return CountItems(list + 1, list + list->span);
}

void JsonReader::EnterItem() {
    const Json::Node* item = places.back().next;
    places.back().next += item->span;
    Enter(item);
}

// Takes two shapes: {"a": 1, "b": 2}, or {"m_keys": ["a", "b"], "m_values": [1, 2]}. In the
// second, `next` walks the values and `nextKey` the keys; in the first, `nextKey` stays null.
std::size_t JsonReader::BeginMap(std::size_t) {
    BeginRecord();
    Place& map = places.back();
    Json keys = Now()["m_keys"], values = Now()["m_values"];
    if (!keys.IsList() || !values.IsList()) return CountItems(map.value + 1, map.value + map.value->span);
    map.next = values.node + 1;
    map.nextKey = keys.node + 1;
    std::size_t count = CountItems(keys.node + 1, keys.node + keys.node->span);
    if (count != CountItems(values.node + 1, values.node + values.node->span)) Refuse("a map with a value for each key");
    return count;
}

// A field's name has no node of its own, so `key` is lent as a text node and overwritten by the
// next call. Only EnterValue advances `next`, so the key must be entered before its value.
void JsonReader::EnterKey() {
    Place& map = places.back();
    const Json::Node* now = map.nextKey;
    if (now) map.nextKey += now->span;
    else {
        key.text = map.next->key;
        key.kind = Json::Text;
        now = &key;
    }
    Enter(now);
}

void JsonReader::Scalar(bool& value) {
    if (Now().GetKind() == Json::Bool) value = Now().GetBool();
    else if (!IsNull()) Refuse("true or false");
}

bool JsonReader::ReadWhole(std::int64_t& value, Range range) const {
    const Json::Node& node = *places.back().value;
    std::int64_t number = node.whole;
    std::uint64_t large = 0;
    double real = 0;
    // A text is no number, except as the name of a field in a map: {"12": …} may have the key 12.
    if (node.kind == Json::Text && &node != &key) return false;
    if (node.kind != Json::Whole && !ReadAll(node.text, number)) {
        // Values above int64 keep their bits: 18446744073709551615 is stored as -1 if the range
        // allows it.
        if (ReadAll(node.text, large)) return large <= range.most ? value = std::int64_t(large), true : false;
        // 5.0 and 1e3 pass as whole, 2.5 does not. The bound keeps the cast below defined.
        if (!ReadAll(node.text, real) || real != std::trunc(real) || std::abs(real) >= 0x1p63) return false;
        number = std::int64_t(real);
    }
    // Only positive numbers are compared as unsigned; a negative one would turn into a huge value.
    if (number < range.least || (number > 0 && std::uint64_t(number) > range.most)) return false;
    value = number;
    return true;
}

void JsonReader::Scalar(std::int64_t& value, Range range) {
    if (!IsNull() && !ReadWhole(value, range)) Refuse("a whole number in range");
}

// Reads the written digits straight into T, so a float is rounded once and 1e39 is refused for it.
// null leaves the value as it was.
template <class T> void JsonReader::ReadReal(T& value) {
    const Json::Node& node = *places.back().value;
    if (node.kind == Json::Null) return;
    if (node.kind != Json::Whole && node.kind != Json::Real) Refuse("a number");
    if (!ReadAll(node.text, value)) Refuse("a number in range");
}
void JsonReader::Scalar(double& value) { ReadReal(value); }
void JsonReader::Scalar(float& value) { ReadReal(value); }

// null empties the text, whereas it leaves numbers unchanged.
void JsonReader::Scalar(std::string& value) {
    const Json::Node& node = *places.back().value;
    if (node.kind != Json::Text && node.kind != Json::Null) Refuse("a text");
    value = node.text;
}

// Names are tried first; a whole number that fits an int is taken even when no name belongs to it.
void JsonReader::Scalar(int& value, const EnumNames& names) {
    if (IsNull() || (Now().IsText() && names.FromText(Now().GetText(), value))) return;
    std::int64_t number = 0;
    if (!ReadWhole(number, {INT32_MIN, INT32_MAX})) Refuse("a known name");
    value = int(number);
}

std::string JsonReader::Path() const {
    std::string path;
    // Starts at 1 because the root has no name.
    for (std::size_t i = 1; i < places.size(); ++i) {
        const Json::Node* value = places[i].value;
        Json around(places[i - 1].value), list = around;
        // The place around such a value is the map, not the list it lies in. Comparing addresses
        // tells which list that is, giving "/prices/m_values/0" for the first value of `prices`.
        if (around.IsRecord() && value != &key && value->key.empty())
            for (Json part : {around["m_keys"], around["m_values"]})
                if (part.IsList() && value > part.node && value < part.node + part.node->span) list = part;
        if (list.node != around.node) path.append("/").append(list.GetKey());
        path += '/';
        if (value == &key) path += key.text;
        else if (list.IsList()) path += std::to_string(CountItems(list.node + 1, value));
        else path += value->key;
    }
    return path.empty() ? "/" : path;
}

void JsonReader::Refuse(std::string_view wanted) const {
    throw std::runtime_error(Path() + " must be " + std::string(wanted) + ", not " + Now().ToText().substr(0, 60));
}

}
