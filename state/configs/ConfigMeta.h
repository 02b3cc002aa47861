#pragma once
#include "engine/record/Enum.h"
#include "engine/record/OrderedMap.h"
#include "state/configs/ConfigDataSet.h"

namespace velmora {

namespace state::configs {
struct ConfigMetaProto;
}

ENUM(MetaSourceType, Unknown, Default, Others, Remote, Debug, State);
ENUM(ConfigMetaSourceStatus, None, Parsing, Ready);

/// One place from which a data set can be had.
struct ConfigMeta {
    std::string Link;   // a URL, or the key of an asset
    int Priority = 0;
    std::string TestGroup;
    std::string Group;   // the variant to take from the content
    std::string ABName;
    std::string ABGroup;   // another word for TestGroup

    void Describe(Fields& f) { f(FIELDS(Link, Priority, TestGroup, Group, ABName, ABGroup)); }

    void ConvertToProto(state::configs::ConfigMetaProto& proto) const;
    static ConfigMeta ConvertToConfigMeta(const state::configs::ConfigMetaProto& proto);
};

/// Reads what a remote setting says of a place. Nothing, and a line in the log that begins with the prefix, when it is wrong.
std::optional<ConfigMeta> ParseJsonToConfigMeta(std::string_view json, std::string_view errorPrefix);

/// The same with its rank among all places that are known for the data set.
class ConfigMetaExtended : public ConfigMeta {
public:
    std::string SourceName;
    MetaSourceType SourceType{};
    int SourceBasePriority = 0;
    int TotalPriority = 0;   // the highest is tried first
    std::string OriginalSourceName;
    int MetaTimeStep = -1;   // real milliseconds since the start, when it was made
};

/// What is known for each data set.
using ConfigMetaDict = OrderedMap<DataSetType, std::vector<ConfigMetaExtended>>;

}
