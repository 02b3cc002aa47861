/*
 * Three windows share one behaviour and differ in their class and in what Detail returns. Setup
 * takes the failed downloads and picks the text and the buttons by them. A click gives the list to
 * BundleErrorViewAgregator, as a reload or a cancel, and hides the window. The list is handed over
 * once at the most.
 */
#include "ui/bundles/BundleErrorWindows.h"
#include "core/device/DeviceInfo.h"
#include "engine/record/Fields.h"
#include "engine/ui/Button.h"
#include "engine/ui/Text.h"
#include "ui/windows/WindowClass.h"

namespace velmora {

static const WindowClass<LoadBundleFailedWindow> failed;
static const WindowClass<BundleNetworkErrorWindow> network;
static const WindowClass<BundleDiskSpaceErrorWindow> diskSpace;

void LoadBundleFailedWindow::Describe(Fields& f) {
    WindowController::Describe(f);
    f(FIELDS(infoTerm, plainTerm, infoText, reloadButton, tryLaterButton, closeButton));
}

void LoadBundleFailedWindow::Setup(Listeners failed) {
    failedListeners = std::move(failed);
    std::string detail = Detail();
    if (detail.empty()) infoText->SetTerm(plainTerm);
    else infoText->SetTerm(infoTerm, {{"0", detail}});
    // With a list the player may reload or put it off; without one he can just close.
    reloadButton->SetActive(!failedListeners.empty());
    tryLaterButton->SetActive(!failedListeners.empty());
    closeButton->SetActive(failedListeners.empty());
}

/// The hotels; other content has no name for the player.
std::string LoadBundleFailedWindow::Detail() const {
    std::string names;
    for (const DownloadBundlesListenerRef& listener : failedListeners) {
        std::string term = Format("Hotels/{0}/Name", listener->Key);
        // A key without a name is skipped. If none has one, the result is empty and Setup takes
        // plainTerm.
        if (texts.Has(term)) names += (names.empty() ? "" : ", ") + texts.Get(term);
    }
    return names;
}

std::string BundleDiskSpaceErrorWindow::Detail() const {
    if (failedListeners.empty()) return "";
    int required = 0;
    for (const DownloadBundlesListenerRef& listener : failedListeners) required += listener->ErrorInfo().RequiredDiscSpace;
    int missing = required - FreeDiskMegabytes();
    // If 300 and 200 are needed and 420 are free, 80 are missing. If 600 have become free since,
    // the difference is negative and the full 500 is named. The text never says less than 1.
    return std::to_string(std::max(1, missing > 0 ? missing : required));
}

void LoadBundleFailedWindow::OnEnable() {
    Listen<&LoadBundleFailedWindow::OnClickTryAgain>(reloadButton->OnClick);
    Listen<&LoadBundleFailedWindow::OnClickCancel>(tryLaterButton->OnClick);
    Listen<&LoadBundleFailedWindow::OnClickCancel>(closeButton->OnClick);
}

std::function<void()> LoadBundleFailedWindow::CreateCommand() {
    // Leaving by this command counts as a cancel, so the listeners still hear of it.
    return [this] { OnClickCancel(); };
}

void LoadBundleFailedWindow::OnClickTryAgain() {
    // The list is emptied before the call, so a second click while the window hides has nothing
    // left to start.
    errors.ReloadFailedBundles(std::exchange(failedListeners, {}));
    Hide();
}

void LoadBundleFailedWindow::OnClickCancel() {
    if (Listeners given = std::exchange(failedListeners, {}); !given.empty()) errors.CancelFailedBundles(std::move(given));
    Hide();
}

}
