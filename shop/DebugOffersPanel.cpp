/*
 * Builds the debug pages for offers: what is sold, what runs at dates, the lots of the bank, the
 * display counters and the player values that decide which offers appear. DebugOffersPanel is the
 * entry and opens the other pages. In each page, List reads the current values into rows, and the
 * buttons call the controllers or write into the player state when they are pressed. Because
 * presses come later than the listing, the callbacks keep copies of ids and offers and fetch the
 * state anew.
 */
#include "core/IStateProvider.h"
#include "core/debug/DebugPage.h"
#include "core/events/StateEvents.h"
#include "core/time/OffTimerDataUtils.h"
#include "core/time/TimeController.h"
#include "core/time/TimeDataExtensions.h"
#include "messages/CyclicOfferState.h"
#include "messages/EndlessOfferState.h"
#include "messages/MoneyboxState.h"
#include "messages/OfferState.h"
#include "messages/OffersState.h"
#include "messages/PlayerState.h"
#include "messages/PurchaseInfo.h"
#include "messages/PurchasesState.h"
#include "shop/ConditionOfferObserver.h"
#include "shop/OffersAvgBillCalculator.h"
#include "shop/OffersController.h"
#include "shop/TimedOffer.h"
#include "shop/bank/BankOffersController.h"
#include "shop/crystalsale/BankCrystalSaleFacade.h"
#include "shop/personal/OfferWindow.h"
#include "shop/personal/WinLoseOffers.h"
#include "shop/purchases/PurchasesController.h"
#include "shop/revolver/RevolverOffers.h"
#include "shop/sales/OffersSaleController.h"
#include "state/PlayerStateUtils.h"
#include "state/wallet/WalletController.h"
#include "ui/windows/WindowManager.h"
#include <set>

