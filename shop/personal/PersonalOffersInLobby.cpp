/*
 * Brings personal offers into the lobby in two ways: as tiles for those that are running, and as
 * lobby steps that open the next cyclic, in-app or win offer by themselves. In a step, IsWanted
 * chooses an offer and keeps it, Show takes it out, makes it current at its controller and opens
 * the window. Leaving forgets a choice that wasn't shown.
 */
#include "core/Installer.h"
#include "engine/object/Container.h"
#include "shop/OfferTiles.h"
#include "shop/OffersContentController.h"
#include "shop/personal/CyclicOffersController.h"
#include "shop/personal/OfferWindow.h"
#include "shop/personal/OffersControllerProxy.h"
#include "shop/personal/WinLoseOffers.h"
#include "ui/IBankUIProvider.h"
#include "ui/activities/LobbyStep.h"
#include "ui/windows/WindowManager.h"

namespace velmora {
namespace {

/// Each offer that has its time stands in the lobby until that is over.
class PersonalOfferTiles : public RunningOfferTiles {
public:
    PersonalOfferTiles() : RunningOfferTiles({OfferType::CyclicOffer, OfferType::MicroInApp, OfferType::LoseOffer}) {}

private:
    void Open(const OfferPtr& offer) override {
        cyclic.ShowOffer(*offer);
        microInApp.ShowOffer(*offer);
        windows.ShowWindow<OfferWindow>("offer_widget", offer, std::string("offer_widget"));
    }

    CyclicOffersController& cyclic = Inject();
    MicroInAppOffersController& microInApp = Inject();
};

/// Opens the next offer when its time has come.
template <class Controller, OfferType type> class ShowOfferActivity : public LobbyStep {
public:
    std::string ActivityId() const override { return Format("ShowOfferActivity_{0}", type); }
    void OnLeave() override { offer = nullptr; }
    bool IsWanted() const override {
        if (!IBankUIProvider::IsStoreReady()) return false;
        // The choice is kept while its window or widget isn't ready yet, so asking again doesn't
        // choose again, nor report its source to statistics again.
        if (!offer) offer = Choose();
        return offer && looks.IsReady(looks.GetWindow(offer->Window)) && looks.IsReady(looks.GetWidget(offer->Widget));
    }

private:
    OfferPtr Choose() const {
        const OfferPtr next = controller->GetOffer();
        // A win offer is shown as its controller chose it. A null has to go back directly, because
        // the proxy reads the type of what it is given.
        return next && type != OfferType::WinOffer ? recommendations.GetOffer(next) : next;
    }

    Task<> Show() override {
        // Emptying the member lets the next IsWanted choose anew, while the local pointer keeps
        // this offer alive until the window has closed.
        const OfferPtr shown = std::exchange(offer, nullptr);
        controller->SetCurrentOffer(*shown);
        std::function<void()> onDropOffer;
        // Only a win offer is dropped when he refuses it. For the others the callback stays empty,
        // and the window merely hides.
        if constexpr (type == OfferType::WinOffer) onDropOffer = [this] { controller->DropActiveOffer(); };
        else controller->ShowOffer(*shown);
        co_await windows.ShowWindowCoroutine<OfferWindow>("lobby", shown, std::string("auto_show"), onDropOffer);
    }

    mutable OfferPtr offer;   // found once, it is the one that will be shown
    Lazy<Controller> controller = Inject();
    OffersControllerProxy& recommendations = Inject();
    OffersContentController& looks = Inject();
};

const Installer showOfferActivityInstaller("ShowOfferActivity", [](Container& c) { c.Single<PersonalOfferTiles>().As<IOfferTiles>(); });
const LobbySteps<ShowOfferActivity<CyclicOffersController, OfferType::CyclicOffer>,
                 ShowOfferActivity<MicroInAppOffersController, OfferType::MicroInApp>,
                 ShowOfferActivity<WinOffersController, OfferType::WinOffer>>
    steps;

}
}
