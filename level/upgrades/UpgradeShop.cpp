/*
 * Joins a hotel's upgrade list with the player's saved progress to tell what is owned, what comes
 * next and what it costs. A lookup goes from the id through Find to the balance data, then through
 * GetUpgradeData to the saved entry, and MakeItem puts both into an Item, a snapshot that does not
 * follow later changes. Asking also writes: the first question about an upgrade begins its saved
 * entry, and later ones bring its numbers back into range. Until progress is ready there is no
 * hotel, so lists are empty and lookups find nothing.
 */
#include "level/upgrades/UpgradeShop.h"
#include "core/time/OffTimerDataUtils.h"
#include "engine/Log.h"
#include "hotels/tour/HotelTourFacade.h"
#include "messages/UpgradeState.h"
#include "state/progress/ProgressControllerFacade.h"
#include <algorithm>

namespace velmora {

/// The last one of those that come by themselves up to this level, without a gap.
static int GetInitialTier(const UpgradeItemData& item, int level) {
    auto hasToBeBought = [&](const UpgradeTierData& tier) { return !tier.AutoUnlockAtLevel() || tier.IsLockedAt(level); };
    // The index of the first tier that has to be bought, less one: if tiers 0 and 1 come by
    // themselves and 2 does not, this is 1. If tier 0 must be bought, it is -1.
    return int(std::ranges::find_if(item.Tiers, hasToBeBought) - item.Tiers.begin()) - 1;
}

// LastTier() reads the member data, so data has to stay declared before tier. A saved tier that
// the level still locks is not usable: saved 3 with 2 and 3 locked becomes 1.
UpgradeShop::Item::Item(LocationInfoRef hotel, const UpgradeItemData& data, int savedTier, int level)
    : hotel(std::move(hotel)), data(&data), tier(std::clamp(savedTier, -1, LastTier())), level(level) {
    while (tier >= 0 && data.Tiers[tier].IsLockedAt(level)) --tier;
}

// At the last tier this is the last tier again, so Next() has something to return. It needs at
// least one tier, which Find and Items make sure of.
int UpgradeShop::Item::NextTier() const { return std::clamp(tier + 1, 0, LastTier()); }
bool UpgradeShop::Item::IsLocked() const { return Next().IsLockedAt(level); }

bool UpgradeShop::Item::IsJournalLocked() const {
    const UpgradeTierData& first = data->Tiers.front();
    return first.UnlocksAtLevel >= 1 && first.UnlocksAtLevel >= level;
}

int UpgradeShop::Item::RecommendLevel() const { return IsLocked() || tier >= LastTier() - 1 ? 0 : Next().RecommendLevel; }

LocationInfoRef UpgradeShop::Hotel() { return progress.IsReady() ? progress.CurrentProgress().CurrentLocation() : nullptr; }
int UpgradeShop::Level() { return progress.CurrentProgress().CurrentLevelId().level; }

WalletTarget UpgradeShop::Purse() const { return {.branch = progress.CurrentProgress().Id(), .currentHotel = true}; }

ProgressStrategy::Upgrades* UpgradeShop::SavedUpgrades() {
    if (!progress.IsReady()) return nullptr;
    LevelId level = progress.CurrentProgress().CurrentLevelId();
    return progress.CurrentProgress().GetUpgrades(level.region, level.location);
}

// An upgrade without tiers counts as not found, because Item reads its tiers without asking
// whether there are some.
const UpgradeItemData* UpgradeShop::Find(std::string_view id) {
    LocationInfoRef hotel = Hotel();
    const UpgradeItemData* found = hotel ? hotel->Balance().FindUpgrade(id) : nullptr;
    return found && !found->Tiers.empty() ? found : nullptr;
}

UpgradeState* UpgradeShop::GetUpgradeData(std::string_view id) {
    if (const UpgradeItemData* item = Find(id)) return GetUpgradeData(*item);
    LocationInfoRef hotel = Hotel();
    Log::Error("Item not found, key: {0}. UpgradeShopName: {1}", id, hotel ? hotel->Name : "");
    return nullptr;
}

UpgradeState* UpgradeShop::GetUpgradeData(const UpgradeItemData& item) {
    ProgressStrategy::Upgrades* saved = SavedUpgrades();
    if (!saved) return nullptr;
    // Has to be asked before OrNew, which adds the entry.
    const bool isNew = !saved->Contains(item.ItemId);
    UpgradeState& upgrade = saved->OrNew(item.ItemId);
    upgrade.timer.OrNew();
    upgrade.tier = std::max(upgrade.tier, -1);
    upgrade.packed = std::clamp(upgrade.packed, 0, int(item.Tiers.size()));
    if (!isNew) return &upgrade;
    upgrade.name = item.ItemId;
    // Both start equal, so tiers that came by themselves do not look like a change still to be
    // shown.
    upgrade.tier = upgrade.shownTier = GetInitialTier(item, Level());
    return &upgrade;
}

UpgradeShop::Item UpgradeShop::MakeItem(const UpgradeItemData& item) {
    const UpgradeState* saved = GetUpgradeData(item);
    Item made{Hotel(), item, saved ? saved->tier : GetInitialTier(item, Level()), Level()};
    const std::string& price = made.Next().Price.CashId;
    if (const HotelTour* tour = price.empty() ? nullptr : tours->Of(Hotel()->Name)) made.tourPrice = tour->UpgradePrice(price);
    return made;
}

std::vector<UpgradeShop::Item> UpgradeShop::Items() {
    std::vector<Item> items;
    if (LocationInfoRef hotel = Hotel())
        for (const UpgradeItemData& item : hotel->Balance().UpgradesList)
            if (!item.Tiers.empty()) items.push_back(MakeItem(item));
    return items;
}

std::optional<UpgradeShop::Item> UpgradeShop::GetItem(std::string_view id) {
    const UpgradeItemData* item = Find(id);
    return item ? std::optional(MakeItem(*item)) : std::nullopt;
}

int UpgradeShop::GetTier(std::string_view id) {
    if (std::optional<Item> item = GetItem(id)) return item->Tier();
    // Asked just for its error in the log; the id is already known to be missing.
    GetUpgradeData(id);
    return -1;
}

int UpgradeShop::GetTierCount(std::string_view id) {
    const UpgradeItemData* item = Find(id);
    return item ? int(item->Tiers.size()) : 0;
}

UpgradeTierState UpgradeShop::GetTierState(std::string_view id, int tier) {
    const UpgradeState* saved = GetUpgradeData(id);
    return saved ? GetTierState(*saved, tier) : UpgradeTierState::Missing;
}

// A running delivery stands for the one tier after the saved one, packed ones for as many as there
// are. With tier 1 and one packed, 0 and 1 are Owned, 2 is OnItsWay and 3 is Missing.
UpgradeTierState UpgradeShop::GetTierState(const UpgradeState& saved, int tier) {
    if (saved.tier >= tier) return UpgradeTierState::Owned;
    const bool isDelivered = saved.timer && OffTimerDataUtils::IsActive(*saved.timer) && tier == saved.tier + 1;
    return isDelivered || tier <= saved.tier + saved.packed ? UpgradeTierState::OnItsWay : UpgradeTierState::Missing;
}

std::string UpgradeShop::RecommendedUpgrade() {
    std::vector<Item> items = Items();
    // The steps point into items, which must not grow or go away while they are used.
    std::vector<std::pair<int, const Item*>> steps;
    for (const Item& item : items)
        for (const UpgradeTierData& tier : item.Data().Tiers)
            if (tier.RecommendationOrder != -1) steps.push_back({tier.RecommendationOrder, &item});
    std::ranges::sort(steps);

    OrderedMap<std::string, int> tiers;   // each time that a thing is advised means its next tier
    for (const auto& [order, item] : steps) {
        // Counted before any step is skipped, so that later steps keep their meaning. The first
        // mention means tier 1, the second tier 2.
        const int tier = ++tiers[item->Id()];
        const UpgradeState* saved = GetUpgradeData(item->Data());
        if (!saved || item->IsJournalLocked() || OffTimerDataUtils::IsActive(*saved->timer)) continue;
        if (tier <= item->LastTier() && GetTierState(*saved, tier) == UpgradeTierState::Missing) return item->Id();
    }
    return "";
}

}
