/*
 * Fetches a quest feature's asset bundles, then reads its icon config, and turns ready only when
 * both have worked.
 */
#include "meta/quests/QuestContentProvider.h"
#include "content/bundles/BundlesController.h"
#include "engine/Log.h"

namespace velmora {

void QuestContentProvider::LoadContent() {
    // Does nothing while a load is running or once one has succeeded.
    if (!isReady && loading.IsDone()) loading = LoadContentTaskAsync();
}

Task<> QuestContentProvider::LoadContentTaskAsync() {
    if (!co_await bundles.DownloadBundlesForKeyAsync(groupKey))
        co_return Log::Error("[QuestContentProviderBase] DownloadBundles error! Group key {0}", groupKey);
    config = DataFile<QuestContentConfig>(configKey);
    if (!config) co_return Log::Error("[QuestContentProviderBase] Load config error! Config key {0}", configKey);
    // Set before the callback, so that its listeners can already use GetIcon.
    isReady = true;
    OnContentLoaded();
}

}
