#pragma once
#include "expedition/IslandMap.h"
#include "ui/widgets/PooledObjectsCollection.h"

namespace velmora {

class Button;
class ExpeditionExternalAdController;
class Image;
class Island;
class Text;
class UICashDataProvider;
class WalletController;

/// One item of a price. While not all of it is there, a tick stands below what is, and below the rest the way to where it is found.
class TransitionPriceItem : public Component {
public:
    void Describe(Fields& f) override;
    void Show(const std::string& picture, const std::string& words);
    void Mark(bool isEnough, std::string lackingItem);   // empty: it isn't to be found
    CallbackList<std::string> OnFind;                    // a resource

protected:
    void OnCreate() override;

private:
    void Find() { OnFind(lacking); }

    std::string lacking;
    Ref<Text> amount;
    Ref<Node> check;
    Ref<Button> findButton;
};

/// Hangs over a thing: what its next look costs and brings. It begins the work, or leads to what is lacking.
class TransitionButtonView : public Component {
public:
    void Describe(Fields& f) override;
    void Show(const Island& island, const Thing& shown);
    CallbackList<std::uint64_t> OnPay;
    CallbackList<std::string> OnFind;   // a resource

protected:
    void OnCreate() override;

private:
    void ShowFilm();
    void Click() { OnPay(thing); }
    void Find(const std::string& item) { OnFind(item); }

    std::uint64_t thing = 0;
    Ref<Button> button;
    Ref<TransitionPriceItem> price;
    Ref<Text> basePrice;   // what the energy would cost without a discount
    Ref<Image> reward;
    PooledObjectsCollection<TransitionPriceItem> prices;
    PooledObjectsCollection<Image> rewards;
    ExpeditionExternalAdController& ads = Inject();
    UICashDataProvider& visuals = Inject();
    WalletController& wallet = Inject();
};

}
