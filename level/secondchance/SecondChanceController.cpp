/*
 * Sells the player another go when an objective ends the level. The objective that stopped it
 * selects an offer from the configuration, the wallet and earlier purchases in this level set the
 * price, and a purchase debits first and then runs the offer's actions on objectives and boosters.
 * Offer, price and stopping objective are worked out anew on each call, so their answers can
 * change as soon as the wallet or the objectives do. The counters start over with Level_Started.
 */
#include "level/secondchance/SecondChanceController.h"
#include "core/EventManager.h"
#include "core/IStateProvider.h"
#include "core/Installer.h"
#include "core/SceneSingleton.h"
#include "core/events/LevelEvents.h"
#include "core/events/StateEvents.h"
#include "engine/Log.h"
#include "engine/object/Container.h"
#include "level/early/EarlyLevelCompletionFacade.h"
#include "level/goals/ObjectivesController.h"
#include "level/people/Guest.h"
#include "level/session/LevelController.h"
#include "level/stations/Suite.h"
#include "messages/PlayerState.h"
#include "messages/ProgressState.h"
#include "state/configs/ApplicationConfig.h"
#include "state/configs/LocksController.h"
#include "state/wallet/BoostersController.h"
#include "state/wallet/WalletController.h"
#include <algorithm>

namespace velmora {

static const Installer secondChanceInstaller("SecondChanceInstaller",
                                             [](Container& c) { c.Single<SecondChanceController>().As<IStateControllerInterface>(); });

void SecondChanceController::Init() { Listen<&SecondChanceController::ResetLevel>(); }

void SecondChanceController::ResetLevel(const Level_Started& level) {
    isGrandPrix = level.LevelInfo && level.LevelInfo->IsGrandPrix;
    usedChancesCount = offerIteration = 0;
    couponUsedLastTime = false;
}

// The first match in the order of Objectives wins when several would end the level. Null means
// that none does, and then nothing is offered.
const ILevelObjective* SecondChanceController::StoppingObjective() const {
    auto stops = [](const ILevelObjective* objective) { return objective->IsActive() && objective->ForceLevelEnd(); };
    auto found = std::ranges::find_if(objectives.Objectives, stops);
    return found == objectives.Objectives.end() ? nullptr : *found;
}

// A guest in a suite for waiting still has his move ahead of him; one in any other suite is not
// counted again. Without a suite, a SuiteTypeBeforeReset rules him out too.
static bool WillMoveIn(const Guest* guest) {
    const bool hasGivenUp = guest->Order() && guest->Order()->State() == Order_State::EXPIRED;
    if (guest->IsEvicted() || hasGivenUp || !guest->WantsSuite()) return false;
    return guest->Suite() ? guest->Suite()->IsForWaiting() : !guest->SuiteTypeBeforeReset;
}

/// He does so when he pays, if nobody ever let him wait.
static bool WillSmile(const Guest* guest) {
    const bool isPaying = guest->Order() && guest->Order()->State() != Order_State::COMPLETE;
    return !guest->IsEvicted() && guest->WantsSuite() && guest->isSmiling && (guest->Suite() || !guest->SuiteTypeBeforeReset || isPaying);
}

/// Too little is left to do for those who are here or still come: more time alone can't bring what is missing.
bool SecondChanceController::AreGuestsMissing() const {
    const IScoreObjective& score = objectives.ScoreObjective;
    const IGuestObjective& guests = objectives.GuestsObjective;
    SceneSingleton<LevelController> session;
    const LevelInfo* level = session ? session->FindActualLevelInfo() : nullptr;
    if (!guests.IsActive() || !level) return false;
    // With a goal of 10, a score of 6, 2 guests to come and 1 present who qualifies, 4 are missing
    // and at most 3 can be had, so guests are missing. The max keeps the number to come from
    // falling below zero.
    const int missing = score.CurrentGoal() - score.CurrentScore(), coming = std::max(0, guests.TotalGuests() - guests.GuestsSpawned());
    auto most = [coming](auto bringsOne) { return coming + int(std::ranges::count_if(Guest::EnabledGuests(), bringsOne)); };
    switch (score.Type()) {
        case ObjectiveType::Key:
        case ObjectiveType::MatchKey: return missing > most(&WillMoveIn);
        case ObjectiveType::Smile: return missing > most(&WillSmile);
        default: return missing > early->WorthOfRemainingWork(*level, score.Type());
    }
}

std::vector<SheetOfferActionData> SecondChanceController::CurrentAvailableOffer() const {
    const ILevelObjective* stopping = StoppingObjective();
    if (!stopping || locks.IsLocked("SecondChance")) return {};
    const SecondChanceDataSet& data = config.DataSet();
    // Time that runs out while guests are missing is treated as a lack of guests, so that the
    // offers for Guests are searched instead of those for Time.
    const ObjectiveType lacking = stopping->Type() == ObjectiveType::Time && AreGuestsMissing() ? ObjectiveType::Guests : stopping->Type();
    // An affordable coupon holds the offer at its first stage, whatever offerIteration has
    // reached.
    const SheetOfferData* offer = data.FindOffer(lacking, CanAffordSecondChanceCoupon() ? 0 : offerIteration, isGrandPrix);
    if (!offer) return {};
    std::vector<SheetOfferActionData> actions = data.Actions(*offer);
    // One action that can't be done withdraws the whole offer, since a single price covers them
    // all.
    const bool isPossible = std::ranges::all_of(actions, [this](const SheetOfferActionData& action) { return IsAvailable(action); });
    return isPossible ? actions : std::vector<SheetOfferActionData>();
}

bool SecondChanceController::CanAffordSecondChanceCoupon() const {
    const CashData* coupon = config.DataSet().FindCouponCashDataPrice();
    return coupon && wallet.CanAfford(*coupon);
}

CashData SecondChanceController::Price() const {
    if (CanAffordSecondChanceCoupon()) return *config.DataSet().FindCouponCashDataPrice();
    if (const std::vector<CashData> ofRace =
            isGrandPrix ? config.DataSet().GetGrandPrixOfferPrices(offerIteration) : std::vector<CashData>();
        !ofRace.empty()) {
        // The order of the variants is an order of preference. When none can be paid the first is
        // still returned, so there is a price to show and CanPurchase() refuses it.
        const auto payable = std::ranges::find_if(ofRace, [this](const CashData& price) { return wallet.CanAfford(price); });
        return payable == ofRace.end() ? ofRace[0] : *payable;
    }
    const SheetMainData& prices = config.DataSet().sheetMainData;
    // With a base of 9 and a step of 6, the price runs 9, 15, 21 as offerIteration goes 0, 1, 2.
    CashData price{{ItemIds::Crystals, prices.PriceCrystals + offerIteration * prices.PriceProgressionCrystals}};
    price.CashId = "SecondChanceCorePrice";
    return price;
}

bool SecondChanceController::CanPurchase() const { return wallet.CanAfford(Price()); }

bool SecondChanceController::UseSecondChance() {
    // Offer, stopping objective and price are read before the debit and the actions. Spending the
    // last coupon would change the price and the offer, and added time can leave no stopping
    // objective to report in the event.
    const std::vector<SheetOfferActionData> actions = CurrentAvailableOffer();
    const Ref<ILevelObjective> stopping = const_cast<ILevelObjective*>(StoppingObjective());
    const CashData price = Price();
    if (actions.empty() || !CanPurchase() || !wallet.Debit(price, {"second_chance", "second_chance"})) return false;
    for (const SheetOfferActionData& action : actions) try {
            Execute(action);
        } catch (const std::exception& e) {
            Log::Error("Second chance: {0} failed. {1}", action.Action, e.what());
        }   // it is paid for: go on

    const bool isCoupon = price.GetCurrency(CurrencyName::SecondChanceCoupon) > 0;
    // Only the first coupon of a run moves the offer and the crystal price on. Coupon, coupon,
    // crystals takes offerIteration to 1, 1, 2, while usedChancesCount goes 1, 2, 3.
    if (!isCoupon || !couponUsedLastTime) ++offerIteration;
    couponUsedLastTime = isCoupon;
    ++usedChancesCount;
    ++state.State().progress.OrNew().usedSecondChancesCount;
    StateChangedEvent::Fire();
    EventManager::Fire(Game_SecondChanceUsed{usedChancesCount, stopping});
    return true;
}

bool SecondChanceController::IsAvailable(const SheetOfferActionData& action) const {
    return action.Action != "add_guest" || objectives.GuestsObjective.IsAddGuestAvailable();
}

void SecondChanceController::Execute(const SheetOfferActionData& action) {
    if (action.Action == "add_time") objectives.TimeObjective.AddTime(float(action.Amount));
    else if (action.Action == "add_guest") objectives.GuestsObjective.AddGuests(action.Amount);
    else if (action.Action == "forgive_mistakes") {
        // All three are reset together, whichever of them stopped the level.
        objectives.NoTrash.Reset();
        objectives.NoBanished.Reset();
        objectives.NoExpired.Reset();
    } else if (BoosterName booster{}; FromText(action.Name, booster)) {
        // Reached by any other action whose Name is a BoosterName. A name that isn't one does
        // nothing here; Check() throws on such a record.
        boosters.AddFreeBooster(booster);
        boosters.ActivateBooster(booster);
        boosters.TrySpendBooster(booster);
    }
}

}
