/*
 * Chooses once a second which tag hangs at the balance widget: the season ticket's, a sale's or
 * neither. OnEnable starts the loop in Watch, and each round SetTag asks the controllers afresh,
 * so no state is kept between rounds.
 */
#include "shop/bank/BalanceWidgetBankTags.h"
#include "engine/record/Fields.h"
#include "engine/ui/ComponentTypes.h"
#include "engine/ui/Text.h"
#include "shop/Audience.h"
#include "shop/OffersAvgBillCalculator.h"
#include "shop/bank/BankUIProvider.h"
#include "shop/sales/OffersSaleController.h"
#include "ui/windows/WindowManager.h"

namespace velmora {

class ShopWindow;

template struct Components<BalanceWidgetBankTags>;
static constexpr int avgBillDays = 30;

void BalanceWidgetBankTags::Describe(Fields& f) { f(FIELDS(seasonTag, saleTag, saleText)); }

static bool IsSeasonTicketOnSale() {
    // Without a rule of this name the ticket counts as not on sale.
    const auto* rule = FilterCondition::Find("BattlePass");
    return rule && (*rule)();
}

Task<> BalanceWidgetBankTags::Watch() {
    for (;; co_await RealSeconds(1)) SetTag();
}

void BalanceWidgetBankTags::SetTag() {
    const std::vector<std::string> running = sales.GetAvailableSales();
    const bool isWanted = bank.NewBankIsEnabled() && !windows.IsWindowOpened<ShopWindow>();
    const bool hasTicket = IsSeasonTicketOnSale();
    seasonTag->SetActive(isWanted && hasTicket);
    saleTag->SetActive(isWanted && !hasTicket && !running.empty() && avgBill.GetAvgBill(avgBillDays) == 0);
    // Only the first running sale gives the factor, and the check keeps running[0] off an empty
    // list.
    if (!running.empty()) saleText->SetText(Format("x{0}", sales.GetSaleFactor(running[0])));
}

}
