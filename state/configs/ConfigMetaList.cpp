/*
 * Merges the places that the sources know into one dictionary, sorted for each type by falling
 * TotalPriority. A source that is ready at construction is merged at once, another when its event
 * arrives, so places may still come in later. IsComplete compares the number of reports with that
 * of the sources, hence a source must report once.
 */
#include "state/configs/ConfigMetaList.h"
#include "engine/Log.h"
#include <algorithm>

namespace velmora {

ConfigMetaList::ConfigMetaList() {
    Log::Info("ConfigsMetaList. ConfigsMeta loading from meta providers started.");
    for (IConfigMetaSource& source : sources) {
        Log::Info("ConfigMetaList. Start load meta config for source: {0}", source.SourceName());
        if (source.SourceStatus() == ConfigMetaSourceStatus::Ready) OnMetaProviderValidateComplete(&source);
        else Listen<&ConfigMetaList::OnMetaProviderValidateComplete>(source.OnMetaSourceComplete);
    }
}

void ConfigMetaList::OnMetaProviderValidateComplete(IConfigMetaSource* source) {
    for (const auto& [type, places] : source->ConfigMetaExtendedSet()) {
        std::vector<ConfigMetaExtended>& known = metas[type];
        known.insert(known.end(), places.begin(), places.end());
        // The sort isn't stable: places of equal priority have no fixed order.
        std::ranges::sort(known, std::greater(), &ConfigMetaExtended::TotalPriority);
    }
    Log::Info("ConfigMetaList. Complete load meta config for source: {0} configs count: {1}", source->SourceName(), metas.Count());
    ++completedMetaProviders;
    if (IsComplete()) Log::Info("ConfigMetaList. All ConfigMeta was read from all providers. Duration: {0} ", Clock::RealNow() - startTime);
}

Task<> ConfigMetaList::WaitMetaParsing() {
    // Picked before the first wait, so a source that begins to parse later doesn't prolong it.
    std::vector<IConfigMetaSource*> parsing;
    for (IConfigMetaSource& source : sources)
        if (source.SourceStatus() == ConfigMetaSourceStatus::Parsing) parsing.push_back(&source);
    for (IConfigMetaSource* source : parsing)
        co_await Until([source] { return source->SourceStatus() != ConfigMetaSourceStatus::Parsing; });
}

}
