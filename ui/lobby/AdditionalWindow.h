#pragma once
#include "ui/windows/WindowController.h"

namespace velmora {

class LivesController;
class Text;
class WalletController;

/// No life is left: it sells one.
class AdditionalWindow : public WindowController {
public:
    void Describe(Fields& f) override;

protected:
    void OnEnable() override;

private:
    void OnBuyButtonClick();

    Ref<Text> amountText;
    Ref<Button> buyBtn;
    LivesController& lives = Inject();
    WalletController& wallet = Inject();
};

}
