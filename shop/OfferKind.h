#pragma once
#include "engine/object/Callbacks.h"
#include "engine/time/DateTime.h"
#include "shop/Offer.h"

namespace velmora {

/// An offer that the player can take now.
struct RunningOffer {
    OfferPtr offer;
    DateTime end = DateTime::Max;   // on the clock of TimeController
    std::string id;                 // of its schedule or group, for conditions that ask for that one; mostly the offer's
    int purchaseCount = 0;          // of its Quantity
    bool isQuiet = false;           // it stands on the map and has no tile; only conditions that ask for its id know it
    bool hasPresent = false;        // what is next in it costs nothing
};

/// What a feature is for those who sell, show and ask: it names its offers, says which run, and notes what was bought.
/// Bind yours `.As<OfferKind>()`; OffersController asks all of them.
class OfferKind {
public:
    virtual ~OfferKind() = default;

    /// The type of its offers, "SmallBankOffer": it has its place in OffersController.cpp, as of two offers with one id the first is found.
    virtual std::string_view KindName() const = 0;
    /// What it sells, from its data. Asked once, when the configuration has loaded.
    virtual void List(std::vector<Offer>&) {}
    /// Those that are made anew each time: a money box, a drawn set. Also one that is no longer on sale but was paid.
    virtual OfferPtr Find(std::string_view /*offerId*/) { return nullptr; }

    virtual std::vector<RunningOffer> Running() { return {}; }
    /// Lays what the moment adds over the reward that is shown, kept with the payment and paid: doubled crystals, what is in a money box.
    /// All that the player buys belongs in there, so that he gets it into any save.
    virtual void ModifyReward(const Offer&, CashData& /*reward*/) {}
    /// The sale in which it brings more now; empty: none. Once it is pressed, `Offer::Sale` says so, however late it is paid.
    virtual std::string GetSaleIdByOffer(const Offer&) const { return ""; }
    /// Before a payment is credited: takes out what would be lost now, and gives it when it can.
    virtual void KeepBack(const Offer&, CashData& /*credited*/) {}
    /// After each credited purchase of any offer, for money, crystals or nothing. The save may not know that the offer ran.
    virtual void OfferPurchased(const Offer&) {}

    CallbackList<> OnRunningChanged;
};

}
