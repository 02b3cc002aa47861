#pragma once
#include "engine/object/Component.h"
#include "level/orders/IOrder.h"

namespace velmora {

class Image;
struct ForgottenOrderTimeData;

/// On an order's bubble: its guest forgets from time to time what he wants, and thinks about it. Who has run out of patience for that
/// remembers it for good.
class ForgottenBubbleBase : public Component {
public:
    void Describe(Fields& f) override;
    void Begin(IOrder& forgotten, const ForgottenOrderTimeData& data);
    void End();
    bool IsForgetting() const { return bool(order); }
    bool AreItemsHidden() const { return isHidden; }

protected:
    void OnDisable() override { End(); }
    /// What each picture shows when he remembers it, and whether he can forget it.
    struct Wish {
        std::string icon;
        bool canBeForgotten = true;
    };
    virtual std::vector<Wish> Wishes() const = 0;
    Ref<IOrder> order;

private:
    void OnUpdate() override;
    void OnRenew();
    void OnOrderUpdate(const Ref<IOrder>& updated);
    void Show(bool hidden);

    Ref<Node> frame;                    // shows that he is forgetful
    std::vector<Ref<Image>> contents;   // the bubble's pictures
    std::string hiddenSprite;
    float visibleTime = 0, hiddenTime = 0, phase = 0;
    Order_Speed lastOrderSpeed = Order_Speed::FAST;
    bool isHidden = false;
};

/// Of one thing.
class ForgottenSingleOrderBubble : public ForgottenBubbleBase {
    std::vector<Wish> Wishes() const override;
};

/// Of several. What has come is not forgotten.
class ForgottenDoubleOrderBubble : public ForgottenBubbleBase {
    std::vector<Wish> Wishes() const override;
};

}
