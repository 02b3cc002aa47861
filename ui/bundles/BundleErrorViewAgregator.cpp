/*
 * Collects failed downloads and turns them into error windows, one kind at a time. Each finished
 * download enters through OnEndLoadingBundle, which keeps it in delayLoadingErrors if it failed.
 * Two ways lead out: ShowErrorsAtOnce, and the lobby step with IsWanted and Show. Both draw on the
 * list through TakeFailed, so what one has taken is gone for the other. The window hands its
 * listeners back to ReloadFailedBundles or CancelFailedBundles.
 */
#include "ui/bundles/BundleErrorViewAgregator.h"
#include "content/bundles/BundlesController.h"
#include "core/Installer.h"
#include "engine/object/Container.h"
#include "engine/object/Scenes.h"
#include "ui/activities/LobbyStep.h"
#include "ui/bundles/BundleErrorWindows.h"
#include "ui/bundles/ShowSaveFindsNoRoom.h"
#include "ui/scenes/BundleSceneManager.h"
#include "ui/scenes/HotelLoader.h"
#include "ui/windows/WindowManager.h"
#include <algorithm>

namespace velmora {

class AchievementsWindow;
class HotelChooserWindow;
class HotelMapsWindow;
class LocSwitchWindow;

static const Installer bundleErrorViewAgregatorInstaller("BundleErrorViewAgregator", [](Container& c) {
    // One object under both interfaces, so that the lobby step shows what the error view has
    // collected.
    c.Single<BundleErrorViewAgregator>().As<IBundleErrorView, LobbyStep>();
    c.Single<ShowSaveFindsNoRoom>().As<LobbyStep>();
});

/// Here the player has just asked for content.
static constexpr WindowType immediatelyShowErrorWindows[] = {
    windowType<HotelChooserWindow>,        windowType<LocSwitchWindow>,         windowType<AchievementsWindow>,
    windowType<HotelMapsWindow>,     windowType<BundleAchievementsPopup>, windowType<BundleBonusesPopup>,
    windowType<BundleLocSwitchPopup>};

/// Errors that the player is told in the same words are one kind.
static BundleErrorType KindOf(const DownloadBundlesListenerRef& listener) {
    BundleErrorType type = listener->ErrorInfo().ErrorType;
    return type == BundleErrorType::NetworkError || type == BundleErrorType::NotEnoughDiskSpace ? type : BundleErrorType::FileContentError;
}

bool BundleErrorViewAgregator::IsPlayerOnStartMenu() const {
    Ref<Node> scene = scenes.Current();
    return scene && (scene->name == "EntryPoint" || scene->name == "RestartScene");
}

bool BundleErrorViewAgregator::IsImmediateErrorDisplayContextActive() const {
    return IsPlayerOnStartMenu() ||
           std::ranges::any_of(immediatelyShowErrorWindows, [this](WindowType each) { return windows.IsWindowOpened(each); });
}

void BundleErrorViewAgregator::OnEndLoadingBundle(DownloadBundlesListenerRef listener) {
    // The last attempt counts, whoever made the others.
    std::erase_if(delayLoadingErrors, [&](const DownloadBundlesListenerRef& earlier) { return earlier->Key == listener->Key; });
    // The erase above has run for a success too, so a bundle that came at last is no longer
    // reported.
    if (!listener->ErrorInfo().IsError()) return;
    delayLoadingErrors.push_back(listener);
    // One task for each kind; a kind met for the first time gets an empty one, which has to count
    // as done. While a network window is open, another network failure just joins the list, and
    // the running loop picks it up. A full disk has a task of its own and doesn't wait for it.
    Task<>& shown = shownAtOnce[KindOf(listener)];
    if (IsImmediateErrorDisplayContextActive() && shown.IsDone()) shown = ShowErrorsAtOnce(KindOf(listener));
}

/// It may have come another way since, or be on its way again.
bool BundleErrorViewAgregator::IsStillMissing(const DownloadBundlesListenerRef& failed) const {
    return failed->ErrorInfo().IsError() && bundles->GetDownloadSize(failed->Key) != 0;
}

BundleErrorViewAgregator::Listeners BundleErrorViewAgregator::TakeFailed(BundleErrorType kind) {
    Listeners failed;
    // Everything of this kind leaves the list, but only what is still missing is returned. If A
    // and B failed and B has come since, the result is A and both are gone. An empty result means
    // that no window is needed.
    std::erase_if(delayLoadingErrors, [&](const DownloadBundlesListenerRef& each) {
        if (KindOf(each) != kind) return false;
        if (IsStillMissing(each)) failed.push_back(each);
        return true;
    });
    return failed;
}

/// What fails while the window is open comes in the next one.
Task<> BundleErrorViewAgregator::ShowErrorsAtOnce(BundleErrorType kind) {
    // Asked again after each window: once the player has left such a place, the rest stays listed
    // for the lobby.
    while (IsImmediateErrorDisplayContextActive()) {
        Listeners failed = TakeFailed(kind);
        if (failed.empty()) co_return;
        co_await ShowErrorWindow(kind, std::move(failed));
    }
}

bool BundleErrorViewAgregator::IsWanted() const {
    auto isMissing = [this](const DownloadBundlesListenerRef& failed) { return IsStillMissing(failed); };
    // Entries that have come since don't make the step wanted; they stay listed until their kind
    // is taken.
    return std::ranges::any_of(delayLoadingErrors, isMissing) && !IsImmediateErrorDisplayContextActive();
}

Task<> BundleErrorViewAgregator::Show() {
    // The kind is that of the first entry, so each pass removes at least that one. What fails
    // again while a window is open goes to the end of the list and is shown by a later pass.
    while (!delayLoadingErrors.empty()) {
        BundleErrorType kind = KindOf(delayLoadingErrors[0]);
        if (Listeners failed = TakeFailed(kind); !failed.empty()) co_await ShowErrorWindow(kind, std::move(failed));
    }
}

Task<> BundleErrorViewAgregator::ShowErrorWindow(BundleErrorType kind, Listeners failed) {
    switch (kind) {
        case BundleErrorType::NetworkError: return windows.ShowWindowCoroutine<BundleNetworkErrorWindow>("", std::move(failed));
        case BundleErrorType::NotEnoughDiskSpace: return windows.ShowWindowCoroutine<BundleDiskSpaceErrorWindow>("", std::move(failed));
        default: return windows.ShowWindowCoroutine<LoadBundleFailedWindow>("", std::move(failed));
    }
}

void BundleErrorViewAgregator::ReloadFailedBundles(Listeners failed) {
    // The new results come in through OnEndLoadingBundle again, where a second failure is listed
    // like a first one.
    for (const DownloadBundlesListenerRef& listener : failed) listener->StartLoadBundle();
}

/// Where a hotel must be shown, one that is here takes the place of the missing one.
Task<> BundleErrorViewAgregator::CancelFailedBundles(Listeners failed) {
    LocationInfoRef available;
    // Settled before the cancels, because CancelReload calls listeners that might change the scene
    // or the open windows.
    if (IsPlayerOnStartMenu() || windows.IsWindowOpened<LocSwitchWindow>()) available = hotels->FindAvailableHotel();
    for (const DownloadBundlesListenerRef& listener : failed) listener->CancelReload();
    // Needs at least one entry in `failed`; the window sees to that by not calling with an empty
    // list.
    if (available) co_await hotelScenes->LoadHotelSceneInsteadOf(failed[0]->Key, available->Name);
}

}
