#include "events/cards/CardCollectionsWallet.h"
#include "core/IStateProvider.h"
#include "engine/Random.h"
#include "events/cards/CardCollectionsModel.h"
#include "messages/PlayerState.h"
#include "messages/WalletState.h"
#include "state/wallet/WalletController.h"
#include <algorithm>

namespace velmora {

CardCollectionsWallet::CardCollectionsWallet() { wallet.SubscribeExternalController(*this); }

CashData CardCollectionsWallet::Own(const CashData& record) const {
    CashData own;
    for (const auto& [item, amount] : record.Items())
        if (amount > 0 && (item == ItemIds::CollectionsMoneyboxItem || album->IsCardItem(item))) own.Add(item, amount);
    return own;
}

int CardCollectionsWallet::Count(const std::string& item) const {
    const std::int32_t* count = state.State().wallet.OrNew().inventory.Find(item);
    return count ? *count : 0;
}

void CardCollectionsWallet::Change(const CashData& by, int sign, const WalletFlowMessage& message) {
    auto& inventory = state.State().wallet.OrNew().inventory;
    for (const auto& [item, amount] : by.Items()) {
        const int difference = sign * amount, count = Count(item) + difference;
        if (count > 0) inventory[item] = count;
        else inventory.Remove(item);
        OnInventoryItemChanged({item, count, difference, message});
    }
}

std::string CardCollectionsWallet::ExchangeAbstractCard(const std::string& name) const {
    std::vector<CardCollectionId> pool = album->Data().GetAbstractCardConfig(name)->collectionsPool;
    std::erase_if(pool, [this](const CardCollectionId& id) {
        const CardCollectionConfig* page = album->Data().FindCollection(id.collectionName);
        return !page || page->cardPacks.empty();
    });
    const CardCollectionConfig& page = *album->Data().FindCollection(Random::Shared().ElementOf(pool).collectionName);
    return Random::Shared().ElementOf(page.cardPacks).Name();
}

bool CardCollectionsWallet::CanAfford(const CashData& price, const WalletTarget&) {
    return std::ranges::all_of(Own(price).Items(), [this](const auto& item) { return Count(item.key) >= item.value; });
}

bool CardCollectionsWallet::Debit(const CashData& price, const WalletFlowMessage& message, const WalletTarget& target) {
    if (!CanAfford(price, target)) return false;
    Change(Own(price), -1, message);
    return true;
}

void CardCollectionsWallet::Refund(const CashData& price, const WalletFlowMessage& message, const WalletTarget&) {
    Change(Own(price), 1, message);
}

/// Several items that become the same picture are one change.
void CardCollectionsWallet::Payroll(const CashData& reward, const WalletFlowMessage& message, const WalletTarget&) {
    const CashData own = Own(reward);
    CashData received;
    for (const auto& [item, amount] : own.Items()) {
        if (!album->Data().GetAbstractCardConfig(item)) received.Add(item, amount);
        else
            for (int i = 0; i < amount; ++i) received.Add(ExchangeAbstractCard(item), 1);
    }
    Change(received, 1, message);
}

void CardCollectionsWallet::AddPayrollPredictionItems(const CashData& reward, CashData& predicted, const WalletTarget&) {
    predicted.Add(Own(reward));
}

std::optional<int> CardCollectionsWallet::GetItemCount(std::string_view itemId, const WalletTarget&) {
    if (itemId != ItemIds::CollectionsMoneyboxItem && !album->IsCardItem(itemId)) return {};
    return Count(std::string(itemId));
}

}
