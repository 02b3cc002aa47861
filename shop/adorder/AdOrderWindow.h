#pragma once
#include "core/SceneSingleton.h"
#include "engine/ui/Button.h"
#include "level/comments/CharacterCommentsController.h"
#include "ui/windows/WindowController.h"

namespace velmora {

class AdButton;
class AdsOrderController;
class Image;
class WindowManager;

/// Reels with all that can be won spin until an ad has been watched.
class AdOrderWindow : public WindowController {
public:
    void Describe(Fields& f) override;
    void Setup();

protected:
    void OnEnable() override;
    void OnDisable() override;

private:
    void ShowAd();
    void OnRewarded() { ForceHide(); }
    void AnimationSlots();
    void Turn(Node& reel, float way) const;   // by so many pictures

    Ref<AdButton> showAdButton;
    Ref<Image> slotItemPrototype;
    std::vector<Ref<Node>> slots;
    std::vector<std::string> pictures;
    std::vector<Tween> sequences;
    AdsOrderController& order = Inject();
};

/// Riruzo would like to see a film: while the bubble shows above him a tap on him opens the window, and he says nothing else.
class AdsOrderView : public Button {
public:
    void Describe(Fields& f) override;
    bool IsShown() const { return bubble->IsActiveSelf(); }
    void Show();
    void Hide();
    void Win();

protected:
    void OnCreate() override;

private:
    void OpenWindow();

    Ref<Node> bubble, character;
    std::optional<CharacterSilence> silence;
    WindowManager& windows = Inject();
};

}
