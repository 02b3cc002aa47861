#pragma once
#include "core/utils/ObjectPool.h"
#include "engine/ui/PointerTarget.h"
#include <deque>
#include <functional>

namespace velmora {

class Animator;
class PauseController;
class Text;

ENUM(BarkHideAction, None, TapScreen, TapBark);   // by time or by code alone; by a tap anywhere, one after the other; by one on it
ENUM(BarkSkinType, Default, CriticalRecommendation);

/// What somebody says: a term of the player's language.
struct BarkLine {
    std::string term;
    bool pause = false;   // the game's time stands while he speaks
    BarkHideAction hideAction = BarkHideAction::None;
    bool allowOffscreen = false;
    float seconds = 0;   // until it hides by itself, in real time; 0: never
    std::function<void()> onHideClick;
    BarkSkinType skin = BarkSkinType::Default;
};

/// A small cloud of words above somebody. It stays on the screen.
class BarkBubble : public Component, public PointerTarget {
public:
    void Describe(Fields& f) override;

    void Play(const Ref<Node>& point, BarkLine said);
    void Hide();
    void Click() override;

protected:
    void OnEnable() override;
    void OnDisable() override;

private:
    void OnUpdate() override;
    void OnLateUpdate() override;

    Ref<Text> text;
    Ref<Node> speechFrame, tapToContinue;
    BarkLine line;
    double hidesAt = -1;
    PauseController& pause = Inject();
};

/// Shows what people say in the hotel.
class BarkController : public Component {
public:
    void Describe(Fields& f) override;

    Ref<BarkBubble> Play(const Ref<Node>& point, BarkLine line);
    /// Of those that wait for a tap anywhere.
    void HideOldest();

protected:
    void OnEnable() override;

private:
    void ShowQueue();

    Ref<ObjectPool> pool, barkPoolCriticalRecommendation;
    Ref<Node> bubblesLayer, blocker;   // which catches taps anywhere
    std::deque<Ref<BarkBubble>> tapQueue;
};

}
