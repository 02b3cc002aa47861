#pragma once
#include "events/welcome/PlayerReturnController.h"
#include "ui/lobby/LobbyButton.h"
#include "ui/widgets/WidgetPreloaderBase.h"
#include "ui/windows/WindowController.h"

namespace velmora {

class ResourceFlyingController;
class SimpleRewardWidget;
class Text;
class WindowManager;

/// The house is glad to see him again. Whatever closes it gives him the present.
class PlayerReturnStartWindow : public WindowController {
public:
    void Setup();
    void Describe(Fields& f) override;
    void BackgroundClicked() override { Take(); }
    std::function<void()> CreateCommand() override {
        return [this] { Take(); };
    }

protected:
    void OnEnable() override;

private:
    void Take();

    Ref<Text> message, promise;   // and what three won levels bring
    Ref<SimpleRewardWidget> rewards;
    Ref<Button> okButton;
    PlayerReturnController& playerReturn = Inject();
    ResourceFlyingController& flying = Inject();
};

/// How many of the levels he has won that bring the greater present.
class PlayerReturnProgressWindow : public WindowController {
public:
    void Setup();
    void Describe(Fields& f) override;

protected:
    void OnEnable() override;
    void HandleWindowShown() override;

private:
    void Close() { Hide(); }

    Ref<Text> message;
    std::vector<Ref<Node>> wonLevels;   // a mark for each
    Ref<Button> okButton;
    PlayerReturnController& playerReturn = Inject();
};

/// He has won them. The present comes after it.
class PlayerReturnFinishWindow : public WindowController {
public:
    void Setup();
    void Describe(Fields& f) override;
    void BackgroundClicked() override { Hide(); }
    std::function<void()> CreateCommand() override {
        return [this] { Hide(); };
    }

protected:
    void OnEnable() override;

private:
    void Close() { Hide(); }

    Ref<Text> message;
    Ref<Button> okButton;
    PlayerReturnController& playerReturn = Inject();
};

/// Stands in the lobby until he has them.
class PlayerReturnWidget : public LobbyButton {
public:
    void Describe(Fields& f) override;

private:
    Task<> Answer() override;
    bool HasPresent() override;

    Ref<Text> wins;
    PlayerReturnController& playerReturn = Inject();
    WindowManager& windows = Inject();
};

class PlayerReturnWidgetPlace : public WidgetPreloaderBase {
    bool IsFeatureActive() const override { return !playerReturn.IsLocked() && playerReturn.InProgress(); }
    Node& CreateInstance() override;
    void OnEnable() override;

    PlayerReturnController& playerReturn = Inject();
};

}
