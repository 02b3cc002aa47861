/*
 * Brings the holiday sale into the lobby in two ways: as a tile while it runs, and as a window
 * that opens by itself. Both ask the facade whether the sale is on and lead to the same window,
 * with a different source text for the statistics.
 */
#include "core/Installer.h"
#include "engine/object/Container.h"
#include "shop/OfferTiles.h"
#include "shop/OfferUtils.h"
#include "shop/holidaysale/HolidaySaleOfferFacade.h"
#include "shop/holidaysale/HolidaySaleOfferWindow.h"
#include "ui/IBankUIProvider.h"
#include "ui/activities/LobbyStep.h"
#include "ui/windows/WindowManager.h"

namespace velmora {
namespace {

class HolidaySaleTile : public RunningOfferTiles {
public:
    HolidaySaleTile() : RunningOfferTiles({OfferType::HolidaySaleOffer}) {}
    void AddTiles(std::vector<OfferTile>& tiles) override {
        // The order matters: Setting() is null without a schedule. IsActive is needed besides,
        // because the facade's Running() also names a sale that is switched off.
        if (sale.IsActive() && OfferUtils::CanScheduleBeShownInCurrentLobby(sale.Setting()->availableMenuTypes))
            RunningOfferTiles::AddTiles(tiles);
    }

private:
    void Open(const OfferPtr&) override { windows.ShowWindow<HolidaySaleOfferWindow>("offer_widget", std::string("offer_widget")); }
    HolidaySaleOfferFacade& sale = Inject();
};

/// Opens the sale once a day.
class ShowHolidaySaleOfferActivity : public LobbyStep {
    bool IsWanted() const override { return IBankUIProvider::IsStoreReady() && sale->IsActive() && !sale->WasDisplayedToday(); }
    Task<> Show() override {
        // Copied before the wait, as the schedule can end or give way to another one meanwhile.
        const std::string shown = sale->Schedule()->id;
        co_await windows.ShowWindowCoroutine<HolidaySaleOfferWindow>("lobby", std::string("auto_show"));
        // OnDisplayOffer marks whichever schedule is current. Without this comparison a sale that
        // took over during the wait would lose its own opening for the day.
        if (sale->Schedule() && sale->Schedule()->id == shown) sale->OnDisplayOffer();
    }

    Lazy<HolidaySaleOfferFacade> sale = Inject();
};

const Installer showHolidaySaleOfferActivityInstaller("ShowHolidaySaleOfferActivity",
                                                      [](Container& c) { c.Single<HolidaySaleTile>().As<IOfferTiles>(); });
const LobbySteps<ShowHolidaySaleOfferActivity> window;

}
}
