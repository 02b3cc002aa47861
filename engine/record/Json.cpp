#include "engine/record/Fields.h"
#include <boost/json.hpp>
#include <limits>
#include <stdexcept>

namespace velmora {

namespace json = boost::json;

namespace {

class Reader : public Fields {
public:
    explicit Reader(const json::value& root) : at{{&root, "", 0}} {}

private:
    struct Place {
        const json::value* value;
        std::string_view name;
        std::size_t index;
    };

    const json::value& Now() const { return *at.back().value; }
    bool Enter(std::string_view name) override {
        const json::value* found = Now().get_object().if_contains({name.data(), name.size()});
        if (!found || found->is_null()) return false;
        at.push_back({found, name, 0});
        return true;
    }
    void Leave() override { at.pop_back(); }
    void BeginRecord() override {
        if (!Now().is_object()) Refuse("a record");
    }
    void EndRecord() override {}
    std::size_t BeginList(std::size_t) override {
        if (!Now().is_array()) Refuse("a list");
        at.push_back({});
        return at[at.size() - 2].value->get_array().size();
    }
    void NextItem(std::size_t index) override { at.back() = {&at[at.size() - 2].value->get_array()[index], "", index}; }
    void EndList() override { at.pop_back(); }

    void Value(bool& value) override {
        if (!Now().is_bool()) Refuse("true or false");
        value = Now().get_bool();
    }
    void Value(std::int64_t& value, int bytes) override {
        json::error_code error;
        std::int64_t number = Now().to_number<std::int64_t>(error), most = std::numeric_limits<std::int64_t>::max() >> (64 - 8 * bytes);
        if (error || number > most || number < -most - 1) Refuse("a whole number in range");
        value = number;
    }
    void Value(double& value) override {
        if (!Now().is_number()) Refuse("a number");
        value = Now().to_number<double>();
    }
    void Value(std::string& value) override {
        if (!Now().is_string()) Refuse("a text");
        value = std::string_view(Now().get_string());
    }
    void Value(int& value, const EnumNames& names) override {
        if (Now().is_int64()) value = int(Now().get_int64());
        else if (!Now().is_string() || !names.FromText(std::string_view(Now().get_string()), value)) Refuse("a known name");
    }

    [[noreturn]] void Refuse(const char* wanted) const {
        std::string where;
        for (const Place& place : at)
            if (place.value != at[0].value) where += "/" + (place.name.empty() ? std::to_string(place.index) : std::string(place.name));
        throw std::runtime_error(where + " must be " + wanted + ", not " + json::serialize(Now()).substr(0, 60));
    }
    std::vector<Place> at;
};

class Writer : public Fields {
public:
    std::string text;

private:
    bool Enter(std::string_view name) override {
        Separate();
        text += '"';
        text += name;
        text += "\":";
        return true;
    }
    void Leave() override {}
    void BeginRecord() override { text += '{'; }
    void EndRecord() override { text += '}'; }
    std::size_t BeginList(std::size_t present) override {
        text += '[';
        return present;
    }
    void NextItem(std::size_t) override { Separate(); }
    void EndList() override { text += ']'; }
    void Value(bool& value) override { text += value ? "true" : "false"; }
    void Value(std::int64_t& value, int) override { text += std::to_string(value); }
    void Value(double& value) override { text += json::serialize(json::value(value)); }
    void Value(std::string& value) override { text += json::serialize(json::string(value)); }
    void Value(int& value, const EnumNames&) override { text += std::to_string(value); }
    void Separate() {
        if (text.back() != '{' && text.back() != '[') text += ',';
    }
};

}

std::string_view Fields::TakeName(std::string_view& names) {
    std::string_view name = names.substr(0, names.find(','));
    names.remove_prefix(std::min(names.size(), name.size() + 2));
    return name;
}

void FromJson(std::string_view text, void* record, void (*describe)(void*, Fields&)) {
    json::value root = json::parse(json::string_view(text.data(), text.size()));
    if (!root.is_object()) throw std::runtime_error("a record is needed, not " + std::string(text.substr(0, 60)));
    Reader reader(root);
    describe(record, reader);
}

std::string ToJson(void* record, void (*describe)(void*, Fields&)) {
    Writer writer;
    writer.text = "{";
    describe(record, writer);
    return writer.text + "}";
}

}
