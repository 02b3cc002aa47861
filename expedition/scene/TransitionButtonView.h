#pragma once
#include "engine/object/Component.h"
#include "expedition/IslandMap.h"

namespace velmora {

class Button;
class CashData;
class Image;
class Island;
class Text;
class WalletController;

/// Hangs over a thing: what its next look costs and brings. It begins the work, or leads to what is lacking.
class TransitionButtonView : public Component {
public:
    void Describe(Fields& f) override;
    void Show(const Island& island, const Thing& shown);

    Ref<Button> button, findButton;
    CallbackList<std::uint64_t> OnPay;
    CallbackList<std::string> OnFind;

protected:
    void OnCreate() override;

private:
    void Click() { OnPay(thing); }
    void FindCLick() { OnFind(missing); }

    std::uint64_t thing = 0;
    std::string missing;   // a resource of the price
    Ref<Node> rewards;
    Ref<Text> price, basePrice;
    Ref<Image> reward;
    std::vector<Ref<Node>> shownItems;   // copies of price and reward
    WalletController& wallet = Inject();
};

}
