#pragma once
#include "engine/ui/Button.h"
#include "people/opinion/RateUsController.h"
#include "ui/windows/WindowController.h"

namespace velmora {

class InputField;
class ProfileController;
class RateUsConnectionController;
class Text;

/// What the windows that ask for an opinion share.
class RateUsWindowBase : public WindowController {
protected:
    void Close(std::string_view closedBy);

    RateUsController& rateUsController = Inject();
    CooldownRateUsController& cooldownRateUsController = Inject();
    RateUsAnalyticsController& rateUsAnalyticsController = Inject();
};

/// Whether he would give the game some stars.
class RateUsSimpleWindow : public RateUsWindowBase {
public:
    void Describe(Fields& f) override;

protected:
    void OnEnable() override;

private:
    void Agree();
    void Refuse();

    Ref<Button> yesButton, noButton;
};

/// The guest book of the house: he feels well here, or something could be better.
class RateUsWithChoosingRateWindow : public RateUsWindowBase {
public:
    void Describe(Fields& f) override;
    std::function<void()> CreateCommand() override {
        return [this] { Leave(); };
    }

protected:
    void OnEnable() override;

private:
    void RateGood();
    void RateBadly();
    void Leave();

    Ref<Button> goodRateButton, badlyRateButton, closeButton;
    WindowManager& windows = Inject();
};

/// A letter to the house, with an address when he wants an answer.
class RateUsSupportChatWindow : public RateUsWindowBase {
public:
    void Setup();
    void Describe(Fields& f) override;
    std::function<void()> CreateCommand() override {
        return [this] { Leave(); };
    }
    void BackgroundClicked() override;

protected:
    void OnEnable() override;

private:
    void Count();
    void CheckMail();
    void SendFeedback();
    void Leave();

    bool isFeedbackSending = false;
    Ref<Node> paper, playerFeedbackContainer, mailInvalidIndicator;   // while he writes, and when it is on its way
    Ref<Text> playerNameText, symbolCounterText;
    Ref<InputField> feedbackInputField, mailInputField;
    Ref<Button> sendButton, closeButton;
    ProfileController& profileController = Inject();
    RateUsConnectionController& rateUsConnectionController = Inject();
    ToastNotificationsModel& toasts = Inject();
    WindowManager& windows = Inject();
};

/// Whoever wants to say something needs no good moment. There is no button while nobody would listen.
class OpenRateUsButton : public Component {
public:
    void Describe(Fields& f) override;

protected:
    void OnEnable() override;

private:
    void Refresh();
    void Open() { rateUsController.ShowRateUsWindow({"RateUsButton", ""}); }

    Ref<Button> rateUsButton;
    RateUsController& rateUsController = Inject();
};

}
