#pragma once
#include "shop/purchases/IPurchaseAdapter.h"
#include "ui/windows/WindowController.h"

namespace velmora {

class Text;

/// The question of the test store: nobody shall take it for a real one.
class LocalStoreWindow : public WindowController {
public:
    void Setup(StoreProduct product, std::function<void(PurchaseAnswer)> onAnswer);
    void Describe(Fields& f) override;

protected:
    void OnEnable() override;

private:
    void Buy() { Answer(PurchaseAnswer::Paid); }
    void PayLater() { Answer(PurchaseAnswer::Later); }
    void Answer(PurchaseAnswer answer);

    Ref<Text> productText, priceText;
    Ref<Button> buyButton, laterButton;
    std::function<void(PurchaseAnswer)> onAnswer;
};

}
