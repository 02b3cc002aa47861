#pragma once
#include "engine/object/Object.h"
#include "state/configs/ConfigMeta.h"

namespace velmora {

class RemoteConfigsSettings;

/// Knows places for data sets. Its constructor or a later moment makes it ready, once.
class IConfigMetaSource : public Object {
public:
    /// Raised when it becomes ready.
    CallbackList<IConfigMetaSource*> OnMetaSourceComplete;

    MetaSourceType SourceType() const { return type; }
    const std::string& SourceName() const { return name; }
    int SourceBasePriority() const { return basePriority; }
    ConfigMetaSourceStatus SourceStatus() const { return status; }
    /// Complete as soon as the source is ready.
    const ConfigMetaDict& ConfigMetaExtendedSet() const { return metas; }

protected:
    IConfigMetaSource(MetaSourceType type, std::string name, int basePriority = 0)
        : type(type), name(std::move(name)), basePriority(basePriority) {}

    /// Ranks a place among all others, and keeps it.
    void Add(const DataSetType& dataSet, const ConfigMeta& meta, std::string originalSourceName = "");
    void SetBasePriority(int priority) { basePriority = priority; }
    void SetParsing() { status = ConfigMetaSourceStatus::Parsing; }
    void SetReady();

    RemoteConfigsSettings& settings = Inject();

private:
    MetaSourceType type;
    std::string name;
    int basePriority;
    ConfigMetaSourceStatus status{};
    ConfigMetaDict metas;
};

}
