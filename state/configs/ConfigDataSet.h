#pragma once
#include "engine/object/Inject.h"
#include "engine/record/FieldNames.h"
#include "state/configs/ConfigVersion.h"
#include <memory>

namespace velmora {

/// One kind of configuration, read as a whole: prices, levels, what opens when.
/// docs/configuration.md tells how a feature gets its own.
class ConfigDataSet {
public:
    virtual ~ConfigDataSet() = default;
    void Describe(Fields& f) { f("ConfigVersion", configVersion); }

    velmora::ConfigVersion Version() const;

    /// Lays the variant of a test group over this one; what the variant names wins. It is always of the same class.
    virtual void MergeWithOverriding(const ConfigDataSet& other) {}

private:
    std::string configVersion;
};

using DataSetRef = std::shared_ptr<ConfigDataSet>;

/// The class of a data set, as a value.
struct DataSetType {
    std::string_view name;
    DataSetRef (*make)() = nullptr;
    DataSetRef (*fromJson)(const Json& json, UnknownFields unknown) = nullptr;   // throws with the place that is wrong
    bool (*isMeantBy)(const Json& json) = nullptr;        // false for JSON that names none of its fields
    bool operator==(const DataSetType& other) const { return name == other.name; }
};

template <class T> DataSetRef MakeDataSet() { return std::make_shared<T>(); }
template <class T> DataSetRef ReadDataSet(const Json& json, UnknownFields unknown) {
    auto dataSet = std::make_shared<T>();
    FromJson(json, *dataSet, unknown);
    return dataSet;
}
template <class T> bool IsDataSet(const Json& json) { return NamesFieldOf(json, T()); }
template <class T> inline constexpr DataSetType dataSetType{TypeName<T>(), &MakeDataSet<T>, &ReadDataSet<T>, &IsDataSet<T>};

/// A file holds one data set, or a pack of variants: {"Groups": [{"Group": "", "DataSetJson": "..."}, {"Group": "B", ...}]}.
/// The nameless one is the default, and that of the group is laid over it. Throws when there is nothing to take.
/// What a server sends must be meant: its page about an error is no data set without content.
DataSetRef ParseJsonToDataSet(std::string json, const DataSetType& type, std::string_view group, bool isFromServer = false,
                              UnknownFields unknown = UnknownFields::Ignored);

}
