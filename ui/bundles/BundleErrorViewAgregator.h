#pragma once
#include "content/bundles/IBundleErrorView.h"
#include "ui/activities/LobbyStep.h"
#include <map>

namespace velmora {

class BundleSceneManager;
class HotelLoader;
class Scenes;

/// Tells the player which content did not come: at once where the player has just asked for it, else in the lobby, in its turn.
/// One window for each kind of error names all downloads that failed so.
class BundleErrorViewAgregator : public LobbyStep, public IBundleErrorView {
public:
    using Listeners = std::vector<DownloadBundlesListenerRef>;

    void OnEndLoadingBundle(DownloadBundlesListenerRef listener) override;

    // What the player answers.
    void ReloadFailedBundles(Listeners failed);
    Task<> CancelFailedBundles(Listeners failed);

    std::string ActivityId() const override { return "ShowBundleLoadingsError"; }
    bool IsWanted() const override;
    Task<> Show() override;

private:
    bool IsPlayerOnStartMenu() const;
    bool IsImmediateErrorDisplayContextActive() const;
    bool IsStillMissing(const DownloadBundlesListenerRef& failed) const;
    Listeners TakeFailed(BundleErrorType kind);
    Task<> ShowErrorsAtOnce(BundleErrorType kind);
    Task<> ShowErrorWindow(BundleErrorType kind, Listeners failed);

    Lazy<BundlesController> bundles = Inject();
    Scenes& scenes = Inject();
    Lazy<HotelLoader> hotels = Inject();
    Lazy<BundleSceneManager> hotelScenes = Inject();
    Listeners delayLoadingErrors;   // not shown yet
    std::map<BundleErrorType, Task<>> shownAtOnce;
};

}
