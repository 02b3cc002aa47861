/*
 * Shows the two hotels of a conflict side by side and lets the player choose one. A choice does
 * not act at once: it opens a second window, which wants a code typed in and only then calls the
 * DownloadController and closes the first. Two more windows tell how it went, the one for failures
 * with a text that its caller picks.
 */
#include "platform/cloud/ConflictWindows.h"
#include "engine/Random.h"
#include "engine/asset/Texts.h"
#include "engine/record/Fields.h"
#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "engine/ui/InputField.h"
#include "engine/ui/Text.h"
#include "platform/cloud/DownloadController.h"
#include "ui/items/ActualCoinIconProvider.h"
#include "ui/windows/WindowClass.h"
#include "ui/windows/WindowManager.h"

namespace velmora {

static const WindowClass<ConflictWindow> conflict;
static const WindowClass<ConfirmConflictWindow> confirm;
static const WindowClass<SuccessSyncWindow> success;
static const WindowClass<ProgressSyncFailedWindow> failure;

void SaveInfoView::Describe(Fields& f) {
    f(FIELDS(applyButton, sourceText, timeLabel, locName, lastHotelLevelCompletedCount, openHotelsCount, lastRegionCoinsCount,
             crystalsCount, hotelPreviewImage, regionCoinsIcon, localIcon, serverIcon));
}

void SaveInfoView::UpdateInfo(const SaveInfo& info, bool isServer) {
    const std::string hotel = info.LastLocationName.empty() ? "OldNewYork" : info.LastLocationName;   // a new player's
    localIcon->SetActive(!isServer);
    serverIcon->SetActive(isServer);
    sourceText->SetTerm(isServer ? "Windows/Conflict/OnServer" : "Windows/Conflict/OnDevice");
    const DateTime time = DateTime::FromUnixSeconds(info.Time).ToLocal();
    timeLabel->SetTerm(isServer ? "Windows/Conflict/TimeLabelServer" : "Windows/Conflict/TimeLabelLocal",
                       {{"TIME", time.ToText(texts.Get("Windows/Conflict/Time"))}});
    // Has to follow SetTerm, whose text it replaces.
    if (info.IsNew()) timeLabel->SetText(" ");   // nobody has played there
    locName->SetTerm("Hotels/" + hotel + "/Name");
    hotelPreviewImage->SetSprite("pictures/hotels/" + hotel);
    regionCoinsIcon->SetSprite(coins.GetCoinSprite(CoinSpriteResource::ObjectiveIconCoin, info.LastRegion));
    // Shows the level after the last one completed: 8 completed gives "9", and a new hotel "1".
    lastHotelLevelCompletedCount->SetText(std::to_string(info.LastHotelLevelCompletedCount + 1));
    // At least one, to match the first hotel that is shown when the save names none.
    openHotelsCount->SetText(std::to_string(std::max(info.OpenHotelsCount, 1)));
    lastRegionCoinsCount->SetText(std::to_string(info.LastRegionCoinsCount));
    crystalsCount->SetText(std::to_string(info.CrystalsCount));
}

void ConflictWindow::Describe(Fields& f) {
    WindowController::Describe(f);
    f(FIELDS(localView, serverView, text));
}

void ConflictWindow::Setup(SaveInfo ours, SaveInfo theirs) {
    localView->UpdateInfo(ours, false);
    serverView->UpdateInfo(theirs, true);
    // With nothing on this device yet, the text speaks of a hotel that is waiting rather than of
    // two to choose from.
    text->SetTerm(ours.IsNew() ? "Windows/Conflict/Waiting" : "Windows/Conflict/Text");
}

void ConflictWindow::OnEnable() {
    Listen<&ConflictWindow::ResolveOurs>(localView->applyButton->OnClick);
    Listen<&ConflictWindow::ResolveTheirs>(serverView->applyButton->OnClick);
}

// The text names the hotel that will be lost, so it is the opposite of the one chosen: keeping
// ours gives up the server's.
void ConflictWindow::ResolveOurs() { Confirm(&DownloadController::ResolveConflictOurs, "Windows/ConfirmConflict/OnServer"); }
void ConflictWindow::ResolveTheirs() { Confirm(&DownloadController::ResolveConflictTheirs, "Windows/ConfirmConflict/OnDevice"); }

void ConflictWindow::Confirm(void (DownloadController::*resolve)(), std::string lost) {
    // This window may be gone by the time the code is typed, so the callback holds a Ref and does
    // nothing when that is empty.
    std::function<void()> act = [self = Ref(this), resolve] {
        if (!self) return;
        (self->cloud.*resolve)();
        self->ForceHide();
    };
    windows.ShowWindow<ConfirmConflictWindow>("cloud", act, lost);
}

void ConfirmConflictWindow::Describe(Fields& f) {
    WindowController::Describe(f);
    f(FIELDS(input, confirmBtn, text));
}

void ConfirmConflictWindow::Setup(std::function<void()> act, std::string lost) {
    callback = std::move(act);
    // Starting at 10000 means there is no leading zero.
    code = std::to_string(Random::Shared().Int(10000, 100000));
    text->SetTerm("Windows/ConfirmConflict/Body", {{"CODE", code}, {"HOTEL", texts.Get(lost)}});
    input->SetText("");
    // Locks the button from the start, whether or not setting the text reports a change.
    CheckCode();
}

void ConfirmConflictWindow::OnEnable() {
    Listen<&ConfirmConflictWindow::CheckCode>(input->OnChange);
    Listen<&ConfirmConflictWindow::OnConfirm>(input->OnDone);
    Listen<&ConfirmConflictWindow::OnConfirm>(confirmBtn->OnClick);
    input->Focus();
}

// The text must match exactly; "48213 " with a space does not open the button.
void ConfirmConflictWindow::CheckCode() { confirmBtn->SetInteractable(input->GetText() == code); }

void ConfirmConflictWindow::OnConfirm() {
    // OnDone of the input field leads here without the button, so the code is checked again.
    CheckCode();
    if (!confirmBtn->IsInteractable()) return;
    Hide();
    // The callback is emptied before it runs, so a second confirmation can't carry out the choice
    // twice.
    if (callback) std::exchange(callback, {})();
}

void ProgressSyncFailedWindow::Describe(Fields& f) {
    AgreeWindowBase::Describe(f);
    f(FIELDS(text));
}

// The reason is the key of a text, with parameters to fill in, not the text itself.
void ProgressSyncFailedWindow::Setup(std::string reason, TextParameters parameters) { text->SetTerm(reason, parameters); }

}