namespace velmora {
namespace {

/// All that is sold, type by type.
class DebugOfferTypesTabPanel : public DebugPage {
    void List(DebugRows& rows) override {
        // GPSRewardOffer serves as the upper bound of the types, here and in the display counters.
        // A type with a greater value would not be listed.
        for (int type = 0; type <= int(OfferType::GPSRewardOffer); ++type)
            if (const std::vector<OfferPtr> offers = controller.FindOffers(OfferType(type)); !offers.empty()) {
                rows.Text("{0}", OfferType(type));
                for (const OfferPtr& offer : offers)
                    rows.Text("{0}: {1}", offer->OfferId, purchases.PriceText(*offer))
                        .Button("Buy " + offer->OfferId, [this, offer] { return purchases.InitiatePurchase(offer, {"debug"}); })
                        .Button("Show " + offer->OfferId,
                                [this, offer] { windows.ShowWindow<OfferWindow>("debug", offer, std::string("debug")); });
            }
    }
    OffersController& controller = Inject();
    PurchasesController& purchases = Inject();
    WindowManager& windows = Inject();
};

/// Lots of the bank that end and rest.
class DebugBankOffersView : public DebugPage {
    void List(DebugRows& rows) override {
        rows.Text("On sale: {0}", bank.GetOffers().size());
        for (const OfferPtr& offer : offers.FindOffers(OfferType::SmallBankOffer)) {
            // A lot with neither a timer nor a limited quantity has nothing to reset, so it gets
            // no row.
            if (!bank.HasTimer(*offer) && !bank.HasQuantity(*offer)) continue;
            // A positive rest means that the lot is in its cooldown, and the row shows that time.
            // Otherwise it shows how long the lot still runs.
            const TimeSpan rest = bank.RemainingCooldownTimeForOffer(*offer);
            rows.Text("{0}: {1} of {2} bought, {3} {4}", offer->OfferId, bank.GetPurchaseCount(*offer), offer->Quantity,
                      rest > TimeSpan() ? "rests for" : "runs for", rest > TimeSpan() ? rest : bank.RemainingTime(*offer))
                .Button("Begin anew", [this, offer] { bank.DebugResetCooldown(*offer); })
                .Button("None bought", [this, offer] { bank.ResetQuantity(*offer); });
        }
    }
    BankOffersController& bank = Inject();
    OffersController& offers = Inject();
};

/// Offers that come at dates: each can run now.
class DebugScheduledOffersView : public DebugPage {
    void List(DebugRows& rows) override {
        // The kinds are walked twice so that the timed offers stand together before the revolver
        // ones. A kind that is neither of these classes gets no row here.
        for (OfferKind& kind : kinds)
            if (auto* timed = dynamic_cast<TimedOffer*>(&kind)) Show(rows, *timed);
        for (OfferKind& kind : kinds)
            if (auto* revolver = dynamic_cast<RevolverOffers*>(&kind)) Show(rows, *revolver);
        // The keys are string literals, so the captured pointers stay valid for as long as the
        // buttons exist.
        for (const char* key : {"Sale", "SaleOfferwall"})
            rows.Text("Sale \"{0}\" ends in {1}", key, sales.TimeLeft(key))
                .Button(Format("Begin {0}", key), [this, key] { sales.DebugBegin(key, TimeSpan::FromDays(1)); })
                .Button("Begin it for a minute", [this, key] { sales.DebugBegin(key, TimeSpan::FromMinutes(1)); });
        ShowCrystalSale(rows);
        // The callback calls Box() again instead of holding a reference from the time of listing,
        // so it writes into the state as it is at that moment. Text that does not start with a
        // number is read by atoi as 0. The three fields below work the same way.
        rows.Field("Crystals in the money box", std::to_string(Box().collectedCrystals),
                   [this](const std::string& text) { Box().collectedCrystals = std::atoi(text.c_str()); });
        rows.Field("Badges of the endless offer", std::to_string(Endless().earnedBadges),
                   [this](const std::string& text) { Endless().earnedBadges = std::atoi(text.c_str()); });
        rows.Field("Its next present", std::to_string(Endless().badgesRewardStep),
                   [this](const std::string& text) { Endless().badgesRewardStep = std::atoi(text.c_str()); });
        rows.Field("Its next lot", std::to_string(Endless().step),
                   [this](const std::string& text) { Endless().step = std::atoi(text.c_str()); });
    }
    void ShowCrystalSale(DebugRows& rows) {
        rows.Text("Sale of crystals: {0}%, {1} left, {2} purchases", crystalSale.MultiplierPercent(), crystalSale.TimeLeft(),
                  crystalSale.PurchasesLeft())
            .Button("End it", [this] { crystalSale.DeactivateActiveSale(); })
            .Button("Forget", [this] { crystalSale.DebugClear(); });
        // All the percent buttons are added to this one row, hence the kept reference.
        DebugRow& items = rows.Text("Its items, for 5 minutes or 2 purchases");
        for (const int percent : BankCrystalSaleUtils::ValidMultiplierPercents)
            items.Button(Format("{0}%", percent), [this, percent] {
                // Pays out one sale item through the wallet instead of starting the sale directly.
                // The item's name is built from its data: the percent of the button, then 5
                // minutes and 2 purchases.
                wallet.Payroll({{BankCrystalSaleItemData{percent, 5, 2}.ConvertToItemName(), 1}}, {"bank_crystal_sale_debug"});
            });
    }
    void Show(DebugRows& rows, RevolverOffers& offers) {
        const RevolverOfferOfferConfig* now = offers.Current();
        rows.Text("<b>{0}</b>: {1}", offers.AnalyticsName(), now ? now->offerId : "nothing runs").Button("Forget", [&offers] {
            offers.DebugClear();
        });
        // The list goes by ids and not by what runs, so an offer can be started from here while
        // another one or none is current.
        for (const std::string& id : offers.DebugIds())
            rows.Text("{0}", id)
                .Button(Format("Run {0}", id), [&offers, id] { offers.DebugRun(id); })
                .Button("For 5 minutes", [&offers, id] { offers.DebugRun(id, TimeSpan::FromMinutes(5)); });
        for (const RevolverOfferLotConfig* lot : offers.Lots())
            rows.Text("{0}: {1} of {2} bought, price {3}, look {4}", lot->lotId, offers.PurchaseCount(*lot), lot->quantity,
                      lot->inApp.CashId, lot->visual);
    }
    void Show(DebugRows& rows, TimedOffer& offer) {
        // Null when nothing runs, which the row says in words.
        const LiveopsConfigData* now = offer.Schedule();
        rows.Text("<b>{0}</b>: {1}", offer.KindName(), now ? now->id : "nothing runs").Button("Forget", [&offer] { offer.DebugForget(); });
        std::set<std::string> looks;   // one row for each, not for each date
        // Several dates can share one setting and skin. The first of them gets the row, and its id
        // is the one that both buttons run.
        for (const LiveopsConfigData& each : offer.Dates().schedules)
            if (looks.insert(each.settingId + each.skinId).second)
                rows.Text("{0} {1}", each.settingId, each.skinId)
                    .Button(Format("Run {0}", each.settingId), [&offer, id = each.id] { offer.DebugRun(id, TimeSpan::FromDays(1)); })
                    .Button("For 5 minutes", [&offer, id = each.id] { offer.DebugRun(id, TimeSpan::FromMinutes(5)); });
    }
    // Returns a reference into the live state, so an assignment through it changes the state
    // itself. It is meant for use at once and not for keeping, as the objects on the way can be
    // replaced.
    CurrentMoneybox& Box() { return state.State().offers.OrNew().moneybox.OrNew().currentMoneybox.OrNew(); }
    CurrentEndless& Endless() { return state.State().offers.OrNew().endlessOffer.OrNew().currentEndless.OrNew(); }

