#pragma once
#include "engine/record/Fields.h"
#include "engine/record/Json.h"

namespace velmora {

/// Fills records from JSON. Templates and trees derive from it to read what only they know.
class JsonReader : public Fields {
public:
    explicit JsonReader(Json root, UnknownFields unknown = UnknownFields::Ignored) : unknown(unknown) { Enter(root.node); }
    bool IsReading() const override { return true; }

    /// The value that is being read.
    Json Now() const { return Json(places.back().value); }
    /// Throws "/offers/3/price must be a number, not …".
    [[noreturn]] void Refuse(std::string_view wanted) const;
    std::string Path() const;

protected:
    /// Goes on with another part of the document, until Leave.
    void Enter(Json value) { Enter(value.node); }
    std::size_t Depth() const { return places.size(); }

    bool Enter(std::string_view name) override;
    void Leave() override { places.pop_back(); }
    void BeginRecord() override;
    void EndRecord() override;
    void Check(void* record, void (*check)(void*)) override;
    std::size_t BeginList(std::size_t) override;
    void EnterItem() override;
    void EndList() override {}
    std::size_t BeginMap(std::size_t) override;
    void EnterKey() override;
    void EnterValue() override { EnterItem(); }
    void EndMap() override {}
    bool Exists(bool) override { return Now().GetKind() != Json::Null; }

    void Scalar(bool& value) override;
    void Scalar(std::int64_t& value, Range range) override;
    void Scalar(double& value) override;
    void Scalar(float& value) override;
    void Scalar(std::string& value) override;
    void Scalar(JsonText& value) override { value.text = Now().ToText(); }
    void Scalar(int& value, const EnumNames& names) override;

private:
    struct Place {
        const Json::Node* value;
        const Json::Node* next;   // the field that the search begins with, or the next item
        const Json::Node* nextKey = nullptr;
        std::vector<const Json::Node*> known;   // the fields that the record has, where others are refused
    };
    void Enter(const Json::Node* value) { places.push_back({value, value + 1}); }
    bool IsNull() const { return places.back().value->kind == Json::Null; }
    bool ReadWhole(std::int64_t& value, Range range) const;
    template <class T> void ReadReal(T& value);

    const UnknownFields unknown;
    std::vector<Place> places;
    Json::Node key;   // of a map that is written as a record
};

}
