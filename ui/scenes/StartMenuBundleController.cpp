/*
 * Carries the start menu from waiting for saved progress to opening the current hotel.
 * WaitForProgress holds back the location, window and focus events until progress is there,
 * because each can lead to InitView, which reads it at once. InitView picks a download listener
 * for the hotel's key, and Refresh, OfferDownload and OnClick take their state from that listener.
 * A click therefore does nothing until the first InitView has set it.
 */
#include "ui/scenes/StartMenuBundleController.h"
#include "content/bundles/BundlesController.h"
#include "core/events/ProgressEvents.h"
#include "core/events/StateEvents.h"
#include "engine/AtEnd.h"
#include "engine/Log.h"
#include "engine/record/Fields.h"
#include "engine/ui/Button.h"
#include "engine/ui/ComponentTypes.h"
#include "engine/ui/Image.h"
#include "state/GameState.h"
#include "state/configs/IConfigProvider.h"
#include "state/progress/HotelLocationInfosFacade.h"
#include "state/progress/ProgressControllerFacade.h"
#include "ui/scenes/BundleHotelChooserPopup.h"
#include "ui/scenes/BundleSceneManager.h"
#include "ui/windows/WindowManager.h"

namespace velmora {

class LoadBundleFailedWindow;
class SuccessSyncWindow;

template struct Components<StartMenuBundleController>;

void StartMenuBundleController::Describe(Fields& f) { f(FIELDS(defaultButtonPanel, playButon, loadingProgressPanel, progressBar)); }

void StartMenuBundleController::OnCreate() { Listen<&StartMenuBundleController::OnClick>(playButon->OnClick); }

void StartMenuBundleController::OnStart() { WaitForProgress(); }

Task<> StartMenuBundleController::WaitForProgress() {
    // A missing node ends the wait too, since the menu may be gone before loading is done.
    // ControllersPostLoaded lets it end without progress, which leads to the error below instead
    // of an endless wait.
    co_await Until([this] { return !node || (configs.AllConfigsReady() && (progress->IsReady() || state->ControllersPostLoaded())); });
    if (!node) co_return;
    if (!progress->IsReady()) {
        Log::Error("There is no hotel to play in");
        windows.ShowWindow(windowType<LoadBundleFailedWindow>, "StartMenu");
        co_return;
    }
    Listen<ProgressLocationUpdated, &StartMenuBundleController::InitView>();
    Listen<&StartMenuBundleController::OnWindowHidden>();
    Listen<&StartMenuBundleController::OnAppFocus>();
    InitView();
}

/// The game that was taken from the cloud may stand in another hotel.
void StartMenuBundleController::OnWindowHidden(const Window_Hide& event) {
    if (event.Window && event.Window->Is<SuccessSyncWindow>()) InitView();
}

/// Meanwhile content may have been thrown away to make room.
void StartMenuBundleController::OnAppFocus(const State_AppFocus& event) {
    if (event.Focus) InitView();
}

void StartMenuBundleController::InitView() {
    if (!IsActive()) return;   // the menu is being left
    LocationInfoRef location = progress->CurrentProgress().CurrentLocation();
    Log::Info("Current location: {0}", location->Name);
    std::string key = hotels->LocationInfosProvider().GetLocationName(location->Name);
    // The same key keeps its listener, so a repeated InitView does not hook the events twice. When
    // the hotel changes, the old events are dropped first, else the former hotel's download would
    // still move the bar.
    if (!listener || listener->Key != key) {
        if (listener) {
            Ignore<&StartMenuBundleController::Refresh>(listener->StartEvent);
            Ignore<&StartMenuBundleController::OnDownloadProgress>(listener->ProgressEvent);
            Ignore<&StartMenuBundleController::Refresh>(listener->CompleteEvent);
        }
        listener = bundles.CreateBundlesListener(key, {BundleAnalyticsType::Actual});
        Listen<&StartMenuBundleController::Refresh>(listener->StartEvent);
        Listen<&StartMenuBundleController::OnDownloadProgress>(listener->ProgressEvent);
        Listen<&StartMenuBundleController::Refresh>(listener->CompleteEvent);
    }
    Refresh();
    // Comes after listener is set, so that whoever hears it finds IsReady true.
    OnReady();
    OfferDownload();
}

/// Once for each hotel; the play button fetches it too.
void StartMenuBundleController::OfferDownload() {
    // The exchange stands last so that offered changes only when there is something to fetch and
    // no download has begun. It returns the former key: the first call for a hotel goes on, the
    // next for the same hotel stops here.
    if (listener->DownloadSize <= 0 || listener->IsDownloadStarted() || std::exchange(offered, listener->Key) == listener->Key) return;
    windows.ShowWindow<BundleStartMenuPopup>("StartMenu", listener, true);
}

void StartMenuBundleController::OnDownloadProgress(float progress) { progressBar->SetFill(progress); }

void StartMenuBundleController::Refresh() {
    // Before the start and after completion the play button shows; only the time between belongs
    // to the bar.
    const bool isDownloading = listener->IsDownloadStarted() && !listener->IsDownloadCompleted();
    loadingProgressPanel->SetActive(isDownloading);
    defaultButtonPanel->SetActive(!isDownloading);
}

void StartMenuBundleController::OnClick() {
    if (!listener || isOpening) return;
    if (listener->IsAlreadyDownloaded()) OpenHotel();
    else listener->StartLoadBundle();
}

Task<> StartMenuBundleController::OpenHotel() {
    isOpening = true;
    // Clears the flag however the coroutine ends, even by an exception, so that OnClick does not
    // stay blocked.
    AtEnd ended([this] { isOpening = false; });
    co_await bundleScenes.LoadCurrentHotel();
}

}
