#pragma once
#include "core/kinds/ObjectiveType.h"
#include "engine/tween/Curve.h"
#include "engine/ui/PointerTarget.h"
#include "level/hud/BubbleContent.h"
#include "level/orders/IOrder.h"

namespace velmora {

class Animator;
class CanvasPin;
class ScoreScript;

/// A bubble above a guest: its rim drains as he loses patience, takes the colours of his mood and goes grey at the end.
/// A tap on it is one on the station that serves him.
class OrderBubble : public Component, public IGuestBubble, public PointerTarget {
public:
    void Describe(Fields& f) override;

    void SetSpriteSets(const BubbleIcons& icons) override;
    void Display(IOrder& shown) override;
    Ref<IOrder> Order() const override { return order; }
    void SetInteractable(Ref<Interactable> station) override { interactable = station; }
    Ref<Node> ScorePin(ObjectiveType type) const override;
    void Press(Vec2) override;

    /// What it earned is still to be seen.
    virtual bool HasPendingScoreRewardVisuals() const;

protected:
    void OnCreate() override;
    void OnDisable() override;

    virtual bool CanShow(IOrder&) const { return true; }
    virtual void ShowWish() = 0;
    virtual void ApplySprites(const BubbleSpriteSet& set) = 0;
    virtual std::vector<Ref<BubbleContent>> Looks() const = 0;
    virtual void OnShown() {}
    virtual void OnOrderUpdate(const Ref<IOrder>& updated);
    /// What rides on it, to be seen again when the order is complete. Others than those asked for go.
    virtual std::vector<ObjectiveType> WantedEffects() const;

    Ref<velmora::Guest> Customer() const;
    Ref<IOrder> order;
    Ref<Animator> animator;

private:
    void OnUpdate() override;
    void OnOrderDecay(const Ref<IOrder>& decayed);
    void Complete();
    void UpdateFace();
    void ShowEffects();
    void ClearEffects();
    void ResetIcons() { icons = defaultIcons; }

    OrderedMap<Order_Speed, DataFile<BubbleSpriteSet>> defaultIcons, icons;
    Curve grayOutCurve;
    Ref<CanvasPin> pin;
    Ref<Interactable> interactable;
    Ref<velmora::Guest> guest;   // whose news it hears
    std::vector<Ref<ScoreScript>> effects;
    bool isComplete = false;
};

}
