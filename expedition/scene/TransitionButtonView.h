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
    void FindCLick() { OnFind(missing); }

    std::uint64_t thing = 0;
    std::string missing;
    Ref<Button> button, findButton;
    Ref<Text> price, basePrice;   // one item of the price; what the energy would cost without a discount
    Ref<Image> reward;
    PooledObjectsCollection<Text> prices;
    PooledObjectsCollection<Image> rewards;
    ExpeditionExternalAdController& ads = Inject();
    UICashDataProvider& visuals = Inject();
    WalletController& wallet = Inject();
};

}
