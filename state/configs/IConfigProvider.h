#pragma once
#include "state/configs/ConfigMeta.h"

namespace velmora {

class LocationInfo;

/// A data set, and where it came from. One that could not be had anywhere is the default of its class and has no meta.
struct LoadedDataSet {
    DataSetRef dataSet;
    std::shared_ptr<const ConfigMetaExtended> meta;
};

/// What a hotel branch ("Core", "Bonus", "Alternative", "Renovation") knows of its locations, by name.
using LocationInfos = OrderedMap<std::string, std::shared_ptr<LocationInfo>>;

/// The whole configuration, once it has loaded. Features take theirs with `ApplicationConfig<BoostersDataSet>& boosters = Inject();`
class IConfigProvider {
public:
    virtual ~IConfigProvider() = default;
    /// Throws for one that has not loaded.
    virtual const LoadedDataSet& GetActualDataSet(const DataSetType& type) const = 0;
    virtual const OrderedMap<std::string, LocationInfos>& LocationInfoDict() const = 0;
    /// EndDownloadRemoteConfigs is fired when this becomes true.
    virtual bool AllConfigsReady() const = 0;
};

}
