/*
 * Keeps the counts of expedition items in the saved state and sells what is lacking for crystals.
 * An id goes one of three ways: the kept ones lie in the expedition's own wallet and don't depend
 * on the island, event points are the progress bar of the island in play, and other resources are
 * rows in that island's warehouse. Payroll brings rewards in and tells the story what was found.
 * Buy builds on CrystalsFor, which builds on Missing.
 */
#include "expedition/ExpeditionStock.h"
#include "content/bundles/DependenciesOfOptionalFeatures.h"
#include "core/IStateProvider.h"
#include "expedition/CrystalPrices.h"
#include "expedition/Expedition.h"
#include "expedition/Island.h"
#include "messages/PlayerState.h"
#include "messages/Warehouse.h"
#include "state/wallet/WalletController.h"
#include <algorithm>

namespace velmora {

static constexpr std::string_view kept[] = {ItemIds::ExpeditionEnergy, ItemIds::AdditionalExpeditionMaxEnergy,
                                            ItemIds::ExpeditionEnergyPriceDiscount};
static constexpr std::string_view eventPoints = "event_points";
static constexpr std::pair<std::string_view, std::string_view> secondNames[] = {
    {"energy", ItemIds::ExpeditionEnergy}, {"crystal", ItemIds::Crystals}, {"uniquehotelbanknotes", ItemIds::AlternativeHotelBanknote}};

// "crystal" becomes ItemIds::Crystals, while a name that isn't in the table, such as "stick",
// comes back as it is.
std::string ExpeditionStock::ItemOf(const std::string& resource) {
    const auto known = std::ranges::find(secondNames, resource, &std::pair<std::string_view, std::string_view>::first);
    return known == std::end(secondNames) ? resource : std::string(known->second);
}

// Null until the optional features are ready, so it has to be checked wherever Keeps hasn't
// already said yes to an island's id.
Expedition* ExpeditionStock::InPlay() const { return optional.AreReady() ? &expeditions->InPlay() : nullptr; }

bool ExpeditionStock::IsOf(const ExpeditionEventData& island, std::string_view id) {
    // An island may list energy, crystals or banknotes among its resources, but they are counted
    // elsewhere. They are ruled out before its list is searched.
    if (id.empty() || id == ItemIds::AlternativeHotelBanknote || std::ranges::count(kept, id)) return false;
    return !std::ranges::count(secondNames, id, &std::pair<std::string_view, std::string_view>::first) &&
           std::ranges::count(island.locationResourceDates, id, &LocationResource::id);
}

bool ExpeditionStock::Keeps(std::string_view id) const {
    if (std::ranges::count(kept, id)) return true;
    const Expedition* expedition = InPlay();
    return expedition && expedition->Data() && IsOf(*expedition->Data(), id);
}

/// Resources that the player has none of have no row.
int ExpeditionStock::CountOf(std::string_view id) const {
    if (std::ranges::count(kept, id)) {
        const std::int32_t* count = state.State().expedition.OrNew().wallet.Find(std::string(id));
        return count ? *count : 0;
    }
    // Needs an island in play: for ids outside the kept ones, ask Keeps first.
    const SaveDataObject& island = InPlay()->Current();
    if (id == eventPoints) return island.progressbar ? island.progressbar->progress : 0;
    if (!island.warehouseData) return 0;
    const auto row = island.warehouseData->resources.Find([&](const auto& each) { return each.locationResource == id; });
    return row ? row->amount : 0;
}

// Takes the new total, not a difference. A total of 0 removes the row instead of storing it, which
// CountOf reads as 0 again.
void ExpeditionStock::SaveCount(const std::string& id, int count, const WalletFlowMessage&) {
    if (std::ranges::count(kept, id)) state.State().expedition.OrNew().wallet[id] = count;
    else if (id == eventPoints) InPlay()->Current().progressbar.OrNew().progress = count;
    else {
        auto& rows = InPlay()->Current().warehouseData.OrNew().resources;
        const auto isOf = [&](const auto& each) { return each.locationResource == id; };
        if (count == 0) rows.RemoveAll(isOf);
        else {
            auto row = rows.Find(isOf);
            if (!row) {
                row = rows.Add();
                row->locationResource = id;
            }
            row->amount = count;
        }
    }
}

// Goes the way of a reward but swaps the subSource for GivenBack, by which Payroll knows not to
// count it as found.
void ExpeditionStock::Refund(const CashData& price, const WalletFlowMessage& message, const WalletTarget& target) {
    Payroll(price, {message.source, GivenBack}, target);
}

void ExpeditionStock::Payroll(const CashData& reward, const WalletFlowMessage& message, const WalletTarget&) {
    for (const auto& [id, amount] : reward.Items()) {
        if (!Keeps(id)) continue;
        const Ref<Island> island = InPlay() ? InPlay()->TheIsland() : Ref<Island>();
        // Points go through the island's presents instead of being changed here; without an island
        // they are handled like other items.
        if (id == eventPoints && island) {
            island->presents.AddEventPoints(amount, message.source);
            continue;
        }
        // With 3 in stock, an amount of -5 becomes max(-5, -3) = -3, so the count stops at 0.
        Change(id, std::max(amount, -CountOf(id)), message);   // a story may take more than there is
        if (island && amount > 0 && message.subSource != GivenBack) island->story.Found(id, amount);
    }
}

// For crystals

CashData ExpeditionStock::Missing(const CashData& price) const {
    CashData missing;
    for (const auto& [id, amount] : price.Items())
        if (const int lacking = amount - wallet.GetItemCount(id); lacking > 0) missing.Add(id, lacking);
    return missing;
}

std::optional<int> ExpeditionStock::CrystalsFor(const CashData& price) const {
    // Asked before the expedition is looked up, so a price that is already covered gives 0 even
    // when no island is in play.
    const CashData missing = Missing(price);
    if (missing.IsEmpty()) return 0;
    const Expedition* expedition = InPlay();
    const ExpeditionEventData* data = expedition ? expedition->Data() : nullptr;
    if (!data) return {};
    std::int64_t sum = 0;
    for (const auto& [id, amount] : missing.Items()) {
        // One lacking item without a crystal price makes the whole price unbuyable, whatever the
        // others cost.
        const std::optional<int> crystals = Keeps(id) ? CrystalPrices(data->priceConvertData).Of(id, amount) : std::nullopt;
        if (!crystals) return {};
        sum += *crystals;
    }
    // Summed in 64 bits, then brought into the range of int. Something is lacking here, so it
    // costs at least 1; 0 would tell Buy that nothing is needed.
    return int(std::clamp<std::int64_t>(sum, 1, INT32_MAX));
}

bool ExpeditionStock::Buy(const CashData& price) {
    const std::optional<int> crystals = CrystalsFor(price);
    // Nothing lacking counts as success without touching the wallet; no crystal price counts as
    // failure.
    if (!crystals || *crystals == 0) return crystals.has_value();
    return wallet.Exchange({{ItemIds::Crystals, *crystals}}, Missing(price), {"expedition", "buyout"});
}

}
