#pragma once
#include "engine/asset/Texts.h"
#include "ui/windows/WindowController.h"

namespace velmora {

class Image;
class NameText;
class Text;

/// What is asked. What stays empty isn't shown.
struct ConfirmationWindowParameters {
    std::string Sprite, Photo;   // a sign, or a wide picture
    std::string Header;          // words as they are
    std::string Info;            // a term
    TextParameters InfoParameters;
    std::string FirstButton, SecondButton;   // terms
    std::function<bool()> IsStillAsked;      // the window closes when this is no longer so
};

/// A question with two answers, or something to be agreed to. Whoever closes the window has given none.
///
///     if (co_await ConfirmationWindow::Ask(windows, question) == ConfirmationWindow::Answer::Second) ...
class ConfirmationWindow : public WindowController {
public:
    enum class Answer { None, First, Second };
    static Task<Answer> Ask(WindowManager& windows, ConfirmationWindowParameters asked);

    void Setup(ConfirmationWindowParameters asked, std::shared_ptr<Answer> given);
    void Describe(Fields& f) override;

protected:
    void OnEnable() override;

private:
    void OnFirstButton() { Give(Answer::First); }
    void OnSecondButton() { Give(Answer::Second); }
    void Give(Answer decided);
    Task<> HideWhenSettled();

    ConfirmationWindowParameters parameters;
    std::shared_ptr<Answer> answer;
    Ref<Image> image, photo;
    Ref<Node> photoFrame;
    Ref<NameText> headerText;
    Ref<Text> infoText, firstButtonText, secondButtonText;
    Ref<Button> firstButton, secondButton;
};

}
