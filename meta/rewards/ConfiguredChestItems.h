#pragma once
#include "meta/rewards/ChestItems.h"
#include "state/configs/ApplicationConfig.h"
#include "state/configs/IConfigProvider.h"

namespace velmora {

/// The chests that a data set lists: `c.Single<ConfiguredChestItems<GiftsDataSet, &GiftsDataSet::chests>>().As<IChestItems>();`
template <class DataSet, auto chests> class ConfiguredChestItems : public IChestItems {
public:
    const OrderedMap<std::string, ChestItemConfig>& ChestItemDatas() const override {
        static const OrderedMap<std::string, ChestItemConfig> none;   // before the configuration is there
        return configs.AllConfigsReady() ? config->DataSet().*chests : none;
    }

private:
    IConfigProvider& configs = Inject();
    Lazy<ApplicationConfig<DataSet>> config = Inject();
};

}
