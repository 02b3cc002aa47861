/*
 * Ask opens the window, waits until it has closed and returns what was chosen. Setup fills the
 * view and keeps the Answer that Ask has made, and a button writes into it through Give, which
 * also hides the window. A window closed in another way leaves that Answer at None.
 */
#include "ui/windows/ConfirmationWindow.h"
#include "engine/record/Fields.h"
#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "ui/people/NameText.h"
#include "ui/windows/WindowClass.h"
#include "ui/windows/WindowManager.h"

namespace velmora {

static const WindowClass<ConfirmationWindow> confirmation;

void ConfirmationWindow::Describe(Fields& f) {
    WindowController::Describe(f);
    f(FIELDS(image, photo, photoFrame, headerText, infoText, firstButton, firstButtonText, secondButton, secondButtonText));
}

Task<ConfirmationWindow::Answer> ConfirmationWindow::Ask(WindowManager& windows, ConfirmationWindowParameters asked) {
    // Owned by the waiting task and the window together, so neither depends on how long the other
    // lives.
    const auto given = std::make_shared<Answer>(Answer::None);
    co_await windows.ShowWindowCoroutine<ConfirmationWindow>("UnionConfirmationWindow", std::move(asked), given);
    co_return *given;
}

void ConfirmationWindow::Setup(ConfirmationWindowParameters asked, std::shared_ptr<Answer> given) {
    parameters = std::move(asked);
    answer = std::move(given);
    image->SetActive(!parameters.Sprite.empty());
    image->SetSprite(parameters.Sprite);
    photoFrame->SetActive(!parameters.Photo.empty());
    photo->SetSprite(parameters.Photo);
    headerText->SetActive(!parameters.Header.empty());
    headerText->ShowName(parameters.Header);
    infoText->SetActive(!parameters.Info.empty());
    infoText->SetTerm(parameters.Info, parameters.InfoParameters);
    firstButton->SetActive(!parameters.FirstButton.empty());
    firstButtonText->SetTerm(parameters.FirstButton);
    secondButton->SetActive(!parameters.SecondButton.empty());
    secondButtonText->SetTerm(parameters.SecondButton);
}

void ConfirmationWindow::OnEnable() {
    Listen<&ConfirmationWindow::OnFirstButton>(firstButton->OnClick);
    Listen<&ConfirmationWindow::OnSecondButton>(secondButton->OnClick);
    // Setup must have run by now, as the condition comes from its parameters. A question without
    // one is not watched.
    if (parameters.IsStillAsked) Run(HideWhenSettled());
}

// The condition is checked before the first wait, so a question that is already settled doesn't
// stay for 0.3 seconds.
Task<> ConfirmationWindow::HideWhenSettled() {
    while (parameters.IsStillAsked()) co_await RealSeconds(0.3);
    Hide();
}

/// The first answer counts.
void ConfirmationWindow::Give(Answer decided) {
    // If First has been given, a later tap on the second button ends here and Ask still returns
    // First.
    if (*answer != Answer::None) return;
    *answer = decided;
    Hide();
}

}
