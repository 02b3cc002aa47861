#pragma once
#include "engine/object/Component.h"
#include "engine/tween/Tween.h"
#include "ui/widgets/IFlyingResourceTarget.h"

namespace velmora {

class BalanceWidgetRetainedStorage;
class Button;
class Text;

/// A plate with how much the player has of something. Its number counts up or down to a new balance.
class BalanceWidget : public Component, public IFlyingResourceTarget {
public:
    void Describe(Fields& f) override;

    Vec2 Position() const override;
    void Retain(int amount) override;
    void Release(int amount) override;
    /// What was on its way counts as landed.
    void ClearRetained();

protected:
    virtual int ActualBalance() const = 0;
    virtual std::string Written(int number) const;   // whole, if it doesn't say otherwise
    void UpdateBalance();
    void OnEnable() override;

    Ref<Button> button;
    Ref<Text> balanceText;
    Ref<Node> icon;

private:
    int VisibleBalance() const;
    void OnRetainedChanged(const std::string& itemId, int);
    void ShowAtOnce();
    void CountOn();
    void Show(float number);
    void Beat();

    BalanceWidgetRetainedStorage& storage = Inject();
    int balance = 0;
    int retained = 0;   // still on its way
    float shown = 0;    // while counting
    Tween counting;
};

}
