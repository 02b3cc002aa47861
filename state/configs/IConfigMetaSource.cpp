/*
 * Stamps each place with its source, time and total rank before storing it, and announces when a
 * source is done.
 */
#include "state/configs/IConfigMetaSource.h"
#include "engine/time/Clock.h"
#include "state/configs/RemoteConfigsSettings.h"
#include <algorithm>

namespace velmora {

void IConfigMetaSource::Add(const DataSetType& dataSet, const ConfigMeta& meta, std::string originalSourceName) {
    ConfigMetaExtended extended{meta};
    extended.SourceName = name;
    extended.SourceType = type;
    extended.SourceBasePriority = basePriority;
    // Calculated in 64 bits and then clamped, so a huge priority ends at the limit of int instead
    // of wrapping round.
    const std::int64_t priority = basePriority + std::int64_t(meta.Priority) * settings.PriorityStep();
    extended.TotalPriority = int(std::clamp<std::int64_t>(priority, INT32_MIN, INT32_MAX));
    extended.OriginalSourceName = originalSourceName.empty() ? name : std::move(originalSourceName);
    extended.MetaTimeStep = int(Clock::RealNow() * 1000);
    metas[dataSet].push_back(std::move(extended));
}

void IConfigMetaSource::SetReady() {
    // Set before the callbacks run, so that a listener asking for the status sees Ready.
    status = ConfigMetaSourceStatus::Ready;
    OnMetaSourceComplete(this);
}

}
