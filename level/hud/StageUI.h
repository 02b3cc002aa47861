#pragma once
#include "core/utils/ObjectPool.h"
#include "level/orders/IGuestBubble.h"
#include "state/objectives/CharacterConfigSettings.h"
#include "ui/lobby/IStageUI.h"

namespace velmora {

class Animator;
class Button;
class WindowManager;

/// Bubbles of one look. The first pool of a look or of a role is the one that serves it.
struct BubblePool {
    Ref<ObjectPool> Pool;
    velmora::BubbleType BubbleType = velmora::BubbleType::Circle;
    ServantRole Servant = ServantRole::Bellboy;
    void Describe(Fields& f) { f(FIELDS(Pool, BubbleType, Servant)); }
};

/// The level's interface: it holds the bubbles above the guests, and tells what the level wants.
class StageUI : public Component, public IStageUI, public IBubblePools {
public:
    void Describe(Fields& f) override;

    void Show(bool instant = false) override;
    void Hide(bool instant = false, bool dontDisable = false) override;

    Ref<IGuestBubble> GetBubble(ServantRole role) override;
    Ref<IGuestBubble> GetBubble(BubbleType type) override;
    const std::vector<BubblePool>& Bubbles() const { return bubbles; }

protected:
    void OnEnable() override;

private:
    void OnPauseBtnClicked();
    Ref<IGuestBubble> Take(const Ref<ObjectPool>& pool);

    std::vector<BubblePool> bubbles;
    Ref<Node> bubblesLayer;
    Ref<Button> pauseButton;
    Ref<Animator> animator;
    WindowManager& windows = Inject();
};

}
