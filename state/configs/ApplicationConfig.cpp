/*
 * Loads a data set through the provider and announces it with a ConfigApplied event.
 */
#include "state/configs/ApplicationConfig.h"
#include "core/EventManager.h"
#include "core/events/ConfigEvents.h"

namespace velmora {

// provider is declared before loaded, so it is ready when loaded is set up from it.
IApplicationConfig::IApplicationConfig(const DataSetType& type) : loaded(provider->GetActualDataSet(type)) {
    EventManager::Fire(ConfigApplied{loaded.meta, type.name, ConfigVersion()});
}

}
