#pragma once
#include "shop/ShopButtonProvider.h"
#include "shop/TimedOfferWindow.h"

namespace velmora {

class CompositeOffersController;
class TooltipSummoner;
struct CompositeOffer;

/// One offer of a set. It may have to wait until another one is bought.
class CompositeOfferWindowLot : public ShopButtonProvider {
public:
    void Describe(Fields& f) override;
    virtual void Set(CompositeOffersController& ownSets, const CompositeOffer& shownLot, const std::string& source);
    /// Whether it is locked, to be had, or bought.
    virtual void SetAvailability();
    /// Marks it before the player's eyes, once he has seen what he got.
    void PlayPurchased();
    /// Bought, and not marked yet.
    bool IsNew() const;

protected:
    const CompositeOffer* lot = nullptr;   // of the data set
    Ref<CompositeOffersController> sets;

private:
    Ref<PurchaseButton> disabledPurchaseButton;   // while it is locked
    Ref<TooltipSummoner> availabilityLocked;      // tells which one comes first
    Ref<Node> purchasedNode;
};

/// The offers of a set beside each other, and something that grows with each that is bought.
class SetView : public TimedOfferView {
public:
    void Describe(Fields& f) override;
    virtual void Show(CompositeOffersController& shownSets, const std::string& source);
    /// What was bought can't be bought again, what waited for it can be bought now.
    void SetAvailability();
    bool HasNewLots() const;
    /// Marks what the player has got since he last looked.
    virtual Task<> CompleteLots();
    /// Gives him what he has earned with that.
    virtual Task<> ReceiveRewards() = 0;
    /// The characters at the sides leave.
    void HideCharacters();

protected:
    /// As far as he has seen it grow.
    virtual int SeenLots() const { return PurchasedLots(); }
    virtual CompositeOfferWindowLot& SampleFor(const CompositeOffer&) const { return *lot; }
    virtual int PurchasedLots() const;
    Task<> GiveReward();

    Ref<CompositeOffersController> sets;
    std::vector<Ref<CompositeOfferWindowLot>> lots;

private:
    Task<> Grow(Ref<Node> stage);

    Ref<Node> lotsLayout;
    Ref<CompositeOfferWindowLot> lot;   // a sample
    Ref<Node> growth;                   // a child for each lot
    Ref<Node> leftCharacter, rightCharacter;
    GivingOutAwardsController& awards = Inject();
};

/// The window of a set. Who has earned something takes it before it closes.
class SetWindow : public TimedOfferWindow {
public:
    using TimedOfferWindow::Hide;
    /// `source` is for the statistics. Only while the set runs, or something of it waits.
    void Setup(std::string source);
    void Hide(bool force = false) override;

protected:
    /// An unknown look is shown as `defaultLook`; `kind` is what statistics call it.
    SetWindow(CompositeOffersController& sets, std::string defaultLook, std::string kind)
        : sets(sets), defaultLook(std::move(defaultLook)), kind(std::move(kind)) {}
    void OnEnable() override;
    bool IsOver() const override;

private:
    void OnPurchased();
    Task<> GoOn();

    CompositeOffersController& sets;
    const std::string defaultLook, kind;
    Ref<SetView> view;
    Task<> goingOn;
};

}
