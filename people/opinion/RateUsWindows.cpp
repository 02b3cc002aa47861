/*
 * Shows the windows in which a player gives his opinion, and the button that opens them. The plain
 * question ends with yes or no; the guest book leads a happy player to the store and an unhappy
 * one to the letter. Answers are reported to the statistics, and the cooldown that follows depends
 * on how he ends the exchange. Leaving the letter unsent leads back to the guest book, so the rest
 * begins from there instead.
 */
#include "people/opinion/RateUsWindows.h"
#include "engine/record/Fields.h"
#include "engine/ui/ComponentTypes.h"
#include "engine/ui/InputField.h"
#include "engine/ui/Text.h"
#include "people/names/NameHandlerHelper.h"
#include "people/opinion/RateUsConnectionController.h"
#include "people/profile/ProfileController.h"
#include "ui/widgets/ToastNotifications.h"
#include "ui/windows/WindowClass.h"
#include "ui/windows/WindowManager.h"

namespace velmora {

static const WindowClass<RateUsSimpleWindow> question;
static const WindowClass<RateUsWithChoosingRateWindow> guestBook;
static const WindowClass<RateUsSupportChatWindow> letter;
template struct Components<OpenRateUsButton>;

// Values for closed_by: the first when his answer leads on to something else, the second when he
// refuses or leaves.
static constexpr std::string_view byItself = "auto", byPlayer = "user";

void RateUsWindowBase::Close(std::string_view closedBy) {
    Hide(HideWindowArgs({{"closed_by", std::string(closedBy)}, {"sub_source", rateUsAnalyticsController.TriggerIdForShow()}}));
}

// The plain question

void RateUsSimpleWindow::Describe(Fields& f) {
    WindowController::Describe(f);
    f(FIELDS(yesButton, noButton));
}

void RateUsSimpleWindow::OnEnable() {
    Listen<&RateUsSimpleWindow::Agree>(yesButton->OnClick);
    Listen<&RateUsSimpleWindow::Refuse>(noButton->OnClick);
    rateUsAnalyticsController.RateUsShown();
}

void RateUsSimpleWindow::Agree() {
    rateUsAnalyticsController.RateUsConfirmed();
    Close(byItself);
    rateUsController.GoToStoreForFeedback();
}

void RateUsSimpleWindow::Refuse() {
    rateUsAnalyticsController.RateUsRejected();
    cooldownRateUsController.ApplyCooldown(CooldownRateUsController::RepliedLaterCooldownId);
    Close(byPlayer);
}

// The guest book

void RateUsWithChoosingRateWindow::Describe(Fields& f) {
    WindowController::Describe(f);
    f(FIELDS(goodRateButton, badlyRateButton, closeButton));
}

void RateUsWithChoosingRateWindow::OnEnable() {
    Listen<&RateUsWithChoosingRateWindow::RateGood>(goodRateButton->OnClick);
    Listen<&RateUsWithChoosingRateWindow::RateBadly>(badlyRateButton->OnClick);
    Listen<&RateUsWithChoosingRateWindow::Leave>(closeButton->OnClick);
    rateUsAnalyticsController.RateUsShown();
}

void RateUsWithChoosingRateWindow::RateGood() {
    rateUsAnalyticsController.RateUsConfirmed();
    rateUsController.GoToStoreForFeedback();
    Close(byItself);
}

void RateUsWithChoosingRateWindow::RateBadly() {
    rateUsAnalyticsController.RateUsRejected();
    Close(byItself);
    // No cooldown starts here: sending the letter starts one, and so does leaving the guest book
    // that an unsent letter brings back.
    windows.ShowWindow<RateUsSupportChatWindow>();
}

void RateUsWithChoosingRateWindow::Leave() {
    cooldownRateUsController.ApplyCooldown(CooldownRateUsController::CloseRateUsWindowCooldownId);
    Close(byPlayer);
}

// The letter

void RateUsSupportChatWindow::Describe(Fields& f) {
    WindowController::Describe(f);
    f(FIELDS(paper, playerFeedbackContainer, mailInvalidIndicator, playerNameText, symbolCounterText, feedbackInputField, mailInputField,
             sendButton, closeButton));
}

void RateUsSupportChatWindow::Setup() {
    // Puts back what SendFeedback and CheckMail have changed, so a window used again begins with
    // an empty letter that can be sent.
    isFeedbackSending = false;
    paper->SetActive(true);
    playerFeedbackContainer->SetActive(false);
    mailInvalidIndicator->SetActive(false);
    playerNameText->SetText(profileController.UserName());
    feedbackInputField->SetText("");
    mailInputField->SetText("");
    Count();
}

void RateUsSupportChatWindow::OnEnable() {
    Listen<&RateUsSupportChatWindow::Count>(feedbackInputField->OnChange);
    // Checked when the input ends, not at each change, so a half typed address isn't marked.
    Listen<&RateUsSupportChatWindow::CheckMail>(mailInputField->OnEnd);
    Listen<&RateUsSupportChatWindow::CheckMail>(mailInputField->OnDone);
    Listen<&RateUsSupportChatWindow::SendFeedback>(sendButton->OnClick);
    Listen<&RateUsSupportChatWindow::Leave>(closeButton->OnClick);
    feedbackInputField->Focus();
}

void RateUsSupportChatWindow::Count() {
    symbolCounterText->SetText(Format("{0}/{1}", feedbackInputField->Count(), feedbackInputField->Most()));
}

static bool IsMailAddress(std::string_view text) {
    const std::size_t at = text.find('@');
    // Without an @, at + 1 would wrap round to 0 and the whole text would pass for a host, so this
    // has to be refused first.
    if (at == 0 || at == text.npos || text.find_first_of(" \t") != text.npos) return false;
    const std::string_view host = text.substr(at + 1);
    if (host.size() < 3 || host.find('@') != host.npos) return false;
    // Needs a dot that is neither first nor last: "b.c" leaves "." and passes, "com." leaves "om"
    // and fails. The test for 3 characters above keeps size() - 2 from wrapping.
    return host.substr(1, host.size() - 2).find('.') != host.npos;
}

/// It only tells him: a wrong one takes nothing from his letter.
void RateUsSupportChatWindow::CheckMail() {
    const std::string& mail = mailInputField->GetText();
    mailInvalidIndicator->SetActive(!mail.empty() && !IsMailAddress(mail));
}

void RateUsSupportChatWindow::SendFeedback() {
    // Stays set until Setup, so a second tap sends no second letter.
    if (isFeedbackSending) return;
    const std::string& feedback = feedbackInputField->GetText();
    if (NameHandlerHelper::IsBlank(feedback)) return toasts.Invoke("Windows/RateUsSupportChatWindow/Empty", {}, 2);
    isFeedbackSending = true;
    // The window doesn't wait for the server: the connection keeps a letter that can't go yet. The
    // address goes along as typed, even if it was marked.
    rateUsConnectionController.CreateRateUsReport(feedback, mailInputField->GetText());
    rateUsAnalyticsController.RateUsFeedbackSent();
    cooldownRateUsController.ApplyCooldown(CooldownRateUsController::SendFeedbackCooldownId);
    paper->SetActive(false);
    playerFeedbackContainer->SetActive(true);
    Tween::Punch(playerFeedbackContainer, 0.08f, 0.6f).Play();
}

/// A tap beside it puts the keyboard away, not what he has written.
void RateUsSupportChatWindow::BackgroundClicked() {
    if (isFeedbackSending || NameHandlerHelper::IsBlank(feedbackInputField->GetText())) Leave();
}

/// Who has written nothing may still choose the other mark.
void RateUsSupportChatWindow::Leave() {
    if (!CanHide()) return;
    Close(byPlayer);
    // Reports the question as shown once more, under the same trigger id, since this way raises no
    // PreShowRateUsEvent.
    if (!isFeedbackSending) windows.ShowWindow<RateUsWithChoosingRateWindow>();
}

// The button

void OpenRateUsButton::Describe(Fields& f) { f(FIELDS(rateUsButton)); }

void OpenRateUsButton::OnEnable() {
    Listen<&OpenRateUsButton::Open>(rateUsButton->OnClick);
    Listen<&OpenRateUsButton::Refresh>(rateUsController.InitializeCompletedEvent);
    // The event isn't repeated for a button enabled after it, so the state is read at once. Before
    // the event the type may still be None, and the button stays hidden.
    Refresh();
}

void OpenRateUsButton::Refresh() { rateUsButton->SetActive(rateUsController.CurrentRateUsType() != RateUsType::None); }

}
