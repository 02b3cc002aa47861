#pragma once
#include "engine/object/Inject.h"
#include "engine/record/OrderedMap.h"
#include "engine/task/Task.h"

namespace velmora {

class BundlesController;

/// An island's own content and what all islands share, fetched and shown as one. Islands are known by their skins.
class ExpeditionBundlesController : public Object {
public:
    bool IsBundlesReady(const std::string& skin) const;
    bool IsDownloadInProgress(const std::string& skin) const;
    float GetDownloadProgress(const std::string& skin) const;   // from 0 to 1
    /// Whoever asks again waits for the same download. One that failed begins anew.
    Task<bool> DownloadBundles(const std::string& skin);

private:
    struct Download {
        float own = 0, shared = 0;
        Task<bool> task;
    };
    Task<bool> Load(std::string skin);
    Task<bool> Fetch(std::string key, std::string skin, float Download::*progress);

    BundlesController& bundles = Inject();
    OrderedMap<std::string, Download> downloads;
};

}
