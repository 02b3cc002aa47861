#pragma once
#include "shop/ShopButtonProvider.h"
#include "shop/TimedOfferWindow.h"

namespace velmora {

class CompositeOffersController;
class TooltipSummoner;
class TournamentPresentBubbleSummoner;
struct CompositeOffer;

/// One offer of a set. It may have to wait until another one is bought.
class CompositeOfferWindowLot : public ShopButtonProvider {
public:
    void Describe(Fields& f) override;
    void Set(const CompositeOffer& shownLot);
    /// Whether it is locked, to be had, or bought.
    void SetAvailability();
    /// Marks it before the player's eyes, once he has seen what he got.
    void PlayPurchased();
    /// Bought, and not marked yet.
    bool IsNew() const;

private:
    Ref<PurchaseButton> disabledPurchaseButton;   // while it is locked
    Ref<TooltipSummoner> availabilityLocked;      // tells which one comes first
    Ref<Node> purchasedNode;
    const CompositeOffer* lot = nullptr;   // of the data set
    CompositeOffersController& sets = Inject();
};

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

/// The offers of a set beside each other, and the gift behind them or in a box.
class CompositeOfferView : public TimedOfferView {
public:
    void Describe(Fields& f) override;
    void Show();
    /// What was bought can't be bought again, what waited for it can be bought now.
    void SetAvailability();
    /// Marks what the player has got since he last looked.
    Task<> CompleteLots();
    bool HasNewLots() const;
    Task<> ReceiveFinalReward();
    /// The characters at the sides leave.
    void HideCharacters();

private:
    int PurchasedLots() const;

    Ref<Node> lotsLayout;
    Ref<CompositeOfferWindowLot> lot;   // a sample
    std::vector<Ref<CompositeOfferWindowLot>> lots;
    Ref<CompositeGiftLotDefault> giftLot;
    Ref<Node> boxBase, leftCharacter, rightCharacter;
    Ref<TournamentPresentBubbleSummoner> presentBubbleSummoner;   // tells what is in the box
    CompositeOffersController& sets = Inject();
    GivingOutAwardsController& awards = Inject();
};

/// A set of offers. Who has bought all of them takes his gift before it closes.
class CompositeOfferWindow : public TimedOfferWindow {
public:
    using TimedOfferWindow::Hide;
    /// `source` is for the statistics. Only while a set runs, or its gift waits.
    void Setup(std::string source);
    void Hide(bool force = false) override;

protected:
    void OnEnable() override;
    bool IsOver() const override;

private:
    void OnCompositeOfferPurchased();
    Task<> GoOn();

    Ref<CompositeOfferView> view;
    Task<> goingOn;
    CompositeOffersController& sets = Inject();
};

}
