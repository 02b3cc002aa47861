#pragma once
#include "engine/object/Component.h"
#include "shop/row/ConsecutiveLayout.h"
#include "shop/row/ConsecutiveOffers.h"

namespace velmora {

class AdButton;
class Animator;
class Button;
class ConsecutiveOfferWindowView;
class PurchaseButton;
class SimpleRewardWidget;
class Text;

/// One lot of a row: what is in it, and the one button that takes it. Only the next one can be taken.
class ConsecutiveOfferWindowLot : public Component {
public:
    void Describe(Fields& f) override;
    void Set(ConsecutiveOffers& offers, int step, const std::string& backgroundSkin, const std::string& source);
    void SetArrow(const ConsecutiveLayoutTemplateCell& cell, Vec2 grid, bool isShown);

    int LotStep() const { return step; }
    std::string DebugInfo() const;
    ConsecutiveOfferLotState ActualLotState() const { return offers->GetLotState(step); }
    /// Plays how it becomes what it is by now.
    Task<> ChangeState();
    void Highlight();
    void PulseArrow();
    void HideArrow() { arrow->SetActive(false); }

protected:
    void OnEnable() override;

private:
    bool CanGainSlotReward() const;
    void SetButtons(const std::string& source);
    void OnFreeButton();
    void OnAdButton();
    void Refuse();

    ConsecutiveOffers* offers = nullptr;   // a service
    const ConsecutiveOfferLotConfig* config = nullptr;
    int step = 0;
    ConsecutiveOfferLotState lastActualLotState{};   // as it shows

    Ref<Node> background, lotImage, arrow;
    Ref<SimpleRewardWidget> rewardWidget;
    Ref<Button> freeButton;
    Ref<AdButton> adButton;
    Ref<PurchaseButton> purchaseButton;
    Ref<Text> discountBadge;
    Ref<Animator> slotAnimator;
    Ref<ConsecutiveOfferWindowView> view;
};

}
