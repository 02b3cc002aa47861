/*
 * Puts the two kinds of rows into the lobby: as tiles that open the matching window on a tap, and
 * as lobby steps that open it unasked. One template serves both steps, with the controller saying
 * when a window is due and the window type saying what to show.
 */
#include "core/Installer.h"
#include "engine/object/Container.h"
#include "shop/OfferTiles.h"
#include "shop/row/ConsecutiveOfferWindow.h"
#include "shop/row/MosaicOffersController.h"
#include "shop/row/StarterPackOffersController.h"
#include "ui/IBankUIProvider.h"
#include "ui/activities/LobbyStep.h"
#include "ui/windows/WindowManager.h"

namespace velmora {
namespace {

class RowTiles : public RunningOfferTiles {
public:
    RowTiles() : RunningOfferTiles({OfferType::StarterPackOffer, OfferType::MosaicOffer}) {}

private:
    void Open(const OfferPtr& offer) override {
        const std::string source = "offer_widget";
        if (offer->OfferType == OfferType::StarterPackOffer) windows.ShowWindow<StarterPackOfferWindow>(source, source);
        else windows.ShowWindow<MosaicOfferWindow>(source, source);
    }
};

/// Opens the window of a row by itself: once after each start, then only when it has rested for some hours.
template <class Controller, class Window> class ShowRowActivity : public LobbyStep {
    bool IsWanted() const override {
        return IBankUIProvider::IsStoreReady() && offers->IsWindowDue(!wasActivityStartedOnceAfterAppLaunch);
    }
    Task<> Show() override {
        // Set before the first wait, so IsWanted already counts this showing as the first one
        // after launch.
        wasActivityStartedOnceAfterAppLaunch = true;
        co_await Seconds(0.3);
        offers->Step();   // it may have ended meanwhile
        // The flag is true by now, so IsWanted's own argument would pass false here and could call
        // off the very first showing.
        if (!offers->IsWindowDue(true)) co_return;
        offers->OnWindowShown();
        if (!windows.CurrentWindow<Window>())   // the player may have been quicker
            co_await windows.ShowWindowCoroutine<Window>("lobby", std::string("auto_show"));
    }

    bool wasActivityStartedOnceAfterAppLaunch = false;
    Lazy<Controller> offers = Inject();
};

struct ShowStarterPackOfferActivity : ShowRowActivity<StarterPackOffersController, StarterPackOfferWindow> {};
struct ShowMosaicOfferActivity : ShowRowActivity<MosaicOffersController, MosaicOfferWindow> {};

const Installer starterPack("ShowStarterPackOfferActivity", [](Container& c) {
    LobbySteps<ShowStarterPackOfferActivity>::Bind(c);
    // RowTiles covers both offer types, so it is bound once, here, and not again for the mosaic
    // row.
    c.Single<RowTiles>().As<IOfferTiles>();
});
const LobbySteps<ShowMosaicOfferActivity> steps;

}
}
