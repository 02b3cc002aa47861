#pragma once
#include "state/configs/IConfigProvider.h"

namespace velmora {

/// A data set in use, whatever its class.
class IApplicationConfig {
public:
    virtual ~IApplicationConfig() = default;
    std::int64_t ConfigVersion() const { return loaded.dataSet->Version().ToNumber(); }
    /// Where it came from; null for a default.
    const ConfigMetaExtended* ConfigMeta() const { return loaded.meta.get(); }

protected:
    explicit IApplicationConfig(const DataSetType& type);
    explicit IApplicationConfig(LoadedDataSet loaded) : loaded(std::move(loaded)) {}

    Lazy<IConfigProvider> provider = Inject();
    LoadedDataSet loaded;
};

/// How a feature gets its data set: `ApplicationConfig<BoostersDataSet>& config = Inject();`, then `config.DataSet()`.
/// It can be made as soon as the configuration is ready, and never changes.
template <class T> class ApplicationConfig : public IApplicationConfig {
public:
    ApplicationConfig() : IApplicationConfig(dataSetType<T>) {}
    /// For tests: `ApplicationConfig<BoostersDataSet> config(boosters); container.Single(config);`
    explicit ApplicationConfig(T dataSet) : IApplicationConfig({std::make_shared<T>(std::move(dataSet))}) {}

    const T& DataSet() const { return static_cast<const T&>(*loaded.dataSet); }
};

}
