#pragma once
#include "engine/object/Component.h"

namespace velmora {

class BankCrystalSaleFacade;
class PrettyTimer;
class Text;
class TooltipSummoner;

/// Frames the bank while a sale of crystals runs: what it brings, how long and how often.
class BankCrystalSaleWidget : public Component {
public:
    void Describe(Fields& f) override;

protected:
    void OnEnable() override { Run(Watch()); }

private:
    Task<> Watch();
    void Refresh();

    Ref<Node> saleOutline;
    Ref<TooltipSummoner> tooltip;
    Ref<Text> multiplier, purchasesLeft;
    Ref<PrettyTimer> timerText;
    BankCrystalSaleFacade& sale = Inject();
};

}
