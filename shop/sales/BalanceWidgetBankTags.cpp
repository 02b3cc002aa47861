/*
 * Shows or hides a sale mark and writes its factor, such as "x2". SetTag works everything out
 * afresh from the sales, the bank, the open windows and the average bill, so it may be called at
 * any moment. Window events call it at once, and a loop begun in OnEnable catches changes that
 * come without such an event.
 */
#include "core/events/WindowEvents.h"
#include "engine/object/Component.h"
#include "engine/record/Fields.h"
#include "engine/ui/ComponentTypes.h"
#include "engine/ui/Text.h"
#include "shop/OffersAvgBillCalculator.h"
#include "shop/bank/BankUIProvider.h"
#include "shop/sales/OffersSaleController.h"
#include "ui/windows/WindowManager.h"

namespace velmora {
namespace {

/// A mark on the lobby's crystals: a sale makes the bank worth a look, for who has bought nothing lately.
class BalanceWidgetBankTags : public Component {
public:
    void Describe(Fields& f) override { f(FIELDS(saleTag, saleText)); }

protected:
    void OnEnable() override {
        Listen<Window_Appear, &BalanceWidgetBankTags::SetTag>();
        Listen<Window_Disappear, &BalanceWidgetBankTags::SetTag>();
        Run(Watch());
    }

private:
    static constexpr double SecondsPerUpdate = 5;
    static constexpr int AvgBillDays = 30;

    Task<> Watch() {
        // The first pass sets the tag without waiting; the pause comes only between passes.
        for (;; co_await RealSeconds(SecondsPerUpdate)) SetTag();
    }

    void SetTag() {
        const std::vector<std::string> known = sales.GetAvailableSales();
        saleTag->SetActive(!known.empty() && bank.NewBankIsEnabled() && !windows.IsWindowOpened(WindowType::ShopWindow) &&
                           avgBill.GetAvgBill(AvgBillDays) == 0);
        // The first sale in order gives the number, even if a later one has a higher factor. With
        // no sale there is no element to read, and the hidden text stays as it was.
        if (!known.empty()) saleText->SetText(Format("x{0}", sales.GetSaleFactor(known[0])));
    }

    Ref<Node> saleTag;
    Ref<Text> saleText;
    OffersSaleController& sales = Inject();
    OffersAvgBillCalculator& avgBill = Inject();
    BankUIProvider& bank = Inject();
    WindowManager& windows = Inject();
};

const bool isKnown = (ComponentTypes::Add<BalanceWidgetBankTags>(), true);

}
}
