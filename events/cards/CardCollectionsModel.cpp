/*
 * Keeps what the player has of the album. Copies and the tin's contents are wallet items, while
 * the save remembers which places and pages have given their reward. Filling a place trades copies
 * for the reward, marks the place and then tells the listeners; a page's score counts the places
 * marked so. What he has seen is kept apart from both: fresh gathers incoming pictures until
 * ClearNewCards, and shown holds the counts the album displayed last.
 */
#include "events/cards/CardCollectionsModel.h"
#include "content/bundles/DependenciesOfOptionalFeatures.h"
#include "core/IStateProvider.h"
#include "core/debug/IConcentratedDevelopment.h"
#include "core/device/FeatureAvailability.h"
#include "core/events/StateEvents.h"
#include "messages/CardCollectionsData.h"
#include "messages/PlayerState.h"
#include "state/configs/ApplicationConfig.h"
#include "state/wallet/WalletController.h"
#include <algorithm>

namespace velmora {

// A page

CardCollection::CardCollection(const CardCollectionConfig& config) : config(config) {
    SetMarks({{int(config.cardPacks.size()), config.reward}});
}

// Counts places, not fillings: one that was filled three times still adds 1.
int CardCollection::Score() const {
    const CardCollectionsModel& album = Inject();
    return int(std::ranges::count_if(config.cardPacks, [&](const CardPackConfig& pack) { return album.FirstRewardReceived(pack); }));
}

bool CardCollection::IsReceived(int) const {
    // Find adds no entry, so asking about an untouched page leaves the save as it is.
    const auto page = state.State().cardCollectionsData.OrNew().collectionsData.Find(config.Name());
    return page && page->rewardReceived;
}

void CardCollection::SetReceived(int) {
    state.State().cardCollectionsData.OrNew().collectionsData.OrNew(config.Name()).rewardReceived = true;
}

// The album

CardCollectionsModel::CardCollectionsModel() {
    Listen<&CardCollectionsModel::OnItemChanged>(wallet.OnInventoryItemChanged);
    // IsOn is read from the save, so another save may switch the album on or off.
    Listen<State_Loaded, &CardCollectionsModel::OnOtherSave>();
}

bool CardCollectionsModel::IsOn() const { return Saved().isOn; }

void CardCollectionsModel::SetOn(bool isOn) {
    // Written before the callback, so that listeners already read the new value.
    Saved().isOn = isOn;
    StateChangedEvent::Fire();
    OnActiveChanged();
}

bool CardCollectionsModel::IsFeatureEnabled() const {
    return IsOn() && optional.AreReady() && device.IsFeatureAvailable(FeatureName()) && switchboard.IsFeatureAllowed(FeatureName());
}

const CardCollectionsDataSet& CardCollectionsModel::Data() const { return data.DataSet(); }
CardCollectionsData& CardCollectionsModel::Saved() const { return state.State().cardCollectionsData.OrNew(); }

bool CardCollectionsModel::IsCardItem(std::string_view itemId) const {
    return IsOn() && (Data().GetCardPackConfig(itemId) || Data().GetAbstractCardConfig(itemId));
}

// Adds amounts, not kinds: 2 of a picture and 3 of an abstract card make 5. While the album is off
// it gives 0.
int CardCollectionsModel::GetTotalCardsCount(const CashData& reward) const {
    int count = 0;
    for (const auto& [item, amount] : reward.Items())
        if (IsCardItem(item)) count += amount;
    return count;
}

// IsCardItem can't be used here: it denies every item while the album is off, and that is just
// when pictures have to be found.
bool CardCollectionsModel::CanKeep(const CashData& reward) const {
    return IsOn() || std::ranges::none_of(reward.Items(), [this](const auto& item) {
               return Data().GetCardPackConfig(item.key) || Data().GetAbstractCardConfig(item.key);
           });
}

std::vector<const CardCollectionConfig*> CardCollectionsModel::Collections(CardCollectionTheme theme) const {
    std::vector<const CardCollectionConfig*> pages;
    for (const CardCollectionConfig& page : Data().collections)
        if (page.theme == theme) pages.push_back(&page);
    return pages;
}

// Places

int CardCollectionsModel::CurrentCardsCount(const CardPackConfig& pack) const { return wallet.GetItemCount(pack.Name()); }

int CardCollectionsModel::PackCompletedCount(const CardPackConfig& pack) const {
    const auto place = Saved().cardPacksData.Find(pack.Name());
    // A place with the flag set but a count of 0 was filled once; with the flag and a count of 4
    // it gives 4.
    return place ? std::max(place->receivedRewardsCount, int(place->rewardReceived)) : 0;
}

bool CardCollectionsModel::ReceiveCardsReward(const CardPackConfig& pack) {
    CashData reward = pack.reward;
    // Has to be asked before the place is marked below, or the first filling would bring the bonus
    // too.
    if (FirstRewardReceived(pack)) reward.Add(ItemIds::CollectionsMoneyboxItem, pack.bonusItemsCount);
    // If the exchange fails, nothing is marked and nobody is told.
    if (!wallet.Exchange({{pack.Name(), pack.cardsCount}}, reward, {"collection_slot", pack.reward.CashId})) return false;
    // Counted before the flag is set. On a new place this gives 0 + 1 = 1; after the flag it would
    // read 1 and give 2.
    const int times = PackCompletedCount(pack) + 1;
    CardPackProgressData& place = Saved().cardPacksData.OrNew(pack.Name());
    place.rewardReceived = true;
    place.receivedRewardsCount = times;
    StateChangedEvent::Fire();
    OnCardPackCompleted(pack.Name());
    return true;
}

// The biscuit tin

int CardCollectionsModel::MoneyboxItemsCount() const { return wallet.GetItemCount(ItemIds::CollectionsMoneyboxItem); }
int CardCollectionsModel::MoneyboxSize() const { return Data().moneyboxRewardDefaultCost.GetItemAmount(ItemIds::CollectionsMoneyboxItem); }
// While the album is off neither reward of the tin can be had, whatever the wallet holds.
bool CardCollectionsModel::CanPay(const CashData& price) const { return IsOn() && wallet.CanAfford(price); }

bool CardCollectionsModel::ReceiveMoneyboxRewardDefault() {
    return MoneyboxRewardDefaultAvailable() &&
           wallet.Exchange(Data().moneyboxRewardDefaultCost, Data().moneyboxRewardDefault, {"moneybox", "moneybox_reward_default"});
}
bool CardCollectionsModel::ReceiveMoneyboxRewardPaid() {
    return MoneyboxRewardPaidAvailable() &&
           wallet.Exchange(Data().moneyboxRewardPaidCost, Data().moneyboxRewardPaid, {"moneybox_double", "moneybox_reward_paid"});
}

// What waits

bool CardCollectionsModel::HasReward(const CardCollectionConfig& page) const {
    return CardCollection(page).HasAvailableRewards() ||
           std::ranges::any_of(page.cardPacks, [this](const CardPackConfig& pack) { return RewardAvailable(pack); });
}

// The tin's paid reward alone calls for no notice.
bool CardCollectionsModel::NotificationRequired() const {
    return MoneyboxRewardDefaultAvailable() ||
           std::ranges::any_of(Data().collections, [this](const CardCollectionConfig& page) { return HasReward(page); });
}

// What he has seen

void CardCollectionsModel::OnItemChanged(const ItemCountDiff& change) {
    // Losses are passed over, so fresh can name more copies than he still has; NewCards evens that
    // out. Abstract cards aren't noted either, as they have no place of their own.
    if (change.diff <= 0 || !Data().GetCardPackConfig(change.itemName)) return;
    fresh.Data().cardCollectionCountDict[change.itemName] += change.diff;
    fresh.SaveData();
}

OrderedMap<std::string, int> CardCollectionsModel::NewCards() {
    OrderedMap<std::string, int> cards;
    // If 5 came and 3 are left, it tells 3; a picture with none left is dropped. The stored counts
    // stay as they are.
    for (const auto& [card, count] : fresh.Data().cardCollectionCountDict)
        if (const int has = wallet.GetItemCount(card); has > 0) cards[card] = std::min(count, has);
    return cards;
}

void CardCollectionsModel::ClearNewCards() { fresh.Set(&NewCardWindowPersistentData::cardCollectionCountDict, {}); }

int CardCollectionsModel::TakeShownCount(const CardPackConfig& pack) {
    // Stores the present count and hands back the old one: shown 2 and owned 5 gives 2, and 5 at
    // the next call. A picture never shown starts from 0.
    const int now = CurrentCardsCount(pack), before = std::exchange(shown.Data().sessionData[pack.Name()], now);
    if (before != now) shown.SaveData();
    return before;
}

int CardCollectionsModel::TakeShownMoneyboxItems() {
    // Read first, because Set overwrites it.
    const int before = shown.Data().bonusItemsCount;
    shown.Set(&CardCollectionsWindowPersistentData::bonusItemsCount, MoneyboxItemsCount());
    return before;
}

void CardCollectionsModel::SetCount(const std::string& item, int count) {
    // The wallet is moved by the difference: from 3, a count of 5 pays out 2, a count of 1 takes
    // 2, and 3 does nothing. A negative count is taken as 0.
    const int difference = std::max(count, 0) - wallet.GetItemCount(item);
    const WalletFlowMessage why{"debug", item == ItemIds::CollectionsMoneyboxItem ? "debug_set_bonus_items" : "change_cards_count"};
    if (difference > 0) wallet.Payroll({{item, difference}}, why);
    if (difference < 0) wallet.Debit({{item, -difference}}, why);
}

}
