/*
 * Presents sales to the player through a window, lobby tiles and a lobby step. The step picks a
 * sale not yet told of, marks it as shown and opens its window; from then on the controller lists
 * it as available and SaleTiles gives it a tile. The window follows its sale by id through the
 * controller's events, and its button leads to the bank or the offerwall.
 */
#include "shop/sales/OffersSaleWindow.h"
#include "core/EventManager.h"
#include "core/Installer.h"
#include "core/events/OfferEvents.h"
#include "engine/object/Container.h"
#include "engine/record/Fields.h"
#include "engine/ui/Button.h"
#include "engine/ui/Text.h"
#include "shop/OfferTiles.h"
#include "shop/offerwall/OfferwallController.h"
#include "shop/sales/OffersSaleController.h"
#include "ui/IBankUIProvider.h"
#include "ui/activities/LobbyStep.h"
#include "ui/widgets/PrettyTimer.h"
#include "ui/windows/WindowManager.h"

namespace velmora {

static const WindowClass<OffersSaleWindow> window;
static const WindowClass<OfferwallSaleWindow> offerwallWindow;

void OffersSaleWindow::Describe(Fields& f) {
    OfferWindowBase::Describe(f);
    f(FIELDS(timer, label, btn));
}

void OffersSaleWindow::Setup(std::string sale) {
    saleId = std::move(sale);
    label->SetText(Format("x{0}", sales.GetSaleFactor(saleId)));
    // Gives the timer a value at once, before the first tick arrives.
    timer->Set(sales.TimeLeft(saleId));
    ClosesInto(OfferType::SaleOffer, saleId);
}

void OffersSaleWindow::OnEnable() {
    Listen<&OffersSaleWindow::OnTick>();
    Listen<&OffersSaleWindow::OnTimeIsUp>();
    Listen<&OffersSaleWindow::OnButton>(btn->OnClick);
}

void OffersSaleWindow::OnTick(const SaleTick& event) {
    // Ticks come for every running sale, so those of other sales are dropped.
    if (event.SaleId == saleId) timer->Set(TimeSpan::FromSeconds(double(event.TimeLeft)));
}

void OffersSaleWindow::OnTimeIsUp(const SaleTimeIsUp& event) {
    if (event.SaleId == saleId) Hide();
}

void OffersSaleWindow::OnButton() {
    // The qualified name calls this very Hide and bypasses any override, before GoThere opens the
    // next place.
    WindowController::Hide();
    GoThere();
}

void OffersSaleWindow::GoThere() { IBankUIProvider::ShowBank("offers_sale_window"); }
void OfferwallSaleWindow::GoThere() { offerwall.ShowOfferWall("offerwall_sale_window"); }

namespace {

Task<> ShowWindowOf(const std::string& sale, const char* source) {
    WindowManager& windows = Inject();
    // Only the window class differs, and with it where the button leads.
    if (sale == OffersSaleController::OfferwallSaleKey) return windows.ShowWindowCoroutine<OfferwallSaleWindow>(source, sale);
    return windows.ShowWindowCoroutine<OffersSaleWindow>(source, sale);
}

class SaleTiles : public IOfferTiles {
    void AddTiles(std::vector<OfferTile>& tiles) override {
        for (const std::string& sale : sales.GetAvailableSales())
            tiles.push_back({OfferType::SaleOffer, sale, "sale", "", sales.TimeLeft(sale), [sale] { ShowWindowOf(sale, "offer_widget"); }});
    }
    OffersSaleController& sales = Inject();
};

/// Tells of each sale once.
class ShowOffersSaleWindowActivity : public LobbyStep {
    bool IsWanted() const override { return !sales.GetNotShownSaleOfferId().empty(); }
    DateTime Ends() const override { return Clock::UtcNow() + sales.TimeLeft(sales.GetNotShownSaleOfferId()); }
    Task<> Show() override {
        // The name is taken before ShowWindow marks the sale; asked afterwards, the controller
        // would name another sale or none.
        const std::string sale = sales.GetNotShownSaleOfferId();
        sales.ShowWindow(sale);
        co_await ShowWindowOf(sale, "lobby");
    }
    OffersSaleController& sales = Inject();
};

const Installer showOffersSaleWindowActivityInstaller("ShowOffersSaleWindowActivity", [](Container& c) {
    LobbySteps<ShowOffersSaleWindowActivity>::Bind(c);
    c.Single<SaleTiles>().As<IOfferTiles>();
});
}
}