    All<OfferKind> kinds = Inject();
    OffersSaleController& sales = Inject();
    BankCrystalSaleFacade& crystalSale = Inject();
    WalletController& wallet = Inject();
    IStateProvider& state = Inject();
};

/// How often offers were shown: conditions ask for that.
class OffersDisplayCounterPanel : public DebugPage {
    void List(DebugRows& rows) override {
        rows.Text("Shown: {0}", observer.GetTotalOffersShown());
        for (int number = 0; number <= int(OfferType::GPSRewardOffer); ++number) {
            // An owned string, because the buttons below need the name after this loop has ended.
            const std::string type(ToText(OfferType(number)));
            // A value without a name is turned into its number as text, which is how gaps in the
            // enumeration are recognised.
            if (type == std::to_string(number)) continue;   // there is none
            // Pressing "-1" at a count of 0 changes nothing, since OfferShown refuses a result
            // below zero.
            rows.Text("{0}: {1}", type, observer.GetOffersShownByType(type))
                .Button("-1", [this, type] { observer.OfferShown(type, -1); })
                .Button("+1", [this, type] { observer.OfferShown(type); });
        }
    }
    ConditionOfferObserver& observer = Inject();
};

/// What decides which offers a player sees: his tier, what he pays, how long he plays.
class DebugOffersPanel : public DebugPage {
    void List(DebugRows& rows) override {
        rows.Open<DebugOfferTypesTabPanel>("All offers");
        rows.Open<DebugScheduledOffersView>("Offers at dates");
        rows.Open<DebugBankOffersView>("Lots of the bank");
        rows.Open<OffersDisplayCounterPanel>("How often they were shown");
        for (const RunningOffer& running : offers.Running())
            rows.Text("{0} runs until {1}", running.offer->OfferId, running.end.ToText("dd.MM. HH:mm"));

        // The callbacks given to Count return int& explicitly. Without that the lambda would
        // return a copy, and the buttons would change only the copy.
        Count(rows, "Tier", [this]() -> int& { return Saved().currentPlayerTier; }).Button("Drop by time", [this] {
            offers.TryDropTier();
        });
        Count(rows, "Step of cyclic offers", [this]() -> int& { return Saved().cyclicOfferState.OrNew().offerStep; });
        Count(rows, "Step of offers after a win", [this]() -> int& { return Saved().winOffer.OrNew().step; });
        Count(rows, "Step of offers after a loss", [this]() -> int& { return Saved().loseOffer.OrNew().step; }).Button("Begin one", [this] {
            SetLoseOffer();
        });
        Count(rows, "Step of small offers", [this]() -> int& { return Saved().microInAppOfferState.OrNew().offerStep; });
        rows.Field("Crystals", std::to_string(wallet.Commons.CurrentCrystals()), [this](const std::string& text) { SetCrystals(text); });

        rows.Text("Mean purchase of 30 days: {0:F2} dollars", avgCalc.GetAvgBill(30))
            .Button("-0.5", [this] { avgCalc.SetDebugBillOffset(-0.5f); })
            .Button("+0.5", [this] { avgCalc.SetDebugBillOffset(0.5f); })
            .Button("Never bought anything", [this] { DropBill(); });
        // The install date itself is moved, so "A day earlier" makes the shown age one day
        // greater. "Now" adds the whole distance from the install date to the present, which
        // brings the age to zero.
        rows.Text("Installed {0} days ago", PlayerStateUtils::ElapsedSinceInstall(state.State(), time.DateTimeNowUtc()).Days())
            .Button("A day earlier", [this] { MoveInstallDate(TimeSpan::FromDays(-1)); })
            .Button("A day later", [this] { MoveInstallDate(TimeSpan::FromDays(1)); })
            .Button("Now", [this] { MoveInstallDate(time.DateTimeNowUtc() - ToDateTime(state.State().installDate)); });
    }

