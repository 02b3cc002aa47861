/*
 * Writes records as compact JSON and hands the reading of them to JsonReader. The description of a
 * record calls the writer for one part after another; Enter only remembers the field's name, and
 * Begin puts the comma and the name down once there is a value. Maps are gathered in two texts,
 * since keys and values come in turns but are written apart.
 */
#include "engine/record/Fields.h"
#include "engine/Format.h"
#include "engine/record/JsonReader.h"
#include <charconv>
#include <cmath>

namespace velmora {

// From "type, amount" it takes "type" and drops six characters, so a comma and one space must part
// the names. The last name has neither, hence the min.
std::string_view Fields::TakeName(std::string_view& names) {
    std::string_view name = names.substr(0, names.find(','));
    names.remove_prefix(std::min(names.size(), name.size() + 2));
    return name;
}

namespace {

class JsonWriter : public Fields {
public:
    std::string text;

private:
    bool Enter(std::string_view newName) override {
        name = newName;
        return true;
    }
    void Leave() override { name = {}; }   // a part left it unwritten

    /// Before each value: the comma, and the name of the field.
    std::string& Begin() {
        if (!text.empty() && std::string_view("[{").find(text.back()) == std::string_view::npos) text += ',';
        // Items of a list have no name. An empty key still has data, so it is written.
        if (name.data()) {
            ((text += '"') += name) += "\":";
            name = {};
        }
        return text;
    }

    void BeginRecord() override { Begin() += '{'; }
    void EndRecord() override { text += '}'; }
    std::size_t BeginList(std::size_t present) override {
        Begin() += '[';
        return present;
    }
    void EnterItem() override {}
    void EndList() override { text += ']'; }

    /// All keys stand before the first value, so the values are gathered beside.
    struct Map {
        std::string values;
        bool isInValues = false;
    };
    // The side being written is in text, the other waits in the map. Entries z: 3 and a: 1 leave
    // "z","a" on one side and 3,1 on the other.
    void Turn(bool toValues) {
        if (maps.back().isInValues == toValues) return;
        maps.back().isInValues = toValues;
        text.swap(maps.back().values);
    }
    std::size_t BeginMap(std::size_t present) override {
        Begin() += "{\"m_keys\":[";
        maps.emplace_back();
        return present;
    }
    void EnterKey() override { Turn(false); }
    void EnterValue() override { Turn(true); }
    void EndMap() override {
        Turn(false);
        text.append("],\"m_values\":[").append(maps.back().values).append("]}");
        maps.pop_back();
    }
    bool Exists(bool present) override {
        if (!present) Begin() += "null";
        return present;
    }

    template <class T> void Number(T value) {
        char digits[32];
        Begin().append(digits, std::to_chars(digits, digits + sizeof digits, value).ptr);
    }
    // JSON has neither infinity nor NaN.
    template <class T> void Real(T value) {
        if (std::isfinite(value)) AppendNumber(Begin(), value);
        else Begin() += "null";
    }
    void Scalar(bool& value) override { Begin() += value ? "true" : "false"; }
    // An unsigned value comes as the same bits: 18446744073709551615 arrives as -1 and is turned
    // back here.
    void Scalar(std::int64_t& value, Range range) override {
        if (range.least < 0) Number(value);
        else Number(std::uint64_t(value));
    }
    void Scalar(double& value) override { Real(value); }
    void Scalar(float& value) override { Real(value); }
    void Scalar(std::string& value) override { AppendJsonText(Begin(), value); }
    void Scalar(JsonText& value) override { Begin() += value.text; }
    void Scalar(int& value, const EnumNames&) override { Number(value); }

    std::string_view name;
    // A stack, as a map's value may itself hold a map.
    std::vector<Map> maps;
};

}

void FromJson(std::string_view text, void* record, DescribeRecord describe, UnknownFields unknown) {
    JsonDocument document{std::string(text)};
    FromJson(document.Root(), record, describe, unknown);
}

void FromJson(const Json& value, void* record, DescribeRecord describe, UnknownFields unknown) {
    JsonReader reader(value, unknown);
    if (!value.IsRecord()) reader.Refuse("a record");
    describe(record, reader);
}

std::string ToJson(void* record, DescribeRecord describe) {
    JsonWriter writer;
    describe(record, writer);
    // A member of a local variable is not moved by itself.
    return std::move(writer.text);
}

}
