/*
 * Redraws the labels of a running crystal sale once a second from the facade, so the countdown and
 * the end of the sale show without any event.
 */
#include "shop/crystalsale/BankCrystalSaleWidget.h"
#include "engine/record/Fields.h"
#include "engine/ui/ComponentTypes.h"
#include "engine/ui/Text.h"
#include "shop/crystalsale/BankCrystalSaleFacade.h"
#include "ui/tooltips/TooltipSummoner.h"
#include "ui/widgets/PrettyTimer.h"

namespace velmora {

template struct Components<BankCrystalSaleWidget>;

void BankCrystalSaleWidget::Describe(Fields& f) { f(FIELDS(saleOutline, tooltip, multiplier, purchasesLeft, timerText)); }

Task<> BankCrystalSaleWidget::Watch() {
    for (;; co_await RealSeconds(1)) Refresh();
}

void BankCrystalSaleWidget::Refresh() {
    saleOutline->SetActive(sale.HasActiveSale());
    // The outline is switched before this return, so it disappears when the sale ends, while the
    // texts keep their last values until another begins.
    if (!sale.HasActiveSale()) return;
    const std::string label = BankCrystalSaleUtils::ConvertMultiplierToUiFormat(sale.MultiplierPercent());
    multiplier->SetText(label);
    timerText->Set(sale.TimeLeft());
    purchasesLeft->SetTerm("Monetization/FastSale/PurchasesLeft", {{"COUNT", sale.PurchasesLeft()}});
    tooltip->ForceUpdateText("Monetization/FastSale/Tooltip_2_new", {{"amount", label}, {"purchaseCount", sale.TotalPurchaseCount()}});
}

}
