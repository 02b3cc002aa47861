/*
 * Offers an ad after a level and pays for it with a card from a deck. Level_End, won or lost, arms
 * the offer. ShowAd waits for the ad, disarms the offer and leaves the rest to Reward, which
 * draws, pays, saves, tells its listeners and only then shows the reward.
 */
#include "shop/adorder/AdsOrderController.h"
#include "core/Installer.h"
#include "core/events/LevelEvents.h"
#include "core/utils/ItemDeck.h"
#include "engine/object/Container.h"
#include "meta/rewards/GivingOutAwardsController.h"
#include "state/configs/ApplicationConfig.h"
#include "state/wallet/WalletController.h"
#include <algorithm>

namespace velmora {

static const Installer adsOrderInstaller("AdsOrderInstaller",
                                         [](Container& c) { c.Single<AdsOrderController>().As<IStateControllerInterface>(); });

AdsOrderController::AdsOrderController() { Listen<Level_End, &AdsOrderController::OnLevelEnd>(); }

bool AdsOrderController::IsAvailable() const { return IsWanted() && ads.IsAdAvailableAndLoaded(AdTypes::AdsOrder); }

bool AdsOrderController::IsWanted() const {
    using enum FeatureAdStatus;
    const FeatureAdStatus status = ads.GetAdStatus(AdTypes::AdsOrder);
    // NotLoaded counts here, while IsAvailable also asks for a loaded ad.
    return isLevelEnd && remote.State() == SwitchState::On && !Deck().empty() && (status == Available || status == NotLoaded);
}

std::vector<std::string> AdsOrderController::Deck() const {
    std::vector<std::string> deck;
    // Amounts 2 of "1" and 1 of "10" give the deck 1, 1, 10. A negative amount counts as 0, as the
    // cast would make it huge.
    for (const AdsOrderRewardDeckItem& card : config.DataSet().adOrderRewardsDeck)
        deck.insert(deck.end(), std::size_t(std::max(card.amount, 0)), card.id);
    return deck;
}

Task<> AdsOrderController::ShowAd() {
    // An ad that was not watched leaves isLevelEnd set, so the offer stands.
    if (Deck().empty() || !co_await ads.Watch(AdTypes::AdsOrder)) co_return;
    isLevelEnd = false;
    co_await Reward();
}

Task<> AdsOrderController::Reward() {
    if (Deck().empty()) co_return;
    const std::string id = DrawNext(Deck(), saved.Data().adsOrderReceivedRewardIds);
    // Relies on AdInfoDataSet::Check, which refuses a card without a reward. The copy lasts
    // through the wait below.
    const CashData reward = *std::ranges::find(AdsOrderRewards(), id, &CashData::CashId);
    wallet.Payroll(reward, {"ad_order", ""});
    saved.SaveData();
    Rewarded();
    co_await awards->GivingOutAwardAsync({.CashData = reward, .AnalyticsSource = "ad_order_reward"});
}

std::vector<std::string> AdsOrderController::DebugGetAvailableRewardIds() {
    std::vector<std::string> left = Deck();
    // Each received id takes out one card, so equal cards are counted singly.
    for (const std::string& id : DebugGetReceivedRewardIds())
        if (const auto card = std::ranges::find(left, id); card != left.end()) left.erase(card);
    return left;
}

}
