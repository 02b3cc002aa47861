/*
 * Runs one set of offers at a time and keeps its progress in the save. Begin picks a group and its
 * offers and writes them down, OfferPurchased ticks them off, and the last one puts a reward id in
 * the save. As long as that id is there the gift is waiting; RewardReceived pays it and clears the
 * id, and End does so for a gift nobody took. Random parts of rewards are drawn under keys of one
 * holder, so they stay the same from display to payment until the set begins or ends.
 */
#include "shop/sets/CompositeOffersController.h"
#include "core/EventManager.h"
#include "core/IStateProvider.h"
#include "core/Installer.h"
#include "core/events/PurchaseEvents.h"
#include "core/events/StateEvents.h"
#include "core/time/TimeController.h"
#include "core/time/TimeDataExtensions.h"
#include "engine/object/Container.h"
#include "messages/OffersState.h"
#include "messages/PlayerState.h"
#include "meta/rewards/ChestItems.h"
#include "meta/rewards/RewardDisplayingModel.h"
#include "shop/Audience.h"
#include "shop/OfferUtils.h"
#include "shop/purchases/PurchasesController.h"
#include "state/configs/AutoLiveopsDataSet.h"
#include "state/wallet/WalletController.h"
#include <algorithm>

namespace velmora {

static const Installer compositeOffersControllerInstaller("CompositeOffersController", [](Container& c) {
    c.Single<CompositeOffersController>().As<OfferKind, IGivesAway>();
});

static constexpr int BestPrice = 100;   // a discount that is none: nothing is cheaper

CompositeOffersController::CompositeOffersController(ApplicationConfig<CompositeOffersDataSet>& config)
    : CompositeOffersController(OfferType::CompositeOffer, "CompositeOffers", LiveopsConfig<CompositeOffersScheduleSet>(), config.DataSet(),
                                SwitchState::On) {}

CompositeOffersController::CompositeOffersController(OfferType type, std::string remoteKey, EventSchedule schedule,
                                                     const CompositeOffersDataSet& data, SwitchState otherwise)
    : TimedOffer(type, std::move(remoteKey), std::move(schedule), otherwise), data(data) {}

// Missing parts of the save are created on the way, so callers get a reference they can write to,
// even on a new save.
state::offers::CompositeOfferState& CompositeOffersController::Saved() const { return state.State().offers.OrNew().compositeOffer.OrNew(); }

// Null when no schedule is current or its setting is not in the data, so callers have to check.
const CompositeOfferSettings* CompositeOffersController::Settings() const {
    return Schedule() ? data.CompositeSettings.Find(Schedule()->settingId) : nullptr;
}

// What is sold

void CompositeOffersController::List(std::vector<Offer>& offers) {
    // Lists all offers in the data, not just those of the running set. A discount of 30 is shown
    // as 30 without a sticker; one of 100 gets the sticker, and the remainder of the division
    // leaves 0 as its number.
    for (const auto& [id, offer] : data.CompositeOffers)
        offers.push_back({.OfferId = id,
                          .OfferType = type,
                          .Price = offer.InApp,
                          .DefaultReward = offer.Reward,
                          .Stickers = {{StickerType::BestPrice, offer.Discount >= BestPrice}},
                          .Discount = offer.Discount % BestPrice,
                          .Image = offer.Image});
}

// Ids whose offer is no longer in the data are skipped, so the result can be shorter than the
// saved list, or empty.
std::vector<const CompositeOffer*> CompositeOffersController::ActiveOffers() const {
    std::vector<const CompositeOffer*> active;
    for (const std::string& id : Current().activeOffers)
        if (const CompositeOffer* offer = data.CompositeOffers.Find(id)) active.push_back(offer);
    return active;
}

// All checks come before the first write: when it returns false, the save is as it was.
bool CompositeOffersController::Begin(const LiveopsConfigData& next) {
    const CompositeOfferSettings* settings = data.CompositeSettings.Find(next.settingId);
    if (!settings || !filters.Check(settings->Filter)) return false;
    const auto groups = data.GetGroupsByPrefix(settings->GroupPrefix);
    // The first group that fits the player wins, so the order of the groups in the data matters.
    const auto group = std::ranges::find_if(groups, [this](const CompositeGroup* one) { return filters.Check(one->Filter); });
    if (group == groups.end()) return false;
    const auto offers = FilterOffersAtStart(data.GetOffersByPrefix((*group)->OfferPrefix));
    if (offers.empty()) return false;

    // Draws of an earlier set must go, or the new one could show and pay them again.
    randomRewards.ResetAllSavedRewards(RandomRewardHolderId());
    // Wipes purchases and reward id of the set before; a gift still waiting there would be lost,
    // which is why MustStay and End look after it.
    CurrentComposite& fresh = Current() = {};
    for (const CompositeOffer* offer : offers) fresh.activeOffers.Add(offer->OfferId);
    fresh.compositeId = next.id;
    fresh.groupId = (*group)->GroupId;
    SetTime(fresh.factualStartTimeData, time.DateTimeNowUtc());
    // Counts the full length of the schedule from now, not from its planned start. A set planned
    // from Monday to Wednesday that begins on Tuesday has its cooldown until Thursday.
    SetTime(Saved().cooldownEndTimeData, time.DateTimeNowUtc() + (next.EndDateTimeUtc() - next.StartDateTimeUtc()));
    return true;
}

/// What has left the data can't be bought any more.
bool CompositeOffersController::IsOver() const {
    // Also true when none of the active offers is in the data, even if nothing was bought. End
    // therefore asks for a purchase as well.
    return std::ranges::all_of(ActiveOffers(), [this](const CompositeOffer* offer) { return IsOfferPurchased(offer->OfferId); });
}

// The order matters: whether it is sold out is read while the set is still saved, the gift is paid
// while its draws exist, and the draws and the set are cleared last.
void CompositeOffersController::End() {
    const bool isSoldOut = IsOver() && !Current().purchasedOffers.empty();
    // A set already noted as showed has had its gift, so it gets no second one. If a gift is
    // waiting, RewardId returns the same id again.
    if (isSoldOut && !Showed().Contains(Current().compositeId)) Current().rewardId = RewardId();   // the last offers left the data
    RewardReceived();                                                                              // switched off before it was taken
    // Needed for a set without a gift too, as RewardReceived returns early there and notes
    // nothing.
    if (isSoldOut) NoteShowed(Current().compositeId);
    randomRewards.ResetAllSavedRewards(RandomRewardHolderId());
    Current() = {};
}

std::vector<RunningOffer> CompositeOffersController::Running() {
    // A set that is bought up is no longer running, although its gift may still be waiting.
    if (!IsEnabled() || !IsRunning() || IsOver()) return {};
    Offer set{.OfferId = Current().compositeId, .OfferType = type, .Widget = Schedule()->skinId, .Window = Schedule()->skinId};
    return {{.offer = std::make_shared<Offer>(std::move(set)), .end = EndDate(), .id = Current().compositeId}};
}

bool CompositeOffersController::CanCurrentScheduleBeShownInCurrentLobby() const {
    return Settings() && OfferUtils::CanScheduleBeShownInCurrentLobby(Settings()->mainMenuTypes);
}

bool CompositeOffersController::WasDisplayedToday() const {
    // Whole local dates are compared: a window shown at 23:50 no longer counts at 0:10.
    return ToDateTime(Saved().lastAutoShowWindowDailyLocalTime) == time.DateTimeNow().Date();
}

void CompositeOffersController::OnDisplayOffer() {
    SetTime(Saved().lastAutoShowWindowDailyLocalTime, time.DateTimeNow().Date());
    StateChangedEvent::Fire();
}

// What is bought

/// What chance adds is drawn once: the player gets what he sees.
void CompositeOffersController::ModifyReward(const Offer& offer, CashData& reward) {
    // Rewards of other kinds, and of offers outside the running set, pass through unchanged.
    if (offer.OfferType != type || !Current().activeOffers.Contains(offer.OfferId)) return;
    const CompositeOffer* bought = data.CompositeOffers.Find(offer.OfferId);
    if (bought) reward = randomRewards.UniversalReward(reward, RandomRewardHolderId(), "Offer_" + offer.OfferId, bought->RandomReward);
}

void CompositeOffersController::OfferPurchased(const Offer& offer) {
    CurrentComposite& saved = Current();
    const CompositeOffer* bought = data.CompositeOffers.Find(offer.OfferId);
    // An offer that was already bought is ignored, so a repeated call can't earn the gift again.
    if (offer.OfferType != type || !bought || !saved.activeOffers.Contains(offer.OfferId) || IsOfferPurchased(offer.OfferId)) return;
    saved.purchasedOffers.Add(offer.OfferId);
    // Must follow the Add above, as it counts this purchase too.
    if (IsOver()) {
        saved.rewardId = RewardId();
        // The reward id is empty when neither the settings nor the group name one; then no gift
        // waits.
        if (IsRewardWaiting()) Saved().previousOfferScheduleId = saved.compositeId;
    }
    StateChangedEvent::Fire();
    FirePurchasedEvent(*bought);
    OnRunningChanged();
}

void CompositeOffersController::FirePurchasedEvent(const CompositeOffer& offer) {
    EventManager::Fire(CompositeOfferPurchased{.Offer = offer});
}

// The gift for all of them

std::string CompositeOffersController::RewardId() const {
    // A waiting gift keeps the id that was saved when it was earned, whatever the settings say by
    // now. Otherwise an override in the settings goes before the reward of the group.
    if (IsRewardWaiting()) return Current().rewardId;
    const CompositeOfferSettings* settings = Settings();
    if (settings && !settings->OverrideRewardId.empty()) return settings->OverrideRewardId;
    const CompositeGroup* group = data.CompositeGroups.Find(Current().groupId);
    return group ? group->RewardId : "";
}

/// The save knows all that it needs, also when the dates are no longer in the data.
CashData CompositeOffersController::GetGroupReward() {
    CashData reward = data.CompositeRewards.Get(RewardId());
    const CompositeGroup* group = data.CompositeGroups.Find(Current().groupId);
    // The key holds the set's id, so each call gives the same draw until it is reset. The prefix
    // keeps it apart from the draws of single offers.
    if (group)
        reward = randomRewards.UniversalReward(reward, RandomRewardHolderId(), "Schedule_" + Current().compositeId, group->RandomReward);
    chests.RegisterRandomInnerItemRewards(reward);
    return reward;
}

RewardDisplayingModel CompositeOffersController::WaitingReward() {
    return {.CashData = GetGroupReward(),
            .OkButtonLocalizeKey = "Monetization/Title/Composite_offer/Gift_ClaimButton",
            .AnalyticsSource = "composite_offer_reward"};
}

// Holds the set while its gift is not taken or a purchase of one of its offers is still open,
// since both need the saved set.
bool CompositeOffersController::MustStay() const {
    return IsRewardWaiting() ||
           std::ranges::any_of(Current().activeOffers, [this](const std::string& id) { return purchases->IsPurchaseOpen(id); });
}

void CompositeOffersController::RewardReceived() {
    if (!IsRewardWaiting()) return;
    // Has to be read before the id is cleared below, because the id decides what the gift is.
    const CashData reward = GetGroupReward();
    wallet.Payroll(reward, {RewardWalletSource()});
    chests.UnRegisterRandomInnerItemsRewards(reward);
    NoteShowed(Current().compositeId);
    // From here on IsRewardWaiting is false and a second call does nothing. The listeners are told
    // last, when the save is already in its new state.
    Current().rewardId.clear();
    Saved().previousOfferScheduleId.clear();
    StateChangedEvent::Fire();
    CompositeRewardReceived(reward);
}

/// What its offers hold, and the gifts of all its sets: whichever the player will get.
std::vector<EventGift> CompositeOffersController::Gifts() const {
    // The first entry is what the active offers hold now; after it comes one for each enabled
    // schedule with known settings, valid until its end.
    std::vector<EventGift> gifts;
    if (!IsEnabled()) return gifts;
    EventGift now{.isNow = true};
    for (const CompositeOffer* offer : ActiveOffers()) now.reward.Add(offer->Reward);
    gifts.push_back(now);
    for (const LiveopsConfigData& dates : Dates().schedules) {
        const CompositeOfferSettings* settings = data.CompositeSettings.Find(dates.settingId);
        if (!settings || !dates.enabled) continue;
        EventGift& set = gifts.emplace_back(EventGift{.till = dates.EndDateTimeUtc()});
        // Neither the filters nor chance are applied. A group with 7 crystals and a draw of one
        // out of three boosters adds the crystals and all three boosters, and the alternative item
        // of the draw as well.
        for (const CompositeGroup* group : data.GetGroupsByPrefix(settings->GroupPrefix)) {
            if (const CashData* gift = data.CompositeRewards.Find(group->RewardId)) set.reward.Add(*gift);
            for (const RandomRewardConfigItem& drawn : group->RandomReward.items) {
                for (const RandomRewardGroupConfigItem& item : drawn.rewardGroup.items) set.reward.Add(item.itemName, item.itemCount);
                set.reward.Add(drawn.altItemName, drawn.altItemCount);
            }
        }
    }
    return gifts;
}
}
