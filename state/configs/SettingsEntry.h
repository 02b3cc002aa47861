#pragma once
#include "engine/object/Container.h"
#include "state/configs/ApplicationConfig.h"

namespace velmora {

/// Makes a data set part of the game: what it is and its place in the settings.
class AnySettingsEntry {
public:
    DataSetType type;
    std::string_view settingsName;
    void (*bind)(Container&);   // its ApplicationConfig

    /// By their place in the settings.
    static const std::vector<const AnySettingsEntry*>& All();

protected:
    AnySettingsEntry(const DataSetType& type, std::string_view settingsName, void (*bind)(Container&));
};

/// `static const SettingsEntry<BoostersDataSet> boosters("BoostersSettings");` in the feature's source.
/// Its content is assets/Configs/BoostersDataSet.json; "Boosters" is the remote setting that may name another place.
/// assets/Configs/RemoteConfigsSettings.json can say otherwise.
template <class T> class SettingsEntry : AnySettingsEntry {
public:
    explicit SettingsEntry(std::string_view settingsName)
        : AnySettingsEntry(dataSetType<T>, settingsName,
                           [](Container& c) { c.Single<ApplicationConfig<T>>().template As<IApplicationConfig>(); }) {}
};

}
