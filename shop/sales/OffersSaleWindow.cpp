#include "shop/sales/OffersSaleWindow.h"
#include "core/EventManager.h"
#include "core/Installer.h"
#include "core/events/OfferEvents.h"
#include "engine/object/Container.h"
#include "engine/record/Fields.h"
#include "engine/ui/Button.h"
#include "engine/ui/Text.h"
#include "shop/OfferTiles.h"
#include "shop/sales/OffersSaleController.h"
#include "ui/IBankUIProvider.h"
#include "ui/activities/ActivityGeneratorAggregator.h"
#include "ui/widgets/PrettyTimer.h"
#include "ui/windows/WindowManager.h"

namespace velmora {

static const WindowClass<OffersSaleWindow> window(WindowType::OffersSaleWindow);

void OffersSaleWindow::Describe(Fields& f) {
    OfferWindowBase::Describe(f);
    f(FIELDS(timer, label, btn));
}

void OffersSaleWindow::Setup(std::string sale) {
    saleId = std::move(sale);
    label->SetText(Format("x{0}", sales.GetSaleFactor(saleId)));
    timer->Set(sales.TimeLeft(saleId));
    ClosesInto(OfferType::SaleOffer, saleId);
}

void OffersSaleWindow::OnEnable() {
    Listen<&OffersSaleWindow::OnTick>();
    Listen<&OffersSaleWindow::OnTimeIsUp>();
    Listen<&OffersSaleWindow::OnButton>(btn->OnClick);
}

void OffersSaleWindow::OnTick(const SaleTick& event) {
    if (event.SaleId == saleId) timer->Set(TimeSpan::FromSeconds(double(event.TimeLeft)));
}

void OffersSaleWindow::OnTimeIsUp(const SaleTimeIsUp& event) {
    if (event.SaleId == saleId) Hide();
}

void OffersSaleWindow::OnButton() {
    WindowController::Hide();
    IBankUIProvider::ShowBank("offers_sale_window");
}

namespace {

class SaleTiles : public IOfferTiles {
    void AddTiles(std::vector<OfferTile>& tiles) override {
        for (const std::string& sale : sales.GetAvailableSales())
            tiles.push_back({OfferType::SaleOffer, sale, "sale", "", sales.TimeLeft(sale),
                             [this, sale] { windows.ShowWindow<OffersSaleWindow>("offer_widget", sale); }});
    }
    OffersSaleController& sales = Inject();
    WindowManager& windows = Inject();
};

/// Tells of each sale once.
class ShowOffersSaleWindowActivity : public Object, public LegacyActivityBase {
public:
    FocusActivity TryGetActivity() override {
        if (!windows.IsFree() || sales.GetNotShownSaleOfferId().empty()) return {};
        return [this] { return Show(); };
    }

private:
    Task<> Show() {
        const std::string sale = sales.GetNotShownSaleOfferId();
        if (sale.empty()) co_return;
        sales.ShowWindow(sale);
        co_await windows.ShowWindowCoroutine<OffersSaleWindow>("lobby", sale);
    }
    OffersSaleController& sales = Inject();
    WindowManager& windows = Inject();
};

const Installer installer("ShowOffersSaleWindowActivity", [](Container& c) {
    c.Single<ShowOffersSaleWindowActivity>();
    c.Single<SaleTiles>().As<IOfferTiles>();
});
const LobbyGenerator activity("ShowOffersSaleWindowActivity", &LobbyGenerator::Service<ShowOffersSaleWindowActivity>);

}
}
