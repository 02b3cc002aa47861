#pragma once
#include "engine/object/Component.h"
#include "engine/tween/Tween.h"
#include "ui/widgets/IFlyingResourceTarget.h"

namespace velmora {

class Text;

/// A counter for the currency of an event. It counts up to what has been earned, and shows at once what flies in.
/// A feature says how much there is, and calls UpdateForce when that changes.
class BanknotesBalanceWidgetBase : public Component, public IFlyingResourceTarget {
public:
    void Describe(Fields& f) override;

    bool IsAnimating() const { return income.IsActive(); }
    void UpdateForce();

    Vec2 Position() const override;
    void Retain(int amount) override;
    void Release(int amount) override;

protected:
    virtual int GetTargetAmount() const = 0;
    void OnEnable() override;

private:
    void Show(int amount);
    void CountTo(int amount);

    Ref<Text> amountText;
    Ref<Node> flyingResourceTarget;
    int currentAmount = 0, retainedAmount = 0;
    Tween income, pulse;
};

}
