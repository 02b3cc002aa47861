/*
 * Gives testers a page that lists each kind of hotel offer with what runs now and what could run.
 * The buttons go straight to the facades: they begin a schedule for a day or five minutes, open
 * the window of a running offer, or forget a kind altogether. Furniture has one more button, which
 * resets the upgrades that its offer would bring.
 */
#include "core/debug/DebugPage.h"
#include "engine/Log.h"
#include "level/offers/HotelOfferWindows.h"
#include "level/upgrades/UpgradesController.h"
#include "state/progress/ProgressControllerFacade.h"

namespace velmora {
namespace {

/// Offers about hotels: each can begin now, and be forgotten.
class DebugHotelOffersPage : public DebugPage {
    void List(DebugRows& rows) override {
        for (HotelSaleOfferFacadeBase& branch : sales) Show(rows, branch);
        Show(rows, furniture);
        rows.Button("Take its upgrades from this hotel", [this] { TakeUpgrades(); });
        Show(rows, groups);
    }

    // Works on the hotel where the player is now. Without affected upgrades it logs the error and
    // the loop has no turns.
    void TakeUpgrades() {
        const LevelId level = progress.CurrentProgress().CurrentLevelId();
        const std::vector<std::string> affected = furniture.GetAffectedUpgradeIds(progress.CurrentProgress().Id(), level);
        if (affected.empty()) Log::Error("HotelOpenOfferWallet. Affected Upgrades are null or empty. Hotel:'{0}'", level.ToString());
        for (const std::string& id : affected) upgrades.ForceUpgrade(id, 0);
    }
    void Show(DebugRows& rows, HotelOffers& offers) {
        rows.Text("<b>{0}</b>", offers.KindName()).Button("Forget", [&offers] { offers.DebugForget(); });
        // These rows go by ScheduleId, which may carry a date, because that is the id under which
        // an offer runs and its window finds it.
        for (const HotelOffers::ActiveOffer& each : offers.ActiveOffers())
            rows.Text("{0} runs until {1}", each.ScheduleId, each.End.ToText("dd.MM. HH:mm"))
                .Button("Show " + each.ScheduleData->scheduleId, [this, type = each.Offer->OfferType, id = each.ScheduleId] {
                    CloseScreen();
                    ShowHotelOffer(type, id, "debug");
                });
        // These rows go by the plain id from the settings, which DebugLaunch takes. The buttons
        // copy it and hold the facade by reference.
        for (const HotelOfferScheduleData* each : offers.Schedules())
            rows.Text("{0}", each->scheduleId)
                .Button("Run " + each->scheduleId, [&offers, id = each->scheduleId] { offers.DebugLaunch(id, TimeSpan::FromDays(1)); })
                .Button("For 5 minutes", [&offers, id = each->scheduleId] { offers.DebugLaunch(id, TimeSpan::FromMinutes(5)); });
    }

    All<HotelSaleOfferFacadeBase> sales = Inject();
    HotelOpenOfferFacade& furniture = Inject();
    GroupSalePremiumHotelOfferFacade& groups = Inject();
    UpgradesController& upgrades = Inject();
    ProgressControllerFacade& progress = Inject();
};

const DebugPageEntry hotelOffersPage("Hotel offers", TypeOf<DebugHotelOffersPage>());
}
}
