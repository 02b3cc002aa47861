#pragma once
#include "engine/object/Owned.h"
#include "engine/record/OneOf.h"
#include "level/orders/IOrder.h"

namespace velmora {

/// Changes an order as soon as it is made. Tasks that order list them: "modifiers": [{"type": "ModifyOrderTime", "slow": "5"}].
class OrderModifierAsset : public Object {
public:
    virtual void Describe(Fields&) {}
    virtual void Modify(IOrder& order) const = 0;
};

/// How long a forgetful guest remembers what he wants, and how long he then thinks about it. In seconds.
struct ForgottenOrderTimeData {
    float firstTimeChunk = 2, secondTimeChunk = 4;
    void Describe(Fields& f) { f(FIELDS(firstTimeChunk, secondTimeChunk)); }
};

/// The bubble hides from time to time what the guest wants.
class ForgottenOrderModifierAsset : public OrderModifierAsset {
public:
    void Describe(Fields& f) override { data.Describe(f); }
    void Modify(IOrder& order) const override;

protected:
    ForgottenOrderTimeData data;
};
class ForgottenSingleOrderModifierAsset : public ForgottenOrderModifierAsset {};
class ForgottenDoubleOrderModifierAsset : public ForgottenOrderModifierAsset {
public:
    ForgottenDoubleOrderModifierAsset() { data = {1, 2}; }
};

/// Golden, as long as the player has a buff for that.
class GoldenBuffOrderModifierAsset : public OrderModifierAsset {
public:
    void Modify(IOrder& order) const override;
};

/// Its guest has more or less patience: a formula for each stage.
class ModifyOrderTime : public OrderModifierAsset {
public:
    void Describe(Fields& f) override;
    void Modify(IOrder& order) const override;

private:
    std::string fast = "0", medium = "0", slow = "0";
};

/// A rocket flies when it is served in one of these stages.
class UseRocketOnOrderComplete : public OrderModifierAsset {
public:
    void Describe(Fields& f) override;
    void Modify(IOrder& order) const override;

private:
    std::vector<Order_Speed> multiOrderSpeed;
};

/// Lets the order's bubble forget, each time that it waits to be served, until it has ended.
class ForgottenOrderModifier : public Object {
public:
    ForgottenOrderModifier(IOrder& order, ForgottenOrderTimeData data);

private:
    void OnOrderUpdate(const Ref<IOrder>& updated);
    Ref<IOrder> order;
    ForgottenOrderTimeData data;
};

}
