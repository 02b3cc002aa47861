#pragma once
#include "ui/windows/WindowController.h"

namespace velmora {

class ApplicationDisabler;
class Texts;

/// An action needs the network, and there is none.
class NoInternetWindow : public WindowController {};

/// An advertisement could not be shown.
class AdErrorWindow : public WindowController {};

/// Something is on its way. It leaves when another window comes, and does not stay for ever.
class ConnectionWindow : public WindowController {
protected:
    void OnEnable() override;

private:
    Task<> HideInTime();
    void OnWindowAppear(const Window_Appear& event) {
        if (&*event.Window != this) Hide();
    }
};

/// There is a newer game in the store.
class NewUpdateWindow : public WindowController {
public:
    void Describe(Fields& f) override;

protected:
    void OnEnable() override;

private:
    void OnClick();

    Ref<Button> updateButton;
    Texts& texts = Inject();
};

/// Asks whether the player really wants to leave.
class QuitGameWindow : public WindowController {
public:
    void Describe(Fields& f) override;

protected:
    void OnEnable() override;

private:
    void Quit();
    void Return() { Hide(); }

    Ref<Button> quitButton, returnButton;
    ApplicationDisabler& application = Inject();
};

}
