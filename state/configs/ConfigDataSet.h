#pragma once
#include "engine/object/Inject.h"
#include "engine/record/Fields.h"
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
    void SetVersion(velmora::ConfigVersion version) { configVersion = version.ToString(); }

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
    bool operator==(const DataSetType& other) const { return name == other.name; }
};

template <class T> DataSetRef MakeDataSet() { return std::make_shared<T>(); }
template <class T> DataSetRef ReadDataSet(const Json& json, UnknownFields unknown) {
    auto dataSet = std::make_shared<T>();
    FromJson(json, *dataSet, unknown);
    return dataSet;
}
template <class T> inline constexpr DataSetType dataSetType{TypeName<T>(), &MakeDataSet<T>, &ReadDataSet<T>};

/// A file holds one data set, or a pack of variants: {"Groups": [{"Group": "", "DataSetJson": "..."}, {"Group": "B", ...}]}.
/// The nameless one is the default, and that of the group is laid over it. Throws when there is nothing to take.
DataSetRef ParseJsonToDataSet(std::string json, const DataSetType& type, std::string_view group,
                              UnknownFields unknown = UnknownFields::Ignored);

}
