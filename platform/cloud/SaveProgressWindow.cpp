/*
 * Lets the player name a folder for his saves and shows how the cloud is doing. Setup fills the
 * view from the chosen folder and the cloud's state. Connect and Disconnect change the choice
 * first and then tell the DownloadController, which has to look at the new one.
 */
#include "platform/cloud/SaveProgressWindow.h"
#include "engine/record/Fields.h"
#include "engine/ui/Button.h"
#include "engine/ui/InputField.h"
#include "engine/ui/RichTextHelper.h"
#include "engine/ui/Text.h"
#include "platform/cloud/DownloadController.h"
#include "platform/cloud/FolderSaveServer.h"
#include "state/configs/GeneralConfigs.h"
#include "ui/widgets/ToastNotifications.h"
#include "ui/windows/WindowClass.h"
#include "ui/windows/WindowManager.h"

namespace velmora {

static const WindowClass<SaveProgressWindow> window;

void SaveProgressWindow::Describe(Fields& f) {
    WindowController::Describe(f);
    f(FIELDS(folder, choosing, noFolder, loginRewardClaimPanel, connected, stateText, folderText, loginRewardClaimText, connectButton,
             disconnectButton));
}

void SaveProgressWindow::Setup() {
    const std::string chosen = FolderSaveServer::Chosen(preferences);
    choosing->SetActive(chosen.empty());
    connected->SetActive(!chosen.empty());
    const CloudState state = cloud.State();
    // None has no text of its own here and borrows the one for Looking.
    stateText->SetTerm(Format("Windows/SaveProgress/{0}", state == CloudState::None ? CloudState::Looking : state));
    // A damaged save shows its file in place of the folder. Markup is stripped, because a path may
    // hold characters that the text would read as tags.
    folderText->SetText(RemoveRichText(state == CloudState::Damaged ? cloud.DamagedFile() : chosen));
    folder->SetText("");
    noFolder->SetActive(false);
    loginRewardClaimPanel->SetActive(!cloud.IsLoginRewardClaimed());
    loginRewardClaimText->SetText(Format("+{0}", GeneralConfigs::RewardForLoginCryst));
}

void SaveProgressWindow::OnEnable() {
    Listen<&SaveProgressWindow::Connect>(connectButton->OnClick);
    Listen<&SaveProgressWindow::Connect>(folder->OnDone);
    Listen<&SaveProgressWindow::Disconnect>(disconnectButton->OnClick);
}

/// Where another hotel lies there already, he is asked which one he wants to keep as soon as nothing is in the way.
void SaveProgressWindow::Connect() {
    // When the folder is refused, the window stays open with the notice and the cloud hears
    // nothing.
    const bool isThere = FolderSaveServer::TryChoose(folder->GetText(), preferences);
    noFolder->SetActive(!isThere);
    if (!isThere) return;
    windows.HideAllWindows();
    toasts.Invoke("Windows/SaveProgress/Moving", {}, 2);
    cloud.OnCloudChosen();
}

void SaveProgressWindow::Disconnect() {
    FolderSaveServer::Choose("", preferences);
    cloud.OnCloudChosen();
    // Comes last, so that the view is drawn from the choice and the state after both have changed.
    Setup();
}

}
