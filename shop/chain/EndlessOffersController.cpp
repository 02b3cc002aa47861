/*
 * Runs the chain of free and paid lots and keeps its progress in the saved state. Begin picks the
 * lots that fit the player and stores their ids, and LotAt turns a step into a lot of the data
 * set. Free lots come in through OnFreeGained and paid ones through OfferPurchased; both move the
 * chain with GoOn, which also counts badges and pays their rewards. The event for the window is
 * fired last, so that it finds the new step and the queued rewards.
 */
#include "shop/chain/EndlessOffersController.h"
#include "core/EventManager.h"
#include "core/IStateProvider.h"
#include "core/Installer.h"
#include "core/analytics/AnalyticsController.h"
#include "core/events/PurchaseEvents.h"
#include "core/events/StateEvents.h"
#include "core/time/TimeController.h"
#include "core/time/TimeDataExtensions.h"
#include "engine/object/Container.h"
#include "messages/OffersState.h"
#include "messages/PlayerState.h"
#include "shop/Audience.h"
#include "shop/LotChain.h"
#include "shop/purchases/PurchasesController.h"
#include "state/configs/AutoLiveopsDataSet.h"
#include "state/wallet/WalletController.h"
#include <algorithm>

namespace velmora {

static const Installer endlessOffersControllerInstaller("EndlessOffersController",
                                                        [](Container& c) { c.Single<EndlessOffersController>().As<OfferKind>(); });

static constexpr const char* AnalyticsType = "endless_offer";

EndlessOffersController::EndlessOffersController(ApplicationConfig<EndlessOffersDataSet>& config)
    : TimedOffer(OfferType::EndlessOffer, "EndlessOffers", LiveopsConfig<EndlessOffersScheduleSet>()), data(config.DataSet()) {}

state::offers::CurrentEndless& EndlessOffersController::Current() const {
    // The state is made on first use, so this never fails for want of a chain. It hands out the
    // saved record itself: changes made through it are changes to the state.
    return state.State().offers.OrNew().endlessOffer.OrNew().currentEndless.OrNew();
}
Values<std::string>& EndlessOffersController::Showed() const { return state.State().offers.OrNew().endlessOffer.OrNew().showed; }

const EndlessOfferSettings* EndlessOffersController::Settings() const {
    // Null without a schedule, and also when the data set lacks its settingId.
    return Schedule() ? data.Settings.Find(Schedule()->settingId) : nullptr;
}

void EndlessOffersController::List(std::vector<Offer>& offers) {
    // Paid lots of all chains are listed, not just of the one that runs.
    for (const auto& [id, lot] : data.EndlessOffers)
        if (!lot.IsFree()) offers.push_back({.OfferId = id, .OfferType = type, .Price = lot.InApp, .DefaultReward = lot.Reward});
}

std::vector<RunningOffer> EndlessOffersController::Running() {
    if (!IsEnabled() || !IsRunning()) return {};
    const EndlessOfferSettings* settings = Settings();
    Offer chain{.OfferId = std::string(KindName()), .OfferType = type};
    // Without settings the offer is still returned, with Widget and Window left at their defaults.
    if (settings) chain.Widget = settings->Widget, chain.Window = settings->Window;
    const EndlessOffer* next = LotAt(CurrentStep());
    // The whole chain is one running offer, and hasPresent tells whether its next lot is free.
    return {{.offer = std::make_shared<Offer>(std::move(chain)),
             .end = EndDate(),
             .id = Current().scheduleId,
             .hasPresent = next && next->IsFree()}};
}

// It runs

bool EndlessOffersController::Begin(const LiveopsConfigData& next) {
    const EndlessOfferSettings* settings = data.Settings.Find(next.settingId);
    if (!settings) return false;
    Values<std::string> lots;
    // The filters are asked only here and the ids are saved, so the chain stays the same if the
    // player later fits other lots.
    for (const auto& [id, lot] : data.EndlessOffers)
        if (id.starts_with(settings->OffersPrefix) && filters.Fits(lot.Filter, lot.Conditions)) lots.Add(id);
    if (lots.empty()) return false;
    // Assigning an empty record also clears the step, the badges and the time of the last window.
    // Both refusals come earlier and leave the state untouched.
    CurrentEndless& fresh = Current() = {};
    fresh.activeOffers = std::move(lots);
    fresh.scheduleId = next.id;
    NoteShowed(next.id);
    analytics.SendEvent("event_start", {{"id", next.id}, {"type", AnalyticsType}});
    return true;
}

void EndlessOffersController::End() {
    // A reference and no copy, so the event must be sent before the record is cleared.
    const CurrentEndless& saved = Current();
    analytics.SendEvent("event_end", {{"id", saved.scheduleId},
                                      {"type", AnalyticsType},
                                      {"amount", saved.totalPurchasedOffers},
                                      {"result", saved.totalPurchasedOffers > 0 ? "purchased" : "not_purchased"}});
    Current() = {};
}

bool EndlessOffersController::MustStay() const {
    // True as long as a purchase of one of its lots is still open.
    return std::ranges::any_of(Current().activeOffers, [this](const std::string& id) { return purchases->IsPurchaseOpen(id); });
}

const EndlessOffer* EndlessOffersController::LotAt(int step) const {
    std::vector<const EndlessOffer*> lots;
    for (const std::string& id : Current().activeOffers)
        if (const EndlessOffer* lot = data.EndlessOffers.Find(id)) lots.push_back(lot);
    return ChainAt(lots, step, [](const EndlessOffer& lot) { return lot.IsCyclic; });
}

// A lot is taken

bool EndlessOffersController::OnFreeGained(const EndlessOffer& lot) {
    // Addresses can be compared because LotAt also returns pointers into the data set. A copy of
    // the lot would be refused.
    if (!IsRunning() || !lot.IsFree() || LotAt(CurrentStep()) != &lot) return false;
    wallet.Payroll(lot.Reward, {AnalyticsType, "free_endless"});
    GoOn(lot);
    EventManager::Fire(OnEndlessOfferGained{.WaitForWindow = false});
    return true;
}

/// Only the lot that is next moves the chain: one that was paid later than others is paid all the same.
void EndlessOffersController::OfferPurchased(const Offer& offer) {
    if (offer.OfferType != type) return;
    // Counts each purchase of this type, even one that does not move the chain; End reports the
    // sum.
    ++Current().totalPurchasedOffers;
    const EndlessOffer* next = LotAt(CurrentStep());
    if (next && next->OfferId == offer.OfferId) GoOn(*next);
    // GoOn fires this too, but it is not called for a lot out of turn, and the count has changed
    // all the same.
    StateChangedEvent::Fire();
    EventManager::Fire(OnEndlessOfferGained{.WaitForWindow = true});
}

void EndlessOffersController::GoOn(const EndlessOffer& taken) {
    CurrentEndless& saved = Current();
    ++saved.step;
    const EndlessAdditionalReward* reward = GetAdditionalReward();
    // Badges count only while there is a reward to collect them for.
    if (reward && reward->TotalBadges > 0) saved.earnedBadges += taken.Badges;
    // One lot can earn several rewards: 23 badges at 10 each pay two and leave 3. The next reward
    // is asked for after each payment, as its total may differ. A total of 0 has to stop the loop,
    // since any number of badges would reach it.
    for (; reward && reward->TotalBadges > 0 && saved.earnedBadges >= reward->TotalBadges; reward = GetAdditionalReward())
        GainBadgesReward(*reward);
    StateChangedEvent::Fire();
    OnRunningChanged();
}

const EndlessAdditionalReward* EndlessOffersController::GetAdditionalReward() const {
    const EndlessOfferSettings* settings = Settings();
    const AdditionalRewardInfo* info = settings ? data.AdditionalRewards.Find(settings->AdditionalRewardsId) : nullptr;
    if (!info) return nullptr;
    // Keeps a negative saved step from becoming an index.
    const int step = std::max(0, Current().badgesRewardStep);
    if (step < int(info->Rewards.size())) return &info->Rewards[step];
    std::vector<const EndlessAdditionalReward*> cyclic;
    for (const EndlessAdditionalReward& reward : info->Rewards)
        if (reward.IsCyclic) cyclic.push_back(&reward);
    // The step goes on counting past the list. With four rewards of which the last two are cyclic,
    // step 4 gives the third and step 5 the fourth. Without cyclic ones the rewards end.
    return cyclic.empty() ? nullptr : cyclic[step % cyclic.size()];
}

/// At once: who closes the window before he has seen it has it all the same.
void EndlessOffersController::GainBadgesReward(const EndlessAdditionalReward& reward) {
    CurrentEndless& saved = Current();
    wallet.Payroll(reward.Reward, {AnalyticsType, "badges_reward"});
    // The reward lies in the data set, so the reference stays good when the step rises. GoOn
    // reports the changed state after its loop.
    ++saved.badgesRewardStep;
    saved.earnedBadges = std::max(0, saved.earnedBadges - reward.TotalBadges);
    OnBadgesRewardReceived(reward.Reward);
}

// Its window

bool EndlessOffersController::IsWindowDue() const {
    if (!IsEnabled() || !IsRunning() || !Settings()) return false;
    // Begin clears the time, so the cooldown of an earlier chain does not hold back a new one.
    return HasPassed(ToDateTime(Current().lastWindowShownTime), TimeSpan::FromHours(Settings()->WindowCooldownHours), time.DateTimeNowUtc());
}

void EndlessOffersController::OnDisplayOffer() {
    SetTime(Current().lastWindowShownTime, time.DateTimeNowUtc());
    StateChangedEvent::Fire();
}

}
