#include "engine/record/Fields.h"
#include "engine/Format.h"
#include "engine/record/JsonReader.h"
#include <charconv>
#include <cmath>

namespace velmora {

std::string_view Fields::TakeName(std::string_view& names) {
    std::string_view name = names.substr(0, names.find(','));
    names.remove_prefix(std::min(names.size(), name.size() + 2));
    return name;
}

namespace {

bool IsUpper(char sign) { return sign >= 'A' && sign <= 'Z'; }

/// "TournamentId" becomes "tournament_id", "APIKey" "api_key".
std::string SnakeCase(std::string_view name) {
    std::string snake;
    for (std::size_t i = 0; i < name.size(); ++i) {
        bool startsWord = i > 0 && name[i - 1] != '_' && (!IsUpper(name[i - 1]) || (i + 1 < name.size() && !IsUpper(name[i + 1])));
        if (IsUpper(name[i]) && startsWord) snake += '_';
        snake += IsUpper(name[i]) ? char(name[i] + 32) : name[i];
    }
    return snake;
}

class JsonWriter : public Fields {
public:
    explicit JsonWriter(JsonForm form) : form(form) {}
    std::string text;

private:
    bool Enter(std::string_view newName) override {
        name = newName;
        return true;
    }
    void Leave() override { name = {}; }   // a part left it unwritten

    /// Before each value: the comma, and the name of the field.
    std::string& Begin() {
        if (!text.empty() && std::string_view("[{:").find(text.back()) == std::string_view::npos) text += ',';
        if (name.data()) {
            if (form == JsonForm::Own) ((text += '"') += name) += "\":";
            else ((text += '"') += SnakeCase(name)) += "\":";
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

    /// The own form has all keys before the first value, so the values are gathered beside.
    struct Map {
        std::string values;
        std::size_t keyAt = 0;
        bool isInValues = false;
    };
    void Turn(bool toValues) {
        if (maps.back().isInValues == toValues) return;
        maps.back().isInValues = toValues;
        text.swap(maps.back().values);
    }
    std::size_t BeginMap(std::size_t present) override {
        Begin() += form == JsonForm::Own ? "{\"m_keys\":[" : "{";
        maps.emplace_back();
        return present;
    }
    void EnterKey() override {
        if (form == JsonForm::Own) return Turn(false);
        if (text.back() != '{') text += ',';
        maps.back().keyAt = text.size();
        text += ':';   // so that no comma follows
    }
    void EnterValue() override {
        if (form == JsonForm::Own) return Turn(true);
        std::size_t keyAt = maps.back().keyAt;
        text.erase(keyAt, 1);
        if (text[keyAt] != '"') text.insert(keyAt, 1, '"') += '"';
        text += ':';
    }
    void EndMap() override {
        if (form == JsonForm::Own) {
            Turn(false);
            text.append("],\"m_values\":[").append(maps.back().values).append("]");
        }
        text += '}';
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
    template <class T> void Real(T value) {
        if (std::isfinite(value)) AppendNumber(Begin(), value);
        else Begin() += "null";
    }
    void Scalar(bool& value) override { Begin() += value ? "true" : "false"; }
    void Scalar(std::int64_t& value, Range range) override {
        if (range.least < 0) Number(value);
        else Number(std::uint64_t(value));
    }
    void Scalar(double& value) override { Real(value); }
    void Scalar(float& value) override { Real(value); }
    void Scalar(std::string& value) override { AppendJsonText(Begin(), value); }
    void Scalar(JsonText& value) override { Begin() += value.text; }
    void Scalar(int& value, const EnumNames&) override { Number(value); }

    JsonForm form;
    std::string_view name;
    std::vector<Map> maps;
};

}

void FromJson(std::string_view text, void* record, DescribeRecord describe) {
    JsonDocument document{std::string(text)};
    FromJson(document.Root(), record, describe);
}

void FromJson(const Json& value, void* record, DescribeRecord describe) {
    JsonReader reader(value);
    if (!value.IsRecord()) reader.Refuse("a record");
    describe(record, reader);
}

std::string ToJson(void* record, DescribeRecord describe, JsonForm form) {
    JsonWriter writer(form);
    describe(record, writer);
    return std::move(writer.text);
}

}
