#pragma once
#include "shop/sets/SetWindow.h"

namespace velmora {

class SimpleRewardWidget;
class TournamentPresentBubbleSummoner;

/// Ends the row: the gift for who buys all, with a tick for each offer that he has.
class CompositeGiftLotDefault : public Component {
public:
    void Describe(Fields& f) override;
    void Set(const CashData& reward, int lots);
    void SetToggles(int bought);
    Task<> PlayGift();

private:
    Ref<Node> gift;
    Ref<SimpleRewardWidget> goods;
    Ref<Node> togglesLayout, toggle;   // that one is a sample
    std::vector<Ref<Node>> toggles;
};

/// A set with its gift behind the offers or in a box.
class CompositeOfferView : public SetView {
public:
    void Describe(Fields& f) override;
    void Show(CompositeOffersController& shownSets, const std::string& source) override;
    Task<> CompleteLots() override;
    Task<> ReceiveRewards() override;

private:
    Ref<CompositeGiftLotDefault> giftLot;
    Ref<Node> boxBase;
    Ref<TournamentPresentBubbleSummoner> presentBubbleSummoner;   // tells what is in the box
};

class CompositeOfferWindow : public SetWindow {
public:
    explicit CompositeOfferWindow(CompositeOffersController& sets = Inject()) : SetWindow(sets, "TeaTime", "composite") {}
};

}
