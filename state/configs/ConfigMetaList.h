#pragma once
#include "engine/task/Task.h"
#include "state/configs/IConfigMetaSource.h"

namespace velmora {

/// All places of all data sets, from all sources, the best first.
class ConfigMetaList : public Object {
public:
    ConfigMetaList();

    /// Grows until every source has reported.
    const ConfigMetaDict& MetaDict() const { return metas; }
    bool IsComplete() const { return completedMetaProviders == int(sources.Count()); }
    /// Ends when no source is reading any more that was reading at the call.
    Task<> WaitMetaParsing();

private:
    void OnMetaProviderValidateComplete(IConfigMetaSource* source);

    All<IConfigMetaSource> sources = Inject();
    ConfigMetaDict metas;
    int completedMetaProviders = 0;
    double startTime = Clock::RealNow();
};

}
