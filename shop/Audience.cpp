/*
 * Decides whether a player belongs to those an offer or another configured thing is meant for.
 * Each rule is a static OfferFilter that puts a function under a name, and Check walks through
 * them until one refuses. Fits adds the conditions that stand beside a filter, while TakesPlace
 * asks for dates, level and conditions without any filter. The rules here fetch progress, wallet
 * and time when they run, so an answer holds for that moment and may differ at the next call.
 */
#include "shop/Audience.h"
#include "core/ILiveFeature.h"
#include "core/IStateProvider.h"
#include "core/time/TimeController.h"
#include "engine/Log.h"
#include "messages/PlayerState.h"
#include "shop/OffersAvgBillCalculator.h"
#include "shop/OffersController.h"
#include "state/PlayerStateUtils.h"
#include "state/progress/HotelsId.h"
#include "state/progress/ProgressControllerFacade.h"
#include "state/wallet/WalletController.h"

namespace velmora {

// Also registered as IConfigFilterJudge, so code that knows just the interface reaches the same
// single object.
static const Installer offersFiltersControllerInstaller("OffersFiltersController",
                                                        [](Container& c) { c.Single<OffersFiltersController>().As<IConfigFilterJudge>(); });

bool OffersFiltersController::Check(const ConfigFilter& filter, std::string_view source, bool logReason) {
    // All rules must pass, so the first refusal settles it. The log then names that rule alone,
    // even if others would have refused too.
    for (const auto& [name, passes] : OfferFilter::All()) {
        if (passes(filter)) continue;
        if (logReason) Log::Info("[OffersFiltersController] {0} : Reason: {1}", source, name);
        return false;
    }
    return true;
}

bool OffersFiltersController::Fits(const ConfigFilter& filter, const ConditionContainers& conditions, std::string_view source) {
    // The conditions are not asked once the filter has refused, and the reason for a refusal is
    // not logged on this way.
    return Check(filter, source) && conditionProvider.AreAllConditionsMet(conditions);
}

bool OffersFiltersController::TakesPlace(const LiveopsConfigData& date) const {
    // The level that counts is the current one in the core hotel, whatever other branch the player
    // has reached.
    return date.IsAt(time.DateTimeNowUtc()) && date.IsOffered(progress[HotelsId::CoreHotelId]->CurrentLevelId()) &&
           conditionProvider.AreAllConditionsMet(date.unlockConditions);
}

namespace {

const OfferFilter avgBill("AvgBill", [](const ConfigFilter& filter) {
    if (filter.FilterAvgBillDays == 0) return true;
    OffersAvgBillCalculator& calculator = Inject();
    const float bill = calculator.GetAvgBill(filter.FilterAvgBillDays);
    // The minimum is included and the maximum is not: with 1 and 2, a bill of exactly 2 is
    // refused. A minimum needs a maximum beside it, since 2 with 0 asks for a bill of at least 2
    // and below 0.
    if (filter.FilterAvgBillMin != 0) return float(filter.FilterAvgBillMin) <= bill && bill < float(filter.FilterAvgBillMax);
    // A maximum alone asks for somebody who paid, but less than that. With neither bound, the days
    // select those whose bill for that time is zero.
    return filter.FilterAvgBillMax != 0 ? 0 < bill && bill < float(filter.FilterAvgBillMax) : bill == 0;
});

const OfferFilter minLevel("MinLevel", [](const ConfigFilter& filter) {
    ProgressControllerFacade& progress = Inject();
    // An empty branch and one that is not found both fall back to Core, but only the second logs
    // an error.
    const ProgressStrategy* branch = filter.FilterLevelBranch.empty() ? nullptr : progress[filter.FilterLevelBranch];
    if (!branch && !filter.FilterLevelBranch.empty())
        Log::Error("MinLevelFilterController. Could not find progress for branch:'{0}'.", filter.FilterLevelBranch);
    return progress.IsLevelReached(filter.FilterMinLevel, branch ? branch->Id() : "Core");
});

const OfferFilter unlockLevel("UnlockMinMaxLevel", [](const ConfigFilter& filter) {
    ProgressControllerFacade& progress = Inject();
    const LevelId level = progress["Core"]->CurrentLevelId();
    // Unknown and Start mean that a bound is not set. A bound that is set includes its own level,
    // so a player exactly at the minimum or the maximum passes.
    auto asks = [](LevelId bound) { return bound != LevelId::Unknown && bound != LevelId::Start; };
    return !(asks(filter.FilterUnlockLevelMin) && level < filter.FilterUnlockLevelMin) &&
           !(asks(filter.FilterUnlockLevelMax) && level > filter.FilterUnlockLevelMax);
});

const OfferFilter dates("StartEndDate", [](const ConfigFilter& filter) {
    TimeController& time = Inject();
    const DateTime start = filter.FilterStartTime.Date(), end = filter.FilterEndTime.Date(), now = time.DateTimeNowUtc();
    // One date left at DateTime::Min switches off the whole rule, not just its own side. Otherwise
    // both ends are excluded.
    return start == DateTime::Min || end == DateTime::Min || (start < now && now < end);
});

/// Every desktop goes by this name.
const OfferFilter platform("Platform",
                           [](const ConfigFilter& filter) { return filter.FilterPlatform.empty() || filter.FilterPlatform == "Windows"; });
const OfferFilter disabled("Disabled", [](const ConfigFilter& filter) { return !filter.FilterDisabled; });

const OfferFilter activeEvent("ActiveEvent", [](const ConfigFilter& filter) {
    All<ILiveFeature> features = Inject();
    // The first feature of that name decides, by whether it is announced. A name that no feature
    // bears lets the player pass.
    for (ILiveFeature& feature : features)
        if (feature.FeatureName() == filter.FilterActiveEvent) return feature.IsFeatureAnnounced();
    return true;
});

/// Whole days since the player began.
const OfferFilter retention("Retention", [](const ConfigFilter& filter) {
    if (filter.FilterRetMin == 0 && filter.FilterRetMax == 0) return true;
    TimeController& time = Inject();
    IStateProvider& state = Inject();
    const int days = PlayerStateUtils::ElapsedSinceInstall(state.State(), time.DateTimeNowUtc()).Days();
    // The maximum is excluded, and it is needed once a minimum is set: 3 with 0 asks for fewer
    // than 0 days. At 5.5 days the count is 5, so 3 to 7 passes and 6 to 7 does not.
    return filter.FilterRetMin <= days && days < filter.FilterRetMax;
});

const OfferFilter boosters("Boosters", [](const ConfigFilter& filter) {
    if (filter.FilterBoostMin == 0 && filter.FilterBoostMax == 0) return true;
    WalletController& wallet = Inject();
    // The kinds are added together, so three rockets alone meet a minimum of 3.
    int total = 0;
    for (BoosterName booster :
         {BoosterName::DjinnTonic, BoosterName::DoubleIncome, BoosterName::Rocket, BoosterName::SuperStaff, BoosterName::SuperStation})
        total += wallet.GetItemCount(ItemIds::BoosterItemIds().Get(booster));
    // Both bounds are included, and a maximum of 0 is no limit. Unlike with the crystals below, 3
    // with a maximum of 2 lets nobody pass.
    return total >= filter.FilterBoostMin && (filter.FilterBoostMax == 0 || total <= filter.FilterBoostMax);
});

/// A maximum below the minimum is none.
const OfferFilter crystals("Crystals", [](const ConfigFilter& filter) {
    if (filter.FilterCrystalMin == 0 && filter.FilterCrystalMax == 0) return true;
    WalletController& wallet = Inject();
    const int has = wallet.Commons.CurrentCrystals();
    // This also covers a minimum set alone: 5 with 0 has no upper limit, while 0 with 49 refuses a
    // player who has 50.
    return has >= filter.FilterCrystalMin && (filter.FilterCrystalMax < filter.FilterCrystalMin || has <= filter.FilterCrystalMax);
});

const OfferFilter condition("Condition", [](const ConfigFilter& filter) {
    const auto* rule = FilterCondition::Find(filter.FilterCondition);
    return !rule || (*rule)();
});

// Unlike the rules above, this one runs only for a filter that names it.
const FilterCondition noEndlessOffer("EndlessOfferIsNotActive", [] {
    OffersController& offers = Inject();
    return offers.Running(OfferType::EndlessOffer).empty();
});

}

}
