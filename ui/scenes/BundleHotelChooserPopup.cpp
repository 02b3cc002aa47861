/*
 * Asks whether a hotel's content should be fetched, naming the hotel and the size. Setup has to
 * come before a tap on the load button, since it hands over the listener that the answer starts.
 * Both answers close the window, and it doesn't follow the download itself.
 */
#include "ui/scenes/BundleHotelChooserPopup.h"
#include "core/events/StateEvents.h"
#include "engine/record/Fields.h"
#include "engine/ui/Button.h"
#include "engine/ui/Text.h"
#include "ui/windows/WindowClass.h"

namespace velmora {

static const WindowClass<BundleHotelChooserPopup> question;
static const WindowClass<BundleStartMenuPopup> startMenu;

int MegabytesOf(const DownloadBundlesListener& download) {
    constexpr std::int64_t megabyte = 1 << 20;
    // Rounds up: 200000 bytes read as 1, 1048577 as 2, and nothing to fetch as 0. A negative size
    // counts as 0.
    return int((std::max<std::int64_t>(0, download.DownloadSize) + megabyte - 1) / megabyte);
}

void BundleHotelChooserPopup::Describe(Fields& f) {
    WindowController::Describe(f);
    f(FIELDS(LoadButton, CancelButton, InfoText));
}

void BundleHotelChooserPopup::Setup(DownloadBundlesListenerRef download, bool mayCancel) {
    loadBundleListener = std::move(download);
    canCancel = mayCancel;
    CancelButton->SetActive(canCancel);
    Texts& texts = Inject();
    InfoText->SetTerm("Bundles/WindowBackgroundDownload/Body", {{"0", texts.Get("Hotels/" + loadBundleListener->Key + "/Name")},
                                                                {"1", Format("{0}", MegabytesOf(*loadBundleListener))}});
}

void BundleHotelChooserPopup::OnEnable() {
    Listen<&BundleHotelChooserPopup::Load>(LoadButton->OnClick);
    Listen<&BundleHotelChooserPopup::Cancel>(CancelButton->OnClick);
    Listen<&BundleHotelChooserPopup::OnFocus>();
}

void BundleHotelChooserPopup::Load() {
    // The content may have come by another way while the question stood open; then there is
    // nothing to start.
    if (!loadBundleListener->IsAlreadyDownloaded()) loadBundleListener->StartLoadBundle();
    Hide();
}

/// Whoever comes back to the game may have changed his mind.
void BundleHotelChooserPopup::OnFocus(const State_AppFocus& event) {
    // Only gaining focus counts, not losing it. A question that can't be cancelled stays open.
    if (event.Focus && canCancel) Hide();
}

}
