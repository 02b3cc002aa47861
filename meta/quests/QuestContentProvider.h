#pragma once
#include "engine/asset/DataFile.h"
#include "engine/object/Inject.h"
#include "engine/task/Task.h"

namespace velmora {

class BundlesController;

/// The pictures of a feature's quests by the names that its quests have for them, assets/quests/NAME.json.
struct QuestContentConfig {
    static constexpr std::string_view folder = "quests";
    OrderedMap<std::string, std::string> quetsIcons;
    void Describe(Fields& f) { f(FIELDS(quetsIcons)); }
};

/// Brings them to this device. A load that failed may be begun again.
class QuestContentProvider : public Object {
public:
    QuestContentProvider(std::string addressableGroupKey, std::string configKey)
        : groupKey(std::move(addressableGroupKey)), configKey(std::move(configKey)) {}

    void LoadContent();
    bool IsContentReady() const { return isReady; }
    CallbackList<> OnContentLoaded;
    /// Empty for a name that has none.
    std::string GetIcon(std::string_view iconId) const { return isReady ? config->quetsIcons.Get(iconId, "") : ""; }

private:
    Task<> LoadContentTaskAsync();

    const std::string groupKey, configKey;
    BundlesController& bundles = Inject();
    DataFile<QuestContentConfig> config;
    Task<> loading;
    bool isReady = false;
};

}