    OffersState& Saved() { return state.State().offers.OrNew(); }
    // Makes a row with a number and its two step buttons. The number comes as a function, so each
    // press reaches the value in the current state. The row is returned so that the caller can add
    // buttons of its own.
    DebugRow& Count(DebugRows& rows, const char* name, std::function<int&()> number) {
        auto change = [number](int by) {
            // The lower bound is 0: at 0, "-1" leaves 0, and at 2 it gives 1. There is no upper
            // bound here.
            number() = std::max(0, number() + by);
            StateChangedEvent::Fire();
        };
        return rows.Text("{0}: {1}", name, number()).Button("-1", [change] { change(-1); }).Button("+1", [change] { change(1); });
    }
    /// Also while the last one rests.
    void SetLoseOffer() {
        // The timer has to be replaced before GetOffer is called, or the call would still meet the
        // old one. The returned offer is not needed; the call is made for its effect.
        Saved().loseOffer.OrNew().timer = OffTimerDataUtils::CreateInitializedData();
        loseOffers.GetOffer();
    }
    void SetCrystals(const std::string& text) {
        int wanted = 0;
        // Text that is no whole number, or a negative one, ends here before the wallet is touched.
        if (!TryParseWhole(text, wanted) || wanted < 0) return;
        // Sets an exact amount by taking all the crystals and giving the wanted number in one
        // exchange. With 120 held and 50 wanted, 120 go out and 50 come in.
        wallet.Exchange({{ItemIds::Crystals, wallet.Commons.CurrentCrystals()}}, {{ItemIds::Crystals, wanted}}, {"debug", "set_crystals"});
    }
    void DropBill() {
        // The purchase history is replaced by an empty one, and the offset from the two buttons is
        // dropped with it, so that it does not go on shifting the mean. The event comes last, when
        // both are done.
        state.State().purchases = New<PurchasesState>();
        avgCalc.DropDebugBillOffset();
        StateChangedEvent::Fire();
    }
    void MoveInstallDate(TimeSpan by) {
        AddTime(state.State().installDate, by);
        StateChangedEvent::Fire();
    }

    OffersController& offers = Inject();
    LoseOffersController& loseOffers = Inject();
    OffersAvgBillCalculator& avgCalc = Inject();
    WalletController& wallet = Inject();
    TimeController& time = Inject();
    IStateProvider& state = Inject();
};

// Constructed at program start as a static object, which enters the page under its title; nothing
// else here refers to it.
const DebugPageEntry offersPage("Offers", TypeOf<DebugOffersPanel>());
}
}
