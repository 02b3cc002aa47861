/*
 * Shows how far a production or a growing thing has come, and lets the player hurry or collect it.
 * The row keeps only the thing's id and the recipe and asks the island anew at each refresh, which
 * comes every second and after each collecting. With a recipe it handles a list of productions,
 * without one the single deed that the thing offers. A hurry that succeeds leads straight into
 * Collect.
 */
#include "expedition/windows/ProducerRow.h"
#include "core/time/Ticker.h"
#include "engine/Format.h"
#include "engine/record/Fields.h"
#include "engine/ui/Button.h"
#include "engine/ui/ComponentTypes.h"
#include "engine/ui/Image.h"
#include "engine/ui/Layout.h"
#include "engine/ui/Text.h"
#include "expedition/Expedition.h"
#include "expedition/ExpeditionStock.h"
#include "expedition/Island.h"
#include "expedition/windows/ExpeditionShopWindow.h"
#include "expedition/windows/IslandPictures.h"
#include "state/wallet/WalletController.h"
#include "ui/IBankUIProvider.h"
#include "ui/widgets/PrettyTimer.h"
#include "ui/widgets/ResourceFlyingController.h"
#include "ui/windows/WindowManager.h"
#include <algorithm>

namespace velmora {

template struct Components<ProducerRow>;

void ProducerRow::Describe(Fields& f) { f(FIELDS(icon, clock, timer, hurryButton, hurryPrice, collectButton, readyCount)); }

void ProducerRow::OnCreate() {
    Listen<&ProducerRow::Hurry>(hurryButton->OnClick);
    Listen<&ProducerRow::Collect>(collectButton->OnClick);
}

void ProducerRow::OnEnable() {
    Ticker& ticker = Inject();
    // Nothing is counted down here: each tick reads the time that is left from the island, so a
    // jump of the clock shows at the next tick.
    Listen<&ProducerRow::Refresh>(ticker.OnOneSecondTickUnscaled);
    Refresh();
}

Ref<Island> ProducerRow::TheIsland() const { return expeditions.InPlay().TheIsland(); }

// The recipe is kept as a pointer and later compared by address, so it has to be the same object
// that the island's productions point to, and has to outlive its use here.
void ProducerRow::Show(const Thing& thing, const CraftData* made) {
    place = thing.id;
    recipe = made;
    Refresh();
}

// Needs an island on which the place exists; Refresh makes sure of both before it calls this. A
// position in the result is not the production's index: after filtering and sorting, the island
// must still be asked with the index that each production carries.
std::vector<Production> ProducerRow::Made() const {
    std::vector<Production> made = TheIsland()->Productions(*TheIsland()->map.Find(place));
    std::erase_if(made, [this](const Production& each) { return each.recipe != recipe; });
    std::ranges::stable_sort(made, {}, &Production::left);
    return made;
}

void ProducerRow::Refresh() {
    const Ref<Island> island = TheIsland();
    const Thing* thing = island ? island->map.Find(place) : nullptr;
    if (!thing) return;
    int ready = 0;
    TimeSpan left;
    std::optional<CashData> price;
    if (recipe) {
        const std::vector<Production> made = Made();
        // Finished productions have zero left and are sorted to the front, so their number is also
        // the position of the first one that still runs. With 0, 0 and 40 seconds left, ready is
        // 2, waiting is 1 and made[2] gives the clock and the price.
        ready = int(std::ranges::count(made, TimeSpan(), &Production::left));
        waiting = int(made.size()) - ready;
        if (waiting > 0) {
            left = made[ready].left;
            price = island->HurryPrice(*thing, made[ready].index);
        }
        icon->SetSprite(IslandPictures::OfResource(recipe->CraftId));
    } else {
        const GeneratorData* grows = island->data.FindGenerator(thing->key);
        const Deed deed = island->DeedFor(*thing);
        // One growing thing is either ready or not, so both numbers are 0 or 1 here.
        ready = deed == Deed::Collect;
        waiting = deed == Deed::Wait;
        if (waiting) {
            left = island->UntilReady(*thing);
            price = island->HurryPrice(*thing);
        }
        if (grows)
            for (const auto& [resource, amount] : island->data.Pool(grows->Resource))
                if (amount > 0) icon->SetSprite(IslandPictures::OfResource(ExpeditionStock::ItemOf(resource)));
    }
    clock->SetActive(waiting > 0 && ready == 0);   // first he collects
    timer->Set(left);
    // An empty price still shows the button: hurrying is possible then and costs nothing.
    hurryButton->SetActive(price.has_value());
    const int energy = price ? price->GetItemAmount(ItemIds::ExpeditionEnergy) : 0;
    // Energy goes before crystals. A price of 1 energy shows "1" with the picture of energy; an
    // empty price shows "0" with that of crystals.
    hurryPrice->SetText(Format("{0}", energy > 0 ? energy : price ? price->GetCrystals() : 0));
    hurryPrice->node->box.sprite = IslandPictures::OfResource(energy > 0 ? ItemIds::ExpeditionEnergy : ItemIds::Crystals);
    collectButton->SetActive(ready > 0);
    readyCount->SetActive(ready > 1);
    readyCount->SetText(Format("x{0}", ready));
}

void ProducerRow::Hurry() {
    const Ref<Island> island = TheIsland();
    const Thing& thing = *island->map.Find(place);
    std::vector<Production> made = recipe ? Made() : std::vector<Production>();
    // Without the finished ones, made[0] is the production that would be ready next, the same one
    // whose price Refresh shows.
    std::erase_if(made, [](const Production& each) { return each.left <= TimeSpan(); });
    if (recipe && made.empty()) return;
    const std::optional<CashData> price = recipe ? island->HurryPrice(thing, made[0].index) : island->HurryPrice(thing);
    if (!price) return;
    WalletController& wallet = Inject();
    // Crystals are asked for first, because they lead to the bank. Whatever else is lacking after
    // that leads to the expedition shop.
    if (wallet.GetItemCount(ItemIds::Crystals) < price->GetCrystals()) return IBankUIProvider::ShowBank("expedition_craft_speedup");
    if (!wallet.CanAfford(*price)) return windows.ShowWindow<ExpeditionShopWindow>("expedition_craft_speedup");
    // When the island refuses, nothing is collected and OnChange isn't raised.
    if (recipe ? !island->Hurry(thing, made[0].index) : !island->Hurry(thing)) return;
    Collect();
}

/// All that is ready. What was paid for is in the bag before its pictures fly.
void ProducerRow::Collect() {
    const Ref<Island> island = TheIsland();
    const Thing& thing = *island->map.Find(place);
    CashData collected;
    if (recipe)
        for (std::vector<Production> made = Made(); !made.empty() && made[0].left <= TimeSpan(); made = Made()) {
            // The list is made anew after each Take, since the indexes read before may no longer
            // fit. A refusal has to end the loop, for the same production would otherwise come up
            // again without end.
            if (!island->Take(thing, made[0].index)) break;
            const CashData reward = island->RewardOf(*recipe);
            for (const auto& [item, count] : reward.Items()) collected.Add(item, count);
        }
    else if (const GeneratorData* grows = island->data.FindGenerator(thing.key); grows && island->Collect(thing))
        for (const auto& [resource, amount] : island->data.Pool(grows->Resource))
            if (amount > 0) collected.Add(ExpeditionStock::ItemOf(resource), amount);
    if (!collected.IsEmpty()) flying.Collect(collected, icon->node);
    // The row is refreshed before the listeners hear of it, so that Waiting() already gives them
    // the new number. They are called even when nothing was there to collect.
    Refresh();
    OnChange();
}

}
