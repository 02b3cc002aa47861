#pragma once
#include "engine/object/Component.h"
#include "engine/task/Task.h"

namespace velmora {

class AgeGateProvider;
class ApplicationDisabler;
class Button;
class Pointer;
class Text;

/// Stands before the game as long as the player may not enter at his age, and says what helps. Like the agreement it is a view of the
/// first scene.
class AgeGateWindow : public Component {
public:
    void Describe(Fields& f) override;
    /// Ends when he may enter.
    Task<> Show();

protected:
    void OnEnable() override;

private:
    void ShowView();
    void Retry();
    void Quit();

    Ref<Text> message;
    Ref<Button> retryButton;
    AgeGateProvider& ageGate = Inject();
    ApplicationDisabler& application = Inject();
    Pointer& pointer = Inject();
};

}
