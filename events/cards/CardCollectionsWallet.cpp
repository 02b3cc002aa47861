/*
 * Counts picture copies and tin items directly in the saved inventory, and turns abstract cards
 * into real pictures as a reward comes in. Payroll drops what Keeps refuses, rewrites the rest and
 * hands it to ItemsWallet::Payroll.
 */
#include "events/cards/CardCollectionsWallet.h"
#include "core/IStateProvider.h"
#include "engine/Random.h"
#include "events/cards/CardCollectionsModel.h"
#include "messages/PlayerState.h"
#include "messages/WalletState.h"
#include "state/wallet/CashData.h"

namespace velmora {

bool CardCollectionsWallet::Keeps(std::string_view id) const { return id == ItemIds::CollectionsMoneyboxItem || album->IsCardItem(id); }

int CardCollectionsWallet::CountOf(std::string_view id) const {
    const std::int32_t* count = state.State().wallet.OrNew().inventory.Find(std::string(id));
    return count ? *count : 0;
}

void CardCollectionsWallet::SaveCount(const std::string& id, int count, const WalletFlowMessage&) {
    auto& inventory = state.State().wallet.OrNew().inventory;
    // Zero or less removes the entry, and CountOf reads an absent entry as 0, so both agree.
    if (count > 0) inventory[id] = count;
    else inventory.Remove(id);
}

std::string CardCollectionsWallet::ExchangeAbstractCard(const std::string& name) const {
    std::vector<CardCollectionId> pool = album->Data().GetAbstractCardConfig(name)->collectionsPool;
    // Unknown pages and pages without pictures go first, because the page drawn below is
    // dereferenced unchecked and must have a picture to draw.
    std::erase_if(pool, [this](const CardCollectionId& id) {
        const CardCollectionConfig* page = album->Data().FindCollection(id.collectionName);
        return !page || page->cardPacks.empty();
    });
    const CardCollectionConfig& page = *album->Data().FindCollection(Random::Shared().ElementOf(pool).collectionName);
    return Random::Shared().ElementOf(page.cardPacks).Name();
}

/// Several items that become the same picture are one change.
void CardCollectionsWallet::Payroll(const CashData& reward, const WalletFlowMessage& message, const WalletTarget& target) {
    CashData received;
    for (const auto& [item, amount] : reward.Items()) {
        if (!Keeps(item)) continue;
        // An abstract item with amount 3 is drawn three times independently, so it may give three
        // different pictures or the same one again.
        if (!album->Data().GetAbstractCardConfig(item)) received.Add(item, amount);
        else
            for (int i = 0; i < amount; ++i) received.Add(ExchangeAbstractCard(item), 1);
    }
    ItemsWallet::Payroll(received, message, target);
}

}
