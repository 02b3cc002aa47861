/*
 * Shows a hotel's content arriving and reports through a shared flag whether the player waited for
 * it. Setup must come before OnEnable, which already listens to the given download. The download's
 * events then drive the panels, the bar and the truck, until success or giving up closes the
 * window. Only success sets the flag; BundleSceneManager::Fetch reads it after the window has
 * closed.
 */
#include "ui/scenes/HotelDownloadPopup.h"
#include "engine/record/Fields.h"
#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "ui/scenes/BundleHotelChooserPopup.h"
#include "ui/windows/WindowClass.h"

namespace velmora {

static const WindowClass<BundleAchievementsPopup> achievement;
static const WindowClass<BundleBonusesPopup> bonus;
static const WindowClass<BundleLocSwitchPopup> nextHotel;

static constexpr float road = 600;   // that the truck drives until all is here

void HotelDownloadPopup::Describe(Fields& f) {
    WindowController::Describe(f);
    f(FIELDS(InfoText, LoadPanel, ProgressPanel, truck, ProgressBar, LoadButton, CancelButton));
}

void HotelDownloadPopup::Setup(DownloadBundlesListenerRef download, std::shared_ptr<bool> arrived) {
    loadBundleListener = std::move(download);
    // Shared with the waiting coroutine, so the flag lives as long as either side needs it.
    hasArrived = std::move(arrived);
    InfoText->SetTerm("Bundles/WindowBackgroundDownload/Body", {{"0", texts.Get("Hotels/" + loadBundleListener->Key + "/Name")},
                                                                {"1", Format("{0}", MegabytesOf(*loadBundleListener))}});
}

void HotelDownloadPopup::OnEnable() {
    Listen<&HotelDownloadPopup::Load>(LoadButton->OnClick);
    Listen<&HotelDownloadPopup::GiveUp>(CancelButton->OnClick);
    Listen<&HotelDownloadPopup::Refresh>(loadBundleListener->StartEvent);
    Listen<&HotelDownloadPopup::OnProgress>(loadBundleListener->ProgressEvent);
    Listen<&HotelDownloadPopup::OnComplete>(loadBundleListener->CompleteEvent);
    // Declining another try ends as the cancel button does: the window closes and the flag stays
    // as it was.
    Listen<&HotelDownloadPopup::GiveUp>(loadBundleListener->CancelReloadEvent);
    // The download may already be running when the window opens; its panel and progress then show
    // at once.
    Refresh();
}

void HotelDownloadPopup::Load() {
    // No event would come for content that is already here, so the end is called directly, with a
    // default error record.
    if (loadBundleListener->IsAlreadyDownloaded()) OnComplete({});
    else loadBundleListener->StartLoadBundle();
}

void HotelDownloadPopup::Refresh() {
    const bool isComing = loadBundleListener->IsDownloadStarted() && !loadBundleListener->IsDownloadCompleted();
    LoadPanel->SetActive(!isComing);
    ProgressPanel->SetActive(isComing);
    OnProgress(isComing ? loadBundleListener->DownloadProgress() : 0);
}

void HotelDownloadPopup::OnProgress(float progress) {
    ProgressBar->SetFill(progress);
    // Centred on 0: the truck stands at -300 at the start, at 0 halfway and at 300 when all is
    // here.
    truck->position.x = (progress - 0.5f) * road;
}

void HotelDownloadPopup::OnComplete(const BundleErrorInfo& error) {
    // Comes before the check for an error, so that a failed download brings the load panel back
    // and the window stays open for another try.
    Refresh();
    if (error.IsError()) return;
    *hasArrived = true;
    // The flag is set before this, because closing lets Fetch go on and read it.
    Hide();
}

}
