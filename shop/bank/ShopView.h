#pragma once
#include "engine/object/Component.h"
#include "engine/tween/Tween.h"
#include "shop/Offer.h"

namespace velmora {

class BankOffersController;
class OffersController;
class ShopButtonProviderBase;
struct PurchasePayoutsCredited;

/// One half of the bank: its lots in slots beside each other.
class ShopView : public Component {
public:
    void Describe(Fields& f) override;

    void AddOffers(const std::vector<OfferPtr>& offers, const std::string& source, const std::string& bankSource);
    void Clear();
    int BigSlotAmount() const;
    /// Where there is not room for all, what the small half did not have is at the end.
    void ScrollToEnd();

    Sequence Show();
    Sequence Hide();

protected:
    void OnEnable() override;

private:
    struct Lot {
        Ref<ShopButtonProviderBase> view;
        int size;
    };
    void AddLot(const OfferPtr& offer, const std::string& source, const std::string& bankSource);
    void PutIntoSlots();
    void RemoveItem(const Offer& gone);
    void RefreshLots();
    Task<> Watch();

    bool isBigBankView = false;
    float showTime = 0.15f, showDelay = 0.06f;
    Ref<Node> slot, scroll;
    std::vector<Lot> lots;
    std::vector<Ref<Node>> slots;
    BankOffersController& bankOffers = Inject();
    OffersController& allOffers = Inject();
};

}
