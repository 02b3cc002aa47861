/*
 * Brings running hotel offers before the player in three ways: as tiles that count down, as
 * windows opened from a hotel on the map, and as windows that the lobby opens by itself. The
 * installer registers the first two, the constants at the end register the lobby steps. None of
 * them remembers which offers run: they ask the facades each time and hand on the ScheduleId.
 */
#include "core/Installer.h"
#include "core/time/TimeController.h"
#include "engine/object/Container.h"
#include "hotels/map/HotelMapsOfferWindowShower.h"
#include "level/offers/HotelOfferWindows.h"
#include "shop/OfferTiles.h"
#include "shop/OfferUtils.h"
#include "shop/purchases/PurchasesController.h"
#include "ui/IBankUIProvider.h"
#include "ui/activities/LobbyStep.h"
#include "ui/windows/WindowManager.h"

namespace velmora {

class JournalWindow;
namespace {

/// A tile for each hotel that is on sale for some time.
class HotelOfferTiles : public IOfferTiles {
    void AddTiles(std::vector<OfferTile>& tiles) override {
        for (HotelSaleOfferFacadeBase& branch : sales) Add(tiles, branch);
        Add(tiles, groups);
    }

    void Add(std::vector<OfferTile>& tiles, HotelOffers& offers) {
        for (const RunningOffer& running : offers.Running()) {
            // A quiet one has no clock, and a tile needs an end to count down to.
            if (running.isQuiet) continue;
            const std::optional<HotelOffers::ActiveOffer> offer = offers.FindActive(running.id);
            if (!OfferUtils::CanScheduleBeShownInCurrentLobby(offer->ScheduleData->availableMenuTypes)) continue;
            // The tap may come long after this list was made, so the tile keeps the id and looks
            // the offer up again before it opens a window. Id and type are copied, because
            // `running` is gone after its turn of the loop.
            tiles.push_back({running.offer->OfferType, running.id, running.offer->Widget, "", running.end - time.DateTimeNowUtc(),
                             [&offers, id = running.id, type = running.offer->OfferType] {
                                 if (offers.FindActive(id)) ShowHotelOffer(type, id, "offer_widget");
                             }});
        }
    }

    All<HotelSaleOfferFacadeBase> sales = Inject();
    GroupSalePremiumHotelOfferFacade& groups = Inject();
    TimeController& time = Inject();
};

/// Opens the sales from the hotels that they sell: what has a clock gives more for the same money, and comes first.
class HotelSalesOnMap : public HotelMapsOfferWindowShower {
    bool TryShowOfferWindow(const std::string& hotel, const std::string& source) override {
        if (!IBankUIProvider::IsStoreReady()) return false;
        // The kind is the outer loop, so that a Scheduled sale in the last branch still goes
        // before a Map sale in the first.
        for (const HotelSaleOfferSubType subType : {HotelSaleOfferSubType::Scheduled, HotelSaleOfferSubType::Map})
            for (HotelSaleOfferFacadeBase& branch : sales)
                if (const auto offer = branch.TryGetActiveHotelRewardOffer(hotel, subType); offer)
                    return ShowHotelOffer(offer->Offer->OfferType, offer->ScheduleId, source), true;
        return false;
    }
    bool IsOnItsWay(const std::string& hotel) override { return purchases.IsOnItsWay(hotel); }

    All<HotelSaleOfferFacadeBase> sales = Inject();
    PurchasesController& purchases = Inject();
};

/// Opens the window of an offer by itself, once.
template <class Facade, class Window> class ShowHotelOfferActivity : public LobbyStep {
protected:
    virtual std::optional<HotelOffers::ActiveOffer> NotShown() const { return facade->GetNotShownActiveOffer(); }
    Lazy<Facade> facade = Inject();

private:
    // While the store is not ready nothing is marked as shown, so the offer keeps its turn for
    // later.
    bool IsWanted() const override { return IBankUIProvider::IsStoreReady() && NotShown(); }
    Task<> Show() override {
        // The id is taken before the wait. Meanwhile the offer may end, and asking NotShown()
        // again afterwards could mark another one that was never opened.
        const std::string id = NotShown()->ScheduleId;
        co_await windows.ShowWindowCoroutine<Window>("lobby", id, std::string("auto_show"));
        facade->SetShownOffer(id);
    }
};

struct ShowHotelSaleOfferActivity : ShowHotelOfferActivity<BonusHotelSaleOfferFacade, HotelSaleOfferWindow> {};
struct GroupSalePremiumHotelOfferActivity : ShowHotelOfferActivity<GroupSalePremiumHotelOfferFacade, GroupSalePremiumHotelOfferWindow> {};

/// That one may come while the player looks at his upgrades.
class ShowHotelOpenOfferActivity : public ShowHotelOfferActivity<HotelOpenOfferFacade, HotelOpenOfferWindow> {
    bool MayBegin() const override { return windows.IsFree() || windows.IsWindowOpenedAndShown<JournalWindow>(); }
    // Narrower than the base's: an offer that furnishes another hotel is passed over and stays
    // unmarked until the player is there.
    std::optional<HotelOffers::ActiveOffer> NotShown() const override {
        std::optional<HotelOffers::ActiveOffer> offer = facade->CurrentHotelActiveOffer();
        return offer && !facade->IsShownOffer(offer->ScheduleId) ? offer : std::nullopt;
    }
};

const Installer hotelOffersInLobbyInstaller("HotelOffersInLobby", [](Container& c) {
    c.Single<HotelOfferTiles>().As<IOfferTiles>();
    c.Single<HotelSalesOnMap>().As<HotelMapsOfferWindowShower>();
});
const LobbySteps<ShowHotelSaleOfferActivity> showSale;
const LobbySteps<ShowHotelOpenOfferActivity> showFurniture;
const LobbySteps<GroupSalePremiumHotelOfferActivity> showGroup;

}
}
