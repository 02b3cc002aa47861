/*
 * Brings the endless offer into the lobby in two ways. A tile opens its window when the player
 * taps it, and a lobby step opens the window by itself when EndlessOffersController says that it
 * is due. Both show the same window and differ in the source that they give to the statistics.
 */
#include "core/Installer.h"
#include "engine/object/Container.h"
#include "shop/OfferTiles.h"
#include "shop/OffersContentController.h"
#include "shop/chain/EndlessOfferWindow.h"
#include "shop/chain/EndlessOffersController.h"
#include "ui/IBankUIProvider.h"
#include "ui/activities/LobbyStep.h"
#include "ui/windows/WindowManager.h"

namespace velmora {
namespace {

struct EndlessOfferTile : RunningOfferTiles {
    EndlessOfferTile() : RunningOfferTiles({OfferType::EndlessOffer}) {}
    // The offer is not needed: the window asks the controller for the chain that runs.
    void Open(const OfferPtr&) override { windows.ShowWindow<EndlessOfferWindow>("offer_widget", std::string("offer_widget")); }
};

/// Opens it when it has begun, and again some hours later.
class ShowEndlessOfferActivity : public LobbyStep {
    bool IsWanted() const override {
        // The order matters: IsWindowDue is false without settings, so Settings() can be
        // dereferenced after it.
        return IBankUIProvider::IsStoreReady() && chain->IsWindowDue() &&
               looks.IsReady(looks.GetWindow(chain->Settings()->Window, "window_endless_def"));
    }
    Task<> Show() override {
        // Noted before the window opens, so the cooldown counts from the opening and not from the
        // closing. The tile does not call this.
        chain->OnDisplayOffer();
        co_await windows.ShowWindowCoroutine<EndlessOfferWindow>("lobby", std::string("auto_show"));
    }

    Lazy<EndlessOffersController> chain = Inject();
    OffersContentController& looks = Inject();
};

const Installer showEndlessOfferActivityInstaller("ShowEndlessOfferActivity",
                                                  [](Container& c) { c.Single<EndlessOfferTile>().As<IOfferTiles>(); });
const LobbySteps<ShowEndlessOfferActivity> window;

}
}
